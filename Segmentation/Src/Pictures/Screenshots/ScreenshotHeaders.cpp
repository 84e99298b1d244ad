/*
 * Finds the title bar of a window at the top of its frame and rates how much it looks like one. A
 * bar comes from a dark zone in the frame, from a dark zone right above it, or from the best line
 * or edge that closes it off below. Each way yields a candidate as wide as the frame, and the
 * height enters its quality through the same rating. The flags of the candidate matter later: they
 * decide whether the signs at its right end are read from pixels or from word fragments. Text and
 * signs are rated by calls of their own, which leave the candidate unchanged.
 */
#include "Pictures/Screenshots/ScreenshotHeaders.h"

#include "Toolset/Src/Geometry/Intervals.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Images/RunLists.h"
#include "Toolset/Src/Numbers/Histogram.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

namespace {

// No lower header is one.
int getMinHeight(const CScreenshotsSearch& search)
{
    return search.ToPixels(4) + 1;
}

// The upper part of the frame, which leaves room for a window below it.
CSRect getTopBand(const CScreenshotsSearch& search, const CSRect& frame, int height)
{
    // With a frame from 100 to 400, a TallHeight of 50 and a height of 90, the band ends at 190.
    // In a frame from 100 to 180 the room below wins and it ends at 130.
    return {frame.left, frame.top, frame.right, std::min(frame.bottom - search.TallHeight, frame.top + height)};
}

CQuality rateDarkHeader(const CScreenshotsSearch& search, const CSRect& zone, const CSRect& frame)
{
    // The zone may begin a little above or below the frame. Less is tolerated when the source
    // image is synthetic.
    const int maxDistance = search.Page->IsSourceImageSynthetic() ? search.ToPixels(2) + 3 : search.ToPixels(5) + 4;
    if (std::abs(zone.top - frame.top) >= maxDistance || frame.bottom <= zone.bottom + search.TallHeight)
        return CQuality::WorstQuality;
    // Only what sticks out of the frame costs quality, and more than a text height is the worst. A
    // zone narrower than the frame gives negative values here and loses nothing.
    return CalculateDescendingQuality(frame.left - zone.left, 0, search.TextHeight + 1) *
           CalculateDescendingQuality(zone.right - frame.right, 0, search.TextHeight + 1) *
           RateHeaderHeight(search, zone.Height());
}

// A line that bounds the header below, or a thick one that is the header.
struct CHeaderLine {
    // Empty as long as no line has been found.
    CSeparatorVariant Line;
    CQuality Quality;
    bool IsStrip = false;
};

CHeaderLine rateBlackLine(const CScreenshotsSearch& search, const CBlackSeparator& separator, const CSRect& frame)
{
    const int textHeight = search.TextHeight;
    const CSRect& line = separator.GetRect();
    const auto rateOvershoot = [&](int length) {
        // With a text height of 20, a line may run 10 pixels past the frame for free, and from 41
        // on it is the worst.
        return CalculateDescendingQuality(length, textHeight / 2, 2 * textHeight + 1);
    };
    const CQuality ends = rateOvershoot(frame.left - line.left) * rateOvershoot(line.right - frame.right);
    // A line at the very top can't bound a header below the top of the frame; it is the upper side
    // or the bar itself. So its own thickness is rated as the height, which leaves a thin frame
    // line with a bad quality.
    if (line.top < frame.top + search.ToPixels(1) + 1) {
        const bool isStrip = line.Width() > frame.Width() / 2 && line.Height() > textHeight;
        return {&separator, ends * RateHeaderHeight(search, line.Height()), isStrip};
    }
    const int height = line.bottom - frame.top;
    // In a frame 800 wide with a text height of 20, an overlap of 180 is the worst and 780 is
    // enough.
    const CQuality width = CalculateAscendingQuality(
        GetHorzOverlap(line, frame), frame.Width() / 4 - textHeight, frame.Width() - textHeight);
    // Combining a quality with itself softens it, so a somewhat short or faint line is not thrown
    // out by that alone.
    const CQuality quality =
        ends * (width | width) * (separator.Quality | separator.Quality) * RateHeaderHeight(search, height);
    // The line is the header itself if it takes up more than two thirds of it: of 30 rows, at
    // least 21.
    return {&separator, quality, 2 * height / 3 < line.Height()};
}

CHeaderLine rateGradientLine(const CScreenshotsSearch& search, const CGradientSeparator& separator, const CSRect& frame)
{
    const CSRect& line = separator.GetRect();
    const int halfWidth = frame.Width() / 2, margins = 2 * search.TextHeight;
    // The maximum keeps the upper end of the ramp above the lower one in narrow frames, where the
    // margins would eat up the width. Unlike with black lines, running past the frame costs
    // nothing here.
    const CQuality width = CalculateAscendingQuality(GetHorzOverlap(line, frame), halfWidth - margins - 1,
        std::max(frame.Width() - margins - search.ToPixels(1), halfWidth + 1));
    const CQuality quality = (separator.Quality | separator.Quality | CQuality(768)) * width *
                             RateHeaderHeight(search, line.bottom - frame.top);
    return {&separator, quality};
}

CHeaderLine findBestLine(const CScreenshotsSearch& search, const CSRect& band, const CSRect& frame)
{
    // Starting from the worst quality with a strict comparison has a purpose: if no line rates
    // better than that, the line stays empty, and the caller takes this as no header.
    CHeaderLine best{{}, CQuality::WorstQuality};
    for (const CSeparatorVariant separator :
        CollectSeparatorVariantsInRect(search.Content, band, false, SK_Black | SK_Gradient)) {
        // The whole thickness must lie within the rows of the frame. Gradients must be strong,
        // too, while black lines are left to their rating.
        if (!Contains(GetRows(frame), GetRows(separator.GetRect())) ||
            (separator.IsGradient() && !search.IsStrong(separator.GetGradientSeparator())))
            continue;
        const CHeaderLine line = separator.IsBlack()
                                     ? rateBlackLine(search, separator.GetBlackSeparator(), frame)
                                     : rateGradientLine(search, separator.GetGradientSeparator(), frame);
        if (line.Quality > best.Quality)
            best = line;
    }
    return best;
}

// A thick line may be a filled header itself, or an edge of it: then the header ends where the ink of the rows changes
// most.
int findBottomOfThickLine(const CScreenshotsSearch& search, const CSRect& line, const CSRect& frame)
{
    // A minimum height of 9 gives a thickness of 3. Thinner lines are plain borders, and the
    // header ends at their centre.
    const int minHeight = getMinHeight(search), minThickness = (minHeight + 1 + minHeight / 2) / 4;
    int bottom = GetCenterY(line);
    if (line.Height() < minThickness)
        return bottom;
    // The search begins a little above the line, but skips the first rows of the frame, where its
    // own upper side would count as ink.
    const int firstRow = std::max(line.top - 7, frame.top + minThickness);
    const int end = std::min({line.bottom + 7, frame.bottom - 1, frame.top + 4 * (search.TextHeight + minHeight) + 1});
    const auto reader = QueryRleImageReader(*search.Content.ExtendedImage->GetImage());
    const auto getInk = [&](int y) { return IntervalsCoverage(reader->GetRow(y), frame.left, frame.right); };
    const int firstInk = getInk(firstRow);
    // Rows are compared with the first one, not with the one before, so a gradual change adds up.
    // In a frame 600 wide, 580 pixels of ink that fall to 100 are a change of 480; this is more
    // than half the width and ends the search. Every third row is enough. If no row differs, the
    // centre of the line remains.
    for (int y = firstRow + 3, greatestChange = 0; y < end && greatestChange <= frame.Width() / 2; y += 3) {
        if (const int change = std::abs(getInk(y) - firstInk); change > greatestChange) {
            greatestChange = change;
            bottom = y;
        }
    }
    return bottom;
}

// Whether thick lines and dark drawings fill most of the header; lines alone don't.
bool isFilled(const CScreenshotsSearch& search, const CSRect& band, const CSRect& header)
{
    long long lines = 0, drawings = 0;
    for (const auto* line : CollectObjectsInRect(*search.Content.BlackSeparators[false], band))
        if (line->GetRect().Height() > header.Height() / 2)
            lines += GetArea(line->GetRect() & header);
    // Drawings are fragments with raster data that hardly read as text. They may stick out above
    // and below by about a quarter of their height.
    for (const CWordFragment* drawing : CollectObjectsInRect(*search.Content.WordFragments, header)) {
        const CSRect& rect = drawing->GetRect();
        if (drawing->RasterInfo != nullptr && drawing->TextQuality < 385 &&
            Contains(Inflated(header, 1, rect.Height() / 4 + 1), rect))
            drawings += std::min<long long>(GetArea(rect & header), drawing->RasterInfo->BlackPixels);
    }
    const long long area = GetArea(header);
    // In a header of 600 by 30, drawings must fill more than 180 pixels, and together with the
    // lines more than 9000. Without that first condition, one thick line would be enough.
    return 100 * drawings > area && lines + drawings > area / 2;
}

// How much stands in each column of the header and the one behind it: the rows that light signs leave white in a filled
// header, the heights of the words in any other. The ground may be a word fragment, too: what a drawn frame leaves of
// it.
Vtl::CArray<int> buildColumnsProfile(const CScreenshotsSearch& search, const CHeaderCandidate& header)
{
    const CSRect& rect = header.Rect;
    // One column more than the header is wide, so the size of the profile is the width plus one.
    // The rating of the signs relies on this.
    const CSInterval columns(rect.left, rect.right + 1);
    CProfileBuilder profile(columns);
    if (header.IsStrip && !header.IsDarkZone) {
        const auto reader = QueryRleImageReader(*search.Content.ExtendedImage->GetImage());
        // Only the middle half of the rows is read, which keeps the edges of the bar out: of 40
        // rows, those from 10 to 29. Each row adds one to all columns and its runs take it away
        // again, so a fully black column stays at 0 and one with 8 white rows gets 8.
        for (int y = (3 * rect.top + rect.bottom) / 4; y < (rect.top + 3 * rect.bottom) / 4; ++y) {
            profile.Add(columns);
            for (const CSInterval* run = reader->GetRow(y); !Image::IsEndOfRuns(*run); ++run)
                profile.Add(*run, -1);
        }
        return profile.Build();
    }
    const int tolerance = search.ToPixels(1);
    for (const CWordFragment* word : CollectObjectsInRect(*search.Content.WordFragments, rect)) {
        // In a dark zone the signs are inverted, so fragments that aren't belong to the ground.
        // Elsewhere the ground is a fragment that covers the whole header; it would mark all
        // columns and hide every gap.
        const bool isGround =
            header.IsDarkZone ? !word->IsInverted : Contains(Inflated(word->GetRect(), tolerance, tolerance), rect);
        if (!isGround)
            profile.Add(GetColumns(word->GetRect()), word->GetRect().Height());
    }
    return profile.Build();
}

}

std::optional<CHeaderCandidate> FindDarkHeader(const CScreenshotsSearch& search, const CSRect& frame)
{
    std::optional<CHeaderCandidate> header;
    const CSRect band = getTopBand(search, frame, 3 * search.TextHeight);
    for (const CInvertedZone* zone : CollectObjectsInRect(*search.Content.InvertedZones, band)) {
        const CSRect& rect = zone->GetRect();
        // The candidate takes its rows from the zone and its columns from the frame, so an
        // overhang of the zone is cut off.
        if (const CQuality quality = rateDarkHeader(search, rect, frame); quality > 512)
            header = {{frame.left, rect.top, frame.right, rect.bottom}, quality, true, true};
    }
    return header;
}

const CInvertedZone* FindZoneAbove(const CScreenshotsSearch& search, const CSRect& frame)
{
    // The zone must meet the frame at its lower, left and right edges within this distance. Its
    // upper edge is limited only by the height, less than six text heights.
    const int tolerance = search.TextHeight / 2 + 1 + search.ToPixels(3);
    const CSRect band(frame.left, frame.top - tolerance, frame.right, frame.top);
    for (const CInvertedZone* zone : CollectObjectsInRect(*search.Content.InvertedZones, band)) {
        const CSRect& rect = zone->GetRect();
        if (!zone->HasShape() && rect.Height() < 6 * search.TextHeight &&
            std::abs(rect.bottom - frame.top) < tolerance && std::abs(rect.right - frame.right) < tolerance &&
            std::abs(rect.left - frame.left) < tolerance)
            return zone;
    }
    return nullptr;
}

CHeaderCandidate MakeHeaderOfZone(const CScreenshotsSearch& search, const CInvertedZone& zone, const CSRect& frame)
{
    const CSRect& rect = zone.GetRect();
    // This header lies above the frame, so its bottom can be above the top of the frame. Its
    // quality is the height alone, since the position was checked when the zone was found.
    return {{frame.left, rect.top, frame.right, rect.bottom}, RateHeaderHeight(search, rect.Height()), true, true};
}

std::optional<CHeaderCandidate> FindHeaderByLines(const CScreenshotsSearch& search, const CSRect& frame)
{
    const CSRect band = getTopBand(search, frame, 1 + search.ToPixels(12) + 2 * search.TextHeight);
    const CHeaderLine best = findBestLine(search, band, frame);
    if (best.Line.IsEmpty())
        return std::nullopt;
    // A gradient is an edge without a body, so its centre is the border. A black line may be
    // thick, and then the border has to be searched for.
    const int bottom =
        best.Line.IsBlack() ? findBottomOfThickLine(search, best.Line.GetRect(), frame) : best.Line.GetCenterY();
    CHeaderCandidate header{{frame.left, frame.top, frame.right, bottom}, best.Quality, best.IsStrip};
    // Low headers are not tested for filling. With a text height of 20 they need at least 16 rows.
    if (!header.IsStrip && header.Rect.Height() > 3 * search.TextHeight / 4)
        header.IsStrip = isFilled(search, band, header.Rect);
    return header;
}

CQuality RateHeaderHeight(const CScreenshotsSearch& search, int height)
{
    const int minHeight = getMinHeight(search), usualHeight = search.TextHeight + minHeight;
    // With a minimum height of 9 and a text height of 20, the usual height is 29. Heights from 9
    // to 58 are the best; 4 and less or 117 and more are the worst.
    return CalculateAscendingQuality(height, minHeight / 2, minHeight) *
           CalculateDescendingQuality(height, 2 * usualHeight, 4 * usualHeight + 1);
}

CQuality RateHeaderText(const CScreenshotsSearch& search, const CSRect& header)
{
    CIntervals covered;
    for (const CWordFragment* word : CollectObjectsInRect(*search.Content.TextLayerFragments[false], header))
        covered.Add(GetIntersection(GetColumns(word->GetRect()), GetColumns(header)));
    // Words above each other or overlapping count once, because columns are measured, not words.
    IntervalsSortAndUniteClose(covered, 0);
    return CQuality(QualityOfRatio(IntervalsTotalLength(covered), header.Width() + 1).Value() / 2);
}

CQuality RateHeaderSigns(const CScreenshotsSearch& search, const CHeaderCandidate& header)
{
    const int textHeight = search.TextHeight, height = header.Rect.Height();
    // With a text height of 20 and a header 30 high, the signs should be about 20 to 271 wide.
    const int minSignsWidth = std::min(height, textHeight), maxSignsWidth = 3 * (3 * textHeight + height) + 1;
    // Below this width, signs and gap have no room. It also keeps the start of the search below
    // from becoming negative.
    if (header.Rect.Width() < minSignsWidth + 2 * textHeight + 1)
        return CQuality::WorstQuality;
    const Vtl::CArray<int> profile = buildColumnsProfile(search, header);
    const int end = profile.Size(), minMark = search.ToPixels(1) + 2;

    // From the highest column near the right end leftwards, gap by gap.
    int gapEnd = HistogramFindMaximum(profile, end - (2 * textHeight + 1 + minSignsWidth), end);
    if (profile[gapEnd] < minMark)
        return CQuality::WorstQuality;
    CQuality best = CQuality::WorstQuality;
    // Each step rates the gap that ends at gapEnd, with everything right of it taken as signs. Say
    // the text height is 20, the header 30 high and the profile 400 long, with signs in columns
    // 340 to 390 and a title that ends at 200. The walk reaches gapEnd 339: the signs are 61 wide
    // and the gap is 139, well over the 42 needed for the best quality.
    while (gapEnd > textHeight && gapEnd > end - 2 * maxSignsWidth + 1) {
        const int text = HistogramFindLastNotLess(profile, 0, gapEnd, minMark);
        // Nothing stands left of the gap, so it has no measurable width and is not rated.
        if (text < 0)
            break;
        const int signsWidth = end - gapEnd;
        const CQuality quality = CalculateAscendingQuality(signsWidth, minSignsWidth / 4 - 1, minSignsWidth - 1) *
                                 CalculateDescendingQuality(signsWidth, maxSignsWidth, 2 * maxSignsWidth - 1) *
                                 CalculateAscendingQuality(gapEnd - text, textHeight + 1, 2 * textHeight + 2);
        best = std::max(best, quality);
        // Skips the marks just found and goes on to the next gap. If there is none, the result is
        // too small for the loop to continue.
        gapEnd = HistogramFindLastNotGreater(profile, 0, text, minMark - 1);
    }
    return best;
}

}

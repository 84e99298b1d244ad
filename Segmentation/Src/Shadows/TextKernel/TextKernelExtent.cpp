/*
 * Computes the rectangle of the text from histograms of its lines and words. In each pass a
 * profile is cut into runs, the runs are measured as bands of text, and the bands that hold up
 * give an interval. The interval along the lines bounds the strip for the pass across them, so
 * FindAlong has to come before FindAcross. Only the second pass yields a mass, and the masses of
 * the two directions decide whose rectangle is returned, or whether both are joined.
 */
#include "Shadows/TextKernel/TextKernelExtent.h"

#include "Platform/Language/LanguageGroup.h"
#include "Shadows/TextKernel/TextBands.h"
#include "Shadows/TextKernel/TextKernelLines.h"
#include "Toolset/Src/Numbers/Histogram.h"
#include "Toolset/Src/Numbers/Statistics.h"
#include "Toolset/Src/Numbers/Units.h"

// Text of one direction is sought twice. First along its lines: words pile up in the columns of the page, and specks or
// the edge of another page beside them make weak bands, which are dropped. Then across the lines, in what the columns
// span: from the first to the last band that is surely text. Horizontal and vertical text are weighed against each
// other in the end.

namespace Velmora {

namespace {

// Empty: no text.
struct CTextExtent {
    CSInterval Interval;
    long long Mass = 0;
};

// One finder serves one direction, and the same code handles both because isVertical decides which
// axis is along and which is across. It refers to the area and the lines, which must outlive it.
class CTextExtentFinder {
public:
    CTextExtentFinder(const CTextKernelArea& area, const CLineFragments& lines, bool isVertical, int lineHeight)
        : area(area),
          lines(lines),
          isVertical(isVertical),
          lineHeight(lineHeight),
          minWordSize(PointsToPixels(4, area.Content.GetResolution())),
          scales(area, lines, isVertical, lineHeight)
    {
    }

    CSInterval FindAlong() const;
    CTextExtent FindAcross(const CSRect& strip) const;

private:
    Vtl::CArray<int> buildProfileAlong() const;
    Vtl::CArray<int> buildProfileAcross(const CSRect& strip) const;
    CIntervals findRuns(const Vtl::CArray<int>& profile, int start) const;
    void dropWeakBands(CTextBands& bands) const;
    void dropEdgeBands(CTextBands& bands) const;

    const CTextKernelArea& area;
    const CLineFragments& lines;
    const bool isVertical;
    const int lineHeight;
    const int minWordSize; // of the longer side
    const CTextScales scales;
};

int getLongerSide(const CWordFragment& word)
{
    return std::max(word.GetRect().Width(), word.GetRect().Height());
}

// Columns close to each other, in comparison with their widths, are one text.
void uniteWideNeighbours(CIntervals& runs)
{
    // A united run is longer and may now take in a neighbour that was too far off before, so this
    // goes on until nothing changes.
    for (int count = -1; count != runs.Size();) {
        count = runs.Size();
        // Backwards, so that a deletion doesn't shift the runs still to be visited.
        for (int i = runs.Size() - 1; i > 0; --i) {
            const int gap = runs[i].start - runs[i - 1].end;
            // Runs from 100 to 200 and from 220 to 320 are united, as 4 * 20 is less than 100.
            if (4 * gap <= std::min(runs[i - 1].Length(), runs[i].Length())) {
                runs[i - 1].end = runs[i].end;
                runs.DeleteAt(i);
            }
        }
    }
}

void dropShortRuns(CIntervals& runs, int lineHeight)
{
    if (runs.empty())
        return;
    // The cap saves short columns beside very long ones. With a line height of 20, runs of 600 and
    // 60 have a mean of 330, but the cap of 100 keeps the 60.
    const int usual = std::min(IntervalsTotalLength(runs) / runs.Size(), 5 * lineHeight);
    std::erase_if(runs, [&](const CSInterval& run) { return 2 * run.Length() < usual; });
}

CSInterval CTextExtentFinder::FindAlong() const
{
    const CSInterval range = GetExtentAlong(area.Rect, isVertical);
    CIntervals runs = findRuns(buildProfileAlong(), range.start);
    uniteWideNeighbours(runs);
    dropShortRuns(runs, lineHeight);
    CTextBands bands = scales.MeasureBands(area.Rect, runs, /*isAlong*/ true);
    dropWeakBands(bands);
    dropEdgeBands(bands);
    // The span includes what lies between the bands, so a band dropped in the middle still belongs
    // to it. Only drops at the ends make it shorter.
    return bands.empty() ? CSInterval() : CSInterval(bands.front().Interval.start, bands.back().Interval.end);
}

// Counts the words of lines that lie in the area and have at least one good word.
Vtl::CArray<int> CTextExtentFinder::buildProfileAlong() const
{
    // One good word is enough to let the whole line count, with its poorer words too.
    const int minQuality = Glossaro::IsSpecialLanguageGroup(area.LanguageGroup) ? 501 : 272;
    const auto isGood = [&](const auto& word) {
        return word->TextQuality >= minQuality && getLongerSide(*word) > minWordSize;
    };
    CProfileBuilder builder(GetExtentAlong(area.Rect, isVertical));
    for (const CLineFragment* line : CollectObjectsInRect(lines, area.Rect)) {
        // Lines of which more than two tenths lie outside are taken for cut off or foreign.
        if (!LiesInside(line->GetRect(), area.Rect, 8) || std::ranges::none_of(line->GetWordFragments(), isGood))
            continue;
        for (const auto& word : line->GetWordFragments())
            if (Intersects(*word, area.Rect))
                builder.Add(GetExtentAlong(word->GetRect(), isVertical));
    }
    Vtl::CArray<int> profile = builder.Build();
    HistogramSmooth(profile, lineHeight / 2);

    // A fifth of the mean, so a mean of 30 clears all columns below 6. The profile isn't empty,
    // because FindTextExtent turns away empty areas.
    int cutOff = static_cast<int>(HistogramSum(profile, 0, profile.Size()) / profile.Size() / 5);
    // In a strip, fewer than five horizontal lines over each other don't make a column.
    if (area.IsStrip && !isVertical)
        cutOff = std::max(cutOff, 5);
    for (int& count : profile)
        if (count < cutOff)
            count = 0;
    return profile;
}

// Where the profile, which begins at this coordinate, isn't much lower than usual.
CIntervals CTextExtentFinder::findRuns(const Vtl::CArray<int>& profile, int start) const
{
    // Empty places are left out, or a page with wide margins would pull the median to zero.
    Vtl::CArray<int> filled;
    std::ranges::copy_if(profile, std::back_inserter(filled), [](int count) { return count > 0; });
    if (filled.empty())
        return {};
    // A median of 40 gives a limit of 4, and one below 10 gives 0.
    const int limit = GetMedian(std::move(filled)) / (area.LanguageGroup == Glossaro::LG_Burmese ? 21 : 10);
    CIntervals runs = HistogramFindRunsAbove(profile, 0, profile.Size(), limit);
    // The profile counts from zero, the bands need page coordinates.
    for (CSInterval& run : runs)
        run = CSInterval(run.start + start, run.end + start);
    return runs;
}

void CTextExtentFinder::dropWeakBands(CTextBands& bands) const
{
    if (bands.empty())
        return;
    // A copy, since erasing moves the bands about and may remove this one.
    const CTextBand heaviest = *std::ranges::max_element(bands, {}, &CTextBand::GetMass);
    const CQuality bestQuality = std::ranges::max(bands, {}, &CTextBand::GetQuality).GetQuality();
    std::erase_if(bands, [&](const CTextBand& band) { return band.GetQuality() < bestQuality * CQuality(512); });

    // At the ends more is asked for.
    const CQuality minQuality = heaviest.GetMass() > 0 ? heaviest.GetQuality() * CQuality(768) : CQuality::WorstQuality;
    const auto isWeak = [&](const CTextBand& band) {
        // An end band must be both poor and light to go, so a short but clear column stays.
        return band.GetQuality() < minQuality && band.GetMass() < heaviest.GetMass() / 8;
    };
    // With two bands or more, both removals find one to take, even if none is left afterwards.
    if (bands.Size() > 1) {
        const bool isFirstWeak = isWeak(bands.front());
        if (isWeak(bands.back()))
            bands.pop_back();
        if (isFirstWeak)
            bands.DeleteAt(0);
    }
}

// A narrow band far from the others that reaches the margin of the page is no text of it.
void CTextExtentFinder::dropEdgeBands(CTextBands& bands) const
{
    CSInterval bounds = GetExtentAlong(GetInnerPageRect(area.Page), isVertical);
    const int margin = PointsToPixels(1, area.Content.GetResolution());
    // A band that merely comes within a point of the edge already counts as reaching it.
    bounds = CSInterval(bounds.start + margin, bounds.end - margin);
    if (bands.Size() < 2 || bounds.IsEmpty())
        return;

    int maxLength = 0;
    for (const CTextBand& band : bands)
        maxLength = std::max(maxLength, band.Interval.Length());
    const auto isAtEdge = [&](CSInterval band, CSInterval neighbour) {
        const int length = band.Length();
        // A band from 0 to 60 beside one from 200 to 400 is narrow and far enough: 60 is less than
        // half of 200, and 30 is less than the gap of 140.
        return !Contains(bounds, band) && 3 * length < bounds.Length() && length < maxLength / 2 &&
               length / 2 < GetGap(band, neighbour);
    };
    // Decided before the last band goes, because with two bands that one is the neighbour.
    const bool isFirstAtEdge = isAtEdge(bands[0].Interval, bands[1].Interval);
    if (isAtEdge(bands.back().Interval, bands[bands.Size() - 2].Interval))
        bands.pop_back();
    if (isFirstAtEdge)
        bands.DeleteAt(0);
}

// Starts from the outermost bands that are surely text and then grows over adjoining ones that are
// nearly as good as the average. Without a sure band there is no extent, however many doubtful
// ones there are.
CTextExtent findExtentOfPolarity(const CTextBands& bands, bool isInverted)
{
    constexpr int sureText = 512;
    const auto getQuality = [&](int i) { return bands[i].Text[isInverted].Quality; };
    int first = 0, last = bands.Size() - 1;
    while (first <= last && getQuality(first) < sureText)
        ++first;
    while (first <= last && getQuality(last) < sureText)
        --last;
    if (first > last)
        return {};

    // Bad bands between them count more, so that the ends don't grow far over noise.
    Vtl::CArray<CQualityPerPiece> pieces;
    for (int i = first; i <= last; ++i) {
        const CQuality quality = getQuality(i);
        // A band of quality 200 and length 50 weighs as much as 200 of good text, which lowers the
        // average but by more than its size would.
        const int factor = quality < 128 ? 8 : quality < 256 ? 4 : quality < 512 ? 2 : 1;
        pieces.Add({quality, factor * bands[i].Interval.Length()});
    }
    const CQuality minQuality = CQuality::CombineQualities(pieces) * CQuality(716);
    // Growth stops at the first band that falls short, so good ones beyond it aren't reached.
    while (last + 1 < bands.Size() && getQuality(last + 1) >= minQuality)
        ++last;
    while (first > 0 && getQuality(first - 1) >= minQuality)
        --first;

    CTextExtent extent{{bands[first].Interval.start, bands[last].Interval.end}};
    for (int i = first; i <= last; ++i)
        extent.Mass += bands[i].Text[isInverted].Mass;
    return extent;
}

CTextExtent CTextExtentFinder::FindAcross(const CSRect& strip) const
{
    const CIntervals runs = findRuns(buildProfileAcross(strip), GetExtentAcross(strip, isVertical).start);
    const CTextBands bands = scales.MeasureBands(strip, runs, /*isAlong*/ false);
    const CTextExtent dark = findExtentOfPolarity(bands, false), light = findExtentOfPolarity(bands, true);
    // With a dark mass of 100, light text of 10 is ignored, 20 is joined with the dark, and 500
    // stands alone. If neither has an extent, the empty dark one is returned.
    if (light.Interval.IsEmpty() || 8 * light.Mass < dark.Mass)
        return dark;
    if (dark.Interval.IsEmpty() || 4 * dark.Mass < light.Mass)
        return light;
    return {GetHull(dark.Interval, light.Interval), dark.Mass + light.Mass};
}

// Adds up the lengths of good words; those of good lines count twice.
Vtl::CArray<int> CTextExtentFinder::buildProfileAcross(const CSRect& strip) const
{
    constexpr int minQuality = 501;
    CProfileBuilder builder(GetExtentAcross(strip, isVertical));
    const auto add = [&](const CWordFragment& word, bool isExact) {
        if (word.TextQuality < minQuality || getLongerSide(word) < minWordSize)
            return;
        const int length = GetExtentAlong(word.GetRect(), isVertical).Length();
        // With a smallest size of 10, a perfect word 200 long adds 200 when exact and 20 / 4 = 5
        // otherwise. The rough count rounds short words down to nothing.
        builder.Add(GetExtentAcross(word.GetRect(), isVertical),
            isExact ? InterpolateByQuality(0, length, word.TextQuality)
                    : InterpolateByQuality(0, length / minWordSize, word.TextQuality) / 4);
    };
    for (const CLineFragment* line : CollectObjectsInRect(lines, strip))
        for (const auto& word : line->GetWordFragments())
            if (Intersects(*word, strip))
                add(*word, area.IsStrip || area.LanguageGroup == Glossaro::LG_Burmese);
    // Words without a line get their chance here, if they run in this direction and nine tenths of
    // them lie in the strip.
    for (const CWordFragment* word : CollectObjectsInRect(area.Words, strip))
        if (word->IsVertical == isVertical && LiesInside(word->GetRect(), strip, 9))
            add(*word, /*isExact*/ false);
    return builder.Build();
}

// All zeros: no text.
struct CTextPlace {
    CSRect Rect;
    long long Mass = 0;
};

CTextPlace findTextPlace(const CTextKernelArea& area, const CLineFragments& lines, bool isVertical, int lineHeight)
{
    if (lines.IsEmpty())
        return {};
    const CTextExtentFinder finder(area, lines, isVertical, lineHeight);
    const CSInterval along = finder.FindAlong();
    if (along.IsEmpty())
        return {};
    // The strip has the found columns but the full extent of the area across the lines, so text
    // beside those columns can't stretch the result.
    const CTextExtent across = finder.FindAcross(MakeRect(along, GetExtentAcross(area.Rect, isVertical), isVertical));
    if (across.Interval.IsEmpty())
        return {};
    return {MakeRect(along, across.Interval, isVertical), across.Mass};
}

}

CSRect FindTextExtent(const CTextKernelArea& area, const CTextKernelLines& lines)
{
    // An empty area would give a profile of no length, by which the cut-off is divided.
    if (area.Rect.IsEmpty())
        return {};
    const CTextPlace horizontal = findTextPlace(area, *lines.Horizontal, false, lines.Height),
                     vertical = findTextPlace(area, *lines.Vertical, true, lines.Height);
    // With a horizontal mass of 1000, a vertical one of 100 is ignored, 125 to 8000 joins both
    // rectangles, and more than that leaves the vertical one alone. Two masses of zero join two
    // empty rectangles.
    if (8 * vertical.Mass < horizontal.Mass)
        return horizontal.Rect;
    return vertical.Mass <= 8 * horizontal.Mass ? horizontal.Rect | vertical.Rect : vertical.Rect;
}

}

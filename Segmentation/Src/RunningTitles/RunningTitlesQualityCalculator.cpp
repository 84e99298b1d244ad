/*
 * Reads the lines of a supposed running title and says how good it is. The quality of the
 * hypothesis is multiplied by one test after another. A vertical title must first have white
 * around it, so that a poor one is given up before its lines are extracted; later its frame and
 * its letters are tested. A horizontal one is judged by how much of the page has something on it,
 * which is worked out at first need and then kept for all further titles.
 */
#include "RunningTitles/RunningTitlesQualityCalculator.h"

#include "RunningTitles/Hypotheses/ObjectSizeQuality.h"
#include "RunningTitles/RunningTitleRecognition.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Images/WhiteMargins.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

// Narrow or weak lines along the side of a page are rather its dark edge or the shadow of a fold.
bool isDoubtfulVerticalLine(const CLineDocumentModelObject& line)
{
    // Both must hold here: a line that is short for its width passes if its quality is 870 or
    // more, and a weak one passes if it is long. The words are tested in either case.
    if (line.GetRect().Height() < 7 * line.GetRect().Width() && line.GetQuality() < 870)
        return true;
    Vtl::CArray<CQualityPerPiece> pieces;
    for (const auto& word : line.GetFragments())
        pieces.Add({word->TextQuality, static_cast<int>(GetArea(word->GetRect()))});
    // Each word is handed over with its area, so that a few specks do not decide about a line of
    // large words.
    return CQuality::CombineQualities(pieces) < 460;
}

// Whether the letter stands in a row with the object, and is about as high.
bool areAligned(const CSRect& letter, const CSRect& object)
{
    // A letter from 100 to 120 goes with objects that begin from 90 to 110, end from 110 to 130
    // and are 10 to 40 high.
    const int height = letter.Height(), center = GetCenterY(letter);
    return letter.top - height / 2 <= object.top && object.top <= center && center <= object.bottom &&
           object.bottom <= letter.bottom + height / 2 &&
           std::max(height, object.Height()) <= 2 * std::min(height, object.Height());
}

}

CRunningTitleReading CRunningTitlesQualityCalculator::Read(const CRunningTitleHypothesis& hypothesis) const
{
    const bool isVertical = hypothesis.IsVertical;
    CRunningTitleReading reading{.Quality = hypothesis.Quality};
    if (isVertical)
        reading.Quality = reading.Quality * calculateIsolationQuality(hypothesis);
    // The reading then has no lines, only the low quality.
    if (reading.Quality < 512)
        return reading;

    CRunningTitleLines found = ExtractRunningTitleLines(context, hypothesis);
    if (isVertical) {
        // Has to come before the lines are counted: a dark edge taken for a line would otherwise
        // count towards the limit, or hide that only one line is left.
        std::erase_if(found.Lines, [](const auto& line) { return isDoubtfulVerticalLine(*line); });
        reading.Quality = reading.Quality * calculateFrameQuality(hypothesis);
    }
    reading.Quality =
        reading.Quality * calculateLinesQuality(found, /*maxCount*/ isVertical ? 5 : 3, reading.LinesQuality);
    if (!isVertical)
        reading.Quality = reading.Quality * getContentHeightQuality();
    else if (found.Lines.Size() == 1)
        reading.Quality = reading.Quality * calculateCrossingComponentsQuality(*found.Lines[0]);
    // Moved only now, as the tests above still use the lines.
    reading.Lines = std::move(found.Lines);
    return reading;
}

// A title along a side must have white around it, unless a rule parts it from the text.
CQuality CRunningTitlesQualityCalculator::calculateIsolationQuality(const CRunningTitleHypothesis& hypothesis) const
{
    // Titles on dark ground and those from source text are not scanned for white.
    if (hypothesis.IsInverted || hypothesis.IsSourceText)
        return CQuality::BestQuality;

    const CSRect& rect = hypothesis.GetRect();
    const int point = toPixels(1), reach = point + 1;
    const auto measure = [&](TSide side) {
        return ScanRectSide(rect, side, content, {.MaxInk = toPixels(4) + 1, .Reach = reach});
    };
    const TSide innerSide = GetOppositeSide(hypothesis.Side);
    // Positions grow to the right and downwards, so away from a left or top side means minus. With
    // 4 pixels to a point the strip is 6 deep and the scan reaches 5.
    const int distance = IsStartSide(innerSide) ? -(point + 2) : point + 2;
    const CSRect strip = GetStripBeside(rect, innerSide, GetSideCoordinate(rect, innerSide) + distance);

    CQuality quality = CQuality::BestQuality;
    // A rule along the inner side takes the place of the white there. The ends are tested in any
    // case.
    if (!HasObjectsInRect(*content.BlackSeparators[hypothesis.IsVertical], strip))
        quality = CalculateAscendingQuality(measure(innerSide), -2 * reach, point);
    // The worse end counts. With 4 pixels to a point its ramp begins at -7, while that of the
    // inner side begins at -10, so ends are judged more strictly.
    const int clearEnds = std::min(measure(GetNextSide(innerSide)), measure(GetPreviousSide(innerSide)));
    return quality * CalculateAscendingQuality(clearEnds, -3 * reach / 2, point);
}

// What stands in a low frame is rather the side head of a table or a form.
CQuality CRunningTitlesQualityCalculator::calculateFrameQuality(const CRunningTitleHypothesis& hypothesis) const
{
    // Half a point, but at least one pixel, lets a title that slightly overlaps its frame still
    // count as inside.
    const int tolerance = std::max(toPixels(1) / 2, 1);
    const bool isInLowFrame = std::ranges::any_of(boxes, [&](const CSeparatorsBox& box) {
        return 2 * box.Rect.Height() < content.GetPageRect().Height() &&
               Contains(Inflated(box.Rect, tolerance, tolerance), hypothesis.GetRect());
    });
    return isInLowFrame && !hypothesis.IsInverted ? CQuality(512) : CQuality::BestQuality;
}

CQuality CRunningTitlesQualityCalculator::calculateLinesQuality(
    const CRunningTitleLines& found, int maxCount, CQuality& recognitionQuality) const
{
    const CLineObjects& lines = found.Lines;
    // Nothing left to read is as bad as too many lines; what follows may rely on at least one.
    if (lines.empty() || lines.Size() > maxCount)
        return CQuality::WorstQuality;

    CQuality quality = CQuality::BestQuality;
    for (const auto& line : lines)
        quality = quality * calculateLineQuality(*line);
    // Only a single line is recognised. Otherwise the quality handed in by the caller stays as it
    // was.
    if (lines.Size() == 1 && ShouldRecognizeRunningTitle(context, *lines[0])) {
        recognitionQuality = CalculateRecognitionQuality(context, *lines[0]);
        quality = quality * recognitionQuality;
    }
    if (quality < 512)
        return quality;

    const auto [lowest, highest] = std::ranges::minmax(lines, {}, [](const auto& line) { return line->GetHeight(); });
    // What was left over is measured by the lines found, from the lowest to the highest, so the
    // same speck may matter beside small letters and not beside large ones.
    const auto bounds = CObjectSizeBounds::FromLineHeights(toPixels(4), lowest->GetHeight(), highest->GetHeight());
    for (const auto& word : found.LeftoverFragments)
        quality = quality * CalculateObjectSizeQuality(word->GetRect(), bounds);
    return quality;
}

CQuality CRunningTitlesQualityCalculator::calculateLineQuality(const CLineDocumentModelObject& line) const
{
    constexpr CQuality worstShare(896);
    // The quality of the line itself counts for little, as its share does not fall below 896.
    // Letters lower than 3 points cost more the smaller they are.
    return (line.GetQuality() | worstShare) * CalculateAscendingQuality(line.GetHeight(), 0, toPixels(3));
}

// Letters of one vertical line that stand in rows with what is beside them are rather the beginnings or ends of
// horizontal lines.
CQuality CRunningTitlesQualityCalculator::calculateCrossingComponentsQuality(const CLineDocumentModelObject& line) const
{
    const CSRect& rect = line.GetRect();
    // Looks five widths of the line to both sides, in its own rows. Words wholly inside it are its
    // own and are taken out, or each letter would find itself as a neighbour.
    CWords neighbours = CollectObjectsInRect(*content.WordFragments, Inflated(rect, 5 * rect.Width(), 0));
    std::erase_if(neighbours, [&](const CWordFragment* word) { return Contains(rect, word->GetRect()); });

    long long crossingArea = 0, area = 0;
    for (const auto& word : line.GetFragments()) {
        area += GetArea(word->GetRect());
        // Such a word still adds to the whole area, so it weakens the share of crossing letters.
        if (word->RasterInfo == nullptr)
            continue;
        for (const auto& letter : word->RasterInfo->Components) {
            const CSRect& place = letter->GetRect();
            // Letters clearly wider than high are left out: 14 high and 16 wide just passes, since
            // 8 * 14 = 7 * 16.
            if (8 * place.Height() >= 7 * place.Width() && std::ranges::any_of(neighbours, [&](const auto* object) {
                    return areAligned(place, object->GetRect());
                }))
                crossingArea += GetArea(place);
        }
    }
    return CalculateDescendingQuality(crossingArea, 0LL, area);
}

// On a page with little on it, such as a title page or a label, a first line is seldom a header.
CQuality CRunningTitlesQualityCalculator::getContentHeightQuality() const
{
    // The value depends on context and content alone, not on the title, so it holds as long as
    // these stay the same.
    if (contentHeightQuality)
        return *contentHeightQuality;

    const CSRect& area = context.GetRect();
    const Image::IRegion& region = *context.GetRegion();
    CSRect rect;
    if (!context.IsSourceText()) {
        const int point = toPixels(1);
        for (const CRasterComponent* component : CollectObjectsInRect(*content.RasterComponents, area)) {
            const CSRect& place = component->GetRect();
            // Specks and thin strokes, up to a point in either direction, do not stretch the
            // content.
            if (place.Width() > point && place.Height() > point && region.IntersectsRect(place))
                rect |= place;
        }
        for (const bool isVertical : {false, true}) {
            for (const auto separator : CollectSeparatorVariantsInRect(content, area, isVertical, SK_Visible)) {
                if (separator.GetQuality() >= 768 && region.IntersectsRect(separator.GetRect()))
                    rect |= separator.GetRect();
            }
        }
    }
    // If nothing was found, as with source text, where nothing is looked for, the height of the
    // whole area is taken. From 300 points on, the height costs nothing.
    const int height = rect.IsEmpty() ? area.Height() : rect.Height();
    return *(contentHeightQuality = CalculateAscendingQuality(height, 0, toPixels(300)));
}

int CRunningTitlesQualityCalculator::toPixels(int points) const
{
    return PointsToPixels(points, content.GetResolution());
}

}

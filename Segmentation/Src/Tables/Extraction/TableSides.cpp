/*
 * Places the sides of a growing table and judges what stands next to them. SnapSides takes a
 * narrow strip around each side and prefers a drawn line in it; failing that, it builds a coverage
 * profile of the words there and picks the emptiest place. IsStripOccupied answers whether a strip
 * holds enough text or rules to matter, and HasTextBeside applies it to the left and right of a
 * rectangle. FindDensestCluster works on positions alone.
 */
#include "Tables/Extraction/TableSides.h"

#include "Platform/Language/LanguageGroup.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Histogram.h"

namespace Velmora {

namespace {

bool isSpecialText(const CTablesExtraction& extraction)
{
    return Glossaro::IsSpecialLanguageGroup(extraction.Page->GetLanguageInfo()->GetLanguageGroup());
}

// The strip in which the side may move: a little inwards, more outwards.
CSRect getSideStrip(const CTablesExtraction& extraction, const CSRect& rect, TSide side)
{
    // With a unit of 5, a left side at 100 gets the strip from 80 to 106 and a right side at 300
    // the one from 294 to 320, each cut off at the region.
    const int unit = extraction.GetUnit(), place = GetSideCoordinate(rect, side);
    const int inwards = unit + 1, outwards = 4 * unit;
    const CSRect inner = MoveSide(rect, side, place + (IsStartSide(side) ? inwards : -inwards));
    const CSRect outer = MoveSide(rect, side, place + (IsStartSide(side) ? -outwards : outwards));
    return MoveSide(outer, GetOppositeSide(side), GetSideCoordinate(inner, side)) & extraction.RegionRect;
}

std::optional<int> findOutermostSeparator(const CPageContent& content, const CSRect& strip, TSide side)
{
    const bool isVertical = IsVerticalSide(side);
    // The order of the kinds is a ranking: a black line wins over a dotted one even if the dotted
    // one lies further out.
    for (const CSeparatorKinds kind : {SK_Black, SK_Dotted, SK_Gradient}) {
        std::optional<int> outermost;
        for (const CSeparatorVariant& separator : CollectSeparatorVariantsInRect(content, strip, isVertical, kind)) {
            const CSRect& rect = separator.GetRect();
            // A horizontal dotted line must cover three quarters of the strip, so 300 of 400
            // pixels; shorter ones are passed over.
            const bool isTooShort = separator.IsDotted() && !isVertical && 4 * rect.Width() < 3 * strip.Width();
            if (isTooShort || !Contains(GetExtentAcross(strip, isVertical), GetExtentAcross(rect, isVertical)))
                continue;
            const int place = GetSideCoordinate(rect, side);
            outermost = !outermost          ? place
                        : IsStartSide(side) ? std::min(*outermost, place)
                                            : std::max(*outermost, place);
        }
        if (outermost)
            return outermost;
    }
    return {};
}

// The middle of the run of cells that are as empty as any; of several runs the one nearest to the table.
int findEmptiestPlace(const Vtl::CArray<int>& profile, TSide side)
{
    const int size = profile.Size();
    // The table lies at the end of the strip for a left or top side and at its beginning for the
    // others, so the nearest minimum is the last or the first one.
    const int emptiest =
        IsStartSide(side) ? HistogramFindLastMinimum(profile, 0, size) : HistogramFindMinimum(profile, 0, size);
    const int more = profile[emptiest] + 1;
    const int start = emptiest == 0 ? 0 : HistogramFindLastNotLess(profile, 0, emptiest, more);
    const int end = emptiest == size - 1 ? emptiest : HistogramFindFirstNotLess(profile, emptiest, size, more);
    // For a left side the profile 3, 0, 0, 0, 4 gives the place 2, the middle of the empty run.
    return (start + end) / 2;
}

}

CSRect MoveSide(CSRect rect, TSide side, int coordinate)
{
    // Indexed by the side, so this order must match the values of TSide. The coordinates have 16
    // bits, hence the clamping.
    int16_t CSRect::*const members[] = {&CSRect::left, &CSRect::top, &CSRect::right, &CSRect::bottom};
    rect.*members[side] = ClampTo16Bits(coordinate);
    return rect;
}

bool IsBorderDrawn(const CTableStructure& table, TSide side)
{
    const CTableSplitPoint* const border = table.GetGrid().GetBorder(side);
    return border != nullptr && border->SplitPoint->IsExplicit();
}

void SnapSides(const CTablesExtraction& extraction, CSRect& rect, std::initializer_list<TSide> sides)
{
    // The order of the sides matters: the strip of each one is taken from the rectangle as the
    // sides before it have left it.
    for (const TSide side : sides) {
        const CSRect strip = getSideStrip(extraction, rect, side);
        if (strip.IsEmpty())
            continue;
        if (const auto separator = findOutermostSeparator(extraction.GetContent(), strip, side)) {
            rect = MoveSide(rect, side, *separator);
        } else {
            // A left or right side needs a profile over the columns, a top or bottom side one over
            // the rows. Its cells count from the strip's start, which is added back below.
            const bool isProfileVertical = !IsVerticalSide(side);
            const auto profile = BuildCoverageProfile(extraction, strip, isProfileVertical);
            const int start = GetExtentAlong(strip, isProfileVertical).start;
            rect = MoveSide(rect, side, start + findEmptiestPlace(profile, side));
        }
    }
}

Vtl::CArray<int> BuildCoverageProfile(const CTablesExtraction& extraction, const CSRect& strip, bool isVertical)
{
    const CQuality quality = isSpecialText(extraction) ? CQuality::WorstQuality : CQuality(592);
    const int minSize = extraction.ToPixels(2);
    const CSInterval extent = GetExtentAlong(strip, isVertical);
    CProfileBuilder profile({extent.start, extent.end + 1});
    for (const CWordFragment* word : CollectObjectsInRect(*extraction.GetContent().WordFragments, strip)) {
        const CSRect& rect = word->GetRect();
        // A speck must be both tiny and doubtful as text; a small mark of good text quality still
        // counts.
        const bool isSpeck = std::max(rect.Width(), rect.Height()) < minSize && word->TextQuality <= quality;
        if (!isSpeck && Intersects(*word, strip))
            profile.Add(GetExtentAlong(rect, isVertical), GetExtentAcross(rect, isVertical).Length());
    }
    return profile.Build();
}

bool IsStripOccupied(const CTablesExtraction& extraction, const CSRect& strip, int textHeight)
{
    if (strip.IsEmpty())
        return false;
    const CPageContent& content = extraction.GetContent();
    const CQuality minTextQuality(isSpecialText(extraction) ? 768 : 53);
    // The cap on the height keeps tables with large print from overlooking smaller text beside
    // them.
    const int height = std::min(textHeight, extraction.ToPixels(8)), minSize = height / 2;

    // Doubtful and small things count by their size, and the surer they are text, the more.
    const long long maxArea = 7LL * height * height;
    long long area = 0;
    for (const CWordFragment* word : CollectObjectsInRect(*content.WordFragments, strip)) {
        const CSRect& rect = word->GetRect();
        const int longer = std::max(rect.Width(), rect.Height()), shorter = std::min(rect.Width(), rect.Height());
        if (longer < minSize || (!word->RasterInfo && word->IsXPicture()) || !RegionContains(*extraction.Region, *word))
            continue;
        const bool isDoubtful = !word->XInfo && word->TextQuality < minTextQuality;
        // One word of sufficient size that isn't doubtful settles the matter; the area is summed
        // up only for the rest.
        if (longer >= height && shorter >= minSize && !isDoubtful)
            return true;
        // The weight grows from 1 to 2 with the text quality: an area of 100 counts 150 at a
        // quality of 768, but still 100 at 256.
        area += std::max(GetArea(rect), Vtl::RoundDiv(2 * GetArea(rect) * word->TextQuality.Value(), 1024));
        if (area > maxArea)
            return true;
    }

    for (const bool isVertical : {false, true}) {
        // Horizontal rules must add up to more than the strip's width, so a single one never
        // suffices. For vertical ones half the strip's height can do: with a height of 20 and a
        // strip 300 high, the sum must exceed 150.
        const int maxLength =
            isVertical ? std::max(4 * height, strip.Height() / 2) : std::max(2 * height, strip.Width());
        int length = 0;
        for (const CSeparatorVariant& rule : CollectSeparatorVariantsInRect(content, strip, isVertical, SK_Ruled)) {
            const CSRect& rect = rule.GetRect();
            if (std::max(rect.Width(), rect.Height()) >= minSize && Contains(strip, rect) &&
                RegionContains(*extraction.Region, rule.GetSeparator()))
                length += GetExtentAlong(rect, isVertical).Length();
        }
        if (length > maxLength)
            return true;
    }
    return false;
}

bool HasTextBeside(const CTablesExtraction& extraction, const CSRect& rect, int textHeight)
{
    return std::ranges::any_of(std::array{S_Left, S_Right}, [&](TSide side) {
        const int end = GetSideCoordinate(extraction.RegionRect, side);
        return IsStripOccupied(extraction, GetStripBeside(rect, side, end), textHeight);
    });
}

std::optional<int> FindDensestCluster(const Vtl::CArray<int>& positions, TSide side, int resolution)
{
    if (positions.Size() == 1)
        return positions[0];
    const int maxLength = PointsToPixels(4, resolution);
    int bestStart = 0, bestEnd = 1;
    for (int start = 0, end = 0; start < positions.Size(); ++start) {
        // The end never moves back, as the positions ascend, so each one enters the window once.
        while (end < positions.Size() && positions[end] - positions[start] <= maxLength)
            ++end;
        const int gain = (end - start) - (bestEnd - bestStart);
        if (gain > 0 || (gain == 0 && !IsStartSide(side))) {
            bestStart = start;
            bestEnd = end;
        }
    }
    // No positions at all end here, too, since the initial cluster has the length 1.
    if (bestEnd - bestStart < 2)
        return {};
    // The middle position, and of two middle ones the outer. If 10, 11, 12 and 40, 41, 42 form two
    // clusters, a left side gets 11 and a right side 41.
    return positions[(bestStart + bestEnd - IsStartSide(side)) / 2];
}

}

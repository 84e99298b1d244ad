/*
 * Measures one proposed cut through a text column and registers the measures as features under
 * their names. Each is a const method that reads the column, the cut and the usual line height and
 * changes nothing, so they may run in any order. Lengths are gathered as column intervals, united
 * and divided by the width of the cut. Separators that cross it share one rating, the product of
 * their own quality, their reach beyond the cut and the text at their corners.
 */
#include "TextColumnAnalysis/SplitPoints/SplitPointFeaturesCalculator.h"

#include "Lines/WordRows.h"
#include "Platform/Classification/FeatureInfo.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Images/Regions.h"
#include "Toolset/Src/Numbers/Histogram.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

namespace {

using CCalculator = CSplitPointFeaturesCalculator;

const CFeatureRow<double, CCalculator> features[] = {
    {"AdjacentExplicitSeparatorsWeightedCount", BindMeasure(&CCalculator::CountEndingSeparators, SK_Visible),
        "Total weight of adjacent vert explicit separators"},
    {"AdjacentSeparatorsBoxesRelativeWidth", &CCalculator::GetWidthOfEndingBoxes,
        "Relative width of adjacent separators boxes"},
    {"AdjacentWhiteSeparatorsWeightedCount", BindMeasure(&CCalculator::CountEndingSeparators, SK_White),
        "Total weight of adjacent vert white separators"},
    {"AlongExplicitSeparatorsRelativeLength", &CCalculator::GetLengthOfSeparatorsAlong},
    {"DoesSeparateLinesOfDifferentInversion", &CCalculator::IsChangeOfInversion},
    {"InnerRulesRelativeLength", &CCalculator::GetLengthOfInnerRules},
    {"NeighbourLinesSimilarityMeasure", &CCalculator::GetSimilarityOfLines},
    {"PinkingExplicitSeparatorsMaxQuality", BindMeasure(&CCalculator::GetBestCrossingSeparator, SK_Visible)},
    {"PinkingExplicitSeparatorsWeightedCount", BindMeasure(&CCalculator::CountCrossingSeparators, SK_Visible)},
    {"PinkingNoiseWordFragmentsRelativeLength", &CCalculator::GetLengthOfCrossedFragments},
    {"PinkingParagraphsMaxQuality", &CCalculator::GetBestCrossedParagraph},
    {"PinkingWhiteSeparatorsMaxQuality", BindMeasure(&CCalculator::GetBestCrossingSeparator, SK_White)},
    {"PinkingWhiteSeparatorsWeightedCount", BindMeasure(&CCalculator::CountCrossingSeparators, SK_White)},
    {"RelativeEffectiveThickness", &CCalculator::GetEffectiveThickness},
    {"RelativeThickness", &CCalculator::GetThickness},
    {"ScoreByIntersectingTOCs", &CCalculator::GetBestCrossedTableOfContents,
        "Score by intersecting preextracted table of contents"},
    {"StrokeThicknessesRatio", &CCalculator::GetRatioOfStrokeThicknesses,
        "Ratio of stroke thicknesses of neighbouring lines"},
    {"WideCorrelatedLinesGapsCount", &CCalculator::CountCommonGaps,
        "Weighted intersection length of interwords gaps of neighbour lines"},
};
// Built during static initialization. It must stay below the table, since the objects of one file
// are initialized in the order of their definitions.
const CFeaturesRegistration registration("TextColumnSplitPoint", features);

int toTenths(CQuality quality)
{
    return InterpolateByQuality(0, 10, quality);
}

// In twentieths of a pixel, roughly; -1: the ink of some words isn't known.
int estimateStrokeThickness(const CLineDocumentModelObject& line)
{
    int sum = 0;
    for (const auto& word : line.GetFragments()) {
        const CRasterObjectInfo* const ink = word->RasterInfo;
        // Without runs the division below would be by zero. A single word of this sort makes the
        // whole line unknown.
        if (ink == nullptr || ink->HorzRuns + ink->VertRuns == 0)
            return -1;
        // A stroke 3 pixels wide and 30 high has 90 pixels, 30 horizontal runs and 3 vertical
        // ones: 20 * 90 / 33 gives 54, or 2.7 pixels. Multiplying first keeps the fraction that
        // integer division would lose.
        sum += 20 * ink->BlackPixels / (ink->HorzRuns + ink->VertRuns);
    }
    const int count = line.GetFragments().Size();
    return (sum + count - 1) / count;
}

// The pixels of words in the part of the rectangle that belongs to the column.
long long calculateTextArea(const CColumnContext& column, const CSRect& rect)
{
    const Image::IRegion& region = *column.GetRegion();
    long long area = 0;
    for (const CWordFragment* word : CollectObjectsInRect(*column.GetContent().WordFragments, rect)) {
        // A word with a shape counts by its own region, any other by its rectangle. Both are
        // limited to the column, so text of a neighbouring column adds nothing.
        area += word->HasShape() ? GetIntersection(region, rect)->GetAreaInRegion(*word->OwnRegion)
                                 : region.GetAreaInRect(word->GetRect() & rect);
    }
    return area;
}

}

CSplitPointFeaturesCalculator::CSplitPointFeaturesCalculator(const CColumnContext& column, const CColumnSplitPoint& cut)
    : column(column), cut(cut), lineHeight(column.GetTypicalLineHeight())
{
    Vtl::CheckInternal(!cut.Rect.IsEmpty());
}

double CSplitPointFeaturesCalculator::GetThickness() const
{
    return 1. * cut.Rows.Length() / lineHeight;
}

// Where a line is missing, the edge of the cut takes its place. With a line height of 20, rows
// from 100 to 130 between lines that end at 96 and begin at 136 give 2 here, but 1.5 as plain
// thickness.
double CSplitPointFeaturesCalculator::GetEffectiveThickness() const
{
    const int top = cut.TopLine != nullptr ? cut.TopLine->GetRect().bottom : cut.Rows.start;
    const int bottom = cut.BottomLine != nullptr ? cut.BottomLine->GetRect().top : cut.Rows.end;
    return 1. * (bottom - top) / lineHeight;
}

double CSplitPointFeaturesCalculator::GetLengthOfSeparatorsAlong() const
{
    return getRelativeLength(cut.SeparatorsAlong);
}

double CSplitPointFeaturesCalculator::GetLengthOfInnerRules() const
{
    // isInnerRule uses both lines without a check, so this must come first. It also spares the
    // search through the column if no rule runs along the cut.
    if (cut.SeparatorsAlong.empty() || cut.TopLine == nullptr || cut.BottomLine == nullptr)
        return 0;
    const auto rules = CollectSeparatorVariantsInRect(column.GetContent(), column.GetRect(), false, SK_Visible);
    CSeparatorVariants innerRules = cut.SeparatorsAlong;
    std::erase_if(innerRules, [&](CSeparatorVariant rule) { return !isInnerRule(rule, rules); });
    return getRelativeLength(innerRules);
}

// Boxes that overlap count once. The extents aren't clipped to the cut, so a box that sticks out
// at its side can lift the result above 1.
double CSplitPointFeaturesCalculator::GetWidthOfEndingBoxes() const
{
    CIntervals extents;
    for (const CSRect& box : cut.EndingBoxes)
        extents.Add(GetColumns(box));
    return getRelativeLength(std::move(extents));
}

double CSplitPointFeaturesCalculator::GetLengthOfCrossedFragments() const
{
    CIntervals extents;
    for (const CWordFragment* fragment : cut.CrossedFragments)
        extents.Add(GetColumns(fragment->GetRect()));
    ClipIntervals(GetColumns(cut.Rect), extents);
    return getRelativeLength(std::move(extents));
}

double CSplitPointFeaturesCalculator::CountEndingSeparators(CSeparatorKinds kinds) const
{
    int count = 0;
    for (const CSeparatorVariant separator : cut.EndingSeparators) {
        if (separator.IsOneOf(kinds))
            count += toTenths(separator.GetQuality());
    }
    return count;
}

// Ending separators are weighed by quality alone, these by their full rating: one that hardly
// reaches past the cut or has no text at some corner adds little or nothing.
double CSplitPointFeaturesCalculator::CountCrossingSeparators(CSeparatorKinds kinds) const
{
    int count = 0;
    for (const CSeparatorVariant separator : cut.CrossingSeparators) {
        if (separator.IsOneOf(kinds))
            count += toTenths(rateCrossingSeparator(separator));
    }
    return count;
}

double CSplitPointFeaturesCalculator::GetBestCrossingSeparator(CSeparatorKinds kinds) const
{
    CQuality best = CQuality::WorstQuality;
    for (const CSeparatorVariant separator : cut.CrossingSeparators) {
        if (separator.IsOneOf(kinds))
            best = std::max(best, rateCrossingSeparator(separator));
    }
    return best.ToDouble();
}

double CSplitPointFeaturesCalculator::GetBestCrossedParagraph() const
{
    CQuality best = CQuality::WorstQuality;
    for (const CParagraphDocumentModelObject* paragraph : cut.CrossedParagraphs)
        best = std::max(best, paragraph->GetQuality());
    return best.ToDouble();
}

double CSplitPointFeaturesCalculator::GetBestCrossedTableOfContents() const
{
    CQuality best = CQuality::WorstQuality;
    const int y = cut.GetMiddle();
    for (const auto& table : column.GetTablesOfContents()) {
        const CSRect& rect = table->GetRect();
        const int quarter = rect.Height() / 4;
        if (Intersects(rect, cut.Rect)) {
            // Full over the middle half of the table, none at its ends: in a table from 100 to
            // 500, a cut between 200 and 400 counts fully and one at 100 or 500 not at all.
            const CQuality place = CalculateAscendingQuality(y, +rect.top, rect.top + quarter) *
                                   CalculateDescendingQuality(y, rect.bottom - quarter, +rect.bottom);
            best = std::max(best, table->GetQuality() * place);
        }
    }
    return best.ToDouble();
}

double CSplitPointFeaturesCalculator::IsChangeOfInversion() const
{
    if (cut.TopLine == nullptr || cut.BottomLine == nullptr ||
        cut.TopLine->IsInverted() == cut.BottomLine->IsInverted())
        return 0;
    return std::min(cut.TopLine->GetQuality(), cut.BottomLine->GetQuality()).ToDouble();
}

double CSplitPointFeaturesCalculator::GetRatioOfStrokeThicknesses() const
{
    constexpr double maxRatio = 2;
    if (cut.TopLine == nullptr && cut.BottomLine == nullptr)
        return 0;
    if (cut.TopLine == nullptr || cut.BottomLine == nullptr)
        return maxRatio;
    // The braces select the overload for a list, which returns copies. With two plain arguments
    // the result would refer to temporaries that are gone by the next statement.
    const auto [thin, thick] =
        std::minmax({estimateStrokeThickness(*cut.TopLine), estimateStrokeThickness(*cut.BottomLine)});
    // An unknown thickness is -1 and ends up in thin, so this test catches it along with a
    // division by zero. Otherwise 60 to 45 gives 1.33, and 120 to 40 is capped at 2.
    return thin < 1 ? 0 : std::min(1. * thick / thin, maxRatio);
}

double CSplitPointFeaturesCalculator::GetSimilarityOfLines() const
{
    CSInterval columns;
    for (const CLineDocumentModelObject* line : {cut.TopLine, cut.BottomLine}) {
        if (line != nullptr)
            columns = GetHull(columns, GetColumns(line->GetRect()));
    }
    if (columns.IsEmpty())
        return 1;
    // A column that words of just one line cover is counted once, else twice or not at all.
    CProfileBuilder profile(columns);
    // Each line adds 1 over its whole extent and takes it back in its gaps, which leaves 0, 1 or 2
    // per column.
    for (const CLineDocumentModelObject* line : {cut.TopLine, cut.BottomLine}) {
        if (line != nullptr) {
            profile.Add(GetColumns(line->GetRect()));
            for (const CSInterval gap : FindWordGaps(line->GetFragments()))
                profile.Add(gap, -1);
        }
    }
    // Lines without gaps from 0 to 100 and from 0 to 60 have 40 of 100 columns covered once: 1 - 2
    // * 40 / 100 = 0.2.
    return 1 - 2. * std::ranges::count(profile.Build(), 1) / columns.Length();
}

double CSplitPointFeaturesCalculator::CountCommonGaps() const
{
    if (cut.TopLine == nullptr || cut.BottomLine == nullptr)
        return 0;
    int count = 0;
    const CIntervals bottomGaps = FindWordGaps(cut.BottomLine->GetFragments());
    auto bottomGap = bottomGaps.begin();
    // Each gap of the lower line counts once, with the first one above it.
    for (const CSInterval topGap : FindWordGaps(cut.TopLine->GetFragments())) {
        // This relies on both lists running from left to right. A lower gap that ends before the
        // upper one begins has no overlap and adds nothing. At a line height of 20, a common width
        // of 40 adds 0 and one of 100 adds 10.
        for (; bottomGap != bottomGaps.end() && bottomGap->start < topGap.end; ++bottomGap)
            count +=
                toTenths(CalculateAscendingQuality(GetOverlap(topGap, *bottomGap), 2 * lineHeight, 5 * lineHeight));
    }
    return count;
}

bool CSplitPointFeaturesCalculator::isInnerRule(CSeparatorVariant rule, const CSeparatorVariants& rules) const
{
    bool isAbove = false, isBelow = false;
    for (const CSeparatorVariant other : rules) {
        // The ends may differ by up to one line height each, so slightly shifted or skewed rules
        // still match.
        if (std::abs(other.GetLeft() - rule.GetLeft()) <= lineHeight &&
            std::abs(other.GetRight() - rule.GetRight()) <= lineHeight) {
            const int y = GetCenterY(other.GetRect());
            isAbove |= y < GetCenterY(cut.TopLine->GetRect());
            isBelow |= y > GetCenterY(cut.BottomLine->GetRect());
        }
    }
    return isAbove && isBelow;
}

double CSplitPointFeaturesCalculator::getRelativeLength(const CSeparatorVariants& separators) const
{
    CIntervals extents;
    for (const CSeparatorVariant separator : separators)
        extents.Add(GetColumns(separator.GetRect()));
    ClipIntervals(GetColumns(cut.Rect), extents);
    return getRelativeLength(std::move(extents));
}

double CSplitPointFeaturesCalculator::getRelativeLength(CIntervals extents) const
{
    // Uniting makes overlapping pieces count once: 0 to 60 and 40 to 100 in a cut 200 wide give
    // 0.5. The intervals are passed by value because they are changed here.
    IntervalsSortAndUniteClose(extents, 0);
    return 1. * IntervalsTotalLength(extents) / cut.Rect.Width();
}

CQuality CSplitPointFeaturesCalculator::rateCrossingSeparator(CSeparatorVariant separator) const
{
    // Each side is measured from the far edge of the cut, and the shorter one decides. A separator
    // from 100 to 400 and a cut from 380 to 390 give min(20, 290) = 20, short of the 30, a tenth
    // of the height, that full quality takes.
    const int reach = std::min(separator.GetBottom() - cut.Rows.start, cut.Rows.end - separator.GetTop());
    const CQuality reachQuality = CalculateAscendingQuality(reach, 0, separator.GetHeight() / 10);
    return separator.GetQuality() * reachQuality * rateTextAround(separator.GetRect());
}

// A square of a line's height is enough at each corner. It is mostly found close to the cut, so the search goes away
// from there in ever higher steps.
CQuality CSplitPointFeaturesCalculator::rateTextAround(const CSRect& separator) const
{
    const long long enough = 1LL * lineHeight * lineHeight;
    const auto measureText = [&](CSInterval columns, int from, int to) {
        long long area = 0;
        // At a line height of 20 the strips are 80, 160, 320 pixels high and so on, until 400
        // pixels of text are found. The last strip is shortened to end exactly at the limit, which
        // the test for y needs to stop the loop.
        for (int step = 4 * lineHeight, y = from; y != to && area < enough; step *= 2) {
            const int next = from < to ? std::min(y + step, to) : std::max(y - step, to);
            area += calculateTextArea(column, MakeRect(columns, {std::min(y, next), std::max(y, next)}, false));
            y = next;
        }
        return area;
    };

    CQuality quality = CQuality::BestQuality;
    for (const CSInterval columns :
        {CSInterval(cut.Rect.left, separator.left), CSInterval(separator.right, cut.Rect.right)}) {
        // From the edges of the cut outwards to the ends of the separator. If it doesn't reach
        // past an edge, both values are equal, no text is measured and the rating is the worst.
        const std::pair<int, int> sides[] = {{cut.Rect.top, std::min(separator.top, cut.Rect.top)},
            {cut.Rect.bottom, std::max(separator.bottom, cut.Rect.bottom)}};
        for (const auto& [from, to] : sides) {
            // The poorest of the four corners decides, so after one without text the others
            // needn't be searched.
            if (quality > CQuality::WorstQuality)
                quality = std::min(quality, CalculateAscendingQuality(measureText(columns, from, to), 0LL, enough));
        }
    }
    return quality;
}

}

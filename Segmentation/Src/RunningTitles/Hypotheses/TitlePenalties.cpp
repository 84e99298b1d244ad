/*
 * Lowers the quality of titles whose surroundings suggest that they are part of the body, of a
 * table or of a box. Three independent passes do this: one follows the white gaps beside a title
 * into the body, one weighs words in and around the title that it does not contain, and one looks
 * at tables, boxes and vertical rules between pieces. Each pass multiplies its result into the
 * title's quality, so the penalties add up. Within a pass, the worst finding may decide alone
 * instead.
 */
#include "RunningTitles/Hypotheses/TitlePenalties.h"

#include "RunningTitles/Hypotheses/TitleMeasures.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Graphs/WhiteRectsGraph.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

namespace {

// White channels

using CGapNode = CWhiteRectsGraphNode;

bool isBetweenLines(const CGapNode& node)
{
    // The walls at the sides of the area are bare rectangles without a line, so gaps next to them
    // fail here.
    return node.Gap.Left->Line != nullptr && node.Gap.Right->Line != nullptr;
}

// Whether the lines on both sides end and begin where those of another gap do.
bool isAlignedWith(const CGapNode& node, const CGapNode& other)
{
    const auto isClose = [](const CSRect& a, const CSRect& b, TSide side) {
        // With heights of 20 and 16, edges 15 apart are aligned and edges 16 apart are not.
        return std::abs(GetSideCoordinate(a, side) - GetSideCoordinate(b, side)) < std::min(a.Height(), b.Height());
    };
    return isClose(node.Gap.Left->GetRect(), other.Gap.Left->GetRect(), S_Right) &&
           isClose(node.Gap.Right->GetRect(), other.Gap.Right->GetRect(), S_Left);
}

// Recognizes titles that are really the first or last row of columns: the gap beside such a title
// goes on between the lines of the body. The graph of gaps covers all lines of the area and is
// built once, then queried for each title.
class CWhiteChannels {
public:
    explicit CWhiteChannels(const CRunningTitlesArea& area) : area(area), objects(collectObjects(area)), graph(objects)
    {
    }

    CQuality CalculateQuality(const CRunningTitleHypothesis& title) const
    {
        const CGapNode *left = nullptr, *right = nullptr; // those next to the side of the page
        for (const CGapNode* node = graph.GetFirstNode(); node != nullptr; node = node->Next()) {
            if (!isBetweenLines(*node) || Intersects(GetColumns(node->GetRect()), GetColumns(title.GetRect())))
                continue;
            // A gap with a line of the title on its left lies to the right of the title, and the
            // other way round. Of several gaps on one side, the one nearest to the border of the
            // page is the start of the channel.
            const CGapNode** nearest = hasLine(title, *node->Gap.Left)    ? &right
                                       : hasLine(title, *node->Gap.Right) ? &left
                                                                          : nullptr;
            if (nearest != nullptr && (*nearest == nullptr || isNearer(*node, **nearest, title.Side)))
                *nearest = node;
        }
        CQuality quality = CQuality::BestQuality;
        for (const CGapNode* node : {left, right}) {
            // The worse side decides. A title without gaps to other lines keeps the best quality.
            if (node != nullptr)
                quality = std::min(quality, calculateChannelQuality(*node, title.Side));
        }
        return quality;
    }

private:
    static Vtl::CArray<CSeparatedObject> collectObjects(const CRunningTitlesArea& area)
    {
        const CSRect& rect = area.Rect;
        Vtl::CArray<CSeparatedObject> objects;
        for (const auto& line : *area.Lines)
            objects.Add(CSeparatedObject(*line, /*useKernel*/ false));
        // Walls one pixel wide, just outside the area, close it off on the left and right.
        for (const CSRect& wall : {CSRect(rect.left - 1, rect.top, rect.left, rect.bottom),
                 CSRect(rect.right, rect.top, rect.right + 1, rect.bottom)}) {
            if (!wall.IsEmpty()) // beyond the widest page
                objects.Add(CSeparatedObject(wall));
        }
        return objects;
    }
    static bool hasLine(const CRunningTitleHypothesis& title, const CSeparatedObject& object)
    {
        return std::ranges::find(title.Lines, object.Line) != title.Lines.end();
    }
    static bool isNearer(const CGapNode& a, const CGapNode& b, TSide side)
    {
        return side == S_Top ? a.GetRect().top < b.GetRect().top : a.GetRect().bottom > b.GetRect().bottom;
    }

    // By how many gaps of the body continue the first one.
    CQuality calculateChannelQuality(const CGapNode& first, TSide side) const
    {
        constexpr int fewGaps = 1, manyGaps = 4;
        const bool isFirstInBox = isInBox(first);
        CSInterval columns = GetColumns(first.GetRect());
        int count = 0;
        for (const CGapNode* node = findNext(first, columns, side); node != nullptr && count < manyGaps;
             node = findNext(*node, columns, side)) {
            // Narrowed by every gap passed, counted or not, so the channel has to stay within
            // columns common to all of them. They never become empty, because findNext returns
            // only gaps that overlap them.
            columns = GetIntersection(columns, GetColumns(node->GetRect()));
            // Compared with the first gap, not the previous one, so that small shifts cannot add
            // up. A gap that does not match is not counted, but the walk goes on through it.
            if (isBetweenLines(*node) && isAlignedWith(*node, first) && isInBox(*node) == isFirstInBox)
                ++count;
        }
        // One continuing gap is tolerated as chance; two are a third of the way along the ramp,
        // and four reach its end, which is why the walk stops there.
        return CalculateDescendingQuality(count, fewGaps, manyGaps);
    }
    // The neighbour towards the body that has most of the columns; null: none has any.
    static const CGapNode* findNext(const CGapNode& node, const CSInterval& columns, TSide side)
    {
        const CGapNode* best = nullptr;
        int maxOverlap = 0;
        const auto consider = [&](const CGapNode& next) {
            const int overlap = GetOverlap(columns, GetColumns(next.GetRect()));
            // On a tie the neighbour considered first wins.
            if (overlap > maxOverlap) {
                maxOverlap = overlap;
                best = &next;
            }
        };
        // Edges are followed forwards from a header and backwards from a footer.
        if (side == S_Top) {
            for (const auto& edge : node.GetOutEdges())
                consider(edge->GetTarget());
        } else {
            for (const auto* edge : node.GetInEdges())
                consider(edge->GetSource());
        }
        return best;
    }
    bool isInBox(const CGapNode& node) const
    {
        return std::ranges::any_of(
            area.SeparatorsBoxes, [&](const CSeparatorsBox& box) { return Contains(box.Rect, node.GetRect()); });
    }

    // The order of these members matters: the graph is built from the objects, so they must be
    // initialized before it.
    const CRunningTitlesArea& area;
    const Vtl::CArray<CSeparatedObject> objects;
    const CWhiteRectsGraph graph;
};

// Surrounding words

// The shadow of a bar, or the edge of a tinted one.
bool isInGradientSeparator(const CSRect& rect, const CPageContent& content)
{
    return std::ranges::any_of(
        CollectObjectsInRect(*content.GradientSeparators[false], rect), [&](const CGradientSeparator* separator) {
            const int height = separator->GetRect().Height();
            // A separator with rows 100..110 also claims what lies within rows 90..120, and as
            // much beyond its ends.
            return Contains(Inflated(separator->GetRect(), height, height), rect);
        });
}

bool isPartOfThickRule(const CSRect& rect, int reach, const CPageContent& content)
{
    const int third = rect.Height() / 3;
    // Probes only the middle third of the word, extended sideways to find the rule it may have
    // been cut from. A word 30 high is probed in its rows 10..20, and the rule found must still
    // cover all 30, so a thin line through or under a word does not count.
    const CSRect probe(rect.left - reach, rect.top + third, rect.right + reach, rect.bottom - third);
    return std::ranges::any_of(CollectObjectsInRect(*content.BlackSeparators[false], probe),
        [&](const CBlackSeparator* rule) { return Contains(GetRows(rule->GetRect()), GetRows(rect)); });
}

void penalizeBySurroundingWords(CRunningTitleHypothesis& title, const CRunningTitlesArea& area)
{
    constexpr CQuality sureTextQuality(512);
    const CPageContent& content = area.GetContent();
    const CSRect& rect = title.GetRect();
    // With an enclosing bar, the rectangle is already that of the bar, and what lies outside it
    // does not matter.
    const int margin = title.HasEnclosingZone ? 0 : title.GetMeanLineHeight();
    const CSRect surroundings = Inflated(rect, margin, margin);
    const bool isTitleInGradient = isInGradientSeparator(rect, content);

    for (const CWordFragment* word : CollectObjectsInRect(*content.WordFragments, surroundings)) {
        const CSRect& wordRect = word->GetRect();
        // Skips words that the title already holds, words outside the area or its region, and
        // graphics mistaken for words. If the title itself lies in a gradient, words there are
        // kept, since they may be text just like the title.
        if (Contains(rect, wordRect) || !Contains(area.Rect, wordRect) || !Intersects(*word, surroundings) ||
            !RegionContains(*area.Region, *word) || (!isTitleInGradient && isInGradientSeparator(wordRect, content)) ||
            isPartOfThickRule(wordRect, 2 * margin, content))
            continue;
        const CQuality textQuality =
            CalculateAscendingQuality(word->TextQuality.Value(), -3 * sureTextQuality.Value(), sureTextQuality.Value());
        // The ramp ends at twice the title's area, so a word that covers the title completely gets
        // only halfway. Words in the margin alone cover nothing and cost nothing here.
        const CQuality coverageQuality = CalculateDescendingQuality(GetAreaInRect(*word, rect), 0, 2 * GetArea(rect));
        title.Quality = title.Quality * textQuality * coverageQuality;
    }
}

// Tables and boxes

// Nothing is drawn inside, so it may be the frame of the page.
bool isPlainFrame(const CTableHypothesis& table, const CPageContent& content)
{
    // Cuts a tenth off each side, so that the rules of the frame itself are not found: 1000 by 600
    // leaves 800 by 480.
    const CSRect inner = Inflated(table.Rect, -(table.Rect.Width() / 10), -(table.Rect.Height() / 10));
    return table.Source == HS_RuledFrame && !HasSeparatorsInRect(content, inner, /*isVertical*/ true, SK_Visible) &&
           !HasSeparatorsInRect(content, inner, /*isVertical*/ false, SK_Visible);
}

CQuality calculateTablesAndBoxesQuality(const CRunningTitleHypothesis& title, const CRunningTitlesArea& area)
{
    constexpr CQuality minQualityInFrame(768), minQualityInTable(512);
    if (title.IsInverted)
        return CQuality::BestQuality;
    const auto [table, shareInTable] = FindCoveringPlace(title.GetRect(), area.TableHypotheses);
    const auto [box, shareInBox] = FindCoveringPlace(title.GetRect(), area.SeparatorsBoxes);
    // Without a covering box the share is the worst quality, and its inverse leaves the title
    // unharmed. The minimum keeps a title wholly in a box from being rejected for that alone.
    CQuality quality = std::max(!shareInBox, minQualityInFrame);
    if (table != nullptr) {
        // A title wholly inside a table falls to 512, but only to 768 if the table is a plain
        // frame.
        quality = std::min(quality,
            std::max(!shareInTable, isPlainFrame(*table, area.GetContent()) ? minQualityInFrame : minQualityInTable));
    }
    return quality;
}

// Whether vertical rules between two pieces of one row make them cells.
CQuality calculateRulesBetweenQuality(
    const CRunningTitleHypothesis& a, const CRunningTitleHypothesis& b, const CPageContent& content)
{
    constexpr CQuality minQuality(768);
    CQuality quality = CQuality::BestQuality;
    // Pieces in different rows, or of which just one is inverted, are not cells of one row.
    if (a.IsInverted != b.IsInverted || !Intersects(GetRows(a.GetRect()), GetRows(b.GetRect())))
        return quality;
    const CSRect gap = GetGapRect(a.GetRect(), b.GetRect());
    const int lineHeight = std::max(a.GetMeanLineHeight(), b.GetMeanLineHeight());
    for (const CSeparatorVariant rule : CollectSeparatorVariantsInRect(content, gap, /*isVertical*/ true, SK_Visible)) {
        const CQuality length = CalculateAscendingQuality(rule.GetHeight(), 2 * lineHeight, 10 * lineHeight);
        const CQuality cover = CalculateAscendingQuality(GetVertOverlap(rule.GetRect(), gap), 0, gap.Height());
        // A rule must be both long and cover the gap to count fully. At a line height of 20, one
        // 120 high is halfway from 40 to 200; if it also covers half of the gap, the product is a
        // quarter, and three quarters of the quality remain. The strongest rule decides.
        quality = std::min(quality, !(cover * length));
    }
    return std::max(quality, minQuality);
}

}

void PenalizeByWhiteChannels(std::span<const CRunningTitleHypotheses> lists, const CRunningTitlesArea& area)
{
    // Spares building the graph over all lines when there is nothing to rate.
    if (std::ranges::all_of(lists, [](const auto& titles) { return titles.empty(); }))
        return;
    const CWhiteChannels channels(area);
    for (const CRunningTitleHypotheses& titles : lists) {
        for (const auto& title : titles)
            title->Quality = title->Quality * channels.CalculateQuality(*title);
    }
}

void PenalizeBySurroundingWords(const CRunningTitleHypotheses& titles, const CRunningTitlesArea& area)
{
    for (const auto& title : titles)
        penalizeBySurroundingWords(*title, area);
}

void PenalizeByTablesAndBoxes(const CRunningTitleHypotheses& titles, const CRunningTitlesArea& area)
{
    // Collected first and applied once at the end, so a piece with rules on both sides is
    // penalized for the worse one and not for each. The indices are those of the titles.
    Vtl::CArray<CQuality> qualities;
    for (const auto& title : titles)
        qualities.Add(calculateTablesAndBoxesQuality(*title, area));
    for (int i = 0; i < titles.Size(); ++i) {
        for (int j = i + 1; j < titles.Size(); ++j) {
            const CQuality quality = calculateRulesBetweenQuality(*titles[i], *titles[j], area.GetContent());
            qualities[i] = std::min(qualities[i], quality);
            qualities[j] = std::min(qualities[j], quality);
        }
    }
    for (int i = 0; i < titles.Size(); ++i)
        titles[i]->Quality = titles[i]->Quality * qualities[i];
}

}

// Frames are high boxes of rules. The smallest one around all tables is that of the page. One table that reaches from
// side to side is often two: a title block in the lower right corner, and a list of parts above or beside it.

#include "BusinessPages/Vendrix/VendrixFrame.h"

#include "Separators/SeparatorsBoxesBuilder.h"
#include "Toolset/Src/Numbers/Units.h"
#include "Toolset/Src/Separators/SeparatorsCorners.h"

namespace Velmora {

namespace {

class CVendrixFrameFinder {
public:
    // Two points of slack serve where rules should meet, and eight where they only have to end
    // near a side or a corner.
    explicit CVendrixFrameFinder(const CDocumentModelContext& context)
        : context(context),
          content(*context.PageObjects->GetContent()),
          tolerance(toPixels(2)),
          cornerTolerance(toPixels(8))
    {
    }

    std::optional<CVendrixFrame> Find(const CSRect& contentRect) const;

private:
    CSeparatorsBoxes findCandidates(const CSRect& contentRect) const;
    const CSeparatorsBox* select(const CSeparatorsBoxes& candidates) const;
    CRuledTables findTables(const CSeparatorsBox& frame) const;
    CRuledTables splitOffCornerTable(const CSRect& frame, const CSeparatorVariants& rules, CRuledTables tables) const;

    CSeparatorVariants collectInnerRules(const CSeparatorsBoxes& boxes) const;
    CRuledTables buildTables(const CSeparatorVariants& rules) const;
    bool isInCorner(const CSeparatorVariant& rule, const CSRect& corner) const;
    int toPixels(int points) const { return PointsToPixels(points, content.GetResolution()); }

    const CDocumentModelContext& context;
    // Declared before the tolerances, because members are initialised in this order and toPixels
    // reads the resolution from it.
    const CPageContent& content;
    const int tolerance, cornerTolerance;
};

std::optional<CVendrixFrame> CVendrixFrameFinder::Find(const CSRect& contentRect) const
{
    // It must live until the result is built: the frame chosen is a pointer into it, and the box
    // is copied only at the end.
    const CSeparatorsBoxes candidates = findCandidates(contentRect);
    const CSeparatorsBox* frame = select(candidates);
    if (frame == nullptr)
        return {};
    CRuledTables tables = findTables(*frame);
    if (tables.empty())
        return {};
    return CVendrixFrame{*frame, std::move(tables)};
}

CSeparatorsBoxes CVendrixFrameFinder::findCandidates(const CSRect& contentRect) const
{
    CSeparatorsBoxesBuilder builder(*context.GetRegion(), content.GetResolution());
    builder.CollectSeparatorsInArea(content, SK_Black, TAreaFit::Inside);
    CSeparatorsBoxes boxes = builder.BuildBoxes({.MaxGap = 20,
        .ShouldAllowMissingSide = true,
        .ShouldKeepOverlappingBoxes = true,
        .ShouldKeepCrossedBoxes = true});
    std::erase_if(boxes, [&](const CSeparatorsBox& box) {
        const int width = box.Rect.Width(), height = box.Rect.Height();
        // A frame is wider than 3/10 and higher than 8/10 of the content, and rules cover more
        // than 9/10 of its outline. For a box of 1000 by 700 the outline is 3400, so a coverage of
        // 3060 is still too little: 30600 <= 30600. The sides are counted because the builder was
        // allowed to leave one out.
        return width <= contentRect.Width() * 3 / 10 || height <= contentRect.Height() * 8 / 10 ||
               10 * box.CalculateSidesCoverage() <= 9 * 2 * (width + height) || box.GetSidesCount() < 4;
    });
    return boxes;
}

// Null: none has all tables in it. Without tables any would do.
const CSeparatorsBox* CVendrixFrameFinder::select(const CSeparatorsBoxes& candidates) const
{
    if (candidates.empty())
        return nullptr;
    // The sides of all candidates are left out here, so that a frame within a frame isn't taken
    // for part of a table.
    const CRuledTables tables = buildTables(collectInnerRules(candidates));
    const CSeparatorsBox* smallest = nullptr;
    for (const CSeparatorsBox& box : candidates) {
        const CSRect reach = Inflated(box.Rect, tolerance, tolerance);
        if (std::ranges::all_of(tables, [&](const auto& table) { return Contains(reach, table.GetRect()); }) &&
            (smallest == nullptr || GetArea(box.Rect) < GetArea(smallest->Rect)))
            smallest = &box;
    }
    return smallest;
}

CRuledTables CVendrixFrameFinder::findTables(const CSeparatorsBox& frame) const
{
    // Now only the sides of the chosen frame are left out. Sides of other candidates inside it
    // count as rules again and may belong to a table.
    const CSeparatorVariants rules = collectInnerRules({frame});
    CRuledTables tables = buildTables(rules);
    // With a frame 782 wide the limit is 742, so a table of 780 is tried as two.
    if (tables.Size() == 1 && tables[0].GetRect().Width() > frame.Rect.Width() * 95 / 100)
        return splitOffCornerTable(frame.Rect, rules, std::move(tables));
    return tables;
}

// None: there is a corner, but not two tables.
CRuledTables CVendrixFrameFinder::splitOffCornerTable(
    const CSRect& frame, const CSeparatorVariants& rules, CRuledTables tables) const
{
    // The title block is known by its top left corner: a vertical rule that runs down to the
    // bottom of the frame meets a horizontal one that runs to its right side.
    CSeparatorVariants verticalAtBottom, horizontalAtRight;
    for (const CSeparatorVariant& rule : rules) {
        if (rule.IsVertical() && std::abs(rule.GetBottom() - frame.bottom) < cornerTolerance)
            verticalAtBottom.Add(rule);
        if (!rule.IsVertical() && std::abs(rule.GetRight() - frame.right) < cornerTolerance)
            horizontalAtRight.Add(rule);
    }
    CSRect corner;
    // The largest corner wins, since rows and columns within the title block make smaller ones of
    // the same kind. With no corner the rectangle stays empty, and the table is kept whole.
    for (const CSeparatorsCorner& pair : FindSeparatorsCorners(horizontalAtRight, verticalAtBottom, tolerance)) {
        if (pair.GetKind() == CK_TopLeft && GetArea(pair.GetPairBoundingRect()) > GetArea(corner))
            corner = pair.GetPairBoundingRect();
    }
    if (corner.IsEmpty())
        return tables;

    CSeparatorVariants inside = rules;
    // The rules in the corner come first, and the range returned holds the others. Their table
    // must be built before they are erased, as the range points into the same array.
    const auto outside =
        std::ranges::stable_partition(inside, [&](const CSeparatorVariant& rule) { return isInCorner(rule, corner); });
    const CRuledTables others = buildTables({outside.begin(), outside.end()});
    inside.erase(outside.begin(), outside.end());
    tables = buildTables(inside);
    // The corner has to give exactly one table, and the rest at least one. An empty result makes
    // Find give up the frame altogether.
    if (tables.Size() != 1 || others.empty())
        return {};
    tables.AppendArray(others);
    return tables;
}

// The rules that may belong to tables in the boxes.
CSeparatorVariants CVendrixFrameFinder::collectInnerRules(const CSeparatorsBoxes& boxes) const
{
    CSRect bounds;
    for (const CSeparatorsBox& box : boxes)
        bounds |= box.Rect;
    const CSRect reach = Inflated(bounds, tolerance, tolerance);
    // The limits hold for horizontal rules only. With bounds 1000 wide, one of more than 850 is
    // dropped as a line across the whole frame; vertical ones may have any length.
    const int minWidth = toPixels(30), maxWidth = bounds.Width() * 85 / 100;
    CSeparatorVariants rules = CollectSeparatorVariantsInRect(content, bounds, /*isVertical*/ true, SK_Black);
    rules.AppendArray(CollectSeparatorVariantsInRect(content, bounds, /*isVertical*/ false, SK_Black));
    std::erase_if(rules, [&](const CSeparatorVariant& rule) {
        // HasSeparator keeps the sides of the boxes themselves out of the tables. The last
        // condition drops rules that run on beyond the bounds by more than the tolerance.
        return std::ranges::any_of(boxes, [&](const CSeparatorsBox& box) { return box.HasSeparator(rule); }) ||
               (!rule.IsVertical() && (rule.GetWidth() < minWidth || rule.GetWidth() > maxWidth)) ||
               !Contains(reach, rule.GetRect());
    });
    return rules;
}

CRuledTables CVendrixFrameFinder::buildTables(const CSeparatorVariants& rules) const
{
    constexpr int minRulesCount = 10, minLinksCount = 2;
    CSeparatorsConglomerate all;
    for (const CSeparatorVariant& rule : rules)
        all.AddSeparator(rule, tolerance, tolerance);
    all.PrepareSeparators();
    all.PruneSeparators(minLinksCount);
    CRuledTables tables = all.BuildConglomerates();
    // Small groups of rules, such as underlines or a lone box, are no tables. This also holds for
    // both halves after a split, which are built anew from their own rules.
    std::erase_if(tables, [](const CSeparatorsConglomerate& table) { return table.GetPiecesCount() < minRulesCount; });
    return tables;
}

// It may end a little outside.
bool CVendrixFrameFinder::isInCorner(const CSeparatorVariant& rule, const CSRect& corner) const
{
    // The slack goes along the rule alone, a vertical one up and down and a horizontal one to the
    // sides; across its direction it gets none, so a rule just beside the corner stays with the
    // other tables.
    return Contains(InflatedAlong(corner, rule.IsVertical(), cornerTolerance, 0), rule.GetRect());
}

}

std::optional<CVendrixFrame> FindVendrixFrame(const CDocumentModelContext& context, const CSRect& content)
{
    return CVendrixFrameFinder(context).Find(content);
}

}

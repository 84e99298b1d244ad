/*
 * Collects what may become an element of a flow chart: boxes built from rules, fragments that look
 * like outlines, and dark fields that no box touches. CFlowBoxesFinder does most of the work. It
 * builds boxes in three passes, from strict to lenient, then merges those found twice and removes
 * those that are too faint, too small, crossed by a fragment or nested. Its steps depend on their
 * order, since each one trusts the list that the one before it leaves.
 */
#include "Charts/Flow/FlowShapes.h"

#include "Platform/Document/ObjectsExtraction.h"
#include "Platform/Vantle/Sort.h"
#include "Separators/SeparatorsBoxesBuilder.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Images/WhiteMargins.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

#include <climits>

namespace Velmora {

namespace {

class CFlowBoxesFinder {
public:
    explicit CFlowBoxesFinder(const CChartsArea& area) : area(area), content(area.GetContent()) {}

    // From top to bottom.
    CSeparatorsBoxes Find(const Vtl::CArray<const CInvertedZone*>& zones) const
    {
        CSeparatorsBoxes boxes = buildBoxes();
        // mergeCoinciding relies on this order to end its search early.
        Vtl::QuickSort(boxes, [](const auto& a, const auto& b) { return a.Rect.top < b.Rect.top; });
        mergeCoinciding(boxes);
        // Comes after the merging, so that a box found twice counts once in the share of undrawn
        // ones and has the rules of both finds.
        removeUndrawn(boxes);
        std::erase_if(boxes, [&](const CSeparatorsBox& box) {
            return std::min(box.Rect.Width(), box.Rect.Height()) < area.TextHeight || isGroundOfZone(box.Rect, zones) ||
                   isCrossed(box.Rect);
        });
        // Comes last, because it keeps the outer box and drops the inner one. If the outer one
        // were removed only afterwards, both would be lost.
        removeNested(boxes);
        return boxes;
    }

private:
    // First the boxes whose sides meet, then those with wide gaps, last those where a side is missing. What makes a box
    // makes no other one.
    CSeparatorsBoxes buildBoxes() const
    {
        CSeparatorVariants rules = collectRules();
        CSeparatorsBoxes boxes;
        // Each pass gives the largest gap and whether a side may be missing. The third goes back
        // to the small gap, so that a box is never excused for both.
        for (const auto& [maxGap, mayMissSide] : {std::pair(2, false), {14, false}, {2, true}}) {
            CSeparatorsBoxesBuilder builder(*area.Region, area.GetResolution());
            for (const CSeparatorVariant rule : rules)
                builder.AddSeparator(rule);
            CSeparatorsBoxesParams params;
            params.MaxGap = maxGap;
            // The builder may return boxes of any size and boxes that overlap, since Find has its
            // own rules for these.
            params.MinBoxWidth = params.MinBoxHeight = 0;
            params.ShouldAllowMissingSide = mayMissSide;
            params.ShouldKeepOverlappingBoxes = params.ShouldKeepCrossedBoxes = true;
            CSeparatorsBoxes found = builder.BuildBoxes(params);
            if (mayMissSide)
                std::erase_if(found, [&](const CSeparatorsBox& box) { return !hasAllSides(box); });
            // A rule that touches a box of this pass is used up and can't form a looser box in the
            // next one. Boxes that hasAllSides has rejected are gone by now and use up nothing.
            std::erase_if(rules, [&](CSeparatorVariant rule) {
                return std::ranges::any_of(
                    found, [&](const CSeparatorsBox& box) { return Intersects(box.Rect, rule.GetRect()); });
            });
            boxes.AppendArray(found);
        }
        return boxes;
    }

    // Those that aren't too long for a flow chart, nor too thick. Black ones come first.
    CSeparatorVariants collectRules() const
    {
        const int maxThickness = std::max(area.TextHeight / 2, area.GetPixels(3));
        CSeparatorVariants rules;
        for (const CSeparatorKinds kind : {SK_Black, SK_Gradient}) {
            for (const bool isVertical : {false, true}) {
                const int areaLength = GetExtentAlong(area.Rect, isVertical).Length();
                // With a text height of 20, a vertical rule must be shorter than 480 pixels, and
                // shorter than the area if that is less. A horizontal one only has to be shorter
                // than the area, so a line across all of it is left out.
                const int maxLength = isVertical ? std::min(24 * area.TextHeight, areaLength) : areaLength;
                for (const CSeparatorVariant rule :
                    CollectSeparatorVariantsInRect(content, area.Rect, isVertical, kind)) {
                    const CSRect& rect = rule.GetRect();
                    // Thickness is no reason to reject a gradient, which is an edge between tones
                    // and not a stroke.
                    if (Contains(area.Rect, rect) && GetExtentAlong(rect, isVertical).Length() < maxLength &&
                        (rule.IsGradient() || GetExtentAcross(rect, isVertical).Length() < maxThickness))
                        rules.Add(rule);
                }
            }
        }
        return rules;
    }

    // A missing side may be drawn by a rule that doesn't reach the corners, or by a dotted one.
    bool hasAllSides(const CSeparatorsBox& box) const
    {
        const auto isMissing = [&](TSide side) { return box.Sides[side].Separators.empty(); };
        const auto side = std::ranges::find_if(AllSides, isMissing);
        if (side == std::end(AllSides))
            return true;
        // Just one side may be missing, so the first one found is the only one to look for.
        if (box.GetSidesCount() < 3)
            return false;
        const bool isVertical = IsVerticalSide(*side);
        const CSInterval along = GetExtentAlong(box.Rect, isVertical), across = GetExtentAcross(box.Rect, isVertical);
        const CSRect place = InflatedAlong(box.Rect, isVertical, 0, area.TextHeight);
        return std::ranges::any_of(
            CollectSeparatorVariantsInRect(content, place, isVertical, SK_Visible), [&](CSeparatorVariant rule) {
                const CSInterval ruleAcross = GetExtentAcross(rule.GetRect(), isVertical);
                const int shift = GetCenter(ruleAcross) - GetCenter(across);
                // The rule must lie in the half of the box next to the missing side, or just
                // outside it, and cover more than 80 percent of its length: at least 81 pixels of
                // 100.
                return (IsStartSide(*side) ? shift <= 0 : shift >= 0) &&
                       GetGap(ruleAcross, across) <= area.GetPixels(1) &&
                       10 * GetOverlap(GetExtentAlong(rule.GetRect(), isVertical), along) > 8 * along.Length();
            });
    }

    // A rule may be found twice, as a line and as its edge; so may a box.
    void mergeCoinciding(CSeparatorsBoxes& boxes) const
    {
        const int tolerance = area.GetPixels(6);
        // Runs backwards, so that DeleteAt moves only boxes that are done. The merged box keeps
        // the top of boxes[j], which is the smaller one, so the list stays sorted and the break on
        // the top remains valid.
        for (int i = boxes.Size() - 1; i > 0; --i) {
            for (int j = i - 1; j >= 0 && boxes[j].Rect.top >= boxes[i].Rect.top - tolerance; --j) {
                if (doCoincide(boxes[j].Rect, boxes[i].Rect, tolerance)) {
                    boxes[j] = mergeBoxes(boxes[j], boxes[i]);
                    boxes.DeleteAt(i);
                    break;
                }
            }
        }
    }

    static bool doCoincide(const CSRect& a, const CSRect& b, int tolerance)
    {
        const CSRect common = a & b;
        // The sides may differ by the tolerance, but the common part must also be more than twice
        // as large as the rest. With a tolerance of 6, two boxes of 100 by 100 shifted by 5 pass,
        // with 9500 against 2 * 1000. Two of 12 by 12 don't, with 84 against 2 * 120, so small
        // neighbours stay apart.
        return !common.IsEmpty() && Contains(Inflated(common, tolerance, tolerance), a | b) &&
               GetArea(common) > 2 * (GetArea(a) + GetArea(b) - 2 * GetArea(common));
    }

    static CSeparatorsBox mergeBoxes(const CSeparatorsBox& earlier, const CSeparatorsBox& later)
    {
        CSeparatorsBox merged = later;
        merged.Rect |= earlier.Rect;
        for (const TSide side : AllSides) {
            merged.Sides[side].Rect |= earlier.Sides[side].Rect;
            // A rule that both have is added once, as isDrawn sums up the lengths and would count
            // it twice.
            for (const CSeparatorVariant rule : earlier.Sides[side].Separators) {
                if (!merged.Sides[side].Contains(rule))
                    merged.Sides[side].Separators.Add(rule);
            }
        }
        return merged;
    }

    // Edges between tones make a box only where most boxes are made of them, and something must stand out around it.
    void removeUndrawn(CSeparatorsBoxes& boxes) const
    {
        if (boxes.empty())
            return;
        // Counted before anything is erased, so the same share applies to each box. An empty list
        // has returned already, as it has no share.
        const auto undrawnCount = std::ranges::count_if(boxes, [](const auto& box) { return !isDrawn(box); });
        const CQuality undrawnQuality = std::max(QualityOfRatio(undrawnCount, boxes.Size()), CQuality(682));
        std::erase_if(boxes, [&](const CSeparatorsBox& box) {
            const CQuality quality = isDrawn(box) ? CQuality::BestQuality : undrawnQuality;
            return quality * calculateFrameQuality(box.Rect) < CQuality(409);
        });
    }

    static bool isDrawn(const CSeparatorsBox& box)
    {
        int length = 0;
        for (const CSeparatorsBoxSide& side : box.Sides) {
            for (const CSeparatorVariant rule : side.Separators)
                length += rule.IsOneOf(SK_Ruled) ? std::max(rule.GetWidth(), rule.GetHeight()) : 0;
        }
        // Ruled lines must make up more than a tenth of the perimeter. For a box of 200 by 100
        // that is more than 60 of 600 pixels; gradients add nothing.
        return 10 * length > 2 * (box.Rect.Width() + box.Rect.Height());
    }

    // By how soon ink begins outside its sides.
    CQuality calculateFrameQuality(const CSRect& rect) const
    {
        const int reach = area.GetPixels(6);
        int margin = INT_MAX, marginToMuchInk = INT_MAX;
        for (const TSide side : AllSides) {
            const int length = IsVerticalSide(side) ? rect.Width() : rect.Height();
            const auto scan = [&](int ink) {
                return ScanRectSide(rect, side, content, {.MaxInk = ink, .Reach = reach});
            };
            margin = std::min(margin, scan(area.GetPixels(1) * reach / 2));
            marginToMuchInk = std::min(marginToMuchInk, scan(length * reach / 2));
        }
        if (5 * marginToMuchInk < reach)
            return CQuality::BestQuality;
        // The side with the nearest ink decides. Even without any ink in reach the quality doesn't
        // drop below 512, so this alone only weakens a box.
        return std::max(CalculateDescendingQuality(margin, reach / 2, reach), CQuality(512));
    }

    // A dark field with a frame of its own.
    static bool isGroundOfZone(const CSRect& box, const Vtl::CArray<const CInvertedZone*>& zones)
    {
        return std::ranges::any_of(zones, [&](const CInvertedZone* zone) {
            return Contains(box, zone->GetRect()) && 2 * GetArea(zone->GetRect()) < GetArea(box);
        });
    }

    // Words and drawings, no specks.
    CWords collectFragments(const CSRect& rect) const
    {
        const CQuality minQuality(512);
        CWords fragments = CollectObjectsInRect(*content.WordFragments, rect);
        std::erase_if(fragments, [&](const CWordFragment* fragment) {
            return fragment->TextQuality < minQuality && fragment->PunctuationQuality < minQuality;
        });
        return fragments;
    }

    bool isCrossed(const CSRect& box) const
    {
        return std::ranges::any_of(collectFragments(box), [&](const CWordFragment* fragment) {
            const long long inside = GetArea(fragment->GetRect() & box),
                            outside = GetArea(fragment->GetRect()) - inside;
            // The fragment must fill much of the box and also stick out of it clearly. For a box
            // of 100 by 100, that means more than 4000 pixels inside and more than 500 outside.
            // Text that lies fully inside never crosses it.
            return 10 * inside > 4 * GetArea(box) && 20 * outside > GetArea(box);
        });
    }

    // A double frame is one box. With text between them the outer one is a group of shapes.
    void removeNested(CSeparatorsBoxes& boxes) const
    {
        const int slack = area.TextHeight / 4;
        const auto isInner = [&](const CSRect& inner, const CSRect& outer) {
            // The slack lets the inner box stick out a little, by 5 pixels at a text height of 20.
            // A fragment that lies in the outer box but not fully in the inner one keeps both
            // boxes.
            return GetArea(inner) <= GetArea(outer) && Contains(Inflated(outer, slack, slack), inner) &&
                   std::ranges::none_of(collectFragments(outer), [&](const CWordFragment* fragment) {
                       return Contains(outer, fragment->GetRect()) && !Contains(inner, fragment->GetRect());
                   });
        };
        // Boxes go one at a time, each compared with those still there. Two boxes with equal
        // rectangles are inner to each other, and marking both before deleting would lose the
        // shape. After a deletion i stays, as the next box has moved there.
        for (int i = 0; i < boxes.Size();) {
            const CSeparatorsBox& box = boxes[i];
            const bool hasOuter = std::ranges::any_of(
                boxes, [&](const auto& other) { return &other != &box && isInner(box.Rect, other.Rect); });
            if (hasOuter)
                boxes.DeleteAt(i);
            else
                ++i;
        }
    }

    const CChartsArea& area;
    const CPageContent& content;
};

// A closed line around something: two strokes in most rows and columns.
bool isDrawnShape(const CWordFragment& fragment, const CChartsArea& area)
{
    const int width = fragment.GetRect().Width(), height = fragment.GetRect().Height();
    if (height < 2 * area.TextHeight || width < 4 * area.TextHeight || !fragment.RasterInfo)
        return false;
    const CRasterCounts& ink = *fragment.RasterInfo;
    // For 100 columns, 150 to 300 runs are accepted: the two sides of the outline, with room for
    // gaps and for some text inside. An open line has about one run per column and falls below
    // this.
    const auto isAboutTwice = [](int runs, int lines) { return (3 * lines + 1) / 2 <= runs && runs <= 3 * lines; };
    return ink.BlackPixels <= area.GetPixels(6) * (width + height) && ink.HoleCount <= 5 &&
           isAboutTwice(ink.VertRuns, width) && isAboutTwice(ink.HorzRuns, height);
}

}

Vtl::CArray<CFlowShape> FindFlowShapes(const CChartsArea& area)
{
    const CPageContent& content = area.GetContent();
    // Zones and fragments found in the area may still stick out of it, so they must be contained
    // in full and be at least one text height in size.
    const auto isUsable = [&](const CSRect& rect) {
        return std::min(rect.Width(), rect.Height()) >= area.TextHeight && area.Contains(rect);
    };
    auto zones = CollectObjectsInRect(*content.InvertedZones, area.Rect);
    std::erase_if(zones, [&](const CInvertedZone* zone) { return !isUsable(zone->GetRect()); });
    const CSeparatorsBoxes boxes = CFlowBoxesFinder(area).Find(zones);

    // Boxes are stored by value, fragments and zones as pointers into the page content, which must
    // outlive the shapes.
    Vtl::CArray<CFlowShape> shapes;
    for (const CSeparatorsBox& box : boxes)
        shapes.push_back({box.Rect, box});
    for (const CWordFragment* fragment : CollectObjectsInRect(*content.WordFragments, area.Rect)) {
        if (isUsable(fragment->GetRect()) && isDrawnShape(*fragment, area))
            shapes.push_back({fragment->GetRect(), fragment});
    }
    for (const CInvertedZone* zone : zones) {
        // A dark field that touches a box is represented by that box; as a shape of its own it
        // would enter the chart twice.
        if (std::ranges::none_of(boxes, [&](const auto& box) { return Intersects(box.Rect, zone->GetRect()); }))
            shapes.push_back({zone->GetRect(), zone});
    }
    return shapes;
}

}

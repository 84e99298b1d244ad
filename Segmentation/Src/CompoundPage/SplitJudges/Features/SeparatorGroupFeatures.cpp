#include "CompoundPage/SplitJudges/Features/SeparatorGroupFeatures.h"

#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"
#include "Toolset/Src/Separators/SeparatorsCorners.h"

namespace Velmora::SplitFeatures {

namespace {

// Two rules that meet like the left and the lower side of a box.
bool isBottomLeftCorner(const CSeparatorsConglomerate& conglomerate, int margin)
{
    const auto &horizontal = conglomerate.GetHorizontal(), &vertical = conglomerate.GetVertical();
    if (horizontal.Size() != 1 || vertical.Size() != 1 || horizontal[0].Separators.Size() != 1 ||
        vertical[0].Separators.Size() != 1)
        return false;
    const auto corners = FindSeparatorsCorners(horizontal[0].Separators, vertical[0].Separators, margin);
    return corners.Size() == 1 && corners[0].GetKind() == CK_BottomLeft;
}

bool isFramedBy(const CSeparatorsBox& box, const CSRect& rect, int margin)
{
    return Contains(box.Rect, rect) ||
           (Contains(Inflated(box.Rect, margin, margin), rect) && Contains(Inflated(rect, margin, margin), box.Rect));
}

}

bool RunsAlongConglomerate(const CJudgedArea& area, const CPageSimpleSplit& split, TConglomeratesKind kind)
{
    const CSeparatorVariants& own = split.GetSeparatorsAlongCut();
    return std::ranges::any_of(area.GetConglomerates(kind), [&](const CSeparatorsConglomerate& conglomerate) {
        return Intersects(conglomerate.GetRect(), split.GetGapRect()) &&
               std::ranges::any_of(conglomerate.GetPieces(split.IsVertical()), [&](const CConglomeratePiece& piece) {
                   return std::ranges::find_first_of(piece.Separators, own) != piece.Separators.end();
               });
    });
}

int CountSeparatorsFramedByBox(const CJudgedArea& area, const CSeparatorsBox& box)
{
    for (const CSeparatorsConglomerate& conglomerate : area.GetConglomerates(CGK_Ruled)) {
        const CSRect& rect = conglomerate.GetRect();
        const auto hasSeparatorOf = [&](const CSeparatorsBoxSide& side) {
            return std::ranges::any_of(
                side.Separators, [&](CSeparatorVariant separator) { return Contains(rect, separator.GetRect()); });
        };
        if (Intersects(rect, box.Rect) && isFramedBy(box, rect, area.TextHeight) &&
            std::ranges::any_of(box.Sides, hasSeparatorOf))
            return std::max(conglomerate.GetPiecesCount() - box.GetSidesCount(), 0);
    }
    return 0;
}

double GetDistanceToBottomLeftCorner(const CJudgedArea& area, const CPageSimpleSplit& split)
{
    int distance = -1;
    for (const CSeparatorsConglomerate& conglomerate : area.GetConglomerates(CGK_LooseRuled)) {
        if (isBottomLeftCorner(conglomerate, area.TextHeight / 2))
            distance = MinIgnoringUndefined(distance, GetDistanceToGap(split, conglomerate.GetRect()));
    }
    return distance == -1 ? -1 : static_cast<double>(distance) / area.TextHeight;
}

bool IsPartOfBox(const CJudgedArea& area, const CCornerSeparatorsFrame& corner)
{
    return std::ranges::any_of(area.Objects.GetSources<CSeparatorsBox>(area.GetRect()), [&](const CSeparatorsBox* box) {
        return box->HasSeparator(corner.Horizontal) || box->HasSeparator(corner.Vertical);
    });
}

bool IsInsideBox(const CJudgedArea& area, const CCornerSeparatorsFrame& corner)
{
    return std::ranges::any_of(area.Objects.GetSources<CSeparatorsBox>(area.GetRect()),
        [&](const CSeparatorsBox* box) { return Contains(box->Rect, GetSeparatorsRect(corner)); });
}

double RateOverhang(const CJudgedArea& area, const CCornerSeparatorsFrame& corner)
{
    const auto rate = [&](CSInterval separator, CSInterval side) {
        return CalculateDescendingQuality(separator.Length() - GetOverlap(separator, side), 0, 3 * area.TextHeight);
    };
    const CSRect &horizontal = corner.Horizontal.GetRect(), &vertical = corner.Vertical.GetRect();
    return (!(rate(GetColumns(horizontal), GetColumns(corner.GetRect())) *
                rate(GetRows(vertical), GetRows(corner.GetRect()))))
        .ToDouble();
}

double RateShortness(const CJudgedArea& area, const CCornerSeparatorsFrame& corner)
{
    const int length = std::min(corner.Vertical.GetHeight(), corner.Horizontal.GetWidth());
    return (!CalculateAscendingQuality(length, area.TextHeight, 5 * area.TextHeight)).ToDouble();
}

}

#include "CompoundPage/SplitJudges/Features/ObjectFeatures.h"

namespace Velmora::SplitFeatures {

double GetPicturesShare(const CJudgedArea& area, const CPageSplit&)
{
    const long long wholeArea = GetArea(area.GetObjectsRect());
    long long picturesArea = 0;
    for (const auto* picture : area.Objects.GetSources<CPictureDocumentModelObject>(area.GetRect()))
        picturesArea += picture->GetRegion().Region->GetArea();
    return wholeArea == 0 ? 0 : static_cast<double>(std::min(picturesArea, wholeArea)) / static_cast<double>(wholeArea);
}

int CountClosedBoxes(const CJudgedArea& area, const CPageSplit&)
{
    return static_cast<int>(
        std::ranges::count_if(area.Objects.GetSources<CSeparatorsBox>(area.GetRect()), [&](const CSeparatorsBox* box) {
            return box->GetSidesCount() == 4 && area.Area.GetRegion()->ContainsRect(box->Rect);
        }));
}

bool PartsBoxes(const CJudgedArea& area, const CPageSimpleSplit& split)
{
    const auto getCenterAcross = [&](const CSRect& rect) {
        return GetCenter(GetExtentAcross(rect, split.IsVertical()));
    };
    const auto boxes = area.Objects.GetSources<CSeparatorsBox>(area.GetRect());
    const auto isBefore = [&](const CSeparatorsBox* box) {
        return getCenterAcross(box->Rect) < getCenterAcross(split.GetGapRect());
    };
    return std::ranges::any_of(boxes, isBefore) && !std::ranges::all_of(boxes, isBefore);
}

bool RunsAlongInvertedZone(const CJudgedArea& area, const CPageSimpleSplit& split)
{
    const CSRect& gap = split.GetGapRect();
    const int maxDistance = std::max(area.TextHeight / 2, 1);
    return std::ranges::any_of(area.Objects.GetSources<CInvertedZone>(area.GetRect()), [&](const CInvertedZone* zone) {
        return !Intersects(zone->GetRect(), gap) && GetVertGap(zone->GetRect(), gap) <= maxDistance;
    });
}

bool RunsAlongTable(const CJudgedArea& area, const CPageSimpleSplit& split)
{
    const CSRect& gap = split.GetGapRect();
    const int maxDistance = std::max(area.TextHeight / 4, 1);
    return std::ranges::any_of(area.Objects.GetSources<CTableDocumentModelObject>(area.GetRect()),
        [&](const CTableDocumentModelObject* object) {
            const CSRect& table = object->GetTable().GetRect();
            return GetVertGap(table, gap) <= maxDistance && Contains(GetColumns(gap), GetColumns(table)) &&
                   !Contains(GetRows(table), GetRows(gap));
        });
}

double GetDistanceToBox(const CJudgedArea& area, const CPageSimpleSplit& split)
{
    double distance = -1;
    for (const CSeparatorsBox* box : area.Objects.GetSources<CSeparatorsBox>(area.GetRect())) {
        const double next = static_cast<double>(GetVertGap(box->Rect, split.GetGapRect())) / area.TextHeight;
        distance = distance < 0 ? next : std::min(distance, next);
    }
    return distance;
}

bool RunsAlongRuledTable(const CJudgedArea& area, const CPageSimpleSplit& split)
{
    const CSRect& gap = split.GetGapRect();
    const int maxDistance = std::max(area.TextHeight / 4, 1);
    return std::ranges::any_of(area.Objects.GetSources<CTableDocumentModelObject>(area.GetRect()),
        [&](const CTableDocumentModelObject* object) {
            const CTableRecord& table = object->GetTable();
            return GetHorzGap(table.GetRect(), gap) <= maxDistance &&
                   !Contains(GetColumns(table.GetRect()), GetColumns(gap)) && table.Structure->IsFullyRuled();
        });
}

bool RunsAlongSideOfInvertedZone(const CJudgedArea& area, const CPageSimpleSplit& split)
{
    const CSRect place = Inflated(split.GetGapRect(), area.TextHeight / 2, 0) & area.GetRect();
    const int minHeight = place.Height() - (2 * area.TextHeight + 1);
    return std::ranges::any_of(area.Objects.GetObjects(PAT_InvertedZone, place), [&](const CPageAreaObject* object) {
        const CSRect common = object->GetRect() & place;
        if (common.Height() < minHeight)
            return false;
        const auto& zone = object->GetSource<CInvertedZone>();
        return !zone.HasShape() || GetRegionRect(*GetIntersection(*zone.OwnRegion, common)).Height() >= minHeight;
    });
}

}

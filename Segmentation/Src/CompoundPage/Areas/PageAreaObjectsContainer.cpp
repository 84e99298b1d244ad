/*
 * Answers questions for the objects of an area by type and rectangle, and runs the finder for a
 * type when it is first needed.
 */
#include "CompoundPage/Areas/PageAreaObjectsContainer.h"

#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

CPageAreaLineFilter CPageAreaLineFilter::WithoutSpecks(int resolution)
{
    // At 300 dpi a point is about 4 pixels, so lines count from about 5 pixels on.
    return {.MinHeight = PointsToPixels(1, resolution) + 1, .MinTextQuality = CQuality(768)};
}

bool CPageAreaLineFilter::Accepts(const CLineFragment& line) const
{
    return line.GetRect().Height() >= MinHeight || line.GetTextQuality() >= MinTextQuality;
}

CPageAreaObjects CPageAreaObjectsContainer::GetObjects(
    CPageAreaObjectTypes types, const CSRect& rect, const CPageAreaLineFilter& lineFilter) const
{
    CPageAreaObjects objects;
    for (int index = 0; index < PAT_Count; ++index) {
        const auto type = static_cast<TPageAreaObjectType>(index);
        if (types.Has(type))
            getList(type).GetMap().GetObjectsInRect(rect, objects);
        // Lines are the first type, so the array holds nothing else yet. With other types in it
        // GetSource would fail.
        if (type == PAT_Line)
            std::erase_if(objects,
                [&](const CPageAreaObject* object) { return !lineFilter.Accepts(object->GetSource<CLineFragment>()); });
    }
    return objects;
}

const CRectangularObjectsContainer<CPageAreaObject>& CPageAreaObjectsContainer::getList(TPageAreaObjectType type) const
{
    if (find && !foundTypes.Has(type)) {
        for (const auto& object : find(type))
            lists[type].Add(object);
        // Marked only after the search, so a finder must not ask for the type it is just looking
        // for.
        foundTypes |= type;
    }
    return lists[type];
}

}

#include "CompoundPage/Areas/PageAreaObjectsContainer.h"

#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

CPageAreaLineFilter CPageAreaLineFilter::WithoutSpecks(int resolution)
{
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
    for (int type = 0; type < PAT_Count; ++type) {
        if (types.Has(static_cast<TPageAreaObjectType>(type)))
            lists[type].GetMap().GetObjectsInRect(rect, objects);
        if (type == PAT_Line)
            std::erase_if(objects,
                [&](const CPageAreaObject* object) { return !lineFilter.Accepts(object->GetSource<CLineFragment>()); });
    }
    return objects;
}

}

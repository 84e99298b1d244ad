/*
 * Gathers components into one object and keeps its totals in step with the list, whether a single
 * component or another object's whole collection is added.
 */
#include "Platform/Objects/RasterComponent.h"

#include <algorithm>

namespace Velmora {

void CRasterObjectInfo::Add(const Vtl::CPtr<const CRasterComponent>& component)
{
    addCounts(*component);
    Components.Add(component);
}

void CRasterObjectInfo::Add(const CRasterObjectInfo& other)
{
    addCounts(other);
    Components.AppendArray(other.Components);
}

void CRasterObjectInfo::addCounts(const CRasterCounts& counts)
{
    BlackPixels += counts.BlackPixels;
    HoleCount += counts.HoleCount;
    HorzRuns += counts.HorzRuns;
    VertRuns += counts.VertRuns;
    // The longest run of the union is the longer of the two, not their sum.
    MaxHorzRun = std::max(MaxHorzRun, counts.MaxHorzRun);
    MaxVertRun = std::max(MaxVertRun, counts.MaxVertRun);
}

}

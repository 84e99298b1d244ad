#include "Shadows/Context/RegionObjects.h"

#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Images/Regions.h"

#include <initializer_list>

namespace Velmora {

namespace {

template<class T, class TContainer>
Vtl::CArray<const T*> collectInRegion(
    std::initializer_list<const TContainer*> collections, const Image::IRegion& region)
{
    const CSRect regionRect = GetRegionRect(region);
    Vtl::CArray<const T*> found;
    for (const TContainer* objects : collections)
        objects->GetMap().GetObjectsInRect(regionRect, found);
    std::erase_if(found, [&](const T* object) { return !RegionIntersects(region, *object); });
    return found;
}

}

CWords CollectWordFragmentsInRegion(const CPageContent& content, const Image::IRegion& region)
{
    return collectInRegion<CWordFragment>({&*content.WordFragments, &*content.VertWordFragments}, region);
}

Vtl::CArray<const CBlackSeparator*> CollectBlackSeparatorsInRegion(
    const CPageContent& content, const Image::IRegion& region)
{
    return collectInRegion<CBlackSeparator>({&*content.BlackSeparators[0], &*content.BlackSeparators[1]}, region);
}

Vtl::CArray<const CDottedSeparator*> CollectDottedSeparatorsInRegion(
    const CPageContent& content, const Image::IRegion& region)
{
    return collectInRegion<CDottedSeparator>({&*content.DottedSeparators[0], &*content.DottedSeparators[1]}, region);
}

Vtl::CArray<const CWhiteSeparator*> CollectWhiteSeparatorsInRegion(
    const CPageContent& content, const Image::IRegion& region)
{
    return collectInRegion<CWhiteSeparator>({&*content.WhiteSeparators[/*isVertical*/ 1]}, region);
}

Vtl::CArray<const CInvertedZone*> CollectInvertedZonesInRegion(
    const CPageContent& content, const Image::IRegion& region)
{
    return collectInRegion<CInvertedZone>({&*content.InvertedZones}, region);
}

CRegionObjects::CRegionObjects(const CPageContent& content, const Image::IRegion& region)
    : WordFragments(CollectWordFragmentsInRegion(content, region)),
      BlackSeparators(CollectBlackSeparatorsInRegion(content, region)),
      DottedSeparators(CollectDottedSeparatorsInRegion(content, region)),
      InvertedZones(CollectInvertedZonesInRegion(content, region))
{
}

}

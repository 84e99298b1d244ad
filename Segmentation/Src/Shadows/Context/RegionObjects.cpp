/*
 * Gathers pointers to the page objects that touch a region. Words, black separators and dotted
 * separators are kept by the page in two collections, one for each direction, which are queried in
 * turn and joined; inverted zones have a single one. The region's object set runs these queries
 * once, in its constructor, and leaves out white separators. It holds plain pointers into the page
 * content, which therefore has to outlive it.
 */
#include "Shadows/Context/RegionObjects.h"

#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

namespace {

template<class T>
Vtl::CArray<const T*> collectBoth(const CRectangularObjectsContainer<T>& first,
    const CRectangularObjectsContainer<T>& second, const Image::IRegion& region)
{
    // The second result is appended without a search for duplicates, so an object that is in both
    // collections would come twice.
    auto found = CollectObjectsInRegion(first, region);
    found.AppendArray(CollectObjectsInRegion(second, region));
    return found;
}

}

CWords CollectWordFragmentsInRegion(const CPageContent& content, const Image::IRegion& region)
{
    return collectBoth(*content.WordFragments, *content.VertWordFragments, region);
}

Vtl::CArray<const CBlackSeparator*> CollectBlackSeparatorsInRegion(
    const CPageContent& content, const Image::IRegion& region)
{
    return collectBoth(*content.BlackSeparators[0], *content.BlackSeparators[1], region);
}

Vtl::CArray<const CDottedSeparator*> CollectDottedSeparatorsInRegion(
    const CPageContent& content, const Image::IRegion& region)
{
    return collectBoth(*content.DottedSeparators[0], *content.DottedSeparators[1], region);
}

Vtl::CArray<const CWhiteSeparator*> CollectWhiteSeparatorsInRegion(
    const CPageContent& content, const Image::IRegion& region)
{
    // Only the vertical collection is read, since horizontal white space doesn't part columns.
    return CollectObjectsInRegion(*content.WhiteSeparators[/*isVertical*/ 1], region);
}

Vtl::CArray<const CInvertedZone*> CollectInvertedZonesInRegion(
    const CPageContent& content, const Image::IRegion& region)
{
    return CollectObjectsInRegion(*content.InvertedZones, region);
}

CRegionObjects::CRegionObjects(const CPageContent& content, const Image::IRegion& region)
    : WordFragments(CollectWordFragmentsInRegion(content, region)),
      BlackSeparators(CollectBlackSeparatorsInRegion(content, region)),
      DottedSeparators(CollectDottedSeparatorsInRegion(content, region)),
      InvertedZones(CollectInvertedZonesInRegion(content, region))
{
}

}

/*
 * Gathers the words and separators that lie in a region into containers for the later steps, and
 * refers to the page and its content instead of copying them, so the page must outlive the area.
 */
#include "Shadows/TextKernel/TextKernelArea.h"

#include "Shadows/Context/RegionObjects.h"
#include "Toolset/Src/Images/Regions.h"

namespace Velmora {

template<class T>
static void addAll(const Vtl::CArray<const T*>& found, CRectangularObjectsContainer<T>& objects)
{
    objects.Reserve(found.Size());
    for (const T* object : found)
        objects.Add(object);
}

CTextKernelArea::CTextKernelArea(const Image::IRegion& region, const Corvaine::IPageObjects& page, bool isStrip)
    : Page(page),
      Content(*page.GetContent()),
      Rect(GetRegionRect(region)),
      LanguageGroup(page.GetLanguageInfo()->GetLanguageGroup()),
      IsStrip(isStrip)
{
    // The collecting needs Content, which the initialisers have bound by now.
    addAll(CollectWordFragmentsInRegion(Content, region), Words);
    addAll(CollectBlackSeparatorsInRegion(Content, region), BlackSeparators);
    addAll(CollectDottedSeparatorsInRegion(Content, region), DottedSeparators);
    addAll(CollectWhiteSeparatorsInRegion(Content, region), WhiteSeparators);
}

}

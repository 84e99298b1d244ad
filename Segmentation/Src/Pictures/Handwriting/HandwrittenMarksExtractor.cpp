/*
 * Wraps the handwriting found in a region of a page in document model objects. The height of print
 * is estimated from the words around and serves the search as the measure for sizes and gaps.
 */
#include "Pictures/Handwriting/HandwrittenMarksExtractor.h"

#include "Pictures/Handwriting/HandwrittenTextFinder.h"
#include "Platform/Document/ObjectsExtraction.h"
#include "Platform/Vantle/Registry.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

Vtl::CArray<Vtl::CPtr<CHandwrittenMarkDocumentModelObject>> ExtractHandwrittenMarks(
    const Image::IRegion& region, const CPagePtr& page, const Image::IRegion& excludedRegion)
{
    const CPageContent& content = *page->GetContent();
    const CWords words = CollectObjectsInRect(*content.WordFragments, GetRegionRect(region));
    const int textHeight =
        Vtl::CreateObject<IObjectsExtraction>(u"Velmora.ObjectsExtraction")->EstimateTextHeight(words);
    Vtl::CArray<Vtl::CPtr<CHandwrittenMarkDocumentModelObject>> marks;
    // Without a height there is nothing to measure by, so no search is begun.
    if (textHeight <= 0)
        return marks;
    for (const CHandwrittenText& text : FindHandwrittenTexts(content, region, excludedRegion, textHeight)) {
        // Join has let through only texts rated at least 682 against print and 409 against
        // pictures.
        if (region.Contains(*text.Region))
            marks.Add(
                new CHandwrittenMarkDocumentModelObject(text.Region, text.VsTextQuality, text.VsPictureQuality, page));
    }
    return marks;
}

}

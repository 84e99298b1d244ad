#include "TextColumns/TablesOfContents/TablesOfContentsExtractor.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

CTablesOfContentsExtractor::CTablesOfContentsExtractor(const Image::IRegion& region, const CPagePtr& page,
    CRxycPage* cut, const CExtractedLines& lines, bool isRotatedImage)
    : region(region), page(page), cut(cut), extracted(lines), isRotatedImage(isRotatedImage)
{
}

CExtractedTablesOfContents CTablesOfContentsExtractor::Extract() const
{
    NotBuiltYet("CTablesOfContentsExtractor");
    return {};
}

Vtl::CPtr<CTableOfContentsDocumentModelObject> CTablesOfContentsExtractor::ExtractBest() const
{
    NotBuiltYet("CTablesOfContentsExtractor");
    return nullptr;
}

}

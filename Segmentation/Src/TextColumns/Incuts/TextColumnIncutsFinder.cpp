#include "TextColumns/Incuts/TextColumnIncutsFinder.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

CTextColumnIncutsFinder::CTextColumnIncutsFinder(
    const Image::IRegion& area, const CDocumentModelContext& context, CTextColumnIncutsFinderOptions options)
    : area(area), context(context), options(options)
{
}

CTextColumnIncuts CTextColumnIncutsFinder::FindIncuts(const CExtractedLines&) const
{
    NotBuiltYet("CTextColumnIncutsFinder");
    return {};
}

CTextColumnIncuts CTextColumnIncutsFinder::FindIncutsWithLineHeight(int) const
{
    NotBuiltYet("CTextColumnIncutsFinder");
    return {};
}

}

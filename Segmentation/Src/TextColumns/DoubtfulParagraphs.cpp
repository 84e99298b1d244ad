#include "TextColumns/DoubtfulParagraphs.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

CDocumentModelObjects FindDoubtfulParagraphs(const CTextColumnDocumentModelObject&, bool)
{
    NotBuiltYet("DoubtfulParagraphs");
    return {};
}

}

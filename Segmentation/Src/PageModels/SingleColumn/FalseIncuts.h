#pragma once

#include "Text/TextColumnIncut.h"
#include "TextColumns/DocumentModelObjects.h"

namespace Velmora {

// Removes incuts that are only a piece of a table or of a chart among the objects. Those that are objects of their
// own, or light on dark, stay.
void RemoveFalseIncuts(const CDocumentModelObjects& objects, CTextColumnIncuts& incuts);

// What the incuts take of the side that has more of them, in pixels. Framed ones don't count.
int GetSideIncutsHeight(const CTextColumnIncuts& incuts);

}

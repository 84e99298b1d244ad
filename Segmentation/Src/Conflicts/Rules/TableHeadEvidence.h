#pragma once

#include "Conflicts/Rules/ConflictContext.h"
#include "Pictures/ScreenshotDocumentModelObject.h"
#include "Tables/TableDocumentModelObject.h"

namespace Velmora {

// Whether the upper third of the table would do as the title bar and the menus of the screenshot: it doesn't consist of
// regular cells filled with text, as the head of a table does.
bool IsTableHeadLikeHeader(
    const CConflictContext&, const CTableDocumentModelObject&, const CScreenshotDocumentModelObject&);

}

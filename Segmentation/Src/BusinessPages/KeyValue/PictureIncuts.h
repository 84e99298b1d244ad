#pragma once

#include "Context/DocumentModelContext.h"
#include "Text/TextColumnIncut.h"

namespace Velmora {

// The pictures in the context's region that have text on one side only.
CTextColumnIncuts FindPictureIncuts(const CDocumentModelContext& context);

}

#pragma once

#include "Context/DocumentModelContext.h"

namespace Velmora {

class CPageArea;

// Whether the area may stay as its instance reads it, so that nobody looks for a way to split it. It may not if there
// is a sign that something was misread: a table lost or cut, two texts taken for one column, and so on. An area without
// an instance never may.
bool IsAreaReadWell(const CDocumentModelContext& context, const CPageArea& area);

}

#pragma once

#include "Models/DocumentModelInstance.h"

namespace Velmora {

class CPageAreaObjectsContainer;

// Whether an area of the page may stay as the instance reads it, so that nobody looks for a way to split it. It may not if
// there is a sign that something was misread: a table lost or cut, two texts taken for one column, and so on. Null is
// never acceptable. The text height is that of the area, in pixels.
bool IsInstanceAcceptable(const CDocumentModelContext& context, const CPageAreaObjectsContainer& objects,
    int textHeight, const CDocumentModelInstance* instance);

}

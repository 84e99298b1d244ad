#pragma once

#include "Context/DocumentModelContext.h"

namespace Velmora {

class CPageArea;

// Sets the area's text height and the usual white between its lines. Where its lines don't tell them, those of the area
// that it is a part of hold, or what is usual on any page. The area has its objects.
void MeasurePageAreaText(const CDocumentModelContext& context, CPageArea& area);

}

#pragma once

#include "Context/DocumentModelContext.h"
#include "RunningTitles/ReadTitle.h"

namespace Velmora {

// Whether a title leaves no doubt: good lines, no rule between it and the edge of the page, and no
// text close to it. The body is what lies beyond the title, seen from its side of the page.
bool IsRunningTitleConfirmed(const CDocumentModelContext& context, const CReadTitle& title, const CSRect& body);

}

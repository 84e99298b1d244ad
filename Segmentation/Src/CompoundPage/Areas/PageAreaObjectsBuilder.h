#pragma once

#include "CompoundPage/Areas/PageArea.h"
#include "Context/DocumentModelContext.h"

namespace Velmora {

// Gives a new area its objects: the whole page those that are found there, a part of it those of the area that it was
// cut from. What crosses its border is cut there, but for tables and charts: they are looked for anew. Nothing is
// searched before the first question for objects of its type.
void BuildPageAreaObjects(const CDocumentModelContext& context, CPageArea& area);

}

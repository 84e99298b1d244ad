#pragma once

#include "Conflicts/Rules/ConflictContext.h"
#include "Text/Paragraphs/ParagraphDocumentModelObject.h"

namespace Velmora {

// Whether the text around shows that an object isn't what it was taken for: a table that is a list or a part of a
// paragraph, a flow chart made of boxes around columns of text. Other objects are never spurious.
bool IsSpuriousObject(const CConflictContext&, const CDocumentModelObject&, const CParagraphs&);

}

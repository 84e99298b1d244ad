#pragma once

#include "Conflicts/DocumentObjectsConflictsResolver.h"
#include "Conflicts/Rules/ConflictContext.h"

// Brings the paragraphs of a column into line with the objects in it.

namespace Velmora {

// Moves paragraphs right above or below a table, picture or chart into it if they look like its caption. Of two objects
// the first one gets a paragraph.
void AttachCaptions(const CConflictContext&, const CDocumentObjectsConflictsResolver::CObjects&, CParagraphs&);

// Takes paragraphs apart that run into an object. Their lines that don't do so come back at the end, each as a
// paragraph, by top. The answer is what their drop caps were made of.
CDropCapDocumentModelObject::CComponents SplitParagraphsAtObjects(
    const CConflictContext&, const CDocumentObjectsConflictsResolver::CObjects&, CParagraphs&);

}

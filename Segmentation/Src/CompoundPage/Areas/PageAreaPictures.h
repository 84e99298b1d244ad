#pragma once

#include "Context/DocumentModelContext.h"
#include "Pictures/PictureDocumentModelObject.h"

// What is drawn in a part of the page. The area is the region of the context.

namespace Velmora {

// The drawings among the words: what is no text.
CPictureObjects FindAreaPictures(const CDocumentModelContext& area);
// Pictures of the source document, but for one that covers nearly all of the area.
Vtl::CArray<const CWordFragment*> FindAreaPictureWords(const CDocumentModelContext& area);
// Places that surely belong to pictures, where these are mixed with text. No strong rule runs across them.
Vtl::CArray<Vtl::CPtr<const CRectangularObject>> FindAreaPictureParts(const CDocumentModelContext& area);

}

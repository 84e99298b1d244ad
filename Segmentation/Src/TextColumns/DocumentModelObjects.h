#pragma once

#include "TableGrid/Structure/TableStructure.h"
#include "Text/Paragraphs/TextAlignment.h"
#include "Toolset/Src/DocumentModelObject.h"

#include <optional>

// Questions to found objects of any kind, for callers that only know their base.

namespace Velmora {

using CDocumentModelObjects = Vtl::CArray<Vtl::CPtr<const CDocumentModelObject>>;

// Of a table or an agglomerate of cells; null for all other objects.
const CTableStructure* GetTableStructure(const CDocumentModelObject& object);
// Where a picture, a screenshot or a chart is drawn, without captions; none for all other objects.
std::optional<CSRect> GetPictureLikeObjectRect(const CDocumentModelObject& object);

// The alignment of most lines of text, entries and table rows. Lines that no rule of the paragraphs builder placed only
// decide between equals.
TTextAlignment CalculateTextAlignment(const CDocumentModelObjects& objects);

}

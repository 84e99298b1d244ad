#pragma once

#include "Context/DocumentModelContext.h"
#include "Lines/LineDocumentModelObject.h"

namespace Velmora {

// Whether the only line of a title is as short as a page number. Then a blot looks the same, and it is worth reading
// it.
bool ShouldRecognizeRunningTitle(const CDocumentModelContext& context, const CLineDocumentModelObject& line);
// How surely the line could be read. Numbers may be harder to read than words.
CQuality CalculateRecognitionQuality(const CDocumentModelContext& context, const CLineDocumentModelObject& line);

}

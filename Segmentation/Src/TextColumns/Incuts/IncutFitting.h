#pragma once

#include "TextColumns/Incuts/IncutSearch.h"

#include <optional>

namespace Velmora {

// Makes an incut of something that is no text: it takes in what belongs to it, and all up to the edge of the area that
// has no text of the column before it. None if there is text on both sides or on neither, or if the width is not
// allowed. The lines must be known.
std::optional<CTextColumnIncut> FitIncut(const CIncutSearch& search, TIncutSearchKind kind, const CSRect& rect);

// Whether it is hardly larger than the line or the drop cap around it: part of the text.
bool LiesInText(const CIncutSearch& search, const CSRect& rect);

}

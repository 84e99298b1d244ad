#pragma once

#include "TextColumns/Incuts/IncutSearch.h"

namespace Velmora {

// The frame with the rows of text directly above and below it that belong to it: they are no wider than the frame, and
// beyond them the text of the column closes in.
CSRect AddFrameCaptions(const CIncutSearch& search, const CSRect& frame);

}

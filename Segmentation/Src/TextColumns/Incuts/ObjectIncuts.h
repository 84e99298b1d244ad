#pragma once

#include "TextColumns/Incuts/IncutSearch.h"

// Single objects that are incuts. The lines must be known.

namespace Velmora {

// Large drawings and photographs. Where lines run beside one, the incut follows its outline.
CTextColumnIncuts FindComponentIncuts(const CIncutSearch& search);

// Pictures of the source document that stand among the groups of leftovers. They are cut free of its text.
CTextColumnIncuts FindPictureIncuts(const CIncutSearch& search, const Vtl::CArray<CSRect>& groups);

}

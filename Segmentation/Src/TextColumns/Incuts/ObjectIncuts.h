#pragma once

#include "TextColumns/Incuts/IncutSearch.h"

// Single objects that are incuts, sought where groups of fragments are in no line. The lines must be known.

namespace Velmora {

// Large pieces of ink. Where lines run beside one, the incut follows its outline.
CTextColumnIncuts FindComponentIncuts(const CIncutSearch& search, const Vtl::CArray<CSRect>& groups);

// Pictures of the source document. They are cut free of its text.
CTextColumnIncuts FindPictureIncuts(const CIncutSearch& search, const Vtl::CArray<CSRect>& groups);

}

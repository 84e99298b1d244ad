#pragma once

#include "TextColumns/Incuts/IncutSearch.h"

namespace Velmora {

// Rectangles around the fragments that are in no line and too large for one, or stand where the lines are interrupted.
// Smaller fragments that overlap them or continue them up and down, without a line between, are taken in. Groups may
// overlap.
Vtl::CArray<CSRect> GroupLeftovers(const CIncutSearch& search);

}

#pragma once

#include "TextColumns/Incuts/IncutSearch.h"

#include <optional>

namespace Velmora {

// Where an incut may be: a whole framed box, or a separator or gap between an incut and the text beside it.
struct CIncutCandidate {
    CSRect Rect;
    TIncutSide Side = TIncutSide::None; // None: to be found out
    // The rows of the incut, where they aren't those of the rectangle.
    std::optional<int> Top = {}, Bottom = {};
};
using CIncutCandidates = Vtl::CArray<CIncutCandidate>;

// Adds what stands the test as an incut: there is text beside it, and something else than text, and it is clear at
// which side of the area it stands. Candidates in the rows of an incut that was found before are taken for parts of it.
void AddIncuts(
    const CIncutSearch& search, TIncutSearchKind kind, const CIncutCandidates& candidates, CTextColumnIncuts& incuts);

}

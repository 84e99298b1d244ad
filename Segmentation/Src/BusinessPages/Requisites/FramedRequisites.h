#pragma once

#include "BusinessPages/Requisites/RequisitesBlock.h"
#include "Toolset/Src/Separators/SeparatorsBox.h"

namespace Velmora {

// A frame that one rule divides into two columns.
struct CRequisitesFrame {
    CSeparatorsBox Box;
    CSRect Divider;
};

// The lowest frame in the region, if it is divided so and has a seal on it.
std::optional<CRequisitesFrame> FindRequisitesFrame(const CRequisitesPage& page, const CSealsAndSignatures& seals);

// Nothing if a column has no text.
CRequisitesBlock ReadFramedRequisites(
    const CRequisitesPage& page, const CRequisitesFrame& frame, const CSealsAndSignatures& seals);

}

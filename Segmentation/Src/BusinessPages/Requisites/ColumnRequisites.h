#pragma once

#include "BusinessPages/Requisites/RequisitesBlock.h"

namespace Velmora {

// Looks for requisites in two columns at the foot of the print, which ends at the bottom. They are known by the seals
// and signatures beside the white between them, or by their own looks.
CRequisitesBlock ReadColumnRequisites(
    const CRequisitesPage& page, CRequisitesPrint print, const CSealsAndSignatures& seals, int bottom);

}

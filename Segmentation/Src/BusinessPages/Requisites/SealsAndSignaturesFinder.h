#pragma once

#include "BusinessPages/Requisites/RequisitesPage.h"

namespace Velmora {

// The seals and signatures in the analysed region, each grown over its ink; those that overlap are one. None unless the
// host allows to search the image for them.
CSealsAndSignatures FindSealsAndSignatures(const CRequisitesPage& page);

}

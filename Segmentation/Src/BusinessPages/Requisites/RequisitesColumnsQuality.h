#pragma once

#include "BusinessPages/Requisites/RequisitesColumns.h"

namespace Velmora {

// How much two columns look like requisites: a few short lines of uneven length in each, which begin at one height and
// follow each other closely, and no lists. Both columns have lines, ordered by top. Where there are seals, wide gaps
// between rows are normal.
CQuality RateRequisitesColumns(
    const CRequisitesPage& page, const std::array<CRequisitesPrint, 2>& columns, bool hasSeals);

}

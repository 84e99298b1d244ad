#pragma once

#include "CompoundPage/CompoundPageDocumentModelInstance.h"
#include "FoundLayout/FoundTableBlock.h"
#include "RunningTitles/RunningTitlesDocumentModelInstance.h"

// Tables of one reading where another one divides the page. Above 0 the tables are torn apart, below 0 the division is
// right and the tables reach too far.

namespace Velmora {

// A table that lies across the areas of a compound page; 0 if it lies in a single one. From -96 to 9.
int RateCutByAreas(const CFoundTableBlock& table, const CCompoundPageDocumentModelInstance& compoundPage,
    const Corvaine::IPageObjects& page);

// Tables whose first or last rows the other reading takes for running titles.
int RateCutsByRunningTitles(const CFoundTables& tables, const CRunningTitlesDocumentModelInstance& reading);

}

#pragma once

#include "Platform/Document/Src/PageObjects/DottedRows.h"
#include "Platform/Document/Src/PageObjects/Words.h"

namespace Velmora::PageObjects {

// Drops the leaders of tables: dots or dashes that lead from a row's title to its entries. They part nothing, and would
// make the title's cell look as wide as they are. Those before nothing but a short number, as in a table of contents,
// stay.
void DropTableLeaders(const CPage& page, const CFoundWords& words, CDottedRows& rows);

}

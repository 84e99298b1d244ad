#pragma once

#include "Platform/Document/Src/PageObjects/DottedRows.h"
#include "Platform/Document/Src/PageObjects/Words.h"

namespace Velmora::PageObjects {

// Drops the leaders of tables: rows of dots that lead from a row's title to the first of several columns. They part
// nothing, and would make the title's cell look as wide as they are. Before a single column, as in a table of contents, they
// stay.
void DropTableLeaders(const CPage& page, const CFoundWords& words, CDottedRows& rows);

}

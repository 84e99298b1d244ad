#pragma once

#include "FoundLayout/FoundTableBlock.h"
#include "PageModels/MultiColumn/MultyColumnDocumentModelInstance.h"

namespace Velmora {

// Columns of text where another reading has a table: do they tear it apart, or were its columns never more than that?
// Above 0 it is torn: rules run from column to column, or the columns hold the same rows as tables of their own. Below
// 0 its rows cut through lines of text. 0 if no two columns share the table.
int RateCutByColumns(const CFoundTableBlock& table, const CMultyColumnDocumentModelInstance& reading,
    const CDocumentModelContext& context);

}

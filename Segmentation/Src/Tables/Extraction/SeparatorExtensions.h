#pragma once

#include "Tables/Extraction/TablesExtraction.h"

// A table that was found may stop short of its rules. These make new tables from known ones, as far as the separators
// reach that run through them. The known ones stay; the conflict rules choose.

namespace Velmora {

// Separators of the region with a good part in the table, and not beside it.
CSeparatorVariants CollectSeparatorsThroughTable(
    const CTablesExtraction& extraction, const CSRect& tableRect, bool isVertical, CSeparatorKinds kinds);

// Drawn lines, in both directions and until nothing new comes.
CAnalysedTables ExtendToSeparators(CTablesExtraction& extraction, const CAnalysedTables& tables);
// The white between columns of text, upwards and downwards.
CAnalysedTables ExtendToWhiteSeparators(CTablesExtraction& extraction, const CAnalysedTables& tables);

// Single steps for one table, whose results may be poor or leave the region.
CAnalysedTables ExtendAlongRules(CTablesExtraction& extraction, const CAnalysedTable& table, bool isVertical);
// If its top or bottom isn't drawn: upwards or downwards to the ends of the rules that part its columns.
CAnalysedTables ExtendToColumnRules(CTablesExtraction& extraction, const CAnalysedTable& table);

}

#pragma once

#include "Tables/Extraction/TablesExtraction.h"

namespace Velmora {

// Grows two lists from each other: each table of one makes new ones for the other, and each is asked once. Tables of
// poor quality are left out. A growth takes a table and answers with new ones.
template<class TFirstGrowth, class TSecondGrowth, class TPredicate>
void GrowInTurns(CAnalysedTables& first, const TFirstGrowth& growFirst, CAnalysedTables& second,
    const TSecondGrowth& growSecond, const TPredicate& canGoOn)
{
    int firstCount = 0, secondCount = 0; // that were asked
    const auto grow = [](const CAnalysedTables& tables, int& askedCount, const auto& growTable,
                          CAnalysedTables& target) {
        for (; askedCount < tables.Size(); ++askedCount) {
            CAnalysedTables found = growTable(tables[askedCount]);
            RemovePoorTables(found);
            target.AppendArray(found);
        }
    };
    while ((firstCount < first.Size() || secondCount < second.Size()) && canGoOn()) {
        grow(first, firstCount, growFirst, second);
        grow(second, secondCount, growSecond, first);
    }
}

}

/*
 * Answers whether rows are cut off for a kind of arc, which takes one record of that kind that
 * shares rows with them and whose mode accepts them.
 */
#include "TextColumnAnalysis/CutOffIntervals.h"

#include "Toolset/Src/Geometry/Rects.h"

namespace Velmora {

bool CCutOffIntervals::IsCutOff(CSInterval rows, TArcKind kind) const
{
    const auto matches = [&](const CRecord& record) {
        // Overlapping asks nothing more, as shared rows are checked before.
        return record.CutOff == TCutOff::Overlapping || (record.CutOff == TCutOff::Same && rows == record.Rows) ||
               (record.CutOff == TCutOff::Inner && Contains(record.Rows, rows));
    };
    return !rows.IsEmpty() && std::ranges::any_of(records, [&](const CRecord& record) {
        return record.Kinds.Has(kind) && !record.Rows.IsEmpty() && Intersects(record.Rows, rows) && matches(record);
    });
}

}

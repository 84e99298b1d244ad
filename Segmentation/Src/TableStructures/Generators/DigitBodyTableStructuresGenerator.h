#pragma once

#include "TableStructures/Generators/StructureCreation.h"

#include <optional>

namespace Velmora {

// For tables of figures below a head.
class CDigitBodyTableStructuresGenerator {
public:
    // The parameters are lent.
    explicit CDigitBodyTableStructuresGenerator(const CTableStructuresGeneratorsCommonParams& params) : params(params)
    {
    }

    // One with all rows as the body, and one without the rows above and below drawn lines.
    CTableStructures Generate() const;

private:
    // All rows or columns, and what bounds those of the body; null: the table's side.
    struct CStrips {
        CSplitPoints SplitPoints;
        Vtl::CPtr<CSplitPoint> BodyStart = nullptr, BodyEnd = nullptr;
    };

    std::optional<CStrips> findBodyRows(const CSplitPoints& rows) const;
    CStrips findBodyColumns(const CSplitPoints& columns) const;
    bool haveShortWords(const CStrips& strips, bool isVertical) const;
    bool hasShortWord(const CSRect& strip) const;

    CSRect getBodyRect(const CStrips& rows, const CStrips& columns) const;
    Vtl::CPtr<CTableStructure> createStructure(const CStrips& rows, const CStrips& columns) const;

    const CTableStructuresGeneratorsCommonParams& params;
};

}

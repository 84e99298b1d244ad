#pragma once

#include "TableHeaders/Comparators/TableHeaderStructuresPair.h"

// Comparators that look at how many rows belong to the head.

namespace Velmora {

enum class TBodySign {
    ParentsHavingSingleChild, // cells above each other that nothing branches between
    NarrowText,               // a narrow column of text, such as figures
};

// Prefers the head with fewer levels if the other one's cells look like rows of the body.
class CTableHeaderComparatorByCapturedBodyPart final : public CTableHeaderComparatorBase {
public:
    CTableHeaderComparatorByCapturedBodyPart(const CTableHeadersComparisonContext& context, TBodySign sign)
        : CTableHeaderComparatorBase(context), sign(sign)
    {
    }

private:
    int measure(const CTableHeaderStructuresPair& pair) const override;
    int rateSingleChild(const CTableHeaderCell& cell, const CTableHeaderStructure& header, int otherLevelsCount) const;
    int rateNarrowText(const CCellRange& cell, int otherLevelsCount) const;

    const TBodySign sign;
};

enum class THeaderSign {
    ParentsHavingManyChildren,
    ChildrenHavingManyParents, // below a row of column numbers
};

// Prefers the head with more cells that span several others: another one has missed them.
class CTableHeaderComparatorByMissedHeaderPart final : public CTableHeaderComparatorBase {
public:
    CTableHeaderComparatorByMissedHeaderPart(const CTableHeadersComparisonContext& context, THeaderSign sign)
        : CTableHeaderComparatorBase(context), sign(sign)
    {
    }

private:
    int measure(const CTableHeaderStructuresPair& pair) const override;
    CQuality rateTitle(const CTableHeaderCell& cell) const;

    const THeaderSign sign;
};

// Prefers the head that ends at the better place.
class CTableHeaderComparatorByHeaderBodySplits final : public CTableHeaderComparatorBase {
public:
    using CTableHeaderComparatorBase::CTableHeaderComparatorBase;

private:
    int measure(const CTableHeaderStructuresPair& pair) const override;
};

}

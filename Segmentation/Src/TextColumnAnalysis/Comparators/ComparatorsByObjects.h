#pragma once

#include "TextColumnAnalysis/Comparators/ColumnsComparisonContext.h"

// Comparators that ask how much of a column its good objects take, and which of them the other reading lacks. They
// answer in percent of the column's height.

namespace Velmora {

class CColumnsComparatorByQuality final
    : public CStructuresComparatorBase<const CColumnsComparisonContext&, CColumnsPair> {
public:
    using CStructuresComparatorBase::CStructuresComparatorBase;
    int Compare(const CColumnsPair& pair) const override;
};

// Prefers the column with more good objects of a type.
class CColumnsComparatorByKeptObjects final : public CColumnsComparatorOfKind<TDocumentModelObjectType> {
public:
    using CColumnsComparatorOfKind::CColumnsComparatorOfKind;

private:
    int measure(const CColumnsPair& pair) const override;
};

// Prefers the column with more good captions.
class CColumnsComparatorByKeptCaptions final : public CColumnsComparatorBase {
public:
    using CColumnsComparatorBase::CColumnsComparatorBase;

private:
    int measure(const CColumnsPair& pair) const override;
};

// Prefers the column whose good objects of a type the other one doesn't show as something similar.
class CColumnsComparatorByLostObjects final : public CColumnsComparatorOfKind<TDocumentModelObjectType> {
public:
    // Charts, tables, agglomerates or tables of contents.
    using CColumnsComparatorOfKind::CColumnsComparatorOfKind;

private:
    int measure(const CColumnsPair& pair) const override;
};

// Prefers the column whose objects of a type would win against what the other one has in their place.
class CColumnsComparatorByConflictsResolver final : public CColumnsComparatorOfKind<TDocumentModelObjectType> {
public:
    using CColumnsComparatorOfKind::CColumnsComparatorOfKind;

private:
    int measure(const CColumnsPair& pair) const override;
};

}

#pragma once

#include "TableStructures/Scoring/TableStructuresPair.h"

// Comparators that ask where columns should end.

namespace Velmora {

enum class TVertSplitsAspect {
    Votes,                                // what speaks for and against each boundary that only one structure has
    TextDivision,                         // a boundary through a text without a gap
    SeparatedCurrencySymbol,              // cut off from its amount
    TextCut,                              // a boundary through a line
    WhiteSplitsInsideExplicitRegularBody, // white boundaries among drawn ones
    WideVertSplitLoss                     // a wide gap that no boundary runs through
};

class CTableStructuresComparatorByVertSplits final : public CTableStructuresComparatorBase {
public:
    CTableStructuresComparatorByVertSplits(const CTableStructuresComparisonContext& context, TVertSplitsAspect aspect)
        : CTableStructuresComparatorBase(context), aspect(aspect)
    {
    }
    int Compare(const CTableStructuresPair& pair) const override;

private:
    int compareByVotes(const CTableStructuresPair& pair) const;
    int measureTextDivision(const CTableStructuresPair& pair) const;
    int measureSeparatedCurrencySymbols(const CTableStructuresPair& pair) const;

    const TVertSplitsAspect aspect;
};

}

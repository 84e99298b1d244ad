#pragma once

#include "TextColumnAnalysis/Comparators/ColumnsComparisonContext.h"

// Figures of a whole column that speak against it: how many things in it look wrong, and how much it lacks in quality.

namespace Velmora {

// What its text looks like.
CColumnFault CountLinesWithBigWordSpace, CountNarrowLines, CountLinesWithBadAlignment, CountParagraphsWithBadAlignment;
CColumnFault CountParagraphsCrossedByHorzSeparators, CountParagraphsCrossedByVertSeparators;
CColumnFault HasLeftAndRightAlignment;
CColumnFault RateWideGapsNextToTableOfContents;

// What its tables and charts look like.
CColumnFault CountTablesWithEmptyCells, CountTablesWithEmptyBounds;
CColumnFault HasListLikeTable;
CColumnFault CountLinesOfChartsCaptions;
CColumnFault CountCaptionLinesInsideTableColumns; // they are rows of the table

// How it fits together.
CColumnFault RateGapsBetweenObjects, RateGapsInLines, RatePicturesOverlap, RateCuttingSeparators, RateLostText;

// From 0, if all objects of a kind are as good as they can be, to 100; without such objects it is 100, too. For tables
// and agglomerates there are also single aspects.
CColumnFault RateKnownCharts, RateUnknownCharts, RateTablesBorders;
int RateObjects(const CTextColumnDocumentModelObject& column, TDocumentModelObjectType type);
int RateTables(
    const CColumnsComparisonContext& context, const CTextColumnDocumentModelObject& column, TTableQualityOption option);
int RateTables(const CColumnsComparisonContext& context, const CTextColumnDocumentModelObject& column,
    TTableStructureQualityType type);

template<TDocumentModelObjectType type>
int RateObjects(const CColumnsComparisonContext&, const CTextColumnDocumentModelObject& column)
{
    return RateObjects(column, type);
}
template<auto aspect>
int RateTables(const CColumnsComparisonContext& context, const CTextColumnDocumentModelObject& column)
{
    return RateTables(context, column, aspect);
}

// Prefers the column with the lower figure.
class CColumnsComparatorByFault final
    : public CStructuresComparatorBase<const CColumnsComparisonContext&, CColumnsPair> {
public:
    CColumnsComparatorByFault(const CColumnsComparisonContext& context, CColumnFault* fault)
        : CStructuresComparatorBase(context), fault(fault)
    {
    }
    int Compare(const CColumnsPair& pair) const override
    {
        return params.GetFault(fault, pair.GetSecond()) - params.GetFault(fault, pair.GetFirst());
    }

private:
    CColumnFault* const fault;
};

}

/*
 * Keeps one constant table that ties the feature names used by trained models to functions that
 * create the matching comparators. A caller takes the table as a span, picks a row, and, if the
 * row has a creator, calls it with a comparison context to get a new comparator that it owns. The
 * creators are plain function pointers, stamped out by a template for each class and its fixed
 * extra arguments. The rows are built once, on the first request, and are shared by later callers,
 * so nothing about a particular comparison may be stored in them.
 */
#include "TableStructures/Scoring/ComparatorsTable.h"

#include "TableStructures/Scoring/ComparatorsByDrawnLines.h"
#include "TableStructures/Scoring/ComparatorsByShape.h"
#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

using CComparatorPtr = std::unique_ptr<CTableStructuresComparatorBase>;

// Makes a creator for one comparator class. The extra constructor arguments are template
// arguments, so they are fixed at compile time and become part of the function's identity. That is
// what lets the address of an instance fit the table's plain function pointer, which has no room
// for captured values as a lambda with captures would need. Two rows can thus share a class and
// differ only in an enumerator, as the rows for table simplicity do. An argument must be a
// constant that C++ accepts as a template parameter.
template<class TComparator, auto... arguments>
static CComparatorPtr create(const CTableStructuresComparisonContext& context)
{
    // The context goes first and the fixed arguments follow, so a comparator's constructor must
    // take them in that order. For the row of RegularStructure this becomes a construction from
    // the context and TTableSimplicity::RegularStructure; with no extra arguments, only the
    // context is passed. Each call makes a separate object, and the conversion of the returned
    // pointer to the base class requires public inheritance from it.
    return std::make_unique<TComparator>(context, arguments...);
}

// Read from the inside out, this is a function that takes a text and returns a pointer to a
// creator, not a creator itself. In the table it is therefore called with parentheses, while the
// instances of the template above are named without a call. The pointer it returns is null, so
// whoever walks the rows must test Create before calling it; a call through the null pointer would
// be undefined behaviour.
static CComparatorPtr (*notBuiltYet(const char* comparator))(const CTableStructuresComparisonContext&)
{
    // This runs while the table is being filled, before anyone can ask for a comparator, and not
    // when a row is used. The text is passed on as it stands: a number after the comma, as in
    // "Header, 1", is part of the string and isn't handed to any constructor.
    NotBuiltYet(comparator);
    return nullptr;
}

// To join, a comparator needs a class and a row. A trained model knows it by the first and the third name.
std::span<const CTableComparatorRow> GetTableComparatorsTable()
{
    // Being static, the array is filled on the first call only, and C++ makes other threads wait
    // until that is done. The first and third strings are keys, so changing a letter's case, a
    // space or a bracket in them would break the match with a model that was trained on the old
    // spelling. The second is a description and takes no part in that match. Where the third is
    // null, as in the rows for "Quality", there is no penalty feature to look up, and code that
    // reads the name must allow for it.
    static const CTableComparatorRow rows[] = {
        {"DiffByCellsGeometry", "Diff by cells geometry", "ByCellsGeometryPenalty", notBuiltYet("CellsGeometry")},
        {"DiffByEmptyRow", "Diff by empty row", "ByEmptyRowsPenalty(EmptyRow)", notBuiltYet("EmptyRows, 0")},
        {"DiffBySingleNonEmptyCellInRow", "Diff by single non empty cell in row",
            "ByEmptyRowsPenalty(SingleNonEmptyCell)", notBuiltYet("EmptyRows, 1")},
        {"DiffByEmptyCellsRatio", "Diff by empty cells ratio", "ByEmptyRowsPenalty(EmptyCellsRatio)",
            notBuiltYet("EmptyRows, 2")},
        {"DiffByExceededVertSplitsProhibitedByHeader", "Diff by exceeded vert splits prohibited by header",
            "ByExceededVertSplitsProhibitedByHeaderPenalty", notBuiltYet("ExceededVertSplitsProhibitedByHeader")},
        {"DiffByExplicitSeparatorInsideCells", "Diff by explicit separator inside cells",
            "ByExplicitSeparatorInsideCellsPenalty", create<CTableStructuresComparatorByExplicitSeparatorInsideCells>},
        {"DiffByFalseBlackSeparatorAsDash", "Diff by false black separator as dash",
            "ByFalseBlackSeparatorAsDashPenalty", create<CTableStructuresComparatorByFalseBlackSeparatorAsDash>},
        {"DiffByFalseHorzSplitDivisionProportion", "Diff by false horz split division proportion",
            "ByFalseHorzSplitDivisionProportionPenalty",
            create<CTableStructuresComparatorByFalseHorzSplitDivisionProportion>},
        {"DiffByHeader_ParentCells", "Diff by header (parent cells)", "ByHeaderPenalty(ParentCells)",
            notBuiltYet("Header, 0")},
        {"DiffByHeader_Boldness", "Diff by header (boldness)", "ByHeaderPenalty(Boldness)", notBuiltYet("Header, 1")},
        {"DiffByHeader_SplittedCells", "Diff by header (splitted cells)", "ByHeaderPenalty(SplittedCells)",
            notBuiltYet("Header, 2")},
        {"DiffByHorzSplits", "Diff by horz splits", "ByHorzSplitsPenalty", notBuiltYet("HorzSplits")},
        {"DiffByLargeFalseBottomHeader", "Diff by large false bottom header", "ByLargeFalseBottomHeaderPenalty",
            create<CTableStructuresComparatorByLargeFalseBottomHeader>},
        {"DiffByLostWhiteSplitPoint", "Diff By Lost White Split Point", "ByLostWhiteSplitPointPenalty",
            notBuiltYet("LostWhiteSplitPoint")},
        {"DiffByMissedHorzSplitsTextSeparatedFromEmptyArea",
            "Diff by missed horz splits (text separated from empty area)",
            "ByMissedHorzSplitsPenalty(TextSeparatedFromEmptyArea)", notBuiltYet("MissedHorzSplits, 0")},
        {"DiffByMissedHorzSplitsTextNonOverlappingHorizontally",
            "Diff by missed horz splits (text non overlapping horizontally)",
            "ByMissedHorzSplitsPenalty(TextNonOverlappingHorizontally )", notBuiltYet("MissedHorzSplits, 1")},
        {"DiffByMissedHorzSplitsNonSeparatedBoldSubHeaders",
            "Diff by missed horz splits (non separated bold sub-headers)",
            "ByMissedHorzSplitsPenalty(NonSeparatedBoldSubHeaders)", notBuiltYet("MissedHorzSplits, 2")},
        {"DiffByPoorlyPrintedExplicitSplitPoints", "Diff by poorly printed explicit split points",
            "ByPoorlyPrintedExplicitSplitPointsPenalty", notBuiltYet("PoorlyPrintedExplicitSplitPoints")},
        {"DiffByRareRowsAndColumnsQuality", "Diff by rare rows and columns quality", nullptr,
            notBuiltYet("Quality, 1")},
        {"DiffByTextCoveringQuality", "Diff by text covering quality", nullptr, notBuiltYet("Quality, 5")},
        {"DiffByCellsWordSpaceQuality", "Diff by cells word space quality", nullptr, notBuiltYet("Quality, 6")},
        {"DiffByInCellsInterlineQuality", "Diff by in cell interline quality", nullptr, notBuiltYet("Quality, 8")},
        {"DiffByInterCellsInterlineQuality", "Diff by intercells interline quality", nullptr,
            notBuiltYet("Quality, 9")},
        {"DiffByInterCellsLargeInterlineQuality", "Diff by intercells large interline quality", nullptr,
            notBuiltYet("Quality, 10")},
        {"DiffBySplitBySplitInterlineQuality", "Diff by split by split interline quality", nullptr,
            notBuiltYet("Quality, 11")},
        {"DiffByWhiteBordersForExplicitTablesQuality", "Diff by explicit out borders quality", nullptr,
            notBuiltYet("Quality, 12")},
        {"DiffByRightWhiteBordersForNonExplicitTableQuality", "Diff by right borders quality", nullptr,
            notBuiltYet("Quality, 13")},
        {"DiffIntercellWhiteBordersForExplicitTableQuality", "Diff by white internal borders quality", nullptr,
            notBuiltYet("Quality, 14")},
        {"DiffBySingleHieroglyphInCell", "Diff by single hieroglyph in a cell", "BySingleHieroglyphInCellPenalty",
            create<CTableStructuresComparatorBySingleHieroglyphInCell>},
        {"DiffBySplitPointsThickness", "Diff by split points thickness", "BySplitPointsThicknessPenalty",
            notBuiltYet("SplitPointsThickness")},
        {"DiffBySplittedEmptyStubCaption", "Diff by splitted empty stub caption", "BySplittedEmptyStubCaptionPenalty",
            notBuiltYet("SplittedEmptyStubCaption")},
        {"DiffBySplittedFullWidthUpperCell", "Diff by splitted full width upper cell",
            "BySplittedFullWidthUpperCellPenalty", notBuiltYet("SplittedFullWidthUpperCell")},
        {"DiffBySplittedSparseStubHeader", "Diff by vertically splitted left header with sparse text",
            "BySplittedSparseStubHeaderPenalty", notBuiltYet("SplittedSparseStubHeader")},
        {"DiffBySplittedStripsWithMultilineCell", "Diff by splitted strips with multiline cell",
            "BySplittedStripsWithMultilineCellPenalty", notBuiltYet("SplittedStripsWithMultilineCell")},
        {"DiffBySplittingSeparatorsContainerCell", "Diff by splitting separators container cell",
            "BySplittingSeparatorsContainerCellPenalty",
            create<CTableStructuresComparatorBySplittingSeparatorsContainerCell>},
        {"DiffByStrangeTextFormatting", "Diff By Strange Text Formatting", "ByStrangeTextFormattingPenalty",
            notBuiltYet("StrangeTextFormatting")},
        {"DiffByStub_SplittedParentCells", "Diff by stub (splitted parent cells)", "ByStubPenalty(SplittedParentCells)",
            notBuiltYet("Stub, 0")},
        {"DiffByExplicitStubSplittedParentCells", "Diff By Explicit Stub Splitted Parent Cells",
            "ByStubPenalty(SplittedParentHeaderCells)", notBuiltYet("Stub, 1")},
        {"DiffByStub_HorzTextCutInsideLeftVendrixHeader", "Diff by stub (text cut inside vendrix header)",
            "ByStubPenalty(HorzTextCutInsideLeftVendrixHeader)", notBuiltYet("Stub, 2")},
        {"DiffByStub_EmptyCellsCountInsideFirstColumn", "Diff by stub (empty cells count inside first column)",
            "ByStubPenalty(EmptyCellsCountInsideFirstColumn)", notBuiltYet("Stub, 3")},
        {"DiffByTableSimplicity_RegularStructure", "Diff by table regular structure",
            "ByTableSimplicityPenalty(RegularStructure)",
            create<CTableStructuresComparatorByTableSimplicity, TTableSimplicity::RegularStructure>},
        {"DiffByTableSimplicity_AllCellsHaveText", "Diff by all cells having good text",
            "ByTableSimplicityPenalty(AllCellsHaveText)",
            create<CTableStructuresComparatorByTableSimplicity, TTableSimplicity::AllCellsHaveText>},
        {"DiffByTableSimplicity_PureExplicitTable", "Diff by pure explicit structure",
            "ByTableSimplicityPenalty(PureExplicitTable)",
            create<CTableStructuresComparatorByTableSimplicity, TTableSimplicity::PureExplicitTable>},
        {"DiffByTextCrossings", "Diff by text crossings", "ByTextCrossingsPenalty",
            create<CTableStructuresComparatorByTextCrossings>},
        {"DiffByTextGeometry", "Diff by text geometry", "ByTextGeometryPenalty", notBuiltYet("TextGeometry")},
        {"DiffByULikeAlmostEmptyCells", "Diff by U-like almost empty cells",
            "ByULikeEmptyCellsPenalty(PossibleSmallObjects)", notBuiltYet("ULikeEmptyCells, 0")},
        {"DiffByULikeEmptyCells", "Diff by U-like empty cells", "ByULikeEmptyCellsPenalty(PureEmptiness)",
            notBuiltYet("ULikeEmptyCells, 1")},
        {"DiffByUnsplittedDigitColumns", "Diff by unsplitted digit columns", "ByUnsplittedDigitColumnsPenalty",
            notBuiltYet("UnsplittedDigitColumns")},
        {"DiffByUnsplittedDigitPDFColumns", "Diff By Unsplitted Digit PDF Columns",
            "ByUnsplittedDigitPDFColumnsPenalty", notBuiltYet("UnsplittedDigitPDFColumns")},
        {"DiffByVertSplits_Votes", "Diff by vert splits (votes)", "ByVertSplitsPenalty(Votes)",
            notBuiltYet("VertSplits, 0")},
        {"DiffByVertSplits_TextDivision", "Diff by vert splits (text division)", "ByVertSplitsPenalty(TextDivision)",
            notBuiltYet("VertSplits, 1")},
        {"DiffByVertSplits_SeparatedCurrencySymbol", "Diff by vert splits (separated currency symbol)",
            "ByVertSplitsPenalty(SeparatedCurrencySymbol)", notBuiltYet("VertSplits, 2")},
        {"DiffByVertSplits_TextCut", "Diff by vert splits (text cut)", "ByVertSplitsPenalty(TextCut)",
            notBuiltYet("VertSplits, 3")},
        {"DiffByVertSplits_WhiteSplitsInsideExplicitRegularBody", "Diff by white splits inside explicit regular body",
            "ByVertSplitsPenalty(WhiteSplitsInsideExplicitRegularBody)", notBuiltYet("VertSplits, 4")},
        {"DiffByVertSplits_WideVertSplitLoss", "Diff by wide vert split loss", "ByVertSplitsPenalty(WideVertSplitLoss)",
            notBuiltYet("VertSplits, 5")},
        {"DiffByVertWhiteGapsInFirstColumn", "Diff by vert white gaps (in first column)",
            "ByVertWhiteGapsPenalty(InsideFirstColumn)", notBuiltYet("VertWhiteGaps, 0")},
        {"DiffByVertWhiteGapsOutsideFirstColumn", "Diff by vert white gaps (outside first column)",
            "ByVertWhiteGapsPenalty(InsideNotFirstColumn)", notBuiltYet("VertWhiteGaps, 1")},
    };
    // The span only points to the rows, which is sound because a static array lives until the
    // program ends; a local one would leave it dangling. Its length comes from the array's type,
    // so a new row needs no count to be adjusted. Callers see the rows in the order written above
    // and can't change them.
    return rows;
}

}

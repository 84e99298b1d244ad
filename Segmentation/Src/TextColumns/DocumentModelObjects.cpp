/*
 * Answers questions about objects of mixed kinds by switching on their type tag and casting to the
 * class behind it. The lookups of table structures and picture rectangles give an empty answer for
 * kinds that have none. The alignment of a whole list is put to a vote: each object names an
 * alignment and a number of lines, the lines are summed per alignment, and the largest sum wins.
 */
#include "TextColumns/DocumentModelObjects.h"

#include "Charts/ChartDocumentModelObject.h"
#include "Pictures/PictureDocumentModelObject.h"
#include "Pictures/ScreenshotDocumentModelObject.h"
#include "Tables/IndependentCellsAgglomerate.h"
#include "Tables/RequisitesDocumentModelObject.h"
#include "Tables/TableDocumentModelObject.h"
#include "Tables/TwinTablesDocumentModelObject.h"
#include "Text/Lists/TableOfContentsDocumentModelObject.h"

namespace Velmora {

// The structure is lent, not handed over: the caller must not delete it, nor use it longer than
// the object lives.
const CTableStructure* GetTableStructure(const CDocumentModelObject& object)
{
    switch (object.GetType()) {
    case DMOT_Table:
        return &*Vtl::CheckedCast<CTableDocumentModelObject>(&object)->GetTable().Structure;
    case DMOT_IndependentCellsAgglomerate:
        return &Vtl::CheckedCast<CIndependentCellsAgglomerate>(&object)->GetStructure();
    default:
        return nullptr;
    }
}

std::optional<CSRect> GetPictureLikeObjectRect(const CDocumentModelObject& object)
{
    switch (object.GetType()) {
    case DMOT_Picture:
        return Vtl::CheckedCast<CPictureDocumentModelObject>(&object)->GetRegion().Rect;
    case DMOT_Screenshot:
        return Vtl::CheckedCast<CScreenshotDocumentModelObject>(&object)->GetContentRect();
    case DMOT_Chart:
        return Vtl::CheckedCast<CChartDocumentModelObject>(&object)->GetChart().GetRect();
    default:
        return {};
    }
}

namespace {

// What an object says about the alignment of its text, and with how many lines.
struct CAlignmentVote {
    TTextAlignment Alignment = TA_Undefined;
    int LinesCount = 0;
    // True by default, so a vote written with only two values is a sure one.
    bool IsSure = true;
};

CAlignmentVote getAlignmentVote(const CDocumentModelObject& object)
{
    switch (object.GetType()) {
    case DMOT_Paragraph: {
        const auto& paragraph = *Vtl::CheckedCast<CParagraphDocumentModelObject>(&object);
        // Paragraphs of any other origin still vote, but their lines are counted apart and matter
        // only in a tie.
        const bool isSure =
            paragraph.GetOrigin() == TParagraphOrigin::Body || paragraph.GetOrigin() == TParagraphOrigin::Inset;
        return {paragraph.GetAlignment(), paragraph.GetLines().Size(), isSure};
    }
    case DMOT_TableOfContents: {
        const auto& table = *Vtl::CheckedCast<CTableOfContentsDocumentModelObject>(&object);
        return {table.GetAlignment(), table.GetContents().Entries.Size()};
    }
    case DMOT_Table:
    case DMOT_IndependentCellsAgglomerate:
        return {TA_LeftAndRight, GetTableStructure(object)->GetRowsCount()};
    case DMOT_TwinTables: {
        const auto& twins = *Vtl::CheckedCast<CTwinTablesDocumentModelObject>(&object);
        // The larger count, not the sum: tables of 5 and 8 rows vote with 8 lines.
        return {TA_LeftAndRight, std::max(twins.GetFirstTable().GetRowsCount(), twins.GetSecondTable().GetRowsCount())};
    }
    case DMOT_Requisites: {
        const auto& requisites = *Vtl::CheckedCast<CRequisitesDocumentModelObject>(&object);
        return {TA_LeftAndRight, std::max(requisites.GetLeftLines().Size(), requisites.GetRightLines().Size())};
    }
    case DMOT_Picture:
        // Unsure, so a single sure line of any other alignment outweighs any number of pictures.
        return {TA_LeftAndRight, 1, /*IsSure*/ false};
    case DMOT_Screenshot:
    case DMOT_Chart:
        return {TA_LeftAndRight, 1};
    case DMOT_HandwrittenMark:
    case DMOT_SealSignature:
        // No lines, so this vote changes no count.
        return {};
    // These kinds aren't expected in the list and end in the failed check below. There is no
    // default, so a compiler that warns about unhandled enumerators can point out a new type.
    case DMOT_Line:
    case DMOT_DropCap:
    case DMOT_RunningTitle:
    case DMOT_TextColumn:
    case DMOT_UnconstrainedText:
    case DMOT_NumberingColumn:
        break;
    }
    Vtl::CheckInternal(false);
    return {};
}

}

TTextAlignment CalculateTextAlignment(const CDocumentModelObjects& objects)
{
    // Indexed by alignment, so TA_Center must stay the largest value. Pairs compare by their first
    // number, then by the second: {3, 1} beats {3, 0}, but {1, 0} beats {0, 10}.
    std::array<std::pair<int, int>, TA_Center + 1> counts{}; // sure lines, then the others
    for (const auto& object : objects) {
        const CAlignmentVote vote = getAlignmentVote(*object);
        (vote.IsSure ? counts[vote.Alignment].first : counts[vote.Alignment].second) += vote.LinesCount;
    }
    // The first of equal maxima wins, that is the smaller enumerator. An empty list gives the
    // alignment with the value 0.
    return static_cast<TTextAlignment>(std::ranges::max_element(counts) - counts.begin());
}

}

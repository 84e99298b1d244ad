/*
 * Holds the members of a text column in reading order from top to bottom, together with its marks
 * and the rows that incuts take from its left and right side. Objects and incuts may be added in
 * any order; each addition clears isFilled, and Fill() then sorts them and measures rectangle,
 * statistics and alignment anew. Whoever changes the column has to call Fill() before relying on
 * these values.
 */
#include "TextColumns/TextColumnDocumentModelObject.h"

#include "Lines/LineMeasures.h"
#include "Platform/Tools/SelfRegister.h"
#include "TextColumns/DoubtfulParagraphs.h"
#include "TextColumns/TextColumnStatistics.h"
#include "Toolset/Src/Geometry/Rects.h"

namespace Velmora {

static Quillon::CSelfRegisterListNode columnIds;

Vtl::CPtr<CTextColumnDocumentModelObject> CTextColumnDocumentModelObject::Create(const CPagePtr& source)
{
    return new CTextColumnDocumentModelObject(source);
}

CTextColumnDocumentModelObject::CTextColumnDocumentModelObject(const CPagePtr& source)
    : CDocumentModelObject(DMOT_TextColumn, columnIds.GenerateId(), source)
{
}

void CTextColumnDocumentModelObject::AddObject(Vtl::CPtr<const CDocumentModelObject> object)
{
    static constexpr Vtl::CEnumSet<TDocumentModelObjectType> MemberTypes{DMOT_Paragraph, DMOT_Table,
        DMOT_TableOfContents, DMOT_Picture, DMOT_Screenshot, DMOT_Chart, DMOT_IndependentCellsAgglomerate,
        DMOT_TwinTables, DMOT_Requisites};
    // The type is read first, as the object is moved away at the end. A type outside both groups
    // fails the check, text columns among them, so columns are never nested.
    const TDocumentModelObjectType type = object->GetType();
    const bool isMark = type == DMOT_HandwrittenMark || type == DMOT_SealSignature;
    Vtl::CheckInternal(isMark || MemberTypes.Has(type));
    isFilled = false;
    (isMark ? marks : objects).Add(std::move(object));
}

void CTextColumnDocumentModelObject::addIncutInterval(CIntervals& intervals, CSInterval rows)
{
    Vtl::CheckInternal(!rows.IsEmpty());
    isFilled = false;
    intervals.Add(rows);
}

void CTextColumnDocumentModelObject::AddIncut(const CTextColumnIncut& incut)
{
    // An incut without a side passes both conditions and narrows the column on the left and on the
    // right.
    if (!incut.IsRight())
        AddLeftIncutInterval(GetExtentAlong(incut.Rect, /*isVertical*/ true));
    if (!incut.IsLeft())
        AddRightIncutInterval(GetExtentAlong(incut.Rect, /*isVertical*/ true));
}

void CTextColumnDocumentModelObject::RemoveDoubtfulParagraphs(bool allowSmallLines)
{
    // A single member has no neighbours to be compared with, and the column is never emptied this
    // way.
    if (objects.Size() < 2)
        return;
    Fill();
    const CDocumentModelObjects doubtful = FindDoubtfulParagraphs(*this, allowSmallLines);
    // Removing a member makes the measured values stale, so the caller has to fill the column
    // again. If nothing is doubtful, they stay valid.
    isFilled = doubtful.empty();
    std::erase_if(objects, [&](const auto& object) { return std::ranges::find(doubtful, object) != doubtful.end(); });
}

void CTextColumnDocumentModelObject::Fill()
{
    if (isFilled)
        return;
    Vtl::QuickSort(objects, ByTop);
    // With a distance of 0, rows that overlap or touch become one interval.
    IntervalsSortAndUniteClose(leftIncutIntervals, 0);
    IntervalsSortAndUniteClose(rightIncutIntervals, 0);
    // The measuring below needs this rectangle and the sorted members. Marks don't widen it.
    SetRect(GetBoundingRect(objects));
    statistics = MeasureTextColumn(objects, GetRect(), leftIncutIntervals, rightIncutIntervals);
    alignment = CalculateTextAlignment(objects);
    quality = CQuality::BestQuality;
    isFilled = true;
}

CTextColumnDocumentModelObject::CCollectedLines CTextColumnDocumentModelObject::CollectLines(
    CTextAlignments alignments) const
{
    CCollectedLines result;
    const auto addParagraph = [&](const CParagraphDocumentModelObject& paragraph) {
        if (alignments.Has(paragraph.GetAlignment()))
            result.Lines.AppendArray(paragraph.GetLines());
    };
    for (const auto& object : GetObjects()) {
        if (object->GetType() == DMOT_Paragraph)
            addParagraph(*Vtl::CheckedCast<CParagraphDocumentModelObject>(&*object));
        if (object->GetType() == DMOT_TableOfContents)
            result.Entries.AppendArray(
                Vtl::CheckedCast<CTableOfContentsDocumentModelObject>(&*object)->GetContents().Entries);
        // Captions are looked for in any member that can have them. The alignments filter their
        // paragraphs as well, but not the entries of a table of contents.
        if (const auto* const captioned = dynamic_cast<const ICaptionedDocumentModelObject*>(&*object)) {
            for (const CCaption* caption : captioned->GetCaptions()) {
                for (const auto& paragraph : caption->GetParagraphs())
                    addParagraph(*paragraph);
            }
        }
    }
    // Captions were appended member by member and may lie beside or above lines already collected.
    SortLinesByBottom(result.Lines);
    return result;
}

void CTextColumnDocumentModelObject::SetRegion(Vtl::CPtr<const Image::IRegion> value)
{
    Vtl::CheckInternal(value != nullptr);
    region = std::move(value);
}

CDocumentModelObjects ExpandTextColumns(const CDocumentModelObjects& objects)
{
    CDocumentModelObjects expanded;
    for (const auto& object : objects) {
        // One level is enough, since AddObject() refuses a column as a member. The order of the
        // objects is kept.
        if (object->GetType() == DMOT_TextColumn)
            expanded.AppendArray(Vtl::CheckedCast<CTextColumnDocumentModelObject>(&*object)->GetObjects());
        else
            expanded.Add(object);
    }
    return expanded;
}

}

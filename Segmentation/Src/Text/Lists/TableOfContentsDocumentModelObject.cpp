/*
 * Collects the entries, other lines and separators of a table of contents and, in Update, derives
 * their order, rectangle, region, row measures and quality. Each Add method and each caption
 * change clears a flag that Update sets again at its end; the getters of alignment, line height
 * and interline gap check it. Sorting and measuring come before the rating, which needs the line
 * height and walks through entries and lines in their order.
 */
#include "Text/Lists/TableOfContentsDocumentModelObject.h"

#include "Lines/LineMeasures.h"
#include "Platform/Tools/SelfRegister.h"
#include "Text/Lists/TableOfContentsQuality.h"
#include "Toolset/Src/Geometry/Intervals.h"
#include "Toolset/Src/Geometry/RectOrders.h"
#include "Toolset/Src/Images/Regions.h"
#include "Toolset/Src/Numbers/Statistics.h"

namespace Velmora {

static Quillon::CSelfRegisterListNode tableOfContentsIds;

// From the top, lines gather in one rectangle for as long as it stays in the analyzed region. A band joins it to the
// next.
static CRegionPtr createRegionOfLines(CLineObjects lines, const Image::IRegion& analyzedRegion)
{
    // The lines come entry by entry, not from the top; a band needs them sorted, as it runs from
    // the bottom of the last rectangle to the top of the next line.
    Vtl::QuickSort(lines, ByTop);
    Vtl::CArray<CSRect> rects;
    for (const auto& line : lines) {
        const CSRect rect = line->GetRect();
        if (!rects.empty()) {
            const CSRect united = rects.back() | rect;
            if (analyzedRegion.ContainsRect(united)) {
                rects.back() = united;
                continue;
            }
            // With a last rectangle of 0, 0, 100, 30 (left, top, right, bottom) and a line of 50,
            // 40, 150, 50 that the analyzed region can't hold together, the band is 0, 30, 150,
            // 40. The line then starts a new rectangle, so later lines don't widen the band.
            rects.Add({united.left, rects.back().bottom, united.right, rect.top}); // empty if they share rows
        }
        rects.Add(rect);
    }
    return CreateRegionFromSRects(rects);
}

CTableOfContentsDocumentModelObject::CEntry::CEntry(Vtl::CPtr<CLineDocumentModelObject> leftLine,
    Vtl::CPtr<CLineDocumentModelObject> rightLine, CSeparatorVariant leader)
    : LeftLine(std::move(leftLine)), RightLine(std::move(rightLine)), Leader(leader)
{
    // The parameters have been moved from, so the checks look at the members.
    Vtl::CheckInternal(LeftLine != nullptr && RightLine != nullptr);
    Vtl::CheckInternal(!LeftLine->IsVertical() && !RightLine->IsVertical());
}

CSRect CTableOfContentsDocumentModelObject::CEntry::GetRect() const
{
    return LeftLine->GetRect() | RightLine->GetRect() | (Leader.IsEmpty() ? CSRect() : Leader.GetRect());
}

bool CTableOfContentsDocumentModelObject::CEntry::IsInverted() const
{
    Vtl::CheckInternal(LeftLine->IsInverted() == RightLine->IsInverted());
    return LeftLine->IsInverted();
}

CLineObjects CTableOfContentsDocumentModelObject::CContents::CollectLines() const
{
    CLineObjects lines;
    for (const CEntry& entry : Entries) {
        lines.Add(entry.LeftLine);
        lines.Add(entry.RightLine);
    }
    lines.AppendArray(OtherLines);
    return lines;
}

int CTableOfContentsDocumentModelObject::CContents::CountLeaders(CSeparatorKinds kinds) const
{
    return static_cast<int>(
        std::ranges::count_if(Entries, [&](const CEntry& entry) { return entry.Leader.IsOneOf(kinds); }));
}

Vtl::CPtr<CTableOfContentsDocumentModelObject> CTableOfContentsDocumentModelObject::Create(const CPagePtr& source)
{
    return new CTableOfContentsDocumentModelObject(source);
}

CTableOfContentsDocumentModelObject::CTableOfContentsDocumentModelObject(const CPagePtr& source)
    : CDocumentModelObject(DMOT_TableOfContents, tableOfContentsIds.GenerateId(), source)
{
}

TTextAlignment CTableOfContentsDocumentModelObject::GetAlignment() const
{
    // A new object counts as up to date: it answers TA_Undefined without any Update.
    return updated().contents.Entries.empty() ? TA_Undefined : TA_LeftAndRight;
}

void CTableOfContentsDocumentModelObject::AddEntry(CEntry entry)
{
    contents.Entries.Add(std::move(entry));
    isUpToDate = false;
}

void CTableOfContentsDocumentModelObject::AddLine(Vtl::CPtr<CLineDocumentModelObject> line)
{
    Vtl::CheckInternal(line != nullptr);
    contents.OtherLines.Add(std::move(line));
    isUpToDate = false;
}

void CTableOfContentsDocumentModelObject::AddSeparator(CSeparatorVariant separator)
{
    contents.Separators.Add(separator);
    isUpToDate = false;
}

void CTableOfContentsDocumentModelObject::Update(const Image::IRegion& analyzedRegion)
{
    arrangeContents(analyzedRegion);
    SetRect(contents.Rect | GetCaptionsRect());
    measureRows();
    quality = CalculateTableOfContentsQuality(contents, lineHeight, GetRect().Width());
    isUpToDate = true;
}

void CTableOfContentsDocumentModelObject::arrangeContents(const Image::IRegion& analyzedRegion)
{
    Vtl::QuickSort(contents.Entries, [](const CEntry& a, const CEntry& b) { return a.GetBottom() < b.GetBottom(); });
    SortLinesByBottom(contents.OtherLines);
    contents.Rect = GetBoundingRect(contents.OtherLines);
    for (const CEntry& entry : contents.Entries)
        contents.Rect |= entry.GetRect();
    // Only the lines shape the region; leaders count in the rectangle alone.
    contents.Region = createRegionOfLines(contents.CollectLines(), analyzedRegion);
}

void CTableOfContentsDocumentModelObject::measureRows()
{
    // An entry is one row, from the higher top to the lower bottom of its two lines. Rows 0–10,
    // 14–24 and 20–31 have the heights 10, 10 and 11, so the median is 10; the only gap is 4, as
    // the third row begins before the second ends.
    CIntervals rows;
    for (const CEntry& entry : contents.Entries)
        rows.Add({entry.GetTop(), entry.GetBottom()});
    for (const auto& line : contents.OtherLines)
        rows.Add(line->GetRange());
    SortIntervals(rows);

    Vtl::CArray<int> heights, gaps;
    for (int i = 0; i < rows.Size(); ++i) {
        Vtl::CheckInternal(!rows[i].IsEmpty());
        heights.Add(rows[i].Length());
        // Overlapping rows give no gap at all rather than zero, which would pull the median down;
        // rows that just touch do count with zero.
        if (i > 0 && rows[i].start >= rows[i - 1].end)
            gaps.Add(rows[i].start - rows[i - 1].end);
    }
    lineHeight = heights.empty() ? -1 : GetMedian(std::move(heights));
    // Also -1 for a single row, or where each row overlaps the one before, though the height is
    // then known.
    interlineGap = gaps.empty() ? -1 : GetMedian(std::move(gaps));
}

}

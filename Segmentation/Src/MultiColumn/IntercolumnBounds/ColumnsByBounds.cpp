/*
 * Tries to read a region as a given number of columns, divided by bounds near the places where
 * equal columns would meet. Control runs one way: bounds, common top, column regions, text
 * columns, then the rating of the gaps and the assembly. Each stage relies on the one before and
 * may give up, with an empty list, nothing or null, which ends the attempt. The indices tie the
 * stages together: bound i lies between columns i and i + 1.
 */
#include "MultiColumn/IntercolumnBounds/ColumnsByBounds.h"

#include "FoundLayout/FoundBlock.h"
#include "MultiColumn/InstanceAssembly.h"
#include "MultiColumn/IntercolumnBounds/BoundTop.h"
#include "MultiColumn/Preparation/ColumnBoundaries.h"
#include "MultiColumn/SideAreas.h"
#include "Text/Paragraphs/ParagraphDocumentModelObject.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

// First the bounds, then the row in which all of them begin: what stands above it, such as a title, is read apart. Then
// the columns between them.
Vtl::CPtr<CMultyColumnDocumentModelInstance> CColumnsByBounds::Generate(
    const CDocumentModelGenerator& generator, int columnsCount)
{
    Vtl::CheckInternal(columnsCount >= 2);
    const CBounds bounds = findBounds(columnsCount);
    const std::optional<int> top = bounds.empty() ? std::nullopt : findTop(bounds);
    if (!top)
        return nullptr;

    const CSRect& rect = region.WorkingRect;
    Vtl::CPtr<CSingleColumnDocumentModelInstance> upperInstance;
    if (*top > rect.top) {
        // Has to happen before the column regions are made, as these take their top rows from the
        // bounds.
        for (CIntercolumnsBound* bound : bounds)
            bound->SetTop(*top);
        upperInstance = AnalyzeAreaAsSingleColumn(region.Context, {rect.left, rect.top, rect.right, *top});
        if (!upperInstance)
            return nullptr;
    }

    // No regions, because one was too narrow, also ends here: readColumns answers an empty list
    // with nothing.
    const auto structure = readColumns(createColumnRegions(bounds));
    if (!structure)
        return nullptr;
    CQuality quality = CQuality::BestQuality;
    for (int i = 0; i < bounds.Size(); ++i) {
        // A rule parts the columns by itself, so the white space beside it isn't rated.
        if (!bounds[i]->IsAlongRule())
            quality = quality * RateGapBetweenColumns(*structure->Columns[i], *structure->Columns[i + 1]);
    }
    if (quality == CQuality::WorstQuality)
        return nullptr;
    // There is no lower instance, because findBounds accepts no bound that ends above the bottom
    // of the working rectangle.
    const CAnalyzedIncuts incuts = CreateIncutEntries(region.Context, structure->Incuts, upperInstance, nullptr, {});
    return BuildInstance(generator, region, {structure->Columns, incuts, upperInstance}, quality);
}

CColumnsByBounds::CBounds CColumnsByBounds::findBounds(int columnsCount)
{
    const CSRect& rect = region.WorkingRect;
    const auto isInPair = [&](int x) { // of rules, which frame something
        return std::ranges::any_of(region.SeparatorPairRects, [&](const CSRect& pair) {
            // A pair from 100 to 500 with text 20 high rules out boundaries from 121 to 479; near
            // the rules themselves a boundary is still allowed.
            return pair.left + region.TextHeight < x && x < pair.right - region.TextHeight;
        });
    };
    CBounds bounds;
    CSInterval rest(rect.left + 1, rect.right - 1);
    for (int i = 1; i < columnsCount; ++i) {
        const int x = GetColumnBoundary(rect, columnsCount, i);
        CIntercolumnsBound* const bound = isInPair(x) ? nullptr : allBounds.FindBound(x, rest);
        // It is all or nothing: one missing or short bound makes the whole number of columns fail,
        // so callers never see a partial list.
        if (bound == nullptr || bound->GetBottom() < rect.bottom)
            return {};
        bounds.Add(bound);
        // The next bound is sought strictly to the right of this one, which keeps the bounds in
        // order and stops one from serving twice.
        rest.start = static_cast<int16_t>(bound->GetInterval().end + 1);
    }
    return bounds;
}

// None: the columns would begin in different rows, or too far down.
std::optional<int> CColumnsByBounds::findTop(const CBounds& bounds) const
{
    const CSRect& rect = region.WorkingRect;
    int top = rect.bottom, lowestTop = rect.top;
    for (const CIntercolumnsBound* bound : bounds) {
        const int boundTop = FindBoundTop(region, *bound);
        // The highest row wins, so text that crosses just one of several bounds further down
        // doesn't drag the start of all columns with it.
        top = std::min(top, boundTop);
        lowestTop = std::max(lowestTop, boundTop);
    }
    const auto beginsInside = [&](const CIntercolumnsBound* bound) { return bound->GetTop() > rect.top; };
    // In a rectangle 1000 high, a top 500 or more below its edge is refused. If the common top is
    // the edge itself but some bound is crossed by text lower down, the result stands only when
    // every bound starts at the edge.
    if (2 * (top - rect.top) >= rect.Height() ||
        (top == rect.top && lowestTop > rect.top && std::ranges::any_of(bounds, beginsInside)))
        return std::nullopt;
    return top;
}

// Empty: one of them is too narrow.
CRegions CColumnsByBounds::createColumnRegions(const CBounds& bounds) const
{
    const int margin = CFoundBlock::GetTextMargin(region.GetContent().GetResolution());
    // For a width of 900 and three columns this is 150, half of an equal share.
    const int columnsCount = bounds.Size() + 1, minWidth = region.WorkingRect.Width() / columnsCount / 2;
    CRegions columnRegions;
    for (int i = 0; i < columnsCount; ++i) {
        const CIntercolumnsBound* const left = i > 0 ? bounds[i - 1] : nullptr;
        const CIntercolumnsBound* const right = i < bounds.Size() ? bounds[i] : nullptr;
        // The area spans the whole width of the context, not just the working rectangle, so the
        // outer columns reach to its edges; on the inner sides the bounds cut it.
        CSRect area = MakeRect(GetColumns(region.Context.GetRect()), GetRows(Inflated(region.WorkingRect, 0, margin)),
            /*isVertical*/ false);
        for (const CIntercolumnsBound* bound : {left, right}) {
            // With at least two columns, each has a bound on one side or both, and takes only the
            // rows that its bounds share.
            if (bound != nullptr)
                area = area & CSRect(area.left, bound->GetTop(), area.right, bound->GetBottom());
        }
        const CRegionPtr column = CreateColumnRegion(area, left, right);
        column->IntersectWith(*region.Context.GetRegion());
        if (column->IsEmpty() || column->GetBoundingRect().Width() < minWidth)
            return {};
        columnRegions.Add(column);
    }
    return columnRegions;
}

// None: one of them doesn't read as a column, or its text is out of all proportion to the columns beside it.
std::optional<CStructureColumns> CColumnsByBounds::readColumns(const CRegions& columnRegions) const
{
    const auto fitsBeside = [&](const CSRect& column, int neighbour) {
        if (neighbour < 0 || neighbour >= columnRegions.Size())
            return true;
        const CSRect rect = GetRegionRect(*columnRegions[neighbour]);
        // Beside a neighbour 300 wide, the text may be from 100 to 900 wide. It also may not lie
        // wholly within the neighbour's columns.
        return !Contains(GetColumns(rect), GetColumns(column)) && column.Width() >= rect.Width() / 3 &&
               column.Width() <= 3 * rect.Width();
    };
    CStructureColumns structure;
    for (int i = 0; i < columnRegions.Size(); ++i) {
        CTextColumnIncuts incuts;
        const auto column = RunTextColumnAnalyzer(region, columnRegions[i], {}, incuts, nullptr);
        if (!column || !fitsBeside(column->GetRect(), i - 1) || !fitsBeside(column->GetRect(), i + 1))
            return std::nullopt;
        structure.Columns.Add(column);
        // The region goes along with the incut, because the incut is clipped to it when it is
        // analyzed later.
        for (const CTextColumnIncut& incut : incuts)
            structure.Incuts.Add({incut, columnRegions[i]});
    }
    return columnRegions.empty() ? std::nullopt : std::optional(structure);
}

namespace {

// -1: it has no lines of its own.
int getLineHeight(const CDocumentModelObject& object)
{
    return object.GetType() == DMOT_Paragraph
               ? static_cast<const CParagraphDocumentModelObject&>(object).GetLineHeight()
               : -1;
}

// -1: one of them is unknown.
int getLowerHeight(int a, int b)
{
    // Unknown must be tested for: as a plain number, -1 would win every comparison for the lower
    // height.
    return a == -1 || b == -1 ? -1 : std::min(a, b);
}

// That with the most rows in common; null: none even touches them.
const CDocumentModelObject* findBeside(const CDocumentModelObject& object, const CDocumentModelObjects& column)
{
    const CDocumentModelObject* nearest = nullptr;
    for (const auto& other : column) {
        // Relies on the objects being sorted by top; nothing after this one can touch the rows.
        if (other->GetRect().top > object.GetRect().bottom)
            break;
        if (other->GetRect().bottom >= object.GetRect().top &&
            (nearest == nullptr || GetVertOverlap(other->GetRect(), object.GetRect()) >
                                       GetVertOverlap(nearest->GetRect(), object.GetRect())))
            nearest = &*other;
    }
    return nearest;
}

}

CQuality RateGapBetweenColumns(const CTextColumnDocumentModelObject& left, const CTextColumnDocumentModelObject& right)
{
    constexpr int manyLines = 16;
    const int lineHeight = getLowerHeight(left.GetMeanLineHeight(), right.GetMeanLineHeight());
    CQuality quality = CQuality::BestQuality;
    // Two columns with 16 or more conforming lines each are proof enough, and without a line
    // height there is nothing to measure the gap by.
    if (lineHeight == -1 || std::min(left.GetConformingLinesCount(), right.GetConformingLinesCount()) >= manyLines)
        return quality;
    for (const auto& object : left.GetObjects()) {
        if (const CDocumentModelObject* const other = findBeside(*object, right.GetObjects())) {
            // An unknown height of the two objects is -1 and loses to the mean height of the
            // columns.
            const int height = std::max(lineHeight, getLowerHeight(getLineHeight(*object), getLineHeight(*other)));
            const int gap = other->GetRect().left - object->GetRect().right;
            // With a height of 30 the ramp runs from -15, an overlap of the two, to 30. The
            // factors multiply, so several tight places lower the result together.
            quality = quality * CalculateAscendingQuality(gap, -(height / 2), height);
        }
    }
    return quality;
}

}

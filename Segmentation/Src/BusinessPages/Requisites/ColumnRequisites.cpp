/*
 * Finds two columns with a white band between them and reads the text on either side of it. The
 * columns found first serve to place the band, to count rows and to choose between two ways: by
 * seals beside the band, or by the rating of the columns. Both ways then read the sides afresh
 * from the page and build the block from that text. A block without an object means that nothing
 * was found, and the helpers change the columns in place, so the order of the steps matters.
 */
#include "BusinessPages/Requisites/ColumnRequisites.h"

#include "BusinessPages/Requisites/RequisitesCaptions.h"
#include "BusinessPages/Requisites/RequisitesColumns.h"
#include "BusinessPages/Requisites/RequisitesColumnsQuality.h"
#include "Toolset/Src/Geometry/RectOrders.h"

namespace Velmora {

namespace {

using CSealsOfSides = std::array<CSealsAndSignatures, 2>;

CRequisitesColumnsText readSides(const CRequisitesPage& page, const CSRect& band, const CSealsOfSides& seals)
{
    // Each side reaches from the edge of the page to the band, but only over the band's rows; what
    // lies above or below is not read.
    const Image::IRegion& region = *page.Context.GetRegion();
    const CSRect& rect = page.Context.GetRect();
    return ReadRequisitesColumns(page,
        {GetIntersection(region, {rect.left, band.top, band.left, band.bottom}),
            GetIntersection(region, {band.right, band.top, rect.right, band.bottom})},
        seals);
}

// The places of the sides hold all their lines. There is no block unless they lie about the band, in rows of it.
CRequisitesBlock createBlock(
    const CRequisitesPage& page, const CSRect& band, const std::array<CSRect, 2>& sides, CRequisitesColumnsText text)
{
    const CSRect rect = sides[0] | sides[1], middle = band & rect;
    // With a band from 300 to 340, sides at 100-290 and 350-600 pass, as together they reach out
    // on both sides of it. Sides that both lie to the right of 300 do not.
    if (sides[0].IsEmpty() || sides[1].IsEmpty() || middle.IsEmpty() || rect.left >= band.left ||
        rect.right <= band.right)
        return {};
    const Vtl::CPtr<CSplitPoint> splitPoint = new CSplitPoint(/*isVertical*/ true, middle, SPT_WhiteGap);
    return {new CRequisitesDocumentModelObject(
                rect, splitPoint, std::move(text.Lines[0]), std::move(text.Lines[1]), page.Context.PageObjects),
        std::move(text.Leftovers)};
}

// A heading over one column, before the other begins, stands over both: it is taken out. Empty: there is none.
CSRect takeHeading(std::array<CRequisitesPrint, 2>& columns, const CSRect& textRect)
{
    // This relies on the first line of a column being its topmost. A column without lines counts
    // as beginning later.
    const auto beginsAbove = [](const CLines& lines, const CLines& others) {
        return !lines.empty() && (others.empty() || lines[0]->GetRect().bottom < others[0]->GetRect().top);
    };
    const int side = beginsAbove(columns[0].Lines, columns[1].Lines) ? 0 : 1;
    CLines &lines = columns[side].Lines, &others = columns[1 - side].Lines;
    // Side 1 may have been picked merely because side 0 failed the test, so it has to pass the
    // test itself.
    if (!beginsAbove(lines, others))
        return {};

    // The heading is the whole first row, which may be several fragments. If the first line covers
    // rows 100-120, one at 102-121 belongs to it and one at 130-150 ends it.
    const auto end = std::ranges::find_if(lines,
        [&](const CLineFragment* line) { return !Intersects(GetRows(line->GetRect()), GetRows(lines[0]->GetRect())); });
    const CSRect heading = GetBoundingRect(std::span(lines.begin(), end));
    // The lines are erased only after all these tests, so a refused heading stays in its column.
    if (std::any_of(lines.begin(), end, [](const CLineFragment* line) { return line->IsInverted; }) ||
        (!others.empty() && Intersects(GetRows(heading), GetRows(others[0]->GetRect()))) ||
        !IsCentredHeading(heading, textRect))
        return {};
    lines.erase(lines.begin(), end);
    return heading;
}

CRequisitesBlock readBesideSeals(
    const CRequisitesPage& page, CRequisitesColumns& columns, const CSRect& textRect, const CSealsAndSignatures& seals)
{
    // TakeSidesOfBand works on a copy, since the full list is needed again for the check of the
    // band and for the captions.
    CSealsAndSignatures rest = seals;
    const CSealsOfSides sealsOfSides = TakeSidesOfBand(columns.Band, rest);
    const CSRect heading = takeHeading(columns.Sides, textRect);
    // The band may start lower than before but never higher: with its top at 500, a heading that
    // ends at 530 moves it to 530, one that ends at 480 leaves it at 500.
    const int top = heading.IsEmpty() ? columns.Band.top : std::max(heading.bottom, columns.Band.top);
    const CSRect band = FindGapBetweenSides(columns, sealsOfSides, page.Context.GetRect(), top);

    std::array<int, 2> rowsCounts;
    for (const int side : {0, 1}) {
        columns.Sides[side].Rules.clear();
        rowsCounts[side] = CountColumnRows(columns.Sides[side], sealsOfSides[side], page.TextHeight);
    }
    // The caller made the same check, but the band and the row counts may have changed now that
    // the heading is gone.
    if (band.IsEmpty() || !HasSealsBesideBand(band, seals, rowsCounts))
        return {};

    CRequisitesColumnsText text = readSides(page, band, sealsOfSides);
    std::array<CSRect, 2> sides;
    for (const int side : {0, 1}) {
        // A seal may reach beyond the text and widens its side, yet neither may start above the
        // band, where the heading was.
        sides[side] = GetBoundingRect(text.Lines[side]) | GetBoundingRect(sealsOfSides[side]);
        sides[side].top = std::max(sides[side].top, band.top);
    }
    CRequisitesBlock block = createBlock(page, band, sides, std::move(text));
    if (!block.Object)
        return {};
    block.CanFollowRequisites = true;
    if (!heading.IsEmpty())
        AddRequisitesCaption(*block.Object, heading, page, seals);
    AddRequisitesCaptionFromTextAbove(*block.Object, columns.Above, textRect, page, seals);
    return block;
}

CRequisitesBlock readByLooks(const CRequisitesPage& page, CRequisitesColumns& columns, const CSealsAndSignatures& seals)
{
    constexpr CQuality minQuality(512);
    const CLines &left = columns.Sides[0].Lines, &right = columns.Sides[1].Lines;
    if (left.empty() || right.empty())
        return {};
    SettleUnpairedLines(columns);
    for (CRequisitesPrint& column : columns.Sides)
        Vtl::QuickSort(column.Lines, ByTop);
    const bool hasSeals = std::ranges::any_of(seals, [](const auto& seal) { return seal->IsSeal(); });
    const CQuality quality = RateRequisitesColumns(page, columns.Sides, hasSeals);
    if (quality < minQuality)
        return {};

    // The seals were not sorted by side here, so both sides get the full list.
    CRequisitesColumnsText text = readSides(page, columns.Band, {seals, seals});
    const std::array<CSRect, 2> sides{GetBoundingRect(text.Lines[0]), GetBoundingRect(text.Lines[1])};
    CRequisitesBlock block = createBlock(page, columns.Band, sides, std::move(text));
    // This is set even if no block was built; callers have to look at the object.
    block.ColumnsQuality = quality;
    return block;
}

}

CRequisitesBlock ReadColumnRequisites(
    const CRequisitesPage& page, CRequisitesPrint print, const CSealsAndSignatures& seals, int bottom)
{
    constexpr int maxRowsOfFewer = 6, maxRowsOfMore = 13;
    auto columns = FindRequisitesColumns(page, std::move(print), bottom);
    if (!columns)
        return {};
    CSRect textRect = GetBoundingRect(columns->Above.Lines); // headings stand in its middle
    // With no text above, a heading is measured against the middle of the page instead.
    if (textRect.IsEmpty())
        textRect = page.Context.GetRect();
    SettleFirstLines(*columns, page, seals);

    const std::array<int, 2> rowsCounts{CountColumnRows(columns->Sides[0], seals, page.TextHeight),
        CountColumnRows(columns->Sides[1], seals, page.TextHeight)};
    const auto [fewer, more] = std::minmax({rowsCounts[0], rowsCounts[1]});
    // Columns of 5 and 12 rows pass these limits; 7 and 8 do not, because the shorter one may have
    // at most 6.
    const bool isSealed =
        HasSealsBesideBand(columns->Band, seals, rowsCounts) && fewer <= maxRowsOfFewer && more <= maxRowsOfMore;
    // The choice is final: if reading beside the seals fails, the looks are not tried.
    CRequisitesBlock block =
        isSealed ? readBesideSeals(page, *columns, textRect, seals) : readByLooks(page, *columns, seals);
    if (block.Object) {
        // A line that shares rows with the object does not count as text above it.
        block.HasTextAbove = std::ranges::any_of(columns->Above.Lines,
            [&](const CLineFragment* line) { return line->GetRect().bottom < block.Object->GetRect().top; });
    }
    return block;
}

}

/*
 * Reads the top and bottom parts of a page as single columns, then tries one number of columns
 * after another on the middle until a reading is good enough. The outer parts must be read first,
 * because the height of their tallest lines narrows the body that the finder is given. One finder
 * serves all the numbers of columns, and each layout it proposes has to pass checks of its
 * geometry before an instance is built from it. The side parts are shared by these attempts, which
 * may extend them with incuts.
 */
#include "MultiColumn/StructureFinder/ColumnsByStructure.h"

#include "FoundLayout/FoundBlock.h"
#include "MultiColumn/CrossingRules.h"
#include "MultiColumn/InstanceAssembly.h"
#include "MultiColumn/Preparation/ColumnBoundaries.h"
#include "MultiColumn/SideAreas.h"
#include "MultiColumn/StructureFinder/IncutRegions.h"
#include "MultiColumn/StructureFinder/KernelRects.h"
#include "MultiColumn/StructureFinder/MultyColumnStructureFinder.h"
#include "MultiColumn/StructureFinder/PageParts.h"
#include "MultiColumn/StructureFinder/SameColumns.h"
#include "Toolset/Src/Numbers/Units.h"

#include <ranges>

namespace Velmora {

namespace {

// A part above or below the columns, read as one column.
struct CSidePart {
    CSRect Rect; // empty: there is none
    Vtl::CPtr<const CSingleColumnDocumentModelInstance> Instance = {};
};

struct CSideParts {
    CSidePart Upper, Lower;
};

// False: it doesn't read so, or is too high for a title over columns of this height, or for notes below them.
bool readSidePart(const CColumnedRegion& region, int columnsHeight, CSidePart& part)
{
    // Success with a null instance, which stands for a missing part from here on.
    if (part.Rect.IsEmpty())
        return true;
    part.Instance = AnalyzeLowArea(region.Context, part.Rect, columnsHeight);
    return part.Instance != nullptr;
}

// With an incut that stands beside it; null: there is none. Its rectangle stays, so that it may be extended again.
bool extendSidePart(const CColumnedRegion& region, int columnsHeight, const CRegionPtr& incut, CSidePart& part)
{
    if (!incut)
        return true;
    // Read in a copy, so that a failure leaves the part with the instance it had.
    CSidePart extended{GetRegionRect(*incut) | part.Rect};
    if (!readSidePart(region, columnsHeight, extended))
        return false;
    part.Instance = extended.Instance;
    return true;
}

// What the structure finder proposes

CSInterval getRows(const CRegions& regions)
{
    // The hull also covers what lies between the regions: rows 100 to 200 and 400 to 500 give 100
    // to 500. Without regions it stays empty.
    CSInterval rows;
    for (const CRegionPtr& region : regions)
        rows = GetHull(rows, GetRows(GetRegionRect(*region)));
    return rows;
}

bool doIncutsOverlapColumns(const CColumnsLayout& layout, int textHeight)
{
    // A text height of 20 tolerates overlaps below 2000 pixels. The LL keeps the product from
    // overflowing an int.
    return std::ranges::any_of(layout.Incuts, [&](const CRegionPtr& incut) {
        return std::ranges::any_of(layout.Columns,
            [&](const CRegionPtr& column) { return column->GetAreaInRegion(*incut) >= 5LL * textHeight * textHeight; });
    });
}

bool areColumnsSideBySide(const CRegions& columns)
{
    // Rows that stay apart after uniting mean a band of white across all columns, so that they are
    // stacked rather than side by side. Rows 100 to 300 and 250 to 500 unite and pass; 100 to 300
    // and 350 to 500 stay two and fail. Parts are taken one by one, since the rectangle of a whole
    // column would hide a break within it.
    CIntervals rows;
    for (const CRegionPtr& column : columns) {
        for (const CRegionPtr& part : GetRegionParts(*column))
            rows.Add(GetRows(GetRegionRect(*part)));
    }
    IntervalsSortAndUniteClose(rows, 0);
    return rows.Size() < 2;
}

// At most half of their height sticks out on either side.
bool doIncutsKeepToColumns(const CColumnsLayout& layout)
{
    // Columns from 300 to 700 allow incuts from 100 to 900. Incuts that end inside the columns
    // give a negative difference and pass.
    const CSInterval columns = getRows(layout.Columns), incuts = getRows(layout.Incuts);
    return incuts.IsEmpty() || (2 * (columns.start - incuts.start) <= columns.Length() &&
                                   2 * (incuts.end - columns.end) <= columns.Length());
}

struct COuterIncuts {
    CRegionPtr Above, Below; // null: there is none
};

// Takes out what stands above or below all else, and so belongs to the side parts. None: there are several on one side.
std::optional<COuterIncuts> takeOuterIncuts(CColumnsLayout& layout)
{
    const CSInterval columns = getRows(layout.Columns);
    COuterIncuts outer;
    for (const CRegionPtr& incut : layout.Incuts) {
        const CSRect rect = GetRegionRect(*incut);
        if (rect.bottom >= columns.start && rect.top <= columns.end)
            continue;
        CRegionPtr& place = rect.bottom < columns.start ? outer.Above : outer.Below;
        // A side part can be extended by one incut, so a second one on the same side ends the
        // attempt.
        if (place)
            return std::nullopt;
        place = incut;
    }
    // An outer incut must also be clear of the other incuts. If one above the columns ends at 100
    // and another incut starts at 80, they share rows, so the first is put back among the ordinary
    // incuts.
    for (const CRegionPtr& incut : layout.Incuts) {
        const CSRect rect = GetRegionRect(*incut);
        if (outer.Above && outer.Above != incut && rect.top < GetRegionRect(*outer.Above).bottom)
            outer.Above = nullptr;
        if (outer.Below && outer.Below != incut && rect.bottom > GetRegionRect(*outer.Below).top)
            outer.Below = nullptr;
    }
    // Those set to null again above match nothing here and stay in the layout.
    std::erase_if(layout.Incuts, [&](const CRegionPtr& incut) { return incut == outer.Above || incut == outer.Below; });
    return outer;
}

CMultyColumnStructureFinder createFinder(const CColumnedRegion& region, const CSRect& middle,
    const Vtl::CArray<CKernelRect>& kernelRects, const CSideParts& sides)
{
    const CRegionPtr area = GetIntersection(*region.Context.GetRegion(), middle);
    CColumnsAreaOptions options;
    // Boundaries for each number of columns go into one list: kernel rectangles for 2 and 3
    // columns add 1 and 2 positions.
    for (const auto& [columnsCount, rect] : kernelRects) {
        for (int i = 1; i < columnsCount; ++i)
            options.IntercolumnPositions.Add(GetColumnBoundary(rect, columnsCount, i));
    }
    for (const CTextColumnIncut& incut : region.PageIncuts)
        options.Incuts.Add(Image::CreateRegion(incut.Rect));

    // The middle third of the page, less if a title or notes may reach into it.
    const auto getTitleHeight = [](const CSidePart& part) {
        return part.Instance ? CalculateTallestLinesHeight(part.Instance->GetTextColumn(), 2) : 0;
    };
    const CSRect& rect = region.WorkingRect;
    // On a page from 0 to 900 the body is 300 to 600. A title whose tallest lines measure 60 moves
    // its start to 360. The rows of the area then limit it further.
    const int third = RoundRational({rect.Height(), 3});
    options.Body = GetIntersection(
        CSInterval(rect.top + third + getTitleHeight(sides.Upper), rect.bottom - third - getTitleHeight(sides.Lower)),
        GetRows(GetRegionRect(*area)));
    return {region.Context.PageObjects, area, options};
}

// Null: the layout is inconsistent, or doesn't read as columns. What it adds to the side parts stays there.
Vtl::CPtr<CMultyColumnDocumentModelInstance> readLayout(
    const CDocumentModelGenerator& generator, const CColumnedRegion& region, CColumnsLayout layout, CSideParts& sides)
{
    // Refined first, because the checks below must judge the incuts that will be used.
    layout.Incuts = RefineIncutRegions(region, layout.Columns, layout.Incuts);
    if (doIncutsOverlapColumns(layout, region.TextHeight))
        return nullptr;
    // Outer incuts go before doIncutsKeepToColumns, which would otherwise count them as sticking
    // out.
    const std::optional<COuterIncuts> outer = takeOuterIncuts(layout);
    if (!outer || !doIncutsKeepToColumns(layout) || !areColumnsSideBySide(layout.Columns))
        return nullptr;
    // Measured without the outer incuts, which now count towards the side parts. These must be
    // extended before the incut entries and the instance are made, since both take their
    // instances.
    const int height = GetHull(getRows(layout.Incuts), getRows(layout.Columns)).Length();
    if (!extendSidePart(region, height, outer->Above, sides.Upper) ||
        !extendSidePart(region, height, outer->Below, sides.Lower))
        return nullptr;

    const auto structure = CreateStructureColumns(region, layout.Columns, layout.Incuts);
    if (!structure || std::ranges::any_of(layout.Incuts, [&](const CRegionPtr& incut) {
            return IsRegionCrossingColumns(region, *incut, structure->Columns);
        }))
        return nullptr;
    const CAnalyzedIncuts incuts = CreateIncutEntries(
        region.Context, structure->Incuts, sides.Upper.Instance, sides.Lower.Instance, layout.Incuts);
    return BuildInstance(generator, region, {structure->Columns, incuts, sides.Upper.Instance, sides.Lower.Instance},
        CQuality::BestQuality);
}

}

Vtl::CPtr<CMultyColumnDocumentModelInstance> GenerateByStructureFinder(const CDocumentModelGenerator& generator,
    const CColumnedRegion& region, const Vtl::CArray<CRegions>& knownStructures)
{
    constexpr CQuality minQuality{512};
    const std::optional<CPageParts> parts = SplitIntoPageParts(region);
    // Also empty when the page doesn't split, so parts holds a value after the check below.
    const Vtl::CArray<CKernelRect> kernelRects = parts ? FindKernelRects(region) : Vtl::CArray<CKernelRect>();
    if (kernelRects.empty())
        return nullptr;
    const auto withMargin = [&](const CSRect& rect) {
        const int margin = CFoundBlock::GetTextMargin(region.GetContent().GetResolution());
        // An empty rectangle must stay empty: with a margin it would pass for a side part that is
        // there.
        return rect.IsEmpty() ? rect : Inflated(rect, margin, margin) & region.Context.GetRect();
    };
    const int height = parts->Middle.Height();
    CSideParts sides{{withMargin(parts->Top)}, {withMargin(parts->Bottom)}};
    if (!readSidePart(region, height, sides.Upper) || !readSidePart(region, height, sides.Lower))
        return nullptr;

    CMultyColumnStructureFinder finder = createFinder(region, withMargin(parts->Middle), kernelRects, sides);
    for (const auto& [columnsCount, rect] : std::views::reverse(kernelRects)) {
        const std::optional<CColumnsLayout> layout = finder.FindStructure(columnsCount, GetColumns(rect));
        // Reads the layout without a check, which holds because the condition below tests for a
        // missing layout first.
        const auto isFound = [&](const CRegions& known) { return AreSameColumns(region, known, layout->Columns); };
        if (!layout || std::ranges::any_of(knownStructures, isFound))
            continue;
        // A layout that fails, or reads below the minimum quality, just gives way to the next
        // number of columns.
        const auto instance = readLayout(generator, region, *layout, sides);
        if (instance && instance->GetQuality() >= minQuality)
            return instance;
    }
    return nullptr;
}

}

/*
 * Turns rows of characters into a page and its region, so that a test can draw the layout it
 * needs. The constructor builds the context from the rows first and then fills the region from
 * that context. The drawing helpers at the end stack and repeat rows.
 */
#pragma once

#include "MultiColumn/ColumnedRegion.h"
#include "Toolset/Test/DrawnPage.h"

namespace Test {

// A drawn page as a region that may hold columns. Words are as high and as far apart as a cell.
class CDrawnColumnedRegion {
public:
    explicit CDrawnColumnedRegion(const std::vector<std::string>& rows)
        : Context(makeContext(rows)),
          Region{.Context = Context,
              .Coverage = Context.GetRxycPage()->CreateCoverage(Velmora::CQuality(768)),
              .TextHeight = 10,
              .VerticalSpacing = 10,
              .HorizontalSpacing = 10,
              .WorkingRect = Context.GetRect()}
    {
    }

    // Must stay declared before Region: members are initialized in the order of declaration, and
    // Region takes its coverage and working rectangle from here.
    const Velmora::CDocumentModelContext Context;
    const Velmora::CColumnedRegion Region;

private:
    static Velmora::CDocumentModelContext makeContext(const std::vector<std::string>& rows)
    {
        Velmora::CDocumentModelContext context;
        context.PageObjects = Corvaine::IPageObjects::Create(DrawPage(rows));
        context.SetRegion(context.PageObjects->GetIntermediateRegion());
        context.SetRxycPage(new Velmora::CRxycPage(*context.GetRegion(), context.PageObjects));
        return context;
    }
};

using CDrawing = std::vector<std::string>;

// From top to bottom.
inline CDrawing JoinDrawings(const std::vector<CDrawing>& parts)
{
    CDrawing rows;
    for (const CDrawing& part : parts)
        rows.insert(rows.end(), part.begin(), part.end());
    return rows;
}
inline CDrawing RepeatRows(const CDrawing& rows, int count)
{
    return JoinDrawings(std::vector(count, rows));
}

}

/*
 * Decides between a table of contents and a table, picture, screenshot or chart that competes with
 * it; true favours the object named first. Containment is looked at before the qualities are
 * compared. The rule against tables goes deeper: it counts leaders and, if quality leaves the case
 * open, has the last column read for page numbers.
 */
#include "Conflicts/Rules/Rules.h"
#include "Conflicts/Rules/ScreenshotEvidence.h"
#include "Platform/Language/LanguageGroup.h"
#include "Toolset/Src/Punctuation/Characters.h"

namespace Velmora {

namespace {

// Dots or the like lead from titles to page numbers, which tables hardly have.
bool hasManyLeaders(const CTableOfContentsDocumentModelObject::CContents& contents)
{
    // Both shares are rounded down on their own: 10 other lines and 19 entries give 3 + 4, so it
    // takes eight leaders.
    return contents.CountLeaders() > contents.OtherLines.Size() / 3 + contents.Entries.Size() / 4;
}

// What can't be read passes.
bool isNumber(const CConflictContext& context, const CTableCell& cell)
{
    // An empty cell is no number even where nothing can be read, so a blank last column doesn't
    // pass for page numbers.
    if (cell.GetContentsRect().IsEmpty())
        return false;
    if (context.Recognizer == nullptr || !context.Recognizer->IsAvailable() ||
        Glossaro::IsHieroglyphicLanguageGroup(context.Page.GetLanguageInfo()->GetLanguageGroup()))
        return true;
    Vtl::CRect cellRect = cell.GetRect();
    context.Page.ConvertToSource(cellRect);
    // Clipped to the cell, so that the area to recognize can't take in text of its neighbours.
    // Both rectangles must be in source coordinates for this, hence the conversion before it.
    const Vtl::CRect rect = GetRectToRecognize(context.Page, *context.Recognizer, cell.GetContentsRect()) & cellRect;
    const auto text = context.Recognizer->RecognizeRect(rect, cell.HasInvertedText(), false, /*orientation*/ 0);
    // One word of the digits 0 to 9, judged by the first variant alone. Roman numerals or a number
    // with a dot fail.
    return text->Lines.Size() == 1 && text->Lines[0].Words.Size() == 1 &&
           std::ranges::all_of(text->Lines[0].Words[0].Variants[0].Text,
               [](char16_t character) { return u'0' <= character && character <= u'9'; });
}

// Of more than four fifths of the cells. Reading takes long, so it ends as soon as this can't be reached.
bool areMostlyNumbers(const CConflictContext& context, const CTableCells& cells)
{
    int othersCount = 0;
    for (const CTableCell* cell : cells) {
        // The count rises only for cells that are no numbers. Of 11 cells two may fail, as 10 <
        // 11, and the third ends the loop; of five or fewer none may.
        if (!isNumber(context, *cell) && 5 * ++othersCount >= cells.Size())
            return false;
    }
    return !cells.empty();
}

// A wide column of titles, one of page numbers behind it, and at most one more before them.
bool isTableOfContentsLike(const CConflictContext& context, const CTableDocumentModelObject& table)
{
    const auto& boundaries = table.GetTable().Structure->GetGrid().GetVertical();
    if (boundaries.Size() != 1 && boundaries.Size() != 2)
        return false;
    // The title column starts at the table's edge, or behind the first of two boundaries. In a
    // table 1000 wide with boundaries at 80 and 800 it takes 720, which is enough. The width is
    // checked first, as it spares the reading.
    const int left = boundaries.Size() == 1 ? table.GetRect().left : boundaries[0]->GetPosition();
    const CTableSplitPoint& last = *boundaries.back();
    return last.GetPosition() - left >= 7 * table.GetRect().Width() / 10 && areMostlyNumbers(context, last.CellsAfter);
}

}

bool ResolveTableVsTableOfContents(const CConflictContext& context, const CTableDocumentModelObject& table,
    const CTableOfContentsDocumentModelObject& tableOfContents)
{
    const CTableOfContentsDocumentModelObject::CContents& contents = tableOfContents.GetContents();
    const CSRect& tableRect = table.GetTable().GetRect();
    if (ContainsMuchSmaller(tableRect, contents.Rect))
        return true;
    if (ContainsMuchSmaller(contents.Rect, tableRect))
        return false;

    const bool hasLeaders = hasManyLeaders(contents);
    const bool hasThreeColumns = table.GetTable().Structure->GetColumnsCount() >= 3;
    // Leaders settle it at once only against fewer than three columns. A wider table still gets
    // the chance to win by quality below.
    if (hasLeaders && !hasThreeColumns)
        return false;
    if (IsBelowSevenEighths(table.GetQuality(), tableOfContents.GetQuality()))
        return true;
    // This may start the recognizer, so it comes after all the cheaper checks that can decide.
    if (hasLeaders || isTableOfContentsLike(context, table))
        return false;
    // On equal qualities a table of two columns loses. With three columns it needn't be the better
    // one, as long as it isn't clearly worse.
    return table.GetQuality() > tableOfContents.GetQuality() ||
           (hasThreeColumns && !IsBelowSevenEighths(tableOfContents.GetQuality(), table.GetQuality()));
}

bool ResolveTableOfContentsVsPicture(const CConflictContext&,
    const CTableOfContentsDocumentModelObject& tableOfContents, const CPictureDocumentModelObject& picture)
{
    const CSRect &contentsRect = tableOfContents.GetContents().Rect, &pictureRect = picture.GetRegion().Rect;
    if (ContainsMuchSmaller(pictureRect, contentsRect))
        return false;
    // Contents around the whole picture win whatever the qualities are; otherwise a tie goes to
    // the picture.
    return Contains(contentsRect, pictureRect) || tableOfContents.GetQuality() > picture.GetQuality();
}

bool ResolveTableOfContentsVsScreenshot(const CConflictContext& context,
    const CTableOfContentsDocumentModelObject& tableOfContents, const CScreenshotDocumentModelObject& screenshot)
{
    const CSRect& contentsRect = tableOfContents.GetContents().Rect;
    // A sure header together with a ground of its own decides for the screenshot before anything
    // else, even if the contents enclose it and have the higher quality.
    if ((HasSureHeader(screenshot) && HasOwnGround(context, screenshot)) ||
        ContainsMuchSmaller(screenshot.GetRect(), contentsRect))
        return false;
    return Contains(contentsRect, screenshot.GetRect()) || tableOfContents.GetQuality() > screenshot.GetQuality();
}

bool ResolveTableOfContentsVsChart(const CConflictContext&, const CTableOfContentsDocumentModelObject& tableOfContents,
    const CChartDocumentModelObject& chart)
{
    const CSRect& contentsRect = tableOfContents.GetContents().Rect;
    if (ContainsMuchSmaller(contentsRect, chart.GetRect()))
        return true;
    // Unlike with pictures, a chart inside the contents loses outright only if it is much smaller.
    // One of nearly the same size is left to the qualities, and a tie favours the chart.
    return !ContainsMuchSmaller(chart.GetRect(), contentsRect) && tableOfContents.GetQuality() > chart.GetQuality();
}

}

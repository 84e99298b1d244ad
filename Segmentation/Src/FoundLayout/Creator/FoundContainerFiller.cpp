/*
 * Turns objects of the document model into found blocks and gathers them in one container.
 * AddObject deals with captions and leaves the rest to addOwnBlocks, which chooses a method by the
 * object's type; a text column leads back to AddObjects and so to its members. Text that can be
 * divided ends in addSections, other text in AddTextRegion, pictures and charts in AddShape, and
 * tables go to the container directly. The clip region and the margin are shared by all these
 * ways, and blocks stand in the order in which the methods add them.
 */
#include "FoundLayout/Creator/FoundContainerFiller.h"

#include "FoundLayout/Creator/TableGeometry.h"
#include "Lines/LineMeasures.h"
#include "Pictures/HandwrittenMarkDocumentModelObject.h"
#include "Pictures/SealSignatureDocumentModelObject.h"
#include "Tables/IndependentCellsAgglomerate.h"
#include "Tables/TableDocumentModelObject.h"
#include "Tables/TwinTablesDocumentModelObject.h"
#include "Text/Regions/RegionFormer.h"
#include "TextColumns/TextColumnDocumentModelObject.h"

namespace Velmora {

CFoundPictureProperties CreatePictureProperties(const CPictureDocumentModelObject& picture)
{
    return {.IsBackground = picture.IsBackground(),
        .IsFramed = picture.HasFrame(),
        .DocumentImages = picture.GetXPictures()};
}

CFoundContainerFiller::CFoundContainerFiller(const CPageContent& content, const Image::IRegion& clipRegion)
    : content(content), clipRegion(clipRegion), margin(CFoundBlock::GetTextMargin(content.GetResolution()))
{
}

// An object without captions puts its blocks straight into this container. Otherwise each caption
// is divided by itself, so two captions never share a block, and the object's own blocks are
// gathered apart before they join the captions.
void CFoundContainerFiller::AddObject(const CDocumentModelObject& object)
{
    const auto* const captioned = dynamic_cast<const ICaptionedDocumentModelObject*>(&object);
    if (captioned == nullptr) {
        addOwnBlocks(object);
        return;
    }
    for (const CCaption* caption : captioned->GetCaptions())
        addParagraphs(CParagraphList(caption->GetParagraphs().begin(), caption->GetParagraphs().end()), FTK_Caption);
    // A second filler with the same content and clip region, so that its container holds the
    // object's own blocks and none of the captions. Hoist then brings them into this one.
    CFoundContainerFiller own(content, clipRegion);
    own.addOwnBlocks(object);
    container->Hoist(own.container);
}

// Paragraphs that follow each other are collected and divided together; any other object ends the
// run. Two paragraphs, a table and a paragraph thus make three steps: addParagraphs for two,
// AddObject for the table, addParagraphs for one.
void CFoundContainerFiller::AddObjects(const CDocumentModelObjects& objects)
{
    // The loop has no step of its own: each turn takes either a whole run or one other object, so
    // it always moves on.
    for (auto next = objects.begin(); next != objects.end();) {
        CParagraphList run;
        for (; next != objects.end() && (*next)->GetType() == DMOT_Paragraph; ++next)
            run.Add(Vtl::CheckedCast<CParagraphDocumentModelObject>(*next));
        // An empty run means that the inner loop stopped at once at an object of another type, not
        // at the end, so next may be dereferenced.
        if (run.empty())
            AddObject(**next++);
        else
            addParagraphs(run, FTK_Text);
    }
}

void CFoundContainerFiller::AddTextRegion(const Image::IRegion& region, const CFoundTextProperties& properties)
{
    // The margin is added before AddShape cuts to the clip region. The other way round it could
    // reach out of the region again.
    const CRegionPtr withMargin = region.Clone();
    withMargin->Inflate(margin, margin);
    AddShape<CFoundTextBlock>(*withMargin, properties);
}

void CFoundContainerFiller::AddTable(const CTableStructure& table, bool needsTableAnalysis)
{
    const CTableSplitPoints grid = table.GetGrid().GetSplitPoints();
    const CSRect grown = ExpandRectWithinRegion(table.GetRect(), clipRegion, margin);
    // Each side is chosen by itself: the table's own edge where an explicit border is, the grown
    // one where the border is missing or not explicit. With a table from 100 to 300, a margin of 5
    // with room for it and an explicit border on the left only, the block goes from 100 to 305.
    const auto findSide = [&](TSide side) {
        const CSplitPoint* const border = grid.Borders[side];
        return GetSideCoordinate(border != nullptr && border->IsExplicit() ? table.GetRect() : grown, side);
    };
    const CSRect blockRect(findSide(S_Left), findSide(S_Top), findSide(S_Right), findSide(S_Bottom));

    CFoundTableCells cells;
    for (const CTableCell& cell : table.GetCells()) {
        // The table's ranges include their last column and row, the block's end one past them. A
        // cell in columns 1 to 2 of row 0 becomes {1, 0, 3, 1}.
        const CCellRange range = table.GetCellRange(cell);
        cells.Add(
            {cell.GetContentsRect(), {range.FirstColumn, range.FirstRow, range.LastColumn + 1, range.LastRow + 1}});
    }
    container->AddBlock(new CFoundTableBlock(
        blockRect, {grid.Borders, grid.Horizontal, grid.Vertical}, std::move(cells), needsTableAnalysis));
}

// Every type that can make a block returns from its case. What leaves the switch is an internal
// error: lines, drop caps and numbering columns aren't to be added by themselves. A drop cap comes
// in with its paragraph, in DivideParagraphs.
void CFoundContainerFiller::addOwnBlocks(const CDocumentModelObject& object)
{
    switch (object.GetType()) {
    case DMOT_UnconstrainedText:
        return addUnconstrainedText(*Vtl::CheckedCast<CUnconstrainedText>(&object));
    case DMOT_Paragraph:
        return addParagraphs({Vtl::CheckedCast<CParagraphDocumentModelObject>(&object)}, FTK_Text);
    case DMOT_TableOfContents:
        return addTableOfContents(*Vtl::CheckedCast<CTableOfContentsDocumentModelObject>(&object));
    case DMOT_RunningTitle:
        return addRunningTitle(*Vtl::CheckedCast<CRunningTitleDocumentModelObject>(&object));
    case DMOT_TextColumn: {
        const auto& column = *Vtl::CheckedCast<CTextColumnDocumentModelObject>(&object);
        // Through AddObjects rather than one by one, so that neighbouring paragraphs of the column
        // share blocks. The marks follow in a call of their own and come after all the text.
        AddObjects(column.GetObjects());
        return AddObjects(column.GetMarks());
    }
    case DMOT_Table: {
        const CTableRecord& table = Vtl::CheckedCast<CTableDocumentModelObject>(&object)->GetTable();
        return AddTable(*table.Structure, table.NeedsTableAnalysis);
    }
    case DMOT_IndependentCellsAgglomerate:
        return AddTable(
            Vtl::CheckedCast<CIndependentCellsAgglomerate>(&object)->GetStructure(), /*needsTableAnalysis*/ false);
    case DMOT_TwinTables: {
        const auto& twins = *Vtl::CheckedCast<CTwinTablesDocumentModelObject>(&object);
        // Two separate table blocks, and both ask for table analysis whatever their structure.
        AddTable(twins.GetFirstTable(), /*needsTableAnalysis*/ true);
        return AddTable(twins.GetSecondTable(), /*needsTableAnalysis*/ true);
    }
    case DMOT_Requisites:
        return addRequisites(*Vtl::CheckedCast<CRequisitesDocumentModelObject>(&object));
    case DMOT_Picture:
        return addPicture(*Vtl::CheckedCast<CPictureDocumentModelObject>(&object));
    case DMOT_Screenshot:
        return addScreenshot(*Vtl::CheckedCast<CScreenshotDocumentModelObject>(&object));
    case DMOT_SealSignature: {
        const auto& seal = *Vtl::CheckedCast<CSealSignatureDocumentModelObject>(&object);
        // Without a region of its own the seal is taken as its whole rectangle. The region made
        // for this lives until the end of the statement, which is long enough for AddShape.
        return AddShape<CFoundPictureBlock>(*(seal.Region ? seal.Region : Image::CreateRegion(seal.GetRect())),
            CFoundPictureProperties{.IsBackground = true});
    }
    case DMOT_HandwrittenMark:
        return AddShape<CFoundHandwrittenMarkBlock>(
            Vtl::CheckedCast<CHandwrittenMarkDocumentModelObject>(&object)->GetRegion());
    case DMOT_Chart:
        return addChart(*Vtl::CheckedCast<CChartDocumentModelObject>(&object));
    case DMOT_Line:
    case DMOT_DropCap:
    case DMOT_NumberingColumn:
        break;
    }
    Vtl::CheckInternal(false);
}

void CFoundContainerFiller::addUnconstrainedText(const CUnconstrainedText& text)
{
    // This text isn't divided into sections: its own region, with the margin, is the shape.
    AddTextRegion(*text.GetRegion(), {.Orientation = CreateTextOrientation(text.IsVertical()),
                                         .IsInverted = text.IsInverted(),
                                         .IsAdditional = text.IsAdditional(),
                                         .IsVertical = text.IsVertical()});
}

// Of vertical paragraphs only the orientation tells, not the block's flag.
void CFoundContainerFiller::addParagraphs(const CParagraphList& paragraphs, TFoundTextKind kind)
{
    // Only the kind is settled here; addSections sets inversion and orientation for each section.
    addSections(DivideParagraphs(paragraphs, content), {.Kind = kind});
}

void CFoundContainerFiller::addTableOfContents(const CTableOfContentsDocumentModelObject& table)
{
    addSections(DivideTableOfContents(table, content), {.Kind = FTK_TableOfContents});
}

void CFoundContainerFiller::addRunningTitle(const CRunningTitleDocumentModelObject& title)
{
    const CLineObjects& lines = title.GetLines();
    // The bounding rectangle and the median height below need at least one line.
    Vtl::CheckInternal(!lines.empty());
    // A running title is never divided. All its lines go into one section made by hand, so that
    // addSections can shape and clip it like other text.
    CTextSection section{.IsInverted = title.IsInverted(), .IsVertical = title.IsVertical()};
    for (const auto& line : lines)
        section.Rects.Add(line->GetRect());
    addSections({GetBoundingRect(lines), GetMedianLineHeight(lines), {section}},
        {.Kind = FTK_RunningTitle, .Quality = title.GetLinesQuality(), .IsVertical = title.IsVertical()});
}

// Each cell carries the rectangle of its whole column.
void CFoundContainerFiller::addRequisites(const CRequisitesDocumentModelObject& requisites)
{
    const CSRect left = requisites.GetLeftColumnRect(), right = requisites.GetRightColumnRect();
    // Two columns, parted at the middle. Two rows give the cells {0, 0, 1, 1}, {1, 0, 2, 1}, {0,
    // 1, 1, 2} and {1, 1, 2, 2}.
    const CFoundTableGrid grid{requisites.GetFrame(), requisites.GetRowSplitPoints(), {requisites.GetMiddle()}};
    CFoundTableCells cells;
    for (int row = 0; row < grid.GetRowsCount(); ++row) {
        cells.Add({left, {0, row, 1, row + 1}});
        cells.Add({right, {1, row, 2, row + 1}});
    }
    // Unlike AddTable, this doesn't look at borders: the margin is sought on all four sides.
    const CSRect blockRect = ExpandRectWithinRegion(left | right, clipRegion, margin);
    container->AddBlock(new CFoundTableBlock(blockRect, grid, std::move(cells)));
}

void CFoundContainerFiller::addPicture(const CPictureDocumentModelObject& picture)
{
    // The picture's block comes before those of the texts inside it; screenshots and charts keep
    // the same order.
    AddShape<CFoundPictureBlock>(*picture.GetRegion().Region, CreatePictureProperties(picture));
    addTexts(picture.GetInnerObjects());
}

void CFoundContainerFiller::addScreenshot(const CScreenshotDocumentModelObject& screenshot)
{
    CFoundPictureProperties properties{.IsScreenshot = true, .IsFramed = true};
    // Both the linked object and the screenshot's own image are optional. If both exist, the
    // images of the linked object come first.
    if (screenshot.GetLinkedObject() != nullptr)
        screenshot.GetLinkedObject()->AddXPicturesTo(properties.DocumentImages);
    if (screenshot.GetXPicture() != nullptr)
        properties.DocumentImages.Add(screenshot.GetXPicture()->Image);
    AddShape<CFoundPictureBlock>(*Image::CreateRegion(screenshot.GetCalculatedRect()), properties);
    addTexts(screenshot.GetInnerObjects());
    addTexts(screenshot.GetAdditionalTextBlocks());
}

void CFoundContainerFiller::addChart(const CChartDocumentModelObject& object)
{
    const Vtl::CPtr<const CChart> chart = &object.GetChart();
    AddShape<CFoundChartBlock>(
        *Image::CreateRegion(chart->GetRect()), CFoundChartProperties{chart->GetXPictures(), chart});
    addTexts(object.GetTexts());
}

// What lies in a picture or a chart.
void CFoundContainerFiller::addTexts(const auto& objects)
{
    // Everything in these lists must be a CUnconstrainedText, or the checked cast fails. &*object
    // gives a plain pointer whether the list holds plain or smart ones.
    for (const auto& object : objects)
        addUnconstrainedText(*Vtl::CheckedCast<CUnconstrainedText>(&*object));
}

// Each section is a rectangle with the margin, unless the clip region is in the way: then it follows its lines.
void CFoundContainerFiller::addSections(const CDividedText& text, CFoundTextProperties properties)
{
    // Sections are formed inside this area only, so neither the margin nor a shape built from
    // lines can leave the clip region. Text wholly outside of it makes no block.
    const CRegionPtr area = GetIntersection(clipRegion, Inflated(text.Rect, margin, margin));
    if (area->IsEmpty())
        return;
    const CRegionFormer former(*area, content.GetResolution());
    for (const CTextSection& section : text.Sections) {
        Vtl::CArray<CRegionPtr> regions;
        for (const CSRect& rect : section.Rects)
            regions.Add(Image::CreateRegion(rect));
        const CRegionPtr shape = former.FormRegion(regions, {}, {.Spacing = text.LineHeight, .Margin = margin});
        // The properties are a copy, in which these two are written anew for each section. Kind,
        // quality and the vertical flag stay as the caller set them.
        properties.IsInverted = section.IsInverted;
        properties.Orientation = CreateTextOrientation(section.IsVertical);
        AddBlocksOfParts<CFoundTextBlock>(*container, *shape, properties);
    }
}

}

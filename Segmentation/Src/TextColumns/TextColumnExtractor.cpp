/*
 * Builds one text column from a region in a fixed series of steps. ExtractFromLines takes the
 * incuts from the region and drives a CColumnExtraction, whose steps share the area still to be
 * searched, the list of objects found and the caller's lines, which they change in place.
 * Paragraphs are built from the lines after the first searches; pictures and handwritten marks
 * follow, because they look at what was found before. Only then are conflicts resolved and the
 * column filled and rated, and a poor one is dropped.
 */
#include "TextColumns/TextColumnExtractor.h"

#include "Charts/ChartsExtractor.h"
#include "Conflicts/DocumentObjectsConflictsResolver.h"
#include "Lines/LineMeasures.h"
#include "Lines/MonospaceDetector.h"
#include "Pictures/Handwriting/HandwrittenMarksExtractor.h"
#include "Pictures/PicturesExtractor.h"
#include "Pictures/Screenshots/ScreenshotsExtractor.h"
#include "Platform/Language/LanguageGroup.h"
#include "Tables/IndependentCellsAgglomeratesExtractor.h"
#include "Tables/TablesExtractor.h"
#include "Text/MixedInversionLinesExtractor.h"
#include "Text/Paragraphs/ParagraphDropCapsCorrector.h"
#include "TextColumns/Quality/TextColumnQualityCalculator.h"
#include "TextColumns/TablesOfContents/TablesOfContentsExtractor.h"
#include "TextColumns/TextColumnRegions.h"

namespace Velmora {

namespace {

// Pictures below this are dropped, while one of exactly 512 stays. The search for screenshots is
// given the same limit.
constexpr CQuality minPictureQuality(512);
// A column of exactly 256 is still returned; 255 gives null.
constexpr CQuality minColumnQuality(256);

// Removes the fragments that lie wholly in a single object. One that sticks out, or is covered
// only by two objects together, stays.
template<class TObjects>
void removeFragmentsInside(const TObjects& objects, CLineDocumentModelObject::CFragments& fragments)
{
    CRectangularAreasMapBody map;
    for (const auto& object : objects)
        map.AddObject(&*object);
    // The map finds candidates by overlap alone, so each must still be tested for containing the
    // whole fragment.
    std::erase_if(fragments, [&](const auto& fragment) {
        const CSRect& rect = fragment->GetRect();
        return std::ranges::any_of(
            map.FindOverlapping(rect), [&](int i) { return Contains(map.GetObjects()[i]->GetRect(), rect); });
    });
}

// One run of the extractor: each step finds one kind of objects. Most of them may overlap until the conflicts are
// resolved.
class CColumnExtraction {
public:
    // All is lent. The area is the region without its incuts.
    CColumnExtraction(const CDocumentModelContext& context, const CTextColumnExtractorOptions& options,
        const Vtl::CPtr<const Image::IRegion>& region, const Vtl::CPtr<const Image::IRegion>& area,
        CExtractedLines& lines);

    void AddGivenTables(const CTableRecords& records);
    void FindTablesOfContents();
    void FindCharts();
    void FindScreenshots();
    void FindTables();
    void BuildParagraphs();
    void FindPictures();
    void FindHandwrittenMarks();
    // Has to follow all searches and BuildParagraphs: what is added later would compete with
    // nothing.
    void ResolveConflicts();
    void FetchTextsOfCharts() const; // costs so much that only those which stay get them
    Vtl::CPtr<CTextColumnDocumentModelObject> BuildColumn(const CTextColumnIncuts& incuts) const;

private:
    template<class TObjects>
    void addObjects(const TObjects& found);
    template<class TObjects>
    void cutRows(const TObjects& found, int maxPercent);
    int getTextHeightOfParagraphs() const;

    const CDocumentModelContext& context;
    const CTextColumnExtractorOptions& options;
    const CPagePtr& page;
    const int resolution, languageGroup;
    // With the incuts still in it; only the correction of drop caps looks at it.
    const Vtl::CPtr<const Image::IRegion>& region;
    Vtl::CPtr<const Image::IRegion> area; // where there is still something to be found
    // Tells FindTables that rows were taken out and the area may have fallen into parts.
    bool isAreaCut = false;
    // The caller's own: sorting and removals here are seen by it afterwards.
    CExtractedLines& lines;

    Vtl::CArray<Vtl::CPtr<const CWhiteSeparator>> corridors; // of tables of contents, or what looked like one
    // Empty until BuildParagraphs, so what reads them must run after it.
    CParagraphs paragraphs;
    // All that was found except paragraphs.
    CDocumentObjectsConflictsResolver::CObjects objects;
};

// Members are initialized in the order of their declaration. The page must therefore stay declared
// before the resolution and the language group, which are read through it.
CColumnExtraction::CColumnExtraction(const CDocumentModelContext& context, const CTextColumnExtractorOptions& options,
    const Vtl::CPtr<const Image::IRegion>& region, const Vtl::CPtr<const Image::IRegion>& area, CExtractedLines& lines)
    : context(context),
      options(options),
      page(context.PageObjects),
      resolution(page->GetContent()->GetResolution()),
      languageGroup(page->GetLanguageInfo()->GetLanguageGroup()),
      region(region),
      area(area),
      lines(lines)
{
}

template<class TObjects>
void CColumnExtraction::addObjects(const TObjects& found)
{
    objects.insert(objects.end(), found.begin(), found.end());
}

// From now on nothing is sought in the rows of those objects whose quality is higher, in percent.
template<class TObjects>
void CColumnExtraction::cutRows(const TObjects& found, int maxPercent)
{
    // Without incuts the area is the very region of the caller, so the rows are taken from a copy.
    const CRegionPtr rest = area->Clone();
    const CSRect areaRect = GetRegionRect(*area);
    for (const auto& object : found) {
        // The share is rounded before it is compared, and must be above the limit. With 90, an
        // object at 90 percent of the best quality leaves the area as it is and one at 91 cuts it;
        // with 0, 1 percent is enough.
        if (Vtl::RoundDiv(100LL * object->GetQuality().Value(), CQuality::BestQuality.Value()) > maxPercent) {
            // The cut runs over the full width of the area, so nothing is sought beside the object
            // either.
            rest->SubtractRect({areaRect.left, object->GetRect().top, areaRect.right, object->GetRect().bottom});
            isAreaCut = true;
        }
    }
    area = rest;
}

// Measures the paragraphs as they are at the time of the call, so it is called anew for the
// pictures and for the conflicts.
int CColumnExtraction::getTextHeightOfParagraphs() const
{
    CLineObjects linesOfParagraphs;
    for (const auto& paragraph : paragraphs) {
        // -1 means that the paragraph has no line height; its lines would tell nothing about the
        // typical one.
        if (paragraph->GetLineHeight() != -1)
            linesOfParagraphs.AppendArray(paragraph->GetLines());
    }
    return GetTypicalLineHeight(linesOfParagraphs, resolution);
}

void CColumnExtraction::AddGivenTables(const CTableRecords& records)
{
    CTables tables;
    for (const CTableRecord& record : records) {
        // Tested against the area, not the region: a table that reaches into an incut is passed
        // over.
        if (area->ContainsRect(record.GetRect()))
            tables.Add(new CTableDocumentModelObject(record, page));
    }
    addObjects(tables);
    // Later searches of the area skip these rows. The lines aren't cut, so paragraphs may still
    // arise there and are left to ResolveConflicts.
    cutRows(tables, 0);
}

void CColumnExtraction::FindTablesOfContents()
{
    const CTablesOfContentsExtractor extractor(*area, page, context.GetRxycPage(), lines, context.Has(AF_RotatedImage));
    CExtractedTablesOfContents found = extractor.Extract();
    addObjects(found.Tables);
    // Kept for FindTables, which has to run after this step to profit from them.
    corridors = std::move(found.Corridors);
}

void CColumnExtraction::FindCharts()
{
    addObjects(CChartsExtractor(area, page).Extract());
}

void CColumnExtraction::FindScreenshots()
{
    // There are no paragraphs yet, so the height comes from all lines.
    const int textHeight = GetTypicalLineHeight(lines.Lines, resolution);
    const CScreenshotObjects screenshots =
        CScreenshotsExtractor(page, *area, textHeight, options.FetchHiddenText).Extract(minPictureQuality);
    addObjects(screenshots);
    // Only in these language groups does a very good screenshot close its rows to the searches
    // that follow. In others, tables and pictures are sought there too, and the conflicts decide.
    if (Glossaro::IsSpecialLanguageGroup(languageGroup))
        cutRows(screenshots, 90);
}

void CColumnExtraction::FindTables()
{
    // An area that wasn't cut is searched as a whole. After a cut each connected part gets an
    // extractor of its own, so no table is put together across the rows of an object that was
    // taken out.
    Vtl::CArray<Vtl::CPtr<const Image::IRegion>> parts{area};
    if (isAreaCut) {
        const Vtl::CArray<CRegionPtr> connectedParts = GetRegionParts(*area);
        parts.assign(connectedParts.begin(), connectedParts.end());
    }
    for (const auto& part : parts) {
        CTablesExtractor extractor(part, page, context.Recognizer,
            {.IsSeparatorsOnly = !options.ExtractWhiteTables,
                .IsInTextColumn = true,
                .IsAggressive = options.IsAggressive});
        extractor.AddWhiteSeparators(corridors);
        addObjects(extractor.Extract());
    }
    // Sought once in the whole area, whether it was cut or not.
    addObjects(ExtractIndependentCellsAgglomerates(*area, page, context.Recognizer));
}

void CColumnExtraction::BuildParagraphs()
{
    CBuiltParagraphs built =
        CParagraphsBuilder(*page, {.SkipSmallClusters = options.SkipSmallClusters}).BuildParagraphs(lines);
    // The corrector sees the whole region but may not make incuts: those of the column are settled
    // by now. The empty list only serves the call and is dropped.
    CParagraphDropCapsCorrector corrector(*region, *page, context.Recognizer, context.Has(AF_VerticallyMirroredImage));
    corrector.SetIncutsDisabled(true);
    CTextColumnIncuts noIncuts;
    corrector.Correct(built, lines, noIncuts);
    // Taken only after the correction, which works on the paragraphs and the lines together.
    paragraphs = std::move(built.Paragraphs);
    SortLinesByBottom(lines.Lines);
    Vtl::QuickSort(lines.DropCaps, ByTopThenLeft);
    // FindPictures takes the leftover fragments for loose words, so those that a paragraph covers
    // must be gone by then.
    removeFragmentsInside(paragraphs, lines.LeftoverFragments);
}

// Needs the paragraphs, and the tables and charts, which are handed over so that the search knows
// their places. Screenshots and tables of contents aren't handed over.
void CColumnExtraction::FindPictures()
{
    CPicturesSearchArea search{.Region = area, .Paragraphs = paragraphs, .TextHeight = getTextHeightOfParagraphs()};
    for (const auto& object : objects) {
        if (object->GetType() == DMOT_Table || object->GetType() == DMOT_Chart)
            search.TableRects.Add(object->GetRect());
    }
    for (const auto& fragment : lines.LeftoverFragments)
        search.Words.Add(fragment);
    CPictureObjects pictures =
        CPicturesExtractor(std::move(search), page, {.ShouldFetchText = options.FetchHiddenText, .UseSeparators = true})
            .ExtractAll();
    // ExtractAll is given no limit of quality, unlike the search for screenshots, so weak pictures
    // are sorted out here.
    std::erase_if(pictures, [](const auto& picture) { return picture->GetQuality() < minPictureQuality; });
    addObjects(pictures);
}

void CColumnExtraction::FindHandwrittenMarks()
{
    if (Glossaro::IsHardToReadLanguageGroup(languageGroup))
        return;
    Vtl::CArray<CSRect> printedRects;
    for (const auto& line : lines.Lines) {
        // Only lines that are read well and are wider than high count as print. One 30 high and 20
        // wide doesn't, nor does one of quality 768, so a mark that was read as a poor line can
        // still be found.
        if (line->GetQuality() > 768 && line->GetHeight() < line->GetRect().Width())
            printedRects.Add(line->GetRect());
    }
    for (const auto& object : objects) {
        // Pictures don't count as print; every other object found so far does.
        if (object->GetType() != DMOT_Picture)
            printedRects.Add(object->GetRect());
    }
    addObjects(ExtractHandwrittenMarks(*area, page, *CreateRegionFromSRects(printedRects)));
}

void CColumnExtraction::ResolveConflicts()
{
    // The height is measured before Resolve gets the paragraphs.
    CDocumentObjectsConflictsResolver resolver(*page, context.Recognizer, getTextHeightOfParagraphs());
    resolver.ShouldRemoveSpuriousObjects = true;
    // The fragments that Resolve gives back must be added before the removal, or those inside an
    // object that stayed would be left over. Sorting comes last, as the added ones break the
    // order.
    lines.LeftoverFragments.AppendArray(resolver.Resolve(paragraphs, objects));
    removeFragmentsInside(objects, lines.LeftoverFragments);
    Vtl::QuickSort(lines.LeftoverFragments, ByTopThenLeft);
}

// Writes into the chart objects themselves, to which the column was given pointers, so it can run
// after the column is filled.
void CColumnExtraction::FetchTextsOfCharts() const
{
    for (const auto& object : objects) {
        if (auto* const chart = dynamic_cast<CChartDocumentModelObject*>(&*object))
            FetchChartTexts(*chart, context.Recognizer);
    }
}

// All adding and removing must come before Fill, since the column can't be read until then. The
// quality is set after it: the calculator reads the filled column, and Fill would reset the value
// to the best.
Vtl::CPtr<CTextColumnDocumentModelObject> CColumnExtraction::BuildColumn(const CTextColumnIncuts& incuts) const
{
    const auto column = CTextColumnDocumentModelObject::Create(page);
    for (const CTextColumnIncut& incut : incuts)
        column->AddIncut(incut);
    for (const auto& paragraph : paragraphs)
        column->AddObject(paragraph);
    for (const auto& object : objects)
        column->AddObject(object);
    column->RemoveDoubtfulParagraphs(context.Has(AF_RotatedImage));
    column->SetMonospaceQuality(CMonospaceDetector(*page, lines.Lines).Calculate());
    column->Fill();
    column->SetQuality(
        CTextColumnQualityCalculator(page, context.Has(AF_RotatedImage)).CalculateColumnQuality(*column));
    return column;
}

}

// Most searches are on unless a flag prohibits them, but handwritten marks and aggressive tables
// must be asked for. SkipSmallClusters isn't named and so stays false.
CTextColumnExtractorOptions CTextColumnExtractorOptions::FromContext(const CDocumentModelContext& context)
{
    return {.ExtractTablesOfContents = !context.Has(AF_ProhibitTablesOfContents),
        .ExtractTables = !context.Has(AF_ProhibitTables),
        .ExtractWhiteTables = context.IsFullTableDetectionAllowed(),
        .ExtractPictures = !context.Has(AF_ProhibitPictures),
        .ExtractCharts = !context.Has(AF_ProhibitCharts),
        .FetchChartText = !context.Has(AF_ProhibitChartText),
        .FetchHiddenText = !context.Has(AF_ProhibitHiddenText),
        .ExtractHandwrittenMarks = context.Has(AF_ShouldFilterHandwrittenMarks),
        .IsAggressive = context.Has(AF_AggressiveTableExtraction)};
}

CTextColumnExtractor::CTextColumnExtractor(const CDocumentModelContext& context,
    const Vtl::CPtr<const Image::IRegion>& region, const CTextColumnExtractorOptions& options)
    : context(context), region(region), options(options)
{
}

// Reads the region it is given as it is. The caller has to take the incuts out first, or their
// text would get into the lines of the column.
CExtractedLines CTextColumnExtractor::ExtractLines(const CDocumentModelContext& context, const Image::IRegion& region)
{
    return CMixedInversionLinesExtractor(
        region, *context.PageObjects, context.GetRxycPage(), {.IsRotatedImage = context.Has(AF_RotatedImage)})
        .Extract();
}

Vtl::CPtr<CTextColumnDocumentModelObject> CTextColumnExtractor::Extract(CTextColumnIncuts& incuts) const
{
    CExtractedLines lines = ExtractLines(context, *GetRegionWithoutIncuts(region, incuts));
    return ExtractFromLines(lines, incuts);
}

Vtl::CPtr<CTextColumnDocumentModelObject> CTextColumnExtractor::Extract() const
{
    CTextColumnIncuts noIncuts;
    return Extract(noIncuts);
}

Vtl::CPtr<CTextColumnDocumentModelObject> CTextColumnExtractor::ExtractFromLines(
    CExtractedLines& lines, CTextColumnIncuts& incuts) const
{
    // Done before the first return, so that the incuts come back by top even if there is no
    // column.
    Vtl::QuickSort(incuts, ByTop);
    const auto area = GetRegionWithoutIncuts(region, incuts);
    if (area->IsEmpty())
        return nullptr;

    CColumnExtraction extraction(context, options, region, area, lines);
    // Given tables are added whatever the options say, and first, so that their rows are closed to
    // all later searches of the area.
    extraction.AddGivenTables(givenTables);
    if (options.ExtractTablesOfContents)
        extraction.FindTablesOfContents();
    if (options.ExtractCharts)
        extraction.FindCharts();
    if (options.ExtractPictures)
        extraction.FindScreenshots();
    if (options.ExtractTables)
        extraction.FindTables();
    extraction.BuildParagraphs();
    if (options.ExtractPictures)
        extraction.FindPictures();
    if (options.ExtractHandwrittenMarks)
        extraction.FindHandwrittenMarks();
    extraction.ResolveConflicts();

    const auto column = extraction.BuildColumn(incuts);
    // Leaves before the costly texts of charts are fetched. The incuts then stay complete, as none
    // has been removed yet.
    if (column->GetQuality() < minColumnQuality)
        return nullptr;
    if (options.FetchChartText)
        extraction.FetchTextsOfCharts();
    // Must come before the region is computed: an incut that doesn't belong to the column shall
    // take nothing from it.
    RemoveForeignIncuts(*column, incuts);
    column->SetRegion(GetColumnRegion(region, incuts, *context.PageObjects->GetContent()));
    return column;
}

}

/*
 * Reads a page that has a frame with ruled tables, one step at a time: it finds the frame, starts
 * nested contests for the inside and the margins, analyses the tables, runs the contests one by
 * one and at last creates a single instance. The step and what was found are kept between calls,
 * and later steps rely on earlier ones having succeeded. A step that fails exhausts the generator,
 * so a page is read completely or not at all.
 */
#include "BusinessPages/Vendrix/VendrixPageModelGenerator.h"

#include "BusinessPages/Vendrix/VendrixPageDocumentModelInstance.h"
#include "Models/NestedLayouts.h"
#include "Platform/Language/LanguageGroup.h"
#include "Tables/Hypotheses/TableHypothesesFinder.h"
#include "Tables/LinesForTableAnalysis.h"
#include "Tables/TableAnalyzer.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

namespace {

// Of what lies wholly on the analysed part of the page.
CSRect findContentRect(const CDocumentModelContext& context)
{
    CSRect content;
    for (const CRasterComponent* component :
        CollectObjectsInRect(*context.PageObjects->GetContent()->RasterComponents, context.GetRect())) {
        // Components that only reach into the area are collected too, and would stretch the
        // content beyond it.
        if (Contains(context.GetRect(), component->GetRect()))
            content |= component->GetRect();
    }
    return content;
}

// The inside of the frame without its tables. What reaches into a table but lies mostly beside it stays.
CRegionPtr createInnerRegion(const CVendrixFrame& frame, const CRasterComponents& components)
{
    const CSRect inside = frame.Box.GetInnerRect();
    const CRegionPtr region = Image::CreateRegion(inside);
    for (const CSeparatorsConglomerate& table : frame.Tables)
        region->SubtractRect(table.GetRect());
    // A second loop, because all tables must be cut out first: otherwise a component given back
    // beside one table could be cut again by the next.
    for (const CSeparatorsConglomerate& table : frame.Tables) {
        for (const CRasterComponent* component : CollectObjectsInRect(components, table.GetRect())) {
            const CSRect& rect = component->GetRect();
            // A component of 2000 pixels stays with 900 of them in the table, as 2000 > 1800, but
            // not with 1000. One wholly in the table stays out, as its area is never more than
            // twice itself.
            if (Contains(inside, rect) && GetArea(rect) > 2 * GetArea(rect & table.GetRect()))
                region->UniteWithRect(rect);
        }
    }
    return region;
}

// Null: it can't be read as one.
Vtl::CPtr<CTableDocumentModelObject> analyzeTable(const CSRect& rect, const CDocumentModelContext& context)
{
    const CRegionPtr region = Image::CreateRegion(rect);
    const Vtl::CPtr<CTableStructure> structure =
        CTableAnalyzer({.Rect = rect,
                           .Page = context.PageObjects,
                           .Recognizer = context.Recognizer,
                           .Lines = BuildLinesForTableAnalysis(*region, context.PageObjects),
                           .TableColumns = CTableHypothesesFinder::FindTableColumns(
                               *region, context.PageObjects, /*isInTextColumn*/ false),
                           .IsAggressive = context.Has(AF_AggressiveTableExtraction),
                           .IsSingleTableMode = true})
            .Analyze({TM_ExplicitSeparators, TM_SingleLine, TM_VendrixHeader, TM_VendrixTopAndLeftHeader});
    if (!structure)
        return nullptr;
    return new CTableDocumentModelObject({structure, structure->GetQuality()}, context.PageObjects);
}

}

void CVendrixPageModelGenerator::Prepare()
{
    // For the language groups turned down here the content stays empty, just as on a page without
    // ink, and the generator ends before its first step.
    const int languageGroup = context.PageObjects->GetLanguageInfo()->GetLanguageGroup();
    if (!Glossaro::IsHieroglyphicLanguageGroup(languageGroup) && !Glossaro::IsRtlScript(languageGroup) &&
        !Glossaro::IsRichDiacriticsLanguageGroup(languageGroup))
        found.Content = findContentRect(context);
    found.Resolution = context.PageObjects->GetContent()->GetResolution();
    if (found.Content.IsEmpty())
        SetExhausted();
}

Vtl::CPtr<CDocumentModelInstance> CVendrixPageModelGenerator::GenerateNextInstance()
{
    // One step is done per call, and null is returned after each until the instance is made. There
    // is only one instance, so the generator is exhausted along with it.
    if (step == TStep::CreateInstance) {
        SetExhausted();
        return new CVendrixPageDocumentModelInstance(*this, RateVendrixPage(found), instances, *found.Tables);
    }
    if (!runStep())
        SetExhausted();
    return nullptr;
}

bool CVendrixPageModelGenerator::runStep()
{
    // The next step is set before the work of the present one. RunContests stays until
    // runNextContest has the last part; CreateInstance is dealt with by the caller and doesn't
    // come here.
    switch (step) {
    case TStep::FindFrame:
        found.Frame = FindVendrixFrame(context, found.Content);
        step = TStep::StartContests;
        return found.Frame.has_value();
    case TStep::StartContests:
        step = TStep::AnalyzeTables;
        return startContests();
    // The tables come before the contests are run, so one that can't be read ends the work early.
    case TStep::AnalyzeTables:
        step = TStep::RunContests;
        return analyzeTables();
    default:
        return runNextContest();
    }
}

// One for the inside of the frame, and one for each margin that the page has around it.
bool CVendrixPageModelGenerator::startContests()
{
    constexpr CDocumentModelKinds marginModels{
        DMK_CompoundPageModel, DMK_SingleColumnModel, DMK_EmptyPageModel, DMK_EmergencyModel},
        innerModels = marginModels |
                      CDocumentModelKinds{DMK_ExhaustiveSingleColumnModel, DMK_MultyColumnModel, DMK_OnePictureModel};
    constexpr CAnalysisFlags innerFlags{AF_ProhibitTablesOfContents, AF_ProhibitWhiteTables, AF_ProhibitCharts},
        marginFlags = innerFlags |
                      CAnalysisFlags{AF_ProhibitIncuts, AF_ProhibitTables, AF_ProhibitPictures, AF_GreedyModelAnalysis};

    // There is a frame, since a failed FindFrame would have exhausted the generator.
    const CVendrixFrame& frame = *found.Frame;
    const CRegionPtr innerRegion = createInnerRegion(frame, *context.PageObjects->GetContent()->NonTextComponents);
    if (innerRegion->IsEmpty())
        return false;
    addContest(innerRegion, context.EnabledModels & innerModels, innerFlags);

    const CSRect &area = context.GetRect(), &outside = frame.Box.Rect, inside = frame.Box.GetInnerRect();
    // Left and right come first, which isAtSide below relies on. They are as high as the frame,
    // while the margins below and above run across the whole area and take in its corners. All
    // begin at the inner edges, so the sides of the frame fall into them.
    const CSRect margins[] = {{area.left, outside.top, inside.left, outside.bottom},
        {inside.right, outside.top, area.right, outside.bottom}, {area.left, inside.bottom, area.right, area.bottom},
        {area.left, area.top, area.right, inside.top}};
    for (const CSRect& margin : margins) {
        const CRegionPtr region = Image::CreateRegion(margin);
        // Tables may stick out a little over the inner edge, and would otherwise be read in the
        // margin again.
        for (const CSeparatorsConglomerate& table : frame.Tables)
            region->SubtractRect(table.GetRect());
        // Text at the sides may stand upright.
        const bool isAtSide = &margin < margins + 2;
        if (!region->IsEmpty())
            addContest(region,
                (context.EnabledModels & marginModels) | (isAtSide ? DMK_CjkModel : CDocumentModelKinds()),
                marginFlags);
    }
    return true;
}

void CVendrixPageModelGenerator::addContest(const CRegionPtr& region, CDocumentModelKinds models, CAnalysisFlags flags)
{
    CDocumentModelContext nested = context;
    nested.SetRegion(region);
    nested.EnabledModels = models;
    // Added to the flags of the page, which stay in force.
    nested.AnalysisFlags |= flags;
    contests.Add(StartNestedContest(nested));
}

bool CVendrixPageModelGenerator::analyzeTables()
{
    CTables tables;
    for (const CSeparatorsConglomerate& table : found.Frame->Tables) {
        const auto object = analyzeTable(table.GetRect(), context);
        // One unreadable table fails the page. The tables found so far are dropped, and
        // found.Tables is set only when it is complete.
        if (!object)
            return false;
        tables.Add(object);
    }
    found.Tables = std::move(tables);
    return true;
}

bool CVendrixPageModelGenerator::runNextContest()
{
    // The parts read so far also tell which contest is next, so instances and contests stay in the
    // same order. The contest for the inside was added first, so there is at least one.
    const auto instance = contests[instances.Size()]->GetNextInstanceAtLeast(CQuality::WorstQuality);
    if (!instance)
        return false;
    instances.Add(instance);
    if (instances.Size() == contests.Size()) {
        Vtl::CArray<CQualityPerPiece> pieces;
        // The parts count by their areas: a poor reading of a narrow margin weighs little against
        // a good one of the inside.
        for (const auto& part : instances)
            pieces.Add({part->GetQuality(), static_cast<int>(part->GetRegion()->GetArea())});
        found.PartsQuality = CQuality::CombineQualities(pieces);
        step = TStep::CreateInstance;
    }
    return true;
}

bool CVendrixPageModelGenerator::IsExclusive() const
{
    // The rating needs the tables and the quality of the parts, which are complete only at the
    // last step. Until then the page claims nothing.
    return step == TStep::CreateInstance && RateVendrixPage(found) > CQuality(512);
}

int CVendrixPageModelGenerator::EstimateWork() const
{
    return InterpolateByQuality(0, 400, GetQualityUpperBound());
}

}

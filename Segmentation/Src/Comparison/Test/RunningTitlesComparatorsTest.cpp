#include "Comparison/RunningTitles/RunningTitlesComparators.h"

#include "Comparison/Test/MadeInstances.h"
#include "FoundLayout/FoundTableBlock.h"
#include "PageModels/SingleColumn/SingleColumnDocumentModelInstance.h"
#include "RunningTitles/RunningTitlesDocumentModelInstance.h"
#include "Tables/TableDocumentModelObject.h"
#include "Tables/Test/PlacedTable.h"
#include "Text/Test/TextLines.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Test::ContextOf;
using Test::GetVote;
using Test::MakeInstance;

namespace {

using CTitles = CRunningTitlesDocumentModelInstance::CTitles;
using CInstancePtr = Vtl::CPtr<CDocumentModelInstance>;

Vtl::CPtr<CRunningTitleDocumentModelObject> makeTitle(
    const CDocumentModelContext& context, const Vtl::CArray<CSRect>& lines, int quality = 1024, bool isVertical = false)
{
    const auto title = CRunningTitleDocumentModelObject::Create(context.PageObjects);
    title->SetVertical(isVertical);
    title->SetQuality(CQuality(quality));
    for (const auto& line : ::Test::MakeLines(*context.PageObjects, lines, {.IsVertical = isVertical}))
        title->AddLine(line);
    title->Finish();
    return title;
}

CInstancePtr makeTitledPage(const CDocumentModelContext& context, const CTitles& titles)
{
    return new CRunningTitlesDocumentModelInstance(
        *::Test::CreateIdleGenerator(context), CQuality(512), titles, MakeInstance(context, 500));
}

CInstancePtr makeColumn(const CDocumentModelContext& context, const CDocumentModelObjects& objects)
{
    const auto column = CTextColumnDocumentModelObject::Create(context.PageObjects);
    for (const auto& object : objects)
        column->AddObject(object);
    column->Fill();
    column->SetRegion(Image::CreateRegion(column->GetRect()));
    return new CSingleColumnDocumentModelInstance(
        *::Test::CreateIdleGenerator(context), CQuality(512), column, CAnalyzedIncuts());
}

// Nine lines, 20 pixels high and 10 apart.
Vtl::CArray<CSRect> placeText(int top)
{
    Vtl::CArray<CSRect> lines;
    for (int i = 0; i < 9; ++i, top += 30)
        lines.Add({100, top, 700, top + 20});
    return lines;
}

}

TEST(ByRunningTitles, ComparesThemWithTheTextThatTheOtherReadingHasThere)
{
    const CSRect header(100, 20, 300, 40), footer(100, 900, 300, 920);
    const ::Test::CPlacedPage plain({0, 0, 1000, 1000}), ruled({0, 0, 1000, 1000});
    ruled.AddRule({100, 60, 700, 62});
    const auto context = ContextOf(plain.Create()), ruledContext = ContextOf(ruled.Create());
    const auto inBlock = [&](const Vtl::CPtr<CFoundBlock>& block) {
        return MakeInstance(context, 500, {.Blocks = {block}});
    };
    const auto inParts = [&](const CSRect& title, const CSRect& text) {
        const Vtl::CPtr<CFoundBlock> titleBlock = new CFoundTextBlock(Image::CreateRegion(title));
        return MakeInstance(context, 500,
            {.Kind = DMK_CompoundPageModel,
                .Blocks = {titleBlock},
                .Parts = {inBlock(titleBlock), inBlock(new CFoundTextBlock(Image::CreateRegion(text)))}});
    };
    const auto makeParagraph = [&](const Vtl::CArray<CSRect>& lines) {
        return ::Test::MakeParagraph(::Test::MakeLines(*context.PageObjects, lines));
    };
    Vtl::CArray<CSRect> textWithHeader = placeText(50);
    textWithHeader.Add(header);
    ::Test::CPlacedPage tabular;
    for (const CSRect& word : {header, CSRect(100, 100, 700, 120)})
        tabular.AddWord(word);
    const Vtl::CPtr<const CTableStructure> table = ::Test::PlaceTable(tabular, {100, 20, 700, 200}, {{50, 90}});

    const struct {
        const char* what;
        const CDocumentModelContext& context;
        TSide side;
        CInstancePtr rival;
        int vote;
    } cases[] = {
        {"nothing", context, S_Top, MakeInstance(context, 500), 6},
        {"a text", context, S_Top, inBlock(new CFoundTextBlock(Image::CreateRegion({90, 10, 310, 50}))), 0},
        {"a table", context, S_Top, inBlock(new CFoundTableBlock({90, 10, 310, 50}, {}, {})), 0},
        {"a narrow line like the others", context, S_Top, makeColumn(context, {makeParagraph(textWithHeader)}), -2},
        // Half the gap of 60, in gaps of 10.
        {"a line further up", context, S_Top,
            makeColumn(context, {makeParagraph({header}), makeParagraph(placeText(100))}), 3 - 2},
        {"a line above a rule", ruledContext, S_Top,
            makeColumn(ruledContext, {makeParagraph({header}), makeParagraph(placeText(100))}), 6 + 3 - 2},
        // It runs across, and no rules bound it on the left and on the right.
        {"the first row of a table", context, S_Top,
            makeColumn(context, {new CTableDocumentModelObject({table, CQuality(1024)}, context.PageObjects)}), 5},
        // A third as wide as the rest, and 15 lines below or above it.
        {"a part far below the others", context, S_Bottom, inParts(footer, {100, 100, 700, 600}), 4 + 8 * 4},
        {"a part far above the others", context, S_Top, inParts(header, {100, 340, 700, 840}), 4 + 8 * 4},
    };
    for (const auto& [what, pageContext, side, rival, vote] : cases) {
        CTitles titles;
        titles[side] = {makeTitle(pageContext, {side == S_Top ? header : footer})};
        const auto page = makeTitledPage(pageContext, titles);
        const CInstancesComparatorByPenalty<PenalizeLostRunningTitles> comparator(pageContext);
        EXPECT_EQ(GetVote(comparator, *page, *rival), vote) << what;
    }
}

TEST(ByMergedRunningTitles, CountsTheLinesOfTitlesInOneBlock)
{
    const auto context = ContextOf();
    const Vtl::CArray<CSRect> left{{100, 20, 200, 40}, {100, 50, 200, 70}},
        right{{400, 20, 500, 40}, {400, 50, 500, 70}};
    const auto alongSide =
        makeTitle(context, {{20, 100, 40, 300}, {50, 100, 70, 300}, {80, 100, 100, 300}}, 1024, true);
    const auto pairOf = [&](int quality) {
        CTitles titles;
        titles[S_Top] = {makeTitle(context, left), makeTitle(context, right, quality)};
        return titles;
    };
    CTitles corner;
    corner[S_Top] = {makeTitle(context, {left[0]})};
    corner[S_Left] = {alongSide};
    const struct {
        const char* what;
        CTitles titles;
        CSRect text;
        int vote;
    } cases[] = {
        {"two good titles of two lines", pairOf(1024), {0, 0, 600, 600}, 4},
        {"one is doubtful", pairOf(768), {0, 0, 600, 600}, 2},
        {"one is poor", pairOf(512), {0, 0, 600, 600}, 0},
        {"only one is in the block", pairOf(1024), {0, 0, 450, 600}, 0},
        {"one up the side, with three lines", corner, {0, 0, 600, 600}, 6},
    };
    const CInstancesComparatorByPenalty<PenalizeMergedRunningTitles> comparator(context);
    for (const auto& [what, titles, text, vote] : cases) {
        const auto page = makeTitledPage(context, titles);
        const auto rival = MakeInstance(context, 500, {.Blocks = {new CFoundTextBlock(Image::CreateRegion(text))}});
        EXPECT_EQ(GetVote(comparator, *page, *rival), vote) << what;
    }
}

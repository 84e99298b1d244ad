/*
 * Tests how a page that mixes horizontal and vertical text is cut into blocks, read partly on a
 * turned page, and joined into one instance. The block tests convert short lists of rectangles and
 * directions to blocks and compare them after merging or finishing. The tests of joining use
 * made-up parts with fixed facts, so that weights and rotations can be checked without any
 * reading, while others run the real generator. The last test covers the cache of derived pages,
 * which has to be created before use and destroyed after it.
 */
#include "PageModels/Cjk/CjkDocumentModelGenerator.h"

#include "PageModels/Cjk/CjkDocumentModelInstance.h"
#include "PageModels/Cjk/CjkPageCut.h"
#include "PageModels/DerivedPagesCache.h"
#include "Rxyc/RxycPage.h"
#include "Toolset/Test/Canvas.h"
#include "Toolset/Test/LanguageSettings.h"
#include "Toolset/Test/PlacedPage.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

using namespace Velmora;
using namespace Corvaine;
using ::Test::CPlacedPage;

namespace {

constexpr auto horizontal = Cjk::TDirection::Horizontal, vertical = Cjk::TDirection::Vertical,
               either = Cjk::TDirection::Either;
using CPlaces = std::vector<std::pair<CSRect, Cjk::TDirection>>;

Cjk::CBlocks makeBlocks(const CPlaces& places)
{
    Cjk::CBlocks blocks;
    for (const auto& [rect, direction] : places)
        blocks.Add({rect, Image::CreateRegion(rect), direction});
    return blocks;
}

CPlaces getPlaces(const Cjk::CBlocks& blocks)
{
    CPlaces places;
    // The rectangle is taken from the region and not from the block's own field, so the tests see
    // what clipping did to the region.
    for (const Cjk::CBlock& block : blocks)
        places.emplace_back(GetRegionRect(*block.Region), block.Direction);
    return places;
}

// Gives an initialized generator that hasn't been asked for an instance yet. By default no models
// are enabled, which is enough where just its context matters, as for the parts below.
Vtl::CPtr<CDocumentModelGenerator> start(const Vtl::CPtr<const IPageObjects>& page, CDocumentModelKinds models = {},
    CAnalysisFlags flags = {}, const ITableAnalysisParams* tableParams = nullptr)
{
    CDocumentModelContext context;
    context.SetRegion(page->GetIntermediateRegion());
    context.PageObjects = page;
    context.EnabledModels = models;
    context.AnalysisFlags = flags;
    context.TableAnalysisParams = tableParams;
    const Vtl::CPtr<CDocumentModelGenerator> generator = new CCjkDocumentModelGenerator;
    generator->Initialize(context);
    return generator;
}

// A part that is one block of text, or nothing.
class CPart final : public CDocumentModelInstance {
public:
    struct CFacts {
        CSRect Rect = {};
        int Quality = 512;
        TDocumentModelKind Kind = DMK_TextOnlyModel;
        // -1 stands for an unknown height.
        int LineHeight = -1;
        bool IsVertical = false;
    };
    CPart(const Vtl::CPtr<const IPageObjects>& page, const CFacts& facts)
        : CDocumentModelInstance(*start(page), CQuality(facts.Quality)), facts(facts)
    {
    }

    TDocumentModelKind GetKind() const override { return facts.Kind; }
    void CollectObjects(CDocumentModelObjects&) const override {}
    int GetMeanLineHeight() const override { return facts.LineHeight; }

private:
    Vtl::CPtr<const Image::IRegion> BuildCoveredRegion() const override { return Image::CreateRegion(facts.Rect); }
    Vtl::CPtr<CFoundLayout> BuildFoundLayout() const override
    {
        const Vtl::CPtr<CFoundLayout> layout = new CFoundLayout;
        AddBlocksOfParts<CFoundTextBlock>(*layout->Root, *GetCoveredRegion(),
            CFoundTextProperties{
                .Orientation = CreateTextOrientation(facts.IsVertical), .IsVertical = facts.IsVertical});
        return layout;
    }

    const CFacts facts;
};
using CParts = std::vector<CPart::CFacts>;

// On a page of 1000 by 600 pixels.
Vtl::CPtr<CDocumentModelInstance> join(const CParts& onPage, const CParts& onTurnedPage, const char* language = "zh")
{
    const auto page = IPageObjects::Create(CPlacedPage().Content, ::Test::InLanguage(language));
    // Rectangles of the second list are in pixels of the page turned counterclockwise, which is
    // 600 wide and 1000 high.
    const auto makeParts = [](const Vtl::CPtr<IPageObjects>& where, const CParts& allFacts) {
        CDocumentModelInstances parts;
        for (const CPart::CFacts& facts : allFacts)
            parts.Add(new CPart(where, facts));
        return parts;
    };
    return new CCjkDocumentModelInstance(*start(page), makeParts(page, onPage),
        makeParts(DeriveWholePage(*page, RT_CounterClockwise, false), onTurnedPage));
}

Vtl::CArray<Vtl::CPtr<CFoundTextBlock>> getTexts(const CDocumentModelInstance& instance)
{
    return CollectFoundBlocks<CFoundTextBlock>(instance.GetFoundLayout()->GetBlocks());
}

}

TEST(CjkModel, MergesBlocksOfOneDirection)
{
    // The first three stand in a row with gaps of 10, and the other two lie 10 below a and b. In
    // the case of the third one that grows the rectangle, {20, 0, 30, 30} and c make {20, 0, 50,
    // 30}. Adding a would give {0, 0, 50, 30}, which runs into the horizontal belowA, so a stays
    // alone although a and c could have been joined directly.
    const CSRect a(0, 0, 10, 10), b(20, 0, 30, 10), c(40, 0, 50, 10), belowA(0, 20, 10, 30), belowB(20, 20, 30, 30);
    const struct {
        const char* What;
        CPlaces Leaves;
        std::optional<CPlaces> Merged = {}; // none: they stay
    } cases[] = {
        {"all in a row", {{a, vertical}, {c, vertical}, {b, vertical}}, CPlaces{{a | c, vertical}}},
        {"the other direction stands between", {{a, vertical}, {b, horizontal}, {c, vertical}}},
        {"undecided ones don't join each other", {{a, either}, {b, either}}},
        {"an undecided one goes with the nearest in the list", {{a, horizontal}, {c, vertical}, {b, either}},
            CPlaces{{a, horizontal}, {b | c, vertical}}},
        {"once decided it takes those that it has passed", {{a, vertical}, {c, either}, {b, either}},
            CPlaces{{a | c, vertical}}},
        {"a third one grows the rectangle into the other direction",
            {{belowA, horizontal}, {{20, 0, 30, 30}, either}, {a, vertical}, {c, vertical}},
            CPlaces{{belowA, horizontal}, {a, vertical}, {{20, 0, 50, 30}, vertical}}},
        {"a later one is taken in", {{a, vertical}, {belowB, vertical}, {c, horizontal}, {b, vertical}},
            CPlaces{{c, horizontal}, {a | belowB, vertical}}},
        {"touching is no obstacle", {{a, vertical}, {{0, 10, 30, 20}, horizontal}, {b, vertical}},
            CPlaces{{{0, 10, 30, 20}, horizontal}, {a | b, vertical}}},
    };
    for (const auto& [what, leaves, merged] : cases) {
        SCOPED_TRACE(what);
        Cjk::CBlocks blocks = makeBlocks(leaves);
        Cjk::MergeBlocks(blocks);
        // The lists are compared in order, so the place where a merged block ends up is checked
        // too.
        EXPECT_EQ(getPlaces(blocks), merged.value_or(leaves));
    }
}

TEST(CjkModel, BlocksTakeInTheEndsOfTheirRules)
{
    const struct {
        const char* What;
        // Measured against the block {100, 100, 300, 300}. From 50 to 250 a rule has 50 of its 200
        // pixels outside, just a quarter, but from 49 it has 51 of 201. The rule along the edge
        // has only 10 of 200 outside lengthwise, yet its top at 99 lies above the block. The last
        // one has 21 of 221 outside, but at 321 it enters the block that starts at 320.
        CSRect Rule;
        bool IsTaken;
    } cases[] = {
        {"a quarter sticks out", {50, 150, 250, 152}, true},
        {"more sticks out", {49, 150, 250, 152}, false},
        {"a vertical one", {150, 90, 152, 310}, true},
        {"along the edge, partly outside", {90, 99, 290, 109}, false},
        {"it reaches the next block", {100, 150, 321, 152}, false},
    };
    for (const auto& [what, rule, isTaken] : cases) {
        SCOPED_TRACE(what);
        const CPlacedPage page;
        const bool isVertical = rule.Height() > rule.Width();
        // The list is picked by direction, with 0 for horizontal separators and 1 for vertical
        // ones.
        page.Content->BlackSeparators[isVertical]->Add(new CBlackSeparator(rule, isVertical, CQuality::BestQuality));
        Cjk::CBlocks blocks = makeBlocks({{{100, 100, 300, 300}, vertical}, {{320, 100, 400, 300}, horizontal}});
        Cjk::FinishBlocks(blocks, *page.Region, *page.Content);
        // Finishing puts horizontal blocks first, so the last one is the vertical block, although
        // it was given first.
        EXPECT_EQ(blocks.back().Region->ContainsRect(rule), isTaken);
    }
}

TEST(CjkModel, AWordThatACutRunsThroughStaysWhole)
{
    const CPlacedPage page;
    // The cut at x = 100 leaves 10 of its 40 pixels on the left and 30 on the right.
    const Vtl::CPtr<CWordFragment> word = new CWordFragment({90, 10, 130, 30});
    word->TextQuality = CQuality::BestQuality;
    const auto getOwner = [&](const CPlaces& places) {
        Cjk::CBlocks blocks = makeBlocks(places);
        Cjk::FinishBlocks(blocks, *page.Region, *page.Content);
        // An owner has to contain the whole word. An empty rectangle as the result means that the
        // cut still divides it.
        const auto owner = std::ranges::find_if(
            blocks, [&](const auto& block) { return block.Region->ContainsRect(word->GetRect()); });
        return owner == blocks.end() ? CSRect() : owner->Rect;
    };
    const CSRect left(0, 0, 100, 100), right(100, 0, 200, 100);
    EXPECT_EQ(getOwner({{left, horizontal}, {right, horizontal}}), CSRect());
    // The word gets into the content only here, so the check above shows the blocks as they are
    // without it.
    page.Content->WordFragments->Add(word);
    EXPECT_EQ(getOwner({{left, horizontal}, {right, horizontal}}), right) << "that has most of it";
    // The horizontal word goes to the left block, though just a quarter of it lies there, because
    // the right one is vertical now.
    EXPECT_EQ(getOwner({{left, horizontal}, {right, vertical}}), left) << "of its direction";
}

TEST(CjkModel, AnalysesOnlyWhatLiesInTheRegionAndHorizontalBlocksFirst)
{
    const CSRect a(0, 0, 10, 10), b(20, 0, 30, 10), c(40, 0, 50, 10), low(60, 0, 70, 40);
    Cjk::CBlocks blocks = makeBlocks({{a, vertical}, {b, horizontal}, {{0, 20, 10, 30}, vertical}, {c, either},
        {{20, 20, 30, 30}, horizontal}, {low, vertical}});
    // The region ends at y = 20, so the two blocks that start there vanish and the one that
    // reached down to 40 is cut to a height of 20.
    Cjk::FinishBlocks(blocks, *Image::CreateRegion({0, 0, 100, 20}), *CPlacedPage().Content);
    // The undecided block stands among the horizontal ones, ahead of the vertical ones.
    EXPECT_EQ(getPlaces(blocks), (CPlaces{{c, either}, {b, horizontal}, {{60, 0, 70, 20}, vertical}, {a, vertical}}));
}

TEST(CjkModel, CutsOnlyWhereEnoughTextIsVertical)
{
    // The first line, 5120 by 20, holds 256 characters of 20 by 20 on 102400 pixels, which is 512
    // times the area of this column. One character more is too much. The line with a height of 10
    // has 512 characters but half the area, and passes, so the number of characters alone doesn't
    // decide.
    const CSRect column(0, 0, 10, 20); // two characters on 200 pixels
    const struct {
        const char* What;
        // The region is 6000 by 500. A line of 7000 by 20 would outweigh the column even if it
        // were clipped to 6000, so one that leaves the region has to be ignored altogether. The
        // same goes for the column that ends at 501, and then no vertical text is left.
        CSRect Line, Column;
        bool IsEnough;
        Vtl::CArray<CSRect> Tables = {};
    } cases[] = {
        {"256 large characters", {0, 100, 5120, 120}, column, true},
        {"257 large characters", {0, 100, 5140, 120}, column, false},
        {"many small characters", {0, 100, 5120, 110}, column, true},
        {"the line leaves the region", {0, 100, 7000, 120}, column, true},
        {"the column leaves the region", {0, 100, 50, 120}, {0, 400, 10, 501}, false},
        {"wider than high", {0, 100, 50, 120}, {0, 0, 20, 19}, false},
        {"in a table", {0, 100, 50, 120}, column, false, {{0, 0, 50, 50}}},
    };
    for (const auto& [what, lineRect, columnRect, isEnough, tables] : cases) {
        SCOPED_TRACE(what);
        const Vtl::CPtr<CLineFragments> lines = new CLineFragments;
        // Each case has one horizontal and one vertical line.
        for (const bool isVertical : {false, true}) {
            const Vtl::CPtr<CLineFragment> line = new CLineFragment(false, isVertical);
            line->SetRect(isVertical ? columnRect : lineRect);
            lines->Add(line);
        }
        EXPECT_EQ(Cjk::HasEnoughVerticalText(*lines, *Image::CreateRegion({0, 0, 6000, 500}), tables), isEnough);
    }
}

TEST(CjkModel, OnlySureGapsPartItsLines)
{
    // A single step of quality decides whether the white gap from 302 to 318 splits the line.
    for (const auto& [quality, linesCount] : {std::pair(614, 1), {615, 2}}) {
        CPlacedPage page;
        page.AddLine(100);
        page.AddWord({900, 590, 1000, 600});
        // Without this cut the word would make a line of its own, and both counts would be higher
        // by one.
        page.Region->SubtractRect({990, 595, 1000, 600}); // that word sticks out now
        page.Content->WhiteSeparators[1]->Add(new CWhiteSeparator({302, 50, 318, 200}, true, CQuality(quality)));
        EXPECT_EQ(
            Cjk::BuildLines(*Vtl::CPtr<CRxycPage>(new CRxycPage(*page.Region, page.Create())))->Size(), linesCount);
    }
}

TEST(CjkModel, GivesOneInstanceOfABlankPageAndNoneWithoutModels)
{
    const auto page = CPlacedPage().Create();
    // The page is the same as below, but with no model enabled there is nothing to read it with.
    EXPECT_EQ(start(page)->GetNextInstanceAtLeast(CQuality::WorstQuality), nullptr);

    const auto generator = start(page, DMK_TextOnlyModel);
    const auto instance = generator->GetNextInstanceAtLeast(CQuality::WorstQuality);
    ASSERT_NE(instance, nullptr);
    EXPECT_EQ(instance->GetQuality(), CQuality::WorstQuality);
    EXPECT_TRUE(instance->GetFoundLayout()->GetBlocks().empty());
    // The single instance has been given, so not even the worst quality can be reached any more.
    EXPECT_FALSE(generator->CanReach(CQuality::WorstQuality));
}

TEST(CjkModel, ReadsEachDirectionOnItsOwnPage)
{
    ::Test::CCanvas canvas(300, 300, 216);
    canvas.DrawColumn(80, 280, 40, 12, 14);
    // This turns what has been drawn so far. The headline is drawn afterwards and stays upright,
    // so the page has both directions.
    canvas.Turn(90);
    canvas.DrawText(30, 40, "A headline over the columns", {.Size = 14});
    const auto page = IPageObjects::Create(canvas.GetImage(Image::IT_BlackWhite));

    const Vtl::CPtr<ITableAnalysisParams> singleLine = new CTableAnalysisParams;
    singleLine->Set(TTableOption::SingleLine, true);

    // The cache has to exist before the first reading. Both readings happen within its life, which
    // lets them share one turned page.
    CCjkDocumentModelGenerator::CreateModuleCache();
    const auto read = [&](CAnalysisFlags flags, const ITableAnalysisParams* tableParams) {
        return start(page, DMK_TextOnlyModel, flags, tableParams)->GetNextInstanceAtLeast(CQuality::WorstQuality);
    };
    const auto mixed = read({}, nullptr), uniform = read(AF_ProhibitMixedDirection, singleLine);
    CCjkDocumentModelGenerator::DestroyModuleCache();

    Vtl::CArray<const CDocumentModelInstance*> parts;
    // The mixed reading adds two parts, the upright one and the turned one, and the uniform
    // reading adds a third, on the turned page alone.
    mixed->CollectSubInstances(parts);
    uniform->CollectSubInstances(parts);
    ASSERT_EQ(parts.Size(), 3);
    const auto& turned = parts[1]->GetEnvironment();
    EXPECT_EQ(parts[0]->GetEnvironment(), page);
    EXPECT_NE(turned, page);
    EXPECT_EQ(dynamic_cast<const CCjkDocumentModelInstance&>(*mixed).GetTurnedPage(), turned);
    EXPECT_EQ(parts[2]->GetEnvironment(), turned); // it is made once
    // Without mixed directions the whole turned page is read, not just the vertical blocks.
    EXPECT_TRUE(parts[2]->GetRegion()->IsEqualTo(*turned->GetIntermediateRegion()));

    // Tables of single lines are prohibited there unless the host asks for them, and its own parameters stay as they
    // are.
    EXPECT_TRUE(parts[1]->GetTableAnalysisParams()->Has(TTableOption::ProhibitSingleLineModel));
    EXPECT_FALSE(parts[2]->GetTableAnalysisParams()->Has(TTableOption::ProhibitSingleLineModel));
    EXPECT_TRUE(parts[2]->GetTableAnalysisParams()->Has(TTableOption::ProhibitDigitBodyModel));
    EXPECT_FALSE(singleLine->Has(TTableOption::ProhibitDigitBodyModel));
}

TEST(CjkModel, WeighsItsPartsByWhatTheyCover)
{
    const CSRect small(0, 0, 10, 10), large(0, 100, 30, 110);
    // The areas are 100 and 300 pixels, so the quality is (1000 * 100 + 600 * 300) / 400 = 700.
    EXPECT_EQ(join({{small, 1000}}, {{large, 600}})->GetQuality(), 700);
    // A part that covers nothing has no weight, so its quality of 0 does no harm.
    EXPECT_EQ(join({{small, 1000}, {{}, 0}}, {})->GetQuality(), 1000);
    // With its full 300 pixels the empty part would pull 1010 down to about 250. It is expected to
    // cost just 10, so it weighs very little, but not nothing.
    EXPECT_EQ(join({{small, 1010}, {large, 0, DMK_EmptyPageModel}}, {})->GetQuality(), 1000);

    EXPECT_EQ(join({{small}}, {{large}})->GetTextOrientation()->Direction, 1);
    // With equal areas the horizontal direction wins.
    EXPECT_EQ(join({{small}}, {{small}})->GetTextOrientation()->Direction, 0);

    // Unknown heights don't pull the result down, and 30 isn't averaged with the 20 of the turned
    // part.
    EXPECT_EQ(join({{.LineHeight = 30}, {}, {}}, {{.LineHeight = 20}})->GetMeanLineHeight(), 30);
    EXPECT_EQ(join({{}}, {{}})->GetMeanLineHeight(), -1);
}

TEST(CjkModel, TurnsVerticalPartsBack)
{
    const struct {
        const char* What;
        const char* Language;
        // Text that is vertical on the turned page is an ordinary horizontal line on the page,
        // whatever the language. The language matters for text that is horizontal there: Japanese
        // becomes columns of upright characters, with direction 1, while English becomes a
        // vertical block of turned letters.
        bool WasVertical; // on the turned page
        int Rotation, Direction;
        bool IsVertical;
    } cases[] = {
        {"upright characters in columns", "ja", false, RT_None, 1, false},
        {"turned letters", "en", false, RT_Unknown, 0, true},
        {"a line among the columns", "ja", true, RT_None, 0, false},
        {"a line among turned ones", "en", true, RT_None, 0, false},
    };
    for (const auto& [what, language, wasVertical, rotation, direction, isVertical] : cases) {
        SCOPED_TRACE(what);
        // Turning back makes x on the turned page the y of the page, and x of the page is 1000
        // less the turned y. So 100 to 400 becomes the height, and 10 to 60 becomes 940 to 990.
        const CSRect headline(0, 0, 500, 50), onTurnedPage(100, 10, 400, 60), onPage(940, 100, 990, 400);
        const auto instance = join({{headline}}, {{.Rect = onTurnedPage, .IsVertical = wasVertical}}, language);

        const auto texts = getTexts(*instance);
        ASSERT_EQ(::Test::RectsOfAll(texts), (std::vector{headline, onPage}));
        EXPECT_TRUE(instance->GetCoveredRegion()->IsEqualTo(*CreateRegionFromSRects({headline, onPage})));
        EXPECT_EQ(*texts[0]->Orientation, *CreateTextOrientation(false));
        EXPECT_EQ(texts[1]->Orientation->Rotation, rotation);
        EXPECT_EQ(texts[1]->Orientation->Direction, direction);
        EXPECT_EQ(texts[1]->IsVertical, isVertical);

        // Other instances may be made of the same part.
        Vtl::CArray<const CDocumentModelInstance*> parts;
        instance->CollectSubInstances(parts);
        // The part still has the orientation of the turned page, so the joined instance must not
        // change the part's own layout when it turns the blocks back.
        EXPECT_EQ(*getTexts(*parts[1])[0]->Orientation, *CreateTextOrientation(wasVertical));
        EXPECT_EQ(getTexts(*parts[1])[0]->IsVertical, wasVertical);
    }
}

TEST(DerivedPagesCache, KeepsOneDerivedPageForEachUntilItIsDestroyed)
{
    const auto first = CPlacedPage().Create(), second = CPlacedPage().Create();
    CDerivedPagesCache cache(RT_None, /*isMirrored*/ true);
    // Asking for a page is an error until the cache is created, and so are a second creation and a
    // second destruction.
    EXPECT_EQ(ThrownError([&] { cache.GetDerivedPage(first); }), "InternalError");

    cache.Create();
    EXPECT_EQ(ThrownError([&] { cache.Create(); }), "InternalError");
    const auto derived = cache.GetDerivedPage(first);
    EXPECT_NE(cache.GetDerivedPage(second), derived);
    EXPECT_EQ(cache.GetDerivedPage(first), derived);
    cache.Destroy();
    EXPECT_EQ(ThrownError([&] { cache.Destroy(); }), "InternalError");

    cache.Create();
    // A cache created anew starts empty, so the same page gets a new derived page.
    EXPECT_NE(cache.GetDerivedPage(first), derived);
}

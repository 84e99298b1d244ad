/*
 * Tests the models that read a page turned into another form: mirrored for right-to-left text,
 * inverted for light text, and deskewed. Each page is drawn, read by its generator with the
 * text-only model for the nested analysis, and the result is checked in the coordinates of the
 * page as drawn. Where turning isn't worthwhile or possible, the generator still gives an
 * instance, but of the text-only kind, so the kind tells which way was taken. The last two tests
 * check the contest between two sides and the choice of zones for inversion without reading print.
 */
#include "FoundLayout/FoundLayout.h"
#include "Models/Test/ScriptedGenerator.h"
#include "PageModels/Test/PrintedPage.h"
#include "PageModels/Turned/InvertedLayoutDocumentModelGenerator.h"
#include "PageModels/Turned/RtlDocumentModelGenerator.h"
#include "PageModels/Turned/SkewedLayoutDocumentModelGenerator.h"
#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

using namespace Velmora;
using ::Test::CCanvas;
using ::Test::CPlacedPage;
using ::Test::MakeContext;
using ::Test::Read;

namespace {

constexpr double pageWidth = 300, pageHeight = 200; // points

// Nested analyses are left with the text-only model.
template<class TGenerator>
Vtl::CPtr<CDocumentModelInstance> readAs(CDocumentModelContext context, TDocumentModelKind kind)
{
    // The context is a copy, so the choice of models doesn't reach the caller. Passing the
    // text-only kind itself switches the turned model off.
    context.EnabledModels = {kind, DMK_TextOnlyModel};
    const CDocumentModelInstances instances = Read<TGenerator>(context);
    EXPECT_FALSE(instances.empty());
    return instances.empty() ? nullptr : instances[0];
}

Vtl::CArray<Vtl::CPtr<CFoundTextBlock>> getTexts(const CDocumentModelInstance& instance)
{
    return CollectFoundBlocks<CFoundTextBlock>(instance.GetFoundLayout()->GetBlocks());
}

// The base class alone, with 700 as the quality from which a proposal of the first side is good
// enough to spare the second.
class CContestOfTwo final : public CTransformedLayoutGenerator {
public:
    CContestOfTwo() : CTransformedLayoutGenerator(CQuality(700)) {}
};

}

TEST(TurnedModels, RightToLeftReadsEachRowFromTheRight)
{
    CCanvas canvas(pageWidth, pageHeight, 200);
    canvas.DrawText(20, 40, "Second");
    canvas.DrawText(220, 40, "First");
    canvas.DrawText(20, 150, "Third");
    // The module cache has to exist while the generator reads, and the instance outlives it.
    CRtlDocumentModelGenerator::CreateModuleCache();
    const auto instance = readAs<CRtlDocumentModelGenerator>(MakeContext(canvas), DMK_RtlModel);
    CRtlDocumentModelGenerator::DestroyModuleCache();

    EXPECT_EQ(instance->GetKind(), DMK_RtlModel);
    ASSERT_NE(instance->GetWrappedInstance(), nullptr);
    EXPECT_EQ(instance->GetQuality(), instance->GetWrappedInstance()->GetQuality());
    const auto texts = getTexts(*instance);
    ASSERT_EQ(texts.Size(), 3);
    // Pixels, at 200 / 72 to a point, so that "First" at 220 points starts near 611. The instance
    // must have turned its blocks back: in mirrored coordinates the first text would lie on the
    // left.
    const CSRect right(600, 70, 800, 130), left(40, 70, 200, 130), below(40, 370, 200, 430);
    EXPECT_TRUE(Contains(right, texts[0]->GetRect())) << texts[0]->GetRect();
    EXPECT_TRUE(Contains(left, texts[1]->GetRect())) << texts[1]->GetRect();
    EXPECT_TRUE(Contains(below, texts[2]->GetRect())) << texts[2]->GetRect();
    EXPECT_TRUE(instance->GetCoveredRegion()->IntersectsRect(right));
}

TEST(TurnedModels, InvertedReadsLightText)
{
    CCanvas canvas(pageWidth, pageHeight, 200);
    // Black over the whole page, with letters of darkness 0 on it.
    canvas.Fill(0, 0, pageWidth, pageHeight);
    canvas.DrawColumn(30, 270, 40, 10, 13, {.Darkness = 0});
    const CDocumentModelContext context = MakeContext(canvas);
    EXPECT_TRUE(
        CInvertedLayoutDocumentModelGenerator::IsZoneWorthAnalysing(*context.PageObjects, *context.GetRegion()));

    const auto instance = readAs<CInvertedLayoutDocumentModelGenerator>(context, DMK_InvertedModel);
    EXPECT_EQ(instance->GetKind(), DMK_InvertedModel);
    // Unlike the right-to-left instance, this one wraps no other; the inversion shows in the
    // blocks instead.
    EXPECT_EQ(instance->GetWrappedInstance(), nullptr);
    const auto texts = getTexts(*instance);
    ASSERT_EQ(texts.Size(), 1);
    EXPECT_TRUE(texts[0]->IsInverted);

    // Inside an inverted zone there is no further one.
    EXPECT_EQ(readAs<CInvertedLayoutDocumentModelGenerator>(context, DMK_TextOnlyModel)->GetKind(), DMK_TextOnlyModel);
}

TEST(TurnedModels, OnlyClearSkewIsWorthADeskew)
{
    for (const auto& [degrees, kind] : {std::pair(0.3, DMK_TextOnlyModel), {2., DMK_SkewedModel}}) {
        SCOPED_TRACE(degrees);
        CCanvas canvas(400, 300, 200);
        canvas.DrawColumn(50, 350, 60, 14, 13);
        canvas.Turn(degrees);
        const auto instance = readAs<CSkewedLayoutDocumentModelGenerator>(MakeContext(canvas), DMK_SkewedModel);
        EXPECT_EQ(instance->GetKind(), kind);
        EXPECT_EQ(getTexts(*instance).Size(), 1);
    }
}

TEST(TurnedModels, BetweenThePartsOfADerivedPageOnlyThePageItselfIsRead)
{
    CCanvas canvas(pageWidth, pageHeight, 72);
    canvas.DrawText(20, 30, "Above");
    canvas.DrawText(20, 190, "Below");
    const auto page = Corvaine::IPageObjects::Create(canvas.GetImage(Image::IT_BlackWhite));
    const auto parts = Image::CreateRegionFromRects({{0, 0, 300, 50}, {0, 150, 300, 200}});
    CDocumentModelContext context =
        MakeContext(page->Derive(*parts, Corvaine::RT_None, /*isMirrored*/ false, false, false));
    // The derived page consists of the strips from 0 to 50 and from 150 to 200, at one pixel a
    // point. This region lies between them and touches neither, so there is nothing to derive from
    // it, and both models fall back on the page as it is.
    context.SetRegion(Image::CreateRegion({0, 60, 300, 140}));

    EXPECT_EQ(DeriveRegion(context, /*isDeskewed*/ true, /*isInverted*/ false), nullptr);
    EXPECT_EQ(readAs<CSkewedLayoutDocumentModelGenerator>(context, DMK_SkewedModel)->GetKind(), DMK_TextOnlyModel);
    EXPECT_EQ(readAs<CInvertedLayoutDocumentModelGenerator>(context, DMK_InvertedModel)->GetKind(), DMK_TextOnlyModel);
}

TEST(TurnedModels, EachSideMakesOneProposalUnlessTheOtherWasGood)
{
    const struct {
        const char* What;
        int First, Second;
        std::vector<std::size_t> Requests;
        std::vector<int> Instances; // from which side they come
    } cases[] = {
        {"the better wins", 500, 600, {1, 1}, {1, 0}},
        {"of equals the first", 600, 600, {1, 1}, {0, 1}},
        {"not yet good", 699, 100, {1, 1}, {0, 1}},
        {"good", 700, 1000, {1, 0}, {0}},
    };
    for (const auto& [what, first, second, requests, instances] : cases) {
        SCOPED_TRACE(what);
        // Each side could give two instances, so a count of 1 shows that the contest stopped
        // asking and not that the side ran dry.
        const auto makeSide = [](int quality) { return new CScriptedGenerator({{1024, quality}, {1024, quality}}); };
        const Vtl::CPtr<CScriptedGenerator> sides[] = {makeSide(first), makeSide(second)};
        const Vtl::CPtr<COrDocumentModelGenerator> contest = new CContestOfTwo;
        for (const auto& side : sides)
            contest->AddChild(side);
        contest->Initialize(MakeTestContext());

        std::vector<int> found;
        // The comparison gives 0 for the first side and 1 for the second. At 699 the second is
        // still asked; at 700 it isn't, and its 1000 goes unseen.
        while (const auto instance = contest->GetNextInstanceAtLeast(CQuality::WorstQuality))
            found.push_back(instance->GetGeneratorId() == sides[1]->GetId());
        EXPECT_EQ(found, instances);
        EXPECT_EQ((std::vector{sides[0]->StepCount, sides[1]->StepCount}), requests);
    }
}

// The region is 1000 x 600 pixels; a zone within 6 pixels of a side runs along it.
TEST(TurnedModels, ZonesAreWorthAnInversionWhenTheyFillTheRegionToItsSides)
{
    // The share needed depends on the sides reached. On two sides 880 x 530, about 78 percent, is
    // enough and 600 x 530, or 53, is not. On all four sides just under 50 percent will do, but 36
    // won't. The zone behind the border also has 53 percent and reaches no side, which passes on a
    // scan but not on a synthetic page.
    const struct {
        const char* What;
        std::vector<CSRect> Zones;
        bool IsWorth;
        bool IsSynthetic = true;
    } cases[] = {
        {"none", {}, false},
        {"all", {{0, 0, 1000, 600}}, true},
        {"along all sides, but thin", {{0, 0, 1000, 100}, {0, 500, 1000, 600}, {0, 100, 40, 500}}, false},
        {"3/5, on the left and above", {{0, 0, 880, 530}}, true},
        {"less than 3/5, on the left and above", {{0, 0, 600, 530}}, false},
        {"half, on all sides", {{0, 0, 1000, 120}, {0, 480, 1000, 600}, {0, 120, 80, 480}, {920, 120, 1000, 480}},
            true},
        {"behind a blank border", {{100, 100, 900, 500}}, false},
        {"the same on a scan", {{100, 100, 900, 500}}, true, /*IsSynthetic*/ false},
    };
    for (const auto& [what, zones, isWorth, isSynthetic] : cases) {
        SCOPED_TRACE(what);
        const CPlacedPage page;
        // The zones are put in directly, so their detection in an image plays no part.
        for (const CSRect& zone : zones)
            page.Content->InvertedZones->Add(new CInvertedZone(zone));
        const auto objects = Corvaine::IPageObjects::Create(page.Content, {.IsSynthetic = isSynthetic});
        EXPECT_EQ(CInvertedLayoutDocumentModelGenerator::IsZoneWorthAnalysing(*objects, *page.Region), isWorth);
    }
}

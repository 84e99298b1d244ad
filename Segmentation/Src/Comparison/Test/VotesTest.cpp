/*
 * Checks how votes become a ranking, from one comparator up to a place in a list. The quality
 * comparator turns a difference of qualities into a vote, and looks behind a shadow or running
 * titles if both readings have the same. The pair calculator runs rows of comparators and keeps
 * both their votes and the sum within 100 either way. The instances comparator decides by votes,
 * then by emptiness, then by combined quality. FindInsertPosition uses such a decision to place an
 * instance in a list that runs from worst to best.
 */
#include "Comparison/DocumentModelInstancesComparator.h"
#include "Comparison/DocumentModelInstancesComparatorByQuality.h"
#include "Comparison/DocumentModelInstancesComparatorTools.h"
#include "Comparison/DocumentModelInstancesPairFeaturesCalculator.h"
#include "Comparison/Test/MadeInstances.h"
#include "ComplexPictures/ComplexPicturesDocumentModelInstance.h"
#include "RunningTitles/RunningTitlesDocumentModelInstance.h"
#include "Toolset/Test/LanguageSettings.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Test::ContextOf;
using Test::GetVote;
using Test::MakeInstance;

namespace {

using CPairCalculator = CDocumentModelInstancesPairFeaturesCalculator;

// Ignores the pair, so that what the calculator does with a vote can be seen apart from how a vote
// is found.
class CFixedVote : public CInstancesComparatorBase {
public:
    CFixedVote(const CDocumentModelContext& context, int vote) : CInstancesComparatorBase(context), vote(vote) {}
    int Compare(const CDocumentModelInstancesPair&) const override { return vote; }

private:
    const int vote;
};

// Takes a page size in place of a number, so its vote reveals whether the size reached the
// constructor.
struct CVoteOfPageWidth : CFixedVote {
    CVoteOfPageWidth(const CDocumentModelContext& context, Vtl::CSize pageSize) : CFixedVote(context, pageSize.width) {}
};

// The vote is a template argument, so each number has its own CreateComparator and the row can
// stay constexpr.
template<int vote>
constexpr CComparatorRow voting{"", nullptr, CreateComparator<CFixedVote, vote>};

// Adds nothing but a type of its own, which the search by type can tell from a plain
// CMadeInstance.
struct CSpecialInstance : Test::CMadeInstance {
    using CMadeInstance::CMadeInstance;
};

CDocumentModelContext contextIn(const char* language)
{
    return ContextOf(Test::CreateBlankPage(Test::InLanguage(language)));
}

}

// The shadow wraps the titles, which wrap the inner page, and the search has to reach all three
// levels by kind.
TEST(ComparatorTools, FindsTheOutermostInstanceThroughWrappers)
{
    const auto context = ContextOf();
    const auto inner = MakeInstance(context, 500);
    const Vtl::CPtr<CDocumentModelInstance> titles =
        new CSpecialInstance(context, 500, {.Kind = DMK_RunningTitlesModel, .Wrapped = inner});
    const auto shadow = MakeInstance(context, 500, {.Kind = DMK_ShadowModel, .Wrapped = titles});

    EXPECT_EQ(FindModelInstance(*shadow, DMK_SingleColumnModel), &*inner);
    EXPECT_EQ(FindModelInstance(*shadow, DMK_ShadowModel), &*shadow);
    EXPECT_EQ(FindModelInstance(*shadow, DMK_EmptyPageModel), nullptr);
    EXPECT_EQ(FindModelInstance<CSpecialInstance>(*shadow), &*titles);
    // All three instances are of this type, as CSpecialInstance derives from it, so the result
    // shows that the search goes from the outside in and stops at the first match.
    EXPECT_EQ(FindModelInstance<::Test::CMadeInstance>(*shadow), &*shadow);
    EXPECT_EQ(FindModelInstance<CSpecialInstance>(*inner), nullptr);
}

// The votes depend on the language. The last three rows fit a sixteenth of the difference,
// rounded: 7 gives 0, 8 gives 1 and 1024 gives 64. In the rows above them a difference of 1
// already counts, and the largest one gives 60.
TEST(ComparatorByQuality, VotesByTheDifference)
{
    const struct {
        const char* language;
        int first, second, vote;
    } cases[] = {
        {"", 500, 500, 0},
        {"", 501, 500, 1},
        {"en", 600, 500, 7},
        {"he", 1024, 0, 60},
        {"zh", 507, 500, 0},
        {"zh", 508, 500, 1},
        {"ar", 1024, 0, 64},
    };
    for (const auto& [language, first, second, vote] : cases) {
        SCOPED_TRACE(testing::Message() << language << " " << first << " " << second);
        const auto context = contextIn(language);
        const auto a = MakeInstance(context, first), b = MakeInstance(context, second);
        a->ScaleQualityCoefficient(CQuality(100)); // an earlier ranking has no say
        const CDocumentModelInstancesComparatorByQuality comparator(context);
        EXPECT_EQ(GetVote(comparator, *a, *b), vote);
    }
}

TEST(ComparatorByQuality, LooksIntoShadowsOnlyBehindTheSameCut)
{
    const auto context = ContextOf();
    // The copies differ in where the left edge is cut, 50 or 60, which is what makes two shadows
    // the same or not.
    CDocumentModelContext cut = context, otherCut = context;
    cut.SetRegion(Image::CreateRegion({50, 0, 1000, 1000}));
    otherCut.SetRegion(Image::CreateRegion({60, 0, 1000, 1000}));
    const auto wrap = [&](TDocumentModelKind kind, int quality, const CDocumentModelContext& rest, int restQuality) {
        return MakeInstance(context, quality, {.Kind = kind, .Wrapped = MakeInstance(rest, restQuality)});
    };
    // The outer quality speaks for this shadow, 600 against 500, and the inner one against it, 0
    // against 1024. The sign of the vote thus tells which level was compared: -60 is the inside
    // and 7 the outside.
    const auto shadow = wrap(DMK_ShadowModel, 600, cut, 0);
    const CDocumentModelInstancesComparatorByQuality comparator(context);

    EXPECT_EQ(GetVote(comparator, *shadow, *wrap(DMK_ShadowModel, 500, cut, 1024)), -60);
    EXPECT_EQ(GetVote(comparator, *shadow, *wrap(DMK_ShadowModel, 500, otherCut, 1024)), 7);
    EXPECT_EQ(GetVote(comparator, *shadow, *wrap(DMK_SkewedModel, 500, cut, 1024)), 7);
    EXPECT_EQ(GetVote(comparator, *shadow, *MakeInstance(context, 500)), 7);
}

// As with shadows, -60 means that the bodies were compared and 7 that the outer qualities were.
// The titles count as the same if they are the same objects in any order, but a title missing or
// moved from the headers to the footers makes them differ.
TEST(ComparatorByQuality, LooksBehindTheSameRunningTitles)
{
    const auto context = ContextOf();
    const auto generator = ::Test::CreateIdleGenerator(context);
    const auto makeTitle = [&] { return CRunningTitleDocumentModelObject::Create(context.PageObjects); };
    const auto chapter = makeTitle(), number = makeTitle();
    const auto make = [&](const CRunningTitles& headers, const CRunningTitles& footers, int quality, int bodyQuality) {
        return Vtl::CPtr(new CRunningTitlesDocumentModelInstance(
            *generator, CQuality(quality), {{{}, headers, {}, footers}}, MakeInstance(context, bodyQuality)));
    };
    const CDocumentModelInstancesComparatorByQuality comparator(context);
    const auto first = make({chapter, number}, {}, 600, 0);
    EXPECT_EQ(GetVote(comparator, *first, *make({number, chapter}, {}, 500, 1024)), -60);
    EXPECT_EQ(GetVote(comparator, *first, *make({chapter}, {}, 500, 1024)), 7);
    EXPECT_EQ(GetVote(comparator, *first, *make({chapter}, {number}, 500, 1024)), 7);
}

// The page is found at 100 to 900. A picture from x 50 reaches past its left edge, and on a photo
// this cuts the vote for it from 60 to 8. A picture from 200 lies within the page and keeps its
// 60, as both do if the page is no photo.
TEST(ComparatorByQuality, DoubtsAPictureOnWhichThePhotographedPageLies)
{
    for (const bool isPhoto : {true, false}) {
        Corvaine::CPageSettings settings;
        settings.IsPhoto = isPhoto;
        const auto context = ContextOf(::Test::CreateBlankPage(settings));
        const auto generator = ::Test::CreateIdleGenerator(context);
        const auto withPicture = [&](const CSRect& rect) {
            const CPictureObjects pictures(
                1, CPictureDocumentModelObject::Create(Image::CreateRegion(rect), context.PageObjects));
            return Vtl::CPtr(new CComplexPicturesDocumentModelInstance(
                *generator, CQuality::BestQuality, {.Pictures = pictures, .Blocks = {}}));
        };
        // A quality of 0 against the best one gives the largest difference, so any lowering of the
        // vote shows.
        const auto page = MakeInstance(context, 0,
            {.Kind = DMK_ShadowModel, .Blocks = {new CFoundPictureBlock(Image::CreateRegion({100, 100, 900, 900}))}});
        const CDocumentModelInstancesComparatorByQuality comparator(context);
        EXPECT_EQ(GetVote(comparator, *withPicture({50, 200, 300, 300}), *page), isPhoto ? 8 : 60);
        EXPECT_EQ(GetVote(comparator, *withPicture({200, 200, 300, 300}), *page), 60);
    }
}

// With 150 and -70 the order of limiting matters: 100 - 70 gives 30, while limiting just the sum
// would give 80. Sums of 190 and -190 lie outside a signed byte, in which they would change their
// sign.
TEST(PairFeatures, AreLimitedVotes)
{
    const struct {
        const char* what;
        std::vector<CComparatorRow> rows;
        int feature;
    } cases[] = {
        {"too high", {voting<250>}, 100},
        {"too low", {voting<-101>}, -100},
        {"each is limited before they add up", {voting<150>, voting<-70>}, 30},
        {"a sum keeps its sign", {voting<100>, voting<90>}, 100},
        {"a negative one too", {voting<-100>, voting<-90>}, -100},
        {"the page size is handed on", {{"", nullptr, CreateComparator<CVoteOfPageWidth>}}, 59},
    };
    const auto context = ContextOf();
    const auto instance = MakeInstance(context, 500);
    // One instance can be both sides of the pair, because the rows here don't look at it.
    const CPairCalculator calculator(context, {59, 84}, {*instance, *instance});
    for (const auto& [what, rows, feature] : cases)
        EXPECT_EQ(calculator.CalculateFeature(rows), feature) << what;
}

TEST(PairFeatures, AllAreRegisteredAndKnowTheirComparators)
{
    const auto context = ContextOf();
    const auto good = MakeInstance(context, 600), bad = MakeInstance(context, 500);
    const CFeaturesSet& all = CPairCalculator::GetAllFeatures();
    // The number has to be changed along with the table when a feature is added or removed.
    ASSERT_EQ(all.Size(), 58);
    // The names are compared as string views, because comparing bare character pointers would
    // compare addresses.
    EXPECT_TRUE(std::ranges::is_sorted(
        GetComparatorsTable(), {}, [](const CComparatorRow& row) { return std::string_view(row.PairFeature); }));

    // The worse instance comes first, so the vote of 7 for 600 against 500 appears here with its
    // sign turned.
    const CObjectFeatures features = CPairCalculator(context, {}, {*bad, *good}).CalculateFeatures(all);
    EXPECT_EQ(features.GetValues()->GetAsDouble(all.Find(u"DocumentModelInstancesPair::DiffByQuality")), -7);

    // An instance against itself must leave every feature at 0; a comparator that favours one side
    // by its position would show up here.
    const CObjectFeatures ofEquals = CPairCalculator(context, {}, {*good, *good}).CalculateFeatures(all);
    for (int i = 0; i < all.Size(); ++i)
        EXPECT_EQ(ofEquals.GetValues()->GetAsDouble(i), 0) << Vtl::ToUtf8(all.GetName(i));
}

// In each row but the last, a later rule would choose the other instance, so the row fails if the
// order of the rules changes. In the tie of 500 against 500, for one, the scaled instance has the
// lower combined quality and still wins, because the other is an empty page.
TEST(InstancesComparator, VotesDecideThenEmptinessThenCombinedQuality)
{
    const auto context = ContextOf();
    // Scaling lowers the combined quality but not the one that votes are based on, which sets the
    // two rules against each other.
    const auto lowered = [&](int quality) { // finds something: else the empty page would be right
        const auto instance =
            MakeInstance(context, quality, {.Blocks = {new CFoundTextBlock(Image::CreateRegion({0, 0, 100, 100}))}});
        instance->ScaleQualityCoefficient(CQuality(512));
        return instance;
    };
    const auto empty = [&](int quality) { return MakeInstance(context, quality, {.Kind = DMK_EmptyPageModel}); };
    const struct {
        const char* what;
        Vtl::CPtr<CDocumentModelInstance> better, worse;
    } cases[] = {
        {"votes before combined quality", lowered(600), MakeInstance(context, 500)},
        {"votes before emptiness", empty(600), MakeInstance(context, 500)},
        {"an empty page loses a tie", lowered(500), empty(500)},
        {"a wrapped one too", lowered(500), MakeInstance(context, 500, {.Kind = DMK_RtlModel, .Wrapped = empty(500)})},
        {"combined quality", MakeInstance(context, 500), lowered(500)},
    };
    const CDocumentModelInstancesComparator comparator(context, {});
    for (const auto& [what, better, worse] : cases) {
        SCOPED_TRACE(what);
        // Besides the right winner, the order must be strict: the loser isn't better, and nothing
        // is better than itself.
        EXPECT_TRUE(comparator.IsBetter(*better, *worse));
        EXPECT_FALSE(comparator.IsBetter(*worse, *better));
        EXPECT_FALSE(comparator.IsBetter(*better, *better));
        // The list runs from worst to best, so the better instance goes behind the worse one, at
        // 1, and the worse one in front, at 0.
        EXPECT_EQ(comparator.GetInsertPosition(*better, {worse}), 1);
        EXPECT_EQ(comparator.GetInsertPosition(*worse, {better}), 0);
    }
}

// The search starts below the first quality that isn't lower, goes up until something beats the
// instance and, if it hasn't moved, goes down until the instance beats something. Ties stop
// neither way. For 150 and "+=+=" it starts at 1, passes the tie, the win and the next tie, and
// ends at 4. For 150 and "-=--" it moves up to 2 and stays, though going back down would take it
// to 0.
TEST(InstancesComparator, SearchesThePositionFromThatByQuality)
{
    // The list has the qualities 100, 200 and so on. The new instance wins (+) or loses (-) against each, or neither.
    const struct {
        const char* what;
        int quality;
        std::string results;
        int position;
    } cases[] = {
        {"empty list", 500, "", 0},
        {"stays", 250, "++--", 2},
        {"up to the first that beats it", 150, "++-+", 2},
        {"up past a tie", 150, "+=+=", 4},
        {"down to the first that it beats", 500, "-+--", 2},
        {"down past a tie", 350, "=-=-", 0},
        {"having moved up it doesn't come down", 150, "-=--", 2},
        {"starts below an equal quality", 200, "+-+-", 1},
    };
    const auto context = ContextOf();
    for (const auto& row : cases) {
        CDocumentModelInstances list;
        for (size_t i = 0; i < row.results.size(); ++i)
            list.Add(MakeInstance(context, 100 * (list.Size() + 1)));
        const auto instance = MakeInstance(context, row.quality);
        // The qualities are 100, 200 and so on, so dividing by 100 and taking 1 away gives the
        // index of the result.
        const auto resultAgainst = [&](const auto& other) { return row.results[other.GetQuality().Value() / 100 - 1]; };
        // The search may ask in either order, so a '-' must read as a win for the other side. A
        // '=' gives false both ways, which is how a tie looks.
        const auto isBetter = [&](const CDocumentModelInstance& first, const CDocumentModelInstance& second) {
            return &first == &*instance ? resultAgainst(second) == '+' : resultAgainst(first) == '-';
        };
        EXPECT_EQ(FindInsertPosition(*instance, list, isBetter), row.position) << row.what;
    }
}

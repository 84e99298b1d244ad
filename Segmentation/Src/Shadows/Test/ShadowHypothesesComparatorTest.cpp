/*
 * Asks ShadowHypothesesComparator which of two hypotheses is better, on one page with text, a
 * picture and a blot from left to right. The fixture builds the page once for each test; the tests
 * then choose how far to the right a hypothesis keeps it, and thereby which of the three is lost.
 */
#include "Shadows/Comparators/ShadowHypothesesComparator.h"

#include "Shadows/Test/ComparedPage.h"

namespace Velmora {

namespace {

const CSRect wholePage(0, 0, 1000, 600);

// A page with lines of text up to column 700, a picture behind them, and a large blot behind that.
class ShadowHypothesesComparator : public testing::Test {
protected:
    ShadowHypothesesComparator()
    {
        for (int i = 0; i < 5; ++i)
            page.AddWord({100, 100 + 50 * i, 700, 120 + 50 * i});
        page.Objects.PictureLikeObjects.Add({{720, 100, 850, 400}, CQuality::BestQuality});
        const Vtl::CPtr<CRasterComponent> blot = new CRasterComponent({900, 100, 950, 150});
        // With text 20 pixels high, four squares are 4 * 400 = 1,600 pixels.
        blot->BlackPixels = 1601; // 4 squares of the text height, and one more
        page.Content->RasterComponents->Add(blot);
        page.BuildLines();
    }

    // The question is a pointer to a member function, so the same code serves both comparisons.
    // The order of the arguments matters: the first is judged against the second.
    template<class TAsk>
    bool ask(const CSRect& first, const CSRect& second, const TAsk& question) const
    {
        CShadowHypotheses hypotheses;
        for (const CSRect& kept : {first, second})
            hypotheses.Add(page.CreateHypothesis(kept));
        const CShadowHypothesesComparator comparator(
            page.Region, page.Create(), nullptr, /*useRegionBounds*/ false, page.Objects, hypotheses);
        return (comparator.*question)(*hypotheses[0], *hypotheses[1]);
    }

    ::Test::CComparedPage page;
};

}

TEST_F(ShadowHypothesesComparator, NoTextIsCutOff)
{
    const auto isFirstBetter = &CShadowHypothesesComparator::IsFirstBetter;
    EXPECT_TRUE(ask(wholePage, {0, 0, 500, 600}, isFirstBetter));
    EXPECT_FALSE(ask({0, 0, 500, 600}, wholePage, isFirstBetter));
    // Equal hypotheses: neither is better, so the comparison is strict.
    EXPECT_FALSE(ask(wholePage, wholePage, isFirstBetter));
}

TEST_F(ShadowHypothesesComparator, NothingIsCutOffWithoutAReason)
{
    // The cut at 980 loses blank paper, the one at 880 also the blot at 900 to 950. The picture,
    // which ends at 850, stays in both.
    for (const CSRect& kept :
        {CSRect(0, 0, 980, 600), CSRect(0, 0, 880, 600)}) { // without a white strip, and a blot in it
        EXPECT_TRUE(ask(wholePage, kept, &CShadowHypothesesComparator::IsFirstBetter)) << kept;
        EXPECT_FALSE(ask(kept, wholePage, &CShadowHypothesesComparator::IsFirstBetter)) << kept;
    }
}

TEST_F(ShadowHypothesesComparator, AReferenceProtectsPicturesAndText)
{
    // The second hypothesis is the reference. It isn't better for the blot alone, but it is once
    // the cut at 710 loses the picture, although the text up to 700 is still complete.
    const auto isReferenceBetter = &CShadowHypothesesComparator::IsReferenceBetter;
    EXPECT_FALSE(ask(wholePage, wholePage, isReferenceBetter));
    EXPECT_FALSE(ask({0, 0, 880, 600}, wholePage, isReferenceBetter));
    EXPECT_TRUE(ask({0, 0, 710, 600}, wholePage, isReferenceBetter));
}

}

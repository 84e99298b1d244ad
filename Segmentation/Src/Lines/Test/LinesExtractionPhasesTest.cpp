// What needs kernels that are placed by hand.

#include "Lines/Extraction/Phases.h"
#include "Lines/Test/ExtractorPage.h"
#include "Toolset/Test/Canvas.h"

using namespace Velmora;
using namespace Velmora::LinesExtraction;
using ::Test::CExtractorPage;

namespace {

using CRects = std::vector<CSRect>;

// A run in which the kernels have got their letters.
class CSeededRun {
public:
    // Without ink the page is made from the words. Otherwise the given page supplies the image,
    // while the words still come from the first argument.
    CSeededRun(
        const CExtractorPage& words, const CIntervals& kernels, const Vtl::CPtr<Corvaine::IPageObjects>& ink = {})
        : page(ink ? ink : words.Create()),
          run(*words.Region, *page, options,
              {words.Content->WordFragments->begin(), words.Content->WordFragments->end()})
    {
        // The kernels have to be in place before the seeding, which makes the candidates from
        // them.
        run.Kernels = kernels;
        SeedCandidates(run);
    }

    CRun* operator->() { return &run; }
    operator CRun&() { return run; }
    void DropEmpty()
    {
        run.DropCandidates([](const CLineCandidate& candidate) { return candidate.GetWords().empty(); });
    }
    CRects GetRects() const
    {
        CRects rects;
        for (const CLineCandidate& candidate : run.Candidates)
            rects.push_back(candidate.GetRect());
        return rects;
    }

private:
    // The run is constructed from the options and the page, so both must be declared before it:
    // members are initialised in the order of their declaration.
    const CLinesExtractorOptions options;
    const Vtl::CPtr<Corvaine::IPageObjects> page;
    CRun run;
};

// Makes the ink one tall word of the page. The answer has its image.
Vtl::CPtr<Corvaine::IPageObjects> addTallWord(CExtractorPage& page, const CRects& blots)
{
    ::Test::CCanvas canvas(1000, 600, 72);
    // At 72 dpi a point is a pixel, so the blots can be given in the coordinates of the page.
    for (const CSRect& blot : blots)
        canvas.Fill(blot.left, blot.top, blot.right, blot.bottom);
    const auto objects = Corvaine::IPageObjects::Create(canvas.GetImage(Image::IT_BlackWhite));
    const Vtl::CPtr<CRasterObjectInfo> ink = new CRasterObjectInfo;
    for (const auto& component : *objects->GetContent()->RasterComponents)
        ink->Add(component);
    // The word has to be added before a run is made, since the run copies the list of words.
    page.Add(GetBoundingRect(ink->Components), 0)->RasterInfo = ink;
    return objects;
}

// Stands in for the mark that FindKernels would set, as these tests give their kernels by hand. It
// relies on the tall word being the last one added.
const CWordFragment& markLastWordTall(const CExtractorPage& page)
{
    const CWordFragment& word = *page.Content->WordFragments->end()[-1];
    word.Mark |= WM_Tall;
    return word;
}

}

TEST(LinesExtractionPhases, MarksWordsThatReachWellIntoTwoKernels)
{
    CExtractorPage page;
    page.AddLine(100);
    page.AddLine(140);
    // The lines fill the rows 100 to 120 and 140 to 160. This word reaches 3 rows into each, while
    // the next two reach only 2 rows into one of them.
    const auto tall = page.Add({410, 117, 420, 143}, 0);
    const auto upper = page.Add({430, 100, 440, 142}, 0), lower = page.Add({450, 118, 460, 160}, 0);
    CSeededRun run(page, {});
    FindKernels(run);
    EXPECT_TRUE(IsTall(*tall));
    EXPECT_FALSE(IsTall(*upper));
    EXPECT_FALSE(IsTall(*lower));
}

TEST(LinesExtractionPhases, RejectsTheRowsOfEmptyKernelsFromLineToLine)
{
    CExtractorPage page;
    page.AddLine(100);
    page.AddLine(300);
    CSeededRun run(page, {{30, 40}, {100, 120}, {170, 180}, {220, 230}, {300, 320}, {400, 410}});
    run.DropEmpty();
    RejectRowsOfEmptyCandidates(run);
    // The two empty kernels between the lines give one strip, not two. It begins right at the end
    // of the upper line, 120, and stops a row before the lower one, at 299.
    EXPECT_EQ(run->RejectedStrips, (CIntervals{{1, 99}, {120, 299}, {320, 600}}));
}

TEST(LinesExtractionPhases, CutsARangeToItsWordsOrRejectsIt)
{
    CExtractorPage page;
    page.AddLine(100);
    page.AddLine(200);
    // The first kernel exceeds its words by a row at each side and is cut to them. The second
    // begins 2 rows below the top of its words, and its candidate is rejected with all the rows of
    // both, 200 to 222.
    CSeededRun run(page, {{99, 121}, {202, 222}});
    CheckCoverage(run);
    ASSERT_EQ(run->Candidates.Size(), 1);
    EXPECT_EQ(run->Candidates[0].GetRange(), CSInterval(100, 120));
    EXPECT_EQ(run->RejectedStrips, (CIntervals{{200, 222}}));
    EXPECT_FALSE(IsTaken(*run->Words.back()));
}

TEST(LinesExtractionPhases, ANumeralLineGetsTheStrokesOfTheCandidatesThatItReplaces)
{
    CExtractorPage page;
    page.Language->Languages = {"zh"};
    page.AddLine(100);
    page.AddSolid({200, 152, 218, 155}, 1024, 0);
    page.AddSolid({200, 163, 218, 166}, 0, 0);
    const auto other = page.AddWord({500, 152, 505, 155});
    CSeededRun run(page, {{100, 120}, {152, 155}});
    // Makes sure that the candidate of the kernel 152 to 155 had the word. Otherwise the last
    // check would hold without the replacement having freed anything.
    ASSERT_TRUE(IsTaken(*other));
    AddCjkNumeralLines(run);
    EXPECT_EQ(run.GetRects(), (CRects{{200, 100, 400, 120}, {200, 152, 218, 166}}));
    EXPECT_FALSE(IsTaken(*other));
}

TEST(LinesExtractionPhases, NumeralsJoinTheLineThatTheyStandIn)
{
    CExtractorPage page;
    page.Language->Languages = {"zh"};
    page.AddLine(100);
    for (const int left : {150, 175, 600})
        page.AddSolid({left, 107, left + 18, 113}, 0, 0);
    page.AddSolid({405, 108, 423, 111}, 0, 0);
    CSeededRun run(page, {{100, 120}});
    AddCjkNumeralLines(run);
    // The strokes at 150, 175 and 405 follow one another and the line at distances of 5 to 7
    // pixels. The one at 600 is 177 pixels behind the new end, 423, and stays out.
    EXPECT_EQ(run.GetRects(), (CRects{{150, 100, 423, 120}}));
}

TEST(LinesExtractionPhases, SplitsTallWords)
{
    // Two blots fill the rows of the kernels, and a link 2 pixels wide joins them. In the first
    // case a bump divides the link, so the longest thin stretch is rows 126 to 139, with the cut
    // in the middle, at 132. In the third case 274 pixels lie between the kernels and only 80
    // inside them.
    const CSRect upper(405, 100, 420, 120), lower(405, 140, 420, 160), link(410, 120, 412, 140);
    const CIntervals kernels{{100, 120}, {140, 160}};
    const struct {
        const char* what;
        CRects ink;
        CIntervals kernels;
        CRects parts;
    } cases[] = {
        {"in the longest thin stretch", {upper, lower, link, {408, 124, 414, 126}}, kernels,
            {{405, 100, 420, 132}, {405, 132, 420, 160}}},
        {"kernels that touch", {upper, lower, link}, {{100, 130}, {130, 160}},
            {{405, 100, 420, 130}, {405, 130, 420, 160}}},
        {"mostly between the kernels", {{410, 100, 412, 160}, {405, 121, 420, 139}}, kernels, {}},
        {"no ink in one kernel", {upper, {405, 161, 420, 165}}, kernels, {}},
        {"a part that fits no line", {upper, lower, link, {410, 160, 412, 220}}, kernels, {}},
    };
    for (const auto& [what, ink, kernels, parts] : cases) {
        SCOPED_TRACE(what);
        CExtractorPage page;
        page.AddLine(100);
        page.AddLine(140);
        const auto image = addTallWord(page, ink);
        CSeededRun run(page, kernels, image);
        const CWordFragment& word = markLastWordTall(page);
        SplitTallFragments(run);
        EXPECT_EQ(::Test::RectsOfAll(run->WordParts), parts);
        // A split is all or nothing: the word is taken if both parts found a line, and otherwise
        // it stays free and the lines still end at 400.
        EXPECT_EQ(IsTaken(word), !parts.empty());
        for (const CSRect& line : run.GetRects())
            EXPECT_EQ(line.right, parts.empty() ? 400 : 420);
    }
}

TEST(LinesExtractionPhases, ASplitFailsOnAPartWithoutInk)
{
    CExtractorPage page;
    page.AddLine(100);
    page.AddLine(140);
    // Its rectangle ends where the third kernel begins, its ink far above.
    const auto image = addTallWord(page, {{405, 100, 420, 160}});
    const auto word = page.Add({405, 100, 420, 180}, 0);
    // Borrows the ink of the word before, which ends at row 160, so the rows 160 to 180 of this
    // word are empty.
    word->RasterInfo = page.Content->WordFragments->end()[-2]->RasterInfo;
    CSeededRun run(page, {{100, 120}, {140, 160}, {180, 200}}, image);
    run.DropEmpty();
    markLastWordTall(page);
    SplitTallFragments(run);
    EXPECT_FALSE(IsTaken(*word));
    // The failed split must leave no part behind, not even one that would have fitted its line.
    EXPECT_TRUE(run->WordParts.empty());
}

TEST(LinesExtractionPhases, APartBringsBackACandidateWithThoseOfItsWordsThatAreFree)
{
    CExtractorPage page;
    const auto takenMeanwhile = page.AddWord({100, 100, 150, 120});
    page.AddLine(100);
    page.AddLine(140);
    const auto image = addTallWord(page, {{405, 100, 420, 120}, {410, 120, 412, 140}, {405, 140, 420, 160}});
    CSeededRun run(page, {{100, 120}, {140, 160}}, image);
    // Rejecting the upper candidate leaves a kernel without a line, and marking its first word as
    // taken acts as if another line had got it since.
    run->RejectCandidates([](const CLineCandidate& candidate) { return candidate.GetRange().start == 100; });
    takenMeanwhile->Mark |= WM_Taken;
    markLastWordTall(page);
    SplitTallFragments(run);
    // The upper line begins at 200, not at 100, because the taken word doesn't return. The link is
    // thin in the rows 120 to 139, and the cut is in the middle, at 129.
    EXPECT_EQ(run.GetRects(), (CRects{{200, 100, 420, 129}, {200, 129, 420, 160}}));
}

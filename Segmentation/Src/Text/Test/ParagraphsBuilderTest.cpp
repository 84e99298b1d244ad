/*
 * Checks how text lines are gathered into paragraphs, from the whole builder down to the judge
 * that scores a reading of the page and the selection that picks one. The builder tests hand over
 * a record of lines and drop caps, which BuildParagraphs changes in place, and compare the
 * returned paragraphs with what the record holds afterwards. What they guard above all is
 * conservation: a word ends up in a line or among the leftovers, a drop cap in a paragraph or set
 * aside. The judge and selection tests bypass the builder and measure made-up lines against given
 * layouts, so their numbers can be followed by hand.
 */
#include "Text/Paragraphs/ParagraphsBuilder.h"

#include "Text/Paragraphs/HypothesisSelection.h"
#include "Text/Test/TextLines.h"
#include "Toolset/Src/Geometry/RectOrders.h"
#include "Toolset/Test/DrawnPage.h"

#include <gtest/gtest.h>
#include <random>
#include <set>

namespace Velmora::Paragraphs {

namespace {

using enum TParagraphOrigin;

CExtractedLines recordOf(CLineObjects lines, CDropCaps dropCaps = {})
{
    return {std::move(lines), std::move(dropCaps), {}, {}};
}

// Words are told apart by address, not by text, and the multiset keeps duplicates: a word that
// sits both in a line and among the leftovers counts twice and makes a comparison fail. The
// components of a drop cap enter only once they have become leftovers.
std::multiset<const CWordFragment*> wordsOf(const CExtractedLines& extracted)
{
    std::multiset<const CWordFragment*> words(extracted.LeftoverFragments.begin(), extracted.LeftoverFragments.end());
    for (const auto& line : extracted.Lines)
        words.insert(line->GetFragments().begin(), line->GetFragments().end());
    return words;
}

// A drawn row is 10 pixels high, so the rows with index 2 to 5 give the interval from 20 to 60.
// The first line has six blanks on either side within the 20 columns and is read as centred; the D
// lines have six on the left but four on the right and come out as a justified inset.
TEST(ParagraphsBuilder, ReadsAColumn)
{
    const auto page = Corvaine::IPageObjects::Create(::Test::DrawPage({
        "      AAAAAAAA", //
        "",
        "  BBBBBBBBBBBBBBBBBB",
        "BBBBBBBBBBBBBBBBBBBB",
        "BBBBBBBBBBBBBBBBBBBB",
        "BBBBBBB",
        "  CCCCCCCCCCCCCCCCCC",
        "CCCCCCCCCCCC",
        "",
        "      DDDDDDDDDD",
        "      DDDDDDDDDD",
        "      DDDDDDDDDD",
        "",
        "  EEEEEEEEEEEEEEEEEE",
        "EEEEEEEEEEEEEEEEEEEE",
        "EEEEEEEEEEEEEEEEEEEE",
        "EEEEEEEEEEEEEEEEEEEE",
        "EEEEEEEEEEEEEEEEEEEE",
    }));
    const auto read = [&](CParagraphsBuilderOptions options) {
        // The record is made anew for each call because BuildParagraphs changes it.
        CExtractedLines extracted = recordOf(::Test::LinesOfDrawnPage(*page));
        std::vector<std::tuple<CSInterval, TTextAlignment, TParagraphOrigin>> paragraphs;
        for (const auto& paragraph : CParagraphsBuilder(*page, options).BuildParagraphs(extracted).Paragraphs)
            paragraphs.emplace_back(GetRows(paragraph->GetRect()), paragraph->GetAlignment(), paragraph->GetOrigin());
        return paragraphs;
    };
    decltype(read({})) expected = {{{0, 10}, TA_Center, Block}, {{20, 60}, TA_LeftAndRight, Body},
        {{60, 80}, TA_LeftAndRight, Body}, {{90, 120}, TA_LeftAndRight, Inset}, {{130, 180}, TA_LeftAndRight, Body}};
    EXPECT_EQ(read({}), expected);
    // With small clusters skipped, the single line on top is still returned, but as a leftover
    // without alignment; the other four paragraphs must not change.
    expected[0] = {{0, 10}, TA_Undefined, Leftover};
    EXPECT_EQ(read({.SkipSmallClusters = true}), expected);
}

// A drop cap without lines stays in the record and isn't set aside either, so the caller finds its
// input as it was.
TEST(ParagraphsBuilder, NoLinesChangeNothing)
{
    const auto page = ::Test::CreateBlankPage();
    CExtractedLines extracted = recordOf({}, {::Test::MakeDropCap(*page, {0, 0, 30, 30})});
    const CBuiltParagraphs built = CParagraphsBuilder(*page).BuildParagraphs(extracted);
    EXPECT_TRUE(built.Paragraphs.empty() && built.SetAsideDropCaps.empty());
    EXPECT_EQ(extracted.DropCaps.Size(), 1);
}

TEST(ParagraphsBuilder, WeakParagraphsAreDissolved)
{
    const auto page = ::Test::CreateBlankPage();
    const CLineObjects lines = ::Test::MakeLines(
        *page, {{0, 0, 200, 10}, {0, 20, 200, 30}, {0, 40, 200, 50}, {40, 100, 200, 110}, {40, 120, 200, 130}});
    // Only the last two lines get a low quality. The drop cap to their left spans the same rows,
    // 100 to 130, so it joins their paragraph and shares its fate.
    lines[3]->SetQuality(CQuality(100));
    lines[4]->SetQuality(CQuality(100));
    const CDropCaps dropCaps = {::Test::MakeDropCap(*page, {0, 100, 30, 130})};

    CExtractedLines extracted = recordOf(lines, dropCaps);
    CBuiltParagraphs built = CParagraphsBuilder(*page, {.KeepWeakParagraphs = true}).BuildParagraphs(extracted);
    ASSERT_EQ(built.Paragraphs.Size(), 2);
    EXPECT_EQ(built.Paragraphs[1]->GetDropCap(), dropCaps[0]);
    // Keeping the weak paragraph leaves the record unchanged, which lets the second call below
    // start from the same input.
    EXPECT_EQ(extracted.Lines, lines);
    EXPECT_EQ(extracted.DropCaps, dropCaps);
    EXPECT_TRUE(built.SetAsideDropCaps.empty() && extracted.LeftoverFragments.empty());

    built = CParagraphsBuilder(*page).BuildParagraphs(extracted);
    ASSERT_EQ(built.Paragraphs.Size(), 1);
    // Dissolving takes the weak lines out of the record and puts their words among the leftovers
    // in line order, followed by the component of the drop cap. The drop cap itself is handed back
    // as set aside.
    EXPECT_EQ(extracted.Lines, CLineObjects(lines.begin(), lines.begin() + 3));
    EXPECT_EQ(extracted.LeftoverFragments, (CLineDocumentModelObject::CFragments{lines[3]->GetFragments()[0],
                                               lines[4]->GetFragments()[0], dropCaps[0]->GetComponents()[0]}));
    EXPECT_EQ(built.SetAsideDropCaps, dropCaps);
    EXPECT_TRUE(extracted.DropCaps.empty());
}

TEST(ParagraphsBuilder, WordsSurviveWhenNoHypothesisWins)
{
    // The only edge is that of the last two lines, and the others stick out of it by more than all lines measure.
    const auto page = ::Test::CreateBlankPage();
    CExtractedLines extracted = recordOf(::Test::MakeLines(
        *page, {{0, 0, 100, 10}, {40, 20, 200, 30}, {80, 40, 130, 50}, {500, 60, 520, 70}, {500, 80, 560, 90}}));
    const auto words = wordsOf(extracted);
    EXPECT_TRUE(CParagraphsBuilder(*page).BuildParagraphs(extracted).Paragraphs.empty());
    // With no lines left in the record, equal words can only mean that they are all among the
    // leftover fragments.
    EXPECT_TRUE(extracted.Lines.empty());
    EXPECT_EQ(wordsOf(extracted), words);
}

// Lines that overlap or end in the same row, specks at their ends, drop caps anywhere.
CExtractedLines scatterLines(const Corvaine::IPageObjects& page, std::mt19937& random)
{
    const auto pick = [&](std::vector<int> values) { return values[random() % values.size()]; };
    CExtractedLines extracted;
    // The step between two bottoms makes the cases: 0 lets two lines end in the same row, 5 makes
    // them overlap since a word is at least 10 high, 20 is the usual distance and 45 leaves a wide
    // gap.
    for (int count = 1 + random() % 20, bottom = 30; count > 0; --count, bottom += pick({0, 5, 20, 20, 20, 20, 45})) {
        // The left edge is 200 at most and the right one 210 at least, so a word is never narrower
        // than 10 pixels.
        const CSRect word(
            pick({50, 50, 51, 80, 200}), bottom - pick({10, 10, 11, 20}), pick({210, 300, 400, 401}), bottom);
        Vtl::CArray<CSRect> words = {word};
        if (random() % 4 == 0)
            words.Add({word.left - 20, bottom - 1, word.left - 18, bottom});
        extracted.Lines.Add(::Test::MakeLineOfWords(page, words));
        if (random() % 8 == 0)
            extracted.DropCaps.Add(::Test::MakeDropCap(page, {0, word.top, 25, word.top + 30}));
    }
    return extracted;
}

TEST(ParagraphsBuilder, NothingIsLostOrDoubled)
{
    const auto page = ::Test::CreateBlankPage();
    std::mt19937 random(11);
    for (int round = 0; round < 500; ++round) {
        SCOPED_TRACE(round);
        CExtractedLines extracted = scatterLines(*page, random);
        // Words and drop caps are noted before the call, since BuildParagraphs moves them about in
        // the record.
        const auto words = wordsOf(extracted);
        const CDropCaps dropCaps = extracted.DropCaps;
        const auto [paragraphs, setAside] =
            CParagraphsBuilder(*page, {.KeepWeakParagraphs = true}).BuildParagraphs(extracted);

        CLineObjects lines;
        CDropCaps held;
        for (const auto& paragraph : paragraphs) {
            lines.AppendArray(paragraph->GetLines());
            if (paragraph->GetDropCap() != nullptr)
                held.Add(paragraph->GetDropCap());
        }
        // The lines of the paragraphs must be exactly those left in the record, so none is shared
        // by two paragraphs or belongs to none. The same holds for the drop caps, and those held
        // and those set aside together must give back the original ones.
        ASSERT_TRUE(std::ranges::is_sorted(paragraphs, ByTop));
        ASSERT_EQ(wordsOf(extracted), words);
        ASSERT_TRUE(std::ranges::is_permutation(lines, extracted.Lines));
        ASSERT_TRUE(std::ranges::is_permutation(held, extracted.DropCaps));
        held.AppendArray(setAside);
        ASSERT_TRUE(std::ranges::is_permutation(held, dropCaps));
    }
}

// From 100 to 500. With 8 lines at 100 dpi an edge has a tolerance of 12 pixels.
const CTextLayout pageLayout{9, 10, TA_LeftAndRight, 100, 500, 300};

// Lines are 10 pixels high and start 20 apart, so four of them from row 0 end at row 70.
Vtl::CPtr<CParagraphDocumentModelObject> makeParagraph(
    CSInterval columns, int top, int linesCount, TTextAlignment alignment, TParagraphOrigin origin)
{
    Vtl::CArray<CSRect> rects;
    for (int i = 0; i < linesCount; ++i)
        rects.Add({columns.start, top + 20 * i, columns.end, top + 20 * i + 10});
    const auto paragraph = ::Test::MakeParagraph(::Test::MakeLines(*::Test::CreateBlankPage(), rects), alignment);
    paragraph->SetOrigin(origin);
    return paragraph;
}

// The two directions have different limits. A body becomes an inset when the edge or centre it is
// aligned to lies 31 pixels inside that of the page, but not at 30; an inset becomes a body again
// when it is off by 3, but not by 4. What lies between keeps its origin, so small shifts don't
// flip it. For a centred paragraph the middle counts: 200 to 338 has its centre at 269, 31 away
// from 300. Sticking out, as from 20, doesn't make a body an inset.
TEST(HypothesisJudge, RecheckOrigin)
{
    const struct {
        CSInterval columns;
        int linesCount;
        TTextAlignment alignment;
        TParagraphOrigin before, after;
    } cases[] = {
        {{130, 300}, 2, TA_Left, Body, Body},
        {{131, 500}, 2, TA_Left, Body, Inset},
        {{20, 500}, 2, TA_Left, Body, Body},
        {{100, 469}, 2, TA_LeftAndRight, Body, Inset},
        {{100, 469}, 1, TA_Right, Body, Body},
        {{200, 338}, 2, TA_Center, Body, Inset},
        {{200, 400}, 2, TA_Undefined, Body, Body},
        {{200, 400}, 2, TA_Left, Block, Block},
        {{103, 300}, 2, TA_Left, Inset, Body},
        {{96, 300}, 2, TA_Left, Inset, Inset},
        {{100, 496}, 2, TA_LeftAndRight, Inset, Inset},
        {{200, 497}, 2, TA_Right, Inset, Body},
        {{200, 400}, 2, TA_Center, Inset, Body},
        {{100, 500}, 2, TA_Undefined, Inset, Inset},
    };
    const CSeparatorsBetweenLines noRules;
    const CHypothesisJudge judge(pageLayout, 8, 100, noRules);
    for (const auto& [columns, linesCount, alignment, before, after] : cases)
        EXPECT_EQ(judge.RecheckOrigin(*makeParagraph(columns, 0, linesCount, alignment, before)), after)
            << columns << " aligned " << alignment;
}

// The origin passed in doesn't settle a case. The paragraph from 200 to 800 comes as a body, but
// begins 100 inside the left edge and loses nothing; the one from 100 to 900 comes as an inset,
// yet begins at the edge and loses the half that sticks out, from 960 to 480. A rule from 69 to 71
// reaches below the last line, which ends at 70, and so counts as outside.
TEST(HypothesisJudge, CalculateQuality)
{
    const auto body = [](CSInterval columns, int top, int linesCount) {
        return makeParagraph(columns, top, linesCount, TA_LeftAndRight, Body);
    };
    // The indent moves the expected start of the first line to 300, but the line still runs from
    // 100 to 500. Half of it sticks out, an eighth of the four lines together: 960 * 7/8 = 840.
    const auto indented = body({100, 500}, 0, 4);
    indented->SetFirstLineIndent(200);
    const struct {
        const char* what;
        CParagraphs paragraphs;
        std::vector<int> ruleTops;
        int quality;
    } cases[] = {
        {"nothing", {}, {}, 0},
        {"one of four lines", {body({100, 500}, 0, 4)}, {}, 960},
        {"two of two", {body({100, 500}, 0, 2), body({100, 500}, 40, 2)}, {}, 896},
        {"leftover", {makeParagraph({0, 800}, 0, 4, TA_Undefined, Leftover)}, {}, 768},
        {"half of it sticks out", {body({0, 800}, 0, 4)}, {}, 480},
        {"an inset may stick out", {body({200, 800}, 0, 4)}, {}, 960},
        {"unless it begins at the edge", {makeParagraph({100, 900}, 0, 4, TA_Left, Inset)}, {}, 480},
        {"the first line alone sticks out of the indent", {indented}, {}, 840},
        {"a rule within", {body({100, 500}, 0, 4)}, {14}, 960},
        {"a rule outside", {body({100, 500}, 0, 4)}, {69}, 767},
        {"seven of eight within", {body({100, 500}, 0, 4)}, {11, 14, 17, 31, 34, 37, 54, 80}, 840},
    };
    for (const auto& [what, paragraphs, ruleTops, quality] : cases) {
        // The rules are listed by plain pointers, so this array has to keep them alive until the
        // judge is done.
        Vtl::CArray<Vtl::CPtr<const CBlackSeparator>> owned;
        CSeparatorsBetweenLines rules;
        for (const int top : ruleTops) {
            owned.Add(new CBlackSeparator({100, top, 500, top + 2}, false, CQuality::BestQuality));
            rules.Separators.Add(&*owned.back());
        }
        EXPECT_EQ(CHypothesisJudge(pageLayout, 8, 100, rules).CalculateQuality(paragraphs), quality) << what;
    }
}

// On a tie the earlier hypothesis stays, so the order of the list decides between left and right
// alignment, which score alike here.
TEST(HypothesisSelection, FirstOfTheBestWins)
{
    const auto page = ::Test::CreateBlankPage();
    const CLineObjects lines = ::Test::MakeLines(*page, {{100, 0, 500, 10}, {100, 20, 500, 30}, {100, 40, 500, 50}});
    const auto layout = [](TTextAlignment alignment, int left) {
        return CTextLayout{10, 10, alignment, left, 500, (left + 500) / 2};
    };
    // The clusters differ in nothing but their alignment, and a hypothesis refers to them by
    // index: {1} is the left-aligned one.
    const Vtl::CArray<CTextClusterHypothesis> clusters = {
        {0, layout(TA_Undefined, 100)}, {0, layout(TA_Left, 100)}, {0, layout(TA_Right, 100)}};
    const CParagraphsHypothesis unaligned{pageLayout, {0}}, left{pageLayout, {1}}, right{pageLayout, {2}};
    // It shares its cluster with the hypothesis named left, but its page begins at 0 instead of
    // 100. The lines from 100 are thus an inset here and a body there, and the origin must come
    // from the winner, whichever was examined last.
    const CParagraphsHypothesis setIn{layout(TA_Left, 0), {1}};
    const struct {
        const char* what;
        Vtl::CArray<CParagraphsHypothesis> hypotheses;
        TTextAlignment alignment;
        TParagraphOrigin origin;
    } cases[] = {
        {"a better one comes later", {unaligned, left, right}, TA_Left, Body},
        {"a worse one comes later", {right, left, unaligned}, TA_Right, Body},
        {"the winner decides the origin of a shared paragraph", {setIn, left}, TA_Left, Inset},
        {"the loser doesn't", {left, setIn}, TA_Left, Body},
    };
    const CSeparatorsBetweenLines noRules;
    for (const auto& [what, hypotheses, alignment, origin] : cases) {
        SCOPED_TRACE(what);
        const auto best = SelectParagraphsHypothesis({clusters, hypotheses}, {{lines}}, {*page, noRules});
        ASSERT_TRUE(best && best->Paragraphs.Size() == 1);
        EXPECT_EQ(best->Paragraphs[0]->GetAlignment(), alignment);
        EXPECT_EQ(best->Paragraphs[0]->GetOrigin(), origin);
    }
}

}

}

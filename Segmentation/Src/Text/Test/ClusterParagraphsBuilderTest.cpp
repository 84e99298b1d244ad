/*
 * Checks how a cluster of lines is divided into paragraphs under a given layout, and what happens
 * to specks that stick out of the lines. The rule cases draw pages from rows of letters and
 * compare a short description of the result, while the trimming cases place words at exact pixels.
 * Lines, paragraphs and removed fragments come back together, and the checks rely on their
 * agreement: a trimmed line takes the place of the old one in the list, and its lost words turn up
 * among the removed ones. A random test at the end holds this for odd input.
 */
#include "Text/Paragraphs/ClusterParagraphsBuilder.h"

#include "Text/Paragraphs/ParagraphsBuilder.h"
#include "Text/Test/TextLines.h"
#include "Toolset/Test/DrawnPage.h"

#include <gtest/gtest.h>
#include <random>
#include <set>

namespace Velmora::Paragraphs {

namespace {

// Drawn lines are 7 pixels high, and may miss an edge by 6 to 9 pixels: less than a cell. The text is 16 cells wide.
CTextLayout layoutOf(TTextAlignment alignment, Vtl::CArray<int> indents = {}, int lineHeight = 7)
{
    // After the line height come the space between lines, the alignment, the left and right edge,
    // the centre and the indents of first lines. The edges and the centre are filled in for each
    // alignment, also where it uses only one of them.
    return {lineHeight, 3, alignment, 0, 160, 80, std::move(indents)};
}

Vtl::CPtr<Corvaine::IPageObjects> drawPage(const std::vector<std::string>& rows)
{
    return Corvaine::IPageObjects::Create(::Test::DrawPage(rows));
}

CClusterParagraphs build(
    const CLineObjects& lines, const CTextLayout& layout, const CDropCaps& dropCaps = {}, bool skipSmall = false)
{
    // The page is taken from the first line, so there must be at least one.
    return BuildClusterParagraphs(lines, dropCaps, layout, {*lines[0]->GetSource(), {}, skipSmall});
}

// For each paragraph its origin, its alignment, its first and its last line: "body justified 0-2, leftover 3-3".
std::string describe(const CClusterParagraphs& result)
{
    // Both tables are indexed by the values of their enumerations and must be kept in the same
    // order; an undefined alignment adds no word.
    const char* const origins[] = {"leftover ", "body ", "inset ", "block "};
    const char* const alignments[] = {"", "left ", "right ", "justified ", "centred "};
    const auto indexOf = [&](const auto& line) {
        // Looks the line up in the result instead of the input, as trimming may have put a new
        // line object in the old one's place. A line that is missing there would show as the
        // number of lines.
        return std::to_string(std::ranges::find(result.Lines, line) - result.Lines.begin());
    };
    std::string text;
    // Keeps the order in which the builder returns the paragraphs, which need not be that of the
    // page: one case below expects 0-2 and 6-7 before 3-4.
    for (const auto& paragraph : result.Paragraphs) {
        text += std::string(text.empty() ? "" : ", ") + origins[static_cast<int>(paragraph->GetOrigin())] +
                alignments[paragraph->GetAlignment()] + indexOf(paragraph->GetLines().front()) + "-" +
                indexOf(paragraph->GetLines().back());
    }
    return text;
}

TEST(ClusterParagraphsBuilder, Rules)
{
    const CTextLayout left = layoutOf(TA_Left), justified = layoutOf(TA_LeftAndRight, {20});
    const struct {
        const char* what;
        // The line height decides what counts as large type: the drawn lines of 7 pixels are large
        // against a layout of 5 and small against one of 8.
        CTextLayout layout;
        std::vector<std::string> rows;
        const char* paragraphs;
    } cases[] = {
        // clang-format off
        {"no alignment", layoutOf(TA_Undefined),
            {"AAAA",
             "      BBB"}, "body 0-1"},
        {"all lines beyond the layout", left,
            {"                  AAAA",
             "                  BBBBBBBB"}, "leftover 0-1"},
        {"indents and short lines part justified text", justified,
            {"  AAAAAAAAAAAAAA",
             "AAAAAAAAAAAAAAAA",
             "AAAAAA",
             "  BBBBBBBBBBBBBB",
             "BBBBBBBBB",
             "  CCCCC",
             "DDDDDDDDDDDDDDDD",
             "DDDD"}, "body justified 0-2, body justified 6-7, body justified 3-4, body justified 5-5"},
        {"a last line must not stick out", justified,
            {"AAAAAAAAAAAAAAAA",
             "AAAAAAAAAAAAAAAA",
             "BBBBBBBBBBBBBBBBB"}, "body justified 0-1, leftover 2-2"},
        {"ragged text with indents", layoutOf(TA_Left, {20}),
            {"  AAAAAAAAAA",
             "AAAAAAAAAAAAAAA",
             "  BBBBBBBBBBB",
             "BBBBB"}, "body left 0-1, body left 2-3"},
        {"without indents there are no first lines", left,
            {"  AAAAAAAAAA",
             "AAAAAAAAAAAAAAA",
             "AAAAAA"}, "body left 1-2, leftover 0-0"},
        {"right edge", layoutOf(TA_Right),
            {"      AAAAAAAAAA",
             "  AAAAAAAAAAAAAA",
             "BBB"}, "body right 0-1, leftover 2-2"},
        {"centre", layoutOf(TA_Center),
            {"    AAAAAAAA",
             " AAAAAAAAAAAAAA",
             "BBB"}, "body centred 0-1, leftover 2-2"},

        {"a quotation has its own edges and indents", left,
            {"AAAAAAAAAAAAAAAA",
             "AAAAAAA",
             "    BBBBBBBBBBB",
             "  BBBBBBBBBBBBB",
             "  BBBBB",
             "    CCCCCCCCCCC",
             "  CCCCCCCCCCCCC",
             "  CCC",
             "  DDDDDDDDDDDDD"}, "body left 0-1, inset justified 2-4, inset justified 5-7, inset justified 8-8"},
        {"two short lines in a row spoil a justified inset", left,
            {"   AAAAAAAAAAAA",
             "   AAAAAAAAAAAA",
             "   AAAAAAAAAAAA",
             "   AAAAAAA",
             "   AAA"}, "leftover 0-4"},
        {"an inset can't end with a first line", left,
            {"  AAAAAAAAAAAAAA",
             "  AAAAAAA",
             "    AAAAAAAAAA"}, "leftover 0-2"},
        {"centred and right-aligned insets", left,
            {"   AAAAAAAA",
             "     AAAA",
             "BBBBBBBBBBBBBBBB",
             "BBBBB",
             "    CCCCCCCCCC",
             "       CCCCCCC",
             "          CCCC"}, "body left 2-3, inset centred 0-1, inset right 4-6"},
        {"set in from the right edge only", layoutOf(TA_Right),
            {"AAAAAAAAAA",
             "AAAAA"}, "inset left 0-1"},

        {"a centred heading", left,
            {"   AAAAAAAAAA",
             "     AAAAAA"}, "block centred 0-1"},
        {"six lines are no heading", left,
            {" AAAAAAAAAAAAAA",
             "  AAAAAAAAAAAA",
             "   AAAAAAAAAA",
             "    AAAAAAAA",
             "     AAAAAA",
             "      AAAA"}, "inset centred 0-5"},
        {"a full line isn't centred", left, {"AAAAAAAAAAAAAAAA"}, "leftover 0-0"},
        {"large type at the left edge", layoutOf(TA_LeftAndRight, {}, 5),
            {"AAAAAAA",
             "AAAAAAAAAA"}, "block left 0-1"},
        {"large type with a label", layoutOf(TA_Right, {}, 5),
            {"A BBBBBBB",
             " BBBBB"}, "block left 0-1"},
        {"large type anywhere", layoutOf(TA_Right, {}, 5),
            {"AAAAAAAAA",
             " BBBBB"}, "block right 0-1"},
        {"a centred line above the text", left,
            {"     AAAAAA",
             "BBBBBBBBBBBBBBB",
             "BBBBB"}, "body left 1-2, block centred 0-0"},
        {"but not in smaller type", layoutOf(TA_Left, {}, 8),
            {"     AAAAAA",
             "BBBBBBBBBBBBBBB",
             "BBBBB"}, "body left 1-2, leftover 0-0"},
        // clang-format on
    };
    for (const auto& [what, layout, rows, paragraphs] : cases) {
        SCOPED_TRACE(what);
        EXPECT_EQ(describe(build(::Test::LinesOfDrawnPage(*drawPage(rows)), layout)), paragraphs);
    }
}

TEST(ClusterParagraphsBuilder, SmallClustersCanBeSkipped)
{
    // The first row spans cells 3 to 13 and so has its middle at the layout's centre, 80. Like the
    // centred line above text in the rules, it could become a block; the flag leaves it over, also
    // when it is the only line.
    const CLineObjects lines = ::Test::LinesOfDrawnPage(*drawPage({"   AAAAAAAAAA", "BBBBBBBBB", "BBBB"}));
    EXPECT_EQ(describe(build(lines, layoutOf(TA_Left), {}, true)), "body left 1-2, leftover 0-0");
    EXPECT_EQ(describe(build({lines[0]}, layoutOf(TA_Left), {}, true)), "leftover 0-0");
}

TEST(ClusterParagraphsBuilder, SingleLinesTakeTheEdgesOfTheLayout)
{
    const auto page = ::Test::CreateBlankPage();
    // The first line starts exactly at the indent. The second starts at 8, close enough to the
    // left edge to count as being on it, so its indent is 0 and not 8. Neither line reaches 160,
    // which therefore must come from the layout.
    const CLineObjects lines = ::Test::MakeLines(*page, {{20, 0, 90, 10}, {8, 20, 60, 30}});
    const CParagraphs paragraphs = build(lines, layoutOf(TA_LeftAndRight, {20}, 10)).Paragraphs;
    ASSERT_EQ(paragraphs.Size(), 2);
    EXPECT_EQ(paragraphs[0]->GetFirstLineIndent(), 20);
    EXPECT_EQ(paragraphs[1]->GetFirstLineIndent(), 0);
    EXPECT_EQ(paragraphs[0]->GetLeftEdge(), 0);
    EXPECT_EQ(paragraphs[0]->GetRightEdge(), 160);
}

TEST(ClusterParagraphsBuilder, SeparatorsJoinLinesThatFitNoEdge)
{
    // Only the row of Bs starts at the left edge. The rows of As and Cs join it because a
    // separator lies between them and it; the last row has none above it and is left over.
    const auto page = drawPage({"      AAA", "-----", "BBBBBB", "-----", "         CCC", "     DD"});
    CSeparatorsBetweenLines separators;
    separators.Separators = CollectSeparatorVariantsInRect(*page->GetContent(), {0, 0, 200, 100}, false, SK_Black);
    // Brings the separators into the order of the lines, from top to bottom.
    std::ranges::sort(separators.Separators, {}, &CSeparatorVariant::GetTop);
    EXPECT_EQ(
        describe(BuildClusterParagraphs(::Test::LinesOfDrawnPage(*page), {}, layoutOf(TA_Left), {*page, separators})),
        "body left 0-2, leftover 3-3");
}

TEST(ClusterParagraphsBuilder, DropCaps)
{
    const auto page = drawPage({"   AAAAAAAAAAAAA", "   AAAAAAAAAAAAA", "AAAAAA"});
    // The drop cap covers the first two rows, which start at cell 3, while the third is back at
    // the edge. The gap beside the letter must not be taken for an indent.
    const CDropCaps dropCaps = {::Test::MakeDropCap(*page, {0, 0, 20, 20})};
    const CClusterParagraphs own = build(::Test::LinesOfDrawnPage(*page), layoutOf(TA_LeftAndRight), dropCaps);
    ASSERT_EQ(describe(own), "body justified 0-2");
    EXPECT_EQ(own.Paragraphs[0]->GetDropCap(), dropCaps[0]);

    // Two paragraphs begin beside it.
    const CLineObjects lines = ::Test::MakeLines(*page, {{30, 0, 90, 7}, {22, 10, 60, 17}});
    // Both lines lie within the drop cap's rows, 0 to 20, and the first ends at 90, far short of
    // 160, so the second opens a new paragraph. With two claims neither gets the drop cap, and
    // each takes its own start as its indent: 30 and 22.
    const CClusterParagraphs shared = build(lines, layoutOf(TA_LeftAndRight, {30}), dropCaps);
    ASSERT_EQ(describe(shared), "body justified 0-0, body justified 1-1");
    for (const auto& paragraph : shared.Paragraphs) {
        EXPECT_EQ(paragraph->GetDropCap(), nullptr);
        EXPECT_EQ(paragraph->GetRect(), paragraph->GetLines()[0]->GetRect());
        EXPECT_EQ(paragraph->GetFirstLineIndent(), paragraph->GetRect().left);
        EXPECT_EQ(paragraph->GetRightEdge(), 160);
    }
}

TEST(ClusterParagraphsBuilder, TrimsOnlyLinesThatJoinAParagraph)
{
    const auto page = ::Test::CreateBlankPage();
    // The speck of 2 by 2 pixels lies 15 pixels beyond the right edge at 160. Without it the line
    // ends at 160, like the next one.
    const CLineObjects lines = {::Test::MakeLineOfWords(*page, {{50, 0, 160, 10}, {175, 8, 177, 10}}),
        ::Test::MakeLineOfWords(*page, {{20, 20, 160, 30}})};
    const CClusterParagraphs both = build(lines, layoutOf(TA_Right));
    EXPECT_EQ(describe(both), "body right 0-1");
    EXPECT_EQ(both.Lines[0]->GetRect().right, 160);
    EXPECT_EQ(both.RemovedFragments, CLineDocumentModelObject::CFragments{lines[0]->GetFragments()[1]});

    // No paragraph gains from trimming here, so the very same line object must come back with its
    // speck.
    const CClusterParagraphs alone = build({lines[0]}, layoutOf(TA_Right));
    EXPECT_EQ(alone.Lines[0], lines[0]);
    EXPECT_TRUE(alone.RemovedFragments.empty());
}

TEST(ClusterParagraphsBuilder, TrimsTheLastLineOfTwo)
{
    const auto page = ::Test::CreateBlankPage();
    // The first line starts at the indent, 100 + 20. The second starts with a speck at 80; once
    // that is gone, its word at 100 stands on the left edge and the line can end the paragraph,
    // although it is short.
    const CLineObjects lines = {::Test::MakeLineOfWords(*page, {{120, 0, 300, 10}}),
        ::Test::MakeLineOfWords(*page, {{80, 28, 82, 30}, {100, 20, 200, 30}})};
    const CClusterParagraphs result = build(lines, {10, 10, TA_LeftAndRight, 100, 300, 200, {20}});
    ASSERT_EQ(describe(result), "body justified 0-1");
    EXPECT_EQ(result.Paragraphs[0]->GetRect().left, 100);
    EXPECT_EQ(result.RemovedFragments.Size(), 1);
}

TEST(ClusterParagraphsBuilder, TextOfTheSourceDocumentStaysInItsLine)
{
    const auto page = ::Test::CreateBlankPage();
    const CLineObjects lines = ::Test::MakeLines(*page, {{50, 0, 160, 10}, {20, 20, 160, 30}});
    const auto dot = ::Test::PlaceWord({175, 8, 177, 10});
    // The geometry is that of the trimming test above; only this information makes the difference
    // and keeps the fragment from being removed.
    dot->XInfo = new CXObjectInfo;
    lines[0]->AddFragment(dot);
    // Brings the line's measures up to date with the added fragment.
    lines[0]->Calculate();
    const CClusterParagraphs result = build(lines, layoutOf(TA_Right));
    EXPECT_EQ(describe(result), "body right 0-1");
    EXPECT_EQ(result.Lines, lines);
    EXPECT_TRUE(result.RemovedFragments.empty());
}

TEST(ClusterParagraphsBuilder, TrimmingTakesTheFirstLineOutOfTheRowsOfItsDropCap)
{
    const auto page = ::Test::CreateBlankPage();
    // The speck lifts the line's top to 20, within the drop cap's rows, which end at 21. Trimmed,
    // the line starts at 22, below them. The paragraph must keep its drop cap nevertheless, so the
    // trimmed line alone can't decide whether the two belong together.
    const CLineObjects lines = {::Test::MakeLineOfWords(*page, {{50, 22, 160, 32}, {175, 20, 177, 22}}),
        ::Test::MakeLineOfWords(*page, {{20, 40, 160, 50}})};
    const auto dropCap = ::Test::MakeDropCap(*page, {20, 0, 40, 21});
    const CClusterParagraphs result = build(lines, layoutOf(TA_Right), {dropCap});
    ASSERT_EQ(describe(result), "body right 0-1");
    EXPECT_EQ(result.Lines[0]->GetTop(), 22);
    EXPECT_EQ(result.Paragraphs[0]->GetDropCap(), dropCap);
}

TEST(ClusterParagraphsBuilder, TrimmingLiftsTheBottomOfALineOverThatOfTheLineBefore)
{
    const auto page = ::Test::CreateBlankPage();
    // The speck pulls the second line's bottom down to 22. Trimmed, it ends at 19, above the 20 of
    // the line before, so the two change places in an order by bottom.
    const CLineObjects lines = {::Test::MakeLineOfWords(*page, {{100, 0, 300, 20}}),
        ::Test::MakeLineOfWords(*page, {{70, 20, 72, 22}, {100, 2, 300, 19}}),
        ::Test::MakeLineOfWords(*page, {{100, 23, 300, 43}})};
    CExtractedLines extracted;
    // A copy, because the builder replaces and reorders the lines in the structure it is given,
    // and the old ones are compared below.
    extracted.Lines = lines;
    const CParagraphs paragraphs = CParagraphsBuilder(*page).BuildParagraphs(extracted).Paragraphs;
    ASSERT_EQ(paragraphs.Size(), 1);
    EXPECT_EQ(paragraphs[0]->GetLines(), extracted.Lines);
    ASSERT_EQ(extracted.Lines.Size(), 3);
    EXPECT_EQ(extracted.Lines[0]->GetBottom(), 19);
    EXPECT_EQ(extracted.Lines[1], lines[0]);
}

TEST(ClusterParagraphsBuilder, OddTextsLoseNoLineAndNoWord)
{
    const auto page = ::Test::CreateBlankPage();
    // The fixed seed and the plain remainder give the same cases with each standard library; the
    // results of the standard distributions may differ between them.
    std::mt19937 random(7);
    const auto below = [&](int limit) { return static_cast<int>(random() % limit); };
    int removedCount = 0;
    for (int round = 0; round < 500; ++round) {
        SCOPED_TRACE(round);
        CLineObjects lines;
        std::multiset<const CWordFragment*> words;
        for (int i = 0, count = 1 + below(12); i < count; ++i) {
            // Lines are 10 pixels high and 20 apart, with three possible starts and ends. A speck
            // ends at most 12 pixels below the top of its line, so it never reaches the next one.
            // On the left it keeps at least one pixel from the word, on the right it may touch it.
            const int top = 20 * i, left = 40 + 20 * below(3), right = 200 - 30 * below(3);
            Vtl::CArray<CSRect> rects = {{left, top, right, top + 10}};
            for (int specks = below(4); specks > 0; --specks) {
                const int x = below(2) == 0 ? left - 3 - below(30) : right + below(30), y = top + below(11);
                rects.Add({x, y, x + 2, y + 2});
            }
            lines.Add(::Test::MakeLineOfWords(*page, rects));
            for (const auto& word : lines.back()->GetFragments())
                words.insert(&*word);
        }
        // The layout is drawn independently of the lines, so it often doesn't fit them: a line
        // height from 1 to 20, each of the five alignments, and an indent to either side.
        const CTextLayout layout{
            1 + below(20), -1, static_cast<TTextAlignment>(below(5)), 40 + 20 * below(2), 200, 120, {20, -20}};
        const CClusterParagraphs result = build(lines, layout, {::Test::MakeDropCap(*page, {0, 0, 5, 1 + below(60)})});

        // Compares the word objects themselves and counts them: a word that is lost, copied, or
        // both removed and kept makes the sets differ.
        std::multiset<const CWordFragment*> found;
        for (const auto& word : result.RemovedFragments)
            found.insert(&*word);
        for (const auto& paragraph : result.Paragraphs) {
            for (const auto& line : paragraph->GetLines()) {
                EXPECT_EQ(std::ranges::count(result.Lines, line), 1);
                for (const auto& word : line->GetFragments())
                    found.insert(&*word);
            }
        }
        ASSERT_EQ(found, words);
        removedCount += result.RemovedFragments.Size();
    }
    // Without a single removal in all rounds the comparison above would prove nothing about
    // trimming.
    EXPECT_GT(removedCount, 0);
}

}

}

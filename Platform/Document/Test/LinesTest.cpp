#include "Platform/Document/ObjectsExtraction.h"
#include "Platform/Document/Src/PageObjects/Reading.h"
#include "Platform/Document/Src/PageObjects/WhiteSeparators.h"
#include "Platform/Document/Test/DrawnInk.h"
#include "Toolset/Test/DrawnPage.h"

#include <gtest/gtest.h>

using namespace Velmora;
using PageObjects::CreateImage;
using PageObjects::Transpose;

static const IObjectsExtraction extraction;

template<class T>
static Vtl::CArray<const T*> getAll(const CRectangularObjectsContainer<T>& objects)
{
    return {objects.begin(), objects.end()};
}

// Every line as the letters of its words.
static std::vector<std::string> printLines(const CLineFragments& lines, const std::vector<std::string>& drawing)
{
    std::vector<std::string> printed;
    for (const auto& line : lines) {
        printed.emplace_back();
        for (const auto& word : line->GetWordFragments())
            printed.back() += drawing[word->GetRect().top / 10][word->GetRect().left / 10];
    }
    return printed;
}

// The text height of drawn words is 14: twice the height of their small letters.
TEST(ObjectsExtraction, BuildLines)
{
    const struct {
        const char* what;
        std::vector<std::string> page;
        CLinesParams params;
        std::vector<std::string> lines;
    } cases[] = {
        {"nothing", {"   "}, {}, {}},
        {"a text height parts words", {"AA BBB  CC"}, {}, {"AB", "C"}},
        {"more when asked for", {"AA BBB  CC"}, {.MaxGap = {3, 2}}, {"ABC"}},
        {"a given text height counts", {"AA BBB  CC"}, {.TextHeight = 20}, {"ABC"}},
        {"from top to bottom, then from left to right", {"AA  BB", "CC  DD"}, {}, {"A", "B", "C", "D"}},
        {"a rule parts words", {"AA|BB"}, {}, {"A", "B"}},
        {"a bullet belongs to its line", {". AA BB", "  CC"}, {}, {".AB", "C"}},
        {"a mark leads on to the next word", {"AA . BB"}, {}, {"A.B"}},
        {"all marks behind a word are its own", {"AA ... BB"}, {}, {"A...B"}},
    };
    for (const auto& [what, drawing, params, lines] : cases) {
        SCOPED_TRACE(what);
        const auto page = ::Test::DrawPage(drawing);
        CObstacles rules(page->BlackSeparators[1]->begin(), page->BlackSeparators[1]->end());
        EXPECT_EQ(printLines(*extraction.BuildLines(getAll(*page->WordFragments), rules, params), drawing), lines);
    }
}

static Vtl::CPtr<CWordFragment> makeWord(const CSRect& rect, bool isVertical, bool isInverted = false)
{
    const Vtl::CPtr<CWordFragment> word(new CWordFragment(isVertical ? Transpose(rect) : rect));
    word->IsInverted = isInverted;
    word->IsVertical = isVertical;
    word->TextQuality = CQuality::BestQuality;
    word->PunctuationQuality = CQuality::WorstQuality;
    word->KernelStart = rect.top;
    word->KernelEnd = rect.bottom;
    return word;
}

// A word of 30 x 10 pixels and one that follows it, written in rows and in columns.
TEST(ObjectsExtraction, WhichWordsShareALine)
{
    const struct {
        const char* what;
        CSRect second;
        CLinesParams params;
        int lines;
        bool isInverted = false;
    } cases[] = {
        {"alike", {40, 0, 70, 10}, {}, 1},
        {"half of the height in common", {40, 5, 70, 15}, {}, 1},
        {"less than half", {40, 6, 70, 16}, {}, 2},
        {"too large a step for MaxShift", {40, 5, 70, 15}, {.MaxShift = {1, 5}}, 2},
        {"a step just as large as MaxShift", {40, 4, 70, 14}, {.MaxShift = {1, 5}}, 1},
        {"three times as high", {40, 0, 70, 30}, {}, 1},
        {"over three times as high", {40, 0, 70, 31}, {}, 2},
        {"dark and light", {40, 0, 70, 10}, {}, 2, true},
    };
    for (const auto& [what, second, params, lines, isInverted] : cases) {
        for (const bool isVertical : {false, true}) {
            SCOPED_TRACE(std::string(what) + (isVertical ? ", vertical" : ""));
            const auto a = makeWord({0, 0, 30, 10}, isVertical), b = makeWord(second, isVertical, isInverted);
            EXPECT_EQ(extraction.BuildLines({b, a}, {}, params)->Size(), lines);
        }
    }
}

// Indices end at other heights than the text, and may be longer than the gap between words.
TEST(ObjectsExtraction, IndicesJoinTheLine)
{
    const auto word = makeWord({0, 10, 30, 20}, false), next = makeWord({90, 10, 120, 20}, false);
    const auto countLines = [&](const CSRect& index) {
        return extraction.BuildLines({word, makeWord(index, false), next}, {})->Size();
    };
    EXPECT_EQ(countLines({32, 4, 80, 12}), 1);
    EXPECT_EQ(countLines({32, 17, 80, 25}), 1);
    EXPECT_EQ(countLines({38, 4, 80, 12}), 3);  // beginning too far from the word
    EXPECT_EQ(countLines({32, -2, 80, 12}), 3); // too large
    EXPECT_EQ(countLines({5, -4, 35, 6}), 3);   // a row above
    EXPECT_EQ(countLines({26, -4, 30, 6}), 3);  // a single figure there, at the right
}

// Between 100 and 200 stand words of text, 10 pixels high.
TEST(ObjectsExtraction, WhatIsDrawnBesideTextSpoilsNoLine)
{
    const auto first = makeWord({100, 10, 140, 20}, false), second = makeWord({150, 10, 200, 20}, false);
    const auto countWordsOfText = [&](const CSRect& drawn) {
        const auto drawing = makeWord(drawn, false);
        drawing->TextQuality = CQuality::WorstQuality;
        drawing->KernelStart = drawing->KernelEnd = -1;
        const auto lines = extraction.BuildLines({first, drawing, second}, {});
        const auto hasText = [&](const auto& line) {
            return std::ranges::find(line->GetWordFragments(), first) != line->GetWordFragments().end();
        };
        return (*std::ranges::find_if(*lines, hasText))->GetWordFragments().Size();
    };
    EXPECT_EQ(countWordsOfText({80, 0, 96, 40}), 2);    // a scratch before it
    EXPECT_EQ(countWordsOfText({204, 5, 250, 25}), 2);  // a stain after it
    EXPECT_EQ(countWordsOfText({141, 0, 149, 44}), 2);  // a bracket in it
    EXPECT_EQ(countWordsOfText({204, 12, 214, 18}), 3); // a faint dash
    EXPECT_EQ(countWordsOfText({105, 5, 195, 25}), 3);  // what is written over it
}

// The gap between them is narrow against their height, and so is the one to a comma above.
TEST(ObjectsExtraction, PhotographsSideBySideShareNoLine)
{
    const auto word = makeWord({0, 10, 90, 20}, false), comma = makeWord({90, 18, 93, 22}, false);
    comma->TextQuality = CQuality::WorstQuality;
    comma->PunctuationQuality = CQuality::BestQuality;
    const auto left = makeWord({0, 40, 100, 160}, false), right = makeWord({120, 40, 220, 160}, false);
    for (const auto& photo : {left, right}) {
        photo->TextQuality = photo->PunctuationQuality = CQuality::WorstQuality;
        photo->KernelStart = photo->KernelEnd = -1;
    }
    const auto lines = extraction.BuildLines({word, comma, left, right}, {});
    ASSERT_EQ(lines->Size(), 3);
    EXPECT_EQ((*lines)[0]->GetRect(), CSRect(0, 10, 93, 22));
    EXPECT_EQ((*lines)[1]->GetRect(), left->GetRect());
    EXPECT_EQ((*lines)[2]->GetRect(), right->GetRect());
}

// The line of a word doesn't depend on the order in which words come, and each mark stays with its own column.
TEST(ObjectsExtraction, MarksOfCloseColumns)
{
    Vtl::CArray<Vtl::CPtr<CWordFragment>> words;
    for (const int column : {0, 1}) {
        const int left = 24 * column, top = 10 * column;
        words.push_back(makeWord({top, left, top + 60, left + 20}, true));
        const Vtl::CPtr<CWordFragment> comma(new CWordFragment(CSRect(left + 14, top + 63, left + 18, top + 69)));
        comma->IsVertical = true;
        comma->TextQuality = CQuality(64);
        comma->PunctuationQuality = CQuality::BestQuality;
        words.push_back(comma);
    }
    const auto lines = extraction.BuildLines(CWords(words.rbegin(), words.rend()), {});
    ASSERT_EQ(lines->Size(), 2);
    EXPECT_EQ((*lines)[0]->GetRect(), CSRect(0, 0, 20, 69));
    EXPECT_EQ((*lines)[1]->GetRect(), CSRect(24, 10, 44, 79));
}

TEST(ObjectsExtraction, Measures)
{
    const struct {
        const char* what;
        std::vector<std::string> page;
        int textHeight, lineSpacing, wordSpacing;
    } cases[] = {
        {"nothing", {"  "}, -1, -1, -1},
        {"one word", {"AAA"}, 10, -1, -1},
        {"two columns", {"AA BB   CCC", "", "DDDDD   E F", "", "GG HH   III"}, 10, 20, 10},
        {"too far apart for lines of one text", {"AA BB", "", "", "", "", "", "CC DD"}, 10, -1, 10},
    };
    for (const auto& [what, drawing, textHeight, lineSpacing, wordSpacing] : cases) {
        SCOPED_TRACE(what);
        const auto page = ::Test::DrawPage(drawing);
        const CWords words = getAll(*page->WordFragments);
        EXPECT_EQ(extraction.EstimateTextHeight(words), textHeight);
        EXPECT_EQ(extraction.EstimateLineSpacing(words, 10), lineSpacing);
        EXPECT_EQ(extraction.EstimateWordSpacing(words, {}, 10), wordSpacing);
    }
}

TEST(ObjectsExtraction, CreateWordFragment)
{
    const auto image = CreateImage(::Test::DrawInk({"          ", "  ##  ##  ", "  ##  ##  ", "  ##      "}), 100);
    const auto word = extraction.CreateWordFragment(image, CSPoint(100, 50));
    ASSERT_TRUE(word);
    EXPECT_EQ(word->GetRect(), CSRect(102, 51, 108, 54));
    EXPECT_EQ(word->RasterInfo->BlackPixels, 10);
    EXPECT_EQ(word->RasterInfo->Components[1]->GetRect(), CSRect(106, 51, 108, 53));
    EXPECT_EQ(word->KernelStart, 51);
    EXPECT_EQ(word->TextQuality, 1024);
    EXPECT_FALSE(extraction.CreateWordFragment(CreateImage(::Test::DrawInk({"   "}), 100), CSPoint(0, 0)));
}

TEST(ObjectsExtraction, SplitWordFragment)
{
    const auto page = ::Test::DrawPage({"AAA BB"});
    const Vtl::CPtr<CRasterObjectInfo> ink(new CRasterObjectInfo);
    for (const int i : {1, 0})
        ink->Add(*(*page->WordFragments)[i]->RasterInfo);
    CWordFragment both(CSRect(0, 0, 60, 10));
    both.RasterInfo = ink;
    both.KernelStart = 3;
    both.KernelEnd = 10;
    both.TextQuality = CQuality(900);
    CWordFragments words;
    extraction.SplitWordFragment(both, words);
    ASSERT_EQ(words.Size(), 2);
    for (const int i : {0, 1}) {
        EXPECT_EQ(words[i]->GetRect(), (*page->WordFragments)[i]->GetRect());
        EXPECT_EQ(words[i]->RasterInfo->BlackPixels, (*page->WordFragments)[i]->RasterInfo->BlackPixels);
        EXPECT_EQ(words[i]->TextQuality, 900);
        EXPECT_EQ(words[i]->GetKernelHeight(), 7);
    }
}

TEST(WhiteSeparators, Find)
{
    const struct {
        const char* what;
        std::vector<std::string> page;
        std::vector<CSRect> separators;
    } cases[] = {
        {"nothing", {" "}, {}},
        {"a gutter", {"AAAA  BBB", "CCCC  DDD", "EEE   FFF"}, {{40, 0, 60, 30}}},
        {"two lines are too few", {"AAAA  BBB", "CCCC  DDD"}, {}},
        {"a headline ends it", {"AA  BB", "CC  DD", "EE  FF", "GGGGGG", "HH  II", "JJ  KK", "LL  MM"},
            {{20, 0, 40, 30}, {20, 40, 40, 70}}},
        {"below it two lines are enough, for the place is known",
            {"AA  BB", "CC  DD", "EE  FF", "GGGGGG", "HH  II", "JJ  KK"}, {{20, 0, 40, 30}, {20, 40, 40, 60}}},
        {"there it may be the narrower side of a wide gap",
            {"AAAAA  BB", "CCCCC  DD", "EEEEE  FF", "GGGGGGGGG", "H      II", "    J  KK"},
            {{50, 0, 70, 30}, {50, 40, 70, 60}}},
        {"a short line on one side doesn't", {"AA  BB", "CC  DD", "EE", "FF  GG"}, {{20, 0, 40, 40}}},
        {"a notch of over half leaves the wide part, too",
            {"AA      BB", "CC      DD", "EE      FF", "GG  HHHHHH", "II  JJJJJJ"}, {{20, 0, 80, 30}, {20, 0, 40, 50}}},
        {"a picture stands in it", {"AA       BB", "CC  ###  DD", "EE  ###  FF", "GG       HH"}, {}},
    };
    for (const auto& [what, drawing, separators] : cases) {
        for (const bool isVertical : {false, true}) {
            SCOPED_TRACE(std::string(what) + (isVertical ? ", vertical" : ""));
            const auto page = ::Test::DrawPage(drawing);
            Vtl::CArray<Vtl::CPtr<CLineFragment>> lines;
            std::vector<CRectangularArea> pictures;
            for (const auto& fragment : *page->WordFragments) {
                const auto word = makeWord(fragment->GetRect(), isVertical);
                if (fragment->TextQuality > 0)
                    lines.push_back(new CLineFragment(word));
                else
                    pictures.emplace_back(word->GetRect());
            }
            CObstacles blockers;
            for (const CRectangularArea& picture : pictures)
                blockers.push_back(&picture);
            const auto separatorsFound = PageObjects::FindWhiteSeparators(
                CLines(lines.begin(), lines.end()), blockers, /*textHeight*/ 10, /*minHeight*/ 3, isVertical);
            std::vector<CSRect> found;
            for (const auto& separator : *separatorsFound) {
                EXPECT_EQ(separator->IsVertical, !isVertical);
                found.push_back(isVertical ? Transpose(separator->GetRect()) : separator->GetRect());
            }
            EXPECT_EQ(found, separators);
        }
    }
}

// Between lines of one word each, 30 pixels high.
static std::vector<CSRect> findWhite(const std::vector<CSRect>& words, const std::vector<CSRect>& rules = {},
    const std::vector<CSRect>& rulesBetweenColumns = {})
{
    const std::vector<CRectangularArea> areas(rules.begin(), rules.end());
    const std::vector<CRectangularArea> others(rulesBetweenColumns.begin(), rulesBetweenColumns.end());
    CObstacles blockers, dividers;
    for (const CRectangularArea& rule : areas)
        blockers.push_back(&rule);
    for (const CRectangularArea& rule : others)
        dividers.push_back(&rule);
    Vtl::CArray<Vtl::CPtr<CLineFragment>> lines;
    for (const CSRect& word : words)
        lines.push_back(new CLineFragment(makeWord(word, false)));
    const auto separators = PageObjects::FindWhiteSeparators(
        CLines(lines.begin(), lines.end()), blockers, /*textHeight*/ 30, 3, false, dividers);
    std::vector<CSRect> found;
    for (const auto& separator : *separators)
        found.push_back(separator->GetRect());
    return found;
}

TEST(WhiteSeparators, TheNarrowerAGapTheMoreLinesItTakes)
{
    for (const auto& [gap, neededLines] : {std::pair(24, 3), std::pair(23, 4), std::pair(21, 4), std::pair(17, 5)}) {
        SCOPED_TRACE(gap);
        std::vector<CSRect> lines;
        for (int i = 0; i < neededLines; ++i) {
            EXPECT_TRUE(findWhite(lines).empty());
            lines.emplace_back(0, 40 * i, 200, 40 * i + 30);
            lines.emplace_back(200 + gap, 40 * i, 400, 40 * i + 30);
        }
        EXPECT_EQ(findWhite(lines), (std::vector<CSRect>{{200, 0, 200 + gap, 40 * neededLines - 10}}));
    }
}

// Two entries with blank lines between them, and a third column that only they fill.
TEST(WhiteSeparators, ATableMayHaveTwoFilledRows)
{
    const std::vector<CSRect> twoColumns{
        {0, 0, 60, 30}, {200, 0, 400, 30}, {200, 60, 380, 90}, {0, 120, 60, 150}, {200, 120, 450, 150}};
    EXPECT_TRUE(findWhite(twoColumns).empty());
    const auto findWithThird = [&](int left) {
        std::vector<CSRect> words = twoColumns;
        words.emplace_back(left, 0, left + 30, 30);
        words.emplace_back(left, 120, left + 30, 150);
        return findWhite(words);
    };
    EXPECT_EQ(findWithThird(600), (std::vector<CSRect>{{60, 0, 200, 150}, {450, 0, 600, 150}}));
    EXPECT_TRUE(findWithThird(500).empty()); // so wide a space may be there by chance
}

// The gutter is 20 pixels wide, and lies 10 pixels further left in the last lines.
TEST(WhiteSeparators, AGutterMayBend)
{
    for (const int bentLines : {1, 2, 4}) {
        SCOPED_TRACE(bentLines);
        std::vector<CSRect> lines;
        for (int i = 0; i < 10; ++i) {
            const int gutter = i < 10 - bentLines ? 200 : 190;
            lines.emplace_back(0, 40 * i, gutter, 40 * i + 30);
            lines.emplace_back(gutter + 20, 40 * i, 400, 40 * i + 30);
        }
        const int bend = 40 * (10 - bentLines);
        std::vector<CSRect> separators{{200, 0, 220, bend - 10}};
        if (bentLines > 1)
            separators.emplace_back(190, bend, 210, 390);
        EXPECT_EQ(findWhite(lines), separators);
    }
}

TEST(WhiteSeparators, ColumnsMayBeHalfALineApart)
{
    std::vector<CSRect> lines;
    for (int y = 0; y < 200; y += 40) {
        lines.emplace_back(0, y, 200, y + 30);
        lines.emplace_back(220, y + 20, 400, y + 50);
    }
    EXPECT_EQ(findWhite(lines), (std::vector<CSRect>{{200, 0, 220, 190}}));
}

// Under the last of three rows the sum stands alone, before a rule.
TEST(WhiteSeparators, ColumnsOfASmallTableGoFromRuleToRule)
{
    const CSRect head(0, 0, 400, 2), foot(0, 200, 400, 202);
    std::vector<CSRect> lines;
    for (int y = 20; y < 140; y += 40) {
        lines.emplace_back(0, y, 200, y + 30);
        lines.emplace_back(300, y, 400, y + 30);
    }
    lines.emplace_back(300, 150, 400, 180);
    EXPECT_EQ(findWhite(lines, {head, foot}), (std::vector<CSRect>{{200, 2, 300, 200}}));
    EXPECT_EQ(findWhite(lines, {head}), (std::vector<CSRect>{{200, 20, 300, 130}})) << "where does it end?";

    lines.emplace_back(0, 220, 200, 250);
    lines.emplace_back(300, 220, 400, 250);
    EXPECT_EQ(findWhite(lines, {head, foot}), (std::vector<CSRect>{{200, 20, 300, 130}})) << "a larger table";
}

TEST(WhiteSeparators, ARuleMayLieBelowEachRowOfATable)
{
    for (const auto& [rowCount, separatorCount] : {std::pair(3, 0), std::pair(4, 4)}) {
        SCOPED_TRACE(rowCount);
        std::vector<CSRect> lines, rules;
        for (int y = 0; y < 50 * rowCount; y += 50) {
            lines.emplace_back(0, y, 200, y + 30);
            lines.emplace_back(300, y, 400, y + 30);
            rules.emplace_back(0, y + 38, 400, y + 40);
        }
        EXPECT_EQ(findWhite(lines, rules).size(), separatorCount);
        const CSRect betweenColumns(250, 0, 252, 50 * rowCount);
        EXPECT_TRUE(findWhite(lines, rules, {betweenColumns}).empty()) << "the columns have rules, too";
    }
}

// Of three rows only the first has the sign, which is a little higher than its row.
TEST(WhiteSeparators, TheSignOfACurrencyClosesNoColumn)
{
    std::vector<CSRect> lines{{540, 0, 555, 30}};
    for (int y = 2; y < 120; y += 40) {
        lines.emplace_back(0, y, 200, y + 30);
        lines.emplace_back(600, y, 700, y + 30);
    }
    EXPECT_EQ(findWhite(lines), (std::vector<CSRect>{{200, 0, 540, 112}}));
}

TEST(WhiteSeparators, ColumnsOfATableEndAboveAWideWordSpace)
{
    std::vector<CSRect> lines;
    for (int y = 0; y < 200; y += 40) {
        lines.emplace_back(0, y, 200, y + 30);
        lines.emplace_back(500, y, 700, y + 30);
    }
    lines.emplace_back(0, 200, 200, 230);
    lines.emplace_back(218, 200, 700, 230);
    EXPECT_EQ(findWhite(lines), (std::vector<CSRect>{{200, 0, 500, 190}}));
}

// A text that runs across the first gap only parts two tables; a name alone in its row parts nothing.
TEST(WhiteSeparators, ColumnsOfATableEndAboveAShortText)
{
    std::vector<CSRect> lines;
    for (const int y : {0, 40, 80, 240, 280, 320})
        for (const int x : {0, 200, 400})
            lines.emplace_back(x, y, x + 100, y + 30);
    std::vector<CSRect> withText = lines, withName = lines;
    withText.emplace_back(0, 160, 300, 190);
    withName.emplace_back(0, 160, 90, 190);
    EXPECT_EQ(findWhite(withText),
        (std::vector<CSRect>{{100, 0, 200, 110}, {300, 0, 400, 110}, {100, 240, 200, 350}, {300, 240, 400, 350}}));
    EXPECT_EQ(findWhite(withName), (std::vector<CSRect>{{100, 0, 200, 350}, {300, 0, 400, 350}}));
}

// Above or below the table, the gutter of a text in two columns lies in the place of its middle gap. The names of
// groups of columns are no such text.
TEST(WhiteSeparators, AGutterEndsAtATable)
{
    const auto findMiddleGaps = [](int linesAbove, int linesBelow) {
        constexpr int rows = 5;
        std::vector<CSRect> lines;
        for (int i = 0; i < linesAbove + rows + linesBelow; ++i) {
            const int top = 40 * i, bottom = top + 30;
            if (i < linesAbove || i >= linesAbove + rows)
                lines.insert(lines.end(), {{0, top, 300, bottom}, {400, top, 700, bottom}});
            else
                for (const int left : {0, 200, 400, 600})
                    lines.emplace_back(left, top, left + 100, bottom);
        }
        std::vector<CSRect> found = findWhite(lines);
        std::erase_if(found, [](const CSRect& gap) { return gap.left != 300; });
        return found;
    };
    EXPECT_EQ(findMiddleGaps(4, 0), (std::vector<CSRect>{{300, 0, 400, 150}, {300, 160, 400, 350}}));
    EXPECT_EQ(findMiddleGaps(0, 4), (std::vector<CSRect>{{300, 0, 400, 190}, {300, 200, 400, 350}}));
    EXPECT_EQ(
        findMiddleGaps(4, 4), (std::vector<CSRect>{{300, 0, 400, 150}, {300, 160, 400, 350}, {300, 360, 400, 510}}));
    EXPECT_EQ(findMiddleGaps(2, 0), (std::vector<CSRect>{{300, 0, 400, 270}}));
}

TEST(WhiteSeparators, NothingInALineLooksAcrossIt)
{
    std::vector<CSRect> lines;
    for (const int y : {0, 40}) {
        lines.emplace_back(0, y, 100, y + 30);
        lines.emplace_back(20, y + 5, 30, y + 25);
        lines.emplace_back(200, y, 300, y + 30);
    }
    EXPECT_TRUE(findWhite(lines).empty());
}

TEST(WhiteSeparators, WithinLines)
{
    const struct {
        const char* what;
        std::string row;
        int rowCount;
        std::vector<CSRect> separators;
    } cases[] = {
        {"usual spaces lie below each other in typewritten text", "AA BB CC DD", 9, {}},
        {"a gutter is wider", "A BB C  D EE F", 3, {{60, 0, 80, 30}}},
    };
    for (const auto& [what, row, rowCount, separators] : cases) {
        SCOPED_TRACE(what);
        const auto page = ::Test::DrawPage(std::vector<std::string>(rowCount, row));
        const auto lines = extraction.BuildLines(getAll(*page->WordFragments), {}, {.MaxGap = 2});
        ASSERT_EQ(lines->Size(), rowCount);
        const auto separatorsFound = extraction.FindWhiteSeparators(getAll(*lines), 3);
        std::vector<CSRect> found;
        for (const auto& separator : *separatorsFound)
            found.push_back(separator->GetRect());
        EXPECT_EQ(found, separators);
    }
}

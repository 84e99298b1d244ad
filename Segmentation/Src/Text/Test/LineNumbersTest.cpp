/*
 * Checks how a column beside the text is rated as line numbers, on a scale from 0 to 1024. The
 * rating has separate parts: what a recognizer reads in the area, how evenly the lines are spaced,
 * and how they are aligned and kept apart from rules and from each other. CFixedReader replaces
 * the recognizer with a fixed text and remembers the rectangle it was asked for, which shows when
 * a calculator reuses an earlier reading. The last test covers the object that holds the lines of
 * a finished column.
 */
#include "Text/Lists/LineNumbersColumnQualityCalculator.h"
#include "Text/Lists/NumberingColumnDocumentModelObject.h"

#include "Text/Test/TextLines.h"
#include "Toolset/Test/Canvas.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

#include <sstream>

using namespace Velmora;
using namespace Test;
using Vtl::CArray;

namespace {

// Reads the same everywhere: lines between spaces, words between bars.
class CFixedReader : public Corvaine::IRecognizer {
public:
    // The rectangle of the latest request. Tests empty it before a call, so if it is still empty
    // afterwards, nothing was read.
    Vtl::CRect AskedRect;

    // With a spacing it tells where the lines stand, from the top of the page down.
    explicit CFixedReader(std::string text, int lineSpacing = 0) : text(std::move(text)), lineSpacing(lineSpacing) {}

    bool IsAvailable() const override { return true; }
    int GetRectMargin() const override { return 5; }
    Vtl::CPtr<Corvaine::CRecognizedText> RecognizeRect(const Vtl::CRect& rect, bool, bool, int) override
    {
        AskedRect = rect;
        const Vtl::CPtr<Corvaine::CRecognizedText> result = new Corvaine::CRecognizedText;
        std::istringstream lines(text);
        for (std::string line; lines >> line;) {
            auto& words = result->Lines.emplace_back().Words;
            // An empty part before a bar gives a word with empty text, which stands for an unread
            // word: "|15" becomes an empty word and 15.
            std::istringstream parts(line);
            for (std::string word; std::getline(parts, word, '|');)
                words.emplace_back().Variants.emplace_back().Text = Vtl::FromUtf8(word);
            // The size already includes the current line, so with a spacing of 40 the lines stand
            // at 20 to 40, 60 to 80 and so on. The first word carries the place of the whole line;
            // it exists because >> never yields an empty line.
            const int bottom = lineSpacing * result->Lines.Size();
            if (lineSpacing > 0)
                words[0].CharacterRects.Add({rect.left, bottom - lineSpacing / 2, rect.right, bottom});
        }
        return result;
    }

private:
    const std::string text;
    const int lineSpacing;
};

Vtl::CPtr<Corvaine::IPageObjects> createPageOfType(Corvaine::TTextType type)
{
    const Vtl::CPtr<Corvaine::ILanguageInfo> info = new Corvaine::ILanguageInfo;
    info->TextType = type;
    return CreateBlankPage({.LanguageInfo = info});
}

// Lines 20 pixels wide; those without a height are 16 high.
CLineObjects makeColumn(const Corvaine::IPageObjects& page, const CArray<int>& bottoms, CArray<int> heights = {})
{
    // Only missing heights are filled in, so {16, 21} changes the second line and leaves the rest
    // at 16.
    heights.resize(bottoms.size(), 16);
    CArray<CSRect> rects;
    for (int i = 0; i < bottoms.Size(); ++i)
        rects.Add({110, bottoms[i] - heights[i], 130, bottoms[i]});
    return MakeLines(page, rects);
}

constexpr CSRect columnArea(100, 0, 140, 300);

}

TEST(LineNumbers, RatesWhatTheColumnReadsAs)
{
    // The expected values show the weighting. With 3 of 12 lines unusable an image gets 1024 * (1
    // - (3/12)²) = 960, but a document's own text gets 1024 * (9/12)² = 576. Of twelve sevens
    // eleven don't rise; half of them, rounded down to 5, are lost, which gives 1024 * (1 -
    // (5/12)²) = 846. Words of a line are joined before the length is checked, so 123|456 has six
    // digits and exceeds the limit of 5.
    const struct {
        const char* what;
        const char* text;
        int quality;
        std::array<int, 3> counts; // numbers, mixed, repeated
        Corvaine::TTextType type = Corvaine::TT_Image;
        int maxLength = 5;
    } cases[] = {
        {"two lines are not counted", "5 10", 0, {-1, -1, -1}},
        {"four fives are enough", "5 10 15 20", 1024, {4, 0, 0}},
        {"a first 1 counts as a five", "1 5 10", 512, {3, 0, 0}},
        {"a later 1 doesn't", "5 1 10 15", 0, {4, 0, 0}},
        {"plain numbers need more lines", "1 2 3 4 5 6 7 8", 512, {8, 0, 0}},
        {"asterisks, a number in two words", "5* *10 1|5 20", 1024, {4, 0, 0}},
        {"an unread word before a number", "5 10 |15 20", 0, {3, 0, 0}},
        {"numbers that don't rise count half", "7 7 7 7 7 7 7 7 7 7 7 7", 846, {12, 0, 0}},
        {"a letter, too long, no digit", "1 2 3 4 5 6 7 8 9 10a 123|456 -", 960, {9, 0, 0}},
        {"the same in a document's own text", "1 2 3 4 5 6 7 8 9 10a 123|456 -", 576, {9, 0, 0}, Corvaine::TT_Source},
        {"a list", "1. 2. 3. 4. 5. 6. 7. 8. 9. 10. 11. 12.", 0, {0, 12, 12}},
        {"two of four mixed lines repeat the 8", "1 2 3 4 5 6 7 8 8.1 8) 9. (8)", 904, {8, 4, 2}},
        {"a shorter limit", "990 995 1000 1005", 0, {2, 0, 0}, Corvaine::TT_Image, 3},
    };
    for (const auto& [what, text, quality, counts, type, maxLength] : cases) {
        SCOPED_TRACE(what);
        CFixedReader reader(text);
        const auto page = createPageOfType(type);
        const auto result =
            CLineNumbersColumnQualityCalculator(*page, &reader, {.MaxNumberLength = maxLength}).Calculate(columnArea);
        EXPECT_EQ(result.Quality, quality);
        EXPECT_EQ(
            (std::array{result.NumberLinesCount, result.MixedLinesCount, result.RepeatedMixedLinesCount}), counts);
    }
}

TEST(LineNumbers, WhatCannotBeReadIsNotHeldAgainstTheColumn)
{
    const auto page = CreateBlankPage();
    Corvaine::IRecognizer unavailable;
    CFixedReader reader("a b c");
    // No recognizer, one that isn't available, and an empty area with a reader that would find
    // letters. All give the best quality, and the count of -1 tells that nothing was counted.
    const std::pair<Corvaine::IRecognizer*, CSRect> cases[] = {
        {nullptr, columnArea}, {&unavailable, columnArea}, {&reader, {}}};
    for (const auto& [recognizer, area] : cases) {
        const auto result = CLineNumbersColumnQualityCalculator(*page, recognizer).Calculate(area);
        EXPECT_EQ(result.Quality, CQuality::BestQuality);
        EXPECT_EQ(result.MixedLinesCount, -1);
    }
}

TEST(LineNumbers, ReadsTheRowsOfAColumnOnce)
{
    const auto page = CreateBlankPage();
    CFixedReader reader("Line 5 10 15 20", /*lineSpacing*/ 40);
    // One calculator serves all the calls below, and their order matters: the first one reads the
    // column that the next two reuse.
    const CLineNumbersColumnQualityCalculator calculator(*page, &reader);
    const auto askFor = [&](const CSRect& area) {
        reader.AskedRect = {};
        const auto result = calculator.Calculate(area);
        return std::pair(result.Quality.Value(), reader.AskedRect != Vtl::CRect());
    };
    EXPECT_EQ(askFor({100, 0, 140, 300}), std::pair(0, true)); // the word spoils the count by fives
    // The word stands at 20 to 40, above this area, and the four numbers at 60 to 200 lie inside,
    // so the kept rows suffice.
    EXPECT_EQ(askFor({100, 50, 140, 205}), std::pair(1024, false));
    EXPECT_EQ(askFor({104, 50, 136, 205}), std::pair(1024, false)); // too little narrower to cut a digit
    // Ten pixels less on each side could cut digits, so the column is read again. The reader
    // returns all five lines whatever the area, and the word brings the quality back to 0.
    EXPECT_EQ(askFor({110, 50, 130, 205}), std::pair(0, true));
    EXPECT_EQ(askFor({100, 50, 160, 205}), std::pair(0, true)); // there may be more beside it
}

TEST(LineNumbers, ReadsTheMiddleOfALongColumn)
{
    constexpr int step = 20, wordsCount = 110;
    const Vtl::CPtr<CPageContent> content = new CPageContent({0, 0, 1000, 3000}, 100);
    for (int i = 0; i < wordsCount; ++i)
        content->WordFragments->Add(new CWordFragment(CSRect(110, step * i, 130, step * i + 10)));
    const auto page = Corvaine::IPageObjects::Create(content);
    CFixedReader reader("5 10 15 20");
    const CLineNumbersColumnQualityCalculator calculator(*page, &reader);
    const auto askFor = [&](const CSRect& area) {
        reader.AskedRect = {};
        EXPECT_EQ(calculator.Calculate(area).Quality, CQuality::BestQuality);
        return reader.AskedRect;
    };
    // Of 110 words the middle 50 are read, from number (110 - 50) / 2 = 30 up to the top of number
    // 80, with the reader's margin of 5 on each side.
    EXPECT_EQ(askFor({100, 0, 140, 2200}), (Vtl::CRect{95, 30 * step - 5, 145, 80 * step + 5}));
    // The 4 numbers found among 50 words are scaled up to all 110: 440 / 50, rounded down to 8.
    EXPECT_EQ(calculator.Calculate({100, 0, 140, 2200}).NumberLinesCount, 4 * wordsCount / 50);
    EXPECT_EQ(askFor({100, 200, 140, 2200}), Vtl::CRect()); // the same words tell enough
    // This area holds 40 words, few enough to be read whole, and it starts above the part read
    // before. The margin stops at the top of the page.
    EXPECT_EQ(askFor({100, 0, 140, 800}), (Vtl::CRect{95, 0, 145, 805}));
}

TEST(LineNumbers, ReadsInTheSourceImageWithAMargin)
{
    const auto mirrored = CreateBlankPage()->Derive(*Image::CreateRegion({0, 0, 1000, 1000}), 0, true, false, false);
    CFixedReader reader("");
    CLineNumbersColumnQualityCalculator(*mirrored, &reader).Calculate(columnArea);
    // Mirroring a page 1000 wide takes 100 to 140 to 860 to 900, and the margin of 5 makes that
    // 855 to 905. At the top it is cut off at 0.
    EXPECT_EQ(reader.AskedRect, (Vtl::CRect{855, 0, 905, 305}));
}

TEST(LineNumbers, Spacing)
{
    // Of six lines, each penalty point costs 1/38.
    const CArray<int> even = {40, 80, 120, 160, 200, 240};
    // Points are added up over the column. A normal step is 40, and an eighth more is allowed: 45
    // costs nothing, 46 costs 2 and 53 costs 4. The first and last steps are judged more mildly,
    // as are a first line that is too high and steps in a document's own text. The divisors used
    // in this file, 38 for six lines, 17 for three and 10 for two, all fit 7 * lines - 4.
    const struct {
        const char* what;
        CArray<int> bottoms, heights;
        int points;
        Corvaine::TTextType type = Corvaine::TT_Image;
    } cases[] = {
        {"an eighth more or less", {40, 80, 125, 160, 200, 240}, {16, 14, 18}, 0},
        {"a quarter higher", even, {16, 20}, 1},
        {"higher still", even, {16, 21}, 2},
        {"the same in the first line", even, {21}, 1},
        {"long first and last steps", {20, 100, 140, 180, 220, 300}, {}, 2},
        {"a step just too long", {40, 80, 126, 166, 206, 246}, {}, 2},
        {"a third too long", {40, 80, 133, 173, 213, 253}, {}, 4},
        {"a missing number", {40, 80, 160, 200, 240, 280}, {}, 5},
        {"a short step", {40, 80, 110, 150, 190, 230}, {}, 3},
        {"the same in a document's own text", {40, 80, 110, 150, 190, 230}, {}, 0, Corvaine::TT_Source},
        {"a speck costs 1, the step after it 5", {40, 80, 100, 120, 160, 200}, {16, 16, 4}, 6},
    };
    for (const auto& [what, bottoms, heights, points, type] : cases) {
        SCOPED_TRACE(what);
        const auto page = createPageOfType(type);
        const CLineNumbersColumnQualityCalculator calculator(*page, nullptr);
        EXPECT_EQ(calculator.CalculateSpacingQuality(makeColumn(*page, bottoms, heights)), 1024 - 1024 * points / 38);
    }
}

TEST(LineNumbers, SpacingWithoutAStepDownIsNoError)
{
    const auto page = CreateBlankPage();
    const CLineNumbersColumnQualityCalculator calculator(*page, nullptr);
    // A single line has no step to measure and gets 0 instead of an error.
    EXPECT_EQ(calculator.CalculateSpacingQuality(makeColumn(*page, {40})), 0);
    // Lines are ordered by their ranges, and a rectangle may reach below that of the next.
    EXPECT_EQ(calculator.CalculateSpacingQuality(makeColumn(*page, {60, 40})), 1024 - 1024 / 10);
}

TEST(LineNumbers, Geometry)
{
    const CArray<CSRect> close = {{110, 0, 130, 24}, {110, 29, 130, 53}, {110, 58, 130, 82}};
    const CArray<CSRect> uneven = {{110, 0, 130, 16}, {110, 40, 130, 56}, {110, 120, 130, 136}};
    // Lines may share a left edge, a right edge or a centre; any one of these is enough. In the
    // astray case 12 pixels are set against 48, three times the line height of 16, which leaves
    // 1024 - 1024 * 12 / 48 = 768.
    const struct {
        const char* what;
        CArray<CSRect> lines;
        int quality;
        Corvaine::TTextType type = Corvaine::TT_Image;
        bool checkSpacing = true;
    } cases[] = {
        {"two lines", {{110, 0, 130, 16}, {110, 40, 130, 56}}, 0},
        {"flush right", {{120, 0, 130, 16}, {110, 40, 130, 56}, {100, 80, 130, 96}}, 1024},
        {"centred", {{115, 0, 125, 16}, {110, 40, 130, 56}, {100, 80, 140, 96}}, 1024},
        {"one line 12 of 48 pixels astray", {{100, 0, 120, 16}, {112, 40, 132, 56}, {100, 80, 120, 96}}, 768},
        {"gaps of 5 pixels, between 2 and 9", close, 438},
        {"the same in a document's own text", close, 1024, Corvaine::TT_Source},
        {"uneven: the first step is short", uneven, 1024 - 1024 / 17},
        {"uneven, but not checked", uneven, 1024, Corvaine::TT_Image, false},
    };
    for (const auto& [what, lines, quality, type, checkSpacing] : cases) {
        SCOPED_TRACE(what);
        const auto page = createPageOfType(type);
        const CLineNumbersColumnQualityCalculator calculator(*page, nullptr, {.CheckSpacing = checkSpacing});
        EXPECT_EQ(calculator.CalculateGeometryQuality(columnArea, MakeLines(*page, lines)), quality);
    }
}

TEST(LineNumbers, OnlyRulesThatCrossTheAreaCount)
{
    const Vtl::CPtr<CPageContent> content = new CPageContent({0, 0, 1000, 1000}, 100);
    // The last two reach in by only half a line's height, and out at the bottom.
    for (const CSRect rect : {CSRect(0, 50, 500, 52), {131, 90, 500, 92}, {132, 170, 500, 172}, {0, 299, 500, 301}})
        content->BlackSeparators[0]->Add(new CBlackSeparator(rect, false, CQuality::BestQuality));
    content->DottedSeparators[0]->Add(new CDottedSeparator({0, 130, 500, 132}, false, CQuality::BestQuality));
    const auto page = Corvaine::IPageObjects::Create(content);

    const CLineNumbersColumnQualityCalculator calculator(*page, nullptr);
    // Three rules count: the one at 50, the one that reaches 9 pixels into the area, just over
    // half of the line height 16, and the dotted one. Each costs a tenth: 1024 - 1024 * 3 / 10 =
    // 717.
    EXPECT_EQ(calculator.CalculateGeometryQuality(columnArea, makeColumn(*page, {40, 80, 120})), 717);
}

TEST(LineNumbers, FindsTheLinesOfAPrintedColumn)
{
    CCanvas canvas(300, 200, 288);
    for (int i = 0; i < 10; ++i)
        canvas.DrawText(20, 30 + 14 * i, std::to_string(21 + i));
    canvas.DrawColumn(60, 280, 30, 10, 14);
    const auto page = Corvaine::IPageObjects::Create(canvas.GetImage(Image::IT_BlackWhite));

    // Without a recognizer the rating rests on the lines found in the area. White paper has none
    // and gets 0, while an empty area asks for nothing and gets the best quality.
    const CLineNumbersColumnQualityCalculator calculator(*page, nullptr);
    EXPECT_GT(calculator.CalculateAreaQuality({60, 0, 160, 800}), 950);
    EXPECT_EQ(calculator.CalculateAreaQuality({170, 0, 220, 800}), 0); // white
    EXPECT_EQ(calculator.CalculateAreaQuality({}), 1024);
}

TEST(NumberingColumn, OrdersItsLinesAndMeasuresTheirGaps)
{
    const auto page = CreateBlankPage();
    const auto create = [&](const CLineObjects& lines) {
        return CNumberingColumnDocumentModelObject::Create(Image::CreateRegion(columnArea), lines, {}, {}, page);
    };
    // Given out of order on purpose. Sorted, the lines span 4 to 20, 34 to 50 and 84 to 100, so
    // the gaps are 14 and 34; of two gaps the larger is taken as the median.
    const CLineObjects lines = makeColumn(*page, {100, 20, 50});
    const auto column = create(lines);
    EXPECT_EQ(column->GetRect(), columnArea);
    EXPECT_EQ(column->GetLines(), (CLineObjects{lines[1], lines[2], lines[0]}));
    EXPECT_EQ(column->GetMedianLineGap(), 34);
    // These two lines overlap, the second starting at 14 above the first one's bottom at 20, and
    // the gap is given as 0 rather than -6.
    EXPECT_EQ(create(makeColumn(*page, {20, 30}))->GetMedianLineGap(), 0);

    // A column needs at least two lines, and a vertical one among them is refused as well.
    EXPECT_EQ(ThrownError([&] { create({lines[0]}); }), "InternalError");
    const auto vertical = MakeLineOfWords(*page, {{100, 200, 110, 250}}, {.IsVertical = true});
    EXPECT_EQ(ThrownError([&] { create({lines[0], vertical}); }), "InternalError");
}

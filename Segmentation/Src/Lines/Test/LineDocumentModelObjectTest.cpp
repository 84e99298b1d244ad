/*
 * Checks how a line rates single words against its range, and how Calculate turns the added
 * fragments into order, range, spaces and quality. A line starts uncalculated, and adding a
 * fragment makes it so again; until the next Calculate, asking for fragments or spaces is an
 * internal error. Most cases use the range 100 to 120, so 20 rows is the height that their numbers
 * refer to. Vertical lines must give the same results with the axes swapped.
 */
#include "Lines/LineDocumentModelObject.h"

#include "Toolset/Test/DrawnPage.h"
#include "Toolset/Test/LanguageSettings.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Corvaine::CPageSettings;
using Test::InLanguage;
using Vtl::CPtr;

namespace {

CPtr<CWordFragment> makeWord(const CSRect& rect, int quality = 1024, bool isVertical = false)
{
    const CPtr<CWordFragment> word = new CWordFragment(rect);
    word->TextQuality = CQuality(quality);
    word->IsVertical = isVertical;
    return word;
}

// With the range 100 to 120, not calculated.
CPtr<CLineDocumentModelObject> makeLine(
    const std::vector<CSRect>& words, const CPageSettings& settings = {}, bool isVertical = false)
{
    // The page is a mere 10 pixels wide and high; it supplies the settings, and the words needn't
    // lie on it.
    const auto line = CLineDocumentModelObject::Create(Corvaine::IPageObjects::Create(Test::DrawPage({" "}), settings));
    line->SetVertical(isVertical);
    line->SetVertRange(100, 120);
    for (const CSRect& rect : words)
        line->AddFragment(makeWord(isVertical ? Transposed(rect) : rect, 1024, isVertical));
    return line;
}

const CPageSettings scan, universal = InLanguage("hi");

}

TEST(LineDocumentModelObject, WordFragmentQuality)
{
    // A third of the height is 20 / 3 = 6, and a width of 3 is half of that, hence 512. The text
    // quality is no plain factor for the long tail: 361 * 946 / 1024 would be 333, but the
    // doubtful word gets 273.
    const struct {
        const char* what;
        CPageSettings settings;
        CSRect rect;
        int quality, textQuality = 1024;
    } cases[] = {
        {"a word with ascenders", scan, {0, 90, 50, 120}, 1024},
        {"half of a third of the height wide", scan, {0, 100, 3, 120}, 512},
        {"starts low", scan, {0, 106, 50, 120}, 585},
        {"which a rendered page allows", {.IsSynthetic = true}, {0, 106, 50, 120}, 1024},
        {"a long tail of a sure word", scan, {0, 100, 50, 136}, 361},
        {"and of a doubtful one", scan, {0, 100, 50, 136}, 273, 946},
        {"too high, with a tail", scan, {0, 80, 50, 130}, 361},
        {"which is usual in Arabic", InLanguage("ar"), {0, 80, 50, 130}, 1024},
        {"hieroglyphs may be higher", InLanguage("zh"), {0, 80, 50, 125}, 1024},
        {"Vietnamese accents", InLanguage("vi"), {0, 70, 50, 110}, 357},
        {"in the next line", InLanguage("ar"), {0, 141, 50, 150}, 0},
    };
    for (const auto& [what, settings, rect, quality, textQuality] : cases) {
        SCOPED_TRACE(what);
        EXPECT_EQ(makeLine({}, settings)->CalculateWordFragmentQuality(*makeWord(rect, textQuality), false), quality);
    }
    // With the flag set, the text quality multiplies the narrow word's 512: 600 * 512 / 1024 =
    // 300.
    EXPECT_EQ(makeLine({})->CalculateWordFragmentQuality(*makeWord({0, 100, 3, 120}, 600), true), 300);
}

TEST(LineDocumentModelObject, KernelOfWordCountsInSourceTextOnly)
{
    const auto word = makeWord({0, 100, 50, 125});
    word->KernelStart = 110;
    word->KernelEnd = 125;
    // The kernel starts at 110, half the height too low, while the whole word starts right at 100.
    // A scan goes by the whole word.
    EXPECT_EQ(makeLine({}, InLanguage("", Corvaine::TT_Source))->CalculateWordFragmentQuality(*word, true), 512);
    EXPECT_EQ(makeLine({})->CalculateWordFragmentQuality(*word, true), 1024);
}

TEST(LineDocumentModelObject, FitQualityRoundsHalvesUp)
{
    // Of 20 rows: the top band rises from 98 to 102, the bottom band falls from 120 to 130.
    const CLineDocumentModelObject::CBand top({-1, 8}, {3, 40}, 1, 2), bottom(-2, -1, 0, {1, 2});
    // Of 20 rows, -1/8 is -2.5 and becomes -2, and 3/40 is 1.5 and becomes 2; with -3 the top band
    // would start at 97. The top at 99 is a quarter of the way up from 98 to 102, the bottom at
    // 125 halfway down from 120 to 130: 1024 / 4 / 2 = 128.
    EXPECT_EQ(makeLine({})->CalculateFitQuality(CRectangularArea({0, 99, 5, 125}), top, bottom), 128);
    EXPECT_EQ(makeLine({}, {}, true)->CalculateFitQuality(CRectangularArea({99, 0, 125, 5}), top, bottom), 128);
}

TEST(LineDocumentModelObject, Quality)
{
    // A space of 200 costs a sixth, one of 1950 no more than a third. Ink goes by area: 50 * 20
    // and 100 * 10 are 1000 each, so half misfits, and the sixth root of 1/2 makes 912. A word
    // entirely far off the range halves that once more, to 456.
    const struct {
        const char* what;
        CPageSettings settings;
        std::vector<CSRect> words;
        int quality;
    } cases[] = {
        {"long words", scan, {{0, 90, 200, 120}, {220, 100, 400, 125}}, 1024},
        {"a space of 10 heights", scan, {{0, 100, 50, 120}, {250, 100, 300, 120}}, 853},
        {"the widest space", scan, {{0, 100, 50, 120}, {2000, 100, 2050, 120}}, 682},
        {"Arabic has wider spaces", InLanguage("ar"), {{0, 100, 50, 120}, {210, 100, 300, 120}}, 1024},
        {"half of the ink misfits: the sixth root", scan, {{0, 100, 50, 120}, {50, 110, 150, 120}}, 912},
        {"a word far above", scan, {{0, 100, 50, 120}, {50, 60, 100, 80}}, 456},
        {"a word far below", scan, {{0, 100, 50, 120}, {50, 125, 100, 145}}, 456},
    };
    for (const auto& [what, settings, words, quality] : cases) {
        SCOPED_TRACE(what);
        for (const bool isVertical : {false, true}) {
            const auto line = makeLine(words, settings, isVertical);
            line->Calculate();
            EXPECT_EQ(line->GetQuality(), quality) << "vertical: " << isVertical;
        }
    }
}

TEST(LineDocumentModelObject, PositionCheck)
{
    // 16 sure words may start 5 rows above the range on average, and not 16.
    std::vector<CSRect> words;
    for (int i = 0; i < 16; ++i)
        words.emplace_back(i * 60, 84, i * 60 + 50, 120);
    const auto qualityOf = [&](const CPageSettings& settings, bool skipPositionCheck) {
        const auto line = makeLine(words, settings);
        line->Calculate(skipPositionCheck);
        return line->GetQuality();
    };
    // The words start at 84, which is 16 rows above the range. The check rejects them with these
    // language settings, not with the default ones.
    EXPECT_EQ(qualityOf(universal, false), 0);
    EXPECT_EQ(qualityOf(universal, true), 1024);
    EXPECT_EQ(qualityOf({}, false), 1024);
}

TEST(LineDocumentModelObject, Spaces)
{
    // Spaces are grouped by size, and a step of more than 2.5 times parts two groups. From 12 to
    // 30 is exactly 2.5, so all five link. From 12 to 31 and from 40 to 101 is more, so 31, 35 and
    // 40 are the regular ones: median 35, count 3, sum 106. The maximum, 101, is still taken over
    // all spaces.
    const struct {
        const char* what;
        std::vector<int> gaps;
        std::array<int, 4> medianMaxCountSum;
    } cases[] = {
        {"one word", {}, {0, 0, 0, 0}},
        {"half the height is no space", {10, 11}, {11, 11, 1, 11}},
        {"steps of 2.5 times link", {33, 12, 30, 11, 31}, {30, 33, 5, 117}},
        {"greater ones part", {12, 31, 40, 101, 35}, {35, 101, 3, 106}},
        {"of two in the middle the smaller leads", {20, 100}, {20, 100, 1, 20}},
        {"but of two alike the greater is the median", {20, 30}, {30, 30, 2, 50}},
    };
    for (const auto& [what, gaps, expected] : cases) {
        SCOPED_TRACE(what);
        std::vector<CSRect> words{{5, 100, 10, 120}, {0, 100, 50, 120}}; // one inside the other
        for (const int gap : gaps)
            words.emplace_back(words.back().right + gap, 100, words.back().right + gap + 50, 120);
        const auto line = makeLine(words);
        line->Calculate();
        EXPECT_EQ((std::array{line->GetMedianSpace(), line->GetMaxSpace(), line->GetRegularSpacesCount(),
                      line->GetRegularSpacesSum()}),
            expected);
    }
}

TEST(LineDocumentModelObject, CalculateOrdersFragmentsAndCutsTheRange)
{
    const auto line = makeLine({});
    const auto first = makeWord({0, 105, 50, 130}), second = makeWord({70, 105, 90, 120}),
               twin = makeWord(second->GetRect());
    for (const auto& word : {second, twin, second, first, first})
        line->AddFragment(word);
    EXPECT_EQ(ThrownError([&] { line->GetFragments(); }), "InternalError");
    line->Calculate();
    // A fragment added twice is kept once, but the twin, another object with the same rectangle,
    // stays.
    ASSERT_EQ(line->GetFragments().Size(), 3);
    EXPECT_EQ(line->GetFragments()[0]->GetRect(), first->GetRect());
    EXPECT_EQ(line->GetRect(), CSRect(0, 105, 90, 130));
    // No word starts above 105, so the range is cut there; its bottom stays at 120 though the
    // first word reaches 130.
    EXPECT_EQ(line->GetRangeRect(), CSRect(0, 105, 90, 120));

    EXPECT_EQ(ThrownError([&] { line->AddFragment(makeWord({0, 0, 5, 5}, 1024, true)); }), "InternalError");
    line->AddFragment(first);
    EXPECT_EQ(ThrownError([&] { line->GetMaxSpace(); }), "InternalError");
}

TEST(LineDocumentModelObject, FragmentsThatMissTheRange)
{
    // A range ends before its last number, so a word that starts at 120 shares no row with it and
    // counts like no word at all. Being a numeral line doesn't help then.
    for (const auto& line : {makeLine({}), makeLine({{0, 120, 50, 140}})}) {
        line->SetNumeralLine(true);
        line->Calculate();
        EXPECT_EQ(line->GetRange(), CSInterval(-1, -1));
        EXPECT_EQ(line->GetMedianSpace(), -1);
        EXPECT_EQ(line->GetQuality(), 0);
    }
}

TEST(LineDocumentModelObject, CopyOfNumeralLineIsBestWhateverItHolds)
{
    const auto line = makeLine({});
    line->SetNumeralLine(true);
    const auto copy = line->CreateEmptyCopy();
    // The copy has taken over the range and the numeral mark, but no fragments. The word's text
    // quality of 0 and its height of 300 would otherwise ruin the result.
    copy->AddFragment(makeWord({0, 0, 50, 300}, 0));
    copy->Calculate();
    EXPECT_EQ(copy->GetQuality(), 1024);
    EXPECT_NE(copy->GetId(), line->GetId());
}

TEST(LineDocumentModelObject, InterlineDistance)
{
    const auto line = makeLine({}), next = makeLine({});
    // Lines on the same range are 1 apart and not 0. Otherwise the distance runs from the upper
    // range's end to the lower one's start, 135 - 120 = 15, and the upper line must be the one
    // asked.
    EXPECT_EQ(line->GetInterlineDistance(*next), 1);
    next->SetVertRange(135, 150);
    EXPECT_EQ(line->GetInterlineDistance(*next), 15);
    EXPECT_EQ(ThrownError([&] { next->GetInterlineDistance(*line); }), "InternalError");
}

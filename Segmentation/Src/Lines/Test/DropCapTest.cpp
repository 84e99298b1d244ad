/*
 * Checks how a drop cap gathers its word fragments and how an expert rates fragments as one, with
 * 1024 as the best. The helpers give fragments made-up ink counts, so a case states its strokes or
 * source text directly instead of drawing them. The expert is asked first without a recognizer,
 * which leaves the shape alone to decide, and then with a fake one that gives a fixed answer and
 * records what it was asked to read.
 */
#include "Lines/DropCapDocumentModelObject.h"
#include "Lines/DropCapExpert.h"
#include "Toolset/Test/DrawnPage.h"
#include "Toolset/Test/LanguageSettings.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Corvaine::CCharacterVariant;
using Vtl::CPtr;

namespace {

using CComponents = CDropCapDocumentModelObject::CComponents;

CPtr<Corvaine::IPageObjects> makePage(const char* language = "")
{
    return Corvaine::IPageObjects::Create(
        Test::DrawPage(std::vector<std::string>(10, "          ")), Test::InLanguage(language));
}

CPtr<CWordFragment> makeInk(const CSRect& rect, int strokesInRow = 1, int strokesInColumn = 1)
{
    // Runs are totals over the rectangle: one stroke in a row makes 60 horizontal runs for the 60
    // rows of the letter, one in a column makes 40 vertical runs for its 40 columns.
    const CPtr<CRasterObjectInfo> ink = new CRasterObjectInfo;
    ink->HorzRuns = strokesInRow * rect.Height();
    ink->VertRuns = strokesInColumn * rect.Width();
    const CPtr<CWordFragment> fragment = new CWordFragment(rect);
    fragment->RasterInfo = ink;
    return fragment;
}

const CSRect letter(0, 10, 40, 70);

CPtr<CWordFragment> makeSourceText(int characters)
{
    const CPtr<CXTextRunObjectInfo> text = new CXTextRunObjectInfo;
    // The text starts at 5 and not at 0, so a count taken from To alone would be wrong.
    text->From = 5;
    text->To = 5 + characters;
    const CPtr<CXObjectInfo> info = new CXObjectInfo;
    info->Items.Add(text);
    const auto fragment = makeInk(letter);
    fragment->XInfo = info;
    return fragment;
}

class CEnglishReader : public Corvaine::IRecognizer {
public:
    explicit CEnglishReader(const Vtl::CArray<CCharacterVariant>& answer) : answer(answer) {}

    bool IsAvailable() const override { return true; }
    int GetRectMargin() const override { return 3; }
    CPtr<const Corvaine::ILanguageInfo> GetLanguages() const override { return Test::InLanguage("en").LanguageInfo; }
    void RecognizeCharacter(
        Vtl::CArray<CCharacterVariant>& variants, bool isInverted, bool, const Vtl::CRect& rect) override
    {
        variants = answer;
        WasInverted = isInverted;
        ReadRect = rect;
    }

    bool WasInverted = false;
    Vtl::CRect ReadRect;

private:
    const Vtl::CArray<CCharacterVariant> answer;
};

}

TEST(DropCap, GrowsAroundItsComponents)
{
    const auto dropCap = CDropCapDocumentModelObject::Create(makePage());
    dropCap->AddComponent(makeInk(letter));
    dropCap->AddComponent(makeInk({10, 5, 20, 8}));
    EXPECT_EQ(dropCap->GetRect(), CSRect(0, 5, 40, 70));
    // The rectangle can be had while components are still being added, the components not before
    // SetCalculated.
    EXPECT_EQ(ThrownError([&] { dropCap->GetComponents(); }), "InternalError");
    dropCap->SetCalculated();
    EXPECT_EQ(dropCap->GetComponents().Size(), 2);
}

TEST(DropCapExpert, ByShape)
{
    // The two parts have together the size and the runs of the plain letter, so their 910 comes
    // from the division itself. The speck's 500 runs each way would outweigh the letter's 60 and
    // 40. Source text passes even in Hebrew, where the same rectangle as ink gets 0.
    const struct {
        const char* what;
        CComponents components;
        int quality;
        const char* language = "";
    } cases[] = {
        {"nothing", {}, 0},
        {"a plain letter", {makeInk(letter)}, 1024},
        {"Hebrew has none", {makeInk(letter)}, 0, "he"},
        {"no ink", {new CWordFragment(letter)}, 0},
        {"two parts", {makeInk({0, 0, 40, 30}, 1, 0), makeInk({0, 30, 40, 60})}, 910},
        {"a speck doesn't count", {makeInk(letter), makeInk({0, 10, 10, 20}, 50, 50)}, 1024},
        {"flat", {makeInk({0, 0, 50, 30})}, 512},
        {"slim", {makeInk({0, 0, 8, 50})}, 512},
        {"four times the strokes one way", {makeInk(letter, 4, 1)}, 292},
        {"no strokes one way", {makeInk(letter, 0, 1)}, 0},
        {"no strokes either way", {makeInk(letter, 0, 0)}, 1024},
        {"three characters of source text", {makeSourceText(1), makeSourceText(2)}, 1024, "he"},
        {"four", {makeSourceText(4)}, 0},
    };
    for (const auto& [what, components, quality, language] : cases)
        EXPECT_EQ(CDropCapExpert(*makePage(language), nullptr, false).GetQuality(components), quality) << what;
}

TEST(DropCapExpert, ByReading)
{
    // The shape is the best, and weighs a ninth.
    const struct {
        const char* what;
        Vtl::CArray<CCharacterVariant> variants;
        int quality;
        const char* language = "";
    } cases[] = {
        {"nothing read", {}, (1024 + 0) / 9},
        {"hieroglyphs aren't read", {}, 1024, "zh"},
        {"a doubtful letter", {{{u"A"}, 40}}, (1024 + 8 * 409) / 9},
        {"a letter as good as a sign", {{{u"&"}, 40}, {{u"8", u"B"}, 40}}, (1024 + 8 * 409) / 9},
        {"a letter behind a sign", {{{u"&"}, 40}, {{u"B"}, 39}}, (1024 + 0) / 9},
        {"a sure sign", {{{u"&"}, 55}}, 1024},
    };
    // A letter at 40 counts as 1024 * 40 / 100 = 409. One at 39 behind a sign at 40 counts as 0,
    // which leaves 1024 / 9 = 113.
    for (const auto& [what, variants, quality, language] : cases) {
        CEnglishReader reader(variants);
        EXPECT_EQ(CDropCapExpert(*makePage(language), &reader, false).GetQuality(*makeInk(letter)), quality) << what;
    }
}

TEST(DropCapExpert, LightInk)
{
    const auto page = makePage();
    const auto light = makeInk(letter);
    light->IsInverted = true;
    CEnglishReader reader({{{u"A"}, 55}});
    EXPECT_EQ(CDropCapExpert(*page, &reader, false).GetQuality(*light), 1024);
    EXPECT_TRUE(reader.WasInverted);
    // The reader's margin of 3 widens the letter on each side, but the left stops at the page's
    // edge, at 0 instead of -3.
    EXPECT_EQ(reader.ReadRect, (Vtl::CRect{0, 7, 43, 73}));

    const CComponents mixed{light, makeInk(letter, 0, 0)};
    Corvaine::IRecognizer unavailable;
    // Light and dark ink together count as a failed reading, 910 / 9 = 101, even when no reader is
    // available.
    EXPECT_EQ(CDropCapExpert(*page, &reader, false).GetQuality(mixed), 910 / 9);
    EXPECT_EQ(CDropCapExpert(*page, &unavailable, false).GetQuality(mixed), 910 / 9);
    EXPECT_EQ(CDropCapExpert(*page, &unavailable, false).GetQuality(*light), 1024);
}

/*
 * Searches a drawn bar chart from end to end. Extract finds the chart but leaves its texts empty,
 * and FetchChartTexts adds them and drops those that the recognizer cannot read. The second test
 * checks that a repeated search returns the same chart object only while the cache exists.
 */
#include "Charts/ChartsExtractor.h"

#include "Charts/Test/DrawnBarChart.h"

#include <gtest/gtest.h>

using namespace Velmora;

namespace {

// Reads the same everywhere.
class CFixedReader : public Corvaine::IRecognizer {
public:
    CFixedReader(const Vtl::CUnicodeString& text, int flags, int score) : text(text), flags(flags), score(score) {}

    bool IsAvailable() const override { return true; }
    Vtl::CPtr<Corvaine::CRecognizedText> RecognizeRect(const Vtl::CRect&, bool, bool, int) override
    {
        const Vtl::CPtr<Corvaine::CRecognizedText> result = new Corvaine::CRecognizedText;
        // A single variant of one word is the whole result, so its text, flags and score alone
        // decide about every text of the chart.
        auto& variant = result->Lines.emplace_back().Words.emplace_back().Variants.emplace_back();
        variant.Text = text;
        variant.Flags = flags;
        variant.Scores[0] = score;
        return result;
    }

private:
    const Vtl::CUnicodeString text;
    const int flags, score;
};

CPagePtr drawPage()
{
    ::Test::CCanvas canvas(400, 300, 150);
    ::Test::DrawColumns(canvas);
    return Corvaine::IPageObjects::Create(canvas.GetImage(Image::IT_Gray));
}

}

TEST(ChartsExtractor, ShortTextsMustBeReadable)
{
    const CPagePtr page = drawPage();
    const auto countTexts = [&](const Vtl::CPtr<Corvaine::IRecognizer>& recognizer) {
        // Each call extracts the chart afresh, so texts fetched with one recognizer cannot leak
        // into the next count.
        const CChartObjects charts = CChartsExtractor(page->GetIntermediateRegion(), page).Extract();
        EXPECT_EQ(charts.Size(), 1);
        EXPECT_EQ(charts[0]->GetChart().GetType(), CT_Bar);
        EXPECT_TRUE(charts[0]->GetTexts().empty());
        FetchChartTexts(*charts[0], recognizer);
        return charts[0]->GetTexts().Size();
    };
    // Without a recognizer no text can be rejected, which makes this count the measure for the
    // others.
    EXPECT_GE(countTexts(nullptr), 2) << "the names of the columns, and the scale";
    EXPECT_EQ(countTexts(new CFixedReader(u"Mon", Corvaine::VF_Text, 10)), countTexts(nullptr));
    // A score of -50 is forgiven for a number but not for the letters below. The last reader fails
    // despite its good score, as its variant lacks VF_Text.
    EXPECT_EQ(countTexts(new CFixedReader(u"20", Corvaine::VF_Text, -50)), countTexts(nullptr));
    EXPECT_EQ(countTexts(new CFixedReader(u"TL", Corvaine::VF_Text, -50)), 0);
    EXPECT_EQ(countTexts(new CFixedReader(u"~", 0, 10)), 0);
}

TEST(ChartsExtractor, SearchesARegionOnce)
{
    const CPagePtr page = drawPage();
    const auto findChart = [&]() -> Vtl::CPtr<const CChart> {
        // The pointer returned keeps the chart alive after the extracted objects are gone.
        // Otherwise a later chart could get the same address and pass for the first one.
        return &CChartsExtractor(page->GetIntermediateRegion(), page).Extract()[0]->GetChart();
    };
    const auto first = findChart();
    EXPECT_FALSE(findChart() == first);
    // The cache serves all extractors, and the search after this call is the one that fills it.
    CChartsExtractor::CreateCache();
    const auto cached = findChart();
    EXPECT_TRUE(findChart() == cached);
    // Without this, the cache would outlive the test and affect later searches in the same
    // process.
    CChartsExtractor::DestroyCache();
}

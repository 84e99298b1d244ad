#include "RunningTitles/RunningTitleRecognition.h"

#include "Text/Test/TextLines.h"

#include <gtest/gtest.h>

using namespace Velmora;

namespace {

// Reads one line of these words everywhere.
class CFixedReader final : public Corvaine::IRecognizer {
public:
    CFixedReader(const std::vector<std::u16string>& words, int score) : words(words), score(score) {}

    bool IsAvailable() const override { return true; }
    Vtl::CPtr<Corvaine::CRecognizedText> RecognizeRect(const Vtl::CRect&, bool, bool, int) override
    {
        const Vtl::CPtr<Corvaine::CRecognizedText> text = new Corvaine::CRecognizedText;
        auto& line = text->Lines.emplace_back();
        for (const std::u16string& word : words)
            line.Words.emplace_back().Variants.Add({.Text = word, .Confidence = 0, .Scores = {score, 0, 0}});
        return text;
    }

private:
    const std::vector<std::u16string> words;
    const int score;
};

CDocumentModelContext makeContext(Vtl::CPtr<Corvaine::IRecognizer> reader)
{
    CDocumentModelContext context;
    context.PageObjects = ::Test::CreateBlankPage();
    context.Recognizer = std::move(reader);
    return context;
}

}

TEST(RunningTitleRecognition, Quality)
{
    const struct {
        const char* What;
        std::vector<std::u16string> Words;
        int Score, Quality;
    } cases[] = {
        {"a number", {u"17"}, -70, 512},
        {"digits taken for letters", {u"1Og"}, -70, 512},
        {"a word", {u"Index"}, -15, 512},
        {"a word and a number", {u"Page", u"17"}, -15, 512},
        {"a blot", {u"~"}, 0, 512},
        {"nothing", {}, 10, 0},
    };
    for (const auto& [what, words, score, quality] : cases) {
        SCOPED_TRACE(what);
        const CDocumentModelContext context = makeContext(new CFixedReader(words, score));
        const auto line = ::Test::MakeLines(*context.PageObjects, {{100, 100, 120, 120}})[0];
        EXPECT_EQ(CalculateRecognitionQuality(context, *line), quality);
    }
}

TEST(RunningTitleRecognition, OnlyShortLinesAreRead)
{
    const CDocumentModelContext context = makeContext(new CFixedReader({}, 0));
    const auto isRead = [](const CDocumentModelContext& context, int width) {
        const auto line = ::Test::MakeLines(*context.PageObjects, {{100, 100, 100 + width, 120}})[0];
        return ShouldRecognizeRunningTitle(context, *line);
    };
    EXPECT_TRUE(isRead(context, 50));
    EXPECT_FALSE(isRead(context, 51));
    EXPECT_FALSE(isRead(makeContext(new Corvaine::IRecognizer), 50)) << "a recognizer that isn't available";
}

/*
 * Puts a reader with fixed words and a fixed score into the context, so that the outcome depends
 * on how these are judged and not on real recognition. One test turns words and score into a
 * quality, the other asks which lines are worth reading at all.
 */
#include "RunningTitles/RunningTitleRecognition.h"

#include "RunningTitles/Test/ReadTitles.h"

#include <gtest/gtest.h>

using namespace Velmora;

namespace {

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
    // The score that gives 512 depends on the words: -70 for digits, even with letters among them,
    // -15 as soon as there is a real word, and 0 for a blot. Without characters the quality is 0,
    // though 10 is the highest score here.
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
        {"a word without characters", {u""}, 10, 0},
    };
    for (const auto& [what, words, score, quality] : cases) {
        SCOPED_TRACE(what);
        const CDocumentModelContext context = makeContext(new ::Test::CFixedReader(words, score));
        const auto line = ::Test::MakeLines(*context.PageObjects, {{100, 100, 120, 120}})[0];
        EXPECT_EQ(CalculateRecognitionQuality(context, *line), quality);
    }
}

TEST(RunningTitleRecognition, OnlyShortLinesAreRead)
{
    const CDocumentModelContext context = makeContext(new ::Test::CFixedReader({}, 0));
    const auto isRead = [](const CDocumentModelContext& context, int width) {
        const auto line = ::Test::MakeLines(*context.PageObjects, {{100, 100, 100 + width, 120}})[0];
        return ShouldRecognizeRunningTitle(context, *line);
    };
    // The line is 20 pixels high, and a width of 50 is the last that is read.
    EXPECT_TRUE(isRead(context, 50));
    EXPECT_FALSE(isRead(context, 51));
    EXPECT_FALSE(isRead(makeContext(new Corvaine::IRecognizer), 50)) << "a recognizer that isn't available";
}

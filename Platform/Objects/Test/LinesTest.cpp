/*
 * Checks how words and lines find their kernels, judge their quality, split and give back their
 * source text. Fixtures are described as horizontal rectangles; makeLine copies the words and can
 * turn them, so one table of cases serves both directions. Kernels are written as a start and an
 * end across the text, with -1 for both when there is none. Many expected values are medians or
 * weighted means that can be worked out from the rectangles in the tables.
 */
#include "Platform/Objects/LineFragment.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Vtl::CPtr;

namespace {

using CComponents = Vtl::CArray<CPtr<const CRasterComponent>>;

CComponents makeComponents(const std::vector<CSRect>& rects)
{
    CComponents components;
    for (const CSRect& rect : rects)
        components.Add(new CRasterComponent(rect));
    return components;
}

struct CKernel {
    int Start = -1, End = -1;
    bool operator==(const CKernel&) const = default;
};

// Exchanging x and y twice gives the original back, so the same function turns rectangles either
// way.
CSRect transpose(const CSRect& rect)
{
    return {rect.top, rect.left, rect.bottom, rect.right};
}

// By default a word has no kernel and is certainly text and certainly not punctuation.
CPtr<CWordFragment> makeWord(
    const CSRect& rect, CKernel kernel = {}, int textQuality = 1024, int punctuationQuality = 0)
{
    const CPtr<CWordFragment> word = new CWordFragment(rect);
    word->KernelStart = static_cast<short>(kernel.Start);
    word->KernelEnd = static_cast<short>(kernel.End);
    word->TextQuality = CQuality(textQuality);
    word->PunctuationQuality = CQuality(punctuationQuality);
    return word;
}

// A mark is the reverse of an ordinary word: low text quality and the best punctuation quality.
// The lines tested below treat it differently for that reason.
CPtr<CWordFragment> makeMark(const CSRect& rect)
{
    return makeWord(rect, {}, 64, 1024);
}

// Vertical lines get the same words with x and y exchanged.
CLineFragment makeLine(const std::vector<CPtr<CWordFragment>>& words, bool isVertical = false)
{
    CLineFragment line(false, isVertical);
    for (const auto& word : words) {
        // The word is copied because direction and rectangle are changed next, and the cases use
        // the same words for a horizontal and a vertical line. Letters in RasterInfo are not
        // turned, so words that have them are only put into horizontal lines here.
        const CPtr<CWordFragment> own = new CWordFragment(*word);
        own->IsVertical = isVertical;
        own->SetRect(isVertical ? transpose(word->GetRect()) : word->GetRect());
        line.AddWordFragment(own);
    }
    return line;
}

CKernel kernelByLetters(const CLineFragment& line, bool isHieroglyphic)
{
    CKernel kernel;
    line.CalculateKernelByLetters(isHieroglyphic, false, kernel.Start, kernel.End);
    return kernel;
}

}

TEST(WordFragment, CalculateKernel)
{
    const CKernel none;
    const struct {
        const char* what;
        std::vector<CSRect> letters;
        CKernel kernel;
    } cases[] = {
        {"no letters", {}, none},
        {"a tall letter and a tail lose", {{0, 5, 8, 20}, {10, 10, 18, 20}, {20, 10, 28, 25}, {30, 10, 38, 20}},
            {10, 20}},
        {"of two letters the common band counts", {{0, 5, 8, 20}, {10, 10, 18, 25}}, {10, 20}},
        {"dots and accents don't count", {{0, 10, 8, 20}, {10, 3, 12, 5}, {20, 2, 24, 7}, {30, 19, 32, 21}}, {10, 20}},
        {"one below the other", {{0, 0, 8, 10}, {0, 10, 8, 20}}, none},
    };
    for (const auto& [what, letters, kernel] : cases) {
        SCOPED_TRACE(what);
        std::vector<CSRect> columns(letters.size());
        std::ranges::transform(letters, columns.begin(), transpose);
        for (const bool isVertical : {false, true}) {
            CKernel found;
            const auto components = makeComponents(isVertical ? columns : letters);
            // The return value and the bounds must agree: after a failure both bounds are still
            // -1.
            EXPECT_EQ(CalculateKernel(components, isVertical, found.Start, found.End), kernel != none);
            EXPECT_EQ(found, kernel);
        }
    }
}

TEST(WordFragment, CalculateRoughKernelRect)
{
    const CSRect rect(0, 10, 50, 30);
    const CPtr<CRasterObjectInfo> letters = new CRasterObjectInfo;
    // The two letters share the band from 15 to 25, which is what the cases without a usable
    // kernel of their own expect.
    letters->Components = makeComponents({{0, 10, 10, 25}, {10, 15, 20, 25}});
    const struct {
        const char* what;
        CKernel kernel;
        CPtr<CRasterObjectInfo> rasterInfo;
        CSRect kernelRect;
    } cases[] = {
        {"own kernel", {14, 26}, letters, {0, 14, 50, 26}},
        {"sticking out", {14, 36}, letters, {0, 14, 50, 30}},
        {"outside", {40, 50}, letters, rect},
        {"none, but letters", {}, letters, {0, 15, 50, 25}},
        {"empty, but letters", {20, 20}, letters, {0, 15, 50, 25}},
        {"neither", {}, nullptr, rect},
    };
    for (const auto& [what, kernel, rasterInfo, kernelRect] : cases) {
        SCOPED_TRACE(what);
        const auto word = makeWord(rect, kernel);
        word->RasterInfo = rasterInfo;
        EXPECT_EQ(word->CalculateRoughKernelRect(), kernelRect);
    }
}

TEST(WordFragment, XPictures)
{
    // The table of images holds pointers, so the key and the other answers of this class don't
    // matter to the counts.
    class CPicture : public AuxInfo::IDocumentImage {
        unsigned long long GetKey() const override { return 1; }
        Vtl::CRect GetRect() const override { return {}; }
        bool IsMask() const override { return false; }
    };
    const CPtr<CXRasterImageObjectInfo> picture = new CXRasterImageObjectInfo, unknown = new CXRasterImageObjectInfo;
    picture->Image = new CPicture;
    const CPtr<const CXObjectInfoItem> drawing = new CXVectorImageObjectInfo, text = new CXTextRunObjectInfo;
    const struct {
        const char* what;
        Vtl::CArray<CPtr<const CXObjectInfoItem>> items;
        bool isXPicture;
        int pictures;
    } cases[] = {
        {"nothing", {}, false, 0},
        {"a drawing", {drawing}, true, 0},
        {"pictures, one without its image", {unknown, picture, picture}, true, 1},
        {"a picture with text", {picture, text}, false, 1},
    };
    for (const auto& [what, items, isXPicture, pictures] : cases) {
        SCOPED_TRACE(what);
        const CPtr<CXObjectInfo> info = new CXObjectInfo;
        info->Items = items;
        CWordFragment word;
        word.XInfo = info;
        Vtl::CHashTable<AuxInfo::IDocumentImage*> images;
        word.AddXPicturesTo(images);
        EXPECT_EQ(word.IsXPicture(), isXPicture);
        EXPECT_EQ(images.Size(), pictures);
    }
    EXPECT_FALSE(CWordFragment().IsXPicture()) << "of a scan";
}

TEST(LineFragment, KernelIsTheWeightedMedianOfItsWords)
{
    const struct {
        const char* what;
        std::vector<CPtr<CWordFragment>> words;
        CKernel kernel, byLetters, hieroglyphic;
    } cases[] = {
        {"no words", {}, {-1, -1}, {0, 0}, {0, 0}},
        {"long words weigh more",
            {makeWord({0, 5, 30, 25}, {10, 20}), makeWord({40, 7, 50, 27}, {12, 22}),
                makeWord({60, 3, 80, 23}, {8, 18})},
            {10, 20}, {10, 20}, {5, 25}},
        {"a tie gives the common band", {makeWord({0, 5, 10, 25}, {10, 20}), makeWord({40, 7, 50, 27}, {12, 22})},
            {12, 20}, {12, 20}, {7, 25}},
        {"marks have no say", {makeWord({0, 5, 10, 25}, {10, 20}), makeMark({10, 18, 90, 28})}, {10, 20}, {10, 20},
            {5, 25}},
        {"but where there is nothing else", {makeMark({0, 18, 4, 22})}, {-1, -1}, {18, 22}, {18, 22}},
        {"no common band", {makeWord({0, 0, 10, 10}), makeWord({0, 20, 10, 30})}, {-1, -1}, {0, 30}, {0, 30}},
    };
    for (const auto& [what, words, kernel, byLetters, hieroglyphic] : cases) {
        SCOPED_TRACE(what);
        for (const bool isVertical : {false, true}) {
            const CLineFragment line = makeLine(words, isVertical);
            EXPECT_EQ(CKernel(line.KernelStart, line.KernelEnd), kernel);
            EXPECT_EQ(kernelByLetters(line, false), byLetters);
            EXPECT_EQ(kernelByLetters(line, true), hieroglyphic);
        }
    }

    // A word without a kernel votes with each of its letters.
    const auto word = makeWord({0, 5, 40, 25});
    const CPtr<CRasterObjectInfo> letters = new CRasterObjectInfo;
    // The starts 5, 11, 11 and the ends 20, 21, 25 have the medians 11 and 21. The last component
    // is a dot 2 pixels high and doesn't change them.
    letters->Components = makeComponents({{0, 5, 10, 20}, {10, 11, 25, 21}, {25, 11, 40, 25}, {41, 5, 43, 7}});
    word->RasterInfo = letters;
    const CLineFragment line = makeLine({word});
    EXPECT_EQ(kernelByLetters(line, false), CKernel(11, 21));
    EXPECT_EQ(line.CalculateRoughKernelRect(), CSRect(0, 11, 40, 21));
}

TEST(LineFragment, Qualities)
{
    CLineFragment line(false, false);
    // An empty line is the worst text, but its words can't be out of place, and its height is
    // unknown rather than 0.
    EXPECT_EQ(line.GetTextQuality(), CQuality::WorstQuality);
    EXPECT_EQ(line.GetWordFragmentsPositionQuality(), CQuality::BestQuality);
    EXPECT_EQ(line.calculateHeightByWordFragments(), -1);

    // As long as a mark is alone, it decides the quality and the height of the line.
    line.AddWordFragment(makeMark({90, 0, 94, 5}));
    EXPECT_EQ(line.GetTextQuality(), 64);
    EXPECT_EQ(line.GetWordFragmentsPositionQuality(), CQuality::BestQuality);
    EXPECT_EQ(line.calculateHeightByWordFragments(), 5);

    // Areas 240, 240 and 20. The second word begins 14/24 below the line's top: half way out of its place.
    line.AddWordFragment(makeWord({0, 0, 10, 24}));
    line.AddWordFragment(makeWord({20, 14, 44, 24}, {}, 512));
    EXPECT_EQ(line.GetTextQuality(), 739);                  // (1024 * 240 + 512 * 240 + 64 * 20) / 500 = 739.8
    EXPECT_EQ(line.GetWordFragmentsPositionQuality(), 768); // (1024 + 512) / 2
    EXPECT_EQ(line.calculateHeightByWordFragments(), 14);   // (24 * 10 + 10 * 24) / 34 = 14.1

    line.AddWordFragment(makeWord({50, 0, 90, 24}, {}, CQuality::UndefinedQuality.Value()));
    EXPECT_EQ(line.GetTextQuality(), 739) << "what is unknown doesn't count";
}

TEST(LineFragment, SplitAtPosition)
{
    const auto first = makeWord({0, 0, 21, 10}, {3, 10}), second = makeWord({22, 0, 30, 12}, {5, 12});
    // The words are added from right to left; the split goes by their places, not by the order of
    // adding.
    const CLineFragment line = makeLine({second, first});
    CPtr<CLineFragment> left, right;
    // The first word spans 0 to 21, so its middle, 10.5, lies left of 11 but not of 10. That is
    // why the split at 10 below leaves nothing on the left.
    line.SplitAtPosition(11, left, right);
    EXPECT_EQ(left->GetRect(), first->GetRect());
    EXPECT_EQ(right->GetRect(), second->GetRect());
    EXPECT_EQ(right->GetKernelRect(), CSRect(22, 3, 30, 10)) << "the line's kernel, not the word's";

    line.SplitAtPosition(10, left, right);
    // A side without words is null, not an empty line, so callers have to check both results.
    EXPECT_EQ(left, nullptr);
    EXPECT_EQ(right->GetWordFragments(), line.GetWordFragments());
}

TEST(LineFragment, SourceText)
{
    // Two words, "ab" and "c", from one text whose characters are 10 pixels wide.
    const auto makeText = [](int rotation) {
        const CPtr<CXTextSource> text = new CXTextSource;
        text->Rotation = rotation;
        for (const char16_t code : std::u16string(u"ab\uFFFDc"))
            text->Characters.Add({code, {10 * text->Characters.Size(), 0, 10 * text->Characters.Size() + 10, 10}});
        return text;
    };
    const auto makeTextWord = [](const CPtr<CXTextSource>& text, int from, int to) {
        const CPtr<CXTextRunObjectInfo> run = new CXTextRunObjectInfo;
        run->Source = text;
        run->From = from;
        run->To = to;
        const CPtr<CXObjectInfo> info = new CXObjectInfo;
        info->Items.Add(run);
        const auto word = makeWord({0, 0, 10, 10});
        word->XInfo = info;
        return word;
    };
    const auto text = makeText(0);
    // The second run also covers the character U+FFFD, which must not show up in the text, and the
    // word in the middle has no source and adds nothing.
    const CLineFragment line = makeLine({makeTextWord(text, 0, 2), makeWord({5, 0, 9, 9}), makeTextWord(text, 2, 4)});
    Vtl::CUnicodeString found = u">";
    EXPECT_TRUE(line.ExtractXText({0, 0, 40, 10}, found));
    EXPECT_EQ(found, u">abc");
    // The text is appended to what is already there. The centres are at 5, 15, 25 and 35, so from
    // 6 to 35 only the b is added, the right edge being exclusive.
    EXPECT_TRUE(line.ExtractXText({6, 0, 35, 10}, found)) << "the first centre is outside, the last one is the edge";
    EXPECT_EQ(found, u">abcb");
    // The centres lie at y = 5, above this rectangle, and the result tells that nothing was found.
    EXPECT_FALSE(line.ExtractXText({0, 6, 40, 10}, found));

    EXPECT_EQ(line.ExtractOrientationByXInfo(false), 0);
    EXPECT_EQ(makeLine({makeWord({0, 0, 9, 9})}).ExtractOrientationByXInfo(false), -1);
    // The rotations are 0, 2 and 0. Two against one is not enough: all sources must agree.
    EXPECT_EQ(makeLine({makeTextWord(text, 0, 1), makeTextWord(makeText(2), 0, 1), makeTextWord(text, 0, 1)})
                  .ExtractOrientationByXInfo(false),
        -1);
}

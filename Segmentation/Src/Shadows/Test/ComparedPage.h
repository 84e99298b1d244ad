#pragma once

#include "Platform/Document/ObjectsExtraction.h"
#include "Shadows/Comparators/ShadowPairFeatures.h"
#include "Toolset/Src/Images/ImageWrapper.h"
#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

namespace Test {

// A page of 1000 x 600 pixels with text that is 20 pixels high, for judging hypotheses by what they keep of it.
class CComparedPage : public CPlacedPage {
public:
    explicit CComparedPage(const char* language = "en")
    {
        Language->Languages = {language};
        Objects.TextHeight = 20;
        const auto createWhite = [](int width, int height) {
            return Velmora::ImageWrapper::CreateImageOfType(Image::IT_BlackWhite, width, height, 100);
        };
        Objects.NonTextImage = createWhite(1000, 600);
        Objects.TransposedNonTextImage = createWhite(600, 1000);
    }

    Velmora::CShadowContextObjects Objects; // the lines are built from the page's words
    Vtl::CPtr<Corvaine::IRecognizer> Recognizer;
    int FrameWidth = 0; // of the white that the first hypothesis leaves around the page

    // A solid block, read upwards or downwards.
    CWord AddVerticalWord(const CSRect& rect, int textQuality) const
    {
        const CWord word = new Velmora::CWordFragment(rect);
        word->IsVertical = true;
        word->TextQuality = Velmora::CQuality(textQuality);
        word->PunctuationQuality = Velmora::CQuality::WorstQuality;
        word->RasterInfo = SolidInk(rect);
        Content->VertWordFragments->Add(word);
        return word;
    }

    // What a comparator says by that name if one hypothesis keeps the first rectangle and another one the second. Above 0:
    // the first is better. Asked the other way round it must say the opposite.
    double Compare(std::string_view feature, const CSRect& kept, const CSRect& otherKept)
    {
        using namespace Velmora;
        const auto extraction = Vtl::CreateObject<IObjectsExtraction>(u"Velmora.ObjectsExtraction");
        const auto buildLines = [&](const CWordFragments& words) {
            return extraction->BuildLines(CWords(words.begin(), words.end()), {});
        };
        Objects.HorzLines = buildLines(*Content->WordFragments);
        Objects.VertLines = buildLines(*Content->VertWordFragments);

        CShadowHypotheses hypotheses;
        const auto addHypothesis = [&](const CSRect& rect, int frameWidth) {
            const auto region = Image::CreateRegion(Inflated(rect, frameWidth, frameWidth));
            hypotheses.emplace_back(
                new CShadowHypothesis({}, {.KeptRect = rect, .KeptRegion = region, .ObjectStates = {}}));
        };
        addHypothesis(kept, FrameWidth);
        addHypothesis(otherKept, 0);
        const CShadowComparisonContext context(
            Region, Create(), Recognizer, /*useRegionBounds*/ false, Objects, hypotheses);
        const double score = CShadowPairFeatures(context, {*hypotheses[0], *hypotheses[1]}).Get(feature);
        EXPECT_EQ(CShadowPairFeatures(context, {*hypotheses[1], *hypotheses[0]}).Get(feature), -score);
        return score;
    }
};

}

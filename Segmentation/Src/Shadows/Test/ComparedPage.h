#pragma once

#include "Platform/Document/ObjectsExtraction.h"
#include "Platform/Vantle/Registry.h"
#include "Shadows/Comparators/ShadowPairFeatures.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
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

    void AddInvertedZone(const CSRect& rect, int quality = 1024) const
    {
        const Vtl::CPtr<Velmora::CInvertedZone> zone = new Velmora::CInvertedZone(rect);
        zone->Quality = Velmora::CQuality(quality);
        Content->InvertedZones->Add(zone);
    }

    // Whatever doesn't reach into the rectangle is shadow.
    std::unique_ptr<Velmora::CShadowHypothesis> CreateHypothesis(const CSRect& kept, int frameWidth = 0) const
    {
        using namespace Velmora;
        const Vtl::CPtr<CBlackSeparators> rules = new CBlackSeparators;
        for (const auto& separators : Content->BlackSeparators) {
            for (const auto& separator : *separators)
                rules->Add(separator);
        }
        CShadowFinderResult result{.KeptRect = kept,
            .KeptRegion = Image::CreateRegion(Inflated(kept, frameWidth, frameWidth)),
            .ObjectStates = {}};
        const auto addStates = [&](const auto& objects) {
            for (const auto& object : objects)
                result.ObjectStates[object] =
                    Intersects(*object, kept) ? TShadowObjectStatus::Content : TShadowObjectStatus::Shadow;
        };
        addStates(*Content->WordFragments);
        addStates(*rules);
        CShadowSearchContext context;
        context.WordFragments = Content->WordFragments;
        context.BlackSeparators = rules;
        return std::make_unique<CShadowHypothesis>(std::move(context), std::move(result));
    }

    void BuildLines()
    {
        using namespace Velmora;
        const auto extraction = Vtl::CreateObject<IObjectsExtraction>(u"Velmora.ObjectsExtraction");
        const auto build = [&](const CWordFragments& words) {
            return extraction->BuildLines(CWords(words.begin(), words.end()), {});
        };
        Objects.HorzLines = build(*Content->WordFragments);
        Objects.VertLines = build(*Content->VertWordFragments);
    }

    // What a comparator says by that name if one hypothesis keeps the first rectangle and another one the second. Above
    // 0: the first is better. Asked the other way round it must say the opposite.
    double Compare(std::string_view feature, const CSRect& kept, const CSRect& otherKept)
    {
        using namespace Velmora;
        BuildLines();
        CShadowHypotheses hypotheses;
        hypotheses.Add(CreateHypothesis(kept, FrameWidth));
        hypotheses.Add(CreateHypothesis(otherKept));
        const CShadowComparisonContext context(
            Region, Create(), Recognizer, /*useRegionBounds*/ false, Objects, hypotheses);
        const double score = CShadowPairFeatures(context, {*hypotheses[0], *hypotheses[1]}).Get(feature);
        EXPECT_EQ(CShadowPairFeatures(context, {*hypotheses[1], *hypotheses[0]}).Get(feature), -score);
        return score;
    }
};

}

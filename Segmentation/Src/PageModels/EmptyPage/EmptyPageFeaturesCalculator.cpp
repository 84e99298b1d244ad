/*
 * Turns signs of content in a region into numbers, registered under feature names for a
 * classifier. The constructor first picks the most promising words, sorted by promise, and then
 * checks their ink against the gradient images; the word scores read nothing but that list. The
 * remaining features go back to the page's objects at every call and weigh them by the part that
 * lies in the region. The context is held by reference, so it must outlive the calculator.
 */
#include "PageModels/EmptyPage/EmptyPageFeaturesCalculator.h"

#include "Platform/Classification/FeatureInfo.h"
#include "Platform/Language/LanguageGroup.h"
#include "Rxyc/RxycPage.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Images/ImageWrapper.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

using CCalculator = CEmptyPageFeaturesCalculator;

// Fixes score and count at compile time, which gives the table below a plain function that takes
// nothing but the calculator.
template<auto score, int count>
double meanScore(const CCalculator& calculator)
{
    return calculator.CalculateMeanScore(score, count);
}
constexpr int allWords = CCalculator::MaxWordsCount;

const CFeatureRow<double, CCalculator> features[] = {
    {"GradientObjectsAreaMinusBinarObjectsTotalBlackCount", &CCalculator::GetDrawnAreaLessInk,
        "Sum of areas in all objects from GradientImage minus Raster objects blackCount divided By area"},
    {"GradientObjectsTotalBlackCount", &CCalculator::GetDrawnInk,
        "Sum of black count in all objects from GradientImage divided By area"},
    {"ScoreByMaxPreQuality", [](const CCalculator& c) { return c.GetBestScore(CCalculator::WS_Promise); },
        "max of pre-quality of All words"},
    {"ScoreByMaxTextGradientQuality", [](const CCalculator& c) { return c.GetBestScore(CCalculator::WS_Confirmation); },
        "Maximum of MostPromisingMaxWords quality on gradient image"},
    {"ScoreByMean4PreQuality", meanScore<CCalculator::WS_Promise, 4>, "Mean pre-quality of best 4 words"},
    {"ScoreByMean4TextGradientQuality", meanScore<CCalculator::WS_Confirmation, 4>,
        "Mean quality of 4 words on gradient image"},
    {"ScoreByMean4TotalQuality", meanScore<CCalculator::WS_Total, 4>,
        "Mean total (gradient * preQuality) of best 4 words"},
    {"ScoreByMeanPreQuality", meanScore<CCalculator::WS_Promise, allWords>,
        "Mean pre-quality of best MostPromisingMaxWordsCount words"},
    {"ScoreByMeanTextGradientQuality", meanScore<CCalculator::WS_Confirmation, allWords>,
        "Mean of MostPromisingMaxWords quality on gradient image"},
    {"ScoreByMeanTotalQuality", meanScore<CCalculator::WS_Total, allWords>,
        "Mean total (gradient * preQuality) quality of best MostPromisingMaxWordsCount words"},
    {"ScoreByMinPreQuality", &CCalculator::GetWorstPromise, "minimum of pre-quality of MostPromisingMaxWords"},
    {"ScoreForLargeWords", &CCalculator::CountLargeWords, "total area bonus of large words"},
    {"ScoreForLargeWordsBlackArea", &CCalculator::CountLargeWordsByInk, "total black count bonus of large words"},
    {"ScoreForXTextWords", &CCalculator::CountSourceWords, "does area contain a word from xText?"},
    {"SeparatorsBoxesTotalArea", &CCalculator::GetSeparatorsBoxesArea, "Sum of areas Separators Boxes divided By area"},
};
// Must stay below the table: statics of one source file are initialised in the order of their
// definitions.
const CFeaturesRegistration registration("EmptyPageFeatures", features);

constexpr int minWordSize = 2, maxWordSize = 5; // points

// A blank in a document's text may be an object without extent: it is no content.
template<class T>
Vtl::CArray<const T*> collectObjects(const CRectangularObjectsContainer<T>& objects, const CSRect& rect)
{
    Vtl::CArray<const T*> found = CollectObjectsInRect(objects, rect);
    std::erase_if(found, [](const T* object) { return object->GetRect().IsEmpty(); });
    return found;
}

// The ink that lies in the region, taken as spread evenly over the rectangle.
long long getShareOfInk(int blackPixels, long long areaInRegion, const CSRect& rect)
{
    // An object of 1000 black pixels with a quarter of its area in the region gives 250. The
    // rectangle mustn't be empty, or this divides by zero; collectObjects drops such objects
    // beforehand.
    return std::min<long long>(blackPixels, blackPixels * areaInRegion / GetArea(rect));
}

}

CEmptyPageFeaturesCalculator::CEmptyPageFeaturesCalculator(const CDocumentModelContext& context)
    : context(context),
      content(*context.PageObjects->GetContent()),
      languageGroup(context.PageObjects->GetLanguageInfo()->GetLanguageGroup())
{
    Vtl::CheckInternal(!context.GetRect().IsEmpty());
    // Words are chosen by promise alone. Counting edge pixels is left for the few that were kept,
    // so a poor confirmation doesn't make room for another word.
    findWords();
    for (CWord& word : words)
        word.Confirmation = calculateConfirmation(*word.Fragment);
}

CQuality CEmptyPageFeaturesCalculator::CWord::Get(TWordScore score) const
{
    return score == WS_Promise ? Promise : score == WS_Confirmation ? Confirmation : Promise * Confirmation;
}

double CEmptyPageFeaturesCalculator::GetBestScore(TWordScore score) const
{
    // The order of the words follows promise, so the best confirmation or total may stand anywhere
    // and the whole list is searched. Without words the result is the worst quality.
    CQuality best = CQuality::WorstQuality;
    for (const CWord& word : words)
        best = std::max(best, word.Get(score));
    return best.ToDouble();
}

double CEmptyPageFeaturesCalculator::GetWorstPromise() const
{
    // The last word has the lowest promise. With 15 words the sixteenth counts as missing, hence
    // 0.
    return words.Size() < MaxWordsCount ? 0 : words.back().Promise.ToDouble();
}

double CEmptyPageFeaturesCalculator::CalculateMeanScore(TWordScore score, int count) const
{
    if (words.empty())
        return 0;
    Vtl::CArray<CQualityPerPiece> pieces;
    for (int i = 0; i < count; i++) {
        // Words go in with their size as well as their score. If 4 are asked for and 2 exist, two
        // pieces of worst quality and five points in size fill up the list, so that a few good
        // words don't score like a full set.
        if (i < words.Size())
            pieces.Add({words[i].Get(score), words[i].GetSize()});
        else
            pieces.Add({CQuality::WorstQuality, toPixels(maxWordSize)});
    }
    return CQuality::CombineQualities(pieces).ToDouble();
}

double CEmptyPageFeaturesCalculator::CountLargeWords() const
{
    double count = 0;
    // A word adds a part that rises with its area in the region, so several middling words can
    // weigh as much as a large one. Adding 0LL gives the limits the type of the area.
    for (const CWordFragment* word : collectObjects(*content.WordFragments, context.GetRect()))
        count +=
            CalculateAscendingQuality(getAreaInRegion(*word), toPixels(100) + 0LL, toPixels(5000) + 0LL).ToDouble();
    return std::min(count, 50.);
}

double CEmptyPageFeaturesCalculator::CountLargeWordsByInk() const
{
    double count = 0;
    for (const CWordFragment* word : collectObjects(*content.WordFragments, context.GetRect())) {
        // Without raster data there is no ink to measure, and the word adds nothing.
        if (!word->RasterInfo)
            continue;
        const long long ink = getShareOfInk(word->RasterInfo->BlackPixels, getAreaInRegion(*word), word->GetRect());
        count += CalculateAscendingQuality(ink, toPixels(100) + 0LL, toPixels(5000) + 0LL).ToDouble();
    }
    return std::min(count, 40.);
}

double CEmptyPageFeaturesCalculator::CountSourceWords() const
{
    constexpr double maxCount = 10;
    double count = 0;
    for (const bool isVertical : {false, true}) {
        // Vertical words of the text layer are consulted only for hieroglyphic languages, as in
        // findWords.
        if (isVertical && !Glossaro::IsHieroglyphicLanguageGroup(languageGroup))
            continue;
        for (const CWordFragment* word : collectObjects(*content.TextLayerFragments[isVertical], context.GetRect())) {
            const long long area = GetArea(word->GetRect()), areaInRegion = getAreaInRegion(*word);
            // One word wholly inside settles the matter. Words cut by the region's edge add their
            // share instead: two halves and a quarter make 1.25.
            if (areaInRegion == area)
                return maxCount;
            count += static_cast<double>(areaInRegion) / static_cast<double>(area);
        }
    }
    return std::min(count, maxCount);
}

double CEmptyPageFeaturesCalculator::GetDrawnInk() const
{
    return relateToRegion(countInkInRegion(*content.DrawnComponents));
}

double CEmptyPageFeaturesCalculator::GetDrawnAreaLessInk() const
{
    long long area = 0;
    for (const CRasterComponent* component : collectObjects(*content.DrawnComponents, context.GetRect()))
        area += context.GetRegion()->GetAreaInRect(component->GetRect());
    // The ink subtracted is that of the raster components, not of the drawn ones, so the result
    // can be negative: a drawn area of 3000 against ink of 5000 gives -2000 before the division.
    return relateToRegion(area - countInkInRegion(*content.RasterComponents));
}

double CEmptyPageFeaturesCalculator::GetSeparatorsBoxesArea() const
{
    long long area = 0;
    for (const CSeparatorsBox& box :
        context.GetRxycPage()->GetSeparatorsBoxes(*context.GetRegion(), TRxycBoxesSet::Loose))
        area += context.GetRegion()->GetAreaInRect(box.Rect);
    // Overlapping boxes are each counted in full, so their sum can exceed the region; the cap
    // hides that.
    return std::min(relateToRegion(area), 1.);
}

// Keeps the best MaxWordsCount words in a single pass, in descending order of promise.
// Confirmation stays unset here and is filled in by the constructor.
void CEmptyPageFeaturesCalculator::findWords()
{
    const CSRect& rect = context.GetRect();
    auto fragments = collectObjects(*content.WordFragments, rect);
    if (Glossaro::IsHieroglyphicLanguageGroup(languageGroup))
        fragments.AppendArray(collectObjects(*content.VertWordFragments, rect));

    const auto isFull = [&] { return words.Size() == MaxWordsCount; };
    for (const CWordFragment* fragment : fragments) {
        const CQuality promise = calculatePromise(*fragment);
        // The cheap comparison comes before the tests against the region. On equal promise the
        // word found earlier stays.
        if (isFull() && promise <= words.back().Promise)
            continue;
        if (!Contains(rect, fragment->GetRect()) || !RegionContains(*context.GetRegion(), *fragment))
            continue;
        // The weakest word leaves before the new one enters, so the list never grows past its
        // limit.
        if (isFull())
            words.pop_back();
        // Upper bound puts a word behind its equals: a 7 added to 9, 7, 5 lands between 7 and 5.
        words.insert(
            std::ranges::upper_bound(words, promise, std::greater(), &CWord::Promise), {fragment, promise, {}});
        // Once even the last word has the best promise, no later one can displace it.
        if (isFull() && words.back().Promise == CQuality::BestQuality)
            return;
    }
}

CQuality CEmptyPageFeaturesCalculator::calculatePromise(const CWordFragment& word) const
{
    const bool isSpecial = Glossaro::IsSpecialLanguageGroup(languageGroup);
    // Special languages reach full text quality at 614 already, others at 1015.
    const CQuality textQuality =
        CalculateAscendingQuality(word.TextQuality.Value(), isSpecial ? 102 : 48, isSpecial ? 614 : 1015);
    // The longer side counts, so that a narrow letter isn't taken for a speck. The product demands
    // both size and quality.
    const int size = std::max(word.GetRect().Width(), word.GetRect().Height());
    return CalculateAscendingQuality(size, toPixels(minWordSize), toPixels(maxWordSize)) * textQuality;
}

// Stains and shadows have soft edges. Solid ink has too few edges to tell.
CQuality CEmptyPageFeaturesCalculator::calculateConfirmation(const CWordFragment& word) const
{
    constexpr int maxMeanRun = 20;
    const CRasterObjectInfo* ink = word.RasterInfo;
    // Where nothing can be compared, the word gets the benefit of the doubt.
    if (ink == nullptr || ink->BlackPixels == 0 || content.GradientImages[0] == nullptr)
        return CQuality::BestQuality;
    // Ink of 4200 pixels in 200 runs has a mean run of 21 and counts as solid. The first condition
    // keeps the division from zero.
    if (ink->HorzRuns > 0 && ink->BlackPixels / ink->HorzRuns > maxMeanRun)
        return CQuality::BestQuality;
    int edgePixels = 0;
    for (const auto& edges : content.GradientImages)
        edgePixels += ImageWrapper::CountBlackPixelsInRect(*edges->GetImage(), word.GetRect());
    // Edge pixels are summed over the gradient images and capped at the ink, so the ratio stays
    // within 1: 150 edge pixels for 300 black ones give a half.
    return QualityOfRatio(std::min(edgePixels, ink->BlackPixels), ink->BlackPixels);
}

double CEmptyPageFeaturesCalculator::relateToRegion(long long area) const
{
    return static_cast<double>(area) / static_cast<double>(context.GetRegion()->GetArea());
}

long long CEmptyPageFeaturesCalculator::getAreaInRegion(const CShapedObject& object) const
{
    return GetAreaInRegion(object, *context.GetRegion());
}

long long CEmptyPageFeaturesCalculator::countInkInRegion(const CRasterComponents& components) const
{
    long long ink = 0;
    for (const CRasterComponent* component : collectObjects(components, context.GetRect())) {
        const CSRect& rect = component->GetRect();
        // An estimate by area, not a count of pixels: ink gathered in one corner of a component is
        // treated as if it were spread over its rectangle.
        ink += getShareOfInk(component->BlackPixels, context.GetRegion()->GetAreaInRect(rect), rect);
    }
    return ink;
}

int CEmptyPageFeaturesCalculator::toPixels(int points) const
{
    return PointsToPixels(points, content.GetResolution());
}

}

/*
 * Rates pictures and, through them, a whole reading of a region. RatePictures feeds each picture a
 * base quality drawn from the words and inner objects on it, then two answers of the classifier,
 * then its ink, and updates it last. RateReading reads the pictures' resulting qualities and
 * multiplies them with the share of the region that they cover and with a penalty for words that
 * nothing accounts for. Both ask the same judge about words, which works on the page content and
 * the usual text height.
 */
#include "ComplexPictures/PictureQualities.h"

#include "Pictures/PictureClassifier.h"
#include "Separators/RectsIndex.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Images/WhiteMargins.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

// Judges the words of a page that take part in no text.
class CStrayWordsJudge {
public:
    // Keeps a reference to the content, which must outlive the judge. The text height may be -1;
    // the limits below then fall back on sizes in points.
    CStrayWordsJudge(const CPageContent& content, int textHeight) : content(content), textHeight(textHeight) {}

    // Likely text, with clear space around it.
    bool IsFreeText(const CWordFragment& word) const
    {
        constexpr CQuality minTextQuality(385);
        // Tested first, as it spares unlikely words the scan of their surroundings.
        if (word.TextQuality < minTextQuality)
            return false;
        // One pixel around the word, cut to the page, so that a word at the page's edge is not
        // measured beyond it.
        const CSRect surroundings = Inflated(word.GetRect(), 1, 1) & content.GetPageRect();
        // Limits follow the text height but have a floor in points. At 144 dpi, a height of 40
        // gives an ink limit of max(400, 16) = 400 and a reach of max(20, 8) + 1 = 21; a height of
        // -1 gives 16 and 9.
        const CMarginScan scan{.MaxInk = std::max(textHeight * textHeight / 4, toPixels(8)),
            .Reach = std::max(textHeight / 2, toPixels(4)) + 1,
            .CountsWhite = word.IsInverted};
        return MeasureRectBorder(surroundings, content, scan, TClearSides::AllButOneShort) > 1;
    }
    // How well it can be a part of the picture that it lies in: if it is free text on it, small, upright, or no sure
    // word.
    CQuality RateInPicture(const CWordFragment& word) const
    {
        if (IsFreeText(word))
            return CQuality::BestQuality;
        const int width = word.GetRect().Width(), height = word.GetRect().Height();
        const CQuality isNoWord(QualityDifference(CQuality::BestQuality, word.TextQuality));
        // The doubt about the word enters twice, so it weighs more than a single trait. A word as
        // wide as twice its height gains nothing for being upright; one 10 wide and 40 high stands
        // at 10 of 80, near the good end.
        return CQuality(512) | isNoWord | isNoWord | CalculateDescendingQuality(width, 0, 2 * height) |
               CalculateDescendingQuality(width, toPixels(8), toPixels(16)) |
               CalculateDescendingQuality(height, toPixels(3), toPixels(6));
    }
    // How little it matters that neither a picture nor a block has it: if it is small, or far from all pictures.
    CQuality RateOutside(const CWordFragment& word, const CPictureObjects& pictures, const Image::IRegion& region) const
    {
        constexpr CQuality maxFarness(768);
        // The braces choose the overload that returns values. Without them std::minmax would
        // return references to temporaries that are gone by the next line.
        const auto [smallerSide, largerSide] = std::minmax({word.GetRect().Width(), word.GetRect().Height()});
        const CQuality isSmall = CalculateDescendingQuality(largerSide, toPixels(12), toPixels(32)) |
                                 CalculateDescendingQuality(smallerSide, toPixels(8), toPixels(24));
        if (isSmall == CQuality::BestQuality)
            return isSmall;
        // Counts just the part within the region, so a word that juts out of it is judged by what
        // lies inside.
        const CQuality hasSmallArea = CalculateDescendingQuality(GetAreaInRegion(word, region),
            static_cast<long long>(toPixels(128)), static_cast<long long>(toPixels(16384)));
        const CQuality isFar = CalculateAscendingQuality(getDistance(word, pictures), 0, toPixels(36));
        // Distance alone gives no more than 768, however far the word is; smallness has no such
        // cap.
        return std::max(isSmall, hasSmallArea) | std::min(isFar, maxFarness);
    }

private:
    int toPixels(int points) const { return PointsToPixels(points, content.GetResolution()); }

    // The horizontal gap plus the vertical one, not the diagonal: 3 across and 4 down make 7.
    // Without pictures it stays INT_MAX, so the word counts as far from all of them.
    static int getDistance(const CWordFragment& word, const CPictureObjects& pictures)
    {
        int distance = INT_MAX;
        for (const auto& picture : pictures) {
            const CSRect& rect = picture->GetRegion().Rect;
            distance = std::min(distance, GetHorzGap(rect, word.GetRect()) + GetVertGap(rect, word.GetRect()));
        }
        return distance;
    }

    const CPageContent& content;
    const int textHeight;
};

// Whether one of the places has all of the word.
bool haveInside(const CRectsIndex& places, const CWordFragment& word)
{
    // The index narrows the places down by the word's rectangle; the test for containment then
    // rejects those that hold just a part of the word.
    return std::ranges::any_of(
        places.Find(word.GetRect()), [&](int number) { return Contains(places[number], word.GetRect()); });
}

bool touches(const CPictureDocumentModelObject& picture, const CWordFragment& word)
{
    // The rectangles are compared first because that is cheap; the region decides, since a picture
    // need not fill its rectangle.
    return Intersects(picture.GetRegion().Rect, word.GetRect()) && RegionIntersects(*picture.GetRegion().Region, word);
}

// Multiplies a factor for each word that no inner object holds with a quality that falls as inner
// objects take up more of the picture.
CQuality calculateBaseQuality(
    const CPageContent& content, const CPictureDocumentModelObject& picture, const CStrayWordsJudge& judge)
{
    // The floor of each word's factor, so that one badly fitting word takes away little and many
    // of them add up.
    constexpr CQuality minFactor(896);
    const CPictureRegion& place = picture.GetRegion();
    CQuality wordsQuality = CQuality::BestQuality;
    // Text is expected on a background, so its words are not held against it.
    if (!picture.IsBackground()) {
        const CRectsIndex innerObjects(picture.GetInnerObjects(), &CDocumentModelObject::GetRect);
        for (const CWordFragment* word : CollectObjectsInside(*content.WordFragments, place.Rect, *place.Region)) {
            if (!haveInside(innerObjects, *word))
                wordsQuality = wordsQuality * (judge.RateInPicture(*word) | minFactor);
        }
    }
    long long textArea = 0;
    for (const auto& object : picture.GetInnerObjects())
        textArea += GetArea(object->GetRect());
    const long long area = place.Region->GetArea();
    // Areas of inner objects are summed one by one, so overlaps count twice. For a picture of 8000
    // pixels the quality starts to fall at 1000 and reaches its end at 12000.
    return CalculateDescendingQuality(textArea, area / 8, 3 * area / 2) * wordsQuality;
}

}

void RatePictures(const CDocumentModelContext& context, const CPictureObjects& pictures, int textHeight)
{
    const CPageContent& content = *context.PageObjects->GetContent();
    const CStrayWordsJudge judge(content, textHeight);
    const CPictureClassifier classifier(*context.PageObjects);
    for (const auto& picture : pictures) {
        const CPictureRegion& place = picture->GetRegion();
        // Reads the background flag and the inner objects, so both must be set before the pictures
        // are rated.
        picture->SetBaseQuality(calculateBaseQuality(content, *picture, judge));
        picture->SetClassifierQualities(
            classifier.EstimatePictureProbability(*place.Region, TPictureQuestion::IsDescriptive),
            classifier.EstimatePictureProbability(*place.Region, TPictureQuestion::IsPictureNotText));
        CountDrawnInk(content, *picture);
        // Comes last, after all the inputs above are in place.
        picture->Update();
    }
}

CQuality RateReading(
    const CDocumentModelContext& context, const CPictureObjects& pictures, const CFoundBlocks& blocks, int textHeight)
{
    constexpr CQuality leastCoverageQuality(256);
    const Image::IRegion& region = *context.GetRegion();
    const CPageContent& content = *context.PageObjects->GetContent();

    long long picturesArea = 0;
    Vtl::CArray<CQualityPerPiece> pieces;
    for (const auto& picture : pictures) {
        const long long area = picture->GetRegion().Region->GetArea();
        pieces.Add({picture->GetQuality(), static_cast<int>(area)});
        picturesArea += area;
    }
    const long long area = region.GetArea();
    // Of a region of 48000 pixels, pictures covering 3000 or less earn just the floor of 256, and
    // from 16000 on the full quality. The floor keeps small pictures from ruining the reading.
    const CQuality coverageQuality =
        CalculateAscendingQuality(picturesArea, area / 16, area / 3) | leastCoverageQuality;

    // Each product is rounded down, so that a low quality would lose much by many words that hardly matter.
    CQuality wordsQuality = CQuality::BestQuality;
    const CStrayWordsJudge judge(content, textHeight);
    const CRectsIndex blocksPlaces(blocks, &CFoundBlock::GetRect);
    for (const CWordFragment* word : CollectObjectsInRect(*content.WordFragments, context.GetRect())) {
        // The words were collected by the context's rectangle, so those outside its region are let
        // off first. The other tests go on to blocks, pictures and finally the scan for clear
        // space, and stop at the first that holds.
        const bool isExplained =
            !region.IntersectsRect(word->GetRect()) || haveInside(blocksPlaces, *word) ||
            std::ranges::any_of(pictures, [&](const auto& picture) { return touches(*picture, *word); }) ||
            judge.IsFreeText(*word);
        if (!isExplained)
            wordsQuality = wordsQuality * judge.RateOutside(*word, pictures, region);
    }
    return wordsQuality * coverageQuality * CQuality::CombineQualities(pieces);
}

}

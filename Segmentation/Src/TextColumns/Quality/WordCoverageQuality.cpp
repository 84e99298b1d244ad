#include "TextColumns/Quality/TextColumnQualityCalculator.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

// How bad it is to lose words. Each lost word is a factor: it costs most if it is surely text, and little if it is
// small, thin or hardly any ink, or if the text that isn't lost is much more.

namespace Velmora {

namespace {

using CFragments = CLineDocumentModelObject::CFragments;

// From where on something counts as lost, and when it counts fully. In pixels.
struct CLossLimits {
    CLossLimits(int textHeight, int resolution);

    int MinSize, UsualSize; // of the smaller side
    int MinWidth, UsualWidth;
    long long MinArea, UsualArea;
};

CLossLimits::CLossLimits(int textHeight, int resolution)
{
    const long long height =
        textHeight != -1 ? textHeight : CTextColumnQualityCalculator::GetDefaultTextHeight(resolution);
    MinSize = std::min(static_cast<int>(Vtl::RoundDiv(height, 4)), PointsToPixels(4, resolution));
    UsualSize = static_cast<int>(Vtl::RoundDiv(7 * height, 4));
    MinWidth = PointsToPixels(10, resolution);
    UsualWidth = PointsToPixels(40, resolution);
    MinArea = Vtl::RoundDiv(height * height, 16);
    UsualArea = 4 * height * height;
}

class CWordCoverageJudge {
public:
    // The covered region may be null. The area of the words in it is -1 if it doesn't matter.
    CWordCoverageJudge(const Corvaine::IPageObjects& page, const Image::IRegion& area, int textHeight,
        const Image::IRegion* covered, long long coveredArea, bool acceptPictures);

    CQuality Rate(const CWordFragment& word) const;

private:
    bool isVisible(const CWordFragment& word) const;
    CQuality rateLostWord(const CWordFragment& word) const;
    long long getInkOfDrawings(const Image::IRegion& lost) const;
    bool isThinNoise(const CWordFragment& word) const;

    const CPageContent& content;
    const bool isSourceText, isSynthetic;
    const Image::IRegion& area;
    const Image::IRegion* const covered;
    const long long coveredArea;
    const bool acceptPictures;

    const CLossLimits limits;
};

CWordCoverageJudge::CWordCoverageJudge(const Corvaine::IPageObjects& page, const Image::IRegion& area, int textHeight,
    const Image::IRegion* covered, long long coveredArea, bool acceptPictures)
    : content(*page.GetContent()),
      isSourceText(page.GetLanguageInfo()->TextType == Corvaine::TT_Source),
      isSynthetic(page.IsSourceImageSynthetic()),
      area(area),
      covered(covered),
      coveredArea(coveredArea),
      acceptPictures(acceptPictures),
      limits(textHeight, content.GetResolution())
{
}

CQuality CWordCoverageJudge::Rate(const CWordFragment& word) const
{
    const bool isTiny = std::min(word.GetRect().Width(), word.GetRect().Height()) <= limits.MinSize;
    return isTiny || !RegionContains(area, word) || !isVisible(word) ? CQuality::BestQuality : rateLostWord(word);
}

// Whether there is something of the word outside the covered region.
bool CWordCoverageJudge::isVisible(const CWordFragment& word) const
{
    if (covered == nullptr)
        return true;
    const CSRect& rect = word.GetRect();
    if (covered->ContainsRect(rect))
        return false;
    if (word.XInfo == nullptr)
        return true;
    if (!acceptPictures && word.IsXPicture() && covered->IntersectsRect(rect))
        return false;
    if (word.TextQuality != CQuality::BestQuality)
        return true;
    constexpr int minExtent = 16; // of words that may stick out by a pixel
    return !covered->ContainsRect(
        Inflated(rect, rect.Width() >= minExtent ? -1 : 0, rect.Height() >= minExtent ? -1 : 0));
}

CQuality CWordCoverageJudge::rateLostWord(const CWordFragment& word) const
{
    if (word.XInfo != nullptr) {
        if (word.PunctuationQuality == CQuality::BestQuality)
            return CQuality(960);
        if (word.RasterInfo != nullptr) {
            const CQuality smallness =
                CalculateDescendingQuality(GetArea(word.GetRect()), limits.MinArea, limits.UsualArea);
            return std::min(smallness, CQuality(682));
        }
    }
    const CRegionPtr lost = GetIntersection(*word.GetRegion(), area);
    const long long wordArea = lost->GetArea();
    if (covered != nullptr)
        lost->Subtract(*covered);
    const CSRect lostRect = GetRegionRect(*lost);
    const CQuality thinness =
        CalculateDescendingQuality(std::min(lostRect.Width(), lostRect.Height()), limits.MinSize, limits.UsualSize);
    if (word.RasterInfo == nullptr)
        return isSourceText ? thinness : CQuality(921);

    const CQuality smallness =
        std::max(thinness, CalculateDescendingQuality(getInkOfDrawings(*lost), limits.MinArea, limits.UsualArea));
    CQuality insignificance = CQuality::BestQuality;
    if (coveredArea != -1 && (isSynthetic || !isThinNoise(word)))
        insignificance = CalculateDescendingQuality(wordArea, coveredArea / 96, coveredArea / 12);
    const CQuality text =
        word.TextQuality * CalculateAscendingQuality(lostRect.Width(), limits.MinWidth, limits.UsualWidth);
    return CQuality::CombineQualities(!text, 1, smallness | insignificance * CQuality(768), 2);
}

// Letters of likely words don't count, unless the page doesn't tell them from drawings.
long long CWordCoverageJudge::getInkOfDrawings(const Image::IRegion& lost) const
{
    if (content.RasterComponents->IsEmpty())
        return lost.GetArea();
    long long ink = 0;
    for (const CRasterComponent* component : CollectObjectsInRect(*content.NonTextComponents, GetRegionRect(lost)))
        ink += lost.GetAreaInRect(component->GetRect());
    return ink;
}

// A stroke between the parts of the covered region: most likely a piece of a rule.
bool CWordCoverageJudge::isThinNoise(const CWordFragment& word) const
{
    const int width = word.GetRect().Width(), height = word.GetRect().Height();
    return word.TextQuality < 64 && word.RasterInfo != nullptr && word.XInfo == nullptr &&
           (5 * width < height || 5 * height < width) && Contains(GetRegionRect(*covered), word.GetRect()) &&
           !RegionContains(*covered, word);
}

CQuality rateWords(const CWordCoverageJudge& judge, const auto& words)
{
    CQuality quality = CQuality::BestQuality;
    for (const auto& word : words)
        quality = quality * judge.Rate(*word);
    return quality;
}

}

CQuality CTextColumnQualityCalculator::RateCoverage(
    const Image::IRegion& area, const Image::IRegion& covered, int textHeight, bool acceptPictures) const
{
    Vtl::CArray<const CWordFragment*> words;
    page->GetContent()->WordFragments->GetMap().GetObjectsInRects(GetRegionSRects(area), words);
    long long coveredArea = 0;
    for (const CWordFragment* word : words) {
        if (RegionContains(covered, *word))
            coveredArea += word->HasShape() ? word->OwnRegion->GetArea() : GetArea(word->GetRect());
    }
    return rateWords(CWordCoverageJudge(*page, area, textHeight, &covered, coveredArea, acceptPictures), words);
}

CQuality CTextColumnQualityCalculator::RateLostWords(
    const Image::IRegion& area, const CLineDocumentModelObject::CFragments& words, int textHeight) const
{
    return rateWords(CWordCoverageJudge(*page, area, textHeight, nullptr, -1, /*acceptPictures*/ true), words);
}

}

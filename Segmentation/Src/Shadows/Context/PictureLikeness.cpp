/*
 * Rates how much a rectangle looks like a picture, given the evidence that proposed it. Calculate
 * multiplies qualities for size, words, text, contents and surroundings, and gives up as soon as
 * the result falls below MinQuality, so that the classifier is asked last. CPictureLikenessArea
 * supplies the measures and lines that this and the search for places share.
 */
#include "Shadows/Context/PictureLikeness.h"

#include "Platform/Language/LanguageGroup.h"
#include "Shadows/Context/ShadowMeasures.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

// The decimal ratios were fitted to sample pages.
static Vtl::rational fitted(double ratio)
{
    return {ratio, 1e-6};
}

int CPictureLikenessArea::GetNarrowMargin() const
{
    return RoundRational(fitted(0.4986754026676548) * TextHeight);
}

// Near means less than half a text height, inside or outside the page: with a text height of 20, 9
// pixels are at the border and 10 are not.
bool CPictureLikenessArea::IsAtPageBorder(const CSRect& rect, TSide side) const
{
    const CSRect& pageRect = Page->GetContent()->GetPageRect();
    return 2 * std::abs(GetSideCoordinate(rect, side) - GetSideCoordinate(pageRect, side)) < TextHeight;
}

CLines CPictureLikenessArea::CollectLinesInRect(const CSRect& rect, CQuality minTextQuality) const
{
    CLines lines = CollectObjectsInRect(HorzLines, rect);
    lines.AppendArray(CollectObjectsInRect(VertLines, rect));
    std::erase_if(lines, [&](const CLineFragment* line) { return line->GetTextQuality() < minTextQuality; });
    return lines;
}

// What depends only on the page and region is set up once here and serves each call of Calculate.
// The area is kept by reference and must outlive this object.
CPictureLikeness::CPictureLikeness(const CPictureLikenessArea& area)
    : area(area),
      content(*area.Page->GetContent()),
      isHieroglyphic(Glossaro::IsHieroglyphicLanguageGroup(area.Page->GetLanguageInfo()->GetLanguageGroup())),
      regionArea(area.Region.GetArea()),
      qualityCalculator(*area.Page, area.TextHeight),
      classifier(*area.Page)
{
}

CQuality CPictureLikeness::Calculate(const CSRect& rect, TPictureEvidence evidence) const
{
    const int textHeight = area.TextHeight;
    // Judged by the shorter side: with a text height of 20, 80 pixels give nothing and 780 the
    // best. A black box is exempt, so it may be small.
    const CQuality sizeQuality =
        evidence == PE_BlackBox
            ? CQuality::BestQuality
            : CalculateAscendingQuality(std::min(rect.Width(), rect.Height()), 4 * textHeight, 39 * textHeight);
    // The rating falls once a rectangle covers more than 43% of the region and is the worst from
    // 80% on.
    const auto getShareOfRegion = [&](double share) { return (fitted(share) * regionArea).Round(); };
    const CQuality shareQuality = CalculateDescendingQuality(
        GetArea(rect), getShareOfRegion(0.42940594368559426), getShareOfRegion(0.7958068482789132));
    // Only a first test by the weaker of the two; both are multiplied in further down.
    if (std::min(sizeQuality, shareQuality) < MinQuality)
        return CQuality::WorstQuality;

    CQuality quality =
        qualityCalculator.CalculateSizeQuality(rect) *
        qualityCalculator.CalculateQuality(rect, CollectObjectsMostlyInRect(*content.WordFragments, rect, textHeight));
    if (quality < MinQuality)
        return CQuality::WorstQuality;
    quality = quality * calculateTextQuality(rect, evidence);
    // Depends on the order of the enum's values: evidence up to PE_BlackBox is not asked about its
    // contents, so a value inserted there changes the rating.
    if (evidence > PE_BlackBox && quality >= MinQuality) {
        for (const CQuality factor : calculateContentsQualities(rect))
            quality = quality * factor;
    }
    quality = quality * sizeQuality * shareQuality;
    if (quality < MinQuality)
        return CQuality::WorstQuality;

    // It stands in clear space, or else must look like a picture. In a corner of the page it must be large, too.
    const CQuality space = CalculateMinDistanceQuality(rect, area.NonTextImages,
        {.MaxInk = textHeight * textHeight, .Reach = textHeight}, area.GetNarrowMargin(), textHeight);
    const auto isAtBorder = [&](TSide side) { return area.IsAtPageBorder(rect, side); };
    // One side of each direction must be near the border, which makes it a corner. There either
    // clear space or a good size is enough.
    if ((isAtBorder(S_Left) || isAtBorder(S_Right)) && (isAtBorder(S_Top) || isAtBorder(S_Bottom)))
        quality = quality * (space | sizeQuality);
    // With perfectly clear space the classifier is not needed. Without a gray image it is not
    // asked, and poor space then counts only in the corners.
    if (space != CQuality::BestQuality && area.Page->GetImage(Image::IT_Gray)) {
        const CQuality probability =
            classifier.EstimatePictureProbability(*Image::CreateRegion(rect), TPictureQuestion::IsDescriptive);
        quality = quality * (probability | space);
    }
    // May still be below MinQuality after the last factors, so the caller has to test it.
    return quality;
}

// How little text there is. A frame of edges may surround a photograph, where much is taken for words that are none.
CQuality CPictureLikeness::calculateTextQuality(const CSRect& rect, TPictureEvidence evidence) const
{
    const CLines lines = area.CollectLinesInRect(rect, CQuality(isHieroglyphic ? 257 : 850));
    const int weight = CalculateTextLinesWeightInRect(rect, lines);
    // Less text is needed to speak against a picture in hieroglyphic languages: a weight of 28 is
    // full evidence there, while elsewhere it takes 73.
    const CQuality text =
        isHieroglyphic ? CalculateAscendingQuality(weight, 2, 28) : CalculateAscendingQuality(weight, 20, 73);
    if (evidence != PE_GradientBox)
        return !text;

    long long noTextArea = 0;
    // Each word adds its area by how surely it is no text: 1000 pixels at a text quality of 256
    // add 768 / 1024 of that, which is 750.
    for (const CWordFragment* word : CollectObjectsInRect(*content.WordFragments, rect))
        noTextArea += Vtl::RoundDiv((!word->TextQuality).Value() * GetArea(word->GetRect()), 1024);
    const CQuality noText =
        CalculateAscendingQuality(Vtl::rational(noTextArea, GetArea(rect)), Vtl::rational(7, 10), Vtl::rational(1));
    // Text counts only as far as the words are not plainly false. If noText is the best, the
    // result is too, whatever the lines weigh; if it is the worst, this is the same as for other
    // evidence.
    return !(!noText * text);
}

// How much of the rectangle whole objects fill, and how little of its ink belongs to none of them.
std::array<CQuality, 2> CPictureLikeness::calculateContentsQualities(const CSRect& rect) const
{
    const auto components = CollectObjectsMostlyInRect(*content.RasterComponents, rect, area.TextHeight);
    const auto zones = CollectObjectsMostlyInRect(*content.InvertedZones, rect, area.TextHeight);
    long long ink = 0;
    for (const CRasterComponent* component : components)
        ink += component->BlackPixels;
    // Objects that fill 19% of the rectangle or less give the worst first quality, 59% or more the
    // best. The second gets the ink of the components found here, to compare with the ink in the
    // rectangle.
    return {CalculateAscendingQuality(Vtl::rational(SumRectAreas(components) + SumRectAreas(zones), GetArea(rect)),
                fitted(0.18771321544365324), fitted(0.591694512938923)),
        CalculateOwnInkQuality(rect, content, zones, ink, fitted(0.002033039744181407), fitted(0.10650188616732573))};
}

}

#include "Comparison/Shadows/CutPictures.h"

#include "Toolset/Src/Geometry/Intervals.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Units.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

namespace Velmora {

namespace {

// Of the kept part of the page. Beyond it a picture counts no more.
const Vtl::rational& getMaxShare()
{
    static const Vtl::rational maxShare(0.46986728582451703, 1e-6);
    return maxShare;
}

Vtl::rational calculateDroppedShare(const CShadowCut& cut, const Image::IRegion& region)
{
    const long long dropped = region.GetArea() - region.GetAreaInRegion(cut.Kept);
    return std::min(Vtl::rational(dropped, cut.Kept.GetArea()), getMaxShare());
}

// How surely a line is drawn along that side of the picture, and of its part.
CQuality measureDrawnSide(const CShadowCut& cut, const CSRect& picture, const CSRect& part, TSide side)
{
    const bool isVertical = IsVerticalSide(side);
    const int edge = GetSideCoordinate(picture, side) - (IsStartSide(side) ? 0 : 1), margin = cut.FromPoints(1);
    const CSRect line = ReplaceAcross(picture, isVertical, edge - margin, edge + 1 + margin);
    CIntervals drawn;
    for (const CSeparatorVariant& separator :
        CollectSeparatorVariantsInRect(cut.Content, line, isVertical, SK_Black | SK_Gradient))
        drawn.Add(GetExtentAlong(separator.GetRect(), isVertical));
    IntervalsSortAndUniteClose(drawn, 0);

    const CSInterval whole = GetExtentAlong(picture, isVertical), common = GetExtentAlong(part, isVertical);
    CQuality quality = CQuality::WorstQuality;
    for (const CSInterval& interval : drawn) {
        quality = std::max(quality, QualityOfRatio(GetOverlap(interval, common), common.Length()) *
                                        QualityOfRatio(GetOverlap(interval, whole), whole.Length()));
    }
    return quality;
}

CQuality measureDrawnCorner(const CShadowCut& cut, const CSRect& picture, const CSRect& part)
{
    const auto measure = [&](TSide side) { return measureDrawnSide(cut, picture, part, side); };
    return std::max(measure(S_Left), measure(S_Right)) * std::max(measure(S_Top), measure(S_Bottom));
}

// To what stands beside the picture, if that has a shape of its own and is closer than the limit.
int getDistance(const CWordFragment& word, const CSRect& picture, int limit)
{
    const auto getGap = [&](const CSRect& rect) {
        return std::max(GetHorzGap(rect, picture), GetVertGap(rect, picture));
    };
    if (!word.HasShape() || getGap(word.GetRect()) >= limit)
        return limit;
    int distance = limit;
    for (const CSRect& piece : GetRegionSRects(*GetIntersection(*word.OwnRegion, Inflated(picture, limit, limit))))
        distance = std::min(distance, getGap(piece));
    return distance;
}

// The free space between the picture and the edge of the page, or something large that reaches out of the picture.
int measureFreeMargin(const CShadowCut& cut, const CSRect& picture, int reach)
{
    const CSRect sheet = cut.GetSheetRect();
    int margin = std::min({reach, picture.left - sheet.left, sheet.right - picture.right, picture.top - sheet.top,
        sheet.bottom - picture.bottom});
    const long long minArea = 1LL * cut.TextHeight * cut.TextHeight;
    for (const CWordFragment* word :
        CollectObjectsInRect(*cut.Content.WordFragments, Inflated(picture, reach, reach))) {
        if (margin <= 0)
            break;
        const long long area = word->HasShape() ? word->OwnRegion->GetArea() : GetArea(word->GetRect());
        if (area - GetAreaInRect(*word, picture) > minArea)
            margin = getDistance(*word, picture, margin);
    }
    return margin;
}

CPictureClassifierOptions getClassifierOptions(const CDocumentModelContext& context)
{
    CPictureClassifierOptions options{.UseMargins = true, .UseVertWords = context.IsEnabled(DMK_CjkModel)};
    if (context.PageObjects->GetImage(Image::IT_Gray) == nullptr) {
        options.MinMargin = 0;
        options.MaxMargin = 1;
    }
    return options;
}

}

CCutPicturesJudge::CCutPicturesJudge(const CDocumentModelContext& context)
    : page(context.PageObjects), classifier(*page, getClassifierOptions(context))
{
}

int CCutPicturesJudge::Score(const CShadowCut& cut, const CFoundPictureBlock& picture, const Image::IRegion& part) const
{
    constexpr int wholeOfPhoto = 31, maxPartOfPhoto = 25, weight = 449, frameScore = 36, cornerScore = 5,
                  marginScore = 69;
    const CSRect &rect = picture.GetRect(), partRect = GetRegionRect(part);
    const bool isWhole = partRect == rect;
    const Vtl::rational share = calculateDroppedShare(cut, picture.GetRegion());

    int score = 0;
    if (page->IsSourceImagePhoto()) {
        score = isWhole ? wholeOfPhoto : std::min(partRect.Height() / cut.FromPoints(2), maxPartOfPhoto);
    } else {
        score = -InterpolateByQuality(RoundRational(-weight * share / 2), RoundRational(weight * share),
            estimateProbability(picture.GetRegion()));
    }
    if (picture.IsFramed)
        score -= frameScore;
    if (picture.IsScreenshot)
        score -= 1;

    if (isWhole) {
        const int reach = cut.GetMarginReach(), needed = std::min(reach / 4 - 1, 1);
        const int margin = std::min(measureFreeMargin(cut, rect, reach) - needed, reach);
        return score - margin * RoundRational(marginScore * share / getMaxShare()) / reach;
    }
    if (picture.GetRegion().IsRectangle() && picture.GetRegion().Contains(part))
        score -= InterpolateByQuality(0, cornerScore, measureDrawnCorner(cut, rect, partRect));
    return score;
}

CQuality CCutPicturesJudge::estimateProbability(const Image::IRegion& region) const
{
    for (const auto& [known, probability] : probabilities) {
        if (known->IsEqualTo(region))
            return probability;
    }
    const CQuality probability = classifier.EstimatePictureProbability(region, TPictureQuestion::IsDescriptive);
    probabilities.Add({region.Clone(), probability});
    return probability;
}

}

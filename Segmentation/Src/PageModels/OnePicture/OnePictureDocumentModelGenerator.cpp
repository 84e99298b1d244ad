/*
 * Tries to explain a whole region as one picture. Prepare rules the model out where pictures are
 * prohibited or where blocks side by side point to columns of text. Otherwise a single attempt
 * checks the words of the region, extracts a picture from them, lets the source document and the
 * classifiers judge it where that applies, and lowers its quality by how poorly it covers the
 * region. The resulting instance holds just that picture.
 */
#include "PageModels/OnePicture/OnePictureDocumentModelGenerator.h"

#include "FoundLayout/FoundLayoutCreator.h"
#include "Pictures/PictureClassifier.h"
#include "Pictures/PictureQualityCalculator.h"
#include "Pictures/PicturesExtractor.h"
#include "Rxyc/RxycPage.h"
#include "TextColumns/Quality/TextColumnQualityCalculator.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Rivals.h"

#include <unordered_map>

namespace Velmora {

namespace {

class COnePictureDocumentModelInstance final : public CDocumentModelInstance {
public:
    COnePictureDocumentModelInstance(const CDocumentModelGenerator& generator, CQuality quality,
        const Vtl::CPtr<const CPictureDocumentModelObject>& picture)
        : CDocumentModelInstance(generator, quality), picture(picture)
    {
    }

    TDocumentModelKind GetKind() const override { return DMK_OnePictureModel; }
    void CollectObjects(CDocumentModelObjects& objects) const override { objects.Add(picture); }

private:
    // The picture is laid out on the instance's whole region, while the covered region below is
    // only the picture's own rectangle.
    Vtl::CPtr<CFoundLayout> BuildFoundLayout() const override
    {
        CFoundLayoutCreator creator(*GetEnvironment()->GetContent());
        creator.AddObject(*picture, *GetRegion());
        return creator.GetFoundLayout();
    }
    Vtl::CPtr<const Image::IRegion> BuildCoveredRegion() const override
    {
        return Image::CreateRegion(picture->GetRect());
    }

    const Vtl::CPtr<const CPictureDocumentModelObject> picture;
};

// Over how many rows blocks stand side by side, parted by sure white gaps: more the more columns there are.
int countRowsOfNeighbours(const CRxycCoverage& coverage)
{
    constexpr CQuality sureQuality(921);
    struct CNeighbours {
        CIntervals Left, Right;
    };
    std::unordered_map<const CSplitPoint*, CNeighbours> gaps;
    for (const CRxycBlock* block : coverage.GetBlocks()) {
        for (const TSide side : {S_Left, S_Right}) {
            const CSplitPoint* gap = block->Bounds[side];
            // The mask must equal SPT_WhiteGap, so a gap that has another type as well doesn't
            // count.
            if (gap == nullptr || gap->GetQuality() < sureQuality || gap->GetTypeMask() != SPT_WhiteGap)
                continue;
            const CSInterval rows = GetIntersection(GetRows(block->GetRect()), GetRows(gap->GetRect()));
            // A gap at the block's left side has the block on its own right, hence the swapped
            // names.
            if (!rows.IsEmpty())
                (side == S_Left ? gaps[gap].Right : gaps[gap].Left).Add(rows);
        }
    }
    const auto getCoveredLength = [](CIntervals intervals) {
        IntervalsSortAndUniteClose(intervals, /*maxGap*/ 0);
        return IntervalsTotalLength(intervals);
    };
    int rowsCount = 0;
    for (const auto& [gap, neighbours] : gaps) {
        CIntervals all = neighbours.Left;
        all.AppendArray(neighbours.Right);
        rowsCount +=
            getCoveredLength(neighbours.Left) + getCoveredLength(neighbours.Right) - getCoveredLength(std::move(all));
    }
    return rowsCount;
}

bool isXPicture(const CPictureDocumentModelObject& picture, const Corvaine::IPageObjects& page)
{
    if (!picture.GetXPictures().IsEmpty())
        return true;
    if (!page.IsSourceImageSynthetic())
        return false;
    const CSRect& rect = picture.GetRect();
    // Just under one point: at 72 dpi a point is one pixel, which leaves no shift at all.
    const int maxShift = PointsToPixels(1, page.GetContent()->GetResolution()) - 1;
    return std::ranges::any_of(CollectObjectsInRect(*page.GetContent()->PictureFragments, rect),
        [&](const CWordFragment* fragment) { return AreRectsClose(fragment->GetRect(), rect, maxShift); });
}

// What the source document and the classifiers say of the picture.
void judgePicture(CPictureDocumentModelObject& picture, const Corvaine::IPageObjects& page)
{
    const CPageContent& content = *page.GetContent();
    const CPictureRegion& place = picture.GetRegion();
    const int smallSize = PointsToPixels(20, content.GetResolution());
    // The longer side decides, between 20 and 80 points: a strip of 10 by 100 points doesn't pass
    // for small.
    const CQuality smallness = CalculateDescendingQuality(
        std::max(picture.GetRect().Width(), picture.GetRect().Height()), smallSize, 4 * smallSize);
    const CQuality isOfSource = isXPicture(picture, page) ? CQuality::BestQuality : CQuality::WorstQuality;

    const CPictureClassifier classifier(page);
    const CQuality isDescriptive =
        classifier.EstimatePictureProbability(*place.Region, TPictureQuestion::IsDescriptive);
    const CQuality isPicture = classifier.EstimatePictureProbability(*place.Region, TPictureQuestion::IsPictureNotText);
    picture.SetClassifierQualities(isOfSource | isDescriptive | smallness, isPicture);

    CountDrawnInk(content, picture);
    picture.Update();
}

}

// Both kinds read one context differently.
bool COnePictureDocumentModelGenerator::IsEqualTo(const CDocumentModelGenerator& other) const
{
    // The cast runs only after the base class has found both equal, and relies on that to mean the
    // same type.
    return CDocumentModelGenerator::IsEqualTo(other) &&
           isOnlyModel == static_cast<const COnePictureDocumentModelGenerator&>(other).isOnlyModel;
}

void COnePictureDocumentModelGenerator::Prepare()
{
    constexpr CQuality minSplitQuality(768);
    constexpr int maxNeighbours = 4; // times the height of the region
    // In a region 1000 rows high, five columns of full height have four gaps and give 4000, which
    // is still allowed; six give 5000 and end the model before any picture is extracted.
    if (context.Has(AF_ProhibitPictures) ||
        countRowsOfNeighbours(context.GetRxycPage()->CreateCoverage(*context.GetRegion(), minSplitQuality)) >
            maxNeighbours * context.GetRect().Height())
        SetExhausted();
}

Vtl::CPtr<CDocumentModelInstance> COnePictureDocumentModelGenerator::GenerateNextInstance()
{
    constexpr CQuality minAreaQuality(256), minPictureQuality(128);
    // Set before anything can return, so a failed attempt isn't repeated either. The quality bound
    // never falls, so it couldn't end the model by itself.
    SetExhausted();
    const Corvaine::IPageObjects& page = *context.PageObjects;
    const CPageContent& content = *page.GetContent();
    const CWords words = CollectObjectsInside(*content.WordFragments, context.GetRect(), *context.GetRegion());
    if (words.empty() ||
        CPictureQualityCalculator(page, /*textHeight*/ -1).CalculateQuality(context.GetRect(), words) < minAreaQuality)
        return nullptr;

    const CPicturesExtractor extractor(
        {.Region = context.GetRegion(), .Words = words, .TextHeight = PointsToPixels(6, content.GetResolution())},
        context.PageObjects, {.UseSeparators = true});
    const Vtl::CPtr<CPictureDocumentModelObject> picture = extractor.Extract(/*isImage*/ isOnlyModel);
    if (!picture || picture->GetQuality() < minPictureQuality)
        return nullptr;
    // Comes after the check for the least quality, so a picture that fails it is never put before
    // the classifiers.
    if (page.HasSourceObjects() && !context.IsSourceText())
        judgePicture(*picture, page);

    // The picture may be smaller than the region; its rectangle is rated against the whole of it.
    const CQuality restQuality =
        CTextColumnQualityCalculator(context.PageObjects, context.Has(AF_RotatedImage))
            .RateCoverage(*context.GetRegion(), *Image::CreateRegion(picture->GetRect()), /*textHeight*/ -1,
                /*acceptPictures*/ true);
    // Reads the picture's quality anew, since judgePicture has updated the picture after the check
    // above.
    const CQuality quality = (picture->GetQuality() | minPictureQuality) * restQuality;
    if (!context.Has(AF_ProhibitHiddenText))
        extractor.FetchTexts(*picture); // at last, since it takes longer than all before
    return new COnePictureDocumentModelInstance(*this, quality, picture);
}

}

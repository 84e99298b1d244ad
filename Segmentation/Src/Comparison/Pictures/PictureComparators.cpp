/*
 * Compares the pictures of two readings, and one picture as a whole page with several among text.
 * The comparator scores each reading against the other and returns the difference: it takes points
 * for pictures placed twice, and gives them for text kept out of a framed picture and, on source
 * text, for backgrounds that the other one lacks. Frames are sought among the separators of the
 * page and remembered by the picture's region. PenalizeOnePicture stands apart and works on the
 * model instances themselves.
 */
#include "Comparison/Pictures/PictureComparators.h"

#include "Comparison/ColumnsReading.h"
#include "ComplexPictures/ComplexPicturesDocumentModelInstance.h"
#include "Separators/SeparatorsBoxesBuilder.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

using CPictureBlocks = Vtl::CArray<Vtl::CPtr<CFoundPictureBlock>>;

// Whether the picture stands in a column and once more in an incut.
bool isFoundTwice(const CSRect& picture, const CColumnsReading& reading)
{
    const auto isInColumn = [&](const CTextColumnDocumentModelObject* column) {
        // Only the horizontal extent has to fit into the column; the vertical place is settled by
        // the object, which must lie within the picture.
        return Contains(GetColumns(column->GetRect()), GetColumns(picture)) &&
               std::ranges::any_of(column->GetObjects(), [&](const CDocumentModelObject* object) {
                   const auto* match = dynamic_cast<const CPictureDocumentModelObject*>(object);
                   return match != nullptr && Contains(picture, match->GetRegion().Rect);
               });
    };
    const auto isInIncut = [&](const CAnalyzedIncut& incut) {
        // The incut may reach beyond the picture, but a picture block found in it must lie wholly
        // inside.
        return Intersects(incut.Incut.Rect, picture) &&
               std::ranges::any_of(CollectFoundBlocks<CFoundPictureBlock>(*incut.Instance),
                   [&](const auto& block) { return Contains(picture, block->GetRect()); });
    };
    return std::ranges::any_of(reading.Columns, isInColumn) && std::ranges::any_of(reading.Incuts, isInIncut);
}

// The pictures come from the other reading and serve as places to look at: for each that this
// reading fills both in a column and in an incut, it loses 12 points.
int scorePicturesFoundTwice(const CDocumentModelInstance& instance, const CPictureBlocks& otherPictures)
{
    constexpr int score = -12;
    const CColumnsReading reading = GetColumnsReading(instance);
    return score * static_cast<int>(std::ranges::count_if(
                       otherPictures, [&](const auto& picture) { return isFoundTwice(picture->GetRect(), reading); }));
}

// Pictures under text that the other reading doesn't have.
int scoreBackgrounds(const CPictureBlocks& pictures, const CPictureBlocks& otherPictures)
{
    constexpr int maxScore = 8;
    int score = 0;
    for (const CFoundPictureBlock* picture : pictures) {
        if (!picture->IsBackground)
            continue;
        const long long area = picture->GetRegion().GetArea();
        long long common = 0;
        // Overlaps are added up, so where two of the other pictures lie over each other, their
        // common area counts twice.
        for (const CFoundPictureBlock* other : otherPictures)
            common += picture->GetRegion().GetAreaInRegion(other->GetRegion());
        // The ramp falls from a quarter to three quarters of the picture's area: for 80000 pixels,
        // from 20000 common ones to 60000.
        const int points =
            InterpolateByQuality(0, maxScore, CalculateDescendingQuality(common, area / 4, 3 * area / 4));
        // A background without document images is weaker evidence and brings 1 point at most.
        score += picture->DocumentImages.IsEmpty() ? std::min(points, 1) : points;
    }
    return score;
}

bool meetsAny(const CFoundBlock& block, const auto& others)
{
    // The rectangles are compared first as a quick way out; the regions decide, since irregular
    // ones may miss each other within overlapping rectangles.
    return std::ranges::any_of(others, [&](const auto& other) {
        return Intersects(block.GetRect(), other->GetRect()) && block.GetRegion().Intersects(other->GetRegion());
    });
}

// What speaks for several pictures with text between them, in place of a single one.
int scoreComplexPictures(
    const CComplexPicturesDocumentModelInstance& several, const CPictureDocumentModelObject& single)
{
    constexpr int framedScore = 6, shapedScore = -2, blockScore = 5, lostScore = -20, singleFramedScore = -13;
    const CSRect& place = single.GetRect();
    const long long area = GetArea(place);
    // What remains of the single picture's place after the pictures and blocks of the other
    // reading are taken away. Overlaps are subtracted repeatedly, so it can fall below zero.
    long long rest = area;
    int score = blockScore * several.GetBlocks().Size();
    for (const CPictureDocumentModelObject* picture : several.GetPictures()) {
        const Image::IRegion& region = *picture->GetRegion().Region;
        rest -= region.GetAreaInRect(place);
        // A picture that sticks out of the place gets no points for its shape or frame, though its
        // area was still subtracted. A rectangle without a frame brings 0.
        if (Contains(place, GetRegionRect(region)))
            score += !region.IsRectangle() ? shapedScore : picture->HasFrame() ? framedScore : 0;
    }
    for (const CFoundBlock* block : several.GetBlocks())
        rest -= block->GetRegion().GetAreaInRect(place);
    // If the place is fully covered, nothing is lost by splitting it, and the single picture's
    // frame doesn't matter either. A place without area also leaves here, before the division by
    // it.
    if (rest <= 0)
        return score;
    return score + static_cast<int>(Vtl::RoundDiv(lostScore * rest - area, area)) +
           (single.HasFrame() ? singleFramedScore : 0);
}

}

int CDocumentModelInstancesComparatorByPictures::Compare(const CDocumentModelInstancesPair& pair) const
{
    // The sign follows the order of the pair; a positive result favours the first instance.
    return score(pair.First, pair.Second) - score(pair.Second, pair.First);
}

// What speaks for the instance's pictures.
int CDocumentModelInstancesComparatorByPictures::score(
    const CDocumentModelInstance& instance, const CDocumentModelInstance& other) const
{
    const CFoundBlocks blocks = instance.GetFoundLayout()->GetBlocks();
    const CFoundBlocks otherBlocks = other.GetFoundLayout()->GetBlocks();
    const CPictureBlocks otherPictures = CollectFoundBlocks<CFoundPictureBlock>(otherBlocks);
    int score = scorePicturesFoundTwice(instance, otherPictures) + scoreTextOutsideFrames(blocks, otherBlocks);
    if (params.IsSourceText())
        score += scoreBackgrounds(CollectFoundBlocks<CFoundPictureBlock>(blocks), otherPictures);
    return score;
}

// Text that the other reading has made part of a picture, though it stands outside the picture's frame. Both must have
// found the picture.
int CDocumentModelInstancesComparatorByPictures::scoreTextOutsideFrames(
    const CFoundBlocks& blocks, const CFoundBlocks& otherBlocks) const
{
    constexpr int score = 3;
    const CPictureBlocks pictures = CollectFoundBlocks<CFoundPictureBlock>(blocks);
    if (pictures.empty())
        return 0;
    auto texts = CollectFoundBlocks<CFoundTextBlock>(blocks);
    // Text that touches a picture of its own reading is no proof of a clean separation, so it is
    // dropped before the other reading is looked at.
    std::erase_if(texts, [&](const auto& text) { return meetsAny(*text, pictures); });

    int count = 0;
    for (const CFoundPictureBlock* picture : CollectFoundBlocks<CFoundPictureBlock>(otherBlocks)) {
        // The cheap tests come first, because the search for a frame has to collect separators
        // from the page.
        if (!meetsAny(*picture, pictures) || !meetsAny(*picture, texts))
            continue;
        const CSRect frame = getFrame(picture->GetRegion());
        if (frame.IsEmpty())
            continue;
        count += static_cast<int>(std::ranges::count_if(texts, [&](const auto& text) {
            const Image::IRegion& region = text->GetRegion();
            // At least half of the text must lie in the other reading's picture: of 20000 pixels,
            // 10000 are enough. Its rectangle must not even touch the inside of the frame.
            return !Intersects(text->GetRect(), frame) &&
                   2 * region.GetAreaInRegion(picture->GetRegion()) >= region.GetArea();
        }));
    }
    return score * count;
}

CSRect CDocumentModelInstancesComparatorByPictures::getFrame(const Image::IRegion& picture) const
{
    // The region itself is the key, compared by its shape, so equal pictures from different
    // instances share one search. The frame is returned by value, as adding to the array may move
    // its elements.
    for (const auto& [known, frame] : frames) {
        if (known->IsEqualTo(picture))
            return frame;
    }
    // An empty result is stored as well, so that a search without success isn't repeated. The
    // region is cloned to keep the key independent of the caller's block.
    frames.Add({picture.Clone(), findFrame(picture)});
    return frames.back().second;
}

// The only box of separators that holds at least two thirds of the picture; empty: there is none, or several.
CSRect CDocumentModelInstancesComparatorByPictures::findFrame(const Image::IRegion& picture) const
{
    const CPageContent& content = *params.PageObjects->GetContent();
    // Frame lines may run just outside the picture; the margin of 5 points brings them into the
    // searched area, which never leaves the region of the page.
    const int margin = PointsToPixels(5, content.GetResolution());
    const CRegionPtr area = GetIntersection(*params.GetRegion(), Inflated(GetRegionRect(picture), margin, margin));
    CSeparatorsBoxesBuilder builder(*area, content.GetResolution());
    builder.CollectSeparatorsInArea(content, SK_Black | SK_Gradient, TAreaFit::Overlapping);
    CSeparatorsBoxes boxes = builder.BuildBoxes();
    // For a picture of 90000 pixels, a box has to hold at least 60000. Nested boxes that both pass
    // leave the frame undecided.
    std::erase_if(boxes, [&](const auto& box) { return 3 * picture.GetAreaInRect(box.Rect) < 2 * picture.GetArea(); });
    return boxes.Size() == 1 ? boxes[0].Rect : CSRect();
}

int PenalizeOnePicture(
    const CDocumentModelContext&, const CDocumentModelInstance& judged, const CDocumentModelInstance& other)
{
    const auto* several = FindModelInstance<CComplexPicturesDocumentModelInstance>(other);
    const auto* single = FindModelInstance(judged, DMK_OnePictureModel);
    if (several == nullptr || single == nullptr)
        return 0;
    // Points for the several pictures are returned unchanged as the penalty of the single one,
    // hence a negative value speaks for it.
    return scoreComplexPictures(*several, GetMainObject<CPictureDocumentModelObject>(*single));
}

}

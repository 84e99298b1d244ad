/*
 * Rates how well a rectangle would do as a picture, as a product of independent factors: size,
 * content, number of words, text layer, kind of ink, and boxes. A factor that can't be judged
 * yields the best quality and so leaves the product alone. Size comes first, and a product that
 * falls below the minimum early on ends the work before the later measurements. A separate check
 * tells whether pictures of the source document already cover a rectangle.
 */
#include "Pictures/Extraction/AreaQuality.h"

#include "Pictures/PictureClassifier.h"
#include "Pictures/PictureQualityCalculator.h"
#include "Toolset/Src/Images/ImageWrapper.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

using Vtl::rational;

CQuality rateAsText(const CLineFragment& line)
{
    const int length = GetExtentAlong(line.GetRect(), line.IsVertical).Length();
    const int thickness = GetExtentAcross(line.GetRect(), line.IsVertical).Length();
    // The division is between integers, so a line of 119 by 30 counts as 3. Short, thick lines get
    // little on this ramp, since large shapes are easily read as a few letters.
    return line.GetWordFragmentsPositionQuality() *
           (CalculateAscendingQuality(length / thickness, 3, 5) * line.GetTextQuality());
}

// All ink of the area is text, sparse strokes or dense shapes. Text among sparse strokes is no picture, but a table, a
// form or a drawing that is better read, unless there are dense shapes, too.
CQuality rateInk(const CSRect& rect, const CLines& lines, const CPictureSearch& search)
{
    constexpr CQuality minTextQuality(205);
    if (search.IsSourceText)
        return CQuality::BestQuality;
    long long total = 0, text = 0, sparse = 0, dense = 0;
    for (const CLineFragment* line : lines) {
        const CQuality textQuality = rateAsText(*line);
        for (const auto& word : line->GetWordFragments()) {
            // Without pixel counts for one of the words the shares would be wrong, so the whole
            // factor abstains.
            if (word->RasterInfo == nullptr)
                return CQuality::BestQuality;
            if (std::max(word->GetRect().Width(), word->GetRect().Height()) < search.TextHeight)
                continue;
            // The black pixels are those of the whole word. If half of its area lies in the
            // rectangle, 300 of them count as 150, on the assumption that ink is spread evenly.
            const int black = word->RasterInfo->BlackPixels;
            const int ink = RoundRational(
                rational(GetAreaInRect(*word, rect), GetAreaInRect(*word, word->GetRect())) * rational(black));
            total += ink;
            if (textQuality >= minTextQuality) {
                // The ink is weighted by the quality of the line. The remainder is added to no
                // kind but stays in the total, so the three shares may sum to less than one.
                text += InterpolateByQuality(0, ink, textQuality);
            } else {
                // A word with up to a tenth of its box black is all sparse, from two tenths on it
                // is all dense, and in between its ink is divided.
                const int sparseInk = InterpolateByQuality(
                    0, ink, CalculateDescendingQuality(rational(black, GetArea(word->GetRect())), {1, 10}, {2, 10}));
                sparse += sparseInk;
                dense += ink - sparseInk;
            }
        }
    }
    if (total == 0)
        return CQuality::BestQuality;
    // The product is high only if all three conditions hold, and is then inverted. Of 1000 pixels,
    // 300 of text, 600 sparse and 50 dense give the worst result (5%, 30% and 60%); with 150 dense
    // ones the first ramp is at its end, and the result is the best.
    return !(CalculateDescendingQuality(rational(dense, total), {7, 100}, {1, 10}) *
             (CalculateAscendingQuality(rational(text, total), {1, 10}, {2, 10}) *
                 CalculateAscendingQuality(rational(sparse, total), {3, 10}, {5, 10})));
}

// Several boxes that fill the area make a table.
CQuality rateBoxesDensity(const CSRect& rect, const CSeparatorsBoxes& boxes)
{
    Vtl::CArray<CSRect> overlapping;
    for (const CSeparatorsBox& box : boxes) {
        if (Intersects(box.Rect, rect))
            overlapping.Add(box.Rect);
    }
    // The area of the union, so boxes within boxes aren't counted twice.
    const long long area = GetArea(rect), covered = CreateRegionFromSRects(overlapping)->GetArea();
    // Four boxes that cover 800 of 1000 pixels give the worst quality. A single one gives the best
    // however much it covers, as rateSingleBox deals with that case.
    return !(CalculateAscendingQuality(covered, area / 2, 8 * area / 10) *
             CalculateAscendingQuality(overlapping.Size(), 1, 4));
}

// A single box should be the frame of the picture, and not lie in it.
CQuality rateSingleBox(const CSRect& rect, const CSeparatorsBoxes& boxes, int resolution)
{
    if (boxes.Size() != 1 || !Intersects(boxes[0].Rect, rect))
        return CQuality::BestQuality;
    const CSRect& box = boxes[0].Rect;
    // How far the box stays inside the rectangle on its worst side; negative if it sticks out on
    // all sides.
    const int inset =
        std::max({box.left - rect.left, rect.right - box.right, rect.bottom - box.bottom, box.top - rect.top});
    const int point = PointsToPixels(1, resolution);
    const long long area = GetArea(rect);
    // Bad only if the box nearly fills the rectangle and yet leaves a strip outside. With a point
    // of 4 pixels, a strip of 4 is tolerated and one of 20 counts in full. A box that covers less
    // than 80% does no harm.
    return !(CalculateAscendingQuality(GetArea(rect & box), 8 * area / 10, area) *
             CalculateAscendingQuality(inset, point, 5 * point));
}

// Without the labels of drawings: words in them or right beside them.
CWords collectWords(const CSRect& rect, const CPictureSearch& search)
{
    CWords words = CollectObjectsInRect(*search.Content.WordFragments, rect);
    std::erase_if(words, [&](const CWordFragment* word) {
        // Words this close to a drawing are taken for its labels. If they counted, a chart with
        // many of them would look like text.
        const CSRect reach = Inflated(word->GetRect(), search.TextHeight, search.TextHeight);
        return !search.Region.ContainsRect(word->GetRect()) ||
               std::ranges::any_of(search.Drawings, [&](const CSRect& drawing) { return Intersects(drawing, reach); });
    });
    return words;
}

// The dark borders of a copy are no pictures.
bool isPageBorder(const CSRect& rect, const CPageContent& content)
{
    constexpr int maxMarginInPoints = 2;
    const int margin = PointsToPixels(maxMarginInPoints, content.GetResolution());
    const CSRect inside = Inflated(content.GetPageRect(), -margin, -margin);
    // The pixels are counted only for areas that reach into the outer two points of the page. The
    // factor is a long long because 100 times the area can exceed an int: a page of 5000 by 7000
    // pixels gives 3.5 billion.
    return !Contains(inside, rect) &&
           100LL * ImageWrapper::CountBlackPixelsInRect(*content.ExtendedImage->GetImage(), rect) > 95 * GetArea(rect);
}

// Large signs of a formula look like drawings. A flat area is suspicious if its ink is that of letters, or if it stands
// in a line with them.
CQuality rateFlatArea(const CSRect& rect, const CPictureSearch& search)
{
    constexpr CQuality minTextQuality(512);
    if (rect.Height() > 8 * search.TextHeight)
        return CQuality::BestQuality;
    const int maxGap = 3 * search.TextHeight / 2;
    for (const CWordFragment* word : CollectObjectsInRect(*search.Content.WordFragments, Inflated(rect, maxGap, 0))) {
        const CSRect& place = word->GetRect();
        // One such word is enough for the worst quality. It must stand outside the area, within
        // one and a half text heights to the side, and have more than half of its height in the
        // area's rows: 11 of 20, say.
        if (std::max(word->TextQuality, word->PunctuationQuality) >= minTextQuality && !Intersects(place, rect) &&
            2 * GetVertOverlap(place, rect) > place.Height())
            return CQuality::WorstQuality;
    }
    // Reached by flat areas without such a neighbour; here the classifier decides by the look of
    // the area.
    return CPictureClassifier(*search.Page)
        .EstimatePictureProbability(*Image::CreateRegion(rect), TPictureQuestion::IsPictureNotText);
}

}

CQuality RateArea(const CPictureArea& area, bool isImage, bool rateBoxes, const CPictureSearch& search,
    const CPictureSurroundings& surroundings)
{
    constexpr CQuality minQuality(256);
    const CPictureQualityCalculator calculator(*search.Page, search.TextHeight);
    CQuality quality = calculator.CalculateSizeQuality(area.Rect);
    if (quality < minQuality || (!isImage && isPageBorder(area.Rect, search.Content)))
        return CQuality::WorstQuality;
    // On a page with source text, an image is rated by its size alone, and the checks of words,
    // ink and boxes are skipped.
    if (search.IsSourceText && isImage)
        return quality;

    const CLines lines = CollectObjectsInRect(*surroundings.Lines, area.Rect);
    quality = quality * calculator.CalculateAreaQuality(area.Rect, isImage, !area.XPictures.empty(), lines);
    if (quality < minQuality)
        return CQuality::WorstQuality;

    quality = quality * calculator.CalculateTextWordsCountQuality(collectWords(area.Rect, search), isImage);
    if (quality < minQuality)
        return CQuality::WorstQuality;

    // From here on the minimum is no longer checked, so the result may lie below it without being
    // the worst quality.
    quality = quality * calculator.CalculateTextLayerQuality(area.Rect) * rateInk(area.Rect, lines, search);
    if (!isImage)
        quality = quality * rateFlatArea(area.Rect, search);
    // With a frame, a box is expected around the area and must not be held against it.
    if (rateBoxes && !area.HasFrame())
        quality = quality * rateBoxesDensity(area.Rect, surroundings.Boxes) *
                  rateSingleBox(area.Rect, surroundings.Boxes, search.Content.GetResolution());
    return quality;
}

bool IsCoveredBySourcePictures(const CSRect& rect, const CPictureSearch& search)
{
    const int margin = PointsToPixels(2, search.Content.GetResolution()) + 1;
    Vtl::CArray<CSRect> covered;
    for (const CWordFragment* picture : CollectObjectsInRect(search.XPictures, rect)) {
        const CSRect& place = picture->GetRect();
        // What counts is the share of the picture, not of the rectangle: one of 1000 pixels with
        // 800 of them inside falls short of 875. A large background behind a small rectangle
        // therefore doesn't cover it.
        if (Contains(Inflated(rect, -margin, -margin), place) || GetArea(place & rect) > 7 * GetArea(place) / 8)
            covered.Add(place & rect);
    }
    // The union keeps overlapping pictures from counting twice. For a rectangle of 10000 pixels,
    // 7600 covered ones are enough and 7500 are not.
    return CreateRegionFromSRects(covered)->GetArea() > 3 * GetArea(rect) / 4;
}

}

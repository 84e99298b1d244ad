/*
 * Sorts out what in a region is surely text, what is framed and what is drawn, and answers
 * questions about it afterwards. The constructor does all the work in four steps that hand their
 * results on through the protected lines, the text height, the boxes and the drawings. Lines are
 * protected first, then released again where they turn out to belong to a picture, and only then
 * are boxes judged by the lines left in them. After that nothing changes, and the queries just
 * search these collections.
 */
#include "Pictures/Builder/PictureScene.h"

#include "Separators/SeparatorsBoxesBuilder.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Statistics.h"
#include "Toolset/Src/Numbers/Units.h"

#include <cmath>

namespace Velmora {

namespace {

// The second value serves twice: the line qualities are calculated with it, and a line must exceed
// it to be protected.
constexpr CQuality worstNeighbourLine(341), protectedLineQuality(614);
constexpr int minDrawingSize = 18; // points, of the shorter side

// Whether the values lie within a tenth of the size of their mean, usually.
bool areLevel(const Vtl::CArray<int>& values, int size)
{
    // For a size of 30 the deviation may be at most 3, the root of 900 / 100.
    return GetMeanAndDeviation(values).Deviation <= std::sqrt(size * size / 100);
}

// Its parts begin and end at the same levels, as letters do.
bool standsInRow(const CWordFragment& word)
{
    constexpr int minParts = 3;
    // One or two parts are too few to show a common level, so such words never count as a row.
    if (!word.RasterInfo || word.RasterInfo->Components.Size() < minParts)
        return false;
    // Across the direction of the text: for a horizontal word these are the tops and bottoms of
    // its parts.
    const CSInterval across = GetExtentAcross(word.GetRect(), word.IsVertical);
    Vtl::CArray<int> starts, ends;
    for (const auto& component : word.RasterInfo->Components) {
        const CSInterval place = GetExtentAcross(component->GetRect(), word.IsVertical);
        starts.Add(place.start - across.start);
        ends.Add(place.end - across.start);
    }
    return areLevel(starts, across.Length()) && areLevel(ends, across.Length());
}

}

CPictureScene::CPictureScene(const Image::IRegion& region, const CPageContent& content, const CLines& lines)
    : Region(region),
      Rect(GetRegionRect(region)),
      Content(content),
      LinesQualities(content, worstNeighbourLine, protectedLineQuality)
{
    protectLines(lines);
    findBoxes();
    // This needs the boxes and the text height, and must precede the next step: a framed picture
    // would otherwise be dropped as a box of text because of its own labels.
    releaseLinesInPictures();
    dropBoxesOfText();
}

void CPictureScene::protectLines(const CLines& lines)
{
    const Vtl::CArray<CQuality> qualities = LinesQualities.CalculateLinesQualities(lines);
    Vtl::CArray<CWeightedValue> thicknesses;
    for (int i = 0; i < lines.Size(); ++i) {
        if (qualities[i] <= protectedLineQuality)
            continue;
        const CLineFragment& line = *lines[i];
        protectedLines.AddObject(&line);
        // Long lines weigh more, so a short heading 40 pixels high hardly matters beside long
        // lines of 12. Lines released later still count in this height, as it isn't calculated
        // again.
        thicknesses.Add({GetExtentAcross(line.GetRect(), line.IsVertical).Length(),
            GetExtentAlong(line.GetRect(), line.IsVertical).Length()});
    }
    if (!thicknesses.empty())
        textHeight = GetWeightedMedian(thicknesses);
}

void CPictureScene::findBoxes()
{
    const Vtl::rational maxGap(3, 2);
    const int minLength = ToPixels(MinLongSeparator);
    CSeparatorsBoxesBuilder builder(Region, Content.GetResolution());
    // Drawn frames may have shorter sides than those that only the tones show.
    const auto addLongOnes = [&](const auto& collections, int factor) {
        for (const auto& separators : collections) {
            for (const auto& separator : *separators) {
                // The factor of 2 halves the limit: black separators need 18 points, gradients the
                // full 36.
                if (factor * GetExtentAlong(separator->GetRect(), separator->IsVertical).Length() >= minLength)
                    builder.AddSeparator(&*separator);
            }
        }
    };
    addLongOnes(Content.BlackSeparators, 2);
    addLongOnes(Content.GradientSeparators, 1);
    for (const CSeparatorsBox& box :
        builder.BuildBoxes({.MaxGap = maxGap, .ShouldUseCorners = true, .MaxCornerDistance = maxGap}))
        boxes.Add(box.Rect);
}

// What looks like lines in a frame full of drawn things is part of the drawing, and so are the labels of a chart or a
// map. Tables are drawn, too, but of rules alone.
void CPictureScene::releaseLinesInPictures()
{
    for (const CSRect& box : boxes) {
        const CContents contents = measureContents(box);
        // Text of 2500 pixels is released if at least 5000 are drawn. Each release lowers the text
        // area that later boxes and drawings are measured with, so the order matters.
        if (contents.DrawnArea >= 2 * contents.TextArea)
            releaseLines(box);
    }
    const int minSize = ToPixels(minDrawingSize);
    for (const CRasterComponent* component : CollectObjectsInRect(*Content.DrawnComponents, Rect)) {
        const CSRect& rect = component->GetRect();
        if (std::min(rect.Width(), rect.Height()) >= minSize && isDrawing(rect)) {
            releaseLines(rect);
            drawings.Add(rect);
        }
    }
}

// Labels cover little of a drawing. The fewer there are, the less must be drawn between them.
bool CPictureScene::isDrawing(const CSRect& rect) const
{
    const CContents contents = measureContents(rect);
    const long long area = GetArea(rect);
    // In an area of 16000, labels below 1000 are enough. Otherwise all text must stay below 4000,
    // and the drawn part must reach an eighth of it: 375 for a text area of 3000.
    return contents.IsMiddleDrawn && (16 * contents.LabelsArea < area ||
                                         (4 * contents.TextArea < area && 8 * contents.DrawnArea >= contents.TextArea));
}

CPictureScene::CContents CPictureScene::measureContents(const CSRect& rect) const
{
    // A quarter goes from each side: of 400 by 200 pixels, the inner 200 by 100 remain.
    const CSRect middle = Inflated(rect, -rect.Width() / 4, -rect.Height() / 4);
    CContents contents;
    for (const CLineFragment* line : GetProtectedLines(rect)) {
        const long long area = GetArea(line->GetRect() & rect);
        contents.TextArea += area;
        if (CanBeLabel(*line))
            contents.LabelsArea += area;
    }
    for (const CWordFragment* word : CollectObjectsInRect(*Content.WordFragments, rect)) {
        // Only fragments with the worst text quality that lie wholly inside count as drawn, so a
        // word that might be text adds nothing to either area.
        if (word->TextQuality > CQuality::WorstQuality || !Contains(rect, word->GetRect()))
            continue;
        contents.DrawnArea += GetAreaInRect(*word, rect);
        contents.IsMiddleDrawn = contents.IsMiddleDrawn || GetAreaInRect(*word, middle) > 0;
    }
    return contents;
}

void CPictureScene::releaseLines(const CSRect& rect)
{
    // The loop runs over an array of its own, so lines can be removed from the map meanwhile.
    // Those that stick out of the rectangle stay protected.
    for (const CLineFragment* line : GetProtectedLines(rect)) {
        if (Contains(rect, line->GetRect()))
            protectedLines.RemoveObject(line);
    }
}

void CPictureScene::dropBoxesOfText()
{
    // This must come before the search for outer boxes. Otherwise a large frame with text in it
    // would first swallow a picture frame inside and then be dropped itself, and both would be
    // lost.
    std::erase_if(boxes, [&](const CSRect& box) { return hasLineInside(box); });
    // With falling areas, a box that holds another comes before it, so comparing with the boxes
    // kept so far is enough.
    std::ranges::stable_sort(boxes, std::greater(), [](const CSRect& box) { return GetArea(box); });
    Vtl::CArray<CSRect> outerBoxes;
    for (const CSRect& box : boxes) {
        if (std::ranges::none_of(outerBoxes, [&](const CSRect& outer) { return Contains(outer, box); }))
            outerBoxes.Add(box);
    }
    boxes = std::move(outerBoxes);
}

bool CPictureScene::hasLineInside(const CSRect& rect) const
{
    // A line that merely crosses the edge doesn't make it a box of text.
    return std::ranges::any_of(
        GetProtectedLines(rect), [&](const CLineFragment* line) { return Contains(rect, line->GetRect()); });
}

Vtl::CArray<const CLineFragment*> CPictureScene::GetProtectedLines(const CSRect& rect) const
{
    Vtl::CArray<const CLineFragment*> lines;
    // Lines that only partly overlap the rectangle are returned, too; callers that need whole ones
    // check that themselves.
    CRectangularAreasMap<const CLineFragment>(protectedLines).GetObjectsInRect(rect, lines);
    return lines;
}

CRegionPtr CPictureScene::GetProtectedRegion() const
{
    return CreateRegionFromSRects(GetRects(GetProtectedLines(protectedLines.GetObjectsRect())));
}

bool CPictureScene::IsInBox(const CSRect& rect) const
{
    return std::ranges::any_of(boxes, [&](const CSRect& box) { return Contains(box, rect); });
}

bool CPictureScene::IsInDrawing(const CSRect& rect) const
{
    return std::ranges::any_of(drawings, [&](const CSRect& drawing) { return Contains(drawing, rect); });
}

bool CPictureScene::CanBeLabel(const CLineFragment& line) const
{
    constexpr int maxHeightInLines = 7;
    // With a text height of 12 pixels, lines up to 84 high can be labels.
    return textHeight == -1 ||
           GetExtentAcross(line.GetRect(), line.IsVertical).Length() <= maxHeightInLines * textHeight;
}

bool CPictureScene::IsText(const CWordFragment& word, CQuality maxPictureWordQuality) const
{
    const auto holdsWord = [&](const CLineFragment* line) { return Contains(line->GetRect(), word.GetRect()); };
    // Any one of three signs is enough: a good text quality, a protected line around the word, or
    // parts at equal levels. Released lines no longer vouch for their words.
    return word.TextQuality > maxPictureWordQuality ||
           std::ranges::any_of(GetProtectedLines(word.GetRect()), holdsWord) || standsInRow(word);
}

int CPictureScene::ToPixels(int points) const
{
    return PointsToPixels(points, Content.GetResolution());
}

}

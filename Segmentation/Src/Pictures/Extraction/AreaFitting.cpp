/*
 * Compares the rectangle of a picture area with the text lines, boxes, rules and components around
 * it. Depending on the mode, a misfit either changes the rectangle or multiplies the quality by a
 * penalty. FindFrame should run first, since a frame makes the fitting to content, to crossing
 * lines and to labels leave the area alone. What is drawn is gathered once in the constructor and
 * only read afterwards, so one object can serve many areas of the same search.
 */
#include "Pictures/Extraction/AreaFitting.h"

namespace Velmora {

// Applied by every check that finds a misfit, so an area that fails two of them is lowered twice.
static constexpr CQuality misfitPenalty(682);

CAreaFitting::CAreaFitting(const CPictureSearch& search, const CPictureSurroundings& surroundings, TMode mode)
    : search(search),
      surroundings(surroundings),
      mode(mode),
      calculator(*search.Page, search.TextHeight),
      drawn(surroundings.InvertedZones)
{
    // The list is a copy made here: the surroundings must be complete by now, as later additions
    // to them would not be seen.
    drawn.AppendArray(surroundings.BoxRects);
    drawn.AppendArray(surroundings.LooseSeparators);
    for (const CRasterComponent* component : CollectObjectsInRect(*search.Content.DrawnComponents, search.Rect))
        drawn.Add(component->GetRect());
}

void CAreaFitting::FindFrame(CPictureArea& area) const
{
    const int maxShift = search.TextHeight / 2;
    for (const CSeparatorsBox& box : surroundings.Boxes) {
        // Containment both ways, each time with some slack, bounds the shift of all four sides.
        // With a text height of 20 the slack is 10: a box whose sides are 8 pixels off matches,
        // but one side 12 pixels off is enough to refuse it.
        if (Contains(Inflated(area.Rect, maxShift, maxShift), box.Rect) &&
            Contains(Inflated(box.Rect, maxShift, maxShift), area.Rect))
            area.Frame = box;
    }
}

void CAreaFitting::FitToContent(CPictureArea& area) const
{
    if (area.HasFrame())
        return;
    // A quarter of a squared text height, 100 pixels for a height of 20. Smaller lines are taken
    // for specks and have no say in where the content ends.
    const long long minArea = 1LL * search.TextHeight * search.TextHeight / 4;
    const CLines lines = CollectObjectsInRect(*surroundings.Lines, area.Rect);
    CLines inside = lines;
    std::erase_if(inside, [&](const CLineFragment* line) {
        return GetArea(line->GetRect()) < minArea || !Contains(area.Rect, line->GetRect());
    });
    CSRect content = findContent(area.Rect, inside);
    // Labels count as content when judging, so a chart isn't penalized for the text on its axes.
    // The result is cut back to the area, because labels outside it must not make the content
    // larger than what it is compared with.
    if (mode == TMode::Judge && !content.IsEmpty())
        content = withLabels(content) & area.Rect;
    // If all lines lie in the content, what surrounds it is empty and does no harm.
    if (content.IsEmpty() || content == area.Rect ||
        std::ranges::all_of(inside, [&](const CLineFragment* line) { return Contains(content, line->GetRect()); }))
        return;
    if (mode == TMode::Correct) {
        area.Rect = content;
        return;
    }
    // Up to 200 pixels high for a text height of 20. A flat area with more than a little text is
    // lowered by the share of its content, if that is less than the penalty; other areas get the
    // plain penalty.
    const bool isFlat = area.Rect.Height() <= 10 * search.TextHeight;
    area.Quality =
        area.Quality * (isFlat && !hasFewText(area.Rect, lines)
                               ? std::min(QualityOfRatio(GetArea(content), GetArea(area.Rect)), misfitPenalty)
                               : misfitPenalty);
}

// What is no text, the text right beside it and the rules and drawings. Empty if all is text.
CSRect CAreaFitting::findContent(const CSRect& rect, const CLines& lines) const
{
    constexpr CQuality minTextQuality(512), maxCaptionQuality(818);
    const int reach = 2 * search.TextHeight;
    CSRect nonText;
    for (const CLineFragment* line : lines) {
        if (rateLine(*line) < minTextQuality)
            nonText |= line->GetRect();
    }
    // Drawn objects alone don't define content: without a doubtful line the result is empty, and
    // FitToContent then leaves the area as it is.
    if (nonText.IsEmpty())
        return {};
    CSRect content = nonText;
    // Lines are compared with nonText, which is complete by now, and not with the growing content.
    // So their order doesn't matter, and one line can't pull in the next.
    for (const CLineFragment* line : lines) {
        const CSRect& place = line->GetRect();
        // A line of 90 by 30 is long. If it is also surely text and merely stands beside the
        // drawing, it is taken for a caption and stays out; one that overlaps the drawing comes in
        // regardless.
        const bool isLong = 3 * place.Height() <= place.Width();
        if (Intersects(place, nonText) ||
            (Intersects(Inflated(place, reach, 0), nonText) && !(isLong && rateLine(*line) > maxCaptionQuality)))
            content |= place;
    }
    for (const CSRect& object : drawn) {
        if (Contains(rect, object))
            content |= object;
    }
    return content;
}

// Whether what is drawn outweighs at most two lines of text, which stand apart from it or wholly in it.
bool CAreaFitting::hasFewText(const CSRect& rect, const CLines& lines) const
{
    constexpr CQuality maxDoubtfulQuality(715), maxDrawingQuality(256);
    CSRect drawing;
    for (const CSRect& object : drawn) {
        if (Intersects(object, rect))
            drawing |= object;
    }
    Vtl::CArray<CSRect> textLines;
    long long textArea = 0;
    for (const CLineFragment* line : lines) {
        const CQuality quality = rateLine(*line);
        // Lines between the two limits are neither drawing nor text and don't influence the
        // result.
        if (quality <= maxDrawingQuality) {
            drawing |= line->GetRect();
        } else if (quality > maxDoubtfulQuality) {
            textLines.Add(line->GetRect());
            textArea += GetArea(line->GetRect());
        }
    }
    // Lines are shrunk by this much, 4 pixels for a text height of 20, so that one that merely
    // grazes the drawing doesn't count as mixed with it.
    const int margin = search.TextHeight / 5;
    const bool isMixed = std::ranges::any_of(textLines, [&](const CSRect& line) {
        return Intersects(Inflated(line, -margin, -margin), drawing) && !Contains(drawing, line);
    });
    // The drawing is one bounding rectangle, gaps included. With nothing drawn its area is zero
    // and the strict comparison fails, so the answer is no.
    return textLines.Size() <= 2 && !isMixed && textArea < GetArea(drawing);
}

void CAreaFitting::FitToCrossingLines(CPictureArea& area, const CSRect* limits) const
{
    if (area.HasFrame())
        return;
    // Taken from the original area, so lines can't carry it further and further: it grows by at
    // most one text height on a side.
    const CSRect reach = Inflated(area.Rect, search.TextHeight, search.TextHeight);
    CSRect fitting = area.Rect;
    for (const CLineFragment* line : CollectObjectsInRect(*surroundings.Lines, area.Rect)) {
        // The limits must hold for the union with all that has been added so far, not just for the
        // line.
        const CSRect united = fitting | line->GetRect();
        if (Contains(reach, line->GetRect()) && (limits == nullptr || Contains(*limits, united)))
            fitting = united;
    }
    apply(area, fitting);
}

// Labels are small and close: beside the drawing and at most half as wide, or above or below it and no wider. Captions
// stand further away, or are longer. Specks of dirt lead nowhere.
CSRect CAreaFitting::withLabels(const CSRect& drawing) const
{
    const int maxGapBeside = 3 * search.TextHeight, maxGapAbove = 3 * search.TextHeight / 2;
    CSRect rect = drawing;
    const auto isRunningText = [&](const CSRect& line) {
        return std::ranges::any_of(search.Paragraphs, [&](const CRatedParagraph& paragraph) {
            // The lambda sees rect as it grows. A paragraph larger than an eighth of it is running
            // text, and its lines are no labels.
            return Intersects(paragraph.GetRect(), line) && 8 * GetArea(paragraph.GetRect()) > GetArea(rect);
        });
    };
    // Repeated until a round adds nothing, since a new label can bring others within reach.
    for (CSRect before; before != rect;) {
        before = rect;
        for (const CLineFragment* line :
            CollectObjectsInRect(*surroundings.Lines, Inflated(before, maxGapBeside, maxGapAbove))) {
            const CSRect& place = line->GetRect();
            if (std::max(place.Width(), place.Height()) < search.TextHeight / 2)
                continue;
            // Renewed for every line, because rect may have grown in this round. With a text
            // height of 20, labels may stand 60 pixels beside the drawing or 30 above or below it;
            // the latter may also stick out 60 pixels on either side.
            const CSRect beside = Inflated(rect, maxGapBeside, 0), above = Inflated(rect, 0, maxGapAbove);
            if (!Contains(rect, place) && Contains(search.Rect, place) && !isRunningText(place) &&
                ((Intersects(beside, place) && 2 * place.Width() <= before.Width()) ||
                    (Intersects(above, place) && Contains(GetColumns(beside), GetColumns(place)))))
                rect |= place;
        }
    }
    return rect;
}

void CAreaFitting::AddLabels(CPictureArea& area) const
{
    if (!area.HasFrame())
        area.Rect = withLabels(area.Rect);
}

void CAreaFitting::FitToSourcePicture(CPictureArea& area, const CSRect& picture) const
{
    constexpr CQuality maxWordQuality(768), maxLineQuality(682);
    if (Contains(area.Rect, picture))
        return;
    const auto isText = [&](const CLineFragment* line) {
        // Lines that cross the border of the picture don't count as text in it.
        return Contains(picture, line->GetRect()) &&
               (line->GetTextQuality() > maxLineQuality ||
                   std::ranges::any_of(line->GetWordFragments(),
                       [&](const auto& word) { return word->XInfo && word->TextQuality > maxWordQuality; }));
    };
    // The picture replaces the rectangle rather than being united with it, so the area can lose
    // parts that lie outside the picture.
    if (std::ranges::none_of(CollectObjectsInRect(*surroundings.Lines, picture), isText))
        apply(area, picture);
}

void CAreaFitting::apply(CPictureArea& area, const CSRect& fitting) const
{
    if (mode == TMode::Correct)
        area.Rect = fitting;
    else if (fitting != area.Rect)
        area.Quality = area.Quality * misfitPenalty;
}

}

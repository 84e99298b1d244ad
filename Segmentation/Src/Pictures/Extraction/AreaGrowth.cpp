/*
 * Extends a rectangle over neighbouring objects while keeping out text that is likely to be real.
 * One greedy loop does most of the work: it is given a list of objects, how near they must be and
 * how much text one of them may bring in. The growth by objects runs it for one kind after
 * another, each time from the previous result, and may finish with distant vertical rules. The
 * growth by drawings first finds the rows free of text and tables, then runs the same loop above
 * and below. The search and its surroundings are only read; the results are returned as new
 * rectangles.
 */
#include "Pictures/Extraction/AreaGrowth.h"

#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

// When an object is so close to an area that it may join it: beside it, if they share rows, or above or below it, if
// they share columns.
struct CAreaGrowth::CReach {
    int MinShared = 0; // they share more than this
    // May be negative: the object is then shrunk instead, and must reach into the area by more
    // than that.
    int Beside = 0, AboveOrBelow = 0;

    bool AreClose(const CSRect& area, const CSRect& object) const
    {
        // Shrinking by MinShared demands the shared rows or columns. With MinShared 2, an object
        // in rows 0 to 10 is tested as rows 2 to 8, so an area that starts at row 8 shares too
        // little and one that starts at row 7 is enough. With all values zero the two must
        // overlap.
        return Intersects(Inflated(object, Beside, -MinShared), area) ||
               Intersects(Inflated(object, -MinShared, AboveOrBelow), area);
    }
};

CSRect CAreaGrowth::GrowByObjects(const CSRect& rect) const
{
    const int height = search.TextHeight;
    // The unit for added text, 400 pixels for a text height of 20. A rule may then bring in 400, a
    // dark zone 25600 and a texture 51200, while a box may bring in none.
    const long long square = 1LL * height * height;
    CSRect grown = growOver(rect, surroundings.BoxRects, {}, 768, 0);
    grown = growOver(
        grown, surroundings.LooseSeparators, {.Beside = 4 * height, .AboveOrBelow = 3 * height / 2}, 512, square);
    grown =
        growOver(grown, surroundings.InvertedZones, {.Beside = 2 * height, .AboveOrBelow = height}, 512, 64 * square);
    grown = growOver(grown, surroundings.TextureAreas, {.MinShared = height / 2}, 512, 128 * square);
    // Lines of text must reach into the area.
    grown = growOver(grown, surroundings.ParagraphLines,
        {.MinShared = height / 8, .Beside = height, .AboveOrBelow = -height}, 682, square);
    return growsSideways ? growSideways(grown) : grown;
}

// One that would bring in too much text is out for good. After each growth the first objects have their turn again.
CSRect CAreaGrowth::growOver(const CSRect& rect, Vtl::CArray<CSRect> objects, const CReach& reach, int minTextQuality,
    long long maxAddedText) const
{
    CSRect grown = rect;
    for (int i = 0; i < objects.Size();) {
        const CSRect united = grown | objects[i];
        // Too far away for now, but kept: a later growth may bring the area close to it.
        if (united != grown && !reach.AreClose(grown, objects[i])) {
            ++i;
            continue;
        }
        // Removed whether it joins or not, so the list shrinks with every restart and the loop
        // must end. An object that already lies in the area goes without a look at the text.
        objects.DeleteAt(i);
        // The limit holds for one step, not for the sum of all steps.
        if (united != grown && getAddedText(grown, united, minTextQuality) <= maxAddedText) {
            grown = united;
            i = 0;
        }
    }
    return grown;
}

long long CAreaGrowth::getAddedText(const CSRect& rect, const CSRect& grown, int minTextQuality) const
{
    long long added = 0;
    for (const CRatedParagraph& paragraph : search.Paragraphs) {
        const CSRect& text = paragraph.GetRect();
        // A paragraph counts with its full area as soon as the growth touches it. One that the
        // area touched before is not new and costs nothing.
        if (paragraph.Quality >= minTextQuality && Intersects(text, grown) && !Intersects(text, rect))
            added += GetArea(text);
    }
    return added;
}

CSRect CAreaGrowth::growSideways(CSRect rect) const
{
    const CSRect column = Inflated(search.Rect, -search.TextHeight, 0);
    for (const TSide side : {S_Left, S_Right}) {
        // Runs from the side of the area to one text height before the border of the search, and
        // is empty if the area already reaches that far. The right strip starts from what the left
        // side has added.
        const CSRect strip = GetStripBeside(rect, side, GetSideCoordinate(column, side));
        if (strip.IsEmpty())
            continue;
        for (const CSeparatorVariant separator :
            CollectSeparatorVariantsInRect(search.Content, strip, /*isVertical*/ true, SK_Visible)) {
            if (mayJoin(rect, separator.GetRect()))
                rect |= separator.GetRect();
        }
    }
    return rect;
}

// It stands in the rows of the area, along most of them, and there is no text in between.
bool CAreaGrowth::mayJoin(const CSRect& rect, const CSRect& separator) const
{
    const int margin = search.TextHeight / 2 + 1, shared = GetVertOverlap(rect, separator);
    const CSRect united = rect | separator;
    // With a text height of 20, let the area be 100 wide in rows 100 to 300 and the rule stand in
    // rows 90 to 300. The margin of 11 admits its top, the 200 shared rows exceed both 183 and
    // 100, and the union may be up to 400 wide.
    if (!Contains(GetRows(Inflated(rect, 0, margin)), GetRows(separator)) || shared < 7 * separator.Height() / 8 ||
        shared < rect.Height() / 2 || united.Width() > 4 * rect.Width() || !search.Region.ContainsRect(separator))
        return false;
    const long long maxAddedText = 2LL * search.TextHeight * search.TextHeight;
    // Each line is judged by the part that would be newly covered, at most 800 pixels for a text
    // height of 20.
    return std::ranges::all_of(surroundings.ParagraphLines,
        [&](const CSRect& line) { return GetArea(line & united) - GetArea(line & rect) <= maxAddedText; });
}

CSRect CAreaGrowth::GrowByDrawings(const CSRect& rect) const
{
    const int point = PointsToPixels(1, search.Content.GetResolution());
    const int twoPoints = PointsToPixels(2, search.Content.GetResolution());
    const CSRect band = getFreeBand(rect);
    CSRect grown = rect;
    for (const TSide side : {S_Top, S_Bottom}) {
        // As wide as the band, not just as the area, and built from the grown rectangle, so the
        // lower strip includes what the upper one added.
        const CSRect strip =
            GetStripBeside({band.left, grown.top, band.right, grown.bottom}, side, GetSideCoordinate(band, side));
        Vtl::CArray<CSRect> drawings;
        for (const CRasterComponent* component : CollectObjectsInRect(*search.Content.DrawnComponents, strip)) {
            const CSRect& drawing = component->GetRect();
            // Specks of up to one point are left out, as they could form a chain of steps to
            // something unrelated.
            if (std::max(drawing.Width(), drawing.Height()) > point && Contains(band, drawing))
                drawings.Add(drawing);
        }
        // The reach is tiny, so drawings must nearly touch. No paragraph of even slight quality
        // may come in.
        grown = growOver(grown, std::move(drawings), {.Beside = point + 1, .AboveOrBelow = twoPoints + 1}, 16, 0);
    }
    return grown;
}

// The rows around the area up to the next text or table, over the whole width.
CSRect CAreaGrowth::getFreeBand(const CSRect& rect) const
{
    CSRect band = search.Rect;
    // For an area in rows 100 to 200, a paragraph in rows 220 to 260 lowers the bottom of the band
    // to 220, and one in rows 40 to 80 raises its top to 80. Comparing with the top is enough,
    // since obstacles share no row with the area.
    const auto cut = [&](const CSRect& obstacle) {
        if (GetCenterY(obstacle) > rect.top)
            band.bottom = std::min(band.bottom, obstacle.top);
        else
            band.top = std::max(band.top, obstacle.bottom);
    };
    const auto sharesRow = [&](const CSRect& other) { return Intersects(GetRows(rect), GetRows(other)); };
    for (const CRatedParagraph& paragraph : search.Paragraphs) {
        if (!sharesRow(paragraph.GetRect())) {
            cut(paragraph.GetRect());
            continue;
        }
        // A paragraph beside the area doesn't cut as a whole, or the band would be lost, but its
        // lines above and below the area still do.
        for (const auto& line : paragraph.Paragraph->GetLines()) {
            if (!sharesRow(line->GetRect()))
                cut(line->GetRect());
        }
    }
    for (const CSRect& table : search.TableRects) {
        if (!sharesRow(table))
            cut(table);
    }
    return band;
}

}

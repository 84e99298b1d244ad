// A drawing in the table, or a textured ground, suggests a row or a column. If almost all of it is covered with ink
// that is no text, and with enough strokes, it is filled by pictures.

#include "Tables/PictureStripesFinder.h"

#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

constexpr CQuality maxPictureTextQuality(256);

// Whether a fragment is ink with many strokes, as drawings have and rules don't.
bool isPictureLike(const CWordFragment& fragment)
{
    // A fragment 40 high needs more than 240 horizontal runs, or the like by its width; one
    // direction is enough.
    constexpr int maxRunsInLines = 6;
    const CRasterObjectInfo* const ink = fragment.RasterInfo;
    return ink != nullptr && fragment.TextQuality <= maxPictureTextQuality &&
           (ink->HorzRuns > maxRunsInLines * fragment.GetRect().Height() ||
               ink->VertRuns > maxRunsInLines * fragment.GetRect().Width());
}

// Gathers candidates from pictures and textures, joins close ones, then tests each joined stripe
// across the full table.
class CFinder {
public:
    CFinder(const CPageContent& content, const CSRect& tableRect, int lineHeight)
        : content(content), tableRect(tableRect), lineHeight(lineHeight)
    {
    }

    CIntervals Find(bool isVertical) const
    {
        CIntervals stripes;
        addPictures(isVertical, stripes);
        addTextureAreas(isVertical, stripes);
        // Joined first, tested second: two pictures with a narrow gap between them have to pass as
        // one stripe.
        IntervalsSortAndUniteClose(stripes, 2 * lineHeight / 3);
        std::erase_if(stripes, [&](CSInterval stripe) {
            return !isFilledByPictures(ReplaceAcross(tableRect, isVertical, stripe.start, stripe.end));
        });
        return stripes;
    }

private:
    void addPictures(bool isVertical, CIntervals& stripes) const
    {
        constexpr int maxOverhangInPoints = 6;
        // The lower bound of zero covers a negative line height.
        const int maxOverhang =
            std::max(std::min(lineHeight, PointsToPixels(maxOverhangInPoints, content.GetResolution()) + 1), 0);
        for (const CWordFragment* fragment : CollectObjectsInRect(*content.WordFragments, tableRect)) {
            const CSRect& rect = fragment->GetRect();
            if (isPictureLike(*fragment) && rect.Height() - GetVertOverlap(rect, tableRect) <= maxOverhang &&
                rect.Width() - GetHorzOverlap(rect, tableRect) <= maxOverhang)
                stripes.Add(GetExtentAcross(rect, isVertical));
        }
    }

    // Those that are about as long as the table, but neither as thin as a line of text nor a ground for half of the
    // table.
    void addTextureAreas(bool isVertical, CIntervals& stripes) const
    {
        for (const CTextureArea* area : CollectObjectsInRect(*content.TextureAreas, tableRect)) {
            // Only the part inside the table is measured. In a table 800 wide and 600 high with a
            // line height of 20, a row needs a texture at least 600 long and 41 to 299 thick.
            const CSRect clipped = area->GetRect() & tableRect;
            const int length = GetExtentAlong(clipped, isVertical).Length();
            const int thickness = GetExtentAcross(clipped, isVertical).Length();
            if (length >= 3 * GetExtentAlong(tableRect, isVertical).Length() / 4 && thickness > 2 * lineHeight &&
                thickness < GetExtentAcross(tableRect, isVertical).Length() / 2)
                stripes.Add(GetExtentAcross(area->GetRect(), isVertical));
        }
    }

    bool isFilledByPictures(const CSRect& strip) const
    {
        constexpr int pixelsPerRun = 18;
        if (isInInvertedZone(strip))
            return false;
        // Areas and their products with run counts can exceed an int.
        long long coveredArea = 0, pictureArea = 0, runsCount = 0;
        for (const CWordFragment* fragment : CollectObjectsInRect(*content.WordFragments, strip)) {
            const long long area = GetArea(fragment->GetRect()), overlap = GetArea(fragment->GetRect() & strip);
            coveredArea += overlap;
            if (fragment->TextQuality < maxPictureTextQuality)
                pictureArea += overlap;
            if (fragment->RasterInfo != nullptr) {
                // Runs are shared out by area and rounded to the nearest: of 31 runs, a fragment
                // of 400 pixels with 100 inside the strip brings 8.
                for (const long long runs : {fragment->RasterInfo->HorzRuns, fragment->RasterInfo->VertRuns})
                    runsCount += (2 * runs * overlap + area) / (2 * area);
            }
        }
        for (const CTextureArea* texture : CollectObjectsInRect(*content.TextureAreas, strip)) {
            const long long overlap = GetAreaInRect(*texture, strip);
            // The rectangles may meet while the texture itself has nothing in the strip.
            if (overlap == 0)
                continue;
            coveredArea += overlap;
            pictureArea += overlap;
            // A texture counts as picture, with one run for each of its rows and columns.
            runsCount += texture->GetRect().Height() + texture->GetRect().Width();
        }
        const long long area = GetArea(strip);
        // A strip of 9000 pixels needs at least 8438 covered, which is over 15/16, more than 6750
        // covered by pictures, and more than 500 runs.
        return 16 * coveredArea > 15 * area && 4 * pictureArea > 3 * area && runsCount > area / pixelsPerRun;
    }

    // Light text looks like a picture.
    bool isInInvertedZone(const CSRect& strip) const
    {
        // A zone may fall short of the strip by half a line on each side and still count as
        // holding it.
        const int margin = lineHeight / 2;
        return std::ranges::any_of(CollectObjectsInRect(*content.InvertedZones, Inflated(strip, margin, margin)),
            [&](const CInvertedZone* zone) { return Contains(Inflated(zone->GetRect(), margin, margin), strip); });
    }

    // Held by reference, so the content must outlive the finder.
    const CPageContent& content;
    const CSRect tableRect;
    const int lineHeight;
};

}

CPictureStripes FindPictureStripes(const CPageContent& content, const CSRect& tableRect, int lineHeight)
{
    const CFinder finder(content, tableRect, lineHeight);
    return {.Rows = finder.Find(/*isVertical*/ false), .Columns = finder.Find(/*isVertical*/ true)};
}

void RemoveSplitPointsInStripes(
    const CIntervals& stripes, const CSRect& tableRect, bool isVertical, CSplitPoints& splitPoints)
{
    constexpr CQuality maxDoubtfulQuality(921);
    constexpr int margin = 2; // the frame of a picture isn't in it
    for (const CSInterval stripe : stripes) {
        // A stripe from 100 to 200 clears only 102 to 198, so the boundaries at its edges stay.
        // Growing the table by a pixel takes in split points that reach just past its border.
        const CSRect inside =
            ReplaceAcross(Inflated(tableRect, 1, 1), isVertical, stripe.start + margin, stripe.end - margin);
        std::erase_if(splitPoints, [&](const auto& splitPoint) {
            // A black separator above the limit stays even inside a stripe; a weaker one goes like
            // any other split point.
            const bool isSurelyDrawn =
                splitPoint->HasType(SPT_BlackSeparator) && splitPoint->GetQuality() > maxDoubtfulQuality;
            return !isSurelyDrawn && Contains(inside, splitPoint->GetRect());
        });
    }
}

}

// A picture in the source document has exact sides, so the frame of the window that it shows lies along them. It is one
// of the frames found in the region, or one is put together from what runs along the sides: looked for in a strip along
// each of them, or gathered around the whole.

#include "Pictures/Screenshots/SourceScreenshots.h"

#include "Pictures/Screenshots/ScreenshotCandidates.h"
#include "Pictures/Screenshots/ScreenshotFrames.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

namespace {

// The frame is a copy, because the array it comes from may grow while the search goes on.
struct CMatch {
    CSeparatorsBox Frame;
    CSourcePicture Picture;
    const CInvertedZone* ZoneAbove = nullptr; // completes the frame
};

// Squares make one large shift weigh more than several small ones: a single side off by 4 gives
// 16, four sides off by 1 give 4.
long long getSquaredDistance(const CSRect& a, const CSRect& b)
{
    long long distance = 0;
    for (const TSide side : AllSides) {
        const long long shift = GetSideCoordinate(a, side) - GetSideCoordinate(b, side);
        distance += shift * shift;
    }
    return distance;
}

// The first separator that runs along the strip from end to end; a drawn one may begin further down.
CSeparatorVariants findVerticalSide(const CScreenshotsSearch& search, const CSRect& strip)
{
    // With a text height of 20 this is 21 pixels plus six points, but never more than a sixth of
    // the strip, so that short strips aren't matched by chance.
    const int tolerance = std::min(strip.Height() / 6, search.TextHeight + 1 + search.ToPixels(6));
    for (const CSeparatorVariant separator :
        CollectSeparatorVariantsInRect(search.Content, strip, true, SK_Black | SK_Gradient)) {
        // A black separator must end within the tolerance of the strip's bottom and mustn't start
        // far above its top, but may start anywhere below. A gradient one must reach both ends,
        // and may run on beyond them.
        const bool isSide = separator.IsBlack() ? separator.GetTop() > strip.top - tolerance &&
                                                      std::abs(separator.GetBottom() - strip.bottom) < tolerance
                                                : search.IsStrong(separator.GetGradientSeparator()) &&
                                                      separator.GetTop() < strip.top + tolerance &&
                                                      separator.GetBottom() > strip.bottom - tolerance;
        if (isSide)
            return {separator};
    }
    return {};
}

// The separator that runs along the strip from end to end and is nearest to its outer edge, or several pieces of one.
class CHorizontalSideFinder {
public:
    // The starting limit is twice the strip's height, so at first anything that the strip yields
    // can be near enough; each full-length find then narrows it.
    CHorizontalSideFinder(const CScreenshotsSearch& search, const CSRect& strip, bool isTop)
        : search(search),
          strip(strip),
          edge(isTop ? strip.top : strip.bottom),
          tolerance(std::min(strip.Width() / 6, search.TextHeight + 1 + search.ToPixels(7))),
          bestDistance(2 * strip.Height())
    {
    }

    // The order sets the preference: black separators first, then zone borders that are nearer,
    // and other gradients only if neither gave anything.
    CSeparatorVariants Find()
    {
        addSeparators(SK_Black);
        // A border needs just a third of the strip's width, but must be strictly nearer than a
        // full-length black separator to displace it. Mere pieces don't lower bestDistance, so a
        // border in the strip takes their place.
        for (const CSeparatorVariant border : search.GetZoneBorders(false)) {
            if (Intersects(border.GetRect(), strip) && 3 * border.GetWidth() >= strip.Width() &&
                getDistance(border) < bestDistance)
                replaceBy(border);
        }
        if (side.empty())
            addSeparators(SK_Gradient);
        return side;
    }

private:
    int getDistance(CSeparatorVariant separator) const { return std::abs(separator.GetCenterY() - edge); }
    // Throws away the pieces gathered so far, as one full-length separator makes the side alone.
    void replaceBy(CSeparatorVariant separator)
    {
        side = {separator};
        bestDistance = getDistance(separator);
    }
    void addSeparators(CSeparatorKinds kind)
    {
        for (const CSeparatorVariant separator : CollectSeparatorVariantsInRect(search.Content, strip, false, kind)) {
            // An equal distance passes, so of two full-length separators equally near the edge the
            // later one stays.
            if (getDistance(separator) > bestDistance ||
                (separator.IsGradient() && !search.IsStrong(separator.GetGradientSeparator())))
                continue;
            // Positive on the left means that the separator begins inside the strip, negative on
            // the right that it ends before the strip does.
            const int left = separator.GetLeft() - strip.left, right = separator.GetRight() - strip.right;
            // Take a strip from 100 to 1000 and a tolerance of 40. A separator from 130 to 980
            // gives 30 and -20 and is a full side. One from 300 to 900 gives 200 and -100; it lies
            // inside and its 600 exceed half of 900, so it is added as a piece.
            if (left < tolerance && right > -tolerance)
                replaceBy(separator);
            else if (left >= 0 && right <= 0 && getDistance(separator) < strip.Height() &&
                     separator.GetWidth() > strip.Width() / 2)
                side.Add(separator);
        }
    }

    const CScreenshotsSearch& search;
    const CSRect strip;
    const int edge, tolerance;
    // Distance of the last full-length choice; adding pieces leaves it as it is.
    int bestDistance;
    CSeparatorVariants side;
};

// The sides that aren't there lie where the others end.
CSRect getRectOfSides(const CSeparatorsBox& box)
{
    // If the top is missing, the left side starts at row 105 and the right one at row 100, the top
    // is put at 100, the outer end of the two.
    const auto getCoordinate = [&](TSide side) {
        if (!box.Sides[side].Separators.empty())
            return GetSideCoordinate(box.Sides[side].Rect, side);
        const CSRect neighbours = box.Sides[GetNextSide(side)].Rect | box.Sides[GetPreviousSide(side)].Rect;
        return GetSideCoordinate(neighbours, side);
    };
    return {getCoordinate(S_Left), getCoordinate(S_Top), getCoordinate(S_Right), getCoordinate(S_Bottom)};
}

// Looks for each side only in a strip just inside the given rectangle. The vertical sides come
// first, because they set how long the horizontal strips are.
std::optional<CSeparatorsBox> buildFrameFromStrips(const CScreenshotsSearch& search, const CSRect& rect)
{
    const int maxSize = 3 * search.TextHeight / 2 + 1 + search.ToPixels(4);
    // With a text height of 20 a strip is at most 31 pixels plus four points thick. A small
    // picture of 120 by 80 gets strips of 20, so that opposite strips stay well apart.
    const int width = std::min(rect.Width() / 6, maxSize), height = std::min(rect.Height() / 4, maxSize);
    CSeparatorsBox box;
    const auto setSide = [&](TSide side, const CSRect& strip, const CSeparatorVariants& separators) {
        box.Sides[side].Separators = separators;
        box.Sides[side].UpdateRectFromSeparators();
        // A separator may run on past the picture; cutting it to the strip keeps the frame from
        // growing with it.
        box.Sides[side].Rect = box.Sides[side].Rect & strip;
    };
    const CSRect left(rect.left, rect.top, rect.left + width, rect.bottom);
    const CSRect right(rect.right - width, rect.top, rect.right, rect.bottom);
    setSide(S_Left, left, findVerticalSide(search, left));
    setSide(S_Right, right, findVerticalSide(search, right));

    // The horizontal strips end at the vertical sides that were found. Otherwise a top line
    // between two sides set inwards would seem too short at both ends.
    CSRect inner = rect;
    if (!box.Sides[S_Left].Separators.empty())
        inner.left = box.Sides[S_Left].Rect.left;
    if (!box.Sides[S_Right].Separators.empty())
        inner.right = box.Sides[S_Right].Rect.right;
    const CSRect top(inner.left, rect.top, inner.right, rect.top + height);
    const CSRect bottom(inner.left, rect.bottom - height, inner.right, rect.bottom);
    setSide(S_Top, top, CHorizontalSideFinder(search, top, true).Find());
    setSide(S_Bottom, bottom, CHorizontalSideFinder(search, bottom, false).Find());
    // With two sides, each missing one has at least one neighbour that is there, which
    // getRectOfSides needs to place it.
    if (box.GetSidesCount() < 2)
        return std::nullopt;
    box.Rect = getRectOfSides(box);
    return box;
}

// The strips are exact and may do with two sides. What is gathered around the whole rectangle is
// looser, so it must have three sides and a coverage above 70 text heights, 1400 for a height of
// 20.
std::optional<CSeparatorsBox> buildFrame(const CScreenshotsSearch& search, const CSRect& rect)
{
    if (auto frame = buildFrameFromStrips(search, rect))
        return frame;
    CSeparatorsBox frame = BuildBoxAround(search, rect);
    const bool isFrame = frame.GetSidesCount() >= 3 && frame.CalculateSidesCoverage() > 70 * search.TextHeight;
    return isFrame ? std::optional(std::move(frame)) : std::nullopt;
}

// The frame that fits one of the fragment's pictures best.
std::optional<CMatch> findMatch(
    const CScreenshotsSearch& search, const CWordFragment& fragment, CSeparatorsBoxes& frames)
{
    // With a text height of 20, a side may be off by less than 11 pixels plus three points.
    const int tolerance = search.TextHeight / 2 + 1 + search.ToPixels(3);
    std::optional<CMatch> best;
    // Shared by all pictures of the fragment, so a later picture wins only with a frame that fits
    // it at least as well.
    long long bestDistance = LLONG_MAX;
    for (const auto& item : fragment.XInfo->Items) {
        const auto* const info = dynamic_cast<const CXRasterImageObjectInfo*>(&*item);
        if (info == nullptr || info->Image == nullptr)
            continue;
        // The image's rectangle must be converted to page coordinates before it can be compared
        // with the region and the frames.
        Vtl::CRect place = info->Image->GetRect();
        search.Page->ConvertToPage(place);
        const CSourcePicture picture{&fragment, info, CSRect(place)};
        if (!search.HasInRegion(picture.Rect))
            continue;

        // Concerns this picture alone, while best may already hold the match of an earlier one.
        bool isFound = false;
        const auto choose = [&](const CSeparatorsBox& frame, long long distance, const CInvertedZone* zone = nullptr) {
            best = {frame, picture, zone};
            bestDistance = distance;
            isFound = true;
        };
        const auto isNear = [&](const CSRect& rect, TSide side) {
            return std::abs(GetSideCoordinate(rect, side) - GetSideCoordinate(picture.Rect, side)) < tolerance;
        };
        for (const CSeparatorsBox& frame : frames) {
            const CSRect& rect = frame.Rect;
            const long long distance = getSquaredDistance(rect, picture.Rect);
            // Left, right and bottom must fit in any case. Only the top may be off, since a title
            // bar in a dark zone may lie above the frame.
            if (distance > bestDistance || rect.Height() < search.TallHeight || rect.Width() < search.WideWidth ||
                !isNear(rect, S_Left) || !isNear(rect, S_Right) || !isNear(rect, S_Bottom))
                continue;
            if (isNear(rect, S_Top)) {
                choose(frame, distance);
            } else if (const CInvertedZone* const zone = isFound ? nullptr : FindZoneAbove(search, rect)) {
                const CSRect extended(rect.left, zone->GetRect().top, rect.right, rect.bottom);
                if (const long long rest = getSquaredDistance(extended, picture.Rect); rest < bestDistance)
                    choose(frame, rest, zone);
            }
        }
        if (isFound)
            continue;
        // Building is the last resort, when no known frame fits this picture. The new frame must
        // still beat the best match of the fragment's other pictures.
        if (const auto frame = buildFrame(search, picture.Rect)) {
            const long long distance = getSquaredDistance(frame->Rect, picture.Rect);
            if (distance < bestDistance) {
                choose(*frame, distance);
                // Later pictures can now match it, and the caller sees it too. It is added after
                // the loop over the frames, which growing the array could upset.
                frames.Add(*frame);
            }
        }
    }
    return best;
}

// Gives null if no frame fits or if no title bar is found in the one that does.
Vtl::CPtr<CScreenshotDocumentModelObject> createScreenshot(
    const CScreenshotsSearch& search, const CWordFragment& fragment, CSeparatorsBoxes& frames)
{
    const std::optional<CMatch> match = findMatch(search, fragment, frames);
    if (!match)
        return nullptr;
    CSRect rect = match->Frame.Rect;
    std::optional<CHeaderCandidate> header;
    // A zone that completed the frame is itself the title bar, so the rectangle has to take it in
    // before the header is made. Otherwise a dark header is looked for first, and text lines are
    // tried only if there is none.
    if (match->ZoneAbove != nullptr) {
        rect |= match->ZoneAbove->GetRect();
        header = MakeHeaderOfZone(search, *match->ZoneAbove, rect);
    } else if (header = FindDarkHeader(search, rect); !header) {
        header = FindHeaderByLines(search, rect);
    }
    // The height passed on is what remains under the header: with the bottom at 500 and the header
    // ending at 130, it is 370.
    return header ? CreateScreenshot(
                        search, match->Frame, rect, *header, rect.bottom - header->Rect.bottom, match->Picture)
                  : nullptr;
}

}

CSourceScreenshots FindSourceScreenshots(const CScreenshotsSearch& search, CSeparatorsBoxes& frames)
{
    CSourceScreenshots found;
    for (const CWordFragment* fragment : CollectObjectsInRect(*search.Content.PictureFragments, search.RegionRect)) {
        const CSRect& rect = fragment->GetRect();
        // Such fragments are passed over entirely, so a small picture that is cut doesn't set
        // HasCutPicture either.
        if (rect.Height() < search.TallHeight || rect.Width() < search.WideWidth || !fragment->IsXPicture())
            continue;
        // Being cut matters only if the picture gave no screenshot. The rectangle is compared
        // first; the fragment's exact shape is tested against the region only if that fits.
        if (const auto screenshot = createScreenshot(search, *fragment, frames))
            found.Screenshots.Add(screenshot);
        else if (!Contains(search.RegionRect, rect) || !RegionContains(search.Region, *fragment))
            found.HasCutPicture = true;
    }
    return found;
}

}

/*
 * Finds the first region of a picture from its seed and tells whether it still has to grow. A
 * surrounding picture of the source document is tried first and settles the matter if there is
 * one. Otherwise a rectangle around the seed is widened step by step over frames, zones, drawings
 * and pictures, and the pictures met on the way are noted. The words inside are weighed only at
 * the end; if they weigh too much, the rectangle and its notes are thrown away and the seed's own
 * shape is used. Only an accepted rectangle is marked as finished.
 */
#include "ComplexPictures/Regions/PictureStart.h"

#include "ComplexPictures/Regions/FramedPlaces.h"
#include "Platform/Vantle/Registry.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

// In a picture of the source document, a seed without text grows towards the picture's sides as long as no line of text
// is in the way. Any other seed becomes the rectangle around all that it touches, if hardly any text lies there. Else
// the picture begins as the seed itself.

namespace Velmora {

namespace {

// The picture of the source document that the seed lies in; null: none.
const CWordFragment* findSourcePicture(const CSRect& seed, const CPicturesPage& page)
{
    constexpr int tolerance = 2, maxShareOfPage = 4;
    const auto fragments = CollectObjectsInRect(*page.Content.PictureFragments, seed);
    const auto found = std::ranges::find_if(fragments, [&](const CWordFragment* fragment) {
        return Contains(Inflated(fragment->GetRect(), tolerance, tolerance), seed) &&
               RegionContains(*page.Context.GetRegion(), *fragment);
    });
    if (found == fragments.end())
        return nullptr;
    // On a page of 2000 x 3000 pixels, one of 1000 x 1600 covers more than a quarter and is passed
    // over, unless it is an XPicture. Only the first match is judged; no other is tried after it.
    const bool isUnlikely =
        !(*found)->IsXPicture() && maxShareOfPage * GetArea((*found)->GetRect()) > GetArea(page.Content.GetPageRect());
    return isUnlikely ? nullptr : *found;
}

// Empty: there is text on the seed.
CSRect growTowards(const CSRect& picture, const CSRect& seed, const CPicturesPage& page)
{
    if (std::ranges::any_of(
            page.Content.TextLayerFragments, [&](const auto& words) { return HasObjectsInRect(*words, seed); }))
        return {};
    const auto extraction = Vtl::CreateObject<IObjectsExtraction>(u"Velmora.ObjectsExtraction");
    const auto buildLines = [&](const CWordFragments& words) {
        return extraction->BuildLines(CollectObjectsInRect(words, picture), {});
    };
    const Vtl::CPtr<const CLineFragments> lines[] = {
        buildLines(*page.Content.TextLayerFragments[0]), buildLines(*page.Content.TextLayerFragments[1])};
    const auto isFree = [&](const CSRect& place) {
        return std::ranges::none_of(lines, [&](const auto& some) { return HasObjectsInRect(*some, place); });
    };
    // A seed can be clear of all words and still lie on a line, for example between two of its
    // words.
    if (!isFree(seed))
        return {};

    CSRect rect = seed;
    // A blocked side stays blocked: the strip beside it only gets longer as the rectangle grows,
    // so the line would still be in it.
    Vtl::CEnumSet<TSide> blockedSides;
    const auto isOpen = [&](TSide side) {
        return !blockedSides.Has(side) && !GetStripBeside(rect, side, GetSideCoordinate(picture, side)).IsEmpty();
    };
    const auto grow = [&](TSide side) {
        if (!isOpen(side))
            return;
        // The text height must be above zero, or the strips would be empty and the loop below
        // would make no progress.
        const int step = IsStartSide(side) ? -page.TextHeight : page.TextHeight;
        const CSRect strip = GetStripBeside(rect, side, GetSideCoordinate(rect, side) + step) & picture;
        if (isFree(strip))
            rect |= strip;
        else
            blockedSides |= side;
    };
    // Keeps the shape balanced: it widens only while it is taller than wide, or when it can't get
    // any taller. With steps of 20 and all sides free, a seed 100 wide and 40 high becomes 80 and
    // then 120 high, and only then 140 wide and 160 high. Each try either extends a side or blocks
    // it, so the loop ends.
    while (std::ranges::any_of(AllSides, isOpen)) {
        if (rect.Height() > rect.Width() || !(isOpen(S_Top) || isOpen(S_Bottom))) {
            grow(S_Left);
            grow(S_Right);
        }
        grow(S_Top);
        grow(S_Bottom);
    }
    return rect;
}

// Repeats the step, which unites a rectangle with what it touches, until nothing more is touched.
template<class TStep>
void growUntilStable(CSRect& rect, const TStep& unite)
{
    // The step gets a snapshot, because it changes the rectangle while it goes through the objects
    // found there. What the new parts touch is found in the next round.
    for (CSRect previous; previous != rect;) {
        previous = rect;
        unite(previous);
    }
}

void uniteWithZones(CSRect& rect, const CPicturesPage& page)
{
    growUntilStable(rect, [&](const CSRect& place) {
        for (const CInvertedZone* zone : CollectObjectsInRect(*page.Content.InvertedZones, place))
            if (Intersects(*zone, place))
                rect |= zone->GetRect();
    });
}

// What the rectangle has gained on each side, and one pixel more.
Vtl::CArray<CSRect> getGains(const CSRect& previous, const CSRect& rect)
{
    Vtl::CArray<CSRect> gains;
    for (const TSide side : AllSides) {
        const int from = GetSideCoordinate(previous, side), to = GetSideCoordinate(rect, side);
        // If the left side moves from 10 to 5, the gain is 4 to 10; if the right side moves from
        // 20 to 25, it is 20 to 26. The additional pixel also finds components that merely adjoin
        // the new edge.
        const CSInterval gain = IsStartSide(side) ? CSInterval(to - 1, from) : CSInterval(from, to + 1);
        if (from != to)
            gains.Add(MakeRect(GetExtentAlong(rect, IsVerticalSide(side)), gain, IsVerticalSide(side)));
    }
    return gains;
}

void uniteWithDrawings(CSRect& rect, const CPicturesPage& page)
{
    // With more components than this, the rectangle stays as it is.
    constexpr int maxCount = 8192;
    if (page.Content.DrawnComponents->Size() > maxCount)
        return;
    Vtl::CArray<CSRect> places{rect};
    // Only the strips gained in the last round are searched, as the rest has been searched before.
    // Without a gain there are no places left, and the loop ends.
    while (!places.empty()) {
        const CSRect previous = rect;
        for (const CSRect& place : places)
            for (const CRasterComponent* component : CollectObjectsInRect(*page.Content.DrawnComponents, place))
                rect |= component->GetRect();
        places = getGains(previous, rect);
    }
}

bool has(const CWords& words, const CWordFragment* word)
{
    return std::ranges::find(words, word) != words.end();
}

// Text in the way is foreign unless it lies in the former region; null: in the rectangle.
void uniteWithPagePictures(
    CSRect& rect, CWords& pictures, const Image::IRegion* formerRegion, const CPicturesPage& page)
{
    growUntilStable(rect, [&](const CSRect& place) {
        for (const CWordFragment* fragment : CollectObjectsInRect(*page.Content.PictureFragments, place)) {
            // A picture wholly inside the place adds nothing and isn't noted either.
            if (has(pictures, fragment) || Contains(place, fragment->GetRect()) || !Intersects(*fragment, place) ||
                !RegionContains(*page.Context.GetRegion(), *fragment) ||
                HasForeignText(fragment->GetRect(), place, formerRegion, page))
                continue;
            pictures.Add(fragment);
            rect |= fragment->GetRect();
        }
    });
}

void uniteWithSearchedPictures(CSRect& rect, CWords& pictures, const CPicturesPage& page)
{
    // Unlike the page's own pictures, these are noted even if they lie wholly inside, and text
    // doesn't keep them out.
    growUntilStable(rect, [&](const CSRect& place) {
        for (const auto& fragment : page.XPictures) {
            if (Intersects(*fragment, place) && !has(pictures, &*fragment)) {
                pictures.Add(&*fragment);
                rect |= fragment->GetRect();
            }
        }
    });
}

// Words speak against a picture by their area: doubtful ones a little for it, sure ones much against it.
bool holdsHardlyAnyText(const CSRect& rect, const Image::IRegion& seed, const CPicturesPage& page)
{
    constexpr int minTextQuality = 204, areaPerText = 64;
    long long text = 0;
    for (const CWordFragment* word : CollectObjectsInRect(*page.Content.WordFragments, rect)) {
        if (!Intersects(*word, rect))
            continue;
        // A word that the edge cuts through rules out the rectangle, however doubtful the word is.
        if (!Contains(rect, word->GetRect()))
            return false;
        if (word->TextQuality < minTextQuality || RegionIntersects(seed, *word))
            continue;
        const long long area = GetArea(word->GetRect());
        // A squared quality of about 205 is neutral. For a word of 1000 pixels, a value of 410
        // adds 1002, so the rectangle must have more than 64128 pixels to make up for it; a value
        // of 102 takes off 502.
        text += (5 * area * (word->TextQuality * word->TextQuality).Value() + 512) / 1024 - area;
    }
    return areaPerText * text < GetArea(rect);
}

}

CPictureStart StartPicture(const Image::IRegion& seed, const CPicturesPage& page, const CComplexPictureRegion& former)
{
    const CSRect seedRect = GetRegionRect(seed);
    CPictureStart start;
    CComplexPictureRegion& picture = start.Picture;
    if (const CWordFragment* const sourcePicture = findSourcePicture(seedRect, page)) {
        const CSRect rect = growTowards(sourcePicture->GetRect(), seedRect, page);
        SetRegion(picture, rect.IsEmpty() ? seed.Clone() : Image::CreateRegion(rect));
        // Pictures found in the earlier growth are kept, and the surrounding one is added just
        // once.
        picture.Objects = former.Objects;
        if (!has(picture.Objects, sourcePicture))
            picture.Objects.Add(sourcePicture);
        return start;
    }

    const CRegionPtr framed = Image::CreateRegion(seedRect);
    AddFramedPlaces(*framed, {}, page);
    CSRect rect = GetRegionRect(*framed);
    uniteWithZones(rect, page);
    uniteWithDrawings(rect, page);
    uniteWithPagePictures(rect, picture.Objects, former.Region, page);
    // Must come before the searched pictures are added, since those share the list but shall not
    // make the picture one with text.
    picture.HasText = !picture.Objects.empty();
    uniteWithSearchedPictures(rect, picture.Objects, page);
    if (holdsHardlyAnyText(rect, seed, page)) {
        SetRegion(picture, Image::CreateRegion(rect));
        picture.IsRectangular = start.IsFinished = true;
        return start;
    }

    const CRegionPtr region = seed.Clone();
    AddFramedPlaces(*region, {}, page);
    // Drops the objects and the text mark gathered for the rejected rectangle.
    picture = {};
    SetRegion(picture, region);
    return start;
}

}

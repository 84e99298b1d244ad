/*
 * Offers a growing picture the things on the page that it may take in: zones, rules, drawings,
 * small components and other pictures. Each kind has its own test of how far the picture must
 * already cover or approach an object. What passes is added to the picture's region and entered in
 * its set of taken objects, which keeps it from being offered again; what fails can be tried anew
 * once the picture has grown. The results report whether the region has grown. The ink of
 * components is kept between calls, as it is costly to gather.
 */
#include "ComplexPictures/Regions/PictureSupply.h"

#include "Pictures/ComplexPictureSeeds.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Images/RunLists.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

// The picture of the source document that covers the growing one; null: none.
const CWordFragment* findSurroundingPicture(const CComplexPictureRegion& picture, const CPageContent& content)
{
    // At 300 dpi this is 3 pixels, so a picture that sticks out that little still counts as
    // covered.
    const int tolerance = PointsToPixels(1, content.GetResolution()) / 2 + 1;
    const CSRect core = Inflated(picture.Rect, -tolerance, -tolerance);
    const auto surroundsPicture = [&](const CWordFragment* fragment) { return Contains(fragment->GetRect(), core); };
    // The picture's own objects come first, so they win over any others that cover it as well.
    for (const CWords& fragments : {picture.Objects, CollectObjectsInRect(*content.PictureFragments, picture.Rect)}) {
        const auto found = std::ranges::find_if(fragments, surroundsPicture);
        if (found != fragments.end())
            return *found;
    }
    return nullptr;
}

// Adds what the picture takes of some objects all at once.
class CAddedPieces {
public:
    // The limit is looked up once, for the picture as it is now. A new collector is needed after
    // the picture has grown.
    CAddedPieces(CGrowingPicture& growing, const CPageContent& content)
        : growing(growing), limit(findSurroundingPicture(growing.Picture, content))
    {
    }

    // An object with a shape gives those of its parts that the picture touches.
    void Take(const CShapedObject& object);
    // Until this call the region stays unchanged, so what is taken doesn't depend on the order of
    // the objects. Without it, objects would be marked as taken but never added.
    bool AddAll() const
    {
        pieces->UniteWith(*CreateRegionFromSRects(rects));
        return growing.Add(*pieces);
    }

private:
    CGrowingPicture& growing;
    const CWordFragment* const limit;
    Vtl::CArray<CSRect> rects;
    const CRegionPtr pieces = CreateEmptyRegion();
};

void CAddedPieces::Take(const CShapedObject& object)
{
    bool isTaken = false;
    if (object.HasShape()) {
        const CRegionPtr shape = object.OwnRegion->Clone();
        // Clipping comes before the split, as it can cut one part into several, of which the
        // picture may touch only some.
        if (limit)
            shape->IntersectWithRect(limit->GetRect());
        for (const CRegionPtr& part : GetRegionParts(*shape)) {
            if (part->Intersects(*growing.Picture.Region)) {
                pieces->UniteWith(*part);
                isTaken = true;
            }
        }
    } else {
        const CSRect rect = limit ? object.GetRect() & limit->GetRect() : object.GetRect();
        isTaken = !rect.IsEmpty();
        rects.Add(rect);
    }
    // One part is enough to mark the whole object, so its other parts won't be offered later. An
    // object that gave nothing stays free for another try.
    if (isTaken)
        growing.Taken.insert(&object);
}

// Whether the picture touches the object, but has not taken it and doesn't cover all of it.
bool canTake(const CGrowingPicture& growing, const CShapedObject& object)
{
    const Image::IRegion& region = *growing.Picture.Region;
    return !growing.HasTaken(&object) && RegionIntersects(region, object) && !RegionContains(region, object);
}

bool coversEnough(const CComplexPictureRegion& picture, const CWordFragment& fragment)
{
    // Of a fragment of 100 x 80 pixels, more than 500 must be covered.
    return GetAreaInRegion(fragment, *picture.Region) > GetArea(fragment.GetRect()) / 16;
}

}

CPictureSupply::CPictureSupply(const CPicturesPage& page)
    : page(page),
      minPictureSize(CalculateMinimalPictureSize(page.Content, *page.Context.GetRegion())),
      borderMarks(*page.Context.PageObjects)
{
}

bool CPictureSupply::AddInvertedZones(CGrowingPicture& growing) const
{
    const CComplexPictureRegion& picture = growing.Picture;
    CAddedPieces pieces(growing, page.Content);
    // The share is measured against the picture's box, not the zone: in a box of 200 x 100, at
    // least 5000 pixels must be covered by both the zone and the picture. So a zone that is only
    // grazed doesn't flood the picture.
    for (const CInvertedZone* zone : CollectObjectsInRect(*page.Content.InvertedZones, picture.Rect))
        if (canTake(growing, *zone) && 4 * GetAreaInRegion(*zone, *picture.Region) >= GetArea(picture.Rect))
            pieces.Take(*zone);
    return pieces.AddAll();
}

bool CPictureSupply::AddRules(CGrowingPicture& growing) const
{
    const int reach = toPixels(16);
    const CComplexPictureRegion& picture = growing.Picture;
    bool isGrown = false;
    // The vertical rules meet a picture that the horizontal ones may have enlarged, so the
    // surroundings and the collector are made anew for each direction.
    for (const bool isVertical : {false, true}) {
        const CSInterval surroundings = GetExtentAcross(Inflated(picture.Rect, reach, reach), isVertical);
        CAddedPieces pieces(growing, page.Content);
        for (const CBlackSeparator* rule :
            CollectObjectsInRect(*page.Content.BlackSeparators[isVertical], picture.Rect)) {
            const long long area = GetArea(rule->GetRect());
            const long long coveredArea = GetAreaInRegion(*rule, *picture.Region);
            // At least half of the rule must be covered, but not all, since then there is nothing
            // to gain. A rule of 400 x 2 needs 400 to 799 pixels.
            if (!rule->XInfo && Contains(surroundings, GetExtentAcross(rule->GetRect(), isVertical)) &&
                coveredArea >= area / 2 && coveredArea != area && canTake(growing, *rule))
                pieces.Take(*rule);
        }
        isGrown |= pieces.AddAll();
    }
    return isGrown;
}

bool CPictureSupply::AddDrawings(CGrowingPicture& growing)
{
    constexpr int maxTextQuality = 306, maxPunctuationQuality = 255;
    const int minSize = toPixels(5) + 3;
    CAddedPieces pieces(growing, page.Content);
    for (const CWordFragment* word : CollectObjectsInRect(*page.Content.WordFragments, growing.Picture.Rect)) {
        const CSRect& rect = word->GetRect();
        // Takes what was read as a word but is neither good text nor good punctuation. The size
        // limit, about 24 pixels at 300 dpi, leaves out specks, and searched pictures have a
        // method of their own.
        if (word->TextQuality <= maxTextQuality && word->PunctuationQuality <= maxPunctuationQuality &&
            std::max(rect.Width(), rect.Height()) >= minSize && !word->IsXPicture() && canTake(growing, *word) &&
            !borderMarks.Has(*word))
            pieces.Take(*word);
    }
    return pieces.AddAll();
}

// Large components are only marked as part of the picture: as it grows, they would become small ones.
bool CPictureSupply::AddSmallComponents(CGrowingPicture& growing)
{
    const CComplexPictureRegion& picture = growing.Picture;
    // For a minimal picture size of 50 and a picture of 60 x 200, the limit is 30: half the
    // shorter side, so that a small picture doesn't swallow things of its own size.
    const int maxSize = std::min(minPictureSize + 1, std::min(picture.Rect.Width(), picture.Rect.Height()) / 2);
    Vtl::CArray<CSRect> added;
    for (const CRasterComponent* component : CollectObjectsInRect(*page.Content.DrawnComponents, picture.Rect)) {
        const CSRect& rect = component->GetRect();
        if (growing.HasTaken(component) || !picture.Region->IntersectsRect(rect) ||
            !page.Context.GetRegion()->ContainsRect(rect))
            continue;
        if (std::max(rect.Width(), rect.Height()) > maxSize) {
            if (isClaimed(*component, growing))
                growing.Taken.insert(component);
        } else if (!picture.Region->ContainsRect(rect) && isCloseTo(picture, rect)) {
            growing.Taken.insert(component);
            added.Add(rect);
        }
    }
    // Added together after the loop, so that one component can't bring the next one within reach
    // in the same call.
    return growing.Add(*CreateRegionFromSRects(added));
}

bool CPictureSupply::isClaimed(const CRasterComponent& component, const CGrowingPicture& growing)
{
    const CComplexPictureRegion& picture = growing.Picture;
    // At 300 dpi, two points are about 8 pixels. A component with 1000 black pixels may then have
    // 64 in the picture without belonging to it, and one with 100 only 25.
    const long long maxForeignInk = std::min(component.BlackPixels / 4, toPixels(2) * toPixels(2));
    // The first test is a shortcut: the ink in the picture can't exceed the picture's area within
    // the component's box, so the ink needn't be gathered if that is already too small.
    if (picture.Region->GetAreaInRect(component.GetRect()) <= maxForeignInk ||
        picture.Region->GetAreaInRegion(getInk(component)) <= maxForeignInk)
        return false;
    const CWordFragment* const limit = findSurroundingPicture(picture, page.Content);
    // Ink that lies in the picture only beyond the surrounding one's edge doesn't count.
    return !limit || GetIntersection(getInk(component), *picture.Region)->IntersectsRect(limit->GetRect());
}

const Image::IRegion& CPictureSupply::getInk(const CRasterComponent& component)
{
    // A new entry is null and gets filled below; later calls for the same component find it ready.
    CRegionPtr& ink = inks[&component];
    if (!ink) {
        const CExtendedRleImage& image = *page.Content.DrawnExtendedImage;
        const auto reader = QueryRleImageReader(*image.GetImage());
        const CSRect& rect = component.GetRect();
        Vtl::CArray<Vtl::CRect> runs;
        for (int y = rect.top; y < rect.bottom; ++y) {
            const CRasterComponent* const* owner = image.GetData().GetLine(y);
            // The owners are stored run by run, so both pointers must advance together from the
            // start of the row. That is why runs left of the component are passed over one by one
            // and not skipped.
            for (const CSInterval* run = reader->GetRow(y); run->start < rect.right && !Image::IsEndOfRuns(*run);
                 ++run, ++owner)
                if (*owner == &component)
                    runs.Add({run->start, y, run->end, y + 1});
        }
        ink = Image::CreateRegionFromRects(runs);
    }
    return *ink;
}

// Text lines beside it make the test stricter, and one that it belongs to makes it text.
bool CPictureSupply::isCloseTo(const CComplexPictureRegion& picture, const CSRect& component) const
{
    constexpr int sureText = 768, probableText = 384, lineMargin = 4, minMargin = 8;
    int textNeighbours = 0;
    for (const auto& lines : {page.DarkLines, page.LightLines}) {
        for (const CLineFragment* line : CollectObjectsInRect(*lines, component)) {
            const CSRect& rect = line->GetRect();
            if (line->GetTextQuality() > sureText || Contains(Inflated(rect, lineMargin, lineMargin), component))
                return false;
            // For sides of at least 40 pixels, all four edges must be less than 10 apart. The line
            // then is most likely the component itself, and the picture must hold all of it.
            const int maxShift = std::min({component.Height(), rect.Height(), component.Width(), rect.Width()}) / 4;
            const bool isSameBox = std::ranges::all_of(AllSides, [&](TSide side) {
                return std::abs(GetSideCoordinate(component, side) - GetSideCoordinate(rect, side)) < maxShift;
            });
            if (isSameBox)
                return picture.Region->ContainsRect(rect);
            if (line->GetTextQuality() > probableText && 2 * rect.Height() > component.Height())
                ++textNeighbours;
        }
    }
    // Between several lines of text the component itself must overlap the picture; otherwise being
    // near it will do.
    const int margin =
        textNeighbours > 1 ? 0 : std::max(minMargin, std::min(component.Width(), component.Height()) / 4);
    const long long coveredArea = picture.Region->GetAreaInRect(Inflated(component, margin, margin));
    // A component of 48 x 60 has a margin of 12. Without text beside it, 2 covered pixels are
    // enough; with one line it takes more than 240, and with two lines more than 240 within its
    // own box.
    return coveredArea > (textNeighbours == 0 ? 1 : GetArea(component) / 12);
}

bool CPictureSupply::AddPagePictures(CGrowingPicture& growing) const
{
    CComplexPictureRegion& picture = growing.Picture;
    const CDocumentModelContext& context = page.Context;
    bool isGrown = false;
    // Each picture is added right away, so the next one is tested against the enlarged region. The
    // list itself comes from the box before that, so new neighbours turn up only in a later call.
    for (const CWordFragment* fragment : CollectObjectsInRect(*page.Content.PictureFragments, picture.Rect)) {
        const CSRect& rect = fragment->GetRect();
        if (growing.HasTaken(fragment) || !coversEnough(picture, *fragment) || !Contains(context.GetRect(), rect) ||
            !RegionContains(*context.GetRegion(), *fragment) ||
            (!picture.HasText && HasForeignText(rect, picture.Rect, &*picture.Region, page)))
            continue;

        CRegionPtr place = Image::CreateRegion(getOwnContentRect(*fragment));
        if (fragment->OwnRegion) {
            place->IntersectWith(*fragment->OwnRegion);
            // The share is tested again, now for the visible part alone, but still against the
            // whole box.
            if (picture.Region->GetAreaInRegion(*place) <= GetArea(rect) / 16)
                continue;
        }
        if (place->IsEmpty() || !Intersects(GetRegionRect(*place), picture.Rect))
            continue;
        // The picture covers the fragment only beside its content. That counts if it is more than
        // a quarter of the box, over 5000 pixels for 200 x 100; a fragment without a shape then
        // gives its full rectangle.
        if (!picture.Region->IntersectsRect(place->GetBoundingRect())) {
            if (4 * picture.Region->GetAreaInRect(rect) <= GetArea(rect))
                continue;
            if (!fragment->OwnRegion)
                place = Image::CreateRegion(rect);
        }
        isGrown |= growing.Add(*place);
        growing.Taken.insert(fragment);
        picture.Objects.Add(fragment);
    }
    return isGrown;
}

// Around what is drawn in the picture and lies on no other one.
CSRect CPictureSupply::getOwnContentRect(const CWordFragment& picture) const
{
    const CSRect& rect = picture.GetRect();
    CRectangularAreasMapBody others;
    for (const CWordFragment* other : CollectObjectsInRect(*page.Content.PictureFragments, rect))
        if (other != &picture)
            others.AddObject(other);
    for (const auto& other : page.XPictures)
        if (Intersects(other->GetRect(), rect))
            others.AddObject(&*other);

    // Stays empty if nothing qualifies, and the caller then leaves the fragment out.
    CSRect content;
    const auto addOwn = [&](const auto& objects) {
        // Things that jut out by more than a pixel, or overlap another picture's box, may belong
        // elsewhere and don't count.
        for (const CRectangularArea* object : CollectObjectsInRect(objects, rect))
            if (Contains(Inflated(rect, 1, 1), object->GetRect()) && others.FindOverlapping(object->GetRect()).empty())
                content |= object->GetRect();
    };
    addOwn(*page.Content.DrawnComponents);
    for (const auto& separators : page.Content.GradientSeparators)
        addOwn(*separators);
    return content;
}

bool CPictureSupply::AddSearchedPictures(CGrowingPicture& growing) const
{
    bool isGrown = false;
    for (const auto& fragment : page.XPictures) {
        if (growing.HasTaken(&*fragment) || !coversEnough(growing.Picture, *fragment))
            continue;
        // The full rectangle is added, with no test for text or for the analysed region as with
        // the page's own pictures.
        isGrown |= growing.Add(*Image::CreateRegion(fragment->GetRect()));
        growing.Taken.insert(&*fragment);
        growing.Picture.Objects.Add(&*fragment);
    }
    return isGrown;
}

int CPictureSupply::toPixels(int points) const
{
    return PointsToPixels(points, page.Content.GetResolution());
}

}

/*
 * Builds search contexts for a region: lists of rectangles taken for content and for shadow, next
 * to the objects to be judged. The constructor puts the region's objects into containers once. The
 * public Create methods differ in how they find their two lists, then hand them to create, which
 * starts from the shared containers and has large words and inverted zones split along the
 * rectangles. Separators are passed on whole. Where content and shadow overlap, a split gives the
 * overlap to content, unless the object has hardly anything there. The region of the kept
 * rectangles is cached between calls.
 */
#include "Shadows/Context/ShadowSearchContextCreator.h"

#include "Shadows/Context/ShadowMeasures.h"
#include "Toolset/Src/Geometry/RectOrders.h"

namespace Velmora {

namespace {

template<class TContainer, class T>
Vtl::CPtr<const TContainer> createContainer(const Vtl::CArray<const T*>& objects)
{
    const Vtl::CPtr<TContainer> container = new TContainer;
    container->Reserve(objects.Size());
    for (const T* object : objects)
        container->Add(object);
    return container;
}

// In text heights. What is smaller is never cut.
constexpr int minLargeSize = 10;

// The longer side decides: at a text height of 30, a strip of 300 by 5 pixels is large, a square
// of 299 is not.
bool isLarge(const CSRect& rect, int textHeight)
{
    return std::max(rect.Width(), rect.Height()) >= minLargeSize * textHeight;
}

// Asked once for all objects, so that create can skip building regions when nothing could be cut.
template<class T>
bool hasLargeOnes(const Vtl::CArray<const T*>& objects, int textHeight)
{
    return std::ranges::any_of(objects, [&](const T* object) { return isLarge(object->GetRect(), textHeight); });
}

// The piece has the region as its shape and the region's bounds as its rectangle. The qualities
// are those of the whole word; they aren't measured anew for the part.
Vtl::CPtr<const CWordFragment> createPiece(const CWordFragment& word, const CRegionPtr& region)
{
    const Vtl::CPtr<CWordFragment> piece = new CWordFragment(GetRegionRect(*region));
    piece->OwnRegion = region;
    piece->IsInverted = word.IsInverted;
    piece->IsVertical = word.IsVertical;
    piece->TextQuality = word.TextQuality;
    piece->PunctuationQuality = word.PunctuationQuality;
    return piece;
}

// Cut picks between the two overloads by the type of the objects in its container.
Vtl::CPtr<const CInvertedZone> createPiece(const CInvertedZone& zone, const CRegionPtr& region)
{
    const Vtl::CPtr<CInvertedZone> piece = new CInvertedZone(GetRegionRect(*region));
    piece->OwnRegion = region;
    piece->Quality = zone.Quality;
    return piece;
}

// Cuts objects where content and shadow begin.
class CObjectsCutter {
public:
    CObjectsCutter(const Image::IRegion& kept, const Image::IRegion& shadow, int textHeight)
        : kept(kept), shadow(shadow), textHeight(textHeight)
    {
    }

    // The pieces take the places of what was cut.
    template<class TContainer>
    Vtl::CPtr<const TContainer> Cut(const Vtl::CPtr<const TContainer>& objects) const
    {
        // With nothing to cut, the container itself goes back, so contexts share it. After a cut,
        // the indices of later objects shift, as one object may become several.
        if (std::ranges::none_of(*objects, [this](const auto& object) { return shouldCut(*object); }))
            return objects;
        const Vtl::CPtr<TContainer> result = new TContainer;
        result->Reserve(objects->Size());
        for (const auto& object : *objects) {
            if (!shouldCut(*object)) {
                result->Add(object);
                continue;
            }
            for (const CRegionPtr& region : cutRegion(*object))
                result->Add(createPiece(*object, region));
        }
        return result;
    }

private:
    // More than a square of the text height: at 20, from 401 pixels on. The 1LL makes the product
    // 64 bits wide.
    bool isSignificant(long long area) const { return area > 1LL * textHeight * textHeight; }

    // An object that lies wholly in the content or wholly in the shadow stays whole, even if the
    // other overlaps it too. Slight contact doesn't count either: at a text height of 20, a word
    // of 400 by 20 pixels with 300 of its pixels in each stays whole, but with 500 in one of them
    // it is cut.
    bool shouldCut(const CShapedObject& object) const
    {
        if (!isLarge(object.GetRect(), textHeight))
            return false;
        const long long area = GetArea(object);
        const long long inKept = GetAreaInRegion(object, kept), inShadow = GetAreaInRegion(object, shadow);
        return inKept < area && inShadow < area && (isSignificant(inKept) || isSignificant(inShadow));
    }

    // What lies in the content, in the shadow, and the rest: up to three pieces.
    Vtl::CArray<CRegionPtr> cutRegion(const CShapedObject& object) const
    {
        Vtl::CArray<CRegionPtr> pieces;
        // A copy, since cutOff takes away from it piece by piece.
        const CRegionPtr rest = object.GetRegion()->Clone();
        const auto cutOff = [&](const Image::IRegion& place) {
            // Looks at what is left, not at the whole object: a shadow that only touches what went
            // to the content would otherwise add an empty piece.
            if (!rest->Intersects(place))
                return;
            pieces.Add(GetIntersection(*rest, place));
            rest->Subtract(place);
        };
        // Content goes first and so wins where both overlap. A slight part in it makes no piece of
        // its own and stays with the shadow or the rest. Say the text height is 20, the word 400
        // by 20, and content covers its first 250 columns, shadow its last 100: the pieces are
        // 250, 100 and 50 columns wide.
        if (isSignificant(GetAreaInRegion(object, kept)))
            cutOff(kept);
        cutOff(shadow);
        if (!rest->IsEmpty())
            pieces.Add(rest);
        return pieces;
    }

    // Both regions are borrowed and must outlive the cutter.
    const Image::IRegion& kept;
    const Image::IRegion& shadow;
    const int textHeight;
};

// The strip from the border to that side of the page, over the page's whole extent the other way.
// The side may have the lower or the higher coordinate, hence the sorting: a vertical border at
// 120 gives 0 to 120 for a left side at 0, one at 2300 gives 2300 to 2480 for a right side at
// 2480.
CSRect getRectBeyond(const CShadowBorderHypothesis& border, TSide side, const CSRect& pageRect)
{
    const auto [start, end] = std::minmax({border.Position, GetSideCoordinate(pageRect, side)});
    return ReplaceAcross(pageRect, border.IsVertical, start, end);
}

// The separators along the sides may stick out of the box's own rectangle, so it grows to take
// them in.
CSRect getRectWithSides(const CSeparatorsBox& box)
{
    CSRect rect = box.Rect;
    for (const CSeparatorsBoxSide& side : box.Sides) {
        for (const CSeparatorVariant separator : side.Separators)
            rect |= separator.GetRect();
    }
    return rect;
}

}

CShadowSearchContextCreator::CShadowSearchContextCreator(const Image::IRegion& region, const CPageContent& content,
    bool useRegionBounds, const CShadowContextObjects& objects, const CRegionObjects& regionObjects)
    : regionRect(GetRegionRect(region)),
      pageRect(content.GetPageRect()),
      useRegionBounds(useRegionBounds),
      objects(objects),
      regionObjects(regionObjects),
      words(createContainer<CWordFragments>(regionObjects.WordFragments)),
      blackSeparators(createContainer<CBlackSeparators>(regionObjects.BlackSeparators)),
      dottedSeparators(createContainer<CDottedSeparators>(regionObjects.DottedSeparators)),
      invertedZones(createContainer<CInvertedZones>(regionObjects.InvertedZones)),
      hasLargeObjects(hasLargeOnes(regionObjects.WordFragments, objects.TextHeight) ||
                      hasLargeOnes(regionObjects.InvertedZones, objects.TextHeight))
{
    // At a height of 0, every object would pass for large and a single pixel for significant.
    Vtl::CheckInternal(objects.TextHeight >= 1);
}

// Kept is the bounding rectangle, not the region's exact shape. Even without shadow, a large word
// that sticks out of it can be cut at its edge.
CShadowSearchContext CShadowSearchContextCreator::CreateRegionContext() const
{
    return create({regionRect}, {});
}

// The kept rectangles depend on the weights alone, so calls that change just the selection find
// their kept region in the cache.
CShadowSearchContext CShadowSearchContextCreator::CreateHypothesisContext(
    const CShadowObjectWeights& weights, CQuality minWeight, const CShadowContextSelection& selection) const
{
    return create(collectContentRects(weights, minWeight), collectShadowRects(selection));
}

CShadowSearchContext CShadowSearchContextCreator::CreateTextKernelContext(
    const CShadowObjectWeights& weights, CQuality minWeight) const
{
    const CSRect& kernel = objects.TextKernel.Rect;
    const auto isOverKernel = [&kernel](const CSeparatorsBox& box) { return !(box.Rect & kernel).IsEmpty(); };
    // Every box that overlaps the kernel widens this, whatever its weight. A weak one thus isn't
    // kept for its own sake, but its place isn't declared shadow either.
    CSRect inner = kernel;
    for (const CSeparatorsBox& box : objects.SeparatorsBoxes) {
        if (isOverKernel(box))
            inner |= getRectWithSides(box);
    }
    inner = inner & regionRect;

    Vtl::CArray<CSRect> kept;
    for (int i = 0; i < objects.SeparatorsBoxes.Size(); ++i) {
        const CSeparatorsBox& box = objects.SeparatorsBoxes[i];
        // A box wholly inside the kernel is kept even if its weight is too low.
        if (isOverKernel(box) && (weights.SeparatorsBoxes[i] >= minWeight || Contains(kernel, box.Rect)))
            kept.Add(getRectWithSides(box) & regionRect);
    }
    for (int i = 0; i < objects.TextKernel.Items.Size(); ++i) {
        if (weights.TextKernelItems[i] >= minWeight)
            kept.Add(objects.TextKernel.Items[i]->GetRect());
    }
    // Rules that start inside and reach out are kept whole. Their outer ends lie in the shadow
    // strips below, but content wins there when objects are cut.
    for (const CBlackSeparator* separator : regionObjects.BlackSeparators) {
        if (Intersects(separator->GetRect(), inner) && !Contains(inner, separator->GetRect()))
            kept.Add(separator->GetRect());
    }
    // Four strips around the inner rectangle, which overlap at the corners. In a region of 1000 by
    // 1400 with 100, 200, 900, 1200 inside, the top one is 0, 0, 1000, 200 and the left one 0, 0,
    // 100, 1400.
    const auto& [left, top, right, bottom] = regionRect;
    return create(std::move(kept), {{left, top, right, inner.top}, {left, inner.bottom, right, bottom},
                                       {left, top, inner.left, bottom}, {inner.right, top, right, bottom}});
}

std::optional<CShadowSearchContext> CShadowSearchContextCreator::CreateBorderSeparatorsContext() const
{
    const CSRect& bounds = useRegionBounds ? regionRect : pageRect;
    std::array<CSRect, 4> rules; // by TSide
    for (const CBlackSeparator* separator : objects.BorderSeparators) {
        const CSRect& rect = separator->GetRect();
        // The centre decides the side; a rule exactly in the middle goes to the right or to the
        // bottom.
        const TSide side = separator->IsVertical ? GetCenterX(rect) < GetCenterX(bounds) ? S_Left : S_Right
                           : GetCenterY(rect) < GetCenterY(bounds) ? S_Top
                                                                   : S_Bottom;
        rules[side] |= rect;
    }
    // The inner edge of the rules on a side; without any, the region's edge.
    const auto getEdge = [&](TSide side) {
        // The union's far edge is that of the innermost rule: with rules at 40 to 46 and 80 to 84
        // on the left, content starts at 84.
        return rules[side].IsEmpty() ? GetSideCoordinate(regionRect, side)
                                     : GetSideCoordinate(rules[side], GetOppositeSide(side));
    };
    const CSRect inner(getEdge(S_Left), getEdge(S_Top), getEdge(S_Right), getEdge(S_Bottom));
    // Without rules, the inner rectangle would be just the region. It is empty if the edges of
    // opposite sides meet or cross.
    if (objects.BorderSeparators.empty() || inner.IsEmpty())
        return std::nullopt;
    // Only the rules' own rectangles are shadow; what lies beyond them is neither kept nor cut.
    return create({inner}, Vtl::CArray<CSRect>(rules.begin(), rules.end()));
}

CShadowSearchContext CShadowSearchContextCreator::create(
    Vtl::CArray<CSRect> keptRects, Vtl::CArray<CSRect> cutRects) const
{
    CShadowSearchContext searchContext{words, blackSeparators, dottedSeparators, invertedZones, objects.HorzLines,
        objects.VertLines, objects.TextHeight, std::move(keptRects), std::move(cutRects), &objects.ObjectsCache};
    if (hasLargeObjects) {
        // Both lists were moved into the context, so they are read from there. This pointer keeps
        // the shadow region alive while the cutter refers to it.
        const CRegionPtr shadow = CreateRegionFromSRects(searchContext.CutRects);
        const CObjectsCutter cutter(GetKeptRegion(searchContext.KeptRects), *shadow, objects.TextHeight);
        searchContext.WordFragments = cutter.Cut(words);
        searchContext.InvertedZones = cutter.Cut(invertedZones);
    }
    return searchContext;
}

// The cache is written from const methods without a lock, so a creator serves one thread at a
// time.
const Image::IRegion& CShadowSearchContextCreator::GetKeptRegion(const Vtl::CArray<CSRect>& keptRects) const
{
    // The check for null matters for an empty list: it equals the initial lastKeptRects, though no
    // region exists yet.
    if (!lastKeptRegion || lastKeptRects != keptRects) {
        lastKeptRegion = CreateRegionFromSRects(keptRects);
        lastKeptRects = keptRects;
    }
    return *lastKeptRegion;
}

Vtl::CArray<CSRect> CShadowSearchContextCreator::collectContentRects(
    const CShadowObjectWeights& weights, CQuality minWeight) const
{
    Vtl::CArray<CSRect> rects;
    // Weights match things by index, so each weights array must be at least as long as its list.
    const auto add = [&](const auto& things, const CShadowObjectWeights::CWeights& thingWeights, auto addRectsOf) {
        for (int i = 0; i < things.Size(); ++i) {
            if (thingWeights[i] >= minWeight)
                addRectsOf(things[i]);
        }
    };
    const auto addRect = [&](const auto& thing) { rects.Add(GetRectOf(thing)); };
    const auto addWords = [&](const CLineFragment& line) {
        for (const auto& word : line.GetWordFragments())
            rects.Add(word->GetRect());
    };

    add(objects.TextKernel.Items, weights.TextKernelItems, addRect);
    add(objects.SeparatorsBoxes, weights.SeparatorsBoxes,
        [&](const CSeparatorsBox& box) { rects.Add(getRectWithSides(box)); });
    add(objects.SeparatorsConglomerates, weights.SeparatorsConglomerates, addRect);
    add(objects.TableHypotheses, weights.TableHypotheses, addRect);
    add(objects.Charts, weights.Charts, addRect);
    add(objects.PictureLikeObjects, weights.PictureLikeObjects,
        [&](const CPictureLikeObject& picture) { rects.Add(picture.Rect); });
    // Text gives the rectangles of its words, not of its lines or blocks: the gaps between them
    // aren't claimed as content.
    add(objects.TextBlocks, weights.TextBlocks, [&](const auto& block) {
        for (const auto& line : block->GetLines())
            addWords(*line);
    });
    add(objects.VerticalTextLines, weights.VerticalTextLines, [&](const CLineFragment* line) { addWords(*line); });
    return rects;
}

Vtl::CArray<CSRect> CShadowSearchContextCreator::collectShadowRects(const CShadowContextSelection& selection) const
{
    Vtl::CArray<CSRect> rects;
    const auto addRects = [&rects](const auto& pageObjects) {
        for (const auto* object : pageObjects)
            rects.Add(object->GetRect());
    };
    for (const TSide side : AllSides) {
        if (const CShadowBorderHypothesis* border = selection.BorderHypotheses[side])
            rects.Add(getRectBeyond(*border, side, pageRect));
    }
    addRects(selection.Separators);
    for (const CHandwrittenText* text : selection.HandwrittenTexts) {
        addRects(text->WordFragments);
        addRects(text->Separators);
    }
    for (const CShadowPunchHypothesis* hole : selection.PunchHypotheses)
        addRects(hole->Words);
    if (selection.AnotherPageTextKernel != nullptr && !selection.AnotherPageTextKernel->Rect.IsEmpty()) {
        const CSRect& kernel = selection.AnotherPageTextKernel->Rect;
        // The other page's text takes its columns over the region's whole height, not just where
        // the text stands.
        rects.Add({kernel.left, regionRect.top, kernel.right, regionRect.bottom});
    }
    for (const CInvertedZone* zone : selection.InvertedZones) {
        // A shaped zone gives the rectangles of its region, so that the bare parts of its bounding
        // rectangle don't become shadow.
        if (zone->HasShape())
            rects.AppendArray(GetRegionSRects(*zone->OwnRegion));
        else
            rects.Add(zone->GetRect());
    }
    return rects;
}

}

/*
 * Builds the hypotheses about where a page ends. A first pass lowers the weight that objects need
 * to count as content; a second goes through the combinations of suspected parts and skips those
 * that an earlier hypothesis already covers; two special contexts follow. Each context goes
 * through the finder, and those that leave nothing are dropped. The list of tried parts links the
 * passes, so their order decides what is skipped.
 */
#include "Shadows/ShadowHypothesesGenerator.h"

#include "Platform/Language/LanguageGroup.h"
#include "Shadows/ShadowObjectWeights.h"
#include "Toolset/Src/Geometry/RectOrders.h"
#include "Toolset/Src/Images/Regions.h"

namespace Velmora {

namespace {

// What a hypothesis may cut off.
enum TShadowPart {
    // The values are used as bit positions and the first four also as indices into borderSides, so
    // both lists have to change together.
    SP_LeftBorder,
    SP_RightBorder,
    SP_TopBorder,
    SP_BottomBorder,
    SP_AnotherPage,
    SP_InvertedZones,
    SP_PunchHoles,
    SP_Handwriting,
    SP_Separators,
    SP_Count
};
using CShadowParts = Vtl::CEnumSet<TShadowPart>;

constexpr TSide borderSides[] = {S_Left, S_Right, S_Top, S_Bottom}; // by TShadowPart
// Parts that stand for at most one context object each; the others are collections.
constexpr CShadowParts singleParts{SP_LeftBorder, SP_RightBorder, SP_TopBorder, SP_BottomBorder, SP_AnotherPage};

// Those around the region, too: where it is no rectangle, a shadow may reach into it from there.
CRegionObjects collectObjects(
    const Image::IRegion& region, const CPageContent& content, const CShadowContextObjects& objects)
{
    CRegionObjects regionObjects(content, *Image::CreateRegion(GetRegionRect(region)));
    // Suspected inverted zones are left out of the region's objects; select() brings them in as
    // shadow when a combination includes them.
    std::erase_if(regionObjects.InvertedZones,
        [&](const CInvertedZone* zone) { return objects.ShadowInvertedZones.contains(zone); });
    return regionObjects;
}

// The pointers lead into the given array, which must neither move nor grow while they are in use.
template<class T>
Vtl::CArray<const T*> getPointers(const Vtl::CArray<T>& things)
{
    Vtl::CArray<const T*> pointers;
    for (const T& thing : things)
        pointers.Add(&thing);
    return pointers;
}

// A part that the context lacks leaves its pointer null or its list empty, so asking for it does
// no harm.
CShadowContextSelection select(const CShadowContextObjects& objects, CShadowParts parts)
{
    CShadowContextSelection selection;
    for (const TShadowPart part : {SP_LeftBorder, SP_RightBorder, SP_TopBorder, SP_BottomBorder}) {
        const auto& border = objects.BorderHypotheses[borderSides[part]];
        if (parts.Has(part) && border)
            selection.BorderHypotheses[borderSides[part]] = &*border;
    }
    if (parts.Has(SP_AnotherPage) && !objects.AnotherPageTextKernel.Rect.IsEmpty())
        selection.AnotherPageTextKernel = &objects.AnotherPageTextKernel;
    if (parts.Has(SP_InvertedZones))
        selection.InvertedZones = objects.ShadowInvertedZones;
    if (parts.Has(SP_PunchHoles))
        selection.PunchHypotheses = getPointers(objects.PunchHypotheses);
    if (parts.Has(SP_Handwriting))
        selection.HandwrittenTexts = getPointers(objects.HandwrittenTexts);
    if (parts.Has(SP_Separators))
        selection.Separators = objects.BorderSeparators;
    return selection;
}

// The parts of which the context has something in the rectangle.
CShadowParts findPartsInRect(const CShadowContextObjects& objects, const CSRect& rect)
{
    CShadowParts parts;
    const auto addIf = [&parts](TShadowPart part, bool isThere) {
        if (isThere)
            parts |= part;
    };
    // Hypotheses have a rectangle as a member; for elements such as pointers to zones or
    // separators GetRectOf supplies it.
    const auto isInRect = [&rect](const auto& object) {
        if constexpr (requires { object.Rect; })
            return Intersects(object.Rect, rect);
        else
            return Intersects(GetRectOf(object), rect);
    };
    for (const TShadowPart part : {SP_LeftBorder, SP_RightBorder, SP_TopBorder, SP_BottomBorder}) {
        const auto& border = objects.BorderHypotheses[borderSides[part]];
        addIf(part, border && Intersects(border->Strip, rect));
    }
    // Only columns are compared, as this text lies beside the page's own: it counts even if it is
    // higher or lower than the rectangle.
    addIf(SP_AnotherPage, Intersects(GetColumns(objects.AnotherPageTextKernel.Rect), GetColumns(rect)));
    addIf(SP_InvertedZones, std::ranges::any_of(objects.ShadowInvertedZones, isInRect));
    addIf(SP_PunchHoles, std::ranges::any_of(objects.PunchHypotheses, isInRect));
    addIf(SP_Handwriting, std::ranges::any_of(objects.HandwrittenTexts, isInRect));
    addIf(SP_Separators, std::ranges::any_of(objects.BorderSeparators, isInRect));
    return parts;
}

// What a hypothesis has cut off, and what else there is to be cut off of the page that it keeps.
struct CTriedParts {
    CShadowParts Selected, InKeptPage;

    // Whether it would be no different: what it adds lies outside anyway.
    bool IsSame(CShadowParts parts) const
    {
        // Say the left border was cut off and only punch holes remain in the kept page. Left plus
        // top is then the same, as the top border is already outside. Left plus punch holes is
        // different, and so is top alone, because it gives up the left border. Giving up a part
        // that isn't single, such as handwriting, makes no difference here.
        return !(parts - Selected).HasAny(InKeptPage) && !(Selected - parts).HasAny(singleParts);
    }
};

}

// The members are initialised in the order of their declaration, and regionObjects has to be
// complete before contextCreator receives it.
CShadowHypothesesGenerator::CShadowHypothesesGenerator(
    const Image::IRegion& region, const CPagePtr& page, bool useRegionBounds, const CShadowContextObjects& objects)
    : page(page),
      objects(objects),
      regionObjects(collectObjects(region, *page->GetContent(), objects)),
      contextCreator(region, *page->GetContent(), useRegionBounds, objects, regionObjects),
      finder(region, *page)
{
}

CShadowHypotheses CShadowHypothesesGenerator::Generate() const
{
    CShadowHypotheses hypotheses;
    // Without text nothing tells where the page ends, so the list stays empty.
    if (objects.TextKernel.Rect.IsEmpty())
        return hypotheses;
    const CShadowObjectWeights weights = WeighShadowContextObjects(page, objects);
    const CQuality usualMinWeight(922);

    Vtl::CArray<CTriedParts> tried;
    const auto add = [&](Vtl::CPtrOwner<CShadowHypothesis> hypothesis, CShadowParts parts) {
        if (!hypothesis)
            return;
        const CShadowFinderResult& result = hypothesis->Result;
        // Both rectangles are joined, so a part that touches either still counts as something to
        // be cut off.
        tried.Add({parts, findPartsInRect(objects, result.KeptRect | GetRegionRect(*result.KeptRegion))});
        hypotheses.push_back(std::move(hypothesis));
    };

    // Ever lighter objects count as content, as long as that reaches beyond the pages that were found before.
    const int grades = Glossaro::IsSpecialLanguageGroup(page->GetLanguageInfo()->GetLanguageGroup()) ? 4 : 16;
    // With 16 grades the minimum weight falls from 16/16 to 0/16 in 17 rounds, with 4 in 5 rounds.
    for (int grade = grades; grade >= 0; --grade) {
        CShadowSearchContext searchContext =
            contextCreator.CreateHypothesisContext(weights, QualityOfRatio(grade, grades), {});
        const Image::IRegion& content = contextCreator.GetKeptRegion(searchContext.KeptRects);
        // As long as there is no hypothesis, this holds even for empty content, so the first round
        // is always searched. Later, empty content or content inside an earlier kept region is
        // skipped.
        if (std::ranges::none_of(hypotheses, [&](const auto& earlier) {
                return content.IsEmpty() || earlier->Result.KeptRegion->Contains(content);
            }))
            add(search(std::move(searchContext)), {});
    }

    const CShadowParts allParts = findPartsInRect(objects, page->GetContent()->GetPageRect());
    // Nine parts give the combinations 1 to 511. Counting upwards tries every subset before the
    // sets that contain it: left is 1, right is 2, both together 3. Combinations with a part that
    // the page doesn't have are passed over.
    for (unsigned bits = 1; bits < 1 << SP_Count; ++bits) {
        const CShadowParts parts = CShadowParts::FromBits(bits);
        if (!(parts - allParts).IsEmpty() ||
            std::ranges::any_of(tried, [parts](const CTriedParts& earlier) { return earlier.IsSame(parts); }))
            continue;
        add(search(contextCreator.CreateHypothesisContext(weights, usualMinWeight, select(objects, parts))), parts);
    }

    // These last contexts aren't checked against the earlier ones, and the second may not exist.
    add(search(contextCreator.CreateTextKernelContext(weights, usualMinWeight)), {});
    if (auto searchContext = contextCreator.CreateBorderSeparatorsContext())
        add(search(std::move(*searchContext)), {});
    return hypotheses;
}

// Uses the context of the region itself, apart from the list that Generate() builds.
Vtl::CPtrOwner<CShadowHypothesis> CShadowHypothesesGenerator::GenerateWholeRegionHypothesis() const
{
    return search(contextCreator.CreateRegionContext());
}

Vtl::CPtrOwner<CShadowHypothesis> CShadowHypothesesGenerator::search(CShadowSearchContext searchContext) const
{
    auto result = finder.Find(searchContext);
    if (!result)
        return nullptr;
    // The context moves only after the finder has read it. It has to stay with the result, whose
    // states are keyed by plain pointers to objects that the context keeps alive.
    return Vtl::CPtrOwner<CShadowHypothesis>(new CShadowHypothesis(std::move(searchContext), std::move(*result)));
}

}

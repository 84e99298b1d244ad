/*
 * Holds the steps shared by the generators that read a region as one column: it limits the text
 * area, tests whether the region suits a column, and turns a column with its incuts into a rated
 * instance. SetTextArea must come before generators are compared, since two of them without a text
 * area are not equal. For an instance, each incut gets a region and an analysis of its own, and
 * only then is the whole rated.
 */
#include "PageModels/SingleColumn/SingleColumnDocumentModelGeneratorBase.h"

#include "PageModels/IncutAnalysis.h"
#include "PageModels/SingleColumn/SingleColumnQuality.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Units.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

namespace Velmora {

// Which models compete with it makes no difference to what it finds.
bool CSingleColumnDocumentModelGeneratorBase::IsEqualTo(const CDocumentModelGenerator& other) const
{
    // Equal types are checked first, as the static cast below relies on them.
    if (typeid(*this) != typeid(other) || !context.IsEqualTo(other.GetContext()))
        return false;
    const auto& otherArea = static_cast<const CSingleColumnDocumentModelGeneratorBase&>(other).textArea;
    return textArea && otherArea && textArea->IsEqualTo(*otherArea);
}

bool CSingleColumnDocumentModelGeneratorBase::SetTextArea(const CSRect& textRect)
{
    textArea = GetIntersection(*context.GetRegion(), textRect);
    return !textArea->IsEmpty();
}

bool CSingleColumnDocumentModelGeneratorBase::IsFitForColumn(const Image::IRegion& area) const
{
    const int halfPoint = PointsToPixelsRational({1, 2}, context.PageObjects->GetContent()->GetResolution());
    // Objects are looked at only if the rows do have such gaps. Half a point is about 2 pixels at
    // 300 dpi.
    return !area.IsEmpty() && (!RegionHasWideGapRows(area, halfPoint, halfPoint) || cutsNoObject());
}

// A region that isn't a rectangle may leave out what belongs to other areas, but nothing of what it reads.
bool CSingleColumnDocumentModelGeneratorBase::cutsNoObject() const
{
    const Image::IRegion& region = *context.GetRegion();
    if (region.IsRectangle())
        return true;
    const CPageContent& content = *context.PageObjects->GetContent();
    // Components smaller than this in both directions are ignored as specks; the minimum is at
    // least 1 pixel even at low resolutions.
    const int minSize = std::max(PointsToPixels(1, content.GetResolution()) / 2, 1);
    CSRect bounds;
    for (const CRasterComponent* component : CollectObjectsInRect(*content.RasterComponents, context.GetRect())) {
        const CSRect& rect = component->GetRect();
        // The whole rectangle is added even if the region only touches it, so whatever sticks out
        // takes the bounds out of the region.
        if (std::max(rect.Width(), rect.Height()) >= minSize && region.IntersectsRect(rect))
            bounds |= rect;
    }
    for (const bool isVertical : {false, true}) {
        for (const CSeparatorVariant separator :
            CollectSeparatorVariantsInRect(content, context.GetRect(), isVertical, SK_Visible)) {
            if (RegionIntersects(region, separator.GetSeparator()))
                bounds |= separator.GetRect();
        }
    }
    // The region must hold the one rectangle around all it touches, which is stricter than holding
    // each object: with text at the ends of both arms of an L it fails. If it touches nothing,
    // nothing is cut.
    return bounds.IsEmpty() || region.ContainsRect(bounds);
}

Vtl::CPtr<CSingleColumnDocumentModelInstance> CSingleColumnDocumentModelGeneratorBase::CreateInstance(
    const Vtl::CPtr<CTextColumnDocumentModelObject>& column, const CTextColumnIncuts& incuts,
    bool applyAlignmentBonus) const
{
    CAnalyzedIncuts analyzed;
    for (const CTextColumnIncut& incut : incuts) {
        // An incut without an instance counts neither in the quality nor in the result, which
        // keeps CAnalyzedIncut::Instance from being null.
        if (const auto instance = analyzeIncut(incut))
            analyzed.Add({incut, instance});
    }
    // The rating reads the analysed incuts, so it must come before they are moved into the
    // instance.
    const CQuality quality = CalculateSingleColumnQuality(context, column, analyzed, applyAlignmentBonus);
    return new CSingleColumnDocumentModelInstance(*this, quality, column, std::move(analyzed));
}

Vtl::CPtr<CDocumentModelInstance> CSingleColumnDocumentModelGeneratorBase::analyzeIncut(
    const CTextColumnIncut& incut) const
{
    constexpr CQuality minQuality(256);
    const CDocumentModelKinds models = incut.IsSingleObject ? CDocumentModelKinds(DMK_OnePictureModel) : IncutModels;
    return AnalyzeIncut(context, createIncutRegion(incut), models, incut.IsInverted, minQuality);
}

// Beside an incut at an edge there is no text, so it reaches out to the edge.
CRegionPtr CSingleColumnDocumentModelGeneratorBase::createIncutRegion(const CTextColumnIncut& incut) const
{
    CSRect rect = incut.Rect;
    if (context.IsSourceText() && incut.Object) {
        Vtl::CheckInternal(incut.IsSingleObject);
        rect = incut.Object->GetRect();
    } else if (!incut.IsInverted) {
        // In a region that starts at 0, a left incut from 40 to 200 is analysed from 0 to 200.
        // Inverted ones keep their rectangle.
        if (incut.IsLeft())
            rect.left = context.GetRect().left;
        if (incut.IsRight())
            rect.right = context.GetRect().right;
    }
    const CRegionPtr region = GetIntersection(*context.GetRegion(), rect);
    // This comes after the widening, so an incut with a region of its own doesn't grow beyond
    // that.
    if (incut.Region)
        region->IntersectWith(*incut.Region);
    return region;
}

}

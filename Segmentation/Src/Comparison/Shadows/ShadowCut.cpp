/*
 * Gathers the measures needed to weigh a reading with its shadows cut off against another reading
 * of the same page. The constructor works out the kept part, a common text height and the bounds
 * of the contents once, and the methods then answer from these. They convert points, test whether
 * something touches the edge of the sheet, and carry regions over to the page on which text of one
 * direction is read.
 */
#include "Comparison/Shadows/ShadowCut.h"

#include "FoundLayout/FoundLayoutConverter.h"
#include "PageModels/Cjk/CjkDocumentModelInstance.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

// A height of -1 means that a reading has none to offer, so the other one's stands alone. Heights
// of 20 and 31 give 25.
static int calculateTextHeight(const CDocumentModelInstance& a, const CDocumentModelInstance& b, int resolution)
{
    constexpr int usualPoints = 10;
    const int first = a.GetMeanLineHeight(), second = b.GetMeanLineHeight();
    if (first == -1 && second == -1)
        return PointsToPixels(usualPoints, resolution);
    return first == -1 ? second : second == -1 ? first : (first + second) / 2;
}

// Members are set in the order of their declaration. calculateContentRect reads Content,
// HasVerticalText and KeptRect, so these have to stay declared before ContentRect; sheet is not
// set yet when it runs.
CShadowCut::CShadowCut(const CDocumentModelContext& context, const CShadowDocumentModelInstance& shadow,
    const CDocumentModelInstance& other)
    : Page(*context.PageObjects),
      Content(*Page.GetContent()),
      HasVerticalText(context.IsCjkText()),
      Kept(*shadow.GetWrappedInstance()->GetRegion()),
      KeptRect(GetRegionRect(Kept)),
      Covered(*shadow.GetCoveredRegion()),
      Other(other),
      TextHeight(calculateTextHeight(shadow, other, Content.GetResolution())),
      ContentRect(calculateContentRect(context.GetRect())),
      sheet(shadow.GetReferenceRegion())
{
}

int CShadowCut::FromPoints(int points) const
{
    return PointsToPixels(points, Content.GetResolution());
}

bool CShadowCut::ReachesEdge(const CSRect& rect) const
{
    // With contents 2560 pixels wide and a point of 4 pixels this is min(10, 4) + 1 = 5.
    const auto getMargin = [&](int length) { return std::min(length / 256, FromPoints(1)) + 1; };
    return !sheet->ContainsRect(Inflated(rect, getMargin(ContentRect.Width()), getMargin(ContentRect.Height())));
}

const Corvaine::IPageObjects* CShadowCut::GetReadingPage(bool isVertical) const
{
    if (!isVertical)
        return &Page;
    const auto* mixed = dynamic_cast<const CCjkDocumentModelInstance*>(&Other);
    return mixed != nullptr ? mixed->GetTurnedPage() : nullptr;
}

CRegionPtr CShadowCut::ToReadingPage(const Image::IRegion& region, bool isVertical) const
{
    // The result of GetReadingPage is used unchecked, so ask it for null before calling this with
    // vertical text.
    return CFoundLayoutConverter::ConvertRegionBetween(region, Page, *GetReadingPage(isVertical));
}

CSRect CShadowCut::calculateContentRect(const CSRect& analyzedRect) const
{
    // Starting from the kept part gives bounds even where no object is found.
    CSRect bounds = KeptRect;
    const auto add = [&](const auto& objects) {
        for (const auto* object : CollectObjectsInRect(objects, analyzedRect))
            bounds |= object->GetRect();
    };
    add(*Content.WordFragments);
    if (HasVerticalText)
        add(*Content.VertWordFragments);
    for (const bool isVertical : {false, true}) {
        add(*Content.BlackSeparators[isVertical]);
        add(*Content.DottedSeparators[isVertical]);
        add(*Content.WhiteSeparators[isVertical]);
    }
    return bounds & analyzedRect;
}

}

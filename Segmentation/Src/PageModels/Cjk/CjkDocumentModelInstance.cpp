#include "PageModels/Cjk/CjkDocumentModelInstance.h"

#include "FoundLayout/FoundLayoutConverter.h"
#include "FoundLayout/FoundLayoutCreator.h"
#include "Platform/Language/LanguageGroup.h"
#include "Toolset/Src/Numbers/Statistics.h"

namespace Velmora {

namespace {

CDocumentModelInstances concatenate(CDocumentModelInstances first, const CDocumentModelInstances& second)
{
    first.AppendArray(second);
    return first;
}

CQuality combineQualities(const CDocumentModelInstances& parts)
{
    Vtl::CheckInternal(!parts.empty());
    Vtl::CArray<CQualityPerPiece> pieces;
    for (const CDocumentModelInstance* part : parts) {
        const long long weight = part->GetKind() == DMK_EmptyPageModel ? 1 : part->GetCoveredRegion()->GetArea();
        if (weight > 0)
            pieces.Add({part->GetQuality(), static_cast<int>(weight)}); // a page has less than 2^30 pixels
    }
    return pieces.empty() ? CQuality::WorstQuality : CQuality::CombineQualities(pieces);
}

int getMedian(const CDocumentModelInstances& parts, int (CDocumentModelInstance::*getStatistic)() const)
{
    constexpr int none = -1;
    Vtl::CArray<int> values;
    for (const CDocumentModelInstance* part : parts) {
        if (const int value = (part->*getStatistic)(); value != none)
            values.Add(value);
    }
    return values.empty() ? none : GetMedian(std::move(values));
}

long long getCoveredArea(const CDocumentModelInstances& parts)
{
    long long area = 0;
    for (const CDocumentModelInstance* part : parts)
        area += part->GetCoveredRegion()->GetArea();
    return area;
}

CFoundLayoutCreator joinLayouts(const Corvaine::IPageObjects& page, const CDocumentModelInstances& parts)
{
    CFoundLayoutCreator creator(*page.GetContent());
    for (const CDocumentModelInstance* part : parts)
        creator.AddFoundLayout(*part->GetFoundLayout(), FLM_Flatten);
    return creator;
}

// The text still has the orientation, shared with others, that it had on the turned page.
void turnBack(CFoundTextProperties& text, bool isHieroglyphic)
{
    if (text.Orientation->Rotation == Corvaine::RT_Unknown) {
        // Vertical there: an ordinary line that the cut has left among the columns.
        text.Orientation = CreateTextOrientation(/*isVertical*/ false);
        text.IsVertical = false;
        return;
    }
    const Vtl::CPtr<Corvaine::ITextOrientation> orientation = text.Orientation->Clone();
    if (isHieroglyphic) {
        orientation->Direction = 1 - orientation->Direction; // the characters stand upright
    } else {
        orientation->Rotation = Corvaine::RT_Unknown; // it may be read upwards or downwards
        text.IsVertical = !text.IsVertical;
    }
    text.Orientation = orientation;
}

}

CCjkDocumentModelInstance::CCjkDocumentModelInstance(const CDocumentModelGenerator& generator,
    CDocumentModelInstances horizontalParts, CDocumentModelInstances verticalParts)
    : CDocumentModelInstance(generator, combineQualities(concatenate(horizontalParts, verticalParts))),
      horizontalParts(std::move(horizontalParts)),
      verticalParts(std::move(verticalParts))
{
}

void CCjkDocumentModelInstance::CollectObjects(CDocumentModelObjects& objects) const
{
    for (const CDocumentModelInstance* part : getParts())
        part->CollectObjects(objects);
}

void CCjkDocumentModelInstance::CollectSubInstances(Vtl::CArray<const CDocumentModelInstance*>& instances) const
{
    for (const CDocumentModelInstance* part : getParts())
        instances.Add(part);
}

const Corvaine::IPageObjects* CCjkDocumentModelInstance::GetTurnedPage() const
{
    return verticalParts.empty() ? nullptr : &*verticalParts[0]->GetEnvironment();
}

int CCjkDocumentModelInstance::GetMeanLineHeight() const
{
    return getMedian(getParts(), &CDocumentModelInstance::GetMeanLineHeight);
}

int CCjkDocumentModelInstance::GetMeanLineGap() const
{
    return getMedian(getParts(), &CDocumentModelInstance::GetMeanLineGap);
}

Vtl::CPtr<const Corvaine::ITextOrientation> CCjkDocumentModelInstance::GetTextOrientation() const
{
    const Vtl::CPtr<Corvaine::ITextOrientation> orientation = CreateTextOrientation(/*isVertical*/ false);
    orientation->Direction = getCoveredArea(verticalParts) > getCoveredArea(horizontalParts);
    return orientation;
}

Vtl::CPtr<CFoundLayout> CCjkDocumentModelInstance::BuildFoundLayout() const
{
    CFoundLayoutCreator creator = joinLayouts(*GetEnvironment(), horizontalParts);
    if (const Vtl::CPtr<CFoundLayout> vertical = buildVerticalLayout())
        creator.AddFoundLayout(*vertical, FLM_Flatten);
    return creator.GetFoundLayout();
}

Vtl::CPtr<const Image::IRegion> CCjkDocumentModelInstance::BuildCoveredRegion() const
{
    const CRegionPtr covered = CreateEmptyRegion();
    for (const CDocumentModelInstance* part : getParts()) {
        covered->UniteWith(*CFoundLayoutConverter::ConvertRegionBetween(
            *part->GetCoveredRegion(), *part->GetEnvironment(), *GetEnvironment()));
    }
    return covered;
}

CDocumentModelInstances CCjkDocumentModelInstance::getParts() const
{
    return concatenate(horizontalParts, verticalParts);
}

// On this page, of new blocks. Null: there is none, or it can't be carried over.
Vtl::CPtr<CFoundLayout> CCjkDocumentModelInstance::buildVerticalLayout() const
{
    if (verticalParts.empty())
        return nullptr;
    const Corvaine::IPageObjects &page = *GetEnvironment(), &turned = *GetTurnedPage();
    CKeepAllBlocksCallback callback;
    const Vtl::CPtr<CFoundLayout> layout =
        CFoundLayoutConverter(turned, page, {.Rotation = Corvaine::RT_Clockwise})
            .Convert(*turned.GetIntermediateRegion(), *joinLayouts(turned, verticalParts).GetFoundLayout(), callback);
    if (!layout)
        return nullptr;

    const bool isHieroglyphic = Glossaro::IsHieroglyphicLanguageGroup(page.GetLanguageInfo()->GetLanguageGroup());
    for (CFoundTextBlock* text : CollectFoundBlocks<CFoundTextBlock>(layout->GetBlocks()))
        turnBack(*text, isHieroglyphic);
    return layout;
}

}

/*
 * Prepare asks the page services for a double page split and keeps it only where it is sure enough
 * and the region reaches into both pages; else the generator is exhausted at once.
 * GenerateNextInstance reads each page for itself and joins the two readings in reading order. It
 * relies on the split that Prepare has stored, which also makes the generator exclusive.
 */
#include "PageModels/TwoPages/TwoPagesDocumentModelGenerator.h"

#include "PageModels/Turned/SkewedLayoutDocumentModelGenerator.h"
#include "PageModels/TwoPages/TwoPagesDocumentModelInstance.h"
#include "Platform/Vantle/Registry.h"

namespace Velmora {

// They stand on a sheet of their own.
static constexpr CDocumentModelKinds singleSheetModels{
    DMK_TwoPagesModel, DMK_BusinessLetterModel, DMK_RequisitesModel, DMK_LegalPreprintedModel};

static Vtl::CPtr<IPageServices> getServices()
{
    return Vtl::CreateObject<IPageServices>(u"Velmora.PageServices");
}

void CTwoPagesDocumentModelGenerator::Prepare()
{
    constexpr CQuality sureQuality(768);
    const auto services = getServices();
    const auto found = services->DetectDoublePageSplit(*context.PageObjects);
    if (found && found->Quality >= sureQuality) {
        Vtl::CRect left, right;
        services->GetPageRects(*found, context.PageObjects->GetContent()->GetPageRect(), left, right);
        if (context.GetRegion()->IntersectsRect(left) && context.GetRegion()->IntersectsRect(right))
            split = found;
    }
    if (!split)
        SetExhausted();
}

Vtl::CPtr<CDocumentModelInstance> CTwoPagesDocumentModelGenerator::GenerateNextInstance()
{
    // Comes before the reading, so that a page without a reading, which gives null below, isn't
    // tried again.
    SetExhausted();
    const auto services = getServices();
    Vtl::CRect leftRect, rightRect;
    services->GetPageRects(*split, context.GetRect(), leftRect, rightRect);
    const auto left = readPage(leftRect), right = readPage(rightRect);
    if (!left || !right)
        return nullptr;

    const bool isLeftFirst = services->IsLeftPageFirst(
        *left->GetTextOrientation(), *right->GetTextOrientation(), *context.PageObjects->GetLanguageInfo());
    return new CTwoPagesDocumentModelInstance(*this, isLeftFirst ? left : right, isLeftFirst ? right : left, split);
}

Vtl::CPtr<CDocumentModelInstance> CTwoPagesDocumentModelGenerator::readPage(const Vtl::CRect& rect) const
{
    CDocumentModelContext page = context;
    // The region is narrowed in place, so each page needs a clone; the other page still starts
    // from the whole region.
    const CRegionPtr region = context.GetRegion()->Clone();
    region->IntersectWithRect(rect);
    page.SetRegion(region);
    // This also takes out the two-page model itself, so a half is never split again.
    page.EnabledModels -= singleSheetModels;
    page.AnalysisFlags |= AF_DoublePagePart;
    const Vtl::CPtr<CDocumentModelGenerator> generator = new CSkewedLayoutDocumentModelGenerator;
    generator->Initialize(page);
    return generator->GetNextInstanceAtLeast(CQuality::WorstQuality);
}

}

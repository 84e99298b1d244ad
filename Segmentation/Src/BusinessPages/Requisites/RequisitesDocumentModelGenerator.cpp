/*
 * Builds the single reading of a page that ends with requisites. The seals are found first, as
 * they give the end of the requisites and decide which lines are dropped; then a frame is tried,
 * and columns only without one. Either way the block goes to createInstance, which rates it and
 * has the rows above and below read by nested contests. A block that rates too low, or text above
 * that can't be read, leaves no instance.
 */
#include "BusinessPages/Requisites/RequisitesDocumentModelGenerator.h"

#include "BusinessPages/Requisites/ColumnRequisites.h"
#include "BusinessPages/Requisites/FramedRequisites.h"
#include "BusinessPages/Requisites/RequisitesDocumentModelInstance.h"
#include "BusinessPages/Requisites/SealsAndSignaturesFinder.h"
#include "Models/NestedLayouts.h"
#include "TextColumns/Quality/TextColumnQualityCalculator.h"

namespace Velmora {

// What a seal makes hard to read is no print.
static void removeLinesInSeals(CLines& lines, const CSealsAndSignatures& seals)
{
    // Lines of this quality or better stay even inside a seal.
    constexpr CQuality sureText(896);
    std::erase_if(lines, [&](const CLineFragment* line) {
        return line->GetTextQuality() < sureText && IsInsideSeal(line->GetRect(), seals);
    });
}

Vtl::CPtr<CDocumentModelInstance> CRequisitesDocumentModelGenerator::GenerateNextInstance()
{
    // Comes before every return, so the generator is marked as exhausted whether or not anything
    // is found.
    SetExhausted();
    const CRequisitesPage page = ReadRequisitesPage(context);
    if (page.TextHeight == -1 || page.Print.Lines.empty())
        return nullptr;
    CSealsAndSignatures seals = FindSealsAndSignatures(page);
    const std::optional<int> sealedEnd = FindRequisitesEnd(page, seals);
    const int end = sealedEnd.value_or(context.GetRect().bottom);
    // A frame settles the matter: if its block is refused, the columns aren't tried. It is read
    // from the page as it is, before any line is removed.
    if (const auto frame = FindRequisitesFrame(page, seals))
        return createInstance(ReadFramedRequisites(page, *frame, seals), seals, page.TextHeight, end);

    CRequisitesPrint print = page.Print;
    removeLinesInSeals(print.Lines, seals);
    if (sealedEnd) {
        // What begins above the end stays even if it reaches over it: with an end of 2000, a line
        // at 1990-2015 is kept. Seals further down are dropped too, and so don't get into the
        // instance.
        const auto isBelow = [=](const auto& object) { return object->GetRect().top >= end; };
        std::erase_if(print.Lines, isBelow);
        std::erase_if(print.Rules, isBelow);
        std::erase_if(seals, isBelow);
        if (print.Lines.empty() || std::ranges::any_of(print.Lines, &CLineFragment::IsInverted))
            return nullptr;
    }
    return createInstance(ReadColumnRequisites(page, std::move(print), seals, end), seals, page.TextHeight, end);
}

// The block must have an object. The factors are multiplied, so one bad column or many lost words
// can't be made up for by the rest.
CQuality CRequisitesDocumentModelGenerator::rate(const CRequisitesBlock& block, int textHeight) const
{
    const CTextColumnQualityCalculator calculator(context.PageObjects, context.Has(AF_RotatedImage));
    const auto rateColumn = [&](const CLineObjects& lines, const CSRect& rect) {
        return calculator.RateCuts({.Lines = lines, .Rect = rect, .LineHeight = textHeight});
    };
    const CRequisitesDocumentModelObject& requisites = *block.Object;
    return rateColumn(requisites.GetRightLines(), requisites.GetRightColumnRect()) *
           rateColumn(requisites.GetLeftLines(), requisites.GetLeftColumnRect()) *
           calculator.RateLostWords(*Image::CreateRegion(requisites.GetRect()), block.Leftovers, textHeight);
}

// Null also if what is above makes no sense.
Vtl::CPtr<CDocumentModelInstance> CRequisitesDocumentModelGenerator::createInstance(
    const CRequisitesBlock& block, const CSealsAndSignatures& seals, int textHeight, int end) const
{
    constexpr CQuality minQuality(128), minQualityAbove(256);
    if (!block.Object || !context.GetRegion()->ContainsRect(block.Object->GetRect()))
        return nullptr;
    // Rated before the rows above are read, so poor columns start no nested contest.
    const CQuality quality = block.ColumnsQuality * rate(block, textHeight);
    if (quality < minQuality)
        return nullptr;

    const CSRect& rect = context.GetRect();
    const int bottomAbove = block.Object->GetRect().top - 1;
    Vtl::CPtr<CDocumentModelInstance> above;
    if (bottomAbove > rect.top && block.HasTextAbove) {
        // Where requisites may follow one another, the part above can be read as requisites again.
        // It ends one row over this block, so each such step has fewer rows left.
        CDocumentModelKinds models{DMK_SingleColumnModel, DMK_EmptyPageModel};
        if (block.CanFollowRequisites)
            models |= DMK_RequisitesModel;
        above = readRows(rect.top, bottomAbove, models, minQualityAbove);
        if (!above)
            return nullptr;
    }
    // Unlike above, null is accepted here: what stands below the end can't refuse the requisites.
    const auto below = readRows(end, rect.bottom, DMK_EmergencyModel, CQuality::WorstQuality);
    return new CRequisitesDocumentModelInstance(*this, quality, block.Object, seals, above, below);
}

// Null: the region has nothing there, or no model reads it well enough.
Vtl::CPtr<CDocumentModelInstance> CRequisitesDocumentModelGenerator::readRows(
    int top, int bottom, CDocumentModelKinds models, CQuality minQuality) const
{
    const CSRect& rect = context.GetRect();
    const CRegionPtr region = GetIntersection(*context.GetRegion(), {rect.left, top, rect.right, bottom});
    if (region->IsEmpty())
        return nullptr;
    // A copy, so that the narrower region, models and flags hold for the nested contest and not
    // for this generator.
    CDocumentModelContext part = context;
    part.SetRegion(region);
    part.EnabledModels = models;
    part.AnalysisFlags |= AF_ProhibitIncuts;
    return StartNestedContest(part)->GetFirstInstanceAtLeast(minQuality);
}

}

/*
 * Makes up to three readings of a region as one column, each building on the plain one. Prepare
 * finds the text and the area around it, or exhausts the generator if they don't suit a column.
 * The member next then leads from one reading to the following: the plain one stores its lines and
 * its column, in the lines the incuts are looked for, and the column serves to discard false
 * incuts and to hand its tables on. A reading without result yields null, but doesn't keep later
 * ones from being tried.
 */
#include "PageModels/SingleColumn/SingleColumnDocumentModelGenerator.h"

#include "PageModels/SingleColumn/FalseIncuts.h"
#include "Rxyc/GarbageRxycBlocksRemover.h"
#include "Rxyc/RxycPage.h"
#include "TextColumns/Incuts/TextColumnIncutsFinder.h"
#include "TextColumns/TextColumnExtractor.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

// The widths are parts of that of the outer area.
struct CSingleColumnDocumentModelGenerator::CIncutLimits {
    Vtl::rational MinWidth, MaxWidth;
    Vtl::rational HeightRatio, MinWidthToGapRatio; // as in CTextColumnIncutsFinderOptions

    // In an area 1200 pixels wide, the limits for all incuts come to 100 and 1125 pixels, and
    // those for large ones to 150 and 900.
    int GetMinWidth(int areaWidth) const { return RoundRational(areaWidth * MinWidth); }
    int GetMaxWidth(int areaWidth) const { return RoundRational(areaWidth * MaxWidth); }
};

namespace {

// White space around the text belongs to it, but not beyond a block of garbage.
CSRect getOuterRect(const CSRect& region, const CSRect& text, const CRxycBlocks& garbage)
{
    // A block moves an edge only if it lies wholly beyond the text on that side. With text from
    // 200 on and garbage from 50 to 120, the left edge moves to 120. One that lies off a corner
    // moves two edges.
    CSRect outer = region;
    for (const CRxycBlock* block : garbage) {
        const CSRect& rect = block->GetRect();
        if (rect.right <= text.left)
            outer.left = std::max(outer.left, rect.right);
        if (rect.bottom <= text.top)
            outer.top = std::max(outer.top, rect.bottom);
        if (rect.left >= text.right)
            outer.right = std::min(outer.right, rect.left);
        if (rect.top >= text.bottom)
            outer.bottom = std::min(outer.bottom, rect.top);
    }
    // No edge can be moved past the text, so the rectangle still holds it.
    Vtl::CheckInternal(!outer.IsEmpty());
    return outer;
}

}

void CSingleColumnDocumentModelGenerator::Prepare()
{
    if (!findAreas())
        SetExhausted();
}

bool CSingleColumnDocumentModelGenerator::findAreas()
{
    constexpr CQuality minSplitQuality(960), minTextQuality(896);
    const Image::IRegion& region = *context.GetRegion();
    CRxycCoverage coverage = context.GetRxycPage()->CreateCoverage(region, minSplitQuality);
    const CGarbageRxycBlocksRemover remover(
        region, *context.PageObjects->GetContent(), /*isRotatedImage*/ context.Has(AF_RotatedImage));
    // This must come before the bounding rectangle is taken from the coverage, or garbage in the
    // margins would count as text.
    const CRxycBlocks garbage = remover.RemoveGarbage(minTextQuality, coverage).Removed;

    const CSRect textRect = GetBoundingRect(coverage.GetBlocks());
    // Without text, outerArea stays null. The readings dereference it, so they must not run after
    // a failed search.
    if (!SetTextArea(textRect))
        return false;
    outerArea = GetIntersection(region, getOuterRect(context.GetRect(), textRect, garbage));
    return IsFitForColumn(*outerArea);
}

Vtl::CPtr<CDocumentModelInstance> CSingleColumnDocumentModelGenerator::GenerateNextInstance()
{
    constexpr CQuality minQuality(256);
    CTextColumnIncuts incuts;
    // Null ends only this call: the member next has already been moved on to the following
    // reading, if there is one.
    const auto column = extractNextColumn(incuts);
    if (!column)
        return nullptr;
    const auto instance = CreateInstance(column, incuts, /*applyAlignmentBonus*/ true);
    return instance->GetQuality() >= minQuality ? instance : nullptr;
}

CQuality CSingleColumnDocumentModelGenerator::CalculateQualityUpperBound() const
{
    // What a reading will be worth is unknown beforehand, so the bound stays at its best while one
    // is left, and drops to the worst after the last.
    return next == TReading::Done ? CQuality::WorstQuality : CQuality::BestQuality;
}

Vtl::CPtr<CTextColumnDocumentModelObject> CSingleColumnDocumentModelGenerator::extractNextColumn(
    CTextColumnIncuts& incuts)
{
    static const CIncutLimits allIncuts{{1, 12}, {15, 16}, 2, 0}, largeIncuts{{1, 8}, {3, 4}, 4, 2};
    // Done is set first, and a case overrides it only if another reading is to follow. So each
    // reading is made once, whichever way its case is left.
    switch (std::exchange(next, TReading::Done)) {
    case TReading::Plain:
        if (!context.Has(AF_ProhibitIncuts))
            next = TReading::WithIncuts;
        // The lines are kept, as both searches for incuts use them. The extractor is created while
        // plainColumn is still null and thus gets no tables.
        lines = CTextColumnExtractor::ExtractLines(context, *context.GetRegion());
        return plainColumn = createExtractor().ExtractFromLines(lines, incuts);

    case TReading::WithIncuts: {
        incuts = findIncuts(allIncuts);
        const int width = GetRegionRect(*outerArea).Width();
        // In an area 1200 pixels wide, incuts of 120 and 300 pixels lead to a further reading with
        // the larger one alone; two of 300 pixels don't.
        const auto isLarge = [&](const CTextColumnIncut& incut) {
            return incut.Width >= largeIncuts.GetMinWidth(width) &&
                   incut.Rect.Width() <= largeIncuts.GetMaxWidth(width);
        };
        // Only then will the large ones make another reading.
        if (std::ranges::any_of(incuts, isLarge) && !std::ranges::all_of(incuts, isLarge))
            next = TReading::WithLargeIncuts;
        return extractColumnWithIncuts(incuts);
    }
    case TReading::WithLargeIncuts:
        incuts = findIncuts(largeIncuts);
        return extractColumnWithIncuts(incuts);

    default:
        // Only Done comes here: no reading may be asked for after the last.
        Vtl::CheckInternal(false);
        return nullptr;
    }
}

CTextColumnIncuts CSingleColumnDocumentModelGenerator::findIncuts(const CIncutLimits& limits) const
{
    const int width = GetRegionRect(*outerArea).Width();
    CTextColumnIncuts incuts = CTextColumnIncutsFinder(*outerArea, context,
        {.MinIncutWidth = limits.GetMinWidth(width),
            .MaxIncutWidth = limits.GetMaxWidth(width),
            .HeightRatio = limits.HeightRatio,
            .MinWidthToGapRatio = limits.MinWidthToGapRatio,
            .Kinds = ISK_All - ISK_SideByWhiteGaps})
                                   .FindIncuts(lines);
    // Without a plain column there are no tables or charts to compare with, and all incuts stay.
    if (plainColumn)
        RemoveFalseIncuts(plainColumn->GetObjects(), incuts);
    return incuts;
}

// Null: it would be the plain reading again, or there is too little text beside the incuts.
Vtl::CPtr<CTextColumnDocumentModelObject> CSingleColumnDocumentModelGenerator::extractColumnWithIncuts(
    CTextColumnIncuts& incuts) const
{
    // In an area 1000 pixels high, incuts that take 750 pixels of one side are accepted, and 751
    // are too many.
    if (incuts.empty() || 4 * GetSideIncutsHeight(incuts) > 3 * GetRegionRect(*outerArea).Height())
        return nullptr;
    const auto column = createExtractor().Extract(incuts);
    // The list is tested again because the extraction takes it by reference and may leave nothing
    // in it.
    return incuts.empty() ? nullptr : column;
}

CTextColumnExtractor CSingleColumnDocumentModelGenerator::createExtractor() const
{
    CTextColumnExtractor extractor(context, context.GetRegion(), CTextColumnExtractorOptions::FromContext(context));
    CTableRecords tables;
    // Tables found by the plain reading are given to the later ones. For the plain reading itself
    // the list is empty.
    if (plainColumn) {
        for (const CDocumentModelObject* object : plainColumn->GetObjects()) {
            if (const auto* table = dynamic_cast<const CTableDocumentModelObject*>(object))
                tables.Add(table->GetTable());
        }
    }
    extractor.SetGivenTables(std::move(tables));
    return extractor;
}

}

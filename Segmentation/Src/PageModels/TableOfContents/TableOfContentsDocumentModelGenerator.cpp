/*
 * Tries to read a whole region as a single table of contents and gives at most one instance. The
 * preparation ends the search at once where such tables are prohibited or where the region has no
 * text worth reading or gaps like those between columns. Otherwise the generation extracts lines,
 * takes the best table found in them and rates how well that table, together with its captions,
 * covers the region.
 */
#include "PageModels/TableOfContents/TableOfContentsDocumentModelGenerator.h"

#include "Lines/LinesExtractor.h"
#include "PageModels/TableOfContents/TableOfContentsDocumentModelInstance.h"
#include "Rxyc/GarbageRxycBlocksRemover.h"
#include "Rxyc/RxycPage.h"
#include "TextColumns/Quality/TextColumnQualityCalculator.h"
#include "TextColumns/TablesOfContents/TablesOfContentsExtractor.h"

namespace Velmora {

namespace {

// False for an area without text, and for one of several columns.
bool isWorthReading(const CDocumentModelContext& context)
{
    constexpr CQuality minQuality(768);
    const Image::IRegion& region = *context.GetRegion();
    const CPageContent& content = *context.PageObjects->GetContent();
    CRxycCoverage coverage = context.GetRxycPage()->CreateCoverage(region, minQuality);
    CGarbageRxycBlocksRemover(region, content, context.Has(AF_RotatedImage)).RemoveGarbage(minQuality, coverage);

    // Half a point, which is about 2 pixels at 300 dpi.
    const int maxGap = PointsToPixelsRational({1, 2}, content.GetResolution());
    return coverage.Size() > 0 && !RegionHasWideGapRows(region, maxGap, maxGap);
}

// The table with its captions.
CRegionPtr createCoveredRegion(const CTableOfContentsDocumentModelObject& table)
{
    Vtl::CArray<CSRect> rects{table.GetContents().Rect};
    for (const CCaption* caption : table.GetCaptions()) {
        // Captions add a rectangle per line, so a short line of a caption doesn't claim the full
        // width.
        for (const auto& line : caption->GetLines())
            rects.Add(line->GetRect());
    }
    return CreateRegionFromSRects(rects);
}

}

void CTableOfContentsDocumentModelGenerator::Prepare()
{
    if (context.Has(AF_ProhibitTablesOfContents) || !isWorthReading(context))
        SetExhausted();
}

Vtl::CPtr<CDocumentModelInstance> CTableOfContentsDocumentModelGenerator::GenerateNextInstance()
{
    constexpr CQuality ownShare(256); // of the column's quality, that even a poor table gets
    // Set before the early return below, so the search also ends where no table is found.
    SetExhausted();
    const Image::IRegion& region = *context.GetRegion();
    const CPagePtr& page = context.PageObjects;
    const bool isRotatedImage = context.Has(AF_RotatedImage);

    const CExtractedLines lines = CLinesExtractor(region, *page,
        {.IsRotatedImage = isRotatedImage, .MaxFragmentDistance = 0, .SkipDropCaps = true, .SkipUnderlines = true})
                                      .Extract();
    const auto table =
        CTablesOfContentsExtractor(region, page, context.GetRxycPage(), lines, isRotatedImage).ExtractBest();
    if (!table)
        return nullptr;
    // This quality is a factor of the result, so a good table can't make up for poor coverage of
    // the region.
    const CQuality columnQuality =
        CTextColumnQualityCalculator(page, isRotatedImage)
            .RateCoverage(region, *createCoveredRegion(*table), -1, /*acceptPictures*/ false);
    return new CTableOfContentsDocumentModelInstance(*this, columnQuality * (table->GetQuality() | ownShare), table);
}

}

#include "TextColumns/TextColumnExtractor.h"

#include "Text/MixedInversionLinesExtractor.h"
#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

CTextColumnExtractorOptions CTextColumnExtractorOptions::FromContext(const CDocumentModelContext& context)
{
    return {.ExtractTablesOfContents = !context.Has(AF_ProhibitTablesOfContents),
        .ExtractTables = !context.Has(AF_ProhibitTables),
        .ExtractWhiteTables = context.IsFullTableDetectionAllowed(),
        .ExtractPictures = !context.Has(AF_ProhibitPictures),
        .ExtractCharts = !context.Has(AF_ProhibitCharts),
        .FetchChartText = !context.Has(AF_ProhibitChartText),
        .FetchHiddenText = !context.Has(AF_ProhibitHiddenText),
        .ExtractHandwrittenMarks = context.Has(AF_ShouldFilterHandwrittenMarks),
        .IsAggressive = context.Has(AF_AggressiveTableExtraction)};
}

CTextColumnExtractor::CTextColumnExtractor(const CDocumentModelContext& context,
    const Vtl::CPtr<const Image::IRegion>& region, const CTextColumnExtractorOptions& options)
    : context(context), region(region), options(options)
{
}

CExtractedLines CTextColumnExtractor::ExtractLines(const CDocumentModelContext& context, const Image::IRegion& region)
{
    return CMixedInversionLinesExtractor(
        region, *context.PageObjects, context.GetOptionalObject(), {.IsRotatedImage = context.Has(AF_RotatedImage)})
        .Extract();
}

Vtl::CPtr<CTextColumnDocumentModelObject> CTextColumnExtractor::Extract(CTextColumnIncuts& incuts) const
{
    CExtractedLines lines = ExtractLines(context, *region);
    return ExtractFromLines(lines, incuts);
}

Vtl::CPtr<CTextColumnDocumentModelObject> CTextColumnExtractor::Extract() const
{
    CTextColumnIncuts incuts;
    return Extract(incuts);
}

Vtl::CPtr<CTextColumnDocumentModelObject> CTextColumnExtractor::ExtractFromLines(
    CExtractedLines&, CTextColumnIncuts&) const
{
    NotBuiltYet("TextColumnExtractor");
    return nullptr;
}

}

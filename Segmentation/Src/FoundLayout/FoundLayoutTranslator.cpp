#include "FoundLayout/FoundLayoutTranslator.h"

#include "FoundLayout/ExportServices.h"
#include "FoundLayout/TableAnalysis.h"
#include "Platform/Vantle/Registry.h"
#include "Toolset/Src/Geometry/RectConversion.h"

namespace Velmora {

namespace {

Vtl::CPtr<Corvaine::IBlock> createRasterPicture(
    const CRegionPtr& region, Corvaine::TPictureKind kind, Corvaine::TBlockMode mode, const CDocumentImages& images)
{
    const auto result = Vtl::CreateObject<Corvaine::IRasterPictureBlock>(u"Corvaine.RasterPictureBlock");
    result->Region = region;
    result->PictureKind = kind;
    result->BlockMode = mode;
    for (const AuxInfo::IDocumentImage* image : images)
        result->AddImageKey(image->GetKey());
    return result;
}

// The columns or the rows of a table, as they lie in the source image.
struct CGridAxis {
    Vtl::CArray<int> Separators; // rising
    bool IsReversed = false;     // the page counts them from the other end

    CSInterval TranslateSpan(CSInterval span) const
    {
        const int count = Separators.Size() + 1;
        return IsReversed ? CSInterval(count - span.end, count - span.start) : span;
    }
};

// Where a step along the page's x or y leads in the source image. It is long, so that rounding doesn't matter.
Vtl::CPoint getStepInSource(const Corvaine::IPageObjects& page, bool isAlongX)
{
    constexpr int length = 1000;
    Vtl::CPoint from = {0, 0}, to = isAlongX ? Vtl::CPoint{length, 0} : Vtl::CPoint{0, length};
    page.ConvertToSource(from);
    page.ConvertToSource(to);
    return {to.x - from.x, to.y - from.y};
}

// Where the page slants against the source image, a separator gets the place that it has in the middle of the table.
CGridAxis translateAxis(
    const Corvaine::IPageObjects& page, const CFoundTableBlock& table, bool isXOnPage, int Vtl::CPoint::*coordinate)
{
    CGridAxis axis;
    for (const auto& splitPoint : table.GetGrid().GetSplitPoints(/*isVertical*/ isXOnPage)) {
        Vtl::CPoint point = {GetCenterX(table.GetRect()), GetCenterY(table.GetRect())};
        (isXOnPage ? point.x : point.y) = splitPoint->GetPosition();
        page.ConvertToSource(point);
        axis.Separators.Add(point.*coordinate);
    }
    axis.IsReversed = getStepInSource(page, isXOnPage).*coordinate < 0;
    if (axis.IsReversed)
        std::ranges::reverse(axis.Separators);
    return axis;
}

// The rows of a page that was turned by a quarter are columns in the source image.
void translateGrid(const Corvaine::IPageObjects& page, const CFoundTableBlock& table, Corvaine::ITableBlock& result)
{
    const Vtl::CPoint step = getStepInSource(page, /*isAlongX*/ true);
    const bool isTransposed = std::abs(step.y) > std::abs(step.x);
    const CGridAxis xAxis = translateAxis(page, table, !isTransposed, &Vtl::CPoint::x);
    const CGridAxis yAxis = translateAxis(page, table, isTransposed, &Vtl::CPoint::y);
    result.VerticalSeparators = xAxis.Separators;
    result.HorizontalSeparators = yAxis.Separators;

    for (const CFoundTableCell& cell : table.GetCells()) {
        const CSInterval columns = xAxis.TranslateSpan(isTransposed ? cell.GetRows() : cell.GetColumns());
        const CSInterval rows = yAxis.TranslateSpan(isTransposed ? cell.GetColumns() : cell.GetRows());
        result.AddCellSpan(columns.start, columns.Length(), rows.start, rows.Length());
    }
}

}

Vtl::CPtr<Corvaine::ILayout> CFoundLayoutTranslator::Translate(
    const CFoundLayout& layout, const Image::IRegion* region) const
{
    const CRegionPtr output =
        region != nullptr ? GetIntersection(*region, CSRect(page.GetSourceRect())) : getRegionInSource(layout.PageRect);
    const auto result = Vtl::CreateObject<Corvaine::ILayout>(u"Corvaine.Layout");
    Corvaine::IContainerBlock& root = *result->GetRoot();
    root.Region = output;
    root.BlockMode = Corvaine::BM_Ordinary;
    translateChildren(*layout.Root, *output, root);
    return result;
}

Vtl::CPtr<Corvaine::ITableBlock> CFoundLayoutTranslator::TranslateTable(const CFoundTableBlock& table) const
{
    return translateTable(table, *getRegionInSource({}));
}

// An empty rectangle stands for the whole page.
CRegionPtr CFoundLayoutTranslator::getRegionInSource(const CSRect& pageRect) const
{
    const CRegionPtr region = pageRect.IsEmpty() ? page.GetIntermediateRegion() : Image::CreateRegion(pageRect);
    return GetRegionInSource(*region, page);
}

CRegionPtr CFoundLayoutTranslator::translateRegion(const CFoundBlock& block, const Image::IRegion& output) const
{
    const CRegionPtr region = block.GetRegion().Clone();
    page.ConvertToSource(*region);
    region->IntersectWith(output);
    return region;
}

CFoundLayoutTranslator::CBlockPtr CFoundLayoutTranslator::translateBlock(
    const CFoundBlock& block, const Image::IRegion& output) const
{
    switch (block.GetType()) {
    case FBT_Container:
        return translateContainer(*Vtl::CheckedCast<CFoundContainerBlock>(&block), output);
    case FBT_Text:
        return translateText(*Vtl::CheckedCast<CFoundTextBlock>(&block), output);
    case FBT_Table:
        return translateTable(*Vtl::CheckedCast<CFoundTableBlock>(&block), output);
    case FBT_Picture:
        return translatePicture(*Vtl::CheckedCast<CFoundPictureBlock>(&block), output);
    case FBT_Chart:
        return translateChart(*Vtl::CheckedCast<CFoundChartBlock>(&block), output);
    case FBT_HandwrittenMark:
        break;
    }
    return nullptr;
}

CFoundLayoutTranslator::CBlockPtr CFoundLayoutTranslator::translateContainer(
    const CFoundContainerBlock& container, const Image::IRegion& output) const
{
    const CRegionPtr region = translateRegion(container, output);
    if (region->IsEmpty())
        return nullptr;
    const auto result = Vtl::CreateObject<Corvaine::IContainerBlock>(u"Corvaine.ContainerBlock");
    result->Region = region;
    result->BlockMode = Corvaine::BM_Ordinary;
    translateChildren(container, output, *result);
    return result;
}

void CFoundLayoutTranslator::translateChildren(
    const CFoundContainerBlock& container, const Image::IRegion& output, Corvaine::IContainerBlock& result) const
{
    for (const auto& child : container.GetChildren()) {
        if (const CBlockPtr block = translateBlock(*child, output))
            result.GetBlocks()->Add(block);
    }
}

CFoundLayoutTranslator::CBlockPtr CFoundLayoutTranslator::translateText(
    const CFoundTextBlock& text, const Image::IRegion& output) const
{
    const auto result = Vtl::CreateObject<Corvaine::ITextBlock>(u"Corvaine.TextBlock");
    result->Region = translateRegion(text, output);
    result->BlockMode = text.IsAdditional ? Corvaine::BM_Additional : Corvaine::BM_Ordinary;
    result->TextKind = text.Kind == FTK_Region ? Corvaine::TK_Region : Corvaine::TK_Ordinary;

    Vtl::CopyObject(*page.GetLanguageInfo(), *result->LanguageInfo);
    Vtl::CopyObject(*text.Orientation, *result->TextOrientation);
    result->Inverted = text.IsInverted;
    // So the host has none of the three to find out.
    result->AnalysisParams->LanguageMode = 0;
    result->AnalysisParams->OrientationMode = 0;
    result->AnalysisParams->InversionMode = 0;
    return result;
}

Vtl::CPtr<Corvaine::ITableBlock> CFoundLayoutTranslator::translateTable(
    const CFoundTableBlock& found, const Image::IRegion& output) const
{
    const auto analysed = found.NeedsTableAnalysis() ? AnalyzeTableRegion(found.GetRegion(), session) : nullptr;
    const CFoundTableBlock& table = analysed != nullptr ? *analysed : found;

    // Turned back, the table is a larger rectangle: it may reach out of a region that held it.
    Vtl::CRect rect = table.GetRect();
    page.ConvertToSource(rect);

    const auto result = Vtl::CreateObject<Corvaine::ITableBlock>(u"Corvaine.TableBlock");
    result->Region = GetIntersection(output, CSRect(rect));
    result->BlockMode = Corvaine::BM_Ordinary;
    CExportServices(session).SetCellAnalysisParams(*result);
    translateGrid(page, table, *result);
    return result;
}

CFoundLayoutTranslator::CBlockPtr CFoundLayoutTranslator::translatePicture(
    const CFoundPictureBlock& picture, const Image::IRegion& output) const
{
    const CRegionPtr region = translateRegion(picture, output);
    region->IntersectWith(*page.GetAreaRegion());
    if (region->IsEmpty())
        return nullptr;
    return createRasterPicture(region, picture.IsScreenshot ? Corvaine::PK_Screenshot : Corvaine::PK_Picture,
        picture.IsBackground ? Corvaine::BM_Background : Corvaine::BM_Ordinary, picture.DocumentImages);
}

CFoundLayoutTranslator::CBlockPtr CFoundLayoutTranslator::translateChart(
    const CFoundChartBlock& chart, const Image::IRegion& output) const
{
    return createRasterPicture(
        translateRegion(chart, output), Corvaine::PK_Chart, Corvaine::BM_Ordinary, chart.DocumentImages);
}

}

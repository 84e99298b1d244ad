#include "FoundLayout/FoundLayoutTranslator.h"

#include "FoundLayout/FoundTableBlock.h"
#include "Platform/Vantle/Registry.h"
#include "Toolset/Src/Rects.h"

namespace Velmora {

namespace {

// The host's codes.
enum TBlockMode { BM_Background = 0, BM_Ordinary = 1, BM_Additional = 2 };
enum TPictureKind { PK_Picture = 0, PK_Screenshot = 1, PK_Chart = 2 };
enum TTextKind { TK_Ordinary = 0, TK_Region = 5 };

Vtl::CPtr<Corvaine::IBlock> createRasterPicture(
    const CRegionPtr& region, TPictureKind kind, TBlockMode mode, const CDocumentImages& images)
{
    const auto result = Vtl::CreateObject<Corvaine::IRasterPictureBlock>(u"Corvaine.RasterPictureBlock");
    result->Region = region;
    result->PictureKind = kind;
    result->BlockMode = mode;
    for (const AuxInfo::IDocumentImage* image : images)
        result->AddImageKey(image->GetKey());
    return result;
}

}

Vtl::CPtr<Corvaine::ILayout> CFoundLayoutTranslator::Translate(
    const CFoundLayout& layout, const Image::IRegion* region) const
{
    const CRegionPtr output = region != nullptr ? cutToImage(*region) : getRegionInSource(layout.PageRect);
    const auto result = Vtl::CreateObject<Corvaine::ILayout>(u"Corvaine.Layout");
    Corvaine::IContainerBlock& root = *result->GetRoot();
    root.Region = output;
    root.BlockMode = BM_Ordinary;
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
    page.ConvertToSource(*region);
    return cutToImage(*region);
}

CRegionPtr CFoundLayoutTranslator::cutToImage(const Image::IRegion& region) const
{
    const Vtl::CPtr<Image::IImage> image = page.GetBestAvailableImage();
    return GetIntersection(region, CSRect(0, 0, image->GetWidth(), image->GetHeight()));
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
    result->BlockMode = BM_Ordinary;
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
    result->BlockMode = text.IsAdditional ? BM_Additional : BM_Ordinary;
    result->TextKind = text.Kind == FTK_Region ? TK_Region : TK_Ordinary;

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
    const auto analysed = found.NeedsTableAnalysis() ? services.AnalyzeTableRegion(found.GetRegion()) : nullptr;
    const CFoundTableBlock& table = analysed != nullptr ? *analysed : found;

    Vtl::CRect rect = table.GetRect();
    page.ConvertToSource(rect);
    rect = rect & output.GetBoundingRect();
    Vtl::CheckInternal(output.ContainsRect(rect));

    const auto result = Vtl::CreateObject<Corvaine::ITableBlock>(u"Corvaine.TableBlock");
    result->Region = Image::CreateRegion(rect);
    result->BlockMode = BM_Ordinary;
    services.SetCellAnalysisParams(*result);
    translateGrid(table, *result);
    return result;
}

// Where the page slants against the source image, a separator gets the place that it has in the middle of the table.
void CFoundLayoutTranslator::translateGrid(const CFoundTableBlock& table, Corvaine::ITableBlock& result) const
{
    const auto toSource = [&](Vtl::CPoint point) {
        page.ConvertToSource(point);
        return point;
    };
    for (const auto& splitPoint : table.GetGrid().Horizontal)
        result.AddHorizontalSeparator(toSource({GetCenterX(table.GetRect()), splitPoint->GetPosition()}).y);
    for (const auto& splitPoint : table.GetGrid().Vertical)
        result.AddVerticalSeparator(toSource({splitPoint->GetPosition(), GetCenterY(table.GetRect())}).x);

    for (const CFoundTableCell& cell : table.GetCells()) {
        const CSInterval columns = cell.GetColumns(), rows = cell.GetRows();
        result.AddCellSpan(columns.start, columns.Length(), rows.start, rows.Length());
    }
}

CFoundLayoutTranslator::CBlockPtr CFoundLayoutTranslator::translatePicture(
    const CFoundPictureBlock& picture, const Image::IRegion& output) const
{
    const CRegionPtr region = translateRegion(picture, output);
    region->IntersectWith(*page.GetAreaRegion());
    if (region->IsEmpty())
        return nullptr;
    return createRasterPicture(region, picture.IsScreenshot ? PK_Screenshot : PK_Picture,
        picture.IsBackground ? BM_Background : BM_Ordinary, picture.DocumentImages);
}

CFoundLayoutTranslator::CBlockPtr CFoundLayoutTranslator::translateChart(
    const CFoundChartBlock& chart, const Image::IRegion& output) const
{
    return createRasterPicture(translateRegion(chart, output), PK_Chart, BM_Ordinary, chart.DocumentImages);
}

}

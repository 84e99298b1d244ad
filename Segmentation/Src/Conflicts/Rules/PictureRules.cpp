#include "Conflicts/Rules/BarChartVsPicture.h"
#include "Conflicts/Rules/PageEvidence.h"
#include "Conflicts/Rules/Rules.h"
#include "Conflicts/Rules/ScreenshotEvidence.h"
#include "Conflicts/Rules/TableEvidence.h"
#include "Pictures/PictureClassifier.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Images/RunLists.h"

namespace Velmora {

namespace {

// A filled strip that takes up most of the title bar.
bool isHeaderOnInvertedZones(const CConflictContext& context, const CSRect& header)
{
    const CSRect zones = GetBoundingRect(CollectObjectsInRect(*context.GetContent().InvertedZones, header));
    return GetArea(zones & header) > 3 * GetArea(header) / 4;
}

// A window is full of edges: those of its buttons, fields and panes.
bool isPoorInSeparators(const CConflictContext& context, const CScreenshotDocumentModelObject& screenshot)
{
    const int unit = std::max({context.GetPixels(8), context.TextHeight, screenshot.GetInnerTextHeight()});
    return GetInnerSeparatorsLength(context, screenshot.GetCalculatedRect()) <= 20 * unit;
}

// Whether the ink comes in thin strokes. Without any ink it does, too.
bool isLineDrawing(const CConflictContext& context, const CSRect& rect)
{
    const CPageContent& content = context.GetContent();
    const auto areRunsShort = [&](Image::IImage& image, const CSRect& place) {
        const auto reader = QueryRleImageReader(image);
        long long length = 0, count = 0;
        for (int y = place.top; y < place.bottom; ++y) {
            const CRunsCoverage runs = IntervalsCoverageAndCount(reader->GetRow(y), place.left, place.right);
            length += runs.Length;
            count += runs.Count;
        }
        return length < count * context.GetPixels(4) || count == 0;
    };
    return areRunsShort(*content.ExtendedImage->GetImage(), rect) &&
           areRunsShort(*content.TransposedImage, Transposed(rect));
}

}

bool CanTableAndPictureCoexist(
    const CConflictContext& context, const CTableDocumentModelObject& table, const CPictureDocumentModelObject& picture)
{
    const CSRect &tableRect = table.GetRect(), &pictureRect = picture.GetRect();
    const TSide side = GetCenterY(pictureRect) >= GetCenterY(tableRect) ? S_Bottom : S_Top;
    const CTableStructure& structure = *table.GetTable().Structure;
    const CTableSplitPoint* const border = structure.GetGrid().GetBorder(side);
    if (border == nullptr || !HasSameRectSide(tableRect, structure.GetRect(), side)) // a caption comes between
        return false;
    const int tolerance = std::min(std::min(tableRect.Height(), pictureRect.Height()) / 32, context.TextHeight / 4 + 1);
    const CSRect& rule = border->SplitPoint->GetRect();
    return side == S_Bottom ? rule.top <= pictureRect.top + tolerance : rule.bottom >= pictureRect.bottom - tolerance;
}

bool ResolveTableVsPicture(
    const CConflictContext& context, const CTableDocumentModelObject& table, const CPictureDocumentModelObject& picture)
{
    const CTableStructure& structure = *table.GetTable().Structure;
    const CSRect &tableRect = structure.GetRect(), &pictureRect = picture.GetRegion().Rect;
    if (ContainsMuchSmaller(pictureRect, tableRect))
        return false;
    if (Contains(Inflated(tableRect, table.GetRect().Width() / 32, table.GetRect().Height() / 32), pictureRect))
        return true;

    CQuality pictureQuality = picture.GetQuality();
    if (IsBelowSevenEighths(pictureQuality, table.GetQuality()))
        return false;
    pictureQuality =
        pictureQuality | CPictureClassifier(context.Page)
                             .EstimatePictureProbability(*picture.GetRegion().Region, TPictureQuestion::IsDescriptive);
    if (IsBelowSevenEighths(pictureQuality, table.GetQuality()))
        return false;

    const bool isMuchLarger = IsMoreThanTwoAndHalfTimes(GetArea(tableRect), GetArea(pictureRect));
    return (isMuchLarger && IsRuled(structure, /*isVertical*/ false, SPT_BlackSeparator)) ||
           IsRuled(structure, /*isVertical*/ true, SPT_BlackSeparator) || table.GetQuality() >= picture.GetQuality();
}

bool ResolvePictureVsScreenshot(const CConflictContext& context, const CPictureDocumentModelObject& picture,
    const CScreenshotDocumentModelObject& screenshot)
{
    const bool hasButtons = !screenshot.GetButtons().empty();
    const CScreenshotHeader& header = screenshot.GetHeader();
    if (hasButtons && header.IsStrip && HasSureHeader(screenshot))
        return false;
    if (header.Rect.Height() > context.TextHeight && HasOwnGround(context, screenshot) &&
        (!header.IsStrip || isHeaderOnInvertedZones(context, header.Rect) || !isPoorInSeparators(context, screenshot)))
        return false;

    const CSRect &pictureRect = picture.GetRegion().Rect, &screenshotRect = screenshot.GetRect();
    if (ContainsMuchSmaller(pictureRect, screenshotRect))
        return true;
    if (ContainsMuchSmaller(screenshotRect, pictureRect) ||
        (Contains(screenshotRect, pictureRect) && hasButtons && !picture.HasFrame()))
        return false;
    return picture.GetQuality() > screenshot.GetQuality();
}

bool ResolvePictureVsChart(
    const CConflictContext& context, const CPictureDocumentModelObject& picture, const CChartDocumentModelObject& chart)
{
    if (const auto* const barChart = dynamic_cast<const CBarChart*>(&chart.GetChart())) {
        if (IsSurelyBarChart(context, picture, *barChart))
            return false;
        if (IsPictureTakenForBarChart(context, picture, *barChart))
            return true;
    }

    const CSRect &pictureRect = picture.GetRegion().Rect, &chartRect = chart.GetRect();
    if (ContainsMuchSmaller(pictureRect, chartRect))
        return true;
    if (Contains(chartRect, pictureRect) && (IsMoreThanTwoAndHalfTimes(GetArea(chartRect), GetArea(pictureRect)) ||
                                                !IsBelowSevenEighths(picture.GetQuality(), chart.GetQuality())))
        return false;
    const CSRect common = picture.GetRect() & chart.GetRect();
    if (chart.GetChart().GetType() == CT_Graphic && !common.IsEmpty() && isLineDrawing(context, common))
        return false;
    return picture.GetQuality() >= chart.GetQuality();
}

}

#include "PageModels/Turned/InvertedLayoutDocumentModelGenerator.h"

#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Images/RunLists.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

// Models that make no sense on an inverted zone.
constexpr CDocumentModelKinds leftOutModels{DMK_InvertedModel, DMK_TwoPagesModel, DMK_BusinessLetterModel,
    DMK_RequisitesModel, DMK_LegalPreprintedModel, DMK_TwoColumnsWithLineNumbersColumnBetweenModel, DMK_KeyValueModel,
    DMK_TwinTablesModel, DMK_VendrixPageModel};

class CInvertedDocumentModelGenerator final : public CTransformedPageGenerator {
public:
    CInvertedDocumentModelGenerator() : CTransformedPageGenerator(DMK_InvertedModel) {}

    int EstimateWork() const override { return InterpolateByQuality(0, 360, GetQualityUpperBound()); }

private:
    void Prepare() override
    {
        if (const CPagePtr inverted = DeriveRegion(context, /*isDeskewed*/ false, /*isInverted*/ true))
            StartContest(inverted, inverted->GetIntermediateRegion());
        else
            SetExhausted();
    }
    Vtl::CPtr<CFoundLayout> CarryBack(const CDocumentModelInstance& reading) const override
    {
        CKeepAllBlocksCallback callback;
        const Vtl::CPtr<CFoundLayout> layout = Convert(reading, {}, callback);
        if (layout) {
            for (CFoundTextBlock* text : CollectFoundBlocks<CFoundTextBlock>(layout->GetBlocks()))
                text->IsInverted = !text->IsInverted;
        }
        return layout;
    }
};

using CZoneRects = Vtl::CArray<CSRect>;

// How many pixels of each side have a zone along them, by TSide. Zones that overlap count twice.
std::array<int, 4> measureZonesAlongSides(const CSRect& rect, const CZoneRects& zones, int margin)
{
    std::array<int, 4> lengths{};
    for (const CSRect& zone : zones) {
        if (zone.left < rect.left + margin)
            lengths[S_Left] += zone.Height();
        if (zone.top < rect.top + margin)
            lengths[S_Top] += zone.Width();
        if (zone.right > rect.right - margin)
            lengths[S_Right] += zone.Height();
        if (zone.bottom > rect.bottom - margin)
            lengths[S_Bottom] += zone.Width();
    }
    return lengths;
}

// Whether zones run along both pairs of sides, over the share of their length in eighths; a pair has 16.
bool areSidesDark(const CSRect& rect, const CZoneRects& zones, int margin, int eighths)
{
    const auto lengths = measureZonesAlongSides(rect, zones, margin);
    return lengths[S_Left] + lengths[S_Right] >= rect.Height() * eighths / 8 &&
           lengths[S_Top] + lengths[S_Bottom] >= rect.Width() * eighths / 8;
}

// The rectangle without the rows at its top and bottom that have no ink; at most a quarter of its height at either end.
CSRect trimBlankRows(CSRect rect, Image::IImage& image)
{
    const auto reader = QueryRleImageReader(image);
    const auto isBlank = [&](int y) { return IntervalsCoverage(reader->GetRow(y), rect.left, rect.right) == 0; };
    const int maxTop = rect.top + rect.Height() / 4, minBottom = rect.bottom - rect.Height() / 4;
    while (rect.top < maxTop && isBlank(rect.top))
        rect.top++;
    while (rect.bottom > minBottom && isBlank(rect.bottom - 1))
        rect.bottom--;
    return rect;
}

CSRect trimBlankEdges(const CSRect& rect, const CPageContent& content)
{
    const CSRect trimmed = trimBlankRows(rect, *content.ExtendedImage->GetImage());
    return Transposed(trimBlankRows(Transposed(trimmed), *content.TransposedImage));
}

}

bool CInvertedLayoutDocumentModelGenerator::IsZoneWorthAnalysing(
    const Corvaine::IPageObjects& page, const Image::IRegion& region)
{
    const CPageContent& content = *page.GetContent();
    const CSRect rect = GetRegionRect(region);
    CZoneRects zones, zonesInRect;
    long long covered = 0;
    for (const CInvertedZone* zone : CollectObjectsInRect(*content.InvertedZones, rect)) {
        zones.Add(zone->GetRect());
        zonesInRect.Add(zone->GetRect() & rect);
        covered += GetAreaInRegion(*zone, region);
    }
    const long long area = GetArea(rect);
    if (zones.empty() || covered < area * 2 / 5)
        return false;

    const int margin = PointsToPixels(3, content.GetResolution()) + 2;
    if (covered >= area * 3 / 5 && areSidesDark(rect, zonesInRect, margin, /*eighths*/ 7))
        return true;
    // A scanned page may have a white border around its dark ground.
    const CSRect inked = page.IsSourceImageSynthetic() ? rect : trimBlankEdges(rect, content);
    return areSidesDark(inked, inked == rect ? zonesInRect : zones, margin, /*eighths*/ 14);
}

void CInvertedLayoutDocumentModelGenerator::Prepare()
{
    if (context.IsEnabled(DMK_InvertedModel)) {
        const Vtl::CPtr<CTransformedPageGenerator> inverted = new CInvertedDocumentModelGenerator;
        AddTransformedSide(inverted, leftOutModels);
        // What is dark there is light on the page itself.
        const CDocumentModelContext* copy = inverted->GetCopyContext();
        if (copy != nullptr && !IsZoneWorthAnalysing(*copy->PageObjects, *copy->GetRegion()))
            return;
    }
    AddPlainSide(DMK_InvertedModel);
}

}

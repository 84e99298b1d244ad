#pragma once

#include "Charts/Bars/BarChart.h"
#include "Charts/FlowChart.h"
#include "Charts/GraphicChart.h"
#include "Conflicts/DocumentObjectsConflictsResolver.h"
#include "Conflicts/Rules/Rules.h"
#include "Tables/Test/PlacedTable.h"

// Objects that were found in one place, each with what speaks for it.

namespace Test {

using CObjectPtr = Vtl::CPtr<Velmora::CDocumentModelObject>;

inline constexpr int RivalsTextHeight = 20;

// Whether the first object stays, however they are asked about.
inline bool Wins(const Velmora::CPagePtr& page, const Velmora::CDocumentModelObject& first,
    const Velmora::CDocumentModelObject& second, Corvaine::IRecognizer* recognizer = nullptr)
{
    const Velmora::CDocumentObjectsConflictsResolver resolver(*page, recognizer, RivalsTextHeight);
    const bool wins = resolver.ResolvePair(first, second);
    Vtl::CheckInternal(resolver.ResolvePair(second, first) != wins);
    return wins;
}

inline Vtl::CPtr<Velmora::CTableDocumentModelObject> MakeTable(
    const Velmora::CPagePtr& page, const Vtl::CPtr<Velmora::CTableStructure>& structure, int quality = 1024)
{
    return new Velmora::CTableDocumentModelObject({structure, Velmora::CQuality(quality)}, page);
}
// Of a single empty cell.
inline Vtl::CPtr<Velmora::CTableDocumentModelObject> MakeTable(
    const Velmora::CPagePtr& page, const CSRect& rect, int quality = 1024)
{
    return MakeTable(page, PlaceTable(CPlacedPage(), rect), quality);
}

inline Vtl::CPtr<Velmora::CIndependentCellsAgglomerate> MakeAgglomerate(
    const Velmora::CPagePtr& page, const CSRect& rect, int quality = 1024)
{
    return new Velmora::CIndependentCellsAgglomerate(PlaceTable(CPlacedPage(), rect), Velmora::CQuality(quality), page);
}

inline Vtl::CPtr<Velmora::CPictureDocumentModelObject> MakePicture(
    const Velmora::CPagePtr& page, const CSRect& rect, int quality = 1024, const CSRect& frame = {})
{
    const auto picture = Velmora::CPictureDocumentModelObject::Create(Image::CreateRegion(rect), page);
    picture->SetBaseQuality(Velmora::CQuality(quality));
    if (!frame.IsEmpty())
        picture->SetSeparatorsBox({frame, {}});
    picture->Update();
    return picture;
}

inline Vtl::CPtr<Velmora::CHandwrittenMarkDocumentModelObject> MakeMark(
    const Velmora::CPagePtr& page, const CSRect& rect, int quality = 1024)
{
    return new Velmora::CHandwrittenMarkDocumentModelObject(
        Image::CreateRegion(rect), Velmora::CQuality(quality), Velmora::CQuality(quality), page);
}

// Along these sides of the place: lines, or white gaps if they are thicker.
inline Velmora::CChartAxes MakeAxes(const CSRect& place, const Vtl::CArray<Velmora::TSide>& sides, int thickness = 2)
{
    Velmora::CChartAxes axes;
    for (const Velmora::TSide side : sides) {
        Velmora::CChartAxis axis;
        axis.IsVertical = Velmora::IsVerticalSide(side);
        const int position = Velmora::GetSideCoordinate(place, side);
        axis.Rect = Velmora::ReplaceAcross(place, axis.IsVertical, position - thickness / 2, position + thickness / 2);
        axes.SetAxis(side, axis);
    }
    return axes;
}

inline Vtl::CPtr<Velmora::CChartDocumentModelObject> MakeChart(
    const Velmora::CPagePtr& page, const Vtl::CPtr<Velmora::CChart>& chart, int quality = 1024)
{
    chart->SetQuality(Velmora::CQuality(quality));
    const auto object = Velmora::CChartDocumentModelObject::CreateFromChart(chart, page);
    object->Update();
    return object;
}
// Of no known kind.
inline Vtl::CPtr<Velmora::CChartDocumentModelObject> MakeChart(
    const Velmora::CPagePtr& page, const CSRect& rect, int quality = 1024)
{
    const Vtl::CPtr<Velmora::CChart> chart = new Velmora::CUnknownChart;
    chart->SetRect(rect);
    return MakeChart(page, chart, quality);
}

// A window. Without any of these traits its quality is 122; with a title bar 614, or 1024 if that is filled, and on a
// ground of its own, too.
struct CWindowTraits {
    int HeaderHeight = 0;
    bool IsStrip = false;     // the title bar is filled
    bool IsApproved = false;  // and looks like one
    bool HasOwnGround = true; // else the quality is 563 / 1024 of that
    Vtl::CArray<CSRect> Buttons = {};
    CSRect Callout = {}; // the place of its text; it lifts the quality by a quarter of what is missing
};
inline Vtl::CPtr<Velmora::CScreenshotDocumentModelObject> MakeScreenshot(
    const Velmora::CPagePtr& page, const CSRect& rect, const CWindowTraits& traits = {})
{
    using Velmora::CQuality;
    const auto screenshot = Velmora::CScreenshotDocumentModelObject::CreateScreenshotObject(rect, page);
    screenshot->SetFrameQuality(CQuality::BestQuality);
    screenshot->SetInnerText(RivalsTextHeight, CQuality::BestQuality);
    if (traits.HeaderHeight > 0) {
        screenshot->SetHeader({.Rect = {rect.left, rect.top, rect.right, rect.top + traits.HeaderHeight},
            .IsStrip = traits.IsStrip,
            .StripQuality = CQuality::BestQuality,
            .ApprovalQuality = traits.IsApproved ? CQuality::BestQuality : CQuality::WorstQuality});
    } else {
        screenshot->SetHeader({{}, false, CQuality::WorstQuality, CQuality::WorstQuality});
    }
    if (traits.HasOwnGround)
        screenshot->SetDarkness(20, 0);
    screenshot->SetButtons(traits.Buttons);
    if (!traits.Callout.IsEmpty())
        screenshot->AddInnerObject(MakePicture(page, traits.Callout));
    screenshot->CalculateQuality();
    return screenshot;
}

}

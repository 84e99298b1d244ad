#pragma once

#include "Charts/ChartsArea.h"
#include "Platform/Document/ObjectsExtraction.h"
#include "Platform/Vantle/Registry.h"
#include "Toolset/Test/Canvas.h"

namespace Test {

// Bar charts as print has them. Everything lies at known points (1/72 inch), from the upper left corner of the page.
//
//     CCanvas canvas(400, 300, 150);
//     DrawColumns(canvas, {.Darkness = 90});
//     const CChartsArea area = FindArea(canvas);
struct CBarChartStyle {
    int Darkness = 255; // of the bars
    bool HasOutlines = false;
    bool HasAxes = true;
    bool HasLabels = true;
};

inline constexpr double BarLengths[] = {60, 110, 85, 140, 100, 40};
inline constexpr double AxisThickness = 0.75;

inline void DrawBar(CCanvas& canvas, double left, double top, double right, double bottom, const CBarChartStyle& style)
{
    canvas.Fill(left, top, right, bottom, style.Darkness);
    if (style.HasOutlines) {
        canvas.Fill(left, top, left + AxisThickness, bottom);
        canvas.Fill(right - AxisThickness, top, right, bottom);
        canvas.Fill(left, top, right, top + AxisThickness);
        canvas.Fill(left, bottom - AxisThickness, right, bottom);
    }
}

inline void DrawTextLeftOf(CCanvas& canvas, double right, double baseLine, const std::string& text)
{
    canvas.DrawText(right - canvas.MeasureText(text), baseLine, text);
}
inline void DrawTextAround(CCanvas& canvas, double center, double baseLine, const std::string& text)
{
    canvas.DrawText(center - canvas.MeasureText(text) / 2, baseLine, text);
}

// They rise from y = 220, 24 wide and 16 apart, the first from x = 80. The axes meet at x = 68.
inline void DrawColumns(CCanvas& canvas, const CBarChartStyle& style = {})
{
    static const char* const names[] = {"Mon", "Tue", "Wed", "Thu", "Fri", "Sat"};
    for (int i = 0; i < 6; ++i) {
        const double left = 80 + 40 * i;
        DrawBar(canvas, left, 220 - BarLengths[i], left + 24, 220, style);
        if (style.HasLabels)
            DrawTextAround(canvas, left + 12, 233, names[i]);
    }
    if (style.HasAxes) {
        canvas.Fill(68, 220, 320, 220 + AxisThickness);
        canvas.Fill(68, 60, 68 + AxisThickness, 220);
    }
    for (int i = 0; style.HasLabels && i <= 7; ++i)
        DrawTextLeftOf(canvas, 62, 223.5 - 20 * i, std::to_string(20 * i));
}

// They grow from x = 100 to the right, 14 high and 12 apart, the first from y = 50. The axes meet at y = 210.
inline void DrawLyingBars(CCanvas& canvas, const CBarChartStyle& style = {})
{
    static const char* const names[] = {"Madrid", "Oslo", "Lisbon", "Vienna", "Rome", "Athens"};
    for (int i = 0; i < 6; ++i) {
        const double top = 50 + 26 * i;
        DrawBar(canvas, 100, top, 100 + 1.5 * BarLengths[i], top + 14, style);
        if (style.HasLabels)
            DrawTextLeftOf(canvas, 94, top + 10.5, names[i]);
    }
    if (style.HasAxes) {
        canvas.Fill(100 - AxisThickness, 40, 100, 210);
        canvas.Fill(100 - AxisThickness, 210, 340, 210 + AxisThickness);
    }
    for (int i = 0; style.HasLabels && i <= 7; ++i)
        DrawTextAround(canvas, 100 + 30 * i, 223, std::to_string(20 * i));
}

// The whole page, with all its words in lines.
inline Velmora::CChartsArea FindArea(const Velmora::CPagePtr& page, int textHeight)
{
    using namespace Velmora;
    const CPageContent& content = *page->GetContent();
    CWords words;
    for (const auto& word : *content.WordFragments) {
        if (word->TextQuality > 0 || word->PunctuationQuality > 0)
            words.Add(&*word);
    }
    const auto lines = Vtl::CreateObject<IObjectsExtraction>(u"Velmora.ObjectsExtraction")->BuildLines(words, {});
    return {Image::CreateRegion(content.GetPageRect()), page, lines, textHeight};
}
inline Velmora::CChartsArea FindArea(const CCanvas& canvas, Image::TImageType type = Image::IT_Gray)
{
    const auto page = Corvaine::IPageObjects::Create(canvas.GetImage(type));
    return FindArea(page, Velmora::PointsToPixels(8, page->GetContent()->GetResolution()));
}

}

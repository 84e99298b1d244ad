#include "TextColumnAnalysis/Arcs/CaptionedObjectArcAnalyzer.h"

#include "TextColumnAnalysis/Test/ReadColumn.h"
#include "Toolset/Src/Numbers/Units.h"
#include "Toolset/Test/Canvas.h"

#include <gtest/gtest.h>

#include <cmath>

namespace Velmora {

using ::Test::CCanvas;
using ::Test::ReadColumn;

namespace {

constexpr int resolution = 200;

// The captions that the best reading of the band has; none: there is no reading.
struct CCaptionSides {
    bool IsAbove = false, IsBelow = false;
    bool operator==(const CCaptionSides&) const = default;
};
CCaptionSides readCaptions(const CCanvas& canvas, int top, int bottom, CAnalysisFlags flags)
{
    const CColumnContext column = ReadColumn(Corvaine::IPageObjects::Create(canvas.GetImage(Image::IT_Gray)), flags);
    const CSRect band(0, PointsToPixels(top, resolution), column.GetRect().right, PointsToPixels(bottom, resolution));
    CCaptionedObjectArcAnalyzer analyzer({column, Image::CreateRegion(band)});
    CArcAnalysisResultPtr best;
    while (analyzer.GetQuality() > CQuality::WorstQuality) {
        const CArcAnalysisResultPtr reading = analyzer.Analyze();
        if (reading != nullptr && (best == nullptr || reading->Quality > best->Quality))
            best = reading;
    }
    if (best == nullptr)
        return {};
    const auto object = Vtl::CheckedCast<ICaptionedDocumentModelObject>(best->Objects[0]);
    return {object->HasCaption(CS_Above), object->HasCaption(CS_Below)};
}

void drawTable(CCanvas& canvas)
{
    for (int row = 0; row < 7; ++row) {
        canvas.Fill(60, 200 + 20 * row, 541, 201 + 20 * row);
        for (int column = 0; column < 4 && row < 6; ++column)
            canvas.DrawText(70 + 120 * column, 214 + 20 * row, std::to_string(1234 * (row + 1) + column));
    }
    for (int column = 0; column < 5; ++column)
        canvas.Fill(60 + 120 * column, 200, 61 + 120 * column, 321);
}

void drawPhotograph(CCanvas& canvas)
{
    canvas.Paint(60, 200, 540, 321,
        [](double x, double y) { return 90 + static_cast<int>(60 * std::sin(40 * x) * std::cos(30 * y)); });
}

}

TEST(CaptionedObjectArcAnalyzer, FindsCaptionsAtBothEnds)
{
    const CAnalysisFlags usual, thorough = AF_ExhaustiveAnalysis;
    const struct {
        const char* what;
        void (*draw)(CCanvas&);
        int top, bottom; // the captions stand from 180 to 192 and from 326 to 338
        CAnalysisFlags flags;
        CCaptionSides sides;
    } cases[] = {
        {"a photograph with a caption above", drawPhotograph, 175, 324, usual, {true, false}},
        {"a photograph with a caption below", drawPhotograph, 196, 345, usual, {false, true}},
        {"the caption sticks out of the arc", drawPhotograph, 186, 324, usual, {}},
        {"a table, as a rule", drawTable, 175, 324, usual, {}},
        {"a table in a thorough analysis", drawTable, 175, 324, thorough, {true, false}},
        {"a table between two captions", drawTable, 175, 345, thorough, {true, true}},
        {"only a caption", drawPhotograph, 175, 196, usual, {}},
    };
    for (const auto& [what, draw, top, bottom, flags, sides] : cases) {
        SCOPED_TRACE(what);
        CCanvas canvas(600, 700, resolution);
        canvas.DrawColumn(60, 540, 480, 12, 12);
        canvas.DrawText(60, 190, "Figure 1. The sea in the morning, seen from the northern shore");
        canvas.DrawText(60, 336, "Taken by the author in the first days of August, before the storm");
        draw(canvas);
        EXPECT_EQ(readCaptions(canvas, top, bottom, flags), sides);
    }
}

}

/*
 * Checks which captions end up with a picture or a table, depending on how much of the page the
 * arc covers. Each case draws an object between two captions, turns the canvas into a column and
 * lets the analyzer run over a band of it until it has no more readings. Of these the best one
 * with an object of the wanted type is asked for its captions.
 */
#include "TextColumnAnalysis/Arcs/CaptionedObjectArcAnalyzer.h"

#include "TextColumnAnalysis/Test/DrawnObjects.h"
#include "TextColumnAnalysis/Test/ReadColumn.h"
#include "Toolset/Src/Numbers/Units.h"

#include <gtest/gtest.h>

namespace Velmora {

using ::Test::CCanvas;
using ::Test::ReadColumn;

namespace {

constexpr int resolution = 200;

// The captions that the best object of this type has; none: there is no such object.
struct CCaptionSides {
    bool IsAbove = false, IsBelow = false;
    bool operator==(const CCaptionSides&) const = default;
};
CCaptionSides readCaptions(
    const CCanvas& canvas, int top, int bottom, CAnalysisFlags flags, TDocumentModelObjectType type)
{
    const CColumnContext column = ReadColumn(Corvaine::IPageObjects::Create(canvas.GetImage(Image::IT_Gray)), flags);
    // The cases give rows in points, the column is in pixels: at this resolution 180 points become
    // 500 pixels.
    const CSRect band(0, PointsToPixels(top, resolution), column.GetRect().right, PointsToPixels(bottom, resolution));
    CCaptionedObjectArcAnalyzer analyzer({column, Image::CreateRegion(band)});
    CCutOffIntervals cutOffs;
    CArcAnalysisResultPtr best;
    // An attempt may yield null without ending the search; the loop stops when the analyzer's own
    // quality has dropped to the worst. The cut-offs are kept from one attempt to the next.
    while (analyzer.GetQuality() > CQuality::WorstQuality) {
        const CArcAnalysisResultPtr reading = analyzer.Analyze(cutOffs);
        if (reading != nullptr && reading->Objects[0]->GetType() == type &&
            (best == nullptr || reading->Quality > best->Quality))
            best = reading;
    }
    // The same value as for an object without captions.
    if (best == nullptr)
        return {};
    const auto object = Vtl::CheckedCast<ICaptionedDocumentModelObject>(best->Objects[0]);
    return {object->HasCaption(CS_Above), object->HasCaption(CS_Below)};
}

}

TEST(CaptionedObjectArcAnalyzer, FindsCaptionsAtBothEnds)
{
    const CAnalysisFlags usual, thorough = AF_ExhaustiveAnalysis;
    const struct {
        const char* what;
        TDocumentModelObjectType type;
        int top, bottom; // the captions stand from 180 to 192 and from 326 to 338
        CAnalysisFlags flags;
        CCaptionSides sides;
    } cases[] = {
        {"a photograph with a caption above", DMOT_Picture, 175, 324, usual, {true, false}},
        {"a photograph with a caption below", DMOT_Picture, 196, 345, usual, {false, true}},
        {"the caption sticks out of the arc", DMOT_Picture, 186, 324, usual, {}},
        {"a table, as a rule", DMOT_Table, 175, 324, usual, {}},
        {"a table in a thorough analysis", DMOT_Table, 175, 324, thorough, {true, false}},
        {"a table between two captions", DMOT_Table, 175, 345, thorough, {true, true}},
        {"only a caption", DMOT_Picture, 175, 196, usual, {}},
    };
    // Both captions are on every canvas, and the band alone decides which can be used: 175 to 324
    // holds the upper one, 196 to 345 the lower one, and a start at 186 cuts through the upper
    // one.
    for (const auto& [what, type, top, bottom, flags, sides] : cases) {
        SCOPED_TRACE(what);
        CCanvas canvas(600, 700, resolution);
        canvas.DrawColumn(60, 540, 480, 12, 12);
        canvas.DrawText(60, 190, "Figure 1. The sea in the morning, seen from the northern shore");
        canvas.DrawText(60, 336, "Taken by the author in the first days of August, before the storm");
        if (type == DMOT_Table)
            ::Test::DrawTable(canvas);
        else
            ::Test::DrawPhotograph(canvas);
        EXPECT_EQ(readCaptions(canvas, top, bottom, flags, type), sides);
    }
}

}

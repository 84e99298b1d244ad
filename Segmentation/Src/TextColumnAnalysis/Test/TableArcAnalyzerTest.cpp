/*
 * Runs CTableArcAnalyzer over a band of a page with one drawn table and checks whether it is read,
 * depending on rules, analysis flags and where the band begins. It also checks what the analyzer
 * leaves in the cut-offs for other kinds of reading of the same rows.
 */
#include "TextColumnAnalysis/Arcs/TableArcAnalyzer.h"

#include "TextColumnAnalysis/Test/DrawnObjects.h"
#include "TextColumnAnalysis/Test/ReadColumn.h"
#include "Toolset/Src/Numbers/Units.h"

#include <gtest/gtest.h>

namespace Velmora {

using ::Test::CCanvas;
using ::Test::ReadColumn;

TEST(TableArcAnalyzer, ReadsTablesAsTheAnalysisAllows)
{
    constexpr int resolution = 200;
    const struct {
        const char* what;
        bool isRuled;
        int top; // points; the table stands from 200 to 321
        CAnalysisFlags flags;
        // Whether the captioned object is cut off for these rows. That is expected where a ruled
        // table was read, not where the rules are missing.
        bool isFound, hasNoCaption;
    } cases[] = {
        {"ruled", true, 190, {}, true, true},
        {"the arc cuts the table", true, 250, {}, false, false},
        {"without rules", false, 190, {}, true, false},
        {"without rules, where that isn't allowed", false, 190, AF_ProhibitWhiteTables, false, false},
        {"ruled, where others aren't allowed", true, 190, AF_ProhibitWhiteTables, true, true},
        {"in an eager search", false, 190, AF_AggressiveTableExtraction, true, false},
    };
    for (const auto& [what, isRuled, top, flags, isFound, hasNoCaption] : cases) {
        SCOPED_TRACE(what);
        CCanvas canvas(600, 700, resolution);
        canvas.DrawColumn(60, 540, 480, 12, 12);
        ::Test::DrawTable(canvas, isRuled);
        const CColumnContext column =
            ReadColumn(Corvaine::IPageObjects::Create(canvas.GetImage(Image::IT_BlackWhite)), flags);
        // From 190 to 330 the band holds the whole table; from 250 it begins in the middle of it.
        const CArcArea arc(column, Image::CreateRegion({0, PointsToPixels(top, resolution), column.GetRect().right,
                                       PointsToPixels(330, resolution)}));
        CTableArcAnalyzer analyzer(arc);
        CCutOffIntervals cutOffs;
        CArcAnalysisResultPtr reading;
        // Each call replaces the reading, so what is checked below is the result of the last one.
        while (analyzer.GetQuality() > CQuality::WorstQuality)
            reading = analyzer.Analyze(cutOffs);
        EXPECT_EQ(reading != nullptr, isFound);
        EXPECT_EQ(cutOffs.IsCutOff(arc.Rows, AK_CaptionedObject), hasNoCaption);
        // Even a ruled table leaves the text reading of its rows open.
        EXPECT_FALSE(cutOffs.IsCutOff(arc.Rows, AK_Text));
    }
}

}

/*
 * Checks the measures that separators derive from their ink or dots, and what they give when there
 * is nothing to derive from. A black separator is measured by its rectangle and by counts of
 * pixels and runs; a dotted one goes through a table whose rows are each tried along both axes.
 */
#include "Platform/Objects/Separators.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Vtl::CPtr;
using Vtl::rational;

TEST(BlackSeparator, EstimateThickness)
{
    // A rule of 100 x 3 pixels in a rectangle of 100 x 8: a blot of 20 pixels hangs from it.
    const CPtr<CRasterObjectInfo> ink = new CRasterObjectInfo;
    ink->BlackPixels = 320;
    ink->VertRuns = 100;
    ink->HorzRuns = 8;
    CBlackSeparator rule(CSRect(0, 0, 100, 8), false, CQuality::BestQuality);
    EXPECT_EQ(rule.EstimateThickness(), 8);
    rule.RasterInfo = ink;
    // Ink over length: 320 pixels in 100 vertical runs give 16/5, near the 3 of the bare rule.
    EXPECT_EQ(rule.EstimateThickness(), rational(16, 5));

    CBlackSeparator upright(CSRect(0, 0, 8, 100), true, CQuality::BestQuality);
    upright.RasterInfo = ink;
    EXPECT_EQ(upright.EstimateThickness(), 40) << "runs of the other axis give the length";
    upright.RasterInfo = new CRasterObjectInfo;
    EXPECT_EQ(upright.EstimateThickness(), 8) << "no ink counted";
}

TEST(DottedSeparator, MeasuresItsDots)
{
    const struct {
        const char* what;
        std::vector<CSRect> dots; // along x
        int thickness, length, period;
    } cases[] = {
        {"no dots", {}, 9, -1, -1},
        {"too few for a period", {{0, 0, 2, 3}, {10, 0, 12, 3}}, 3, 2, -1},
        // Ordered by top, as on a page: the row slants a little. One dot is missing, one is a blot.
        {"slanting", {{40, 0, 42, 3}, {30, 1, 32, 4}, {10, 2, 12, 5}, {0, 3, 7, 9}}, 3, 2, 10},
        {"of two middle ones the greater", {{0, 0, 2, 3}, {10, 0, 14, 4}, {22, 0, 24, 3}, {34, 0, 38, 4}}, 4, 4, 12},
    };
    // The expected values fit the greater middle one of the sorted measures: in the last row
    // heights 3, 3, 4, 4 give 4, and left edges 10, 12 and 12 apart give 12.
    for (const auto& [what, dots, thickness, length, period] : cases) {
        SCOPED_TRACE(what);
        for (const bool isVertical : {false, true}) {
            CDottedSeparator separator(
                isVertical ? CSRect(0, 0, 9, 99) : CSRect(0, 0, 99, 9), isVertical, CQuality(900));
            const CPtr<CRasterComponents> components = new CRasterComponents;
            for (const CSRect& dot : dots)
                components->Add(
                    new CRasterComponent(isVertical ? CSRect(dot.top, dot.left, dot.bottom, dot.right) : dot));
            // The row without dots leaves the member as constructed, instead of setting an empty
            // collection.
            if (!dots.empty())
                separator.Dots = components;
            EXPECT_EQ(separator.EstimateThickness(), thickness);
            EXPECT_EQ(separator.CalculateDotLength(), length);
            EXPECT_EQ(separator.CalculateDotPeriod(), period);
        }
    }
}

#include "TableStructures/Generators/DashedTableStructuresGenerator.h"

#include "TableStructures/Generators/DashTableHorzSplitsHypothesesGenerator.h"
#include "TableStructures/Test/GeneratorsParams.h"
#include "Toolset/Test/PlacedWords.h"

#include <gtest/gtest.h>

using namespace Velmora;
using namespace Test;

namespace {

// Candidates in a table of 400 x 400 pixels at 100 dpi.
class DashTableHorzSplitsHypothesesGenerator : public testing::Test {
protected:
    using CTops = std::vector<int>;

    DashTableHorzSplitsHypothesesGenerator()
    {
        params.Page = CreateBlankPage();
        params.TableRect = {0, 0, 400, 400};
        params.AverageLineHeight = 12;
    }

    static CSplitPoints create(const std::vector<CSplitPointPieces>& splitPoints)
    {
        CSplitPoints created;
        for (const CSplitPointPieces& pieces : splitPoints)
            created.Add(new CSplitPoint(false, pieces));
        return created;
    }
    static std::vector<CTops> getTops(const CSplitPointSets& sets)
    {
        std::vector<CTops> tops;
        for (const CSplitPoints& set : sets) {
            tops.emplace_back();
            for (const auto& splitPoint : set)
                tops.back().push_back(splitPoint->GetRect().top);
        }
        return tops;
    }
    // A drawn line across the table, with equal dashes and gaps.
    void addLine(int top, int thickness, int dashLength, int quality = 1024) const
    {
        const Vtl::CPtr<CBlackSeparator> line =
            new CBlackSeparator({0, top, 400, top + thickness}, false, CQuality(quality));
        const Vtl::CPtr<CRasterObjectInfo> ink = new CRasterObjectInfo;
        for (int x = 0; x < 400; x += 2 * dashLength) {
            const Vtl::CPtr<CRasterComponent> dash = new CRasterComponent({x, top, x + dashLength, top + thickness});
            dash->BlackPixels = dashLength * thickness;
            dash->HorzRuns = thickness;
            dash->VertRuns = dashLength;
            ink->Add(dash);
        }
        line->RasterInfo = ink;
        params.GetContent().BlackSeparators[false]->Add(line);
    }

    CTableStructuresGeneratorsCommonParams params;
};

}

TEST_F(DashTableHorzSplitsHypothesesGenerator, DoubtsDotsThenThinGaps)
{
    const CSplitPointPieces solid = {{{0, 50, 400, 52}, SPT_BlackSeparator}},
                            dots = {{{0, 100, 150, 102}, SPT_DottedSeparator}},
                            dotsOnLine = {{{0, 150, 250, 152}, SPT_BlackSeparator},
                                {{1, 150, 251, 152}, SPT_DottedSeparator}},
                            thinGap = {{{0, 200, 400, 203}, SPT_WhiteGap}}, gap = {{{0, 250, 400, 256}, SPT_WhiteGap}},
                            highGap = {{{0, 300, 400, 312}, SPT_WhiteGap}};
    const struct {
        const char* what;
        std::vector<CSplitPointPieces> candidates;
        std::vector<CTops> sets;
    } cases[] = {
        {"nothing to doubt", {solid, dotsOnLine, thinGap}, {}},
        {"all is dotted", {dots, dots}, {}},
        {"some dots", {solid, dots, dotsOnLine, thinGap, gap, highGap},
            {{50, 150, 250, 300}, {50, 150, 300}, {50, 150, 200, 250, 300}}},
    };
    for (const auto& [what, candidates, sets] : cases) {
        const auto found = CDashTableHorzSplitsHypothesesGenerator(params).GenerateHypotheses(create(candidates));
        EXPECT_EQ(getTops(found), sets) << what;
    }
}

TEST_F(DashTableHorzSplitsHypothesesGenerator, DoubtsDrawnLines)
{
    const auto generate = [&] {
        const CSplitPoints candidates = create({{{{0, 50, 400, 56}, SPT_BlackSeparator}},
            {{{0, 100, 100, 106}, SPT_BlackSeparator}}, {{{0, 200, 400, 206}, SPT_BlackSeparator}},
            {{{0, 300, 150, 306}, SPT_BlackSeparator}, {{200, 300, 300, 306}, SPT_DottedSeparator}},
            {{{0, 350, 150, 356}, SPT_BlackSeparator}, {{200, 350, 300, 356}, SPT_GradientSeparator}}});
        return getTops(CDashTableHorzSplitsHypothesesGenerator(params).GenerateExplicitHypotheses(candidates, {}));
    };
    const CTops all{50, 100, 200, 300, 350}, withoutDots{50, 100, 200, 350}, withoutGradients{50, 100, 200, 300},
        withoutBoth{50, 100, 200}, withoutShort{50, 200, 300, 350};
    EXPECT_EQ(generate(), (std::vector<CTops>{withoutDots, withoutBoth, withoutShort, all, all, withoutGradients}));

    addLine(50, 6, 400);
    addLine(100, 6, 400, 800);
    addLine(200, 6, 20);
    addLine(300, 2, 20);
    const CTops withoutDashed{50, 100, 350}, withoutWeak{50, 200, 300, 350}, withoutThin{50, 100, 200, 350};
    EXPECT_EQ(generate(), (std::vector<CTops>{withoutDashed, withoutDots, withoutWeak, withoutThin, withoutBoth,
                              withoutShort, all, all, withoutGradients}));
}

TEST(DashedTableStructuresGenerator, TriesRowsWhereColumnsHoldDashes)
{
    const auto generate = [](const std::string& strokes, bool isSingleTableMode = true) {
        auto params = MakeGeneratorsParams({
            ":AAA:BBB:CCC:",
            ":...:...:...:",
            ":DDD:EEE:FFF:",
            ":...:...:...:",
            strokes,
            ":...:...:...:",
            ":GGG:HHH:III:",
            ":...:...:...:",
            ":...:...:...:",
            ":...:...:...:",
            ":JJJ:KKK:LLL:",
        });
        params.IsSingleTableMode = isSingleTableMode;
        const Vtl::CPtr<CRasterComponents> dots = new CRasterComponents;
        for (int x = 10; x < 90; x += 4)
            dots->Add(new CRasterComponent({x, 84, x + 2, 86}));
        const Vtl::CPtr<CDottedSeparator> line = new CDottedSeparator({10, 84, 90, 86}, false, CQuality::BestQuality);
        line->Dots = dots;
        params.GetContent().DottedSeparators[false]->Add(line);
        return Describe(CDashedTableStructuresGenerator(params).Generate());
    };
    using CDescriptions = std::vector<std::string>;
    // The dots turn out to part nothing, but stand like a row of text.
    EXPECT_EQ(generate(": - : - : - :"), CDescriptions{"5x3:15"});
    EXPECT_EQ(generate(": - : - : - :", false), CDescriptions{});
    EXPECT_EQ(generate(":   :   :   :"), CDescriptions{});
    EXPECT_EQ(generate("-------------"), CDescriptions{});
}

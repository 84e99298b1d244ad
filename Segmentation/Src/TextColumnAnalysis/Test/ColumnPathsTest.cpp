/*
 * Tests how a column, divided by cuts into a graph of arcs, is read as a path from its first cut
 * to its last, and how well two neighbouring readings follow each other. Arcs whose readings are
 * set beforehand replace a real analysis, so the quality and order of the paths can be worked out
 * by hand. The generator is asked step by step until its bound falls to the worst quality. The
 * last test needs no graph and rates pairs of tables and texts directly.
 */
#include "TextColumnAnalysis/Paths/ColumnPathsGenerator.h"

#include "Conflicts/Test/Rivals.h"
#include "TableGrid/Test/DrawnTable.h"
#include "Text/Test/TextLines.h"
#include "TextColumnAnalysis/Paths/Succession.h"

#include <gtest/gtest.h>

namespace Velmora {

using namespace ::Test;

namespace {

struct CReading {
    TArcKind Kind;
    int Quality;
};

// Its readings are known beforehand, and it gives one a step.
class CKnownArc final : public CArc {
public:
    CKnownArc(int from, int to, double weight, std::vector<CReading> known)
        : CArc(from, to, weight), known(std::move(known))
    {
    }

    // The quality of the reading to come bounds all later ones as long as they are sorted. After
    // the last one the bound is 0.
    CQuality GetQualityBound() const override { return CQuality(next < std::ssize(known) ? known[next].Quality : 0); }

private:
    // Moves on to the next reading and so lowers the bound. The end isn't checked here: it must
    // not be called once the bound is 0.
    CArcAnalysisResultPtr analyze() override
    {
        const CReading& reading = known[next++];
        return new CArcAnalysisResult(reading.Kind, CQuality(reading.Quality));
    }

    const std::vector<CReading> known; // the best first
    int next = 0;
};

struct CBand {
    int From, To;
    std::vector<CReading> Readings;
};

// The cuts are equally far apart. An example: "1000: text picture".
std::vector<std::string> findPaths(const std::vector<CBand>& bands, bool isExhaustive = false)
{
    // Indexed by the kind of a reading, so the order has to follow the values of TArcKind.
    static const char* const names[] = {"text", "table", "chart", "unknown chart", "picture"};
    // The end of the graph is taken from the last band, which therefore has to reach the last cut.
    const int last = bands.back().To;
    CArcsGraph graph(0, last);
    // The weights are shares of the height and add up to 1 along a whole path. The factor 1. keeps
    // the division from being done in integers, which would give 0 for half of the column.
    for (const CBand& band : bands)
        graph.AddArc(std::make_unique<CKnownArc>(band.From, band.To, 1. * (band.To - band.From) / last, band.Readings));
    CColumnPathsGenerator generator(graph, isExhaustive);
    std::vector<std::string> found;
    while (generator.GetQualityBound() > CQuality::WorstQuality) {
        // A step may bring no path while the bound is still above the worst, so an empty answer
        // doesn't end the loop.
        if (const std::optional<CColumnPath> path = generator.GetNextPath()) {
            found.push_back(std::to_string(path->Quality.Value()) + ":");
            for (const CArcAnalysisResultPtr& reading : path->Readings)
                found.back() += std::string(" ") + names[reading->Kind];
        }
    }
    return found;
}

}

TEST(ColumnPathsGenerator, GivesTheBestReadingsFirst)
{
    // Quality is the geometric mean by weight: 1024 and 256 over two halves give the root of
    // 262144, which is 512, and 1000 with 800 gives 894. Two texts of 1000 are not offered where
    // the whole is text of 900. After 1024 a path of 800 is dropped unless the analysis is
    // exhaustive; after 900 it stays.
    const struct {
        const char* what;
        std::vector<CBand> bands;
        std::vector<std::string> paths;
        bool isExhaustive = false;
    } cases[] = {
        {"a single band", {{0, 1, {{AK_Text, 800}}}}, {"800: text"}},
        {"several readings of it", {{0, 1, {{AK_Table, 900}, {AK_Text, 800}}}}, {"900: table", "800: text"}},
        {"the geometric mean counts", {{0, 1, {{AK_Text, 1024}}}, {1, 2, {{AK_Picture, 256}}}}, {"512: text picture"}},
        {"divided or not", {{0, 1, {{AK_Text, 1000}}}, {0, 2, {{AK_Text, 900}}}, {1, 2, {{AK_Table, 1000}}}},
            {"1000: text table", "900: text"}},
        {"text that can be read as a whole isn't divided",
            {{0, 1, {{AK_Text, 1000}}}, {0, 2, {{AK_Text, 900}}}, {1, 2, {{AK_Text, 1000}, {AK_Table, 800}}}},
            {"900: text", "894: text table"}},
        {"a way that doesn't lead to the end", {{0, 1, {{AK_Text, 1000}}}, {0, 2, {{AK_Table, 900}}}}, {"900: table"}},
        {"what lags far behind the best is left out", {{0, 1, {{AK_Table, 1024}, {AK_Text, 800}}}}, {"1024: table"}},
        {"but not in a thorough analysis", {{0, 1, {{AK_Table, 1024}, {AK_Text, 800}}}}, {"1024: table", "800: text"},
            true},
    };
    for (const auto& [what, bands, paths, isExhaustive] : cases) {
        SCOPED_TRACE(what);
        EXPECT_EQ(findPaths(bands, isExhaustive), paths);
    }
}

TEST(ColumnPathsGenerator, ReadsOnlyWhatTheLeadingPathNeeds)
{
    CArcsGraph graph(0, 1);
    graph.AddArc(std::make_unique<CKnownArc>(0, 1, 1., std::vector<CReading>{{AK_Text, 1000}}));
    graph.AddArc(std::make_unique<CKnownArc>(0, 1, 1., std::vector<CReading>{{AK_Table, 600}}));
    CColumnPathsGenerator generator(graph, false);
    EXPECT_EQ(generator.GetQualityBound(), 1000);
    while (generator.GetQualityBound() > CQuality::WorstQuality)
        generator.GetNextPath();
    // Both arcs join the same cuts, and the second one is the table. Its bound of 600 lies so far
    // below the 1000 of the text that it isn't analyzed at all.
    EXPECT_TRUE(graph.GetOutgoingArc(0, 1)->GetReadings().empty());
}

namespace {

// The caption line has the same place whatever its side, so the side passed here alone tells where
// it stands.
CArcAnalysisResultPtr asTable(const CDrawnTable& table, std::optional<TCaptionSide> caption = std::nullopt)
{
    const auto page = CreateBlankPage();
    const auto object = MakeTable(page, table.Structure);
    if (caption) {
        object->SetCaption(
            CCaption(CParagraphDocumentModelObject::FromLine(MakeLineOfWords(*page, {{0, 200, 100, 210}}), TA_Center)),
            *caption);
    }
    return new CArcAnalysisResult(AK_Table, CQuality::BestQuality, {object});
}

CArcAnalysisResultPtr asText(const Vtl::CArray<CSRect>& words)
{
    const auto line = MakeLineOfWords(*CreateBlankPage(), words);
    return new CArcAnalysisResult(
        AK_Text, CQuality::BestQuality, {CParagraphDocumentModelObject::FromLine(line, TA_Left)});
}

}

TEST(Succession, DoubtsTablesBesideTheirLike)
{
    // The columns of this table are parted at characters 2, 5 and 8. At 10 pixels a character
    // these are the gaps at 20, 50 and 80 between the words below.
    const CDrawnTable white = DrawTable({"AA:BB:CC:DD", "..:..:..:..", "EE:FF:GG:HH"});
    const CDrawnTable ruled = DrawTable({"+----+", "|AAAA|", "+----+"});
    const CDrawnTable footed = DrawTable({"AA:BB:CC:DD", "EE:FF:GG:HH", "-----------"});
    // Three gaps, where the table's columns are parted; and none.
    const CArcAnalysisResultPtr columns = asText({{0, 0, 20, 10}, {30, 0, 50, 10}, {60, 0, 80, 10}, {90, 0, 110, 10}});
    const CArcAnalysisResultPtr text = asText({{0, 0, 110, 10}});
    // Here 1024 means no doubt, and 512 is the strongest. The order counts: the table that ends
    // with a rule gets 1024 below the text with its columns, but 854 above it.
    const struct {
        const char* what;
        CArcAnalysisResultPtr upper, lower;
        int quality;
    } cases[] = {
        {"two tables", asTable(white), asTable(white), 512},
        {"both are framed", asTable(ruled), asTable(ruled), 1024},
        {"one is framed", asTable(ruled), asTable(white), 512},
        {"a caption stands between them", asTable(white, CS_Below), asTable(white), 1024},
        {"a caption above both", asTable(white, CS_Above), asTable(white), 512},
        {"a table below text", text, asTable(white), 1024},
        {"a table below text with the same columns", columns, asTable(white), 854},
        {"the same, but a rule ends the table", columns, asTable(footed), 1024},
        {"a table above text with the same columns", asTable(footed), columns, 854},
        {"two texts", text, text, 1024},
    };
    for (const auto& [what, upper, lower, quality] : cases) {
        SCOPED_TRACE(what);
        EXPECT_EQ(RateSuccession(*upper, *lower), quality);
    }
}

}

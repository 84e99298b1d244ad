/*
 * Checks when the search for the best structure ends and which models it may try. A stopper notes
 * the model of each structure that the generator reports to it and asks for an end once it has
 * enough; the first test compares these notes with the result of Generate. The second test needs
 * no table: it turns options of the host into a set of models.
 */
#include "TableStructures/TableStructuresGenerator.h"

#include "TableStructures/Test/GeneratorsParams.h"

#include <gtest/gtest.h>

using namespace Velmora;
using namespace Test;

namespace {

// Wants no more than so many structures.
class CCountingStopper final : public ITableAnalysisStopper {
public:
    explicit CCountingStopper(int limit) : limit(limit) {}
    void OnStructureGenerated(const Vtl::CPtr<CTableStructure>& structure) override
    {
        Models.Add(structure->GetModel());
    }
    // Counts what was reported, not what was tried, so without reports the limit is not reached.
    bool NeedStop() const override { return Models.Size() >= limit; }

    Vtl::CArray<TTableModel> Models;

private:
    const int limit;
};

}

TEST(TableStructuresGenerator, StopsAtAGoodStructure)
{
    // In the first case the stopper would take a second structure, so the generator ends by itself
    // after one. In the second the stopper ends it. In the third nothing is reported, yet a best
    // structure must come back.
    const struct {
        const char* what;
        std::vector<std::string> drawing;
        int limit;                       // of the stopper
        Vtl::CArray<TTableModel> models; // of the structures that were the best for a time
        bool isSingleTableMode = false;
    } cases[] = {
        {"drawn, with a line in each cell", {"AA|BB", "--+--", "CC|DD"}, 2, {TM_ExplicitSeparators}},
        {"the stopper has enough", {"AA:BB", "..:..", "CC:DD"}, 1, {TM_SingleLine}},
        {"nobody is told", {"AA:BB", "..:..", "CC:DD"}, 1, {}, true},
    };
    for (const auto& [what, drawing, limit, models, isSingleTableMode] : cases) {
        auto params = MakeGeneratorsParams(drawing);
        params.IsSingleTableMode = isSingleTableMode;
        CCountingStopper stopper(limit);
        const auto best = CTableStructuresGenerator(params, AllTableModels, &stopper).Generate();
        EXPECT_EQ(stopper.Models, models) << what;
        // ASSERT leaves the test here on null, since the next lines dereference the result.
        ASSERT_NE(best, nullptr) << what;
        EXPECT_EQ(best->GetCells().GetCellsCount(), 4) << what;
        EXPECT_FALSE(best->GetQuality().IsUndefined()) << what;
    }
    // One row of two cells is not enough for a table, and the stopper may be left out.
    EXPECT_EQ(CTableStructuresGenerator(MakeGeneratorsParams({"AA:BB"}), AllTableModels).Generate(), nullptr);
}

TEST(TableStructuresGenerator, TheHostChoosesModels)
{
    const auto getModels = [](std::initializer_list<TTableOption> options) {
        CTableAnalysisParams params;
        for (const TTableOption option : options)
            params.Set(option, true);
        return GetEnabledTableModels(params);
    };
    using enum TTableOption;
    EXPECT_EQ(getModels({}), AllTableModels);
    // SplitOnlyBySeparators wins over SingleLine when both are set.
    EXPECT_EQ(getModels({SplitOnlyBySeparators, SingleLine}), TM_ExplicitSeparators);
    EXPECT_EQ(getModels({SingleLine, ProhibitDigitBodyModel}), TM_SingleLine);
    EXPECT_EQ(getModels({ProhibitFilledLinesModel, ProhibitSingleLineModel, ProhibitDigitBodyModel}),
        AllTableModels - CTableModels(TM_FilledLines, TM_SingleLine, TM_DigitBody));
}

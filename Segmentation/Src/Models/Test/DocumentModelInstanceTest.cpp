/*
 * Pins down how a model instance keeps its qualities, its results and its region. The instances
 * come from a scripted generator, on request or built directly for it, so their qualities are
 * known beforehand.
 */
#include "Models/Test/ScriptedGenerator.h"

#include <gtest/gtest.h>

using namespace Velmora;

TEST(DocumentModelInstance, RankingLowersOnlyTheCombinedQuality)
{
    const auto instance = StartScript({{800, 800}})->GetNextInstance(CQuality::WorstQuality);
    EXPECT_EQ(instance->GetCombinedQuality(), 800);
    // Each call takes half: 800 * 512 / 1024 is 400, then 200. The competition quality still
    // follows the unscaled 800, of which it is 7/8.
    instance->ScaleQualityCoefficient(CQuality(512));
    instance->ScaleQualityCoefficient(CQuality(512));
    EXPECT_EQ(instance->GetCombinedQuality(), 200);
    EXPECT_EQ(instance->GetQuality(), 800);
    EXPECT_EQ(instance->GetCompetitionQuality(), 700);
}

TEST(DocumentModelInstance, BuildsItsResultsOnceAndAfterItsGeneratorIsGone)
{
    // The pointer to the generator is a temporary that dies with this statement.
    const auto instance = StartScript({{800, 800}})->GetNextInstance(CQuality::WorstQuality);
    const auto layout = instance->GetFoundLayout();
    const auto region = instance->GetCoveredRegion();
    EXPECT_EQ(instance->GetFoundLayout(), layout);
    EXPECT_EQ(instance->GetCoveredRegion(), region);
}

// Comparators tell readings of one region by the very same region object.
TEST(DocumentModelInstance, SharesTheRegionOfItsContextUnlessItReadsAPart)
{
    const auto generator = StartScript({{800}});
    const Vtl::CPtr<const Image::IRegion> part = Image::CreateRegion({0, 0, 30, 10});
    EXPECT_EQ(CScriptedInstance(*generator, 800).GetRegion(), generator->GetContext().GetRegion());
    EXPECT_EQ(CScriptedInstance(*generator, 800, part).GetRegion(), part);
}

/*
 * Draws pages and asks the one-picture model whether it has anything to offer for them. Each check
 * starts a new generator, since the context is handed over in Initialize. A page without a chance
 * shows as CanReach being false even for the worst quality, before any instance is requested.
 */
#include "PageModels/OnePicture/OnePictureDocumentModelGenerator.h"

#include "FoundLayout/FoundLayout.h"
#include "PageModels/Test/PrintedPage.h"

#include <gtest/gtest.h>

#include <cmath>

using namespace Velmora;
using Test::CCanvas;
using Test::MakeContext;

namespace {

Vtl::CPtr<CDocumentModelGenerator> start(const CDocumentModelContext& context)
{
    const Vtl::CPtr<CDocumentModelGenerator> generator = new COnePictureDocumentModelGenerator(/*isOnlyModel*/ false);
    generator->Initialize(context);
    return generator;
}

}

TEST(OnePictureModel, TakesAPhotographForOnePicture)
{
    CCanvas canvas(300, 300, 150);
    canvas.Paint(
        20, 20, 280, 280, [](double x, double y) { return std::sin(40 * x) * std::sin(30 * y) > 0 ? 255 : 0; });
    CDocumentModelContext context = MakeContext(canvas);
    const auto instance = start(context)->GetNextInstanceAtLeast(CQuality::WorstQuality);
    ASSERT_NE(instance, nullptr);
    const CFoundBlocks blocks = instance->GetFoundLayout()->GetBlocks();
    ASSERT_EQ(blocks.Size(), 1);
    EXPECT_EQ(blocks[0]->GetType(), FBT_Picture);

    // The same page again, so that the flag alone makes the difference.
    context.AnalysisFlags = AF_ProhibitPictures;
    EXPECT_FALSE(start(context)->CanReach(CQuality::WorstQuality));
}

// Each gap between two of them counts with their common height.
TEST(OnePictureModel, IsRuledOutByManyColumns)
{
    // The canvas grows by 100 points a column, which keeps the gaps at 30 points, from 80 to 110.
    // Three columns have two such gaps and still pass; eight have seven and don't.
    for (const int columnsCount : {3, 8}) {
        SCOPED_TRACE(columnsCount);
        CCanvas canvas(100 * columnsCount, 400, 150);
        for (int i = 0; i < columnsCount; i++)
            canvas.DrawColumn(100 * i + 10, 100 * i + 80, 20, 28, 13, {.Size = 8});
        EXPECT_EQ(start(MakeContext(canvas))->CanReach(CQuality::WorstQuality), columnsCount == 3);
    }
}

/*
 * Builds one instance from titles on all four sides and a body, and checks the order of the blocks
 * in its layout and the area it covers. The headers are handed over unsorted, so the expected
 * order has to come from the instance.
 */
#include "RunningTitles/RunningTitlesDocumentModelInstance.h"

#include "Models/Test/ScriptedGenerator.h"
#include "RunningTitles/Test/ReadTitles.h"

#include <gtest/gtest.h>

using namespace Velmora;

TEST(RunningTitlesInstance, PutsTitlesInReadingOrder)
{
    CDocumentModelContext context;
    context.PageObjects = ::Test::CreateBlankPage();
    context.SetRegion(Image::CreateRegion({0, 0, 1000, 1000}));
    const auto generator = StartScript({{1024, 512}}, context);
    const auto makeTitle = [&](const CSRect& rect) {
        return ::Test::MakeReadTitle(context.PageObjects, S_Top, {rect})->Title;
    };

    // Of the headers, two stand above each other; the third begins where the second ends.
    const CSRect left(20, 200, 40, 400), lower(100, 60, 300, 80), upper(150, 20, 400, 40), beside(400, 0, 500, 20),
        body(100, 100, 900, 800), footer(400, 900, 440, 920), right(950, 200, 970, 400);
    CRunningTitlesDocumentModelInstance::CTitles titles;
    titles[S_Left] = {makeTitle(left)};
    // The header at the right has the highest top, 0, yet it is read last of the three. So the top
    // alone doesn't decide: upper and lower share the columns from 150 to 300 and stay together.
    titles[S_Top] = {makeTitle(beside), makeTitle(lower), makeTitle(upper)};
    titles[S_Bottom] = {makeTitle(footer)};
    titles[S_Right] = {makeTitle(right)};
    const CRunningTitlesDocumentModelInstance instance(
        *generator, CQuality(512), titles, new CTextInstance(*generator, 512, Image::CreateRegion(body)));

    const CSRect order[] = {left, upper, lower, beside, body, footer, right};
    const CFoundBlocks blocks = instance.GetFoundLayout()->GetBlocks();
    // The loop takes its index from the blocks, so more of them than expected would read past the
    // end of the array.
    ASSERT_EQ(blocks.Size(), std::ssize(order));
    for (int i = 0; i < blocks.Size(); ++i)
        EXPECT_TRUE(Contains(blocks[i]->GetRect(), order[i])) << blocks[i]->GetRect() << " is no. " << i;
    // Each side comes from another title: 20 from the left one, 0 from the header beside, 970 from
    // the right one and 920 from the footer.
    EXPECT_EQ(GetRegionRect(*instance.GetCoveredRegion()), CSRect(20, 0, 970, 920));
}

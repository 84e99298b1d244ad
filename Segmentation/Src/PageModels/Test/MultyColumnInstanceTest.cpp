/*
 * Builds multi-column page instances by hand from columns, incuts and optional parts above and
 * below, then checks what an instance reports about them. The first test covers line height and
 * gap as means over the columns, the second the order of the found blocks and the region they
 * cover. A scripted generator supplies the page and the owner that each instance needs, and no
 * column search runs.
 */
#include "PageModels/MultiColumn/MultyColumnDocumentModelInstance.h"

#include "Models/Test/ScriptedGenerator.h"
#include "TextColumns/Test/MadeColumn.h"

#include <gtest/gtest.h>

using namespace Velmora;

TEST(MultyColumnInstance, MeasuresTheBodyTextOfAllColumns)
{
    const auto generator = StartScript({{1024, 512}});
    const auto& page = generator->GetContext().PageObjects;
    const auto high = ::Test::MakeColumn(page, {{200, 0, 300, 20}}),
               low = ::Test::MakeColumn(page, {{0, 0, 100, 10}, {0, 20, 100, 30}, {0, 40, 100, 50}});
    const auto measure = [&](const auto&... columns) {
        const CMultyColumnDocumentModelInstance instance(*generator, CQuality(512), {columns...}, {}, nullptr, nullptr);
        return std::pair(instance.GetMeanLineHeight(), instance.GetMeanLineGap());
    };
    // The single line of the high column has no gap of its own and leaves the mean gap at 10. A
    // value with nothing to measure is -1, not 0.
    EXPECT_EQ(measure(low, high), std::pair(13, 10)); // (3 * 10 + 20) / 4, rounded
    EXPECT_EQ(measure(high), std::pair(20, -1));
    EXPECT_EQ(measure(), std::pair(-1, -1));
}

TEST(MultyColumnInstance, PutsPartsInReadingOrder)
{
    const auto generator = StartScript({{1024, 512}});
    const auto& page = generator->GetContext().PageObjects;
    const CSRect left(0, 100, 100, 300), right(200, 100, 300, 300);
    const auto makePart = [&](const CSRect& rect) {
        return Vtl::CPtr<CDocumentModelInstance>(new CTextInstance(*generator, 512, Image::CreateRegion(rect)));
    };
    CAnalyzedIncuts incuts;
    const CSRect belowLeft(0, 320, 100, 340), between(120, 150, 180, 200), aboveRight(200, 40, 300, 60),
        aboveBoth(50, 60, 250, 80), upper(0, 0, 300, 20), lower(0, 400, 300, 420);
    // The incuts go in out of reading order, so the expected places can't come from the order of
    // insertion. The one between the columns follows both of them, and also the one below the left
    // column.
    for (const CSRect& rect : {belowLeft, between, aboveRight, aboveBoth})
        incuts.Add({{.Rect = rect}, makePart(rect)});
    const CMultyColumnDocumentModelInstance instance(*generator, CQuality(512),
        {::Test::MakeColumn(page, {left}), ::Test::MakeColumn(page, {right})}, incuts, makePart(upper),
        makePart(lower));

    std::vector<CSRect> places;
    for (const CFoundTextBlock* block : CollectFoundBlocks<CFoundTextBlock>(instance.GetFoundLayout()->GetBlocks()))
        places.push_back(block->GetRect());
    EXPECT_EQ(places, std::vector({upper, aboveBoth, aboveRight, left, right, belowLeft, between, lower}));
    EXPECT_EQ(GetRegionRect(*instance.GetCoveredRegion()), CSRect(0, 0, 300, 420));
    // The parts don't overlap, so their areas add up to 63000, half of the 126000 in the bounding
    // rectangle. The white between them must stay uncovered.
    EXPECT_EQ(instance.GetCoveredRegion()->GetArea(), GetArea(upper) + GetArea(aboveBoth) + GetArea(aboveRight) +
                                                          2 * GetArea(left) + GetArea(belowLeft) + GetArea(between) +
                                                          GetArea(lower));
}

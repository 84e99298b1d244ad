#include "CompoundPage/CompoundPageDocumentModelGenerator.h"

#include "CompoundPage/CompoundPageDocumentModelInstance.h"
#include "Models/DocumentModelGeneratorCache.h"
#include "PageModels/Test/PrintedPage.h"

#include <gtest/gtest.h>

using namespace Velmora;
using ::Test::CCanvas;
using ::Test::MakeContext;

namespace {

using TPageSplit = ICompoundPageSearch::TPageSplit;

// A headline, an article in three columns, a boxed table, and a second article in two columns.
CCanvas drawNewspaper()
{
    CCanvas page(500, 700, 150);
    page.DrawText(60, 60, "The harbour opens again", {.Size = 30, .IsBold = true});
    for (const double left : {40, 190, 340})
        page.DrawColumn(left, left + 125, 95, 16, 12);
    page.DrawFrame(40, 305, 465, 405);
    for (int row = 0; row < 6; ++row) {
        page.DrawText(60, 325 + 14 * row, "Herring");
        page.DrawText(200, 325 + 14 * row, std::to_string(1204 + 321 * row));
        page.DrawText(340, 325 + 14 * row, std::to_string(88 + 13 * row));
    }
    for (const double left : {40, 265})
        page.DrawColumn(left, left + 200, 435, 18, 12);
    return page;
}

Vtl::CPtr<CCompoundPageDocumentModelGenerator> start(const CDocumentModelContext& context)
{
    const Vtl::CPtr<CCompoundPageDocumentModelGenerator> generator = new CCompoundPageDocumentModelGenerator;
    generator->Initialize(context);
    return generator;
}

}

TEST(CompoundPageModel, ReadsAPageAreaByArea)
{
    const auto instance = start(MakeContext(drawNewspaper()))->GetNextInstanceAtLeast(CQuality::WorstQuality);
    ASSERT_NE(instance, nullptr);
    for (const auto& area : dynamic_cast<const CCompoundPageDocumentModelInstance&>(*instance).GetAreaInstances())
        std::cout << area->GetKind() << ' ' << CSRect(area->GetRegion()->GetBoundingRect()) << '\n';
}

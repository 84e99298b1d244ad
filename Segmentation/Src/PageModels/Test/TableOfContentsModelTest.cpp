/*
 * Runs the table of contents model on pages drawn from rows of characters, where dots stand for
 * the leaders. The model makes one instance for the whole region or none, so a reading is either a
 * single block of contents or null.
 */
#include "PageModels/TableOfContents/TableOfContentsDocumentModelGenerator.h"

#include "Rxyc/RxycPage.h"
#include "TextColumns/Test/DrawnContents.h"

#include <gtest/gtest.h>

using namespace Velmora;

namespace {

Vtl::CPtr<CDocumentModelInstance> read(
    const std::vector<std::string>& rows, CAnalysisFlags flags = {}, const CSRect& hole = {})
{
    CDocumentModelContext context;
    context.PageObjects = Corvaine::IPageObjects::Create(::Test::DrawContents(rows));
    const auto region = context.PageObjects->GetIntermediateRegion();
    // The hole must be cut before the region goes to the context and the Rxyc page, so that both
    // see the same one. The default hole is empty and takes nothing away.
    region->SubtractRect(hole);
    context.SetRegion(region);
    context.SetRxycPage(new CRxycPage(*region, context.PageObjects));
    context.AnalysisFlags = flags;
    const Vtl::CPtr<CDocumentModelGenerator> generator = new CTableOfContentsDocumentModelGenerator;
    generator->Initialize(context);
    const auto instance = generator->GetNextInstanceAtLeast(CQuality::WorstQuality);
    // One request uses the generator up, whether it gave an instance or null.
    EXPECT_FALSE(generator->CanReach(CQuality::WorstQuality));
    return instance;
}

}

TEST(TableOfContentsModel, ReadsTheWholeRegionOrNothing)
{
    const std::vector<std::string> contents{"AAA BBBB CC............... DD", "AA BBB ..................   E",
        "AAAA BB CCCC.............. DD", "AA BB CC.................. DD"};
    const auto instance = read(contents);
    ASSERT_NE(instance, nullptr);
    EXPECT_GT(instance->GetQuality(), CQuality(900));
    EXPECT_EQ(instance->GetMeanLineHeight(), 7);
    EXPECT_EQ(GetRegionRect(*instance->GetCoveredRegion()), CSRect(0, 0, 290, 70));
    const auto texts = CollectFoundBlocks<CFoundTextBlock>(instance->GetFoundLayout()->GetBlocks());
    ASSERT_EQ(texts.Size(), 1);
    EXPECT_EQ(texts[0]->Kind, FTK_TableOfContents);

    EXPECT_EQ(read(contents, AF_ProhibitTablesOfContents), nullptr);
    // A character is 10 pixels wide, 290 for the 29 in a row. The hole takes out the fourteenth,
    // which is a leader dot in each row, so no letter is hurt and the split of the region alone
    // rules the model out.
    EXPECT_EQ(read(contents, {}, {130, 0, 140, 70}), nullptr) << "two columns";
    EXPECT_EQ(read({"AAA BBBB CC DDD EEEE FFF GG H", "AA BBB CCCCC DDDD EEE FFF GGG"}), nullptr) << "running text";
    EXPECT_EQ(read({"", ""}), nullptr);
}

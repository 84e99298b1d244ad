/*
 * Checks that ReadFromLeftToRight hands an English page to the reader as it is, but an Arabic one
 * as its mirror image, with the result mirrored back. One fake reader serves both cases.
 */
#include "Entry/TextColumnEmulation.h"

#include "Toolset/Test/DrawnPage.h"
#include "Toolset/Test/LanguageSettings.h"

#include <gtest/gtest.h>

using namespace Velmora;

namespace {

// The left half of a page of 200 by 30 pixels.
CDocumentModelContext createContext(const char* language)
{
    CDocumentModelContext context;
    context.PageObjects = Corvaine::IPageObjects::Create(
        ::Test::DrawPage({"                    ", " AAA BB             ", "                    "}),
        ::Test::InLanguage(language));
    context.SetRegion(Image::CreateRegion({0, 0, 100, 30}));
    return context;
}

}

TEST(TextColumnEmulation, ReadsTextFromRightToLeftInAMirror)
{
    const struct {
        const char* Language;
        // Read is the region the reader must see, Found the block on the real page. For "ar" the
        // region 0 to 100 becomes 100 to 200 in the mirror; the block found there at 110 to 140
        // comes back as 200 - 140 = 60 to 200 - 110 = 90.
        CSRect Read, Found;
    } cases[] = {
        {"en", {0, 0, 100, 30}, {10, 10, 40, 20}},
        {"ar", {100, 0, 200, 30}, {60, 10, 90, 20}},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.Language);
        // Finds a block near the left side of what it is given.
        const auto found = ReadFromLeftToRight(createContext(test.Language), [&](const CDocumentModelContext& context) {
            EXPECT_EQ(context.GetRect(), test.Read);
            const int left = context.GetRect().left;
            const Vtl::CPtr<CFoundLayout> layout = new CFoundLayout;
            layout->Root->AddBlock(new CFoundTextBlock(Image::CreateRegion({left + 10, 10, left + 40, 20})));
            return layout;
        });
        ASSERT_EQ(found->GetBlocks().Size(), 1);
        EXPECT_EQ(found->GetBlocks()[0]->GetRect(), test.Found);
        // A reader's null must come through as null, mirrored or not.
        EXPECT_FALSE(ReadFromLeftToRight(createContext(test.Language), [](const auto&) { return nullptr; }));
    }
}

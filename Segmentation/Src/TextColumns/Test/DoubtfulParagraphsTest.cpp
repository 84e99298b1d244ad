/*
 * Checks which single lines a column drops as doubtful when they lie far from its body text, stick
 * out of it or are too small. Each case builds a fresh column of one body paragraph and one loose
 * line, and counts what is left.
 */
#include "Text/Test/TextLines.h"
#include "TextColumns/TextColumnDocumentModelObject.h"

#include <gtest/gtest.h>

using namespace Velmora;

// Single lines that no rule has placed, above and beside text in the columns 200 to 600 that begins at row 500.
TEST(DoubtfulParagraphs, Remove)
{
    // The text lines are 20 high, so a line that ends at row 300 is exactly ten heights above row
    // 500, and one that ends at 299 is too far. The line at 560 stays because it shares the
    // columns up to 600 with the text.
    const struct {
        const char* what;
        CSRect line;
        int textQuality;
        bool stays;
    } cases[] = {
        {"ten line heights above it", {200, 280, 400, 300}, 300, true},
        {"further above it", {200, 279, 400, 299}, 300, false},
        {"further above it, but sure text", {200, 100, 400, 120}, 1024, true},
        {"sticking out at the end of the column", {150, 400, 400, 420}, 300, false},
        {"within the column, but beside the text", {605, 540, 700, 560}, 300, false},
        {"within the column", {560, 540, 700, 560}, 300, true},
        {"too low", {200, 540, 400, 551}, 300, false},
    };
    for (const auto& [what, rect, textQuality, stays] : cases) {
        SCOPED_TRACE(what);
        const auto page = ::Test::CreateBlankPage();
        const auto column = CTextColumnDocumentModelObject::Create(page);
        const auto text = ::Test::MakeParagraph(
            ::Test::MakeLines(*page, {{200, 500, 600, 520}, {200, 530, 600, 550}, {200, 560, 600, 580},
                                         {200, 590, 600, 610}, {200, 620, 600, 640}}),
            TA_LeftAndRight);
        // Only the text gets an origin here; the loose line below is left without one.
        text->SetOrigin(TParagraphOrigin::Body);
        column->AddObject(text);

        const auto word = ::Test::PlaceWord(rect);
        word->TextQuality = CQuality(textQuality);
        const auto line = CLineDocumentModelObject::Create(page);
        line->SetVertRange(rect.top, rect.bottom);
        line->AddFragment(word);
        line->Calculate();
        column->AddObject(CParagraphDocumentModelObject::FromLine(line, TA_Left));

        column->RemoveDoubtfulParagraphs(/*allowSmallLines*/ false);
        // GetObjects needs a filled column, so Fill comes after the removal.
        column->Fill();
        EXPECT_EQ(column->GetObjects().Size(), stays ? 2 : 1);
    }
}

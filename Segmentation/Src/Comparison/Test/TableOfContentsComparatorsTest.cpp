/*
 * Checks two penalties that concern tables of contents: one against a letter whose rival is a good
 * table of contents, the other against margin notes that may be the page numbers of one. Each
 * comparator wraps a penalty function, and GetVote gives a positive number when the second reading
 * is the one to lose. The second test builds its readings with lambdas that share one context, so
 * that their columns and lines belong to the same page.
 */
#include "Comparison/Letters/TableOfContentsComparators.h"

#include "Comparison/Test/MadeInstances.h"
#include "PageModels/MarginText/MarginTextDocumentModelInstance.h"
#include "PageModels/MultiColumn/MultyColumnDocumentModelInstance.h"
#include "TextColumns/Test/MadeColumn.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Test::ContextOf;
using Test::GetVote;
using Test::MakeInstance;

TEST(TableOfContentsComparators, AGoodOneIsNoLetter)
{
    const auto context = ContextOf();
    const auto letter = MakeInstance(context, 1024, {.Kind = DMK_BusinessLetterModel});
    const CInstancesComparatorByPenalty<PenalizeContentsAsLetter> comparator(context);
    // From 1024 to 768 the vote halves, and at 400 nothing is left of it: a poor table of contents
    // is no argument against the letter.
    for (const auto& [quality, vote] : {std::pair(1024, 20), std::pair(768, 10), std::pair(400, 0)}) {
        const auto contents = MakeInstance(context, quality, {.Kind = DMK_TableOfContentsModel});
        EXPECT_EQ(GetVote(comparator, *contents, *letter), vote);
    }
    EXPECT_EQ(GetVote(comparator, *letter, *letter), 0);
}

TEST(TableOfContentsComparators, ItsPageNumbersAreNoNotes)
{
    const auto context = ContextOf();
    const auto& page = context.PageObjects;
    const auto makeColumn = [&](int left, int right) {
        return ::Test::MakeColumn(page, {{left, 100, right, 110}, {left, 120, right, 130}});
    };
    const auto withNotes = [&](const auto& left, const auto& right) -> Vtl::CPtr<CDocumentModelInstance> {
        return new CMarginTextDocumentModelInstance(
            *::Test::CreateIdleGenerator(context), CQuality(500), left, right, MakeInstance(context, 500));
    };
    // The numbers end at 800, so 775, 744 and 700 make them 25, 56 and 100 pixels wide.
    const auto withContents = [&](int numbersLeft) {
        const auto contents = CTableOfContentsDocumentModelObject::Create(page);
        for (const int top : {100, 120}) {
            contents->AddEntry({::Test::MakeLineOfWords(*page, {{300, top, 600, top + 10}}),
                ::Test::MakeLineOfWords(*page, {{numbersLeft, top, 800, top + 10}})});
        }
        contents->Update(*context.GetRegion());
        const auto column = CTextColumnDocumentModelObject::Create(page);
        column->AddObject(contents);
        column->Fill();
        return MakeInstance(context, 500, {.Objects = {column}});
    };
    const auto aboveColumns = [&](const auto& upper) -> Vtl::CPtr<CDocumentModelInstance> {
        return new CMultyColumnDocumentModelInstance(*::Test::CreateIdleGenerator(context), CQuality(500),
            {makeColumn(300, 500), makeColumn(600, 800)}, {}, upper, nullptr);
    };
    // A null column stands for a margin without notes.
    const Vtl::CPtr<CTextColumnDocumentModelObject> none;
    const auto numbers = makeColumn(775, 800), half = makeColumn(700, 800), outside = makeColumn(100, 200);
    // The vote runs from 50 for numbers up to 31 pixels wide down to -25 for those of 81 and more.
    // At 56 pixels it is halfway, (50 - 25) / 2 = 12.5, which is rounded to 13.
    const struct {
        const char* what;
        Vtl::CPtr<CDocumentModelInstance> notes, other;
        int vote;
    } cases[] = {
        {"numbers", withNotes(none, numbers), withContents(775), 50},
        {"numbers in a wide column", withNotes(none, half), withContents(775), 50},
        {"56 pixels: 31 would be sure, 81 are none", withNotes(none, half), withContents(744), 13}, // 12.5
        {"wide ends of the lines", withNotes(none, half), withContents(700), -25},
        {"beside it", withNotes(outside, none), withContents(775), 0},
        {"the left one decides", withNotes(makeColumn(300, 400), numbers), withContents(700), -25},
        {"contents above columns", withNotes(none, numbers), aboveColumns(withContents(775)), 0},
        {"without contents", withNotes(none, numbers), MakeInstance(context, 500), 0},
        {"notes, too", withNotes(none, numbers), withNotes(none, half), 0},
    };
    const CInstancesComparatorByPenalty<PenalizeContentsAsMargin> comparator(context);
    // The notes go second, since they are what is penalized; a negative vote speaks for them.
    for (const auto& [what, notes, other, vote] : cases)
        EXPECT_EQ(GetVote(comparator, *other, *notes), vote) << what;
}

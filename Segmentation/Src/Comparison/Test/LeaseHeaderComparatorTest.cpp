/*
 * Checks the vote for a reading that keeps header lines of two far-apart words above the body
 * text, against rivals whose text starts at a given height. One lambda lays out such a page as a
 * single column, another gives the rival as one text block, and a table pairs them with the
 * expected votes. A positive vote speaks for the reading with the header.
 */
#include "Comparison/Letters/LeaseHeaderComparator.h"

#include "Comparison/Test/MadeInstances.h"
#include "PageModels/SingleColumn/SingleColumnDocumentModelInstance.h"
#include "TextColumns/Test/MadeColumn.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Test::ContextOf;
using Test::GetVote;
using Test::MakeInstance;

// Lines of 10 pixels in a column of 600. Each line that counts is as wide, and its words stand far apart.
TEST(LeaseHeader, MustNotGetLost)
{
    const auto context = ContextOf();
    const auto& page = context.PageObjects;
    struct CHeader {
        int NarrowLines = 0, WordSpace = 100, Gap = 30;
    };
    const auto print = [&](const CHeader& header) -> Vtl::CPtr<CDocumentModelInstance> {
        CLineObjects lines;
        int top = 100;
        for (int i = 0; i < header.NarrowLines; ++i, top += 12)
            lines.Add(::Test::MakeLineOfWords(*page, {{100, top, 300, top + 10}}));
        for (int i = 0; i < 3; ++i, top += 10 + header.Gap) {
            // The space is centred on 400, the middle of the column: with 100 pixels the words run
            // from 100 to 350 and from 450 to 700.
            const int middle = 400 - header.WordSpace / 2;
            lines.Add(::Test::MakeLineOfWords(
                *page, {{100, top, middle, top + 10}, {middle + header.WordSpace, top, 700, top + 10}}));
        }
        for (int i = 0; i < 30; ++i, top += 12)
            lines.Add(::Test::MakeLineOfWords(*page, {{100, top, 700, top + 10}}));
        const auto paragraph = ::Test::MakeParagraph(lines);
        paragraph->SetOrigin(TParagraphOrigin::Body);
        const auto column = CTextColumnDocumentModelObject::Create(page);
        column->AddObject(paragraph);
        column->Fill();
        column->SetRegion(Image::CreateRegion(column->GetRect()));
        return new CSingleColumnDocumentModelInstance(
            *::Test::CreateIdleGenerator(context), CQuality(500), column, CAnalyzedIncuts());
    };
    const auto withText = [&](int top) {
        return MakeInstance(context, 500, {.Blocks = {new CFoundTextBlock(Image::CreateRegion({100, top, 700, 900}))}});
    };
    // Without narrow lines the header is at 100, 140 and 180, so text from 150 misses its first
    // two lines. Text from 102 cuts just 2 pixels off the first one.
    const auto below = withText(150);
    // At 75 pixels half of the 16 is left, since (75 - 50) / (100 - 50) is a half. A Gap of 2
    // makes the step 12 pixels, the same as between the body lines.
    const struct {
        const char* what;
        Vtl::CPtr<CDocumentModelInstance> lease, other;
        int vote;
    } cases[] = {
        {"lost", print({}), below, 16},
        {"found", print({}), withText(102), 0},
        {"a narrow line above", print({.NarrowLines = 1}), below, 16},
        {"two", print({.NarrowLines = 2}), below, 11}, // 16 * 2 / 3
        {"four", print({.NarrowLines = 4}), below, 0},
        {"words at 75 pixels: 100 would be sure, 50 are usual", print({.WordSpace = 75}), below, 8},
        {"lines as close as the others", print({.Gap = 2}), below, 0},
        {"on an area of the page", ::Test::MakeCompoundPage(context, {print({})}), below, 16},
    };
    const CInstancesComparatorByPenalty<PenalizeLostLeaseHeader> comparator(context);
    for (const auto& [what, lease, other, vote] : cases)
        EXPECT_EQ(GetVote(comparator, *lease, *other), vote) << what;
}

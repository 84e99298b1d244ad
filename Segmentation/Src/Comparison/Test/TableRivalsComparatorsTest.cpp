/*
 * Checks two penalties for readings that miss a table where a rival has cells or a table: one for
 * leaving out boxes of independent cells, the other for finding pictures but not the table beside
 * them. Both votes shrink as the tables of the suspected reading cover more of the place. That
 * reading goes to GetVote second and loses by a positive vote.
 */
#include "Comparison/Tables/TableRivalsComparators.h"

#include "Comparison/Test/MadeInstances.h"
#include "Comparison/Test/MadeTable.h"
#include "ComplexPictures/ComplexPicturesDocumentModelInstance.h"
#include "PageModels/SingleColumn/SingleColumnDocumentModelInstance.h"
#include "Tables/IndependentCellsAgglomerate.h"
#include "Tables/Test/PlacedTable.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Test::ContextOf;
using Test::GetVote;
using Test::MakeInstance;
using Test::MakeTable;

TEST(TableRivals, BoxesOfCellsWantATableInTheirPlace)
{
    const auto context = ContextOf();
    const CSRect box(100, 100, 300, 200);
    const auto column = CTextColumnDocumentModelObject::Create(context.PageObjects);
    column->AddObject(new CIndependentCellsAgglomerate(
        ::Test::PlaceTable(::Test::CPlacedPage(), box), CQuality::BestQuality, context.PageObjects));
    column->Fill();
    column->SetRegion(Image::CreateRegion(box));
    const Vtl::CPtr<CDocumentModelInstance> withBox = new CSingleColumnDocumentModelInstance(
        *::Test::CreateIdleGenerator(context), CQuality(500), column, CAnalyzedIncuts());

    const CInstancesComparatorByPenalty<PenalizeLostAgglomerates> comparator(context);
    const auto vote = [&](const CFoundBlocks& blocks) {
        return GetVote(comparator, *withBox, *MakeInstance(context, 500, {.Blocks = blocks}));
    };
    // An empty place and plain text in it cost the same, for it takes a table to make up for the
    // box.
    EXPECT_EQ(vote({}), 25);
    EXPECT_EQ(vote({new CFoundTextBlock(Image::CreateRegion(box))}), 25);
    // Reaches to 200 and so covers half of the box, which runs from 100 to 300.
    EXPECT_EQ(vote({MakeTable({0, 0, 200, 500})}), 13); // 12.5
    // Together they cover the whole box. One by one they hold 100 and 150 of its 200 columns,
    // which adds up to more than all of it, yet the vote stays at 0.
    EXPECT_EQ(vote({MakeTable({0, 0, 200, 500}), MakeTable({150, 0, 300, 500})}), 0) << "they overlap";
}

TEST(TableRivals, PicturesLoseWhatIsATableBesideThem)
{
    const auto context = ContextOf();
    const auto makePictures = [&](const CSRect& rect, const CFoundBlocks& blocks = {}) {
        const CPictureObjects pictures(
            1, CPictureDocumentModelObject::Create(Image::CreateRegion(rect), context.PageObjects));
        return Vtl::CPtr<CDocumentModelInstance>(new CComplexPicturesDocumentModelInstance(
            *::Test::CreateIdleGenerator(context), CQuality(500), {.Pictures = pictures, .Blocks = blocks}));
    };
    // half is the left half of table, and elsewhere touches neither. A table found in half of the
    // place halves the vote, from 32 to 16, and one in all of it leaves 1; a picture on half of
    // the place is enough for 0.
    const CSRect table(100, 100, 300, 200), half(100, 100, 200, 200), elsewhere(500, 500, 600, 600);
    const auto withTable = MakeInstance(context, 500, {.Blocks = {MakeTable(table)}});
    const struct {
        const char* what;
        Vtl::CPtr<CDocumentModelInstance> pictures;
        int vote;
    } cases[] = {
        {"text there", makePictures(elsewhere), 32},
        {"half of it found", makePictures(elsewhere, {MakeTable(half)}), 16},
        {"all of it found", makePictures(elsewhere, {MakeTable(table)}), 1},
        {"a picture there", makePictures(half), 0},
        {"in an area of the page", ::Test::MakeCompoundPage(context, {makePictures(elsewhere)}), 32},
        {"no pictures", MakeInstance(context, 500), 0},
    };
    const CInstancesComparatorByPenalty<PenalizeTablesAmongPictures> comparator(context);
    for (const auto& [what, pictures, vote] : cases)
        EXPECT_EQ(GetVote(comparator, *withTable, *pictures), vote) << what;
}

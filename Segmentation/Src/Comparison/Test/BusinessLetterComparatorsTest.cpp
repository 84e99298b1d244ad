/*
 * Checks the vote between a letter that has nothing but a seal and rivals that show something
 * else, or nothing, in its place. The letter stays the same in all cases and is always the first
 * of the two; the small helpers build rivals that differ in the kind of block or in its place. A
 * rival with nothing there gives 32, and one that accounts for the seal in its own way gives 0 or
 * less.
 */
#include "Comparison/Letters/BusinessLetterComparators.h"

#include "BusinessPages/BusinessLetter/BusinessLetterDocumentModelInstance.h"
#include "Comparison/Test/MadeInstances.h"
#include "FoundLayout/FoundTableBlock.h"
#include "PageModels/MultiColumn/MultyColumnDocumentModelInstance.h"
#include "TextColumns/Test/MadeColumn.h"

#include <gtest/gtest.h>

using namespace Velmora;
using Test::ContextOf;
using Test::GetVote;
using Test::MakeCompoundPage;
using Test::MakeInstance;

TEST(BusinessLetterComparators, AskWhatElseStandsInPlaceOfASeal)
{
    const auto context = ContextOf();
    const CPictureObjects seal(
        1, CPictureDocumentModelObject::Create(Image::CreateRegion({100, 100, 200, 200}), context.PageObjects));
    const auto write = [&](const CPictureObjects& pictures) -> Vtl::CPtr<CDocumentModelInstance> {
        return new CBusinessLetterDocumentModelInstance(
            *::Test::CreateIdleGenerator(context), CQuality::BestQuality, {}, {}, pictures);
    };
    const auto letter = write(seal);
    const auto withBlock = [&](const Vtl::CPtr<CFoundBlock>& block) {
        return MakeInstance(context, 500, {.Blocks = {block}});
    };
    // The seal is 100 x 100 pixels. The frame from x = 150 on cuts it in half and gives 32 as if
    // nothing were there; the one of 200 x 102 pixels holds it with about twice its area and gives
    // -16.
    const auto withPicture = [&](const CSRect& rect, bool isFramed) {
        return withBlock(new CFoundPictureBlock(Image::CreateRegion(rect), {.IsFramed = isFramed}));
    };
    const auto withLine = [&](const CSRect& line) -> Vtl::CPtr<CDocumentModelInstance> {
        return new CSingleColumnDocumentModelInstance(
            *::Test::CreateIdleGenerator(context), CQuality(500), ::Test::MakeColumn(context.PageObjects, {line}), {});
    };
    const CSRect textOverSeal(90, 90, 400, 210);
    // The two columns stand at y = 400, clear of the seal, so only the title lies over it. The
    // same line that gives -20 as a single column gives 32 as a title.
    const auto underTitle = [&](const CSRect& title) -> Vtl::CPtr<CDocumentModelInstance> {
        return new CMultyColumnDocumentModelInstance(*::Test::CreateIdleGenerator(context), CQuality(500),
            {::Test::MakeColumn(context.PageObjects, {{0, 400, 300, 420}}),
                ::Test::MakeColumn(context.PageObjects, {{400, 400, 700, 420}})},
            {}, withLine(title), nullptr);
    };
    // The text is a block without a column. That counts as text over the seal, -20, only while the
    // reading stands for itself; within a compound page it gives 32.
    const auto readWithoutColumns = MakeInstance(
        context, 500, {.Kind = DMK_EmergencyModel, .Blocks = {new CFoundTextBlock(Image::CreateRegion(textOverSeal))}});
    const struct {
        const char* what;
        Vtl::CPtr<CDocumentModelInstance> rival;
        int vote;
    } cases[] = {
        {"nothing", MakeInstance(context, 500), 32},
        {"the same", withPicture({90, 90, 210, 210}, false), 0},
        {"a framed picture that cuts through it", withPicture({150, 90, 290, 210}, true), 32},
        {"a framed picture that holds it and as much again", withPicture({50, 99, 250, 201}, true), -16},
        {"a mark", withBlock(new CFoundHandwrittenMarkBlock(Image::CreateRegion({90, 90, 210, 210}))), 0},
        {"a table", withBlock(new CFoundTableBlock({99, 99, 300, 300}, {}, {})), -16},
        {"a line of large text", withLine(textOverSeal), -20},
        {"a line in an area of the page", MakeCompoundPage(context, {withLine(textOverSeal)}), -20},
        {"a title above several columns", underTitle(textOverSeal), 32},
        {"a text that is in no column", readWithoutColumns, -20},
        {"the same in an area of the page", MakeCompoundPage(context, {readWithoutColumns}), 32},
        {"another letter", write({}), 0},
    };
    const CInstancesComparatorByPenalty<PenalizeLostSeals> comparator(context);
    for (const auto& [what, rival, vote] : cases)
        EXPECT_EQ(GetVote(comparator, *letter, *rival), vote) << what;
}

/*
 * Builds layouts and tables by hand, copies them with CopyObject and checks that the copy is
 * equal, replaces what the target held before, and shares no blocks or records with the source.
 * The first test then changes the copy and looks at the source again, so its comparisons must come
 * before its changes.
 */
#include "Platform/Document/Layout.h"
#include "Platform/Vantle/Registry.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

using namespace Corvaine;
using Image::CreateRegion;
using Vtl::CPtr;
using Vtl::CreateObject;

// A text block and a box of separators in a container in a layout: whatever is then changed in the copy stays there.
TEST(Layout, IsCopiedDownToTheLastRecord)
{
    const auto layout = CreateObject<ILayout>(u"Corvaine.Layout");
    const auto container = CreateObject<IContainerBlock>(u"Corvaine.ContainerBlock");
    const auto text = CreateObject<ITextBlock>(u"Corvaine.TextBlock");
    const auto box = CreateObject<ISeparatorsBoxBlock>(u"Corvaine.SeparatorsBoxBlock");
    const auto separator = CreateObject<ISeparatorBlock>(u"Corvaine.SeparatorBlock");
    // The nesting is root, container, then text and box, with the separator inside the box, so the
    // copy has to go down through each kind of holder.
    layout->GetRoot()->GetBlocks()->Add(container);
    container->GetBlocks()->Add(text);
    container->GetBlocks()->Add(box);
    box->Separators.Add(separator);
    text->Region = CreateRegion({0, 0, 10, 10});
    // Each nested record gets a value of its own, by which the copy is recognised below.
    text->LanguageInfo->Languages = {"en"};
    text->TextOrientation->Rotation = RT_Clockwise;
    text->AnalysisParams->LanguageMode = 2;
    separator->Region = CreateRegion({0, 20, 10, 22});
    const CPtr<Vtl::IObject> hostObject = new ILanguageInfo;
    layout->Properties = hostObject;

    const auto copy = CreateObject<ILayout>(u"Corvaine.Layout");
    // The target starts with a block of another type. If copying added to the list instead of
    // replacing it, the root would have two blocks afterwards.
    copy->GetRoot()->GetBlocks()->Add(CreateObject<IBlock>(u"Corvaine.TableBlock")); // goes
    Vtl::CopyObject(*layout, *copy);

    // The host's object is the exception: the copy points to the same one.
    EXPECT_EQ(copy->Properties, hostObject);
    ASSERT_EQ(copy->GetRoot()->GetBlocks()->Size(), 1);
    // A reference to the list in the copied container, not a list of its own, so clearing it below
    // really empties the copy.
    auto& blocks = *copy->GetRoot()->GetBlocks()->front()->GetBlocks();
    ASSERT_EQ(blocks.Size(), 2);

    const auto textCopy = Vtl::CheckedCast<ITextBlock>(blocks[0]);
    EXPECT_EQ(textCopy->LanguageInfo->Languages, text->LanguageInfo->Languages);
    EXPECT_EQ(textCopy->AnalysisParams->LanguageMode, 2);
    EXPECT_TRUE(*textCopy->TextOrientation == *text->TextOrientation);
    EXPECT_TRUE(textCopy->Region->IsEqualTo(*text->Region));

    // From here on only the copy is changed, at each level: region, languages, rotation,
    // parameters, the separator in the box and at last the list of blocks. A record that both
    // layouts shared would show up in the checks of the source that follow.
    textCopy->Region->Inflate(5, 5);
    textCopy->LanguageInfo->Languages.clear();
    textCopy->TextOrientation->Rotation = RT_None;
    textCopy->AnalysisParams->LanguageMode = 0;
    Vtl::CheckedCast<ISeparatorsBoxBlock>(blocks[1])->Separators[0]->Region->Inflate(5, 5);
    blocks.clear();
    EXPECT_EQ(text->Region->GetBoundingRect(), (Vtl::CRect{0, 0, 10, 10}));
    EXPECT_EQ(text->LanguageInfo->Languages.size(), 1u);
    EXPECT_EQ(text->TextOrientation->Rotation, RT_Clockwise);
    EXPECT_EQ(text->AnalysisParams->LanguageMode, 2);
    EXPECT_EQ(separator->Region->GetBoundingRect(), (Vtl::CRect{0, 20, 10, 22}));
    // The copy's list was cleared, and the source still has its text and its box.
    EXPECT_EQ(container->GetBlocks()->Size(), 2);
}

TEST(Layout, TablesAreCopied)
{
    const auto table = CreateObject<ITableBlock>(u"Corvaine.TableBlock");
    table->Region = CreateRegion({0, 0, 30, 10});
    // The separator at 20 parts the table's width of 30 into two columns, and each gets one cell.
    // The column is the first argument of AddCellSpan, as the check of Cells[1] shows.
    table->AddVerticalSeparator(20);
    table->AddCellSpan(0, 1, 0, 1);
    table->AddCellSpan(1, 1, 0, 1);
    table->AnalysisParams = new ITextBlockAnalysisParams;

    const auto copy = CreateObject<ITableBlock>(u"Corvaine.TableBlock");
    // The source has no horizontal separators, so the copy must end with none: an empty list
    // replaces a full one too.
    copy->AddHorizontalSeparator(5); // goes
    Vtl::CopyObject(*table, *copy);
    EXPECT_TRUE(copy->HorizontalSeparators.empty());
    EXPECT_EQ(copy->VerticalSeparators, Vtl::CArray<int>{20});
    ASSERT_EQ(copy->Cells.Size(), 2);
    EXPECT_EQ(copy->Cells[1].Column, 1);
    EXPECT_TRUE(copy->Region->IsEqualTo(*table->Region));
    // The regions are equal but must be two objects, or inflating one would change the other.
    EXPECT_NE(copy->Region, table->Region);
    EXPECT_NE(copy->AnalysisParams, table->AnalysisParams);
    // The source was given no orientation, and the copy must not make one up.
    EXPECT_EQ(copy->TextOrientation, nullptr);

    const auto text = CreateObject<ITextBlock>(u"Corvaine.TextBlock");
    // A text block can't be copied onto a table.
    EXPECT_EQ(ThrownError([&] { Vtl::CopyObject(*text, *copy); }), "InternalError");
}

/*
 * Tests CExportServices on small trees of host blocks that are built by hand. One group of tests
 * checks which cell detections are requested for a table and what the detection then writes into
 * cells and text blocks. The other spoils valid trees and layouts and expects the validity checks
 * to notice. The services change the blocks in place, so the tests read the results from the same
 * objects that they passed in.
 */
#include "FoundLayout/ExportServices.h"

#include "Platform/Vantle/Setup.h"
#include "Toolset/Test/PlacedPage.h"

#include <gtest/gtest.h>

namespace Velmora {
namespace {

using namespace Corvaine;

// Stands for a recogniser that is ready for use; the plain IRecognizer serves as the one that is
// not.
class CAvailableRecognizer : public IRecognizer {
public:
    bool IsAvailable() const override { return true; }
};

// Gives the block a region and a mode, without which IsValidBlock would refuse it. The block is
// returned so that calls can be nested to build deeper trees.
template<class TBlock>
Vtl::CPtr<TBlock> addHostBlock(IBlock& container, const Vtl::CRect& rect = {0, 0, 200, 100})
{
    const Vtl::CPtr<TBlock> block = new TBlock;
    block->Region = Image::CreateRegion(rect);
    block->BlockMode = 1;
    container.GetBlocks()->Add(block);
    return block;
}

TEST(ExportServices, CellsAreExaminedAsFarAsAskedAndPossible)
{
    ::Test::CPlacedPage source;
    // This inverted word lies in the left cell of the table below, which spans x from 0 to 100.
    source.AddSolid({10, 10, 90, 30}, 1024, 0)->IsInverted = true;
    // The vertical word, at x from 110 to 130, lies in the right cell, so each detection has a
    // cell of its own to change.
    const Vtl::CPtr<CWordFragment> verticalWord = new CWordFragment(CSRect(110, 10, 130, 90));
    verticalWord->IsVertical = true;
    verticalWord->TextQuality = CQuality::BestQuality;
    source.Content->VertWordFragments->Add(verticalWord);
    const auto page = source.Create();

    const Vtl::CPtr<IRecognizer> none = new IRecognizer, available = new CAvailableRecognizer;
    // The last two columns are what is expected. The third case shows that inversion is detected
    // without an available recogniser, while orientation is not.
    const struct {
        const char* what;
        bool asksInversion, asksOrientation;
        const Vtl::CPtr<IRecognizer>& recognizer;
        bool detectsInversion, detectsOrientation;
    } cases[] = {
        {"nothing asked", false, false, available, false, false},
        {"orientation", false, true, available, false, true},
        {"both, but no recogniser", true, true, none, true, false},
    };
    for (const auto& [what, asksInversion, asksOrientation, recognizer, detectsInversion, detectsOrientation] : cases) {
        SCOPED_TRACE(what);
        const Vtl::CPtr<CTableAnalysisParams> tableParams = new CTableAnalysisParams;
        tableParams->Set(TTableOption::DetectCellsInversion, asksInversion);
        tableParams->Set(TTableOption::DetectCellsOrientation, asksOrientation);
        const CSessionArguments session{page, recognizer, new CPageAnalysisParams, tableParams};
        const CExportServices services(session);

        IContainerBlock root;
        const auto table = addHostBlock<ITableBlock>(root);
        // The table is 200 pixels wide, so the separator makes two columns of 100; cell 0 is the
        // left one and cell 1 the right one.
        table->AddVerticalSeparator(100);
        table->AddCellSpan(0, 1, 0, 1);
        table->AddCellSpan(1, 1, 0, 1);
        services.SetCellAnalysisParams(*table);
        // An inversion of -1 and a missing orientation mean that the value is still to be
        // detected.
        EXPECT_EQ(table->Inverted, detectsInversion ? -1 : 0);
        EXPECT_EQ(table->AnalysisParams->InversionMode, detectsInversion);
        EXPECT_EQ(table->TextOrientation == nullptr, detectsOrientation);
        EXPECT_EQ(table->AnalysisParams->OrientationMode, detectsOrientation);

        // Despite its name, this call is expected to settle the inversion of cells too, as far as
        // the table's parameters ask for it.
        services.DetectOrientationInBlocks(root);
        EXPECT_EQ(table->Cells[0].Inverted, detectsInversion);
        EXPECT_EQ(table->Cells[1].Rotation != RT_None, detectsOrientation);
    }
}

// The setting counts as it was at the first question, so it is tried in a process that starts afresh.
TEST(ExportServices, AnalysisOfHeadersLeavesCellsAlone)
{
    // Runs in the child process. The setting is written before anything else, as a later change
    // would have no effect once it has been read.
    const auto countDetections = [] {
        Vtl::CSetup::SetString(u"Velmora.Segmentation\\TableHeaderAnalyzer", u"Final.AnalyzeOnlyHeader", u"1");
        const Vtl::CPtr<CTableAnalysisParams> params = new CTableAnalysisParams;
        params->Set(TTableOption::DetectCellsInversion, true);
        params->Set(TTableOption::DetectCellsOrientation, true);
        ITableBlock table;
        const CSessionArguments session{
            ::Test::CPlacedPage().Create(), new CAvailableRecognizer, new CPageAnalysisParams, params};
        CExportServices(session).SetCellAnalysisParams(table);
        // A requested detection has mode 1, as the test above shows, so the exit code would be 1
        // or 2 if the header setting were ignored.
        return table.AnalysisParams->InversionMode + table.AnalysisParams->OrientationMode;
    };
    // This style runs the test binary again for the child. A mere fork would inherit whatever
    // setting earlier tests had already made the process remember.
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    EXPECT_EXIT(std::_Exit(countDetections()), testing::ExitedWithCode(0), "");
}

// The unknown block sits in a nested container, so the search must descend, while the known
// rotation must survive it.
TEST(ExportServices, OnlyUnknownRotationsAreDetected)
{
    IContainerBlock root;
    const auto known = addHostBlock<ITextBlock>(root);
    known->TextOrientation->Rotation = RT_UpsideDown;
    const auto unknown = addHostBlock<ITextBlock>(*addHostBlock<IContainerBlock>(root));
    unknown->TextOrientation->Rotation = RT_Unknown;

    const CSessionArguments session{
        ::Test::CPlacedPage().Create(), new IRecognizer, new CPageAnalysisParams, new CTableAnalysisParams};
    CExportServices(session).DetectOrientationInBlocks(root);
    EXPECT_EQ(known->TextOrientation->Rotation, RT_UpsideDown);
    EXPECT_EQ(unknown->TextOrientation->Rotation, RT_CounterClockwise);
}

// Each case spoils one property of a text two levels below the checked block. The tree is checked
// before that as well, so a failure afterwards can be due to nothing but the spoiled property.
TEST(ExportServices, OneFaultyBlockMakesTheTreeInvalid)
{
    const struct {
        const char* what;
        void (*spoil)(ITextBlock&);
    } cases[] = {
        {"no mode", [](ITextBlock& text) { text.BlockMode = -1; }},
        {"no region", [](ITextBlock& text) { text.Region = nullptr; }},
        {"empty region", [](ITextBlock& text) { text.Region->SetRect({}); }},
        {"no language mode", [](ITextBlock& text) { text.AnalysisParams->LanguageMode = -1; }},
        {"unknown rotation", [](ITextBlock& text) { text.TextOrientation->Rotation = RT_Unknown; }},
        {"unknown direction", [](ITextBlock& text) { text.TextOrientation->Direction = -1; }},
        {"orientation left to detect", [](ITextBlock& text) { text.AnalysisParams->OrientationMode = 1; }},
        {"unknown inversion", [](ITextBlock& text) { text.Inverted = -1; }},
        {"inversion left to detect", [](ITextBlock& text) { text.AnalysisParams->InversionMode = 1; }},
    };
    for (const auto& [what, spoil] : cases) {
        SCOPED_TRACE(what);
        IContainerBlock parent;
        const auto tree = addHostBlock<IContainerBlock>(parent);
        // Separators get no more than a region and a mode, and the tree must be valid with that.
        addHostBlock<ISeparatorBlock>(*tree);
        addHostBlock<ISeparatorsBoxBlock>(*tree);
        const auto text = addHostBlock<ITextBlock>(*addHostBlock<IContainerBlock>(*tree));
        // Neither value may be -1 in a valid text, as two of the cases above show.
        text->AnalysisParams->LanguageMode = text->Inverted = 0;
        EXPECT_TRUE(CExportServices::IsValidBlock(*tree));
        spoil(*text);
        EXPECT_FALSE(CExportServices::IsValidBlock(*tree));
    }
}

TEST(ExportServices, RootWithoutBlocksMayHaveAnEmptyRegion)
{
    const ILayout layout;
    IContainerBlock& root = *layout.GetRoot();
    root.BlockMode = 1;
    root.Region = Image::CreateRegion({});
    EXPECT_TRUE(CExportServices::IsValidLayout(layout));
    // The picture has a region and a mode of its own; what has changed for the root is that it now
    // holds a block while its region is still empty.
    addHostBlock<IRasterPictureBlock>(root);
    EXPECT_FALSE(CExportServices::IsValidLayout(layout));
}

}
}

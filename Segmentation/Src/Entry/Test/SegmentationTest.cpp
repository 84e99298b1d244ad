#include "Entry/Segmentation.h"

#include "Context/PageAnalysisParams.h"
#include "Context/TableAnalysisParams.h"
#include "Platform/Vantle/Registry.h"
#include "Toolset/Test/DrawnPage.h"

#include <gtest/gtest.h>

using namespace Velmora;

namespace {

struct CArguments {
    Vtl::CPtr<Corvaine::IPageObjects> Page = Corvaine::IPageObjects::Create(Test::DrawPage({"AAA BB"}));
    Vtl::CPtr<Corvaine::IRecognizer> Recognizer = new Corvaine::IRecognizer;
    Vtl::CPtr<IPageAnalysisParams> PageParams = Vtl::CreateObject<IPageAnalysisParams>(u"Velmora.PageAnalysisParams");
    Vtl::CPtr<ITableAnalysisParams> TableParams =
        Vtl::CreateObject<ITableAnalysisParams>(u"Velmora.TableAnalysisParams");

    Vtl::CPtr<ISegmentationSession> CreateSession(ISegmentation& segmentation) const
    {
        return segmentation.CreateSegmentationSession(Page, Recognizer, PageParams, TableParams);
    }
};

}

TEST(Segmentation, NamesTheFirstBadArgument)
{
    const auto segmentation = Vtl::CreateObject<ISegmentation>(u"Velmora.Segmentation");
    const struct {
        const char16_t* Number;
        std::function<void(CArguments&)> Spoil;
    } cases[] = {
        {u"0",
            [](CArguments& arguments) {
                arguments.Page = nullptr;
                arguments.Recognizer = nullptr;
            }},
        {u"1", [](CArguments& arguments) { arguments.Recognizer = nullptr; }},
        {u"2", [](CArguments& arguments) { arguments.PageParams->SetAnalysisMode(5); }},
        {u"3", [](CArguments& arguments) { arguments.TableParams = nullptr; }},
    };
    for (const auto& [number, spoil] : cases) {
        CArguments arguments;
        spoil(arguments);
        try {
            arguments.CreateSession(*segmentation);
            FAIL() << "Argument " << Vtl::ToUtf8(number) << " was accepted";
        } catch (Vtl::CException* exception) {
            EXPECT_EQ(exception->Name, u"ERR_VM__SEGMENTATION__BAD_PARAM_CALL");
            EXPECT_EQ(exception->Texts[1], u"CreateSegmentationSession");
            EXPECT_EQ(exception->Texts[2], number);
            delete exception;
        }
    }
}

TEST(Segmentation, ReusesALiveSessionWithEqualArguments)
{
    const auto segmentation = Vtl::CreateObject<ISegmentation>(u"Velmora.Segmentation");
    EXPECT_EQ(segmentation, Vtl::CreateObject<ISegmentation>(u"Velmora.Segmentation")) << "One object a process";
    CArguments arguments;
    const auto session = arguments.CreateSession(*segmentation);
    arguments.PageParams = arguments.PageParams->Clone();
    EXPECT_EQ(arguments.CreateSession(*segmentation), session);
    arguments.PageParams->SetAnalysisMode(AM_Greedy);
    EXPECT_NE(arguments.CreateSession(*segmentation), session);
}

// The host may release its objects in any order, and use what it got when the library's heap is gone.
TEST(Segmentation, SessionsAndLayoutsOutliveTheEntryObject)
{
    auto segmentation = Vtl::CreateObject<ISegmentation>(u"Velmora.Segmentation");
    auto session = CArguments().CreateSession(*segmentation);
    segmentation = nullptr;
    const auto layout = Vtl::CreateObject<Corvaine::ILayout>(u"Corvaine.Layout");
    session->AnalyzeRegion(nullptr, nullptr, layout, nullptr);
    session = nullptr;
    EXPECT_TRUE(layout->GetRoot()->GetBlocks()->empty());
}

/*
 * Plays the host for tests: it supplies a page and valid arguments, opens a session, runs an
 * analysis and turns the layout into a short text to compare. A test usually changes some fields
 * of CArguments, calls CreateSession, passes the session to Analyze and describes what comes back.
 * CCallback can be handed to Analyze to steer or record the progress calls.
 */
#pragma once

#include "Context/PageAnalysisParams.h"
#include "Context/TableAnalysisParams.h"
#include "Entry/Segmentation.h"
#include "Platform/Vantle/Registry.h"
#include "Toolset/Test/DrawnPage.h"

#include <gtest/gtest.h>

#include <functional>

// What a host brings along, for the tests that call the library as one.

namespace Test {

// Two columns of text over a rule and a frame.
inline Vtl::CPtr<Velmora::CPageContent> DrawColumnsAndRules()
{
    return DrawPage({
        "                              ",
        " AAA BBB             DDD EEE  ",
        "                              ",
        " GG HHHH             JJJJ KK  ",
        "                              ",
        " MMM NNN             PP QQQQ  ",
        "                              ",
        " ---------------------------- ",
        "                              ",
        "                              ",
        "                  +--------+  ",
        "                  |        |  ",
        "                  |        |  ",
        "                  |        |  ",
        "                  +--------+  ",
        "                              ",
    });
}

inline Vtl::CPtr<Velmora::ISegmentation> GetSegmentation()
{
    return Vtl::CreateObject<Velmora::ISegmentation>(u"Velmora.Segmentation");
}

inline Vtl::CPtr<Corvaine::ILayout> CreateLayout()
{
    return Vtl::CreateObject<Corvaine::ILayout>(u"Corvaine.Layout");
}

// An aggregate, so a test can name just the fields it replaces, as in {.Page = page}. The objects
// are made once and kept, so repeated calls of CreateSession pass the same pointers.
struct CArguments {
    Vtl::CPtr<Corvaine::IPageObjects> Page = Corvaine::IPageObjects::Create(DrawColumnsAndRules());
    Vtl::CPtr<Corvaine::IRecognizer> Recognizer = new Corvaine::IRecognizer;
    Vtl::CPtr<Velmora::IPageAnalysisParams> PageParams = GetSegmentation()->CreatePageAnalysisParams();
    Vtl::CPtr<Velmora::ITableAnalysisParams> TableParams = GetSegmentation()->CreateTableAnalysisParams();

    Vtl::CPtr<Velmora::ISegmentationSession> CreateSession() const
    {
        return GetSegmentation()->CreateSegmentationSession(Page, Recognizer, PageParams, TableParams);
    }
};

// The session fills the layout in place. If the callback cancels the analysis, no error comes out
// and the layout is returned as it was created.
inline Vtl::CPtr<Corvaine::ILayout> Analyze(
    Velmora::ISegmentationSession& session, const Vtl::CPtr<Corvaine::IProgressCallback>& callback = nullptr)
{
    const auto layout = CreateLayout();
    session.AnalyzeRegion(nullptr, nullptr, layout, callback);
    return layout;
}

class CCallback : public Corvaine::IProgressCallback {
public:
    // Gets the number of the question, so [](int question) { return question < 3; } agrees to
    // questions 0, 1 and 2 and stops at the fourth.
    std::function<bool(int question)> Answer = [](int) { return true; }; // questions count from 0
    int QuestionsCount = 0;
    std::vector<int> Notices;

    // Passes on the count before raising it, so QuestionsCount afterwards tells how many questions
    // were asked.
    bool ShouldContinue(int) override { return Answer(QuestionsCount++); }
    void Notify(int code, const Vtl::CUnicodeString&, const Vtl::CPtr<Vtl::IObject>&) override
    {
        EXPECT_EQ(Vtl::CMemoryManagerSwitcher::CurrentManager(), manager);
        Notices.push_back(code);
    }

private:
    // Taken when the callback is made, on the host's side. Notify expects the same manager to be
    // current, so the library has to switch back to it before calling out.
    const Vtl::IMemoryManager* const manager = Vtl::CMemoryManagerSwitcher::CurrentManager();
};

// All but the containers, in reading order: "text rule", or with their places "text:8:8:112:42 rule:...".
inline std::string DescribeBlocks(Corvaine::IBlock& block, bool withRects)
{
    // A container adds no word of its own, only those of its children, and an empty one gives an
    // empty string.
    if (const auto children = block.GetBlocks()) {
        std::string text;
        for (Corvaine::IBlock* child : *children)
            text.append(text.empty() ? "" : " ").append(DescribeBlocks(*child, withRects));
        return text;
    }
    // Looked up by GetType(), so the names must keep the order of the block types, counted from 0.
    const char* const names[] = {"", "text", "table", "picture", "drawing", "rule", "box"};
    std::string text = names[block.GetType()];
    const Vtl::CRect rect = block.Region->GetBoundingRect();
    if (withRects) {
        for (const int side : {rect.left, rect.top, rect.right, rect.bottom})
            text.append(":").append(std::to_string(side));
    }
    return text;
}
inline std::string KindsOf(const Corvaine::ILayout& layout)
{
    return DescribeBlocks(*layout.GetRoot(), false);
}
inline std::string Describe(const Corvaine::ILayout& layout)
{
    return DescribeBlocks(*layout.GetRoot(), true);
}

}

/*
 * Checks how a task option is found and read, with two fake hosts in the registry. Both know only
 * the key AnalysisMode, one with a text that the test changes and one with a fixed text. The steps
 * build on each other: the second host is registered between two checks, and one option object is
 * read throughout.
 */
#include "Context/TaskOptions.h"

#include "Context/PageAnalysisParams.h"
#include "Platform/Document/Services.h"
#include "Platform/Vantle/Registry.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

using namespace Velmora;

namespace {

class COptions : public Kt::ITaskOptions {
public:
    explicit COptions(const Vtl::CUnicodeString& text) : text(text) {}
    Vtl::CUnicodeString GetOption(const Vtl::CUnicodeString& key) const override
    {
        return key == u"AnalysisMode" ? text : Vtl::CUnicodeString();
    }

private:
    const Vtl::CUnicodeString text;
};

class COptionsHost : public Kt::ITaskOptionsHost {
public:
    static inline Vtl::CUnicodeString Text;
    // A new object takes the Text of the moment, so assigning Text changes what a later call hands
    // out.
    Vtl::CPtr<Kt::ITaskOptions> GetTaskOptions() override { return new COptions(Text); }
};

class CProcessorHost : public Kt::ITaskProcessorHost {
public:
    Vtl::CPtr<Kt::ITaskOptions> GetTaskOptions() override { return new COptions(u"Exhaustive"); }
};

}

TEST(TaskOptions, ExistenceIsAskedOfOneHostAndTheValueOfTheOther)
{
    const Vtl::CClassRegistrar<COptionsHost> optionsHost(u"Kt.TaskOptionsHost");
    EXPECT_FALSE(HasTaskOption(u"AnalysisMode"));
    const Vtl::CClassRegistrar<CProcessorHost> processorHost(u"Kt.TaskProcessorHost");
    EXPECT_TRUE(HasTaskOption(u"AnalysisMode"));
    EXPECT_FALSE(HasTaskOption(u"ShouldAllowUnknownCharts"));

    CTaskOption option(u"AnalysisMode", analysisModeNames, AM_Default);
    COptionsHost::Text = u"Fastest";
    // The failure isn't kept: the same object reads again below. Getting greedy there shows that
    // the value doesn't come from the processor host.
    EXPECT_EQ(ThrownError([&] { option.GetValue(); }), "ERR_KT_FRAMEWORK_TASKOPTION_PARSE_ERROR");
    COptionsHost::Text = u"greedy";
    EXPECT_EQ(option.GetValue(), AM_Greedy);
    COptionsHost::Text = u"Default";
    EXPECT_EQ(option.GetValue(), AM_Greedy) << "It's read once";
}

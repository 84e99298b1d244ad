#include "Entry/ModuleExports.h"

#include "Entry/DelayLoadProfile.h"
#include "Platform/Vantle/Errors.h"
#include "Platform/Vantle/Module.h"

// The module has a googletest of its own, hidden by the linker: a test program that links the module shares neither
// tests nor flags with it.
#include <gtest/gtest.h>

namespace {

constexpr int neededVantlesVersion = 12014;

struct CVersionCheck {
    CVersionCheck()
    {
        if (Vtl::GetVantlesVersion() != neededVantlesVersion)
            Vtl::KeepStaticPartError(u"Made for platform version " + Vtl::UnicodeStr(neededVantlesVersion));
    }
};
const CVersionCheck versionCheck;

}

const int __VantleUsed = neededVantlesVersion;

int RunTests(void*, int argc, char** argv) noexcept
{
    try {
        // Not by the address of the marker: the loader may bind that name to another module's.
        Velmora::CheckDelayLoadProfile(Vtl::GetModuleFileName(&versionCheck), false);
        testing::InitGoogleTest(&argc, argv);
        return testing::UnitTest::GetInstance()->Run();
    } catch (Vtl::CException* exception) {
        Vtl::ProcessException(exception);
    } catch (const std::exception& exception) {
        Vtl::Trace(Vtl::FromUtf8(exception.what()));
    } catch (...) {
        Vtl::Trace(u"Unknown exception in RunTests");
    }
    return 1;
}

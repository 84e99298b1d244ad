// The module as a host meets it: this program doesn't link it.

#include "Context/PageAnalysisParams.h"
#include "Context/TableAnalysisParams.h"
#include "Entry/ModuleExports.h"
#include "Entry/Segmentation.h"
#include "Platform/Vantle/Archive.h"
#include "Platform/Vantle/Module.h"
#include "Platform/Vantle/Registry.h"
#include "Toolset/Test/Canvas.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

#include <dlfcn.h>
#include <fstream>
#include <unistd.h>

namespace {

namespace fs = std::filesystem;

const char* const library = "libSegmentation.so";
// These must be creatable while the module is loaded and unknown once it is gone.
const char16_t* const classNames[] = {
    u"Velmora.PageAnalysisParams",
    u"Velmora.Segmentation",
    u"Velmora.SegmentationValidationServices",
    u"Velmora.SeparatorsBoxesBuildingParamsClass",
    u"Velmora.TableAnalysisParams",
    u"Velmora.TableHypothesesFinderParamsClass",
};

// All that is built lies in one folder.
fs::path pathOf(const char* module)
{
    return Vtl::GetModuleFileName(&Vtl::ERR_MODULE).replace_filename(module);
}

bool isLoaded(const fs::path& path)
{
    // With RTLD_NOLOAD, dlopen gives a handle only if the module is already loaded. The handle
    // counts as a reference, so it is closed at once; otherwise asking would keep the module in
    // memory.
    void* const module = dlopen(path.c_str(), RTLD_NOW | RTLD_NOLOAD);
    if (module != nullptr)
        dlclose(module);
    return module != nullptr;
}

// The session and the entry object end with this function, before the test unloads the module
// whose code they need.
Vtl::CPtr<Corvaine::ILayout> analyzeColumnOfText()
{
    Test::CCanvas canvas(300, 200, 300);
    canvas.DrawColumn(30, 270, 40, 10, 12);
    const auto segmentation = Vtl::CreateObject<Velmora::ISegmentation>(u"Velmora.Segmentation");
    const auto session = segmentation->CreateSegmentationSession(
        Corvaine::IPageObjects::Create(canvas.GetImage(Image::IT_BlackWhite)), new Corvaine::IRecognizer,
        segmentation->CreatePageAnalysisParams(), segmentation->CreateTableAnalysisParams());
    const auto layout = Vtl::CreateObject<Corvaine::ILayout>(u"Corvaine.Layout");
    session->AnalyzeRegion(nullptr, nullptr, layout, nullptr);
    return layout;
}

// Loads the module for one run.
int runTestsOf(const fs::path& path, std::string filter = "*")
{
    void* const module = Vtl::LoadModule(path);
    // The type comes from the declaration alone, which needs no linking, so the call follows the
    // signature in ModuleExports.h. The address has to come from dlsym.
    const auto run = reinterpret_cast<decltype(&RunTests)>(dlsym(module, "RunTests"));
    Vtl::CheckInternal(run != nullptr);
    std::string program = "host", option = "--gtest_filter=" + filter;
    // Laid out as main gets it: two arguments and a null after them. They point into local
    // strings, which must live until the run is over.
    char* arguments[] = {program.data(), option.data(), nullptr};
    testing::internal::CaptureStdout(); // its report would be taken for ours
    const int result = run(module, 2, arguments);
    testing::internal::GetCapturedStdout();
    dlclose(module);
    // A module still held here would carry its state into the next run.
    EXPECT_FALSE(isLoaded(path));
    return result;
}

// A folder of its own for the module, so that no other program meets the profile.
class ModuleWithProfile : public testing::Test {
protected:
    ModuleWithProfile()
    {
        fs::create_directories(folder);
        // A link gives the module a path in this folder, beside which the tests put the profile it
        // is to find.
        fs::create_symlink(pathOf(library), folder / library);
    }
    ~ModuleWithProfile() override { fs::remove_all(folder); }

    // The process id keeps programs that run at the same time apart. It must be declared before
    // profile, which is built from it.
    const fs::path folder = testing::TempDir() + "ModuleWithProfile" + std::to_string(getpid());
    const fs::path profile = folder / "libSegmentation.dlp";
};

}

TEST(Loading, ClassesComeAndGoWithTheModule)
{
    // The second round shows that unloading leaves nothing that hinders loading the module again.
    for (int round = 0; round < 2; ++round) {
        void* const module = Vtl::LoadModule(library);
        EXPECT_NE(dlsym(module, "__VantleUsed"), nullptr);
        for (const char16_t* name : classNames)
            EXPECT_EQ(ThrownError([&] { Vtl::DoCreateObject(name); }), "") << Vtl::ToUtf8(name);
        EXPECT_EQ(analyzeColumnOfText()->GetRoot()->GetBlocks()->Size(), 1);

        dlclose(module);
        EXPECT_FALSE(isLoaded(pathOf(library)));
        for (const char16_t* name : classNames)
            EXPECT_EQ(ThrownError([&] { Vtl::DoCreateObject(name); }), "ERR_UNKNOWN_CLASS") << Vtl::ToUtf8(name);
    }
}

TEST(Loading, RunTestsTellsTheResultOfTheModulesOwnTests)
{
    // The last two runs differ only in the filter: 0 for the passing tests and 1 for all of them
    // show that both the filter and a failure get through.
    EXPECT_EQ(runTestsOf(pathOf(library)), 0);
    EXPECT_EQ(runTestsOf(pathOf("libModuleWithTests.so"), "*.Passes"), 0);
    EXPECT_EQ(runTestsOf(pathOf("libModuleWithTests.so")), 1);
}

TEST_F(ModuleWithProfile, ListedClassesLoadTheirModuleWhenAskedFor)
{
    const fs::path listed = folder / "libListed.so";
    fs::create_symlink(pathOf("libDelayLoadedModule.so"), listed);
    {
        // The scope closes the file, so the whole profile is on disk before the module reads it.
        std::ofstream file(profile, std::ios::binary);
        Vtl::CArchive archive(file, u"Profile");
        archive.Write("DLPF", 4);
        archive << 1 << 0 << 1;                             // version, header value, one module
        archive << 0 << listed.filename().u16string() << 0; // its version, name and flags
        // One class name, then an empty second list.
        archive << 1 << u"DelayLoadedModule.Object" << 0;
    }
    EXPECT_EQ(runTestsOf(folder / library), 0);
    // With flags 0 the profile only registers the class. It is the request below that loads the
    // module, and it still works although the library that read the profile has been unloaded.
    EXPECT_FALSE(isLoaded(listed));
    EXPECT_EQ(ThrownError([] { Vtl::DoCreateObject(u"DelayLoadedModule.Object"); }), "");
}

TEST_F(ModuleWithProfile, ADamagedOneFailsTheRun)
{
    // The signature alone, cut off before the version.
    std::ofstream(profile) << "DLPF";
    EXPECT_EQ(runTestsOf(folder / library), 1);
}

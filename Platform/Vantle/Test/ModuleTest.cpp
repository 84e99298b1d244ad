/*
 * Checks how shared libraries with registered classes are loaded, refused and unloaded. Classes
 * register while a library's static objects are constructed and vanish with dlclose; an error kept
 * during that time makes LoadModule refuse the library. Delay-loaded classes are known by name
 * first, and their library is loaded when an object is created. The registry is shared by the
 * whole process, so tests that load a module themselves close it again.
 */
#include "Platform/Vantle/Module.h"

#include "Platform/Vantle/Registry.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

#include <dlfcn.h>

using namespace Vtl;

namespace {

// All that is built lies in one folder.
std::filesystem::path pathOf(const char* module)
{
    // Takes the folder of the file that holds ERR_MODULE, so the tests don't depend on the working
    // directory.
    return GetModuleFileName(&ERR_MODULE).parent_path() / module;
}

// Why LoadModule refuses a module; empty if it doesn't.
CUnicodeString refusalOf(const std::filesystem::path& path)
{
    try {
        LoadModule(path);
        return {};
    } catch (CException* e) {
        // The exception is thrown as a pointer and belongs to whoever catches it.
        const std::unique_ptr<CException> exception(e);
        EXPECT_EQ(exception->Name, u"ERR_MODULE");
        EXPECT_EQ(exception->Texts[0], path.u16string());
        return exception->Texts[1];
    }
}

}

TEST(Module, ClassesComeAndGoWithTheirModule)
{
    // The second round shows that unloading left nothing behind that would hinder a new
    // registration.
    for (int round = 0; round < 2; ++round) {
        void* const module = LoadModule("libLoadedModule.so");
        for (const CUnicodeString name : {u"LoadedModule.Object", u"LoadedModule.SharedObject"})
            EXPECT_EQ(DoCreateObject(name)->RefCount(), 1);
        dlclose(module);
        EXPECT_FALSE(IsRegisteredClassName(u"LoadedModule.Object"));
        EXPECT_FALSE(IsRegisteredClassName(u"LoadedModule.SharedObject"));
    }
}

TEST(Module, AModuleWhoseStaticPartFailsIsRefused)
{
    EXPECT_EQ(refusalOf(pathOf("libOutdatedModule.so")), u"Made for another version");
    // The error must be gone after the refusal, or it would be taken for one of the next module.
    EXPECT_FALSE(HasStaticPartError());
    EXPECT_FALSE(IsRegisteredClassName(u"OutdatedModule.Object"));

    // A host that loads it by itself has to ask.
    void* const module = dlopen(pathOf("libOutdatedModule.so").c_str(), RTLD_NOW);
    // dlopen itself succeeds, as an error kept by a static object doesn't stop the system's
    // loader.
    EXPECT_TRUE(HasStaticPartError());
    dlclose(module);
}

TEST(Module, ASecondCopyLeavesTheFirstAlone)
{
    void* const module = LoadModule("libLoadedModule.so");
    const std::filesystem::path copy = testing::TempDir() + "libCopiedModule.so";
    // Opening the same file again would just give the module already loaded. A copy is another
    // file to the loader and runs its own registrations.
    std::filesystem::copy_file(pathOf("libLoadedModule.so"), copy, std::filesystem::copy_options::overwrite_existing);
    EXPECT_EQ(refusalOf(copy), u"Class registered twice: LoadedModule.Object"); // the first of two errors
    std::filesystem::remove(copy);
    // Unloading the refused copy must not take away the class that the first module registered
    // under the same name.
    EXPECT_TRUE(IsRegisteredClassName(u"LoadedModule.Object"));
    dlclose(module);
}

TEST(Module, AMissingFileIsRefused)
{
    // The wording depends on the system, so the test only asks that there is a reason.
    EXPECT_NE(refusalOf("/nowhere/libNothing.so"), u"");
}

TEST(Module, DelayLoadedClassesLoadTheirModule)
{
    const std::filesystem::path path = pathOf("libDelayLoadedModule.so");
    RegisterDelayLoadedObjectModule(u"DelayLoadedModule.Object", path);
    // The module doesn't contain this class, which comes out only when an object is asked for.
    RegisterDelayLoadedObjectModule(u"DelayLoadedModule.Missing", path);
    RegisterDelayLoadedObjectModule(u"NoModule.Object", "/nowhere/libNothing.so");
    EXPECT_TRUE(IsRegisteredClassName(u"DelayLoadedModule.Object"));
    // RTLD_NOLOAD only looks whether the library is loaded already; null shows that registering
    // the names didn't load it.
    EXPECT_EQ(dlopen(path.c_str(), RTLD_NOW | RTLD_NOLOAD), nullptr);

    EXPECT_NE(DoCreateObject(u"DelayLoadedModule.Object"), nullptr);
    EXPECT_EQ(ThrownError([] { DoCreateObject(u"DelayLoadedModule.Missing"); }), "ERR_UNKNOWN_CLASS");
    EXPECT_EQ(ThrownError([] { DoCreateObject(u"NoModule.Object"); }), "ERR_MODULE");
}

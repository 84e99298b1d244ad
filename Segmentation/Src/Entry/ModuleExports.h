#pragma once

// What a host finds in the module with dlsym. All else is reached through the registry (Segmentation.h).

extern "C" {

// Marks a module that is built on Platform/Vantle. The value is the version that it is made for.
extern const int __VantleUsed;

// Applies the module's delay-load profile and runs the tests that are linked into the module. The arguments are
// googletest's command line, with the program's name first; only those of the first call count. The handle isn't used.
// 0: all passed. An error isn't thrown: it is traced and gives 1.
int RunTests(void* module, int argc, char** argv) noexcept;
}

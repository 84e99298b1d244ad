#pragma once

#include <filesystem>
#include <functional>

namespace Host {

// Has the file written beside its place and moves it there only when it's whole: nobody ever finds half a file.
// write gets the path to write to; whatever it throws passes on, and nothing stays behind.
void WriteWhole(const std::filesystem::path& path, const std::function<void(const std::filesystem::path&)>& write);

}

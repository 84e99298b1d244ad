#pragma once

#include <filesystem>
#include <string_view>
#include <system_error>

namespace Host {

// Nobody ever finds half a file: it is written beside its place and moved there when it's whole. Nothing stays behind
// when that fails, nor when the user stops the program. Returns why it couldn't be written.
[[nodiscard]] std::error_code WriteWhole(const std::filesystem::path& path, std::string_view content);

}

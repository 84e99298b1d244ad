#pragma once

#include "Host/Options.h"

#include <string_view>

namespace Host {

std::filesystem::path GetOutputPath(
    const std::filesystem::path& folder, const std::string& page, const char* extension);

// Makes the folders. Nothing that the user has may be lost: no output replaces an input or another output of this call.
void PrepareOutputs(const COptions& options);

// Nobody ever finds half a file: it is written beside its place and moved there when it's whole. Nothing stays behind
// when that fails, nor when the user stops the program.
void WriteOutput(const std::filesystem::path& path, std::string_view content);

}

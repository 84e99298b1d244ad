#include "Host/OutputFile.h"

namespace Host {

void WriteWhole(const std::filesystem::path& path, const std::function<void(const std::filesystem::path&)>& write)
{
    std::filesystem::path unfinished = path;
    unfinished += ".part";
    try {
        write(unfinished);
        std::filesystem::rename(unfinished, path);
    } catch (...) {
        std::error_code ignored;
        std::filesystem::remove(unfinished, ignored);
        throw;
    }
}

}

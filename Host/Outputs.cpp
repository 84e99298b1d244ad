/*
 * Decides where outputs go, checks that before any is written, and writes them. PrepareOutputs has
 * to come first: it makes the folders and compares the output paths with the pages and each other,
 * while WriteOutput replaces whatever has its path. The check holds only for paths made by
 * GetOutputPath from the same options.
 */
#include "Host/Outputs.h"

#include <cerrno>
#include <csignal>
#include <fstream>
#include <set>
#include <unistd.h>

namespace fs = std::filesystem;

namespace Host {

namespace {

// What would end the program waits until this does.
class CSignalsDelay {
public:
    CSignalsDelay()
    {
        sigset_t signals;
        sigemptyset(&signals);
        for (const int signal : {SIGINT, SIGTERM, SIGHUP})
            sigaddset(&signals, signal);
        sigprocmask(SIG_BLOCK, &signals, &before);
    }
    // Restores the old mask instead of unblocking, so what was blocked before stays blocked. A
    // signal that came meanwhile takes effect now.
    ~CSignalsDelay() { sigprocmask(SIG_SETMASK, &before, nullptr); }
    CSignalsDelay(const CSignalsDelay&) = delete;
    CSignalsDelay& operator=(const CSignalsDelay&) = delete;

private:
    sigset_t before;
};

void prepareFolder(const fs::path& folder)
{
    std::error_code error;
    fs::create_directories(folder, error);
    // An existing folder is no error above, even if it's read-only; new files need the right to
    // write and to enter.
    if (!error && access(folder.c_str(), W_OK | X_OK) != 0)
        error.assign(errno, std::generic_category());
    if (error)
        throw CComplaint(folder.string() + ": can't be written to: " + error.message());
}

}

fs::path GetOutputPath(const fs::path& folder, const std::string& page, const char* extension)
{
    // Only the last extension goes: a/page.01.png gives page.01.json. The page's own folder is
    // dropped, so a/1.png and b/1.png get the same output, which PrepareOutputs refuses.
    return folder / fs::path(page).stem().concat(extension);
}

void PrepareOutputs(const COptions& options)
{
    std::set<fs::path> taken;
    const auto take = [&](const fs::path& path) {
        std::error_code error; // a page that can't be reached is told when its turn comes
        const fs::path real = fs::weakly_canonical(path, error);
        return taken.insert(error ? path : real).second;
    };
    // Results are ignored here: a page named twice matters only once it has outputs.
    for (const std::string& page : options.Pages)
        take(page);
    const auto check = [&](const std::optional<fs::path>& folder, const char* extension) {
        if (!folder)
            return;
        // Comes before the paths are compared, since links can be resolved only in folders that
        // exist.
        prepareFolder(*folder);
        for (const std::string& page : options.Pages) {
            const fs::path output = GetOutputPath(*folder, page, extension);
            if (!take(output))
                throw CComplaint(output.string() + ": would be written twice or over a page; use another folder");
        }
    };
    check(options.Json, ".json");
    check(options.Picture, ".png");
    check(options.Objects, ".png");
}

void WriteOutput(const fs::path& path, std::string_view content)
{
    // Declared first and so destroyed last, after the renaming or removal, also when this throws.
    const CSignalsDelay delay;
    fs::path unfinished = path;
    unfinished += ".part";
    std::ofstream file(unfinished, std::ios::binary);
    file << content;
    file.close();
    std::error_code error;
    if (file)
        fs::rename(unfinished, path, error);
    else
        error.assign(errno, std::generic_category());
    if (error) {
        std::error_code ignored;
        fs::remove(unfinished, ignored);
        throw CComplaint(path.string() + ": can't be written: " + error.message());
    }
}

}

/*
 * Writes a file under a passing name and gives it the final one only when all of it is written,
 * while signals that would end the program are held back.
 */
#include "Host/OutputFile.h"

#include <cerrno>
#include <csignal>
#include <fstream>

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
    ~CSignalsDelay() { sigprocmask(SIG_SETMASK, &before, nullptr); }
    CSignalsDelay(const CSignalsDelay&) = delete;
    CSignalsDelay& operator=(const CSignalsDelay&) = delete;

private:
    sigset_t before;
};

}

std::error_code WriteWhole(const std::filesystem::path& path, std::string_view content)
{
    const CSignalsDelay delay;
    std::filesystem::path unfinished = path;
    unfinished += ".part";
    std::ofstream file(unfinished, std::ios::binary);
    file << content;
    // Closing writes what is still buffered, so only after it does the stream's state cover the
    // whole content.
    file.close();
    std::error_code error;
    if (file)
        std::filesystem::rename(unfinished, path, error);
    else
        error.assign(errno, std::generic_category());
    if (error) {
        // A failed removal mustn't replace the reason that is returned.
        std::error_code ignored;
        std::filesystem::remove(unfinished, ignored);
    }
    return error;
}

}

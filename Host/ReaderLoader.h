#pragma once

#include "Host/TextReader.h"
#include "Platform/Document/LanguageInfo.h"

#include <ostream>
#include <string>

namespace Host {

// The text reader for the pages of one run, loaded when something is first read: its start takes longer than the
// analysis of a page. What keeps it from reading is told once, in one line that names the Debian packages to install.
class CReaderLoader {
public:
    CReaderLoader(const Corvaine::ILanguageInfo& pages, std::ostream& messages);

    const Vtl::CPtr<const Corvaine::ILanguageInfo>& GetLanguages() const { return languages; } // none named: English
    bool IsAvailable();                                                                        // loads nothing
    ITextReader* Load(); // null: not available, or found to be broken now

private:
    std::ostream& messages;
    Vtl::CPtr<const Corvaine::ILanguageInfo> languages;
    std::string folder, dataNames;
    std::string obstacle; // empty: none is known
    bool isObstacleTold = false;
    Vtl::CPtr<ITextReader> reader;
};

}

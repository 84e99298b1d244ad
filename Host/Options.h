#pragma once

#include "Context/PageAnalysisParams.h"
#include "Context/TableAnalysisParams.h"
#include "Platform/Document/LanguageInfo.h"

#include <filesystem>
#include <functional>
#include <optional>
#include <stdexcept>
#include <string>
#include <vector>

namespace Host {

// What the user has to know, in one line.
struct CComplaint : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// The body of a program gives its exit code. What it throws is told on standard error, and the code is 1.
int RunProgram(const std::function<int()>& body);

// What the command line asks for.
struct COptions {
    bool IsHelpWanted = false;
    std::optional<std::filesystem::path> Json, Picture, Objects; // folders
    int Resolution = 0;                                          // 0: as the file says
    Vtl::CPtr<Corvaine::ILanguageInfo> Languages = new Corvaine::ILanguageInfo;
    std::vector<std::string> Parameters; // of the analysis: names, some with a value
    std::vector<std::string> Pages;
};

COptions ParseOptions(const std::vector<std::string>& arguments); // a CComplaint when they make no sense
std::string GetHelp();

// A later one holds over an earlier one. A CComplaint when they can't go together.
void SetParameters(const COptions& options, Velmora::IPageAnalysisParams& page, Velmora::ITableAnalysisParams& table);

}

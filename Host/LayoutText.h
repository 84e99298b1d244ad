#pragma once

#include "Platform/Document/Layout.h"

#include <ostream>
#include <string>

namespace Host {

struct CAnalyzedPage {
    std::string Path; // as the user gave it
    int Width = 0, Height = 0, Resolution = 0;
    int Milliseconds = 0; // from the file to the layout
    Vtl::CPtr<Corvaine::ILayout> Layout;
    double Skew = 0; // degrees by which the page had to be turned clockwise to set it upright
};

void PrintTree(const CAnalyzedPage& page, std::ostream& output); // for people: a line a block, indented
void PrintJson(const CAnalyzedPage& page, std::ostream& output); // for programs; the README describes it

}

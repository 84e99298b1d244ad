#pragma once

#include "Platform/Document/Src/PageObjects/InkRows.h"

#include <string>

namespace Test {

// Ink drawn pixel by pixel: every character but a space is black.
inline Velmora::PageObjects::CInkRows DrawInk(const std::vector<std::string>& rows)
{
    Velmora::PageObjects::CInkRows ink(rows.empty() ? 0 : static_cast<int>(rows[0].size()));
    for (const std::string& row : rows) {
        for (size_t start = row.find_first_not_of(' '); start != std::string::npos;) {
            const size_t end = std::min(row.find(' ', start), row.size());
            ink.AddRun({static_cast<int>(start), static_cast<int>(end)});
            start = row.find_first_not_of(' ', end);
        }
        ink.CloseRow();
    }
    return ink;
}

inline std::vector<std::string> PrintInk(const Velmora::PageObjects::CInkRows& ink)
{
    std::vector<std::string> rows;
    for (int y = 0; y < ink.Height(); ++y) {
        rows.emplace_back(ink.Width(), ' ');
        for (const CSInterval* run = ink.Row(y); !Image::IsEndOfRuns(*run); ++run)
            std::fill(rows.back().begin() + run->start, rows.back().begin() + run->end, '#');
    }
    return rows;
}

}

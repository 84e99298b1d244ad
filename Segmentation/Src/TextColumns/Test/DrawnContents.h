/*
 * Turns rows of characters into page content with 10 pixels to a character and 20 to a row, and
 * draws runs of dots as horizontal dotted separators instead of ink.
 */
#pragma once

#include "Toolset/Test/DrawnPage.h"

namespace Test {

// As DrawPage does, but every second row stays free, and dots in a row are a leader.
inline Vtl::CPtr<Velmora::CPageContent> DrawContents(const std::vector<std::string>& rows)
{
    std::vector<std::string> spaced;
    Vtl::CArray<CSRect> leaders;
    for (std::string row : rows) {
        const int top = 10 * static_cast<int>(spaced.size());
        for (std::size_t start = 0; (start = row.find('.', start)) != std::string::npos;) {
            // The leader ends at the next other character, so a row must not end in dots. Blanking
            // them keeps the columns and lets the search move on.
            const std::size_t end = row.find_first_not_of('.', start);
            leaders.Add(CSRect(10 * static_cast<int>(start), top + 8, 10 * static_cast<int>(end), top + 10));
            row.replace(start, end - start, end - start, ' ');
        }
        spaced.insert(spaced.end(), {row, ""});
    }
    const auto content = DrawPage(spaced);
    for (const CSRect& leader : leaders)
        content->DottedSeparators[false]->Add(
            new Velmora::CDottedSeparator(leader, /*isVertical*/ false, Velmora::CQuality::BestQuality));
    return content;
}

}

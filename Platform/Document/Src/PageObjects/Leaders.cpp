#include "Platform/Document/Src/PageObjects/Leaders.h"

#include "Platform/Document/Src/PageObjects/Reading.h"

namespace Velmora::PageObjects {

namespace {

// All rows of dots on a page, and the text beside them.
class CLeadersExpert {
public:
    CLeadersExpert(const CPage& page, const CFoundWords& words, const CDottedRows& rows);

    // Whether at least a third of the leaders that end there, too, have several columns behind them: cells may be empty.
    bool IsInTable(const CDottedSeparator& leader) const;

private:
    int measureTextHeight() const;
    bool hasSeveralColumnsBehind(const CSRect& leader) const;
    template<class T>
    Vtl::CArray<CSRect> collectBehind(const CSRect& leader, const Vtl::CArray<Vtl::CPtr<T>>& objects) const;

    const double slope;
    const Vtl::CArray<Vtl::CPtr<CDottedSeparator>>& rows;
    Vtl::CArray<Vtl::CPtr<CWordFragment>> words; // and marks, from left to right
    int textHeight;                              // median; 0: no text

    struct CEnd {
        int Right;
        bool IsBeforeColumns;
    };
    Vtl::CArray<CEnd> ends; // of the horizontal rows
};

}

CLeadersExpert::CLeadersExpert(const CPage& page, const CFoundWords& found, const CDottedRows& rows)
    : slope(page.Slope), rows(rows.Dotted)
{
    for (const auto& word : found.Horizontal)
        if (IsText(*word))
            words.push_back(word);
    std::ranges::sort(words, {}, [](const auto& word) { return word->GetRect().left; });
    textHeight = measureTextHeight();
    for (const auto& row : rows.Dotted)
        if (!row->IsVertical)
            ends.push_back({row->GetRect().right, hasSeveralColumnsBehind(row->GetRect())});
}

int CLeadersExpert::measureTextHeight() const
{
    Vtl::CArray<int> heights;
    for (const auto& word : words)
        if (!IsMark(*word))
            heights.push_back(word->GetRect().Height());
    if (heights.empty())
        return 0;
    std::ranges::nth_element(heights, heights.begin() + heights.Size() / 2);
    return heights[heights.Size() / 2];
}

bool CLeadersExpert::IsInTable(const CDottedSeparator& leader) const
{
    int count = 0, beforeColumns = 0;
    for (const CEnd& end : ends) {
        if (std::abs(end.Right - leader.GetRect().right) <= textHeight) {
            ++count;
            beforeColumns += end.IsBeforeColumns;
        }
    }
    return 3 * beforeColumns >= count;
}

// Columns hold short entries with wide gaps between them. What another leader follows is the title of that one.
bool CLeadersExpert::hasSeveralColumnsBehind(const CSRect& leader) const
{
    const int maxEntryWidth = 8 * textHeight;
    const Vtl::CArray<CSRect> leaders = collectBehind(leader, rows);
    Vtl::CArray<CSRect> entries;
    for (const CSRect& word : collectBehind(leader, words)) {
        if (!leaders.empty() && word.left > leaders[0].left)
            break;
        if (entries.empty() || word.left - entries.back().right > textHeight)
            entries.push_back(word);
        else
            entries.back() |= word;
    }
    const auto tooWide =
        std::ranges::find_if(entries, [=](const CSRect& entry) { return entry.Width() > maxEntryWidth; });
    return tooWide - entries.begin() - (!leaders.empty() && tooWide == entries.end()) > 1;
}

// Those on the same line, from left to right.
template<class T>
Vtl::CArray<CSRect> CLeadersExpert::collectBehind(const CSRect& leader, const Vtl::CArray<Vtl::CPtr<T>>& objects) const
{
    Vtl::CArray<CSRect> found;
    for (const auto& object : objects) {
        const CSRect& rect = object->GetRect();
        if (rect.left < leader.right)
            continue;
        const int baseLine = leader.bottom + static_cast<int>(slope * (rect.left - leader.right));
        const int middle = (rect.top + rect.bottom) / 2;
        if (baseLine - textHeight <= middle && middle <= baseLine)
            found.push_back(rect);
    }
    std::ranges::sort(found, {}, &CSRect::left);
    return found;
}

void DropTableLeaders(const CPage& page, const CFoundWords& words, CDottedRows& rows)
{
    const CLeadersExpert expert(page, words, rows);
    Vtl::CArray<Vtl::CPtr<CDottedSeparator>> rest;
    for (const auto& row : rows.Dotted)
        if (row->IsVertical || !expert.IsInTable(*row))
            rest.push_back(row);
    rows.Dotted = std::move(rest);
}

}

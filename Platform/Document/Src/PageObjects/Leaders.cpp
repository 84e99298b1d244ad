#include "Platform/Document/Src/PageObjects/Leaders.h"

#include "Platform/Document/Src/PageObjects/Levels.h"
#include "Platform/Document/Src/PageObjects/Reading.h"

namespace Velmora::PageObjects {

namespace {

using CRects = Vtl::CArray<CSRect>;

// All horizontal rows of dots or dashes on a page, and the text beside them.
class CLeadersExpert {
public:
    CLeadersExpert(const CPage& page, const CFoundWords& words, const CDottedRows& rows);

    // Whether at least a third of the rows that end there, too, lead to the entries of a table: some may have none.
    bool IsTableLeader(const CSeparator& row) const;

private:
    void measureTextHeight(const CFoundWords& words);
    bool leadsToEntries(const CSRect& row) const;
    CRects collectOnLine(const CSRect& row, const CRects& rects) const;

    const double slope;
    CRects words, rows;
    int textHeight = 0; // median
    struct CEnd {
        int Right;
        bool IsBeforeEntries;
    };
    Vtl::CArray<CEnd> ends;
};

}

CLeadersExpert::CLeadersExpert(const CPage& page, const CFoundWords& found, const CDottedRows& foundRows)
    : slope(page.Slope)
{
    measureTextHeight(found);
    for (const auto& word : found.Horizontal)
        if (IsText(*word))
            words.push_back(word->GetRect());
    const auto collectRows = [this](const auto& separators) {
        for (const auto& separator : separators)
            if (!separator->IsVertical)
                rows.push_back(separator->GetRect());
    };
    collectRows(foundRows.Dotted);
    collectRows(foundRows.Dashed);
    for (const CSRect& row : rows)
        ends.push_back({row.right, leadsToEntries(row)});
}

void CLeadersExpert::measureTextHeight(const CFoundWords& found)
{
    std::vector<int> heights;
    for (const auto& word : found.Horizontal)
        if (IsText(*word) && !IsMark(*word))
            heights.push_back(word->GetRect().Height());
    textHeight = heights.empty() ? 0 : FindMedian(heights);
}

bool CLeadersExpert::IsTableLeader(const CSeparator& row) const
{
    int count = 0, beforeEntries = 0;
    for (const CEnd& end : ends) {
        if (std::abs(end.Right - row.GetRect().right) <= textHeight) {
            ++count;
            beforeEntries += end.IsBeforeEntries;
        }
    }
    return !row.IsVertical && 3 * beforeEntries >= count;
}

// The row stands in a line of text. Behind it are short texts with wide gaps between them, or one that is too long for
// the number of a page. What another leader follows is the title of that one.
bool CLeadersExpert::leadsToEntries(const CSRect& row) const
{
    const int maxNumberWidth = 5 * textHeight, maxEntryWidth = 8 * textHeight;
    const CRects leaders = collectOnLine(row, rows);
    const auto next = std::ranges::find_if(leaders, [&](const CSRect& other) { return other.left >= row.right; });
    bool hasTitle = false;
    CRects entries;
    for (const CSRect& word : collectOnLine(row, words)) {
        if (word.right <= row.left + textHeight / 2)
            hasTitle = true;
        else if (word.left < row.right - textHeight / 2)
            return false;
        else if (next != leaders.end() && word.left > next->left)
            break;
        else if (entries.empty() || word.left - entries.back().right > textHeight)
            entries.push_back(word);
        else
            entries.back() |= word;
    }
    if (next != leaders.end() && !entries.empty())
        entries.pop_back();
    return hasTitle && !entries.empty() &&
           (entries[0].Width() > maxNumberWidth || (entries.Size() > 1 && entries[1].Width() <= maxEntryWidth));
}

// From left to right.
CRects CLeadersExpert::collectOnLine(const CSRect& row, const CRects& rects) const
{
    CRects found;
    for (const CSRect& rect : rects) {
        const int baseLine = row.bottom + static_cast<int>(slope * (rect.left - row.right));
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
    const auto isTableLeader = [&](const auto& row) { return expert.IsTableLeader(*row); };
    std::erase_if(rows.Dotted, isTableLeader);
    std::erase_if(rows.Dashed, isTableLeader);
}

}

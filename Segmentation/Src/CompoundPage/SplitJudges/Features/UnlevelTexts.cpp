#include "CompoundPage/SplitJudges/Features/UnlevelTexts.h"

#include "Toolset/Src/Geometry/Intervals.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

#include <climits>

namespace Velmora::SplitFeatures {

namespace {

// That of the word at the gap: on a slanting page the others stand higher or lower.
int getBaseline(const CLineFragment& line, int gap)
{
    int baseline = line.KernelEnd, least = INT_MAX;
    for (const auto& word : line.GetWordFragments()) {
        const int distance = std::abs(GetCenterX(word->GetRect()) - gap);
        if (word->HasKernel() && distance < least) {
            baseline = word->KernelEnd;
            least = distance;
        }
    }
    return baseline;
}

// The text on one side of a gap.
class CSide {
public:
    CSide(CLines lines, int gap) : linesCount(lines.Size()), width(GetBoundingRect(lines).Width())
    {
        for (const CLineFragment* line : lines)
            linesLength += line->GetRect().Width();
        const auto getDistance = [=](const CLineFragment* line) { return std::abs(GetCenterX(line->GetRect()) - gap); };
        std::ranges::sort(lines, {}, getDistance);
        CIntervals rows;
        for (const CLineFragment* line : lines) {
            levels.Add(getBaseline(*line, gap));
            const int center = GetCenterY(line->GetRect());
            if (std::ranges::any_of(rows, [=](CSInterval row) { return row.start <= center && center < row.end; }))
                continue;
            rows.Add(GetRows(line->GetRect()));
            baselines.Add(levels.back());
        }
    }

    int GetRowsCount() const { return baselines.Size(); }
    bool IsInColumns() const { return 2 * linesCount >= 3 * GetRowsCount(); }
    // Some lines may be torn, but most are about as long as the text is wide. Names and numbers in a table are shorter.
    bool IsRunningText(int textHeight) const
    {
        return !IsInColumns() && linesLength >= GetRowsCount() * std::max(3 * width / 4, 10 * textHeight);
    }
    double GetUnlevelShare(const CSide& other, int tolerance) const
    {
        const auto isUnlevel = [&](int baseline) {
            return std::ranges::none_of(
                other.levels, [=](int level) { return std::abs(level - baseline) <= tolerance; });
        };
        return static_cast<double>(std::ranges::count_if(baselines, isUnlevel)) / GetRowsCount();
    }

private:
    const int linesCount, width;
    int linesLength = 0;
    Vtl::CArray<int> levels;    // of all lines: a sign or a dash may stand off the base line of its row
    Vtl::CArray<int> baselines; // of the line next to the gap in each row
};

// Between the lines left and right of the gap that lie in these rows.
double getUnlevelShare(const CJudgedArea& area, CSInterval gap, CSInterval rows)
{
    constexpr int minRows = 5;
    CLines before, after;
    for (const CLineFragment* line : area.GetTextLines()) {
        if (Contains(rows, GetRows(line->GetRect())))
            (GetCenterX(line->GetRect()) < GetCenter(gap) ? before : after).Add(line);
    }
    const CSide left(std::move(before), GetCenter(gap)), right(std::move(after), GetCenter(gap));
    const bool isTextBesideTable = (left.IsRunningText(area.TextHeight) && right.IsInColumns()) ||
                                   (right.IsRunningText(area.TextHeight) && left.IsInColumns());
    if (std::min(left.GetRowsCount(), right.GetRowsCount()) < minRows || !isTextBesideTable)
        return 0;
    const int tolerance = area.TextHeight / 6 + 1;
    return std::min(left.GetUnlevelShare(right, tolerance), right.GetUnlevelShare(left, tolerance));
}

// The rows around the cut in which no line runs across the gap.
CSInterval findOpenRows(const CLines& lines, CSInterval gap, int cut)
{
    CSInterval rows(INT16_MIN, INT16_MAX);
    for (const CLineFragment* line : lines) {
        const CSRect& rect = line->GetRect();
        if (!Intersects(GetColumns(rect), gap))
            continue;
        if (GetCenterY(rect) < cut)
            rows.start = std::max(rows.start, rect.bottom);
        else
            rows.end = std::min(rows.end, rect.top);
    }
    return rows;
}

}

double GetUnlevelShare(const CJudgedArea& area, const CPageSimpleSplit& split)
{
    if (split.IsVertical())
        return getUnlevelShare(area, split.GetGap(), GetRows(area.GetRect()));

    // The line that ends the gap may be the last but one or two of its paragraph.
    const int cut = GetCenter(split.GetGap()), reach = 6 * area.TextHeight;
    double most = 0;
    for (const CWhiteSeparator* gap : CollectObjectsInRect(*area.Content.WhiteSeparators[true], area.GetRect())) {
        if (gap->GetRect().Width() < area.TextHeight || gap->GetRect().Height() < 8 * area.TextHeight)
            continue;
        const CSInterval columns = GetColumns(gap->GetRect()), rows = findOpenRows(area.GetTextLines(), columns, cut);
        if (rows.start >= cut - reach)
            most = std::max(most, getUnlevelShare(area, columns, {cut, rows.end}));
        if (rows.end <= cut + reach)
            most = std::max(most, getUnlevelShare(area, columns, {rows.start, cut}));
    }
    return most;
}

}

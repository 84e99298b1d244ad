#include "CompoundPage/SplitJudges/Features/SideBySide.h"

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

bool standSideBySide(const CLineFragment& a, const CLineFragment& b)
{
    return Intersects(GetRows(a.GetRect()), GetRows(b.GetRect())) &&
           !Intersects(GetColumns(a.GetRect()), GetColumns(b.GetRect()));
}

// The text on one side of a gap. The rows are those of the text on the other side.
class CSide {
public:
    CSide(CLines lines, int gap, CSInterval otherRows) : width(GetBoundingRect(lines).Width())
    {
        for (const CLineFragment* line : lines) {
            linesLength += line->GetRect().Width();
            if (!Intersects(GetRows(line->GetRect()), otherRows))
                continue;
            ++linesBeside;
            linesInColumns +=
                std::ranges::any_of(lines, [=](const CLineFragment* other) { return standSideBySide(*line, *other); });
        }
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
    bool IsInColumns() const { return 3 * linesInColumns >= 2 * linesBeside; }
    // Some lines may be torn, but most are about as long as the text is wide. Names and numbers in a table are shorter.
    bool IsRunningText(int textHeight) const
    {
        return !IsInColumns() && linesLength >= GetRowsCount() * std::max(3 * width / 4, 15 * textHeight);
    }
    // Two columns of text may have levels of their own: a row that keeps to only one of them is unlevel, too.
    double GetUnlevelShare(const CSide& other, int tolerance, int lineStep) const
    {
        const auto isUnlevel = [&](int baseline) {
            const auto countLevels = [&](int reach) {
                return std::ranges::count_if(
                    other.levels, [=](int level) { return std::abs(level - baseline) <= reach; });
            };
            return 2 * countLevels(tolerance) <= countLevels(lineStep / 2);
        };
        return static_cast<double>(std::ranges::count_if(baselines, isUnlevel)) / GetRowsCount();
    }

private:
    const int width;
    int linesLength = 0;
    int linesBeside = 0, linesInColumns = 0; // in the rows of the other text, and those of them with a neighbour
    Vtl::CArray<int> levels;                 // of all lines: a sign or a dash may stand off the base line of its row
    Vtl::CArray<int> baselines;              // of the line next to the gap in each row
};

CLines getLinesBeside(const CJudgedArea& area, const CSRect& gap)
{
    CLines lines = area.GetTextLines();
    std::erase_if(lines, [&](const CLineFragment* line) { return !Contains(GetRows(gap), GetRows(line->GetRect())); });
    return lines;
}

double getUnlevelShare(const CJudgedArea& area, const CSRect& gap)
{
    constexpr int minRows = 5;
    const int center = GetCenterX(gap);
    CLines before, after;
    for (const CLineFragment* line : getLinesBeside(area, gap))
        (GetCenterX(line->GetRect()) < center ? before : after).Add(line);
    const CSInterval leftRows = GetRows(GetBoundingRect(before)), rightRows = GetRows(GetBoundingRect(after));
    const CSide left(std::move(before), center, rightRows), right(std::move(after), center, leftRows);
    const bool isTextBesideTable = (left.IsRunningText(area.TextHeight) && right.IsInColumns()) ||
                                   (right.IsRunningText(area.TextHeight) && left.IsInColumns());
    if (std::min(left.GetRowsCount(), right.GetRowsCount()) < minRows || !isTextBesideTable)
        return 0;
    const int tolerance = area.TextHeight / 6 + 1;
    const int lineStep = area.TextHeight + area.InterlineGap;
    return std::min(left.GetUnlevelShare(right, tolerance, lineStep), right.GetUnlevelShare(left, tolerance, lineStep));
}

int countRulesOnBothSides(const CJudgedArea& area, const CSRect& gap)
{
    const CSRect text = GetBoundingRect(getLinesBeside(area, gap));
    const CSInterval left(text.left, gap.left), right(gap.right, text.right);
    if (left.IsEmpty() || right.IsEmpty())
        return 0;
    const auto isAsWideAs = [](const CSRect& rule, CSInterval side) {
        return 10 * GetOverlap(GetColumns(rule), side) >= 9 * side.Length();
    };
    const CSRect place(area.GetRect().left, gap.top, area.GetRect().right, gap.bottom);
    int leftCount = 0, rightCount = 0;
    for (const CSeparatorVariant rule :
        CollectSeparatorVariantsInRect(area.Content, place, /*isVertical*/ false, SK_Ruled)) {
        if (!Contains(GetColumns(rule.GetRect()), GetColumns(gap))) {
            leftCount += isAsWideAs(rule.GetRect(), left);
            rightCount += isAsWideAs(rule.GetRect(), right);
        } else if (rule.GetRect().bottom > text.top) {
            return 0;
        }
    }
    return std::min(leftCount, rightCount);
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

// The most for any gap that the cut runs down, or that ends at a line on its other side.
template<class T>
T getMost(const CJudgedArea& area, const CPageSimpleSplit& split, T (*measure)(const CJudgedArea&, const CSRect& gap))
{
    const CSRect& rect = area.GetRect();
    if (split.IsVertical())
        return measure(area, {split.GetGap().start, rect.top, split.GetGap().end, rect.bottom});

    // The line that ends the gap may be the last but one or two of its paragraph.
    const int cut = GetCenter(split.GetGap()), reach = 6 * area.TextHeight;
    T most = 0;
    for (const CWhiteSeparator* gap : CollectObjectsInRect(*area.Content.WhiteSeparators[true], rect)) {
        if (gap->GetRect().Width() < area.TextHeight || gap->GetRect().Height() < 8 * area.TextHeight)
            continue;
        const auto [left, right] = GetColumns(gap->GetRect());
        const CSInterval rows = findOpenRows(area.GetTextLines(), {left, right}, cut);
        if (rows.start >= cut - reach)
            most = std::max(most, measure(area, {left, cut, right, std::min(rows.end, rect.bottom)}));
        if (rows.end <= cut + reach)
            most = std::max(most, measure(area, {left, std::max(rows.start, rect.top), right, cut}));
    }
    return most;
}

}

double GetUnlevelShare(const CJudgedArea& area, const CPageSimpleSplit& split)
{
    return getMost(area, split, getUnlevelShare);
}

int CountRulesOnBothSides(const CJudgedArea& area, const CPageSimpleSplit& split)
{
    return getMost(area, split, countRulesOnBothSides);
}

}

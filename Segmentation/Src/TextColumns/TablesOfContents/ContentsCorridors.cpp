#include "TextColumns/TablesOfContents/ContentsCorridors.h"

#include "Toolset/Src/Numbers/HistogramExtrema.h"
#include "Toolset/Src/Numbers/Statistics.h"

// Wide gaps one below the other make a peak in the profile of all gaps: there a corridor may lie. It is divided where
// its lines lie far apart, each part is narrowed to what is white in all lines between its first and its last, and
// parts that continue each other are joined again.

namespace Velmora::Contents {

namespace {

struct CGapsSearch {
    int MinWordSpaces; // width of the gaps that count
    int MinCount;      // of gaps in each column
    int MinWidth;      // the columns are wider than this
    // How many gaps fewer than the peak a column may have; never more than an eighth.
    int (*GetMaxMissing)(int peak);
};

// The columns around the peaks of the profile of wide gaps, from left to right.
CIntervals findCommonGaps(CGappedLines lines, CSInterval area, const CGapsSearch& search)
{
    constexpr CQuality minLineQuality(512);
    const int lineHeight = GetLineHeight(lines);
    CProfileBuilder builder(area);
    for (const CGappedLine& line : lines) {
        if (line.Line->GetQuality() < minLineQuality)
            continue;
        for (const CSInterval gap : line.Gaps) {
            if (gap.Length() >= std::max(search.MinWordSpaces * line.WordSpace, lineHeight))
                builder.Add(gap);
        }
    }

    const Vtl::CArray<int> profile = builder.Build();
    const int size = profile.Size();
    Vtl::CArray<CHistogramPeak> peaks = HistogramFindLocalMaxima(profile, 0, size, /*padWithZeros*/ false);
    if (peaks.empty()) {
        const int maximum = HistogramFindMaximum(profile, 0, size);
        peaks.Add({maximum, profile[maximum]});
    }

    CIntervals found;
    for (const auto [position, count] : peaks) {
        if (count < search.MinCount)
            continue;
        const int tooFew = std::max(count - std::min(count / 8, search.GetMaxMissing(count)), search.MinCount) - 1;
        const CSInterval columns(area.start + HistogramFindLastNotGreater(profile, 0, position, tooFew) + 1,
            area.start + HistogramFindFirstNotGreater(profile, position, size, tooFew));
        if (columns.Length() > search.MinWidth)
            found.Add(columns);
    }
    return found;
}

bool areFarApart(const CGappedLine& line, const CGappedLine& next)
{
    return line.Line->GetInterlineDistance(*next.Line) > 4 * (line.Line->GetHeight() + next.Line->GetHeight());
}

// From top to bottom: stretches that begin and end with a line that has a gap there.
CCorridors divideCorridor(CGappedLines lines, CSInterval columns)
{
    constexpr int maxLinesWithoutGap = 3;
    CCorridors parts;
    for (const CGappedLine& line : lines) {
        if (!line.HasWideGap(columns, 3))
            continue;
        const bool isContinued = !parts.empty() && &line - &parts.back().Lines.back() - 1 <= maxLinesWithoutGap &&
                                 !areFarApart(parts.back().Lines.back(), line);
        if (isContinued)
            parts.back().Lines = {parts.back().Lines.data(), &line + 1};
        else
            parts.Add({columns, {&line, 1}});
    }
    return parts;
}

// The widest stretch of the columns that no more than a few of the words reach into; empty if there is none.
CSInterval findWhitest(CHistogramView words, CSInterval columns, int linesCount, int minWidth)
{
    const int maxWords = linesCount / 8;
    Vtl::CArray<CHistogramExtremum> extrema =
        HistogramFindMonotoneRuns(words, columns.start, columns.end, TExtremum::Minimum, TExtremum::Minimum);
    if (extrema.empty())
        extrema.Add({HistogramFindMinimum(words, columns.start, columns.end), TExtremum::Minimum});

    CIntervals stretches;
    for (const auto [position, kind] : extrema) {
        const int count = words[position];
        if (kind != TExtremum::Minimum || count > maxWords)
            continue;
        const CSInterval stretch(HistogramFindLastNotLess(words, columns.start, position, count + 1) + 1,
            HistogramFindFirstNotLess(words, position, columns.end, count + 1));
        if (count == 0 || stretch.Length() > minWidth / 4)
            stretches.Add(stretch);
    }
    if (stretches.empty()) {
        stretches = HistogramFindRunsNotAbove(words, columns.start, columns.end, 5 * maxWords / 3);
        std::erase_if(stretches, [=](CSInterval stretch) { return stretch.Length() < minWidth; });
    }
    const auto widest = std::ranges::max_element(stretches, {}, &CSInterval::Length);
    return widest == stretches.end() ? CSInterval() : *widest;
}

// A word may reach into the corridor by a quarter of its width.
CSInterval shrink(CSInterval columns, int lineHeight)
{
    const int margin = std::min(columns.Length() / 4, lineHeight);
    return {columns.start + margin, columns.end - margin};
}

bool isClearOf(const CGappedLine& line, CSInterval columns)
{
    const CSInterval inner = shrink(columns, line.Line->GetHeight());
    return !Intersects(GetColumns(line.Line->GetRect()), inner) || line.HasGapAround(inner);
}

// Joins the other corridor to the first one if it continues it above or below.
bool merge(CCorridor& corridor, const CCorridor& other)
{
    constexpr int maxLinesBetween = 7;
    const CSInterval common(
        std::max(corridor.Columns.start, other.Columns.start), std::min(corridor.Columns.end, other.Columns.end));
    if (2 * common.Length() < std::min(corridor.Columns.Length(), other.Columns.Length()))
        return false;

    const bool isOtherAbove = other.Lines.data() < corridor.Lines.data();
    const CGappedLines upper = isOtherAbove ? other.Lines : corridor.Lines,
                       lower = isOtherAbove ? corridor.Lines : other.Lines;
    const CGappedLine* upperEnd = upper.data() + upper.size();
    if (upperEnd > lower.data() || lower.data() - upperEnd > maxLinesBetween ||
        areFarApart(upper.back(), lower.front()))
        return false;
    if (!std::ranges::all_of(
            CGappedLines(upperEnd, lower.data()), [&](const CGappedLine& line) { return isClearOf(line, common); }))
        return false;
    corridor = {common, {upper.data(), lower.data() + lower.size()}};
    return true;
}

// There are two lines or more.
int getInterlineDistance(CGappedLines lines)
{
    Vtl::CArray<CWeightedValue> distances;
    for (const CGappedLine *line = lines.data(), *next = line + 1; next != lines.data() + lines.size(); line = next++) {
        const CLineDocumentModelObject &a = *line->Line, &b = *next->Line;
        distances.Add({std::min(a.GetHeight() + b.GetHeight(), a.GetInterlineDistance(b)),
            a.GetRect().Width() + b.GetRect().Width()});
    }
    return GetWeightedMedian(std::move(distances));
}

// Whether the line, at this distance, still belongs to the lines of the corridor. Near ones may lie beside it.
bool continues(const CGappedLine& line, CSInterval columns, int distance, int usualDistance)
{
    const bool isNear = distance < 2 * usualDistance;
    return (isNear && !Intersects(GetColumns(line.Line->GetRect()), columns)) ||
           (distance < 4 * usualDistance && line.HasGapAround(columns)) ||
           (isNear && line.HasGapAround(shrink(columns, line.Line->GetHeight())));
}

}

CCorridors FindCorridors(CGappedLines lines, CSInterval area)
{
    if (lines.empty())
        return {};
    CIntervals gaps = findCommonGaps(lines, area,
        {.MinWordSpaces = 6, .MinCount = 2, .MinWidth = GetLineHeight(lines), .GetMaxMissing = [](int) { return 2; }});
    IntervalsSortAndUniteClose(gaps, -1);

    // The lowest part of each comes first, so that those above it join it one after the other.
    CCorridors parts, upperParts;
    for (const CSInterval columns : gaps) {
        CCorridors partsOfGap = divideCorridor(lines, columns);
        parts.Add(partsOfGap.back());
        partsOfGap.pop_back();
        upperParts.AppendArray(partsOfGap);
    }
    parts.AppendArray(upperParts);

    CCorridors corridors;
    for (const CCorridor& part : parts)
        corridors.AppendArray(NarrowCorridor(part, area));
    for (int i = 0; i < corridors.Size(); ++i) {
        for (int j = corridors.Size() - 1; j > i; --j) {
            if (merge(corridors[i], corridors[j]))
                corridors.DeleteAt(j);
        }
    }
    return corridors;
}

CCorridors NarrowCorridor(const CCorridor& corridor, CSInterval area)
{
    const int linesCount = static_cast<int>(corridor.Lines.size());
    const int minCount = std::max(linesCount / 4, 1), minWidth = 3 * GetLineHeight(corridor.Lines) / 4 + 1;
    CIntervals gaps = findCommonGaps(corridor.Lines, area,
        {.MinWordSpaces = 3, .MinCount = minCount, .MinWidth = minWidth, .GetMaxMissing = [](int peak) {
             return peak / 16 + 1;
         }});
    std::erase_if(gaps, [&](CSInterval columns) { return !Intersects(columns, corridor.Columns); });
    if (gaps.empty())
        return {};

    CProfileBuilder words(area);
    for (const CGappedLine& line : corridor.Lines) {
        for (const CSInterval word : line.Words)
            words.Add(word);
    }
    const Vtl::CArray<int> profile = words.Build();
    CCorridors narrowed;
    for (const CSInterval columns : gaps) {
        const CSInterval white =
            findWhitest(profile, {columns.start - area.start, columns.end - area.start}, linesCount, minWidth);
        if (!white.IsEmpty())
            narrowed.Add({{area.start + white.start, area.start + white.end}, corridor.Lines});
    }
    return narrowed;
}

void ExtendCorridor(CGappedLines lines, CCorridor& corridor)
{
    constexpr int maxAddedLines = 5;
    if (corridor.Lines.size() < 2)
        return;
    const int usualDistance = getInterlineDistance(corridor.Lines);
    const CGappedLine *first = &corridor.Lines.front(), *last = &corridor.Lines.back();
    const auto continuesAt = [&](const CGappedLine& line, int distance) {
        return continues(line, corridor.Columns, distance, usualDistance);
    };
    while (first != &lines.front() && continuesAt(first[-1], first[-1].Line->GetInterlineDistance(*first->Line)))
        --first;
    while (last != &lines.back() && continuesAt(last[1], last->Line->GetInterlineDistance(*last[1].Line)))
        ++last;
    if (&corridor.Lines.front() - first > maxAddedLines)
        first = &corridor.Lines.front();
    if (last - &corridor.Lines.back() > maxAddedLines)
        last = &corridor.Lines.back();
    corridor.Lines = {first, last + 1};
}

}

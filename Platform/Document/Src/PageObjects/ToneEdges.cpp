#include "Platform/Document/Src/PageObjects/ToneEdges.h"

#include "Platform/Document/Src/PageObjects/Page.h"

#include <cstdint>
#include <cstring>

// A step is a place where darkness changes from one row to the next, but not above and below. Steps of one sign in
// neighbouring columns make an edge. A thin light line, as between the tinted cells of a table, has two edges that are
// too close for that, and counts as one.

namespace Velmora::PageObjects {

namespace {

constexpr int maxMissing = 2; // columns in a row

// By how much the middle one of seven rows and the two beside it are lighter, all in all, than an even tone around
// them.
int getLineLightness(const unsigned char* const (&rows)[7], int x)
{
    if (rows[3][x] >= rows[0][x]) // so it is nearly everywhere
        return 0;
    const auto [lightest, darkest] = std::minmax({rows[0][x], rows[1][x], rows[5][x], rows[6][x]});
    const int lightness = 3 * lightest - rows[2][x] - rows[3][x] - rows[4][x];
    return rows[3][x] <= std::min(rows[2][x], rows[4][x]) && 8 * (darkest - lightest) <= lightness ? lightness : 0;
}

// Marks the columns where there can be a step, few on most rows. Plain arithmetic on whole rows, which runs on many
// columns at once.
void markChanges(
    const unsigned char* const (&rows)[7], short leastChange, short leastLightness, std::vector<unsigned char>& marks)
{
    const auto [r0, r1, r2, r3, r4, r5, r6] = rows;
    unsigned char* const mark = marks.data();
    for (size_t x = 0, width = marks.size(); x < width; ++x) {
        const short change = r3[x] + r4[x] - r2[x] - r1[x];
        const short lightest = std::min(std::min(r0[x], r1[x]), std::min(r5[x], r6[x]));
        const short lightness = 3 * lightest - r2[x] - r3[x] - r4[x];
        mark[x] = (std::abs(change) >= leastChange) | (lightness >= leastLightness);
    }
}

// The first column from x on that is marked, or the end.
int findMark(const std::vector<unsigned char>& marks, int x)
{
    const void* const mark = std::memchr(marks.data() + x, true, marks.size() - x);
    return static_cast<int>(mark ? static_cast<const unsigned char*>(mark) - marks.data() : marks.size());
}

class CEdgesFinder {
public:
    explicit CEdgesFinder(const CTones& smallPage)
        : tones(smallPage), steps(tones.Pixels.size()), rowsWithSteps(tones.Width)
    {
    }
    Vtl::CArray<CToneEdge> Find();

private:
    void findSteps();
    void addStep(int x, int y, int change);
    CToneEdge follow(int x, int y, int& columns);
    int measureChange(const CSRect& edge) const;
    int takeStep(int x, int y);
    short& step(int x, int y) { return steps[static_cast<size_t>(x) * tones.Height + y]; }

    const CTones& tones;
    // Column after column the doubled change of darkness from the row above; 0: no step, or one that is already taken.
    std::vector<short> steps;
    Vtl::CArray<Vtl::CArray<int>> rowsWithSteps; // of each column, from above
};

Vtl::CArray<CToneEdge> CEdgesFinder::Find()
{
    findSteps();
    Vtl::CArray<CToneEdge> edges;
    for (int x = 0; x <= tones.Width - MinToneEdgeLength; ++x) {
        const short* const column = &step(x, 0);
        for (const int y : rowsWithSteps[x]) {
            if (column[y] == 0 || std::abs(column[y + 1]) > std::abs(column[y]))
                continue;
            int columns = 0;
            CToneEdge edge = follow(x, y, columns);
            if (edge.Rect.Width() < MinToneEdgeLength || 10 * columns < 8 * edge.Rect.Width() ||
                !IsStraight(edge.Rect, 1))
                continue;
            edge.Change = measureChange(edge.Rect);
            edges.push_back(edge);
        }
    }
    return edges;
}

void CEdgesFinder::findSteps()
{
    constexpr short least = 2 * MinToneStep,
                    leastLightness = MinToneStep; // two rows tell of a step, but a thin line only once
    std::vector<unsigned char> marks(tones.Width);
    std::vector<int> lastLightLines(tones.Width, -tones.Height); // the row, by column
    int evenRows = 1;
    for (int last = 1; last < tones.Height; ++last) {
        const bool isLikeAbove = std::memcmp(tones.Row(last), tones.Row(last - 1), tones.Width) == 0;
        evenRows = isLikeAbove ? evenRows + 1 : 1;
        const int y = last - 3;
        if (y < 3 || evenRows >= 7)
            continue;
        const unsigned char* rows[7]; // from y - 3 to y + 3
        for (int i = 0; i < 7; ++i)
            rows[i] = tones.Row(y - 3 + i);
        markChanges(rows, least, leastLightness, marks);
        for (int x = 0; (x = findMark(marks, x)) < tones.Width; ++x) {
            const int change = rows[3][x] + rows[4][x] - rows[2][x] - rows[1][x];
            const int above = std::abs(rows[0][x] - rows[1][x]), below = std::abs(rows[5][x] - rows[4][x]);
            // Below a thin light line that falls on two rows there seems to be another edge.
            const bool isPast = y - lastLightLines[x] <= 3 && 8 * std::abs(rows[3][x] - rows[2][x]) < std::abs(change);
            if (std::abs(change) >= least && 8 * std::max(above, below) <= std::abs(change) && !isPast) {
                addStep(x, y, change);
            } else if (const int lightness = getLineLightness(rows, x); lightness >= leastLightness) {
                addStep(x, y, -lightness);
                lastLightLines[x] = y;
            }
        }
    }
}

void CEdgesFinder::addStep(int x, int y, int change)
{
    step(x, y) = static_cast<short>(change);
    rowsWithSteps[x].push_back(y);
}

// From a step to the right, in each column over the strongest one within a row of the last.
CToneEdge CEdgesFinder::follow(int x, int y, int& columns)
{
    const bool isDarker = step(x, y) > 0;
    CSRect rect(x, y, x + 1, y + 1);
    int sum = takeStep(x, y);
    columns = 1;
    while (++x < tones.Width && x - rect.right <= maxMissing) {
        int best = -1;
        for (int next = std::max(y - 1, 1); next <= std::min(y + 1, tones.Height - 2); ++next)
            if (step(x, next) != 0 && (step(x, next) > 0) == isDarker &&
                (best < 0 || std::abs(step(x, next)) > std::abs(step(x, best))))
                best = next;
        if (best < 0)
            continue;
        y = best;
        sum += takeStep(x, y);
        rect |= CSRect(x, y, x + 1, y + 1);
        ++columns;
    }
    return {rect, sum / (2 * columns)};
}

// A sharp edge gives weaker steps in the rows beside it, too.
int CEdgesFinder::takeStep(int x, int y)
{
    const int size = std::abs(step(x, y));
    for (int beside = y - 1; beside <= y + 1; ++beside)
        step(x, beside) = 0;
    return size;
}

// Between the grounds on both sides. Letters stand there, too, or a rule runs along the edge: of some rows the lightest
// counts, and of the columns the lighter quarter.
int CEdgesFinder::measureChange(const CSRect& edge) const
{
    constexpr int reach = 3, rows = 3;
    const auto measureGround = [&](int top) {
        Vtl::CArray<unsigned char> grounds;
        for (int x = edge.left; x < edge.right; ++x) {
            unsigned char lightest = UCHAR_MAX;
            for (int y = top; y < top + rows; ++y)
                lightest = std::min(lightest, tones.Row(std::clamp(y, 0, tones.Height - 1))[x]);
            grounds.push_back(lightest);
        }
        const auto quarter = grounds.begin() + grounds.size() / 4;
        std::ranges::nth_element(grounds, quarter);
        return *quarter;
    };
    return measureGround(edge.bottom + reach - 1) - measureGround(edge.top - reach - rows + 1);
}

}

Vtl::CArray<CToneEdge> FindToneEdges(const CTones& smallPage)
{
    return CEdgesFinder(smallPage).Find();
}

}

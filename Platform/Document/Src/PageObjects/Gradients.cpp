#include "Platform/Document/Src/PageObjects/Gradients.h"

#include "Platform/Document/Src/PageObjects/Reading.h"
#include "Platform/Document/Src/PageObjects/Tones.h"
#include "Platform/Vantle/Registry.h"

#include <array>
#include <climits>
#include <cstdint>
#include <cstring>
#include <functional>

// Edges between tones are looked for at 75 dpi, where the grain of print is gone. A step is a place where darkness
// changes from one row to the next, but not above and below. Steps of one sign in neighbouring columns make an edge. A
// thin light line, as between the tinted cells of a table, has two edges that are too close for that, and counts as
// one.

namespace Velmora::PageObjects {

namespace {

constexpr int minStep = 8;
constexpr int minLength = 27; // columns
constexpr int maxMissing = 2; // columns in a row

struct CEdge {
    CSRect Rect;
    int Strength;
    int Change = 0; // of darkness from above to below, a little way off: next to none at a thin light line
};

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
    Vtl::CArray<CEdge> Find(CTones smallPage);

private:
    void findSteps();
    void addStep(int x, int y, int change);
    CEdge follow(int x, int y, int& columns);
    int measureChange(const CSRect& edge) const;
    int takeStep(int x, int y);
    short& step(int x, int y) { return steps[static_cast<size_t>(x) * tones.Height + y]; }

    CTones tones;
    // Column after column the doubled change of darkness from the row above; 0: no step, or one that is already taken.
    std::vector<short> steps;
    Vtl::CArray<Vtl::CArray<int>> rowsWithSteps; // of each column, from above
};

Vtl::CArray<CEdge> CEdgesFinder::Find(CTones smallPage)
{
    tones = std::move(smallPage);
    steps.assign(tones.Pixels.size(), 0);
    rowsWithSteps.assign(tones.Width, {});
    findSteps();
    Vtl::CArray<CEdge> edges;
    for (int x = 0; x <= tones.Width - minLength; ++x) {
        const short* const column = &step(x, 0);
        for (const int y : rowsWithSteps[x]) {
            if (column[y] == 0 || std::abs(column[y + 1]) > std::abs(column[y]))
                continue;
            int columns = 0;
            CEdge edge = follow(x, y, columns);
            if (edge.Rect.Width() < minLength || 10 * columns < 8 * edge.Rect.Width() || !IsStraight(edge.Rect, 1))
                continue;
            edge.Change = measureChange(edge.Rect);
            edges.push_back(edge);
        }
    }
    return edges;
}

void CEdgesFinder::findSteps()
{
    constexpr short least = 2 * minStep, leastLightness = minStep; // two rows tell of a step, but a thin line only once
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
CEdge CEdgesFinder::follow(int x, int y, int& columns)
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

// The cells of a tinted table may have a wider gap between two of its columns. Their edges go on beyond it.
void joinAcrossGaps(Vtl::CArray<CEdge>& edges)
{
    constexpr int maxGap = 8, maxShift = 1, maxDifference = 8;
    const auto goOnIn = [](const CEdge& edge, const CEdge& next) {
        return edge.Rect.right < next.Rect.left && std::abs(next.Rect.top - edge.Rect.top) <= maxShift &&
               std::abs(next.Rect.bottom - edge.Rect.bottom) <= maxShift &&
               std::abs(next.Strength - edge.Strength) <= maxDifference &&
               std::abs(next.Change - edge.Change) <= maxDifference;
    };
    std::ranges::stable_sort(edges, {}, [](const CEdge& edge) { return edge.Rect.left; });
    for (auto edge = edges.begin(); edge != edges.end(); ++edge) {
        for (auto next = edge + 1; next != edges.end() && next->Rect.left <= edge->Rect.right + maxGap;) {
            if (goOnIn(*edge, *next)) {
                edge->Rect |= next->Rect;
                next = edges.erase(next);
            } else {
                ++next;
            }
        }
    }
}

// With the same tone on both sides, up to the grain.
bool isThinLine(const CEdge& edge)
{
    return std::abs(edge.Change) < 4;
}

// Whether a thin line between two columns leads across the edge, from row to row. Columns lie along x: on the turned
// page.
bool isCrossed(const CEdge& edge, const Vtl::CArray<CEdge>& columnEdges)
{
    constexpr int reach = 6;
    return std::ranges::any_of(columnEdges, [&](const CEdge& other) {
        const CSRect line = Transpose(other.Rect);
        return isThinLine(other) && edge.Rect.left + reach <= line.left && line.right + reach <= edge.Rect.right &&
               line.top + reach <= edge.Rect.top && edge.Rect.bottom + reach <= line.bottom;
    });
}

// Every other row of a table may be tinted faintly, as may its subtotals. These stripes part nothing: their edges, a
// line or two apart, are left out. Those of higher tinted boxes stay, and the light lines between tinted cells. So do
// all edges that thin lines cross: together they part cells, however high a row is.
void removeStripes(const Vtl::CArray<CEdge>& columnEdges, Vtl::CArray<CEdge>& edges)
{
    constexpr int maxChange = 45, maxHeight = 25;
    const auto isFaint = [](const CEdge& edge) { return !isThinLine(edge) && std::abs(edge.Change) < maxChange; };
    Vtl::CArray<CEdge> faint = edges;
    std::erase_if(faint, std::not_fn(isFaint));
    std::erase_if(edges, [&](const CEdge& edge) {
        const auto makesStripeWith = [&](const CEdge& other) {
            const int common = std::min(edge.Rect.right, other.Rect.right) - std::max(edge.Rect.left, other.Rect.left);
            return (edge.Change > 0) != (other.Change > 0) && std::abs(edge.Rect.top - other.Rect.top) <= maxHeight &&
                   2 * common >= std::min(edge.Rect.Width(), other.Rect.Width());
        };
        return isFaint(edge) && std::ranges::any_of(faint, makesStripeWith) && !isCrossed(edge, columnEdges);
    });
}

// A picture or a tinted box may run off the page. Where two of its edges reach the side of the image, and between them
// it is darker than beyond both, a third one joins them there. Like the others, these lie along x: on the turned page.
Vtl::CArray<CEdge> findEdgesAtSides(const CTones& tones, Vtl::CArray<CEdge> edges)
{
    constexpr int maxGap = 2, reach = 3;
    std::ranges::stable_sort(edges, {}, [](const CEdge& edge) { return edge.Rect.top; });
    Vtl::CArray<CEdge> found;
    for (const int side : {0, tones.Width - 1}) {
        const auto getTone = [&](int y) { return tones.Row(std::clamp(y, 0, tones.Height - 1))[side]; };
        const auto getToneAbove = [&](const CEdge& edge) { return getTone(edge.Rect.top - reach); };
        const auto getToneBelow = [&](const CEdge& edge) { return getTone(edge.Rect.bottom + reach - 1); };
        const CEdge* first = nullptr;
        for (const CEdge& edge : edges) {
            if (edge.Rect.left > side + maxGap || edge.Rect.right <= side - maxGap)
                continue;
            const int change = getToneBelow(edge) - getToneAbove(edge);
            if (first == nullptr) {
                if (change >= minStep)
                    first = &edge;
            } else if (change <= -minStep && std::abs(getToneBelow(edge) - getToneAbove(*first)) < minStep) {
                const CSRect rect(first->Rect.top, side, edge.Rect.bottom, side + 1);
                if (rect.Width() >= minLength)
                    found.push_back({rect, std::min(first->Strength, edge.Strength)});
                first = nullptr;
            }
        }
    }
    return found;
}

// How much of the place has nearly one tone: a tinted ground does, though text stands on it, a photograph doesn't.
double measureEvenness(const CTones& tones, const CSRect& place)
{
    constexpr int spread = 12;
    std::array<int, 256 + spread> counts{};
    for (int y = std::max<int>(place.top, 0); y < std::min<int>(place.bottom, tones.Height); ++y)
        for (int x = std::max<int>(place.left, 0); x < std::min<int>(place.right, tones.Width); ++x)
            ++counts[tones.Row(y)[x]];
    int all = 0, even = 0, most = 0;
    for (int tone = 0; tone < std::ssize(counts); ++tone) {
        all += counts[tone];
        even += counts[tone] - (tone >= spread ? counts[tone - spread] : 0);
        most = std::max(most, even);
    }
    return all > 0 ? static_cast<double>(most) / all : 1;
}

// Narrow white gaps between photographs, those above each other. On the turned page these are side by side.
Vtl::CArray<CSRect> findGapsBetweenPhotos(const CTones& tones, const Vtl::CArray<CEdge>& edges)
{
    constexpr int maxHeight = 11, minWidth = 72, stripHeight = 24, maxPaperTone = 32;
    const auto isWhite = [&](const CSRect& gap) {
        const unsigned char* const row = tones.Row((gap.top + gap.bottom) / 2);
        const auto white =
            std::count_if(row + gap.left, row + gap.right, [=](unsigned char tone) { return tone <= maxPaperTone; });
        return 10 * white >= 9 * gap.Width();
    };
    const auto isBetweenPhotos = [&](const CSRect& gap) {
        const CSRect above(gap.left, gap.top - stripHeight, gap.right, gap.top - 1);
        const CSRect below(gap.left, gap.bottom + 1, gap.right, gap.bottom + stripHeight);
        return measureEvenness(tones, above) + measureEvenness(tones, below) <= 0.85;
    };
    Vtl::CArray<CSRect> gaps;
    for (const auto& [above, aboveStrength, aboveChange] : edges) {
        for (const auto& [below, belowStrength, belowChange] : edges) {
            const CSRect gap(
                std::max(above.left, below.left), above.top, std::min(above.right, below.right), below.bottom);
            if (above.bottom < below.top && below.top <= above.bottom + maxHeight && gap.Width() >= minWidth &&
                isWhite(gap) && isBetweenPhotos(gap))
                gaps.push_back(gap);
        }
    }
    return gaps;
}

// Edges that go on beyond a narrow gap count as one side of a box. Those of photographs side by side would make a
// single box around both, and nothing could part them any more.
void removeEdgesAtGaps(const Vtl::CArray<CSRect>& gaps, Vtl::CArray<CEdge>& edges)
{
    constexpr int reach = 4;
    std::erase_if(edges, [&](const CEdge& edge) {
        return std::ranges::any_of(gaps, [&](const CSRect& gap) {
            return edge.Rect.left <= gap.right + reach && gap.left <= edge.Rect.right + reach &&
                   edge.Rect.top <= gap.bottom + reach && gap.top <= edge.Rect.bottom + reach;
        });
    });
}

int lengthOf(const Vtl::CRect& rect, bool isVertical)
{
    return isVertical ? rect.Height() : rect.Width();
}

// Whether objects that count cover half of the edge, each widened by the margin.
template<class T, class TPredicate>
bool isCovered(const CGradientSeparator& edge, const CRectangularObjectsContainer<T>& objects, int margin,
    const TPredicate& counts)
{
    const auto widen = [margin](Vtl::CRect rect) {
        rect.InflateRect(margin, margin);
        return rect;
    };
    Vtl::CArray<const T*> nearby;
    objects.GetMap().GetObjectsInRect(CSRect(widen(edge.GetRect())), nearby);
    int length = 0;
    for (const T* const object : nearby)
        if (counts(*object))
            length += lengthOf(widen(object->GetRect()) & edge.GetRect(), edge.IsVertical);
    return 2 * length >= lengthOf(edge.GetRect(), edge.IsVertical);
}

bool isMadeByPrint(const CGradientSeparator& edge, const CPage& page, const CPageContent& content)
{
    const auto isAny = [](const CBlackSeparator&) { return true; };
    const int margin = static_cast<int>(2 * page.Point());
    return isCovered(edge, *content.BlackSeparators[edge.IsVertical], margin, isAny) ||
           isCovered(edge, *content.WordFragments, margin, IsText) ||
           isCovered(edge, *content.VertWordFragments, margin, IsText);
}

}

Vtl::CArray<Vtl::CPtr<CGradientSeparator>> FindGradients(const CPage& page, const CPageContent& content)
{
    Vtl::CArray<Vtl::CPtr<CGradientSeparator>> gradients;
    const auto converter =
        Vtl::CreateObject<Image::ICompoundCoordinatesConverter>(u"Image.CompoundCoordinatesConverter");
    const CTones tones = ReadTones(page.Gray ? page.Gray : page.BlackWhite, converter);
    if (tones.Pixels.empty()) // a few rows of ink make none of the small page
        return gradients;
    const CTones turnedTones = tones.Transpose();
    CEdgesFinder finder;
    Vtl::CArray<CEdge> edges[2] = {finder.Find(tones), finder.Find(turnedTones)};
    for (Vtl::CArray<CEdge>& some : edges)
        joinAcrossGaps(some);
    if (!page.Gray) {
        constexpr int minStrength = 128; // lines of text and patterns of dots have weaker edges
        for (Vtl::CArray<CEdge>& some : edges)
            std::erase_if(some, [](const CEdge& edge) { return edge.Strength < minStrength; });
    }
    const Vtl::CArray<CEdge> edgesAtSides[2] = {
        findEdgesAtSides(turnedTones, edges[true]), findEdgesAtSides(tones, edges[false])};
    removeStripes(edges[true], edges[false]);
    if (page.Gray) {
        Vtl::CArray<CSRect> gaps = findGapsBetweenPhotos(turnedTones, edges[true]);
        std::ranges::transform(gaps, gaps.begin(), [](const CSRect& gap) { return Transpose(gap); });
        removeEdgesAtGaps(gaps, edges[false]);
    }
    for (const bool isVertical : {false, true}) {
        edges[isVertical].AppendArray(edgesAtSides[isVertical]);
        for (const CEdge& edge : edges[isVertical]) {
            Vtl::CRect rect = isVertical ? Transpose(edge.Rect) : edge.Rect;
            converter->ConvertBackward(rect);
            const Vtl::CPtr<CGradientSeparator> gradient(
                new CGradientSeparator(CSRect(rect), isVertical, CQuality(std::min(16 * edge.Strength, 1024))));
            gradient->Strength = edge.Strength;
            if (!isMadeByPrint(*gradient, page, content))
                gradients.push_back(gradient);
        }
    }
    return gradients;
}

}

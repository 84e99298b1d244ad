// A letter joins the row of a left neighbour that is about as high and stands about as high. The levels at which most
// letters of a row begin and end make its band. Dots, accents, quotes and dashes come last: they join the nearest band,
// as they are too small to tell by themselves where a row runs.

#include "Platform/Document/Src/PageObjects/TextRows.h"

#include "Platform/Document/Src/PageObjects/LastSeen.h"
#include "Platform/Document/Src/PageObjects/Levels.h"
#include "Platform/Vantle/Rational.h"

#include <climits>
#include <numeric>
#include <ranges>
#include <span>
#include <tuple>

namespace Velmora::PageObjects {

static int gapBetween(const CPart& a, const CPart& b)
{
    return std::max({0, a.Left - b.Right, b.Left - a.Right});
}

static std::pair<int, int> findRowsOfPixels(const CParts& parts)
{
    int top = parts.empty() ? 0 : INT_MAX, bottom = 0;
    for (const CPart& part : parts) {
        top = std::min(top, part.Top);
        bottom = std::max(bottom, part.Bottom);
    }
    return {top, bottom};
}

// One stroke that runs aslant, and rather across than upright: a piece of a dashed curve.
static bool isSlantingDash(const CPart& part)
{
    constexpr int maxProportions = 5; // a bracket that touches an underline is longer
    return 2 * part.Width() >= 3 * part.Height() && part.Width() <= maxProportions * part.Height() &&
           10 * part.VertRuns <= 11 * part.Width() && 10 * part.HorzRuns <= 11 * part.Height();
}

// Whether several letters stand within the part, as in the boxes of a diagram that arrows join: thin lines, most of
// them above and below the letters. Brackets that touch an underline have only one. Parts stand from left to right.
static bool isDrawnAroundLetters(const CParts& parts, int index, double point)
{
    constexpr int severalLetters = 3;
    const CPart& whole = parts[index];
    if (5LL * whole.BlackPixels > 1LL * whole.Width() * whole.Height() || 4 * whole.VertRuns < 5 * whole.Width())
        return false;
    const double minHeight = std::max(2.2 * point, whole.Height() / 4.);
    int count = 0;
    for (int i = index + 1; i < parts.Size() && parts[i].Left < whole.Right && count < severalLetters; ++i) {
        const CPart& part = parts[i];
        count += part.Left > whole.Left && part.Right < whole.Right && part.Top > whole.Top &&
                 part.Bottom < whole.Bottom && part.Height() >= minHeight;
    }
    return count == severalLetters;
}

// Parts stand from left to right.
static void joinLetters(CTextRows& text, const CTextRowsParams& params)
{
    const CPart* const parts = text.Parts.data();
    const auto [top, bottom] = findRowsOfPixels(text.Parts);
    CLastSeen last(top, bottom);
    int rowCount = 0;
    for (int i = 0; i < text.Parts.Size(); ++i) {
        CPart& letter = text.Parts[i];
        const int height = letter.Height();
        letter.IsLetter = height >= 2.2 * params.Point && height <= 100 * params.Point &&
                          letter.Width() <= std::min(12. * height, 300 * params.Point) &&
                          std::max(letter.Width(), height) > params.LargestStop && !isSlantingDash(letter) &&
                          !isDrawnAroundLetters(text.Parts, i, params.Point);
        if (!letter.IsLetter)
            continue;

        double least = 1e9;
        last.Visit(letter.Top, letter.Bottom, [&](int index) {
            const CPart& other = parts[index];
            const int smaller = std::min(height, other.Height()), larger = std::max(height, other.Height());
            const int common = std::min(letter.Bottom, other.Bottom) - std::max(letter.Top, other.Top);
            const int gap = std::max(0, letter.Left - other.Right);
            const double distance = gap + std::abs(letter.Bottom - other.Bottom) / 2.;
            if (2 * common >= smaller && larger <= 2.6 * smaller && gap <= params.Script.WidestLetterGap * larger &&
                distance < least) {
                least = distance;
                letter.Row = other.Row;
            }
        });
        if (letter.Row < 0)
            letter.Row = rowCount++;
        last.Enter(letter.Top, letter.Bottom, i, [&](int index, int) { return parts[index].Right <= letter.Right; });
    }
    text.Rows.SetSize(rowCount);
}

// Counts the parts of each row and returns them row by row, in the order in which they came; those in no row follow.
static CParts groupByRow(CTextRows& text)
{
    std::vector<int> places(text.Rows.size() + 2);
    for (CTextRow& row : text.Rows)
        row.LetterCount = 0;
    for (const CPart& part : text.Parts) {
        if (part.Row >= 0)
            text.Rows[part.Row].LetterCount += part.IsLetter;
        ++places[part.Row >= 0 ? part.Row + 1 : text.Rows.Size() + 1];
    }
    std::partial_sum(places.begin(), places.end(), places.begin());
    for (int i = 0; i < text.Rows.Size(); ++i) {
        text.Rows[i].FirstPart = places[i];
        text.Rows[i].PartCount = places[i + 1] - places[i];
    }
    CParts grouped(text.Parts.size());
    for (const CPart& part : text.Parts)
        grouped[places[part.Row >= 0 ? part.Row : text.Rows.Size()]++] = part;
    return grouped;
}

namespace {

// Works out the band of one row after another.
class CBandFinder {
public:
    explicit CBandFinder(bool mayBeUpsideDown) : mayBeUpsideDown(mayBeUpsideDown) {}
    void FindBand(CTextRow& row, std::span<const CPart> letters);

private:
    void collectSides(const CTextRow& row, std::span<const CPart> letters);

    const bool mayBeUpsideDown;
    std::vector<int> heights;
    std::vector<CWeightedValue> tops, bases;
};

}

// Both ends count.
static CWeightedValue findLevelBetween(const std::vector<CWeightedValue>& values, double from, double to, int spread)
{
    const auto first = std::ranges::lower_bound(values, from, {}, &CWeightedValue::Value);
    const auto last = std::ranges::upper_bound(values, to, {}, &CWeightedValue::Value);
    return first < last ? FindLevel({first, last}, spread) : CWeightedValue();
}

void CBandFinder::FindBand(CTextRow& row, std::span<const CPart> letters)
{
    heights.clear();
    int right = 0;
    for (const CPart& letter : letters) {
        heights.push_back(letter.Height());
        right = std::max(right, letter.Right);
    }
    row.LetterHeight = FindMedian(heights);
    row.Width = right - letters.front().Left;

    const int spread = std::max(1, Vtl::Round(0.12 * row.LetterHeight));
    collectSides(row, letters);
    if (mayBeUpsideDown && FindLevel(tops, spread).Weight > FindLevel(bases, spread).Weight) {
        row.IsUpsideDown = true;
        collectSides(row, letters);
    }
    CWeightedValue base = FindLevel(bases, spread), top = FindLevel(tops, spread);
    // Short words may have as many tails as letters that end on the base line.
    const CWeightedValue higherBase =
        findLevelBetween(bases, base.Value - 0.45 * row.LetterHeight, base.Value - spread - 1, spread);
    if (2 * higherBase.Weight >= base.Weight)
        base = higherBase;
    // Small letters may stand beside many capitals.
    const CWeightedValue smallTop =
        findLevelBetween(tops, top.Value + spread + 1, base.Value - 0.58 * (base.Value - top.Value), spread);
    if (4 * smallTop.Weight >= top.Weight)
        top = smallTop;
    row.Base = base.Value;
    row.Top = 3 * (base.Value - top.Value) < row.LetterHeight ? base.Value - row.LetterHeight : top.Value;
}

// Letters under half the usual height are marks that look like letters.
void CBandFinder::collectSides(const CTextRow& row, std::span<const CPart> letters)
{
    tops.clear();
    bases.clear();
    for (const CPart& letter : letters) {
        if (2 * letter.Height() < row.LetterHeight)
            continue;
        const int weight = std::min(letter.Width(), 2 * letter.Height());
        tops.push_back({row.TopOf(letter), weight});
        bases.push_back({row.BaseOf(letter), weight});
    }
    std::ranges::sort(tops);
    std::ranges::sort(bases);
}

static void findUsualPrint(CTextRows& text)
{
    std::vector<int> heights; // one a letter, as the strokes
    std::vector<double> strokes;
    for (const CPart& part : text.Parts) {
        if (!part.IsLetter || text.Rows[part.Row].LetterCount < 3)
            continue;
        heights.push_back(text.Rows[part.Row].Height());
        strokes.push_back(part.Stroke());
    }
    if (heights.size() < 20)
        return;
    text.UsualHeight = FindMedian(heights);
    text.UsualStroke = FindMedian(strokes);
}

// Figures of a table may stand alone, too, but most of them are equally high.
static bool isMostlyBlots(const CTextRows& text)
{
    std::vector<int> heights; // of lone letters
    int letters = 0;
    for (const CPart& part : text.Parts) {
        letters += part.IsLetter;
        if (part.IsLetter && text.Rows[part.Row].IsShort())
            heights.push_back(part.Height());
    }
    if (heights.size() < 20 || 2 * std::ssize(heights) <= letters)
        return false;
    const int usual = FindMedian(heights);
    const auto alike =
        std::ranges::count_if(heights, [&](int height) { return 8 * height >= 7 * usual && 7 * height <= 8 * usual; });
    return 4 * alike < 3 * std::ssize(heights);
}

namespace {

// Gives marks to rows. Two sweeps, from the left and from the right, show each mark the rows before and after it.
class CMarksJoiner {
public:
    CMarksJoiner(CTextRows& text, const CTextRowsParams& params)
        : text(text), parts(text.Parts.data()), params(params), nearest(text.Parts.size())
    {
    }
    void Join();

private:
    template<class TOrder>
    void sweep(const TOrder& order);
    bool canJoin(const CPart& part, const CTextRow& row, int gap) const;
    int distanceFromBand(const CPart& letter, int y) const;
    bool takesMarks(const CPart& letter) const;
    void noteRow(int index, int row, int gap);
    void noteNeighbour(CTextRow& row, const CTextRow& neighbour, int gap) const;

    static constexpr double widestMarkGap = 1.2; // in heights of the band

    struct CNearestRow {
        int Index = -1;
        double Distance = 0;
    };

    CTextRows& text;
    const CPart* const parts;
    const CTextRowsParams& params;
    std::vector<CNearestRow> nearest; // by part
};

}

void CMarksJoiner::Join()
{
    const auto order = std::views::iota(0, text.Parts.Size());
    sweep(order);
    sweep(std::views::reverse(order));
    for (const int i : order) {
        if (nearest[i].Index >= 0) {
            text.Parts[i].Row = nearest[i].Index;
            text.Parts[i].IsLetter = false;
        }
    }
}

template<class TOrder>
void CMarksJoiner::sweep(const TOrder& order)
{
    const auto [top, bottom] = findRowsOfPixels(text.Parts);
    CLastSeen last(top, bottom);
    for (const int index : order) {
        const CPart& part = parts[index];
        const int neighbour = last.At((part.Top + part.Bottom) / 2);
        if (neighbour >= 0 && parts[neighbour].Row != part.Row) {
            const int row = parts[neighbour].Row, gap = gapBetween(part, parts[neighbour]);
            if (part.IsLetter)
                noteNeighbour(text.Rows[part.Row], text.Rows[row], gap);
            if (canJoin(part, text.Rows[row], gap)) {
                noteRow(index, row, gap);
                continue;
            }
        }
        if (!part.IsLetter || !takesMarks(part))
            continue;
        const CTextRow& ownRow = text.Rows[part.Row];
        const auto [from, to] = ownRow.GetBand(part.Fall, Vtl::Round(params.Script.MarksAbove * ownRow.Height()),
            Vtl::Round(params.Script.MarksBelow * ownRow.Height()));
        // The room for accents may reach up to the row above, whose full stops and commas stay its own.
        last.Enter(from, to, index, [&](int other, int y) {
            return distanceFromBand(part, y) <= distanceFromBand(parts[other], y) ||
                   gapBetween(part, parts[other]) > widestMarkGap * text.Rows[parts[other].Row].Height();
        });
    }
}

// As a dot, dash or accent, or as one of a few parts that stand by themselves, like quotes. Bullets are as high as
// small letters and stand further away.
bool CMarksJoiner::canJoin(const CPart& part, const CTextRow& row, int gap) const
{
    const int height = row.Height();
    if (!part.IsLetter)
        return part.Height() <= 0.9 * height && part.Width() <= 2.5 * height && gap <= widestMarkGap * height;
    const CTextRow& ownRow = text.Rows[part.Row];
    const bool isBullet = ownRow.LetterCount == 1 && part.IsSolid();
    return ownRow.LetterCount <= 3 && ownRow.Width <= 1.5 * height &&
           ownRow.LetterHeight <= (isBullet ? 1.1 : 0.8) * height && gap <= (isBullet ? 2 : widestMarkGap) * height;
}

// 0: in it.
int CMarksJoiner::distanceFromBand(const CPart& letter, int y) const
{
    const auto [top, bottom] = text.Rows[letter.Row].GetBand(letter.Fall);
    return std::max({0, top - y, y - bottom + 1});
}

bool CMarksJoiner::takesMarks(const CPart& letter) const
{
    const CTextRow& row = text.Rows[letter.Row];
    if (row.LetterCount == 1 && letter.IsSolid() && letter.Height() > 2 * text.UsualHeight)
        return false; // a bit of a rule
    return row.Height() <= 60 * params.Point && (row.LetterCount >= 3 || row.Height() <= 3 * text.UsualHeight);
}

void CMarksJoiner::noteRow(int index, int row, int gap)
{
    const auto [bandTop, bandBottom] = text.Rows[row].GetBand(parts[index].Fall);
    const double middle = (parts[index].Top + parts[index].Bottom) / 2.;
    const double distance = gap + std::max({0., bandTop - middle, middle - bandBottom});
    if (nearest[index].Index < 0 || distance < nearest[index].Distance)
        nearest[index] = {row, distance};
}

// The number of a heading is a row by itself, when it stands at some distance.
void CMarksJoiner::noteNeighbour(CTextRow& row, const CTextRow& neighbour, int gap) const
{
    if (gap <= 3 * neighbour.Height() && row.LetterCount <= 3 && neighbour.LetterCount > 3 &&
        row.IsUpsideDown == neighbour.IsUpsideDown &&
        std::abs(row.Base - neighbour.Base) <= params.Script.Tolerance * neighbour.Height() + 1)
        row.NeighbourHeight = neighbour.Height();
}

CTextRows FindTextRows(CParts parts, const CTextRowsParams& params)
{
    CTextRows text;
    text.Parts = std::move(parts);
    for (CPart& part : text.Parts)
        part.Fall = Vtl::Round(params.Slope * (part.Left + part.Right) / 2);
    std::ranges::stable_sort(
        text.Parts, [](const CPart& a, const CPart& b) { return a.Left != b.Left ? a.Left < b.Left : a.Top < b.Top; });
    joinLetters(text, params);
    const CParts letters = groupByRow(text);
    CBandFinder bands(params.MayBeUpsideDown);
    for (CTextRow& row : text.Rows)
        bands.FindBand(row, {letters.data() + row.FirstPart, static_cast<size_t>(row.PartCount)});
    findUsualPrint(text);
    text.IsMostlyBlots = isMostlyBlots(text);
    CMarksJoiner(text, params).Join();
    text.Parts = groupByRow(text);
    return text;
}

}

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

// Parts stand from left to right.
static void joinLetters(CTextRows& text, double point)
{
    const CPart* const parts = text.Parts.data();
    const auto [top, bottom] = findRowsOfPixels(text.Parts);
    CLastSeen last(top, bottom);
    int rowCount = 0;
    for (int i = 0; i < text.Parts.Size(); ++i) {
        CPart& letter = text.Parts[i];
        const int height = letter.Height();
        letter.IsLetter = height >= 2.2 * point && height <= 100 * point && letter.Width() <= 12 * height;
        if (!letter.IsLetter)
            continue;

        double least = 1e9;
        last.Visit(letter.Top, letter.Bottom, [&](int index) {
            const CPart& other = parts[index];
            const int smaller = std::min(height, other.Height()), larger = std::max(height, other.Height());
            const int common = std::min(letter.Bottom, other.Bottom) - std::max(letter.Top, other.Top);
            const int gap = std::max(0, letter.Left - other.Right);
            const double distance = gap + std::abs(letter.Bottom - other.Bottom) / 2.;
            if (2 * common >= smaller && larger <= 2.6 * smaller && gap <= 1.2 * larger && distance < least) {
                least = distance;
                letter.Row = other.Row;
            }
        });
        if (letter.Row < 0)
            letter.Row = rowCount++;
        last.Enter(letter.Top, letter.Bottom, i, [&](int index) { return parts[index].Right <= letter.Right; });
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

void CBandFinder::FindBand(CTextRow& row, std::span<const CPart> letters)
{
    heights.clear();
    int right = 0;
    for (const CPart& letter : letters) {
        heights.push_back(letter.Height());
        right = std::max(right, letter.Right);
    }
    std::ranges::nth_element(heights, heights.begin() + heights.size() / 2);
    row.LetterHeight = heights[heights.size() / 2];
    row.Width = right - letters.front().Left;

    const int spread = std::max(1, Vtl::Round(0.12 * row.LetterHeight));
    collectSides(row, letters);
    if (mayBeUpsideDown && FindLevel(tops, spread).Weight > FindLevel(bases, spread).Weight) {
        row.IsUpsideDown = true;
        collectSides(row, letters);
    }
    const CWeightedValue base = FindLevel(bases, spread);
    CWeightedValue top = FindLevel(tops, spread);

    // Small letters beside many capitals.
    const double lowest = base.Value - 0.58 * (base.Value - top.Value);
    const auto first = std::ranges::upper_bound(tops, top.Value + spread, {}, &CWeightedValue::Value);
    const auto last = std::ranges::upper_bound(tops, lowest, {}, &CWeightedValue::Value);
    if (first < last) {
        const CWeightedValue smallTop = FindLevel({first, last}, spread);
        if (4 * smallTop.Weight >= top.Weight)
            top = smallTop;
    }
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

static int findUsualHeight(const CTextRows& text)
{
    std::vector<int> heights; // one a letter
    for (const CTextRow& row : text.Rows)
        if (row.LetterCount >= 3)
            heights.insert(heights.end(), row.LetterCount, row.Height());
    if (heights.size() < 20)
        return 0;
    std::ranges::nth_element(heights, heights.begin() + heights.size() / 2);
    return heights[heights.size() / 2];
}

// A dot, dash or accent, or one of a few parts that stand by themselves, like quotes.
static bool canBeMarkOf(const CTextRow& row, const CPart& part, const CTextRow* ownRow)
{
    const int height = row.Height();
    if (!part.IsLetter)
        return part.Height() <= 0.9 * height && part.Width() <= 2.5 * height;
    return ownRow->LetterCount <= 3 && ownRow->Width <= 1.5 * height && ownRow->LetterHeight <= 0.7 * height;
}

// Every mark has at most two candidates: the row whose letter stands last before its middle, and the one after it.
static void joinMarks(CTextRows& text, double point)
{
    struct CNearest {
        double Distance = 1e9;
        int Row = -1;
    };
    const CPart* const parts = text.Parts.data();
    const CTextRow* const rows = text.Rows.data();
    std::vector<CNearest> nearest(text.Parts.size());
    std::vector<std::pair<int, int>> order; // twice the middle, index
    for (int i = 0; i < text.Parts.Size(); ++i)
        order.emplace_back(parts[i].Left + parts[i].Right, i);
    std::ranges::sort(order);

    const auto takesMarks = [&](const CTextRow& row) {
        return row.Height() <= 60 * point && (row.LetterCount >= 3 || row.Height() <= 3 * text.UsualHeight);
    };
    const auto [top, bottom] = findRowsOfPixels(text.Parts);
    const auto sweep = [&](const auto& sequence) {
        CLastSeen last(top, bottom);
        for (const auto& [middle, i] : sequence) {
            const CPart& part = parts[i];
            const CTextRow* const ownRow = part.Row >= 0 ? &rows[part.Row] : nullptr;
            const int neighbour = last.At((part.Top + part.Bottom) / 2);
            if (neighbour >= 0 && parts[neighbour].Row != part.Row) {
                const CTextRow& row = rows[parts[neighbour].Row];
                const int gap = gapBetween(part, parts[neighbour]);
                if (gap <= 1.2 * row.Height() && canBeMarkOf(row, part, ownRow)) {
                    const auto [bandTop, bandBottom] = row.GetBand(part.Fall);
                    const double partMiddle = (part.Top + part.Bottom) / 2.;
                    const double distance = gap + std::max({0., bandTop - partMiddle, partMiddle - bandBottom});
                    if (distance < nearest[i].Distance)
                        nearest[i] = {distance, parts[neighbour].Row};
                }
            }
            if (!part.IsLetter || !takesMarks(*ownRow))
                continue;
            // Marks must not hide the text that they stand in.
            const auto [from, to] =
                ownRow->GetBand(part.Fall, Vtl::Round(0.8 * ownRow->Height()), ownRow->Height() / 2);
            last.Enter(from, to, i, [&](int other) {
                const int height = rows[parts[other].Row].Height();
                return ownRow->LetterHeight > 0.7 * height || gapBetween(part, parts[other]) > 1.2 * height;
            });
        }
    };
    sweep(order);
    sweep(std::views::reverse(order));

    for (int i = 0; i < text.Parts.Size(); ++i) {
        if (nearest[i].Row >= 0) {
            text.Parts[i].Row = nearest[i].Row;
            text.Parts[i].IsLetter = false;
        }
    }
}

CTextRows FindTextRows(CParts parts, double point, double slope, bool mayBeUpsideDown)
{
    CTextRows text;
    text.Parts = std::move(parts);
    for (CPart& part : text.Parts)
        part.Fall = Vtl::Round(slope * (part.Left + part.Right) / 2);
    std::ranges::stable_sort(
        text.Parts, [](const CPart& a, const CPart& b) { return a.Left != b.Left ? a.Left < b.Left : a.Top < b.Top; });
    joinLetters(text, point);
    const CParts letters = groupByRow(text);
    CBandFinder bands(mayBeUpsideDown);
    for (CTextRow& row : text.Rows)
        bands.FindBand(row, {letters.data() + row.FirstPart, static_cast<size_t>(row.PartCount)});
    text.UsualHeight = findUsualHeight(text);
    joinMarks(text, point);
    text.Parts = groupByRow(text);
    return text;
}

}

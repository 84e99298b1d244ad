#include "Platform/Document/Src/PageObjects/Rules.h"

#include "Platform/Document/Src/PageObjects/Reading.h"
#include "Platform/Language/LanguageGroup.h"

#include <array>
#include <cmath>
#include <unordered_map>

// A rule consists of long runs of ink: of rows when it's horizontal, of columns when it's vertical. In here x always
// goes along the rule: `along` is the page's ink in that direction, `across` the same ink with x and y exchanged.
//
// A rule takes its ink column by column, each time the whole stretch that goes through it, rough edges included. Where
// that stretch is much higher than the rule is thick, a letter crosses and keeps its ink.

namespace Velmora::PageObjects {

namespace {

struct CLine {
    CSRect Rect;
    int Pixels = 0;                  // of its long runs
    CInkPiece Longest;               // of its pieces
    Vtl::CArray<CSInterval> Profile; // for each column the rows of its long runs; empty in a gap
    bool IsRule = false;             // long enough by itself

    double Thickness() const { return static_cast<double>(Pixels) / Rect.Width(); }
    void Add(const CInkPiece& piece);
};

void CLine::Add(const CInkPiece& piece)
{
    Rect |= piece.Rect;
    Pixels += piece.Pixels;
    if (piece.Rect.Width() > Longest.Rect.Width())
        Longest = piece;
}

// A stretch of ink in one column of a line.
struct CTakenStretch {
    int x;
    CSInterval rows;
    CRasterComponent* owner;
};

// Puts the stretches into their columns. Two lines that nearly touch may claim the same ink: the upper one has it.
COwnedInk arrange(Vtl::CArray<CTakenStretch>& taken, int columns, int height)
{
    std::ranges::stable_sort(taken, {}, [](const CTakenStretch& each) { return std::pair(each.x, each.rows.start); });
    COwnedInk ink{CInkRows(height), {}};
    const CTakenStretch* next = taken.data();
    const CTakenStretch* const end = next + taken.size();
    for (int x = 0; x < columns; ++x) {
        for (int lastEnd = -1; next != end && next->x == x; ++next) {
            if (next->rows.start <= lastEnd)
                continue;
            ink.Rows.AddRun(next->rows);
            ink.Owners.push_back(next->owner);
            lastEnd = next->rows.end;
        }
        ink.Rows.CloseRow();
        ink.Owners.push_back(nullptr);
    }
    return ink;
}

COwnedInk transpose(const COwnedInk& ink)
{
    COwnedInk result{Transpose(ink.Rows), {}};
    for (int y = 0; y < result.Rows.Height(); ++y) {
        for (const CSInterval* run = result.Rows.Row(y); !Image::IsEndOfRuns(*run); ++run)
            result.Owners.push_back(ink.Owners[ink.Rows.FindRun(run->start, y, y + 1)]);
        result.Owners.push_back(nullptr);
    }
    return result;
}

// The lines of one direction.
class CDrawnLines {
public:
    CDrawnLines(const CPage& page, const CPageInk& ink, bool isVertical);

    // Drops what is no rule. A short line is one if it leads from one rule of the other direction to another, as in a
    // row of a table.
    static void KeepRules(CDrawnLines& horizontal, CDrawnLines& vertical);

    // Makes rules of the lines. They take their ink from `free`, which is `across` or what is left of it. Where a line
    // of the other direction crosses, the ink is this one's.
    COwnedInk TakeInk(const CInkRows& free, const CDrawnLines* crossing, Vtl::CArray<CRule>& rules) const;

private:
    bool isStroke(const CInkPiece& piece) const;
    bool isBar(const CInkPiece& piece, double thickness) const;
    void partFromSolidInk(CInkPieces& pieces);
    void joinPieces(const Vtl::CArray<CInkPiece>& pieces);
    Vtl::CArray<int> findEnds(const Vtl::CArray<CInkPiece>& pieces) const;
    void measureProfiles();
    bool hasGround(const CInkPiece& piece) const;
    bool leadsAwayFromGround(const CInkPiece& piece, int y, const CSInterval& run) const;
    bool isStraight(const CLine& line) const;
    int findWhole(const CInkPiece& piece) const;
    bool isPartOfMore(const CLine& line) const;
    bool isWord(const CLine& line, const CInkPiece& whole) const;
    bool isBracket(const CLine& line, const CInkPiece& whole) const;
    bool areEndsBeside(const CLine& line, const CSInterval& length, const CSInterval& width) const;
    bool isStem(const CLine& line) const;
    CSInterval findPartBetweenGrounds(const CLine& line) const;
    bool standsFree(const CLine& line) const;
    void dropBarcodes();
    Vtl::CArray<bool> findRules(const CDrawnLines& crossing) const;
    void keep(const Vtl::CArray<bool>& areRules);
    bool passes(int row, const CSInterval& columns) const;
    Vtl::CArray<CSInterval> findOwnStretches(
        const CLine& line, const CInkRows& free, const CDrawnLines* crossing) const;

    const CPageInk& ink;
    const bool isVertical;
    const CInkRows& along;
    const CInkRows& across;
    const double point;
    const int tolerance;    // how many rows apart things may lie that should lie in one
    const double minLength; // of a line, in pixels
    const int maxThickness; // likewise
    const int minGround;    // likewise, along the line; what is thick for less may be a letter

    Vtl::CArray<CLine> lines;
    std::unordered_map<int, long long> solidPixels; // by piece of the page's ink: of what is long but no stroke
    Vtl::CArray<int> lineOfRun;                     // by position in `along`; -1: none. Its piece until they are joined
};

CDrawnLines::CDrawnLines(const CPage& page, const CPageInk& ink, bool isVertical)
    : ink(ink),
      isVertical(isVertical),
      along(isVertical ? ink.Columns : ink.Rows),
      across(isVertical ? ink.Rows : ink.Columns),
      point(page.Point()),
      tolerance(std::max(1, page.Resolution() / 150)),
      // Arabic letters run on along the line.
      minLength((page.LanguageGroup == Glossaro::LG_Arabic && !isVertical ? 72 : 24) * point),
      maxThickness(static_cast<int>(6 * point)),
      minGround(static_cast<int>(12 * point))
{
    const double minRun = std::max(8., page.Resolution() / 8.);
    CInkPieces longRuns = FindLongPieces(along, static_cast<int>(std::ceil(minRun)), page.HasSteps);
    partFromSolidInk(longRuns);
    lineOfRun = std::move(longRuns.OfRun);
    joinPieces(longRuns.Pieces);
    measureProfiles();

    for (CLine& line : lines)
        line.IsRule = line.Rect.Width() >= minLength && isStraight(line) && !isPartOfMore(line) && !isStem(line) &&
                      standsFree(line);
    dropBarcodes();
}

void CDrawnLines::KeepRules(CDrawnLines& horizontal, CDrawnLines& vertical)
{
    const Vtl::CArray<bool> areHorizontalRules = horizontal.findRules(vertical);
    vertical.keep(vertical.findRules(horizontal));
    horizontal.keep(areHorizontalRules);
}

Vtl::CArray<bool> CDrawnLines::findRules(const CDrawnLines& crossing) const
{
    Vtl::CArray<CSRect> crossingRules;
    for (const CLine& line : crossing.lines)
        if (line.IsRule)
            crossingRules.push_back(Transpose(line.Rect));
    const auto endsAtRule = [&](const CSRect& line, int x) {
        return std::ranges::any_of(crossingRules, [&](const CSRect& rule) {
            return rule.left - tolerance <= x && x <= rule.right + tolerance && rule.top - tolerance <= line.top &&
                   line.bottom <= rule.bottom + tolerance;
        });
    };
    Vtl::CArray<bool> areRules;
    for (const CLine& line : lines) {
        const CSRect& rect = line.Rect;
        areRules.push_back(
            line.IsRule || (rect.Width() < minLength && isStraight(line) && endsAtRule(rect, rect.left) &&
                               endsAtRule(rect, rect.right) && !isPartOfMore(line) && standsFree(line)));
    }
    return areRules;
}

void CDrawnLines::keep(const Vtl::CArray<bool>& areRules)
{
    Vtl::CArray<int> newNumbers(lines.size(), -1);
    int kept = 0;
    for (int i = 0; i < lines.Size(); ++i) {
        if (areRules[i]) {
            newNumbers[i] = kept;
            std::swap(lines[kept++], lines[i]);
        }
    }
    lines.resize(kept);
    for (int& line : lineOfRun)
        if (line >= 0)
            line = newNumbers[line];
}

// Thin and straight, or a bar over or under a table.
bool CDrawnLines::isStroke(const CInkPiece& piece) const
{
    const double thickness = static_cast<double>(piece.Pixels) / piece.Rect.Width();
    return IsStraight(piece.Rect, thickness) && (thickness <= maxThickness || isBar(piece, thickness));
}

// Light text in it would make it a heading.
bool CDrawnLines::isBar(const CInkPiece& piece, double thickness) const
{
    const CSRect& rect = piece.Rect;
    if (isVertical || thickness > 15 * point || rect.Width() < 24 * thickness)
        return false;
    for (int y = rect.top + rect.Height() / 4; y < rect.bottom - rect.Height() / 4; ++y) {
        const int run = along.FindRun(y, rect.left, rect.right);
        if (run < 0 || 10 * along[run].Length() < 9 * rect.Width())
            return false;
    }
    return true;
}

// The frame of a table hangs together with the dark ground of its header, and goes on where that ends. So what is no
// stroke keeps its outermost runs, if they are as long as most of it, and those that lead away from the ground.
void CDrawnLines::partFromSolidInk(CInkPieces& pieces)
{
    for (const CInkPiece& piece : pieces.Pieces)
        if (!isStroke(piece))
            solidPixels[findWhole(piece)] += piece.Pixels;
    Vtl::CArray<bool> areSolid;
    for (const CInkPiece& piece : pieces.Pieces)
        areSolid.push_back(piece.Rect.Width() >= minLength && (!isStroke(piece) || hasGround(piece)));
    if (std::ranges::find(areSolid, true) == areSolid.end())
        return;
    Vtl::CArray<bool> isPassedOver(pieces.OfRun.size());
    for (int y = 0; y < along.Height(); ++y) {
        for (int run = along.RowStart(y); run < along.RowStart(y + 1); ++run) {
            const int index = pieces.OfRun[run];
            if (index < 0 || !areSolid[index]) {
                isPassedOver[run] = index < 0;
                continue;
            }
            const CInkPiece& piece = pieces.Pieces[index];
            const bool isOutermost = std::min(y - piece.Rect.top, piece.Rect.bottom - 1 - y) < maxThickness;
            isPassedOver[run] = (!isOutermost || 2 * along[run].Length() < piece.Rect.Width()) &&
                                !leadsAwayFromGround(piece, y, along[run]);
        }
    }
    pieces = FindPiecesWithout(along, isPassedOver);
}

// At most one part in so many is ink.
static bool isWhite(const CInkPiece& piece, int parts)
{
    return static_cast<long long>(parts) * piece.Pixels <=
           static_cast<long long>(piece.Rect.Width()) * piece.Rect.Height();
}

// Whether a line runs along a dark ground.
bool CDrawnLines::hasGround(const CInkPiece& piece) const
{
    if (piece.Rect.Height() <= maxThickness || !isWhite(piece, 5))
        return false;
    const int step = std::max(static_cast<int>(2 * point), 1);
    int ground = 0;
    for (int x = piece.Rect.left; x < piece.Rect.right && ground < minGround; x += step) {
        const int stretch = across.FindRun(x, piece.Rect.top, piece.Rect.bottom);
        ground = stretch >= 0 && across[stretch].Length() > maxThickness ? ground + step : 0;
    }
    return ground >= minGround;
}

// Only in frames: in pictures lines and grounds may be anything. The head of a short table fills much of its frame, but
// its rules leave it only once, and end in another rule, unlike the grid of a bar chart.
bool CDrawnLines::leadsAwayFromGround(const CInkPiece& piece, int y, const CSInterval& run) const
{
    if (!isWhite(piece, 3))
        return false;
    const int step = std::max(static_cast<int>(2 * point), 1);
    int count = 0, onGround = 0, changes = 0;
    bool wasOnGround = false;
    for (int x = run.start; x < run.end; x += step, ++count) {
        const bool isOnGround = across[across.FindRun(x, y, y + 1)].Length() > maxThickness;
        onGround += isOnGround;
        changes += count > 0 && isOnGround != wasOnGround;
        wasOnGround = isOnGround;
    }
    return 2 * onGround <= count && (changes <= 2 || isWhite(piece, 5));
}

// From left to right each thin and straight piece continues the line that ends beside its start, or begins one.
void CDrawnLines::joinPieces(const Vtl::CArray<CInkPiece>& pieces)
{
    Vtl::CArray<int> order;
    for (int i = 0; i < pieces.Size(); ++i) {
        if (isStroke(pieces[i]))
            order.push_back(i);
    }
    std::ranges::stable_sort(order, {}, [&](int i) { return pieces[i].Rect.left; });

    const Vtl::CArray<int> ends = findEnds(pieces);
    Vtl::CArray<int> lineOfPiece(pieces.size(), -1);
    Vtl::CArray<int> lastLine(along.Height(), -1); // by the row in which it ends
    for (const int i : order) {
        const CSRect& piece = pieces[i].Rect;
        int best = -1;
        for (int y = std::max(piece.top - tolerance, 0); y < std::min(piece.bottom + tolerance, along.Height()); ++y) {
            const int line = lastLine[y];
            if (line >= 0 && std::abs(lines[line].Rect.right - piece.left) <= 3 * point &&
                (best < 0 || lines[line].Rect.right > lines[best].Rect.right))
                best = line;
        }
        if (best < 0) {
            best = lines.Size();
            lines.emplace_back();
        }
        lines[best].Add(pieces[i]);
        lineOfPiece[i] = best;
        lastLine[ends[i]] = best;
    }
    for (int& piece : lineOfRun)
        if (piece >= 0)
            piece = lineOfPiece[piece];
}

// For each piece the row in which it reaches furthest to the right.
Vtl::CArray<int> CDrawnLines::findEnds(const Vtl::CArray<CInkPiece>& pieces) const
{
    Vtl::CArray<int> ends(pieces.size());
    for (int y = 0; y < along.Height(); ++y)
        for (int run = along.RowStart(y); run < along.RowStart(y + 1); ++run)
            if (lineOfRun[run] >= 0 && along[run].end == pieces[lineOfRun[run]].Rect.right)
                ends[lineOfRun[run]] = y;
    return ends;
}

void CDrawnLines::measureProfiles()
{
    for (CLine& line : lines)
        line.Profile.SetSize(line.Rect.Width());
    if (lines.empty())
        return;
    for (int y = 0; y < along.Height(); ++y) {
        for (int run = along.RowStart(y); run < along.RowStart(y + 1); ++run) {
            if (lineOfRun[run] < 0)
                continue;
            CLine& line = lines[lineOfRun[run]];
            for (int x = along[run].start; x < along[run].end; ++x) {
                CSInterval& rows = line.Profile[x - line.Rect.left];
                rows = CSInterval(rows.IsEmpty() ? y : rows.start, y + 1);
            }
        }
    }
}

bool CDrawnLines::isStraight(const CLine& line) const
{
    return line.Rect.Width() >= 8 * line.Thickness() && IsStraight(line.Rect, line.Thickness());
}

// The piece of the page's ink that it is a part of.
int CDrawnLines::findWhole(const CInkPiece& piece) const
{
    const int x = along[piece.FirstRun].start, y = piece.Rect.top;
    return isVertical ? ink.PieceAt(y, x) : ink.PieceAt(x, y);
}

// Whether the line is a stroke of a large letter, or belongs to a picture. The dark header of a small table doesn't
// count.
bool CDrawnLines::isPartOfMore(const CLine& line) const
{
    const int index = findWhole(line.Longest);
    const CInkPiece& whole = ink.Pieces.Pieces[index];
    const long long area = whole.Rect.Width() * whole.Rect.Height();
    if (isWord(line, whole))
        return true;
    const auto solid = solidPixels.find(index);
    const bool hasHeader = solid != solidPixels.end() && 2 * solid->second < area;
    if ((isVertical ? whole.Rect.Width() : whole.Rect.Height()) <= line.Rect.Height() + 2)
        return false; // the rule with its rough edges
    if (line.Rect.Width() < 72 * point && isBracket(line, whole))
        return true;
    if (5 * (whole.Pixels - (hasHeader ? solid->second : 0)) <= area)
        return false; // a frame, or letters that touch the rule
    // The head lines of Devanagari go on from word to word, but each belongs to its letters.
    if (line.Longest.Rect.Width() < 72 * point)
        return whole.Pixels > 2 * line.Longest.Pixels;
    const int length = isVertical ? whole.Rect.Height() : whole.Rect.Width();
    const int height = isVertical ? whole.Rect.Width() : whole.Rect.Height();
    if (4 * line.Rect.Width() >= 3 * length && 8 * height <= length)
        return false; // it underlines a text, and letters touch it from above and below
    return whole.Pixels > 3 * line.Pixels && std::min(whole.Rect.Width(), whole.Rect.Height()) > 9 * point;
}

// One whose letters touch may be as straight as a thick rule, but they enclose white. Worn rules are longer.
bool CDrawnLines::isWord(const CLine& line, const CInkPiece& whole) const
{
    constexpr int leastHoles = 3, maxDistance = 4, maxWidth = 15; // distance between holes and width in heights
    const int height = isVertical ? whole.Rect.Width() : whole.Rect.Height();
    const int width = isVertical ? whole.Rect.Height() : whole.Rect.Width();
    return whole.HoleCount >= leastHoles && 2 * height <= 5 * line.Rect.Height() &&
           width <= height * std::min(maxDistance * whole.HoleCount, maxWidth);
}

// Those around formulas are high, and have a short arm at either end, or both ends bend to the same side.
bool CDrawnLines::isBracket(const CLine& line, const CInkPiece& whole) const
{
    const CSInterval length(whole.Rect.top, whole.Rect.bottom), width(whole.Rect.left, whole.Rect.right);
    if (!isVertical || 3 * width.Length() > length.Length())
        return false;
    if (length.Length() > line.Rect.Width() + 2 * tolerance)
        return std::min(line.Rect.left - length.start, length.end - line.Rect.right) >= length.Length() / 12 &&
               areEndsBeside(line, length, width);
    const auto hasArm = [&](int start, int end) {
        for (int y = start; y < end; ++y)
            if (const int run = across.FindRun(y, width.start, width.end);
                run >= 0 && 4 * across[run].Length() >= 3 * width.Length())
                return true;
        return false;
    };
    const int thickness = static_cast<int>(std::ceil(line.Thickness()));
    return hasArm(length.start, length.start + thickness) && hasArm(length.end - thickness, length.end);
}

// On the same side of the line.
bool CDrawnLines::areEndsBeside(const CLine& line, const CSInterval& length, const CSInterval& width) const
{
    const auto getEnd = [&](int y) { return across[across.FindRun(y, width.start, width.end)]; };
    const CSInterval first = getEnd(length.start), last = getEnd(length.end - 1);
    return std::min(first.start, last.start) >= line.Rect.bottom || std::max(first.end, last.end) <= line.Rect.top;
}

// In large print the stems of letters are as long as short rules, and those of `l` and `I` stand alone. Beside them are
// letters that begin or end at the same height.
bool CDrawnLines::isStem(const CLine& line) const
{
    if (!isVertical || line.Rect.Width() >= 72 * point)
        return false;
    const int own = findWhole(line.Longest);
    const CSRect& stem = ink.Pieces.Pieces[own].Rect;
    const int height = stem.Height(), reach = height / 2;
    if (4 * height > 5 * line.Rect.Width())
        return false;
    const auto isLetter = [&](const CInkPiece& piece) {
        const CSRect& rect = piece.Rect;
        const int shift = std::min(std::abs(rect.top - stem.top), std::abs(rect.bottom - stem.bottom));
        return 2 * rect.Height() > height && 2 * rect.Height() < 3 * height && 4 * rect.Width() > height &&
               10 * shift <= height && 6LL * piece.Pixels > rect.Width() * rect.Height();
    };
    const auto leadsToLetter = [&](int y, int direction) {
        for (int end = direction > 0 ? stem.right : stem.left;;) {
            const int from = direction > 0 ? end : end - reach, run = ink.Rows.FindRun(y, from, from + reach);
            if (run < 0)
                return false;
            const CInkPiece& next = ink.Pieces.Pieces[ink.Pieces.OfRun[run]];
            if (isLetter(next))
                return true;
            if (4 * next.Rect.Width() > height)
                return false;
            end = direction > 0 ? next.Rect.right : next.Rect.left; // another stem
        }
    };
    // Small letters have ink there, too, and open ones at their foot.
    return std::ranges::any_of(std::array{stem.bottom - height / 3, stem.bottom - height / 12},
        [&](int y) { return leadsToLetter(y, 1) || leadsToLetter(y, -1); });
}

// Without what runs into a dark ground at either end, as the rules below the head of a table do. By columns of the
// line.
CSInterval CDrawnLines::findPartBetweenGrounds(const CLine& line) const
{
    const auto isOnGround = [&](int i) {
        const CSInterval& rows = line.Profile[i];
        const int stretch = rows.IsEmpty() ? -1 : across.FindRun(line.Rect.left + i, rows.start, rows.end);
        return stretch >= 0 && across[stretch].Length() >= std::max<double>(minGround, 2 * line.Thickness());
    };
    const int length = line.Profile.Size();
    int start = 0, end = length;
    while (start < length && isOnGround(start))
        ++start;
    while (end > start && isOnGround(end - 1))
        --end;
    return {start < minGround ? 0 : start, length - end < minGround ? length : end};
}

// There is white right above most of it, and right below. What follows behind that may be letters, as above an
// underline, or the rule of the next frame, but only on one side, and no further lines: texture goes on.
bool CDrawnLines::standsFree(const CLine& line) const
{
    const int reach = tolerance + 1;
    struct {
        int Free = 0;   // columns with nothing near the rule
        int Whites = 0; // those, and columns with white on both sides of what is near
    } above, below;
    int columns = 0, n = 0;
    const CSInterval part = findPartBetweenGrounds(line);
    for (int i = part.start; i < part.end; ++i) {
        const CSInterval& rows = line.Profile[i];
        if (rows.IsEmpty())
            continue;
        ++columns;
        const int x = line.Rect.left + i, stretch = across.FindRun(x, rows.start, rows.end, n);
        n = stretch - across.RowStart(x);
        const auto findInk = [&](int y) { return across.FindRun(x, y, y + 1, n); };
        const int next = findInk(rows.end - 1 + reach), previous = findInk(rows.start - reach);
        above.Free += previous < 0;
        below.Free += next < 0;
        above.Whites += previous < 0 || (previous != stretch && findInk(across[previous].start - reach) < 0);
        below.Whites += next < 0 || (next != stretch && findInk(across[next].end - 1 + reach) < 0);
    }
    return 2 * part.Length() >= line.Profile.Size() &&
           10 * std::min({above.Whites, below.Whites, std::max(above.Free, below.Free)}) >= 6 * columns;
}

// Many lines of one length, with less white between them than a row of text needs.
void CDrawnLines::dropBarcodes()
{
    constexpr int minBars = 12;
    const double maxGap = 5 * point;
    Vtl::CArray<CLine*> rules;
    for (CLine& line : lines)
        if (line.IsRule)
            rules.push_back(&line);
    std::ranges::stable_sort(rules, {}, [](const CLine* rule) { return rule->Rect.top; });

    Vtl::CArray<int> firstBars;            // by rule: where the row of bars begins that it stands in
    Vtl::CArray<int> counts(rules.size()); // by first bar: how many stand in its row
    for (int i = 0; i < rules.Size(); ++i) {
        const CSRect& rect = rules[i]->Rect;
        int first = i;
        for (int j = i - 1; j >= 0 && rect.top - rules[j]->Rect.top <= maxGap + maxThickness && first == i; --j) {
            const CSRect& other = rules[j]->Rect;
            if (std::abs(other.left - rect.left) <= tolerance && std::abs(other.right - rect.right) <= tolerance &&
                rect.top - other.bottom <= maxGap)
                first = firstBars[j];
        }
        firstBars.push_back(first);
        ++counts[first];
    }
    for (int i = 0; i < rules.Size(); ++i)
        rules[i]->IsRule = counts[firstBars[i]] < minBars;
}

// Whether a line has ink there, or right above or below: its rough edges are no letters.
bool CDrawnLines::passes(int row, const CSInterval& columns) const
{
    for (int y = std::max(row - 1, 0); y < std::min(row + 2, along.Height()); ++y)
        if (const int run = along.FindRun(y, columns.start, columns.end); run >= 0 && lineOfRun[run] >= 0)
            return true;
    return false;
}

COwnedInk CDrawnLines::TakeInk(const CInkRows& free, const CDrawnLines* crossing, Vtl::CArray<CRule>& rules) const
{
    Vtl::CArray<CTakenStretch> taken;
    for (const CLine& line : lines) {
        const int gaps = static_cast<int>(std::ranges::count_if(line.Profile, &CSInterval::IsEmpty));
        rules.push_back({new CRasterComponent, isVertical, 1 - static_cast<double>(gaps) / line.Profile.Size()});
        const Vtl::CArray<CSInterval> stretches = findOwnStretches(line, free, crossing);
        for (int i = 0; i < stretches.Size(); ++i)
            if (!stretches[i].IsEmpty())
                taken.push_back({line.Rect.left + i, stretches[i], rules.back().Component});
    }
    const COwnedInk ink = arrange(taken, free.Height(), free.Width());
    return isVertical ? ink : transpose(ink);
}

// The line's ink from column to column; empty where it has none.
Vtl::CArray<CSInterval> CDrawnLines::findOwnStretches(
    const CLine& line, const CInkRows& free, const CDrawnLines* crossing) const
{
    const auto getCommon = [](const CSInterval& a, const CSInterval& b) {
        return CSInterval(std::max(a.start, b.start), std::min(a.end, b.end));
    };
    const double maxHeight = 1.5 * line.Thickness() + 2;
    Vtl::CArray<CSInterval> stretches(line.Profile.size());
    Vtl::CArray<bool> isLetter(line.Profile.size());
    int n = 0;
    for (int i = 0; i < line.Profile.Size(); ++i) {
        const CSInterval& rows = line.Profile[i];
        const int x = line.Rect.left + i;
        const int stretch = rows.IsEmpty() ? -1 : free.FindRun(x, rows.start, rows.end, n);
        if (stretch < 0)
            continue;
        n = stretch - free.RowStart(x);
        if (free[stretch].Length() <= maxHeight)
            stretches[i] = free[stretch];
        else if (crossing && crossing->passes(x, rows))
            stretches[i] = getCommon(free[stretch], rows);
        else
            isLetter[i] = true;
    }

    // What is so broad is no letter but a dark ground, and the rule runs along its side.
    for (int start = 0, end = 0; start < isLetter.Size(); start = end + 1) {
        end = static_cast<int>(std::find(isLetter.begin() + start, isLetter.end(), false) - isLetter.begin());
        for (int i = start; end - start >= minGround && i < end; ++i) {
            const CSInterval& rows = line.Profile[i];
            if (rows.Length() <= maxHeight) {
                // A rule that crosses this one may have taken some of the ink.
                stretches[i] = getCommon(free[free.FindRun(line.Rect.left + i, rows.start, rows.end)], rows);
                isLetter[i] = false;
            }
        }
    }

    // What sticks out right beside a letter is no rough edge but its serif.
    const int maxSerif = static_cast<int>(point);
    for (int letter = 0; letter < stretches.Size(); ++letter)
        if (isLetter[letter])
            for (int i = std::max(letter - maxSerif, 0); i < std::min(letter + maxSerif + 1, stretches.Size()); ++i)
                if (!stretches[i].IsEmpty())
                    stretches[i] = getCommon(stretches[i], line.Profile[i]);
    return stretches;
}

}

CFoundRules FindRules(const CPage& page, const CPageInk& ink)
{
    CDrawnLines horizontal(page, ink, false), vertical(page, ink, true);
    CDrawnLines::KeepRules(horizontal, vertical);
    CFoundRules found;
    found.Horizontal = horizontal.TakeInk(ink.Columns, &vertical, found.Rules);
    found.Rest = Subtract(ink.Rows, found.Horizontal.Rows);
    found.Vertical = vertical.TakeInk(found.Rest, nullptr, found.Rules);
    found.Rest = Subtract(found.Rest, found.Vertical.Rows);
    return found;
}

}

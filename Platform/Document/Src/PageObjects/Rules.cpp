#include "Platform/Document/Src/PageObjects/Rules.h"

#include "Platform/Language/LanguageGroup.h"

#include <cmath>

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

bool isStraight(const CSRect& rect, int pixels)
{
    return rect.Height() <= static_cast<double>(pixels) / rect.Width() + 2 + rect.Width() / 12.;
}

struct CTakenRun {
    int y;
    CSInterval run;
    CRasterComponent* owner;
};

// Turns stretches of ink in neighbouring columns into runs of rows.
void addRows(const Vtl::CArray<CSInterval>& columns, int left, CRasterComponent* owner, Vtl::CArray<CTakenRun>& taken)
{
    std::map<int, int> began; // by row: where the run that is open there starts
    CSInterval last;
    for (int i = 0; i <= columns.Size(); ++i) {
        const CSInterval rows = i < columns.Size() ? columns[i] : CSInterval();
        if (rows == last)
            continue;
        for (int y = last.start; y < last.end; ++y)
            if (y < rows.start || y >= rows.end)
                taken.push_back({y, {began[y], left + i}, owner});
        for (int y = rows.start; y < rows.end; ++y)
            if (y < last.start || y >= last.end)
                began[y] = left + i;
        last = rows;
    }
}

// Puts runs in their places. Two lines that nearly touch may claim the same ink: the left or upper one has it.
COwnedInk arrange(Vtl::CArray<CTakenRun>& taken, int width, int height)
{
    std::ranges::stable_sort(taken, {}, [](const CTakenRun& each) { return std::pair(each.y, each.run.start); });
    COwnedInk ink{CInkRows(width), {}};
    const auto closeRows = [&ink](int count) {
        while (ink.Rows.Height() < count) {
            ink.Rows.CloseRow();
            ink.Owners.push_back(nullptr);
        }
    };
    int lastEnd = -1;
    for (const CTakenRun& each : taken) {
        if (ink.Rows.Height() < each.y) {
            closeRows(each.y);
            lastEnd = -1;
        }
        if (each.run.start <= lastEnd)
            continue;
        ink.Rows.AddRun(each.run);
        ink.Owners.push_back(each.owner);
        lastEnd = each.run.end;
    }
    closeRows(height);
    return ink;
}

// The lines of one direction.
class CLines {
public:
    // The pieces of the page's ink come with the one that each run of `along` is part of, by position.
    CLines(const CPage& page, bool isVertical, const CInkRows& along, const CInkRows& across,
        const Vtl::CArray<CInkPiece>& pieces, const Vtl::CArray<int>& pieceOfRun);

    // Notes the pieces that the lines run through.
    void MarkPieces(const Vtl::CArray<int>& pieceOfRun, Vtl::CArray<bool>& isCut) const;

    // Makes rules of the lines. They take their ink from `free`, which is `across` or what is left of it. Where a line
    // of the other direction crosses, the ink is this one's.
    COwnedInk TakeInk(const CInkRows& free, const CLines* crossing, Vtl::CArray<CRule>& rules) const;

private:
    void joinPieces(const Vtl::CArray<CInkPiece>& pieces);
    bool isLongEnough(const CLine& line) const;
    bool isPartOf(const CInkPiece& whole, const CLine& line) const;
    void measureProfiles();
    bool standsFree(const CLine& line) const;
    Vtl::CArray<CSInterval> findOwnStretches(const CLine& line, const CInkRows& free, const CLines* crossing) const;
    template<class TPredicate>
    void dropIf(const TPredicate& isWrong);

    const bool isVertical;
    const CInkRows& along;
    const CInkRows& across;
    const double point;
    const double slope;     // how much what is straight on paper rises in y per column
    const int tolerance;    // how many rows apart things may lie that should lie in one
    const double minLength; // of a line, in pixels

    Vtl::CArray<CLine> lines;
    Vtl::CArray<int> lineOfRun; // by position in `along`; -1: none
};

CLines::CLines(const CPage& page, bool isVertical, const CInkRows& along, const CInkRows& across,
    const Vtl::CArray<CInkPiece>& pieces, const Vtl::CArray<int>& pieceOfRun)
    : isVertical(isVertical),
      along(along),
      across(across),
      point(page.Point()),
      slope(isVertical ? -page.Slope : page.Slope),
      tolerance(std::max(1, page.Resolution() / 150)),
      // Arabic letters run on along the line.
      minLength((page.LanguageGroup == Glossaro::LG_Arabic && !isVertical ? 72 : 24) * point)
{
    const double minRun = std::max(8., page.Resolution() / 8.);
    CInkPieces longRuns = FindPieces(along, static_cast<int>(std::ceil(minRun)));
    lineOfRun = std::move(longRuns.OfRun);
    joinPieces(longRuns.Pieces);
    dropIf([&](const CLine& line) {
        return !isLongEnough(line) || isPartOf(pieces[pieceOfRun[line.Longest.FirstRun]], line);
    });
    measureProfiles();
    dropIf([this](const CLine& line) { return !standsFree(line); });
}

// From left to right each thin and straight piece continues the line that ends beside its start, or begins one.
void CLines::joinPieces(const Vtl::CArray<CInkPiece>& pieces)
{
    Vtl::CArray<int> order;
    for (int i = 0; i < pieces.Size(); ++i)
        if (pieces[i].Pixels <= 6 * point * pieces[i].Rect.Width() && isStraight(pieces[i].Rect, pieces[i].Pixels))
            order.push_back(i);
    std::ranges::stable_sort(order, {}, [&](int i) { return pieces[i].Rect.left; });

    Vtl::CArray<int> lineOfPiece(pieces.size(), -1);
    Vtl::CArray<int> lastLine(along.Height(), -1); // by the middle row at its end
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
        // On a skewed page the middle row at the line's end is another than that of its rectangle.
        const CSRect& rect = lines[best].Rect;
        const int middle = static_cast<int>((rect.top + rect.bottom + slope * rect.Width()) / 2);
        lastLine[std::clamp(middle, 0, along.Height() - 1)] = best;
    }
    for (int& piece : lineOfRun)
        if (piece >= 0)
            piece = lineOfPiece[piece];
}

bool CLines::isLongEnough(const CLine& line) const
{
    return line.Rect.Width() >= minLength && line.Rect.Width() >= 8 * line.Thickness() &&
           isStraight(line.Rect, line.Pixels);
}

// Whether the line is a stroke of a large letter, or belongs to a picture.
bool CLines::isPartOf(const CInkPiece& whole, const CLine& line) const
{
    if (5LL * whole.Pixels <= whole.Rect.Width() * whole.Rect.Height())
        return false; // a frame, or letters that touch the rule
    if (line.Rect.Width() < 72 * point)
        return whole.Pixels > 2 * line.Pixels;
    return whole.Pixels > 3 * line.Pixels && std::min(whole.Rect.Width(), whole.Rect.Height()) > 9 * point;
}

void CLines::measureProfiles()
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

// Most of its neighbourhood above is white, and so it is below.
bool CLines::standsFree(const CLine& line) const
{
    int columns = 0, whiteAbove = 0, whiteBelow = 0, n = 0;
    for (int i = 0; i < line.Profile.Size(); ++i) {
        const CSInterval& rows = line.Profile[i];
        if (rows.IsEmpty())
            continue;
        ++columns;
        const int x = line.Rect.left + i, above = rows.start - tolerance - 1, below = rows.end + tolerance;
        n = across.FindRun(x, rows.start, rows.end, n) - across.RowStart(x);
        whiteAbove += across.FindRun(x, above, above + 1, n) < 0;
        whiteBelow += across.FindRun(x, below, below + 1, n) < 0;
    }
    return 10 * std::min(whiteAbove, whiteBelow) >= 6 * columns;
}

template<class TPredicate>
void CLines::dropIf(const TPredicate& isWrong)
{
    Vtl::CArray<int> newNumbers(lines.size(), -1);
    int kept = 0;
    for (int i = 0; i < lines.Size(); ++i) {
        if (isWrong(lines[i]))
            continue;
        newNumbers[i] = kept;
        std::swap(lines[kept++], lines[i]);
    }
    lines.resize(kept);
    for (int& line : lineOfRun)
        if (line >= 0)
            line = newNumbers[line];
}

void CLines::MarkPieces(const Vtl::CArray<int>& pieceOfRun, Vtl::CArray<bool>& isCut) const
{
    for (int run = 0; run < lineOfRun.Size(); ++run)
        if (lineOfRun.data()[run] >= 0)
            isCut[pieceOfRun[run]] = true;
}

COwnedInk CLines::TakeInk(const CInkRows& free, const CLines* crossing, Vtl::CArray<CRule>& rules) const
{
    Vtl::CArray<CTakenRun> taken;
    for (const CLine& line : lines) {
        const int gaps = static_cast<int>(std::ranges::count_if(line.Profile, &CSInterval::IsEmpty));
        rules.push_back({new CRasterComponent, isVertical, 1 - static_cast<double>(gaps) / line.Profile.Size()});
        const Vtl::CArray<CSInterval> stretches = findOwnStretches(line, free, crossing);
        if (isVertical) {
            for (int i = 0; i < stretches.Size(); ++i)
                if (!stretches[i].IsEmpty())
                    taken.push_back({line.Rect.left + i, stretches[i], rules.back().Component});
        } else {
            addRows(stretches, line.Rect.left, rules.back().Component, taken);
        }
    }
    return isVertical ? arrange(taken, free.Width(), free.Height()) : arrange(taken, free.Height(), free.Width());
}

// The line's ink from column to column; empty where it has none.
Vtl::CArray<CSInterval> CLines::findOwnStretches(const CLine& line, const CInkRows& free, const CLines* crossing) const
{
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
        else if (crossing && crossing->lineOfRun[stretch] >= 0)
            stretches[i] = rows;
        else
            isLetter[i] = true;
    }

    // What sticks out beside a letter is no rough edge but its serif.
    const auto giveBack = [&](int i, bool isBesideLetter) {
        if (isBesideLetter && !stretches[i].IsEmpty() && stretches[i] != line.Profile[i]) {
            stretches[i] = line.Profile[i];
            return true;
        }
        return static_cast<bool>(isLetter[i]);
    };
    bool isBesideLetter = false;
    for (int i = 0; i < stretches.Size(); ++i)
        isBesideLetter = giveBack(i, isBesideLetter);
    isBesideLetter = false;
    for (int i = stretches.Size() - 1; i >= 0; --i)
        isBesideLetter = giveBack(i, isBesideLetter);
    return stretches;
}

}

static CInkRows selectPieces(const CPageInk& ink, const Vtl::CArray<bool>& isSelected)
{
    CInkRows selected(ink.Rows.Width());
    for (int y = 0; y < ink.Rows.Height(); ++y) {
        for (int run = ink.Rows.RowStart(y); run < ink.Rows.RowStart(y + 1) - 1; ++run)
            if (isSelected[ink.Pieces.OfRun[run]])
                selected.AddRun(ink.Rows[run]);
        selected.CloseRow();
    }
    return selected;
}

CFoundRules FindRules(const CPage& page, const CPageInk& ink)
{
    Vtl::CArray<int> pieceOfStretch;
    pieceOfStretch.Reserve(ink.Columns.Sources.Size());
    for (const int source : ink.Columns.Sources)
        pieceOfStretch.push_back(source < 0 ? -1 : ink.Pieces.OfRun[source]);

    const CLines horizontal(page, false, ink.Rows, ink.Columns.Rows, ink.Pieces.Pieces, ink.Pieces.OfRun);
    const CLines vertical(page, true, ink.Columns.Rows, ink.Rows, ink.Pieces.Pieces, pieceOfStretch);

    CFoundRules found;
    found.IsCut.SetSize(ink.Pieces.Pieces.Size());
    horizontal.MarkPieces(ink.Pieces.OfRun, found.IsCut);
    vertical.MarkPieces(pieceOfStretch, found.IsCut);
    found.Horizontal = horizontal.TakeInk(ink.Columns.Rows, &vertical, found.Rules);
    found.Rest = Subtract(selectPieces(ink, found.IsCut), found.Horizontal.Rows);
    found.Vertical = vertical.TakeInk(found.Rest, nullptr, found.Rules);
    found.Rest = Subtract(found.Rest, found.Vertical.Rows);
    return found;
}

}

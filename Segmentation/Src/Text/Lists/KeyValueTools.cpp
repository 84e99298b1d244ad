/*
 * Finds colons by shape alone and groups lines of keys into rows. A fragment of high text quality
 * counts as letters, any other may be a mark; a colon is then one fragment, the last two
 * components of a word, or two loose dots gathered while the words are walked. Upper and lower are
 * judged against the middle of the line's kernel. FindKeyRows sorts the keys first and then puts
 * the line test to the rightmost line of each row.
 */
#include "Text/Lists/KeyValueTools.h"

#include "Toolset/Src/Geometry/RectOrders.h"
#include "Toolset/Src/Geometry/Rects.h"
#include "Toolset/Src/Punctuation/PunctuationShapes.h"

#include <utility>

namespace Velmora::KeyValueTools {

namespace {

constexpr CQuality maxMarkTextQuality(521);

bool isOfLetters(const CWordFragment& word)
{
    return word.TextQuality > maxMarkTextQuality;
}

int getKernelMiddle(const CLineFragment& line)
{
    return (line.KernelStart + line.KernelEnd) / 2;
}

bool isUpperDot(const CSRect& dot, const CLineFragment& line)
{
    return GetCenterY(dot) < getKernelMiddle(line);
}

// Stricter than the upper test, which goes by the centre. In a kernel from 100 to 140 a dot from
// 118 to 126 is neither: its centre is 122, its top not below 120.
bool isLowerDot(const CSRect& dot, const CLineFragment& line)
{
    return dot.top > getKernelMiddle(line);
}

// The halves of colons that came apart.
struct CColonDots {
    Vtl::CArray<CSRect> Upper, Lower;

    void AddIfDot(const CWordFragment& word, const CLineFragment& line)
    {
        if (isOfLetters(word) || !IsDotShapedFragment(word))
            return;
        if (isUpperDot(word.GetRect(), line))
            Upper.Add(word.GetRect());
        else if (isLowerDot(word.GetRect(), line))
            Lower.Add(word.GetRect());
    }
};

// A colon without a space before it is part of its word: the two components that end last. Empty: there is none.
CSRect findClosingColon(const CWordFragment& word, const CLineFragment& line)
{
    if (!isOfLetters(word) || word.RasterInfo == nullptr || word.RasterInfo->Components.Size() < 2)
        return {};
    const CRasterComponent *last = nullptr, *lastButOne = nullptr;
    // Keeps the two greatest right edges in one pass. Edges at 50, 90, 70 leave 90 and 70; with
    // two components or more both pointers are set.
    for (const CRasterComponent* part : word.RasterInfo->Components) {
        if (last == nullptr || part->GetRect().right > last->GetRect().right)
            lastButOne = std::exchange(last, part);
        else if (lastButOne == nullptr || part->GetRect().right > lastButOne->GetRect().right)
            lastButOne = part;
    }
    const auto [upper, lower] = std::ranges::minmax(last->GetRect(), lastButOne->GetRect(), {}, &CSRect::top);
    // The overlap rules out dots side by side, such as that of an i and the full stop behind it.
    const bool isColon = IsDotShaped(*last) && IsDotShaped(*lastButOne) && isUpperDot(upper, line) &&
                         isLowerDot(lower, line) && GetHorzOverlap(upper, lower) > 0;
    return isColon ? upper | lower : CSRect();
}

}

bool HaveMajorVertOverlap(const CLineFragment& a, const CLineFragment& b)
{
    const CSInterval first(a.KernelStart, a.KernelEnd), second(b.KernelStart, b.KernelEnd);
    // Kernels 20 and 30 high must share at least 12.
    return GetOverlap(first, second) > std::min(first.Length(), second.Length()) / 2 + 1;
}

bool IsKeyValueLikeLine(const CLineFragment& line)
{
    // With a kernel 40 high, marks may end up to 5 before the line does. A word of letters that
    // ends nearer tightens this for the words after it.
    int maxDistance = line.GetKernelHeight() / 8;
    CColonDots dots;
    for (const auto& word : line.GetWordFragments()) {
        const int distanceToEnd = line.GetRect().right - word->GetRect().right;
        if (distanceToEnd > maxDistance)
            continue;
        if (IsColonShaped(*word) || !findClosingColon(*word, line).IsEmpty())
            return true;
        // What ends before letters do isn't the end of the line.
        if (isOfLetters(*word))
            maxDistance = distanceToEnd;
        dots.AddIfDot(*word, line);
    }
    return !dots.Upper.empty() && !dots.Lower.empty();
}

bool HasColonInRange(const CLineFragment& line, int from, int to)
{
    const auto isInRange = [&](const CSRect& rect) { return from <= rect.left && rect.right <= to; };
    CColonDots dots;
    for (const auto& word : line.GetWordFragments()) {
        // Tested before the range of the word, which may begin far to the left of its colon.
        if (const CSRect colon = findClosingColon(*word, line); !colon.IsEmpty() && isInRange(colon))
            return true;
        if (!isInRange(word->GetRect()))
            continue;
        if (IsColonShaped(*word))
            return true;
        dots.AddIfDot(*word, line);
    }
    // The dots come from separate fragments, so both edges must agree: within 2 for a kernel 40
    // high, exactly below 16.
    const int maxShift = line.GetKernelHeight() / 16;
    return std::ranges::any_of(dots.Upper, [&](const CSRect& upper) {
        return std::ranges::any_of(dots.Lower, [&](const CSRect& lower) {
            return std::abs(upper.left - lower.left) <= maxShift && std::abs(upper.right - lower.right) <= maxShift;
        });
    });
}

Vtl::CArray<CKeyRow> FindKeyRows(CLines keys)
{
    Vtl::QuickSort(keys, ByTopThenLeft);
    Vtl::CArray<CKeyRow> rows;
    // Lines are compared with the first of the row, not with their neighbour, so a staircase of
    // lines can't merge into one row. The sorting makes that first line the highest.
    for (int start = 0, end; start < keys.Size(); start = end) {
        end = start + 1;
        while (end < keys.Size() && HaveMajorVertOverlap(*keys[start], *keys[end]))
            ++end;
        rows.Add({.Top = keys[start]->GetRect().top,
            .EndsInColon = IsKeyValueLikeLine(*FindRightmostObject(keys, start, end - start))});
    }
    return rows;
}

}

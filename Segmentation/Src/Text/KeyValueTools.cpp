/*
 * Looks for a colon among the word fragments of a line, either at the line's end or within a range
 * of columns. A colon is one fragment of that shape, or two dots of which one lies above and one
 * below the middle of the line's kernel.
 */
#include "Text/KeyValueTools.h"

#include "Toolset/Src/PunctuationShapes.h"
#include "Toolset/Src/Rects.h"

namespace Velmora::KeyValueTools {

namespace {

constexpr CQuality maxMarkTextQuality(521);

bool isOfLetters(const CWordFragment& word)
{
    return word.TextQuality > maxMarkTextQuality;
}

// The halves of colons that came apart.
struct CColonDots {
    Vtl::CArray<CSRect> Upper, Lower;

    void AddIfDot(const CWordFragment& word, const CLineFragment& line)
    {
        if (isOfLetters(word) || !IsDotShapedFragment(word))
            return;
        // With a kernel from 100 to 140 the middle is 120. A dot from 108 to 114 is an upper one,
        // one from 130 to 136 a lower one; one from 118 to 124 is neither, as it reaches across.
        const int middle = (line.KernelStart + line.KernelEnd) / 2;
        if (GetCenterY(word.GetRect()) < middle)
            Upper.Add(word.GetRect());
        else if (word.GetRect().top > middle)
            Lower.Add(word.GetRect());
    }
};

}

bool HaveMajorVertOverlap(const CLineFragment& a, const CLineFragment& b)
{
    const CSInterval first(a.KernelStart, a.KernelEnd), second(b.KernelStart, b.KernelEnd);
    // Kernels of 20 and 30 pixels must share at least 12.
    return GetOverlap(first, second) > std::min(first.Length(), second.Length()) / 2 + 1;
}

bool IsKeyValueLikeLine(const CLineFragment& line)
{
    int maxDistance = line.GetKernelHeight() / 8;
    CColonDots dots;
    for (const auto& word : line.GetWordFragments()) {
        const int distanceToEnd = line.GetRect().right - word->GetRect().right;
        if (distanceToEnd > maxDistance)
            continue;
        if (IsColonShaped(*word))
            return true;
        // What ends before letters do isn't the end of the line.
        if (isOfLetters(*word))
            maxDistance = distanceToEnd;
        dots.AddIfDot(*word, line);
    }
    // Both halves are near the line's end already, so their columns aren't compared.
    return !dots.Upper.empty() && !dots.Lower.empty();
}

bool HasColonInRange(const CLineFragment& line, int from, int to)
{
    CColonDots dots;
    for (const auto& word : line.GetWordFragments()) {
        if (word->GetRect().left < from || word->GetRect().right > to)
            continue;
        if (IsColonShaped(*word))
            return true;
        dots.AddIfDot(*word, line);
    }
    // Halves must stand one above the other: with a kernel of 48 their edges may differ by 3
    // pixels, below 16 not at all.
    const int maxShift = line.GetKernelHeight() / 16;
    return std::ranges::any_of(dots.Upper, [&](const CSRect& upper) {
        return std::ranges::any_of(dots.Lower, [&](const CSRect& lower) {
            return std::abs(upper.left - lower.left) <= maxShift && std::abs(upper.right - lower.right) <= maxShift;
        });
    });
}

}

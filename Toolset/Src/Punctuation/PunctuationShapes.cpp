/*
 * Decides whether ink looks like a dot, comma, quote, dash or colon. Rectangle and raster counts
 * are first brought into a CInk, turned for vertical text, and then compared by ratios multiplied
 * out to whole numbers, so nothing is rounded. Quotes and colons are also judged by their
 * connected parts. The tests don't exclude each other, so the order in which a caller asks
 * matters.
 */
#include "Toolset/Src/Punctuation/PunctuationShapes.h"

// Shapes are told by their proportions and their runs. A shape without dents has one run in each row and each column:
// its run counts are its height and its width.

namespace Velmora {

namespace {

// Ink as it looks when its text is laid horizontally.
struct CInk {
    // Wide types, because the tests multiply areas by small factors.
    long long Width, Height;
    long long Pixels;
    long long RunsInRows, RunsInColumns;
};

CInk getInk(const CSRect& rect, const CRasterCounts& counts, bool isVertical)
{
    // When the sides change places, runs along rows become runs along columns, so both pairs must
    // be swapped together.
    return isVertical ? CInk{rect.Height(), rect.Width(), counts.BlackPixels, counts.VertRuns, counts.HorzRuns}
                      : CInk{rect.Width(), rect.Height(), counts.BlackPixels, counts.HorzRuns, counts.VertRuns};
}

CInk getInk(const CWordFragment& fragment, bool isVertical)
{
    // Callers must have checked that RasterInfo isn't null.
    return getInk(fragment.GetRect(), *fragment.RasterInfo, isVertical);
}

bool hasInkWithoutHoles(const CWordFragment& fragment)
{
    return fragment.RasterInfo != nullptr && fragment.RasterInfo->HoleCount == 0;
}

// Neither exceeds the other by more than a fifth.
bool areAlike(long long a, long long b)
{
    // The added 1 gives small sizes some slack: 4 and 5 are alike, since 25 <= 25.
    return 5 * a <= 6 * b + 1 && 5 * b <= 6 * a + 1;
}

bool isDot(const CInk& ink)
{
    // In a width of 10 and a height of 10, at least 50 pixels must be black, with 8 to 16 runs in
    // the rows and at most 16 in the columns. Ragged edges are thus allowed, but no shape that is
    // mostly gaps.
    return 2 * ink.Width < 3 * ink.Height && 2 * ink.Height < 3 * ink.Width &&
           ink.Width * ink.Height <= 2 * ink.Pixels && 4 * ink.Height <= 5 * ink.RunsInRows &&
           5 * ink.RunsInRows <= 8 * ink.Height && 5 * ink.RunsInColumns <= 8 * ink.Width;
}

bool isComma(const CInk& ink)
{
    // Laxer than a dot in proportions and filling, for slanted and curved tails: 10 wide and 20
    // high needs only 60 black pixels, but 16 to 28 runs in the rows.
    return ink.Height <= 6 * ink.Width && 13 * ink.Width <= 18 * ink.Height &&
           3 * ink.Width * ink.Height <= 10 * ink.Pixels && 4 * ink.Height <= 5 * ink.RunsInRows &&
           5 * ink.RunsInRows <= 7 * ink.Height && ink.RunsInColumns <= 2 * ink.Width;
}

}

bool IsDotShaped(const CRasterComponent& component)
{
    return isDot(getInk(component.GetRect(), component, false));
}

bool IsDotShapedFragment(const CWordFragment& fragment)
{
    return fragment.RasterInfo != nullptr && isDot(getInk(fragment, false));
}

bool IsCommaShaped(const CWordFragment& fragment, bool isVertical)
{
    return fragment.RasterInfo != nullptr && isComma(getInk(fragment, isVertical));
}

bool IsQuoteShaped(const CWordFragment& fragment, bool isVertical)
{
    if (!hasInkWithoutHoles(fragment))
        return false;
    const CInk ink = getInk(fragment, isVertical);
    const auto& parts = fragment.RasterInfo->Components;
    // About one run per column means that the strokes stand side by side, not one above the other.
    // A single part is accepted as well, and every part must be a comma by itself.
    return ink.Width / 2 <= ink.Height && ink.Height <= 2 * ink.Width && areAlike(ink.RunsInColumns, ink.Width) &&
           (parts.Size() == 1 || parts.Size() == 2) && std::ranges::all_of(parts, [&](const auto& part) {
               return isComma(getInk(part->GetRect(), *part, isVertical));
           });
}

bool IsDashShaped(const CWordFragment& fragment, bool isVertical)
{
    if (fragment.RasterInfo == nullptr)
        return false;
    const CInk ink = getInk(fragment, isVertical);
    // The columns are the strict side: 30 wide and 6 high needs 27 to 33 runs there, while two
    // stacked strokes would have about 60. The rows may be rough, with fewer than 24 runs.
    return 2 * ink.Width >= 3 * ink.Height && ink.Width * ink.Height <= 2 * ink.Pixels &&
           ink.RunsInRows < 4 * ink.Height && 9 * ink.Width <= 10 * ink.RunsInColumns &&
           10 * ink.RunsInColumns <= 11 * ink.Width;
}

bool IsColonShaped(const CWordFragment& fragment)
{
    if (!hasInkWithoutHoles(fragment))
        return false;
    const CInk ink = getInk(fragment, false);
    const auto& parts = fragment.RasterInfo->Components;
    const auto isDotOfColon = [&](const auto& part) {
        const CSRect& rect = part->GetRect();
        // Each part is about square and as wide as the whole, so the two can't lie side by side.
        return areAlike(rect.Width(), rect.Height()) && areAlike(rect.Width(), ink.Width);
    };
    // Each column crosses both dots, hence two runs per column: dots of 5 by 5 in a shape 5 wide
    // and 15 high give 10.
    return ink.Height >= 2 * ink.Width && areAlike(ink.RunsInColumns, 2 * ink.Width) && parts.Size() == 2 &&
           std::ranges::all_of(parts, isDotOfColon);
}

}

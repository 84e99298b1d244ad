/*
 * Grows a text extent to a fixed point to find the running text of a region. Both entry points
 * build an area and run the same loop over it; one builds the lines from that area, the other
 * takes the caller's. Each round collects the items lying in the current rectangle and widens the
 * rectangle to their bounds, so the result depends on the first extent and on the lines, which
 * also give the text height.
 */
#include "Shadows/TextKernel/TextKernelExtractor.h"

#include "Shadows/TextKernel/TextKernelExtent.h"
#include "Shadows/TextKernel/TextKernelLines.h"

#include <unordered_set>

namespace Velmora {

namespace {

// Whether it looks like a word of a line of this height, though no line has taken it.
bool isLikeWordOfLine(const CWordFragment& word, int lineHeight)
{
    constexpr int minTextQuality = 257;
    const int length = GetExtentAlong(word.GetRect(), word.IsVertical).Length(),
              thickness = GetExtentAcross(word.GetRect(), word.IsVertical).Length();
    return length >= 3 * thickness && 2 * thickness <= 3 * lineHeight && 3 * thickness >= 2 * lineHeight &&
           word.TextQuality >= minTextQuality;
}

// Words, black and dotted separators that lie in the rectangle at least for the most part.
Vtl::CArray<const CRectangularArea*> collectKernelItems(
    const CTextKernelArea& area, const CTextKernelLines& lines, const CSRect& rect)
{
    Vtl::CArray<const CRectangularArea*> items;
    // Keeps a word from being added twice, by two lines or by a line and the loop over the loose
    // words.
    std::unordered_set<const CWordFragment*> wordsOfLines;
    for (const auto& linesOfDirection : {lines.Horizontal, lines.Vertical}) {
        for (const CLineFragment* line : CollectObjectsInRect(*linesOfDirection, rect)) {
            if (!LiesInside(line->GetRect(), rect, 5))
                continue;
            for (const auto& word : line->GetWordFragments())
                if (wordsOfLines.insert(&*word).second)
                    items.Add(&*word);
        }
    }
    // Words of lines that were rejected or stick out too far get a second chance here on their
    // own.
    for (const CWordFragment* word : CollectObjectsInRect(area.Words, rect))
        if (!word->HasShape() && LiesInside(word->GetRect(), rect, 5) && !wordsOfLines.contains(word) &&
            (area.IsStrip || isLikeWordOfLine(*word, lines.Height)))
            items.Add(word);

    const auto addSeparators = [&](const auto& separators) {
        for (const auto* separator : CollectObjectsInRect(separators, rect))
            if (LiesInside(separator->GetRect(), rect, 9))
                items.Add(separator);
    };
    addSeparators(area.BlackSeparators);
    addSeparators(area.DottedSeparators);
    return items;
}

// The extent of the text grows by what lies in it only partly, until nothing more joins.
CTextKernel extractKernel(const CTextKernelArea& area, const CTextKernelLines& lines)
{
    CTextKernel kernel;
    CSRect rect = FindTextExtent(area, lines), previous;
    while (rect != previous) {
        previous = rect;
        kernel.Items = collectKernelItems(area, lines, rect);
        kernel.Rect = GetBoundingRect(kernel.Items) & area.Rect;
        // The rectangle never shrinks and what joins it is clipped to the area, so the loop must
        // end.
        rect |= kernel.Rect;
    }
    if (!kernel.Items.empty())
        kernel.TextHeight = lines.Height;
    return kernel;
}

}

CTextKernel ExtractTextKernel(const Image::IRegion& region, const Corvaine::IPageObjects& page)
{
    const CTextKernelArea area(region, page, /*isStrip*/ false);
    return extractKernel(area, BuildTextKernelLines(area));
}

CTextKernel ExtractStripTextKernel(
    const Image::IRegion& region, const Corvaine::IPageObjects& page, const CTextKernelLines& lines)
{
    return extractKernel(CTextKernelArea(region, page, /*isStrip*/ true), lines);
}

}

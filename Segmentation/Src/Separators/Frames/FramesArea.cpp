/*
 * Answers questions about the text in an area by probing the map of words with rectangles: strips
 * beyond a place, around a row, or along its top and bottom edges.
 */
#include "Separators/Frames/FramesArea.h"

namespace Velmora {

bool CFramesArea::HasText(const CSRect& probe) const
{
    // Words of the worst text quality don't count as text.
    return !probe.IsEmpty() && std::ranges::any_of(words.GetMapBody().FindOverlapping(probe),
                                   [this](int index) { return words[index]->TextQuality > CQuality::WorstQuality; });
}

bool CFramesArea::HasTextBeyond(const CSRect& place, TSide side) const
{
    return HasText(GetStripBeside(place, side, GetSideCoordinate(rect, side)));
}

bool CFramesArea::HasTextAround(CSInterval columns, int y, int clearance) const
{
    // Text on one side only may simply end or begin at this row.
    return HasText(CSRect(columns.start, y - GetNearGap(), columns.end, y - clearance)) &&
           HasText(CSRect(columns.start, y + clearance, columns.end, y + GetNearGap()));
}

bool CFramesArea::IsCrossedByText(const CSRect& place) const
{
    // A sixteenth of the text height, rounded: 1 for 20, 2 for 24.
    const int clearance = (textHeight + 8) / 16;
    return HasTextAround(GetColumns(place), place.top, clearance) ||
           HasTextAround(GetColumns(place), place.bottom, clearance);
}

CSeparatorVariants CFramesArea::SelectOpen(CSeparatorVariants separators, TSide side) const
{
    std::erase_if(separators, [&](CSeparatorVariant separator) { return HasTextBeyond(separator.GetRect(), side); });
    return separators;
}

}

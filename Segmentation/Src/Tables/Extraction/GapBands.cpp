/*
 * Finds a horizontal band inside a table in either of two ways: as rows without a column split
 * that lie between rows with one, or as the widest white gap between two rows. The two searches
 * don't depend on each other. Both only read the table, give up below three row boundaries, and
 * answer with an empty interval if nothing qualifies.
 */
#include "TableGrid/GridMeasures.h"
#include "TableGrid/SplitPoints/SplitPointMeasures.h"
#include "Tables/Extraction/RowBandMeasures.h"
#include "Tables/Extraction/SplitBands.h"

namespace Velmora {

CSInterval FindUnsplitRowsBand(const CTableStructure& table)
{
    const auto& splitPoints = table.GetGrid().GetHorizontal();
    if (splitPoints.Size() < 3)
        return {};
    const int margin = table.GetTextHeight() / 8 + 1;
    CSInterval band;
    bool isUnsplitAbove = true; // a headline at the top is no gap
    for (int row = 0; row < splitPoints.Size(); ++row) {
        const int top = row == 0 ? table.GetRect().top : splitPoints[row - 1]->GetPosition() + 1;
        const bool isUnsplit = IsRowWithoutColumnSplit(table, row, margin, top);
        // A band counts only once a row with a split follows; one still open when the loop ends is
        // dropped.
        if (!isUnsplit && !band.IsEmpty())
            return band;
        // Opens with a height of 1, because an empty band counts as not begun.
        if (isUnsplit && !isUnsplitAbove)
            band = {top, top + 1};
        if (isUnsplit && !band.IsEmpty())
            band = {band.start, std::max<int>(band.end, splitPoints[row]->SplitPoint->GetRect().top - 1)};
        isUnsplitAbove = isUnsplit;
    }
    return {};
}

// Whether the rows that the split point parts both belong to the head. If a rule as long as that below the head
// follows, it isn't known where the head ends.
static bool isInHeader(const CTableStructure& table, int index)
{
    const auto& splitPoints = table.GetGrid().GetHorizontal();
    const auto getRuledLength = [&](int i) {
        return CalculateSplitPointLength(*splitPoints[i]->SplitPoint, SPT_Explicit);
    };
    const int last = table.GetHeaderExtents().TopRows - 1;
    if (last < 0)
        return false;
    if (index < last)
        return true;
    const int headRuleLength = getRuledLength(last);
    if (headRuleLength == 0)
        return false;
    // With index equal to last the loop meets the head's own rule and answers false. Further down,
    // a head rule of 400 is matched by a ruled length of 300 or more.
    for (int i = index; i < splitPoints.Size(); ++i) {
        if (4 * getRuledLength(i) >= 3 * headRuleLength)
            return false;
    }
    return true;
}

CSInterval FindWidestGapBand(const CTableStructure& table, const Corvaine::IPageObjects& page)
{
    constexpr int maxWideGaps = 4;
    const auto& splitPoints = table.GetGrid().GetHorizontal();
    if (splitPoints.Size() < 3)
        return {};
    const int textHeight = table.GetTextHeight(), rowHeight = GetLowRowHeight(table);
    const bool isSourceText = page.GetLanguageInfo()->TextType == Corvaine::TT_Source;
    // A row height of 30 and a text height of 24 give max(60, 48) = 60 for source text, else
    // max(60, 72) = 72.
    const int minGap = std::max(2 * rowHeight, (isSourceText ? 2 : 3) * textHeight);
    const auto isWide = [&](const auto& record) { return record->SplitPoint->GetRect().Height() > minGap; };
    if (std::ranges::count_if(splitPoints, isWide) > maxWideGaps)
        return {};

    const int margin = std::max(rowHeight, textHeight) / 8 + 1;
    CSInterval band;
    int widest = minGap;
    for (int i = 1; i < splitPoints.Size() - 1; ++i) {
        const CTableSplitPoint& splitPoint = *splitPoints[i];
        if (!splitPoint.CrossingCells.empty())
            continue;
        const int top = FindContentsSide(splitPoint.CellsBefore, S_Bottom, page, splitPoints[i - 1]->GetPosition());
        const int bottom = FindContentsSide(splitPoint.CellsAfter, S_Top, page, splitPoints[i + 1]->GetPosition());
        if (bottom - top <= widest)
            continue;
        // Set even if the gap is then refused, so a refused gap clears an earlier band and
        // narrower ones can't take its place.
        widest = bottom - top;
        const bool isInside =
            GetLongestRuleAcross(table, {top, bottom}, /*withBorders*/ true) > margin || isInHeader(table, i);
        band = isInside ? CSInterval() : CSInterval(top + margin, bottom - margin);
    }
    return band;
}

}

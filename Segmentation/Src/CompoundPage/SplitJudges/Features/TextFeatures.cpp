#include "CompoundPage/SplitJudges/Features/TextFeatures.h"

#include "CompoundPage/SplitJudges/Features/LineRows.h"
#include "Text/Lists/KeyValueTools.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Statistics.h"

namespace Velmora::SplitFeatures {

namespace {

constexpr CQuality minTextQuality(410);

// That of the text alone: lines count by how surely they are text.
long long getTextArea(const CLines& lines)
{
    long long textArea = 0;
    for (const CLineFragment* line : lines)
        textArea += InterpolateByQuality(0, static_cast<int>(GetArea(line->GetRect())), line->GetTextQuality());
    return textArea;
}

double getProportion(long long a, long long b)
{
    const auto [smaller, larger] = std::minmax({a, b});
    return smaller == 0 ? -1 : static_cast<double>(larger) / static_cast<double>(smaller);
}

int getWidestGap(CLines lines, bool isVertical)
{
    std::erase_if(lines, [](const CLineFragment* line) { return line->GetTextQuality() < minTextQuality; });
    int widest = 0;
    for (const CSInterval gap : FindProjectionGaps(GetRects(lines), isVertical))
        widest = std::max(widest, gap.Length());
    return widest;
}

int countColons(const CWordFragment& word)
{
    int count = 0;
    if (word.XInfo == nullptr)
        return 0;
    for (const auto& item : word.XInfo->Items) {
        if (const auto* const run = dynamic_cast<const CXTextRunObjectInfo*>(&*item)) {
            for (int i = run->From; i < run->To; ++i)
                count += run->Source->Characters[i].Code == u':';
        }
    }
    return count;
}

// By the colons at the ends of the lines: those of the source document, if it has text of its own.
int countKeys(const CJudgedArea& area, const CLines& lines)
{
    const CWordFragments& sourceWords = *area.Content.TextLayerFragments[false];
    int count = 0;
    for (const CLineFragment* line : lines) {
        if (sourceWords.IsEmpty()) {
            count += KeyValueTools::IsKeyValueLikeLine(*line);
            continue;
        }
        Vtl::CheckInternal(!line->IsVertical);
        CSRect end = line->GetRect();
        end.left = static_cast<short>(std::max<int>(end.left, end.right - area.TextHeight));
        for (const CWordFragment* word : CollectObjectsInRect(sourceWords, end))
            count += countColons(*word);
    }
    return count;
}

// The gap between columns in which all white separators at the cut lie; empty: there is none, or several.
CSRect findWhiteColumn(const CJudgedArea& area, const CSRect& gap)
{
    const auto separators = CollectObjectsInRect(*area.Content.WhiteSeparators[true], gap);
    if (CountGroups(GetRects(separators), /*isVertical*/ false, 3 * area.TextHeight) != 1)
        return {};
    const auto getLength = [](const CSRect& rect) { return std::max(rect.Width(), rect.Height()); };
    return std::ranges::max(GetRects(separators), {}, getLength);
}

// Lines of text in a place where keys may stand.
CLines collectKeyCandidates(const CJudgedArea& area, const CSRect& place)
{
    CLines lines = area.Objects.GetSources<CLineFragment>(place);
    std::erase_if(lines, [](const CLineFragment* line) {
        return line->GetTextQuality() < CQuality(409) || line->GetRect().Width() < 3 * line->GetRect().Height();
    });
    return lines;
}

}

double GetTextShare(const CJudgedArea& area, const CPageSplit&)
{
    const long long wholeArea = GetArea(area.GetObjectsRect());
    const long long textArea = getTextArea(area.Objects.GetSources<CLineFragment>(area.GetRect()));
    return wholeArea == 0 ? 0 : static_cast<double>(std::min(textArea, wholeArea)) / static_cast<double>(wholeArea);
}

int CountTextBlocks(const CJudgedArea& area, const CPageSplit&)
{
    return area.GetTextBlocks().Size();
}

double GetBlocksWidthQuantile(const CJudgedArea& area, const CPageSplit&, Vtl::rational fraction)
{
    Vtl::CArray<CWeightedValue> widths;
    for (const CAdditionalTextBlock* block : area.GetTextBlocks())
        widths.Add({block->GetRect().Width(), std::max(block->GetRect().Height() / block->GetLineHeight(), 1)});
    return widths.empty() ? -1 : static_cast<double>(GetWeightedQuantile(widths, fraction)) / area.TextHeight;
}

double GetTextAreaProportion(const CJudgedArea&, const CPageSimpleSplit& split)
{
    return getProportion(getTextArea(split.GetLinesBeforeCut()), getTextArea(split.GetLinesAfterCut()));
}

double GetCrossedBlockHeight(const CJudgedArea& area, const CPageSimpleSplit& split)
{
    int height = -1;
    for (const CAdditionalTextBlock* block : area.GetTextBlocks()) {
        if (SpansGap(split, block->GetRect()))
            height = std::max(height, block->GetRect().Height());
    }
    return height == -1 ? -1 : static_cast<double>(height) / area.TextHeight;
}

double GetLostLinesArea(const CJudgedArea& area, const CPageSimpleSplit& split)
{
    long long lostArea = 0;
    for (const CPageAreaObject* line : area.Objects.GetObjects(PAT_Line, split.GetGapRect()))
        lostArea += GetArea(line->GetRect());
    return static_cast<double>(lostArea);
}

int CountRowsBesideCut(const CJudgedArea&, const CPageSimpleSplit& split)
{
    return std::max(CountRows(split.GetLinesBeforeCut()), CountRows(split.GetLinesAfterCut()));
}

double GetRowsProportion(const CJudgedArea&, const CPageSimpleSplit& split)
{
    return getProportion(CountRows(split.GetLinesBeforeCut()), CountRows(split.GetLinesAfterCut()));
}

double GetWidestGapsDifference(const CJudgedArea& area, const CPageSimpleSplit& split)
{
    const bool isVertical = split.IsVertical();
    if (isVertical && !HasLinesOnBothSides(split))
        return 0;
    const int difference =
        getWidestGap(split.GetLinesBeforeCut(), isVertical) - getWidestGap(split.GetLinesAfterCut(), isVertical);
    return static_cast<double>(std::abs(difference)) / area.TextHeight;
}

int CountKeysLeftOfCut(const CJudgedArea& area, const CPageSimpleSplit& split)
{
    const CSRect& gap = split.GetGapRect();
    const auto isLongText = [&](const CAdditionalTextBlock* block) {
        return block->GetRect().right <= gap.right && GetVertOverlap(block->GetRect(), gap) > 15 * area.TextHeight;
    };
    return !HasLinesOnBothSides(split) || std::ranges::any_of(area.GetTextBlocks(), isLongText)
               ? 0
               : countKeys(area, split.GetLinesBeforeCut());
}

int CountKeysAboveAndBelowCut(const CJudgedArea& area, const CPageSimpleSplit& split)
{
    const CSRect& gap = split.GetGapRect();
    if (gap.Height() < 2 * area.InterlineGap || !HasLinesOnBothSides(split))
        return 0;
    const CSRect column = findWhiteColumn(area, gap);
    if (column.IsEmpty())
        return 0;

    const auto getLeftPart = [&](CLines lines) {
        std::erase_if(lines, [&](const CLineFragment* line) { return line->GetRect().right > column.left; });
        return GetBoundingRect(lines);
    };
    const CSRect above = getLeftPart(split.GetLinesBeforeCut()), below = getLeftPart(split.GetLinesAfterCut());
    if (above.IsEmpty() || below.IsEmpty())
        return 0;
    const int left = area.GetRect().left, reach = 10 * area.TextHeight;
    const CLines keysAbove =
        collectKeyCandidates(area, CSRect(left, std::min(gap.top, above.top) - reach, column.left, gap.top));
    const CLines keysBelow =
        collectKeyCandidates(area, CSRect(left, gap.bottom, column.left, std::max(gap.bottom, below.bottom) + reach));
    return std::min(countKeys(area, keysAbove), countKeys(area, keysBelow));
}

}

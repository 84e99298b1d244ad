/*
 * Reduces a line to the columns of its words and the gaps between them, so that corridors can be
 * sought by comparing intervals. The constructor does the work, and the queries only look through
 * the gaps.
 */
#include "TextColumns/TablesOfContents/GappedLine.h"

#include "Toolset/Src/Numbers/Statistics.h"

namespace Velmora::Contents {

static bool isWhite(const CWordFragment& word)
{
    constexpr int maxSpeckSize = 3;
    const bool isMark = word.TextQuality < 128 && word.PunctuationQuality > 896;
    return isMark || std::max(word.GetRect().Width(), word.GetRect().Height()) <= maxSpeckSize;
}

CGappedLine::CGappedLine(const CLineDocumentModelObject& line) : Line(&line)
{
    const int height = line.GetHeight(), space = line.GetMedianSpace();
    // At a height of 30, a median space of 50 is kept, while 20 or 90 gives 30.
    WordSpace = height < space && space < 3 * height ? space : height;

    for (const auto& word : line.GetFragments()) {
        if (!isWhite(*word))
            Words.Add(GetColumns(word->GetRect()));
    }
    CIntervals covered = Words;
    UniteCloseIntervals(covered, 0);
    Gaps = GetIntervalsGaps(covered);
}

bool CGappedLine::HasWideGap(CSInterval columns, int minWordSpaces) const
{
    // The whole gap is measured, even if it only partly overlaps the columns.
    return std::ranges::any_of(
        Gaps, [&](CSInterval gap) { return gap.Length() >= minWordSpaces * WordSpace && Intersects(gap, columns); });
}

bool CGappedLine::HasGapAround(CSInterval columns) const
{
    return std::ranges::any_of(Gaps, [=](CSInterval gap) { return Contains(gap, columns); });
}

int GetLineHeight(CGappedLines lines)
{
    // Weighted by width, so that long lines outweigh short ones.
    Vtl::CArray<CWeightedValue> heights;
    for (const CGappedLine& line : lines)
        heights.Add({line.Line->GetHeight(), line.Line->GetRect().Width()});
    return GetWeightedMedian(std::move(heights));
}

}

/*
 * Judges how surely a block holds text and drops the doubtful blocks from a coverage. The
 * judgement joins three measures taken over the block's words: their height, their area and their
 * number, with words of middling quality counting for less. Separately, a rectangle can be fitted
 * to text: it is first trimmed to the rows and columns with enough of it, then widened over the
 * words at its edges until nothing changes. Both parts respect the same area, though trimming
 * looks at the words of the whole page.
 */
#include "Rxyc/GarbageRxycBlocksRemover.h"

#include "Lines/CjkNumerals.h"
#include "Platform/Language/LanguageGroup.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Histogram.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"

#include <unordered_set>

namespace Velmora {

namespace {

constexpr CQuality goodQuality(512), weakQuality(256);

// In points.
constexpr int speckHeight = 4, letterHeight = 8;
constexpr int minReachIntoBlock = 2;
// In square points.
constexpr int maxWeakSpeckArea = 12;
constexpr int worstTextArea = 6, bestTextArea = 100;
// A small block needs no more than these parts of its own area.
constexpr int worstAreaDivisor = 24, bestAreaDivisor = 2;
constexpr int bestWordsCount = 16;

using CWordsSet = std::unordered_set<const CWordFragment*>;

// The strokes of CJK numerals are text, whatever their quality. Single strokes that stand alone or close together in
// their line are more likely dashes.
CWordsSet findNumeralStrokes(const CRxycBlock& block, const CPageContent& content, bool isRotatedImage)
{
    // Without a text height there is no scale to find numerals by, so none are reported.
    if (!Glossaro::IsHieroglyphicLanguageGroup(block.GetLanguageGroup()) || block.GetTextHeight() == -1)
        return {};
    auto words = CollectObjectsInRect(block.GetWordFragments(), block.GetRect());
    std::erase_if(words, [&](const CWordFragment* word) { return !block.Contains(*word); });
    const auto numerals = CCjkNumeralsFinder(content, block.GetTextHeight(), isRotatedImage).Find(words);

    CWordsSet strokes;
    for (const CCjkNumeral& numeral : numerals)
        strokes.insert(numeral.Strokes.begin(), numeral.Strokes.end());
    const auto isSingleStroke = [](const CCjkNumeral& numeral) { return numeral.Strokes.Size() == 1; };
    for (const CCjkNumeralLine& line : CCjkNumeralLinesBuilder::BuildLines(numerals)) {
        // One numeral of several strokes is enough to save the single strokes in its line. In a
        // dense line of single strokes alone, all of them lose their standing as numerals.
        if (std::ranges::all_of(line.Numerals, isSingleStroke) && CCjkNumeralLinesBuilder::IsDenseLine(line)) {
            for (const CCjkNumeral& dash : line.Numerals)
                strokes.erase(dash.Strokes[0]);
        }
    }
    return strokes;
}

// Of a word that the rectangle cuts.
bool belongsToRect(const CWordFragment& word, const CSRect& rect, int distance)
{
    const CSRect& own = word.GetRect();
    // Integer form of "more than nine tenths": for a shape of 400 pixels, the overlap of the
    // rectangles must exceed 360.
    if (word.HasShape())
        return 10 * GetArea(own & rect) > 9 * word.OwnRegion->GetArea();
    // Good punctuation strictly between the top and bottom can only be cut by the left or right
    // side, and is then taken.
    if (word.PunctuationQuality >= goodQuality && rect.top < own.top && own.bottom < rect.bottom)
        return true;
    // With a word 30 high and a distance of 60, more than 10 rows must be shared: rows 80 to 110
    // against a top of 100 share exactly 10 and fail.
    const int minOverlap = std::min(own.Height(), distance) / 3;
    return word.TextQuality > weakQuality && own.top + minOverlap < rect.bottom && rect.top < own.bottom - minOverlap;
}

}

CGarbageRxycBlocksRemover::CResult CGarbageRxycBlocksRemover::RemoveGarbage(
    CQuality minQuality, CRxycCoverage& coverage) const
{
    CResult result;
    // Runs backwards, so that a removal doesn't shift the blocks still to be visited.
    for (int i = coverage.Size() - 1; i >= 0 && coverage.Size() > 1; --i) {
        const CRxycBlock& block = coverage[i];
        if (!area.ContainsRect(Inflated(block.GetRect(), 1, 1)))
            continue;
        const CQuality quality = CalculateTextQuality(block);
        if (quality < minQuality) {
            result.Removed.Add(&block);
            // A removed block of quality 0 costs nothing, while one of 400 lowers the factor by
            // 100.
            result.Quality = result.Quality * CQuality(CQuality::BestQuality.Value() - quality.Value() / 4);
            coverage.RemoveAt(i);
        }
    }
    return result;
}

CQuality CGarbageRxycBlocksRemover::CalculateTextQuality(const CRxycBlock& block) const
{
    const CSRect& rect = block.GetRect();
    const int point = PointsToPixels(1, content.GetResolution());
    const long long squarePoint = point * point;
    // In a low block the best height is capped, so that a word filling it can still score full
    // marks. At 4 pixels to a point the limits are 16 and 32, but 16 and 24 in a block 25 high.
    const int worstHeight = speckHeight * point, bestHeight = std::min(letterHeight * point, rect.Height() - 1);
    const CSRect core = Inflated(rect, -minReachIntoBlock * point, -minReachIntoBlock * point);
    const CWordsSet numeralStrokes = findNumeralStrokes(block, content, isRotatedImage);

    CQuality byHeight = CQuality::WorstQuality;
    long long textArea = 0;
    int count = 0;
    for (const auto& word : block.GetWordFragments()) {
        const CSRect& own = word->GetRect();
        // A word that sticks out of the block must reach at least the core, since one that only
        // grazes the edge says little about this block.
        if (!(Contains(rect, own) || Intersects(core, own)) || !area.ContainsRect(own))
            continue;
        // Such a word settles the matter at once, whatever the others are like.
        if (word->XInfo != nullptr)
            return CQuality::BestQuality;
        const bool isGood = word->TextQuality >= goodQuality || numeralStrokes.contains(word);
        // Words of middling quality must also be larger than a speck: at 4 pixels to a point, more
        // than 12 * 16 = 192 pixels. Numeral strokes count as good and skip this test.
        if (!isGood && (word->TextQuality < weakQuality || GetArea(own) <= maxWeakSpeckArea * squarePoint))
            continue;
        const CQuality isHigh = CalculateAscendingQuality(own.Height(), worstHeight, bestHeight);
        byHeight = byHeight | (isGood ? isHigh : CQuality(isHigh.Value() / 2));
        textArea += isGood ? GetArea(own) : GetArea(own) / 4;
        ++count;
    }

    // At 4 pixels to a point the limits are 96 and 1600 pixels. A block of 60 by 20 has only 1200,
    // so its limits fall to 1200 / 24 = 50 and 1200 / 2 = 600.
    const CQuality byArea =
        CalculateAscendingQuality(textArea, std::min(GetArea(rect) / worstAreaDivisor, worstTextArea * squarePoint),
            std::min(GetArea(rect) / bestAreaDivisor, bestTextArea * squarePoint));
    const CQuality byAmount = CalculateAscendingQuality(count, 1, bestWordsCount) | byArea;
    // In a block no higher than a speck the best height would lie below the worst, so height is
    // left out.
    return rect.Height() > worstHeight ? byAmount | byHeight : byAmount;
}

CSRect CGarbageRxycBlocksRemover::ExpandRect(const CSRect& rect, int distance, int xFactor, int yFactor) const
{
    Vtl::CheckInternal(xFactor >= 0 && yFactor >= 0 && xFactor + yFactor > 0);
    if (rect.IsEmpty())
        return {};
    // A distance of 40 gives 20 pixels, or 40 with a factor of 2. A factor of 0 asks for no mass
    // at all, so the first and last positions pass and the axis keeps its full extent.
    const int minMass = static_cast<int>(Vtl::RoundDiv(distance, 2));
    CSRect result = MakeRect(trim(rect, false, minMass * xFactor), trim(rect, true, minMass * yFactor), false);
    if (result.IsEmpty())
        return {};
    // Each word taken in may make the rectangle cut further words, so passes repeat until one adds
    // nothing. The rectangle only grows, and only over existing words, so this ends.
    for (CSRect before; result != before;) {
        before = result;
        result = takeInCutWords(before, distance);
    }
    return result;
}

// From the first to the last row (isVertical) or column with so many pixels of words, weighted by their quality.
CSInterval CGarbageRxycBlocksRemover::trim(const CSRect& rect, bool isVertical, int minMass) const
{
    const CSInterval extent = GetExtentAlong(rect, isVertical);
    CProfileBuilder builder(extent);
    for (const CWordFragment* word : CollectObjectsInRect(*content.WordFragments, rect)) {
        const CSRect& own = word->GetRect();
        if (Contains(rect, own)) {
            // Each column under a horizontal word gains up to the word's height, less for poorer
            // quality. Two good words of 30 pixels, one above the other, can give 60.
            builder.Add(GetExtentAlong(own, isVertical),
                InterpolateByQuality(0, GetExtentAcross(own, isVertical).Length(), word->TextQuality));
        }
    }
    const Vtl::CArray<int> mass = builder.Build();
    return {extent.start + HistogramFindFirstNotLess(mass, 0, mass.Size(), minMass),
        extent.start + HistogramFindLastNotLess(mass, 0, mass.Size(), minMass) + 1};
}

CSRect CGarbageRxycBlocksRemover::takeInCutWords(const CSRect& rect, int distance) const
{
    CSRect result = rect;
    for (const CWordFragment* word : CollectObjectsInRect(*content.WordFragments, rect)) {
        // Tested against the rectangle passed in, not the growing result, so the order of the
        // words doesn't matter within a pass.
        if (!Contains(rect, word->GetRect()) && area.ContainsRect(word->GetRect()) &&
            belongsToRect(*word, rect, distance))
            result |= word->GetRect();
    }
    return result;
}

}

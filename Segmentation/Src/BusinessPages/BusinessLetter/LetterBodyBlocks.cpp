/*
 * Turns the paragraphs and loose lines of a page into blocks and joins each with the one before it
 * as long as they read as one text. Joining looks only at neighbours in the list, so it relies on
 * the blocks being sorted by top first. The fragments left over from the extraction of lines never
 * become blocks; they only keep blocks apart.
 */
#include "BusinessPages/BusinessLetter/LetterBodyBlocks.h"

#include "Toolset/Src/Geometry/RectOrders.h"
#include "Toolset/Src/Images/Regions.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

CLetterBodyBlock::CLetterBodyBlock(const CParagraphDocumentModelObject& paragraph)
    : Rect(paragraph.GetRect()),
      LineHeight(paragraph.GetLineHeight()),
      LinesCount(paragraph.GetLines().Size()),
      IsText(true)
{
}

CLetterBodyBlock::CLetterBodyBlock(const CLineDocumentModelObject& line, bool isText)
    : Rect(line.GetRect()), LineHeight(line.GetHeight()), LinesCount(1), IsText(isText)
{
}

namespace {

CLetterBodyBlocks createBlocks(const CLetterLines& lines)
{
    CLetterBodyBlocks blocks;
    const CRegionPtr taken = CreateEmptyRegion();
    const auto add = [&](const CLetterBodyBlock& block) {
        blocks.Add(block);
        taken->UniteWithRect(block.Rect);
    };
    for (const auto& paragraph : lines.Paragraphs) {
        if (paragraph->GetQuality() >= MinLetterParagraphQuality)
            add(CLetterBodyBlock(*paragraph));
    }
    // Paragraphs have to be added before this, or their lines would enter twice. The lines of weak
    // paragraphs come in here one by one.
    for (const auto& line : lines.Good) {
        if (!taken->ContainsRect(line->GetRect()))
            add({*line, /*isText*/ true});
    }
    // Rejected lines go last and give way at any touch, while good ones are left out only if fully
    // covered.
    for (const auto& line : lines.Rejected) {
        if (!taken->IntersectsRect(line->GetRect()))
            add({*line, /*isText*/ false});
    }
    std::ranges::sort(blocks, ByTopThenLeft, &CLetterBodyBlock::Rect);
    return blocks;
}

// Whether something large stands between the two.
bool areSeparated(
    const CLetterBodyBlock& upper, const CLetterBodyBlock& lower, const CLineDocumentModelObject::CFragments& obstacles)
{
    const int height = upper.LineHeight, minGap = 2 * height + 1;
    // Blocks that overlap or stand close are never separated: with a line height of 30 the gap
    // must be at least 61. An obstacle 300 high must then fill more than 75 rows of it and share
    // at least 120 columns with the blocks.
    const CSInterval gap(std::min(upper.Rect.bottom, lower.Rect.bottom), std::max(upper.Rect.top, lower.Rect.top));
    if (gap.Length() < minGap)
        return false;
    const CSInterval columns = GetColumns(upper.Rect | lower.Rect);
    return std::ranges::any_of(obstacles, [&](const auto& obstacle) {
        const CSRect& rect = obstacle->GetRect();
        const int overlap = GetOverlap(GetRows(rect), gap);
        return GetOverlap(GetColumns(rect), columns) >= 4 * height && overlap > minGap && overlap > rect.Height() / 4;
    });
}

// Whether both have the same left edge and letters of one size.
bool areAlike(const CLetterBodyBlock& a, const CLetterBodyBlock& b)
{
    constexpr CQuality maxUnlike(716);
    const int height = a.LineHeight;
    // A block narrower than an eighth of the other never fits: for widths of 800 and 60 the
    // overlap would have to be 100.
    const int minOverlap =
        std::max(std::min(a.Rect.Width(), b.Rect.Width()) / 2, std::max(a.Rect.Width(), b.Rect.Width()) / 8);
    if (GetHorzOverlap(a.Rect, b.Rect) < minOverlap)
        return false;
    const int shift = std::abs(a.Rect.left - b.Rect.left), difference = std::abs(a.LineHeight - b.LineHeight);
    return CalculateDescendingQuality(difference, height / 4, height / 2) *
               CalculateDescendingQuality(shift, 2 * height, 20 * height) >
           maxUnlike;
}

// Only a longer text takes in a line that doesn't look like text by itself.
bool canAbsorb(const CLetterBodyBlock& upper, const CLetterBodyBlock& lower)
{
    constexpr int minLinesCount = 5;
    return (lower.IsText || (upper.Rect.bottom < lower.Rect.top && upper.LinesCount >= minLinesCount)) &&
           areAlike(upper, lower);
}

void absorb(CLetterBodyBlock& block, const CLetterBodyBlock& other)
{
    const int linesCount = block.LinesCount + other.LinesCount;
    // The mean is weighted by lines, so it must be formed before LinesCount changes: 4 lines of 30
    // and 1 of 40 give 32.
    block.LineHeight = (block.LineHeight * block.LinesCount + other.LineHeight * other.LinesCount) / linesCount;
    block.LinesCount = linesCount;
    block.Rect |= other.Rect;
}

// Each text takes in its followers as far as they fit. What it became may fit what the one before it is by now.
void joinBlocks(CLetterBodyBlocks& blocks, const CLineDocumentModelObject::CFragments& obstacles)
{
    for (int count = -1; count != blocks.Size();) {
        count = blocks.Size();
        CLetterBodyBlocks joined;
        for (const CLetterBodyBlock& block : blocks) {
            // A line that isn't text takes in nothing, so unless the block above absorbs it, it
            // ends that block.
            if (!joined.empty() && joined.back().IsText && !areSeparated(joined.back(), block, obstacles) &&
                canAbsorb(joined.back(), block))
                absorb(joined.back(), block);
            else
                joined.Add(block);
        }
        blocks = std::move(joined);
    }
}

}

CLetterBodyBlocks BuildLetterBodyBlocks(const CLetterLines& lines)
{
    CLetterBodyBlocks blocks = createBlocks(lines);
    joinBlocks(blocks, lines.Leftovers);
    return blocks;
}

}

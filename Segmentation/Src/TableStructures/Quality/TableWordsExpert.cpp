/*
 * Tells which words and lines on the page count as text of a table, which are cut by its border
 * and which are garbage that speaks against it. The constructor works out the area inside the
 * drawn borders and collects the boundaries once, and the tests for single words read them.
 * IsGarbage first lets ordinary words go, then looks for an excuse such as a grid line, a frame or
 * a line of text, and at last asks whether a cell holds the word. IsIgnorable is part of none of
 * the other tests, so a caller has to ask it separately.
 */
#include "TableStructures/Quality/TableWordsExpert.h"

#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Units.h"
#include "Toolset/Src/Separators/SeparatorsCorners.h"

namespace Velmora {

namespace {

CSRect getInnerRect(const CJudgedTable& table)
{
    CSRect inner = table.Rect;
    // Only a drawn border narrows the area; a missing or white one yields an empty rectangle and
    // is passed over. With the table's left at 100 and a border from 98 to 104, the inner left is
    // 104.
    const auto getBorder = [&](TSide side) {
        const CSplitPoint* const border = table.GetBorder(side);
        return border != nullptr && border->IsExplicit() ? border->GetRect() : CSRect();
    };
    if (const CSRect border = getBorder(S_Left); !border.IsEmpty())
        inner.left = std::max(inner.left, border.right);
    if (const CSRect border = getBorder(S_Top); !border.IsEmpty())
        inner.top = std::max(inner.top, border.bottom);
    if (const CSRect border = getBorder(S_Right); !border.IsEmpty())
        inner.right = std::min(inner.right, border.left);
    if (const CSRect border = getBorder(S_Bottom); !border.IsEmpty())
        inner.bottom = std::min(inner.bottom, border.top);
    return inner;
}

// Without a border at the left it is the first that is no wider than its column.
const CTableCell* getTopLeftCell(const CTableStructure& structure)
{
    const auto& vertical = structure.GetGrid().GetVertical();
    if (structure.GetGrid().GetBorder(S_Left) == nullptr && !vertical.empty()) {
        const CTableCells& cells = vertical[0]->CellsBefore;
        return !cells.empty() ? cells[0] : nullptr;
    }
    // Where it was merged into the cell below it, it is not the first of all.
    return &*std::ranges::find_if(
        structure.GetCells(), [](const CTableCell& cell) { return cell.IsAtBorder(S_Left) && cell.IsAtBorder(S_Top); });
}

}

// The boundaries are indexed by isVertical, so the horizontal ones must come first.
CTableWordsExpert::CTableWordsExpert(const CJudgedTable& table)
    : table(table),
      innerRect(getInnerRect(table)),
      boundaries{table.GetGrid().GetWithBorders(false), table.GetGrid().GetWithBorders(true)}
{
}

bool CTableWordsExpert::IsIgnorable(const CWordFragment& word) const
{
    // A word that covers the whole table is ignored only if it is large as well: at a text height
    // of 20, above 102400 square pixels, or 320 by 320. The factor 256LL keeps that product from
    // overflowing an int.
    const CSRect& rect = word.GetRect();
    const int height = table.TextHeight;
    return word.IsVertical || (!table.IsSourceText && word.IsXPicture()) ||
           std::min(rect.Width(), rect.Height()) < height / 6 ||
           (Contains(rect, table.Rect) && GetArea(rect) > 256LL * height * height) || table.IsInPictureStripe(rect);
}

bool CTableWordsExpert::IsCutByBorder(const CWordFragment& word) const
{
    // A word that only touches the drawn border isn't cut, as it must reach the inner area. At a
    // text height of 20 it must also be lower than 40 pixels, and more than twice as wide as high.
    const CSRect& rect = word.GetRect();
    return !Contains(table.Rect, rect) && Intersects(rect, innerRect) && rect.Height() < 2 * table.TextHeight &&
           2 * rect.Height() < rect.Width() &&
           IsTextWord(word, /*isOnlyWord*/ false, table.TextHeight, table.WordLimits);
}

bool CTableWordsExpert::IsTextLine(const CLineFragment& line) const
{
    if (line.GetWordFragments().Size() != 1)
        return table.IsTextLine(line);
    // A lone word has no neighbours to vouch for it, so it must also not be a noisy piece of the
    // grid, nor sit where lines meet.
    const CWordFragment& word = *line.GetWordFragments()[0];
    return IsTextWord(word, /*isOnlyWord*/ true, table.TextHeight, table.WordLimits) &&
           !(isNoise(word) && isOnGrid(word)) && !isAtJunction(word);
}

bool CTableWordsExpert::IsGarbage(const CWordFragment& word, bool isRuled) const
{
    const CSRect& rect = word.GetRect();
    const bool isInside = Contains(table.Rect, rect);
    // The look of a word is asked for only inside the table; one that reaches out of it goes on to
    // the tests below even if it looks like text.
    if (isInside && (std::min(rect.Width(), rect.Height()) <= table.TextHeight / 3 || !isNoise(word)))
        return false; // most words are text: nothing else need be known of them
    if (IsCutByBorder(word) || !Intersects(rect, innerRect) ||
        (word.HasShape() && !word.OwnRegion->IntersectsRect(innerRect)) || isInTextLine(word) ||
        (!table.IsSourceText && isOnGrid(word)) || isInTopLeftCell(word) || isFramed(word) ||
        (!table.IsSourceText && isDashPicture(word)))
        return false;
    // What is left inside the table is garbage unless a cell holds it, and what reaches out of it
    // unless it is the corner of a frame.
    return isInside ? !fitsInCell(word, isRuled) : !isCornerMark(word);
}

// The higher it is, the more it must look like text.
bool CTableWordsExpert::isNoise(const CWordFragment& word) const
{
    const int height = word.GetRect().Height();
    const bool isSpecial = table.IsSpecialLanguage;
    // Either quality alone can clear a word. Below 2.5 text heights a punctuation quality of 256
    // does; above, it takes 768.
    if (height < 5 * table.TextHeight / 2)
        return word.TextQuality < (isSpecial ? 256 : 619) && word.PunctuationQuality < 256;
    return word.PunctuationQuality < 768 &&
           word.TextQuality < (height < 4 * table.TextHeight ? (isSpecial ? 384 : 688) : (isSpecial ? 819 : 411));
}

// Whether it lies in a drawn boundary, or is a thin stroke that crosses few of them.
bool CTableWordsExpert::isOnGrid(const CWordFragment& word) const
{
    const CSRect& rect = word.GetRect();
    for (const bool isVertical : {false, true}) {
        for (const CTableSplitPoint* record : boundaries[isVertical]) {
            if (record->SplitPoint->IsExplicit() && IsAlongSplitPoint(rect, *record->SplitPoint, table.TextHeight / 16))
                return true;
        }
    }
    // The limits fit a stroke about as long as the two sides together: for a word of 100 by 40, at
    // most 280 black pixels and 175 runs.
    const int length = rect.Width() + rect.Height();
    if (word.RasterInfo == nullptr || word.RasterInfo->BlackPixels > 2 * length ||
        word.RasterInfo->HorzRuns + word.RasterInfo->VertRuns > 5 * length / 4)
        return false;
    const auto liesInFew = [&](bool isVertical) {
        return std::ranges::count_if(boundaries[isVertical], [&](const CTableSplitPoint* record) {
            return Contains(record->SplitPoint->GetExtentAcross(), GetExtentAcross(rect, isVertical));
        }) < 2;
    };
    return liesInFew(false) && liesInFew(true);
}

bool CTableWordsExpert::isInTextLine(const CWordFragment& word) const
{
    const CSRect& rect = word.GetRect();
    if (std::min(rect.Width(), rect.Height()) > 3 * table.TextHeight)
        return false;
    Vtl::CArray<const CLineFragment*> lines;
    // The lookup by the centre only finds candidates. The word itself is then told by its address,
    // so it must be the very object the lines were built from; an equal copy would not be found.
    table.Params.Lines->GetMap().GetObjectsAtPoint({GetCenterX(rect), GetCenterY(rect)}, lines);
    return std::ranges::any_of(lines, [&](const CLineFragment* line) {
        return std::ranges::any_of(line->GetWordFragments(), [&](const auto& other) { return &*other == &word; });
    });
}

// A thin stroke there divides the heads of rows and columns.
bool CTableWordsExpert::isInTopLeftCell(const CWordFragment& word) const
{
    const CSRect& rect = word.GetRect();
    // A slanting stroke has about one run in each row and column of pixels; two on average are
    // allowed. A word of 80 by 40 may have 400 black pixels, 80 horizontal and 160 vertical runs.
    if (word.RasterInfo == nullptr || word.RasterInfo->BlackPixels > GetArea(rect) / 8 ||
        word.RasterInfo->HorzRuns > 2 * rect.Height() || word.RasterInfo->VertRuns > 2 * rect.Width())
        return false;
    const CTableCell* const cell = getTopLeftCell(table.Structure);
    return cell != nullptr && Contains(Inflated(cell->GetRect(), table.TextHeight, table.TextHeight), rect);
}

// Whether edges between two tones run along two of its sides, or along one with another through it, and it has hardly
// any ink.
bool CTableWordsExpert::isFramed(const CWordFragment& word) const
{
    const CSRect& rect = word.GetRect();
    if (!table.Params.UseFramedWordTest || word.RasterInfo == nullptr ||
        (word.RasterInfo->HoleCount < 64 && word.RasterInfo->HorzRuns > 6 * rect.Height() &&
            word.RasterInfo->VertRuns > 6 * rect.Width()))
        return false;
    long long ink = 0;
    // Only components that lie wholly in the word count as its ink, so a large one that passes
    // through adds nothing.
    for (const CRasterComponent* component : CollectObjectsInRect(*table.Content.NonTextComponents, rect)) {
        if (Contains(rect, component->GetRect()))
            ink += component->BlackPixels;
    }
    if (ink > GetArea(rect) / 16 + 1)
        return false;

    int framedSidesCount = 0;
    for (const bool isVertical : {false, true}) {
        const CSInterval along = GetExtentAlong(rect, isVertical), across = GetExtentAcross(rect, isVertical);
        int lengthBefore = 0, lengthAfter = 0;
        bool isOnEdge = false;
        for (const CGradientSeparator* edge :
            CollectObjectsInRect(*table.Content.GradientSeparators[isVertical], rect)) {
            const CSInterval edgeAlong = GetExtentAlong(edge->GetRect(), isVertical);
            const CSInterval edgeAcross = GetExtentAcross(edge->GetRect(), isVertical);
            // An edge may be off the word's side by twice its own thickness, 6 pixels for one of
            // 3. Pieces of a broken edge add up, and together they must cover half the side.
            const int maxDistance = 2 * edgeAcross.Length();
            if (std::abs(edgeAcross.end - across.start) <= maxDistance)
                lengthBefore += GetOverlap(edgeAlong, along);
            else if (std::abs(edgeAcross.start - across.end) <= maxDistance)
                lengthAfter += GetOverlap(edgeAlong, along);
            else
                isOnEdge |= Contains(edgeAlong, along) && Contains(edgeAcross, across);
        }
        const int minLength = along.Length() / 2;
        const int count = (lengthBefore >= minLength) + (lengthAfter >= minLength);
        // An edge through the word counts only together with one beside it in the same direction.
        // Otherwise two sides are needed, be they opposite or at a corner.
        if (isOnEdge && count > 0)
            return true;
        framedSidesCount += count;
    }
    return framedSidesCount >= 2;
}

bool CTableWordsExpert::isAtJunction(const CWordFragment& word) const
{
    const CSRect& rect = word.GetRect();
    if (std::max(rect.Width(), rect.Height()) > 3 * table.TextHeight / 2)
        return false;
    // At least one pixel, so that a small gap is bridged at low resolutions, too.
    const int margin = std::max(PointsToPixelsRational({1, 2}, table.Content.GetResolution()), 1);
    const CSRect area = Inflated(rect, margin, margin);
    constexpr CSeparatorKinds kinds = SK_Black | SK_Gradient;
    const CSeparatorVariants vertical = CollectSeparatorVariantsInRect(table.Content, area, true, kinds);
    return !vertical.empty() && HasSeparatorsApartInBothAxes(area, 5 * table.TextHeight, vertical,
                                    CollectSeparatorVariantsInRect(table.Content, area, false, kinds));
}

// Whether drawn lines of both directions end at it, as at the corner of a frame.
bool CTableWordsExpert::isCornerMark(const CWordFragment& word) const
{
    constexpr int maxGap = 5; // pixels, exclusive
    const CSRect& rect = word.GetRect();
    const auto hasLineAtEnd = [&](bool isVertical) {
        const CSInterval along = GetExtentAlong(rect, isVertical), across = GetExtentAcross(rect, isVertical);
        const auto lines = CollectObjectsInRect(
            *table.Content.BlackSeparators[isVertical], InflatedAlong(rect, isVertical, maxGap, 0));
        return std::ranges::any_of(lines, [&](const CBlackSeparator* line) {
            // The line's centre must lie beyond the word, so a line that runs evenly through it
            // doesn't count. For a word from 100 to 120, a line from 123 to 300 has its centre
            // near 211 and does.
            const int center = GetCenter(GetExtentAlong(line->GetRect(), isVertical));
            return Contains(across, GetExtentAcross(line->GetRect(), isVertical)) &&
                   (center < along.start || center > along.end);
        });
    };
    return word.RasterInfo != nullptr && word.RasterInfo->BlackPixels <= GetArea(rect) / 4 && hasLineAtEnd(false) &&
           hasLineAtEnd(true);
}

// Whether a picture of the source document only shows a row of dashes, which are drawn lines already.
bool CTableWordsExpert::isDashPicture(const CWordFragment& word) const
{
    if (word.RasterInfo != nullptr || !word.IsXPicture() || word.TextQuality != CQuality::WorstQuality)
        return false;
    const CSRect& rect = word.GetRect();
    const int minLength =
        table.KernelHeight != -1 ? 3 * table.KernelHeight : PointsToPixels(12, table.Content.GetResolution());
    const auto lines = CollectObjectsInRect(*table.Content.BlackSeparators[false], rect);
    // A line counts if it spans the picture, or if it has more than the minimum length both inside
    // and outside. With a kernel height of 10 the minimum is 30, so a line of 100 with 40 inside
    // counts. It takes two such lines.
    return std::ranges::count_if(lines, [&](const CBlackSeparator* line) {
        const int inside = GetHorzOverlap(line->GetRect(), rect);
        const int length = std::max(line->GetRect().Width(), line->GetRect().Height());
        return inside == rect.Width() || (inside > minLength && length - inside > minLength);
    }) > 1;
}

bool CTableWordsExpert::fitsInCell(const CWordFragment& word, bool isRuled) const
{
    const CSRect& rect = word.GetRect();
    // A low picture passes without a look at the cells, even in a table that isn't ruled, where
    // nothing else does.
    if (word.IsXPicture() && rect.Height() < 2 * table.TextHeight)
        return true;
    if (!isRuled)
        return false;
    const int minMargin = table.TextHeight / 4;
    // These are the largest margins the test below can use, so the query misses no cell that could
    // pass. The sideways margin comes from the heights, the upright one from the widths: at a text
    // height of 20, a word of 160 by 80 and a cell of 150 by 60 get 7 and 18, and the widened cell
    // of 164 by 96 can hold the word.
    const int maxMarginX = std::max(rect.Height() / 8, minMargin), maxMarginY = std::max(rect.Width() / 8, minMargin);
    const CTableCells cells = table.GetCellsInRect(Inflated(rect, maxMarginX, maxMarginY));
    return std::ranges::any_of(cells, [&](const CTableCell* cell) {
        const int marginX = std::max(std::min(cell->GetRect().Height() / 8, rect.Height() / 8), minMargin);
        const int marginY = std::max(std::min(cell->GetRect().Width() / 8, rect.Width() / 8), minMargin);
        return Contains(Inflated(cell->GetRect(), marginX, marginY), rect);
    });
}

}

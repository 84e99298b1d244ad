/*
 * Judges a table by the drawn lines and white gaps around and inside it. SeparatorsOffGrid and
 * SeparatorsLeavingTable both start from collectSeparators, pass over what the page accounts for,
 * and turn the summed getWeight of the rest into a quality. The same limit parts the two: a
 * separator that sticks out of the table by up to three quarters of a text height is a matter for
 * the first, beyond that for the second. FillInRules works apart from them and pairs horizontal
 * rules with the texts they underline.
 */
#include "Separators/UnderlineExpert.h"
#include "TableGrid/Cells/TableCellExtractors.h"
#include "TableStructures/Quality/TableAspects.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora::TableAspects {

namespace {

// Keeps one entry per line, in the order of the lines: FillInRules uses an index into the result
// as an index into the lines.
Vtl::CArray<CTextRectInfo> describeLines(const CLineFragments& lines)
{
    Vtl::CArray<CTextRectInfo> descriptions;
    descriptions.Reserve(lines.Size());
    for (const auto& line : lines)
        descriptions.Add({line->GetRect(), line->GetWordFragments()});
    return descriptions;
}

// Whether the rectangle lies in an object of the collection that is widened by the margins.
template<class T>
bool isInWidenedObject(const CSRect& rect, const CRectangularObjectsContainer<T>& objects, int marginX, int marginY)
{
    // The query reaches as far as the margins do, so no object that could pass the exact test
    // below is missed.
    const auto found = CollectObjectsInRect(objects, Inflated(rect, marginX, marginY));
    return std::ranges::any_of(
        found, [&](const T* object) { return Contains(Inflated(object->GetRect(), marginX, marginY), rect); });
}

// How much a separator counts.
int getWeight(CSeparatorVariant separator)
{
    // A white gap of quality 896, with 1024 as the best, squares to 784; 784 / 128 rounds to 6,
    // and 6 - 4 gives 2. One of 700 squares to about 479, which rounds to 4 and leaves 0.
    switch (separator.GetKind()) {
    case SVK_Black:
        return 4;
    case SVK_Dotted:
        return 2;
    case SVK_Gradient:
        return 1;
    default: // white: up to 4
        const CQuality squared = separator.GetQuality() * separator.GetQuality();
        return std::max(static_cast<int>(Vtl::RoundDiv(squared.Value(), 128)) - 4, 0);
    }
}

bool isIgnorable(CSeparatorVariant separator, const CJudgedTable& table)
{
    // Only the extent across must lie within the table. The ends may lie beyond it, or
    // SeparatorsLeavingTable would have nothing to find.
    const CSRect& rect = separator.GetRect();
    const bool isVertical = separator.IsVertical();
    const int margin = table.TextHeight / 4 + 1;
    return (separator.IsWhite() && separator.GetQuality() < 683) ||
           (separator.IsBlack() && separator.GetSeparator().XInfo != nullptr) ||
           !Contains(GetExtentAcross(table.Rect, isVertical), GetExtentAcross(rect, isVertical)) ||
           table.IsInPictureStripe(rect) || isInWidenedObject(rect, *table.Content.PictureFragments, margin, margin);
}

// Those that meet the table and may count against it.
CSeparatorVariants collectSeparators(const CJudgedTable& table)
{
    const CSeparatorKinds horzKinds = table.IsSourceText ? SK_Visible : SK_Ruled;
    const CSeparatorKinds vertKinds = table.IsSourceText ? SK_Black | SK_Gradient | SK_White : SK_Black;
    CSeparatorVariants separators = CollectSeparatorVariantsInRect(table.Content, table.Rect, false, horzKinds);
    separators.AppendArray(CollectSeparatorVariantsInRect(table.Content, table.Rect, true, vertKinds));
    std::erase_if(separators, [&](CSeparatorVariant separator) { return isIgnorable(separator, table); });
    return separators;
}

// Separators inside the table

bool isOnGrid(CSeparatorVariant separator, const CJudgedTable& table)
{
    const CSRect& rect = separator.GetRect();
    if (separator.IsWhite()) {
        // More than half the height of the shorter one must be shared: for heights of 100 and 40,
        // more than 20.
        return std::ranges::any_of(table.GetGrid().GetWithBorders(/*isVertical*/ true), [&](const auto* record) {
            const CSRect& other = record->SplitPoint->GetRect();
            return Intersects(rect, other) && 2 * GetVertOverlap(rect, other) > std::min(rect.Height(), other.Height());
        });
    }
    const int thickness = GetExtentAcross(rect, separator.IsVertical()).Length();
    const int tolerance = table.TextHeight / 16 + thickness + 1;
    const auto isOn = [&](const CTableSplitPoint* record) {
        return IsAlongSplitPoint(rect, *record->SplitPoint, tolerance);
    };
    return std::ranges::any_of(table.GetGrid().GetWithBorders(/*isVertical*/ false), isOn) ||
           std::ranges::any_of(table.GetGrid().GetWithBorders(/*isVertical*/ true), isOn);
}

bool isInEmptyCell(CSeparatorVariant separator, const CJudgedTable& table)
{
    return std::ranges::any_of(table.GetCellsInRect(separator.GetRect()), [&](const CTableCell* cell) {
        return cell->IsEmpty() && Contains(cell->GetInteriorRect(), separator.GetRect());
    });
}

// Whether the separator runs from one cell into the next, by half a text height at least.
bool runsThroughBoundary(CSeparatorVariant separator, const CJudgedTable& table)
{
    const CSRect& rect = separator.GetRect();
    const int margin = table.TextHeight / 2;
    const auto runsInto = [&](const CSRect& other) {
        return Intersects(InflatedAlong(other, separator.IsVertical(), -margin, 0), rect);
    };
    // The cells are shortened at both ends in the separator's direction, so a line that merely
    // pokes into a neighbour by less than the margin doesn't count as running into it.
    const auto runsIntoAny = [&](const CTableCells& cells) {
        return std::ranges::any_of(cells, [&](const CTableCell* cell) { return runsInto(cell->GetRect()); });
    };
    return std::ranges::any_of(table.GetGrid().GetInner(!separator.IsVertical()), [&](const CTableSplitPoint* record) {
        return runsInto(record->SplitPoint->GetRect()) && runsIntoAny(record->CellsBefore) &&
               runsIntoAny(record->CellsAfter);
    });
}

// Separators that reach out of the table

// Between the texts above and below the table, which end a vertical black one.
CSRect getFreePart(CSeparatorVariant separator, const CJudgedTable& table)
{
    CSRect rect = separator.GetRect();
    if (!separator.IsVertical() || !separator.IsBlack())
        return rect;
    // Words of low text quality don't end the line, as they may be specks. For a table from 200 to
    // 500 and a line from 100 to 600, a word that ends at 150 leaves 150 to 600.
    for (const CWordFragment* word : CollectObjectsInRect(*table.Content.WordFragments, separator.GetRect())) {
        if (word->TextQuality < 512)
            continue;
        if (word->GetRect().bottom <= table.Rect.top)
            rect.top = std::max(rect.top, word->GetRect().bottom);
        if (word->GetRect().top >= table.Rect.bottom)
            rect.bottom = std::min(rect.bottom, word->GetRect().top);
    }
    return rect;
}

// Lines within 2 points of the table's sides are left out, as they may be its frame. At a text
// height of 20, a vertical line counts if it starts 16 pixels above the table and goes 60 into it;
// with a start 15 above it doesn't, nor does it with only 50 pixels inside.
bool isLeavingTable(CSeparatorVariant separator, const CJudgedTable& table)
{
    const int height = table.TextHeight, margin = PointsToPixels(2, table.Content.GetResolution());
    const bool isVertical = separator.IsVertical();
    const CSRect rect = getFreePart(separator, table);
    const CSInterval along = GetExtentAlong(rect, isVertical), across = GetExtentAcross(rect, isVertical);
    const CSInterval tableAlong = GetExtentAlong(table.Rect, isVertical);
    const CSInterval tableAcross = GetExtentAcross(table.Rect, isVertical);
    return !separator.IsWhite() && !Contains(table.Rect, Inflated(rect, -3 * height / 4, -3 * height / 4)) &&
           across.start - margin >= tableAcross.start && across.end + margin <= tableAcross.end &&
           along.start + height < tableAlong.end && along.end - height > tableAlong.start &&
           GetOverlap(along, tableAlong) > 5 * height / 2;
}

}

CQuality SeparatorsOffGrid(const CJudgedTable& table)
{
    const CTableCellPicturesExtractor extractor(table.Params.Page);
    const Vtl::CArray<CSRect>& pictures = extractor.GetCellPictures(table.Rect);
    // What is lower than a line of text is no picture.
    const auto isInPicture = [&](const CSRect& rect) {
        return std::ranges::any_of(pictures,
            [&](const CSRect& picture) { return Contains(picture, rect) && picture.Height() >= table.TextHeight; });
    };
    const CLineFragments& lines = *table.Params.Lines;
    const Vtl::CArray<CTextRectInfo> texts = describeLines(lines);
    const CUnderlineExpert expert(table.Content, {.IgnoreVerticalNeighbours = true});

    const int height = table.TextHeight;
    // White gaps and gradients are never explained by text. A line that runs from cell to cell
    // needs a text that it underlines; for others that are horizontal, it is also enough to lie
    // close along a line of text.
    const auto isExplained = [&](CSeparatorVariant separator) {
        if (separator.IsWhite() || separator.IsGradient())
            return false;
        if (runsThroughBoundary(separator, table))
            return expert.FindAnyUnderlinedRect(separator, texts) != -1;
        const bool isAlongText = !separator.IsVertical() && table.HasText() &&
                                 isInWidenedObject(separator.GetRect(), lines, height / 2, height / 4 + 1);
        return isAlongText || expert.HasUnderlinedRect(separator, texts);
    };

    int weight = 0;
    for (const CSeparatorVariant separator : collectSeparators(table)) {
        const bool isInTable = Contains(Inflated(table.Rect, 3 * height / 4, 3 * height / 4), separator.GetRect());
        // At a text height of 20 only separators of 50 pixels or more count, so that short strokes
        // don't add up.
        const bool isLong = std::max(separator.GetWidth(), separator.GetHeight()) >= 5 * height / 2;
        const bool mayLieInEmptyCell = !separator.IsVertical() && !separator.IsWhite();
        if (isInTable && isLong && !isInPicture(separator.GetRect()) && !isOnGrid(separator, table) &&
            !(mayLieInEmptyCell && isInEmptyCell(separator, table)) && !isExplained(separator))
            weight += getWeight(separator);
    }
    // One black line weighs 4 and is past the limit of 3 where the quality begins to fall; one
    // dotted line isn't. In a text column four black lines are still free with source text, six
    // without.
    if (!table.Params.IsInTextColumn)
        return CalculateDescendingQuality(weight, 3, 16);
    return CalculateDescendingQuality(weight, table.IsSourceText ? 16 : 24, 64);
}

CQuality SeparatorsLeavingTable(const CJudgedTable& table)
{
    int weight = 0;
    for (const CSeparatorVariant separator : collectSeparators(table)) {
        if (isLeavingTable(separator, table))
            weight += getWeight(separator);
    }
    // The upper limit grows with the table: it is 20, or five black lines, up to 83 cells, and 50
    // for 200 cells.
    return CalculateDescendingQuality(weight, 2, std::max(20, table.CellsCount / 4));
}

CQuality FillInRules(const CJudgedTable& table)
{
    if (!table.HasText())
        return CQuality::BestQuality;
    const CLineFragments& lines = *table.Structure.GetLines();
    const Vtl::CArray<CTextRectInfo> texts = describeLines(lines);
    const CUnderlineExpert expert(table.Content);

    int count = 0;
    CQuality best = CQuality::WorstQuality;
    for (const CSeparatorVariant rule : CollectSeparatorVariantsInRect(table.Content, table.Rect, false, SK_Ruled)) {
        const int index = expert.FindUnderlinedRect(rule, texts);
        if (index == -1)
            continue;
        const CLineFragment& line = *lines[index];
        const CSRect bounds = line.GetRect() | rule.GetRect();
        // A dotted rule that shares one cell with its text tells nothing against the grid, as no
        // boundary parts the two.
        if (rule.IsDotted() && std::ranges::any_of(table.GetCellsInRect(bounds),
                                   [&](const CTableCell* cell) { return Contains(cell->GetRect(), bounds); }))
            continue;
        // One bad factor is enough to clear a rule. The second falls as the text reaches into the
        // rule: for a rule from 100 to 300, a text that ends at 150 gets half, and one that ends
        // at 200 nothing. The third is full once the rule is half as wide as the table.
        const CQuality quality = CalculateAscendingQuality(line.GetTextQuality().Value(), 512, 1024) *
                                 CalculateDescendingQuality(line.GetRect().right, rule.GetLeft(), rule.GetCenterX()) *
                                 CalculateAscendingQuality(rule.GetWidth(), 0, table.Rect.Width() / 2);
        count += quality > CQuality::WorstQuality;
        best = std::max(best, quality);
    }
    // A single rule costs nothing, two count half, three or more in full. Even then the quality
    // stays at 512, so these rules alone never rule a table out.
    const CQuality penalty = CalculateAscendingQuality(count, 1, 3) * best;
    return CQuality(512) | !penalty;
}

}

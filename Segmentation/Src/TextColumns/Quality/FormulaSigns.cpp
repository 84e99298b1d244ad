/*
 * Picks out, by size and position alone, word fragments that go with the formulas of a text. Both
 * collectors search the surroundings of what they are given in the page's word fragments and
 * return rectangles, not the fragments.
 */
#include "TextColumns/Quality/FormulaSigns.h"

#include "Lines/LineMeasures.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

Vtl::CArray<CSRect> CollectTallSigns(const CLineObjects& lines, const CPageContent& content)
{
    Vtl::CArray<CSRect> signs;
    // With a median line height of 20, signs up to 120 high are taken; anything higher is hardly
    // part of a line.
    const int maxHeight = 6 * GetMedianLineHeight(lines);
    for (const auto& line : lines) {
        const int lineHeight = line->GetRect().Height();
        for (const CWordFragment* word :
            CollectObjectsInRect(*content.WordFragments, Inflated(line->GetRect(), 2 * lineHeight, 0))) {
            const CSRect& rect = word->GetRect();
            // A sign that spans several of the lines is added once for each, so the result may
            // hold duplicates.
            if (rect.Height() > lineHeight && rect.Height() <= maxHeight && Contains(GetRows(rect), line->GetRange()))
                signs.Add(rect);
        }
    }
    return signs;
}

// Whether nothing stands on its level within the distance.
static bool standsAlone(const CWordFragment& word, int distance, const CPageContent& content)
{
    const CSRect& rect = word.GetRect();
    return std::ranges::none_of(
        CollectObjectsInRect(*content.WordFragments, Inflated(rect, distance, 0)), [&](const CWordFragment* other) {
            // The search finds the word itself too, hence the comparison of addresses. Neighbours
            // that share half of its height or less are on another level.
            return other != &word && 2 * GetVertOverlap(other->GetRect(), rect) > rect.Height();
        });
}

Vtl::CArray<CSRect> CollectFormulaNumbers(
    const CLineObjects& lines, const CTextColumnDocumentModelObject& column, const CPageContent& content)
{
    Vtl::CArray<CSRect> numbers;
    const int height = column.GetMeanLineHeight();
    // Without a mean line height there is no scale for the distances below.
    if (height == -1)
        return numbers;
    const CSRect& rect = column.GetRect();
    const int left = HasLeftEdge(column.GetAlignment()) ? column.GetTextLeft() : rect.left;
    const int right = HasRightEdge(column.GetAlignment()) ? column.GetTextRight() : rect.right;
    const CSRect edge(right - height, rect.top, right + height, rect.bottom);
    for (const CWordFragment* word : CollectObjectsInRect(*content.WordFragments, edge)) {
        const CSRect& number = word->GetRect();
        const auto isBeside = [&](const auto& line) {
            const CSRect& formula = line->GetRect();
            return Intersects(GetRows(formula), GetRows(number)) &&
                   std::min(formula.left - left, number.left - formula.right) > 2 * height;
        };
        if (std::abs(number.right - right) <= height / 2 && number.Width() <= 6 * height &&
            standsAlone(*word, 2 * height, content) && std::ranges::any_of(lines, isBeside))
            numbers.Add(number);
    }
    return numbers;
}

}

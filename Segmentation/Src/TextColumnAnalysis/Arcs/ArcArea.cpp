/*
 * Finds what lies in a band of a column by selecting from the objects that the context holds for
 * the whole column. Ratings and words come from the context's calculator, which keeps them by
 * region. Paragraphs need only touch the region, while selected lines and the objects that go with
 * them must lie inside the rows or the region.
 */
#include "TextColumnAnalysis/Arcs/ArcArea.h"

#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

namespace {

// Those that start in the rows and answer the question, of objects sorted by where they start.
template<class T, class TGetStart, class TPredicate>
Vtl::CArray<T> selectSorted(
    const Vtl::CArray<T>& objects, CSInterval rows, TGetStart getStart, const TPredicate& isSelected)
{
    // Both searches need the list sorted by the key that getStart gives. They only narrow it down:
    // whether an object also ends inside is left to isSelected.
    const auto first = std::ranges::lower_bound(objects, rows.start, {}, getStart);
    const auto last = std::ranges::upper_bound(first, objects.end(), rows.end, {}, getStart);
    Vtl::CArray<T> selected;
    std::copy_if(first, last, std::back_inserter(selected), isSelected);
    return selected;
}

const auto getTop = [](const auto& object) { return object->GetRect().top; };

}

CQuality CArcArea::GetAprioriQuality(std::initializer_list<TArcKind> kinds) const
{
    CQuality quality = CQuality::BestQuality;
    // A single worst rating makes the product the worst, whatever the other kinds say. Without
    // kinds the answer is the best.
    for (const TArcKind kind : kinds)
        quality = quality * Context.GetAprioriQualities().Calculate(kind, Region);
    return quality;
}

const CWords& CArcArea::GetWords() const
{
    return Context.GetAprioriQualities().GetWords(Region);
}

CParagraphs CArcArea::CollectParagraphs() const
{
    CParagraphs found;
    for (const auto& paragraph : Context.GetParagraphs()) {
        if (Intersects(Rect, paragraph->GetRect()) && Region->IntersectsRect(paragraph->GetRect()))
            found.Add(paragraph);
    }
    return found;
}

CExtractedLines CArcArea::SelectLines(bool areLinesInside) const
{
    const CExtractedLines& column = Context.GetInitialLines();
    const auto isLineSelected = [&](const auto& line) {
        return areLinesInside ? Contains(line->GetRect()) : Velmora::Contains(Rows, line->GetRange());
    };
    const auto isInside = [&](const auto& object) { return RegionContains(*Region, *object); };
    // Lines are searched by their bottom, so one that begins above the rows and ends in them is
    // found here and then dropped by isLineSelected.
    return {.Lines = selectSorted(
                column.Lines, Rows, [](const auto& line) { return line->GetBottom(); }, isLineSelected),
        .DropCaps = selectSorted(
            column.DropCaps, Rows, getTop, [&](const auto& dropCap) { return Contains(dropCap->GetRect()); }),
        .RejectedStrips = selectSorted(column.RejectedStrips, Rows, &CSInterval::start,
            [&](CSInterval strip) { return Velmora::Contains(Rows, strip); }),
        .LeftoverFragments = selectSorted(column.LeftoverFragments, Rows, getTop, isInside)};
}

}

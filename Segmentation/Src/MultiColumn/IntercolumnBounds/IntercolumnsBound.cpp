/*
 * Rates a white band between columns and cuts column regions out of the space between two such
 * bands. The quality is worked out once, in the constructor, from words, gaps and crossing rules
 * that meet the band. Later changes to the top replace the region but leave interval and quality
 * as they were. CreateColumnRegion then walks the rows of both bands to set the sides of a column.
 */
#include "MultiColumn/IntercolumnBounds/IntercolumnsBound.h"

#include "Toolset/Src/Images/RunLists.h"

#include <span>

namespace Velmora {

namespace {

std::span<const CSInterval> getRuns(const Image::IRegion& region, int y)
{
    const CSInterval* const row = region.GetRow(y);
    // Callers take the first or last run, so an empty row must stop here.
    Vtl::CheckInternal(!Image::IsEndOfRuns(*row));
    return {row, Image::FindEndOfRuns(row)};
}

// How much of the band's height the gap covers, if it is a gap at all.
CQuality getSupport(const CWhiteSeparator& gap, CSInterval rows)
{
    return QualityOfRatio(GetOverlap(GetRows(gap.GetRect()), rows), rows.Length()) * gap.Quality;
}

// Of gaps side by side, only the better ones count: a new one takes the place of those that say less together.
Vtl::CArray<const CWhiteSeparator*> selectGaps(
    const Vtl::CArray<const CWhiteSeparator*>& gaps, const Image::IRegion& region, CSInterval rows)
{
    // Gaps in this list never share rows with each other, so the same height isn't credited twice.
    Vtl::CArray<const CWhiteSeparator*> selected;
    for (const CWhiteSeparator* gap : gaps) {
        if (!region.IntersectsRect(gap->GetRect()))
            continue;
        const auto isBeside = [&](const CWhiteSeparator* other) {
            return Intersects(GetRows(gap->GetRect()), GetRows(other->GetRect()));
        };
        CQuality support = CQuality::WorstQuality;
        for (const CWhiteSeparator* other : selected) {
            if (isBeside(other))
                support = support | getSupport(*other, rows);
        }
        // On equal support the earlier gaps stay. A gap with nobody beside it is added whatever
        // its support.
        if (std::ranges::any_of(selected, isBeside) && getSupport(*gap, rows) <= support)
            continue;
        std::erase_if(selected, isBeside);
        selected.Add(gap);
    }
    return selected;
}

}

// The order of the fields matters: interval and quality are computed from region, and quality from
// isAlongRule as well, so these two must be declared first.
CIntercolumnsBound::CIntercolumnsBound(
    Vtl::CPtr<const Image::IRegion> band, bool isAlongRule, CSInterval area, const CGapSurroundings& surroundings)
    : region(std::move(band)),
      isAlongRule(isAlongRule),
      interval(GetIntersection(GetColumns(GetRegionRect(*region)), area)),
      quality(calculateQuality(surroundings))
{
}

// Words in the band speak against it, gaps for it, and rules across it against it again.
CQuality CIntercolumnsBound::calculateQuality(const CGapSurroundings& surroundings) const
{
    constexpr CQuality behindWord{768}, behindRule{512}, behindCrossingOfRules{256};
    const CSInterval rows(GetTop(), GetBottom());
    CQuality result = CQuality::BestQuality;
    for (const CWordFragment* word : surroundings.Words) {
        if (region->IntersectsRect(word->GetRect()))
            result = result * (behindWord | !word->TextQuality);
    }
    // Gaps come after the words and can make up for them, but the crossing rules below are applied
    // last and no gap offsets them.
    for (const CWhiteSeparator* gap : selectGaps(surroundings.WhiteSeparators, *region, rows))
        result = result | getSupport(*gap, rows);
    for (const CSeparatorVariant rule : surroundings.CrossRules) {
        if (region->IntersectsRect(rule.GetRect()))
            result = result * ((isAlongRule ? behindCrossingOfRules : behindRule) | !rule.GetQuality());
    }
    return result;
}

void CIntercolumnsBound::SetTop(int top)
{
    const Vtl::CRect bounds = region->GetBoundingRect();
    // At least one row must remain.
    Vtl::CheckInternal(top < bounds.bottom);
    if (top == bounds.top)
        return;
    // Taken before the cut, which may remove this row. For a band from 100 to 500, a top of 150
    // removes rows 100 to 150, while a top of 60 adds rows 60 to 100 in this width.
    const CSInterval firstRow = GetRowHull(region->GetRow(bounds.top));
    const CRegionPtr changed = region->Clone();
    // One of these rectangles is empty and changes nothing.
    changed->SubtractRect({bounds.left, bounds.top, bounds.right, top});
    changed->UniteWithRect({firstRow.start, top, firstRow.end, bounds.top});
    region = changed;
}

CRegionPtr CreateColumnRegion(const CSRect& area, const CIntercolumnsBound* left, const CIntercolumnsBound* right)
{
    Vtl::CArray<CSInterval> rows;
    // Each row takes two entries: one interval and the end mark.
    rows.Reserve(2 * area.Height());
    for (int y = area.top; y < area.bottom; ++y) {
        int start = area.left, end = area.right;
        if (left != nullptr) {
            const CSInterval band = getRuns(*left->region, y).back();
            // The last run of the left band is nearest to the column. A band from 30 to 60 gives
            // (30 + 120) / 3 = 50, and on the other side one from 90 to 120 gives (180 + 120) / 3
            // = 100.
            start = (band.start + 2 * band.end) / 3;
        }
        if (right != nullptr) {
            const CSInterval band = getRuns(*right->region, y).front();
            end = (2 * band.start + band.end) / 3;
        }
        if (start >= end)
            return CreateEmptyRegion();
        rows.insert(rows.end(), {CSInterval(start, end), Image::EndOfRuns});
    }
    const CRegionPtr column = CreateEmptyRegion();
    // The runs already hold page columns, so only the rows are shifted.
    column->SetRows(rows.data(), area.Height(), {0, area.top});
    return column;
}

}

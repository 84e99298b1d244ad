/*
 * Cuts an area along white gaps into sections with and without pictures, then joins again what
 * belongs together. A section consists of rectangular parts and the region made from them. The
 * bounds of a part include the gaps beside it, and overlapping bounds are what makes two parts
 * neighbours. CreateSections cuts, then attaches lines of text that run on into a picture, and
 * last clears the flag of sections inside the area. MergeNonPictureSections goes by these flags,
 * so it has to come afterwards.
 */
#include "ComplexPictures/Sections/ComplexPictureSectionCreator.h"

#include "Rxyc/RxycPage.h"

namespace Velmora {

namespace {

using CPart = CComplexPictureSection::CPart;

bool touchesOneOf(const Image::IRegion& region, const Vtl::CArray<CSRect>& rects)
{
    return std::ranges::any_of(rects, [&](const CSRect& rect) { return region.IntersectsRect(rect); });
}

// The white between two neighbours, over the length that they share; empty if they are none.
CSRect getGapBetween(const CPart& a, const CPart& b)
{
    const CSRect& first = a.Rect;
    const CSRect& second = b.Rect;
    if (!Intersects(a.Bounds, b.Bounds))
        return {};
    // Common columns mean that one part lies above the other: rows 0..40 and 46..100 with columns
    // 10..90 and 30..120 give a gap of rows 40..46 and columns 30..90. Rows are tried only if no
    // columns are shared, and parts that lie diagonally have no gap.
    const CSInterval commonColumns = GetIntersection(GetColumns(first), GetColumns(second));
    if (!commonColumns.IsEmpty()) {
        return {commonColumns.start, std::min(first.bottom, second.bottom), commonColumns.end,
            std::max(first.top, second.top)};
    }
    const CSInterval commonRows = GetIntersection(GetRows(first), GetRows(second));
    if (!commonRows.IsEmpty())
        return {
            std::min(first.right, second.right), commonRows.start, std::max(first.left, second.left), commonRows.end};
    return {};
}

// Whether any parts of them are neighbours.
bool areNeighbours(const CComplexPictureSection& a, const CComplexPictureSection& b)
{
    return std::ranges::any_of(a.Parts, [&](const CPart& part) {
        return std::ranges::any_of(b.Parts, [&](const CPart& other) { return !getGapBetween(part, other).IsEmpty(); });
    });
}

// The white between the part and the next line of a text, above or below it in the section; empty: there is none.
CSRect findLineGap(
    const CPart& part, const CComplexPictureSection& section, bool isAbove, const CRxycCoverage& coverage)
{
    for (const CPart& other : section.Parts) {
        const CPart &upper = isAbove ? other : part, &lower = isAbove ? part : other;
        const CSRect gap = upper.Rect.bottom < lower.Rect.top ? getGapBetween(part, other) : CSRect();
        if (!gap.IsEmpty() && IsInterlineGap(gap, coverage))
            return gap;
    }
    return {};
}

// A gap reaches as far as both its neighbours do, on each side where these leave it room.
CPart makeGapPart(const CSRect& gap, const CSRect& commonBounds)
{
    const auto isInside = [&](int x, int y) {
        return commonBounds.left <= x && x <= commonBounds.right && commonBounds.top <= y && y <= commonBounds.bottom;
    };
    // A side moves out to the common bounds only if both its corners lie within them. A gap that
    // ends at a crossing gap thus gets bounds that reach over the crossing, where joinParts finds
    // them overlapping in its next round.
    const bool isTopLeftInside = isInside(gap.left, gap.top), isTopRightInside = isInside(gap.right, gap.top);
    const bool isBottomLeftInside = isInside(gap.left, gap.bottom),
               isBottomRightInside = isInside(gap.right, gap.bottom);
    return {gap, {isTopLeftInside && isBottomLeftInside ? commonBounds.left : gap.left,
                     isTopLeftInside && isTopRightInside ? commonBounds.top : gap.top,
                     isTopRightInside && isBottomRightInside ? commonBounds.right : gap.right,
                     isBottomLeftInside && isBottomRightInside ? commonBounds.bottom : gap.bottom}};
}

// The parts with the gaps between them, and the gaps between these where they cross.
CRegionPtr joinParts(const Vtl::CArray<CPart>& parts)
{
    Vtl::CArray<CSRect> rects;
    // Take four parts around a cross with a row gap 40..46 and a column gap 50..56. The first
    // round gives the four arms of the cross. Their bounds overlap in the middle, so the second
    // round finds columns 50..56 by rows 40..46, once from each pair of opposite arms. These two
    // copies intersect, so the third round yields no gap and the loop ends.
    for (Vtl::CArray<CPart> current = parts; !current.empty();) {
        Vtl::CArray<CPart> gaps;
        for (int i = 0; i < current.Size(); ++i) {
            rects.Add(current[i].Rect);
            for (int j = i + 1; j < current.Size(); ++j) {
                if (Intersects(current[i].Rect, current[j].Rect))
                    continue;
                const CSRect gap = getGapBetween(current[i], current[j]);
                if (!gap.IsEmpty())
                    gaps.Add(makeGapPart(gap, current[i].Bounds & current[j].Bounds));
            }
        }
        current = std::move(gaps);
    }
    return CreateRegionFromSRects(rects);
}

}

CComplexPictureSectionCreator::CComplexPictureSectionCreator(const Image::IRegion& area, const CPageContent& content,
    const CRxycCoverage& coverage, const Vtl::CArray<CSRect>& pictures, const Vtl::CArray<CSRect>& obstacles)
    : area(area.Clone()), content(content), coverage(coverage), pictures(pictures), obstacles(obstacles)
{
    const CSRect rect = GetRegionRect(area);
    // No gap lies beside the area yet, so the bounds equal the rectangle. The section gets a clone
    // of its own, because area must stay unchanged as the limit for merge.
    sections.Add({.IsPicture = true, .Region = area.Clone(), .Parts = {{rect, rect}}});
}

void CComplexPictureSectionCreator::CreateSections()
{
    Vtl::CheckInternal(sections.Size() == 1);
    sections = split(sections.front(), /*canPartLines*/ true);
    attachNeighbours();

    // This has to follow the attaching, which starts from flagged sections and may extend them to
    // a side of the area.
    const CSRect areaRect = GetRegionRect(*area);
    for (CComplexPictureSection& section : sections) {
        const CSRect rect = GetRegionRect(*section.Region);
        if (std::ranges::none_of(AllSides,
                [&](TSide side) { return GetSideCoordinate(rect, side) == GetSideCoordinate(areaRect, side); }))
            section.IsPicture = false;
    }
}

void CComplexPictureSectionCreator::MergeNonPictureSections()
{
    for (int i = 0; i < sections.Size(); ++i) {
        for (int j = i + 1; j < sections.Size();) {
            if (sections[i].IsPicture || sections[j].IsPicture || !areNeighbours(sections[i], sections[j])) {
                ++j;
                continue;
            }
            merge(sections[i], sections[j]);
            sections.DeleteAt(j);
            j = i + 1; // others may have become neighbours
        }
    }
}

// Cutting

// The section itself if it can't be cut.
CComplexPictureSectionCreator::CSections CComplexPictureSectionCreator::split(
    const CComplexPictureSection& section, bool canPartLines) const
{
    const auto cutInTurns = [&](const auto& self, const CComplexPictureSection& whole, bool isVertical) -> CSections {
        // The direction changes with each level, and a piece is final as soon as its turn yields
        // no cut. Each cut gives at least two smaller pieces, so the recursion ends.
        const CSections pieces = cut(whole, isVertical, canPartLines);
        if (pieces.empty())
            return {whole};
        CSections result;
        for (const CComplexPictureSection& piece : pieces)
            result.AppendArray(piece.IsPicture ? self(self, piece, !isVertical) : CSections{piece});
        return result;
    };
    const CSections bands = cutInTurns(cutInTurns, section, /*isVertical*/ false);
    // Where no row gap crosses the whole section, starting with columns may still open the way for
    // rows.
    return bands.Size() > 1 ? bands : cutInTurns(cutInTurns, section, /*isVertical*/ true);
}

// Into two or more pieces, or none. A gap that would cut off next to nothing doesn't count.
CComplexPictureSectionCreator::CSections CComplexPictureSectionCreator::cut(
    const CComplexPictureSection& section, bool isVertical, bool canPartLines) const
{
    const Image::IRegion& region = *section.Region;
    Vtl::CArray<CSRect> ownPictures = pictures;
    std::erase_if(ownPictures, [&](const CSRect& picture) { return !region.IntersectsRect(picture); });
    if (ownPictures.empty())
        return {};

    const CComplexPictureSearchContext context(
        content, region, /*ignoresCoveringPicture*/ !coverage.GetPage().IsSourceText());
    const CPictureGapsFinder finder(context, obstacles, coverage);
    CIntervals gaps = isVertical ? finder.FindColumnGaps(ownPictures) : finder.FindRowGaps(ownPictures, canPartLines);
    const CSInterval extent = GetExtentAcross(context.RegionRect, isVertical);
    // A gap at the very edge has nothing beyond it that could become a piece.
    std::erase_if(gaps, [&](CSInterval gap) { return gap.start == extent.start || gap.end == extent.end; });

    while (!gaps.empty()) {
        CSections pieces = cutAtGaps(section, gaps, isVertical);
        const auto scrap = std::ranges::find_if(pieces, [this](const auto& piece) { return !isWorthCutting(piece); });
        if (scrap == pieces.end()) {
            for (CComplexPictureSection& piece : pieces)
                piece.IsPicture = touchesOneOf(*piece.Region, ownPictures);
            return pieces;
        }
        // Piece i lies between gaps i - 1 and i. If piece 2 is a scrap, gap 1 is given up and the
        // scrap joins piece 1 in the next try; a scrap at the front gives up gap 0 instead. Once
        // no gap is left, the section stays whole.
        gaps.DeleteAt(std::max(static_cast<int>(scrap - pieces.begin()) - 1, 0));
    }
    return {};
}

CComplexPictureSectionCreator::CSections CComplexPictureSectionCreator::cutAtGaps(
    const CComplexPictureSection& section, const CIntervals& gaps, bool isVertical) const
{
    // This expects a section of one part. The first section and all pieces have one, and attach
    // splits only sections without a picture, which aren't merged with each other until the
    // attaching is over.
    const auto& [rect, bounds] = section.Parts.front();
    const CSInterval rectExtent = GetExtentAcross(rect, isVertical), boundsExtent = GetExtentAcross(bounds, isVertical);
    CSections pieces;
    for (int i = 0; i <= gaps.Size(); ++i) {
        const bool isFirst = i == 0, isLast = i == gaps.Size();
        // Rows 0..100 with a gap 40..46 give the rectangles 0..40 and 46..100, but the bounds
        // 0..46 and 40..100. That overlap lets getGapBetween find the gap again later.
        const CSRect pieceRect = ReplaceAcross(
            rect, isVertical, isFirst ? rectExtent.start : gaps[i - 1].end, isLast ? rectExtent.end : gaps[i].start);
        const CSRect pieceBounds = ReplaceAcross(bounds, isVertical, isFirst ? boundsExtent.start : gaps[i - 1].start,
            isLast ? boundsExtent.end : gaps[i].end);
        pieces.Add({.Region = GetIntersection(*section.Region, pieceRect), .Parts = {{pieceRect, pieceBounds}}});
    }
    return pieces;
}

bool CComplexPictureSectionCreator::isWorthCutting(const CComplexPictureSection& piece) const
{
    constexpr int minSize = 3; // pixels
    const CSRect& rect = piece.Parts.front().Rect;
    // A piece that touches no block of the coverage is refused whatever its size; cut then gives
    // up a gap, so that it stays with a neighbour.
    return std::min(rect.Width(), rect.Height()) >= minSize &&
           std::ranges::any_of(coverage.GetBlocks(),
               [&](const CRxycBlock* block) { return piece.Region->IntersectsRect(block->GetRect()); });
}

// Joining again

void CComplexPictureSectionCreator::attachNeighbours()
{
    // Attaching replaces entries of the array, so the index may no longer fit and the search
    // starts again at the front.
    for (int i = 0; i < sections.Size();)
        i = tryAttachNeighbour(i) ? 0 : i + 1;
}

// What lies above a section with a picture, or else below it, no further away than the next line of a text.
bool CComplexPictureSectionCreator::tryAttachNeighbour(int index)
{
    if (!sections[index].IsPicture)
        return false;
    for (const CPart& part : sections[index].Parts) {
        for (const bool isAbove : {true, false}) {
            for (int i = 0; i < sections.Size(); ++i) {
                const CSRect gap = i == index ? CSRect() : findLineGap(part, sections[i], isAbove, coverage);
                if (gap.IsEmpty())
                    continue;
                attach(index, i, gap);
                return true;
            }
        }
    }
    return false;
}

// Of a section without pictures only the lines next to the gap, if they can be cut off.
void CComplexPictureSectionCreator::attach(int index, int neighbourIndex, const CSRect& gap)
{
    CSections pieces = {sections[neighbourIndex]};
    if (!pieces.front().IsPicture) {
        const CSRect& rect = pieces.front().Parts.front().Rect;
        const bool isAbove = rect.bottom <= gap.top;
        // This thin strip at the edge next to the gap plays the part of a picture: for a text
        // above that ends at 200 it has the rows 198..201. The split then looks for gaps near the
        // strip that don't part lines, and the piece that touches it comes back flagged. If
        // nothing can be cut, the whole neighbour does.
        const CSRect nextLine(
            gap.left, isAbove ? rect.bottom - 2 : rect.top - 1, rect.right, isAbove ? rect.bottom + 1 : rect.top + 2);
        pictures.Add(nextLine);
        pieces.front().IsPicture = true;
        pieces = split(pieces.front(), /*canPartLines*/ false);
    }
    // The merging must come before erase and insert, which shift the entries so that index may
    // mean another section.
    for (const CComplexPictureSection& piece : pieces) {
        if (piece.IsPicture)
            merge(sections[index], piece);
    }
    std::erase_if(pieces, [](const CComplexPictureSection& piece) { return piece.IsPicture; });
    sections.erase(sections.begin() + neighbourIndex);
    sections.insert(sections.begin() + neighbourIndex, pieces.begin(), pieces.end());
}

void CComplexPictureSectionCreator::merge(CComplexPictureSection& section, const CComplexPictureSection& other) const
{
    // The region is built anew from all parts, since there may be gaps between the old and the new
    // ones. The rectangles may reach beyond an irregular area, so the result is cut to it.
    section.Parts.AppendArray(other.Parts);
    section.Region = joinParts(section.Parts);
    section.Region->IntersectWith(*area);
}

}

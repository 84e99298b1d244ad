#include "MultiColumn/StructureFinder/KernelRects.h"

#include "MultiColumn/Preparation/ColumnBoundaries.h"
#include "MultiColumn/Preparation/TextProfile.h"
#include "MultiColumn/Preparation/WhiteCorridors.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Units.h"

// Some rectangles around the text are tried with each number of columns: first by the white gaps of the page, then,
// where these aren't enough, by white corridors.

namespace Velmora {

namespace {

constexpr CQuality minWordQuality(384);

Vtl::CArray<const CWordFragment*> collectWords(const CColumnedRegion& region)
{
    const CDocumentModelContext& context = region.Context;
    auto words = CollectObjectsInside(*region.GetContent().WordFragments, context.GetRect(), *context.GetRegion());
    std::erase_if(words, [](const CWordFragment* word) { return word->TextQuality < minWordQuality; });
    return words;
}

// From the first to the last column of pixels near which several words begin or end.
CSRect findAlignedRect(const CColumnedRegion& region, const Vtl::CArray<const CWordFragment*>& words)
{
    constexpr int minCount = 6;
    const CPageContent& content = region.GetContent();
    const int minWidth = PointsToPixels(4, content.GetResolution()), reach = PointsToPixels(2, content.GetResolution());
    const CSInterval page = GetColumns(content.GetPageRect());
    CProfileBuilder edges(page);
    for (const CWordFragment* word : words) {
        const CSRect& rect = word->GetRect();
        if (rect.Width() < minWidth)
            continue;
        const int radius = InterpolateByQuality(0, reach, word->TextQuality) + reach;
        for (const int x : {rect.left, rect.right})
            edges.Add({x - radius, x + radius});
    }
    const Vtl::CArray<int> profile = edges.Build();
    const int first = HistogramFindFirstNotLess(profile, 0, profile.Size(), minCount);
    const int last = HistogramFindLastNotLess(profile, 0, profile.Size(), minCount);
    const CSRect& rect = region.Context.GetRect();
    return first < last ? CSRect(page.start + first, rect.top, page.start + last, rect.bottom) : CSRect();
}

Vtl::CArray<CSRect> findCandidates(
    const CColumnedRegion& region, const Vtl::CArray<const CWordFragment*>& words, const CTextProfile& text)
{
    Vtl::CArray<CSRect> candidates;
    const auto add = [&](const CSRect& rect) {
        if (!rect.IsEmpty())
            candidates.Add(rect);
    };
    add(text.GetTextRect());
    add(findAlignedRect(region, words));
    for (int i = 0, count = candidates.Size(); i < count; ++i) {
        const CSRect refined = text.Refine(candidates[i], region);
        if (refined != candidates[i])
            add(refined);
    }
    return candidates;
}

// Drawings and blots, which are no text, leave little white in it.
bool isGapFilled(const CColumnedRegion& region, const CSRect& gap)
{
    constexpr CQuality maxQuality(102);
    const CSRect& rect = region.Context.GetRect();
    return std::ranges::any_of(
        CollectObjectsInRect(*region.GetContent().WordFragments, gap), [&](const CWordFragment* word) {
            return word->TextQuality <= maxQuality && word->PunctuationQuality <= word->TextQuality &&
                   10 * GetAreaInRect(*word, gap) > 9 * GetArea(gap) &&
                   2 * GetAreaInRect(*word, rect) >= GetAreaInRect(*word, word->GetRect());
        });
}

CColumnsCounts findCountsByGaps(const CColumnedRegion& region, const CSRect& rect)
{
    const bool areGapsExact = region.Context.IsSourceText() || region.Context.IsCjkText();
    const int minHeight = (areGapsExact ? 2 : 3) * (region.VerticalSpacing + region.TextHeight);
    const auto isGood = [&](const CWhiteSeparator& gap) {
        return GetVertOverlap(gap.GetRect(), rect) >= minHeight && !isGapFilled(region, gap.GetRect());
    };
    CColumnsCounts counts;
    for (int count = MinColumnsCount; count <= MaxColumnsCount; ++count)
        counts[count] = HasWhiteGapsBetweenColumns(region.GetContent(), rect, count, isGood);
    return counts;
}

int getMassBetweenColumns(const CTextProfile& text, const CSRect& rect, int columnsCount)
{
    int mass = 0;
    for (int i = 1; i < columnsCount; ++i)
        mass += text.GetMass(GetColumnBoundary(rect, columnsCount, i));
    return mass;
}

}

Vtl::CArray<CKernelRect> FindKernelRects(const CColumnedRegion& region)
{
    const auto words = collectWords(region);
    const int minSize = GetMinWordSize(region.GetContent());
    CTextProfile text(GetColumns(region.GetContent().GetPageRect()));
    for (const CWordFragment* word : words) {
        if (std::min(word->GetRect().Width(), word->GetRect().Height()) >= minSize)
            text.Add(*word);
    }
    text.Build();

    // In the order of preference.
    const Vtl::CArray<CSRect> candidates = findCandidates(region, words, text);
    Vtl::CArray<CColumnsCounts> countsByGaps, countsByCorridors;
    const CWhiteCorridors corridors(region, GetBoundingRect(candidates));
    for (const CSRect& rect : candidates) {
        countsByGaps.Add(findCountsByGaps(region, rect));
        countsByCorridors.Add(corridors.FindCounts(rect, /*skipped*/ countsByGaps.back()));
    }

    Vtl::CArray<CKernelRect> kernels;
    for (int count = MinColumnsCount; count <= MaxColumnsCount; ++count) {
        int minMass = INT_MAX;
        CSRect best;
        for (const auto* counts : {&countsByGaps, &countsByCorridors}) {
            for (int i = 0; i < candidates.Size(); ++i) {
                const int mass = getMassBetweenColumns(text, candidates[i], count);
                if ((*counts)[i][count] && mass < minMass) {
                    minMass = mass;
                    best = candidates[i];
                }
            }
        }
        if (!best.IsEmpty())
            kernels.Add({count, best});
    }
    return kernels;
}

}

/*
 * Extracts lines from a region that mixes normal and inverted text: it cuts the region into two
 * parts, searches each for its own kind and merges the results. The rows of inverted blocks form
 * the inverted part, the rest is the normal one. Each part keeps the words it was built with; they
 * feed its line search and later show which words neither part took up, and those join the
 * leftover fragments. Without inverted zones the region is searched once, as normal text.
 */
#include "Text/MixedInversionLinesExtractor.h"

#include "Lines/LineMeasures.h"
#include "Rxyc/RxycPage.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Geometry/RectOrders.h"

#include <unordered_set>

namespace Velmora {

// The bands of the region, or the rest of it, with the words that are read there.
struct CMixedInversionLinesExtractor::CPart {
    CPart(CRegionPtr region, const Corvaine::IPageObjects& page, bool isInverted)
        : Region(std::move(region)), IsInverted(isInverted), Words(CollectWordsForLines(*Region, page, isInverted))
    {
    }

    // Must stay declared before Words, whose initializer reads this member: the parameter has been
    // moved from by then.
    const CRegionPtr Region;
    const bool IsInverted;
    const CFragments Words;
};

namespace {

CIntervals getRowsOfInvertedText(const CRxycCoverage& leaves)
{
    CIntervals bands;
    for (const CRxycBlock* block : leaves.GetBlocks())
        if (block->IsInverted && !block->GetContentRect().IsEmpty())
            bands.Add(GetRows(block->CalculateWordsRect()));
    IntervalsSortAndUniteClose(bands, 0);
    return bands;
}

CRegionPtr getRegionInRows(const Image::IRegion& region, const CIntervals& bands)
{
    const CSInterval columns = GetColumns(GetRegionRect(region));
    Vtl::CArray<CSRect> rects;
    // Each band spans all columns at first; the intersection then brings back the outline of a
    // region that is no rectangle. Normal text beside an inverted block thus falls into the rows
    // of the inverted part.
    for (const CSInterval rows : bands)
        rects.Add(MakeRect(columns, rows, false));
    return GetIntersection(*CreateRegionFromSRects(rects), region);
}

// The strips in whose rows none of the lines stands.
CIntervals selectUncovered(CIntervals strips, const CLineObjects& lines)
{
    CIntervals lineRows;
    for (const auto& line : lines)
        lineRows.Add(line->GetRange());
    // A single line drops a strip whole: of the strips 0–10 and 50–60, a line in rows 55–70 leaves
    // only the first.
    IntervalsSortAndUniteClose(lineRows, 0);
    std::erase_if(strips, [&](CSInterval strip) { return IntersectsSortedIntervals(lineRows, strip); });
    return strips;
}

CIntervals findUncoveredStrips(const CExtractedLines& dark, const CExtractedLines& light)
{
    // Strips that touch or overlap leave no gap: an empty strip would count as lying in any part of the region.
    CIntervals united = light.RejectedStrips;
    UniteCloseIntervals(united, 0);
    // The strips are tested one by one here; the united copy serves only to find the gaps.
    // Rejected strips 0–10, 10–20 and 50–60 leave the gap 20–50, which counts as uncovered if no
    // dark line reaches into it.
    CIntervals uncovered = selectUncovered(light.RejectedStrips, light.Lines);
    uncovered.AppendArray(selectUncovered(GetIntervalsGaps(united), dark.Lines));
    return uncovered;
}

CExtractedLines merge(CExtractedLines all, const CExtractedLines& more)
{
    const bool haveBothLines = !all.Lines.empty() && !more.Lines.empty();
    all.Lines.AppendArray(more.Lines);
    all.DropCaps.AppendArray(more.DropCaps);
    all.RejectedStrips.AppendArray(more.RejectedStrips);
    all.LeftoverFragments.AppendArray(more.LeftoverFragments);

    SortLinesByBottom(all.Lines);
    Vtl::QuickSort(all.DropCaps, ByTopThenLeft);
    SortIntervals(all.RejectedStrips);
    Vtl::QuickSort(all.LeftoverFragments, ByTopThenLeft);
    // With lines from one part only, the list is that of a single extraction, and there is nothing
    // to compare across the parts.
    if (haveBothLines)
        RemoveNestedLines(all);
    return all;
}

}

CExtractedLines CMixedInversionLinesExtractor::Extract() const
{
    // Most regions have no dark ground, and so neither light words nor a need for the cut.
    if (!HasObjectsInRect(*page.GetContent()->InvertedZones, GetRegionRect(region)))
        return extractPart(CPart(region.Clone(), page, false), {});

    const CIntervals bands = findInvertedBands();
    const CPart inverted(getRegionInRows(region, bands), page, true);
    const CRegionPtr rest = region.Clone();
    rest->Subtract(*inverted.Region);
    const CPart normal(rest, page, false);

    // Each search is barred from the rows of the other: bands 100–140 and 200–240 are excluded for
    // the normal part, the gap 140–200 for the inverted one.
    CExtractedLines dark = extractPart(normal, bands);
    CExtractedLines light = extractPart(inverted, GetIntervalsGaps(bands));
    if (options.AddUncoveredStrips)
        light.RejectedStrips.AppendArray(findUncoveredStrips(dark, light));
    light.LeftoverFragments.AppendArray(collectWordsOfNeither(normal, inverted));
    return merge(std::move(dark), light);
}

// Sorted and apart from each other.
CIntervals CMixedInversionLinesExtractor::findInvertedBands() const
{
    // A cut is made only if none was given; the named pointer keeps it alive until the rows are
    // copied out.
    const Vtl::CPtr<CRxycPage> ownCut = cut == nullptr ? new CRxycPage(region, &page) : nullptr;
    return getRowsOfInvertedText((cut == nullptr ? *ownCut : *cut).CreateCoverage(region, CQuality::WorstQuality));
}

CExtractedLines CMixedInversionLinesExtractor::extractPart(const CPart& part, CIntervals excludedStrips) const
{
    const CLinesExtractorOptions partOptions{.ExcludedStrips = std::move(excludedStrips),
        .IsInverted = part.IsInverted,
        .IsRotatedImage = options.IsRotatedImage,
        .SkipDropCaps = options.SkipDropCaps,
        .SkipUnderlines = options.SkipUnderlines};
    return CLinesExtractor(*part.Region, page, partOptions, part.Words).Extract();
}

// What reaches into both parts counts even if it sticks out of the region.
auto CMixedInversionLinesExtractor::collectWordsOfNeither(const CPart& normal, const CPart& inverted) const
    -> CFragments
{
    CFragments words = CollectWordsForLines(region, page, false);
    words.AppendArray(CollectWordsForLines(region, page, true));
    const CSRect bandsRect = GetRegionRect(*inverted.Region);
    for (const CWordFragment* word : CollectObjectsInRect(*page.GetContent()->WordFragments, bandsRect))
        if (RegionIntersects(*inverted.Region, *word) && RegionIntersects(*normal.Region, *word))
            words.Add(word);

    // Starts with the words of both parts, whether or not a line was made of them, and grows in
    // the loop below. An insert succeeds just once per word, so a word that several of the three
    // collections above found is returned once.
    std::unordered_set<const CWordFragment*> placed(normal.Words.begin(), normal.Words.end());
    placed.insert(inverted.Words.begin(), inverted.Words.end());
    CFragments others;
    for (const auto& word : words)
        if (placed.insert(word).second)
            others.Add(word);
    return others;
}

}

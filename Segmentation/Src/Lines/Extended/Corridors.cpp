/*
 * Finds corridors in two passes over the extracted lines. The sweep collects the word gaps of each
 * line, strings open ones into chains at each position where a gap begins or ends, and drops
 * chains that repeat a rectangle or are too narrow. The second pass removes chains that are mere
 * stretches of longer ones. Chains grow only towards higher line indices, so the lines must be
 * ordered from top to bottom, and the gaps point into them. The remaining functions measure the
 * band of lines around a finished chain.
 */
#include "Lines/Extended/Corridors.h"

#include "Lines/WordRows.h"
#include "Platform/Vantle/Sort.h"
#include "Toolset/Src/Images/Regions.h"
#include "Toolset/Src/Numbers/Statistics.h"

#include <bit>
#include <map>
#include <unordered_set>

// A column sweeps over the lines from left to right. Wherever a gap opens or closes, the gaps that are open are strung
// together from the top, as long as some of their common columns get past everything between their lines.

namespace Velmora {

namespace {

// The more lines a corridor runs through, the less it can be chance and the narrower it may be. In quarters of the
// height of a line.
struct CMinWidths {
    int Corridor, WidestGap;
};
// The index is the number of gaps less one, and longer chains share the last entry. A single gap
// must thus be four line heights wide, while from six lines on a quarter of the height is enough.
constexpr CMinWidths minWidthsByLines[] = {{16, 16}, {6, 8}, {4, 6}, {2, 2}, {2, 2}, {1, 1}};

// What is left of the corridor, which may be empty. A speck of less than a fifth of it doesn't count.
CSInterval subtractObstacle(CSInterval corridor, CSInterval obstacle)
{
    // A corridor of 60 columns ignores a speck of 11 inside it, but not one of 12. An obstacle
    // that sticks out over an edge is never a speck, however little of it reaches in.
    if (obstacle.IsEmpty() || !Intersects(corridor, obstacle) ||
        (Contains(corridor, obstacle) && corridor.Length() > 5 * obstacle.Length()))
        return corridor;
    // Only the wider side goes on: 100 to 160 with an obstacle from 110 to 130 leaves 130 to 160.
    // If the obstacle covers the corridor, neither side has a positive length and the result is
    // empty.
    const CSInterval left(corridor.start, obstacle.start), right(obstacle.end, corridor.end);
    const CSInterval wider = left.Length() > right.Length() ? left : right;
    return wider.IsEmpty() ? CSInterval() : wider;
}

class CCorridorsSweep {
public:
    explicit CCorridorsSweep(const CExtractedLines& extracted);

    Vtl::CArray<CCorridorChain> Run();

private:
    using COpenGaps = std::map<int, CLineGap>; // by the index of the line

    void buildChainsAtPosition(const COpenGaps& openGaps);
    bool tryExtendChain(CCorridorChain& chain, const CLineGap& gap) const;
    CIntervals findObstacles(const CSRect& between) const;
    void finishChain(CCorridorChain chain);
    bool isChainAcceptable(const CCorridorChain& chain) const;
    bool isEnclosed(const CLineGap& gap) const;

    const CLineObjects& lines;
    CRectangularAreasMapBody leftovers, dropCaps;
    // One corridor turns up at many positions of the sweep, and is judged only the first time.
    std::unordered_set<uint64_t> seenRects;
    Vtl::CArray<CCorridorChain> chains;
};

CCorridorsSweep::CCorridorsSweep(const CExtractedLines& extracted) : lines(extracted.Lines)
{
    for (const auto& word : extracted.LeftoverFragments)
        leftovers.AddObject(&*word);
    for (const auto& dropCap : extracted.DropCaps)
        dropCaps.AddObject(&*dropCap);
}

Vtl::CArray<CCorridorChain> CCorridorsSweep::Run()
{
    std::map<int, Vtl::CArray<CLineGap>> gapsByEnds; // each gap at both
    for (int i = 0; i < lines.Size(); ++i) {
        for (const CSInterval columns : FindWordGaps(lines[i]->GetFragments())) {
            for (const int x : {columns.start, columns.end})
                gapsByEnds[x].Add({columns, &*lines[i], i});
        }
    }

    COpenGaps openGaps;
    for (const auto& [x, gaps] : gapsByEnds) {
        // The map holds one open gap per line, which relies on the gaps of a line not overlapping:
        // emplace wouldn't replace an open one, and closing goes by the line alone.
        for (const CLineGap& gap : gaps) {
            if (gap.Columns.start == x)
                openGaps.emplace(gap.LineIndex, gap);
            else
                openGaps.erase(gap.LineIndex);
        }
        // Chains are built only after all changes at this position, so that they never mix gaps
        // from before and after it.
        buildChainsAtPosition(openGaps);
    }
    return std::move(chains);
}

void CCorridorsSweep::buildChainsAtPosition(const COpenGaps& openGaps)
{
    // A gap that doesn't fit the chain isn't passed over but starts the next one. At each position
    // every open gap therefore lands in exactly one chain.
    for (auto next = openGaps.begin(); next != openGaps.end();) {
        const CLineGap& first = (next++)->second;
        CCorridorChain chain{MakeRect(first.Columns, GetRows(first.Line->GetRect()), /*isVertical*/ false), {first}};
        while (next != openGaps.end() && tryExtendChain(chain, next->second))
            ++next;
        finishChain(std::move(chain));
    }
}

bool CCorridorsSweep::tryExtendChain(CCorridorChain& chain, const CLineGap& gap) const
{
    const CLineGap& last = chain.Gaps.back();
    CSInterval corridor = GetIntersection(GetColumns(chain.Rect), gap.Columns);
    // The lines in between have no open gap here, so they block with their full width. One that
    // ends beside the corridor doesn't touch it and takes nothing away.
    for (int i = last.LineIndex + 1; i < gap.LineIndex && !corridor.IsEmpty(); ++i)
        corridor = subtractObstacle(corridor, GetColumns(lines[i]->GetRect()));
    if (corridor.IsEmpty())
        return false;

    const CSRect between(corridor.start, last.Line->GetRect().bottom, corridor.end, gap.Line->GetRect().top);
    for (const CSInterval obstacle : findObstacles(between))
        corridor = subtractObstacle(corridor, obstacle);
    if (corridor.IsEmpty())
        return false;

    // The chain changes only here, after all checks, so a failed attempt leaves it ready to be
    // finished. The corridor applies to the whole chain and can only get narrower: 100 to 160 and
    // a gap from 120 to 200 give 120 to 160.
    chain.Rect = CSRect(corridor.start, chain.Rect.top, corridor.end, gap.Line->GetRect().bottom);
    chain.Gaps.Add(gap);
    return true;
}

// The columns of what stands between two lines. Fragments with a shape come last, and count with what they have there.
CIntervals CCorridorsSweep::findObstacles(const CSRect& between) const
{
    CIntervals obstacles, shapedObstacles;
    Vtl::CArray<const CWordFragment*> words;
    CRectangularAreasMap<const CWordFragment>(leftovers).GetObjectsInRect(between, words);
    for (const CWordFragment* word : words) {
        // The rectangle of a shaped fragment may span columns that its region leaves free between
        // these lines, so only the part of the region found there counts.
        if (word->HasShape())
            shapedObstacles.Add(GetColumns(GetRegionRect(*GetIntersection(*word->OwnRegion, between))));
        else
            obstacles.Add(GetColumns(word->GetRect()));
    }
    for (const int index : dropCaps.FindOverlapping(between))
        obstacles.Add(GetColumns(dropCaps.GetObjects()[index]->GetRect()));
    // The order can change the result: each obstacle is compared with what the earlier ones have
    // left, so a speck in a wide corridor may cut a narrowed one.
    obstacles.AppendArray(shapedObstacles);
    return obstacles;
}

void CCorridorsSweep::finishChain(CCorridorChain chain)
{
    // The rectangle is remembered even if the chain is then refused. The cast compiles only as
    // long as a rectangle takes exactly 64 bits.
    const bool isNew = seenRects.insert(std::bit_cast<uint64_t>(chain.Rect)).second;
    if (isNew && isChainAcceptable(chain))
        chains.Add(std::move(chain));
}

bool CCorridorsSweep::isChainAcceptable(const CCorridorChain& chain) const
{
    const CMinWidths min = minWidthsByLines[std::min(chain.Gaps.size(), std::size(minWidthsByLines)) - 1];
    Vtl::CArray<int> heights;
    bool hasWideGap = false;
    for (const CLineGap& gap : chain.Gaps) {
        heights.Add(gap.Line->GetHeight());
        hasWideGap |= 4 * gap.Columns.Length() >= min.WidestGap * gap.Line->GetHeight();
    }
    return hasWideGap && 4 * chain.Rect.Width() >= min.Corridor * GetMedian(std::move(heights)) &&
           (chain.Gaps.Size() > 1 || !isEnclosed(chain.Gaps[0]));
}

// A hole in running text: the lines closely above and below reach over it.
bool CCorridorsSweep::isEnclosed(const CLineGap& gap) const
{
    // A neighbour counts as close below two thirds of the line's height: up to 19 pixels for a
    // height of 30. The first and the last line lack a neighbour, so their gaps are never
    // enclosed.
    const auto isCoveredBy = [&](int index) {
        if (index < 0 || index >= lines.Size())
            return false;
        const CSRect &own = gap.Line->GetRect(), &neighbour = lines[index]->GetRect();
        return 3 * GetVertGap(own, neighbour) < 2 * own.Height() && Intersects(GetColumns(neighbour), gap.Columns);
    };
    return isCoveredBy(gap.LineIndex - 1) && isCoveredBy(gap.LineIndex + 1);
}

bool isStretchOf(const CCorridorChain& part, const CCorridorChain& whole)
{
    return Contains(GetRows(whole.Rect), GetRows(part.Rect)) && !std::ranges::search(whole.Gaps, part.Gaps).empty();
}

Vtl::CArray<CCorridorChain> removeDominatedChains(Vtl::CArray<CCorridorChain> chains)
{
    // With the longest first, a chain can only be a stretch of one that is already kept, and
    // nothing kept has to be taken out again.
    Vtl::QuickSort(
        chains, [](const CCorridorChain& a, const CCorridorChain& b) { return a.Gaps.Size() > b.Gaps.Size(); });
    const auto keyOf = [](const CLineGap& gap) { return std::pair(gap.LineIndex, gap.Columns.start); };

    Vtl::CArray<CCorridorChain> kept;
    std::map<std::pair<int, int16_t>, Vtl::CArray<int>> keptByGap;
    for (CCorridorChain& chain : chains) {
        // A chain that contains this one must contain its first gap too, so only the kept chains
        // filed under that gap are compared.
        if (std::ranges::any_of(keptByGap[keyOf(chain.Gaps[0])], [&](int i) { return isStretchOf(chain, kept[i]); }))
            continue;
        for (const CLineGap& gap : chain.Gaps)
            keptByGap[keyOf(gap)].Add(kept.Size());
        kept.Add(std::move(chain));
    }
    return kept;
}

}

Vtl::CArray<CCorridorChain> FindCorridorChains(const CExtractedLines& extracted)
{
    return removeDominatedChains(CCorridorsSweep(extracted).Run());
}

CSRect GetRectOfLines(const CExtractedLines& extracted, int first, int last)
{
    CSRect rect;
    for (int i = first; i <= last; ++i)
        rect |= extracted.Lines[i]->GetRect();
    return rect;
}

CSRect GetBandOfChain(const CCorridorChain& chain, const CExtractedLines& extracted)
{
    return GetRectOfLines(extracted, chain.Gaps.front().LineIndex, chain.Gaps.back().LineIndex);
}

bool IsCentralChain(const CCorridorChain& chain, const CExtractedLines& extracted)
{
    const CSRect band = GetBandOfChain(chain, extracted);
    const int offset = GetCenterX(chain.Rect) - band.left;
    // The middle of the corridor decides, not its edges. In a band from 100 to 600 it must lie
    // between 200 and 500.
    return band.Width() <= 5 * offset && 5 * offset <= 4 * band.Width();
}

}

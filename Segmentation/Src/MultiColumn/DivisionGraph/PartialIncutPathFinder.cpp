#include "MultiColumn/DivisionGraph/PartialIncutPathFinder.h"

#include "MultiColumn/DivisionGraph/DivisionGraphTools.h"
#include "MultiColumn/DivisionGraph/PartialIncutRating.h"
#include "Platform/Vantle/Sort.h"

// The cheapest path between both ends cuts off some words, but often not all of the incut: the white inside a picture
// or a table may be cheaper to cross than the white around it. So words that could belong to the incut as well are
// taken as seeds. For each seed there is a path that is forced to leave it on the side of the incut, and the path that
// cuts off most is led around one more seed after another. The path that parts incut and column best wins.

namespace Velmora {

namespace {

struct CCandidate {
    CDivisionPath Path;
    CIncutPathSteps Seeds; // steps of the path that it was led through
    CDivisionWordsSet IncutWords;
};
using CCandidates = Vtl::CArray<CCandidate>;

int getPenalty(const CDivisionPath& path)
{
    int penalty = 0;
    for (const CDivisionGraphEdge* edge : path)
        penalty += edge->GetAbsolutePenalty();
    return penalty;
}
int getMaxEdgePenalty(const CDivisionPath& path)
{
    int penalty = 0;
    for (const CDivisionGraphEdge* edge : path)
        penalty = std::max(penalty, edge->GetPenalty());
    return penalty;
}

bool visitsNodeTwice(const CDivisionPath& path)
{
    return GetPathNodesSet(path).Size() <= path.Size();
}

}

// One question to the finder.
class CPartialIncutPathFinder::CSearch {
public:
    CSearch(CPartialIncutPathFinder& finder, const CPartialIncutPathEnd& upper, const CPartialIncutPathEnd& lower)
        : finder(finder),
          upper(upper),
          lower(lower),
          upperNodes(GetPathNodesSet(upper.Path)),
          lowerNodes(GetPathNodesSet(lower.Path))
    {
    }

    CCandidates CreateCandidates();

private:
    std::optional<CCandidate> createCandidate(const CDivisionPath& path, const CIncutPathSteps& seeds) const;
    CCandidates createSeedCandidates(CIncutPathSteps& seeds);
    std::optional<CCandidate> extend(const CCandidate& candidate, const CIncutPathSteps& seeds);

    CDivisionPath leadThrough(const CDivisionGraphEdge& edge, const CDivisionPath& path, const CIncutPathSteps& seeds);
    std::optional<CDivisionPath> findCheapestPath(const CDivisionGraphNode* from, const CDivisionGraphNode* to);

    CPartialIncutPathFinder& finder;
    const CPartialIncutPathEnd &upper, &lower;
    const CDivisionNodesSet upperNodes, lowerNodes; // of the paths
    int maxEdgePenalty = INT_MAX;
};

CDivisionPath CPartialIncutPathFinder::FindPath(const CPartialIncutPathEnd& upper, const CPartialIncutPathEnd& lower)
{
    CDivisionPath best;
    int bestRating = INT16_MIN;
    // Of equally good ones the last, which cuts off most.
    const CCandidates candidates = CSearch(*this, upper, lower).CreateCandidates();
    for (int i = candidates.Size() - 1; i >= 0; --i) {
        const std::optional<int> rating = RatePartialIncutPath(area, candidates[i].Path);
        if (rating > bestRating) {
            best = candidates[i].Path;
            bestRating = *rating;
        }
    }
    return best;
}

// The cheapest one, those with one seed by the number of words that they cut off, those with more and more seeds.
CCandidates CPartialIncutPathFinder::CSearch::CreateCandidates()
{
    constexpr int maxSeeds = 32, minMaxEdgePenalty = 125;
    const auto isNowhere = [](const CPartialIncutPathEnd& end) { return end.Path.empty() && end.Nodes.empty(); };
    if (isNowhere(upper) || isNowhere(lower))
        return {};
    const auto cheapest = createCandidate(findCheapestPath(nullptr, nullptr).value_or(CDivisionPath()), {});
    if (!cheapest)
        return {};
    CCandidates candidates = {*cheapest};
    CIncutPathSteps seeds = FindIncutSeeds(finder.area, cheapest->IncutWords);
    if (seeds.Size() > maxSeeds)
        return candidates;

    maxEdgePenalty = std::max(minMaxEdgePenalty, getMaxEdgePenalty(cheapest->Path));
    const CCandidates withSeed = createSeedCandidates(seeds);
    candidates.AppendArray(withSeed);
    if (!withSeed.empty()) {
        while (const auto extended = extend(candidates.back(), seeds))
            candidates.Add(*extended);
    }
    return candidates;
}

// None: the path isn't fit for an incut.
std::optional<CCandidate> CPartialIncutPathFinder::CSearch::createCandidate(
    const CDivisionPath& path, const CIncutPathSteps& seeds) const
{
    if (path.empty() || getMaxEdgePenalty(path) > maxEdgePenalty || HasManyWeakEdges(path))
        return {};
    const CDivisionPath cuts[] = {path, upper.Path, lower.Path};
    return CCandidate{path, seeds, CollectIncutWords(finder.area, cuts)};
}

// Leaves only the seeds that have a path of their own.
CCandidates CPartialIncutPathFinder::CSearch::createSeedCandidates(CIncutPathSteps& seeds)
{
    CCandidates candidates;
    for (int i = seeds.Size() - 1; i >= 0; --i) {
        const CDivisionPath path = leadThrough(*seeds[i].Edge, {}, {});
        const bool isKnown = std::ranges::find(candidates, path, &CCandidate::Path) != candidates.end();
        if (const auto candidate = isKnown ? std::nullopt : createCandidate(path, {seeds[i]}))
            candidates.Add(*candidate);
        else
            seeds.DeleteAt(i);
    }
    Vtl::QuickSort(
        candidates, [](const CCandidate& a, const CCandidate& b) { return a.IncutWords.Size() < b.IncutWords.Size(); });
    return candidates;
}

// By the seed with which most words are cut off. None: no seed is left for it.
std::optional<CCandidate> CPartialIncutPathFinder::CSearch::extend(
    const CCandidate& candidate, const CIncutPathSteps& seeds)
{
    std::optional<CCandidate> best;
    for (const CIncutPathStep& seed : seeds) {
        if (candidate.IncutWords.Has(seed.IncutWord) || (best && best->IncutWords.Has(seed.IncutWord)))
            continue;
        CIncutPathSteps allSeeds = candidate.Seeds;
        allSeeds.Add(seed);
        auto extended = createCandidate(leadThrough(*seed.Edge, candidate.Path, candidate.Seeds), allSeeds);
        if (extended && (!best || extended->IncutWords.Size() > best->IncutWords.Size()))
            best = std::move(extended);
    }
    return best;
}

// The cheapest change of the path that takes it through the edge: a detour from one seed to the next, or to the end.
// Empty: there is none. Without a path, the cheapest one through the edge.
CDivisionPath CPartialIncutPathFinder::CSearch::leadThrough(
    const CDivisionGraphEdge& edge, const CDivisionPath& path, const CIncutPathSteps& seeds)
{
    CDivisionPath best;
    int bestPenalty = INT_MAX;
    for (int start = 0, end = 0; start <= path.Size(); start = end + 1) {
        for (end = start;
             end < path.Size() && std::ranges::find(seeds, path[end], &CIncutPathStep::Edge) == seeds.end();)
            ++end;
        const auto before = findCheapestPath(start > 0 ? &path[start - 1]->GetTarget() : nullptr, &edge.GetSource());
        const auto after = findCheapestPath(&edge.GetTarget(), end < path.Size() ? &path[end]->GetSource() : nullptr);
        if (!before || !after)
            continue;
        CDivisionPath changed(path.begin(), path.begin() + start);
        changed.AppendArray(*before);
        changed.Add(&edge);
        changed.AppendArray(*after);
        changed.insert(changed.end(), path.begin() + end, path.end());
        const int penalty = getPenalty(changed);
        if (penalty < bestPenalty && !visitsNodeTwice(changed)) {
            best = std::move(changed);
            bestPenalty = penalty;
        }
    }
    return best;
}

// Null stands for the upper or the lower end. None: there is no way; an empty path: there is no need for one.
std::optional<CDivisionPath> CPartialIncutPathFinder::CSearch::findCheapestPath(
    const CDivisionGraphNode* from, const CDivisionGraphNode* to)
{
    const bool isFromUpperEnd = from == nullptr, isToLowerEnd = to == nullptr;
    if (isFromUpperEnd && !upper.Path.empty())
        from = &upper.Path.front()->GetSource();
    if (isToLowerEnd && !lower.Path.empty())
        to = &lower.Path.back()->GetTarget();
    const auto searchFrom = [&](const CDivisionGraphNode& node) -> CDijkstraPathFinder& {
        return finder.searchesFrom.try_emplace(&node, node).first->second;
    };
    const auto searchTo = [&](const CDivisionGraphNode& node) -> CDijkstraPathFinder& {
        return finder.searchesTo.try_emplace(&node, node, CDijkstraPathFinder::D_ToNode).first->second;
    };
    CShortestPath found = from == nullptr ? searchTo(*to).FindShortestPath(upper.Nodes)
                          : to == nullptr ? searchFrom(*from).FindShortestPath(lower.Nodes)
                                          : searchFrom(*from).FindPath(*to);
    if (!found)
        return {};

    // It leaves the upper path for good where it last stands on it, and is done where it first meets the lower one.
    CDivisionPath& path = found.Path;
    if (isFromUpperEnd) {
        const auto last = std::find_if(
            path.rbegin(), path.rend(), [&](const auto* edge) { return upperNodes.Has(&edge->GetSource()); });
        if (last != path.rend())
            path.erase(path.begin(), last.base() - 1);
    }
    if (isToLowerEnd) {
        const auto first =
            std::ranges::find_if(path, [&](const auto* edge) { return lowerNodes.Has(&edge->GetTarget()); });
        if (first != path.end())
            path.erase(first + 1, path.end());
    }
    return path;
}

}

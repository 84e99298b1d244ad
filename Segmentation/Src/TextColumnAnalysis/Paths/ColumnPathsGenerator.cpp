#include "TextColumnAnalysis/Paths/ColumnPathsGenerator.h"

#include "TextColumnAnalysis/Paths/Succession.h"

#include <cmath>

// The quality of a path is the geometric mean of its bands' qualities, weighted by their heights, times what speaks
// against their succession. So logarithms add up, and a path that grows never becomes better. The first complete one
// that comes to the top is the best.

namespace Velmora {

namespace {

double toLog(CQuality quality)
{
    return std::log(std::max(quality.ToDouble(), 1e-100));
}

CQuality fromLog(double logarithm)
{
    constexpr double roundingError = 1e-6;
    return CQuality(static_cast<int>(1024 * std::exp(std::min(logarithm, 0.)) + roundingError));
}

}

struct CColumnPathsGenerator::CPartialPath : Vtl::CFastObject {
    CPartialPathPtr Parent; // null: its arc is the first one
    CArc* Arc;
    CArcAnalysisResultPtr Reading; // null: the path waits for the next one
    int ReadingIndex;
    double LogQuality; // of the path so far, with the bound of a reading that is still to come

    CQuality GetQualityBound() const { return fromLog(LogQuality); }
};

// Of equally promising paths the one that has come further goes on.
bool CColumnPathsGenerator::isLessPromising(const CPartialPathPtr& a, const CPartialPathPtr& b)
{
    return std::pair(a->LogQuality, a->Arc->GetTo()) < std::pair(b->LogQuality, b->Arc->GetTo());
}

CColumnPathsGenerator::CColumnPathsGenerator(CArcsGraph& graph, bool isExhaustive)
    : graph(graph), isExhaustive(isExhaustive)
{
    expand(nullptr);
}
CColumnPathsGenerator::~CColumnPathsGenerator() = default;

CQuality CColumnPathsGenerator::GetQualityBound() const
{
    return heap.empty() ? CQuality::WorstQuality : heap.front()->GetQualityBound();
}

std::optional<CColumnPath> CColumnPathsGenerator::GetNextPath()
{
    constexpr int maxPushCount = 9000;
    if (pushCount > maxPushCount || GetQualityBound() < minQuality)
        heap.DeleteAll();
    if (heap.empty())
        return std::nullopt;

    const CPartialPathPtr path = pop();
    if (path->Reading == nullptr) {
        // Another path may have had the arc read meanwhile.
        if (path->ReadingIndex == path->Arc->GetReadings().Size())
            path->Arc->ReadOn();
        addReadings(path->Parent, *path->Arc, path->ReadingIndex);
        return std::nullopt;
    }
    if (path->Arc->GetTo() != graph.GetLast()) {
        expand(path);
        return std::nullopt;
    }

    CColumnPath result{{}, path->GetQualityBound()};
    for (const CPartialPath* part = path; part != nullptr; part = part->Parent)
        result.Readings.Add(part->Reading);
    std::ranges::reverse(result.Readings);
    // Later ones may lag behind by as much again as this one misses the best quality, and a little more.
    const double allowedLag = isExhaustive ? 0.7 : 0.875;
    minQuality = std::max(minQuality, fromLog(2 * path->LogQuality + std::log(allowedLag)));
    return result;
}

void CColumnPathsGenerator::expand(const CPartialPathPtr& path)
{
    const int node = path != nullptr ? path->Arc->GetTo() : graph.GetFirst();
    graph.PrepareArcs(node);
    for (int i = 0; i < graph.GetOutgoingArcsCount(node); ++i)
        addReadings(path, *graph.GetOutgoingArc(node, i), 0);
}

// Lets the path go on with each reading of the arc, from the given one on, and with those that are still to come.
void CColumnPathsGenerator::addReadings(const CPartialPathPtr& parent, CArc& arc, int firstReading)
{
    const auto add = [&](const CArcAnalysisResultPtr& reading, int index, CQuality quality) {
        const Vtl::CPtr<CPartialPath> path = new CPartialPath;
        path->Parent = parent;
        path->Arc = &arc;
        path->Reading = reading;
        path->ReadingIndex = index;
        path->LogQuality = arc.GetWeight() * toLog(quality);
        if (parent != nullptr) {
            path->LogQuality += parent->LogQuality;
            if (reading != nullptr)
                path->LogQuality += toLog(RateSuccession(*parent->Reading, *reading));
        }
        push(path);
    };
    const auto& readings = arc.GetReadings();
    for (int i = firstReading; i < readings.Size(); ++i)
        add(readings[i], i, readings[i]->Quality);
    if (arc.GetQualityBound() > CQuality::WorstQuality)
        add(nullptr, readings.Size(), arc.GetQualityBound());
}

// Two texts in a row, or two empty bands, that one arc spans are read there as a whole.
bool CColumnPathsGenerator::isDividedInVain(const CPartialPath& path) const
{
    const auto getKind = [](const CPartialPath& part) { return part.Reading->Kind; };
    if (path.Reading == nullptr || !CArcKinds(AK_Text, AK_Empty).Has(getKind(path)))
        return false;
    for (const CPartialPath* part = path.Parent; part != nullptr && getKind(*part) == getKind(path);
         part = part->Parent) {
        if (graph.HasArc(part->Arc->GetFrom(), path.Arc->GetTo()))
            return true;
    }
    return false;
}

void CColumnPathsGenerator::push(const CPartialPathPtr& path)
{
    ++pushCount;
    if (!isDividedInVain(*path)) {
        heap.Add(path);
        std::ranges::push_heap(heap, isLessPromising);
    }
}

auto CColumnPathsGenerator::pop() -> CPartialPathPtr
{
    std::ranges::pop_heap(heap, isLessPromising);
    const CPartialPathPtr path = std::move(heap.back());
    heap.pop_back();
    return path;
}

}

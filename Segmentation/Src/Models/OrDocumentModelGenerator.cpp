/*
 * Runs a contest in two phases. While collecting, a request asks at most one child and keeps what
 * it yields; when no child can be asked any more, the collected instances are ordered and then
 * taken from the end of the list, one per request. The level to reach rises with the best
 * competition quality collected, so a good find shuts out children whose bound is too low. Stops
 * and waits narrow the choice further.
 */
#include "Models/OrDocumentModelGenerator.h"

namespace Velmora {

static constexpr CQuality minGreedyQuality(513);
static constexpr CQuality demotionFactor(1016); // keeps a demoted instance below its successor

void COrDocumentModelGenerator::AddChild(Vtl::CPtr<CDocumentModelGenerator> child)
{
    children.Add({.Generator = std::move(child), .IsStopped = areNewChildrenStopped});
}

Vtl::CArray<const CDocumentModelGenerator*> COrDocumentModelGenerator::GetChildren() const
{
    Vtl::CArray<const CDocumentModelGenerator*> generators;
    for (const CChild& child : children)
        generators.Add(child.Generator);
    return generators;
}

CQuality COrDocumentModelGenerator::GetBestCollectedQuality() const
{
    CQuality best = CQuality::WorstQuality;
    for (const auto& instance : collected)
        best = std::max(best, instance->GetCompetitionQuality());
    return best;
}

void COrDocumentModelGenerator::Prepare()
{
    // A subclass that adds children in its own Prepare must call this afterwards, unless it
    // initialises them itself.
    for (const CChild& child : children)
        child.Generator->Initialize(context);
}

Vtl::CPtr<CDocumentModelInstance> COrDocumentModelGenerator::GenerateNextInstance()
{
    if (isCollecting) {
        // The check comes after the asking, so the request that ends the collecting also hands out
        // the first instance. Without children nothing is asked, the list stays empty and the
        // contest is exhausted at once.
        askNextChild();
        if (canAskAnyChild())
            return nullptr;
        collected = OrderInstances(collected);
        isCollecting = false;
    }
    if (collected.empty()) {
        SetExhausted();
        return nullptr;
    }
    const auto best = collected.back();
    collected.pop_back();
    return best;
}

CQuality COrDocumentModelGenerator::CalculateQualityUpperBound() const
{
    // Stopped children count too, so the bound may be higher than what still comes, but not lower.
    // It takes the plain quality of the instances, which ranking can't change.
    CQuality bound = CQuality::WorstQuality;
    for (const CChild& child : children)
        bound = std::max(bound, child.Generator->GetQualityUpperBound());
    for (const auto& instance : collected)
        bound = std::max(bound, instance->GetQuality());
    return bound;
}

CDocumentModelInstances COrDocumentModelGenerator::OrderInstances(const CDocumentModelInstances& instances) const
{
    CDocumentModelInstances ordered = instances;
    std::ranges::stable_sort(ordered, {}, [](const auto& instance) { return instance->GetCombinedQuality(); });
    return ordered;
}

bool COrDocumentModelGenerator::HasPrecedence(const CDocumentModelGenerator&, const CDocumentModelGenerator&) const
{
    return true;
}

void COrDocumentModelGenerator::OnInstance(CDocumentModelGenerator&, const CDocumentModelInstance* instance)
{
    if (context.Has(AF_GreedyModelAnalysis) && instance != nullptr && instance->GetQuality() >= minGreedyQuality) {
        // The finder is stopped as well, so nobody can be asked any more and the same request goes
        // on to the ranking.
        for (CChild& child : children)
            child.IsStopped = true;
    }
}

void COrDocumentModelGenerator::StopChild(const CDocumentModelGenerator& child)
{
    children[findChild(child)].IsStopped = true;
}

void COrDocumentModelGenerator::StopChildren(const CDocumentModelGenerator& stopper, const CActionRule& rule)
{
    // The rule isn't applied to children that come later: they start stopped whatever it says.
    areNewChildrenStopped = true;
    for (CChild* child : selectOthers(stopper, rule))
        child->IsStopped = true;
}

void COrDocumentModelGenerator::AddWaits(const CDocumentModelGenerator& awaited, const CActionRule& rule)
{
    // Indices stay valid because children are only appended; sortChildren orders pointers and
    // leaves the list itself alone.
    const int index = findChild(awaited);
    for (CChild* child : selectOthers(awaited, rule)) {
        if (std::ranges::count(child->Awaited, index) == 0)
            child->Awaited.Add(index);
    }
}

void COrDocumentModelGenerator::RemoveWaits(const CDocumentModelGenerator& awaited, const CActionRule& rule)
{
    const int index = findChild(awaited);
    for (CChild* child : selectOthers(awaited, rule))
        std::erase(child->Awaited, index);
}

// One request to the most promising of those that can be asked, if there is any.
void COrDocumentModelGenerator::askNextChild()
{
    const CQuality level = GetBestCollectedQuality();
    for (const CChild* child : sortChildren()) {
        if (!canAsk(*child, level))
            continue;
        const auto instance = child->Generator->GetNextInstance(level);
        // Called before the instance is collected, so GetBestCollectedQuality doesn't count it yet
        // in an override. A null result is reported too.
        OnInstance(*child->Generator, instance);
        if (instance)
            collected.Add(instance);
        // One request only: bounds, stops and waits may have changed, so the next choice starts
        // afresh.
        return;
    }
}

bool COrDocumentModelGenerator::canAsk(const CChild& child, CQuality level) const
{
    // Waits must not form a circle: if two children in the contest awaited each other, neither
    // could be asked, and the collecting would end without them.
    return child.IsInContest(level) &&
           std::ranges::none_of(child.Awaited, [&](int index) { return children[index].IsInContest(level); });
}

bool COrDocumentModelGenerator::canAskAnyChild() const
{
    const CQuality level = GetBestCollectedQuality();
    return std::ranges::any_of(children, [&](const CChild& child) { return canAsk(child, level); });
}

// The most promising first. Equals keep the order of adding, but for one pass in which neighbours give precedence.
Vtl::CArray<const COrDocumentModelGenerator::CChild*> COrDocumentModelGenerator::sortChildren() const
{
    struct CCandidate {
        const CChild* Child;
        int Priority;
    };
    Vtl::CArray<CCandidate> candidates;
    for (const CChild& child : children)
        candidates.Add({&child, child.Generator->EstimateWork()});
    std::ranges::stable_sort(candidates, std::greater(), &CCandidate::Priority);

    // A child can sink several places but rise only one. With equals A, B, C where A yields to
    // both, the pass gives B, C, A; if only C has precedence over the others, it gives A, C, B, as
    // C is no longer compared with A.
    for (int i = 1; i < candidates.Size(); i++) {
        CCandidate &first = candidates[i - 1], &second = candidates[i];
        if (first.Priority == second.Priority && !HasPrecedence(*first.Child->Generator, *second.Child->Generator))
            std::swap(first, second);
    }
    Vtl::CArray<const CChild*> sorted;
    for (const CCandidate& candidate : candidates)
        sorted.Add(candidate.Child);
    return sorted;
}

int COrDocumentModelGenerator::findChild(const CDocumentModelGenerator& generator) const
{
    // By address, not by IsEqualTo: equal generators are still separate children.
    const auto found =
        std::ranges::find_if(children, [&](const CChild& child) { return child.Generator == &generator; });
    Vtl::CheckInternal(found != children.end());
    return static_cast<int>(found - children.begin());
}

Vtl::CArray<COrDocumentModelGenerator::CChild*> COrDocumentModelGenerator::selectOthers(
    const CDocumentModelGenerator& generator, const CActionRule& rule)
{
    Vtl::CArray<CChild*> selected;
    for (CChild& child : children) {
        if (child.Generator != &generator && (!rule || rule(*child.Generator)))
            selected.Add(&child);
    }
    return selected;
}

void InsertInstance(CDocumentModelInstances& ordered, const Vtl::CPtr<CDocumentModelInstance>& instance, int position)
{
    Vtl::CheckInternal(0 <= position && position <= ordered.Size());
    ordered.insert(ordered.begin() + position, instance);
    // Runs from the back, so each instance meets a successor whose value is final, and one
    // lowering can cause others further to the front. Scaling by the successor's quality gives at
    // most that quality: 0.9 of the best before 0.6 becomes 0.54, and the factor takes a little
    // more off. Equal neighbours are left alone.
    for (int i = ordered.Size() - 2; i >= 0; i--) {
        const CQuality next = ordered[i + 1]->GetCombinedQuality();
        if (next < ordered[i]->GetCombinedQuality())
            ordered[i]->ScaleQualityCoefficient(next * demotionFactor);
    }
}

}

#pragma once

#include "Models/DocumentModelGenerator.h"

#include <functional>

namespace Velmora {

// A contest of generators, its children. It asks the most promising child again and again, until none can reach the
// competition quality of what was collected; then it ranks the collected instances and hands them out, the best first.
// A request during which the collecting goes on yields nothing.
class COrDocumentModelGenerator : public CDocumentModelGenerator {
public:
    // Before Initialize, or in Prepare. One that isn't initialised by then gets this generator's context.
    void AddChild(Vtl::CPtr<CDocumentModelGenerator> child);
    // In the order of adding.
    Vtl::CArray<const CDocumentModelGenerator*> GetChildren() const;
    // The level that a child must be able to reach: the best competition quality of the instances that are collected
    // and not yet handed out. The worst quality if there are none.
    CQuality GetBestCollectedQuality() const;

protected:
    // Which children are meant; an empty rule means all.
    using CActionRule = std::function<bool(const CDocumentModelGenerator& child)>;

    void Prepare() override;
    Vtl::CPtr<CDocumentModelInstance> GenerateNextInstance() override;
    CQuality CalculateQualityUpperBound() const override;

    // From the worst to the best, see InsertInstance. As a rule by combined quality; of equals the later wins.
    virtual CDocumentModelInstances OrderInstances(const CDocumentModelInstances& instances) const;
    // Of two neighbours that promise the same: false has the second asked before the first.
    virtual bool HasPrecedence(const CDocumentModelGenerator& first, const CDocumentModelGenerator& second) const;
    // After each request to a child; the instance may be null. A greedy analysis stops all at the first good instance.
    virtual void OnInstance(CDocumentModelGenerator& child, const CDocumentModelInstance* instance);

    // A stopped child is never asked again.
    void StopChild(const CDocumentModelGenerator& child);
    // These three never touch the given child itself. Children that are added after StopChildren are stopped, too.
    void StopChildren(const CDocumentModelGenerator& stopper, const CActionRule& rule = {});
    // Who waits isn't asked as long as the awaited child is in the contest: not stopped, and able to reach the level.
    void AddWaits(const CDocumentModelGenerator& awaited, const CActionRule& rule = {});
    void RemoveWaits(const CDocumentModelGenerator& awaited, const CActionRule& rule = {});

private:
    struct CChild {
        Vtl::CPtr<CDocumentModelGenerator> Generator;
        bool IsStopped = false;
        Vtl::CArray<int> Awaited = {}; // indices of children

        bool IsInContest(CQuality level) const { return !IsStopped && Generator->CanReach(level); }
    };

    void askNextChild();
    bool canAsk(const CChild& child, CQuality level) const;
    bool canAskAnyChild() const;
    Vtl::CArray<const CChild*> sortChildren() const;
    int findChild(const CDocumentModelGenerator& generator) const;
    Vtl::CArray<CChild*> selectOthers(const CDocumentModelGenerator& generator, const CActionRule& rule);

    Vtl::CArray<CChild> children;
    bool areNewChildrenStopped = false;
    bool isCollecting = true;
    CDocumentModelInstances collected; // as they came; once the collecting is over, the best last
};

// Into a list that runs from the worst to the best. Lowers the coefficients of instances that look better than their
// successors, so that combined qualities never fall along the list.
void InsertInstance(CDocumentModelInstances& ordered, const Vtl::CPtr<CDocumentModelInstance>& instance, int position);

}

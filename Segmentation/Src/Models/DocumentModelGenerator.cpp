/*
 * Hands out model instances one at a time, under an upper bound of quality that must not rise from
 * one request to the next. Equal generators share a cache slot: its owner does the searching, and
 * each generator replays the recorded entries at its own pace through replayedCount. Without a
 * slot a generator searches for itself. Initialize has to come before any request for instances.
 */
#include "Models/DocumentModelGenerator.h"

#include "Context/EntryGuard.h"
#include "Models/DocumentModelGeneratorCache.h"
#include "Platform/Tools/SelfRegister.h"
#include "Toolset/Src/Geometry/Rects.h"

#include <typeinfo>

namespace Velmora {

static Quillon::CSelfRegisterListNode ids;

CDocumentModelGenerator::CDocumentModelGenerator() : id(ids.GenerateId()) {}

void CDocumentModelGenerator::Initialize(const CDocumentModelContext& newContext)
{
    if (isInitialized || isExhausted)
        return;
    context = newContext;
    Vtl::CheckInternal(
        context.GetRect().IsEmpty() || Contains(context.PageObjects->GetContent()->GetPageRect(), context.GetRect()));
    Prepare();
    // Needs the context set above, since generators are compared by it.
    cacheSlot = CDocumentModelGeneratorCache::FindOrAddSlot(*this);
    isInitialized = true;
}

CQuality CDocumentModelGenerator::GetQualityUpperBound() const
{
    if (!isInitialized)
        return CQuality::BestQuality;
    const auto slot = cacheSlot.lock();
    if (!slot)
        return getOwnBound();
    // An entry keeps the bound from before its search. The owner may be further on by now, and its
    // present bound could be lower than the quality of the instance still to be replayed.
    return replayedCount < slot->Entries.Size() ? slot->Entries[replayedCount].Bound : slot->Owner->getOwnBound();
}

bool CDocumentModelGenerator::CanReach(CQuality minQuality) const
{
    Vtl::CheckInternal(isInitialized);
    const CQuality bound = GetQualityUpperBound();
    // The second condition ends the search of an exhausted generator even if the caller accepts
    // the worst quality.
    return bound >= minQuality && bound > CQuality::WorstQuality;
}

Vtl::CPtr<CDocumentModelInstance> CDocumentModelGenerator::GetNextInstance(CQuality minQuality)
{
    Vtl::CheckInternal(isInitialized);
    CheckCancel();
    if (!CanReach(minQuality))
        return nullptr;

    const CQuality bound = GetQualityUpperBound();
    const auto slot = cacheSlot.lock();
    // May be null although more can follow; callers that want an instance repeat the request while
    // CanReach holds, as GetNextInstanceAtLeast does.
    const auto instance = slot ? replayNextInstance(*slot) : GenerateNextInstance();
    Vtl::CheckInternal(!instance || instance->GetQuality() <= bound);
    Vtl::CheckInternal(GetQualityUpperBound() <= bound);
    return instance;
}

Vtl::CPtr<CDocumentModelInstance> CDocumentModelGenerator::GetNextInstanceAtLeast(CQuality minQuality)
{
    while (CanReach(minQuality)) {
        if (auto instance = GetNextInstance(minQuality))
            return instance;
    }
    return nullptr;
}

Vtl::CPtr<CDocumentModelInstance> CDocumentModelGenerator::GetFirstInstanceAtLeast(CQuality minQuality)
{
    // Instances that fall short in combined quality are used up here; later requests go on behind
    // them.
    while (auto instance = GetNextInstanceAtLeast(minQuality)) {
        if (instance->GetCombinedQuality() >= minQuality)
            return instance;
    }
    return nullptr;
}

bool CDocumentModelGenerator::ShouldStopOthers() const
{
    if (!isInitialized)
        return false;
    const auto slot = cacheSlot.lock();
    if (!slot)
        return IsExclusive();
    return replayedCount < slot->Entries.Size() ? slot->Entries[replayedCount].IsExclusive : slot->Owner->IsExclusive();
}

int CDocumentModelGenerator::EstimateWork() const
{
    return InterpolateByQuality(0, 256, GetQualityUpperBound());
}

bool CDocumentModelGenerator::IsEqualTo(const CDocumentModelGenerator& other) const
{
    return context.EnabledModels == other.context.EnabledModels && typeid(*this) == typeid(other) &&
           context.IsEqualTo(other.context);
}

void CDocumentModelGenerator::CheckCancel() const
{
    // Covers the callback and also the creation of the exception.
    const Vtl::CMemoryManagerSwitcher switcher(GetOuterMemoryManager());
    if (context.ProgressCallback && !context.ProgressCallback->ShouldContinue())
        throw new CAnalysisCancelException;
}

const CDocumentModelGenerator& CDocumentModelGenerator::GetSearchingGenerator() const
{
    const auto slot = cacheSlot.lock();
    return slot ? *slot->Owner : *this;
}

CQuality CDocumentModelGenerator::getOwnBound() const
{
    return isExhausted ? CQuality::WorstQuality : CalculateQualityUpperBound();
}

Vtl::CPtr<CDocumentModelInstance> CDocumentModelGenerator::replayNextInstance(CGeneratorCacheSlot& slot)
{
    if (replayedCount == slot.Entries.Size()) {
        CDocumentModelGenerator& owner = *slot.Owner;
        // Both values are read before the search, which may change them, so that a replay reports
        // what held when this instance was still to come.
        const CQuality bound = owner.getOwnBound();
        const bool isExclusive = owner.IsExclusive();
        const auto instance = owner.GenerateNextInstance();
        if (!instance)
            return nullptr;
        // Only the requesting generator moves its replayedCount. With two entries, both replayed,
        // a request by another generator makes the owner record a third at index 2; the owner
        // itself gets it later by replay.
        slot.Entries.Add({instance, bound, isExclusive});
        if (&owner != this)
            return nullptr; // the next request finds it recorded
    }
    return slot.Entries[replayedCount++].Instance;
}

}

#pragma once

#include "Models/DocumentModelInstance.h"

#include <memory>

namespace Velmora {

struct CGeneratorCacheSlot;

// The host's callback has asked to stop. It unwinds the analysis up to the session.
class CAnalysisCancelException : public Vtl::CUserException {
public:
    CAnalysisCancelException() : CUserException(u"AnalysisCancelException") {}
};

// A page model: proposes instances for one context, and says beforehand how good the next one can be at most. This
// bound never rises, and within a finite number of requests that yield nothing it falls to the worst quality.
//
//     generator->Initialize(context);
//     while (const auto instance = generator->GetNextInstanceAtLeast(CQuality::WorstQuality))
//         ...
//
// While the generator cache exists, generators that are equal compute only once: the first replays to the others what
// it has found. Always hold a generator by a Vtl::CPtr, for the cache does so too.
class CDocumentModelGenerator : public Vtl::CFastObject {
public:
    // Only the first call counts. A generator that is exhausted by then stays uninitialised.
    void Initialize(const CDocumentModelContext& context);
    int GetId() const { return id; }
    const CDocumentModelContext& GetContext() const { return context; }

    CQuality GetQualityUpperBound() const; // the best before Initialize, the worst once exhausted
    bool CanReach(CQuality minQuality) const;
    // One try, made only if the quality can be reached: the result may be null, or worse than asked for.
    Vtl::CPtr<CDocumentModelInstance> GetNextInstance(CQuality minQuality);
    // Tries until an instance comes, however bad, or the quality can't be reached any more: null.
    Vtl::CPtr<CDocumentModelInstance> GetNextInstanceAtLeast(CQuality minQuality);
    // The same, but passes over instances whose combined quality is worse than asked for.
    Vtl::CPtr<CDocumentModelInstance> GetFirstInstanceAtLeast(CQuality minQuality);
    void SetExhausted() { isExhausted = true; }

    // After its latest instance: the generators beside it needn't go on.
    bool ShouldStopOthers() const;
    // Of generators that compete, the one with the highest value is asked first. A quarter of the bound, as a rule.
    virtual int EstimateWork() const;
    // Whether it would propose the same: as a rule, the same class with an equal context and the same enabled models.
    virtual bool IsEqualTo(const CDocumentModelGenerator& other) const;
    // False: after this instance of another generator it has nothing to add.
    virtual bool AcceptsInstance(const CDocumentModelInstance&) const { return true; }

protected:
    CDocumentModelGenerator();

    virtual void Prepare() {}                                             // once, when the context is there
    virtual Vtl::CPtr<CDocumentModelInstance> GenerateNextInstance() = 0; // null: none this time
    virtual CQuality CalculateQualityUpperBound() const = 0;
    virtual bool IsExclusive() const { return false; } // see ShouldStopOthers

    void CheckCancel() const; // throws a new CAnalysisCancelException if the host says so

    // Who has found what this one hands out: itself, or the generator that it replays. Only there do members that
    // change from request to request tell how far the search is.
    const CDocumentModelGenerator& GetSearchingGenerator() const;

    CDocumentModelContext context; // Prepare may still change it

private:
    CQuality getOwnBound() const;
    Vtl::CPtr<CDocumentModelInstance> replayNextInstance(CGeneratorCacheSlot& slot);

    const int id;
    bool isInitialized = false, isExhausted = false;
    std::weak_ptr<CGeneratorCacheSlot> cacheSlot; // weak, since the slot keeps its owner
    int replayedCount = 0;                        // of the slot's entries
};

}

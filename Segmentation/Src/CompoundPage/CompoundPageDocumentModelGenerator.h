#pragma once

#include "CompoundPage/PageAreaExaminer.h"
#include "Models/DocumentModelGenerator.h"

#include <memory>

namespace Velmora {

class CPageArea;

// How far the search for a compound page has come. Models that read as a whole what it splits wait for it, or give up.
class ICompoundPageSearch {
public:
    enum class TPageSplit {
        None,
        Tentative, // the page is split, but may still turn out to be better as a whole
        Sure
    };
    virtual TPageSplit GetPageSplit() const = 0;
    virtual bool IsInstanceEmitted() const = 0; // the one that it makes at most

protected:
    ~ICompoundPageSearch() = default;
};

// Reads a page of several areas that are laid out differently: cuts it into a tree of areas, and has each leaf analysed
// by itself. A page that stays whole is left to the other models.
//
// Each request is one small step: the bound falls as the tree is worked out, so that the search can be given up as soon
// as another model has done better.
class CCompoundPageDocumentModelGenerator final : public CDocumentModelGenerator, public ICompoundPageSearch {
public:
    CCompoundPageDocumentModelGenerator();
    ~CCompoundPageDocumentModelGenerator() override;

    int EstimateWork() const override;
    TPageSplit GetPageSplit() const override;
    bool IsInstanceEmitted() const override;

private:
    void Prepare() override;
    Vtl::CPtr<CDocumentModelInstance> GenerateNextInstance() override;
    CQuality CalculateQualityUpperBound() const override;

    const CCompoundPageDocumentModelGenerator& getSearch() const;
    void makeStep();
    void examine(CPageArea& area);
    void judgeSplit(CPageArea& area) const;
    void analyzeFinally(CPageArea& area) const;
    Vtl::CPtr<CDocumentModelInstance> createInstance(const CPageArea& area) const;

    bool isStarted = false, isInstanceEmitted = false;
    TPageSplit pageSplit = TPageSplit::None; // outlives the tree, for those who replay the search later
    CPageAreaExaminer examiner;
    std::unique_ptr<CPageArea> page; // the root of the tree; null before and after the search
};

}

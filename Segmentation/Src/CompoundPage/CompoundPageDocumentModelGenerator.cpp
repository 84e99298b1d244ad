// Each step does the first thing that there is to do, anywhere in the tree:
// 1. give up a split whose parts can't become better than the area as a whole,
// 2. examine a new area: it is split, or it stays a leaf,
// 3. judge a split whose parts are all final: it stays for good, or is given up for good,
// 4. make a leaf final.

#include "CompoundPage/CompoundPageDocumentModelGenerator.h"

#include "CompoundPage/Areas/PageArea.h"
#include "CompoundPage/CompoundPageDocumentModelInstance.h"
#include "CompoundPage/PageAreaAnalyzer.h"

namespace Velmora {

namespace {

constexpr CQuality neutralQuality(512);
constexpr CQuality minFinalQuality(614); // of an analysis that needs no last resort
constexpr CQuality minSplitGain(102);    // above it the parts are surely better than the whole

CQuality getQualityAsWhole(const CPageArea& area)
{
    return area.Instance ? std::max(neutralQuality, area.Instance->GetQuality()) : neutralQuality;
}

// Depth first.
template<class TCondition>
CPageArea* findArea(CPageArea& area, const TCondition& condition)
{
    if (condition(area))
        return &area;
    for (CPageArea* part : area.GetParts()) {
        if (CPageArea* const found = findArea(*part, condition))
            return found;
    }
    return nullptr;
}

bool isSplitHopeless(const CPageArea& area)
{
    return !area.IsLeaf() && area.State != TPageAreaState::Final && !area.GetSplit().IsFromFirstPass &&
           getQualityAsWhole(area) > area.PartsQualityBound;
}

bool isNewLeaf(const CPageArea& area)
{
    return area.IsLeaf() && area.State == TPageAreaState::New;
}

bool hasOnlyFinalParts(const CPageArea& area)
{
    return !area.IsLeaf() && area.State != TPageAreaState::Final &&
           std::ranges::all_of(
               area.GetParts(), [](const CPageArea* part) { return part->State == TPageAreaState::Final; });
}

bool isExaminedLeaf(const CPageArea& area)
{
    return area.IsLeaf() && area.State == TPageAreaState::Examined;
}

void giveUpSplit(CPageArea& area)
{
    area.DeleteSplit();
    area.State = TPageAreaState::Examined;
}

template<class TGetQuality>
CQuality combineParts(const CPageArea& area, const TGetQuality& getQuality)
{
    Vtl::CArray<CQualityPerPiece> pieces;
    for (const CPageArea* part : area.GetParts())
        pieces.Add({getQuality(*part), static_cast<int>(part->GetRegion()->GetArea())});
    return area.GetSplit().Quality * CQuality::CombineQualities(pieces);
}

// From the leaves up. These can still become anything.
void lowerQualityBounds(CPageArea& area)
{
    if (area.IsLeaf())
        return;
    for (CPageArea* part : area.GetParts())
        lowerQualityBounds(*part);
    area.PartsQualityBound = combineParts(area, std::mem_fn(&CPageArea::GetQualityBound));
    area.LowerQualityBound(area.State == TPageAreaState::Final
                               ? area.PartsQualityBound
                               : std::max(area.PartsQualityBound, getQualityAsWhole(area)));
}

CQuality calculateQuality(const CPageArea& area)
{
    return area.IsLeaf() ? area.Instance->GetQuality() : combineParts(area, calculateQuality);
}

void collectLeafInstances(const CPageArea& area, CDocumentModelInstances& instances)
{
    if (area.IsLeaf()) {
        Vtl::CheckInternal(area.State == TPageAreaState::Final && area.Instance);
        instances.Add(area.Instance);
    }
    for (const CPageArea* part : area.GetParts())
        collectLeafInstances(*part, instances);
}

// Tables of keys and values and plain columns are easily torn apart: there the quality alone proves nothing.
bool canSplitWinByQuality(const CPageArea& area)
{
    return !area.Instance ||
           (area.Instance->GetKind() != DMK_KeyValueModel && area.Instance->GetKind() != DMK_SingleColumnModel);
}

}

CCompoundPageDocumentModelGenerator::CCompoundPageDocumentModelGenerator() : examiner(context) {}

CCompoundPageDocumentModelGenerator::~CCompoundPageDocumentModelGenerator() = default;

// Once started, it lets others go first that promise anything.
int CCompoundPageDocumentModelGenerator::EstimateWork() const
{
    return isStarted ? InterpolateByQuality(0, 256, neutralQuality) + 1 : CDocumentModelGenerator::EstimateWork();
}

auto CCompoundPageDocumentModelGenerator::GetPageSplit() const -> TPageSplit
{
    return getSearch().pageSplit;
}

bool CCompoundPageDocumentModelGenerator::IsInstanceEmitted() const
{
    return getSearch().isInstanceEmitted;
}

void CCompoundPageDocumentModelGenerator::Prepare()
{
    if (context.GetRegion()->IsEmpty())
        SetExhausted();
}

Vtl::CPtr<CDocumentModelInstance> CCompoundPageDocumentModelGenerator::GenerateNextInstance()
{
    if (!isStarted) {
        isStarted = true; // the others know now that they have to wait
        return nullptr;
    }
    if (!page) {
        page = std::make_unique<CPageArea>(context.GetRegion());
        examiner.Prepare(*page);
        return nullptr;
    }
    makeStep();
    lowerQualityBounds(*page);
    pageSplit = page->IsLeaf()                     ? TPageSplit::None
                : page->GetSplit().IsFromFirstPass ? TPageSplit::Sure
                                                   : TPageSplit::Tentative;
    if (page->IsLeaf() ? page->State == TPageAreaState::New : page->State != TPageAreaState::Final)
        return nullptr;

    SetExhausted();
    const std::unique_ptr<const CPageArea> finished = std::move(page);
    if (finished->IsLeaf())
        return nullptr;
    isInstanceEmitted = true;
    return createInstance(*finished);
}

CQuality CCompoundPageDocumentModelGenerator::CalculateQualityUpperBound() const
{
    return page ? page->GetQualityBound() : CQuality::BestQuality;
}

const CCompoundPageDocumentModelGenerator& CCompoundPageDocumentModelGenerator::getSearch() const
{
    return static_cast<const CCompoundPageDocumentModelGenerator&>(GetSearchingGenerator());
}

void CCompoundPageDocumentModelGenerator::makeStep()
{
    if (CPageArea* const hopeless = findArea(*page, isSplitHopeless))
        giveUpSplit(*hopeless);
    else if (CPageArea* const newLeaf = findArea(*page, isNewLeaf))
        examine(*newLeaf);
    else if (CPageArea* const finished = findArea(*page, hasOnlyFinalParts))
        judgeSplit(*finished);
    else if (CPageArea* const leaf = findArea(*page, isExaminedLeaf))
        analyzeFinally(*leaf);
    else
        Vtl::CheckInternal(false);
}

void CCompoundPageDocumentModelGenerator::examine(CPageArea& area)
{
    examiner.Examine(area);
    for (CPageArea* part : area.GetParts())
        examiner.Prepare(*part);
}

void CCompoundPageDocumentModelGenerator::judgeSplit(CPageArea& area) const
{
    const bool isSure =
        area.GetSplit().IsFromFirstPass ||
        (canSplitWinByQuality(area) && calculateQuality(area) > (getQualityAsWhole(area) | minSplitGain));
    if (!isSure) {
        analyzeFinally(area);
        const auto parts = createInstance(area);
        if (!CPageAreaAnalyzer(context).IsBetterInstance(area.GetRegion(), parts, area.Instance))
            area.DeleteSplit();
    }
    area.State = TPageAreaState::Final;
}

// The last resort finds something on every area.
void CCompoundPageDocumentModelGenerator::analyzeFinally(CPageArea& area) const
{
    if (!area.Instance || area.Instance->GetQuality() <= minFinalQuality)
        CPageAreaAnalyzer(context).AnalyzeArea(area, DMK_EmergencyModel);
    Vtl::CheckInternal(area.Instance != nullptr);
    area.State = TPageAreaState::Final;
}

Vtl::CPtr<CDocumentModelInstance> CCompoundPageDocumentModelGenerator::createInstance(const CPageArea& area) const
{
    CDocumentModelInstances instances;
    collectLeafInstances(area, instances);
    return new CCompoundPageDocumentModelInstance(*this, calculateQuality(area), area.GetRegion(), instances);
}

}

#include "RunningTitles/RunningTitlesDocumentModelGenerator.h"

#include "Models/NestedLayouts.h"
#include "PageModels/Turned/InvertedLayoutDocumentModelGenerator.h"
#include "RunningTitles/RunningTitlesDocumentModelInstance.h"
#include "RunningTitles/RunningTitlesFit.h"

namespace Velmora {

namespace {

// What may be expected of the set: nobody believes in a body better than this before it has been read.
CQuality estimateQuality(const CRunningTitlesSet& set)
{
    constexpr CQuality usualBodyQuality(682);
    CQuality bodyQuality = usualBodyQuality;
    if (set.BodyAnalysis) {
        bodyQuality = std::max(std::min(set.BodyAnalysis->GetQualityUpperBound(), usualBodyQuality),
            set.BodyAnalysis->GetBestCollectedQuality());
    }
    return set.CombineQualities(set.TitlesQuality, bodyQuality);
}

// Confirmed titles go before others, and of equals the set with more titles.
bool isBetter(const CRunningTitlesSet& a, const CRunningTitlesSet& b)
{
    const CQuality qualityOfA = estimateQuality(a), qualityOfB = estimateQuality(b);
    const bool hasAllOfB = a.ContainsTitlesOf(b, /*onlyConfirmed*/ false);
    const bool isIncluded = b.ContainsTitlesOf(a, /*onlyConfirmed*/ false);
    if (a.IsConfirmed() == b.IsConfirmed())
        return qualityOfA > qualityOfB || (qualityOfA == qualityOfB && hasAllOfB);
    if (a.IsConfirmed())
        return !isIncluded || qualityOfA >= qualityOfB;
    return hasAllOfB && qualityOfA > qualityOfB;
}

CRunningTitlesDocumentModelInstance::CTitles getTitles(const CRunningTitlesSet& set)
{
    CRunningTitlesDocumentModelInstance::CTitles titles;
    for (const TSide side : AllSides)
        for (const auto& title : set.Titles[side])
            titles[side].Add(title->Title);
    return titles;
}

}

// Before the titles are known, and once they are sure, it comes before all others.
int CRunningTitlesDocumentModelGenerator::EstimateWork() const
{
    const int mostOfOthers = 256;
    if (ShouldStopOthers())
        return mostOfOthers + 2;
    return GetQualityUpperBound() == CQuality::BestQuality ? mostOfOthers + 1 : CDocumentModelGenerator::EstimateWork();
}

CQuality CRunningTitlesDocumentModelGenerator::CalculateQualityUpperBound() const
{
    if (!isStarted)
        return CQuality::BestQuality;
    CQuality bound = CQuality::WorstQuality;
    for (const CRunningTitlesSet& set : sets) {
        const CQuality bodyBound = set.BodyAnalysis ? set.BodyAnalysis->GetQualityUpperBound() : CQuality::BestQuality;
        bound = std::max(bound, set.CombineQualities(set.TitlesQuality, bodyBound));
    }
    return bound;
}

// Finding the titles is a try of its own, after which the bound is known.
Vtl::CPtr<CDocumentModelInstance> CRunningTitlesDocumentModelGenerator::GenerateNextInstance()
{
    if (!isStarted) {
        const CRunningTitlesArea area = CreateRunningTitlesArea(context);
        sets = FormRunningTitlesSets(context, area, FindRunningTitles(context, area));
        isSure = std::ranges::any_of(sets, &CRunningTitlesSet::IsConfirmed);
        isStarted = true;
        orderSets();
        return nullptr;
    }
    const auto instance = readBestSet();
    if (instance && context.Has(AF_GreedyModelAnalysis))
        sets.clear();
    orderSets();
    return instance;
}

// Null also while the analysis of the body is still going on.
Vtl::CPtr<CDocumentModelInstance> CRunningTitlesDocumentModelGenerator::readBestSet()
{
    if (sets.empty())
        return nullptr;
    if (!sets.back().BodyAnalysis->CanReach(CQuality::WorstQuality)) {
        takeBestSet();
        return nullptr;
    }
    const auto body = sets.back().BodyAnalysis->GetNextInstance(CQuality::WorstQuality);
    if (!body)
        return nullptr;

    const CRunningTitlesSet set = takeBestSet();
    const CQuality quality = set.CombineQualities(CalculateTitlesQualityWithBody(set, *body), body->GetQuality());
    if (IsRunningTitlesReadingSure(context, set, *body, quality)) {
        isSure = true;
        // Only those stay that have its confirmed titles and others besides.
        std::erase_if(sets, [&](const CRunningTitlesSet& other) {
            return set.ContainsTitlesOf(other, /*onlyConfirmed*/ false) ||
                   !other.ContainsTitlesOf(set, /*onlyConfirmed*/ true);
        });
    }
    return new CRunningTitlesDocumentModelInstance(*this, quality, getTitles(set), body);
}

CRunningTitlesSet CRunningTitlesDocumentModelGenerator::takeBestSet()
{
    CRunningTitlesSet best = std::move(sets.back());
    sets.pop_back();
    isSure = isSure || std::ranges::any_of(sets, [](const CRunningTitlesSet& set) {
        return set.IsConfirmed() && (!set.BodyAnalysis || set.BodyAnalysis->CanReach(CQuality::WorstQuality));
    });
    return best;
}

// Brings the best set to the end. To have its body analysed may lower what it promises: then another may be better.
void CRunningTitlesDocumentModelGenerator::orderSets()
{
    do {
        for (int i = 1; i < sets.Size(); ++i) {
            if (isBetter(sets[i - 1], sets[i]))
                std::swap(sets[i - 1], sets[i]);
        }
    } while (!sets.empty() && startBodyAnalysis(sets.back()));
}

// False: it goes on already.
bool CRunningTitlesDocumentModelGenerator::startBodyAnalysis(CRunningTitlesSet& set) const
{
    if (set.BodyAnalysis)
        return false;
    const auto& titles = set.Titles;
    CDocumentModelContext body = context;
    body.SetRegion(set.Body);
    body.EnabledModels -= DMK_RunningTitlesModel;
    // A title along the left side alone may be what is printed beforehand on the sheets of a lawyer.
    if (titles[S_Left].Size() == 1 && titles[S_Top].empty() && titles[S_Bottom].empty() && titles[S_Right].empty())
        body.EnabledModels |= DMK_LegalPreprintedModel;

    if (CInvertedLayoutDocumentModelGenerator::IsZoneWorthAnalysing(*context.PageObjects, *set.Body)) {
        set.BodyAnalysis = new CInvertedLayoutDocumentModelGenerator;
        set.BodyAnalysis->Initialize(body);
    } else {
        set.BodyAnalysis = StartNestedContest(body);
    }
    return true;
}

}

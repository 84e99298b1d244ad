#include "Comparison/Scoring/RequisitesFeatures.h"

#include "BusinessPages/Requisites/RequisitesDocumentModelInstance.h"
#include "Comparison/DocumentModelInstancesComparatorTools.h"

namespace Velmora {

void AddRequisitesFeatures(const CDocumentModelInstance& instance, CScoringFeatures& features)
{
    const auto* found = FindModelInstance<CRequisitesDocumentModelInstance>(instance);
    const auto* requisites = found != nullptr ? &found->GetRequisites() : nullptr;
    const CSealsAndSignatures seals = found != nullptr ? found->GetSealsAndSignatures() : CSealsAndSignatures();

    CQuality best = CQuality::WorstQuality;
    int sealsCount = 0, signaturesCount = 0, overlapsCount = 0;
    for (const auto& seal : seals) {
        best = std::max(best, seal->GetBestQuality());
        sealsCount += seal->IsSeal();
        signaturesCount += seal->IsSignature();
        overlapsCount += seal->IsSeal() && Intersects(seal->GetRect(), requisites->GetRect());
    }
    const auto isThere = [](const auto& side) { return side != nullptr; };
    features.Add("Requisites.HaveMainModel", found != nullptr && found->GetInstanceAbove() != nullptr);
    features.Add("Requisites.BestLocatedObject", best.ToDouble());
    features.Add("Requisites.HaveSeal", sealsCount > 0);
    features.Add("Requisites.HaveSignature", signaturesCount > 0);
    features.Add("Requisites.HasFramedRequisites",
        requisites != nullptr && std::ranges::any_of(requisites->GetFrame(), isThere));
    features.Add("Requisites.SealOverlapsRequisites", overlapsCount);
    features.Add("Requisites.LinesInRequisites",
        requisites == nullptr ? 0 : std::min(requisites->GetLeftLines().Size(), requisites->GetRightLines().Size()));
}

}

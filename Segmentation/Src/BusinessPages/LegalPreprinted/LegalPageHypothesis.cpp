/*
 * Multiplies the qualities known so far and lets undecided parts count as best. FitQuality isn't
 * included in the quality of the numbers themselves, so the page's quality multiplies it in
 * separately.
 */
#include "BusinessPages/LegalPreprinted/LegalPageHypothesis.h"

namespace Velmora {

CQuality CLegalPageNumbers::GetQuality() const
{
    return LooksQuality.value_or(CQuality::BestQuality) * (Reading ? Reading->Quality : CQuality::BestQuality);
}

CQuality CLegalPageHypothesis::GetQuality() const
{
    CQuality quality = CQuality::BestQuality;
    for (const auto* split : {&Middle, &Top, &Bottom}) {
        if (*split)
            quality = quality * (*split)->Quality;
    }
    for (const auto* split : {&Top, &Bottom, &Middle}) {
        if (*split)
            quality = quality * (*split)->PartQuality;
    }
    return Numbers ? quality * Numbers->GetQuality() * Numbers->FitQuality : quality;
}

}

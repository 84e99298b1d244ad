#pragma once

#include "Shadows/Comparators/ShadowComparisonContext.h"

namespace Velmora {

// Text on pages of certain languages, which trained models weigh differently.
enum class TLostText { Recognized, Hieroglyphic, Other };

// Prefers the hypothesis that cuts off less text. It answers only where the page's languages are of its kind.
class CShadowHypothesesComparatorByLostText final : public CShadowHypothesesComparatorBase {
public:
    CShadowHypothesesComparatorByLostText(const CShadowComparisonContext& context, TLostText kind)
        : CShadowHypothesesComparatorBase(context), kind(kind)
    {
    }
    int Compare(const CShadowHypothesesPair& pair) const override;

private:
    const TLostText kind;
};

}

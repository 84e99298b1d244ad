#pragma once

#include "CompoundPage/SplitJudges/JudgedArea.h"
#include "Platform/Classification/Classifier.h"

namespace Velmora {

class CPageSplit;

// Tells how likely each of the proposed splits of one area is a good one.
class CPageSplitQualityCalculator {
public:
    // The context and the area are lent. In the first pass nothing is known yet of the area's layout, so that a split
    // has to be surer.
    CPageSplitQualityCalculator(const CDocumentModelContext& context, const CPageArea& area, bool isFirstPass);

    CQuality CalculateQuality(const CPageSplit& split) const;

private:
    const CJudgedArea area;
    const Vtl::CPtr<const IClassifier> classifier;
};

}

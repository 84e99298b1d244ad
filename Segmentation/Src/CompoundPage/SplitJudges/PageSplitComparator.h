#pragma once

#include "CompoundPage/SplitJudges/JudgedArea.h"
#include "Platform/Classification/Classifier.h"

namespace Velmora {

class CPageSplit;

// Tells which of two splits of one area is the better one.
class CPageSplitComparator {
public:
    // The context and the area are lent.
    CPageSplitComparator(const CDocumentModelContext& context, const CPageArea& area);

    bool IsFirstBetter(const CPageSplit& first, const CPageSplit& second) const;

private:
    const CJudgedArea area;
    const Vtl::CPtr<const IClassifier> classifier;
};

}

#pragma once

#include "Platform/Classification/Classifier.h"
#include "TextColumnAnalysis/Comparators/ColumnsPair.h"

#include <memory>

namespace Velmora {

class CColumnContext;
struct CColumnsComparisonContext;

// Decides which of two readings of a text column is the better one: a classifier weighs the votes of many small
// comparators. What they found out about a reading is kept for the next question.
class CColumnsComparator {
public:
    // The context is lent.
    explicit CColumnsComparator(const CColumnContext& column);
    ~CColumnsComparator();

    // When the votes balance, the higher quality decides; when that is equal, too, the first isn't better.
    bool IsFirstBetter(const CColumnsPair& pair) const;

private:
    const std::unique_ptr<const CColumnsComparisonContext> context;
    const Vtl::CPtr<const IClassifier> classifier;
};

}

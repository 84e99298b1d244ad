/*
 * Lends one context to all comparisons, so figures of a column found for one pair serve the next,
 * and has the classifier weigh the votes on the pair.
 */
#include "TextColumnAnalysis/Comparators/ColumnsComparator.h"

#include "Platform/Classification/ClassifiersManager.h"
#include "TextColumnAnalysis/Comparators/ColumnsPairFeaturesCalculator.h"
#include "Toolset/Src/PairVotes.h"

namespace Velmora {

CColumnsComparator::CColumnsComparator(const CColumnContext& column)
    : context(new CColumnsComparisonContext(column)),
      classifier(
          CClassifiersManager::GetObject()->GetClassifier(u"TextColumnAnalysis", u"TextColumnAnalysis.ColumnsPairs"))
{
}

// Defined here because the header only declares the context's type, and unique_ptr needs the
// complete type to delete it.
CColumnsComparator::~CColumnsComparator() = default;

bool CColumnsComparator::IsFirstBetter(const CColumnsPair& pair) const
{
    const int vote = WeighPairVotes(*classifier,
        CalculateFeaturesOfSet<char>(CColumnsPairFeaturesCalculator{*context, pair}, classifier->GetFeaturesSet()));
    return vote != 0 ? vote > 0 : pair.GetFirst().GetQuality() > pair.GetSecond().GetQuality();
}

}

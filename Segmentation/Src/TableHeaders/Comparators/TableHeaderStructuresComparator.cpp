/*
 * Turns the comparators' votes on a pair of heads into one answer. The table of features ties each
 * name to a function that builds a comparator and asks it about the pair, and the registration
 * makes the table known under its group name. A comparison first brings the pair into the order of
 * ids, then looks for a kept answer, and only if there is none calculates the features that the
 * classifier's set asks for and has them weighed.
 */
#include "TableHeaders/Comparators/TableHeaderStructuresComparator.h"

#include "Platform/Classification/ClassifiersManager.h"
#include "TableHeaders/Comparators/ComparatorsByCellText.h"
#include "TableHeaders/Comparators/ComparatorsByCuts.h"
#include "TableHeaders/Comparators/ComparatorsByDepth.h"
#include "TableHeaders/Comparators/ComparatorsBySplitPoints.h"
#include "Toolset/Src/PairVotes.h"

namespace Velmora {

namespace {

// Takes the features of the group "TableHeaderStructuresPair": the comparators' votes on one pair, from -100 to 100.
struct CPairFeaturesCalculator {
    const CTableHeadersComparisonContext& Context;
    const CTableHeaderStructuresPair& Pair;
};

// The sign is a template argument, so one class can fill several rows, each with a function of its
// own that fits the table's plain signature.
template<class TComparator, auto... arguments>
char voteOf(const CPairFeaturesCalculator& calculator)
{
    // The vote is limited before the cast, as a larger number would not fit into a char.
    return static_cast<char>(LimitVote(TComparator(calculator.Context, arguments...).Compare(calculator.Pair)));
}

// To join, a comparator needs a class and a row. A trained model knows it by the first name.
const CFeatureRow<char, CPairFeaturesCalculator> features[] = {
    {"DiffByBoldness", voteOf<CTableHeaderComparatorByBoldness>, "By text boldness"},
    {"DiffByCapturedBodyPart_NarrowText", voteOf<CTableHeaderComparatorByCapturedBodyPart, TBodySign::NarrowText>,
        "By captured body parts (cells with narrow text column)"},
    {"DiffByCapturedBodyPart_ParentsHavingSingleChild",
        voteOf<CTableHeaderComparatorByCapturedBodyPart, TBodySign::ParentsHavingSingleChild>,
        "By captured body parts (parents having single child)"},
    {"DiffByCellsWithBadAlignment", voteOf<CTableHeaderComparatorByCellsWithBadAlignment>,
        "By cells with badly aligned text lines"},
    {"DiffByEmptyCells", voteOf<CTableHeaderComparatorByEmptyCells>, "By empty cells"},
    {"DiffByExpandedCells", voteOf<CTableHeaderComparatorByExpandedCells>, "By expanded cells"},
    {"DiffByExplicitSplitPointsIntersection", voteOf<CTableHeaderComparatorByExplicitSplitPointsIntersection>,
        "By explicit split points intersection"},
    {"DiffByHeaderBodySplits", voteOf<CTableHeaderComparatorByHeaderBodySplits>, "By header-body splits"},
    {"DiffByIntersectedText", voteOf<CTableHeaderComparatorByIntersectedText>, "By intersected text"},
    {"DiffByMergedCells_Abbreviation", voteOf<CTableHeaderComparatorByMergedCells, TCutSign::Abbreviation>,
        "By merged cells (possible abbreviation)"},
    {"DiffByMergedCells_Capitalization", voteOf<CTableHeaderComparatorByMergedCells, TCutSign::Capitalization>,
        "By merged cells (capitalization of words)"},
    {"DiffByMergedCells_WhiteGap", voteOf<CTableHeaderComparatorByMergedCells, TCutSign::WhiteGap>,
        "By merged cells (big white gap)"},
    {"DiffByMissedHeaderPart_ChildrenHavingManyParents",
        voteOf<CTableHeaderComparatorByMissedHeaderPart, THeaderSign::ChildrenHavingManyParents>,
        "By missed header part (children having many parents)"},
    {"DiffByMissedHeaderPart_ParentsHavingManyChildren",
        voteOf<CTableHeaderComparatorByMissedHeaderPart, THeaderSign::ParentsHavingManyChildren>,
        "By missed header part (parents having many children)"},
    {"DiffBySelectedVertSplits", voteOf<CTableHeaderComparatorBySelectedVertSplits>, "By selected vert splits"},
    {"DiffByShiftedWhiteSplitPoints", voteOf<CTableHeaderComparatorByShiftedWhiteSplitPoints>,
        "By shifted white split points"},
    {"DiffBySplittedCells", voteOf<CTableHeaderComparatorBySplittedCells>, "By splitted cells"},
    {"DiffByStubCaptions", voteOf<CTableHeaderComparatorByStubCaptionQuality>,
        "By stub (aka left header) caption cell"},
};
// Objects of one source file are initialised in the order of their definitions, so this one must
// stay below the array that it takes.
const CFeaturesRegistration registration("TableHeaderStructuresPair", features);

}

// The comparison context is built once here, with its word spacing, and then serves all pairs. The
// ids of the heads compared must be unique within one comparator, since answers are kept by them.
CTableHeaderStructuresComparator::CTableHeaderStructuresComparator(const CTableHeaderContext& context)
    : context(context),
      classifier(CClassifiersManager::GetObject()->GetClassifier(u"Tables", u"Tables.TableHeaderStructuresPairs"))
{
}

int CTableHeaderStructuresComparator::Compare(const CTableHeaderStructuresPair& pair) const
{
    const std::pair ids(pair.GetFirst().GetId(), pair.GetSecond().GetId());
    // The pair with ids 7 and 3 is answered by that with 3 and 7: if this gets 40, the other gets
    // -40. The call repeats itself once at most, as the swapped ids are in order. Both directions
    // thus share one kept answer and can't contradict each other.
    if (ids.first > ids.second)
        return -Compare(pair.GetSwapped());
    // One search both finds a kept answer and makes room for a new one. A new entry starts at 0,
    // which alone would look like a real answer, so isNew has to decide whether to calculate.
    const auto [vote, isNew] = votes.try_emplace(ids);
    if (isNew)
        vote->second = calculateVote(pair);
    return vote->second;
}

int CTableHeaderStructuresComparator::calculateVote(const CTableHeaderStructuresPair& pair) const
{
    // The features are taken by the classifier's own set, so that the votes match what it weighs.
    return WeighPairVotes(*classifier,
        CalculateFeaturesOfSet<char>(CPairFeaturesCalculator{context, pair}, classifier->GetFeaturesSet()));
}

}

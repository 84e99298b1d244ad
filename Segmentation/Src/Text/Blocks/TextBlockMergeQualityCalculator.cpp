/*
 * Judges the near pairs of lines up front with a classifier and keeps the results as sums between
 * groups, so that merging needs additions alone. The links form a two-way table by group index: a
 * query divides the sums of one link, and Unite moves the absorbed group's links to the kept one.
 * Unite has to follow each merge, or the links and the obstacle rule would still describe the old
 * groups.
 */
#include "Text/Blocks/TextBlockMergeQualityCalculator.h"

#include "Platform/Classification/ClassifiersManager.h"
#include "Text/Blocks/LinesDivisionFeaturesCalculator.h"
#include "Text/Blocks/TextBlockPart.h"
#include "Toolset/Src/Geometry/Rects.h"

namespace Velmora::TextBlockBuilder {

CTextBlockMergeQualityCalculator::CTextBlockMergeQualityCalculator(const CPageContent& content, const CNearLines& lines,
    const CObstacles& obstacles, const CTextBlockBuilderOptions& options)
    : obstacleRule(lines.Lines, obstacles, options.UseAxisObstacleRule)
{
    const auto classifier = CClassifiersManager::GetObject()->GetClassifier(
        u"TextBlockBuilder", options.SaveAllText ? u"TextBlockBuilder.LineSeparationClassifier.SaveAllText"
                                                 : u"TextBlockBuilder.LineSeparationClassifier");
    // The quality is the probability of this class, so a high one speaks for merging.
    const int target = classifier->GetTargetIndexAssociatedWith(u"NotDivisible");

    links.SetSize(lines.Lines.Size());
    for (const CNearPair& pair : lines.Pairs) {
        const CLineFragment &line = *lines.Lines[pair.Line], &neighbour = *lines.Lines[pair.Neighbour];
        if (!AreOfOneKind(line, neighbour))
            continue;
        // No feature depends on which line is the first, so one answer serves both directions.
        const CLinesDivisionFeaturesCalculator features(content, lines.LineHeight, lines.InterlineGap, line, neighbour);
        const CQuality quality = classifier->EstimateProbability(
            CalculateFeaturesOfSet<double>(features, classifier->GetFeaturesSet()), target);
        const long long weight = GetArea(line.GetRect()) + GetArea(neighbour.GetRect());
        const CSums sums{weight * quality.Value(), weight};
        links[pair.Line][pair.Neighbour] = sums;
        // A one-sided pair still gets an entry this way round, with zero weight: Unite relies on
        // finding both directions, and GetLinesQuality calls such a link undefined. The quality
        // can thus depend on the order of the groups.
        links[pair.Neighbour][pair.Line] = pair.IsMutual ? sums : CSums();
    }
}

CQuality CTextBlockMergeQualityCalculator::CalculateMergeQuality(
    const CLinesGroup& first, const CLinesGroup& second, CQuality) const
{
    return obstacleRule.AreParted(first, second) ? CQuality::WorstQuality : GetLinesQuality(first.Index, second.Index);
}

CQuality CTextBlockMergeQualityCalculator::GetLinesQuality(int first, int second) const
{
    const auto link = links[first].find(second);
    if (link == links[first].end() || link->second.Weight == 0)
        return CQuality::UndefinedQuality;
    return CQuality(static_cast<int>(link->second.WeightedQuality / link->second.Weight));
}

Vtl::CArray<int> CTextBlockMergeQualityCalculator::GetNeighbours(int group) const
{
    Vtl::CArray<int> neighbours;
    neighbours.Reserve(GetNeighboursCount(group));
    for (const auto& [neighbour, sums] : links[group])
        neighbours.Add(neighbour);
    return neighbours;
}

// Sums of {80000, 100} and {120000, 300} to a common neighbour become {200000, 400}: qualities of
// 800 and 400 turn into 500.
void CTextBlockMergeQualityCalculator::Unite(int kept, int absorbed)
{
    obstacleRule.Unite(kept, absorbed);
    // The link between the two groups themselves is removed from both sides and not added again,
    // else the kept group would become its own neighbour.
    for (const auto& [neighbour, sums] : std::exchange(links[absorbed], {})) {
        const CSums backwards = links[neighbour].extract(absorbed).mapped();
        if (neighbour != kept) {
            links[kept][neighbour] += sums;
            links[neighbour][kept] += backwards;
        }
    }
}

void CTextBlockMergeQualityCalculator::CSums::operator+=(const CSums& other)
{
    WeightedQuality += other.WeightedQuality;
    Weight += other.Weight;
}

}

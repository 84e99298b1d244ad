#pragma once

#include "Platform/Objects/PageContent.h"
#include "Text/Blocks/NearLines.h"
#include "Text/Blocks/ObstacleRule.h"
#include "Text/Blocks/TextBlockBuilder.h"
#include "Toolset/Src/Merging/BestFoundBuilder.h"

#include <unordered_map>

namespace Velmora::TextBlockBuilder {

// How surely two groups of lines belong to one block. A classifier judges each pair of a line of the first group and a
// line of the second that is near it; the groups get the mean, weighted by the areas of the lines. Each pair is judged
// once, at the start, and the sums add up as the groups merge.
class CTextBlockMergeQualityCalculator final : public IMergeQualityCalculator<CLinesGroup> {
public:
    // Each line starts as a group of its own. The obstacles are lent.
    CTextBlockMergeQualityCalculator(const CPageContent& content, const CNearLines& lines, const CObstacles& obstacles,
        const CTextBlockBuilderOptions& options);

    // The worst if an obstacle parts them. Undefined without a pair of near lines of one kind.
    CQuality CalculateMergeQuality(const CLinesGroup& first, const CLinesGroup& second, CQuality) const override;

    // The following take groups by their indices.

    // The same without regard to obstacles.
    CQuality GetLinesQuality(int first, int second) const;
    // The groups that have a line near one of this group, or the other way round; in no particular order.
    Vtl::CArray<int> GetNeighbours(int group) const;
    int GetNeighboursCount(int group) const { return static_cast<int>(links[group].size()); }

    // Costs as much as the absorbed group has neighbours.
    void Unite(int kept, int absorbed);

private:
    // Over pairs of lines.
    struct CSums {
        long long WeightedQuality = 0, Weight = 0;

        void operator+=(const CSums& other);
    };

    CObstacleRule obstacleRule;
    // By first and second group. Where there is an entry, there is one for the other direction, too.
    Vtl::CArray<std::unordered_map<int, CSums>> links;
};

}

#pragma once

#include "TextColumnAnalysis/ColumnContext.h"
#include "TextColumnAnalysis/SplitPoints/ColumnSplitPoint.h"

namespace Velmora {

// Measures what speaks for and against a cut through a text column: the features of the group "TextColumnSplitPoint".
// Lengths are in shares of the cut's width or in usual line heights. Counts are weighted: a separator of the best
// quality counts 10.
class CSplitPointFeaturesCalculator {
public:
    // Both are lent.
    CSplitPointFeaturesCalculator(const CColumnContext& column, const CColumnSplitPoint& cut);

    // The height of the white, and the distance of the lines around it.
    double GetThickness() const;
    double GetEffectiveThickness() const;

    double GetLengthOfSeparatorsAlong() const;
    // Of those that have others of the same extent above the upper line and below the lower one, as in a ruled table.
    double GetLengthOfInnerRules() const;
    double GetWidthOfEndingBoxes() const; // may exceed 1
    double GetLengthOfCrossedFragments() const;
    double CountEndingSeparators(CSeparatorKinds kinds) const;
    // A separator that crosses the cut counts by how far it reaches beyond on both sides, if there is text at all its
    // corners.
    double CountCrossingSeparators(CSeparatorKinds kinds) const;
    double GetBestCrossingSeparator(CSeparatorKinds kinds) const;
    double GetBestCrossedParagraph() const;
    double GetBestCrossedTableOfContents() const; // the ends of a table don't count

    // How the lines above and below differ.
    double IsChangeOfInversion() const;
    double GetRatioOfStrokeThicknesses() const;
    // From 1, the words stand in the same columns, to -1, in all others.
    double GetSimilarityOfLines() const;
    // Wide gaps between words that stand above each other, as in a table.
    double CountCommonGaps() const;

private:
    bool isInnerRule(CSeparatorVariant rule, const CSeparatorVariants& rules) const;
    double getRelativeLength(const CSeparatorVariants& separators) const;
    double getRelativeLength(CIntervals extents) const;
    CQuality rateCrossingSeparator(CSeparatorVariant separator) const;
    CQuality rateTextAround(const CSRect& separator) const;

    const CColumnContext& column;
    const CColumnSplitPoint& cut;
    const int lineHeight;
};

}

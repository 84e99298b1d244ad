#pragma once

#include "Platform/Objects/LineFragment.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

namespace Velmora::TextBlockBuilder {

// Measures what speaks against two neighbouring lines standing in one block: the features of the group
// "TextBlockBuilderFeatures". Each goes from 0 (nothing) to 1 and doesn't depend on which line is the first. Heights
// and directions are those of the page, also for vertical lines.
//
//     const CLinesDivisionFeaturesCalculator calculator(content, lineHeight, interlineGap, a, b);
//     const CObjectFeatures features = CalculateFeaturesOfSet<double>(calculator, classifier->GetFeaturesSet());
class CLinesDivisionFeaturesCalculator {
public:
    // Content and lines are lent; the lines are not empty. The page's usual line height is at least 1 pixel, its usual
    // gap between the kernels of two lines -1 if there is none.
    CLinesDivisionFeaturesCalculator(const CPageContent& content, int lineHeight, int interlineGap,
        const CLineFragment& first, const CLineFragment& second);

    // The gap between lines side by side, in usual line heights or in heights of the lower kernel.
    double ScoreByAbsHorzDistance() const;
    double ScoreByHorzDistance() const;
    // How much wider than usual the gap between the kernels of lines above each other is.
    double ScoreByKernelVertDistance() const;
    // How far the kernels of lines that share rows are out of step.
    double ScoreByKernelsYDistance() const;
    // How far apart the ends of lines that share no rows are.
    double ScoreByLeftAlignment() const;
    double ScoreByRightAlignment() const;

    // How much the lines differ.
    double ScoreByInversion() const;
    double ScoreByKernelHeightDifference() const;
    double ScoreByQualityDifference() const;
    double ScoreByPunctuationQualityDifference() const;

    // How much of the gap between the lines is closed by separators of one kind. Vertical ones count by their quality,
    // unless they are gradients.
    double ScoreByHorzSeparatorBetween(TSeparatorVariantKind kind) const;
    double ScoreByVertSeparatorBetween(TSeparatorVariantKind kind) const;
    double ScoreByVertWhiteSeparatorBetweenWidthQuality() const;
    // A vertical separator stands beside one line and points into the other, as below a heading over two columns.
    double ScoreByIntercolumnSeparator(TSeparatorVariantKind kind) const;
    // More white gaps point into one line than into the other.
    double ScoreByPinkingWhiteSeparators() const;

private:
    double scoreByAlignment(int shift) const;
    int countWhiteGapsPointingInto(const CSRect& line) const;

    const CPageContent& content;
    const int lineHeight, interlineGap;
    const CLineFragment &first, &second;
    const CSRect firstKernel, secondKernel;
};

}

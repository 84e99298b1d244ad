#pragma once

#include "MultiColumn/DivisionGraph/DivisionWord.h"
#include "Platform/Objects/PageContent.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

namespace Velmora {

// What words are measured against. All of it must outlive its users.
struct CDivisionSurroundings {
    const CPageContent& Content;
    CSRect RegionRect;
    const Vtl::CArray<int>& IntercolumnPositions; // where borders between columns may be expected, as x
    int KernelHeight;                             // usual height of small letters, at least 1 pixel
    int KernelGap;                                // usual gap between those of two lines; below 1: none
};

// Measures what speaks for a border between two words: the features of the group "MCDivisionGraphEdge". Each goes from
// 0 (nothing) to 1 and doesn't depend on which word is the first.
class CDivisionGraphEdgeFeaturesCalculator {
public:
    CDivisionGraphEdgeFeaturesCalculator(
        const CDivisionSurroundings& surroundings, const CDivisionWord& first, const CDivisionWord& second);

    // The gap between words side by side, in usual kernel heights or in heights of the lower kernel.
    double ScoreByAbsHorzDistance() const;
    double ScoreByHorzDistance() const;
    // How much wider than usual the gap between the kernels of words above each other is.
    double ScoreByKernelVertDistance() const;
    double ScoreByAlignment() const; // of both ends

    // How much the words differ.
    double ScoreByKernelHeightDifference() const;
    double ScoreByQualityDifference() const;
    double ScoreByPunctuationQualityDifference() const;
    double ScoreByMinQuality() const; // how surely both are text
    double ScoreByDivisionFromOtherSource() const;
    double ScoreByDivisionTextFromHorzSeparator() const;

    // Only one of them stands in a drawing, on dark ground, in a picture.
    double ScoreByBeingInsideGradientComponent() const;
    double ScoreByNearbyInvertedZone() const;
    double ScoreByNearbyPicture() const;

    // An expected border runs between words side by side, or through just one of two above each other.
    double ScoreByPossibleIntercolumns() const;
    double ScoreByDividedIncutByIntercolumn() const;

    // How much of the gap between the words is closed by separators of one kind.
    double ScoreByHorzSeparatorBetween(TSeparatorVariantKind kind) const;
    double ScoreByVertSeparatorBetween(TSeparatorVariantKind kind) const;
    // A vertical separator stands in the columns of one word only, as below a heading over two columns.
    double ScoreByIntercolumnSeparator(TSeparatorVariantKind kind) const;

private:
    bool areBothText() const;
    // Of the share of each word that such objects cover.
    template<class T, class TFilter>
    double getDifferenceInCoverage(const CRectangularObjectsContainer<T>& objects, const TFilter& counts) const;

    const CDivisionSurroundings& surroundings;
    const CDivisionWord &first, &second;
};

}

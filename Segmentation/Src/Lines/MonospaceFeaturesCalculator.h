#pragma once

#include "Lines/LineDocumentModelObject.h"

namespace Velmora {

// Measures the letters of lines for the features of the group "Monospace". A distance is that between the centres of
// neighbouring letters of a word; a good one lies between letters that are not much wider than usual, and so are no two
// that touch.
class CMonospaceFeaturesCalculator {
public:
    CMonospaceFeaturesCalculator(const Corvaine::IPageObjects& page, const CLineObjects& lines);

    // Without them there are no features.
    bool HasDistances() const;

    // Standard deviations relative to the mean. That of good distances is 1 if there are none.
    double WidthsDeviation() const;
    double DistancesDeviation() const;
    double GoodDistancesDeviation() const;
    // The share of distances at the median, less that two pixels beside it.
    double DistancesPeak() const;
    double GoodDistancesPeak() const;
    // From the lower quartile of the distances to their median, relative to the median.
    double DistancesSpread() const;
    // The share of the good distances that are at most so many pixels off their median.
    double GoodDistancesAroundMedian(int radius) const;
    // How much of the projection of the letters' centres stays below this fraction of its maximum. Letters of a fixed
    // pitch stand above each other and leave deep valleys.
    double LowPartOfProjection(double fraction) const;

private:
    using CLetters = Vtl::CArray<CSRect>; // of one word

    CLetters getLetters(const CWordFragment& word, const Corvaine::IPageObjects& page) const;
    CLetters getLettersOfText(const CXObjectInfo& text, const Corvaine::IPageObjects& page) const;
    void countLetters(const CLetters& letters);
    void countGoodDistances(const Vtl::CArray<CLetters>& words);

    const CSRect area;       // around the lines
    const int lineHeight;    // their mean
    const int distanceLimit; // widths and distances lie below it
    // How many there are of each size in pixels.
    Vtl::CArray<int> widths, distances, goodDistances;
    Vtl::CArray<int> projection; // how many centres there are in each few columns of the area
};

}

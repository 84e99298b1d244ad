#pragma once

#include "Lines/LineDocumentModelObject.h"

// Two halves of one line have their bodies in the same rows, and their tall letters and tails overhang those by the
// usual amount. Two lines that only stand side by side have little body in common, so that much more overhangs it.

namespace Velmora {

// The rows of the small letters. A line less than twice as wide as high doesn't show them, and gives all its rows.
CSInterval GetBodyRange(const CLineDocumentModelObject& line);
// The body with all rows of the words that fill more than a third of it.
CSInterval GetExtendedRange(const CLineDocumentModelObject& line);

// Rates how well two lines would do as one.
class CLineShapeStatistics {
public:
    // Learns the usual overhang from those of the lines that are good and long.
    CLineShapeStatistics(const CLineObjects& lines, int resolution);

    // By what any font may have.
    CQuality GetLooseJoinQuality(const CLineDocumentModelObject& a, const CLineDocumentModelObject& b) const
    {
        return joinQuality(a, b, /*isStrict*/ false);
    }
    // By what these lines have, the more so the more lines there are.
    CQuality GetStrictJoinQuality(const CLineDocumentModelObject& a, const CLineDocumentModelObject& b) const
    {
        return joinQuality(a, b, /*isStrict*/ true);
    }

private:
    CQuality joinQuality(const CLineDocumentModelObject& a, const CLineDocumentModelObject& b, bool isStrict) const;
    CQuality overhangQuality(const Vtl::rational& overhang, const Vtl::rational& ownOverhang, bool isStrict) const;

    const int tolerance;            // pixels
    Vtl::rational greatestOverhang; // in body heights, without outliers
    CQuality trust;                 // in that value
};

}

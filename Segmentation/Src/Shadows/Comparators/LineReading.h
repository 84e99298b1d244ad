#pragma once

#include "Shadows/Comparators/ShadowComparisonContext.h"

// Doubtful lines are read: noise that looks like text can't be.

namespace Velmora {

// Whether the page's text can be told from noise by reading it, and may be read.
bool CanReadLines(const CShadowComparisonContext& context);

// Orientation: 0 text in rows, 1 and 2 text turned by that TRotationType.
Vtl::CPtr<Corvaine::CRecognizedText> ReadLine(
    const CShadowComparisonContext& context, const CLineFragment& line, int orientation);

// How far the recognizer's word is taken for it.
struct CReadingTrust {
    Vtl::rational MinConfidence, MaxConfidence;
    CQuality CategoryQualities[2]; // of words of the categories 1 and 2; others are the best
};
CQuality CalculateWordQuality(const Corvaine::CRecognizedVariant& word, const CReadingTrust& trust);

struct CLineReading {
    CQuality Quality = CQuality::WorstQuality;
    int Length = 0; // in characters
};
// Only words that count as text; none if the place doesn't read as exactly one line. Much that isn't text reads as a
// row of capital I, so these speak against a word.
CLineReading ReadText(
    const CShadowComparisonContext& context, const CLineFragment& line, int orientation, const CReadingTrust& trust);

}

#pragma once

#include "Lines/Extraction/Run.h"

// The phases of the lines extractor, by file. LinesExtractor.cpp has their order.

namespace Velmora::LinesExtraction {

// Kernels.cpp
// The kernels outside the excluded strips. Words that reach from one into the next are marked as tall.
void FindKernels(CRun& run);
void FindSingleKernel(CRun& run); // or none

// Growth.cpp
// A candidate for each kernel, with the letters that clearly lie on it.
void SeedCandidates(CRun& run);
// Letters that fit less well join a candidate that has come near them.
void GrowCandidates(CRun& run);
// Good words that are too high for a candidate join it if they stand right beside its own.
void AttachLargeNeighbours(CRun& run);

// NumeralLines.cpp
// Rows of CJK numerals join a candidate or become one.
void AddCjkNumeralLines(CRun& run);

// SmallFragments.cpp
void AttachDiacritics(CRun& run);
// Whatever stands where punctuation would goes to the nearest candidate.
void AttachPunctuation(CRun& run);
// Superscripts and subscripts.
void AttachSidePieces(CRun& run);
// Underscores between words.
void AttachUnderscores(CRun& run);

// Coverage.cpp
// The rows around the candidates that found no words become the first rejected strips.
void RejectRowsOfEmptyCandidates(CRun& run);
// A candidate whose words don't fill its range is rejected; the others' ranges are cut to their words.
void CheckCoverage(CRun& run);

// DropCaps.cpp
// They come by top and share no rows.
void FindDropCaps(CRun& run);

// TallFragments.cpp
void SplitTallFragments(CRun& run);

// Review.cpp
void MarkCandidatesOnTexture(CRun& run);
// Rejects candidates that make poor lines or lie under something else.
void ReviewLineQualities(CRun& run);

// Absorption.cpp
// Bullets that were taken for a vertical row of dots, one before each line.
void AbsorbDottedColumns(CRun& run);
// Bullets that the source document has as drawings.
void AttachVectorImages(CRun& run);
void AbsorbUnderlines(CRun& run);

}

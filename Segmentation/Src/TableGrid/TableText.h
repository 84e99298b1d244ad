#pragma once

#include "Platform/Document/ObjectsExtraction.h"
#include "Toolset/Src/Geometry/Intervals.h"

// What counts as text in a table, and what text says about its rows and columns. Heights are the usual ones of the
// table's text, in pixels; -1: unknown.

namespace Velmora {

// What is text? Who judges a table asks IsTextLine and IsTextWord: what isn't text there is a drawing. Who makes a
// table, or measures its text, builds only on reliable words and lines.

// Text qualities of words. Between both the height decides.
struct CTextWordLimits {
    CQuality MaxDoubtful{896}; // above: surely text
    CQuality MinDoubtful{512}; // below: surely none
};

// Whether a line, or a word, looks like text of about the height.
bool IsTextLine(const CLineFragment& line, int height, const CTextWordLimits& limits = {});
// Of a word that is a line of its own more is asked: it must not be a mark.
bool IsTextWord(const CWordFragment& word, bool isOnlyWord, int height, const CTextWordLimits& limits = {});
// Whether a word is a single blot of the shape of a square, such as a bullet or a check box. Of a text of known height
// it is no speck.
bool IsFilledSquareMark(const CWordFragment& word, int height);

// Clean letters, and no mark.
bool IsReliableWord(const CWordFragment& word);
// All lines but those of a single word that isn't reliable.
bool IsReliableLine(const CLineFragment& line);
bool IsReliableLineOfHeight(const CLineFragment& line, int height);

// For comparators of cells, each with a limit of its own.
bool HasLineWithTextQualityAtLeast(const CLines& lines, CQuality quality);

// Of the reliable lines among these; longer ones weigh more. -1: there is none.
// The mean height, without lines that are lower than the minimum.
int CalculateMeanLineHeight(const CLines& lines, int minHeight);
// The median height of the words' kernels.
int CalculateMedianKernelHeight(const CLines& lines);

// Around the text lines; all zeros without any.
CSRect GetTextLinesRect(const CLines& lines, int height);
// The highest band between text lines that none of them reaches into; -1: there is none.
int GetMaxInterlineGap(const CLines& lines, int height);

// Those that overlap the rectangle. If these are all, the answer is the same collection.
Vtl::CPtr<const CLineFragments> SelectLinesInTableRect(
    const Vtl::CPtr<const CLineFragments>& lines, const CSRect& rect);

// All places where a table may be cut between columns: gaps between the words of a line, white rectangles between
// lines, and, if asked for, gaps in the projection of all lines. Unsorted; they may overlap.
CIntervals CollectWhiteIntervals(const CLines& lines, bool withLineGaps);

}

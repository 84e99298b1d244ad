#pragma once

#include "Lines/LineDocumentModelObject.h"
#include "Separators/UnderlineExpert.h"

#include <span>

// What is usual among some lines. Pixels; of two values in the middle the greater is the median.

namespace Velmora {

// By the far side of their ranges: the order in which lines follow each other, whatever their direction.
void SortLinesByBottom(CLineObjects& lines);

// -1 without lines.
int GetMedianLineHeight(std::span<const Vtl::CPtr<CLineDocumentModelObject>> lines);
// Each line counts by its quality, but even the worst ones a little. Without lines 6 points.
int GetTypicalLineHeight(const CLineObjects& lines, int resolution);
// From each line to the next; they must be sorted by bottom. -1 with fewer than two.
int GetMedianInterlineDistance(const CLineObjects& lines);

// For the underline expert. The line lends its words.
CTextRectInfo DescribeLine(const CLineDocumentModelObject& line);

}

#pragma once

#include "BusinessPages/BusinessLetter/Letter.h"

// How much a page looks like a letter. The factors are independent of each other.

namespace Velmora {

// Addresses and dates stand side by side, in how many of these rows above the body? Between the texts of the body, and
// below it, formulas and tables do so on any page.
int CountSharedRows(CSInterval rows, const CParagraphs& paragraphs, const CBusinessObjects& objects);

// By the places of its texts: little beside the body, a body that begins in the upper half, dense ink only around it.
CQuality CalculateLetterLayoutQuality(const CLetter& letter);
// By its rules, which are few: several below each other make a form or a table.
CQuality CalculateLetterSeparatorsQuality(const CLetter& letter);
// By how little text it leaves out.
CQuality CalculateLetterTextQuality(const CLetter& letter);
// By its body, and by what is around that.
CQuality CalculateLetterBodyQuality(const CLetter& letter);

}

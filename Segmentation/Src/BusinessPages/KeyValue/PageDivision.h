#pragma once

#include "BusinessPages/KeyValue/KeyValuePage.h"

namespace Velmora {

// A page from top to bottom.
struct CKeyValueDivision {
    Vtl::CArray<CSRect> Zones; // with keys and values
    Vtl::CArray<CSRect> Bands; // of other text, by top
};

// Lines may be cut where a key with a colon runs into its value.
CKeyValueDivision DivideKeyValuePage(const CKeyValuePage& page);

// For those who divide zones further.

// Without the rows at both ends in which no text stands. Long rules stay.
CSInterval TrimToText(const CKeyValuePage& page, CSInterval rows);
// Both are ordered by top; of equal ones the added come first.
void MergeByTop(const Vtl::CArray<CSRect>& added, Vtl::CArray<CSRect>& rects);

}

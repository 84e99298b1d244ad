#pragma once

#include "BusinessPages/KeyValue/KeyValuePage.h"

// The gap between keys and values: a valley in the profile that counts for each column of the page how much text covers it.

namespace Velmora {

struct CKeyValueGap {
    CSInterval Columns; // of the page
    CQuality Quality;
    bool HasRival; // another deep valley, away from it: the page has several pairs of columns, or is a table
};
// The cells of the profile are the columns of the page's rectangle. None: it has no such valley, or only at the sides of
// the text.
std::optional<CKeyValueGap> FindKeyValueGap(const CKeyValuePage& page, const Vtl::CArray<int>& columnsProfile);

// Rules and white gaps that run down beside the gap speak for columns of a table or a text.
CQuality RateColumnsBesideGap(const CKeyValuePage& page);

}

#pragma once

#include "BusinessPages/KeyValue/KeyValueText.h"

namespace Velmora {

// The gap between keys and values: a valley in the profile of the text's columns.
struct CKeyValueGap {
    CSRect Rect;           // as high as the text; never empty
    CQuality Quality;      // how clear it is
    CQuality PlaceQuality; // by where it lies, and by rules and other gaps that run down the page

    CQuality GetTotalQuality() const { return PlaceQuality * Quality; }
};

// None: the text has no such valley, or only at its sides, or one that speaks for columns of a table or a text.
std::optional<CKeyValueGap> FindKeyValueGap(const CKeyValueText& text);

}

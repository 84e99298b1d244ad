#pragma once

#include "BusinessPages/KeyValue/KeyValuePage.h"
#include "Text/Paragraphs/ParagraphDocumentModelObject.h"

namespace Velmora {

// The text between, above and below the key-value zones.
struct CKeyValueOtherText {
    CParagraphs Paragraphs;
    CQuality Quality = CQuality::BestQuality;          // how much it looks like ordinary text
    CQuality LeftoversQuality = CQuality::BestQuality; // how little of it joined no line
};

// Reads bands of text, and zones of light text on dark ground.
CKeyValueOtherText ReadOtherText(
    const CKeyValuePage& page, const Vtl::CArray<CSRect>& bands, const Vtl::CArray<CSRect>& invertedZones);

// What something costs that was left out, by its size and by how surely it is text: at most half.
CQuality RateLeftover(const CWordFragment& word, int lineHeight);

}

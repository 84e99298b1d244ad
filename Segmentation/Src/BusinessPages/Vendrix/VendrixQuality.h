#pragma once

#include "BusinessPages/Vendrix/VendrixFrame.h"
#include "Tables/TableDocumentModelObject.h"

namespace Velmora {

// What is known so far of a page that may be made so.
struct CVendrixFindings {
    int Resolution = 0;
    CSRect Content; // what the ink of the page covers
    std::optional<CVendrixFrame> Frame;
    std::optional<CTables> Tables;                 // those of the frame
    CQuality PartsQuality = CQuality::BestQuality; // of the readings of what is around them
};

// How good the reading of the page can still be. It only falls as more becomes known.
CQuality RateVendrixPage(const CVendrixFindings& found);

}

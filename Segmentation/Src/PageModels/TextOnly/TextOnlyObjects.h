#pragma once

#include "Charts/ChartDocumentModelObject.h"
#include "PageModels/TextOnly/TextOnlyLines.h"
#include "Pictures/ScreenshotDocumentModelObject.h"
#include "Tables/TableDocumentModelObject.h"

namespace Velmora::TextOnly {

// What is on a page beside its text.
struct CPageObjectsFound {
    CPictureObjects Pictures;
    CTables Tables; // these and the following: of the emergency variant
    CChartObjects Charts;
    CScreenshotObjects Screenshots;

    bool IsEmpty() const { return Pictures.empty() && Tables.empty() && Charts.empty() && Screenshots.empty(); }
    // Those of tables, charts and screenshots.
    Vtl::CArray<CSRect> GetRects() const;
    // Also the pictures with their shapes.
    CRegions GetRegions() const;
};

// Of tables, charts and screenshots in one place one stays, and pictures keep out of it.
CPageObjectsFound FindObjects(const CDocumentModelContext& context, const CLineFragmentPtrs& lines, bool isEmergency);

}

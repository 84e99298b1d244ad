#pragma once

#include "Platform/Document/ObjectsExtraction.h"
#include "Platform/Document/PageObjects.h"
#include "Toolset/Src/Numbers/Histogram.h"

namespace Velmora::Kernels {

// An area of the page as the search for its lines sees it: its words, and how much of their ink lies in each row.
// All rows are those of the page.
class CProfiledArea {
public:
    // The array is lent.
    CProfiledArea(const Corvaine::IPageObjects& page, bool isInverted, const CSRect& rect, const CWords& words);

    const CSRect Rect;
    const CWords& Words;
    const int Resolution, LanguageGroup;
    const bool IsSynthetic;

    // These scripts have so much ink between their lines that they need limits of their own.
    bool IsArabicOrBurmese() const;

    // A cell for each of the rows top to bottom - 1 of the area: its black pixels, and its black runs, smoothed.
    CHistogramView GetPixels(int top, int bottom) const { return getRows(pixels, top, bottom); }
    CHistogramView GetRuns(int top, int bottom) const { return getRows(runs, top, bottom); }

    // The words that begin above bottom and end below top.
    CWords FindWords(int top, int bottom) const;

private:
    void countInk(const CExtendedRleImage& image);
    CHistogramView getRows(CHistogramView profile, int top, int bottom) const;

    Vtl::CArray<int> pixels, runs;
    CRectangularAreasMapBody wordsMap;
};

}

#pragma once

#include "Pictures/ScreenshotDocumentModelObject.h"

namespace Velmora {

// What is written around a screenshot to explain it.
struct CCallout {
    Vtl::CPtr<CScreenshotDocumentModelObject> Screenshot;
    CAdditionalTextBlocks Texts;      // never empty
    Vtl::CArray<CSRect> PointerRects; // the lines that lead from the screenshot to them, piece by piece
};

// Finds the callouts of screenshots: texts that lines join to them. Where no drawing reaches out of a screenshot
// upwards or downwards, there are none.
class CCalloutsFinder {
public:
    // All is lent: the text lines of the region, the height of a usual one in pixels, and the frames that were found in
    // it, whose sides are no such lines.
    CCalloutsFinder(const Corvaine::IPageObjects& page, const Image::IRegion& region, const CLineFragments& lines,
        int textHeight, const CSeparatorsBoxes& frames)
        : page(page), content(*page.GetContent()), region(region), lines(lines), textHeight(textHeight), frames(frames)
    {
    }

    // At most one for each screenshot, in their order.
    Vtl::CArray<CCallout> Find(const CScreenshotObjects& screenshots) const;

private:
    using CCallouts = Vtl::CArray<CCallout>;

    bool hasProtrudingDrawing(const CScreenshotObjects& screenshots) const;
    CCallouts findPointers(const CScreenshotObjects& screenshots) const;
    CAdditionalTextBlocks buildTextBlocks(const CCallouts& callouts, const CScreenshotObjects& screenshots) const;
    void attachTexts(CAdditionalTextBlocks& blocks, CCallouts& callouts) const;
    void attachMarkers(CCallout& callout) const;
    Vtl::CPtr<const CWordFragment> findSignsOnMarker(const CSRect& spot) const;
    CQuality calculateQuality(const CCallout& callout) const;

    const Corvaine::IPageObjects& page;
    const CPageContent& content;
    const Image::IRegion& region;
    const CLineFragments& lines;
    const int textHeight;
    const CSeparatorsBoxes& frames;
};

}

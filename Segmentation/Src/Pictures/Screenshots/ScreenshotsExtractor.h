#pragma once

#include "Pictures/ScreenshotDocumentModelObject.h"
#include "Pictures/Screenshots/ScreenshotsSearch.h"

namespace Velmora {

struct CScreenshotFrames;

// Finds pictures of program windows in a region of a page: frames with a title bar whose inside doesn't read like
// print.
//
//     const CScreenshotObjects screenshots = CScreenshotsExtractor(page, region, textHeight).Extract(CQuality(512));
class CScreenshotsExtractor {
public:
    // The region is lent. The text height is that of a usual line in it, in pixels and positive. The texts in the
    // windows are left out unless they are asked for; those of their callouts always come with them.
    CScreenshotsExtractor(
        const CPagePtr& page, const Image::IRegion& region, int textHeight, bool shouldFetchText = false)
        : search(page, region, textHeight), shouldFetchText(shouldFetchText)
    {
    }

    // Those that reach the quality. Of two that share rows, the better one is there.
    CScreenshotObjects Extract(CQuality minQuality) const;
    // The one with the greatest rectangle, whatever its quality; null: there is none.
    Vtl::CPtr<CScreenshotDocumentModelObject> ExtractLargest() const;

private:
    CScreenshotObjects collectCandidates(CScreenshotFrames& frames) const;
    void eraseFramesWithoutPicture(const CScreenshotObjects& found, CSeparatorsBoxes& frames) const;
    void findButtons(const CScreenshotObjects& screenshots) const;
    void attachCallouts(const CScreenshotObjects& screenshots, const CScreenshotFrames& frames) const;
    void fetchTexts(const CScreenshotObjects& screenshots) const;

    const CScreenshotsSearch search;
    const bool shouldFetchText;
};

}

#pragma once

#include "Pictures/PictureDocumentModelObject.h"
#include "Platform/Document/ObjectsExtraction.h"

namespace Velmora {

// What can be asked about a part of the page.
enum class TPictureQuestion {
    IsPictureNotText,
    IsDescriptive // a picture with content: no blot, no dark border, no ornament
};

struct CPictureClassifierOptions {
    // Also judges the free space around the part, in text heights: the worst up to MinMargin, the best from MaxMargin
    // on.
    bool UseMargins = false;
    Vtl::rational MinMargin = 1, MaxMargin = 2;
    bool UseVertWords = false; // vertical text is text, too, when the free space is measured
};

// Tells how probably a part of the page is a picture. It serves one page, which is lent, and many questions.
class CPictureClassifier {
public:
    explicit CPictureClassifier(const Corvaine::IPageObjects& page, CPictureClassifierOptions options = {});
    ~CPictureClassifier();

    // The region is in page coordinates. If it shows nothing of the source image: internal error.
    CQuality EstimatePictureProbability(const Image::IRegion& region, TPictureQuestion question) const;

private:
    struct CMarginImages;

    CQuality estimateByClassifier(const Image::IRegion& region, TPictureQuestion question) const;
    CQuality estimateByMargins(const Image::IRegion& region) const;
    const CMarginImages& getMarginImages() const;

    const Corvaine::IPageObjects& page;
    const CPictureClassifierOptions options;
    mutable std::unique_ptr<const CMarginImages> marginImages; // made when first needed
};

// The page's ink without that of the lines that are likely text.
Vtl::CPtr<Image::IImage> CreateNonTextImage(const CPageContent& content, const CLines& lines);

// The ink of some components, taken together.
struct CInkCounts {
    int BlackPixels = 0;
    int Runs = 0; // horizontal and vertical ones
    bool operator==(const CInkCounts&) const = default;
};

// That of the components which lie in the picture's rectangle and touch its region.
CInkCounts CountObjectsInsideRegion(const CRasterComponents& components, const CPictureRegion& picture);
// Lets the picture know how much of its ink is drawn.
void CountDrawnInk(const CPageContent& content, CPictureDocumentModelObject& picture);

}

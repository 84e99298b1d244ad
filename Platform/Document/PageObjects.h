#pragma once

#include "Platform/Document/LanguageInfo.h"
#include "Platform/Document/Recognizer.h"
#include "Platform/Document/TextOrientation.h"
#include "Platform/Image/Image.h"
#include "Platform/Objects/PageContent.h"

namespace Corvaine {

class CPageView;

struct CPageSettings {
    Vtl::CPtr<const ILanguageInfo> LanguageInfo = nullptr; // null: no languages
    bool IsPhoto = false;                                  // taken with a camera
    bool IsSynthetic = false;                              // rendered from a document; can't be a photo, too
    // A page whose lines slant is set upright first, and what a scan shows around the sheet is cut off.
    bool ShouldDeskew = false;
    bool IsRecognitionDisabled = false; // no text is read where it would be on most pages: in titles, and in shadows
};

// A page as the analysis receives it: the objects found on it, its images and what the host knows about it.
//
// What can't be read as it stands (vertical text, text from right to left, skewed or light text) is read on a derived
// page: objects of their own, found in a turned, mirrored, deskewed or inverted part of this page. Each page has its
// own coordinates, in which its content lies; source-image coordinates are common to all pages derived from one source.
class IPageObjects : public virtual Vtl::IObject {
public:
    // The image's resolution is at least 72 dpi and the same on both axes, its sides are 1 to 32,767 pixels long.
    static Vtl::CPtr<IPageObjects> Create(const Vtl::CPtr<Image::IImage>& image, const CPageSettings& settings = {});
    // For objects that were not found in an image. Images that the content lacks are made: a white page, for one.
    static Vtl::CPtr<IPageObjects> Create(
        const Vtl::CPtr<Velmora::CPageContent>& content, const CPageSettings& settings = {});
    ~IPageObjects() override;

    const Vtl::CPtr<const Velmora::CPageContent>& GetContent() const { return content; } // never null
    const Vtl::CPtr<const ILanguageInfo>& GetLanguageInfo() const;                       // never null

    bool IsSourceImageSynthetic() const;
    bool IsSourceImagePhoto() const;
    bool HasSourceObjects() const; // the source document's own pictures, texts or drawings are in the content
    bool IsRecognitionDisabled() const;
    // Degrees by which this page, or the one that it derives from, was turned to stand upright. 0: neither was. A page
    // derived deskewed tells how far it was turned then.
    Vtl::rational GetSkewAngle() const;

    // The source's images, in source coordinates. Black-and-white is always there, gray unless the source is
    // black-and-white, colour if the source has it; else null.
    Vtl::CPtr<Image::IImage> GetImage(Image::TImageType type) const;
    Vtl::CPtr<Image::IImage> GetBestAvailableImage() const; // colour, else gray, else black-and-white
    Vtl::CRect GetSourceRect() const;                       // that of these images
    unsigned char GetPageDarkness() const;                  // of the background: 0 white, 255 black

    // In place, from source to page coordinates and back: a Vtl::CRect, a Vtl::CPoint or an Image::IRegion.
    template<class T>
    void ConvertToPage(T& place) const;
    template<class T>
    void ConvertToSource(T& place) const;
    Vtl::CPtr<Image::IRegion> GetIntermediateRegion() const; // new: the whole page, in page coordinates
    Vtl::CPtr<Image::IRegion> GetAreaRegion() const; // new: what this page shows of the source, in its coordinates

    // A new page made of what this one shows in the region, which is given in source coordinates (nothing there:
    // internal error). It is inverted, mirrored left to right, turned (TRotationType) and deskewed, in this order,
    // starting from this page as it lies: what is vertical on a turned page is turned from there.
    Vtl::CPtr<IPageObjects> Derive(
        const Image::IRegion& region, int rotation, bool isMirrored, bool isDeskewed, bool isInverted) const;
    // The recogniser for this page, given that of the page which it derives from (null: none). On an inverted page it
    // takes dark text for light and light text for dark, as the source shows them.
    Vtl::CPtr<IRecognizer> CreateRecognizer(const Vtl::CPtr<IRecognizer>& recognizer) const;

private:
    struct CSource;

    IPageObjects(const Vtl::CPtr<const CSource>& source, std::unique_ptr<const CPageView> view,
        const Vtl::CPtr<const Velmora::CPageContent>& content);

    const Vtl::CPtr<const CSource> source;       // what all pages derived from one source share
    const std::unique_ptr<const CPageView> view; // what this page shows of it, and how
    const Vtl::CPtr<const Velmora::CPageContent> content;
    bool isInverted = false; // against the page that it derives from
};

}

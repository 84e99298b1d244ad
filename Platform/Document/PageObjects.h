#pragma once

#include "Platform/Document/LanguageInfo.h"
#include "Platform/Document/Recognizer.h"
#include "Platform/Image/Image.h"
#include "Platform/Objects/PageContent.h"

namespace Corvaine {

struct CPageSettings {
    Vtl::CPtr<const ILanguageInfo> LanguageInfo; // null: no languages
    bool IsPhoto = false, IsSynthetic = false;   // both: internal error
};

class IPageObjects : public virtual Vtl::IObject {
public:
    // From an image (Image::IImageServices::LoadImage reads a file), or, for tests, from hand-made content.
    static Vtl::CPtr<IPageObjects> Create(const Vtl::CPtr<Image::IImage>& image, const CPageSettings& settings = {});
    static Vtl::CPtr<IPageObjects> Create(
        const Vtl::CPtr<Velmora::CPageContent>& content, const CPageSettings& settings = {});

    const Vtl::CPtr<const Velmora::CPageContent>& GetContent() const; // never null, always the same objects
    const Vtl::CPtr<const ILanguageInfo>& GetLanguageInfo() const;    // never null

    bool IsSourceImageSynthetic() const;
    bool IsSourceImagePhoto() const;
    bool HasSourceObjects() const;
    bool IsRecognitionDisabled() const { return false; }
    Vtl::rational GetSkewAngle() const; // degrees, 0: not deskewed

    Vtl::CPtr<Image::IImage> GetImage(Image::TImageType type) const; // source image, may be null
    Vtl::CPtr<Image::IImage> GetBestAvailableImage() const;          // colour, else gray, else black-and-white
    unsigned char GetPageDarkness() const;                           // "page measure": best image, GetRegionStatistics

    template<class T>
    void ConvertToPage(T& place) const; // Vtl::CRect, Vtl::CPoint, Image::IRegion
    template<class T>
    void ConvertToSource(T& place) const;
    Vtl::CPtr<Image::IRegion> GetIntermediateRegion() const; // a new region: the page rectangle
    Vtl::CPtr<Image::IRegion> GetAreaRegion() const;         // a new region: what these objects cover, source

    Vtl::CPtr<IPageObjects> Derive(
        const Image::IRegion& region, int rotation, bool isMirrored, bool isDeskewed, bool isInverted) const;
    Vtl::CPtr<IRecognizer> CreateRecognizer(const Vtl::CPtr<IRecognizer>& recognizer) const;
};

}

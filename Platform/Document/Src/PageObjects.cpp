/*
 * Turns a page image into a view cut and turned for analysis, has the objects on it found, and
 * answers questions about the page. The first Create stores the image in a CSource, adds the gray
 * and black-and-white ones that can be made from it, cleans them, cuts out the sheet and
 * straightens the view before findObjects runs; the second takes content that is already found.
 * Derive repeats the later steps on a copy of the view, while the CSource stays shared between a
 * page and those derived from it. Thus GetImage and GetPageDarkness speak of the source, and the
 * view's converter leads from its coordinates to the page's and back.
 */
#include "Platform/Document/PageObjects.h"

#include "Platform/Document/ForwardingRecognizer.h"
#include "Platform/Document/PageObjectsBuilder.h"
#include "Platform/Document/Src/PageObjects/Focus.h"
#include "Platform/Document/Src/PageObjects/Grain.h"
#include "Platform/Document/Src/PageObjects/LinkFrames.h"
#include "Platform/Document/Src/PageObjects/Paper.h"
#include "Platform/Document/Src/PageObjects/Sheet.h"
#include "Platform/Document/Src/PageView.h"
#include "Platform/Document/Src/StandardImages.h"
#include "Platform/Image/ImageServices.h"
#include "Platform/Image/Transformers.h"
#include "Platform/Language/LanguageGroup.h"
#include "Platform/Vantle/Registry.h"

#include <cmath>
#include <optional>

namespace Corvaine {

// What a page shares with the pages derived from it. An image that was neither given nor made is
// null.
struct IPageObjects::CSource : Vtl::IObject {
    explicit CSource(const CPageSettings& settings);

    CPageSettings Settings;
    Vtl::CPtr<Image::IImage> Images[3];                // by Image::TImageType
    // Mutable because pages hold the source as const and GetPageDarkness is const, too.
    mutable std::optional<unsigned char> PageDarkness; // measured at the first question
};

IPageObjects::CSource::CSource(const CPageSettings& settings) : Settings(settings)
{
    Vtl::CheckInternal(!settings.IsPhoto || !settings.IsSynthetic);
    // Filled in here so that Create and Derive can ask for the language group without a check for
    // null.
    if (!Settings.LanguageInfo)
        Settings.LanguageInfo = new ILanguageInfo;
}

static void checkImage(const Image::CImageInfo& info)
{
    // The largest side is also the largest short, the type in which MeasureOwners keeps row
    // numbers and the lengths of runs. Both resolutions must agree because the later steps reckon
    // with a single one.
    static constexpr int maxSide = 32767, minResolution = 72;
    Vtl::CheckInternal(0 < info.Width && info.Width <= maxSide && 0 < info.Height && info.Height <= maxSide);
    Vtl::CheckInternal(info.HorizontalResolution == info.VerticalResolution);
    Vtl::CheckInternal(info.HorizontalResolution >= minResolution);
}

static Vtl::CPtr<Image::IImage> convertToGray(const Vtl::CPtr<Image::IImage>& colorImage)
{
    Vtl::CPtr<Image::IImage> result;
    Vtl::CreateObject<Image::IImageTransformer>(u"Image.ColorityConversionToGrayTransformer")
        ->Transform(result, colorImage, nullptr, nullptr);
    return result;
}

// Without the grain, the gray paper and the blur that a scan or a photograph may have, and without frames around links.
static Vtl::CPtr<Image::IImage> cleanUp(const Vtl::CPtr<Image::IImage>& gray, int languageGroup)
{
    using namespace Velmora::PageObjects;
    // Read from the inside out: grain goes first, and the frames around links last. WhitenPaper is
    // given the untouched gray image besides the smoothed one.
    return EraseLinkFrames(SharpenBlurred(WhitenPaper(SmoothGrain(gray), *gray)), languageGroup);
}

// Square characters stand close together: their lines bear half the skew.
static bool isSkewed(double degrees, int languageGroup)
{
    // A turn of 0.4 degrees has a slope of about 0.007: enough to straighten a page of square
    // characters, too little for other scripts. The sign doesn't matter.
    const double maxSlope = Glossaro::IsHieroglyphicLanguageGroup(languageGroup) ? 0.005 : 0.01;
    return std::abs(std::tan(degrees * M_PI / 180)) >= maxSlope;
}

static Vtl::CPtr<Velmora::CPageContent> findObjects(const CPageView& view, int languageGroup, double skew)
{
    // A skew of 0 may mean a page that was straight or one that has been straightened; this flag
    // tells the builder which.
    const bool wasDeskewed = view.GetSkewAngle() != Vtl::rational();
    return Velmora::CPageObjectsBuilder::Build(view.GetBlackWhite(), view.GetGray(), languageGroup, skew, wasDeskewed);
}

Vtl::CPtr<IPageObjects> IPageObjects::Create(const Vtl::CPtr<Image::IImage>& image, const CPageSettings& settings)
{
    checkImage(image->GetInfo());
    const Vtl::CPtr<CSource> source(new CSource(settings));
    // The names follow the order of Image::TImageType, so storing the image by its type on the
    // next line sets one of them, and the other two are still null.
    auto& [blackWhite, gray, color] = source->Images;
    source->Images[image->GetType()] = image;
    // From here on a color page is treated like a gray one; the color image itself is just kept
    // for later questions.
    if (color)
        gray = convertToGray(color);
    const int languageGroup = source->Settings.LanguageInfo->GetLanguageGroup();
    // Null for a page that came in black and white: there is nothing to smooth, and its
    // black-and-white image stays as it was given.
    const Vtl::CPtr<Image::IImage> smooth = gray ? cleanUp(gray, languageGroup) : nullptr;
    if (smooth)
        blackWhite = Velmora::CPageObjectsBuilder::CreateBlackWhiteImage(smooth);

    // In the gray case cleanUp has already erased the link frames, so they are erased here just
    // for a black-and-white source.
    auto view = std::make_unique<CPageView>(
        smooth ? blackWhite : Velmora::PageObjects::EraseLinkFrames(blackWhite, languageGroup), smooth);
    const bool isScan = settings.ShouldDeskew && !settings.IsSynthetic;
    // The sheet is sought on the gray image before its cleaning, as whitened paper may no longer
    // differ from what surrounds it.
    const auto sheet = isScan ? Velmora::PageObjects::FindSheet(gray ? gray : blackWhite) : nullptr;
    if (sheet)
        view->CutOutSheet(*sheet);
    // Measured after the cut, so that what lies outside the sheet has no say in the angle.
    double skew = Velmora::CPageObjectsBuilder::FindSkew(view->GetBlackWhite());
    if (settings.ShouldDeskew && isSkewed(skew, languageGroup)) {
        // Deskew gets the measured angle and skew becomes 0, which is what findObjects must hear
        // of a straightened view. A skew below the limit is left in the view and passed on as
        // measured.
        view->Deskew(std::exchange(skew, 0));
        if (sheet) // without the corners that came in with the turn
            view->CutOutSheet(*sheet);
    }
    const auto content = findObjects(*view, languageGroup, skew);
    return new IPageObjects(source, std::move(view), content);
}

Vtl::CPtr<IPageObjects> IPageObjects::Create(
    const Vtl::CPtr<Velmora::CPageContent>& content, const CPageSettings& settings)
{
    // The content object itself is completed and kept, not a copy. No image is analysed here: the
    // content's own one becomes the black-and-white source, and there is no gray.
    Velmora::PageObjects::AddStandardImages(*content, /*grayImage*/ nullptr);
    const Vtl::CPtr<CSource> source(new CSource(settings));
    auto& blackWhite = source->Images[Image::IT_BlackWhite];
    blackWhite = content->ExtendedImage->GetImage();
    return new IPageObjects(source, std::make_unique<const CPageView>(blackWhite, nullptr), content);
}

// The page takes over the view for itself but shares the source.
IPageObjects::IPageObjects(const Vtl::CPtr<const CSource>& source, std::unique_ptr<const CPageView> view,
    const Vtl::CPtr<const Velmora::CPageContent>& content)
    : source(source), view(std::move(view)), content(content)
{
}

// Defined here, where CPageView is a complete type, as the unique_ptr needs for deleting it.
IPageObjects::~IPageObjects() = default;

const Vtl::CPtr<const ILanguageInfo>& IPageObjects::GetLanguageInfo() const
{
    return source->Settings.LanguageInfo;
}

bool IPageObjects::IsSourceImageSynthetic() const
{
    return source->Settings.IsSynthetic;
}

bool IPageObjects::IsSourceImagePhoto() const
{
    return source->Settings.IsPhoto;
}

bool IPageObjects::HasSourceObjects() const
{
    // A single kind that isn't empty is enough, and both text layers count.
    return !content->PictureFragments->IsEmpty() || !content->TextLayerFragments[0]->IsEmpty() ||
           !content->TextLayerFragments[1]->IsEmpty() || !content->VectorDrawings->IsEmpty();
}

bool IPageObjects::IsRecognitionDisabled() const
{
    return source->Settings.IsRecognitionDisabled;
}

Vtl::rational IPageObjects::GetSkewAngle() const
{
    return view->GetSkewAngle();
}

Vtl::CPtr<Image::IImage> IPageObjects::GetImage(Image::TImageType type) const
{
    // The image before cutting and turning, or null where the source has none of this type, such
    // as color for a gray page.
    return source->Images[type];
}

Vtl::CPtr<Image::IImage> IPageObjects::GetBestAvailableImage() const
{
    const auto& [blackWhite, gray, color] = source->Images;
    // GetSourceRect and GetPageDarkness use the result unchecked: they rely on both Create methods
    // having stored an image.
    return color ? color : gray ? gray : blackWhite;
}

Vtl::CRect IPageObjects::GetSourceRect() const
{
    return Image::GetImageRect(*GetBestAvailableImage());
}

unsigned char IPageObjects::GetPageDarkness() const
{
    // Optional rather than a special number, since 0 may be a true darkness. The whole source
    // image is measured, even for a page derived from a part of it, so one result serves them all.
    if (!source->PageDarkness) {
        const Vtl::CPtr<Image::IImage> image = GetBestAvailableImage();
        const auto services = Vtl::CreateObject<Image::IImageServices>(u"Image.ImageServices");
        source->PageDarkness =
            services->GetRegionStatistics(image, *Image::CreateRegion(Image::GetImageRect(*image))).Darkness;
    }
    return *source->PageDarkness;
}

template<class T>
void IPageObjects::ConvertToPage(T& place) const
{
    // Changes the place itself, from source to page coordinates.
    view->GetConverter().ConvertForward(place);
}
// The template's body is known in this source file alone, so other files can link to just the
// types listed here; a further type needs its own line.
template void IPageObjects::ConvertToPage(Vtl::CRect&) const;
template void IPageObjects::ConvertToPage(Vtl::CPoint&) const;
template void IPageObjects::ConvertToPage(Image::IRegion&) const;

template<class T>
void IPageObjects::ConvertToSource(T& place) const
{
    view->GetConverter().ConvertBackward(place);
}
template void IPageObjects::ConvertToSource(Vtl::CRect&) const;
template void IPageObjects::ConvertToSource(Vtl::CPoint&) const;
template void IPageObjects::ConvertToSource(Image::IRegion&) const;

Vtl::CPtr<Image::IRegion> IPageObjects::GetIntermediateRegion() const
{
    return Image::CreateRegion(content->GetPageRect());
}

Vtl::CPtr<Image::IRegion> IPageObjects::GetAreaRegion() const
{
    // A clone, so that callers may change the region without touching the view.
    return view->GetArea().Clone();
}

Vtl::CPtr<IPageObjects> IPageObjects::Derive(
    const Image::IRegion& region, int rotation, bool isMirrored, bool isDeskewed, bool isInverted) const
{
    // A copy, because this page must stay as it is.
    auto derivedView = std::make_unique<CPageView>(*view);
    if (isInverted)
        derivedView->CutAndInvert(region);
    else
        derivedView->Cut(region);
    // Turning follows the cut, so the region is meant in coordinates from before the turn.
    derivedView->Turn(rotation, isMirrored);
    double skew = Velmora::CPageObjectsBuilder::FindSkew(derivedView->GetBlackWhite());
    // Here the caller decides: unlike in Create, no least slope is asked for.
    if (isDeskewed)
        derivedView->Deskew(std::exchange(skew, 0));

    const auto derivedContent = findObjects(*derivedView, GetLanguageInfo()->GetLanguageGroup(), skew);
    const Vtl::CPtr<IPageObjects> page(new IPageObjects(source, std::move(derivedView), derivedContent));
    page->isInverted = isInverted;
    return page;
}

namespace {

// Text that is dark on an inverted page is light on the source image, which is what the recogniser reads.
class CInvertingRecognizer final : public CForwardingRecognizer {
public:
    using CForwardingRecognizer::CForwardingRecognizer;

    Vtl::CPtr<CRecognizedText> RecognizeRect(
        const Vtl::CRect& rect, bool isInverted, bool reserved, int orientation) override
    {
        // The rectangle passes unchanged; just the flag is flipped.
        return CForwardingRecognizer::RecognizeRect(rect, !isInverted, reserved, orientation);
    }
    void RecognizeCharacter(
        Vtl::CArray<CCharacterVariant>& variants, bool isInverted, bool reserved, const Vtl::CRect& rect) override
    {
        CForwardingRecognizer::RecognizeCharacter(variants, !isInverted, reserved, rect);
    }
};

}

Vtl::CPtr<IRecognizer> IPageObjects::CreateRecognizer(const Vtl::CPtr<IRecognizer>& recognizer) const
{
    // Callers get an object even without a recognizer of their own. The wrapper is put around it
    // for inverted pages, and others get back the one they gave.
    if (!recognizer)
        return new IRecognizer;
    return isInverted ? Vtl::CPtr<IRecognizer>(new CInvertingRecognizer(recognizer)) : recognizer;
}

}

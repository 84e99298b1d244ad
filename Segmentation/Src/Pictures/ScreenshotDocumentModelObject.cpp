/*
 * Collects what is known of a window and rates from it how much it looks like a screenshot. Each
 * setter stores its value and clears isCalculated, which closes the getters that go through
 * calculated(). CalculateQuality opens them again, after it has renewed the rectangles and then
 * the quality. A changed caption does this by itself, but only for an object that was already
 * calculated.
 */
#include "Pictures/ScreenshotDocumentModelObject.h"

#include "Platform/Tools/SelfRegister.h"
#include "Toolset/Src/Geometry/Rects.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

static Quillon::CSelfRegisterListNode screenshotIds;

CScreenshotDocumentModelObject::CScreenshotDocumentModelObject(const CSRect& contentRect, const CPagePtr& source)
    : CDocumentModelObject(DMOT_Screenshot, screenshotIds.GenerateId(), source), contentRect(contentRect)
{
}

Vtl::CPtr<CScreenshotDocumentModelObject> CScreenshotDocumentModelObject::CreateScreenshotObject(
    const CSRect& contentRect, const CPagePtr& source)
{
    return new CScreenshotDocumentModelObject(contentRect, source);
}

const CScreenshotDocumentModelObject& CScreenshotDocumentModelObject::calculated() const
{
    Vtl::CheckInternal(isCalculated);
    return *this;
}

bool CScreenshotDocumentModelObject::HasApprovedHeader() const
{
    return calculated().header.ApprovalQuality > 512;
}

void CScreenshotDocumentModelObject::SetFrameQuality(CQuality value)
{
    frameQuality = value;
    isCalculated = false;
}

void CScreenshotDocumentModelObject::SetHeader(const CScreenshotHeader& value)
{
    header = value;
    isCalculated = false;
}

void CScreenshotDocumentModelObject::SetInnerText(int height, CQuality value)
{
    Vtl::CheckInternal(height >= 1);
    innerTextHeight = height;
    innerTextQuality = value;
    isCalculated = false;
}

void CScreenshotDocumentModelObject::SetDarkness(unsigned char newGroundDarkness, unsigned char newPageDarkness)
{
    groundDarkness = newGroundDarkness;
    pageDarkness = newPageDarkness;
    isCalculated = false;
}

void CScreenshotDocumentModelObject::SetXPicture(
    const CWordFragment& fragment, const CXRasterImageObjectInfo& picture, const CSRect& rect)
{
    // Compared by address, so a copy of the picture's information fails the check. Only pointers
    // are kept: the picture and the fragment must outlive their use here.
    Vtl::CheckInternal(fragment.XInfo && std::ranges::any_of(fragment.XInfo->Items,
                                             [&](const auto& item) { return &*item == &picture; }));
    xPicture = &picture;
    xPictureRect = rect;
    if (Contains(GetRect(), fragment.GetRect()))
        linkedFragment = &fragment;
    isCalculated = false;
}

void CScreenshotDocumentModelObject::SetButtons(Vtl::CArray<CSRect> value)
{
    buttons = std::move(value);
    isCalculated = false;
}

void CScreenshotDocumentModelObject::AddInnerObject(Vtl::CPtr<CDocumentModelObject> object)
{
    innerObjects.Add(std::move(object));
    isCalculated = false;
}

void CScreenshotDocumentModelObject::AddAdditionalTextBlock(Vtl::CPtr<CUnconstrainedText> text)
{
    additionalTexts.Add(std::move(text));
    isCalculated = false;
}

void CScreenshotDocumentModelObject::CalculateQuality()
{
    if (isCalculated)
        return;
    // This rectangle leaves out inner objects and captions, while the one set next includes them.
    // Both must be ready before the rating, which reads GetRect() for the window's size.
    calculatedRect = contentRect | xPictureRect;
    SetRect(GetBoundingRect(innerObjects) | calculatedRect | GetCaptionsRect());
    quality = calculateQuality();
    isCalculated = true;
}

void CScreenshotDocumentModelObject::OnCaptionChanged()
{
    // The flag has to be cleared first, or CalculateQuality would return at once. If it wasn't
    // set, somebody is still filling the object and will calculate it later.
    if (std::exchange(isCalculated, false))
        CalculateQuality();
}

// Each factor is softened by what else speaks for a screenshot, above all by a picture of the source document.
CQuality CScreenshotDocumentModelObject::calculateQuality() const
{
    const bool isX = xPicture != nullptr;

    // The ground of a window is darker than paper.
    const int difference = groundDarkness - pageDarkness;
    // Without a picture the ground must be darker than the page, and by more on a dark page:
    // ground 40 on page 24 gives 16 - 2 = 14, beyond the upper end of 11. With one, a lighter
    // ground counts as well.
    const CQuality groundQuality = isX ? CalculateAscendingQuality(std::abs(difference), 0, 9)
                                       : CalculateAscendingQuality(difference - pageDarkness / 12, 3, 11);
    CQuality result = groundQuality | CQuality(isX ? 768 : 563);

    const CQuality sizeQuality = RateWindowSize(GetRect(), innerTextHeight);
    result = result * (isX ? sizeQuality | CQuality(512) : sizeQuality);

    CQuality approval = header.ApprovalQuality;
    // Only a header that is framed but not filled, in a window without a picture, has to pass this
    // extra factor.
    if (!isX && !header.IsStrip)
        result = result * (approval | CQuality(512) | CQuality(204));
    result = result * (approval * CQuality(256) | CQuality(isX ? 512 : 204) | header.StripQuality);
    // Raised only now, so that it helps against poor inner text but not in the factors above.
    if (isX && header.IsStrip)
        approval = approval | CQuality(128);
    // The cap keeps even a fully approved title bar from outweighing bad inner text.
    result = result * (std::min(approval, CQuality(512)) | innerTextQuality);
    result = result * (CQuality(isX ? 256 : 128) * (groundQuality * groundQuality) | frameQuality);

    // These bonuses come after all factors, so none of them can lower the result again. Buttons
    // count from two on, and only on a convincing ground.
    if (!innerObjects.empty())
        result = result | CQuality(256);
    if (GetButtonsCount() >= 2 && groundQuality > 512)
        result = result | CQuality(307);
    return result;
}

CQuality RateWindowSize(const CSRect& window, int textHeight)
{
    // Only the longer side counts. For text 20 pixels high the first ramp runs from 0 to 19 and
    // the second from 1280 to 5120, so a side of 800 lies in the good range of both.
    const int size = std::max(window.Width(), window.Height());
    return CalculateAscendingQuality(size, 0, textHeight - 1) *
           CalculateDescendingQuality(size, 64 * textHeight, 256 * textHeight);
}

}

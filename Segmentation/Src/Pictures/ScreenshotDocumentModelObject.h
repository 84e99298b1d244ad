#pragma once

#include "Pictures/PictureDocumentModelObject.h"
#include "Text/UnconstrainedText.h"

namespace Velmora {

// The title bar of a screenshot.
struct CScreenshotHeader {
    CSRect Rect;
    bool IsStrip = false;     // it is filled, not only framed
    CQuality StripQuality;    // its geometry
    CQuality ApprovalQuality; // how much its columns look like those of a title bar
};

// A picture of a program's window: a frame, mostly with a title bar, buttons and text. Who finds it sets what is known
// of it and then calls CalculateQuality, as does whoever changes it later, but for its captions: until then its readers
// are internal errors. Its rectangle goes around its inner objects and captions, too.
class CScreenshotDocumentModelObject : public CDocumentModelObject, public ICaptionedDocumentModelObject {
public:
    static Vtl::CPtr<CScreenshotDocumentModelObject> CreateScreenshotObject(
        const CSRect& contentRect, const CPagePtr& source);

    CQuality GetQuality() const { return calculated().quality; }
    CSRect GetCalculatedRect() const { return calculated().calculatedRect; } // with the source document's picture
    const CSRect& GetContentRect() const { return calculated().contentRect; }
    CQuality GetFrameQuality() const { return calculated().frameQuality; } // how well separators close its frame
    const CScreenshotHeader& GetHeader() const { return calculated().header; }
    int GetHeaderHeight() const { return calculated().header.Rect.Height(); }
    bool HasApprovedHeader() const;
    const CXRasterImageObjectInfo* GetXPicture() const { return calculated().xPicture; } // null: none
    // The word fragment that stands for that picture, or null.
    const CWordFragment* GetLinkedObject() const { return calculated().linkedFragment; }
    // How dark the ground of the window is, and that of the page: from 0 (white) to 255 (black).
    int GetGroundDarkness() const { return calculated().groundDarkness; }
    int GetPageDarkness() const { return calculated().pageDarkness; }
    int GetInnerTextHeight() const { return calculated().innerTextHeight; }

    // These can be read at any time.
    const CInnerObjects& GetInnerObjects() const { return innerObjects; } // the texts of its callouts
    const CUnconstrainedTexts& GetAdditionalTextBlocks() const { return additionalTexts; }
    const Vtl::CArray<CSRect>& GetButtons() const { return buttons; }
    int GetButtonsCount() const { return buttons.Size(); }

    void SetFrameQuality(CQuality value);
    void SetHeader(const CScreenshotHeader& value);
    void SetInnerText(int height, CQuality quality); // the height is positive
    void SetDarkness(unsigned char newGroundDarkness, unsigned char newPageDarkness);
    // The picture of the source document that it matches, one of those that the fragment stands for.
    void SetXPicture(const CWordFragment& fragment, const CXRasterImageObjectInfo& picture, const CSRect& rect);
    void SetButtons(Vtl::CArray<CSRect> value);
    void AddInnerObject(Vtl::CPtr<CDocumentModelObject> object);
    void AddAdditionalTextBlock(Vtl::CPtr<CUnconstrainedText> text);

    void CalculateQuality(); // does nothing when nothing has changed

private:
    CScreenshotDocumentModelObject(const CSRect& contentRect, const CPagePtr& source);

    const CScreenshotDocumentModelObject& calculated() const;
    CQuality calculateQuality() const;
    void OnCaptionChanged() override;

    const CSRect contentRect;
    CSRect xPictureRect, calculatedRect;
    CQuality frameQuality, quality;
    CScreenshotHeader header;
    const CXRasterImageObjectInfo* xPicture = nullptr;
    const CWordFragment* linkedFragment = nullptr;
    int innerTextHeight = -1;
    CQuality innerTextQuality = CQuality::BestQuality;
    unsigned char groundDarkness = 0, pageDarkness = 0;
    Vtl::CArray<CSRect> buttons;
    CInnerObjects innerObjects;
    CUnconstrainedTexts additionalTexts;
    bool isCalculated = false;
};

// How well a window of this size fits text of this height, in pixels.
CQuality RateWindowSize(const CSRect& window, int textHeight);

using CScreenshotObjects = Vtl::CArray<Vtl::CPtr<CScreenshotDocumentModelObject>>;

}

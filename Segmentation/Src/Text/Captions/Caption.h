#pragma once

#include "Text/Paragraphs/ParagraphDocumentModelObject.h"

#include <array>
#include <optional>

namespace Velmora {

// The text that names a picture, a table or the like. It is a value; copies share paragraphs and lines.
class CCaption {
public:
    // At least one paragraph, all calculated. They are measured once, here.
    explicit CCaption(CParagraphs paragraphs);
    explicit CCaption(Vtl::CPtr<CParagraphDocumentModelObject> paragraph);

    const CSRect& GetRect() const { return rect; }
    const CParagraphs& GetParagraphs() const { return paragraphs; } // as given
    const CLineObjects& GetLines() const { return lines; }          // of all paragraphs, by GetBottom
    // Medians in pixels, -1 if there is nothing to measure.
    int GetLineHeight() const { return lineHeight; }
    int GetInterlineDistance() const { return interlineDistance; }

    CQuality GetQuality() const { return quality; } // the best until it is set
    void SetQuality(CQuality value) { quality = value; }

private:
    CParagraphs paragraphs;
    CLineObjects lines;
    CSRect rect;
    int lineHeight = -1, interlineDistance = -1;
    CQuality quality = CQuality::BestQuality;
};

// Where a caption stands, seen from its object. So far captions are only sought above and below.
enum TCaptionSide { CS_Above, CS_Below, CS_Left, CS_Right };
inline constexpr TCaptionSide AllCaptionSides[] = {CS_Above, CS_Below, CS_Left, CS_Right};

// Second base of the model objects that may have a caption on each side; it holds these captions. From a
// CDocumentModelObject it is reached by dynamic_cast.
class ICaptionedDocumentModelObject {
public:
    bool HasCaption(TCaptionSide side) const { return captions[side].has_value(); }
    const CCaption& GetCaption(TCaptionSide side) const; // there must be one
    // Those that there are, in the order of the sides. Valid until one is set.
    Vtl::CArray<const CCaption*> GetCaptions() const;
    // Around all captions; empty without any.
    CSRect GetCaptionsRect() const;

    // Replaces the side's caption; std::nullopt removes it.
    void SetCaption(std::optional<CCaption> caption, TCaptionSide side);

protected:
    virtual ~ICaptionedDocumentModelObject() = default;

    // Called after each SetCaption: what the object has derived from its captions, such as its rectangle, is stale.
    virtual void OnCaptionChanged() = 0;

private:
    std::array<std::optional<CCaption>, std::size(AllCaptionSides)> captions;
};

}

/*
 * Gathers the lines of a caption's paragraphs and measures them once on construction, and holds at
 * most one caption for each side of an object. A change of caption ends in the object's own hook.
 */
#include "Text/Captions/Caption.h"

#include "Lines/LineMeasures.h"

namespace Velmora {

CCaption::CCaption(CParagraphs givenParagraphs)
    : paragraphs(std::move(givenParagraphs)), rect(GetBoundingRect(paragraphs))
{
    // The initializer list has run by now, so GetBoundingRect has met even an empty array.
    Vtl::CheckInternal(!paragraphs.empty());
    for (const auto& paragraph : paragraphs)
        lines.AppendArray(paragraph->GetLines());
    SortLinesByBottom(lines);
    lineHeight = GetMedianLineHeight(lines);
    interlineDistance = GetMedianInterlineDistance(lines);
}

CCaption::CCaption(Vtl::CPtr<CParagraphDocumentModelObject> paragraph) : CCaption(CParagraphs{std::move(paragraph)}) {}

const CCaption& ICaptionedDocumentModelObject::GetCaption(TCaptionSide side) const
{
    Vtl::CheckInternal(HasCaption(side));
    return *captions[side];
}

Vtl::CArray<const CCaption*> ICaptionedDocumentModelObject::GetCaptions() const
{
    Vtl::CArray<const CCaption*> present;
    for (const auto& caption : captions) {
        if (caption)
            present.Add(&*caption);
    }
    return present;
}

CSRect ICaptionedDocumentModelObject::GetCaptionsRect() const
{
    return GetBoundingRect(GetCaptions());
}

void ICaptionedDocumentModelObject::SetCaption(std::optional<CCaption> caption, TCaptionSide side)
{
    captions[side] = std::move(caption);
    // The new caption is stored first, so an override that asks for GetCaptionsRect gets the new
    // state.
    OnCaptionChanged();
}

}

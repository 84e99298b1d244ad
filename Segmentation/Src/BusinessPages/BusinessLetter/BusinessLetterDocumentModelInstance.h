#pragma once

#include "Models/DocumentModelInstance.h"
#include "Pictures/PictureDocumentModelObject.h"
#include "TextColumns/TextColumnDocumentModelObject.h"

namespace Velmora {

// A letter: its body, the paragraphs around it, and its seals and signatures as pictures.
class CBusinessLetterDocumentModelInstance final : public CDocumentModelInstance {
public:
    CBusinessLetterDocumentModelInstance(const CDocumentModelGenerator& generator, CQuality quality,
        CTextColumns columns, CParagraphs paragraphs, CPictureObjects pictures);

    const CTextColumns& GetTextColumns() const { return columns; }  // of the body, by top
    const CParagraphs& GetParagraphs() const { return paragraphs; } // around it
    const CPictureObjects& GetPictures() const { return pictures; }

    TDocumentModelKind GetKind() const override { return DMK_BusinessLetterModel; }
    void CollectObjects(CDocumentModelObjects& objects) const override;

private:
    Vtl::CPtr<CFoundLayout> BuildFoundLayout() const override;
    Vtl::CPtr<const Image::IRegion> BuildCoveredRegion() const override;

    const CTextColumns columns;
    const CParagraphs paragraphs;
    const CPictureObjects pictures;
};

}

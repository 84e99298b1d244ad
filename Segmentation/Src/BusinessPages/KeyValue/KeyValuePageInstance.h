#pragma once

#include "PageModels/SingleColumn/SingleColumnDocumentModelInstance.h"
#include "Text/Paragraphs/ParagraphDocumentModelObject.h"

namespace Velmora {

// A page as tables of keys and values, with the text between them and the incuts beside them.
class CKeyValuePageInstance final : public CDocumentModelInstance {
public:
    // At least one table; all have their qualities. The order of tables and paragraphs doesn't matter.
    CKeyValuePageInstance(const CDocumentModelGenerator& generator, CQuality quality, const CTableStructures& tables,
        const CParagraphs& paragraphs, CAnalyzedIncuts incuts);

    Vtl::CArray<const CTableStructure*> GetTableStructures() const;     // by top; they live as long as the instance
    const CDocumentModelObjects& GetObjects() const { return objects; } // tables and paragraphs, by top
    const CAnalyzedIncuts& GetIncuts() const { return incuts; }

    TDocumentModelKind GetKind() const override { return DMK_KeyValueModel; }
    void CollectObjects(CDocumentModelObjects& objects) const override;
    int GetMeanLineHeight() const override;

private:
    Vtl::CPtr<CFoundLayout> BuildFoundLayout() const override;
    Vtl::CPtr<const Image::IRegion> BuildCoveredRegion() const override;

    CDocumentModelObjects objects;
    const CAnalyzedIncuts incuts;
};

}

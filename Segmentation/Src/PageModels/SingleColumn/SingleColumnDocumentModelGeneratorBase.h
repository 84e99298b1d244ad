#pragma once

#include "Models/DocumentModelGenerator.h"
#include "PageModels/SingleColumn/SingleColumnDocumentModelInstance.h"

namespace Velmora {

// What the models that read a region as one column of text have in common: which regions they take, and how a column
// with its incuts becomes an instance.
class CSingleColumnDocumentModelGeneratorBase : public CDocumentModelGenerator {
public:
    // Their text must lie in the same place, too.
    bool IsEqualTo(const CDocumentModelGenerator& other) const override;

protected:
    // The part of the region in which its text stands, given the rectangle around it. False: it is empty.
    bool SetTextArea(const CSRect& textRect);
    // Whether the area has no gaps inside its rows, or the region cuts through nothing that it touches.
    bool IsFitForColumn(const Image::IRegion& area) const;

    // Has each incut analysed alone; those without a result of their own are dropped. The caller decides by the quality
    // whether to offer the instance. The alignment may speak for a column, too.
    Vtl::CPtr<CSingleColumnDocumentModelInstance> CreateInstance(
        const Vtl::CPtr<CTextColumnDocumentModelObject>& column, const CTextColumnIncuts& incuts,
        bool applyAlignmentBonus) const;

private:
    bool cutsNoObject() const;
    Vtl::CPtr<CDocumentModelInstance> analyzeIncut(const CTextColumnIncut& incut) const;
    CRegionPtr createIncutRegion(const CTextColumnIncut& incut) const;

    CRegionPtr textArea;
};

}

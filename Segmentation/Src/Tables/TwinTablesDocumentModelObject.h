#pragma once

#include "TableGrid/Structure/TableStructure.h"
#include "Text/Captions/Caption.h"

namespace Velmora {

// Two tables side by side in one frame; its rectangle goes around its captions, too.
class CTwinTablesDocumentModelObject : public CDocumentModelObject, public ICaptionedDocumentModelObject {
public:
    // The first is the left one. Both have a quality.
    CTwinTablesDocumentModelObject(const Vtl::CPtr<const CTableStructure>& first,
        const Vtl::CPtr<const CTableStructure>& second, const CPagePtr& source);

    const CTableStructure& GetFirstTable() const { return *first; }
    const CTableStructure& GetSecondTable() const { return *second; }
    // How good both tables are, how alike, and how good their captions.
    CQuality GetQuality() const;

private:
    void OnCaptionChanged() override;

    const Vtl::CPtr<const CTableStructure> first, second;
    const CQuality tablesQuality;
};

}

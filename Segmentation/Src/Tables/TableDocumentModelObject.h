#pragma once

#include "TableGrid/Structure/TableStructure.h"
#include "Text/Captions/Caption.h"

namespace Velmora {

// A table that was found, with its structure.
struct CTableRecord {
    Vtl::CPtr<const CTableStructure> Structure;
    CQuality Quality;                // of the table, not of its structure
    bool NeedsTableAnalysis = false; // its structure is a first guess

    const CSRect& GetRect() const { return Structure->GetRect(); }
};
using CTableRecords = Vtl::CArray<CTableRecord>;

// A table on the page; its rectangle goes around its captions, too.
class CTableDocumentModelObject : public CDocumentModelObject, public ICaptionedDocumentModelObject {
public:
    CTableDocumentModelObject(const CTableRecord& table, const CPagePtr& source);

    const CTableRecord& GetTable() const { return table; }
    CQuality GetQuality() const { return table.Quality; }

private:
    void OnCaptionChanged() override;

    const CTableRecord table;
};
using CTables = Vtl::CArray<Vtl::CPtr<CTableDocumentModelObject>>;

}

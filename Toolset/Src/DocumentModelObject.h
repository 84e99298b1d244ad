#pragma once

#include "Platform/Document/PageObjects.h"

namespace Velmora {

enum TDocumentModelObjectType {
    DMOT_Line,
    DMOT_DropCap,
    DMOT_RunningTitle,
    DMOT_Paragraph,
    DMOT_TextColumn,
    DMOT_Table,
    DMOT_TableOfContents,
    DMOT_Picture,
    DMOT_Screenshot,
    DMOT_Chart,
    DMOT_UnconstrainedText,
    DMOT_IndependentCellsAgglomerate,
    DMOT_HandwrittenMark,
    DMOT_NumberingColumn,
    DMOT_TwinTables,
    DMOT_Requisites,
    DMOT_SealSignature
};

// Whoever keeps something found on a page keeps the page.
using CPagePtr = Vtl::CPtr<const Corvaine::IPageObjects>;

// Base of everything that the analysis finds, from a line to a table. Each class numbers its objects with a static
// Quillon::CSelfRegisterListNode of its own, and sets their rectangles.
class CDocumentModelObject : public CRectangularObject {
public:
    TDocumentModelObjectType GetType() const { return type; }
    int GetId() const { return id; }
    // The page that it was found on; never null.
    const CPagePtr& GetSource() const { return source; }

protected:
    CDocumentModelObject(TDocumentModelObjectType type, int id, const CPagePtr& source)
        : type(type), id(id), source(source)
    {
    }

private:
    const TDocumentModelObjectType type;
    const int id;
    const CPagePtr source;
};

// Lets the ids of all classes start at 0 again.
void ResetInstanceCounters();

}

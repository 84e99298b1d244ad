#pragma once

#include "BusinessPages/Requisites/RequisitesPage.h"
#include "Tables/RequisitesDocumentModelObject.h"

namespace Velmora {

// What a search for requisites gives.
struct CRequisitesBlock {
    Vtl::CPtr<CRequisitesDocumentModelObject> Object;    // null: there are none
    CLineDocumentModelObject::CFragments Leftovers = {}; // words of its columns that are in no line
    CQuality ColumnsQuality = CQuality::BestQuality;     // how much the columns look like requisites
    bool HasTextAbove = true;
    bool CanFollowRequisites = false; // whether the page above may end with requisites, too
};

// The text of two columns, read apart; what belongs to the seals and signatures of each is left out.
struct CRequisitesColumnsText {
    std::array<CLineObjects, 2> Lines;
    CLineDocumentModelObject::CFragments Leftovers;
};
CRequisitesColumnsText ReadRequisitesColumns(const CRequisitesPage& page, const std::array<CRegionPtr, 2>& columns,
    const std::array<CSealsAndSignatures, 2>& seals);

}

#pragma once

#include "Text/Lists/TableOfContentsDocumentModelObject.h"
#include "TextColumns/TablesOfContents/ContentsCandidate.h"

namespace Velmora::Contents {

// Pairs titles and numbers to entries, finds their leaders, and takes lines above or below for captions if they stand
// apart. Null: a title stands beside several numbers or a number beside several titles, or there is no entry.
Vtl::CPtr<CTableOfContentsDocumentModelObject> CreateTable(const CSearch& search, const CCandidate& candidate);

// Leaves good tables that don't overlap, from the best to the worst.
void FilterTables(const CSearch& search, CTablesOfContents& tables);

}

#pragma once

#include "BusinessPages/KeyValue/KeyValuePage.h"
#include "TableGrid/Structure/TableStructure.h"

namespace Velmora {

// The best table of two columns that the zone can be read as, with its quality. The first one of a page may begin
// without a key. Null: there is none.
Vtl::CPtr<CTableStructure> BuildKeyValueTable(const CKeyValuePage& page, const CSRect& zone, bool isFirst);

}

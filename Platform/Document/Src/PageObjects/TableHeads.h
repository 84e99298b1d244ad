#pragma once

#include "Platform/Document/Src/PageObjects/Page.h"
#include "Platform/Objects/PageContent.h"

namespace Velmora::PageObjects {

// Makes one zone of the cells of a table's dark head, where nothing but white lines parts them. Returns the places
// of these heads.
Vtl::CArray<CSRect> JoinTableHeads(const CPage& page, CPageContent& content);

}

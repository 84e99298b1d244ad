#pragma once

#include "Platform/Objects/LineFragment.h"
#include "Platform/Objects/PageContent.h"
#include "TableGrid/TableColumnsBuilder.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

namespace Velmora {

// The table area whose column boundaries are sought, and what is known of it. Heights in pixels, above 0.
struct CColumnsSearch {
    CSRect TableRect;
    const CPageContent& Content;
    const CLineFragments& Lines;
    const CTableColumns& TableColumns; // by left
    CSeparatorVariants WhiteSeparators;
    int LineHeight, KernelHeight;
    bool IsTextTypeTwo, IsHieroglyphic;
    bool IsWordProfileMode; // columns are sought between words instead of lines
};

}

#pragma once

#include "PageModels/MultiColumn/MultyColumnDocumentModelInstance.h"

#include <span>

namespace Velmora {

// Text columns with the incuts that stand among them; lent by their instance.
struct CColumnsReading {
    Vtl::CArray<const CTextColumnDocumentModelObject*> Columns; // empty: the instance is no such reading
    std::span<const CAnalyzedIncut> Incuts;
};

// What a single-column or a multi-column instance consists of. Wrappers aren't looked through.
inline CColumnsReading GetColumnsReading(const CDocumentModelInstance& instance)
{
    if (const auto* single = dynamic_cast<const CSingleColumnDocumentModelInstance*>(&instance))
        return {{&single->GetTextColumn()}, single->GetIncuts()};
    if (const auto* several = dynamic_cast<const CMultyColumnDocumentModelInstance*>(&instance))
        return {{several->GetColumns().begin(), several->GetColumns().end()}, several->GetIncuts()};
    return {};
}

}

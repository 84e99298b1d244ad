#pragma once

#include "TextColumns/TextColumnDocumentModelObject.h"

// Questions to the objects of a column.

namespace Velmora {

// Those of one class, from the top.
template<class T>
Vtl::CArray<const T*> CollectObjects(const CTextColumnDocumentModelObject& column)
{
    Vtl::CArray<const T*> found;
    for (const auto& object : column.GetObjects()) {
        if (const auto* const member = dynamic_cast<const T*>(&*object))
            found.Add(member);
    }
    return found;
}

// Of anything that the analysis puts into a column.
CQuality GetObjectQuality(const CDocumentModelObject& object);

}

#pragma once

#include "TextColumns/TextColumnDocumentModelObject.h"

// Questions to the objects of a column.

namespace Velmora {

// Those of one class, in their order.
template<class T>
Vtl::CArray<const T*> CollectObjects(const CDocumentModelObjects& objects)
{
    Vtl::CArray<const T*> found;
    for (const auto& object : objects) {
        if (const auto* const member = dynamic_cast<const T*>(&*object))
            found.Add(member);
    }
    return found;
}
template<class T>
Vtl::CArray<const T*> CollectObjects(const CTextColumnDocumentModelObject& column)
{
    return CollectObjects<T>(column.GetObjects());
}

// Of anything that the analysis puts into a column.
CQuality GetObjectQuality(const CDocumentModelObject& object);

}

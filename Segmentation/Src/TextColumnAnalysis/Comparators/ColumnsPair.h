#pragma once

#include "TextColumns/TextColumnDocumentModelObject.h"

#include <span>

namespace Velmora {

// Two readings of one text column: what it may consist of, from top to bottom.
class CColumnsPair {
public:
    using CColumnPtr = Vtl::CPtr<const CTextColumnDocumentModelObject>;

    // Both are filled, and kept.
    CColumnsPair(CColumnPtr first, CColumnPtr second);

    const CTextColumnDocumentModelObject& GetFirst() const { return *first; }
    const CTextColumnDocumentModelObject& GetSecond() const { return *second; }
    CColumnsPair GetSwapped() const { return {second, first}; }

    // An object of one reading, and the row of the other one's objects that stand beside it. Where objects of a reading
    // overlap, there may be some in the row that have no height in common with it.
    struct CNeighbours {
        const CDocumentModelObject& Object;
        std::span<const Vtl::CPtr<const CDocumentModelObject>> Others;
    };
    // For each object of the first reading, from the top, and of the second.
    const Vtl::CArray<CNeighbours>& GetObjectsOfFirst() const { return ofFirst; }
    const Vtl::CArray<CNeighbours>& GetObjectsOfSecond() const { return ofSecond; }

private:
    CColumnPtr first, second;
    Vtl::CArray<CNeighbours> ofFirst, ofSecond; // they point into the columns
};

}

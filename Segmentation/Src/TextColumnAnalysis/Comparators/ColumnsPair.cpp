/*
 * Finds, for each object of two readings, the objects of the other reading beside it, in one joint
 * pass down both lists. The rows are index ranges first and then spans into the columns, which the
 * pair keeps alive.
 */
#include "TextColumnAnalysis/Comparators/ColumnsPair.h"

namespace Velmora {

namespace {

// A row of objects: their indices.
struct CRange {
    int Start = 0, End = 0;

    // An empty range takes the index as it is; otherwise the 0 it starts with would stay the
    // minimum. Adding 3 and then 4 gives 3 to 5, the end being exclusive.
    void Add(int i)
    {
        Start = Start < End ? std::min(Start, i) : i;
        End = std::max(End, i + 1);
    }
};

// An object with nothing beside it has the range 0 to 0 and gets an empty span.
Vtl::CArray<CColumnsPair::CNeighbours> pickNeighbours(
    const CDocumentModelObjects& objects, const Vtl::CArray<CRange>& ranges, const CDocumentModelObjects& others)
{
    Vtl::CArray<CColumnsPair::CNeighbours> neighbours;
    neighbours.Reserve(objects.Size());
    for (int i = 0; i < objects.Size(); ++i)
        neighbours.Add({*objects[i], std::span(others).subspan(ranges[i].Start, ranges[i].End - ranges[i].Start)});
    return neighbours;
}

}

CColumnsPair::CColumnsPair(CColumnPtr firstColumn, CColumnPtr secondColumn)
    : first(std::move(firstColumn)), second(std::move(secondColumn))
{
    Vtl::CheckInternal(first != nullptr && second != nullptr);
    const CDocumentModelObjects &a = first->GetObjects(), &b = second->GetObjects();
    Vtl::CArray<CRange> besideA(a.Size()), besideB(b.Size());
    int j = 0;
    for (int i = 0; i < a.Size(); ++i) {
        const CSRect& rect = a[i]->GetRect();
        while (j < b.Size() && b[j]->GetRect().bottom <= rect.top)
            ++j;
        for (; j < b.Size() && b[j]->GetRect().top < rect.bottom; ++j) {
            besideA[i].Add(j);
            besideB[j].Add(i);
        }
        // If a has objects at 0-10 and 10-30, and b at 0-20 and 20-30, the first stops at index 1.
        // Stepping back to 0 lets the second find 0-20 again.
        j = std::max(j - 1, 0); // the last one may reach down to the next object
    }
    ofFirst = pickNeighbours(a, besideA, b);
    ofSecond = pickNeighbours(b, besideB, a);
}

}

#pragma once

#include "Platform/Vantle/Array.h"

#include <iterator>
#include <list>

namespace Velmora {

// Builds objects from their pieces, greedily. Each seed in turn swallows what it can, first of the pieces after it,
// then of those before it, and tries again as long as it grows. The pieces are ordered so that the search in either
// direction can stop at the first one out of reach. T is any value that can be moved.
template<class T>
class CAbstractObjectBuilder {
public:
    virtual ~CAbstractObjectBuilder() = default;

    // The grown seeds and the pieces that nobody swallowed, in the prepared order.
    Vtl::CArray<T> Build(Vtl::CArray<T> pieces) const;

protected:
    virtual void Prepare(Vtl::CArray<T>& pieces) const = 0; // sorts them
    virtual bool IsSeed(const T&) const { return true; }
    virtual bool IsInForwardReach(const T& grown, const T& next) const = 0;
    virtual bool IsInBackwardReach(const T& grown, const T& previous) const = 0;
    // True: the grown object has taken in the candidate, which is dropped.
    virtual bool TryMerge(T& grown, T& candidate) const = 0;
    // Asked before a merge: whether the result moves to the candidate's place, to keep the pieces in order.
    virtual bool TakesPlaceOf(const T& /*grown*/, const T& /*candidate*/) const { return false; }

private:
    using CPieces = std::list<T>;
    using CPlace = typename CPieces::iterator;

    // All three tell whether anything was merged.
    bool growForward(CPieces& pieces, CPlace grown) const;
    bool growBackward(CPieces& pieces, CPlace grown) const;
    bool offer(CPieces& pieces, CPlace grown, CPlace candidate) const;
};

template<class T>
Vtl::CArray<T> CAbstractObjectBuilder<T>::Build(Vtl::CArray<T> pieces) const
{
    Prepare(pieces);
    CPieces list(std::make_move_iterator(pieces.begin()), std::make_move_iterator(pieces.end()));
    for (CPlace piece = list.begin(); piece != list.end(); ++piece) {
        for (bool mayGrow = IsSeed(*piece); mayGrow;)
            mayGrow = growForward(list, piece) || growBackward(list, piece);
    }
    return Vtl::CArray<T>(std::make_move_iterator(list.begin()), std::make_move_iterator(list.end()));
}

template<class T>
bool CAbstractObjectBuilder<T>::growForward(CPieces& pieces, CPlace grown) const
{
    bool hasGrown = false;
    for (CPlace next = std::next(grown); next != pieces.end() && IsInForwardReach(*grown, *next);)
        hasGrown |= offer(pieces, grown, next++);
    return hasGrown;
}

template<class T>
bool CAbstractObjectBuilder<T>::growBackward(CPieces& pieces, CPlace grown) const
{
    const auto before = [&](CPlace place) { return place == pieces.begin() ? pieces.end() : std::prev(place); };
    bool hasGrown = false;
    for (CPlace previous = before(grown); previous != pieces.end() && IsInBackwardReach(*grown, *previous);) {
        const CPlace candidate = previous;
        previous = before(candidate);
        hasGrown |= offer(pieces, grown, candidate);
    }
    return hasGrown;
}

template<class T>
bool CAbstractObjectBuilder<T>::offer(CPieces& pieces, CPlace grown, CPlace candidate) const
{
    const bool takesPlace = TakesPlaceOf(*grown, *candidate);
    if (!TryMerge(*grown, *candidate))
        return false;
    if (takesPlace)
        pieces.splice(candidate, pieces, grown);
    pieces.erase(candidate);
    return true;
}

}

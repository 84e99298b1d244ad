#pragma once

#include "Platform/Vantle/Array.h"

#include <algorithm>

namespace Tvo {

template<class TArc> // has int GetFrom() const, int GetTo() const
class CLdGraph {     // linear division graph; owns its arcs
public:
    CLdGraph(int first, int last) : first(first), outgoing(std::max(last - first + 1, 0)) {}
    virtual ~CLdGraph() = default;
    int GetFirst() const { return first; }
    int GetLast() const { return first + outgoing.Size() - 1; }
    void AddArc(Vtl::CPtrOwner<TArc> arc);
    int GetOutgoingArcsCount(int node) const { return outgoing[node - first].Size(); }
    TArc* GetOutgoingArc(int node, int i) const { return outgoing[node - first][i]; } // in the order added
    bool HasArc(int from, int to) const;

private:
    int first;
    Vtl::CArray<Vtl::CPointerArray<TArc>> outgoing;
};

}

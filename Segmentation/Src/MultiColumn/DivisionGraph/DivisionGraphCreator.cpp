#include "MultiColumn/DivisionGraph/DivisionGraphCreator.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

std::unique_ptr<CDivisionGraph> CreateDivisionGraph(const CDivisionWords&, int)
{
    NotBuiltYet("DivisionGraphCreator");
    return std::make_unique<CDivisionGraph>();
}

}

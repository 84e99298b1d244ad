#include "TableStructures/Generators/ExplicitSeparatorsTableStructuresGenerator.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

CExplicitSeparatorsTableStructuresGenerator::CExplicitSeparatorsTableStructuresGenerator(
    const CTableStructuresGeneratorsCommonParams&, bool)
{
}

CTableStructures CExplicitSeparatorsTableStructuresGenerator::Generate() const
{
    NotBuiltYet("TableStructures");
    return {};
}

}

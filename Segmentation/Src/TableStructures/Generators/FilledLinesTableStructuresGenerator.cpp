#include "TableStructures/Generators/FilledLinesTableStructuresGenerator.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

CFilledLinesTableStructuresGenerator::CFilledLinesTableStructuresGenerator(
    const CTableStructuresGeneratorsCommonParams&)
{
}

CTableStructures CFilledLinesTableStructuresGenerator::Generate() const
{
    NotBuiltYet("TableStructures");
    return {};
}

}

#include "TableStructures/Generators/SingleLineTableStructuresGenerator.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

CSingleLineTableStructuresGenerator::CSingleLineTableStructuresGenerator(const CTableStructuresGeneratorsCommonParams&)
{
}

CTableStructures CSingleLineTableStructuresGenerator::Generate() const
{
    NotBuiltYet("TableStructures");
    return {};
}

}

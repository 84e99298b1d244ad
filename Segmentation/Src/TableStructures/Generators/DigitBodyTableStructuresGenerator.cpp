#include "TableStructures/Generators/DigitBodyTableStructuresGenerator.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

CDigitBodyTableStructuresGenerator::CDigitBodyTableStructuresGenerator(const CTableStructuresGeneratorsCommonParams&) {}

CTableStructures CDigitBodyTableStructuresGenerator::Generate() const
{
    NotBuiltYet("TableStructures");
    return {};
}

}

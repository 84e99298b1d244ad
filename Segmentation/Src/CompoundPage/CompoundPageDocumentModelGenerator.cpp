#include "CompoundPage/CompoundPageDocumentModelGenerator.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

Vtl::CPtr<CDocumentModelInstance> CCompoundPageDocumentModelGenerator::GenerateNextInstance()
{
    NotBuiltYet("CompoundPage");
    SetExhausted();
    return nullptr;
}

}

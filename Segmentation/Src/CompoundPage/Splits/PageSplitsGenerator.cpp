#include "CompoundPage/Splits/PageSplitsGenerator.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

CPageSplits GeneratePageSplits(const CDocumentModelContext&, const CPageArea&, CPageAreaObjectTypes)
{
    NotBuiltYet("GeneratePageSplits");
    return {};
}

}

#include "CompoundPage/Areas/PageAreaObjectsBuilder.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

void BuildPageAreaObjects(const CDocumentModelContext& /*context*/, CPageArea& /*area*/)
{
    NotBuiltYet("objects of a page area");
}

}

#include "MultiColumn/StructureFinder/MultyColumnStructureFinder.h"

#include "MultiColumn/StructureFinder/FullIncuts.h"
#include "MultiColumn/StructureFinder/SideContours.h"
#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

CMultyColumnStructureFinder::CMultyColumnStructureFinder(CPagePtr page, CRegionPtr area, CColumnsAreaOptions options)
    : page(std::move(page)), region(std::move(area)), options(std::move(options))
{
}

CMultyColumnStructureFinder::~CMultyColumnStructureFinder() = default;

std::optional<CColumnsLayout> CMultyColumnStructureFinder::FindStructure(int, CSInterval)
{
    NotBuiltYet("MultyColumnStructureFinder");
    return std::nullopt;
}

}

#include "Tables/Extraction/TableVerticalSplitter.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

CTableVerticalSplitter::CTableVerticalSplitter(
    const Image::IRegion& region, const CPagePtr& page, const CTableStructure& table)
    : region(region), page(page), table(table)
{
}

CTableHypotheses CTableVerticalSplitter::Split(THypothesisSource, bool) const
{
    NotBuiltYet("Tables");
    return {};
}

auto CTableVerticalSplitter::SplitInTwo(const CTableSplitSigns&) const -> std::optional<CHalves>
{
    return std::nullopt;
}

}

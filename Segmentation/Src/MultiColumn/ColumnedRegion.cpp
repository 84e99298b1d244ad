#include "MultiColumn/ColumnedRegion.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

int CColumnedRegion::GetMinColumnWidth() const
{
    return std::min(std::max(2 * TextHeight, 3 * HorizontalSpacing), 8 * TextHeight);
}

std::optional<CColumnedRegion> MeasureColumnedRegion(const CDocumentModelContext&)
{
    NotBuiltYet("MultiColumn");
    return std::nullopt;
}

}

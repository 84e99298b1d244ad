#include "MultiColumn/ColumnedRegion.h"

namespace Velmora {

int CColumnedRegion::GetMinColumnWidth() const
{
    return std::min(std::max(2 * TextHeight, 3 * HorizontalSpacing), 8 * TextHeight);
}

}

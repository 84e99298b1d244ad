#include "CompoundPage/SplitJudges/PageSplitComparator.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

CPageSplitComparator::CPageSplitComparator(const CDocumentModelContext& context, const CPageArea& area)
    : context(context), area(area)
{
}

bool CPageSplitComparator::IsFirstBetter(const CPageSplit&, const CPageSplit&) const
{
    NotBuiltYet("PageSplitComparator");
    return true;
}

}

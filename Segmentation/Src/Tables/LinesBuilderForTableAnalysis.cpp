/*
 * Both functions return a new empty list of lines, never null, and leave region and page
 * untouched.
 */
#include "Tables/LinesBuilderForTableAnalysis.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

Vtl::CPtr<CLineFragments> BuildLinesForTableAnalysis(const Image::IRegion&, const CPagePtr&)
{
    NotBuiltYet("Tables");
    return new CLineFragments;
}

Vtl::CPtr<CLineFragments> BuildLinesAndFitRegion(Image::IRegion&, const CPagePtr&)
{
    return new CLineFragments;
}

}

#include "Shadows/TextKernel/AnotherPageTextKernelExtractor.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

CAnotherPageTextKernel ExtractAnotherPageTextKernel(
    const Image::IRegion&, const Corvaine::IPageObjects&, const CTextKernel&, const CTextKernelLines&)
{
    NotBuiltYet("ExtractAnotherPageTextKernel");
    return {};
}

}

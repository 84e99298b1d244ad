#include "Shadows/TextKernel/TextKernelExtractor.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

CTextKernel ExtractTextKernel(const Image::IRegion&, const Corvaine::IPageObjects&)
{
    NotBuiltYet("ExtractTextKernel");
    return {};
}

CTextKernel ExtractStripTextKernel(const Image::IRegion&, const Corvaine::IPageObjects&, const CTextKernelLines&)
{
    NotBuiltYet("ExtractStripTextKernel");
    return {};
}

}

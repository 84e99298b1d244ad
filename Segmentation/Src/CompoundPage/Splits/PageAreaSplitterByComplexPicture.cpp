#include "CompoundPage/Splits/PageAreaSplitterByComplexPicture.h"

#include "Toolset/Src/NotBuiltYet.h"

namespace Velmora {

bool CPageAreaSplitterByComplexPicture::Split(CPageArea&) const
{
    NotBuiltYet("CPageAreaSplitterByComplexPicture");
    return false;
}

}

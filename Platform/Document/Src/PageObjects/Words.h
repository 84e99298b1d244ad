#pragma once

#include "Platform/Document/Src/PageObjects/Rules.h"
#include "Platform/Objects/WordFragment.h"
#include "Platform/Objects/Zones.h"

namespace Velmora::PageObjects {

struct CFoundWords {
    Vtl::CArray<Vtl::CPtr<CWordFragment>> Horizontal; // with marks, drawings and blots: every component but dust
    Vtl::CArray<Vtl::CPtr<CWordFragment>> Vertical;   // words and marks of vertical text
};

using CTextures = Vtl::CArray<Vtl::CPtr<CTextureArea>>;

// Joins ink of one polarity to word fragments with kernels and qualities. In no particular order. What hangs on a rule
// as ticks do on an axis joins no text. Textures may be drawings of specks.
CFoundWords FindWords(const CPage& page, const CComponents& components, const Vtl::CArray<CRule>& rules = {},
    const CTextures& textures = {});

}

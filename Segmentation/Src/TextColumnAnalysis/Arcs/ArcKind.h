#pragma once

#include "Platform/Vantle/EnumSet.h"

namespace Velmora {

// What an arc, the band of a text column between two split points, may be read as. Of equally promising readings the
// first kind is tried first.
enum TArcKind {
    AK_Text,
    AK_Table,
    AK_KnownChart,
    AK_UnknownChart,
    AK_Picture,
    AK_Screenshot,
    AK_TableOfContents,
    AK_IndependentCellsAgglomerate,
    AK_CaptionedObject,
    AK_Empty
};
using CArcKinds = Vtl::CEnumSet<TArcKind>;
inline constexpr CArcKinds AllArcKinds = CArcKinds::FromBits((1u << (AK_Empty + 1)) - 1);

}

/*
 * Keeps the map of registered features by full name and a version that grows when items enter or
 * leave it, so holders of found pointers know when to look again.
 */
#include "Platform/Classification/FeatureInfo.h"

using CFeatureItem = Quillon::CSelfRegisterMapItem<Vtl::CUnicodeString, Velmora::CFeatureInfo>;

static constinit int mapVersion = 1;

// Only asked for by the items, to enter the map and to leave it.
template<>
std::map<Vtl::CUnicodeString, const Velmora::CFeatureInfo*>& CFeatureItem::GetMap()
{
    static std::map<Vtl::CUnicodeString, const Velmora::CFeatureInfo*> map;
    ++mapVersion;
    return map;
}

namespace Velmora {

Vtl::CUnicodeString CFeatureInfo::GetFullName(const Vtl::CUnicodeString& group, const Vtl::CUnicodeString& name)
{
    return group + Vtl::FromUtf8(groupFeatureDelimiter) + name;
}

const CFeatureInfo::CMap& CFeatureInfo::GetMap()
{
    // Bound once, so later reads leave the version alone.
    static const CMap& map = CFeatureItem::GetMap();
    return map;
}

int CFeatureInfo::GetMapVersion()
{
    return mapVersion;
}

}

#pragma once

#include "BusinessPages/KeyValue/PageDivision.h"

namespace Velmora {

// Divides zones further where one table ends and the next begins, and takes out of them what has no keys or no values.
// Keys with colons need no other signs: headings among them are left alone.
void SplitZones(const CKeyValuePage& page, bool hasColonKeys, CKeyValueDivision& division);

}

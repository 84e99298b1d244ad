#pragma once

#include "BusinessPages/KeyValue/PageDivision.h"

namespace Velmora {

// Where many keys end in a colon, bands whose text crosses the gap become zones if it has colons there, too: these are
// long keys. Their lines are cut at the gap. False: the page has no such keys.
bool TakeBackColonKeys(const CKeyValuePage& page, CKeyValueDivision& division);

}

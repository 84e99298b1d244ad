#pragma once

#include "CompoundPage/Misreadings/AreaReading.h"

namespace Velmora {

// Whether a table of the column looks as if it were none, or several, or as if its grid were wrong.
bool HasMisreadTable(const CAreaReading& reading);

}

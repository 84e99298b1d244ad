#include "Platform/Vantle/Errors.h"

namespace Vtl {

void GenerateInternalError(const char*, int) { throw 1; }

}
//

#pragma once

#include "Platform/Classification/Classifier.h"

namespace Velmora {

// A new model by a rule in code, null if there is none for this family and name.
Vtl::CPtr<const IModel> CreateDefaultModel(const Vtl::CUnicodeString& family, const Vtl::CUnicodeString& name);

}

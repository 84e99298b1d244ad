#pragma once

#include "Platform/Classification/Classifier.h"

namespace Velmora {

// A new model by a rule in code, null if there is none for this family and name.
Vtl::CPtr<const IModel> CreateDefaultModel(const Vtl::CUnicodeString& family, const Vtl::CUnicodeString& name);

// Family and name of all that judge by features.
std::vector<std::pair<Vtl::CUnicodeString, Vtl::CUnicodeString>> GetRuleModelNames();

}

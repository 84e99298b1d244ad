#pragma once

#include "Platform/Classification/Src/RuleModels.h"

// Where a page falls into areas that are read one by one, such as articles, or the head of an invoice and its table.

namespace Velmora {

// Drawn before anything is known of the areas.
double SureBorder(const CRuleInput& f);

// Worth a try: afterwards the areas' layouts must beat that of the whole.
double PossibleBorder(const CRuleInput& f);

double BetterBorder(const CRuleInput& f);

}

#include "Comparison/Scoring/ScoringFeatures.h"

namespace Velmora {

void CScoringFeatures::Add(std::string_view name, double value)
{
    if (sharedNames.Size() == 0)
        newNames.Add(Vtl::FromUtf8(name));
    values.Add(value);
}

CObjectFeatures CScoringFeatures::Finish()
{
    if (sharedNames.Size() == 0)
        sharedNames = newNames;
    const auto result = CreateSimpleFeaturesValues<double>(values.Size());
    for (int i = 0; i < values.Size(); ++i)
        result->SetValue(i, values[i]);
    return {result, sharedNames};
}

}

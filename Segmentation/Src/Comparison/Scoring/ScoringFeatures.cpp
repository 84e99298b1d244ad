#include "Comparison/Scoring/ScoringFeatures.h"

namespace Velmora {

namespace {

class CValuesOnDemand final : public IFeaturesValues {
public:
    explicit CValuesOnDemand(Vtl::CArray<CScoringFeatures::CValue> values) : values(std::move(values)) {}

    int GetSize() const override { return values.Size(); }
    double GetAsDouble(int i) const override { return values[i](); }

private:
    const Vtl::CArray<CScoringFeatures::CValue> values;
};

}

void CScoringFeatures::Add(std::string_view name, double value)
{
    AddOnDemand(name, [value] { return value; });
}

void CScoringFeatures::AddOnDemand(std::string_view name, CValue calculate)
{
    if (sharedNames.Size() == 0)
        newNames.Add(Vtl::FromUtf8(name));
    values.push_back(std::move(calculate));
}

CObjectFeatures CScoringFeatures::Finish()
{
    if (sharedNames.Size() == 0)
        sharedNames = newNames;
    return {new CValuesOnDemand(std::move(values)), sharedNames};
}

}

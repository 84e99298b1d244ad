/*
 * Registers the box-building parameters as an object that can be made by class name; Clone goes
 * through the copy constructor, so it carries the settings over.
 */
#include "Separators/SeparatorsBoxesBuildingParams.h"

#include "Platform/Vantle/Registry.h"

namespace Velmora {

namespace {

class CSeparatorsBoxesBuildingParams : public ISeparatorsBoxesBuildingParams {
public:
    Vtl::CPtr<ISeparatorsBoxesBuildingParams> Clone() const override
    {
        return new CSeparatorsBoxesBuildingParams(*this);
    }
};

const Vtl::CClassRegistrar<CSeparatorsBoxesBuildingParams> registrar(u"Velmora.SeparatorsBoxesBuildingParamsClass");

}

}

/*
 * Registers the parameters of the search as a class that can be created by name; a clone copies
 * all the values.
 */
#include "Tables/Hypotheses/TableHypothesesFinderParams.h"

#include "Platform/Vantle/Registry.h"

namespace Velmora {

namespace {

class CHostParams : public ITableHypothesesFinderParams {
public:
    Vtl::CPtr<ITableHypothesesFinderParams> Clone() const override { return new CHostParams(*this); }
};

const Vtl::CClassRegistrar<CHostParams> registrar(u"Velmora.TableHypothesesFinderParamsClass");

}

}

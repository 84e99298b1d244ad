// The modules that the module tests load and unload. The build sets their names and the version they ask for.

#include "Platform/Vantle/Module.h"
#include "Platform/Vantle/Registry.h"

class CLoadedObject : public Vtl::IObject {};

namespace {

struct CVersionCheck {
    CVersionCheck()
    {
        if (Vtl::GetVantlesVersion() != NEEDED_VERSION)
            Vtl::KeepStaticPartError(u"Made for another version");
    }
};
const CVersionCheck versionCheck;

const Vtl::CClassRegistrar<CLoadedObject> registrar(MODULE_NAME u".Object");
const Vtl::CSharedInstanceClassRegistrar<CLoadedObject> sharedRegistrar(MODULE_NAME u".SharedObject");

}

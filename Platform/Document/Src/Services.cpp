#include "Platform/Document/Services.h"

#include "Platform/Language/LanguageGroup.h"
#include "Platform/Vantle/Registry.h"

namespace Corvaine {

static const Vtl::CClassRegistrar<IValidationServices> validationServices(u"Corvaine.ValidationServices");
static const Vtl::CClassRegistrar<ILanguageServices> languageServices(u"Corvaine.LanguageServices");

bool ILanguageServices::CanBeMonospaced(int languageGroup, int) const
{
    return !Glossaro::IsHardToReadLanguageGroup(languageGroup) && languageGroup != Glossaro::LG_Hebrew;
}

}

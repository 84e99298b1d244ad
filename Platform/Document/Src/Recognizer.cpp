#include "Platform/Document/Recognizer.h"

namespace Corvaine {

Vtl::CPtr<CRecognizedText> IRecognizer::RecognizeRect(const Vtl::CRect&, bool, bool, int)
{
    return new CRecognizedText;
}

void IRecognizer::RecognizeCharacter(Vtl::CArray<CCharacterVariant>& variants, bool, bool, const Vtl::CRect&)
{
    variants.clear();
}

Vtl::CPtr<const ILanguageInfo> IRecognizer::GetLanguages() const
{
    return new ILanguageInfo;
}

}

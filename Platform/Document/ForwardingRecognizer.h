#pragma once

#include "Platform/Document/Recognizer.h"

namespace Corvaine {

// Hands every question on to another recognizer, which is never null. A class derived from it changes some of the
// questions or answers.
class CForwardingRecognizer : public IRecognizer {
public:
    explicit CForwardingRecognizer(const Vtl::CPtr<IRecognizer>& recognizer) : recognizer(recognizer) {}

    bool IsAvailable() const override { return recognizer->IsAvailable(); }
    int GetRectMargin() const override { return recognizer->GetRectMargin(); }
    Vtl::CPtr<CRecognizedText> RecognizeRect(
        const Vtl::CRect& rect, bool isInverted, bool reserved, int orientation) override
    {
        return recognizer->RecognizeRect(rect, isInverted, reserved, orientation);
    }
    void RecognizeCharacter(
        Vtl::CArray<CCharacterVariant>& variants, bool isInverted, bool reserved, const Vtl::CRect& rect) override
    {
        recognizer->RecognizeCharacter(variants, isInverted, reserved, rect);
    }
    Vtl::CPtr<const ILanguageInfo> GetLanguages() const override { return recognizer->GetLanguages(); }
    int GetMask() const override { return recognizer->GetMask(); }
    int GetCode() const override { return recognizer->GetCode(); }

private:
    const Vtl::CPtr<IRecognizer> recognizer;
};

}

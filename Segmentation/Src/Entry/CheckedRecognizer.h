#pragma once

#include "Platform/Document/ForwardingRecognizer.h"

namespace Velmora {

// The host's recognizer as the analysis asks it. Whatever the host answers, there is a text, each of its lines has
// words, and each word has a reading with characters; what is empty counts as not read.
class CCheckedRecognizer final : public Corvaine::CForwardingRecognizer {
public:
    using CForwardingRecognizer::CForwardingRecognizer;

    int GetRectMargin() const override; // not negative
    Vtl::CPtr<Corvaine::CRecognizedText> RecognizeRect(
        const Vtl::CRect& rect, bool isInverted, bool reserved, int orientation) override;
    void RecognizeCharacter(Vtl::CArray<Corvaine::CCharacterVariant>& variants, bool isInverted, bool reserved,
        const Vtl::CRect& rect) override;
    Vtl::CPtr<const Corvaine::ILanguageInfo> GetLanguages() const override;
};

}

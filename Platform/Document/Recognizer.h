#pragma once

#include "Platform/Document/LanguageInfo.h"
#include "Platform/Vantle/Array.h"
#include "Platform/Vantle/Rational.h"
#include "Platform/Vantle/Rect.h"

namespace Corvaine {

struct CRecognizedVariant {   // one reading of a word
    Vtl::CUnicodeString Text; // not empty
    int Flags = 0, Kind = 0, Category = 0;
    Vtl::rational Confidence; // -1 to 1
    int Scores[3] = {};       // scores 11, 12, 13
};
struct CRecognizedWord {
    Vtl::CArray<CRecognizedVariant> Variants;
    Vtl::CArray<Vtl::CRect> CharacterRects;
};
struct CRecognizedLine {
    Vtl::CArray<CRecognizedWord> Words;
};
class CRecognizedText : public virtual Vtl::IObject {
public:
    Vtl::CArray<CRecognizedLine> Lines;
};
struct CCharacterVariant {
    Vtl::CArray<Vtl::CUnicodeString> Strings;
    int Confidence = 0;
}; // 32 worthless, 55 certain

class IRecognizer : public virtual Vtl::IObject { // this class itself reads nothing
public:
    virtual bool IsAvailable() const { return false; }
    virtual int GetRectMargin() const { return 0; } // pixels to widen a rectangle by, on all sides
    virtual Vtl::CPtr<CRecognizedText> RecognizeRect(const Vtl::CRect& rect, bool isInverted, bool, int orientation);
    virtual void RecognizeCharacter(
        Vtl::CArray<CCharacterVariant>& variants, bool isInverted, bool, const Vtl::CRect& rect);
    virtual Vtl::CPtr<const ILanguageInfo> GetLanguages() const;
    virtual int GetMask() const { return 0; } // `GetSettings`: mask and code
    virtual int GetCode() const { return 0; }
};

}

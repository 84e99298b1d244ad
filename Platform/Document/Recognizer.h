#pragma once

#include "Platform/Document/LanguageInfo.h"
#include "Platform/Vantle/Array.h"
#include "Platform/Vantle/Rational.h"
#include "Platform/Vantle/Rect.h"

namespace Corvaine {

// What an analysis looks for among the codes of a reading.
enum TVariantFlags { VF_Text = 1 << 4 }; // it counts as text that mustn't get lost
enum TVariantKind { VK_Any = 0, VK_NoText = 14 };

// One reading of a word.
struct CRecognizedVariant {
    Vtl::CUnicodeString Text; // not empty
    int Flags = 0, Kind = VK_Any, Category = 0;
    Vtl::rational Confidence; // -1 to 1
    int Scores[3] = {};       // their sum: -40 and less is worthless, 10 certain; for numbers -100 and -40
};
struct CRecognizedWord {
    Vtl::CArray<CRecognizedVariant> Variants; // at least one, the best first
    Vtl::CArray<Vtl::CRect> CharacterRects;
};
struct CRecognizedLine {
    Vtl::CArray<CRecognizedWord> Words;
};
class CRecognizedText : public virtual Vtl::IObject {
public:
    Vtl::CArray<CRecognizedLine> Lines;
};

// One reading of a single character.
struct CCharacterVariant {
    Vtl::CArray<Vtl::CUnicodeString> Strings;
    int Confidence = 0; // 32 worthless, 55 certain
};

// Reads text on the source image, for an analysis that can't decide by looks alone. An application with text
// recognition derives its own. This class itself reads nothing: an analysis given one does without, as with null.
// Rectangles are in source-image coordinates; isInverted: light text on dark ground. What is empty counts as unread.
class IRecognizer : public virtual Vtl::IObject {
public:
    virtual bool IsAvailable() const { return false; }
    virtual int GetRectMargin() const { return 0; } // pixels to widen a rectangle by on all sides before it is read

    // Orientation: 0 text in rows, 1 and 2 text turned by that TRotationType. Never null; no text gives no lines.
    virtual Vtl::CPtr<CRecognizedText> RecognizeRect(const Vtl::CRect& rect, bool isInverted, bool, int orientation);
    // Replaces the variants; the best comes first.
    virtual void RecognizeCharacter(
        Vtl::CArray<CCharacterVariant>& variants, bool isInverted, bool, const Vtl::CRect& rect);

    virtual Vtl::CPtr<const ILanguageInfo> GetLanguages() const; // never null
    // Settings, told apart by these two numbers alone.
    virtual int GetMask() const { return 0; }
    virtual int GetCode() const { return 0; }
};

}

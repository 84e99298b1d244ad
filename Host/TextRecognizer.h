#pragma once

#include "Host/ReaderLoader.h"
#include "Platform/Document/PageObjects.h"

#include <map>

namespace Host {

// Reads what the analysis of a page asks for, each place once. Bullets and dashes it knows by their shape. The rotation
// is that of the page's upright text in the image.
class CTextRecognizer final : public Corvaine::IRecognizer {
public:
    CTextRecognizer(const Corvaine::IPageObjects& page, CReaderLoader& loader, // the loader is lent
        Corvaine::TRotationType pageRotation = Corvaine::RT_None);

    bool IsAvailable() const override { return loader.IsAvailable(); }
    Vtl::CPtr<Corvaine::CRecognizedText> RecognizeRect(
        const Vtl::CRect& rect, bool isInverted, bool, int orientation) override;
    void RecognizeCharacter(
        Vtl::CArray<Corvaine::CCharacterVariant>& variants, bool isInverted, bool, const Vtl::CRect& rect) override;
    Vtl::CPtr<const Corvaine::ILanguageInfo> GetLanguages() const override { return loader.GetLanguages(); }

private:
    struct CPlace {
        int Left, Top, Right, Bottom;
        bool IsInverted;
        int Orientation;
        auto operator<=>(const CPlace&) const = default;
    };
    struct CCutout;

    Vtl::CPtr<Corvaine::CRecognizedText> readText(const CPlace& place);
    Vtl::CArray<Corvaine::CCharacterVariant> readCharacter(const CPlace& place);
    CCutout cutOut(const CPlace& place);

    CReaderLoader& loader;
    const Corvaine::TRotationType pageRotation;
    const Vtl::CPtr<Image::IImage> blackWhite, gray; // there may be no gray one
    Image::CPix ink, tones;                          // their pixels, made when something is first read
    std::map<CPlace, Vtl::CPtr<Corvaine::CRecognizedText>> texts;
    std::map<CPlace, Vtl::CArray<Corvaine::CCharacterVariant>> characters;
};

}

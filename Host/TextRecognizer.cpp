#include "Host/TextRecognizer.h"

#include "Platform/Image/CoordinatesConverter.h"
#include "Platform/Language/Unicode.h"
#include "Platform/Vantle/Registry.h"

namespace Host {

using Corvaine::CCharacterVariant;
using Corvaine::CRecognizedText;
using Corvaine::CRecognizedVariant;
using Image::CPix;

// What is written at a place: upright, black on white, cut to its ink.
struct CTextRecognizer::CCutout {
    CPix Ink;                                            // null: there is nothing
    CPix Tones;                                          // null: the page has none
    Vtl::CPtr<Image::ICompoundCoordinatesConverter> Way; // from the page to these

    CPix PrepareForReader(float factor);
};

static Vtl::CSize getSize(const CPix& pix)
{
    return {static_cast<int>(pixGetWidth(pix.get())), static_cast<int>(pixGetHeight(pix.get()))};
}

static Vtl::CPtr<Image::ICoordinatesConvertersCreator> getSteps()
{
    return Vtl::CreateObject<Image::ICoordinatesConvertersCreator>(u"Image.CoordinatesConvertersCreator");
}

static CPix cut(const CPix& page, const Vtl::CRect& rect, bool isInverted)
{
    BOX* box = boxCreate(rect.left, rect.top, rect.Width(), rect.Height());
    CPix part(pixClipRectangle(page.get(), box, nullptr));
    boxDestroy(&box);
    if (isInverted)
        pixInvert(part.get(), part.get());
    return part;
}

// The rectangle around all black pixels.
static Vtl::CRect findInk(const CPix& ink)
{
    BOX* box = nullptr;
    pixClipToForeground(ink.get(), nullptr, &box);
    if (!box)
        return {};
    const Vtl::CRect rect{box->x, box->y, box->x + box->w, box->y + box->h};
    boxDestroy(&box);
    return rect;
}

// The engine takes bullets and dashes that stand alone for dirt. They are solid and small, and no letter is both but
// the upright strokes of "l" and "I". 0: no such mark.
static char16_t findMark(const CPix& ink)
{
    const int resolution = pixGetXRes(ink.get());
    const auto [width, height] = getSize(ink);
    if (width > resolution / 6 || height > resolution / 10 || height * 4 > width * 5)
        return 0;
    l_int32 pieces = 0, blackPixels = 0;
    pixCountConnComp(ink.get(), 8, &pieces);
    pixCountPixels(ink.get(), &blackPixels, nullptr);
    const bool isFlat = width >= 2 * height;
    const int leastQuarters = isFlat ? 2 : 3; // a slanting dash fills less of its rectangle than a disc
    if (pieces != 1 || blackPixels * 4 < leastQuarters * width * height)
        return 0;
    return isFlat ? u'\u2013' : u'\u2022';
}

// The engine doesn't see the size: it would read a pie chart as a letter.
static bool isTooLarge(const CPix& ink)
{
    constexpr int maxSizeInPoints = 120;
    const auto [width, height] = getSize(ink);
    return std::max(width, height) * 72 > maxSizeInPoints * pixGetXRes(ink.get());
}

// Whether the ink is too wide for any letter, or parted by more than a break in a thin stroke. The engine would find
// out slowly, or take the whole for one character.
static bool hasSeveralCharacters(const CPix& ink)
{
    const auto [width, height] = getSize(ink);
    if (width <= height || width > 2 * height)
        return width > height;
    NUMA* columns = pixCountPixelsByColumn(ink.get());
    const l_float32* const blackPixels = numaGetFArray(columns, L_NOCOPY);
    const int leastGap = std::max(1, height / 16);
    const bool hasGap = std::search_n(blackPixels, blackPixels + width, leastGap, 0) != blackPixels + width;
    numaDestroy(&columns);
    return hasGap;
}

// So many times as large and with the reader's margin, in grays if there are any. The cutout's way then leads there,
// too.
CPix CTextRecognizer::CCutout::PrepareForReader(float factor)
{
    CPix image(pixConvertTo8(Ink.get(), 0));
    if (Tones) {
        // Ink becomes black and its ground as white as the margin.
        l_float32 dark = 0, light = 255;
        const CPix ground(pixInvert(nullptr, Ink.get()));
        pixGetAverageMasked(Tones.get(), Ink.get(), 0, 0, 1, L_MEAN_ABSVAL, &dark);
        pixGetAverageMasked(Tones.get(), ground.get(), 0, 0, 1, L_MEAN_ABSVAL, &light);
        const int black = Vtl::Round(dark), white = Vtl::Round(light); // equal in even fields of a picture
        if (black < white)
            image.reset(pixGammaTRC(nullptr, Tones.get(), 1, black, white));
    }
    constexpr int margin = ITextReader::Margin;
    constexpr float maxSide = 32000; // the engine takes no larger images
    factor = std::min(factor, maxSide / std::max(pixGetWidth(Ink.get()), pixGetHeight(Ink.get())));
    const auto scale = [&](int side) { return std::max(1, Vtl::Round(factor * static_cast<float>(side))); };
    const auto [width, height] = getSize(Ink);
    const CPix scaled(pixScaleToSize(image.get(), scale(width), scale(height)));
    CPix result(pixAddBorder(scaled.get(), margin, 255));
    if (!result)
        throw std::bad_alloc();
    Way->Add(getSteps()->CreateStretch(getSize(scaled), getSize(Ink)));
    Way->Add(getSteps()->CreateShift(-margin, -margin, getSize(result), getSize(scaled)));
    return result;
}

constexpr int markConfidence = 50; // a shape says nothing for or against text

static CRecognizedVariant makeVariant(const CReading& reading)
{
    const bool isText = Unicode::GetLetters().HasAny(reading.Text) || Unicode::GetDigits().HasAny(reading.Text);
    CRecognizedVariant variant;
    variant.Text = reading.Text;
    variant.Flags = isText ? Corvaine::VF_Text : 0;
    variant.Kind = isText ? Corvaine::VK_Any : Corvaine::VK_NoText;
    variant.Confidence = Vtl::rational(reading.Confidence - 50, 50);
    variant.Scores[0] = reading.Confidence * 6 / 5 - 100;
    return variant;
}

CTextRecognizer::CTextRecognizer(
    const Corvaine::IPageObjects& page, CReaderLoader& loader, Corvaine::TRotationType pageRotation)
    : loader(loader),
      pageRotation(pageRotation),
      blackWhite(page.GetImage(Image::IT_BlackWhite)),
      gray(page.GetImage(Image::IT_Gray))
{
}

// The answers stay when the analysis ends, and with it the memory manager that it may have made current.
Vtl::CPtr<CRecognizedText> CTextRecognizer::RecognizeRect(
    const Vtl::CRect& rect, bool isInverted, bool, int orientation)
{
    const Vtl::CMemoryManagerSwitcher switcher(nullptr);
    const CPlace place{rect.left, rect.top, rect.right, rect.bottom, isInverted, orientation};
    Vtl::CPtr<CRecognizedText>& text = texts[place];
    if (!text)
        text = readText(place);
    return text;
}

void CTextRecognizer::RecognizeCharacter(
    Vtl::CArray<CCharacterVariant>& variants, bool isInverted, bool, const Vtl::CRect& rect)
{
    const Vtl::CMemoryManagerSwitcher switcher(nullptr);
    const CPlace place{rect.left, rect.top, rect.right, rect.bottom, isInverted, Corvaine::RT_None};
    auto known = characters.find(place);
    if (known == characters.end())
        known = characters.emplace(place, readCharacter(place)).first;
    variants = known->second;
}

Vtl::CPtr<CRecognizedText> CTextRecognizer::readText(const CPlace& place)
{
    const Vtl::CPtr<CRecognizedText> text(new CRecognizedText);
    CCutout cutout = cutOut(place);
    if (!cutout.Ink)
        return text;
    Vtl::CArray<Vtl::CArray<CReading>> lines;
    if (const char16_t mark = findMark(cutout.Ink)) {
        const auto [width, height] = getSize(cutout.Ink);
        lines.Add({{{mark}, markConfidence, {{0, 0, width, height}}}});
    } else if (ITextReader* const reader = loader.Load()) {
        const float resolution = static_cast<float>(pixGetXRes(cutout.Ink.get()));
        lines = reader->ReadLines(cutout.PrepareForReader(ITextReader::Resolution / resolution));
    }

    for (const Vtl::CArray<CReading>& readings : lines) {
        Corvaine::CRecognizedLine line;
        for (const CReading& reading : readings) {
            Corvaine::CRecognizedWord word{{makeVariant(reading)}, reading.CharacterRects};
            for (Vtl::CRect& rect : word.CharacterRects)
                cutout.Way->ConvertBackward(rect);
            line.Words.Add(word);
        }
        text->Lines.Add(line);
    }
    return text;
}

Vtl::CArray<CCharacterVariant> CTextRecognizer::readCharacter(const CPlace& place)
{
    CCutout cutout = cutOut(place);
    if (!cutout.Ink)
        return {};
    Vtl::CArray<CReading> readings;
    if (const char16_t mark = findMark(cutout.Ink)) {
        readings.Add({{mark}, markConfidence});
    } else if (isTooLarge(cutout.Ink) || hasSeveralCharacters(cutout.Ink)) {
        return {};
    } else if (ITextReader* const reader = loader.Load()) {
        const float height = static_cast<float>(pixGetHeight(cutout.Ink.get()));
        readings = reader->ReadCharacter(cutout.PrepareForReader(ITextReader::CharacterHeight / height));
    }

    // What the engine gives less than half of its confidence is as good as anything else. Real letters get nine tenths.
    Vtl::CArray<CCharacterVariant> variants;
    for (const CReading& reading : readings)
        variants.Add({{reading.Text}, 32 + std::max(0, reading.Confidence - 50) * 23 / 45});
    return variants;
}

CTextRecognizer::CCutout CTextRecognizer::cutOut(const CPlace& place)
{
    if (!ink) {
        ink = Image::CreatePix(blackWhite);
        if (gray)
            tones = Image::CreatePix(gray);
    }
    const Vtl::CRect visible =
        Vtl::CRect{place.Left, place.Top, place.Right, place.Bottom} & Image::GetImageRect(*blackWhite);
    if (visible.IsEmpty())
        return {};
    Vtl::CRect rect = findInk(cut(ink, visible, place.IsInverted));
    const int leastSide = blackWhite->GetInfo().HorizontalResolution / 72;
    if (std::max(rect.Width(), rect.Height()) < leastSide)
        return {}; // dirt, if anything
    rect = {visible.left + rect.left, visible.top + rect.top, visible.left + rect.right, visible.top + rect.bottom};

    // Undoes how the text is turned.
    const int turn = Corvaine::MirrorRotation(Corvaine::CombineRotations(place.Orientation, pageRotation));
    static constexpr int clockwiseQuarters[] = {0, 1, 3, 2};
    const auto cutUpright = [&](const CPix& page) {
        return CPix(pixRotateOrth(cut(page, rect, place.IsInverted).get(), clockwiseQuarters[turn]));
    };
    CCutout cutout{cutUpright(ink), tones ? cutUpright(tones) : nullptr,
        Vtl::CreateObject<Image::ICompoundCoordinatesConverter>(u"Image.CompoundCoordinatesConverter")};
    const Vtl::CSize size{rect.Width(), rect.Height()};
    cutout.Way->Add(getSteps()->CreateShift(rect.left, rect.top, size, Image::GetImageSize(*blackWhite)));
    cutout.Way->Add(getSteps()->CreateTurn(turn, false, size));
    return cutout;
}

}

// The module TextReader: Tesseract behind the interface of TextReader.h. It reads what it is shown; where text stands
// on a page is never asked of it.

#include "Host/TextReader.h"

#include "Platform/Vantle/Rational.h"
#include "Platform/Vantle/Registry.h"

#include <tesseract/baseapi.h>
#include <tesseract/resultiterator.h>

namespace Host {

namespace {

class CTextReader final : public ITextReader {
public:
    bool LoadData(const std::string& folder, const std::string& names) override;
    Vtl::CArray<Vtl::CArray<CReading>> ReadLines(const Image::CPix& image) override;
    Vtl::CArray<CReading> ReadCharacter(const Image::CPix& image) override;

private:
    using CIterator = std::unique_ptr<tesseract::ResultIterator>;

    CIterator recognize(const Image::CPix& image, tesseract::PageSegMode mode);
    Vtl::CArray<Vtl::CArray<CReading>> readLines(const Image::CPix& image, tesseract::PageSegMode mode);

    tesseract::TessBaseAPI engine;
};

const Vtl::CClassRegistrar<CTextReader> registrar(u"Host.TextReader");

// Blank texts become empty.
CReading makeReading(const char* text, float confidence)
{
    CReading reading{text ? Vtl::FromUtf8(text) : u"", Vtl::Round(confidence)};
    std::erase_if(reading.Text, Vtl::IsSpace);
    return reading;
}

}

bool CTextReader::LoadData(const std::string& folder, const std::string& names)
{
    // The engine is to write no messages and not to try each text as light on dark, too.
    const std::vector<std::string> variables{"debug_file", "invert_threshold"};
    const std::vector<std::string> values{"/dev/null", "0"};
    return engine.Init(
               folder.c_str(), names.c_str(), tesseract::OEM_LSTM_ONLY, nullptr, 0, &variables, &values, false) == 0;
}

// The search for rows overlooks some small letters that stand alone. What is taken for one row is always read.
Vtl::CArray<Vtl::CArray<CReading>> CTextReader::ReadLines(const Image::CPix& image)
{
    engine.SetVariable("lstm_choice_mode", "0");
    auto lines = readLines(image, tesseract::PSM_SINGLE_BLOCK);
    return lines.empty() ? readLines(image, tesseract::PSM_SINGLE_LINE) : lines;
}

Vtl::CArray<CReading> CTextReader::ReadCharacter(const Image::CPix& image)
{
    engine.SetVariable("lstm_choice_mode", "2"); // other characters that it may be cost time
    // The engine may still find several characters, or none. Either way of reading misses a few that the other one
    // gets.
    for (const auto mode : {tesseract::PSM_SINGLE_CHAR, tesseract::PSM_RAW_LINE}) {
        const CIterator place = recognize(image, mode);
        if (!place || place->Empty(tesseract::RIL_SYMBOL))
            continue;
        Vtl::CArray<CReading> readings;
        tesseract::ChoiceIterator choice(*place);
        do
            readings.Add(makeReading(choice.GetUTF8Text(), choice.Confidence()));
        while (choice.Next());
        std::erase_if(readings, [](const CReading& reading) { return reading.Text.empty(); });
        if (!place->Next(tesseract::RIL_SYMBOL))
            return readings;
    }
    return {};
}

Vtl::CArray<Vtl::CArray<CReading>> CTextReader::readLines(const Image::CPix& image, tesseract::PageSegMode mode)
{
    using namespace tesseract;
    Vtl::CArray<Vtl::CArray<CReading>> lines;
    const CIterator place = recognize(image, mode);
    if (!place || place->Empty(RIL_SYMBOL))
        return lines;
    do {
        if (lines.empty() || place->IsAtBeginningOf(RIL_TEXTLINE))
            lines.Add({});
        if (lines.back().empty() || place->IsAtBeginningOf(RIL_WORD)) {
            const std::unique_ptr<const char[]> text(place->GetUTF8Text(RIL_WORD));
            lines.back().Add(makeReading(text.get(), place->Confidence(RIL_WORD)));
        }
        Vtl::CRect rect;
        if (place->BoundingBox(RIL_SYMBOL, &rect.left, &rect.top, &rect.right, &rect.bottom))
            lines.back().back().CharacterRects.Add(rect);
    } while (place->Next(RIL_SYMBOL));

    for (Vtl::CArray<CReading>& words : lines)
        std::erase_if(words, [](const CReading& word) { return word.Text.empty(); });
    std::erase_if(lines, [](const Vtl::CArray<CReading>& words) { return words.empty(); });
    return lines;
}

// Null: nothing was found.
CTextReader::CIterator CTextReader::recognize(const Image::CPix& image, tesseract::PageSegMode mode)
{
    engine.SetPageSegMode(mode);
    engine.SetImage(image.get());
    engine.SetSourceResolution(Resolution);
    return CIterator(engine.Recognize(nullptr) == 0 ? engine.GetIterator() : nullptr);
}

}

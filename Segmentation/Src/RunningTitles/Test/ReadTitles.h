/*
 * Stands in for the reading of titles in tests: one helper builds a title as if it had been read,
 * the other is a recognizer whose answer is fixed in advance. Neither looks at an image.
 */
#pragma once

#include "RunningTitles/ReadTitle.h"
#include "Text/Test/TextLines.h"

namespace Test {

// A horizontal title: each line is one good word. The fragments are those that it was found by.
inline Vtl::CPtr<Velmora::CReadTitle> MakeReadTitle(const Velmora::CPagePtr& page, Velmora::TSide side,
    const Vtl::CArray<CSRect>& lines, const Velmora::CLines& fragments = {})
{
    using namespace Velmora;
    const auto title = CRunningTitleDocumentModelObject::Create(page);
    for (const auto& line : MakeLines(*page, lines))
        title->AddLine(line);
    title->Finish();
    // The place comes from the finished title, so it covers the lines added above.
    const Vtl::CPtr<CRunningTitleHypothesis> guess =
        new CRunningTitleHypothesis(side, title->GetRect(), /*isVertical*/ false, /*isInverted*/ false);
    // Not derived from the lines: without fragments from the caller the guess has none.
    // IsConfirmed isn't set here either, so a test that depends on it must do that.
    guess->Lines = fragments;
    const Vtl::CPtr<CReadTitle> read = new CReadTitle;
    read->Guess = guess;
    read->Title = title;
    read->Quality = CQuality::BestQuality;
    return read;
}

// Reads one line of these words everywhere.
class CFixedReader final : public Corvaine::IRecognizer {
public:
    CFixedReader(const std::vector<std::u16string>& words, int score) : words(words), score(score) {}

    bool IsAvailable() const override { return true; }
    Vtl::CPtr<Corvaine::CRecognizedText> RecognizeRect(const Vtl::CRect&, bool, bool, int) override
    {
        const Vtl::CPtr<Corvaine::CRecognizedText> text = new Corvaine::CRecognizedText;
        auto& line = text->Lines.emplace_back();
        // Every word has a single variant, with the given score in the first place and 0 in the
        // others.
        for (const std::u16string& word : words)
            line.Words.emplace_back().Variants.Add({.Text = word, .Confidence = 0, .Scores = {score, 0, 0}});
        return text;
    }

private:
    const std::vector<std::u16string> words;
    const int score;
};

}

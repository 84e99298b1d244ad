#pragma once

#include "Lines/LineDocumentModelObject.h"

// Words and lines at exact pixels, for what depends on less than a cell of a drawn page.

namespace Test {

// A white page of 1000 x 1000 pixels at 100 dpi.
inline Vtl::CPtr<Corvaine::IPageObjects> CreateBlankPage(const Corvaine::CPageSettings& settings = {})
{
    return Corvaine::IPageObjects::Create(
        Vtl::CPtr<Velmora::CPageContent>(new Velmora::CPageContent({0, 0, 1000, 1000}, 100)), settings);
}

// A good word whose letters are solid blocks.
inline Vtl::CPtr<Velmora::CWordFragment> PlaceLetters(const Vtl::CArray<CSRect>& letters)
{
    using namespace Velmora;
    const Vtl::CPtr<CWordFragment> word = new CWordFragment;
    const Vtl::CPtr<CRasterObjectInfo> ink = new CRasterObjectInfo;
    for (const CSRect& rect : letters) {
        const Vtl::CPtr<CRasterComponent> letter = new CRasterComponent(rect);
        letter->BlackPixels = rect.Width() * rect.Height();
        letter->HorzRuns = rect.Height();
        letter->VertRuns = rect.Width();
        ink->Add(letter);
        word->SetRect(word->GetRect() | rect);
    }
    word->RasterInfo = ink;
    word->TextQuality = CQuality::BestQuality;
    word->PunctuationQuality = CQuality::WorstQuality;
    return word;
}

// Filled with letters that are 10 pixels wide.
inline Vtl::CPtr<Velmora::CWordFragment> PlaceWord(const CSRect& rect)
{
    Vtl::CArray<CSRect> letters;
    for (int x = rect.left; x < rect.right; x += 10)
        letters.Add(CSRect(x, rect.top, x + 10, rect.bottom) & rect);
    return PlaceLetters(letters);
}

// Calculated; its range is all rows of the words, unless one is given.
inline Vtl::CPtr<Velmora::CLineDocumentModelObject> PlaceLine(const Corvaine::IPageObjects& page,
    const Velmora::CLineDocumentModelObject::CFragments& words, CSInterval range = {0, INT16_MAX})
{
    const auto line = Velmora::CLineDocumentModelObject::Create(page);
    line->SetVertRange(range.start, range.end);
    for (const auto& word : words)
        line->AddFragment(word);
    line->Calculate();
    return line;
}

}

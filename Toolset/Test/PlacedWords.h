#pragma once

#include "Platform/Document/PageObjects.h"

// Words at exact pixels, for what depends on less than a cell of a drawn page.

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

}

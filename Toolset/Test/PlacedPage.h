/*
 * Builds page content from rectangles given in pixels, for tests that need distances finer than
 * the cells of a drawn page. Words and rules go straight into the content as they are added, and
 * Create hands that content over together with the language settings. Words come back as pointers
 * to the objects on the page, so a test can still change them after adding them.
 */
#pragma once

#include "Platform/Document/PageObjects.h"

#include <vector>

namespace Test {

// A page of 100 dpi whose words are placed to the pixel. They are in no image, so their own kernels make the lines.
class CPlacedPage {
public:
    using CWord = Vtl::CPtr<Velmora::CWordFragment>;

    explicit CPlacedPage(const CSRect& rect = {0, 0, 1000, 600})
        : Content(new Velmora::CPageContent(rect, 100)), Region(Image::CreateRegion(rect))
    {
    }

    const Vtl::CPtr<Velmora::CPageContent> Content;
    // The pointer is fixed but the object is not: languages are set in it before Create.
    const Vtl::CPtr<Corvaine::ILanguageInfo> Language = new Corvaine::ILanguageInfo;
    // Covers the whole page at first; a test may put another region in its place.
    Vtl::CPtr<Image::IRegion> Region;

    CWord Add(const CSRect& rect, int textQuality, int punctuationQuality = 0)
    {
        const CWord word = new Velmora::CWordFragment(rect);
        word->TextQuality = Velmora::CQuality(textQuality);
        word->PunctuationQuality = Velmora::CQuality(punctuationQuality);
        // Words keep the order of the calls, as nothing is sorted here. This one has neither
        // kernel nor ink yet.
        Content->WordFragments->Add(word);
        return word;
    }
    // Of small letters only.
    CWord AddWord(const CSRect& rect)
    {
        const CWord word = Add(rect, 1024);
        word->KernelStart = rect.top;
        word->KernelEnd = rect.bottom;
        return word;
    }
    // Two words, 20 pixels high, in the columns 200 to 299 and 320 to 399.
    void AddLine(int top)
    {
        AddWord({200, top, 300, top + 20});
        AddWord({320, top, 400, top + 20});
    }
    CWord AddSolid(const CSRect& rect, int textQuality = 64, int punctuationQuality = 1024)
    {
        const CWord word = Add(rect, textQuality, punctuationQuality);
        word->RasterInfo = SolidInk(rect);
        return word;
    }

    // It runs along its longer side.
    void AddRule(const CSRect& rect) const
    {
        using namespace Velmora;
        // A square counts as horizontal. The direction is also the index of the collection: 0
        // horizontal, 1 vertical.
        const bool isVertical = rect.Height() > rect.Width();
        Content->BlackSeparators[isVertical]->Add(new CBlackSeparator(rect, isVertical, CQuality::BestQuality));
    }
    // Of four rules, 2 pixels thick, inside the rectangle.
    void AddFrame(const CSRect& rect) const
    {
        // The rules overlap in the corners. Sides have to be longer than 2 pixels, as AddRule
        // tells the direction from the shape.
        AddRule({rect.left, rect.top, rect.right, rect.top + 2});
        AddRule({rect.left, rect.bottom - 2, rect.right, rect.bottom});
        AddRule({rect.left, rect.top, rect.left + 2, rect.bottom});
        AddRule({rect.right - 2, rect.top, rect.right, rect.bottom});
    }

    static Vtl::CPtr<Velmora::CRasterObjectInfo> SolidInk(const CSRect& rect)
    {
        const Vtl::CPtr<Velmora::CRasterComponent> solid = new Velmora::CRasterComponent(rect);
        solid->BlackPixels = rect.Width() * rect.Height();
        // Each row and each column is a single run: 30 x 20 pixels give 20 horizontal runs of 30
        // and 30 vertical runs of 20.
        solid->HorzRuns = solid->MaxVertRun = static_cast<short>(rect.Height());
        solid->VertRuns = solid->MaxHorzRun = static_cast<short>(rect.Width());
        const Vtl::CPtr<Velmora::CRasterObjectInfo> ink = new Velmora::CRasterObjectInfo;
        ink->Add(solid);
        return ink;
    }

    Vtl::CPtr<Corvaine::IPageObjects> Create() const
    {
        return Corvaine::IPageObjects::Create(Content, {.LanguageInfo = Language});
    }
};

template<class TObjects>
std::vector<CSRect> RectsOfAll(const TObjects& objects)
{
    std::vector<CSRect> rects;
    for (const auto& object : objects)
        rects.push_back(object->GetRect());
    return rects;
}

}

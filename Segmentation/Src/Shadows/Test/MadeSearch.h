#pragma once

#include "Shadows/ShadowHypothesis.h"
#include "Toolset/Test/PlacedPage.h"

// A search for shadows on a page whose objects are placed to the pixel.

namespace Test {

class CMadeSearch : public CPlacedPage {
public:
    static constexpr int TextHeight = 20;
    static constexpr CSRect Text{200, 100, 800, 390};

    // Ten lines of text in the middle of a page of 1000 x 600 pixels.
    CMadeSearch()
    {
        for (int top = Text.top; top < Text.bottom; top += 30)
            AddTextLine({Text.left, top, Text.right, top + TextHeight});
    }

    // The text is sure, the rectangles of CutRects are shadow.
    Vtl::CArray<CSRect> KeptRects{Text}, CutRects;

    void AddTextLine(const CSRect& rect) { Lines->Add(new Velmora::CLineFragment(AddWord(rect))); }

    // Lent by the page, as it is now.
    Velmora::CShadowSearchContext MakeContext()
    {
        using namespace Velmora;
        const Vtl::CPtr<CBlackSeparators> rules = new CBlackSeparators;
        for (const auto& collection : Content->BlackSeparators)
            for (const auto& rule : *collection)
                rules->Add(rule);
        return {Content->WordFragments, rules, Content->DottedSeparators[0], Content->InvertedZones, Lines,
            new CLineFragments, TextHeight, KeptRects, CutRects, &rects};
    }

private:
    const Vtl::CPtr<Velmora::CLineFragments> Lines = new Velmora::CLineFragments;
    Velmora::CWordFragmentRectsMap rects;
};

}

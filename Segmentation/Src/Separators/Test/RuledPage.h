#pragma once

#include "Toolset/Src/Separators/SeparatorsBox.h"

namespace Test {

using CRects = Vtl::CArray<CSRect>;

// Separators placed to the pixel, on a page of 72 dpi: a point is a pixel. They run along their longer side.
class CRuledPage {
public:
    static constexpr int Resolution = 72;

    explicit CRuledPage(const CRects& blackRules = {}, int size = 1000)
        : Content(new Velmora::CPageContent({0, 0, size, size}, Resolution))
    {
        for (const CSRect& rect : blackRules)
            AddBlack(rect);
    }

    Velmora::CBlackSeparator* AddBlack(const CSRect& rect)
    {
        return add<Velmora::CBlackSeparator>(rect, Content->BlackSeparators);
    }
    Velmora::CDottedSeparator* AddDotted(const CSRect& rect)
    {
        return add<Velmora::CDottedSeparator>(rect, Content->DottedSeparators);
    }
    Velmora::CWhiteSeparator* AddWhite(const CSRect& rect)
    {
        return add<Velmora::CWhiteSeparator>(rect, Content->WhiteSeparators);
    }

    Velmora::CSeparatorVariants Get(bool isVertical) const
    {
        return CollectSeparatorVariantsInRect(*Content, Content->GetPageRect(), isVertical, Velmora::SK_Ruled);
    }

    const Vtl::CPtr<Velmora::CPageContent> Content;

private:
    template<class T, class TCollections>
    static T* add(const CSRect& rect, TCollections& collections)
    {
        T* const separator = new T(rect, rect.Height() > rect.Width(), Velmora::CQuality::BestQuality);
        collections[separator->IsVertical]->Add(separator);
        return separator;
    }
};

// Rules of 2 pixels inside the edges of the rectangle, in the order of TSide.
inline CRects Frame(const CSRect& rect)
{
    return {{rect.left, rect.top, rect.left + 2, rect.bottom}, {rect.left, rect.top, rect.right, rect.top + 2},
        {rect.right - 2, rect.top, rect.right, rect.bottom}, {rect.left, rect.bottom - 2, rect.right, rect.bottom}};
}

inline CRects Together(CRects rects, const CRects& more)
{
    rects.AppendArray(more);
    return rects;
}

// So many rules in each direction, 20 pixels apart from (0, 0) on; broken: each side of a cell is one of its own.
inline CRects Grid(int count, bool isBroken)
{
    const int last = 20 * (count - 1), step = isBroken ? 20 : last;
    CRects rules;
    for (int y = 0; y <= last; y += 20) {
        for (int x = 0; x < last; x += step) {
            rules.Add({x, y, x + step + 2, y + 2});
            rules.Add(Velmora::Transposed(rules.back()));
        }
    }
    return rules;
}

// Of separators, or of boxes, sides and the like.
template<class T>
CRects RectsOf(const Vtl::CArray<T>& objects)
{
    CRects rects;
    for (const T& object : objects) {
        if constexpr (requires { object.Rect; })
            rects.Add(object.Rect);
        else
            rects.Add(object.GetRect());
    }
    return rects;
}

}

#pragma once

#include "Platform/Image/Image.h"
#include "Platform/Objects/RasterComponent.h"

namespace Velmora::PageObjects {

// The page from which objects are made, as every step sees it.
struct CPage {
    Vtl::CPtr<Image::IImage> BlackWhite;
    Vtl::CPtr<Image::IImage> Gray; // darkness; null for a page that came in black and white
    int LanguageGroup = -1;
    double Slope = 0;        // how many pixels a text line falls per pixel to the right
    bool HasSteps = false;   // level lines change their row here and there, as the page lies askew or did before
    bool IsLightInk = false; // the ink at hand is what dark grounds leave white

    int Resolution() const { return BlackWhite->GetInfo().HorizontalResolution; }
    double Point() const { return Resolution() / 72.; } // in pixels
};

// Whether what runs along x is a line of that thickness. It may slant a little, as on skewed pages.
inline bool IsStraight(const CSRect& rect, double thickness)
{
    return rect.Height() <= thickness + 2 + rect.Width() / 12.;
}

using CComponents = Vtl::CArray<Vtl::CPtr<const CRasterComponent>>;

// Adds objects by their tops, then their left sides, as all collections of a page are sorted.
template<class TContainer, class TObjects>
void AddSorted(TContainer& container, const TObjects& objects)
{
    std::vector<std::pair<int, int>> order;
    order.reserve(objects.Size());
    for (int i = 0; i < objects.Size(); ++i)
        order.emplace_back((objects[i]->GetRect().top << 16) + objects[i]->GetRect().left, i);
    std::ranges::sort(order);
    container.Reserve(container.Size() + objects.Size());
    for (const auto& [place, i] : order)
        container.Add(objects[i]);
}

}

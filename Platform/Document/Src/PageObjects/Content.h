#pragma once

#include "Platform/Document/Src/PageObjects/DottedRows.h"
#include "Platform/Document/Src/PageObjects/InvertedZones.h"
#include "Platform/Objects/PageContent.h"

namespace Velmora::PageObjects {

// What the ink of a page turned out to be.
struct CFoundObjects {
    CFoundRules Rules;
    CFoundComponents Ink;
    CInvertedInk Inverted;
    CDottedRows DottedRows;
    Vtl::CArray<Vtl::CPtr<CTextureArea>> Textures;
    CFoundWords Words;
};

// The page's content but for gaps between columns, and for what needs a gray image.
Vtl::CPtr<CPageContent> CreateContent(const CPage& page, const CFoundObjects& found);

// Adds objects by their tops, then their left sides.
template<class TContainer, class TObjects>
void AddSorted(TContainer& container, const TObjects& objects)
{
    std::vector<std::pair<int, int>> order;
    order.reserve(objects.Size());
    for (int i = 0; i < objects.Size(); ++i)
        order.emplace_back(objects[i]->GetRect().top << 16 | objects[i]->GetRect().left, i);
    std::ranges::sort(order);
    container.Reserve(container.Size() + objects.Size());
    for (const auto& [place, i] : order)
        container.Add(objects[i]);
}

}

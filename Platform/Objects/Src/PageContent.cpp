/*
 * Sets up the empty object collections of a page and picks out the vertical words that touch a
 * region.
 */
#include "Platform/Objects/PageContent.h"

namespace Velmora {

namespace {

template<class... TCollections>
void createEach(Vtl::CPtr<TCollections>&... collections)
{
    ((collections = new TCollections), ...);
}

}

CPageContent::CPageContent(const Vtl::CRect& rect, int resolution) : pageRect(rect), resolution(resolution)
{
    Vtl::CheckInternal(rect.left == 0 && rect.top == 0 && rect.right >= 0 && rect.bottom >= 0);
    Vtl::CheckInternal(rect == pageRect); // else it was cut off at the end of 16 bits
    Vtl::CheckInternal(resolution >= 72);
    // Collections kept per direction come in pairs and are created for both indices, so that none
    // is left null.
    for (const int direction : {0, 1})
        createEach(BlackSeparators[direction], DottedSeparators[direction], GradientSeparators[direction],
            WhiteSeparators[direction], TextLayerFragments[direction]);
    createEach(InvertedZones, TextureAreas, WordFragments, VertWordFragments, PictureFragments, RasterComponents,
        NonTextComponents, DrawnComponents, VectorDrawings);
}

Vtl::CPtr<CWordFragments> CPageContent::GetVertWordFragments(const Image::IRegion& region) const
{
    const Vtl::CPtr<CWordFragments> fragments = new CWordFragments;
    Vtl::CArray<const CWordFragment*> candidates;
    // The map narrows the search by the bounding rectangle only. In an L-shaped region a word in
    // the notch gets this far and is dropped by the exact test below.
    VertWordFragments->GetMap().GetObjectsInRect(CSRect(region.GetBoundingRect()), candidates);
    for (const CWordFragment* fragment : candidates)
        if (region.IntersectsRect(fragment->GetRect()))
            fragments->Add(fragment);
    return fragments;
}

}

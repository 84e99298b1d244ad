/*
 * Builds page content for tests by hand: words go onto the placed page and into a list of lines,
 * separators into the page's collections and into a list of variants. Both are thus seen by code
 * that reads the page and by code that is given the lists, while zones go to the page alone. Split
 * points can be reduced to rectangles and types, which compare easily and print readably when a
 * check fails.
 */
#pragma once

#include "Platform/Objects/LineFragment.h"
#include "Separators/SplitPoint.h"
#include "Toolset/Test/PlacedPage.h"

namespace Test {

// A table area of 400 x 400 pixels whose words and separators are placed to the pixel. Each word is a line of its own.
class CTableArea : public CPlacedPage {
public:
    static constexpr CSRect Rect{100, 100, 500, 500};

    const Vtl::CPtr<Velmora::CLineFragments> Lines = new Velmora::CLineFragments;
    Velmora::CSeparatorVariants Separators;

    void AddText(const CSRect& rect)
    {
        Lines->Add(new Velmora::CLineFragment(Vtl::CPtr<const Velmora::CWordFragment>(AddWord(rect))));
    }
    // It runs along its longer side.
    template<class T>
    T* AddSeparator(const CSRect& rect, int quality = 1024)
    {
        // A separator of 2 x 50 pixels becomes vertical and one of 50 x 2 horizontal; a square is
        // horizontal, too, because the comparison is strict.
        T* const separator = new T(rect, rect.Height() > rect.Width(), Velmora::CQuality(quality));
        getCollection(separator).Add(separator);
        Separators.Add(separator);
        return separator;
    }
    Velmora::CInvertedZone* AddZone(const Vtl::CArray<Vtl::CRect>& parts)
    {
        const Vtl::CPtr<Image::IRegion> region = Image::CreateRegionFromRects(parts);
        Velmora::CInvertedZone* const zone = new Velmora::CInvertedZone(CSRect(region->GetBoundingRect()));
        zone->OwnRegion = region;
        zone->Quality = Velmora::CQuality::BestQuality;
        Content->InvertedZones->Add(zone);
        return zone;
    }

private:
    // The static type of the pointer picks the overload and IsVertical the collection, so another
    // separator type needs an overload here before AddSeparator compiles for it.
    auto& getCollection(const Velmora::CBlackSeparator* s) const { return *Content->BlackSeparators[s->IsVertical]; }
    auto& getCollection(const Velmora::CDottedSeparator* s) const { return *Content->DottedSeparators[s->IsVertical]; }
    auto& getCollection(const Velmora::CGradientSeparator* s) const
    {
        return *Content->GradientSeparators[s->IsVertical];
    }
    auto& getCollection(const Velmora::CWhiteSeparator* s) const { return *Content->WhiteSeparators[s->IsVertical]; }
};

// The rectangles and types of split points.
inline Velmora::CSplitPointPieces Outline(const Velmora::CSplitPoints& splitPoints)
{
    Velmora::CSplitPointPieces outline;
    for (const auto& splitPoint : splitPoints)
        outline.Add({splitPoint->GetRect(), splitPoint->GetTypeMask()});
    return outline;
}

}

namespace Velmora {

// GoogleTest finds this by argument-dependent lookup, so it has to stay in the namespace of
// CSplitPointPiece.
inline void PrintTo(const CSplitPointPiece& piece, std::ostream* stream)
{
    *stream << piece.Rect << " of " << piece.Type.GetBits();
}

}

#pragma once

#include "Platform/Objects/RectangularArea.h"
#include "Platform/Vantle/EnumSet.h"
#include "Toolset/Src/Images/Regions.h"

namespace Velmora {

// The ways in which incuts are sought, in the order of their use.
enum TIncutSearchKind {
    ISK_Frames,
    ISK_InvertedZones,
    ISK_VerticalSplitPoints,
    ISK_BlackSeparators,
    ISK_DottedSeparators,
    ISK_GradientSeparators,
    ISK_WhiteSeparators,
    ISK_Groups,          // of fragments that are in no line
    ISK_SideByWhiteGaps, // finds nothing itself: white gaps may decide the side of what others found
    ISK_RasterComponents,
    ISK_PictureFragments,
    ISK_DropCaps
};

using CIncutSearchKinds = Vtl::CEnumSet<TIncutSearchKind>;

// The edge of its column at which an incut stands: there is no text on that side of it.
enum class TIncutSide { None, Left, Right };

// An area in a column of text that the text doesn't run through: a framed box, an inverted zone, a picture, a drop cap.
struct CTextColumnIncut {
    CSRect Rect = {}; // not empty in an incut that was found
    // Of the content, in pixels, without a gap or separator that parts it from the text. 0: not measured.
    int Width = 0;
    TIncutSide Side = TIncutSide::None;
    CIncutSearchKinds Kinds = {}; // those that found it, or something that it absorbed
    // Null: it fills its rectangle. Copies of the incut share it.
    Vtl::CPtr<const Image::IRegion> Region = {};
    Vtl::CPtr<const CRectangularObject> Object = {}; // what fills it; null unless that is known already

    bool IsSingleObject = false;        // one fragment dominates it: it is analysed as a picture only
    bool IsFramed = false;              // a whole box of separators
    bool IsInverted = false;            // light on dark ground
    bool IsFromColumnStructure = false; // what the columns of a page left over, not found in one of them

    const CSRect& GetRect() const { return Rect; } // for ByTop and the other orders
    bool IsLeft() const { return Side == TIncutSide::Left; }
    bool IsRight() const { return Side == TIncutSide::Right; }
    // Its own region, or else a new one of its rectangle.
    Vtl::CPtr<const Image::IRegion> GetRegion() const
    {
        return Region ? Region : Vtl::CPtr<const Image::IRegion>(Image::CreateRegion(Rect));
    }
};

using CTextColumnIncuts = Vtl::CArray<CTextColumnIncut>;

}

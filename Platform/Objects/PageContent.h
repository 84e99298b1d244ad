#pragma once

#include "Platform/Objects/PageImages.h"
#include "Platform/Objects/Separators.h"
#include "Platform/Objects/WordFragment.h"
#include "Platform/Objects/Zones.h"

namespace Velmora {

// Everything that was found on a page: what a layout analysis reads. The collections are filled while the page is being
// prepared, and never change afterwards. Their objects are ordered by top, then left; none has an empty rectangle, and
// all lie inside the page. Of two collections the first is horizontal, the second vertical.
class CPageContent : public virtual Vtl::IObject {
public:
    // Empty collections, no images. The page starts at (0, 0). A side above 32,767 or a resolution below 72 is an
    // internal error.
    CPageContent(const Vtl::CRect& rect, int resolution);

    int GetResolution() const { return resolution; } // dots per inch, both axes
    const CSRect& GetPageRect() const { return pageRect; }

    Vtl::CPtr<CBlackSeparators> BlackSeparators[2];       // drawn rules, dashed ones too
    Vtl::CPtr<CDottedSeparators> DottedSeparators[2];     // rows of dots
    Vtl::CPtr<CGradientSeparators> GradientSeparators[2]; // edges between two tones
    // Gaps between the columns of horizontal text are vertical. Horizontal ones come from vertical text, and only on
    // pages whose language is written so.
    Vtl::CPtr<CWhiteSeparators> WhiteSeparators[2];
    Vtl::CPtr<CInvertedZones> InvertedZones;
    Vtl::CPtr<CTextureAreas> TextureAreas;

    Vtl::CPtr<CWordFragments> WordFragments;     // words, marks, drawings and pictures, all but vertical text
    Vtl::CPtr<CWordFragments> VertWordFragments; // words of vertical text, in any language

    // From the source document; empty on scans.
    Vtl::CPtr<CWordFragments> PictureFragments;      // its pictures: the same objects as in WordFragments
    Vtl::CPtr<CWordFragments> TextLayerFragments[2]; // its words
    Vtl::CPtr<CVectorDrawings> VectorDrawings;       // its drawn paths

    Vtl::CPtr<CRasterComponents> RasterComponents;  // all ink, light and dark
    Vtl::CPtr<CRasterComponents> NonTextComponents; // those that belong to no likely word: frames, pictures, specks

    // What is drawn on the page, for whoever looks for pictures and charts, lets them grow, or asks whether a page is
    // empty. A drawing, a chart or a table's grid is one component together with its rules and axes, which the
    // collections above hold apart. On gray pages there is also what is too pale to be ink, photographs and filled
    // areas, known by its edges. Text is left out, and so are specks.
    Vtl::CPtr<CRasterComponents> DrawnComponents;

    // Never null once the page is complete.
    Vtl::CPtr<const CExtendedRleImage> ExtendedImage;        // the page in black and white
    Vtl::CPtr<Image::IImage> TransposedImage;                // the same with x and y exchanged
    Vtl::CPtr<const CExtendedRleImage> DrawnExtendedImage;   // the pixels of the DrawnComponents
    Vtl::CPtr<const CProbabilityImage> ProbabilityImages[3]; // of text, pictures, tables

    // The light ink of the inverted zones as black; null without zones.
    Vtl::CPtr<const CExtendedRleImage> InvertedExtendedImage;
    // Where the darkness jumps from left to right, and from top to bottom; null when the page came in black and white.
    Vtl::CPtr<const CGradientRleImage> GradientImages[2];

    // The vertical words whose rectangles the region (page coordinates) touches. Never null.
    Vtl::CPtr<CWordFragments> GetVertWordFragments(const Image::IRegion& region) const;

private:
    const CSRect pageRect;
    const int resolution;
};

}

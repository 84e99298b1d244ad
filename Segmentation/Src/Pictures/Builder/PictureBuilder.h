#pragma once

#include "Pictures/PictureDocumentModelObject.h"
#include "Platform/Document/ObjectsExtraction.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

namespace Velmora {

// Lengths are in points.
struct CPictureBuilderParams {
    // Which separators, beside the lines of text, no picture grows across.
    CSeparatorKinds ObstacleKinds = SK_Ruled | SK_White;

    // What pictures grow from, beside drawings and whatever else may be a word but isn't: large letters and solid
    // areas, or only the latter.
    bool SeedFromRasterComponents = false;
    bool SeedFromNonTextComponents = false;
    int MinSeedSize = 18;                // of the shorter side
    bool UseRectangularWordSeeds = true; // else a drawing counts with its shape
    CQuality MaxPictureWordQuality{768}; // a word that is surer is text
    CQuality TextPartQuality{341};       // a piece of a line that is surer is text
    Vtl::rational StripShare{1, 4};      // how far to look for the next piece, as a share of the picture's extent
    int MinStripDepth = 4;               // the least distance to look
    bool StrictObstacles = false;        // obstacles are kept out of shapes, and out of the holes that are filled

    // Drops pictures that words cover by more than a tenth.
    bool CountWordFragmentsAsText = false;
    bool CountVertWordFragmentsAsText = false;
    Vtl::rational MaxTextCoverageOfArea = 1; // the same for the final shape, where no place counts twice

    bool SnapToFrames = true;      // a picture in a frame fills it
    bool FetchPictureText = false; // the text in a picture becomes part of it
};

// Finds the pictures of a region. They grow from large drawings, strip by strip, over whatever near them isn't text,
// and keep away from lines of text, long rules and white gaps.
//
//     const CPictureObjects pictures = CPictureBuilder(*region, page, lines).BuildPictures({.SnapToFrames = false});
class CPictureBuilder {
public:
    // The region (page coordinates) and the lines of text in it are lent.
    CPictureBuilder(const Image::IRegion& region, const CPagePtr& page, const CLines& lines)
        : region(region), page(page), lines(lines)
    {
    }

    // Inside the region; they may overlap. All are up to date.
    CPictureObjects BuildPictures(const CPictureBuilderParams& params = {}) const;

private:
    const Image::IRegion& region;
    const CPagePtr page;
    const CLines& lines;
};

}

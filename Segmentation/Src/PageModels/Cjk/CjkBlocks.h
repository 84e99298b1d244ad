#pragma once

#include "Lines/CjkTextDirectionDetector.h"
#include "Platform/Objects/PageContent.h"
#include "Toolset/Src/Images/Regions.h"

// From the leaves of the cut to the blocks that are analysed, each in one direction.

namespace Velmora::Cjk {

enum class TDirection { Horizontal, Vertical, Either };

// That of the greater part of the text.
TDirection GetPrevailingDirection(TCjkTextDirection code);

struct CBlock {
    CSRect Rect;
    CRegionPtr Region; // its own: the rectangle, less what other blocks take of it
    TDirection Direction;

    bool IsVertical() const { return Direction == TDirection::Vertical; }
};
using CBlocks = Vtl::CArray<CBlock>;

// Joins blocks of one direction to rectangles, wherever such a rectangle keeps clear of the other direction. Those that
// may be read either way go along with any, but don't join each other. A joined block stands where the later one of the
// two that began it stood.
void MergeBlocks(CBlocks& blocks);

// Puts the blocks in the order of their analysis: the horizontal ones, then the vertical ones, both from last to first.
// Each region takes in the ends of the rules that lie mostly in it and meet no other block, so that its tables and
// boxes stay closed, and the rest of words that a cut runs through; then it is cut to the analysed region. Blocks of
// which nothing is left are removed.
void FinishBlocks(CBlocks& blocks, const Image::IRegion& analysedRegion, const CPageContent& content);

}

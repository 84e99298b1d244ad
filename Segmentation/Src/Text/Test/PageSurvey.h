#pragma once

#include "Platform/Document/PageObjects.h"

namespace Test {

// What the lower floors of the analysis make of a page, before any model of it is tried. Source coordinates.
struct CPageSurvey {
    using CRegions = Vtl::CArray<Vtl::CPtr<Image::IRegion>>;

    CRegions Blocks;          // the leaves of the XY-cut, without those of mere specks
    CRegions SeparatorsBoxes; // the outermost ones
    CRegions Lines;           // of text, found in each block by itself
    CRegions DropCaps;
    CRegions Paragraphs; // of these lines
    CRegions TextBlocks; // grown from the words, without regard to the blocks of the cut
};

// Lines are looked for along the rows of the page, so a skewed one has to be deskewed: CPageSettings.
CPageSurvey SurveyPage(const Corvaine::IPageObjects& page);

}

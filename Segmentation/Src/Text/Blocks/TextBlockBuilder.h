#pragma once

#include "Platform/Document/ObjectsExtraction.h"
#include "Platform/Document/PageObjects.h"
#include "Text/Blocks/AdditionalTextBlock.h"

namespace Velmora {

struct CTextBlockBuilderOptions {
    // The lines were found in a picture: only very good ones, or several rows of them, make a block.
    bool IsPictureText = false;
    // Keeps small and poor blocks too.
    bool SaveAllText = false;
    // How far above and below a block its neighbours are looked for, in line heights.
    Vtl::rational VerticalReachRatio = 1;
    // An obstacle parts all blocks that reach into its rows, or into its columns if it is flat, whatever side they are
    // on.
    bool UseAxisObstacleRule = false;
};

// Grows text blocks out of line fragments, always merging the two neighbours that most surely belong together.
//
//     const CAdditionalTextBlocks blocks = CTextBlockBuilder(page).BuildTextBlocks(lines, rules, pictures);
class CTextBlockBuilder {
public:
    // The page is lent.
    explicit CTextBlockBuilder(const Corvaine::IPageObjects& page, CTextBlockBuilderOptions options = {})
        : page(page), options(options)
    {
    }

    // No block grows over an obstacle, and the blocks' regions leave the avoided regions out. Poor lines are in no
    // block.
    CAdditionalTextBlocks BuildTextBlocks(const CLines& lines, const CObstacles& obstacles = {},
        const Vtl::CArray<CRegionPtr>& avoidedRegions = {}) const;

private:
    const Corvaine::IPageObjects& page;
    const CTextBlockBuilderOptions options;
};

}

#pragma once

#include "Context/SessionArguments.h"
#include "FoundLayout/FoundLayout.h"
#include "FoundLayout/FoundTableBlock.h"
#include "Platform/Document/Layout.h"

namespace Velmora {

// Makes the host's blocks of found ones: in the same tree and order, in source coordinates, cut to an output region.
// The found blocks stay as they are, and share nothing with the host's. On a turned or mirrored page the grid of a
// table follows its place into the source image; rotation and inversion of text stay those that the page shows.
//
// Handwritten marks are left out, and so are pictures and containers of which nothing lies in the output region. Text,
// chart and table blocks are kept even then, with an empty region.
class CFoundLayoutTranslator {
public:
    // The arguments are lent.
    explicit CFoundLayoutTranslator(const CSessionArguments& session) : session(session), page(*session.Page) {}

    // The output region is in source coordinates; null: the layout's page rectangle, or else the whole page. What the
    // source image has of it becomes the region of the root.
    Vtl::CPtr<Corvaine::ILayout> Translate(const CFoundLayout& layout, const Image::IRegion* region) const;
    // One table on its own; the output region is the whole page.
    Vtl::CPtr<Corvaine::ITableBlock> TranslateTable(const CFoundTableBlock& table) const;

private:
    using CBlockPtr = Vtl::CPtr<Corvaine::IBlock>;

    CRegionPtr getRegionInSource(const CSRect& pageRect) const;
    CRegionPtr translateRegion(const CFoundBlock& block, const Image::IRegion& output) const;

    // Null: the block is left out.
    CBlockPtr translateBlock(const CFoundBlock& block, const Image::IRegion& output) const;
    CBlockPtr translateContainer(const CFoundContainerBlock& container, const Image::IRegion& output) const;
    void translateChildren(
        const CFoundContainerBlock& container, const Image::IRegion& output, Corvaine::IContainerBlock& result) const;
    CBlockPtr translateText(const CFoundTextBlock& text, const Image::IRegion& output) const;
    Vtl::CPtr<Corvaine::ITableBlock> translateTable(const CFoundTableBlock& table, const Image::IRegion& output) const;
    CBlockPtr translatePicture(const CFoundPictureBlock& picture, const Image::IRegion& output) const;
    CBlockPtr translateChart(const CFoundChartBlock& chart, const Image::IRegion& output) const;

    const CSessionArguments& session;
    const Corvaine::IPageObjects& page;
};

}

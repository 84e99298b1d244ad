#pragma once

#include "FoundLayout/FoundLayout.h"
#include "Platform/Document/PageObjects.h"

namespace Velmora {

class CFoundTableBlock;

// Decides what a conversion may do. Every "no" fails the whole conversion; this class says no to everything.
class CFoundLayoutConverterCallback {
public:
    virtual ~CFoundLayoutConverterCallback() = default;

    // Asked before a table is converted.
    virtual bool CanConvertTable(const CFoundTableBlock&) { return false; }
    // Asked for a block without a pixel in the analysed area, and for a table whose grid doesn't survive.
    virtual bool CanDropBlock(const CFoundBlock&) { return false; }
};

// The answers of most page models: tables are converted, and nothing may be lost.
class CKeepAllBlocksCallback final : public CFoundLayoutConverterCallback {
public:
    bool CanConvertTable(const CFoundTableBlock&) override { return true; }
};

// Places find their way from page to page by themselves. What has a direction, as grids and text have, must be told how
// the target lies against the source: turned first, then mirrored.
struct CFoundLayoutConverterOptions {
    Corvaine::TRotationType Rotation = Corvaine::RT_None; // clockwise undoes a page derived counter-clockwise
    bool IsMirrored = false;                              // left to right
    // Gives each block a plain shape that keeps clear of the others: after a deskew their outlines are stairs.
    bool ShouldFormRegions = false;
};

// Carries what was found on one page to another page of the same source image, mostly from a derived page back to the
// one that it derives from.
//
//     CKeepAllBlocksCallback callback;
//     const auto layout = CFoundLayoutConverter(*mirror, page, {.IsMirrored = true}).Convert(region, found, callback);
class CFoundLayoutConverter {
public:
    // The pages are lent, and are two different ones.
    CFoundLayoutConverter(const Corvaine::IPageObjects& source, const Corvaine::IPageObjects& target,
        const CFoundLayoutConverterOptions& options = {});

    // A new layout without containers and page rectangle, its blocks in the same order. They are cut to the region, the
    // analysed area of the source page; then gaps inside them are filled, except in pictures of the foreground, and one
    // that is in several parts gives a block for each. Blocks that miss the target page are left out. Null if the
    // callback refuses, or if regions are formed and a block sticks out of the analysed area.
    Vtl::CPtr<CFoundLayout> Convert(
        const Image::IRegion& region, const CFoundLayout& layout, CFoundLayoutConverterCallback& callback) const;

    // New ones, cut to both pages: what misses one of them becomes empty.
    CRegionPtr ConvertRegion(const Image::IRegion& region) const;
    CSRect ConvertRect(const CSRect& rect) const;
    // As ConvertRegion, but the pages may be the same.
    static CRegionPtr ConvertRegionBetween(
        const Image::IRegion& region, const Corvaine::IPageObjects& source, const Corvaine::IPageObjects& target);

private:
    CRegionPtr convertBlockRegion(const CFoundBlock& block) const;
    // These add to the root, and say whether the conversion goes on.
    bool convertBlock(CFoundContainerBlock& root, const CFoundBlock& block, const Image::IRegion& place,
        CFoundLayoutConverterCallback& callback) const;
    bool convertTable(CFoundContainerBlock& root, const CFoundTableBlock& table, const CSRect& rect,
        CFoundLayoutConverterCallback& callback) const;

    const Corvaine::IPageObjects& source;
    const Corvaine::IPageObjects& target;
    const CFoundLayoutConverterOptions options;
};

}

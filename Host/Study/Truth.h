#pragma once

#include "Platform/Document/Layout.h"
#include "Platform/Image/Image.h"

#include <filesystem>
#include <vector>

// The true layout of a page, and how near a found one comes to it.
//
//     {"regions": [{"type": "text" | "table" | "picture", "rects": [[left, top, right, bottom], ...],
//                   "cells": [{"row", "rows", "column", "columns", "rect"}, ...]}, ...],
//      "labelled": ["table"], "language": "ru"}
//
// Pixels of the page NAME.png beside NAME.json, right and bottom exclusive. "labelled": only these types are known.
// "cells": those of a table that aren't empty, with the box of their content.

namespace Study {

enum TRegionType { RT_Text, RT_Table, RT_Picture, RT_Count };
inline constexpr const char* TypeNames[RT_Count] = {"text", "table", "picture"};

struct CFoundRegion {
    TRegionType Type;
    Vtl::CArray<Vtl::CRect> Rects;
    Vtl::CPtr<const Corvaine::ITableBlock> Table = nullptr; // with its cells
};
// The blocks that hold something to read or to look at, those in containers too.
std::vector<CFoundRegion> GetRegions(const Corvaine::ILayout& layout);
Vtl::CRect GetBounds(const CFoundRegion& region);

struct CRating {
    std::array<double, RT_Count> Right; // share of each type's ink that is covered as it should be; -1: there is none
    int FoundTables = 0, TrueTables = 0, RightTables = 0;
    double Cells = -1; // how many have the right neighbours; -1: they aren't known

    // One figure to compare layouts of a page by: the mean of the shares, less what false and missed tables cost.
    double GetWorth() const;
};

class CTruth {
public:
    CTruth(const std::filesystem::path& json, const Vtl::CPtr<Image::IImage>& page);

    const std::string& GetLanguage() const { return language; } // empty: not told
    // The skew is that of the page, in degrees: tables tell their lines as if they were level.
    CRating Rate(const std::vector<CFoundRegion>& found, double skew) const;

private:
    // The page in small squares. All counts are of stroke edges, so that rules and shaded ground weigh little.
    struct CSquare {
        int Column, Row, Ink, Region, Cell; // the last two from 1
    };
    std::vector<int> paint(const std::vector<CFoundRegion>& regions) const;
    double rateCells(const std::vector<CFoundRegion>& found, const std::vector<int>& owners, double skew) const;

    int columns, rows;
    std::vector<CSquare> squares; // those with ink
    std::vector<CFoundRegion> regions;
    std::vector<std::vector<Corvaine::CTableCell>> tables; // the cells of each
    std::array<bool, RT_Count> isLabelled;
    std::string language;
};

}

#pragma once

#include "Platform/Document/ObjectsExtraction.h"
#include "Platform/Document/PageObjects.h"

namespace Velmora {

// How the texts of a column lie below each other.
enum TColumnAlignment { CA_Left = 1, CA_Right = 2, CA_Centre = 4 };

// Texts below each other that look like a column of a table.
struct CTableColumn {
    CSRect Rect;
    TColumnAlignment Alignment = CA_Left;
    int Position = 0; // the x that they have in common

    const CSRect& GetRect() const { return Rect; }
    bool operator==(const CTableColumn&) const = default;
};
using CTableColumns = Vtl::CArray<CTableColumn>;

// The mean height of the lines, each weighted by its width; lines that are hardly text don't count. -1: there is no
// other.
int CalculateTypicalLineHeight(const CLineFragments& lines, int languageGroup);

// Finds columns without looking at separators: lines that are aligned and follow each other without large gaps. By
// left. Lines of a column differ in width by less than 20 times, unless that is allowed.
CTableColumns BuildColumns(const Corvaine::IPageObjects& page, const CLineFragments& lines, bool allowDifferentWidths);

}

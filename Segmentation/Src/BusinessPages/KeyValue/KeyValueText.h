#pragma once

#include "Context/DocumentModelContext.h"
#include "Platform/Document/ObjectsExtraction.h"
#include "Text/TextColumnIncut.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Images/Regions.h"

#include <optional>

namespace Velmora {

// The text of a page that may consist of keys and values.
struct CKeyValueText {
    const CDocumentModelContext& Context; // lent
    CTextColumnIncuts Incuts;             // pictures at the left or the right of the text
    CRegionPtr Region;                    // that of the context without them, and without the white beside the text
    CSRect Rect;                          // of this region
    Vtl::CPtr<CLineFragments> Lines;      // all have kernels
    int LineHeight;                       // the usual one, in pixels
    Vtl::CArray<int> ColumnsProfile;      // how much text, and how many horizontal rules, cover each column of Rect
    Vtl::CArray<CSRect> InvertedZones;    // wide ones, by top
    Vtl::CArray<CSRect> Rules = {};       // horizontal, nearly as wide as the text; by top

    const CPageContent& GetContent() const { return *Context.PageObjects->GetContent(); }
    CLines CollectLines(const CSRect& rect) const { return CollectObjectsInRect(*Lines, rect); }
    bool HasLines(const CSRect& rect) const { return HasObjectsInRect(*Lines, rect); }
    bool IsMark(const CLineFragment& line) const; // a check box or a bullet by itself
    // Around the lines that lie in the rectangle with most of their area; all zeros: there are none.
    CSRect GetLinesBounds(const CSRect& rect) const;
    // Drawn horizontal rules in the rectangle, by top. Solid bars that are too thick for separators count, too.
    Vtl::CArray<CSRect> CollectHorzRules(const CSRect& rect) const;
    // The long rules that begin in this row or above it; the next one has this index.
    int CountRulesAbove(int y) const;
    // Overlaps of no more pixels don't count as text across the gap between keys and values.
    int GetMaxStray() const;
};

// None: the region has no text, or much of it on dark ground.
std::optional<CKeyValueText> ReadKeyValueText(const CDocumentModelContext& context);

}

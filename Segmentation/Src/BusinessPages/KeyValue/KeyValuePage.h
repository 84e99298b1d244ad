#pragma once

#include "BusinessPages/KeyValue/RowProfiles.h"
#include "Context/DocumentModelContext.h"
#include "Platform/Document/ObjectsExtraction.h"
#include "Text/TextColumnIncut.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Images/Regions.h"

#include <memory>

namespace Velmora {

// What is known of a page that may consist of keys and values with a gap between them. All steps share it.
struct CKeyValuePage {
    explicit CKeyValuePage(const CDocumentModelContext& context) : Context(context) {}

    const CDocumentModelContext& Context; // lent
    CTextColumnIncuts Incuts;             // pictures at the left or the right of the text
    CRegionPtr Region;                    // that of the context without them, and without the white beside the text
    CSRect Rect;                          // of this region
    Vtl::CPtr<CLineFragments> Lines;      // all have kernels
    int LineHeight = -1;                  // the usual one, in pixels; -1: not measured yet
    Vtl::CArray<CSRect> InvertedZones;    // wide ones, by top
    Vtl::CArray<CSRect> Rules;            // horizontal, nearly as wide as the text; by top
    CSRect Gap;                           // as high as the page; never empty
    CQuality GapQuality;                  // how clear it is
    CQuality GapPlaceQuality;             // by where it lies, and by rules and other gaps that run down the page
    CRowProfiles Rows;                    // needed only to divide the page: built then

    CQuality GetQualityUpperBound() const { return GapPlaceQuality * GapQuality; }
    const CPageContent& GetContent() const { return *Context.PageObjects->GetContent(); }
    CLines CollectLines(const CSRect& rect) const { return CollectObjectsInRect(*Lines, rect); }
    bool HasLines(const CSRect& rect) const { return HasObjectsInRect(*Lines, rect); }
    bool IsMark(const CLineFragment& line) const; // a check box or a bullet by itself
    // Around the lines that lie in the rectangle with most of their area; all zeros: there are none.
    CSRect GetLinesBounds(const CSRect& rect) const;
    struct CSides {
        CSRect Keys, Values;
    };
    CSides GetSidesBounds(CSInterval rows) const; // the same on both sides of the gap
    // Drawn horizontal rules in the rectangle, by top. Solid bars that are too thick for separators count, too.
    Vtl::CArray<CSRect> CollectHorzRules(const CSRect& rect) const;
    // The long rules that begin in this row or above it; the next one has this index.
    int CountRulesAbove(int y) const;
    // Overlaps of no more pixels don't count as text across the gap.
    int GetMaxStray() const;
};

// Without the profiles of its rows. Null: no gap runs down the page, or what stands beside it is no text.
std::unique_ptr<CKeyValuePage> FindKeyValuePage(const CDocumentModelContext& context);

}

#pragma once

#include "Platform/Objects/LineFragment.h"
#include "TableGrid/TableColumnsBuilder.h"
#include "Tables/Hypotheses/TableHypothesesFinderParams.h"
#include "Toolset/Src/DocumentModelObject.h"

namespace Velmora {

// Which finding led to the guess.
enum THypothesisSource {
    HS_RuledFrame,    // a frame of two horizontal and two vertical rules
    HS_CrossingGroup, // rules that hang together, with a crossing inside
    HS_AlignedRules,  // three or more parallel rules close to each other
    HS_SpacedRules,   // parallel rules further apart, or two that a white separator joins
    HS_WhiteSeparators,
    HS_TableColumns,
    HS_WhiteRects
};

// A place on the page where a table may be.
struct CTableHypothesis {
    CSRect Rect; // never empty
    THypothesisSource Source = HS_RuledFrame;

    const CSRect& GetRect() const { return Rect; }
    bool operator==(const CTableHypothesis&) const = default;
};
using CTableHypotheses = Vtl::CArray<CTableHypothesis>;

// Guesses where tables are, from rules, columns of text and the white between them.
class CTableHypothesesFinder {
public:
    CTableHypothesesFinder(const Vtl::CPtr<const Image::IRegion>& region, const CPagePtr& page,
        const CTableHypothesesFinderParams& params = {});

    // What the caller knows already.
    void AddWhiteSeparators(const Vtl::CArray<Vtl::CPtr<const CWhiteSeparator>>& separators);
    void AddTableColumns(const CTableColumns& columns);

    // No two have the same rectangle. The lines are those of the region; without them they are built.
    CTableHypotheses Find() const;
    CTableHypotheses FindWithLines(const Vtl::CPtr<const CLineFragments>& lines) const;

    // The columns of text in a region, by left.
    static CTableColumns FindTableColumns(const Image::IRegion& region, const CPagePtr& page, bool isInTextColumn);

    // While the cache exists, the lines of a region are built once.
    static void CreateCache();
    static void DestroyCache();

private:
    const Vtl::CPtr<const Image::IRegion> region;
    const CPagePtr page;
    const CTableHypothesesFinderParams params;
    Vtl::CArray<Vtl::CPtr<const CWhiteSeparator>> extraWhiteSeparators;
    CTableColumns tableColumns;
};

}

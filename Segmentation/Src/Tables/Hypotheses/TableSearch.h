#pragma once

#include "Tables/Hypotheses/TableHypothesesFinder.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

namespace Velmora {

// One search for tables in a region: what all kinds of evidence are taken from, and the places found so far. Everything
// is lent, but for what the search makes itself.
class CTableSearch {
public:
    // Finds the separators of the region, and those that are drawn in other ways: by the edges of dark areas and, in an
    // extended search, by dashes.
    CTableSearch(const Image::IRegion& region, const CPagePtr& page, const CTableHypothesesFinderParams& params = {});

    // Without lines they are built: those of all text in the region, broken at its separators.
    void SetLines(const Vtl::CPtr<const CLineFragments>& lines = nullptr);

    const Image::IRegion& Region;
    const CSRect Rect; // around the region
    const Corvaine::IPageObjects& Page;
    const CPageContent& Content;
    const CTableHypothesesFinderParams Params;
    const bool IsSourceText;

    CSeparatorVariants Rules;           // all that can be seen, horizontal ones first
    CSeparatorVariants WhiteSeparators; // may reach out above and below the region
    Vtl::CPtr<const CLineFragments> Lines;
    int LineHeight = -1; // the typical one in pixels; -1: there is no text

    // Places that rules, columns and white separators suggest, in the order of finding; some may come repeatedly.
    // Empty ones are passed over, and so are all when the search is full.
    CTableHypotheses Found;
    void Add(const CSRect& rect, THypothesisSource source);
    bool IsFull() const { return Found.Size() >= maxFoundCount; }

    // Takes in the words that stick out of the rectangle by at most the margin. When all words nearby lie inside, it
    // grows by the whole margin. Never leaves the region; an empty rectangle stays empty.
    CSRect FitToWords(const CSRect& rect, int margin) const;

private:
    static constexpr int maxFoundCount = 256; // a page where more is found is no better known for it

    void addRule(CSeparatorVariant rule);
    CSRect growInRegion(const CSRect& rect, int margin) const;

    Vtl::CArray<Vtl::CPtr<const CBlackSeparator>> ownRules;
};

}

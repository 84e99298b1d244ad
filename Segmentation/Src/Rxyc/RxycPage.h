#pragma once

#include "Platform/Objects/LineFragment.h"
#include "Rxyc/RxycBoxes.h"
#include "Rxyc/RxycCoverage.h"
#include "Toolset/Src/DocumentModelObject.h"

namespace Velmora {

struct CRxycPageOptions {
    bool IsHorizontalTextOnly = true;    // vertical words are left out
    Vtl::CArray<CSRect> ExtraRects = {}; // the root takes in those that lie in the area, too
};

// The recursive XY-cut of an area of a page: a tree of blocks, whose root is drawn tight around what stands in the
// area. Every leaf is cut by the surest evidence there is in it, such as a frame or a rule before a mere gap, until
// nothing divides it any more. All this happens when the page is first asked for a coverage.
//
//     const Vtl::CPtr<CRxycPage> page = new CRxycPage(*area, objects);
//     const CRxycCoverage coverage = page->CreateCoverage(CQuality(768));
class CRxycPage : public CRectangularObject {
public:
    // Keeps the objects, and a copy of the area. Its rectangle is that of the area.
    CRxycPage(const Image::IRegion& area, const CPagePtr& objects, const CRxycPageOptions& options = {});

    const Image::IRegion& GetArea() const { return *area; }
    const Corvaine::IPageObjects& GetObjects() const { return *objects; }
    const CPageContent& GetContent() const { return *objects->GetContent(); }
    int GetLanguageGroup() const { return languageGroup; }
    // The words come from a source document: gaps between them are exact.
    bool IsSourceText() const { return objects->GetLanguageInfo()->TextType == Corvaine::TT_Source; }
    bool IsHorizontalTextOnly() const { return isHorizontalTextOnly; }

    // Its rectangle is empty when nothing stands in the area.
    CRxycBlock& GetRoot() { return root; }
    const CRxycBlock& GetRoot() const { return root; }
    // All cuts made so far, in that order; not the sides of boxes.
    const CSplitPoints& GetSplitPoints() const { return splitPoints; }
    void AddSplitPoints(const CSplitPoints& cuts) { splitPoints.AppendArray(cuts); }

    // Cuts the page, unless that was done.
    void EnsureSplit();
    CRxycCoverage CreateCoverage(CQuality minQuality, const CRxycBlockDivisionRule* rule = nullptr);
    CRxycCoverage CreateCoverage(
        const Image::IRegion& region, CQuality minQuality, const CRxycBlockDivisionRule* rule = nullptr);
    // Cuts the page where horizontal and vertical text meet instead, and covers it with the leaves. It must be uncut.
    CRxycCoverage CreateCjkCoverage(const CLineFragments& lines, const Vtl::CArray<CSRect>& protectedRects,
        const Vtl::CArray<CSRect>& additionalRects, const Vtl::CArray<CRegionPtr>& candidateRegions,
        const CRxycBlockDivisionRule* rule = nullptr);

    // The outermost boxes in the region; those that overlap each other are left out.
    CSeparatorsBoxes GetSeparatorsBoxes(
        const Image::IRegion& region, TRxycBoxesSet set, TRxycBoxesChoice choice = TRxycBoxesChoice::InRegion)
    {
        return boxes.Get(region, set, choice);
    }
    // Has the boxes in the rectangle looked for anew, when a question reaches it.
    void AddPendingRegion(const CSRect& rect) { boxes.AddPendingRegion(Image::CreateRegion(rect)); }

private:
    void fillRoot(const Vtl::CArray<CSRect>& extraRects);

    const Vtl::CPtr<const Image::IRegion> area;
    const CPagePtr objects;
    const int languageGroup;
    const bool isHorizontalTextOnly;
    CRxycBoxes boxes;
    CRxycBlock root;
    CSplitPoints splitPoints;
    bool isSplit = false;
};

}

#pragma once

#include "CompoundPage/Areas/PageAreaObjectsContainer.h"
#include "Models/DocumentModelInstance.h"

#include <optional>

namespace Velmora {

enum class TPageAreaState {
    New,      // of a leaf: nobody has looked at it; of an area with parts: they may still be given up
    Examined, // of a leaf: it stays whole, but its analysis isn't final
    Final
};

// How an area was cut into parts.
struct CPageAreaSplit {
    CQuality Quality = CQuality::BestQuality; // multiplies that of the parts together
    bool IsFromFirstPass = false;             // a straight cut, certain before any part was analysed
    bool IsVertical = false;                  // a straight cut between parts side by side
};

// A node in the tree of areas into which a page is cut: its region, what lies there, and what is known of it so far. A
// leaf is analysed by itself.
class CPageArea {
public:
    using CParts = Vtl::CPointerArray<CPageArea>;

    explicit CPageArea(const Vtl::CPtr<const Image::IRegion>& region); // page coordinates, not empty

    const Vtl::CPtr<const Image::IRegion>& GetRegion() const { return region; }
    const CSRect& GetRect() const { return rect; }
    const CPageAreaObjectsContainer& GetObjects() const { return objects; }
    void SetObjectsFinder(CPageAreaObjectsContainer::CFinder finder) { objects.SetFinder(std::move(finder)); }
    template<class T>
    void AddPartOf(T&& source) // which the area must meet
    {
        objects.Add(new CPageAreaObject(std::forward<T>(source), *region));
    }

    // Of the usual text, in pixels; not set yet: internal error.
    int GetTextHeight() const;   // of its small letters
    int GetInterlineGap() const; // from the base line to the small letters below
    void SetTextMeasures(int textHeight, int interlineGap);

    const CPageArea* GetParent() const { return parent; } // null for the whole page
    const CPageArea& GetRoot() const;
    const CParts& GetParts() const { return parts; } // in the order of the split; none: a leaf
    bool IsLeaf() const { return parts.empty(); }
    const CPageAreaSplit& GetSplit() const; // of a leaf: internal error
    // Makes the parts of a leaf, still without objects.
    void Split(const CRegions& regions, const CPageAreaSplit& split = {});
    void DeleteSplit(); // and the parts

    // How good the analysis can still get. It never rises.
    CQuality GetQualityBound() const { return qualityBound; }
    void LowerQualityBound(CQuality value);

    TPageAreaState State = TPageAreaState::New;
    Vtl::CPtr<CDocumentModelInstance> Instance; // its analysis as a whole; null: none yet
    CQuality PartsQualityBound;                 // how good the analyses of the parts can still get together
    bool HasGoodSplitCandidate = false;         // a cut was nearly good enough in the first pass

private:
    const Vtl::CPtr<const Image::IRegion> region;
    const CSRect rect;
    CPageAreaObjectsContainer objects;
    int textHeight = -1, interlineGap = -1;
    const CPageArea* parent = nullptr;
    CParts parts;
    std::optional<CPageAreaSplit> split; // of an area with parts
    CQuality qualityBound = CQuality::BestQuality;
};

}

#pragma once

#include "Pictures/Builder/PictureObstacles.h"
#include "Platform/Vantle/EnumSet.h"
#include "Toolset/Src/Geometry/Sides.h"

namespace Velmora {

// What a picture may take in as it grows: a word fragment, or else a drawn component.
struct CPictureMaterial : CRectangularArea {
    explicit CPictureMaterial(const CWordFragment& word) : CRectangularArea(word.GetRect()), Word(&word) {}
    explicit CPictureMaterial(const CRasterComponent& component) : CRectangularArea(component.GetRect()) {}

    const CWordFragment* Word = nullptr;
};

enum class TAbsorption { Done, Later, Never };

// A picture that grows: a union of rectangles that no obstacle touches. Each side of each rectangle is open until
// nothing more was found beyond it.
//
// Pictures of a source document come in strips. They join only where they fit each other, and take in nothing else.
class CPictureHypothesis {
public:
    explicit CPictureHypothesis(const Vtl::CArray<CSRect>& rects, AuxInfo::IDocumentImage* xPicture = nullptr);

    Vtl::CArray<CSRect> GetRects() const;
    const CXPictures& GetXPictures() const { return xPictures; }
    bool Covers(const CSRect& rect) const; // one of its rectangles does

    // The side of one of the rectangles.
    struct COpenSide {
        int Part = -1; // -1: all are closed
        TSide Side = S_Left;
    };
    COpenSide FindOpenSide() const; // the last one
    const CSRect& GetRectOf(COpenSide side) const { return parts[side.Part].Rect; }
    void CloseSide(COpenSide side) { parts[side.Part].OpenSides -= side.Side; }

    // Grows over what lies beyond the side. Where an obstacle is in the way, a new rectangle leads past it.
    TAbsorption Absorb(const CPictureMaterial& material, COpenSide side, const CPictureScene& scene,
        const CPictureObstacles& obstacles);

    bool CanMerge(const CPictureHypothesis& other, const CWordFragments& pictureFragments) const;
    void Merge(const CPictureHypothesis& other, const CPictureObstacles& obstacles);

private:
    struct CPart {
        CSRect Rect;
        Vtl::CEnumSet<TSide> OpenSides;
    };

    void addPart(const CSRect& rect);
    void setRect(CPart& part, const CSRect& rect);
    bool hasNearerPart(const CSRect& rect, COpenSide side) const;

    Vtl::CArray<CPart> parts;
    CSRect bounds;
    CXPictures xPictures;
};

// The picture of the source document that the fragment stands for; null: none, or several.
AuxInfo::IDocumentImage* GetOnlyXPicture(const CWordFragment& word);

}

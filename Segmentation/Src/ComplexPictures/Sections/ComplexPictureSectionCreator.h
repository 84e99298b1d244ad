#pragma once

#include "ComplexPictures/Sections/PictureGaps.h"

namespace Velmora {

// A piece of an area, cut off along white gaps.
struct CComplexPictureSection {
    // It is made of rectangles. The bounds of one reach over the white gaps beside it.
    struct CPart {
        CSRect Rect, Bounds;
    };

    bool IsPicture = false; // it holds a picture
    CRegionPtr Region;
    Vtl::CArray<CPart> Parts;
};

// Cuts an area of the page around its pictures, across and along in turn, until no section with a picture can be cut
// any more. Lines of a text that runs on into a picture stay with it.
//
//     CComplexPictureSectionCreator creator(area, content, coverage, pictures, obstacles);
//     creator.CreateSections();
//     creator.MergeNonPictureSections();
class CComplexPictureSectionCreator {
public:
    // The content and the coverage of the area are lent. No cut runs through an obstacle.
    CComplexPictureSectionCreator(const Image::IRegion& area, const CPageContent& content,
        const CRxycCoverage& coverage, const Vtl::CArray<CSRect>& pictures, const Vtl::CArray<CSRect>& obstacles);

    // Once. Until then there is one section, the whole area. A picture whose section reaches no side of the area is
    // only an illustration of the text around it: the section is then none with a picture.
    void CreateSections();
    // Those that lie side by side.
    void MergeNonPictureSections();

    int GetSectionsCount() const { return sections.Size(); }
    const CComplexPictureSection& GetSection(int index) const { return sections[index]; }
    void ResetPictureFlag(int index) { sections[index].IsPicture = false; }

private:
    using CSections = Vtl::CArray<CComplexPictureSection>;

    CSections split(const CComplexPictureSection& section, bool canPartLines) const;
    CSections cut(const CComplexPictureSection& section, bool isVertical, bool canPartLines) const;
    CSections cutAtGaps(const CComplexPictureSection& section, const CIntervals& gaps, bool isVertical) const;
    bool isWorthCutting(const CComplexPictureSection& piece) const;

    void attachNeighbours();
    bool tryAttachNeighbour(int index);
    void attach(int index, int neighbourIndex, const CSRect& gap);
    void merge(CComplexPictureSection& section, const CComplexPictureSection& other) const;

    const CRegionPtr area;
    const CPageContent& content;
    const CRxycCoverage& coverage;
    Vtl::CArray<CSRect> pictures;
    const Vtl::CArray<CSRect> obstacles;
    CSections sections;
};

}

#pragma once

#include "ComplexPictures/Regions/BorderMarks.h"
#include "ComplexPictures/Regions/GrowingPicture.h"

#include <unordered_map>

namespace Velmora {

// Hands the objects of a page to pictures that grow over them. A picture of the source document around the growing one
// is a limit to all but the pictures of the source document. The functions tell whether the picture has grown.
class CPictureSupply {
public:
    explicit CPictureSupply(const CPicturesPage& page); // lent

    // Dark areas that the picture covers to a good part.
    bool AddInvertedZones(CGrowingPicture& growing) const;
    // Rules that lie in it by half, such as its frame.
    bool AddRules(CGrowingPicture& growing) const;
    // Drawings and blots among the words, but no dark edges of the page.
    bool AddDrawings(CGrowingPicture& growing);
    // What is drawn close to it and stands in no line of text.
    bool AddSmallComponents(CGrowingPicture& growing);

    // The source document's pictures of which it covers a sixteenth. Those on the page give what they share with no
    // other; those of the search are added as rectangles.
    bool AddPagePictures(CGrowingPicture& growing) const;
    bool AddSearchedPictures(CGrowingPicture& growing) const;

private:
    bool isClaimed(const CRasterComponent& component, const CGrowingPicture& growing);
    const Image::IRegion& getInk(const CRasterComponent& component);
    bool isCloseTo(const CComplexPictureRegion& picture, const CSRect& component) const;
    CSRect getOwnContentRect(const CWordFragment& picture) const;
    int toPixels(int points) const;

    const CPicturesPage& page;
    const int minPictureSize; // pixels
    CBorderMarks borderMarks;
    std::unordered_map<const CRasterComponent*, CRegionPtr> inks; // of large components
};

}

#pragma once

#include "Text/Captions/Caption.h"
#include "Toolset/Src/Images/Regions.h"
#include "Toolset/Src/Separators/SeparatorsBox.h"

#include <functional>

namespace Velmora {

using CInnerObjects = Vtl::CArray<Vtl::CPtr<CDocumentModelObject>>;
using CXPictures =
    Vtl::CHashTable<AuxInfo::IDocumentImage*>; // pictures of the source document, which live with its page

// Where a picture lies.
struct CPictureRegion {
    CSRect Rect; // around the region and the frame
    CRegionPtr Region;
    CSeparatorsBox Frame; // empty: there is none
};

// How many objects of one kind lie in a picture (-1: not counted), beside the number that would be usual for text.
struct CInnerTextCounts {
    int Reference = -1, Compared = -1;
};

// A photograph, a drawing or any other picture of the page. Who finds it sets what is known of it and then calls
// Update, as does whoever changes it later, but for its captions. Its rectangle goes around these, too.
class CPictureDocumentModelObject : public CDocumentModelObject, public ICaptionedDocumentModelObject {
public:
    static Vtl::CPtr<CPictureDocumentModelObject> Create(CRegionPtr region, const CPagePtr& source);

    // Unless the picture is up to date: internal error.
    CQuality GetQuality() const;
    const CPictureRegion& GetRegion() const { return region; }
    bool HasFrame() const { return !region.Frame.Rect.IsEmpty(); }
    // What was found in it: texts, tables and the like. The first call may have to look for them
    // (SetInnerObjectsFinder).
    const CInnerObjects& GetInnerObjects() const;
    bool HasInnerObjects() const { return !innerObjects.empty() || findInnerObjects; } // or who will look for them
    bool IsBackground() const { return isBackground; }                                 // text lies on it
    const CXPictures& GetXPictures() const { return xPictures; }

    void SetBaseQuality(CQuality value);
    // What the classifiers "PictureDescriptive" and "PictureVsText" say.
    void SetClassifierQualities(CQuality descriptive, CQuality pictureVsText);
    void SetInnerTextCounts(CInnerTextCounts first, CInnerTextCounts second);
    void SetXPictures(const CXPictures& value);
    void AddXPicture(AuxInfo::IDocumentImage* image);
    void SetSeparatorsBox(const CSeparatorsBox& frame);
    void AddInnerObject(Vtl::CPtr<CDocumentModelObject> object);
    // For those that take longer to find than the picture itself: nobody looks for them before they are asked for, and
    // most pictures are dropped before that.
    void SetInnerObjectsFinder(std::function<CInnerObjects()> finder) { findInnerObjects = std::move(finder); }
    void SetBackground(bool value) { isBackground = value; }

    // Calculates rectangle and quality anew. At least one quality or pair of counts must be known.
    void Update();

private:
    CPictureDocumentModelObject(CRegionPtr region, const CPagePtr& source);

    void updateRects();
    CQuality calculateQuality() const;
    void OnCaptionChanged() override;

    CQuality baseQuality, descriptiveQuality, pictureVsTextQuality, quality;
    CInnerTextCounts firstCounts, secondCounts;
    CXPictures xPictures;
    CPictureRegion region;
    mutable CInnerObjects innerObjects;
    mutable std::function<CInnerObjects()> findInnerObjects; // empty: all are there
    bool isBackground = false, isUpToDate = false;
};

using CPictureObjects = Vtl::CArray<Vtl::CPtr<CPictureDocumentModelObject>>;

}

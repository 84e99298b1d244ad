/*
 * Puts a picture on a test page through a chain of objects: the fragment holds the info, the info
 * lists a raster item, and the item's image reports the rectangle of the whole picture, which may
 * differ from the part shown.
 */
#pragma once

#include "Toolset/Test/PlacedPage.h"

namespace Test {

// A picture of a source document.
class CDocumentImage final : public AuxInfo::IDocumentImage {
public:
    explicit CDocumentImage(unsigned long long key, const Vtl::CRect& rect = {}) : key(key), rect(rect) {}

    unsigned long long GetKey() const override { return key; }
    Vtl::CRect GetRect() const override { return rect; }
    bool IsMask() const override { return false; }

private:
    const unsigned long long key;
    const Vtl::CRect rect;
};

// A picture of the source document, of which the page shows this much.
inline void AddSourcePicture(CPlacedPage& page, const CSRect& shown, const Vtl::CRect& whole)
{
    const Vtl::CPtr<Velmora::CXRasterImageObjectInfo> item = new Velmora::CXRasterImageObjectInfo;
    // Pictures added here all report key 1, whatever their rectangle.
    item->Image = new CDocumentImage(1, whole);
    const Vtl::CPtr<Velmora::CXObjectInfo> info = new Velmora::CXObjectInfo;
    info->Items.Add(item);
    const CPlacedPage::CWord fragment = page.Add(shown, 0);
    fragment->XInfo = info;
    page.Content->PictureFragments->Add(fragment);
}

}

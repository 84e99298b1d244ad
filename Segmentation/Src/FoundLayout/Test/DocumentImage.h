#pragma once

#include "FoundLayout/FoundBlock.h"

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
using CDocumentImagePtr = Vtl::CPtr<CDocumentImage>;

inline Velmora::CDocumentImages SetOfImages(const std::vector<CDocumentImagePtr>& images)
{
    Velmora::CDocumentImages set;
    for (CDocumentImage* image : images)
        set.Add(image);
    return set;
}

}

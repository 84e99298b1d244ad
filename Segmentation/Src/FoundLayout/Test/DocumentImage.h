/*
 * Lets tests write a set of document images as a braced list, filled by adding them one by one.
 */
#pragma once

#include "FoundLayout/FoundBlock.h"
#include "Toolset/Test/SourcePicture.h"

namespace Test {

using CDocumentImagePtr = Vtl::CPtr<CDocumentImage>;

inline Velmora::CDocumentImages SetOfImages(const std::vector<CDocumentImagePtr>& images)
{
    Velmora::CDocumentImages set;
    for (CDocumentImage* image : images)
        set.Add(image);
    return set;
}

}

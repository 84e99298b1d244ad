#pragma once

#include "Platform/Objects/LineFragment.h"
#include "Platform/Objects/PageImages.h"
#include "Platform/Objects/Separators.h"

namespace Velmora {

struct CLinesParams {
    int TextHeight = -1;         // pixels; -1: measured on the words
    Vtl::rational MaxGap = 1;    // widest gap between words, in text heights
    Vtl::rational MaxShift = 1;  // largest step between base lines, in text heights; from 1 on no limit
    Vtl::rational MaxGrowth = 2; // heights a <= b of neighbours: b - a <= MaxGrowth * a
    bool operator==(const CLinesParams&) const = default;
};
using CWords = Vtl::CArray<const CWordFragment*>;
using CObstacles = Vtl::CArray<const CRectangularArea*>;
using CLines = Vtl::CArray<const CLineFragment*>;

class IObjectsExtraction : public virtual Vtl::IObject { // "Velmora.ObjectsExtraction"
public:
    Vtl::CPtr<CLineFragments> BuildLines(
        const CWords& words, const CObstacles& obstacles, const CLinesParams& params = {}) const;
    int EstimateTextHeight(const CLines& lines) const; // pixels, -1: cannot tell; so the next ones
    int EstimateTextHeight(const CWords& words) const;
    int EstimateLineSpacing(const CLines& lines, int textHeight) const;
    int EstimateLineSpacing(const CWords& words, int textHeight) const;
    int EstimateWordSpacing(const CWords& words, const CObstacles& obstacles, int textHeight) const;
    Vtl::CPtr<CWhiteSeparators> FindWhiteSeparators(const CLines& lines, const Vtl::rational& minHeight) const;
    Vtl::CPtr<CWordFragment> CreateWordFragment(
        const Vtl::CPtr<Image::IImage>& image, CSPoint origin) const; // may be null
    void SplitWordFragment(const CWordFragment& fragment, CWordFragments& words) const;
    void CreateGradientImages(
        const Vtl::CPtr<Image::IImage>& grayImage, Vtl::CPtr<const CGradientRleImage> (&images)[2]) const;
};

}

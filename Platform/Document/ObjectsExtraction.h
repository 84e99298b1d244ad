#pragma once

#include "Platform/Objects/LineFragment.h"
#include "Platform/Objects/PageImages.h"
#include "Platform/Objects/Separators.h"

namespace Velmora {

// How far apart, and how unlike, neighbouring words of a line may be.
struct CLinesParams {
    int TextHeight = -1;         // pixels; -1: twice the height of the small letters of the words that are compared
    Vtl::rational MaxGap = 1;    // widest gap between words, in text heights
    Vtl::rational MaxShift = 1;  // largest step between base lines, in text heights; from 1 on no limit
    Vtl::rational MaxGrowth = 2; // heights a <= b of neighbours' small letters: b - a <= MaxGrowth * a
    bool operator==(const CLinesParams&) const = default;
};
using CWords = Vtl::CArray<const CWordFragment*>;
using CObstacles = Vtl::CArray<const CRectangularArea*>;
using CLines = Vtl::CArray<const CLineFragment*>;

// Makes lines of words, measures them, and does for a piece of a page what was done for the whole page when its objects
// were found. Registered as "Velmora.ObjectsExtraction"; it keeps nothing.
class IObjectsExtraction : public virtual Vtl::IObject {
public:
    // Every word is in one line, with others of its direction and polarity; marks like dots and bullets join the words
    // that they stand beside. No line runs across an obstacle. Lines come by top, then left, their words from left to
    // right (vertical ones from top to bottom).
    Vtl::CPtr<CLineFragments> BuildLines(
        const CWords& words, const CObstacles& obstacles, const CLinesParams& params = {}) const;

    // Usual measures in pixels, -1 if there is nothing to tell them by. Words are first made lines.
    // Height of a line's highest word.
    int EstimateTextHeight(const CLines& lines) const;
    int EstimateTextHeight(const CWords& words) const;
    // From base line to base line.
    int EstimateLineSpacing(const CLines& lines, int textHeight) const;
    int EstimateLineSpacing(const CWords& words, int textHeight) const;
    // Between neighbouring words of a line. The text height has no influence.
    int EstimateWordSpacing(const CLines& lines) const;
    int EstimateWordSpacing(const CWords& words, const CObstacles& obstacles, int textHeight) const;

    // White gaps between columns of horizontal text, at least so many text heights high but for pieces that lead around
    // a bend. By top, then left.
    Vtl::CPtr<CWhiteSeparators> FindWhiteSeparators(const CLines& lines, const Vtl::rational& minHeight) const;

    // All ink of a black-and-white image as one fragment. The image was cut from a page; origin is where. Null: no ink.
    Vtl::CPtr<CWordFragment> CreateWordFragment(const Vtl::CPtr<Image::IImage>& image, CSPoint origin) const;
    // Cuts the fragment where its letters stand apart like words, and adds the parts to words. They share its qualities
    // and its kernel.
    void SplitWordFragment(const CWordFragment& fragment, CWordFragments& words) const;

    // Edges between left and right, then between top and bottom: black where two neighbouring pixels differ much in
    // darkness.
    void CreateGradientImages(
        const Vtl::CPtr<Image::IImage>& grayImage, Vtl::CPtr<const CGradientRleImage> (&images)[2]) const;
};

}

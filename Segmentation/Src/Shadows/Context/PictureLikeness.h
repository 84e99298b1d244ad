#pragma once

#include "Pictures/PictureClassifier.h"
#include "Pictures/PictureQualityCalculator.h"
#include "Shadows/ShadowContextObjects.h"
#include "Toolset/Src/Images/WhiteMargins.h"

namespace Velmora {

// What made a place look like a picture, from the weakest evidence to the strongest.
enum TPictureEvidence {
    PE_GradientCorners, // edges between two tones that meet in corners
    PE_BlackCorners,    // rules that do
    PE_GradientBox,     // a frame of edges
    PE_BlackBox,        // a frame of rules
    PE_FilledCorner,    // something drawn in a corner of edges
    PE_Surroundings,    // edges or white space around something large
    PE_BlackFrame,      // corners of rules that face each other
    PE_GradientFrame
};

// Where pictures are sought before shadows are, and what is known there. All is lent.
struct CPictureLikenessArea {
    // A margin that is hardly white space, in pixels.
    int GetNarrowMargin() const;
    bool IsAtPageBorder(const CSRect& rect, TSide side) const;
    CLines CollectLinesInRect(const CSRect& rect, CQuality minTextQuality = CQuality::WorstQuality) const;

    const Image::IRegion& Region;
    const CPagePtr& Page;
    const CLineFragments& HorzLines;
    const CLineFragments& VertLines;
    CScanImages NonTextImages;
    int TextHeight; // pixels, at least 1
};

// Judges whether a place that was found by some evidence is a picture: by its size, what it holds, and how clear the
// space around it is.
class CPictureLikeness {
public:
    // What is worth less counts for nothing, and isn't judged to the end.
    static constexpr CQuality MinQuality{102};

    explicit CPictureLikeness(const CPictureLikenessArea& area);

    CQuality Calculate(const CSRect& rect, TPictureEvidence evidence) const;

private:
    CQuality calculateTextQuality(const CSRect& rect, TPictureEvidence evidence) const;
    std::array<CQuality, 2> calculateContentsQualities(const CSRect& rect) const;

    const CPictureLikenessArea area;
    const CPageContent& content;
    const bool isHieroglyphic;
    const long long regionArea;
    const CPictureQualityCalculator qualityCalculator;
    const CPictureClassifier classifier;
};

}

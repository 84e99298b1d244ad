#pragma once

#include "Separators/Frames/SeparatorsFrame.h"

namespace Velmora {

// Finds the frames that the separators of an area form, judging by their geometry and by the text around them.
class CSeparatorsFramesBuilder {
public:
    // The area and its words are lent. The text height is in pixels; if it is unknown (-1), separators must fit
    // exactly.
    CSeparatorsFramesBuilder(const Image::IRegion& region, const CWordFragments& words, int textHeight);

    // Only separators that lie at least half in the area are kept.
    void AddSeparator(CSeparatorVariant separator);
    void AddSeparators(const CPageContent& content, CSeparatorKinds separatorKinds);

    // Tries the given kinds until one has frames: extended, shifted, zigzag, corner, simple.
    CSeparatorsFrames BuildFrames(CSeparatorsFrameKinds frameKinds) const;

private:
    const Image::IRegion& region;
    const CSRect areaRect;
    const CWordFragments& words;
    const int textHeight;
    CSeparatorVariants verticals, horizontals;
};

}

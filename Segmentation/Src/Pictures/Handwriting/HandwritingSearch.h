#pragma once

#include "Pictures/Handwriting/HandwrittenText.h"
#include "Platform/Classification/ClassifiersManager.h"

#include <functional>

namespace Velmora {

// What the searches for handwriting have in common. They begin with seeds, words that look written by themselves,
// gather the smaller strokes around them, and join all that stands close together. What has been joined must look
// written, too: at each step the classifiers of handwriting drop what doesn't.
class CHandwritingSearch {
public:
    // The content is lent; the text height is that of print, in pixels.
    CHandwritingSearch(const CPageContent& content, int textHeight);

    // Those that neither seem to be print nor a picture.
    CHandwrittenTexts SelectSeeds(CHandwrittenTexts seeds) const { return dropUnlike(std::move(seeds), 682, 512); }

    // Other objects that may be strokes of the same handwriting: such as the search accepts, in the bands of the page
    // in which the seeds stand, or thin lines. Those that surely are print are left out.
    struct CStrokesFilter {
        CSRect Rect;                                        // of the search
        std::function<bool(const CShapedObject&)> IsInside; // whether it belongs to the place of the search
        std::function<bool(const CBlackSeparator&, const CSRect&)> IsStroke; // as seen from a band
        int MinVsTextQuality = 0;
    };
    CHandwrittenTexts FindStrokes(const CHandwrittenTexts& seeds, const CStrokesFilter& filter) const;

    // What grows from the seeds; the strokes that none of them reaches are dropped.
    CHandwrittenTexts Join(CHandwrittenTexts seedsAndStrokes) const;

private:
    Vtl::CArray<CSRect> findBands(const CHandwrittenTexts& seeds, const CSRect& rect) const;
    CHandwrittenTexts dropUnlike(CHandwrittenTexts texts, int minVsText, int minVsPicture) const;
    CQuality rate(const CHandwrittenText& text, const IClassifier& classifier) const;

    const CPageContent& content;
    const int textHeight;
    const Vtl::CPtr<const IClassifier> vsText, vsPicture;
};

}

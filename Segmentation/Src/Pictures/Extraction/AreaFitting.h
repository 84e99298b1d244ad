#pragma once

#include "Pictures/Extraction/PictureArea.h"
#include "Pictures/Extraction/PictureSurroundings.h"
#include "Pictures/PictureQualityCalculator.h"

namespace Velmora {

// Compares areas with what is in them and around them.
class CAreaFitting {
public:
    // What to do with an area that doesn't fit: correct its rectangle, or lower its quality.
    enum class TMode { Correct, Judge };

    // All are lent.
    CAreaFitting(const CPictureSearch& search, const CPictureSurroundings& surroundings, TMode mode);

    // The last box whose sides are all about those of the area becomes its frame. An area with a frame fits in all that
    // follows, except to a source picture.
    void FindFrame(CPictureArea& area) const;
    // The area should end where its drawn content does.
    void FitToContent(CPictureArea& area) const;
    // Lines that stick out of it a little should be in it wholly. Given limits, only those that lie in them.
    void FitToCrossingLines(CPictureArea& area, const CSRect* limits = nullptr) const;
    // Unless there is text in it.
    void FitToSourcePicture(CPictureArea& area, const CSRect& picture) const;
    // Takes in the text that belongs to a drawing: what stands on the axes of a chart, say. Only corrects.
    void AddLabels(CPictureArea& area) const;

private:
    CQuality rateLine(const CLineFragment& line) const
    {
        return calculator.CalculateLineTextQuality(line, search.TextHeight);
    }
    CSRect findContent(const CSRect& rect, const CLines& lines) const;
    bool hasFewText(const CSRect& rect, const CLines& lines) const;
    CSRect withLabels(const CSRect& drawing) const;
    void apply(CPictureArea& area, const CSRect& fitting) const;

    const CPictureSearch& search;
    const CPictureSurroundings& surroundings;
    const TMode mode;
    const CPictureQualityCalculator calculator;
    Vtl::CArray<CSRect> drawn; // components, boxes, loose separators, dark zones
};

}

#pragma once

#include "Pictures/Builder/PictureBuilderLinesQualitiesCalculator.h"
#include "Toolset/Src/Images/Regions.h"

namespace Velmora {

// What the picture builder knows of a region before it looks for pictures: which lines are surely text, and which
// frames of separators there are. All arguments are lent.
class CPictureScene {
public:
    CPictureScene(const Image::IRegion& region, const CPageContent& content, const CLines& lines);

    static constexpr int MinLongSeparator = 36; // points; only such ones part pictures from what is beside them

    const Image::IRegion& Region;
    const CSRect Rect; // of the region
    const CPageContent& Content;
    const CPictureBuilderLinesQualitiesCalculator LinesQualities;

    int GetTextHeight() const { return textHeight; }              // -1: there is surely no text
    const Vtl::CArray<CSRect>& GetBoxes() const { return boxes; } // the largest first; none lies in another

    // Lines that no picture may cover.
    Vtl::CArray<const CLineFragment*> GetProtectedLines(const CSRect& rect) const;
    bool HasProtectedLines(const CSRect& rect) const { return !protectedLines.FindOverlapping(rect).empty(); }
    CRegionPtr GetProtectedRegion() const; // of all of them

    bool IsInBox(const CSRect& rect) const;
    bool IsInDrawing(const CSRect& rect) const; // of one that isn't made of rules alone
    // In a drawing, what is far higher than text is a piece of it that looks like a word.
    bool CanBeLabel(const CLineFragment& line) const;
    // Whether the word is one of text, and no part of a picture.
    bool IsText(const CWordFragment& word, CQuality maxPictureWordQuality) const;

    int ToPixels(int points) const;

private:
    // Of a frame.
    struct CContents {
        long long TextArea = 0, LabelsArea = 0; // the latter of those lines that can be labels
        long long DrawnArea = 0;                // rules don't count
        bool IsMiddleDrawn = false;             // and not only what lies along the sides
    };

    void protectLines(const CLines& lines);
    void findBoxes();
    void releaseLinesInPictures();
    bool isDrawing(const CSRect& rect) const;
    CContents measureContents(const CSRect& rect) const;
    void releaseLines(const CSRect& rect);
    void dropBoxesOfText();
    bool hasLineInside(const CSRect& rect) const;

    CRectangularAreasMapBody protectedLines;
    int textHeight = -1;
    Vtl::CArray<CSRect> boxes, drawings;
};

}

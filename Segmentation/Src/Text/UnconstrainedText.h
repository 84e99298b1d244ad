#pragma once

#include "Text/Blocks/AdditionalTextBlock.h"
#include "Toolset/Src/DocumentModelObject.h"

namespace Velmora {

// A block of text that belongs to no column and has no paragraphs: the text in a picture, a chart or a screenshot, or
// any text of a page that is read for its text only. It keeps the block's shape and measures, not its lines.
class CUnconstrainedText : public CDocumentModelObject {
public:
    // The block has lines.
    static Vtl::CPtr<CUnconstrainedText> BuildFromRegion(
        const CAdditionalTextBlock& block, bool isAdditional, const CPagePtr& source);

    bool IsInverted() const { return isInverted; }
    bool IsVertical() const { return isVertical; }
    // It was extracted apart from the page's own text, and is handed out as an addition to the picture that it lies in.
    bool IsAdditional() const { return isAdditional; }
    CRegionPtr GetRegion() const; // a new one

    // Across the text, in pixels. Count and gap are estimates: fragments that stand side by side make one line.
    int GetLineHeight() const { return lineHeight; }
    int GetLinesCount() const { return linesCount; }
    int GetLineGap() const { return lineGap; } // at least 1; -1: fewer than two lines

    void SetAdditional(bool value) { isAdditional = value; }
    // Moves rectangle and region from one page to another of the same source image; all else stays. Between pages that
    // are skewed against each other the rectangle may come out larger than the region needs.
    void ConvertCoordinates(const Corvaine::IPageObjects& from, const Corvaine::IPageObjects& to);

private:
    CUnconstrainedText(const CAdditionalTextBlock& block, bool isAdditional, const CPagePtr& source);

    const bool isInverted, isVertical;
    bool isAdditional;
    const CRegionPtr region; // null: the whole rectangle
    const int lineHeight;
    int linesCount = 0, lineGap = -1;
};

using CUnconstrainedTexts = Vtl::CArray<Vtl::CPtr<CUnconstrainedText>>;

}

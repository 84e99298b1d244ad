#pragma once

#include "Text/Captions/Caption.h"

namespace Velmora {

// Finds the captions of a table, a picture or a chart by their place alone: up to three lines right above or below the
// object, not much wider than it, and nearer to it than to the text that goes on behind them.
class CCaptionsFinder {
public:
    // The paragraphs, in their order, that stand above or below one of the objects and reach into none.
    static CParagraphs SelectCandidateParagraphs(const Vtl::CArray<CSRect>& objects, const CParagraphs& paragraphs);

    // All paragraphs of the page are lent. The line height, in pixels, is the unit of the distances.
    CCaptionsFinder(const CSRect& object, const CParagraphs& pageParagraphs, int lineHeight);

    // The candidates that make the caption on this side, CS_Above or CS_Below, from top to bottom. None if a paragraph
    // of the page runs over the object's edge there, or if any candidate is vertical.
    CParagraphs Find(const CParagraphs& candidates, TCaptionSide side) const;

private:
    CParagraphs takeCaption(const CParagraphs& outwards, TCaptionSide side) const;
    bool fitsObject(const CParagraphDocumentModelObject& paragraph) const;

    const CSRect object;
    const CParagraphs& pageParagraphs;
    const int lineHeight;
};

}

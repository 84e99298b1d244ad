#pragma once

#include "FoundLayout/FoundLayout.h"
#include "Platform/Document/PageObjects.h"

namespace Velmora {

// Completes a found layout with the text of the page's own text layer that the analysis has left outside all text
// blocks and tables, faint or hidden text for instance: each good line of it becomes a text block.
class CSkippedXTextRunsAdder {
public:
    // Both are lent. The analysed region is in page coordinates; text counts only as far as it lies in there.
    CSkippedXTextRunsAdder(const Corvaine::IPageObjects& pageObjects, const Image::IRegion& analysedRegion);

    // If some text is uncovered, the layout gets a new root: its old content, then the new blocks.
    void Add(CFoundLayout& layout) const;

private:
    const Corvaine::IPageObjects& pageObjects;
    const Image::IRegion& analysedRegion;
};

}

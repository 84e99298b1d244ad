#pragma once

#include "Text/Paragraphs/ParagraphsBuilder.h"
#include "Text/TextColumnIncut.h"

namespace Velmora {

// Settles the drop caps of a column whose paragraphs were just built. It weighs those that paragraphs carry and those
// that may stand in incuts at the left, by their looks and by how well their heights agree. What is no drop cap after
// all becomes an incut if it has a place of its own beside the text, and leftover fragments otherwise. The same goes
// for drop caps that were set aside: such an incut turns into a drop cap when the column is read again around it.
class CParagraphDropCapsCorrector {
public:
    // Page and recogniser are lent. The recogniser may be null; the mode is handed on to it.
    CParagraphDropCapsCorrector(const Image::IRegion& region, const Corvaine::IPageObjects& page,
        Corvaine::IRecognizer* recognizer, bool recognitionMode);

    void SetIncutsDisabled(bool value) { areIncutsDisabled = value; } // no new ones are made

    // The paragraphs beside one drop cap are merged into the lowest of them. The incuts come by top; those that held a
    // drop cap are removed. Incuts, drop caps and leftover fragments are appended to their arrays, out of order.
    void Correct(CBuiltParagraphs& built, CExtractedLines& extracted, CTextColumnIncuts& incuts) const;

private:
    bool hasPlaceOfItsOwn(const CSRect& rect, const CParagraphs& paragraphs, const CExtractedLines& extracted,
        const CTextColumnIncuts& incuts) const;

    const CSRect regionRect;
    const Corvaine::IPageObjects& page;
    Corvaine::IRecognizer* const recognizer;
    const bool recognitionMode;
    bool areIncutsDisabled = false;
};

}

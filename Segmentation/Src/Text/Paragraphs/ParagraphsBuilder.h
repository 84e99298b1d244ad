#pragma once

#include "Lines/LinesExtractor.h"
#include "Text/Paragraphs/ParagraphDocumentModelObject.h"

namespace Velmora {

struct CParagraphsBuilderOptions {
    // No rules for headings: a few lines by themselves and a tall centred first line are text like any other.
    bool SkipSmallClusters = false;
    // Otherwise a paragraph of less than half the best quality is dissolved into leftover fragments.
    bool KeepWeakParagraphs = false;
};

struct CBuiltParagraphs {
    CParagraphs Paragraphs;     // by top
    CDropCaps SetAsideDropCaps; // those that no paragraph holds
};

// Groups the lines of one column into paragraphs. It guesses how the text is aligned, cuts the lines into ranges that
// no paragraph can cross, builds the paragraphs of each range under each guess and keeps the best reading of the whole.
class CParagraphsBuilder {
public:
    // The page is lent.
    explicit CParagraphsBuilder(const Corvaine::IPageObjects& page, CParagraphsBuilderOptions options = {})
        : page(page), options(options)
    {
    }

    // Afterwards the record holds just the lines and drop caps of the paragraphs. Specks that were trimmed off a line
    // and the words of all other lines are appended to its leftover fragments. So are the components of a dissolved
    // paragraph's drop cap, though that is set aside as well. The lines must be horizontal.
    CBuiltParagraphs BuildParagraphs(CExtractedLines& extracted) const;

private:
    const Corvaine::IPageObjects& page;
    const CParagraphsBuilderOptions options;
};

}

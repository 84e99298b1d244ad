/*
 * Makes line fragments from bare rectangles for tests that need no page: Add builds a word, sets
 * its qualities and direction, and wraps it in a line.
 */
#pragma once

#include "Platform/Document/ObjectsExtraction.h"

namespace Test {

struct CLooseLine {
    CSRect Rect;
    int Quality = 1024;
    bool IsInverted = false;
    bool IsVertical = false;
};

// Line fragments at exact places that belong to no page. Each is one word, and its kernel is the whole rectangle.
class CLooseLines {
public:
    CLooseLines(const std::vector<CLooseLine>& lines = {})
    {
        for (const CLooseLine& line : lines)
            Add(line);
    }

    const Velmora::CLines& Get() const { return lines; }

    void Add(const CLooseLine& line)
    {
        const Vtl::CPtr<Velmora::CWordFragment> word = new Velmora::CWordFragment(line.Rect);
        word->TextQuality = Velmora::CQuality(line.Quality);
        word->PunctuationQuality = Velmora::CQuality::WorstQuality;
        word->IsInverted = line.IsInverted;
        word->IsVertical = line.IsVertical;
        // The kernel runs across the line: rows for a horizontal one, columns for a vertical one.
        word->KernelStart = line.IsVertical ? line.Rect.left : line.Rect.top;
        word->KernelEnd = line.IsVertical ? line.Rect.right : line.Rect.bottom;
        // owned keeps the fragment alive for lines, so what Get returns is good only as long as
        // this object lives.
        owned.Add(new Velmora::CLineFragment(word));
        lines.Add(&*owned.back());
    }

private:
    Vtl::CArray<Vtl::CPtr<Velmora::CLineFragment>> owned;
    Velmora::CLines lines;
};

}

#pragma once

#include "Platform/Document/PageObjects.h"

namespace Velmora {

// Rates how much word fragments look like one large letter: by their shape and strokes, and by what a recogniser reads
// in them. Where they stand against the lines is the caller's question.
class CDropCapExpert {
public:
    // Both are lent; the recogniser may be null. The mode is handed on to it.
    CDropCapExpert(const Corvaine::IPageObjects& page, Corvaine::IRecognizer* recognizer, bool recognitionMode);

    // Up to three characters of a source document's text are the best. Anything else is the worst on Thai, Hebrew and
    // Arabic pages, which have no drop caps.
    CQuality GetQuality(const Vtl::CArray<const CWordFragment*>& components) const;
    CQuality GetQuality(const Vtl::CArray<Vtl::CPtr<const CWordFragment>>& components) const;
    CQuality GetQuality(const CWordFragment& component) const;

private:
    CQuality calculateRecognitionQuality(const CSRect& rect, bool hasDarkInk, bool hasLightInk) const;

    const Corvaine::IPageObjects& page;
    Corvaine::IRecognizer* const recognizer;
    const bool recognitionMode;
    const int languageGroup;
};

}

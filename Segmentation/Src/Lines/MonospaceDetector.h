#pragma once

#include "Lines/LineDocumentModelObject.h"

namespace Velmora {

// Tells how surely lines are set in a font of fixed pitch, as from a typewriter. The classifier "Monospace" decides.
class CMonospaceDetector {
public:
    // Both are lent. The lines are calculated; their letters are measured along x.
    CMonospaceDetector(const Corvaine::IPageObjects& page, const CLineObjects& lines) : page(page), lines(lines) {}

    // Undefined for scripts that know no such fonts, and if no word has two letters.
    CQuality Calculate() const;

private:
    const Corvaine::IPageObjects& page;
    const CLineObjects& lines;
};

}

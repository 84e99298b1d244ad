#pragma once

#include "Context/DocumentModelContext.h"
#include "Rxyc/RxycCoverage.h"

#include <optional>

namespace Velmora {

class CPageArea;

// Decides what becomes of an area that nobody has looked at.
class CPageAreaExaminer {
public:
    explicit CPageAreaExaminer(const CDocumentModelContext& context) : context(context) {} // lent

    // Finds the area's objects and measures its text. The area that it is a part of has them already.
    void Prepare(CPageArea& area) const;
    // Either splits the area, or leaves it examined: with an analysis of its own, if one was found. It may get both.
    void Examine(CPageArea& area);

private:
    enum class TPass;

    bool split(CPageArea& area, TPass pass) const;
    bool splitByComplexPicture(CPageArea& area, bool isReadWell);
    void analyzeInvertedZones(CPageArea& area) const;

    const CDocumentModelContext& context;
    std::optional<CRxycCoverage> coverage; // of the whole region; made when first needed
};

}

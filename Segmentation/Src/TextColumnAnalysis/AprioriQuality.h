#pragma once

#include "Platform/Document/ObjectsExtraction.h"
#include "TextColumnAnalysis/Arcs/ArcKind.h"

#include <optional>
#include <unordered_map>

namespace Velmora {

class CColumnContext;

// Tells at first sight how well a band of a text column can be read as objects of a kind: from what lies in it, without
// any analysis. The same region is asked about often, so the answers are kept.
class CAprioriQualityCalculator {
public:
    using CRegion = Vtl::CPtr<const Image::IRegion>; // not null, and never changed afterwards

    explicit CAprioriQualityCalculator(const CColumnContext& context) : context(context) {}

    // For text, tables, charts, pictures, screenshots and tables of contents; another kind is an internal error.
    CQuality Calculate(TArcKind kind, const CRegion& region) const;
    // What the region has in common with the rectangle around its words and drawn separators.
    CRegion GetObjectsRegion(const CRegion& region) const;
    const CWords& GetWords(const CRegion& region) const; // and drawings, that lie in the region

private:
    struct CAnswers {
        explicit CAnswers(const CRegion& region) : Region(region) {}

        const CRegion Region;
        CRegion ObjectsRegion; // null until it is asked for
        std::optional<CWords> Words;
        std::optional<CQuality> Qualities[AK_TableOfContents + 1];
    };

    CAnswers& getAnswers(const CRegion& region) const;

    const CColumnContext& context;
    mutable std::unordered_multimap<unsigned, CAnswers> answers; // by the rows of the region
};

}

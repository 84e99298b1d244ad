#pragma once

#include "TextColumnAnalysis/Arcs/ArcKind.h"
#include "Toolset/Src/DocumentModelObject.h"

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

private:
    struct CAnswers {
        CRegion Region, ObjectsRegion;
        CQuality Qualities[AK_TableOfContents + 1];
    };

    CAnswers& findAnswers(const CRegion& region) const;
    CQuality calculate(TArcKind kind, const CRegion& region) const;

    const CColumnContext& context;
    mutable std::unordered_multimap<size_t, CAnswers> answers; // by a hash of the region's rectangle
};

}

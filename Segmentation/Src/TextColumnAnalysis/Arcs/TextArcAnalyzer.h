#pragma once

#include "TextColumnAnalysis/Arcs/ArcAnalyzer.h"

namespace Velmora {

// Reads an arc as paragraphs.
class CTextArcAnalyzer final : public CArcAnalyzer {
public:
    explicit CTextArcAnalyzer(const CArcArea& arc);

private:
    CArcAnalysisResultPtr analyzeNext(CCutOffIntervals& cutOffs) override;
    CQuality rateRejectedStrips() const;
    CQuality rateLeftovers(const CExtractedLines& lines) const;
    CQuality rateAsColumn(const CParagraphs& paragraphs) const;

    const Vtl::CPtr<const Image::IRegion> textRegion; // what the arc's words and separators take up
};

}

#pragma once

#include "Text/Captions/Caption.h"
#include "TextColumnAnalysis/Arcs/ArcAnalyzer.h"

namespace Velmora {

// Reads an arc as a picture, a chart or a table with its caption: the paragraph at the top of the arc, that at the
// bottom, or both. What is between them is read by analyzers of its own; the most promising guess takes the next step.
class CCaptionedObjectArcAnalyzer final : public CArcAnalyzer {
public:
    explicit CCaptionedObjectArcAnalyzer(const CArcArea& arc);
    ~CCaptionedObjectArcAnalyzer();

private:
    struct CGuess;

    CArcAnalysisResultPtr analyzeNext(CCutOffIntervals& cutOffs) override;
    void updateQualityBound();
    void addGuess(const std::optional<CCaption>& above, const std::optional<CCaption>& below);

    Vtl::CArray<CGuess> guesses;
};

}

#pragma once

#include "Text/Captions/Caption.h"
#include "TextColumnAnalysis/Arcs/ArcAnalyzer.h"

namespace Velmora {

class COrArcAnalyzer;

// Reads an arc as a picture, a chart or a table with its caption: the paragraph at the top of the arc, that at the bottom,
// or both. What is between them is read by analyzers of its own; the most promising guess takes the next step.
class CCaptionedObjectArcAnalyzer final : public CArcAnalyzer {
public:
    explicit CCaptionedObjectArcAnalyzer(const CArcArea& arc);
    ~CCaptionedObjectArcAnalyzer();

private:
    using COptionalCaption = std::optional<CCaption>;

    // What the arc consists of.
    struct CGuess {
        COptionalCaption Above, Below; // at least one
        Vtl::CPtr<const Image::IRegion> ObjectRegion;
        CArcKinds ObjectKinds;
        Vtl::CArray<CQuality> CaptionQualities = {};              // each lowers that of the object
        std::unique_ptr<COrArcAnalyzer> ObjectAnalyzer = nullptr; // null before the first step

        CQuality Rate(CQuality objectQuality) const;
        CQuality GetQualityBound() const;
    };

    CArcAnalysisResultPtr analyzeNext() override;
    void updateQualityBound();
    void addGuess(const COptionalCaption& above, const COptionalCaption& below);

    Vtl::CArray<CGuess> guesses;
};

}

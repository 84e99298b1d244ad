#pragma once

#include "TextColumnAnalysis/Arcs/ArcArea.h"
#include "TextColumnAnalysis/CutOffIntervals.h"

namespace Velmora {

// One reading of an arc. All paths through the arc share it.
struct CArcAnalysisResult : Vtl::CFastObject {
    using CObjects = Vtl::CArray<Vtl::CPtr<CDocumentModelObject>>;

    CArcAnalysisResult(TArcKind kind, CQuality quality, CObjects objects = {})
        : Kind(kind), Quality(quality), Objects(std::move(objects))
    {
    }

    const TArcKind Kind;
    const CQuality Quality;
    const CObjects Objects; // AK_Text: paragraphs from top to bottom, AK_Empty: none, else a single one
};
using CArcAnalysisResultPtr = Vtl::CPtr<const CArcAnalysisResult>;

// Reads an arc as one kind of thing. It does so no earlier than it is asked: most readings cost much, and most arcs lie
// on no path that is worth it.
class CArcAnalyzer {
public:
    virtual ~CArcAnalyzer() = default;

    // No reading that is still to come is better. It only falls; the worst quality: none will come.
    CQuality GetQuality() const { return qualityBound; }
    // Takes one step. Null: it gave no reading; there may be more steps. What other arcs have noted may end the
    // analysis, and a good reading adds notes for them.
    CArcAnalysisResultPtr Analyze(CCutOffIntervals& cutOffs);

protected:
    CArcAnalyzer(TArcKind kind, const CArcArea& arc) : kind(kind), arc(arc) {}

    void setQualityBound(CQuality value) { qualityBound = value; }
    // There will be no other reading than the present one, which may be as good as the answer.
    CQuality finish() { return std::exchange(qualityBound, CQuality::WorstQuality); }
    // Spares other kinds the analysis of exactly these rows.
    void cutOffOtherKinds(CCutOffIntervals& cutOffs) const;

    const TArcKind kind;
    const CArcArea arc;

private:
    virtual CArcAnalysisResultPtr analyzeNext(CCutOffIntervals& cutOffs) = 0;

    CQuality qualityBound = CQuality::BestQuality;
};

// From this quality on a reading is so good that no other is tried for its rows.
inline constexpr CQuality SureReadingQuality{921};

}

#pragma once

#include "TextColumnAnalysis/Arcs/ArcKind.h"
#include "Toolset/Src/DocumentModelObject.h"

namespace Velmora {

class CColumnContext;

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

// Reads an arc, a band of the column, as one kind of thing. It does so no earlier than it is asked: most readings cost
// much, and most arcs lie on no path that is worth it.
class CArcAnalyzer {
public:
    virtual ~CArcAnalyzer() = default;

    // No reading that is still to come is better. It only falls; the worst quality: none will come.
    CQuality GetQuality() const { return isExhausted ? CQuality::WorstQuality : calculateQualityBound(); }
    // Takes one step. Null: it gave no reading; there may be more steps.
    CArcAnalysisResultPtr Analyze();

protected:
    // The context is lent. The arc isn't empty.
    CArcAnalyzer(TArcKind kind, const CColumnContext& context, const Vtl::CPtr<const Image::IRegion>& arc);

    const CPageContent& getContent() const;
    // How little speaks for another kind, as far as a glance at the arc tells.
    CQuality getAprioriQuality(TArcKind otherKind) const;
    // How little of the arc's words is left over when the rectangle is taken for all that is in it. At least 512.
    CQuality calculateCoverageQuality(const CSRect& rect) const;
    // Nothing else will be tried for exactly these rows.
    void cutOffOtherKinds() const;
    void exhaust() { isExhausted = true; }

    const TArcKind kind;
    const CColumnContext& context;
    const Vtl::CPtr<const Image::IRegion> arc;
    const CSRect arcRect;

private:
    virtual CQuality calculateQualityBound() const = 0;
    virtual CArcAnalysisResultPtr analyzeNext() = 0;

    bool isExhausted = false;
};

}

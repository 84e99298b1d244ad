#pragma once

#include "Text/Paragraphs/ClusterParagraphsBuilder.h"
#include "Text/Paragraphs/Hypotheses.h"

#include <optional>

namespace Velmora::Paragraphs {

// Rates paragraphs against the layout of the whole text to which they belong.
class CHypothesisJudge {
public:
    // Layout and separators are lent.
    CHypothesisJudge(
        const CTextLayout& layout, int linesCount, int resolution, const CSeparatorsBetweenLines& separators)
        : layout(layout),
          tolerance(CalculateEdgeTolerance(linesCount, layout.LineHeight, resolution)),
          separators(separators)
    {
    }

    // A cluster knows only its own edges. What is its body may be set in from those of the whole text, and the reverse.
    TParagraphOrigin RecheckOrigin(const CParagraphDocumentModelObject& paragraph) const;
    // Of all paragraphs of the text, with their rechecked origins. It is better for good and aligned paragraphs, for
    // few and long ones, for a body that stays within the edges, and for joining rules that lie within paragraphs.
    CQuality CalculateQuality(const CParagraphs& paragraphs) const;

private:
    bool isOffEdges(const CParagraphDocumentModelObject& paragraph) const;
    bool isOnEdges(const CParagraphDocumentModelObject& paragraph) const;
    int measureOverhang(const CParagraphDocumentModelObject& paragraph) const;
    CQuality calculateSeparatorsFactor(const CParagraphs& paragraphs) const;

    const CTextLayout& layout;
    const int tolerance;
    const CSeparatorsBetweenLines& separators;
};

// Builds the paragraphs of all clusters and returns those of the best hypothesis, range after range. Of equal ones the
// first wins; one of the worst quality never does.
std::optional<CClusterParagraphs> SelectParagraphsHypothesis(
    const CParagraphsHypotheses& hypotheses, const CLineRanges& ranges, const CClusterEnvironment& environment);

}

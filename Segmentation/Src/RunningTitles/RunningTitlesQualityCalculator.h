#pragma once

#include "RunningTitles/RunningTitleLines.h"
#include "Toolset/Src/Separators/SeparatorsBox.h"

#include <optional>

namespace Velmora {

struct CRunningTitleReading {
    CQuality Quality;
    CLineObjects Lines = {};                            // none if the place alone speaks against the title
    CQuality LinesQuality = CQuality::UndefinedQuality; // how surely they were read; undefined if they weren't
};

// Rates possible titles of one region by what stands there: good lines, few of them, and little else.
class CRunningTitlesQualityCalculator {
public:
    // Both are lent. The boxes are those of the region.
    CRunningTitlesQualityCalculator(const CDocumentModelContext& context, const CSeparatorsBoxes& boxes)
        : context(context), content(*context.PageObjects->GetContent()), boxes(boxes)
    {
    }

    CRunningTitleReading Read(const CRunningTitleHypothesis& hypothesis) const;

private:
    CQuality calculateIsolationQuality(const CRunningTitleHypothesis& hypothesis) const;
    CQuality calculateFrameQuality(const CRunningTitleHypothesis& hypothesis) const;
    CQuality calculateLinesQuality(const CRunningTitleLines& lines, int maxCount, CQuality& recognitionQuality) const;
    CQuality calculateLineQuality(const CLineDocumentModelObject& line) const;
    CQuality calculateCrossingComponentsQuality(const CLineDocumentModelObject& line) const;
    CQuality getContentHeightQuality() const;
    int toPixels(int points) const;

    const CDocumentModelContext& context;
    const CPageContent& content;
    const CSeparatorsBoxes& boxes;
    mutable std::optional<CQuality> contentHeightQuality;
};

}

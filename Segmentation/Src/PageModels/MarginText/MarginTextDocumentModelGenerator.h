#pragma once

#include "Models/DocumentModelGenerator.h"
#include "PageModels/MarginText/MarginColumn.h"

namespace Velmora {

// Looks for a narrow column of notes in the left and in the right margin, parted from the text by white from top to
// bottom, and has the rest analysed without them. It tries both margins, then each one alone, the most likely first.
class CMarginTextDocumentModelGenerator final : public CDocumentModelGenerator {
private:
    struct CMargin {
        int Cut; // x at which it begins, seen from the text
        CMarginColumn Column;
    };
    // The margins that take part; null: that one doesn't. The margins outlive it.
    struct CCandidate {
        const CMargin* Left;
        const CMargin* Right;
        CQuality Bound; // with the best of all bodies
    };

    Vtl::CPtr<CDocumentModelInstance> GenerateNextInstance() override;
    CQuality CalculateQualityUpperBound() const override;

    void findMargins();
    std::optional<CMargin> createMargin(const CMarginLines& lines, std::optional<CSInterval> gap, bool isLeft) const;
    void addCandidate(const CMargin* leftMargin, const CMargin* rightMargin);
    Vtl::CPtr<CDocumentModelInstance> createInstance(const CCandidate& candidate) const;
    static CQuality combineQualities(const CMargin* leftMargin, const CMargin* rightMargin, CQuality bodyQuality);

    bool areMarginsFound = false;
    std::optional<CMargin> left, right;
    Vtl::CArray<CCandidate> candidates; // the best last
};

}

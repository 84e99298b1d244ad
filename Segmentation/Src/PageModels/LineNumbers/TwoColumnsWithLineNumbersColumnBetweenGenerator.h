#pragma once

#include "Models/DocumentModelGenerator.h"
#include "Text/Lists/NumberingColumnDocumentModelObject.h"
#include "TextColumns/TextColumnDocumentModelObject.h"

namespace Velmora {

// Looks for a column of line numbers near the middle of the page, as legal texts have it: with a column of text on its
// left, and as a rule another on its right. It gives one instance at most.
class CTwoColumnsWithLineNumbersColumnBetweenGenerator final : public CDocumentModelGenerator {
private:
    struct CTextColumn {
        Vtl::CPtr<CTextColumnDocumentModelObject> Column;
        CQuality Quality; // how surely it is one
    };

    void Prepare() override;
    Vtl::CPtr<CDocumentModelInstance> GenerateNextInstance() override;
    CQuality CalculateQualityUpperBound() const override { return numbersQuality; }
    bool IsExclusive() const override { return isBeyondDoubt; }

    CSRect findContentRect() const;
    bool findNumbers();
    bool isCrossedByRule() const;
    std::optional<CTextColumn> extractColumn(int left, int right) const;
    Vtl::CPtr<CNumberingColumnDocumentModelObject> extractNumbers(
        const CLineNumbersColumnQualityCalculator::CResult& recognitionResult, CQuality quality) const;

    CSRect contentRect, numbersRect;
    CQuality numbersQuality;
    bool isBeyondDoubt = false;
};

}

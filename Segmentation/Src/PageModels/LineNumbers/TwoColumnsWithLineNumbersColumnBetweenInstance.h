#pragma once

#include "Models/DocumentModelInstance.h"
#include "Text/Lists/NumberingColumnDocumentModelObject.h"
#include "TextColumns/TextColumnDocumentModelObject.h"

namespace Velmora {

// Two columns of text that share the line numbers between them, or a single one with its numbers on the right.
class CTwoColumnsWithLineNumbersColumnBetweenInstance final : public CDocumentModelInstance {
public:
    // Columns have their regions; the right one may be null.
    CTwoColumnsWithLineNumbersColumnBetweenInstance(const CDocumentModelGenerator& generator, CQuality quality,
        Vtl::CPtr<const CTextColumnDocumentModelObject> leftColumn,
        Vtl::CPtr<const CTextColumnDocumentModelObject> rightColumn,
        Vtl::CPtr<const CNumberingColumnDocumentModelObject> numbers);

    TDocumentModelKind GetKind() const override { return DMK_TwoColumnsWithLineNumbersColumnBetweenModel; }
    void CollectObjects(CDocumentModelObjects& objects) const override;
    int GetMeanLineHeight() const override { return getMean(&CTextColumnDocumentModelObject::GetMeanLineHeight); }
    int GetMeanLineGap() const override { return getMean(&CTextColumnDocumentModelObject::GetMeanInterlineGap); }

private:
    Vtl::CPtr<CFoundLayout> BuildFoundLayout() const override;
    Vtl::CPtr<const Image::IRegion> BuildCoveredRegion() const override;

    int getMean(int (CTextColumnDocumentModelObject::*getStatistic)() const) const;

    const Vtl::CPtr<const CTextColumnDocumentModelObject> leftColumn, rightColumn;
    const Vtl::CPtr<const CNumberingColumnDocumentModelObject> numbers;
};

}

#pragma once

#include "Lines/LinesExtractor.h"
#include "PageModels/SingleColumn/SingleColumnDocumentModelGeneratorBase.h"

namespace Velmora {

class CTextColumnExtractor;

// Reads the region as one column of text: first as a plain one, then with the incuts that stand in it, and at last with
// the large ones among these only.
class CSingleColumnDocumentModelGenerator final : public CSingleColumnDocumentModelGeneratorBase {
private:
    enum class TReading { Plain, WithIncuts, WithLargeIncuts, Done };
    struct CIncutLimits;

    void Prepare() override;
    Vtl::CPtr<CDocumentModelInstance> GenerateNextInstance() override;
    CQuality CalculateQualityUpperBound() const override;

    bool findAreas(); // false: the region is no single column
    // Null: there is none this time.
    Vtl::CPtr<CTextColumnDocumentModelObject> extractNextColumn(CTextColumnIncuts& incuts);
    CTextColumnIncuts findIncuts(const CIncutLimits& limits) const;
    Vtl::CPtr<CTextColumnDocumentModelObject> extractColumnWithIncuts(CTextColumnIncuts& incuts) const;
    CTextColumnExtractor createExtractor() const;

    CRegionPtr outerArea; // the text area, and the white around it up to the nearest garbage
    TReading next = TReading::Plain;
    // The plain reading, for the others. There may be no such column.
    CExtractedLines lines;
    Vtl::CPtr<CTextColumnDocumentModelObject> plainColumn;
};

}

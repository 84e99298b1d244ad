#pragma once

#include "Models/DocumentModelGenerator.h"

namespace Velmora {

// Reads the page as text blocks built straight from its words, without looking for columns. It gives exactly one
// instance, of middling quality, whatever the page looks like. The emergency variant is the contest's last resort: it
// also looks for tables, charts and screenshots.
class CTextOnlyDocumentModelGenerator final : public CDocumentModelGenerator {
public:
    explicit CTextOnlyDocumentModelGenerator(bool isEmergency) : isEmergency(isEmergency) {}

    bool IsEqualTo(const CDocumentModelGenerator& other) const override;

private:
    Vtl::CPtr<CDocumentModelInstance> GenerateNextInstance() override;
    CQuality CalculateQualityUpperBound() const override;

    const bool isEmergency;
};

}

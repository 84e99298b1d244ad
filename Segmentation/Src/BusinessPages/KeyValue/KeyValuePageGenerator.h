#pragma once

#include "BusinessPages/KeyValue/KeyValuePage.h"
#include "Models/DocumentModelGenerator.h"

namespace Velmora {

// Reads forms, CVs and the like: a column of keys, and what belongs to them in a second column at its right. Other text
// may stand between such tables. It gives one instance at most. The gap between keys and values is found first, for the
// whole page. Bands of rows whose text crosses it are the other text, and each zone between them becomes a table.
class CKeyValuePageGenerator final : public CDocumentModelGenerator {
private:
    void Prepare() override;
    Vtl::CPtr<CDocumentModelInstance> GenerateNextInstance() override;
    CQuality CalculateQualityUpperBound() const override;

    std::unique_ptr<const CKeyValuePage> page; // null: there is no gap between keys and values
};

}

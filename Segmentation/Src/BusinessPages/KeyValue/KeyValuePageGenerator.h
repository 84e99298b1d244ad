#pragma once

#include "BusinessPages/KeyValue/KeyValuePage.h"
#include "Models/DocumentModelGenerator.h"

namespace Velmora {

// Reads forms, CVs and the like: a column of keys, and what belongs to them in a second column at its right. Other text may
// stand between such tables. It gives one instance at most.
class CKeyValuePageGenerator final : public CDocumentModelGenerator {
private:
    void Prepare() override;
    Vtl::CPtr<CDocumentModelInstance> GenerateNextInstance() override;
    CQuality CalculateQualityUpperBound() const override;

    std::unique_ptr<CKeyValuePage> page; // null: there is no gap between keys and values
};

}

#pragma once

#include "Comparison/InstancesComparatorBase.h"

namespace Velmora {

// Are the seals and signatures of a letter what they seem? Prefers the letter if the other reading has nothing in their
// places, and the other reading if it has text, tables or drop caps there, or framed pictures that hold much more.
class CDocumentModelInstancesComparatorOfBusinessLetterWithIncut final : public CInstancesComparatorBase {
public:
    using CInstancesComparatorBase::CInstancesComparatorBase;

    int Compare(const CDocumentModelInstancesPair& pair) const override;

private:
    int scoreLetter(const CDocumentModelInstance& instance, const CDocumentModelInstance& other) const;
};

}

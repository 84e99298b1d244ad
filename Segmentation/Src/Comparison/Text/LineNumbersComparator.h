#pragma once

#include "Comparison/InstancesComparatorBase.h"

namespace Velmora {

enum class TLineNumbersDamage {
    Split, // the column of line numbers is cut into an upper and a lower part
    Merged // it is in one block with the text beside it
};

// Protects a column of line numbers that one reading has found: is against a reading that damages it.
class CDocumentModelInstancesComparatorByLineNumbersColumn final : public CInstancesComparatorBase {
public:
    CDocumentModelInstancesComparatorByLineNumbersColumn(
        const CDocumentModelContext& context, TLineNumbersDamage damage)
        : CInstancesComparatorBase(context), damage(damage)
    {
    }

    int Compare(const CDocumentModelInstancesPair& pair) const override;

private:
    int measureDamage(const CDocumentModelInstance& instance, const CDocumentModelInstance& rival) const;

    const TLineNumbersDamage damage;
};

}

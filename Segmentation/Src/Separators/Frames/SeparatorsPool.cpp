/*
 * Keeps separators in an array and their places in a map under the same indices, so that taking
 * one just empties its entry and leaves the other indices valid.
 */
#include "Separators/Frames/SeparatorsPool.h"

namespace Velmora {

CSeparatorsPool::CSeparatorsPool(CSeparatorVariants separators) : separators(std::move(separators))
{
    // Without this-> it would be the parameter, which has been moved from.
    for (const CSeparatorVariant separator : this->separators)
        map.AddObject(&separator.GetSeparator());
}

CSeparatorVariants CSeparatorsPool::Find(const Vtl::CRect& place) const
{
    CSeparatorVariants found;
    for (const int index : map.FindOverlapping(place)) {
        if (!separators[index].IsEmpty())
            found.Add(separators[index]);
    }
    return found;
}

bool CSeparatorsPool::Take(CSeparatorVariant separator)
{
    for (const int index : map.FindOverlapping(separator.GetRect())) {
        if (separators[index] == separator) {
            separators[index] = {};
            return true;
        }
    }
    return false;
}

}

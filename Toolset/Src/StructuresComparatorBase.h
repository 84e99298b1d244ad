#pragma once

namespace Velmora {

// Base of all that judge two readings of the same thing (pages, tables, headers, columns, shadows) by one aspect.
template<class TParams, class TPair>
class CStructuresComparatorBase {
public:
    explicit CStructuresComparatorBase(const TParams& params) : params(params) {}
    virtual ~CStructuresComparatorBase() = default;

    // Above 0: the first of the pair is better, below 0 the second; 0: no opinion. Earlier calls have no influence.
    virtual int Compare(const TPair& pair) const = 0;

protected:
    const TParams params; // what all comparators of the family are given
};

}

#pragma once

#include "Comparison/InstancesComparatorBase.h"
#include "TextColumns/ColumnObjects.h"

// What the comparators of instances share.

namespace Velmora {

// The outermost instance of this class among the instance and those that it wraps; null: none. Parts of a composed
// instance are not looked into.
template<class TInstance>
const TInstance* FindModelInstance(const CDocumentModelInstance& instance)
{
    for (const CDocumentModelInstance* next = &instance; next != nullptr; next = next->GetWrappedInstance()) {
        if (const auto* match = dynamic_cast<const TInstance*>(next))
            return match;
    }
    return nullptr;
}

// The same by the kind of its model, or one of several.
inline const CDocumentModelInstance* FindModelInstance(
    const CDocumentModelInstance& instance, CDocumentModelKinds kinds)
{
    const CDocumentModelInstance* next = &instance;
    while (next != nullptr && !kinds.Has(next->GetKind()))
        next = next->GetWrappedInstance();
    return next;
}

using CInstanceParts = Vtl::CArray<const CDocumentModelInstance*>;

// What the instance is made of.
inline CInstanceParts GetParts(const CDocumentModelInstance& instance)
{
    CInstanceParts parts;
    instance.CollectSubInstances(parts);
    return parts;
}

// The instances of this class among the instance and all that it is made of, depth first.
template<class TInstance>
Vtl::CArray<const TInstance*> CollectInstancesOfClass(const CDocumentModelInstance& instance)
{
    Vtl::CArray<const TInstance*> result;
    if (const auto* match = dynamic_cast<const TInstance*>(&instance))
        result.Add(match);
    for (const CDocumentModelInstance* part : GetParts(instance))
        result.AppendArray(CollectInstancesOfClass<TInstance>(*part));
    return result;
}

// What the whole instance is about: the picture of a page that is just one, the column of a page's line numbers.
template<class TObject>
const TObject& GetMainObject(const CDocumentModelInstance& instance)
{
    CDocumentModelObjects objects;
    instance.CollectObjects(objects);
    return *CollectObjects<TObject>(objects)[0];
}

// The reading of a page whose line numbers stand in a column of their own; null: it is none.
inline const CDocumentModelInstance* FindNumberedPage(const CDocumentModelInstance& instance)
{
    return FindModelInstance(instance, {DMK_LegalPreprintedModel, DMK_TwoColumnsWithLineNumbersColumnBetweenModel});
}

// The blocks of one class that the instance has found, in their order.
template<class TBlock>
Vtl::CArray<Vtl::CPtr<TBlock>> CollectFoundBlocks(const CDocumentModelInstance& instance)
{
    return CollectFoundBlocks<TBlock>(instance.GetFoundLayout()->GetBlocks());
}

// The places of what has rows: tables, and tables of contents with their entries.
Vtl::CArray<CSRect> CollectPlacesOfRows(const CFoundBlocks& blocks);

// What all lines and other objects of the column take up of its height, without the white between them.
int GetFilledHeight(const CTextColumnDocumentModelObject& column);

// The height of a line, the lower one of both; -1: neither has text to tell it by.
int GetCommonLineHeight(const CDocumentModelInstance& a, const CDocumentModelInstance& b);

// Whether what is in the rectangle can be one thing, by the widest gap that the blocks leave there from top to bottom:
// the best up to 20 points, the worst from 100 on. Only blocks with more than a tenth of their region in the rectangle
// count.
CQuality RateGapBetweenBlocks(const CSRect& rect, const CFoundBlocks& blocks, int resolution);

// What speaks against the judged instance beside the other one; below 0, for it.
using CInstancePenalty = int(
    const CDocumentModelContext& context, const CDocumentModelInstance& judged, const CDocumentModelInstance& other);

// Votes for the instance with the lower penalty, by the difference.
template<CInstancePenalty* calculatePenalty>
class CInstancesComparatorByPenalty final : public CInstancesComparatorBase {
public:
    using CInstancesComparatorBase::CInstancesComparatorBase;

    int Compare(const CDocumentModelInstancesPair& pair) const override
    {
        return calculatePenalty(params, pair.Second, pair.First) - calculatePenalty(params, pair.First, pair.Second);
    }
};

}

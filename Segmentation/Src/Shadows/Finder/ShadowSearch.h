#pragma once

#include "Shadows/Context/ShadowMeasures.h"
#include "Shadows/ShadowHypothesis.h"

#include <span>

namespace Velmora {

enum class TJudgedKind { Word, BlackSeparator, DottedSeparator, InvertedZone };

// An object of the page, and whether it was found to be shadow.
struct CJudgedObject {
    TJudgedKind Kind;
    const CShapedObject& Object;
    CSRect Rect; // of the object
    TShadowObjectStatus Status = TShadowObjectStatus::Undecided;

    bool IsWord() const { return Kind == TJudgedKind::Word; }
    bool IsSeparator() const { return Kind == TJudgedKind::BlackSeparator || Kind == TJudgedKind::DottedSeparator; }
    const CWordFragment& GetWord() const { return as<CWordFragment>(IsWord()); }
    const CSeparator& GetSeparator() const { return as<CSeparator>(IsSeparator()); }

private:
    template<class T>
    const T& as(bool isOfKind) const
    {
        Vtl::CheckInternal(isOfKind);
        return static_cast<const T&>(Object);
    }
};

// The search with one hypothesis as it goes on: the steps of the finder judge the objects one after the other, and
// narrow the rectangle of the page that is kept.
struct CShadowSearch {
    explicit CShadowSearch(const CShadowSearchContext& searchContext); // lent

    const CShadowSearchContext& Context;
    Vtl::CArray<CSRect> ContentRects;   // what is kept in any case; at first the context's
    CSRect ContentRect;                 // around them; all zeros: nothing
    Vtl::CArray<CJudgedObject> Objects; // by kinds; the words have the numbers that they have in the context
    CSRect KeptRect;

    void AddContent(CJudgedObject& object);

    // The rectangles that make up an object of the context.
    std::span<const CSRect> GetRects(const CShapedObject& object) const;
};

}

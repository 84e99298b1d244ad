#pragma once

#include "Platform/Document/PageObjects.h"
#include "Shadows/ShadowHypothesis.h"
#include "Toolset/Src/DocumentModelObject.h"
#include "Toolset/Src/StructuresComparatorBase.h"

#include <any>
#include <map>

namespace Velmora {

// Two explanations of one page's borders.
struct CShadowHypothesesPair {
    const CShadowHypothesis& First;
    const CShadowHypothesis& Second;

    CShadowHypothesesPair GetSwapped() const { return {Second, First}; }
};

// What all comparators of shadow hypotheses are given.
class CShadowComparisonContext {
public:
    // The objects are lent; so are the hypotheses, but only here. Without useRegionBounds nearness to the border is that to
    // the edge of the page.
    CShadowComparisonContext(const Vtl::CPtr<const Image::IRegion>& region, const CPagePtr& page,
        const Vtl::CPtr<Corvaine::IRecognizer>& recognizer, bool useRegionBounds, const CShadowContextObjects& objects,
        const CShadowHypotheses& hypotheses);

    const Vtl::CPtr<const Image::IRegion> Region; // in which shadows are sought
    const CPagePtr Page;
    const CPageContent& Content;                       // of the page
    const Vtl::CPtr<Corvaine::IRecognizer> Recognizer; // may be null
    const CShadowContextObjects& Objects;
    const CSRect Extent; // whose sides are the border

    // The lines of text in the margins that some hypothesis cuts off.
    const CLineFragments& GetMarginLines() const { return *Get(buildMarginLines); }

    // What a function finds out about the page, or about one hypothesis, is found out only once.
    template<class T>
    const T& Get(T (*find)(const CShadowComparisonContext&)) const
    {
        return get<T>(reinterpret_cast<CKey>(find), -1, [&] { return find(*this); });
    }
    template<class T>
    const T& Get(
        T (*find)(const CShadowComparisonContext&, const CShadowHypothesis&), const CShadowHypothesis& hypothesis) const
    {
        return get<T>(reinterpret_cast<CKey>(find), hypothesis.Id, [&] { return find(*this, hypothesis); });
    }

private:
    using CKey = void (*)();

    template<class T, class TFind>
    const T& get(CKey function, int id, const TFind& find) const
    {
        std::any& finding = findings[{function, id}];
        if (!finding.has_value())
            finding = find();
        return *std::any_cast<T>(&finding);
    }

    static Vtl::CPtr<const CLineFragments> buildMarginLines(const CShadowComparisonContext& context);

    const Vtl::CArray<CSRect> margins;
    mutable std::map<std::pair<CKey, int>, std::any> findings;
};

// Judges two hypotheses by one aspect.
using CShadowHypothesesComparatorBase =
    CStructuresComparatorBase<const CShadowComparisonContext&, CShadowHypothesesPair>;
// The same by what speaks for the first of a pair, and then for the second.
using CShadowHypothesesSymmetricComparator =
    CSymmetricComparatorBase<const CShadowComparisonContext&, CShadowHypothesesPair>;

}

#pragma once

#include "Platform/Document/ObjectsExtraction.h"
#include "Platform/Document/PageObjects.h"
#include "Shadows/ShadowHypothesis.h"
#include "Toolset/Src/DocumentModelObject.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/StructuresComparatorBase.h"

#include <array>
#include <unordered_map>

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
    // The objects are lent; so are the hypotheses, but only here. Without useRegionBounds nearness to the border is
    // that to the edge of the page.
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

    // What a function finds out about the page, a hypothesis or one of the objects is found out only once.
    template<class T>
    const T& Get(T (*find)(const CShadowComparisonContext&)) const
    {
        return findings.Get(find, *this);
    }
    template<class T>
    const T& Get(
        T (*find)(const CShadowComparisonContext&, const CShadowHypothesis&), const CShadowHypothesis& hypothesis) const
    {
        return hypothesis.Findings.Get(find, *this, hypothesis);
    }
    template<class T, class TObject>
    const T& Get(T (*find)(const CShadowComparisonContext&, const TObject&), const TObject& object) const
    {
        return findingsOnObjects[&object].Get(find, *this, object);
    }

private:
    static Vtl::CPtr<const CLineFragments> buildMarginLines(const CShadowComparisonContext& context);

    const Vtl::CArray<CSRect> margins;
    mutable CFindings findings;
    mutable std::unordered_map<const void*, CFindings> findingsOnObjects;
};

// Judges two hypotheses by one aspect.
using CShadowHypothesesComparatorBase =
    CStructuresComparatorBase<const CShadowComparisonContext&, CShadowHypothesesPair>;
// The same by what speaks for the first of a pair, and then for the second.
using CShadowHypothesesSymmetricComparator =
    CSymmetricComparatorBase<const CShadowComparisonContext&, CShadowHypothesesPair>;

// For comparators that measure what speaks for the first of a pair less what speaks for the second: the whole vote
// needs so much of it.
inline int VoteByDifference(int difference, int enough)
{
    const int vote = ToVote(CalculateAscendingQuality(std::abs(difference), 0, enough));
    return difference > 0 ? vote : -vote;
}

// For measures of several aspects at once: adds the qualities, as numbers from 0 to 1, to the first of the sums.
template<std::size_t N, std::size_t M>
requires(M <= N) void AddQualities(
    std::array<double, N>& sums, const std::array<CQuality, M>& qualities, double weight = 1)
{
    std::ranges::transform(
        qualities, sums, sums.begin(), [=](CQuality quality, double sum) { return sum + quality.ToDouble() * weight; });
}

}

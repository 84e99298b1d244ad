/*
 * Gives nested analyses their access to the page contest through INestedLayouts, for making a
 * contest and for comparing two proposals. Comparison by score or by votes depends on one setting,
 * and all paths here pass on an unknown page size.
 */
#include "Models/NestedLayouts.h"

#include "Comparison/DocumentModelInstancesComparator.h"
#include "Context/Settings.h"
#include "Layout/InstancesRanking.h"
#include "Layout/LayoutDocumentModelGenerator.h"

namespace Velmora {

namespace {

constexpr Vtl::CSize unknownPageSize{0, 0};

class CNestedLayouts final : public INestedLayouts {
public:
    Vtl::CPtr<COrDocumentModelGenerator> CreateGenerator(Vtl::CPtr<CRxycPage> page) override
    {
        return new CLayoutDocumentModelGenerator(std::move(page), unknownPageSize);
    }

    bool IsBetter(const CDocumentModelContext& context, Vtl::CPtr<CDocumentModelInstance> first,
        Vtl::CPtr<CDocumentModelInstance> second) override
    {
        if (!GetShouldSortInstancesViaScoringSetting())
            return CDocumentModelInstancesComparator(context, unknownPageSize).IsBetter(*first, *second);
        // The lower score is the better one, and equal scores replace nothing.
        const Vtl::CArray<double> scores = ScoreInstances(context, unknownPageSize, {first, second});
        return scores[0] < scores[1];
    }
};

CNestedLayouts nestedLayouts;

}

}

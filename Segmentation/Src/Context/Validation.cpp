/*
 * Judges page and table parameters by ranges and combinations, offers the same checks to hosts
 * through a registered service, and raises the error for a bad argument.
 */
#include "Context/Validation.h"

#include "Platform/Vantle/Registry.h"

namespace Velmora {

bool IsPageAnalysisParamsValid(const IPageAnalysisParams& params)
{
    const Vtl::CSize& size = params.GetPageSize();
    const int mode = params.GetAnalysisMode(), textMode = params.GetMixedDirectionTextMode();
    // Both ends of a range are allowed, and so is a size of 0. A mode with a value above
    // AM_Exhaustive is refused until this bound is moved.
    return size.width >= 0 && size.height >= 0 && mode >= AM_Default && mode <= AM_Exhaustive &&
           textMode >= MDTM_General && textMode <= MDTM_EuropeanBroadcastVerticalTexts;
}

bool IsTableAnalysisParamsValid(const ITableAnalysisParams& params)
{
    // Either option alone is fine; only both together contradict each other.
    return !params.Has(TTableOption::SingleLine) || !params.Has(TTableOption::ProhibitSingleLineModel);
}

namespace {

class CValidationServices : public ISegmentationValidationServices {
public:
    bool IsPageAnalysisParamsValid(const IPageAnalysisParams& params) const override
    {
        // Without the qualifier the name would find this method itself and recurse without end.
        return Velmora::IsPageAnalysisParamsValid(params);
    }
    bool IsTableAnalysisParamsValid(const ITableAnalysisParams& params) const override
    {
        return Velmora::IsTableAnalysisParamsValid(params);
    }
};

const Vtl::CClassRegistrar<CValidationServices> registrar(u"Velmora.SegmentationValidationServices");
const Vtl::CError badParamCall{u"ERR_VM__SEGMENTATION__BAD_PARAM_CALL"};

}

void ReportBadParamCall(const Vtl::CUnicodeString& interfaceName, const Vtl::CUnicodeString& operation, int argument)
{
    Vtl::GenerateCheck(badParamCall, interfaceName, operation, Vtl::UnicodeStr(argument));
}

}

#pragma once

#include "Context/PageAnalysisParams.h"
#include "Context/TableAnalysisParams.h"

namespace Velmora {

bool IsPageAnalysisParamsValid(const IPageAnalysisParams& params);
bool IsTableAnalysisParamsValid(const ITableAnalysisParams& params);

// The same questions for hosts: "Velmora.SegmentationValidationServices".
class ISegmentationValidationServices : public virtual Vtl::IObject {
public:
    virtual bool IsPageAnalysisParamsValid(const IPageAnalysisParams& params) const = 0;
    virtual bool IsTableAnalysisParamsValid(const ITableAnalysisParams& params) const = 0;
};

// Raises "ERR_VM__SEGMENTATION__BAD_PARAM_CALL": a host called the operation with a bad argument, counted from 0.
[[noreturn]] void ReportBadParamCall(
    const Vtl::CUnicodeString& interfaceName, const Vtl::CUnicodeString& operation, int argument);

}

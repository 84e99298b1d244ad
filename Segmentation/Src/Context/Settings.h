#pragma once

#include "Context/PageAnalysisParams.h"
#include "Context/TableAnalysisParams.h"

namespace Velmora {

// The process's settings (Platform/Vantle/Setup.h) and the host's task options decide before the host's own parameters:
// each of these replaces the options for which something is set, and leaves the others.
void ApplySettings(IPageAnalysisParams& params);
void ApplySettings(ITableAnalysisParams& params);

// Switches that stand in the settings only.
bool GetAnalyzeOnlyHeaderSetting();               // off
bool GetShouldAllowUnknownChartsSetting();        // off; the task option of that name comes first
bool GetShouldEmulateTextColumnAnalysisSetting(); // off
bool GetShouldSortInstancesViaScoringSetting();   // on

}

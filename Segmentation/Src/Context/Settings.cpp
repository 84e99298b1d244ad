/*
 * Lays the process's settings and the host's task options over parameters that a host has filled
 * in. Plain switches go through name tables, which are registered once at start-up and then used
 * to look up each option. The classifier switch, the two modes and the page size have resolve
 * functions of their own, which take the present value and return it when nothing replaces it. The
 * remaining functions answer single switches that belong to no parameter object.
 */
#include "Context/Settings.h"

#include "Context/TaskOptions.h"
#include "Platform/Vantle/Setup.h"
#include "Toolset/Src/Settings/AttributesRegistryData.h"

namespace Velmora {

static Vtl::CUnicodeString section(const char16_t* name)
{
    return Vtl::CUnicodeString(u"Velmora.Segmentation\\") + name;
}
// Must stay above pageOptions, whose initializer reads it: statics of one file are initialized
// from top to bottom.
static const Vtl::CUnicodeString pageSection = section(u"PageAnalysisParams");

template<class TOption>
struct COptionName {
    TOption Option;
    const char16_t* Name;
};

// Used both to register and to apply, so a row added here is enough for a new plain switch. An
// option without a row, such as ProhibitTwoPagesModel, can't be changed by the settings.
static const COptionName<TPageOption> pageOptionNames[] = {
    {TPageOption::ProhibitTableDetection, u"Final.ProhibitTableDetection"},
    {TPageOption::AggressiveTableDetection, u"Final.AggressiveTableDetection"},
    {TPageOption::ProhibitPictureDetection, u"Final.ProhibitPictureDetection"},
    {TPageOption::ProhibitChartTextDetection, u"Final.ProhibitChartTextDetection"},
    {TPageOption::ProhibitHiddenTextDetection, u"Final.ProhibitHiddenTextDetection"},
    {TPageOption::ProhibitSeparatorDetection, u"Final.ProhibitSeparatorDetection"},
    {TPageOption::ProhibitSolidLayerDetection, u"Final.ProhibitSolidLayerDetection"},
    {TPageOption::ExtractUncoveredXTextAfterAnalysis, u"Final.ExtractUncoveredXTextAfterAnalysis"},
    {TPageOption::CanUseLocatingClassifier, u"Final.AllowYolo"},
    {TPageOption::ShouldFilterHandwrittenMarks, u"Final.ShouldFilterHandwrittenMarks"},
};

static const COptionName<TTableOption> tableOptionNames[] = {
    {TTableOption::SingleLine, u"Final.SingleLine"},
    {TTableOption::SplitOnlyBySeparators, u"Final.SplitOnlyBySeparators"},
    {TTableOption::DetectCellsInversion, u"Final.DetectCellsInversion"},
    {TTableOption::DetectCellsOrientation, u"Final.DetectCellsOrientation"},
};

static CAttributesRegistryData registerOptions(const Vtl::CUnicodeString& section, const auto& names)
{
    // The option's number is the key under which applyOptions asks for it later.
    CAttributesRegistryData options(section);
    for (const auto& [option, name] : names)
        options.Add(static_cast<int>(option), name);
    return options;
}
static const CAttributesRegistryData pageOptions = registerOptions(pageSection, pageOptionNames);
static const CAttributesRegistryData tableOptions = registerOptions(section(u"TableAnalysisParams"), tableOptionNames);

static void applyOptions(auto& params, const CAttributesRegistryData& options, const auto& names)
{
    // The present value goes in as the default, so an option that isn't set comes back as it was.
    for (const auto& [option, name] : names)
        params.Set(option, options.GetAttribute(static_cast<int>(option), params.Has(option)));
}

static bool resolveCanUseLocatingClassifier(bool present)
{
    static const char16_t key[] = u"Final.CanUseLocatingClassifier";
    static CTaskOption option(key, false);
    // By now present includes the setting from pageOptionNames, since applyOptions ran first. A
    // task option of this name overrides both that and the host's parameter, also with false.
    return HasTaskOption(key) ? option.GetValue() != 0 : present;
}

static int resolveMixedDirectionTextMode(int present)
{
    // MDTM_Unknown stands for "nothing set", because MDTM_General is a real choice: a task option
    // "General" replaces a host's MDTM_CJKUniform. HasTaskOption isn't asked, so without a task
    // the section "Kt\TaskOptions" counts too, ahead of the setting below.
    static CTaskOption option(u"MixedDirectionTextMode", mixedDirectionTextModeNames, MDTM_Unknown);
    static const Vtl::CCacheSetupEnum setting(
        pageSection, u"Final.MixedDirectionTextMode", mixedDirectionTextModeNames, MDTM_Unknown);
    if (option.GetValue() != MDTM_Unknown)
        return option.GetValue();
    const int mode = setting.GetValue();
    return mode != MDTM_Unknown ? mode : present;
}

static Vtl::CSize resolvePageSize(const Vtl::CSize& present)
{
    static Vtl::CCacheSetup<bool> shouldReplace(pageSection, u"Final.replacePageSizeSettings", false);
    static Vtl::CCacheSetup<int> width(pageSection, u"Final.pageSizeX", 0), height(pageSection, u"Final.pageSizeY", 0);
    // Width and height are replaced together or not at all. With the switch on and only pageSizeX
    // set to 600, the result is 600 x 0.
    return shouldReplace.GetValue() ? Vtl::CSize{width.GetValue(), height.GetValue()} : present;
}

// The setting counts as it was at the first question.
static int resolveAnalysisMode(int present)
{
    static const char16_t key[] = u"AnalysisMode";
    static CTaskOption option(key, analysisModeNames, AM_Default);
    static const int setting =
        Vtl::CCacheSetupEnum(pageSection, u"Final.AnalysisMode", analysisModeNames, AM_Default).GetValue();
    // A task option "Default" still hides the setting, but then leaves the host's mode: with the
    // setting at Greedy and the host at Exhaustive, the result is Exhaustive. So neither source
    // can force AM_Default.
    const int mode = HasTaskOption(key) ? option.GetValue() : setting;
    return mode != AM_Default ? mode : present;
}

void ApplySettings(IPageAnalysisParams& params)
{
    applyOptions(params, pageOptions, pageOptionNames);
    // Has to follow applyOptions, which would otherwise write the setting over the task option.
    params.Set(TPageOption::CanUseLocatingClassifier,
        resolveCanUseLocatingClassifier(params.Has(TPageOption::CanUseLocatingClassifier)));
    params.SetMixedDirectionTextMode(resolveMixedDirectionTextMode(params.GetMixedDirectionTextMode()));
    params.SetPageSize(resolvePageSize(params.GetPageSize()));
    params.SetAnalysisMode(resolveAnalysisMode(params.GetAnalysisMode()));
}

void ApplySettings(ITableAnalysisParams& params)
{
    applyOptions(params, tableOptions, tableOptionNames);
}

bool GetAnalyzeOnlyHeaderSetting()
{
    static Vtl::CCacheSetup<bool> setting(section(u"TableHeaderAnalyzer"), u"Final.AnalyzeOnlyHeader", false);
    return setting.GetValue();
}

bool GetShouldAllowUnknownChartsSetting()
{
    static const char16_t key[] = u"ShouldAllowUnknownCharts";
    static CTaskOption option(key, false);
    static Vtl::CCacheSetup<bool> setting(section(u"TextColumnAnalysis"), u"Final.ShouldAllowUnknownCharts", false);
    // Whether the option exists is asked at each call, but its value is read once. Without the
    // option it's never read, so the section "Kt\TaskOptions" has no say here.
    return HasTaskOption(key) ? option.GetValue() != 0 : setting.GetValue();
}

bool GetShouldEmulateTextColumnAnalysisSetting()
{
    static Vtl::CCacheSetup<bool> setting(
        section(u"TextColumnAnalysis"), u"Final.ShouldEmulateTextColumnAnalysis", false);
    return setting.GetValue();
}

bool GetShouldSortInstancesViaScoringSetting()
{
    static Vtl::CCacheSetup<bool> setting(section(u"InstancesSorting"), u"Final.ShouldSortInstancesViaScoring", true);
    return setting.GetValue();
}

}

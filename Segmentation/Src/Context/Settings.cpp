#include "Context/Settings.h"

#include "Context/TaskOptions.h"
#include "Platform/Vantle/Setup.h"

namespace Velmora {

static Vtl::CUnicodeString section(const char16_t* name)
{
    return Vtl::CUnicodeString(u"Velmora.Segmentation\\") + name;
}
static const Vtl::CUnicodeString pageSection = section(u"PageAnalysisParams");
static const Vtl::CUnicodeString tableSection = section(u"TableAnalysisParams");

// A setting that decides an option, or leaves it as it is.
class CTriStateSetting {
public:
    CTriStateSetting(const Vtl::CUnicodeString& section, const Vtl::CUnicodeString& key)
        : setup(section, key, names, Default)
    {
    }
    bool Resolve(bool present) const
    {
        const int state = setup.GetValue();
        return state == Default ? present : state == True;
    }

private:
    enum { Default, True, False };
    static constexpr Vtl::CEnumItem names[] = {{Default, u"Default"}, {True, u"True"}, {False, u"False"}, {0, nullptr}};
    const Vtl::CCacheSetupEnum setup;
};

template<class TOption>
struct COptionSetting {
    TOption Option;
    CTriStateSetting Setting;
};

template<class TParams, class TSettings>
static void applyOptionSettings(TParams& params, const TSettings& settings)
{
    for (const auto& [option, setting] : settings)
        params.Set(option, setting.Resolve(params.Has(option)));
}

static const COptionSetting<TPageOption> pageSettings[] = {
    {TPageOption::ProhibitTableDetection, {pageSection, u"Final.ProhibitTableDetection"}},
    {TPageOption::AggressiveTableDetection, {pageSection, u"Final.AggressiveTableDetection"}},
    {TPageOption::ProhibitPictureDetection, {pageSection, u"Final.ProhibitPictureDetection"}},
    {TPageOption::ProhibitChartTextDetection, {pageSection, u"Final.ProhibitChartTextDetection"}},
    {TPageOption::ProhibitHiddenTextDetection, {pageSection, u"Final.ProhibitHiddenTextDetection"}},
    {TPageOption::ProhibitSeparatorDetection, {pageSection, u"Final.ProhibitSeparatorDetection"}},
    {TPageOption::ProhibitSolidLayerDetection, {pageSection, u"Final.ProhibitSolidLayerDetection"}},
    {TPageOption::ExtractUncoveredXTextAfterAnalysis, {pageSection, u"Final.ExtractUncoveredXTextAfterAnalysis"}},
    {TPageOption::ShouldFilterHandwrittenMarks, {pageSection, u"Final.ShouldFilterHandwrittenMarks"}},
};

static const COptionSetting<TTableOption> tableSettings[] = {
    {TTableOption::SingleLine, {tableSection, u"Final.SingleLine"}},
    {TTableOption::SplitOnlyBySeparators, {tableSection, u"Final.SplitOnlyBySeparators"}},
    {TTableOption::DetectCellsInversion, {tableSection, u"Final.DetectCellsInversion"}},
    {TTableOption::DetectCellsOrientation, {tableSection, u"Final.DetectCellsOrientation"}},
};

static bool resolveCanUseLocatingClassifier(bool present)
{
    static const char16_t key[] = u"Final.CanUseLocatingClassifier";
    static CTaskOption option(key, false);
    static const CTriStateSetting setting(pageSection, u"Final.AllowYolo");
    return HasTaskOption(key) ? option.GetValue() != 0 : setting.Resolve(present);
}

static int resolveMixedDirectionTextMode(int present)
{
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
    return shouldReplace.GetValue() ? Vtl::CSize{width.GetValue(), height.GetValue()} : present;
}

// The setting counts as it was at the first question.
static int resolveAnalysisMode(int present)
{
    static const char16_t key[] = u"AnalysisMode";
    static CTaskOption option(key, analysisModeNames, AM_Default);
    static const int setting =
        Vtl::CCacheSetupEnum(pageSection, u"Final.AnalysisMode", analysisModeNames, AM_Default).GetValue();
    const int mode = HasTaskOption(key) ? option.GetValue() : setting;
    return mode != AM_Default ? mode : present;
}

void ApplySettings(IPageAnalysisParams& params)
{
    applyOptionSettings(params, pageSettings);
    params.Set(TPageOption::CanUseLocatingClassifier,
        resolveCanUseLocatingClassifier(params.Has(TPageOption::CanUseLocatingClassifier)));
    params.SetMixedDirectionTextMode(resolveMixedDirectionTextMode(params.GetMixedDirectionTextMode()));
    params.SetPageSize(resolvePageSize(params.GetPageSize()));
    params.SetAnalysisMode(resolveAnalysisMode(params.GetAnalysisMode()));
}

void ApplySettings(ITableAnalysisParams& params)
{
    applyOptionSettings(params, tableSettings);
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

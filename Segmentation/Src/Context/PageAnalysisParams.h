#pragma once

#include "Platform/Vantle/EnumItem.h"
#include "Platform/Vantle/Object.h"
#include "Platform/Vantle/Rect.h"

namespace Velmora {

// What a host can switch on for a page; all off at first, but ProhibitTwoPagesModel. The values are places in the
// archive: 0 to 31 in its first word of flags, 32 to 63 in its second.
enum class TPageOption {
    ProhibitTableDetection = 0,
    ProhibitPictureDetection = 1,
    ProhibitHiddenTextDetection = 2,
    ProhibitSeparatorDetection = 3,
    ProhibitSolidLayerDetection = 4,
    ProhibitChartTextDetection = 5,
    AggressiveTableDetection = 7,
    ShouldReturnEmptyLayout = 8, // separators and solid layers are found all the same
    ShouldFilterHandwrittenMarks = 9,
    ExtractUncoveredXTextAfterAnalysis = 11,
    CanUseLocatingClassifier = 12,
    ProhibitTwoPagesModel = 34,
    ProhibitShadowModel = 35,
    ReservedOptionB7 = 39
};

enum TAnalysisMode { AM_Default, AM_ModelAnalysisProhibited, AM_Greedy, AM_TextExtraction, AM_Exhaustive };
enum TMixedDirectionTextMode {
    MDTM_Unknown = -1, // only of settings: keep what the parameters say
    MDTM_General,
    MDTM_CJKUniform,
    MDTM_CJKHorizontal,
    MDTM_EuropeanBroadcastVerticalTexts
};
extern const Vtl::CEnumItem analysisModeNames[];
extern const Vtl::CEnumItem mixedDirectionTextModeNames[];

// How a host wants pages analysed. "Velmora.PageAnalysisParams" is made with the defaults: modes 0, page size 0 x 0.
class IPageAnalysisParams : public virtual Vtl::IObject {
public:
    virtual Vtl::CPtr<IPageAnalysisParams> Clone() const = 0;
    virtual bool IsEqual(const IPageAnalysisParams& other) const = 0;

    virtual bool Has(TPageOption option) const = 0;
    virtual void Set(TPageOption option, bool value) = 0;
    virtual int GetMixedDirectionTextMode() const = 0;
    virtual void SetMixedDirectionTextMode(int mode) = 0;
    virtual const Vtl::CSize& GetPageSize() const = 0; // of the paper, in points; 0 x 0: unknown
    virtual void SetPageSize(const Vtl::CSize& size) = 0;
    virtual int GetAnalysisMode() const = 0;
    virtual void SetAnalysisMode(int mode) = 0;
};

// Setters take anything; what is invalid is refused where the library takes the object in, and by archives.
class CPageAnalysisParams : public IPageAnalysisParams {
public:
    Vtl::CPtr<IPageAnalysisParams> Clone() const override { return new CPageAnalysisParams(*this); }
    bool IsEqual(const IPageAnalysisParams& other) const override;

    bool Has(TPageOption option) const override { return (flags[word(option)] & bit(option)) != 0; }
    void Set(TPageOption option, bool value) override;
    int GetMixedDirectionTextMode() const override { return mixedDirectionTextMode; }
    void SetMixedDirectionTextMode(int mode) override { mixedDirectionTextMode = mode; }
    const Vtl::CSize& GetPageSize() const override { return pageSize; }
    void SetPageSize(const Vtl::CSize& size) override { pageSize = size; }
    int GetAnalysisMode() const override { return analysisMode; }
    void SetAnalysisMode(int mode) override { analysisMode = mode; }

    void Serialize(Vtl::CArchive& archive) override; // writes version 3, reads 0 to 3

private:
    static int word(TPageOption option) { return static_cast<int>(option) / 32; }
    static unsigned bit(TPageOption option) { return 1u << static_cast<int>(option) % 32; }
    void store(Vtl::CArchive& archive) const;
    void load(Vtl::CArchive& archive);

    unsigned flags[2] = {0, bit(TPageOption::ProhibitTwoPagesModel)};
    int mixedDirectionTextMode = MDTM_General;
    int analysisMode = AM_Default;
    Vtl::CSize pageSize;
};

}

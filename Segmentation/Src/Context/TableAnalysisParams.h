#pragma once

#include "Platform/Vantle/Object.h"

namespace Velmora {

// What a host can switch on for tables; all off at first. The values are places in the archive.
enum class TTableOption {
    DetectCellsInversion = 0,
    DetectCellsOrientation = 1,
    SplitOnlyBySeparators = 2,
    SingleLine = 3, // every text line is a row; only the model for such tables is tried
    // These leave out one kind of table.
    ProhibitFilledLinesModel = 4,
    ProhibitSingleLineModel = 5, // not together with SingleLine
    ProhibitDigitBodyModel = 6
};

// How a host wants tables analysed. "Velmora.TableAnalysisParams" is made with the defaults.
class ITableAnalysisParams : public virtual Vtl::IObject {
public:
    virtual Vtl::CPtr<ITableAnalysisParams> Clone() const = 0;
    virtual bool IsEqual(const ITableAnalysisParams& other) const = 0;
    virtual bool Has(TTableOption option) const = 0;
    virtual void Set(TTableOption option, bool value) = 0;
};

class CTableAnalysisParams : public ITableAnalysisParams {
public:
    Vtl::CPtr<ITableAnalysisParams> Clone() const override { return new CTableAnalysisParams(*this); }
    bool IsEqual(const ITableAnalysisParams& other) const override;
    bool Has(TTableOption option) const override { return (flags & bit(option)) != 0; }
    void Set(TTableOption option, bool value) override;

    void Serialize(Vtl::CArchive& archive) override; // writes version 1, reads 0 and 1

private:
    static unsigned bit(TTableOption option) { return 1u << static_cast<int>(option); }

    unsigned flags = 0;
};

}

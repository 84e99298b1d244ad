/*
 * Keeps the table options as bits of one word and archives them through StoreFlags and LoadFlags.
 * The combination is checked before writing and after reading.
 */
#include "Context/TableAnalysisParams.h"

#include "Context/FlagsArchive.h"
#include "Context/Validation.h"
#include "Platform/Vantle/Registry.h"

namespace Velmora {

static const Vtl::CClassRegistrar<CTableAnalysisParams> registrar(u"Velmora.TableAnalysisParams");

// Options 0 to 6; a higher one would be dropped on storing until this grows.
static constexpr int flagCount = 7;

bool CTableAnalysisParams::IsEqual(const ITableAnalysisParams& other) const
{
    const auto* params = dynamic_cast<const CTableAnalysisParams*>(&other);
    return params ? flags == params->flags : Vtl::IsEqualBySerialization(*this, other);
}

void CTableAnalysisParams::Set(TTableOption option, bool value)
{
    flags = value ? flags | bit(option) : flags & ~bit(option);
}

void CTableAnalysisParams::Serialize(Vtl::CArchive& archive)
{
    if (archive.IsStoring()) {
        Vtl::CheckInternal(IsTableAnalysisParamsValid(*this));
        archive.SerializeVersion(1);
        StoreFlags(archive, flags, flagCount);
        return;
    }
    const int version = archive.SerializeVersion(1);
    CheckArchive(version >= 0, archive);
    // A newer version is an internal error, not a bad archive: its data may be sound but can't be
    // read here.
    Vtl::CheckInternal(version <= 1);
    LoadFlags(archive, flags, flagCount);
    CheckArchive(IsTableAnalysisParamsValid(*this), archive);
}

}

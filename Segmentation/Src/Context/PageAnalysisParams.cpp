/*
 * Keeps the page parameters and moves them to and from archives. Options live as bits in two
 * words, while the two modes and the page size are plain fields. Serialize picks store or load by
 * the archive's direction, and both check the whole object: store before it writes, load after the
 * last field is read.
 */
#include "Context/PageAnalysisParams.h"

#include "Context/FlagsArchive.h"
#include "Context/Validation.h"
#include "Platform/Vantle/Registry.h"

#include <algorithm>

namespace Velmora {

static const Vtl::CClassRegistrar<CPageAnalysisParams> registrar(u"Velmora.PageAnalysisParams");

const Vtl::CEnumItem analysisModeNames[] = {{AM_Default, u"Default"},
    {AM_ModelAnalysisProhibited, u"ModelAnalysisProhibited"}, {AM_Greedy, u"Greedy"},
    {AM_TextExtraction, u"TextExtraction"}, {AM_Exhaustive, u"Exhaustive"}, {0, nullptr}};

const Vtl::CEnumItem mixedDirectionTextModeNames[] = {{MDTM_Unknown, u"Unknown"}, {MDTM_General, u"General"},
    {MDTM_CJKUniform, u"CJKUniform"}, {MDTM_CJKHorizontal, u"CJKHorizontal"},
    {MDTM_EuropeanBroadcastVerticalTexts, u"EuropeanBroadcastVerticalTexts"}, {0, nullptr}};

// Options 0 to 12 and 32 to 39. An option beyond these needs a greater count here, or StoreFlags
// masks its bit away without an error.
static constexpr int flagCounts[] = {13, 8}; // in the two words of the archive

bool CPageAnalysisParams::IsEqual(const IPageAnalysisParams& other) const
{
    const auto* params = dynamic_cast<const CPageAnalysisParams*>(&other);
    // Another implementation has no fields to compare, so the archived forms are compared.
    if (!params)
        return Vtl::IsEqualBySerialization(*this, other);
    return std::ranges::equal(flags, params->flags) && mixedDirectionTextMode == params->mixedDirectionTextMode &&
           analysisMode == params->analysisMode && pageSize == params->pageSize;
}

void CPageAnalysisParams::Set(TPageOption option, bool value)
{
    // Option 34, for example, is bit 2 (0x04) of flags[1].
    unsigned& options = flags[word(option)];
    options = value ? options | bit(option) : options & ~bit(option);
}

void CPageAnalysisParams::Serialize(Vtl::CArchive& archive)
{
    if (archive.IsStoring())
        store(archive);
    else
        load(archive);
}

void CPageAnalysisParams::store(Vtl::CArchive& archive) const
{
    Vtl::CheckInternal(IsPageAnalysisParamsValid(*this));
    archive.SerializeVersion(3);
    for (const int i : {0, 1})
        StoreFlags(archive, flags[i], flagCounts[i]);
    archive.WriteSmallValue(mixedDirectionTextMode);
    archive << pageSize.width << pageSize.height;
    archive.WriteSmallValue(analysisMode);
}

// What an old version doesn't hold keeps its value; the analysis mode stood among the flags up to version 2.
void CPageAnalysisParams::load(Vtl::CArchive& archive)
{
    const int version = archive.SerializeVersion(3);
    CheckArchive(version >= 0, archive);
    Vtl::CheckInternal(version <= 3);
    for (const int i : {0, 1})
        LoadFlags(archive, flags[i], flagCounts[i]);
    if (version >= 1)
        mixedDirectionTextMode = archive.ReadSmallValue();
    if (version >= 2)
        archive >> pageSize.width >> pageSize.height;
    if (version >= 3) {
        analysisMode = archive.ReadSmallValue();
    } else {
        // The last matching row wins, so the order matters: 0x31 passes through all three rows and
        // ends as AM_TextExtraction, 0x11 ends as AM_Greedy. Bit 0x01 changed its meaning with
        // version 2.
        const struct {
            unsigned Bit;
            int Mode;
        } oldModes[] = {{0x01, version < 2 ? AM_TextExtraction : AM_ModelAnalysisProhibited}, {0x10, AM_Greedy},
            {0x20, AM_TextExtraction}};
        for (const auto& [oldBit, mode] : oldModes) {
            if (flags[1] & oldBit)
                analysisMode = mode;
        }
    }
    // The fields are already overwritten when this raises, so a failed load leaves a changed
    // object.
    CheckArchive(IsPageAnalysisParamsValid(*this), archive);
}

}

/*
 * Checks that page and table parameters survive an archive, that old archives are still read and
 * bad ones refused, and that settings override what a host chose. The helpers store and load run
 * an object through a string. CRawArchive writes the fields one by one instead, which gives
 * archives that the classes themselves would refuse to write. The settings tests change state of
 * the whole process, so they clear their keys at the end.
 */
#include "Context/Settings.h"
#include "Context/Validation.h"
#include "Platform/Vantle/Archive.h"
#include "Platform/Vantle/Registry.h"
#include "Platform/Vantle/Setup.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

#include <sstream>

using namespace Velmora;

namespace {

std::string store(Vtl::IObject& object)
{
    std::ostringstream stream;
    Vtl::CArchive archive(stream, u"params");
    object.Serialize(archive);
    return stream.str();
}

void load(Vtl::IObject& object, const std::string& data)
{
    std::istringstream stream(data);
    Vtl::CArchive archive(stream, u"params");
    object.Serialize(archive);
}

// An archive as an older or a broken program writes it.
class CRawArchive {
public:
    explicit CRawArchive(int version) { archive.SerializeVersion(version); }
    CRawArchive& Flags(unsigned flags)
    {
        // The count is 1 even for flags 0, where StoreFlags would write a count of 0 and no word.
        // LoadFlags takes both forms.
        archive << 1 << flags;
        return *this;
    }
    CRawArchive& Small(int value)
    {
        archive.WriteSmallValue(value);
        return *this;
    }
    CRawArchive& Number(int value)
    {
        archive << value;
        return *this;
    }
    std::string Data() const { return stream.str(); }

private:
    // Must be declared before archive, which is constructed on it.
    std::ostringstream stream;
    Vtl::CArchive archive{stream, u"raw"};
};

}

TEST(PageAnalysisParams, KeepEverythingInTheArchive)
{
    CPageAnalysisParams params;
    params.Set(TPageOption::CanUseLocatingClassifier, true);
    params.Set(TPageOption::ProhibitTwoPagesModel, false);
    params.SetMixedDirectionTextMode(MDTM_CJKHorizontal);
    params.SetPageSize({2480, 3508});
    params.SetAnalysisMode(AM_Exhaustive);
    CPageAnalysisParams loaded;
    // Shows that the values differ from the defaults; otherwise the comparison after loading would
    // prove nothing.
    EXPECT_FALSE(loaded.IsEqual(params));
    load(loaded, store(params));
    EXPECT_TRUE(loaded.IsEqual(params));

    // One past AM_Exhaustive, which is 4. The setter takes it, and only storing refuses it.
    params.SetAnalysisMode(5);
    EXPECT_EQ(ThrownError([&] { store(params); }), "InternalError");
}

TEST(PageAnalysisParams, ReadOldArchives)
{
    // Flags is the second word, where versions below 3 kept the mode. With 0x11 in version 1, bit
    // 0x01 first gives text extraction and 0x10 then replaces it by greedy. 0x04 is
    // ProhibitTwoPagesModel (34 - 32 = 2) and no mode, so the default stays.
    const struct {
        int Version;
        unsigned Flags;
        int Mode;
    } cases[] = {{0, 0x01, AM_TextExtraction}, {1, 0x11, AM_Greedy}, {1, 0x31, AM_TextExtraction},
        {2, 0x01, AM_ModelAnalysisProhibited}, {2, 0x31, AM_TextExtraction}, {2, 0x04, AM_Default}};
    for (const auto& [version, flags, mode] : cases) {
        SCOPED_TRACE(testing::Message() << "version " << version << ", flags " << flags);
        CRawArchive archive(version);
        // The first word is 1 in each case, which is ProhibitTableDetection. The fields after the
        // flags depend on the version and must come in the order in which load reads them.
        archive.Flags(1).Flags(flags);
        if (version >= 1)
            archive.Small(MDTM_CJKUniform);
        if (version >= 2)
            archive.Number(100).Number(200);
        CPageAnalysisParams params;
        load(params, archive.Data());
        EXPECT_TRUE(params.Has(TPageOption::ProhibitTableDetection));
        EXPECT_EQ(params.GetAnalysisMode(), mode);
        EXPECT_EQ(params.GetPageSize(), version >= 2 ? (Vtl::CSize{100, 200}) : Vtl::CSize());
    }
}

TEST(PageAnalysisParams, RefuseBadArchives)
{
    const std::string bad = Vtl::ToUtf8(Vtl::ERR_BAD_ARCHIVE.Name);
    // Only the version of the future is an internal error. 1 << 13 is the first bit beyond the 13
    // flags of the first word. The huge count is followed by one good word, so reading ends in an
    // error at the missing second word, without memory set aside for the count.
    const struct {
        const char* What;
        std::string Data;
        std::string Error;
    } cases[] = {
        {"negative version", CRawArchive(-1).Data(), bad},
        {"version of the future", CRawArchive(4).Data(), "InternalError"},
        {"unknown flag", CRawArchive(3).Flags(1 << 13).Data(), bad},
        {"two thousand million words of flags", CRawArchive(3).Number(2000000000).Number(1).Data(), bad},
        {"negative width", CRawArchive(3).Flags(0).Flags(0).Small(0).Number(-1).Number(0).Small(0).Data(), bad},
        {"unknown mode", CRawArchive(3).Flags(0).Flags(0).Small(0).Number(0).Number(0).Small(5).Data(), bad},
        {"cut off", CRawArchive(3).Flags(0).Data(), bad},
    };
    for (const auto& [what, data, error] : cases) {
        SCOPED_TRACE(what);
        // New for each row, since a failed load may leave fields changed.
        CPageAnalysisParams params;
        EXPECT_EQ(ThrownError([&] { load(params, data); }), error);
    }
}

TEST(TableAnalysisParams, RefuseTheSingleLineModelBothWantedAndProhibited)
{
    CTableAnalysisParams params;
    params.Set(TTableOption::SingleLine, true);
    CTableAnalysisParams loaded;
    load(loaded, store(params));
    EXPECT_TRUE(loaded.IsEqual(params));

    // Each option is valid alone; only the pair is refused.
    params.Set(TTableOption::ProhibitSingleLineModel, true);
    EXPECT_FALSE(IsTableAnalysisParamsValid(params));
    EXPECT_EQ(ThrownError([&] { store(params); }), "InternalError");
    // Bits 3 and 5 are the same pair. The raw archive is needed because store would refuse to
    // write it.
    EXPECT_EQ(ThrownError([&] { load(loaded, CRawArchive(1).Flags(1 << 3 | 1 << 5).Data()); }), "ERR_BAD_ARCHIVE");
}

TEST(Settings, DecideWhatTheyAreSetFor)
{
    static const char16_t section[] = u"Velmora.Segmentation\\PageAnalysisParams";
    CPageAnalysisParams params, same;
    // With nothing set, the parameters must come out as they went in. This call also fixes the
    // setting of the analysis mode for the rest of the process, so a mode set further down would
    // not count.
    ApplySettings(params);
    EXPECT_TRUE(params.IsEqual(same));

    // The host's choice and the setting disagree here, which shows that a setting of false
    // switches an option off and isn't taken for "not set".
    params.Set(TPageOption::ProhibitPictureDetection, true);
    Vtl::CSetup::SetString(section, u"Final.ProhibitTableDetection", u"True");
    Vtl::CSetup::SetString(section, u"Final.ProhibitPictureDetection", u"false");
    Vtl::CSetup::SetString(section, u"Final.MixedDirectionTextMode", u"CJKUniform");
    ApplySettings(params);
    EXPECT_TRUE(params.Has(TPageOption::ProhibitTableDetection));
    EXPECT_FALSE(params.Has(TPageOption::ProhibitPictureDetection));
    EXPECT_EQ(params.GetMixedDirectionTextMode(), MDTM_CJKUniform);
    // EXPECT goes on after a failure, so the keys are cleared in that case too and don't reach the
    // next test.
    for (const char16_t* key :
        {u"Final.ProhibitTableDetection", u"Final.ProhibitPictureDetection", u"Final.MixedDirectionTextMode"})
        Vtl::CSetup::SetString(section, key, {});
}

TEST(Settings, AllowTheLocatingClassifierByAnotherName)
{
    // This key differs from the option's own name, which serves as the task option's key. The
    // value comes in through applyOptions and has to pass resolveCanUseLocatingClassifier
    // unchanged.
    static const char16_t section[] = u"Velmora.Segmentation\\PageAnalysisParams", key[] = u"Final.AllowYolo";
    Vtl::CSetup::SetString(section, key, u"True");
    CPageAnalysisParams params;
    ApplySettings(params);
    EXPECT_TRUE(params.Has(TPageOption::CanUseLocatingClassifier));
    Vtl::CSetup::SetString(section, key, {});
}

/*
 * Checks how rotations combine and mirror, how the records of the host are cloned, compared and
 * copied, and which group a list of languages gives. Wrong arguments must end in an InternalError.
 */
#include "Platform/Document/LanguageInfo.h"
#include "Platform/Document/TextOrientation.h"
#include "Platform/Vantle/Registry.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

using namespace Corvaine;

TEST(TextOrientation, CombineRotations)
{
    // Rows and columns: none, clockwise, counter-clockwise, upside down.
    static constexpr int expected[4][4] = {{0, 1, 2, 3}, {1, 3, 0, 2}, {2, 0, 3, 1}, {3, 2, 1, 0}};
    // The table goes by the constants' values, so clockwise twice (1 and 1) gives upside down (3),
    // and clockwise with counter-clockwise (1 and 2) cancels to 0. It is symmetric: the order of
    // two turns doesn't matter.
    for (int a = 0; a < 4; ++a) {
        for (int b = 0; b < 4; ++b) {
            EXPECT_EQ(CombineRotations(a, b), expected[a][b]) << a << " and " << b;
            // A mirror shows both turns the other way round.
            EXPECT_EQ(MirrorRotation(CombineRotations(a, b)), CombineRotations(MirrorRotation(a), MirrorRotation(b)));
        }
    }
    // An unknown rotation passes through the mirror but can't be combined. 4 is the first value
    // past the known rotations.
    EXPECT_EQ(MirrorRotation(RT_Unknown), RT_Unknown);
    EXPECT_EQ(ThrownError([] { CombineRotations(RT_Unknown, RT_None); }), "InternalError");
    EXPECT_EQ(ThrownError([] { MirrorRotation(4); }), "InternalError");
}

TEST(HostRecords, AreCopied)
{
    const auto orientation = Vtl::CreateObject<ITextOrientation>(u"Corvaine.TextOrientation");
    orientation->Rotation = RT_Clockwise;
    const auto clone = orientation->Clone();
    EXPECT_TRUE(*clone == *orientation);
    clone->Direction = 1;
    EXPECT_FALSE(*clone == *orientation);
    // The source comes first, so the original takes over the clone's changed Direction.
    Vtl::CopyObject(*clone, *orientation);
    EXPECT_TRUE(*clone == *orientation);

    const Vtl::CPtr<ILanguageInfo> languages = new ILanguageInfo;
    // Two records of different types can't be copied onto each other.
    EXPECT_EQ(ThrownError([&] { Vtl::CopyObject(*orientation, *languages); }), "InternalError");
}

TEST(LanguageInfo, GetLanguageGroup)
{
    // An empty list gives -1 rather than a default group. Latin languages don't count once there
    // is another script, even if they come first; two other scripts together give a group of their
    // own.
    const struct {
        const char* what;
        std::vector<std::string> languages;
        int group;
    } cases[] = {
        {"no languages", {}, -1},
        {"Latin gives way to the other script", {"en", "ru", "de"}, 1},
        {"two other scripts", {"ru", "he"}, 13},
    };
    for (const auto& [what, names, group] : cases) {
        const Vtl::CPtr<ILanguageInfo> languages = new ILanguageInfo;
        languages->Languages = names;
        EXPECT_EQ(languages->GetLanguageGroup(), group) << what;
    }
}

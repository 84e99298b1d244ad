/*
 * Checks that caches live from the first holder to the last, and that a failed creation undoes the
 * ones before it. Three made-up caches record their creation and destruction as letters in a
 * shared string, which a test clears first.
 */
#include "Entry/ModuleCaches.h"

#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

using namespace Velmora;

namespace {

std::string events; // a capital letter: that cache was created; a small one: it was destroyed
char failingEvent = 0;

template<char event>
void note()
{
    Vtl::CheckInternal(event != failingEvent);
    events += event;
}

// Creation follows the table, destruction the numbers from the lowest: 1, 2 and 0 give c, a, b.
const CModuleCache caches[] = {{note<'A'>, note<'a'>, 1}, {note<'B'>, note<'b'>, 2}, {note<'C'>, note<'c'>, 0}};

}

TEST(ModuleCaches, LiveFromTheFirstHolderToTheLast)
{
    events.clear();
    {
        const CModuleCachesHolder outer(caches);
        {
            const CModuleCachesHolder inner(caches);
        }
        EXPECT_EQ(events, "ABC");
    }
    EXPECT_EQ(events, "ABCcab");
}

TEST(ModuleCaches, AFailedCreationLeavesNoneAndSpoilsNoLaterAnalysis)
{
    events.clear();
    failingEvent = 'C';
    EXPECT_EQ(ThrownError([] { const CModuleCachesHolder holder(caches); }), "InternalError");
    // The cache that failed was not made, so it isn't destroyed either; A and B are.
    EXPECT_EQ(events, "ABab");

    events.clear();
    failingEvent = 0;
    const CModuleCachesHolder holder(caches);
    EXPECT_EQ(events, "ABC");
}

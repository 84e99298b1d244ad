/*
 * Checks which memory manager GetOuterMemoryManager reports while guards nest, and that the host's
 * manager is current again afterwards.
 */
#include "Context/EntryGuard.h"

#include <gtest/gtest.h>

using Velmora::GetOuterMemoryManager;
using Velmora::LibraryEntryGuard;
using Vtl::CMemoryManagerSwitcher;

TEST(LibraryEntryGuard, KnowsTheHostsManagerInNestedCalls)
{
    std::pmr::unsynchronized_pool_resource host, callback;
    const CMemoryManagerSwitcher toHost(&host);
    {
        const LibraryEntryGuard guard;
        EXPECT_NE(CMemoryManagerSwitcher::CurrentManager(), &host);
        EXPECT_EQ(GetOuterMemoryManager(), &host);
        {
            // The library's own manager is current here, and must not be taken for the outer one.
            const LibraryEntryGuard fromInside;
            EXPECT_EQ(GetOuterMemoryManager(), &host);
        }
        {
            // A callback with a manager of its own calls back in: that manager is the outer one
            // until the inner guard ends.
            const CMemoryManagerSwitcher toCallback(&callback);
            const LibraryEntryGuard fromHost;
            EXPECT_EQ(GetOuterMemoryManager(), &callback);
        }
        EXPECT_EQ(GetOuterMemoryManager(), &host);
    }
    EXPECT_EQ(CMemoryManagerSwitcher::CurrentManager(), &host);
}

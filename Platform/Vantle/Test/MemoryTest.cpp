/*
 * Checks how managed objects get their memory. A CMemoryManagerSwitcher makes a manager current
 * until its scope ends, and objects created meanwhile take their blocks from it. Each object goes
 * back to the manager it came from, whichever is current when it is deleted. CHostManager keeps a
 * list of its blocks, so a block that goes astray fails the test.
 */
#include "Platform/Vantle/Memory.h"

#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

#include <cstdint>
#include <map>

using namespace Vtl;

namespace {

struct CNode : CManagedObject {
    // The tests delete a CLargeNode through a pointer to CNode, which needs a virtual destructor.
    virtual ~CNode() = default;
    int value = 7;
};

struct CLargeNode : CNode {
    char data[1000] = {};
};

// A host's own manager. Knows its blocks and refuses to free what isn't one of them.
class CHostManager : public IMemoryManager {
public:
    std::map<void*, std::size_t> Blocks;

private:
    void* do_allocate(std::size_t size, std::size_t alignment) override
    {
        // Must not ask the current manager, which is this object itself while a switcher points to
        // it; that would recurse without end.
        void* const block = CMemoryManagerSwitcher::DefaultManager()->allocate(size, alignment);
        Blocks[block] = size;
        return block;
    }
    void do_deallocate(void* block, std::size_t size, std::size_t alignment) override
    {
        // The assertion leaves the function, so a foreign block is neither forgotten nor freed.
        ASSERT_TRUE(Blocks.contains(block));
        EXPECT_EQ(Blocks[block], size);
        Blocks.erase(block);
        CMemoryManagerSwitcher::DefaultManager()->deallocate(block, size, alignment);
    }
    bool do_is_equal(const IMemoryManager& other) const noexcept override { return this == &other; }
};

}

TEST(Memory, ObjectsGoBackToTheManagerTheyCameFrom)
{
    CHostManager host;
    std::unique_ptr<CNode> small, large;
    {
        const CMemoryManagerSwitcher switcher(&host);
        small = std::make_unique<CNode>();
        large = std::make_unique<CLargeNode>();
    }
    EXPECT_EQ(host.Blocks.size(), 2u);
    EXPECT_EQ(reinterpret_cast<std::uintptr_t>(small.get()) % 16, 0u);

    CHostManager another;
    // A different manager is current while the objects are deleted, yet their blocks must return
    // to the host.
    const CMemoryManagerSwitcher switcher(&another);
    large.reset();
    small.reset();
    EXPECT_TRUE(host.Blocks.empty());
}

TEST(Memory, SwitchersNest)
{
    CHostManager host;
    CHeapManager heap;
    IMemoryManager* const defaultManager = CMemoryManagerSwitcher::DefaultManager();
    EXPECT_EQ(CMemoryManagerSwitcher::CurrentManager(), defaultManager);
    {
        const CMemoryManagerSwitcher toHost(&host);
        {
            const CMemoryManagerSwitcher toHeap(&heap);
            EXPECT_EQ(CMemoryManagerSwitcher::CurrentManager(), &heap);
            // Null switches to the default manager. This switcher ends before toHeap, as locals
            // are destroyed in reverse, so each restores what it found.
            const CMemoryManagerSwitcher toDefault(nullptr);
            EXPECT_EQ(CMemoryManagerSwitcher::CurrentManager(), defaultManager);
        }
        EXPECT_EQ(CMemoryManagerSwitcher::CurrentManager(), &host);
    }
    EXPECT_EQ(CMemoryManagerSwitcher::CurrentManager(), defaultManager);
}

TEST(Memory, ObjectsOutliveTheHeapTheyWereMadeIn)
{
    auto heap = std::make_unique<CHeapManager>();
    std::unique_ptr<CNode> node;
    {
        const CMemoryManagerSwitcher switcher(heap.get());
        node = std::make_unique<CNode>();
    }
    // The owner lets go of the heap while the node still lives. Its memory must stay readable, and
    // deleting the node afterwards must work.
    heap.reset();
    EXPECT_EQ(node->value, 7);
    node.reset();
}

TEST(Memory, AFullManagerIsAMemoryException)
{
    // This standard resource throws std::bad_alloc at every request, which has to arrive as a
    // MemoryException.
    const CMemoryManagerSwitcher switcher(std::pmr::null_memory_resource());
    EXPECT_EQ(ThrownError([] { delete new CNode; }), "MemoryException");
}

TEST(Memory, AStackManagerFreesWhatWasDestroyedBefore)
{
    // 64 bytes are less than one CLargeNode, so the stack has to get more memory. It is declared
    // before the nodes and so outlives them.
    CStackManager stack(64);
    std::vector<std::unique_ptr<CNode>> nodes;
    for (int i = 0; i < 10; ++i) {
        const CMemoryManagerSwitcher switcher(&stack);
        nodes.emplace_back(new CLargeNode);
    }
    EXPECT_EQ(nodes[9]->value, 7);
}

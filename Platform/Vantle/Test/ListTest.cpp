/*
 * Checks CList, whose nodes carry their own links, and CTree, whose nodes are lists of their
 * children. Nodes enter a list through a CPtrOwner that gives up ownership, and the raw pointer
 * that comes back stays valid until the node is deleted. The helper names reads a list in both
 * directions, so a broken link backwards fails any test that uses it.
 */
#include "Platform/Vantle/List.h"

#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

namespace {

struct CNode : Vtl::CListNode<CNode> {
    explicit CNode(const char* name) : name(name) {}
    std::string name;
};

struct CBranch : Vtl::CTree<CBranch> {};

Vtl::CPtrOwner<CNode> newNode(const char* name)
{
    return Vtl::CPtrOwner<CNode>(new CNode(name));
}

// The names from first to last; walked backwards, they must be the same.
std::string names(const Vtl::CList<CNode>& list)
{
    std::string forwards, backwards;
    for (const CNode* node = list.First(); node != nullptr; node = node->Next())
        forwards += node->name;
    // Puts each name in front, so that an intact list gives the same text as the walk forwards.
    for (const CNode* node = list.Last(); node != nullptr; node = node->Prev())
        backwards.insert(0, node->name);
    EXPECT_EQ(forwards, backwards);
    return forwards;
}

}

TEST(List, NodesComeAndGo)
{
    Vtl::CList<CNode> list;
    CNode* const c = list.AddLast(newNode("c"));
    CNode* const a = list.InsertBefore(newNode("a"), c);
    CNode* const b = list.InsertBefore(newNode("b"), c);
    CNode* const d = list.AddLast(newNode("d"));
    EXPECT_EQ(names(list), "abcd");
    // Detach hands the ownership back and AddLast takes it again, so b moves without being
    // destroyed.
    list.AddLast(list.Detach(b));
    EXPECT_EQ(names(list), "acdb");
    delete d; // a node that ends elsewhere leaves the list by itself
    EXPECT_EQ(names(list), "acb");
    list.Delete(b);
    list.Delete(a);
    EXPECT_EQ(names(list), "c");
    // The copy takes the name but not the place in the list; otherwise the size would change.
    const CNode copy = *c;
    EXPECT_EQ(list.Size(), 1);
    list.DeleteAll();
    EXPECT_EQ(names(list), "");
    EXPECT_EQ(list.Size(), 0);
}

TEST(List, NodesOfOtherLists)
{
    Vtl::CList<CNode> list, other;
    CNode* const node = other.AddLast(newNode("a"));
    // Detaching checks that the node belongs to this very list, and the refusal leaves the other
    // list as it was.
    EXPECT_EQ(ThrownError([&] { list.Detach(node); }), "InternalError");
    EXPECT_EQ(ThrownError([&] { list.Detach(nullptr); }), "InternalError");
    EXPECT_EQ(ThrownError([&] { list.InsertBefore(newNode("b"), node); }), "InternalError");
    EXPECT_EQ(names(other), "a");
}

TEST(List, Sort)
{
    Vtl::CList<CNode> list;
    // Only the digits are compared, so the letters show that equal nodes keep their order: 2a came
    // before 2b and must stay there.
    for (const char* name : {"2a ", "1a ", "2b ", "1b ", "0 "})
        list.AddLast(newNode(name));
    list.Sort([](const CNode* a, const CNode* b) { return a->name[0] < b->name[0]; });
    EXPECT_EQ(names(list), "0 1a 1b 2a 2b ");
    EXPECT_EQ(list.Size(), 5);
}

TEST(Tree, Parent)
{
    // The root lives on the stack and has no parent. The branches below belong to the one they
    // were added to.
    CBranch root;
    CBranch* const first = root.AddLast(Vtl::CPtrOwner<CBranch>(new CBranch));
    CBranch* const second = root.AddLast(Vtl::CPtrOwner<CBranch>(new CBranch));
    CBranch* const leaf = second->AddLast(Vtl::CPtrOwner<CBranch>(new CBranch));
    EXPECT_EQ(root.Parent(), nullptr);
    EXPECT_EQ(first->Parent(), &root);
    EXPECT_EQ(leaf->Parent(), second);
    EXPECT_EQ(first->Next(), second);
    second->DeleteAll();
    EXPECT_TRUE(second->IsEmpty());
}

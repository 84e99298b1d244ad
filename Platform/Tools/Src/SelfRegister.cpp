/*
 * Links the counters into one list for the process: a new one becomes the head, a dying one is cut
 * out wherever it stands.
 */
#include "Platform/Tools/SelfRegister.h"

#include <climits>

namespace Quillon {

namespace {

constinit CSelfRegisterListNode* first = nullptr; // there before any counter is made

}

CSelfRegisterListNode::CSelfRegisterListNode() : Next(std::exchange(first, this)) {}

CSelfRegisterListNode::~CSelfRegisterListNode()
{
    // Walking the links, not the nodes, lets the head go like the others.
    CSelfRegisterListNode** link = &first;
    while (*link != this)
        link = &(*link)->Next;
    *link = Next;
}

CSelfRegisterListNode* CSelfRegisterListNode::First()
{
    return first;
}

int CSelfRegisterListNode::GenerateId()
{
    return std::exchange(Value, Value == INT_MAX ? 0 : Value + 1);
}

}

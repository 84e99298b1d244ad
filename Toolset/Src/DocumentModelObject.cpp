/*
 * Walks the linked list of registered counters and sets each one's value to 0.
 */
#include "Toolset/Src/DocumentModelObject.h"

#include "Platform/Tools/SelfRegister.h"

namespace Velmora {

void ResetInstanceCounters()
{
    for (auto* counter = Quillon::CSelfRegisterListNode::First(); counter != nullptr; counter = counter->Next)
        counter->Value = 0;
}

}

#pragma once

#include "PageModels/Test/PrintedPage.h"

namespace Test {

// The blocks of the model's first reading of the page: T text, # table, P picture; "none" if it has none.
template<class TGenerator>
std::string ReadBlocks(const Velmora::CDocumentModelContext& context)
{
    using namespace Velmora;
    const CDocumentModelInstances instances = Read<TGenerator>(context);
    if (instances.empty())
        return "none";
    std::string blocks;
    for (const auto& block : instances[0]->GetFoundLayout()->Root->GetChildren()) {
        const TFoundBlockType type = block->GetType();
        blocks += type == FBT_Text ? 'T' : type == FBT_Table ? '#' : type == FBT_Picture ? 'P' : '?';
    }
    return blocks;
}

}

#pragma once

#include "Rxyc/RxycPage.h"

namespace Velmora {

// The usual cut of a page. Each leaf of its tree is offered to the splitters in a fixed order; the first one that
// divides it wins, and its children have their turn. A block that none divides is final.
class CRxycSplitter {
public:
    explicit CRxycSplitter(CRxycPage& page) : page(page) {}

    void Split();

private:
    CRxycPage& page;
};

}

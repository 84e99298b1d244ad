#pragma once

#include "Models/DocumentModelGenerator.h"

#include <functional>
#include <span>

namespace Velmora {

// The rounds of the contest, from the outside in. The first group with an enabled model competes, against a nested
// contest of all the models that are left.
enum class TPageModelGroup {
    DoublePage, // no contest: its model either claims the page at once, or is dropped
    Frame,      // models that know the page by its borders or its form
    Page,
    Emergency // the last: nothing is nested in it
};

struct CPageModel {
    TDocumentModelKind Kind;
    TPageModelGroup Group;
    // Makes its generator, which may want to know whether no other kind is enabled.
    std::function<Vtl::CPtr<CDocumentModelGenerator>(bool isOnlyModel)> Create;
    // It has the page analysed itself, turned or mirrored: no later model competes with it, and no nested contest.
    bool EndsGroup = false;
};

// All page models, group by group. Of those that promise the same, the earlier is asked first.
std::span<const CPageModel> GetPageModels();

}

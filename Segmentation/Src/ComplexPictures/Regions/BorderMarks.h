#pragma once

#include "Platform/Document/PageObjects.h"

#include <unordered_map>

namespace Velmora {

// Tells which drawings are only the dark edges of a scan: thin ink along a side of the page, and nothing beside it. It
// keeps its answers.
class CBorderMarks {
public:
    explicit CBorderMarks(const Corvaine::IPageObjects& page); // lent

    bool Has(const CWordFragment& word);

private:
    bool isBorderMark(const CWordFragment& word) const;

    const Corvaine::IPageObjects& page;
    std::unordered_map<const CWordFragment*, bool> answers;
};

}

#pragma once

#include "Platform/Objects/LineFragment.h"

namespace Velmora {

// Cuts line fragments that join several texts: two columns read as one line, a caption glued to a row of a table, a
// number beside a line. It cuts between words: at a gap that stands out, before an end that doesn't look like the rest,
// or where the text steps to another level.
class CLineFragmentsSplitter {
public:
    using CFragments = Vtl::CArray<Vtl::CPtr<const CLineFragment>>;

    explicit CLineFragmentsSplitter(int resolution) : resolution(resolution) {} // dots per inch

    // For each fragment in order, new fragments for its parts, or itself if it stays whole: so do vertical ones and
    // those that are hardly text. Parts go from left to right, but at a step the one on the line's own level is first.
    CFragments Split(const CFragments& fragments) const;

private:
    void splitFragment(const Vtl::CPtr<const CLineFragment>& fragment, CFragments& parts) const;

    const int resolution;
};

}

#pragma once

#include "TextColumnAnalysis/Arcs/ArcKind.h"
#include "Toolset/Src/Geometry/Intervals.h"

namespace Velmora {

// Which bands a finding spares the analysis: the same one, those inside it, or all that overlap it.
enum class TCutOff { Same, Inner, Overlapping };

// The bands of a column that needn't be read as objects of some kinds any more, since something better was found there.
class CCutOffIntervals {
public:
    void Add(CSInterval rows, TCutOff cutOff, CArcKinds kinds) { records.Add({rows, cutOff, kinds}); }
    // Empty rows never are.
    bool IsCutOff(CSInterval rows, TArcKind kind) const;

private:
    struct CRecord {
        CSInterval Rows;
        TCutOff CutOff;
        CArcKinds Kinds;
    };
    Vtl::CArray<CRecord> records;
};

}

#pragma once

#include "Platform/Vantle/Array.h"
#include "Toolset/Inc/Geometry.h"

namespace Velmora::RegionForming {

// One side of a shape: how far out it lies in each row, or in each column. Values grow outwards on every side, so those
// of a left or top side are negated coordinates. Equal neighbours are kept as one run: the cost of an operation depends
// on the number of steps, not on the size of the page.
class CEdgeProfile {
public:
    struct CRun {
        CSInterval Positions;
        int Value = 0;
    };

    CEdgeProfile(CSInterval positions, int value); // there must be a position

    CSInterval GetPositions() const { return {steps.front().Start, end}; }
    int GetRunCount() const { return steps.Size(); }
    CRun GetRun(int index) const;
    int FindRun(int position) const;    // outside the profile: the nearest one
    int GetMax(CSInterval range) const; // the range must overlap the profile

    // What a range has outside the profile is ignored.
    void Set(CSInterval range, int value);
    void RaiseTo(CSInterval range, int value);
    void LowerTo(CSInterval range, int value);

private:
    struct CStep {
        int Start = 0, Value = 0;
    };

    void clamp(CSInterval range, int min, int max);
    int splitAt(int position);

    Vtl::CArray<CStep> steps; // neighbours differ in value
    int end;
};

// Positions over which neither of two profiles changes.
struct CCommonRun {
    CSInterval Positions;
    int First = 0, Second = 0;
};
// In order. Both profiles must have the same positions.
Vtl::CArray<CCommonRun> GetCommonRuns(const CEdgeProfile& first, const CEdgeProfile& second);

}

#pragma once

#include "Platform/Objects/LineFragment.h"
#include "Toolset/Src/Geometry/Sides.h"

#include <array>

namespace Velmora {

// Text of an axis: lines, and words that belong to none of them.
struct CChartAxisText {
    CSRect Rect; // around all of it
    Vtl::CArray<Vtl::CPtr<const CLineFragment>> Lines;
    Vtl::CArray<Vtl::CPtr<const CWordFragment>> WordFragments;

    // The same rectangle and objects, these in any order.
    bool operator==(const CChartAxisText& other) const;

    // What is there already changes nothing. A line takes its words over.
    void AddLine(const Vtl::CPtr<const CLineFragment>& line);
    void AddWordFragment(const Vtl::CPtr<const CWordFragment>& word);
    void Add(const CChartAxisText& other);
};

struct CChartAxis {
    CSRect Rect; // of its line, or where the line would be; empty: there is no such axis
    bool IsVertical = false;
    bool HasLine = false;                // it is drawn
    CChartAxisText ScaleText, LabelText; // what stands along it, and its title

    bool operator==(const CChartAxis&) const = default;
    bool IsPresent() const { return !Rect.IsEmpty(); }
    CSRect GetBoundingRect() const { return Rect | ScaleText.Rect | LabelText.Rect; }
};

// The axes on the four sides of a chart.
class CChartAxes {
public:
    CChartAxes();

    const CChartAxis& operator[](TSide side) const { return axes[side]; }
    int CountAxes() const;
    bool HasAnyAxis() const { return CountAxes() > 0; }
    bool HasVertAxis() const { return axes[S_Left].IsPresent() || axes[S_Right].IsPresent(); }
    bool HasHorzAxis() const { return axes[S_Top].IsPresent() || axes[S_Bottom].IsPresent(); }
    // Those with a title.
    bool HasAxisWithLabel(TSide side) const;
    bool HasVertAxisWithText() const { return HasAxisWithLabel(S_Left) || HasAxisWithLabel(S_Right); }
    bool HasHorzAxisWithText() const { return HasAxisWithLabel(S_Top) || HasAxisWithLabel(S_Bottom); }
    CSRect GetBoundingRect() const; // with all texts

    // The side must have none yet, and the axis must run along it.
    void SetAxis(TSide side, const CChartAxis& axis);
    // The axis' place is free again; its texts go when another takes it.
    void ClearAxis(TSide side) { axes[side].Rect = {}; }

private:
    std::array<CChartAxis, 4> axes; // by TSide
};

}

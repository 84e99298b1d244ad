#pragma once

#include "Platform/Objects/RectangularObjectsContainer.h"

namespace Velmora {

// Measures of ink. A solid bar has one horizontal run a row and one vertical run a column, so its run counts are its
// height and width; the more strokes a shape has, the more runs. With any ink, both counts are at least 1.
struct CRasterCounts {
    int BlackPixels = 0;                  // ink pixels, whatever their colour
    int HoleCount = 0;                    // pieces of background that the ink encloses (4-connected)
    int HorzRuns = 0;                     // counted over all rows
    int VertRuns = 0;                     // counted over all columns
    short MaxHorzRun = 1, MaxVertRun = 1; // lengths of the longest runs
};

// A connected piece of ink (8 neighbours): a letter, a part of one, a rule, a speck.
class CRasterComponent : public CRectangularObject, public CRasterCounts {
public:
    using CRectangularObject::CRectangularObject;
    bool IsInverted = false; // light ink on dark ground
    bool IsText = false;     // part of a likely word, or a mark of text
};
class CRasterComponents : public CRectangularObjectsContainer<CRasterComponent> {};

// The ink of a word or a separator: its components and their counts taken together.
class CRasterObjectInfo : public Vtl::CFastObject, public CRasterCounts {
public:
    Vtl::CArray<Vtl::CPtr<const CRasterComponent>> Components; // those of page objects have at least one

    // Counts add up, the longest runs are the longest of both sides.
    void Add(const Vtl::CPtr<const CRasterComponent>& component);
    void Add(const CRasterObjectInfo& other);

private:
    void addCounts(const CRasterCounts& counts);
};

}

#pragma once

#include "MultiColumn/ColumnedRegion.h"
#include "Toolset/Src/Numbers/Histogram.h"

namespace Velmora {

// In pixels. What is smaller in one direction is a speck.
int GetMinWordSize(const CPageContent& content);

// How much text stands in each column of pixels, and where its mass begins and ends.
class CTextProfile {
public:
    explicit CTextProfile(CSInterval columns) : columns(columns), builder(columns) {}

    void Add(const CWordFragment& word); // its height counts as much as it is text
    void Build() { profile = builder.Build(); }

    const CSRect& GetTextRect() const { return textRect; } // around the words
    int GetMass(int x) const;
    // Moves the left and the right side to where much text begins and ends; a side that is close to it only moves
    // outwards.
    CSRect Refine(const CSRect& rect, const CColumnedRegion& region) const;

private:
    const CSInterval columns;
    CProfileBuilder builder;
    CSRect textRect;
    Vtl::CArray<int> profile;
};

}

#pragma once

#include "Platform/Objects/LineFragment.h"
#include "Platform/Objects/PageContent.h"
#include "Separators/SplitPoint.h"
#include "TableGrid/TableColumnsBuilder.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

namespace Velmora {

// The table area whose column boundaries are sought, and what is known of it. Heights in pixels, above 0.
struct CColumnsSearch {
    CSRect TableRect;
    const CPageContent& Content;
    const CLineFragments& Lines;
    const CTableColumns& TableColumns; // by left
    CSeparatorVariants WhiteSeparators;
    int LineHeight, KernelHeight;
    bool IsSourceText, IsHieroglyphic;
    bool IsWordProfileMode; // columns are sought between words instead of lines
};

// Both find the white between the columns, and answer with split points by position.

// From a profile of the text: thorough, for all but the largest areas. The dots are separators that rather belong to
// the text. The quality tells how deep, wide and steep a gap is, and how free of words.
CSplitPoints FindGapsByProfile(const CColumnsSearch& search, const CSeparatorVariants& dots);

// Where white rectangles between neighbouring lines lie above each other. All have the best quality.
CSplitPoints FindGapsByWhiteRects(const CColumnsSearch& search);

// How far the marks in a white gap leave it one: a third if each row of text runs through it.
CQuality RateMarksInGap(const CColumnsSearch& search, const CSplitPoint& gap);

}

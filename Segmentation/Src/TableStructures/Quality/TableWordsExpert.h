#pragma once

#include "TableStructures/Quality/JudgedTable.h"

namespace Velmora {

// Tells what the words of a page are to a table: its text, pieces of its drawn lines and frames, or what has no place
// in it.
class CTableWordsExpert {
public:
    explicit CTableWordsExpert(const CJudgedTable& table); // lent

    // The table inside its drawn borders.
    const CSRect& GetInnerRect() const { return innerRect; }

    // Vertical text, specks, grounds that surround the table, and what lies in its pictures.
    bool IsIgnorable(const CWordFragment& word) const;
    // Text that reaches over the table's border.
    bool IsCutByBorder(const CWordFragment& word) const;
    // A line of the table that is no piece of its grid.
    bool IsTextLine(const CLineFragment& line) const;
    // What may not be in a table. Drawn lines let it be larger than its cell by a little.
    bool IsGarbage(const CWordFragment& word, bool isRuled) const;

private:
    bool isNoise(const CWordFragment& word) const;
    bool isOnGrid(const CWordFragment& word) const;
    bool isInTextLine(const CWordFragment& word) const;
    bool isInTopLeftCell(const CWordFragment& word) const;
    bool isFramed(const CWordFragment& word) const;
    bool isAtJunction(const CWordFragment& word) const;
    bool isCornerMark(const CWordFragment& word) const;
    bool isDashPicture(const CWordFragment& word) const;
    bool fitsInCell(const CWordFragment& word, bool isRuled) const;

    const CJudgedTable& table;
    const CSRect innerRect;
    const Vtl::CArray<const CTableSplitPoint*> boundaries[2]; // with the borders, by isVertical
};

}

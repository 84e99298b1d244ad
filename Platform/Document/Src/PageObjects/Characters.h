#pragma once

#include "Platform/Document/Src/PageObjects/TextRows.h"

namespace Velmora::PageObjects {

// The characters of square scripts (Chinese, Japanese, Korean), which mostly consist of several pieces of ink.
class CCharacters {
public:
    // The pieces' Ids are small numbers, different ones.
    CCharacters(CParts pieces, double point);

    // The Id of a character is that of its first piece.
    const CParts& GetParts() const { return characters; }
    // The Id of the character's next piece; -1: that was the last one.
    int GetNextPiece(int id) const { return next[id]; }
    // Those of texts whose characters stand nearer to those below than to those beside. A page may have both kinds.
    CParts GetThoseInColumns() const;

private:
    void join(const CParts& pieces);

    int size = 0; // of the side of a usual character; 0: cannot tell
    CParts characters;
    std::vector<int> next;
};

}

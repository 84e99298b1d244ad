#pragma once

#include "Platform/Document/ObjectsExtraction.h"
#include "TableGrid/Structure/TableStructure.h"

namespace Velmora {

// Tells how well the white in a zone beside a table continues the boundaries of the table's rows or columns. It looks
// at a profile of the zone: how much small-letter height or word length stands in each of its rows or columns.
class CSplitEstimator {
public:
    // The zone isn't empty. isVertical: boundaries between columns are judged.
    CSplitEstimator(const CPageContent& content, const CTableStructure& table, const CSRect& zone, const CWords& words,
        bool isVertical);

    struct CEstimate {
        int Score = 0; // from -12, no gap, to 8, a clean and wide one between texts
        bool CutsInk = false;
        bool HasTextOnOneSide = false; // only, and a clean gap
    };
    // The neighbours are those of the boundary in the table, null at its ends. Strict: a gap without text beside it
    // counts less.
    CEstimate Estimate(
        const CSplitPoint& splitPoint, const CSplitPoint* previous, const CSplitPoint* next, bool isStrict) const;

private:
    struct CGap {
        CQuality Quality;
        bool IsClean = false;
    };

    void buildProfile(const CPageContent& content, const CSRect& tableRect, const CWords& words);
    CIntervals findSeparatorBands(const CPageContent& content, const CSRect& area, bool isVertical) const;
    bool isLargeDrawing(const CWordFragment& word) const;
    CGap findGap(const CSplitPoint& splitPoint) const;
    CGap findGapAtPiece(const CSplitPointPiece& piece) const;
    CGap findBestGap(int from, int to, int minWidth, int maxWidth) const;
    bool hasInkBetween(const CSplitPoint& first, const CSplitPoint& second) const;

    int getLength() const { return inkBefore.Size() - 1; }
    long long getInk(int from, int to) const { return inkBefore[to] - inkBefore[from]; }

    const int resolution;
    const int textHeight; // 0: unknown
    const CSRect zone;
    const bool isVertical;
    const int origin;
    Vtl::CArray<long long> inkBefore; // the profile's cells summed up to each one; one more than there are cells
};

}

#pragma once

#include "Platform/Vantle/EnumSet.h"
#include "RunningTitles/Hypotheses/RunningTitleHypothesis.h"
#include "RunningTitles/Hypotheses/RunningTitlesArea.h"

namespace Velmora {

// Lets a header or footer grow towards the body, by one line after the other.
class CTitleGrower {
public:
    // Both are lent. The hypothesis has one line.
    CTitleGrower(const CRunningTitlesArea& area, CRunningTitleHypothesis& title) : area(area), title(title) {}

    // Where lines may be that belong to the title.
    CSRect GetSearchRect() const;
    // Adds the line if it continues the title. The next line is the one that follows it in the body's direction; null:
    // none does.
    bool TryAddLine(const CLineFragment& line, const CLineFragment* nextLine);

private:
    enum TAlignment { LeftEdges, RightEdges, Centers };
    using CAlignments = Vtl::CEnumSet<TAlignment>;
    static constexpr CAlignments anyAlignment{LeftEdges, RightEdges, Centers};

    bool isMostlyInside(const CLineFragment& line) const;
    bool hasSimilarHeight(const CLineFragment& line) const;
    bool isClose(const CLineFragment& line, const CLineFragment* nextLine) const;
    bool isSingleCharacter(const CLineFragment& line) const;
    bool isBesideSeparator(const CLineFragment& line) const;
    bool fitsAlignment(const CLineFragment& line);
    bool isHangingOverFooter(const CLineFragment& line) const;
    CAlignments getAlignments(const CLineFragment& line) const;
    int countRulesBetween(const CLineFragment& line) const;

    const CRunningTitlesArea& area;
    CRunningTitleHypothesis& title;
    // A further line must have one of these. None: the title is complete.
    CAlignments alignments = anyAlignment;
    bool hasAlignedLines = false;
};

}

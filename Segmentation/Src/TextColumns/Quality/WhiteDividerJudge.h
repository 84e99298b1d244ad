#pragma once

#include "Platform/Vantle/HashTable.h"
#include "TextColumns/Quality/TextColumnQualityCalculator.h"

#include <optional>

namespace Velmora {

// A white gap that parts some of the lines of a text.
struct CWhiteDivider {
    CSInterval Columns;
    int FirstLine, LastLine; // indices of lines in the text
    CQuality Quality;        // how surely it parts columns, and not only words
};

// Tells whether white gaps of the page are dividers of a text. Its measures are counted over the lines that a gap runs
// through: how many it parts, how wide it is against their other gaps, how much text is on its narrower side and how
// straight the text ends there.
class CWhiteDividerJudge {
public:
    // Both are lent.
    CWhiteDividerJudge(const CTextColumnDescription& text, const Corvaine::IPageObjects& page);

    std::optional<CWhiteDivider> Judge(const CWhiteSeparator& gap) const;

private:
    // The lines that a gap runs through, with words on both sides, and all between them.
    struct CGap {
        const CWhiteSeparator& Separator;
        CSRect Rect;
        int FirstLine, LastLine;
        int MedianLineHeight;
        int LineHeight; // that of the text, if it is known
        CLineSpan Lines;
    };
    struct CCounts {
        int Parted = 0;  // lines in which the gap is wider than those between words
        int Joined = 0;  // lines in which the source document has one word on both sides
        int Overlap = 0; // with the lines, in pixels
    };

    // The white around the centre of a gap, in one of its lines.
    struct CWhiteRun {
        const CLineDocumentModelObject& Line;
        CSInterval Columns;
    };
    using CWhiteRuns = Vtl::CArray<CWhiteRun>;

    // The white between a punctuation mark and what follows it.
    struct CWhiteBehindMark {
        CSInterval Columns, MarkColumns;
    };
    using CWhitesBehindMarks = Vtl::CArray<CWhiteBehindMark>;

    std::optional<CGap> findLines(const CWhiteSeparator& separator) const;
    bool hasWordsOnBothSides(const CLineDocumentModelObject& line, int x) const;

    CQuality rateGap(const CGap& gap) const;
    int getWidth(const CGap& gap) const;
    bool isBlackBlob(const CGap& gap) const;
    CCounts countLines(const CGap& gap, int width) const;
    bool isWiderThanSpaces(const CLineDocumentModelObject& line, const CGap& gap, int width) const;
    bool isBehindColon(const CLineDocumentModelObject& line, CSInterval columns) const;
    const CWhitesBehindMarks& getWhitesBehindMarks(const CLineDocumentModelObject& line) const;
    bool isInsideWord(const CLineDocumentModelObject& line, const CSRect& gapRect) const;
    CQuality rateCounts(const CCounts& counts, int width, int minWidth) const;

    static CWhiteRuns findWhiteRuns(const CGap& gap);
    CQuality rateNarrowSide(const CGap& gap, const CWhiteRuns& runs) const;
    CQuality rateStraightness(const CGap& gap, const CWhiteRuns& runs) const;
    bool hasRuleBetweenLines(const CSRect& gapRect) const;

    const CTextColumnDescription& text;
    const CPageContent& content;
    const int languageGroup;
    const bool isSourceText, isSynthetic;
    const bool isHieroglyphic;
    const bool hasNoSpaces; // words are not parted by spaces, or not always
    // By line: many gaps run through the same ones, most of all in tables.
    mutable Vtl::CMap<const CLineDocumentModelObject*, CWhitesBehindMarks> whitesBehindMarks;
};

}

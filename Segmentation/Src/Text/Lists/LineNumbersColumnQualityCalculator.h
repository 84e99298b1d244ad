#pragma once

#include "Lines/LineDocumentModelObject.h"

namespace Velmora {

struct CLineNumbersOptions {
    int MaxNumberLength = 5;  // characters; a longer line doesn't read as a number
    bool CheckSpacing = true; // whether the geometry quality takes in the spacing quality
};

// Judges whether a narrow area is a column of line numbers, such as the 1, 2, 3 or 5, 10, 15 beside a legal text: by
// what it reads as, or by its looks. A page that comes with its own text (TT_Source) is read more strictly, but its
// numbers may stand closer together.
class CLineNumbersColumnQualityCalculator {
public:
    // The counts are of the whole area, also where only its middle was read; -1 if nothing was read, or too little.
    struct CResult {
        CQuality Quality;
        int NumberLinesCount = -1;        // a number, perhaps with asterisks
        int MixedLinesCount = -1;         // digits and other signs, but no letters: "12." or "(3)"
        int RepeatedMixedLinesCount = -1; // mixed lines that begin with the last number again, or come before any
    };

    // Page and recognizer are lent; the recognizer may be null.
    CLineNumbersColumnQualityCalculator(
        const Corvaine::IPageObjects& page, Corvaine::IRecognizer* recognizer, CLineNumbersOptions options = {});

    // Whether the area reads as enough rising numbers. Without an available recognizer nothing speaks against it, nor
    // against an empty area: the best quality. An area that is cut out of the rows of an earlier one isn't read again,
    // and of a column with many words only the middle is.
    CResult Calculate(const CSRect& area) const;

    // Lines come from top to bottom and count with their bounding rectangles.

    // Whether the lines stand clear of each other, evenly spaced and aligned, with few rules across the area. The best
    // quality for an empty area, else the worst for fewer than three lines.
    CQuality CalculateGeometryQuality(const CSRect& area, const CLineObjects& lines) const;
    // The same for the lines that are found in the area.
    CQuality CalculateAreaQuality(const CSRect& area) const;
    // Whether the lines are of one height and follow at one step. The worst quality for fewer than two.
    CQuality CalculateSpacingQuality(const CLineObjects& lines) const;

private:
    using CTextLines = Vtl::CArray<Corvaine::CRecognizedLine>;
    struct CReadArea {
        CSRect Area;
        bool IsSample; // of a longer column
        CTextLines Lines;
    };

    CTextLines readLines(const CSRect& area) const;
    CSRect findSample(const CSRect& area) const;
    CResult rateText(const CTextLines& lines) const;

    const Corvaine::IPageObjects& page;
    Corvaine::IRecognizer* const recognizer;
    const CLineNumbersOptions options;
    const bool isSourceText;
    mutable Vtl::CArray<CReadArea> readAreas; // reading costs more than all the rest
};

}

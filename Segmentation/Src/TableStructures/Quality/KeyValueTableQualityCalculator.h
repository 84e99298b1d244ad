#pragma once

#include "TableGrid/Structure/TableStructure.h"
#include "Text/Paragraphs/ParagraphDocumentModelObject.h"

namespace Velmora {

// Where key-value tables were looked for. All is lent.
struct CKeyValueArea {
    const Corvaine::IPageObjects& Page;
    const Image::IRegion& Region;
    const CLineFragments& Lines;
    const CParagraphs& Paragraphs;
    CSRect Gap;         // white between the keys and the values, from the top of the area to its bottom
    int LineHeight = 0; // the usual one

    bool IsSourceText() const { return Page.GetLanguageInfo()->TextType == Corvaine::TT_Source; }
};

// Judges tables of two columns, keys at the left and values at the right, as what their page consists of.
class CKeyValueTableQualityCalculator {
public:
    explicit CKeyValueTableQualityCalculator(const CKeyValueArea& area) : area(area) {}

    // Of all tables together; without any it is the worst. No cell is merged.
    CQuality CalculateQuality(const CTableStructures& tables) const;

    // Whether the lines of each key begin, or end, below each other.
    static CQuality CalculateKeysAlignmentQuality(const CTableStructure& table);

private:
    const CKeyValueArea area;
};

}

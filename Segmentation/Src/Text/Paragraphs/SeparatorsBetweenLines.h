#pragma once

#include "Lines/LineDocumentModelObject.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

namespace Velmora::Paragraphs {

// The horizontal rules that stand between two lines and yet don't part them: they belong to the text, as the blanks of
// a form do.
struct CSeparatorsBetweenLines {
    Vtl::CArray<CSeparatorVariant> Separators; // by top

    // Whether one of them lies in the white between two consecutive lines.
    bool HasSeparatorBetween(const CLineDocumentModelObject& above, const CLineDocumentModelObject& below) const;
};

// The black and dotted horizontal separators in the rows of a text, at any x.
struct CRulesAmongLines {
    CSeparatorsBetweenLines Joining;
    CSeparatorVariants Others;
};

CRulesAmongLines ClassifyRules(CLineSpan lines, const CPageContent& content);

// The index of the first line whose range ends below the rows. -1 if there is none, or if the rows cover more than a
// quarter of that range or of an earlier one.
int FindFirstLineBelow(CLineSpan lines, CSInterval rows);

}

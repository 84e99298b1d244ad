#pragma once

#include "Text/Lists/TableOfContentsDocumentModelObject.h"

// Where a text is cut from top to bottom, so that each section can become a block.

namespace Velmora {

struct CTextSection {
    Vtl::CArray<CSRect> Rects = {}; // of its lines, drop caps and leaders; never none
    bool IsInverted = false, IsVertical = false;
};

struct CDividedText {
    CSRect Rect;        // around all sections
    int LineHeight = 0; // the median, in pixels
    Vtl::CArray<CTextSection> Sections = {};
};

using CParagraphList = Vtl::CArray<const CParagraphDocumentModelObject*>;

// At least one paragraph, in reading order. A section ends where inversion or direction change, and at a gap that is
// wide for the spacing of the lines; with a rule in it, half of that or less will do.
CDividedText DivideParagraphs(const CParagraphList& paragraphs, const CPageContent& content);

// It mustn't be empty; its captions are left out. The gaps must be wider than between paragraphs, but the edge of an
// inverted zone divides in any gap. A section is inverted if most of its rows are.
CDividedText DivideTableOfContents(const CTableOfContentsDocumentModelObject& table, const CPageContent& content);

}

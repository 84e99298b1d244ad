#pragma once

#include "Conflicts/Rules/ConflictContext.h"
#include "Text/Paragraphs/ParagraphDocumentModelObject.h"

namespace Velmora {

// Decides what stays when tables, tables of contents, pictures, screenshots, charts, agglomerates of cells and
// handwritten marks were found in one place, and brings the text into line with it. For each two types a rule tells
// which object stays (Rules/Rules.h). Objects of one type never conflict.
//
//     CDocumentObjectsConflictsResolver resolver(*context.PageObjects, context.Recognizer, lineHeight);
//     leftoverFragments.AppendArray(resolver.Resolve(paragraphs, objects));
class CDocumentObjectsConflictsResolver {
public:
    using CObjects = Vtl::CArray<Vtl::CPtr<CDocumentModelObject>>;

    // Both are lent; the recognizer may be null. The text height is the usual one of the lines, in pixels.
    CDocumentObjectsConflictsResolver(
        const Corvaine::IPageObjects& page, Corvaine::IRecognizer* recognizer, int textHeight)
        : context{page, recognizer, textHeight}
    {
        Vtl::CheckInternal(textHeight > 0);
    }

    // Whether Resolve also drops tables and flow charts that the paragraphs show to be plain text.
    bool ShouldRemoveSpuriousObjects = false;

    // For one text column, or a page as a whole. Takes out the objects that lose, and sorts the others by top.
    // Paragraphs that are captions move into their objects. Of those that run into an object only the lines outside
    // stay, each as a paragraph at the end; the answer is what their drop caps were made of.
    CDropCapDocumentModelObject::CComponents Resolve(CParagraphs& paragraphs, CObjects& objects) const;

    // Whether the first of two objects stays, if only one of them can. There must be a rule for their types.
    bool ResolvePair(const CDocumentModelObject& a, const CDocumentModelObject& b) const;
    // There is one for each two different types of those above.
    static bool HasRule(TDocumentModelObjectType a, TDocumentModelObjectType b);

private:
    bool canCoexist(const CDocumentModelObject& a, const CDocumentModelObject& b) const;

    const CConflictContext context;
};

}

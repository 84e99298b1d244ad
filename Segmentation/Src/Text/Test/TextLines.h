#pragma once

#include "Text/Paragraphs/ParagraphDocumentModelObject.h"
#include "Toolset/Test/PlacedWords.h"

#include <map>

// Calculated lines and paragraphs, made without an extractor:
//     const auto page = CreateBlankPage();
//     MakeParagraph(MakeLines(*page, {{0, 0, 200, 10}, {0, 20, 150, 30}}), TA_Left);

namespace Test {

struct CLineFlags {
    bool IsInverted = false, IsVertical = false;
};

// Of good words that are in no collection of the page. Its range is all that they cover across.
inline Vtl::CPtr<Velmora::CLineDocumentModelObject> MakeLineOfWords(
    const Corvaine::IPageObjects& page, const Vtl::CArray<CSRect>& words, CLineFlags flags = {})
{
    const auto line = Velmora::CLineDocumentModelObject::Create(&page);
    line->SetInverted(flags.IsInverted);
    line->SetVertical(flags.IsVertical);
    line->SetVertRange(0, INT16_MAX);
    for (const CSRect& rect : words) {
        const auto word = PlaceWord(rect);
        word->IsInverted = flags.IsInverted;
        word->IsVertical = flags.IsVertical;
        line->AddFragment(word);
    }
    line->Calculate();
    return line;
}

// Each is one word.
inline Velmora::CLineObjects MakeLines(
    const Corvaine::IPageObjects& page, const Vtl::CArray<CSRect>& rects, CLineFlags flags = {})
{
    Velmora::CLineObjects lines;
    for (const CSRect& rect : rects)
        lines.Add(MakeLineOfWords(page, {rect}, flags));
    return lines;
}

// For a page from DrawPage: of each row the words and marks that lie in the area, from top to bottom. The range of a
// line is the lower 7 pixels of its row.
inline Velmora::CLineObjects LinesOfDrawnPage(
    const Corvaine::IPageObjects& page, const CSRect& area = {0, 0, INT16_MAX, INT16_MAX})
{
    std::map<int, Velmora::CLineDocumentModelObject::CFragments> rows;
    for (const auto& word : *page.GetContent()->WordFragments) {
        if (Velmora::Contains(area, word->GetRect()) && word->GetRect().Height() <= 10 &&
            (word->TextQuality > 0 || word->PunctuationQuality > 0))
            rows[word->GetRect().top / 10 * 10].Add(word);
    }
    Velmora::CLineObjects lines;
    for (const auto& [top, words] : rows) {
        const auto line = Velmora::CLineDocumentModelObject::Create(&page);
        line->SetVertRange(top + 3, top + 10);
        for (const auto& word : words)
            line->AddFragment(word);
        line->Calculate();
        lines.Add(line);
    }
    return lines;
}

inline Vtl::CPtr<Velmora::CDropCapDocumentModelObject> MakeDropCap(
    const Corvaine::IPageObjects& page, const CSRect& rect)
{
    const auto dropCap = Velmora::CDropCapDocumentModelObject::Create(&page);
    dropCap->AddComponent(PlaceWord(rect));
    dropCap->SetCalculated();
    return dropCap;
}

// With the page and the flags of its first line.
inline Vtl::CPtr<Velmora::CParagraphDocumentModelObject> MakeParagraph(
    const Velmora::CLineObjects& lines, Velmora::TTextAlignment alignment = Velmora::TA_Left)
{
    const auto paragraph = Velmora::CParagraphDocumentModelObject::FromLine(lines[0], alignment);
    for (int i = 1; i < lines.Size(); ++i)
        paragraph->AddLine(lines[i]);
    paragraph->Calculate();
    return paragraph;
}

}

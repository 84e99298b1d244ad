/*
 * Checks how business objects are joined with each other and how they take in paragraphs, at
 * limits set a pixel or a quality step apart. Both tests build small rectangles by hand and pass
 * them to ConsolidateBusinessObjects, which changes the objects and paragraphs in place. The first
 * compares the objects that are left, the second whether the paragraph is gone and how far the
 * object has grown.
 */
#include "BusinessPages/BusinessLetter/BusinessObject.h"

#include "Text/Test/TextLines.h"

#include <gtest/gtest.h>

using namespace Velmora;
using enum TBusinessObjectKind;

namespace {

// Distances in the cases are to be read against this: a gap of 30 is three lines.
constexpr int lineHeight = 10;

// Of one word.
Vtl::CPtr<CParagraphDocumentModelObject> makeParagraph(const CSRect& rect, int textQuality = 1024)
{
    const auto word = ::Test::PlaceWord(rect);
    word->TextQuality = CQuality(textQuality);
    const auto line = CLineDocumentModelObject::Create(::Test::CreateBlankPage());
    line->SetVertRange(rect.top, rect.bottom);
    line->AddFragment(word);
    line->Calculate();
    return CParagraphDocumentModelObject::FromLine(line, TA_Left);
}

// Takes copies, since the call changes its arguments, and keeps only kind and rectangle for
// comparison. The order counts as well.
std::vector<std::pair<TBusinessObjectKind, CSRect>> consolidate(CBusinessObjects objects, CParagraphs paragraphs = {})
{
    ConsolidateBusinessObjects(objects, paragraphs, lineHeight);
    std::vector<std::pair<TBusinessObjectKind, CSRect>> result;
    for (const CBusinessObject& object : objects)
        result.emplace_back(object.Kind, object.Rect);
    return result;
}

}

TEST(BusinessObjects, PiecesOfOneThingAreJoined)
{
    // The first object ends at 200. One that starts at 229 is joined to it, one at 230 isn't, nor
    // is one at 215 that shares only 20 of its 40 rows. A paragraph in the gap also keeps the two
    // apart. Requisites at top 60 are expected before the signature at 100, although they are
    // passed second.
    constexpr CSRect first(100, 100, 200, 140);
    const struct {
        const char* What;
        CBusinessObject First, Second;
        CParagraphs Paragraphs;
        std::vector<std::pair<TBusinessObjectKind, CSRect>> Result;
    } cases[] = {
        {"a seal over a signature", {first, Signature}, {{180, 60, 280, 160}, Seal}, {},
            {{SignatureWithSeal, {100, 60, 280, 160}}}},
        {"requisites over a signature", {first, Signature}, {{180, 60, 280, 160}, Requisites}, {},
            {{Requisites, {180, 60, 280, 160}}, {Signature, first}}},
        {"side by side", {first, Signature}, {{229, 100, 300, 140}, Signature}, {},
            {{Signature, {100, 100, 300, 140}}}},
        {"too far apart", {first, Signature}, {{230, 100, 300, 140}, Signature}, {},
            {{Signature, first}, {Signature, {230, 100, 300, 140}}}},
        {"in other rows", {first, Signature}, {{215, 120, 300, 160}, Signature}, {},
            {{Signature, first}, {Signature, {215, 120, 300, 160}}}},
        {"text between them", {first, Signature}, {{229, 100, 300, 140}, Signature},
            {makeParagraph({205, 90, 225, 150})}, {{Signature, first}, {Signature, {229, 100, 300, 140}}}},
        {"one within the other", {first, Other}, {{110, 110, 120, 120}, Signature}, {}, {{Other, first}}},
    };
    for (const auto& [what, a, b, paragraphs, result] : cases) {
        SCOPED_TRACE(what);
        EXPECT_EQ(consolidate({a, b}, paragraphs), result);
    }
}

TEST(BusinessObjects, WhatIsWrittenInThemIsNoParagraph)
{
    // The place is 100 wide, so shares can be read off. A paragraph from 125 to 225 has 75 of its
    // 100 columns in the seal and stays, one from 124 has 76 and is absorbed. For requisites 50 of
    // 99 is enough and 50 of 100 isn't, whatever the quality of the text. A word larger than the
    // seal is absorbed at a height of 120, but not at 170.
    constexpr CSRect place(100, 100, 200, 200);
    const struct {
        const char* What;
        TBusinessObjectKind Kind;
        CSRect Paragraph;
        int TextQuality;
        bool IsAbsorbed;
    } cases[] = {
        {"text in a seal", Seal, {110, 120, 190, 140}, 896, true},
        {"good text", Seal, {110, 120, 190, 140}, 897, false},
        {"three quarters of it", Seal, {125, 120, 225, 140}, 600, false},
        {"a little more", Seal, {124, 120, 224, 140}, 600, true},
        {"a word as large as the seal", Seal, {50, 90, 230, 210}, 600, true},
        {"a much higher one", Seal, {50, 40, 230, 210}, 600, false},
        {"good text that goes on beside a letterhead", Requisites, {150, 120, 249, 140}, 1024, true},
        {"half of it", Requisites, {150, 120, 250, 140}, 1024, false},
    };
    for (const auto& [what, kind, rect, textQuality, isAbsorbed] : cases) {
        SCOPED_TRACE(what);
        CBusinessObjects objects = {{place, kind}};
        CParagraphs paragraphs = {makeParagraph(rect, textQuality)};
        ConsolidateBusinessObjects(objects, paragraphs, lineHeight);
        EXPECT_EQ(paragraphs.empty(), isAbsorbed);
        // An absorbed paragraph widens the object: with the one from 124 to 224, the seal reaches
        // to 224 instead of 200.
        EXPECT_EQ(objects[0].Rect, isAbsorbed ? place | rect : place);
    }
}

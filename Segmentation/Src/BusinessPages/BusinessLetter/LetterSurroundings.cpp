/*
 * Finds the text and the boxes around the body of a letter, and later sorts out paragraphs that
 * don't belong to it. Words outside the body and the known objects are joined into lines, with
 * separators as obstacles, and the lines become text blocks. The blocks are turned into paragraphs
 * in a second step, each block by itself. The last step judges the paragraphs already stored in
 * the letter, so its body, objects and line height must be set before.
 */
#include "BusinessPages/BusinessLetter/LetterSurroundings.h"

#include "Lines/LinesExtractor.h"
#include "Platform/Language/LanguageGroup.h"
#include "Platform/Vantle/Registry.h"
#include "Text/Blocks/TextBlockBuilder.h"
#include "Text/Paragraphs/ParagraphsBuilder.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

namespace {

// Lines

// What the body and the requisites cover.
CRegionPtr createExcludedRegion(const CLetterBody& body, const CBusinessObjects& objects)
{
    Vtl::CArray<CSRect> rects = body.Rects;
    for (const CBusinessObject& object : objects) {
        // Only requisites block their whole rectangle. Of the other objects just the words are
        // left out, so text that runs through a seal or a signature can still be found.
        if (object.Kind == TBusinessObjectKind::Requisites)
            rects.Add(object.Rect);
    }
    return CreateRegionFromSRects(rects);
}

CWords collectWords(
    const CDocumentModelContext& context, const Image::IRegion& excluded, const CBusinessObjects& objects)
{
    CWords words = CollectObjectsInRect(*context.PageObjects->GetContent()->WordFragments, context.GetRect());
    // The words were collected by rectangle, but the region may be smaller than that, so each word
    // is tested against it too.
    std::erase_if(words, [&](const CWordFragment* word) {
        return !RegionIntersects(*context.GetRegion(), *word) || RegionIntersects(excluded, *word) ||
               std::ranges::any_of(objects, [&](const auto& object) { return object.Words.Has(word); });
    });
    return words;
}

CObstacles collectObstacles(const CDocumentModelContext& context, const Image::IRegion& excluded)
{
    // Holds for white gaps only; a visible rule is an obstacle whatever its quality.
    constexpr CQuality minGapQuality(769);
    CObstacles obstacles;
    for (const bool isVertical : {false, true}) {
        for (const CSeparatorVariant& separator : CollectSeparatorVariantsInRect(
                 *context.PageObjects->GetContent(), context.GetRect(), isVertical, SK_Visible | SK_White)) {
            if (context.GetRegion()->IntersectsRect(separator.GetRect()) &&
                !excluded.IntersectsRect(separator.GetRect()) &&
                !(separator.IsWhite() && separator.GetQuality() < minGapQuality))
                obstacles.Add(&separator.GetSeparator());
        }
    }
    return obstacles;
}

// A letterhead often is one large drawing, whatever is written in it. Signatures are known already.
bool isLetterhead(const CWordFragment& word, const CBusinessObjects& objects, int lineHeight)
{
    const CSRect& rect = word.GetRect();
    // The larger of the two is the worst quality only if both are, so the word looks neither like
    // text nor like punctuation. With a line height of 30, both of its sides must be longer than
    // 90.
    return std::max(word.TextQuality, word.PunctuationQuality) == CQuality::WorstQuality &&
           std::min(rect.Width(), rect.Height()) > 3 * lineHeight &&
           std::ranges::none_of(objects, [&](const auto& object) { return Intersects(object.Rect, rect); });
}

bool isBox(const CLineFragment& line, const CLineFragments& lines)
{
    constexpr int minLinesCount = 4; // with itself
    // The query may also return lines that merely touch the rectangle, hence the second test. At
    // least three other lines must lie wholly within this one.
    return std::ranges::count_if(CollectObjectsInRect(lines, line.GetRect()),
               [&](const CLineFragment* other) { return Contains(line.GetRect(), other->GetRect()); }) >= minLinesCount;
}

// Paragraphs

CParagraphs buildParagraphs(const Image::IRegion& region, const CDocumentModelContext& context)
{
    const Corvaine::IPageObjects& page = *context.PageObjects;
    CExtractedLines extracted =
        CLinesExtractor(region, page, {.IsRotatedImage = context.Has(AF_RotatedImage)}).Extract();
    // A region without lines has nothing to build paragraphs from, so the builder isn't started.
    return extracted.Lines.empty() ? CParagraphs() : CParagraphsBuilder(page).BuildParagraphs(extracted).Paragraphs;
}

bool hasGoodLines(const CParagraphDocumentModelObject& paragraph)
{
    constexpr CQuality minQuality(819);
    const CLineObjects& lines = paragraph.GetLines();
    const auto count = std::ranges::count_if(lines, [&](const auto& line) { return line->GetQuality() >= minQuality; });
    // In a paragraph of two to four lines each one must be good; in a longer one four are enough.
    // Two good lines of three fail, four of ten pass, and a single line never does.
    return lines.Size() >= 2 && count >= std::min(lines.Size(), 4);
}

// Text of the source document.
bool hasSourceWords(const CParagraphDocumentModelObject& paragraph)
{
    return paragraph.GetSource()->HasSourceObjects() && std::ranges::any_of(paragraph.GetLines(), [](const auto& line) {
        return std::ranges::any_of(line->GetFragments(),
            [](const auto& word) { return word->TextQuality == CQuality::BestQuality && word->XInfo != nullptr; });
    });
}

bool isBesideSealOrSignature(const CSRect& paragraph, const CBusinessObjects& objects)
{
    return std::ranges::any_of(objects, [&](const CBusinessObject& object) {
        // The reach to the sides grows with both heights: a signature 90 high and a paragraph 30
        // high may be up to 360 apart. Vertically only the middle third of the paragraph has to
        // meet the rows of the object.
        const int maxGap = 3 * (object.Rect.Height() + paragraph.Height());
        return (object.Kind == TBusinessObjectKind::Signature || object.Kind == TBusinessObjectKind::Seal) &&
               Intersects(Inflated(paragraph, maxGap, -paragraph.Height() / 3), object.Rect);
    });
}

// Goes from the strongest evidence to the weakest. Very poor quality rejects at once, clear signs
// of text accept at once, and only what is left is measured against the usual line height of the
// letter.
bool isLetterText(const CParagraphDocumentModelObject& paragraph, const CLetter& letter)
{
    constexpr CQuality minQuality(512), minUsualQuality(732), maxDoubtfulQuality(896);
    const CSRect& rect = paragraph.GetRect();
    const bool isSure = paragraph.GetQuality() > maxDoubtfulQuality;
    if (paragraph.GetQuality() < minQuality)
        return false;
    if ((isSure && 4 * rect.Height() < rect.Width()) || hasGoodLines(paragraph) || hasSourceWords(paragraph))
        return true;
    // Strokes of a pen make short lines.
    if (isBesideSealOrSignature(rect, letter.Objects))
        return isSure && 4 * paragraph.GetLines()[0]->GetHeight() < rect.Width();

    const int usualHeight = letter.LineHeight;
    const bool isArabic = letter.Context.PageObjects->GetLanguageInfo()->GetLanguageGroup() == Glossaro::LG_Arabic;
    // With a usual height of 30, lines of 22 or less are too low, in Arabic only those of 15 or
    // less.
    const int minHeight = isArabic ? usualHeight / 2 : 3 * usualHeight / 4;
    // Drops specks and huge writing: at a usual height of 30, an area up to 2700 or lines of 120
    // and more. The product is computed in 64 bits so that it can't overflow.
    if (GetArea(rect) <= 3LL * usualHeight * usualHeight || paragraph.GetLineHeight() >= 4 * usualHeight ||
        paragraph.GetLineHeight() <= minHeight)
        return false;
    // A doubtful paragraph needs more support: a better quality than the minimum above, a width of
    // more than eight line heights and words that aren't far apart.
    return isSure || (paragraph.GetQuality() >= minUsualQuality && rect.Width() > 8 * usualHeight &&
                         paragraph.GetWordSpacing() < 4 * usualHeight);
}

// A third of the paragraph may reach into the rows of the body.
bool isBesideBody(const CSRect& paragraph, const CTextColumns& body)
{
    // Rows 100 to 190 are compared as 130 to 160, so a paragraph that overlaps the edge of the
    // body by 30 rows is still above or below it.
    const int margin = paragraph.Height() / 3;
    const CSInterval rows(paragraph.top + margin, paragraph.bottom - margin);
    return std::ranges::any_of(body, [&](const auto& column) { return Intersects(rows, GetRows(column->GetRect())); });
}

}

CLetterSurroundings FindLetterSurroundings(
    const CDocumentModelContext& context, const CLetterBody& body, const CBusinessObjects& objects)
{
    const CRegionPtr excluded = createExcludedRegion(body, objects);
    const CWords words = collectWords(context, *excluded, objects);
    if (words.empty())
        return {};
    const CObstacles obstacles = collectObstacles(context, *excluded);
    const Vtl::CPtr<CLineFragments> lines = Vtl::CreateObject<IObjectsExtraction>(u"Velmora.ObjectsExtraction")
                                                ->BuildLines(words, obstacles, {.MaxGap = {3, 2}});

    CLetterSurroundings surroundings;
    // Such words go into the boxes but also stay among the words from which the lines were built.
    for (const CWordFragment* word : words) {
        if (isLetterhead(*word, objects, body.LineHeight))
            surroundings.Boxes.Add(word->GetRect());
    }
    CLines textLines;
    for (const auto& line : *lines) {
        if (!context.Has(AF_CanUseLocatingClassifier) && isBox(*line, *lines)) // it would have found them
            surroundings.Boxes.Add(line->GetRect());
        // Lines whose shorter side is below half the line height of the body are too thin for
        // text. The list holds pointers into the extracted lines, which therefore must live until
        // the blocks are built.
        if (std::min(line->GetRect().Width(), line->GetRect().Height()) >= body.LineHeight / 2)
            textLines.Add(&*line);
    }
    // The context need not be a rectangle; what its rectangle has beyond the region is passed on
    // separately.
    const CRegionPtr outside = Image::CreateRegion(context.GetRect());
    outside->Subtract(*context.GetRegion());
    surroundings.TextBlocks = CTextBlockBuilder(*context.PageObjects).BuildTextBlocks(textLines, obstacles, {outside});
    return surroundings;
}

CParagraphs BuildParagraphs(const CAdditionalTextBlocks& blocks, const CDocumentModelContext& context)
{
    CParagraphs paragraphs;
    // The lines are extracted anew in each block, so no paragraph spans two blocks.
    for (const auto& block : blocks)
        paragraphs.AppendArray(buildParagraphs(*block->GetRegion(), context));
    return paragraphs;
}

void RemoveOtherParagraphs(CLetter& letter)
{
    // The test may read the body, the objects and the line height, but not the paragraphs, which
    // are being moved while it runs.
    std::erase_if(letter.Paragraphs, [&](const auto& paragraph) {
        return !isLetterText(*paragraph, letter) || isBesideBody(paragraph->GetRect(), letter.Body);
    });
}

}

/*
 * Turns a page into at most one letter, in steps that each may end the attempt with a null result.
 * The body is found first, since the search for objects and text blocks around it depends on it.
 * Cheap checks of area and shared rows come before the extraction of columns. From then on a
 * CLetter owns the parts: it is tested for tables, cleaned of stray paragraphs and small objects,
 * and rated. Pictures are made only for a letter that passed the rating.
 */
#include "BusinessPages/BusinessLetter/BusinessLetterDocumentModelGenerator.h"

#include "BusinessPages/BusinessLetter/BusinessLetterDocumentModelInstance.h"
#include "BusinessPages/BusinessLetter/BusinessObjectsSearch.h"
#include "BusinessPages/BusinessLetter/LetterQuality.h"
#include "BusinessPages/BusinessLetter/LetterSurroundings.h"
#include "Pictures/PicturesExtractor.h"
#include "TextColumns/TextColumnExtractor.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Geometry/RectOrders.h"

namespace Velmora {

namespace {

// There must be something around the body, but not more than the body itself.
bool isPlausible(const CLetterBody& body, const CAdditionalTextBlocks& textBlocks, const CBusinessObjects& objects)
{
    constexpr int maxTextBlocks = 30;
    // Thirty blocks still pass, thirty-one don't.
    if ((textBlocks.empty() && objects.empty()) || textBlocks.Size() > maxTextBlocks)
        return false;
    long long bodyArea = 0, textArea = 0;
    for (const CSRect& rect : body.Rects)
        bodyArea += GetArea(rect);
    for (const auto& block : textBlocks)
        textArea += block->GetRegion()->GetArea();
    // For a body of 1000 pixels, objects may cover up to 1500 and text blocks up to 2000. The
    // blocks are summed one by one, so where they overlap, the area counts twice.
    return GetUnitedArea(objects) <= 3 * bodyArea / 2 && textArea <= 2 * bodyArea;
}

CTextColumns extractColumns(const CDocumentModelContext& context, const CLetterBody& body)
{
    CTextColumns columns;
    for (const CSRect& rect : body.Rects) {
        const auto column = CTextColumnExtractor(context, GetIntersection(*context.GetRegion(), rect),
            {.ExtractTables = !context.Has(AF_ProhibitTables),
                .ExtractPictures = !context.Has(AF_ProhibitPictures),
                .IsAggressive = context.Has(AF_AggressiveTableExtraction)})
                                .Extract();
        if (column)
            columns.Add(column);
    }
    // hasUnreadTable takes the last column as the one that begins lowest, and the instance
    // promises its columns by top.
    Vtl::QuickSort(columns, ByTop);
    return columns;
}

void removeSmallObjects(CBusinessObjects& objects, int lineHeight)
{
    std::erase_if(objects, [&](const CBusinessObject& object) {
        // An object goes only if it is both small and thin. With lines of 20, that is an area
        // below 6400 and a shorter side below 40: 30 x 100 goes, while 30 x 300 and 50 x 50 stay.
        // 16LL makes the product 64 bits wide.
        return GetArea(object.Rect) < 16LL * lineHeight * lineHeight &&
               std::min(object.Rect.Width(), object.Rect.Height()) < 2 * lineHeight;
    });
}

bool hasEnoughText(const CParagraphs& paragraphs, int lineHeight)
{
    constexpr int minLinesCount = 4;
    int linesCount = 0;
    long long area = 0;
    for (const auto& paragraph : paragraphs) {
        linesCount += paragraph->GetLines().Size();
        area += GetArea(paragraph->GetRect());
    }
    // Both are needed: with lines of 20, four lines must also cover 6400, so a few short words
    // aren't enough.
    return linesCount >= minLinesCount && area >= 16LL * lineHeight * lineHeight;
}

// The rectangles of the texts in these lines: what stands far from the words before it is one of its own.
void addTexts(const CLineObjects& lines, Vtl::CArray<CSRect>& texts)
{
    for (const auto& line : lines) {
        // Each line starts with an empty rectangle, so that its first word is never joined to the
        // line before.
        texts.Add({});
        for (const auto& word : line->GetFragments()) {
            // In a line of height 20, a gap of 100 still belongs to the text, and one of 101
            // starts the next.
            if (!texts.back().IsEmpty() && GetHorzGap(texts.back(), word->GetRect()) > 5 * line->GetHeight())
                texts.Add({});
            texts.back() |= word->GetRect();
        }
    }
}

// One address may stand beside another, and there may be a row of references. More rows with three texts or more are a
// table, unless they are the foot of the letter. Tables that were found in the body don't count.
bool hasUnreadTable(const CLetter& letter)
{
    constexpr int minRowsCount = 3, minColumnsCount = 3;
    Vtl::CArray<CSRect> texts;
    for (const auto& paragraph : letter.Paragraphs) {
        // Takes only paragraphs that end above the lowest-starting column, which leaves out the
        // foot. The body must not be empty here; the caller has made sure of that.
        if (paragraph->GetRect().bottom <= letter.Body.back()->GetRect().top)
            addTexts(paragraph->GetLines(), texts);
    }
    for (const auto& column : letter.Body) {
        for (const auto& object : column->GetObjects()) {
            if (object->GetType() == DMOT_Paragraph)
                addTexts(Vtl::CheckedCast<CParagraphDocumentModelObject>(&*object)->GetLines(), texts);
        }
    }
    const auto isInTable = [&](const CSRect& text) {
        return std::ranges::count_if(texts, [&](const CSRect& other) {
            // A text overlaps itself completely and so counts as one of the three. Others count if
            // they share more than half of its height, for a height of 20 at least 11.
            return 2 * GetVertOverlap(text, other) > text.Height();
        }) >= minColumnsCount;
    };
    // Texts are counted, not rows: three rows of three reach the 9, but so do two rows of five.
    return std::ranges::count_if(texts, isInTable) >= minRowsCount * minColumnsCount;
}

// The cheapest factors come first, and may end it.
CQuality rate(const CLetter& letter)
{
    constexpr CQuality minLayoutQuality(512);
    const CQuality layout = CalculateLetterLayoutQuality(letter);
    if (layout < minLayoutQuality)
        return CQuality::WorstQuality;
    const CQuality text = CalculateLetterTextQuality(letter), separators = CalculateLetterSeparatorsQuality(letter);
    // The body's quality is worked out only if the other three factors leave something above the
    // worst.
    if (text * separators * layout <= CQuality::WorstQuality)
        return CQuality::WorstQuality;
    return text * (CalculateLetterBodyQuality(letter) * layout) * separators;
}

CPictureObjects createPictures(const CLetter& letter)
{
    const CDocumentModelContext& context = letter.Context;
    if (letter.Objects.empty() || context.Has(AF_ProhibitPictures))
        return {};
    const CWords words = CollectObjectsInRegion(*letter.GetContent().WordFragments, *context.GetRegion());
    CPictureObjects pictures;
    for (const CBusinessObject& object : letter.Objects) {
        // Objects may reach beyond the region of this context, or lie outside it altogether; only
        // the part inside becomes a picture.
        const CRegionPtr region = GetIntersection(*context.GetRegion(), object.Rect);
        if (region->IsEmpty())
            continue;
        // Signatures fetch their text even under AF_ProhibitHiddenText, and their pictures are
        // marked as background.
        const bool isSignature = object.Kind == TBusinessObjectKind::Signature;
        const auto picture = CPicturesExtractor({.Region = region, .Words = words, .TextHeight = letter.LineHeight},
            context.PageObjects, {.ShouldFetchText = isSignature || !context.Has(AF_ProhibitHiddenText)})
                                 .Extract();
        if (picture) {
            picture->SetBackground(isSignature);
            pictures.Add(picture);
        }
    }
    return pictures;
}

}

Vtl::CPtr<CDocumentModelInstance> CBusinessLetterDocumentModelGenerator::GenerateNextInstance()
{
    // Set before the first return, so that a failed attempt isn't repeated either.
    SetExhausted();
    const std::optional<CLetterBody> body = FindLetterBody(context);
    if (!body)
        return nullptr;
    CBusinessObjects objects = FindBusinessObjects(context, *body);
    const CLetterSurroundings surroundings = FindLetterSurroundings(context, *body, objects);
    // The boxes must join the objects before the plausibility check: they count towards the area,
    // and one box is enough to have something around the body.
    for (const CSRect& box : surroundings.Boxes)
        objects.Add({box, TBusinessObjectKind::Requisites, CQuality::BestQuality});
    if (!isPlausible(*body, surroundings.TextBlocks, objects))
        return nullptr;

    CParagraphs paragraphs = BuildParagraphs(surroundings.TextBlocks, context);
    // Most pages end here, before their columns are analysed: as letters they would be the worst.
    if (!HasSignature(objects) &&
        CountSharedRows({context.GetRect().top, body->Rects[0].top}, paragraphs, objects) == 0)
        return nullptr;
    CTextColumns columns = extractColumns(context, *body);
    if (columns.empty())
        return nullptr;

    // The local columns, paragraphs and objects are moved from here on; only the letter's own may
    // be used.
    CLetter letter{
        context, body->LineHeight, body->InkDensity, std::move(columns), std::move(paragraphs), std::move(objects)};
    // Looks for a table while all paragraphs are still there, as the next step may remove some of
    // its rows.
    if (hasUnreadTable(letter))
        return nullptr;
    // Each step works on what the one before has left: consolidation sees the remaining
    // paragraphs, and the size limit applies to the consolidated objects. The rating comes after
    // all three.
    RemoveOtherParagraphs(letter);
    ConsolidateBusinessObjects(letter.Objects, letter.Paragraphs, letter.LineHeight);
    removeSmallObjects(letter.Objects, letter.LineHeight);
    if (letter.Objects.empty() && !hasEnoughText(letter.Paragraphs, letter.LineHeight))
        return nullptr;

    const CQuality quality = rate(letter);
    if (quality <= CQuality::WorstQuality)
        return nullptr;
    // Must come before the letter's parts are moved into the instance.
    CPictureObjects pictures = createPictures(letter);
    return new CBusinessLetterDocumentModelInstance(
        *this, quality, std::move(letter.Body), std::move(letter.Paragraphs), std::move(pictures));
}

}

/*
 * Gathers the lines and horizontal rules of the analysed region, looks for the height at which its
 * requisites end, and reads lines again without what seals spoil. ReadRequisitesPage has to run
 * first, since FindRequisitesEnd and ExtractLinesBesideSeals take the page it fills. The former
 * measures white space between the kept lines, the rules and the seals in units of the text
 * height. The latter starts again from the words of the page and doesn't use the lines built
 * before.
 */
#include "BusinessPages/Requisites/RequisitesPage.h"

#include "Platform/Vantle/Registry.h"
#include "Separators/UnderlineExpert.h"
#include "Toolset/Src/Geometry/Intervals.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Geometry/RectOrders.h"

namespace Velmora {

namespace {

Vtl::CPtr<const CLineFragments> buildLines(const CDocumentModelContext& context, const IObjectsExtraction& extraction)
{
    constexpr CQuality minWordQuality(512), maxPassableGapQuality(682);
    const CPageContent& content = *context.PageObjects->GetContent();
    const CSRect& rect = context.GetRect();
    CWords words = CollectObjectsInside(*content.WordFragments, rect, *context.GetRegion());
    std::erase_if(words, [=](const CWordFragment* word) { return word->TextQuality < minWordQuality; });

    CObstacles obstacles;
    for (const CSeparatorVariant separator :
        CollectSeparatorVariantsInRect(content, rect, /*isVertical*/ true, SK_Visible | SK_White)) {
        // A visible separator stops a line at any quality, a white one only above 682, so a
        // doubtful gap between two words doesn't cut their line.
        if (!separator.IsWhite() || separator.GetQuality() > maxPassableGapQuality)
            obstacles.Add(&separator.GetSeparator());
    }
    return extraction.BuildLines(words, obstacles);
}

// Both are ordered by bottom.
void removeUnderlines(
    const CPageContent& content, const CLines& lines, int textHeight, Vtl::CArray<const CBlackSeparator*>& rules)
{
    const CUnderlineExpert expert(content);
    auto first = lines.begin();
    // One sweep serves all rules, as both arrays go down the page. With a text height of 20 and a
    // rule that ends at 500, lines that end above 480 are passed for good, since no later rule
    // ends higher. The position is captured by reference and so lasts from rule to rule.
    std::erase_if(rules, [&](const CBlackSeparator* rule) {
        const int bottom = rule->GetRect().bottom;
        while (first != lines.end() && (*first)->GetRect().bottom < bottom - textHeight)
            ++first;
        return std::any_of(first, lines.end(), [&](const CLineFragment* line) {
            return line->GetRect().top <= bottom && expert.IsUnderlineOrFootRule(rule, CTextRectInfo(*line));
        });
    });
}

Vtl::CArray<const CBlackSeparator*> findRules(const CDocumentModelContext& context, const CLines& lines, int textHeight)
{
    const CPageContent& content = *context.PageObjects->GetContent();
    const CSRect textRect = GetBoundingRect(lines);
    auto rules = CollectObjectsInRect(*content.BlackSeparators[0], context.GetRect());
    // With a text height of 20, a rule must be at least 80 wide, and one 300 wide must share 150
    // columns with the bounding box of the lines.
    std::erase_if(rules, [&](const CBlackSeparator* rule) {
        const int width = rule->GetRect().Width();
        return width < 4 * textHeight || GetHorzOverlap(rule->GetRect(), textRect) < width / 2;
    });
    Vtl::QuickSort(rules, ByBottom);
    removeUnderlines(content, lines, textHeight, rules);
    return rules;
}

}

// Goes by the rectangle of the seal, not by its Region, so what lies in a corner that the ink
// leaves free is inside too.
bool IsInsideSeal(const CSRect& rect, const CSealsAndSignatures& seals)
{
    return std::ranges::any_of(
        seals, [&](const auto& seal) { return seal->IsSeal() && Contains(seal->GetRect(), rect); });
}

CRequisitesPage ReadRequisitesPage(const CDocumentModelContext& context)
{
    constexpr CQuality minLineQuality(768);
    const auto extraction = Vtl::CreateObject<IObjectsExtraction>(u"Velmora.ObjectsExtraction");
    CRequisitesPage page{context, buildLines(context, *extraction), {}};
    CLines& lines = page.Print.Lines;
    lines = CollectObjectsInRect(*page.AllLines, context.GetRect());
    std::erase_if(lines, [=](const CLineFragment* line) { return line->GetTextQuality() < minLineQuality; });
    // Measured while the short lines are still there, because the limit that drops them is itself
    // two text heights. If it fails, the page goes back without rules and with its lines unsorted.
    page.TextHeight = extraction->EstimateTextHeight(lines);
    if (page.TextHeight == -1)
        return page;

    std::erase_if(lines, [&](const CLineFragment* line) { return line->GetRect().Width() < 2 * page.TextHeight; });
    // findRules relies on this order when it sweeps over the lines.
    Vtl::QuickSort(lines, ByBottom);
    page.Print.Rules = findRules(context, lines, page.TextHeight);
    return page;
}

std::optional<int> FindRequisitesEnd(const CRequisitesPage& page, const CSealsAndSignatures& seals)
{
    Vtl::CArray<CSRect> rects;
    const auto addRects = [&](const auto& objects) {
        for (const auto& object : objects)
            rects.Add(object->GetRect());
    };
    addRects(page.Print.Lines);
    addRects(page.Print.Rules);
    addRects(seals);
    const CIntervals gaps = FindProjectionGaps(rects, /*isVertical*/ true);
    // Only the highest gap is tried: if no seal stands above it, lower gaps aren't looked at. With
    // a text height of 20 it must be at least 60 high.
    const auto highest = std::ranges::max_element(gaps, {}, &CSInterval::Length);
    if (highest == gaps.end() || highest->Length() < 3 * page.TextHeight)
        return std::nullopt;

    // With a text height of 20 the seal must end less than 40 above the gap. At a height of -1 no
    // seal can meet both conditions, so a page without text has no end.
    const bool isBelowSeal = std::ranges::any_of(seals, [&](const auto& seal) {
        const int bottom = seal->GetRect().bottom;
        return seal->IsSeal() && bottom <= highest->start && bottom + 2 * page.TextHeight > highest->start;
    });
    return isBelowSeal ? std::optional(GetCenter(*highest)) : std::nullopt;
}

CExtractedLines ExtractLinesBesideSeals(
    const CRequisitesPage& page, const Image::IRegion& region, const CSealsAndSignatures& seals)
{
    constexpr CQuality sureWord(896);
    const CDocumentModelContext& context = page.Context;
    // Words that belong to a seal or signature go at any quality. Others that touch its ink stay
    // from 896 up, so 895 is dropped and 896 is kept. Without a Region the rectangle stands for
    // the ink.
    const auto isUnusable = [&](const CWordFragment& word) {
        return std::ranges::any_of(seals, [&](const auto& seal) {
            const bool isUnderIt = Intersects(seal->GetRect(), word.GetRect()) &&
                                   (!seal->Region || seal->Region->IntersectsRect(word.GetRect()));
            return seal->WordFragments.Has(&word) || (isUnderIt && word.TextQuality < sureWord);
        });
    };
    CLineDocumentModelObject::CFragments words;
    for (const CWordFragment* word :
        CollectObjectsInside(*context.PageObjects->GetContent()->WordFragments, GetRegionRect(region), region)) {
        if (!word->IsInverted && !isUnusable(*word))
            words.Add(word);
    }
    const CLinesExtractorOptions options{.IsRotatedImage = context.Has(AF_RotatedImage)};
    return CLinesExtractor(region, *context.PageObjects, options, std::move(words)).Extract();
}

}

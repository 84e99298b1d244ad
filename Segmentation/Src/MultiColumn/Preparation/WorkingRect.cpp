/*
 * Finds the rectangle of a region in which equal columns are to be sought, and the counts that can
 * be ruled out beforehand. Words that pass as text are measured into a profile, which yields the
 * rectangle around them and a refined one that then grows by boxes and rules. If the words reach
 * clearly beyond the latter, one of the two is chosen; otherwise their columns are united.
 * Finally, rules that stick out beside the result may widen it if they underline words.
 */
#include "MultiColumn/Preparation/WorkingRect.h"

#include "MultiColumn/Preparation/SeparatorsScores.h"
#include "MultiColumn/Preparation/TextProfile.h"
#include "Platform/Document/ObjectsExtraction.h"
#include "Platform/Language/LanguageGroup.h"
#include "Platform/Vantle/Registry.h"
#include "Separators/UnderlineExpert.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Units.h"

// There are two candidates: the rectangle around the words, and that around the mass of the text with the boxes and
// rules around it. Where they differ, the separators between columns decide.

namespace Velmora {

namespace {

// A word that touches rules is rather a piece of a drawing.
CQuality rateWord(const CPageContent& content, const CWordFragment& word)
{
    constexpr CQuality goodQuality(768), besideRules(768);
    CQuality quality = word.TextQuality;
    if (quality >= goodQuality)
        return quality;
    // One pixel more on each side, so that rules that merely touch the word are found too.
    const CSRect surroundings = Inflated(word.GetRect(), 1, 1);
    for (const auto& rules : content.BlackSeparators) {
        if (HasObjectsInRect(*rules, surroundings))
            quality = quality * besideRules;
    }
    return quality;
}

CTextProfile measureText(const CColumnedRegion& region)
{
    const CDocumentModelContext& context = region.Context;
    const CPageContent& content = region.GetContent();
    const bool isSpecialText =
        Glossaro::IsSpecialLanguageGroup(context.PageObjects->GetLanguageInfo()->GetLanguageGroup());
    const CQuality minQuality(isSpecialText ? 384 : 446);
    const int minSize = GetMinWordSize(content);

    CTextProfile profile(GetColumns(context.GetRect()));
    for (const CWordFragment* word :
        CollectObjectsInside(*content.WordFragments, context.GetRect(), *context.GetRegion())) {
        const CSRect& rect = word->GetRect();
        // The rating can only lower a word's quality, so testing the plain quality first saves the
        // search for rules around words that fail anyway.
        if (word->TextQuality >= minQuality && std::min(rect.Width(), rect.Height()) >= minSize &&
            rateWord(content, *word) >= minQuality)
            profile.Add(*word);
    }
    profile.Build();
    return profile;
}

// The rectangle with the boxes of the region, and the horizontal rules that are no longer than all that.
CSRect addBoxesAndRules(const CColumnedRegion& region, CSRect rect, const CSRect& textRect)
{
    const CDocumentModelContext& context = region.Context;
    const CPageContent& content = region.GetContent();
    for (const CSeparatorsBox& box :
        context.GetRxycPage()->GetSeparatorsBoxes(*context.GetRegion(), TRxycBoxesSet::Tight))
        rect |= box.Rect;
    // Fixed before any rule is added, so a rule that joins can't make room for a longer one. Only
    // the width is limited: rules above and below the text may join from the whole height of the
    // region.
    const CSRect columns = Inflated(rect | textRect, GetMinWordSize(content), 0);
    const CSRect bounds = CSRect(columns.left, context.GetRect().top, columns.right, context.GetRect().bottom);
    for (const CBlackSeparator* rule :
        CollectObjectsInside(*content.BlackSeparators[0], bounds & context.GetRect(), *context.GetRegion()))
        rect |= rule->GetRect();
    return rect;
}

// Whether a word of which there is no doubt sticks out on the left or on the right.
bool isCrossedByWords(const CPageContent& content, const CSRect& rect)
{
    constexpr CQuality minQuality(820);
    const auto hasWord = [&](const CSRect& edge, const auto& sticksOut) {
        return std::ranges::any_of(CollectObjectsInRect(*content.WordFragments, edge),
            [&](const CWordFragment* word) { return word->TextQuality >= minQuality && sticksOut(word->GetRect()); });
    };
    // A strip one pixel wide just inside each side finds the words there, and those that also
    // reach beyond the side are cut by it.
    return hasWord({rect.left, rect.top, rect.left + 1, rect.bottom},
               [&](const CSRect& word) { return word.left < rect.left; }) ||
           hasWord({rect.right - 1, rect.top, rect.right, rect.bottom},
               [&](const CSRect& word) { return rect.right < word.right; });
}

// The rectangle whose equal columns have better separators between them.
CWorkingRect chooseRect(const CColumnedRegion& region, const CSRect& textRect, const CSRect& blocksRect)
{
    // The scores divide by the height of the rectangle, so an empty one must not get that far.
    // With one candidate left there is nothing to compare, and no count is excluded.
    if (textRect.IsEmpty())
        return {blocksRect, {}};
    if (blocksRect.IsEmpty())
        return {textRect, {}};

    const CSeparatorsScores textScores = CalculateSeparatorsScores(region, textRect);
    const CSeparatorsScores blocksScores = CalculateSeparatorsScores(region, blocksRect);
    bool isTextBetter = false, areBlocksBetter = false; // for some number of columns
    for (int count = MinColumnsCount; count <= MaxColumnsCount; ++count) {
        // A rectangle has to win for one count and lose for none. With 900 against 850 for two
        // columns and 820 against 870 for three, both flags are set, and the best scores decide
        // below: 900 against 870.
        isTextBetter |= textScores[count] >= blocksScores[count] && textScores[count] > GoodSeparatorsScore;
        areBlocksBetter |= blocksScores[count] >= textScores[count] && blocksScores[count] > GoodSeparatorsScore;
    }
    // Only a clear win also settles the counts: all those that the separators of the winner don't
    // speak for are excluded. The weaker decisions further down leave the counts open.
    if (isTextBetter && !areBlocksBetter)
        return {textRect, ~SelectCountsBySeparators(region, textRect, textScores)};
    if (areBlocksBetter && !isTextBetter)
        return {blocksRect, ~SelectCountsBySeparators(region, blocksRect, blocksScores)};

    const int bestOfText = std::ranges::max(textScores), bestOfBlocks = std::ranges::max(blocksScores);
    if (bestOfText != bestOfBlocks)
        return {bestOfText > bestOfBlocks ? textRect : blocksRect, {}};
    // With equal best scores, a side that cuts through a certain word speaks against its
    // rectangle. If that doesn't tell them apart either, the wider one is taken, and the blocks if
    // the widths are the same.
    const bool isTextCrossed = isCrossedByWords(region.GetContent(), textRect);
    const bool areBlocksCrossed = isCrossedByWords(region.GetContent(), blocksRect);
    if (isTextCrossed != areBlocksCrossed)
        return {isTextCrossed ? blocksRect : textRect, {}};
    return {textRect.Width() > blocksRect.Width() ? textRect : blocksRect, {}};
}

CColumnsCounts findExcludedCounts(const CColumnedRegion& region, const CSRect& rect)
{
    const CSeparatorsScores scores = CalculateSeparatorsScores(region, rect);
    CColumnsCounts excluded;
    for (int count = MinColumnsCount; count <= MaxColumnsCount; ++count)
        excluded[count] = rect.Width() < count * region.GetMinColumnWidth();
    // Separators may rule out counts only if they fit at least one count well. Otherwise they say
    // nothing about columns, and just the width counts.
    if (std::ranges::max(scores) >= GoodSeparatorsScore)
        excluded |= ~SelectCountsBySeparators(region, rect, scores);
    return excluded;
}

CWorkingRect findRectOfTextAndBlocks(const CColumnedRegion& region)
{
    const CTextProfile profile = measureText(region);
    const CSRect& textRect = profile.GetTextRect();
    const CSRect refinedRect = profile.Refine(textRect, region);
    const CSRect blocksRect = addBoxesAndRules(region, refinedRect, textRect);

    const int tolerance = region.HorizontalSpacing + region.TextHeight;
    // Only text beyond the blocks is a conflict; blocks beyond the text are not. With a tolerance
    // of 30 and text from 100, blocks from 140 lead to a choice, while blocks from 125 are simply
    // united with the text.
    if (textRect.left < blocksRect.left - tolerance || textRect.right > blocksRect.right + tolerance)
        return chooseRect(region, textRect, blocksRect);
    if (blocksRect.IsEmpty())
        return {};
    // The rows can be taken from the blocks alone, since that rectangle starts with the top and
    // bottom of the text and only grows.
    const CSInterval columns = GetHull(GetColumns(blocksRect), GetColumns(textRect));
    const CSRect rect(columns.start, blocksRect.top, columns.end, blocksRect.bottom);
    return {rect, findExcludedCounts(region, rect)};
}

// A rule that begins or ends beside the columns belongs to them if it underlines a word, unless it is part of a frame.
CSRect addUnderlines(const CColumnedRegion& region, CSRect rect)
{
    const CPageContent& content = region.GetContent();
    const int reach = PointsToPixels(12, content.GetResolution());
    CSeparatorVariants rules =
        CollectSeparatorVariantsInRect(content, Inflated(rect, reach, 0), /*isVertical*/ false, SK_Ruled);
    // A rule inside the rectangle can't widen it, and one that leaves the region would carry the
    // rectangle out of it.
    std::erase_if(rules, [&](CSeparatorVariant rule) {
        const CSRect& place = rule.GetRect();
        return !Contains(region.Context.GetRect(), place) || Contains(rect, place) ||
               HasSeparatorsInRect(
                   content, Inflated(place, place.Height(), place.Height()), /*isVertical*/ true, SK_Visible);
    });

    // Words are sought only around the two ends of each rule: as far as the reach to the side and
    // above, and down to the lower side of the rule.
    Vtl::CArray<CSRect> surroundings;
    for (const CSeparatorVariant rule : rules) {
        const CSRect& place = rule.GetRect();
        surroundings.Add(CSRect(place.left - reach, place.top - reach, place.left, place.bottom));
        surroundings.Add(CSRect(place.right, place.top - reach, place.right + reach, place.bottom));
    }
    CWords words;
    content.WordFragments->GetMap().GetObjectsInRects(surroundings, words);
    if (words.empty())
        return rect;

    const CUnderlineExpert expert(content);
    Vtl::CArray<CTextRectInfo> lines;
    const auto builtLines =
        Vtl::CreateObject<IObjectsExtraction>(u"Velmora.ObjectsExtraction")->BuildLines(words, /*obstacles*/ {});
    for (const auto& line : *builtLines)
        lines.Add(CTextRectInfo(*line));
    for (const CSeparatorVariant rule : rules) {
        // Rules are tested against the lines and not against the growing rectangle, so their order
        // doesn't matter.
        if (expert.FindUnderlinedRect(rule, lines) != -1)
            rect |= rule.GetRect();
    }
    return rect;
}

}

CWorkingRect FindWorkingRect(const CColumnedRegion& region)
{
    CWorkingRect result = findRectOfTextAndBlocks(region);
    // An empty rectangle is the sign that nothing was found, and rules nearby must not fill it.
    if (!result.Rect.IsEmpty())
        result.Rect = addUnderlines(region, result.Rect);
    return result;
}

}

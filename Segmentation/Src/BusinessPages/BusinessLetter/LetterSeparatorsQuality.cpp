/*
 * Lowers the quality of a letter for the rules drawn on it. Visible separators inside the
 * context's rectangle are gathered once for each direction and split into groups of matching
 * parallels, and each group gives a factor. The horizontal ones that count as ruled are then
 * compared with the text next to them, which gives a further factor for each. All factors are
 * multiplied, so a letter without rules keeps the best quality.
 */
#include "BusinessPages/BusinessLetter/LetterQuality.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

namespace Velmora {

namespace {

CSeparatorVariants collectSeparators(const CLetter& letter, bool isVertical)
{
    const CSRect& area = letter.Context.GetRect();
    CSeparatorVariants separators = CollectSeparatorVariantsInRect(letter.GetContent(), area, isVertical, SK_Visible);
    // The rectangle query alone isn't enough: rules that stick out of the area must not be
    // counted.
    std::erase_if(separators, [&](const CSeparatorVariant& rule) { return !Contains(area, rule.GetRect()); });
    return separators;
}

// Parallel rules

// Each three parallel rules of one length, and each further one, lower it. Those in the body are its own matter.
CQuality rateGroup(int rulesCount)
{
    constexpr int minCount = 3;
    // With 1024 as the full quality, two rules cost nothing, three give 768, four 672 and five
    // 588.
    CQuality quality(rulesCount < minCount ? 1024 : 768);
    for (int i = minCount; i < rulesCount; ++i)
        quality = quality * CQuality(896);
    return quality;
}

// A group is made of a rule and those that match it, wherever they are.
CQuality rateParallelRules(const CLetter& letter, CSeparatorVariants rules)
{
    const int maxEndShift = letter.LineHeight / 2, minDistance = 3 * letter.LineHeight;
    const auto isOutsideBody = [&](const CSeparatorVariant& rule) {
        return letter.Context.GetRegion()->ContainsRect(rule.GetRect()) &&
               std::ranges::none_of(
                   letter.Body, [&](const auto& column) { return Contains(column->GetRect(), rule.GetRect()); });
    };
    CQuality quality = CQuality::BestQuality;
    while (!rules.empty()) {
        // A copy, because the partition below moves the elements and a reference would then show
        // another rule.
        const CSeparatorVariant first = rules[0];
        const auto group = std::ranges::stable_partition(rules, [&](const CSeparatorVariant& rule) {
            // The first rule is put into its own group explicitly, so each pass removes at least
            // one rule and the loop ends. The others are compared with the first only, not with
            // each other.
            return rule != first && !AreSeparatorsParallelWithAlignedEnds(first, rule, maxEndShift, minDistance);
        });
        // Rules in the body, or not wholly in the region, don't count, but they leave the list
        // with their group all the same.
        quality = quality * rateGroup(static_cast<int>(std::ranges::count_if(group, isOutsideBody)));
        rules.erase(group.begin(), group.end());
    }
    return quality;
}

// Rules beside text

// The columns of the rule that the paragraph covers count once for each of its lines that are near; none: no line is.
std::optional<int> getCoveredLength(const CSRect& rule, const CParagraphDocumentModelObject& paragraph, int lineHeight)
{
    const CSRect reach = Inflated(rule, 0, lineHeight / 3 + 1);
    const CSRect& rect = paragraph.GetRect();
    // A cheap test of the whole paragraph, before its lines are looked at one by one.
    if (!Intersects(GetRows(reach), GetRows(rect)) || GetHorzGap(rule, rect) >= 3 * lineHeight)
        return {};
    const auto count = std::ranges::count_if(paragraph.GetLines(), [&](const auto& line) {
        return Intersects(GetRows(reach), GetRows(line->GetRect())) &&
               GetHorzGap(rule, line->GetRect()) < std::min(line->GetHeight(), 3 * lineHeight);
    });
    // Two near lines over 300 columns of the rule give 600. A near line without common columns
    // gives 0, which still tells the caller that there is text.
    return count > 0 ? std::optional(static_cast<int>(count) * GetHorzOverlap(rule, rect)) : std::nullopt;
}

// A rule that runs on beside its text belongs to a structure that letters don't have.
CQuality rateRuleBesideText(const CSRect& rule, const CLetter& letter)
{
    constexpr CQuality minQuality(896);
    const int lineHeight = letter.LineHeight;
    // A rule within a text, or just above or below it, is part of that text and costs nothing.
    const auto isInside = [&](const CSRect& text) { return Contains(Inflated(text, 0, lineHeight / 3 + 1), rule); };
    int coveredLength = 0;
    bool hasText = false;
    const auto add = [&](const CParagraphDocumentModelObject& paragraph) {
        const std::optional<int> length = getCoveredLength(rule, paragraph, lineHeight);
        coveredLength += length.value_or(0);
        hasText |= length.has_value();
    };
    for (const auto& column : letter.Body) {
        if (isInside(column->GetRect()))
            return CQuality::BestQuality;
        if (!Intersects(GetRows(column->GetRect()), GetRows(rule)))
            continue;
        for (const auto& object : column->GetObjects()) {
            if (object->GetType() == DMOT_Paragraph)
                add(*Vtl::CheckedCast<CParagraphDocumentModelObject>(&*object));
        }
    }
    for (const auto& paragraph : letter.Paragraphs) {
        if (isInside(paragraph->GetRect()))
            return CQuality::BestQuality;
        add(*paragraph);
    }
    if (!hasText)
        return CQuality::BestQuality;
    // Only the part of the rule that no text covers counts. With a line height of 30 the ramp ends
    // at 91 pixels, and the minimum keeps the loss through a single rule small.
    return CalculateDescendingQuality(rule.Width() - coveredLength, 0, 3 * lineHeight + 1) | minQuality;
}

}

CQuality CalculateLetterSeparatorsQuality(const CLetter& letter)
{
    const CSeparatorVariants horizontal = collectSeparators(letter, /*isVertical*/ false);
    CQuality quality = rateParallelRules(letter, horizontal) *
                       rateParallelRules(letter, collectSeparators(letter, /*isVertical*/ true));
    for (const CSeparatorVariant& rule : horizontal) {
        // Vertical rules are rated only as parallels, since the covered length is measured along
        // the columns.
        if (rule.IsOneOf(SK_Ruled))
            quality = quality * rateRuleBesideText(rule.GetRect(), letter);
    }
    return quality;
}

}

/*
 * Recognises a cut along a form's rule in stages, each of which can end the search. First the gap
 * may hold nothing but rules; then the rules from the lines above the cut down to just below the
 * gap must be alike. After that either a wide rule at the cut with text close to it settles the
 * matter, or a comparison of all the rules with the last two lines above.
 */
#include "CompoundPage/SplitJudges/Features/BlankRules.h"

#include "CompoundPage/SplitJudges/Features/LineRows.h"
#include "Separators/UnderlineExpert.h"
#include "Toolset/Src/Numbers/Units.h"

// Forms have rules to write on, and a cut along one of them would part a question from its answer. Such rules are
// alike. Either the one at the cut has the text close below that tells what to write, or only some rules continue lines
// of text:
//
//     Name ______________          ______________
//          ______________            (signature)

namespace Velmora::SplitFeatures {

namespace {

bool hasOnlyRulesInGap(const CJudgedArea& area, const CPageSimpleSplit& split, const CSRect& gapWithRule, int margin)
{
    const CSRect& gap = split.GetGapRect();
    const CSeparatorVariants& along = split.GetSeparatorsAlongCut();
    // A vertical rule at the gap, even one within the margin around it, speaks for a table or a
    // frame, so it ends the search.
    if (!split.GetSeparatorsAcrossCut().empty() || !HasLinesOnBothSides(split) ||
        HasSeparatorsInRect(area.Content, Inflated(gap, margin, margin), /*isVertical*/ true, SK_Ruled))
        return false;
    // The split may know of no separator although a rule lies right under its gap; the gap
    // extended downwards catches that one.
    if (along.empty())
        return HasSeparatorsInRect(area.Content, gapWithRule, /*isVertical*/ false, SK_Ruled);
    int length = 0;
    for (const CSeparatorVariant separator : along)
        length += separator.GetWidth();
    // A single separator will do at any length, but several have to add up to the width of the
    // gap: for 600 pixels three of 200 are enough, two are not.
    return along.Size() == 1 || length >= gap.Width();
}

CSeparatorVariants collectRulesOutsideBoxes(const CJudgedArea& area, const CSRect& place)
{
    CSeparatorVariants rules = CollectSeparatorVariantsInRect(area.Content, place, /*isVertical*/ false, SK_Ruled);
    const auto boxes = area.Objects.GetSources<CSeparatorsBox>(area.GetRect());
    std::erase_if(rules, [&](CSeparatorVariant rule) {
        return std::ranges::any_of(
            boxes, [&](const CSeparatorsBox* box) { return Intersects(box->Rect, rule.GetRect()); });
    });
    return rules;
}

// Of one kind and about as thick.
bool areAlike(const CSeparatorVariants& rules, int resolution)
{
    // There must be at least one rule, here and for the first element below; the caller sees to
    // that.
    const auto [thinnest, thickest] = std::ranges::minmax(rules, {}, &CSeparatorVariant::GetHeight);
    const int minHeight = thinnest.GetHeight(), maxHeight = thickest.GetHeight();
    // Thin rules vary more in proportion: beside one of 2 pixels another may have 6, but beside
    // one of 20 at most 30.
    const int maxDifference = minHeight <= PointsToPixels(3, resolution) ? 2 * minHeight : minHeight / 2;
    return std::ranges::count(rules, rules[0].GetKind(), &CSeparatorVariant::GetKind) == rules.Size() &&
           (maxHeight < 3 || maxHeight - minHeight <= maxDifference);
}

bool isAboveText(const CJudgedArea& area, CSeparatorVariant rule, const CLines& lines)
{
    const CUnderlineExpert expert(area.Content);
    return std::ranges::any_of(lines,
        [&](const CLineFragment* line) { return expert.IsRuleAboveRect(rule, CTextRectInfo(*line), area.TextHeight); });
}

// The last two lines above the cut. Of lines side by side that on the right is the last.
CLines getLastLines(const CPageSimpleSplit& split, int textHeight)
{
    CLines lines = split.GetLinesBeforeCut();
    CIntervals rows;
    for (const CLineFragment* line : lines)
        rows.Add(GetRows(line->GetRect()));
    IntervalsSortAndUniteClose(rows, -1);
    // Lines are put in order only if they fall into clear rows. With a text height of 20 a united
    // row over 50 pixels means that lines overlap in a staggered way, and then the order of the
    // split is kept.
    if (std::ranges::all_of(rows, [=](CSInterval row) { return 2 * row.Length() <= 5 * textHeight; })) {
        const auto getPlace = [&](const CLineFragment* line) {
            const auto row = std::ranges::find_if(
                rows, [&](CSInterval candidate) { return Contains(candidate, GetRows(line->GetRect())); });
            return std::pair(row - rows.begin(), line->GetRect().right);
        };
        std::ranges::stable_sort(lines, {}, getPlace);
    }
    lines.DeleteAt(0, std::max(lines.Size() - 2, 0));
    return lines;
}

bool continuesText(const CUnderlineExpert& expert, CSeparatorVariant rule, const CLines& lines)
{
    return std::ranges::any_of(lines, [&](const CLineFragment* line) {
        const CSRect& rect = line->GetRect();
        return expert.IsUnderline(rule, CTextRectInfo(*line)) &&
               5 * GetHorzOverlap(rule.GetRect(), rect) < rect.Width();
    });
}

}

bool RunsAlongBlank(const CJudgedArea& area, const CPageSimpleSplit& split)
{
    const CSRect& gap = split.GetGapRect();
    // The extra pixel keeps the margin from being nothing at a low resolution.
    const int margin = PointsToPixels(1, area.GetResolution()) + 1;
    const CSRect gapWithRule(gap.left, gap.top, gap.right, gap.bottom + margin);
    if (!hasOnlyRulesInGap(area, split, gapWithRule, margin))
        return false;

    const CSeparatorVariants rules =
        collectRulesOutsideBoxes(area, gapWithRule | GetBoundingRect(split.GetLinesBeforeCut()));
    if (rules.empty() || !areAlike(rules, area.GetResolution()))
        return false;
    const int whiteCenter = GetCenter(split.GetWhiteGap());
    for (const CSeparatorVariant rule : rules) {
        // Only a rule in the lower half of the white or beneath it can be the one at the cut;
        // those between earlier lines are passed over. In an area 1000 pixels wide it needs 500.
        if (rule.GetCenterY() > whiteCenter && 2 * rule.GetWidth() >= area.GetRect().Width() &&
            (isAboveText(area, rule, split.GetLinesBeforeCut()) || isAboveText(area, rule, split.GetLinesAfterCut())))
            return true;
    }

    const CUnderlineExpert expert(area.Content);
    const CLines lastLines = getLastLines(split, area.TextHeight);
    const auto isBlank = [&](CSeparatorVariant rule) { return continuesText(expert, rule, lastLines); };
    // A lone rule can't pass here, as it would have to continue the text and not continue it.
    return std::ranges::any_of(rules, isBlank) && !std::ranges::all_of(rules, isBlank);
}

}

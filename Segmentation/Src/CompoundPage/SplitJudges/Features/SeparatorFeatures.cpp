/*
 * Weighs separators, both drawn rules and white stretches, against a page split: those the cut
 * breaks, those that run beside it and those that end at it. Where parallel ones are sought, the
 * separators along the cut itself are left out, or the cut would count as its own neighbour. In
 * the counts of places and white gaps, near ones are grouped so that one gap found in several
 * pieces counts once. Other counts are fractional, as a quality grades how well each separator
 * fits.
 */
#include "CompoundPage/SplitJudges/Features/SeparatorFeatures.h"

#include "CompoundPage/SplitJudges/Features/LineRows.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora::SplitFeatures {

namespace {

constexpr CSeparatorKinds anyKind = SK_Visible | SK_White;

// Whether there is anything large in the place, or enough that is small.
bool hasContents(const CJudgedArea& area, const CSRect& place)
{
    constexpr CPageAreaObjectTypes types{PAT_Line, PAT_SeparatorsBox, PAT_InvertedZone};
    const int textHeight = area.TextHeight;
    long long smallObjectsArea = 0;
    for (const CPageAreaObject* object :
        area.Objects.GetObjects(types, place, CPageAreaLineFilter::WithoutSpecks(area.GetResolution()))) {
        const CSRect& rect = object->GetRect();
        if (!Contains(place, rect))
            continue;
        const auto [shorter, longer] = std::minmax({rect.Width(), rect.Height()});
        // With text height 20, one object longer than 20 or thicker than 6 is enough. Those 5 or 6
        // thick only add their area, which must exceed 800 in total, and thinner ones are ignored.
        if (longer > textHeight || shorter > textHeight / 3)
            return true;
        if (shorter > textHeight / 5)
            smallObjectsArea += GetArea(rect);
    }
    return smallObjectsArea > 2LL * textHeight * textHeight;
}

bool isDividing(const CJudgedArea& area, const CPageSimpleSplit& split, CSeparatorVariant separator)
{
    const CSRect& rect = area.GetRect();
    const CSInterval left(rect.left, separator.GetLeft()), right(separator.GetRight(), rect.right);
    if (separator.IsGradient() || left.IsEmpty() || right.IsEmpty())
        return false;
    // Only the narrower side is tested, as a margin there would be no column. Area 0-1000 and
    // separator 300-310 leave 300 and 690, so 0-300 must have contents both above and below the
    // cut.
    const CSInterval narrower = left.Length() < right.Length() ? left : right;
    return narrower.Length() >= area.TextHeight / 3 &&
           hasContents(area, {narrower.start, rect.top, narrower.end, split.GetGap().start}) &&
           hasContents(area, {narrower.start, split.GetGap().end, narrower.end, rect.bottom});
}

// Whether some line on the rule's side of the cut lies between the rule and the cut.
bool isPartedFromCutByLine(const CPageSimpleSplit& split, const CSRect& rule)
{
    constexpr CQuality minTextQuality(408);
    const CSRect& gap = split.GetGapRect();
    if (Intersects(GetRows(rule), GetRows(gap)))
        return false;
    // The rows don't meet here, so one comparison tells the side. Columns aren't compared: a line
    // of sufficient quality anywhere across the area parts the rule from the cut.
    const bool isAbove = rule.top <= gap.bottom;
    return std::ranges::any_of(
        isAbove ? split.GetLinesBeforeCut() : split.GetLinesAfterCut(), [&](const CLineFragment* line) {
            const int center = GetCenterY(line->GetRect());
            return line->GetTextQuality() > minTextQuality && (isAbove ? center > rule.bottom : center < rule.top);
        });
}

}

int CountPlacesOfParallelSeparators(const CJudgedArea& area, const CPageSimpleSplit& split)
{
    Vtl::CArray<CSRect> rects;
    for (const CSeparatorVariant separator :
        CollectSeparatorVariantsInRect(area.Content, area.GetRect(), split.IsVertical(), anyKind)) {
        if (!ContainsSeparator(split.GetSeparatorsAlongCut(), separator) &&
            GetVertOverlap(separator.GetRect(), area.GetTextRect()) > area.TextHeight)
            rects.Add(separator.GetRect());
    }
    // With text height 20, separators at columns 100-104 and 110-130 are 6 apart, within the limit
    // of 10, and make one place.
    return CountGroups(rects, /*isVertical*/ false, area.TextHeight / 2);
}

bool BreaksDividingSeparator(const CJudgedArea& area, const CPageSimpleSplit& split)
{
    return std::ranges::any_of(split.GetSeparatorsAcrossCut(),
        [&](CSeparatorVariant separator) { return isDividing(area, split, separator); });
}

int CountBrokenWhiteGaps(const CJudgedArea& area, const CPageSimpleSplit& split)
{
    Vtl::CArray<CSRect> rects;
    for (const CSeparatorVariant separator : GetWhiteSeparatorsAcrossCut(split))
        rects.Add(separator.GetRect());
    return CountGroups(rects, /*isVertical*/ false, area.TextHeight / 2);
}

int CountRulesEndingAtCut(const CJudgedArea& area, const CPageSimpleSplit& split)
{
    const auto boxes = area.Objects.GetSources<CSeparatorsBox>(area.GetRect());
    const auto isInBox = [&](CSeparatorVariant rule) {
        return std::ranges::any_of(boxes, [&](const CSeparatorsBox* box) {
            // Sides of boxes and rules that touch a box are left out, since their ends belong to
            // the box and tell nothing about the cut.
            return Intersects(box->Rect, rule.GetRect()) || box->HasSeparator(rule);
        });
    };
    // Reaches two text heights above and below the gap, so that rules which stop a little before
    // it are found too.
    const CSRect place = Inflated(split.GetGapRect(), 0, 2 * area.TextHeight);
    return static_cast<int>(
        std::ranges::count_if(area.Objects.GetSources<CSeparatorVariant>(place), [&](const CSeparatorVariant* rule) {
            return rule->IsBlack() && rule->IsVertical() && !isInBox(*rule) &&
                   !ContainsSeparator(split.GetSeparatorsAcrossCut(), *rule) &&
                   !isPartedFromCutByLine(split, rule->GetRect());
        }));
}

double CountBrokenTextWideRules(const CJudgedArea& area, const CPageSimpleSplit& split)
{
    const CSRect& text = area.GetTextRect();
    double count = 0;
    for (const CSeparatorVariant rule : split.GetSeparatorsAcrossCut()) {
        // The larger shortfall at either end decides; it is negative for a rule that reaches
        // beyond the text on both sides. None at all counts in full, a whole text height counts as
        // 0.
        const int missing = std::max(rule.GetLeft() - text.left, text.right - rule.GetRight());
        if (rule.IsOneOf(SK_Ruled))
            count += CalculateDescendingQuality(missing, 0, area.TextHeight).ToDouble();
    }
    return count;
}

double CountParallelWhiteGaps(const CJudgedArea& area, const CPageSimpleSplit& split)
{
    const CSRect& gap = split.GetGapRect();
    double count = 0;
    for (const CSeparatorVariant* separator : area.Objects.GetSources<CSeparatorVariant>(area.GetRect())) {
        const int overlap = GetVertOverlap(separator->GetRect(), gap);
        // Three quarters of the separator must lie beside the gap; then it is graded by how much
        // of the gap it covers. Beside a gap 1000 high, an overlap of 500 adds nothing, 700 a part
        // and 800 a full 1. A separator 2000 high fails, as 1000 < 1500.
        if (separator->IsWhite() && !ContainsSeparator(split.GetSeparatorsAlongCut(), *separator) &&
            overlap >= 3 * separator->GetHeight() / 4)
            count += CalculateAscendingQuality(overlap, gap.Height() / 2, 4 * gap.Height() / 5).ToDouble();
    }
    return count;
}

double GetLonelyShareOfCut(const CJudgedArea& area, const CPageSimpleSplit& split)
{
    const CSRect &objects = area.GetObjectsRect(), &text = area.GetTextRect(), &gap = split.GetGapRect();
    const CSRect contents =
        objects.IsEmpty() ? GetBoundingRect(area.Objects.GetObjects(AllPageAreaObjects, area.GetRect())) : objects;
    const CSInterval cut = GetIntersection(split.GetCutExtent(), GetRows(contents));
    // Returning here also keeps the division at the end from a length of 0.
    if (cut.IsEmpty())
        return 0;
    CIntervals accompanied;
    for (const CSeparatorVariant separator :
        CollectSeparatorVariantsInRect(area.Content, area.GetRect(), /*isVertical*/ true, anyKind)) {
        const CSRect& rect = separator.GetRect();
        if (!ContainsSeparator(split.GetSeparatorsAlongCut(), separator) &&
            Contains(GetColumns(text), GetColumns(rect)) && !Intersects(GetColumns(rect), GetColumns(gap)))
            accompanied.Add(GetRows(rect));
    }
    // Clipping drops what lies beyond the cut, and uniting keeps shared rows from counting twice.
    // For cut 0-1000, stretches 100-400 and 300-600 become 100-600, so the share is 1 - 500 / 1000
    // = 0.5.
    ClipIntervals(cut, accompanied);
    IntervalsSortAndUniteClose(accompanied, 0);
    return 1 - static_cast<double>(IntervalsTotalLength(accompanied)) / cut.Length();
}

}

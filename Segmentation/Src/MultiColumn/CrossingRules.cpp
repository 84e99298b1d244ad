/*
 * Collects the long black separators of another region, then tries them on the columns from left
 * to right until one of them crosses a column's text or fits a table in it. One length, line
 * spacing plus text height, serves both as the least length of a rule and as the depth to which it
 * must reach into text. Without long rules the answer is false.
 */
#include "MultiColumn/CrossingRules.h"

#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

namespace {

using CRules = Vtl::CArray<const CBlackSeparator*>;

// A rule must be longer than minLength inside the region: with a spacing of 10 and a text height
// of 20, one of 30 is dropped and one of 31 stays.
CRules findLongRules(const CPageContent& content, const Image::IRegion& region, int minLength)
{
    const CSRect rect = GetRegionRect(region);
    CRules rules;
    for (const auto& separators : content.BlackSeparators)
        rules.AppendArray(CollectObjectsInRect(*separators, rect));
    // The rectangle can be larger than the region itself, so a rule in a region of another shape
    // must also be long enough in its true intersection. That costlier test comes last and runs
    // only for rules that passed the others.
    std::erase_if(rules, [&](const CBlackSeparator* rule) {
        const bool isVertical = rule->IsVertical;
        const auto getLengthInside = [&](const CSRect& place) {
            return GetOverlap(GetExtentAlong(rule->GetRect(), isVertical), GetExtentAlong(place, isVertical));
        };
        return !Contains(GetExtentAcross(rect, isVertical), GetExtentAcross(rule->GetRect(), isVertical)) ||
               getLengthInside(rect) <= minLength ||
               (!region.IsRectangle() &&
                   getLengthInside(GetRegionRect(*GetIntersection(region, rule->GetRect()))) <= minLength);
    });
    return rules;
}

// One as long as the table, and close to it.
bool isRuleOfTable(const CColumnedRegion& region, const CTextColumnDocumentModelObject& column, const CSeparator& rule)
{
    const int maxShift = std::min(region.VerticalSpacing, region.TextHeight);
    const int maxDistance = 8 * (region.VerticalSpacing + region.TextHeight);
    const auto getLength = [&](const CSRect& rect) { return GetExtentAlong(rect, rule.IsVertical); };
    const auto getThickness = [&](const CSRect& rect) { return GetExtentAcross(rect, rule.IsVertical); };
    const CSInterval length = getLength(rule.GetRect());
    // Both ends must fit the same table. With a spacing of 10 and a text height of 20, each end
    // may be off by at most 9 and the rule may stand up to 240 away from the table.
    return Contains(getLength(column.GetRect()), length) &&
           std::ranges::any_of(column.GetObjects(), [&](const CDocumentModelObject* object) {
               const CSInterval table = getLength(object->GetRect());
               return object->GetType() == DMOT_Table && std::abs(length.start - table.start) < maxShift &&
                      std::abs(length.end - table.end) < maxShift &&
                      GetGap(getThickness(rule.GetRect()), getThickness(object->GetRect())) <= maxDistance;
           });
}

// Slanting or thick ones only: a thin rule never reaches into the text that stands beside it.
bool isCrossingText(const CTextColumnDocumentModelObject& column, const CSeparator& rule, int minDepth)
{
    const bool isVertical = rule.IsVertical;
    const CSRect& rect = rule.GetRect();
    const CSInterval length = GetExtentAlong(rect, isVertical), thickness = GetExtentAcross(rect, isVertical);
    if (!Contains(GetExtentAlong(column.GetRect(), isVertical), length) ||
        GetOverlap(GetExtentAcross(column.GetRect(), isVertical), thickness) < minDepth)
        return false;

    bool isTextBefore = false, isTextAfter = false;
    for (const CDocumentModelObject* object : column.GetObjects()) {
        const CSInterval depth = GetExtentAcross(object->GetRect(), isVertical);
        // Objects thinner than minDepth need not be reached that far: for one 12 deep, an overlap
        // of 11 is enough.
        if (GetOverlap(depth, thickness) >= std::min(depth.Length() - 1, minDepth))
            return true;
        isTextBefore |= GetExtentAlong(object->GetRect(), isVertical).start < length.start;
        isTextAfter |= GetExtentAlong(object->GetRect(), isVertical).end > length.end;
    }
    // No object is cut deeply enough by itself, so the rule counts only if text goes on beyond
    // both its ends. One object that is longer than the rule can set both flags.
    if (!isTextBefore || !isTextAfter)
        return false;
    // The ends of the rule are left out, so that text which touches only them doesn't count.
    const CSRect middle = InflatedAlong(rect, isVertical, -minDepth, 0);
    return middle.IsEmpty() || column.GetRegion()->IntersectsRect(middle);
}

}

bool IsRegionCrossingColumns(
    const CColumnedRegion& region, const Image::IRegion& otherRegion, const CTextColumns& columns)
{
    const int minLength = region.VerticalSpacing + region.TextHeight;
    const CRules rules = findLongRules(region.GetContent(), otherRegion, minLength);
    const int right = GetRegionRect(otherRegion).right;
    for (const CTextColumnDocumentModelObject* column : columns) {
        if (std::ranges::any_of(rules, [&](const CBlackSeparator* rule) {
                return isCrossingText(*column, *rule, minLength) || isRuleOfTable(region, *column, *rule);
            }))
            return true;
        // Needs columns sorted from left to right. The test comes after the rules are tried,
        // because a table in the first column beyond the region can still be close enough to own
        // one of them.
        if (column->GetRect().left > right)
            break; // the others are further away
    }
    return false;
}

}

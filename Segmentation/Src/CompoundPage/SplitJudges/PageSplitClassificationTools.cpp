#include "CompoundPage/SplitJudges/PageSplitClassificationTools.h"

#include "Separators/UnderlineExpert.h"
#include "Text/Lists/BulletExpert.h"
#include "Toolset/Src/Geometry/Intervals.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

namespace {

template<class T>
const T* castSplit(const CPageSplit& split, TPageSplitKind kind)
{
    return split.GetKind() == kind ? Vtl::CheckedCast<const T>(&split) : nullptr;
}

// Of tables and charts the whole, without captions.
CSRect getUncutRect(const CPageAreaObject& object)
{
    switch (object.GetType()) {
    case PAT_Table:
        return object.GetSource<CTableDocumentModelObject>().GetTable().GetRect();
    case PAT_Chart:
        return object.GetSource<CChartDocumentModelObject>().GetChart().GetRect();
    default:
        return object.GetRect();
    }
}

// The share of the sides of the corner that its separators cover.
double calculateApprove(const CCornerSeparatorsFrame& corner)
{
    const CSRect& rect = corner.GetRect();
    const int covered =
        GetHorzOverlap(corner.Horizontal.GetRect(), rect) + GetVertOverlap(corner.Vertical.GetRect(), rect);
    const int length = rect.Width() + rect.Height();
    return static_cast<double>(std::min(covered, length)) / length;
}

double calculateApprove(const CSeparatorsBox& box)
{
    const int perimeter = 2 * (box.Rect.Width() + box.Rect.Height());
    return static_cast<double>(std::min(box.CalculateSidesCoverage(), perimeter)) / perimeter;
}

// Whether part of the conglomerate sticks out of the box, and not only a little.
bool doesBoxCutConglomerate(int maxOverhang, const CSRect& conglomerate, const CSRect& box)
{
    return Intersects(conglomerate, box) && !Contains(Inflated(box, maxOverhang, maxOverhang), conglomerate);
}

// The separators of a corner split make a conglomerate by themselves.
bool doesSplitOverlapConglomerate(int textHeight, const CPageSplit& split, const CSeparatorsConglomerate& conglomerate)
{
    const CSRect& rect = conglomerate.GetRect();
    if (const CPageSimpleSplit* const cut = AsSimpleSplit(split))
        return SpansGap(*cut, rect);
    if (const CSeparatorsBox* const box = GetSplitBox(split))
        return doesBoxCutConglomerate(textHeight, rect, box->Rect);
    return conglomerate.GetPiecesCount() > 2 && Intersects(GetSplitCorner(split)->GetRect(), rect);
}

CSeparatorVariant findLongestSeparator(const CSeparatorVariants& separators)
{
    const auto getLength = [](CSeparatorVariant separator) {
        return std::max(separator.GetWidth(), separator.GetHeight());
    };
    return separators.empty() ? CSeparatorVariant() : *std::ranges::max_element(separators, {}, getLength);
}

CSeparatorVariants collectSeparators(
    const CJudgedArea& area, const CSRect& rect, bool isVertical, CSeparatorKinds kinds)
{
    CSeparatorVariants found;
    for (const CSeparatorVariant* separator : area.Objects.GetSources<CSeparatorVariant>(rect)) {
        if (separator->IsVertical() == isVertical && separator->IsOneOf(kinds))
            found.Add(*separator);
    }
    return found;
}

// Rows of dots with text at both ends.
int countTocLeaders(const CJudgedArea& area, const CSRect& rect)
{
    const int reach = 6 * area.TextHeight;
    const auto hasLines = [&](const CSRect& place) { return !area.Objects.GetObjects(PAT_Line, place).empty(); };
    int count = 0;
    for (const CSeparatorVariant* separator : area.Objects.GetSources<CSeparatorVariant>(rect)) {
        const CSRect& dots = separator->GetRect();
        const int top = dots.top - area.TextHeight;
        if (separator->IsDotted() && hasLines(CSRect(dots.left - reach, top, dots.left, dots.bottom)) &&
            hasLines(CSRect(dots.right, top, dots.right + reach, dots.bottom)))
            ++count;
    }
    return count;
}

using TUnderlineTest = bool (CUnderlineExpert::*)(CSeparatorVariant, const CTextRectInfo&) const;

// A rule counts once, and so does a line.
int countUnderlines(const CJudgedArea& area, CSeparatorVariants rules, const CLines& lines, TUnderlineTest isUnderline)
{
    const CUnderlineExpert expert(area.Content);
    const int rulesCount = rules.Size();
    for (const CLineFragment* line : lines) {
        const auto found = std::ranges::find_if(
            rules, [&](CSeparatorVariant rule) { return (expert.*isUnderline)(rule, CTextRectInfo(*line)); });
        if (found != rules.end())
            rules.erase(found);
    }
    return rulesCount - rules.Size();
}

CSeparatorVariants selectSeparators(CSeparatorVariants separators, CSeparatorKinds kinds)
{
    std::erase_if(separators, [=](CSeparatorVariant separator) { return !separator.IsOneOf(kinds); });
    return separators;
}

// Only a horizontal rule underlines, so the vertical one of a corner doesn't matter.
int countUnderlinesAtCorner(const CJudgedArea& area, CSeparatorVariant rule, TUnderlineTest isUnderline)
{
    const CSRect place = Inflated(rule.GetRect(), 0, area.TextHeight);
    return countUnderlines(area, {rule}, area.Objects.GetSources<CLineFragment>(place), isUnderline);
}

}

const CPageSimpleSplit* AsSimpleSplit(const CPageSplit& split)
{
    return castSplit<CPageSimpleSplit>(split, PSK_Simple);
}

const CPageSimpleSplit* AsHorzSplit(const CPageSplit& split)
{
    const CPageSimpleSplit* const simple = AsSimpleSplit(split);
    return simple != nullptr && !simple->IsVertical() ? simple : nullptr;
}

const CPageSimpleSplit* AsVertSplit(const CPageSplit& split)
{
    const CPageSimpleSplit* const simple = AsSimpleSplit(split);
    return simple != nullptr && simple->IsVertical() ? simple : nullptr;
}

const CSeparatorsBox* GetSplitBox(const CPageSplit& split)
{
    if (const auto* const internal = castSplit<CPageSplitByBoxInternal>(split, PSK_BoxInternal))
        return &internal->GetBox();
    const auto* const cutting = castSplit<CPageSplitByBoxCutting>(split, PSK_BoxCutting);
    return cutting != nullptr ? &cutting->GetBox() : nullptr;
}

const CCornerSeparatorsFrame* GetSplitCorner(const CPageSplit& split)
{
    const auto* const corner = castSplit<CPageSplitBySeparatorsCorner>(split, PSK_SeparatorsCorner);
    return corner != nullptr ? &corner->GetFrame() : nullptr;
}

int CountCrossedObjects(const CJudgedArea& area, const CPageSplit& split, TPageAreaObjectType type)
{
    const CPageSimpleSplit* const cut = AsSimpleSplit(split);
    const CSeparatorsBox* const box = GetSplitBox(split);
    const CSRect place = cut != nullptr   ? cut->GetGapRect()
                         : box != nullptr ? box->Rect
                                          : GetSeparatorsRect(*GetSplitCorner(split));
    const auto isCrossed = [&](const CPageAreaObject* object) {
        const CSRect rect = getUncutRect(*object);
        return cut != nullptr ? SpansGap(*cut, rect) : !Contains(place, rect);
    };
    return static_cast<int>(std::ranges::count_if(area.Objects.GetObjects(type, place), isCrossed));
}

double CalculateExplicitSeparatorsApprove(const CJudgedArea& area, const CPageSplit& split)
{
    if (const CPageSimpleSplit* const cut = AsSimpleSplit(split))
        return CalculateSeparatorsCoverageAlongCut(area, *cut, SK_Visible);
    const CSeparatorsBox* const box = GetSplitBox(split);
    return box != nullptr ? calculateApprove(*box) : calculateApprove(*GetSplitCorner(split));
}

int CountSeparatorsOfCrossedConglomerates(const CJudgedArea& area, const CPageSplit& split, TConglomeratesKind kind)
{
    int count = 0;
    for (const CSeparatorsConglomerate& conglomerate : area.GetConglomerates(kind)) {
        if (doesSplitOverlapConglomerate(area.TextHeight, split, conglomerate))
            count += conglomerate.GetPiecesCount();
    }
    return count;
}

int CountUnderlinesInSplit(const CJudgedArea& area, const CPageSplit& split)
{
    constexpr auto isUnderline = &CUnderlineExpert::IsUnderline;
    if (const CCornerSeparatorsFrame* const corner = GetSplitCorner(split)) {
        const CSeparatorVariant rule = corner->Horizontal;
        return rule.IsOneOf(SK_Ruled) ? countUnderlinesAtCorner(area, rule, isUnderline) : 0;
    }
    if (const CPageSimpleSplit* const cut = AsHorzSplit(split)) {
        return countUnderlines(
            area, selectSeparators(cut->GetSeparatorsAlongCut(), SK_Ruled), cut->GetLinesBeforeCut(), isUnderline);
    }
    const CPageSimpleSplit* const cut = AsVertSplit(split);
    if (cut == nullptr)
        return 0;
    CLines lines = cut->GetLinesBeforeCut();
    lines.AppendArray(cut->GetLinesAfterCut());
    return countUnderlines(
        area, collectSeparators(area, cut->GetGapRect(), /*isVertical*/ false, SK_Ruled), lines, isUnderline);
}

int CountBrokenUnderlines(const CJudgedArea& area, const CPageSplit& split)
{
    constexpr auto isUnderline = &CUnderlineExpert::IsWholeUnderline;
    if (const CCornerSeparatorsFrame* const corner = GetSplitCorner(split))
        return countUnderlinesAtCorner(area, corner->Horizontal, isUnderline);
    const CPageSimpleSplit* const cut = AsHorzSplit(split);
    return cut == nullptr ? 0
                          : countUnderlines(area, selectSeparators(cut->GetSeparatorsAlongCut(), SK_Ruled),
                                cut->GetLinesBeforeCut(), isUnderline);
}

bool SpansGap(const CPageSimpleSplit& split, const CSRect& place)
{
    const bool isVertical = split.IsVertical();
    return Contains(GetExtentAcross(place, isVertical), GetExtentAcross(split.GetGapRect(), isVertical));
}

int GetDistanceToGap(const CPageSimpleSplit& split, const CSRect& place)
{
    const bool isVertical = split.IsVertical();
    return GetGap(GetExtentAcross(place, isVertical), GetExtentAcross(split.GetGapRect(), isVertical));
}

CSInterval GetFilledExtent(const CJudgedArea& area, const CPageSimpleSplit& split)
{
    const CSRect& objects = area.GetObjectsRect();
    return objects.IsEmpty() ? split.GetCutExtent() : GetExtentAlong(objects, split.IsVertical());
}

double CalculateSeparatorsCoverageAlongCut(
    const CJudgedArea& area, const CPageSimpleSplit& split, CSeparatorKinds kinds)
{
    const CSInterval extent = GetFilledExtent(area, split);
    CIntervals covered;
    for (const CSeparatorVariant separator : split.GetSeparatorsAlongCut()) {
        if (separator.IsOneOf(kinds))
            covered.Add(GetExtentAlong(separator.GetRect(), split.IsVertical()));
    }
    ClipIntervals(extent, covered);
    IntervalsSortAndUniteClose(covered, 0);
    return static_cast<double>(IntervalsTotalLength(covered)) / extent.Length();
}

static CSeparatorVariants collectParallelSeparators(const CJudgedArea& area, const CPageSimpleSplit& split)
{
    const CSeparatorVariants& own = split.GetSeparatorsAlongCut();
    const CSeparatorVariant longest = findLongestSeparator(own);
    if (!longest.IsOneOf(SK_Ruled))
        return {};
    constexpr int anyDistance = -1;
    CSeparatorVariants found = collectSeparators(area, area.GetRect(), split.IsVertical(), SK_Ruled);
    std::erase_if(found, [&](CSeparatorVariant separator) {
        return ContainsSeparator(own, separator) ||
               !AreSeparatorsParallelWithAlignedEnds(longest, separator, area.TextHeight, anyDistance);
    });
    return found;
}

int CountParallelSeparators(const CJudgedArea& area, const CPageSimpleSplit& split)
{
    return collectParallelSeparators(area, split).Size();
}

int CountRulesBelowTopRule(const CJudgedArea& area, const CPageSimpleSplit& split)
{
    const CSeparatorVariants rules = collectParallelSeparators(area, split);
    const auto isAbove = [&](CSeparatorVariant rule) { return rule.GetRect().top < split.GetGap().start; };
    return std::ranges::any_of(rules, isAbove) ? 0 : rules.Size();
}

int CountSeparatorCrossings(const CJudgedArea&, const CPageSimpleSplit& split, CSeparatorKinds kinds)
{
    int count = 0;
    for (const CSeparatorVariant across : selectSeparators(split.GetSeparatorsAcrossCut(), kinds)) {
        for (const CSeparatorVariant along : split.GetSeparatorsAlongCut())
            count += along.IsOneOf(kinds) && Intersects(along.GetRect(), across.GetRect());
    }
    return count;
}

int CountExplicitSeparatorsAcrossCut(const CJudgedArea&, const CPageSimpleSplit& split)
{
    return selectSeparators(split.GetSeparatorsAcrossCut(), SK_Visible).Size();
}

int CountTocLeadersAroundSplit(const CJudgedArea& area, const CPageSimpleSplit& split)
{
    const int reach = 2 * area.TextHeight;
    const CSRect& gap = split.GetGapRect();
    if (split.IsVertical())
        return countTocLeaders(area, CSRect(gap.left - reach, gap.top, gap.right, gap.bottom));
    return countTocLeaders(area, CSRect(gap.left, gap.top - reach, gap.right, gap.top)) > 0 &&
           countTocLeaders(area, CSRect(gap.left, gap.bottom, gap.right, gap.bottom + reach)) > 0;
}

int CountBulletLikeDottedSeparators(const CJudgedArea& area, const CPageSimpleSplit& split)
{
    constexpr CQuality evenOdds(512);
    const int textHeight = area.TextHeight;
    const CBulletExpert expert(area.Content, textHeight);
    const auto isBullets = [&](CSeparatorVariant separator) {
        const CSRect& dots = separator.GetRect();
        const CSRect text(dots.right + textHeight, dots.top, dots.right + 7 * textHeight, dots.bottom);
        return separator.IsDotted() && !text.IsEmpty() &&
               expert.CalculateBulletQuality(separator.GetDottedSeparator(), {}, text) > evenOdds;
    };
    return static_cast<int>(std::ranges::count_if(
        split.IsVertical() ? split.GetSeparatorsAlongCut() : split.GetSeparatorsAcrossCut(), isBullets));
}

CQuality RateDistanceToAreaBorder(const CJudgedArea& area, const CPageSimpleSplit& split, int farInTextHeights)
{
    const int textHeight = std::max(area.TextHeight, area.Area.GetRoot().GetTextHeight());
    return CalculateAscendingQuality(split.GetDistanceToAreaBorder(), 0, farInTextHeights * textHeight);
}

int CountDottedSeparatorsLeftOfCut(const CJudgedArea& area, const CPageSimpleSplit& split)
{
    const CSRect& gap = split.GetGapRect();
    const CSRect place(gap.left - area.TextHeight, gap.top, gap.right, gap.bottom);
    return collectSeparators(area, place, /*isVertical*/ false, SK_Dotted).Size();
}

double CalculateDisproportion(const CJudgedArea& area, const CPageSimpleSplit& split)
{
    const CSInterval contents = GetColumns(area.GetContentsRect()), gap = GetColumns(split.GetGapRect());
    const auto [narrower, wider] =
        std::minmax({std::max(gap.start - contents.start, 0), std::max(contents.end - gap.end, 0)});
    return narrower == 0 ? 0 : static_cast<double>(wider) / narrower;
}

int CountWhiteSeparatorsAtCut(const CJudgedArea& area, const CPageSimpleSplit& split)
{
    const CSRect place = Inflated(split.GetGapRect(), 0, 2 * area.TextHeight);
    return static_cast<int>(std::ranges::count_if(
        area.Objects.GetSources<CSeparatorVariant>(place), [&](const CSeparatorVariant* separator) {
            return separator->IsWhite() && !ContainsSeparator(split.GetSeparatorsAcrossCut(), *separator);
        }));
}

CSeparatorVariants GetWhiteSeparatorsAcrossCut(const CPageSimpleSplit& split)
{
    CSeparatorVariants separators = selectSeparators(split.GetSeparatorsAcrossCut(), SK_White);
    std::erase_if(separators, [&](CSeparatorVariant separator) {
        return !Contains(GetColumns(split.GetGapRect()), GetColumns(separator.GetRect()));
    });
    return separators;
}

bool ContainsSeparator(const CSeparatorVariants& separators, CSeparatorVariant separator)
{
    return std::ranges::find(separators, separator) != separators.end();
}

}

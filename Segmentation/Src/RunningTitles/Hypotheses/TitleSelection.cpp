/*
 * Thins out the titles found at one side, by quality, by rules beside their lines and by their
 * relation to titles nearer to the border. Dropping a weak title also lowers the quality of
 * similar ones that remain, so one removal can bring about others. The first two steps give the
 * lines of dropped titles back through the shared set of used lines. The last one sorts the list
 * and leaves that set alone.
 */
#include "RunningTitles/Hypotheses/TitleSelection.h"

#include "Platform/Vantle/Sort.h"
#include "RunningTitles/Hypotheses/TitleMeasures.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Geometry/RectOrders.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

namespace {

void releaseLines(const CRunningTitleHypothesis& title, CUsedLines& usedLines)
{
    for (const CLineFragment* line : title.Lines)
        usedLines.Delete(line);
}

// Weak titles

// Same height, same base line.
CQuality calculateSimilarity(const CLineFragment& a, const CLineFragment& b, const CRunningTitlesArea& area)
{
    // Kernels are used only if both lines have them, so that a kernel height isn't compared with
    // the height of a whole rectangle.
    const bool haveKernels = a.HasKernel() && b.HasKernel();
    const auto getHeight = [&](const CLineFragment& line) {
        return haveKernels ? line.GetKernelHeight() : line.GetRect().Height();
    };
    const auto getBaseLine = [&](const CLineFragment& line) -> int {
        return haveKernels ? line.KernelEnd : line.GetRect().bottom;
    };
    // The smaller height sets the scale. With heights 20 and 22 and a tolerance of 5, base lines
    // may differ by 5 pixels at no cost, and at 15 the similarity is gone. The two factors are
    // multiplied, so a mismatch in either is enough.
    const int height = std::min(getHeight(a), getHeight(b)), tolerance = area.ToPixels(1) + 1;
    return CalculateDescendingQuality(std::abs(getBaseLine(a) - getBaseLine(b)), tolerance, tolerance + height / 2) *
           CalculateDescendingQuality(std::abs(getHeight(a) - getHeight(b)), 1, height / 4 + 1);
}

// Whether nothing stands between two lines or around only one of them.
CQuality calculateConnectionQuality(const CSRect& a, const CSRect& b, const CRunningTitlesArea& area)
{
    constexpr CQuality minQuality(128);
    const int height = std::min(a.Height(), b.Height());
    const CSRect both = a | b;
    CQuality quality = CQuality::BestQuality;
    const auto countObstacle = [&](const CSRect& obstacle) {
        quality = quality * CalculateDescendingQuality(GetVertOverlap(obstacle, both), height / 4, height / 2 + 1);
    };
    const auto countPlaces = [&](const auto& places) {
        for (const auto& place : places) {
            // A place around both lines doesn't part them. Once the quality is under the minimum
            // the result is settled, so further obstacles are skipped.
            if (quality >= minQuality && Intersects(place.Rect, both) && !Contains(place.Rect, both))
                countObstacle(place.Rect);
        }
    };
    countPlaces(area.SeparatorsBoxes);
    countPlaces(area.TableHypotheses);
    for (const CBlackSeparator* rule : CollectObjectsInRect(*area.GetContent().BlackSeparators[true], both)) {
        const CSInterval columns = GetColumns(rule->GetRect());
        // A rule within the columns of both lines doesn't stand sideways between them.
        if (quality >= minQuality && !(Contains(GetColumns(a), columns) && Contains(GetColumns(b), columns)))
            countObstacle(rule->GetRect());
    }
    return quality < minQuality ? CQuality::WorstQuality : quality;
}

// What looks like a line that was no title is less likely to be one.
CQuality calculateUnlikeness(
    const CRunningTitleHypothesis& title, const CRunningTitleHypothesis& dropped, const CRunningTitlesArea& area)
{
    constexpr CQuality qualityOfEqualLines(819);
    // Titles of several lines are neither compared nor a measure for others: the best quality as a
    // factor changes nothing.
    if (title.Lines.Size() != 1 || dropped.Lines.Size() != 1)
        return CQuality::BestQuality;
    const CQuality similarity = calculateSimilarity(*title.Lines[0], *dropped.Lines[0], area);
    if (similarity == CQuality::WorstQuality)
        return CQuality::BestQuality;
    const CQuality likeness = similarity * calculateConnectionQuality(title.GetRect(), dropped.GetRect(), area);
    // A perfect likeness has the worst complement, so 819 is left as the factor. One dropped title
    // can thus weaken another but not wipe it out.
    return (!likeness) | qualityOfEqualLines;
}

// Form fields

// The rule is on the line's base, and begins or ends where the line does.
bool isFieldRule(const CSRect& rule, const CSRect& line, const CRunningTitlesArea& area)
{
    const int height = line.Height(), minGap = -height / 6, maxGap = 3 * height / 2;
    const auto isNear = [&](int gap) { return minGap < gap && gap < maxGap; };
    // Line and rule together may take up five sixths of the area's width at most. In an area 600
    // wide, a line of 100 with a rule of 420 is no field, as such a long rule rather divides the
    // page.
    return 3 * rule.Height() <= height && 6 * (line.Width() + rule.Width()) <= 5 * area.Rect.Width() &&
           (isNear(line.left - rule.right) || isNear(rule.left - line.right));
}

bool hasFieldRule(const CLineFragment& line, const CRunningTitlesArea& area)
{
    const CSRect& rect = line.GetRect();
    const int height = rect.Height();
    const CSRect base(rect.left - 3 * height / 2, rect.bottom - 2 * height / 7, rect.right + 3 * height / 2,
        rect.bottom + 4 * height / 7);
    return !line.IsInverted &&
           std::ranges::any_of(CollectSeparatorVariantsInRect(area.GetContent(), base, /*isVertical*/ false, SK_Ruled),
               [&](CSeparatorVariant rule) { return isFieldRule(rule.GetRect(), rect, area); });
}

// Order

// Whether two titles of one side are pieces of the same, or one repeats the other.
bool areRelated(const CRunningTitleHypothesis& a, const CRunningTitleHypothesis& b, const CRunningTitlesArea& area)
{
    constexpr int maxShareDifference = 512;
    const CSRect &first = a.GetRect(), &second = b.GetRect();
    // Titles that share rows stand beside each other, so neither repeats nor continues the other.
    if (a.IsInverted != b.IsInverted || Intersects(GetRows(first), GetRows(second)))
        return false;
    if (Contains(GetColumns(first), GetColumns(second)) || Contains(GetColumns(second), GetColumns(first)))
        return true;
    if (QualityDifference(FindCoveringPlace(first, area.SeparatorsBoxes).Share,
            FindCoveringPlace(second, area.SeparatorsBoxes).Share) > maxShareDifference)
        return true;
    const int reach = 3 * a.GetMeanLineHeight() / 2;
    return Intersects(second, Inflated(first, reach, reach));
}

}

void RemoveWeakTitles(CRunningTitleHypotheses& titles, const CRunningTitlesArea& area, CUsedLines& usedLines)
{
    constexpr CQuality minQuality(512);
    // A removal may push titles that were already passed in this round below the minimum, so
    // rounds go on until one removes nothing. Each further round needs a removal, so the loop
    // ends.
    for (bool isChanged = true; isChanged;) {
        isChanged = false;
        for (int i = titles.Size() - 1; i >= 0; --i) {
            // This pointer keeps the title alive after DeleteAt, as its lines and rectangle are
            // still needed. Going backwards, the deletion moves only titles already visited.
            const Vtl::CPtr<CRunningTitleHypothesis> weak = titles[i];
            if (weak->Quality >= minQuality)
                continue;
            isChanged = true;
            titles.DeleteAt(i);
            releaseLines(*weak, usedLines);
            for (const auto& title : titles)
                title->Quality = title->Quality * calculateUnlikeness(*title, *weak, area);
        }
    }
}

void RemoveFormFields(CRunningTitleHypotheses& titles, const CRunningTitlesArea& area, CUsedLines& usedLines)
{
    std::erase_if(titles, [&](const auto& title) {
        // One line with such a rule condemns the whole title. Its lines are released here, while
        // the title still exists.
        const bool isField =
            std::ranges::any_of(title->Lines, [&](const CLineFragment* line) { return hasFieldRule(*line, area); });
        if (isField)
            releaseLines(*title, usedLines);
        return isField;
    });
}

void OrderAndSuppress(CRunningTitleHypotheses& titles, const CRunningTitlesArea& area)
{
    // For the bottom the arguments are swapped, which puts the lowest title first.
    Vtl::QuickSort(
        titles, [](const auto& a, const auto& b) { return a->Side == S_Top ? ByTop(a, b) : ByBottom(b, a); });
    for (int i = 0; i < titles.Size(); ++i) {
        const CRunningTitleHypothesis& title = *titles[i];
        const auto addsNothing = [&](const auto& other) {
            return areRelated(title, *other, area) && title.CountRows() <= other->CountRows();
        };
        // Only titles behind the current one are erased, so the reference to it stays valid. Those
        // erased here don't get to suppress others.
        titles.erase(std::remove_if(titles.begin() + i + 1, titles.end(), addsNothing), titles.end());
    }
}

}

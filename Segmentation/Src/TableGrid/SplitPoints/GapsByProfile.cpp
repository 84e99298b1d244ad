#include "TableGrid/SplitPoints/ColumnProfile.h"
#include "TableGrid/SplitPoints/DrawnSplitPoints.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Statistics.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

class CGapsRater {
public:
    CGapsRater(const CColumnsSearch& search, CHistogramView profile);

    CQuality Rate(const CSRect& gap) const;

private:
    CQuality rateWall(int wall, int bottom) const;
    CQuality rateWordsInside(const CSRect& gap) const;

    const CColumnsSearch& search;
    const CHistogramView profile;
    const int usualHeight; // of the profile where there is text
};

CGapsRater::CGapsRater(const CColumnsSearch& search, CHistogramView profile)
    : search(search),
      profile(profile),
      usualHeight(GetQuantile(Vtl::CArray<int>(profile.begin(), profile.end()), {3, 5}))
{
}

CQuality CGapsRater::Rate(const CSRect& gap) const
{
    const int lineHeight = search.LineHeight, width = gap.Width();
    const int start = gap.left - search.TableRect.left, end = gap.right - search.TableRect.left;
    const int bottom = HistogramFindMinimum(profile, start, end), ground = profile[bottom];

    const CQuality depth =
        CalculateDescendingQuality(ground, usualHeight / (search.IsWordProfileMode ? 4 : 8), 3 * usualHeight / 4);
    const int usualWidth = RoundRational({(search.IsWordProfileMode ? 4 : 6) * lineHeight, 5});
    const CQuality shape = CQuality::CombineQualities(depth, 5, CalculateAscendingQuality(width, 0, usualWidth), 4);

    const int wallHeight = ground + (search.IsSourceText ? 8 * lineHeight / 10 : lineHeight);
    const int size = static_cast<int>(profile.size());
    const CQuality walls = rateWall(HistogramFindLastNotLess(profile, 0, start, wallHeight), bottom) *
                           rateWall(HistogramFindFirstNotLess(profile, end, size, wallHeight), bottom);

    const CQuality wideness = CalculateAscendingQuality(width, 2 * lineHeight, 5 * lineHeight) * CQuality(341);
    return (wideness | (shape * walls)) * (rateWordsInside(gap) | CQuality(512));
}

// By the slope from the bottom of the gap. At the side of the table there may be no wall.
CQuality CGapsRater::rateWall(int wall, int bottom) const
{
    constexpr CQuality minQuality(768);
    if (wall < 0 || wall >= std::ssize(profile))
        return minQuality;
    const Vtl::rational slope(profile[wall] - profile[bottom], std::abs(wall - bottom));
    return std::max(minQuality, CalculateAscendingQuality(slope, {1, 4}, 1));
}

// The worst when words fill twelve lines.
CQuality CGapsRater::rateWordsInside(const CSRect& gap) const
{
    const long long limit = 1200LL * gap.Width() * search.LineHeight;
    long long covered = 0; // hundredths of pixels
    for (const CWordFragment* word : CollectObjectsInRect(*search.Content.WordFragments, gap)) {
        const CSRect common = word->GetRect() & gap;
        covered += 1LL * InterpolateByQuality(0, 100 * common.Width(), word->TextQuality) * common.Height();
    }
    return CQuality(1024 - CalculateAscendingQuality(covered, 0LL, limit).Value());
}

// A white separator that was found apart confirms the gap that it lies in; one of about the same width is a piece of
// it.
void reinforceByWhiteSeparators(const CColumnsSearch& search, CSplitPoint& gap)
{
    const int tableHeight = search.TableRect.Height(), position = gap.GetPosition();
    bool hasAbsorbed = false;
    int maxHeight = 0;
    CQuality maxQuality = CQuality::WorstQuality;
    CIntervals confirmedRows;
    for (const CSeparatorVariant separator : search.WhiteSeparators) {
        const CSRect rect = separator.GetRect() & search.TableRect;
        if (!Intersects(rect, gap.GetRect()))
            continue;
        const int width = gap.GetRect().Width();
        if (rect.Height() > 3 * tableHeight / 10 && rect.Width() / 2 < width && width < 2 * rect.Width()) {
            gap.AddPiece({rect, SPT_WhiteGap});
            hasAbsorbed = true;
        }
        maxQuality = std::max(maxQuality, separator.GetQuality());
        maxHeight = std::max(maxHeight, rect.Height());
        confirmedRows.Add(GetRows(rect));
    }
    gap.SetPosition(position);
    IntervalsSortAndUniteClose(confirmedRows, 0);
    if (hasAbsorbed || 100 * IntervalsTotalLength(confirmedRows) > 45 * tableHeight) {
        const CQuality confirmed = CalculateAscendingQuality(maxHeight, 0, tableHeight) | maxQuality;
        gap.SetQuality(CQuality::CombineQualities(gap.GetQuality(), 1, std::max(gap.GetQuality(), confirmed), 1));
    }
}

// The middle of the widest stretch with the least text.
int findPosition(CHistogramView profile, int from, int to)
{
    const int ground = profile[HistogramFindMinimum(profile, from, to)];
    return GetCenter(std::ranges::max(HistogramFindRunsNotAbove(profile, from, to, ground), {}, &CSInterval::Length));
}

}

CSplitPoints FindGapsByProfile(const CColumnsSearch& search, const CSeparatorVariants& dots)
{
    const CSRect& table = search.TableRect;
    const CColumnProfile profile(search, dots);
    const CGapsRater rater(search, profile.GetCells());
    CSplitPoints splitPoints;
    for (const CSInterval gap : profile.FindGaps()) {
        const CSRect rect = MakeRect(GetRows(table), gap, true);
        AddSplitPointInTable(table, true, {rect, SPT_WhiteGap}, rater.Rate(rect), splitPoints);
    }
    MergeNeighbours(splitPoints);
    for (const auto& splitPoint : splitPoints) {
        const CSRect& rect = splitPoint->GetRect();
        splitPoint->SetPosition(
            table.left + findPosition(profile.GetCells(), rect.left - table.left, rect.right - table.left));
        reinforceByWhiteSeparators(search, *splitPoint);
    }
    return splitPoints;
}

}

/*
 * Tells table or grid cells from real bars by two signs. AreCells first checks that most free ends
 * lie near their median, and then asks areFilled whether the insides are black or at least darker
 * than the gaps between neighbours. The grey image is read only if too few bars are black.
 */
#include "Charts/Bars/Finders/Cells.h"

#include "Charts/Bars/BarChartTools.h"
#include "Toolset/Src/Numbers/Statistics.h"

namespace Velmora {

namespace {

using CBars = Vtl::CArray<CSRect>;

// The median over the rectangles, from 0 for white to 255. Text inside doesn't count, as it covers less than half of
// them.
int getDarkness(const Corvaine::IPageObjects& page, Image::IImage& gray, const CBars& rects)
{
    constexpr int step = 4; // pixels: enough to tell tones
    const auto reader = Vtl::CheckedCast<Image::IGrayImageReader>(gray.GetReader());
    Vtl::CArray<int> darkness;
    for (Vtl::CRect rect : rects) {
        page.ConvertToSource(rect);
        // The converted rectangle may reach beyond the image, where there are no rows to read.
        rect = rect & Image::GetImageRect(gray);
        for (int y = rect.top; y < rect.bottom; y += step) {
            const unsigned char* const row = reader->GetRow(y);
            for (int x = rect.left; x < rect.right; x += step)
                darkness.Add(row[x]);
            reader->ReleaseRow(y);
        }
    }
    return darkness.empty() ? 0 : GetMedian(std::move(darkness));
}

bool areFilled(const CChartsArea& area, const CBars& bars, bool isVertical)
{
    const auto blackCount =
        std::ranges::count_if(bars, [&](const CSRect& bar) { return IsMostlyCovered(area.GetContent(), bar); });
    // Half is enough: 2 black bars of 4 make the group filled.
    if (2 * blackCount >= bars.Size())
        return true;
    // What is too pale to be ink is still darker than what lies between the bars.
    constexpr int minDifference = 8;
    const auto gray = area.Page->GetImage(Image::IT_Gray);
    CBars gaps;
    for (int i = 1; i < bars.Size(); ++i) {
        // Neighbours in the list must be neighbours on the page, hence the need for sorted bars.
        // Those that touch have no gap to compare with.
        const CSRect gap = GetRectBetween(bars[i - 1], bars[i], isVertical);
        if (!gap.IsEmpty())
            gaps.Add(gap);
    }
    // Without a grey image or any gap nothing proves a filling, so the bars count as unfilled.
    return gray != nullptr && !gaps.empty() &&
           getDarkness(*area.Page, *gray, bars) >= getDarkness(*area.Page, *gray, gaps) + minDifference;
}

}

bool AreCells(const CChartsArea& area, const CBarGroup& group)
{
    // With the direction reversed, GetBaseEdge returns the end opposite the base.
    CBarsBase freeEnds = group;
    freeEnds.GrowsForward = !group.GrowsForward;
    Vtl::CArray<int> ends;
    for (const CSRect& bar : group.Bars)
        ends.Add(freeEnds.GetBaseEdge(bar));
    const int usualEnd = GetMedian(ends), maxShift = area.GetPixels(2);
    const auto usualCount = std::ranges::count_if(ends, [&](int end) { return std::abs(end - usualEnd) <= maxShift; });
    // A strict majority is needed: 3 of 5 pass, 2 of 4 don't.
    return group.Bars.Size() > 1 && 2 * usualCount > group.Bars.Size() &&
           !areFilled(area, group.Bars, group.IsVertical);
}

}

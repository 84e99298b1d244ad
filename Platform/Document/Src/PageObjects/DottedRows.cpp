#include "Platform/Document/Src/PageObjects/DottedRows.h"

#include <numeric>
#include <ranges>

namespace Velmora::PageObjects {

namespace {

struct CDot {
    CSRect Rect; // x along the row
    int Component;
    int Start = Rect.left; // of its row
    int Previous = -1;     // the dot before it in its row
    int Gap = -1;          // to that dot
    int Count = 1;         // of the dots in the row up to this one
    bool IsLast = true;
};

// Rows of one direction. Each dot, from left to right, continues the row that ended last at its height, if it fits.
class CRowsFinder {
public:
    CRowsFinder(const CPage& page, bool isVertical) : page(page), isVertical(isVertical), point(page.Point()) {}
    void Find(CComponents& components, CDottedRows& found);

private:
    void collectDots(const CComponents& components);
    void linkDots();
    bool continues(const CDot& dot, const CDot& previous) const;
    bool isRow(const CDot& last) const;
    void addSeparator(const CDot& last, CComponents& components, CDottedRows& found) const;

    const CPage& page;
    const bool isVertical;
    const double point;
    Vtl::CArray<CDot> dots;
};

void CRowsFinder::Find(CComponents& components, CDottedRows& found)
{
    collectDots(components);
    linkDots();
    for (const CDot& dot : dots)
        if (dot.IsLast && isRow(dot))
            addSeparator(dot, components, found);
    std::erase(components, nullptr);
}

void CRowsFinder::collectDots(const CComponents& components)
{
    for (int i = 0; i < components.Size(); ++i) {
        const CSRect& rect = components[i]->GetRect();
        const CSRect dot = isVertical ? CSRect(rect.top, rect.left, rect.bottom, rect.right) : rect;
        if (dot.Height() <= 3 * point && dot.Width() >= point / 4 && dot.Width() <= 12 * point &&
            2 * components[i]->BlackPixels >= dot.Width() * dot.Height())
            dots.push_back({dot, i});
    }
    std::ranges::stable_sort(dots, {}, [](const CDot& dot) { return std::pair(dot.Rect.left, dot.Rect.top); });
}

void CRowsFinder::linkDots()
{
    const int height = isVertical ? page.BlackWhite->GetWidth() : page.BlackWhite->GetHeight();
    const int tolerance = static_cast<int>(std::max(1., point / 3));
    Vtl::CArray<int> lastDot(height, -1); // by its middle row
    for (int i = 0; i < dots.Size(); ++i) {
        const int middle = (dots[i].Rect.top + dots[i].Rect.bottom) / 2;
        int previous = -1;
        for (int y = std::max(middle - tolerance, 0); y <= std::min(middle + tolerance, height - 1); ++y)
            if (lastDot[y] >= 0 && (previous < 0 || dots[lastDot[y]].Rect.right > dots[previous].Rect.right))
                previous = lastDot[y];
        if (previous >= 0 && continues(dots[i], dots[previous])) {
            dots[i].Previous = previous;
            dots[i].Gap = dots[i].Rect.left - dots[previous].Rect.right;
            dots[i].Start = dots[previous].Start;
            dots[i].Count = dots[previous].Count + 1;
            dots[previous].IsLast = false;
        }
        lastDot[middle] = i;
    }
}

bool CRowsFinder::continues(const CDot& dot, const CDot& previous) const
{
    const auto isSimilar = [](int value, int last, double minTolerance) {
        return std::abs(value - last) <= std::max(minTolerance, 0.35 * last);
    };
    const int gap = dot.Rect.left - previous.Rect.right;
    return gap > 0 && gap <= 12 * point && isSimilar(dot.Rect.Width(), previous.Rect.Width(), 1) &&
           isSimilar(dot.Rect.Height(), previous.Rect.Height(), 1) &&
           (previous.Gap < 0 || isSimilar(gap, previous.Gap, 2));
}

bool CRowsFinder::isRow(const CDot& last) const
{
    const int length = last.Rect.right - last.Start;
    return (last.Count >= 8 && length >= 24 * point) || (last.Count >= 5 && length >= 48 * point);
}

// Its dots leave nulls among the components.
void CRowsFinder::addSeparator(const CDot& last, CComponents& components, CDottedRows& found) const
{
    Vtl::CArray<int> row, gaps;
    for (int i = static_cast<int>(&last - dots.data()); i >= 0; i = dots[i].Previous) {
        row.push_back(dots[i].Component);
        if (dots[i].Previous >= 0)
            gaps.push_back(dots[i].Gap);
    }
    const Vtl::CPtr<CRasterComponents> parts(new CRasterComponents);
    CSRect rect;
    for (const int component : row | std::views::reverse) {
        rect |= components[component]->GetRect();
        parts->Add(components[component]);
        components[component] = nullptr;
    }

    std::ranges::sort(gaps);
    const int median = gaps[gaps.Size() / 2];
    const auto even = std::ranges::count_if(gaps, [median](int gap) { return 4 * std::abs(gap - median) <= median; });
    const Vtl::CPtr<CDottedSeparator> dotted(new CDottedSeparator(rect, isVertical, QualityOfRatio(even, gaps.Size())));
    dotted->Dots = parts;
    if (dotted->CalculateDotLength() <= 2 * dotted->EstimateThickness()) {
        found.Dotted.push_back(dotted);
        return;
    }

    const Vtl::CPtr<CRasterObjectInfo> dashes(new CRasterObjectInfo);
    for (const auto& dash : *parts)
        dashes->Add(dash);
    const int length = isVertical ? rect.Height() : rect.Width();
    const int white = std::accumulate(gaps.begin(), gaps.end(), 0);
    const Vtl::CPtr<CBlackSeparator> dashed(
        new CBlackSeparator(rect, isVertical, QualityOfRatio(length - white, length)));
    dashed->RasterInfo = dashes;
    found.Dashed.push_back(dashed);
}

}

CDottedRows FindDottedRows(const CPage& page, CComponents& components)
{
    CDottedRows found;
    CRowsFinder(page, false).Find(components, found);
    CRowsFinder(page, true).Find(components, found);
    return found;
}

}

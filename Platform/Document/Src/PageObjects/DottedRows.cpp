#include "Platform/Document/Src/PageObjects/DottedRows.h"

#include "Platform/Document/Src/PageObjects/Reading.h"

#include <numeric>

namespace Velmora::PageObjects {

namespace {

struct CDot {
    CSRect Rect;                 // x along the row
    int Component;               // among the letters
    int Previous = -1, Gap = -1; // the dot before it in its row, and the distance
    bool IsLast = true;
    // The row as far as this dot. Rough edges make single dots and gaps differ by half, but hardly their means.
    int First = -1, Count = 1, AllWidths = Rect.Width(), AllHeights = Rect.Height();
};

// The rows of one direction. Each dot from left to right continues the row that ended last at its height, if it fits.
class CRowsFinder {
public:
    CRowsFinder(const CPage& page, const CFoundComponents& ink, bool isVertical)
        : point(page.Point()), isVertical(isVertical), across(isVertical ? ink.Ink.Rows : ink.Columns)
    {
    }
    void Find(CComponents& letters, CDottedRows& found);
    // What is left of a hairline that was badly printed or scanned: thin bits of any length, up to two lines apart.
    void FindBrokenRules(CComponents& letters, CDottedRows& found);

private:
    template<class TPredicate>
    void collectDots(const CComponents& letters, const TPredicate& isDot);
    template<class TPredicate>
    void linkDots(int tolerance, const TPredicate& continues);
    bool isSimilarTo(const CDot& dot, const CDot& previous) const;
    Vtl::CArray<CDot> getRow(int last) const;
    bool isLongEnough(const Vtl::CArray<CDot>& row) const;
    bool standsFree(const Vtl::CArray<CDot>& row, int gap) const;
    bool isBrokenRule(const Vtl::CArray<CDot>& row) const;

    const double point;
    const bool isVertical;
    const CInkRows& across; // a row of ink for each x
    Vtl::CArray<CDot> dots;
};

}

// Their components leave nulls among the letters.
static Vtl::CPtr<CRasterComponents> takeOut(const Vtl::CArray<CDot>& row, CComponents& letters)
{
    const Vtl::CPtr<CRasterComponents> components(new CRasterComponents);
    for (const CDot& dot : row)
        components->Add(std::exchange(letters[dot.Component], nullptr));
    return components;
}

static CSRect getHull(const Vtl::CArray<CDot>& row)
{
    CSRect rect;
    for (const CDot& dot : row)
        rect |= dot.Rect;
    return rect;
}

static int getInkedLength(const Vtl::CArray<CDot>& row)
{
    return std::accumulate(
        row.begin(), row.end(), 0, [](int length, const CDot& dot) { return length + dot.Rect.Width(); });
}

// Dashes are a rule with gaps.
static Vtl::CPtr<CBlackSeparator> createDashedRule(
    const Vtl::CArray<CDot>& row, const CRasterComponents& components, bool isVertical)
{
    const CSRect rect = getHull(row);
    const Vtl::CPtr<CBlackSeparator> rule(new CBlackSeparator(
        isVertical ? Transpose(rect) : rect, isVertical, QualityOfRatio(getInkedLength(row), rect.Width())));
    const Vtl::CPtr<CRasterObjectInfo> dashes(new CRasterObjectInfo);
    for (const auto& dash : components)
        dashes->Add(dash);
    rule->RasterInfo = dashes;
    return rule;
}

void CRowsFinder::Find(CComponents& letters, CDottedRows& found)
{
    const int minWidth = static_cast<int>(point / 4);
    collectDots(letters, [&](const CSRect& rect) {
        return rect.Height() <= 3 * point && rect.Width() >= minWidth && rect.Width() <= 12 * point;
    });
    linkDots(static_cast<int>(std::max(1., point / 3)),
        [this](const CDot& dot, const CDot& previous) { return isSimilarTo(dot, previous); });
    for (int last = 0; last < dots.Size(); ++last) {
        if (!dots[last].IsLast || dots[last].Previous < 0)
            continue;
        const Vtl::CArray<CDot> row = getRow(last);
        if (!isLongEnough(row))
            continue;
        Vtl::CArray<int> gaps;
        for (int i = 1; i < row.Size(); ++i)
            gaps.push_back(row[i].Gap);
        std::ranges::sort(gaps);
        const int median = gaps[gaps.Size() / 2];
        const CSRect rect = getHull(row);
        if (!IsStraight(rect, row[0].Rect.Height()) || !standsFree(row, median))
            continue;
        const auto even = std::ranges::count_if(gaps, [&](int gap) { return 4 * std::abs(gap - median) <= median; });
        const Vtl::CPtr<CDottedSeparator> dotted(
            new CDottedSeparator(isVertical ? Transpose(rect) : rect, isVertical, QualityOfRatio(even, gaps.Size())));
        dotted->Dots = takeOut(row, letters);
        if (dotted->CalculateDotLength() <= 2 * dotted->EstimateThickness())
            found.Dotted.push_back(dotted);
        else
            found.Dashed.push_back(createDashedRule(row, *dotted->Dots, isVertical));
    }
    std::erase(letters, nullptr);
}

void CRowsFinder::FindBrokenRules(CComponents& letters, CDottedRows& found)
{
    collectDots(letters, [this](const CSRect& rect) { return rect.Height() <= std::max(1., 0.75 * point); });
    linkDots(static_cast<int>(std::max(1., point / 2)), [this](const CDot& bit, const CDot& previous) {
        const int gap = bit.Rect.left - previous.Rect.right;
        return gap >= 0 && gap <= 24 * point;
    });
    for (int last = 0; last < dots.Size(); ++last)
        if (dots[last].IsLast && dots[last].Previous >= 0)
            if (const Vtl::CArray<CDot> row = getRow(last); isBrokenRule(row))
                found.Dashed.push_back(createDashedRule(row, *takeOut(row, letters), isVertical));
    std::erase(letters, nullptr);
}

template<class TPredicate>
void CRowsFinder::collectDots(const CComponents& letters, const TPredicate& isDot)
{
    dots.clear();
    for (int i = 0; i < letters.Size(); ++i) {
        const CSRect rect = isVertical ? Transpose(letters[i]->GetRect()) : letters[i]->GetRect();
        if (isDot(rect) && 2 * letters[i]->BlackPixels >= rect.Width() * rect.Height())
            dots.push_back({rect, i});
    }
    std::ranges::stable_sort(dots, {}, [](const CDot& dot) { return std::pair(dot.Rect.left, dot.Rect.top); });
}

template<class TPredicate>
void CRowsFinder::linkDots(int tolerance, const TPredicate& continues)
{
    const int height = across.Width();
    Vtl::CArray<int> lastDot(height, -1); // by its middle row
    for (int i = 0; i < dots.Size(); ++i) {
        const int middle = (dots[i].Rect.top + dots[i].Rect.bottom) / 2;
        int previous = -1;
        for (int y = std::max(middle - tolerance, 0); y <= std::min(middle + tolerance, height - 1); ++y) {
            const int last = lastDot[y];
            if (last >= 0 && dots[last].IsLast && (previous < 0 || dots[last].Rect.right > dots[previous].Rect.right))
                previous = last;
        }
        if (previous >= 0 && continues(dots[i], dots[previous])) {
            CDot& dot = dots[i];
            CDot& last = dots[previous];
            dot.Previous = previous;
            dot.Gap = dot.Rect.left - last.Rect.right;
            dot.First = last.First < 0 ? previous : last.First;
            dot.Count += last.Count;
            dot.AllWidths += last.AllWidths;
            dot.AllHeights += last.AllHeights;
            last.IsLast = false;
        }
        lastDot[middle] = i;
    }
}

bool CRowsFinder::isSimilarTo(const CDot& dot, const CDot& previous) const
{
    const auto isSimilar = [](double value, double mean, double slack, double size) {
        return std::abs(value - mean) <= std::max(slack, 0.35 * size);
    };
    const auto getMiddle = [](const CDot& dot) { return (dot.Rect.left + dot.Rect.right) / 2.; };
    const int gap = dot.Rect.left - previous.Rect.right;
    const double count = previous.Count, width = previous.AllWidths / count, height = previous.AllHeights / count;
    if (gap <= 0 || gap > 12 * point || !isSimilar(dot.Rect.Width(), width, 2, width) ||
        !isSimilar(dot.Rect.Height(), height, 2, height))
        return false;
    if (previous.First < 0)
        return true;
    const double pitch = (getMiddle(previous) - getMiddle(dots[previous.First])) / (count - 1);
    return isSimilar(getMiddle(dot) - getMiddle(previous), pitch, 3, pitch - width);
}

Vtl::CArray<CDot> CRowsFinder::getRow(int last) const
{
    Vtl::CArray<CDot> row;
    for (int i = last; i >= 0; i = dots[i].Previous)
        row.push_back(dots[i]);
    std::ranges::reverse(row);
    return row;
}

bool CRowsFinder::isLongEnough(const Vtl::CArray<CDot>& row) const
{
    const int length = row.back().Rect.right - row[0].Rect.left;
    return (row.Size() >= 8 && length >= 24 * point) || (row.Size() >= 5 && length >= 48 * point);
}

// In neighbouring lines of text equal characters may stand in a row, too: full stops behind numbers, bullets. And a
// pattern has dots everywhere. These have other ink above or below, as near as the next one of the row.
bool CRowsFinder::standsFree(const Vtl::CArray<CDot>& row, int gap) const
{
    const int reach = gap + 2; // the edges of dots are rough
    const auto isFree = [&](const CSRect& dot) {
        const int left = std::max(dot.left - reach / 2, 0), right = std::min(dot.right + reach / 2, across.Height());
        for (int x = left; x < right; ++x)
            if (across.FindRun(x, dot.top - reach, dot.top) >= 0 ||
                across.FindRun(x, dot.bottom, dot.bottom + reach) >= 0)
                return false;
        return true;
    };
    return 10 * std::ranges::count_if(row, isFree, &CDot::Rect) >= 6 * row.Size();
}

// The stems of letters in neighbouring lines may be in line, too: all are short, and most have other letters beside
// them.
bool CRowsFinder::isBrokenRule(const Vtl::CArray<CDot>& row) const
{
    const CSRect rect = getHull(row);
    const bool hasLongBit =
        std::ranges::any_of(row, [this](const CDot& bit) { return bit.Rect.Width() >= 10 * point; });
    if (rect.Width() < (hasLongBit ? 48 : 120) * point || 3 * getInkedLength(row) < rect.Width() ||
        !IsStraight(rect, 0.75 * point))
        return false;
    const int reach = static_cast<int>(2 * point);
    int freeLength = 0;
    for (int i = 0; i < row.Size(); ++i) {
        const CSRect& bit = row[i].Rect;
        const int end = i + 1 < row.Size() ? row[i + 1].Rect.left : bit.right;
        for (int x = bit.left; x < end; ++x)
            freeLength += across.FindRun(x, bit.top - 1 - reach, bit.top - 1) < 0 &&
                          across.FindRun(x, bit.bottom + 1, bit.bottom + 1 + reach) < 0;
    }
    return 10 * freeLength >= 9 * rect.Width();
}

CDottedRows FindDottedRows(const CPage& page, CFoundComponents& ink)
{
    constexpr int maxLetters =
        500000; // five times more than any real page has: noise, where no row of dots stands free
    if (ink.Letters.Size() > maxLetters)
        return {};
    CDottedRows found;
    for (const bool isVertical : {false, true}) {
        CRowsFinder finder(page, ink, isVertical);
        finder.Find(ink.Letters, found);
        finder.FindBrokenRules(ink.Letters, found);
    }
    return found;
}

}

// Each line is a column of its own three times, aligned by its left side, its right side and its centre. In each of the
// three sets the best pair of columns below each other is merged, again and again; what has grown large enough is a
// result.

#include "TableGrid/TableColumnsBuilder.h"

#include "Platform/Language/LanguageGroup.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Merging/MapMergeableObjectsContainer.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

namespace {

int getPosition(const CSRect& rect, TColumnAlignment alignment)
{
    return alignment == CA_Left ? rect.left : alignment == CA_Right ? rect.right : GetCenterX(rect);
}

class CColumn : public CRectangularObject {
public:
    CColumn(const CSRect& rect, TColumnAlignment alignment)
        : CRectangularObject(rect), positionsSum(getPosition(rect, alignment))
    {
    }
    // The place of the union counts as well, so n lines make 2n - 1 samples.
    CColumn(const CColumn& a, const CColumn& b, TColumnAlignment alignment)
        : CColumn(a.GetRect() | b.GetRect(), alignment)
    {
        // The delegated constructor has already counted the place of the union as one sample.
        // Lines with left sides at 100 and 104 give 100 + 100 + 104 = 304 over 3 samples, so the
        // position is 101.
        positionsSum += a.positionsSum + b.positionsSum;
        samplesCount += a.samplesCount + b.samplesCount;
    }

    int GetPosition() const { return static_cast<int>(Vtl::RoundDiv(positionsSum, samplesCount)); }
    // Inverts 2n - 1: 3 samples are 2 lines, 5 samples are 3.
    int GetLinesCount() const { return (samplesCount + 1) / 2; }

private:
    int positionsSum;
    int samplesCount = 1;
};

struct CTableColumnsParams {
    int TextHeight;
    bool HasTightPositions; // places are exact: the page wasn't scanned
    bool AllowDifferentWidths;
};

class CColumnsMergeQualityCalculator final : public IMergeQualityCalculator<CColumn> {
public:
    CColumnsMergeQualityCalculator(const CTableColumnsParams& params, const CLineFragments& lines,
        const CMapMergeableObjectsContainer<CColumn>& columns)
        : params(params), lines(lines)
    {
        // Copied because merging changes the container's objects, while hasTextBetween needs the
        // pieces as they were before. It searches by halves, so the order by top is required.
        for (const auto& column : columns.GetObjects())
            rects.Add(column->GetRect());
        Vtl::QuickSort(rects, ByTop);
    }
    CQuality CalculateMergeQuality(const CColumn& a, const CColumn& b, CQuality threshold) const override;

private:
    bool isCrossedByLine(const CSRect& a, const CSRect& b) const;
    bool hasTextBetween(const CSRect& a, const CSRect& b) const;

    // Parameters and lines are only referred to, so they must outlive the calculator.
    const CTableColumnsParams& params;
    const CLineFragments& lines;
    Vtl::CArray<CSRect> rects; // of all columns at the start, by top
};

// What lies between two columns over the width of both, and a pixel more above and below. Empty if they stand side by
// side.
CSRect getSpaceBetween(const CSRect& a, const CSRect& b)
{
    // Rows 10-20 and 30-40 give a space from 19 to 31. As soon as the two share 2 rows or more,
    // the bottom is no longer below the top and the space is empty.
    return {std::min(a.left, b.left), std::min(a.bottom, b.bottom) - 1, std::max(a.right, b.right),
        std::max(a.top, b.top) + 1};
}

CQuality CColumnsMergeQualityCalculator::CalculateMergeQuality(
    const CColumn& a, const CColumn& b, CQuality threshold) const
{
    const int height = params.TextHeight;
    const CSRect &rectA = a.GetRect(), &rectB = b.GetRect();
    // The tests go from cheap to costly, and each further factor is computed only while the
    // quality still reaches the threshold. The searches among lines and rectangles come last.
    CQuality quality = CalculateDescendingQuality(GetVertGap(rectA, rectB), 2 * height, 5 * height);
    if (quality >= threshold && !params.AllowDifferentWidths) {
        // The form of minmax that takes a list returns values. With two plain arguments it would
        // return references to the temporary widths, which would be gone by the next line.
        const auto [narrow, wide] = std::minmax({rectA.Width(), rectB.Width()});
        quality = quality * CalculateDescendingQuality(wide, 4 * narrow, 20 * narrow);
    }
    if (quality >= threshold) {
        // With a text height of 24 the ramp runs from 2 to 13 pixels for exact places and from 3
        // to 19 otherwise. The added 1 keeps its ends apart when the height is so small that both
        // divisions give 0.
        const int shift = std::abs(a.GetPosition() - b.GetPosition());
        quality =
            quality * (params.HasTightPositions ? CalculateDescendingQuality(shift, height / 12, 5 * height / 10 + 1)
                                                : CalculateDescendingQuality(shift, height / 8, 3 * height / 4 + 1));
    }
    if (quality < threshold || hasTextBetween(rectA, rectB) || isCrossedByLine(rectA, rectB))
        return CQuality::WorstQuality;
    return quality;
}

// Whether a line of another text runs between both from side to side, and about as wide as they are.
bool CColumnsMergeQualityCalculator::isCrossedByLine(const CSRect& a, const CSRect& b) const
{
    // With exact places each column gives up a quarter of its height above and below, so the space
    // reaches into both. Lines that belong to one of the columns are then found as well, which is
    // why those inside a or b are excluded below.
    const auto getCore = [&](const CSRect& rect) {
        return params.HasTightPositions ? Inflated(rect, 0, -(rect.Height() / 4)) : rect;
    };
    const CSRect space = getSpaceBetween(getCore(a), getCore(b));
    if (space.IsEmpty())
        return false;
    // A line may stop up to one text height short of each side, but at least one of its ends must
    // come closer than a fiftieth of the width. For a space from 100 to 600 and a height of 20, a
    // line from 115 to 595 crosses, as 595 > 590; one from 115 to 585 doesn't.
    const int margin = params.TextHeight, closeness = space.Width() / 50;
    return std::ranges::any_of(CollectObjectsInRect(lines, space), [&](const CLineFragment* line) {
        const CSRect& rect = line->GetRect();
        const bool spansSpace = rect.left - margin <= space.left && space.right <= rect.right + margin;
        const bool endsClose = rect.left < space.left + closeness || rect.right > space.right - closeness;
        return spansSpace && endsClose && !Contains(a, rect) && !Contains(b, rect);
    });
}

bool CColumnsMergeQualityCalculator::hasTextBetween(const CSRect& a, const CSRect& b) const
{
    const CSRect space = getSpaceBetween(a, b);
    if (space.IsEmpty())
        return false;
    // Starts at the first rectangle whose top lies below that of the space. The extra pixel
    // matters here: with a space from 19 to 31, a text from 20 to 30 that touches both columns is
    // still found.
    auto rect = std::ranges::upper_bound(rects, space.top, {}, &CSRect::top);
    for (; rect != rects.end() && rect->top < space.bottom; ++rect) {
        // The lower column's own first piece also begins within the space, but ends below it and
        // so doesn't count.
        if (Intersects(GetColumns(*rect), GetColumns(space)) && rect->bottom <= space.bottom)
            return true;
    }
    return false;
}

// Short words of doubtful quality may join a column, but don't begin one.
bool isSeed(const CLineFragment& line, int textHeight, int languageGroup)
{
    // Quality and width are tested for lines of a single word only; all others may begin a column.
    if (line.GetWordFragments().Size() != 1)
        return true;
    const CWordFragment& word = *line.GetWordFragments()[0];
    return word.GetRect().Width() >= Vtl::RoundDiv(textHeight, 2) &&
           word.TextQuality >= (Glossaro::IsSpecialLanguageGroup(languageGroup) ? 512 : 550);
}

bool isLargeEnough(const CColumn& column, const CTableColumnsParams& params)
{
    // Three lines are enough at any height. For two lines and a text height of 10, the column must
    // be 80 high, or 30 if it is at most 40 wide or different widths are allowed.
    const int height = column.GetRect().Height(), textHeight = params.TextHeight;
    const bool isNarrow = column.GetRect().Width() <= 4 * textHeight;
    return column.GetLinesCount() > 2 ||
           (column.GetLinesCount() == 2 &&
               (height >= 8 * textHeight || (height >= 3 * textHeight && (isNarrow || params.AllowDifferentWidths))));
}

// Columns that lie inside another one and are aligned at the same place say nothing new. Earlier ones win.
void removeNestedColumns(CTableColumns& columns, int textHeight)
{
    const int tolerance = static_cast<int>(Vtl::RoundDiv(textHeight, 4));
    Vtl::CArray<bool> isNested(columns.Size());
    // A column that is already marked removes no others. Of two equal rectangles with matching
    // places the earlier one marks the later, and then the later one is skipped, so one of them
    // stays.
    for (int i = 0; i < columns.Size(); ++i) {
        const CTableColumn& outer = columns[i];
        for (int j = 0; j < columns.Size() && !isNested[i]; ++j) {
            const CSRect& rect = columns[j].Rect;
            // The inner rectangle is measured by the alignment of the outer column, since the two
            // may come from different sets.
            if (j != i && Contains(outer.Rect, rect) &&
                std::abs(getPosition(rect, outer.Alignment) - outer.Position) <= tolerance)
                isNested[j] = true;
        }
    }
    // Relies on the predicate being called once for each column, in order.
    int index = 0;
    std::erase_if(columns, [&](const CTableColumn&) { return isNested[index++]; });
}

}

int CalculateTypicalLineHeight(const CLineFragments& lines, int languageGroup)
{
    const int minWordQuality = Glossaro::IsSpecialLanguageGroup(languageGroup) ? 512 : 47;
    // Area over width weights each height by its line's width: 100 x 10 and 300 x 18 give 6400 /
    // 400 = 16. The sums are 64 bits wide, as areas of many lines add up.
    long long areas = 0, widths = 0;
    for (const auto& line : lines) {
        const auto& words = line->GetWordFragments();
        if (words.Size() == 1 && words[0]->TextQuality < minWordQuality)
            continue;
        areas += GetArea(line->GetRect());
        widths += line->GetRect().Width();
    }
    // No width at all, as with an empty list or when each line was skipped, gives -1, on which
    // BuildColumns returns no columns.
    return widths == 0 ? -1 : static_cast<int>(Vtl::RoundDiv(areas, widths));
}

CTableColumns BuildColumns(const Corvaine::IPageObjects& page, const CLineFragments& lines, bool allowDifferentWidths)
{
    const int languageGroup = page.GetLanguageInfo()->GetLanguageGroup();
    const int textHeight = CalculateTypicalLineHeight(lines, languageGroup);
    if (textHeight == -1)
        return {};
    const CTableColumnsParams params{
        textHeight, page.GetLanguageInfo()->TextType == Corvaine::TT_Source, allowDifferentWidths};

    CTableColumns columns;
    for (const TColumnAlignment alignment : {CA_Left, CA_Right, CA_Centre}) {
        CMapMergeableObjectsContainer<CColumn> container(
            {{.Ratio = 2, .Max = textHeight}, {.Ratio = 4, .Max = 4 * textHeight}},
            [&](const CColumn& a, const CColumn& b) { return Vtl::CPtr<CColumn>(new CColumn(a, b, alignment)); });
        for (const auto& line : lines) {
            const CSRect& rect = line->GetRect();
            // With a text height of 24, lines less than 6 wide or 8 high are left out. They
            // neither join a column nor count as text between two, but isCrossedByLine still sees
            // them, as it searches all lines.
            if (rect.Width() >= Vtl::RoundDiv(textHeight, 4) && rect.Height() >= Vtl::RoundDiv(textHeight, 3))
                container.AddObject(new CColumn(rect, alignment), isSeed(*line, textHeight, languageGroup));
        }
        container.Initialize();
        // Has to be created after the objects were added and before Build merges them, because it
        // copies their rectangles here.
        const CColumnsMergeQualityCalculator calculator(params, lines, container);
        CBestFoundBuilder<CColumn>(calculator).Build(container);
        for (const auto& column : container.GetObjects()) {
            if (isLargeEnough(*column, params))
                columns.Add({column->GetRect(), alignment, column->GetPosition()});
        }
    }
    // Must run before sorting: the columns still stand in the order left, right, centre, and this
    // order decides which of two equal ones stays.
    removeNestedColumns(columns, textHeight);
    Vtl::QuickSort(columns, ByLeftThenTop);
    return columns;
}

}

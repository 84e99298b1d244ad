#include "Shadows/Borders/DocumentBorders.h"

#include "Platform/Image/RunList.h"
#include "Platform/Language/LanguageGroup.h"
#include "Toolset/Src/Geometry/Intervals.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Images/ImageWrapper.h"
#include "Toolset/Src/Images/Regions.h"
#include "Toolset/Src/Images/RunLists.h"
#include "Toolset/Src/Numbers/Histogram.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"

#include <numeric>

// On a gray scan the edge of the paper is a long straight line in the image of the page's edges between two tones.
// Words and drawings are erased from that image, what is left of it and is straight is added up row by row (or column
// by column), and the strongest line on each side of the text is taken.

namespace Velmora {

namespace {

Image::IImage& getEdgesImage(const CPageContent& content, bool isVertical)
{
    return *content.GradientImages[isVertical ? 0 : 1]->GetImage();
}

// The rows, or columns, that have so many edges at all, crooked ones and those of the content included. There are few
// if any, which is much faster to see than which edges are straight.
CIntervals findCrowdedRows(const CPageContent& content, bool isVertical, int minLength)
{
    CProfileBuilder builder(GetExtentAcross(content.GetPageRect(), isVertical));
    const auto reader = QueryRleImageReader(getEdgesImage(content, isVertical));
    for (int y = 0; y < content.GetPageRect().bottom; ++y)
        for (const CSInterval* run = reader->GetRow(y); !Image::IsEndOfRuns(*run); ++run)
            isVertical ? builder.Add(*run) : builder.Add({y, y + 1}, run->Length());
    for (const auto& separator : *content.GradientSeparators[isVertical])
        builder.Add(GetExtentAcross(separator->GetRect(), isVertical),
            GetExtentAlong(separator->GetRect(), isVertical).Length());
    const Vtl::CArray<int> lengths = builder.Build();
    return HistogramFindRunsAbove(lengths, 0, lengths.Size(), minLength - 1);
}

// The run lists of some columns, by their x, from top to bottom. Much faster than to turn the whole image.
Vtl::CArray<CIntervals> readColumns(Image::IImage& image, const CIntervals& columns)
{
    const int width = image.GetWidth();
    Vtl::CArray<CIntervals> lists(width);
    Vtl::CArray<int> next(width + 1, width); // of the columns, from each x on
    for (const CSInterval& interval : columns)
        std::iota(next.begin() + interval.start, next.begin() + interval.end, +interval.start);
    for (int x = width - 1; x >= 0; --x)
        next[x] = next[x] == width ? next[x + 1] : next[x];

    const auto reader = QueryRleImageReader(image);
    for (int y = 0; y < image.GetHeight(); ++y) {
        for (const CSInterval* run = reader->GetRow(y); !Image::IsEndOfRuns(*run); ++run) {
            for (int x = next[run->start]; x < run->end; x = next[x + 1]) {
                if (lists[x].empty() || lists[x].back().end != y)
                    lists[x].Add({y, y});
                ++lists[x].back().end;
            }
        }
    }
    for (CIntervals& list : lists)
        list.Add(Image::EndOfRuns);
    return lists;
}

// Words with the white around them, and drawings.
Vtl::CArray<CSRect> collectContents(const CPageContent& content, int languageGroup)
{
    const int minTextQuality = Glossaro::IsSpecialLanguageGroup(languageGroup) ? 512 : 244;
    Vtl::CArray<CSRect> rects;
    for (const auto& word : *content.WordFragments) {
        const CSRect& rect = word->GetRect();
        const int margin = std::min(rect.Width(), rect.Height());
        if (word->TextQuality >= minTextQuality && rect.Height() < 3 * rect.Width())
            rects.Add(Inflated(rect, margin, margin) & content.GetPageRect());
    }
    for (const auto& component : *content.NonTextComponents)
        if (component->HoleCount > 0)
            rects.Add(component->GetRect());
    return rects;
}

CRegionPtr createTurnedRegion(Vtl::CArray<CSRect> rects, bool isVertical)
{
    if (isVertical)
        std::ranges::transform(rects, rects.begin(), Transposed);
    return CreateRegionFromSRects(rects);
}

// The long straight edges of one direction, those of words and drawings left out. The content is lent.
class CStraightEdges {
public:
    CStraightEdges(const CPageContent& content, int languageGroup, bool isVertical)
        : content(content),
          isVertical(isVertical),
          separators(createTurnedRegion(GetRects(*content.GradientSeparators[isVertical]), isVertical)),
          contents(createTurnedRegion(collectContents(content, languageGroup), isVertical))
    {
    }

    // Calls visit(row, run) for those along some rows, or columns.
    template<class TVisitor>
    void ForEach(const CIntervals& rows, const TVisitor& visit) const;

private:
    const CPageContent& content;
    const bool isVertical;
    const CRegionPtr separators, contents;
};

template<class TVisitor>
void CStraightEdges::ForEach(const CIntervals& rows, const TVisitor& visit) const
{
    Image::IImage& image = getEdgesImage(content, isVertical);
    const auto reader = QueryRleImageReader(image);
    const Vtl::CArray<CIntervals> columns = isVertical ? readColumns(image, rows) : Vtl::CArray<CIntervals>();
    const int maxBend = PointsToPixels(4, content.GetResolution()) / 2 * 2; // edges no longer needn't be straight
    const int maxRunsCount = GetExtentAlong(content.GetPageRect(), isVertical).Length() / 2 + 2;
    Vtl::CArray<CSInterval> edgesOutside(maxRunsCount), edges(maxRunsCount);
    for (const CSInterval& interval : rows) {
        for (int row = interval.start; row < interval.end; ++row) {
            Image::CombineRuns<Image::SO_Subtract>(
                isVertical ? columns[row].data() : reader->GetRow(row), contents->GetRow(row), edgesOutside.data());
            Image::CombineRuns<Image::SO_Unite>(edgesOutside.data(), separators->GetRow(row), edges.data());
            for (const CSInterval* run = edges.data(); !Image::IsEndOfRuns(*run); ++run)
                if (run->Length() > maxBend)
                    visit(row, *run);
        }
    }
}

struct CEdgeLine {
    int Position = 0;
    int Length = 0; // of its edges
};

// One for each band of rows that are edge over so many pixels; the strongest come first.
Vtl::CArray<CEdgeLine> findLines(const Vtl::CArray<int>& profile, int minLength)
{
    Vtl::CArray<CEdgeLine> lines;
    for (const CSInterval& band : HistogramFindRunsAbove(profile, 0, profile.Size(), minLength - 1)) {
        const int last = band.end - 1;
        const int strongest = band.start == last ? last : HistogramFindMaximum(profile, band.start, last);
        lines.Add({(band.start + last) / 2, profile[strongest]});
    }
    std::ranges::stable_sort(lines, std::greater(), &CEdgeLine::Length);
    std::erase_if(lines,
        [limit = lines.empty() ? 0 : 2 * lines[0].Length / 10](const CEdgeLine& line) { return line.Length < limit; });
    return lines;
}

// The strongest line that neither crosses the text nor lies at the edge of the image, as far as there is one. One that
// crosses the text is never taken.
std::optional<int> chooseLine(const Vtl::CArray<int>& positions, CSInterval text, int pageEnd, int edgeWidth)
{
    if (positions.empty())
        return {};
    const auto isInText = [&](int position) { return text.start <= position && position < text.end; };
    const auto isAtEdge = [&](int position) {
        return position < edgeWidth || std::abs(position - pageEnd) < edgeWidth;
    };
    int best = positions[0];
    for (const int position : positions)
        if (isInText(position) != isInText(best) ? isInText(best) : isAtEdge(best))
            best = position;
    return isInText(best) ? std::optional<int>() : best;
}

}

std::array<std::optional<CShadowBorderHypothesis>, 4> FindDocumentBorders(
    const Corvaine::IPageObjects& page, const CSRect& textKernelRect, int textHeight)
{
    const CPageContent& content = *page.GetContent();
    if (!content.GradientImages[0] || page.GetLanguageInfo()->IsSpecialText || textKernelRect.IsEmpty())
        return {};

    std::array<std::optional<CShadowBorderHypothesis>, 4> borders;
    const int languageGroup = page.GetLanguageInfo()->GetLanguageGroup();
    const int minLength = 3 * textKernelRect.Width() / 4;
    for (const bool isVertical : {true, false}) {
        const CIntervals rows = findCrowdedRows(content, isVertical, minLength);
        if (rows.empty())
            continue;
        const CSInterval text = GetExtentAcross(textKernelRect, isVertical),
                         all = GetExtentAcross(content.GetPageRect(), isVertical);
        Vtl::CArray<int> profile(all.end);
        const CStraightEdges edges(content, languageGroup, isVertical);
        edges.ForEach(rows, [&](int row, const CSInterval& run) { profile[row] += run.Length(); });
        Vtl::CArray<int> positions[2];
        for (const CEdgeLine& line : findLines(profile, minLength))
            positions[line.Position >= GetCenter(text)].Add(line.Position);

        const TSide sides[] = {isVertical ? S_Left : S_Top, isVertical ? S_Right : S_Bottom};
        for (const int i : {0, 1}) {
            const auto position = chooseLine(positions[i], text, all.end, 3 * textHeight);
            if (!position)
                continue;
            const CSInterval strip = GetIntersection({*position - textHeight, *position + textHeight}, all);
            CIntervals stretches;
            edges.ForEach({strip}, [&](int, const CSInterval& run) { stretches.Add(run); });
            borders[sides[i]].emplace(*position, content.GetPageRect(), std::move(stretches), isVertical);
        }
    }
    return borders;
}

namespace {

// Rates one line. Across it everything is measured from its strip.
class CBorderJudge {
public:
    CBorderJudge(const CShadowBorderHypothesis& border, TSide side, const CPageContent& content,
        const CShadowContextObjects& objects)
        : border(border),
          side(side),
          content(content),
          objects(objects),
          strip(GetExtentAcross(border.Strip, border.IsVertical)),
          textHeight(objects.TextHeight)
    {
    }

    CQuality Calculate() const;

private:
    bool hasTextBeyond() const;
    int calculateExplainedLength() const;
    CQuality calculateSeparatorsQuality() const;
    CQuality calculateCrossingLinesQuality() const;

    static constexpr int minTextQuality = 819; // of what is surely text

    const CShadowBorderHypothesis& border;
    const TSide side;
    const CPageContent& content;
    const CShadowContextObjects& objects;
    const CSInterval strip;
    const int textHeight;
};

CQuality CBorderJudge::Calculate() const
{
    const int length = IntervalsTotalLength(border.Intervals);
    const CQuality quality =
        hasTextBeyond() ? CQuality::WorstQuality : CalculateAscendingQuality(length, 10 * textHeight, 20 * textHeight);
    if (quality == CQuality::WorstQuality)
        return quality;
    const CQuality isUnexplained =
        CalculateDescendingQuality(Vtl::rational(calculateExplainedLength(), length), {5, 10}, {9, 10});
    if (!border.IsVertical)
        return quality * isUnexplained;
    return quality * calculateSeparatorsQuality() * calculateCrossingLinesQuality() * isUnexplained;
}

// A rule below a header is as straight as the edge of the paper. But beyond that there is at most another page, and
// specks that pass for single letters, though small ones.
bool CBorderJudge::hasTextBeyond() const
{
    const CSRect beyond = GetStripBeside(border.Strip, side, GetSideCoordinate(content.GetPageRect(), side));
    const auto isText = [&](const CWordFragment* word) {
        const bool isSpeck = word->RasterInfo && word->RasterInfo->Components.Size() == 1 &&
                             3 * GetExtentAcross(word->GetRect(), word->IsVertical).Length() < 2 * textHeight;
        return word->TextQuality >= minTextQuality && !isSpeck && Contains(beyond, word->GetRect()) &&
               !Intersects(objects.AnotherPageTextKernel.Rect, word->GetRect());
    };
    return std::ranges::any_of(CollectObjectsInRect(*content.WordFragments, beyond), isText) ||
           std::ranges::any_of(CollectObjectsInRect(*content.VertWordFragments, beyond), isText);
}

// The sum over all things whose outer side lies on the line: it is theirs then.
int CBorderJudge::calculateExplainedLength() const
{
    const int tolerance = textHeight / 2;
    const auto getLength = [&](const CSRect& rect) { return GetExtentAlong(rect, border.IsVertical).Length(); };
    const auto getLengthAtSide = [&](const CSRect& rect) {
        const int position = GetSideCoordinate(rect, side);
        return std::max(position - strip.end, strip.start - position) < tolerance ? getLength(rect) : 0;
    };
    int sum = 0;
    for (const CPictureLikeObject& picture : objects.PictureLikeObjects)
        sum += InterpolateByQuality(0, getLengthAtSide(picture.Rect), picture.Quality);
    for (const CSeparatorsBox& box : objects.SeparatorsBoxes)
        sum += getLengthAtSide(box.Rect);
    for (const CSeparatorsConglomerate& grid : objects.SeparatorsConglomerates)
        if (GetGap(GetExtentAcross(grid.GetRect(), border.IsVertical), strip) < tolerance)
            sum += getLength(grid.GetRect());
    for (const auto& zone : *content.InvertedZones)
        sum += getLengthAtSide(zone->GetRect());
    return sum;
}

// Many rules that reach the line from the side of the page belong to a table.
CQuality CBorderJudge::calculateSeparatorsQuality() const
{
    const CSInterval columns = side == S_Left ? CSInterval(strip.end, strip.end + textHeight)
                                              : CSInterval(strip.start - textHeight, strip.start);
    const CSRect beside = MakeRect(columns, GetRows(content.GetPageRect()), /*isVertical*/ false);
    return CalculateDescendingQuality(CollectObjectsInRect(*content.BlackSeparators[0], beside).Size(), 5, 15);
}

// No good text runs across the edge of the paper.
CQuality CBorderJudge::calculateCrossingLinesQuality() const
{
    CQuality quality = CQuality::BestQuality;
    for (const CLineFragment* line : CollectObjectsInRect(*objects.HorzLines, border.Strip)) {
        const CSRect& rect = line->GetRect();
        const bool isAcross = rect.right > strip.start + textHeight && rect.left < strip.end - textHeight;
        const bool isAlong = Contains(Inflated(rect, textHeight, 0), border.Strip);
        const bool reachesBeyond = rect.left < strip.start - textHeight || rect.right > strip.end + textHeight;
        if (line->GetTextQuality() >= minTextQuality && isAcross && !isAlong && reachesBeyond)
            quality = quality * !line->GetTextQuality();
    }
    return quality;
}

}

CQuality CalculateDocumentBorderQuality(const CShadowBorderHypothesis& border, TSide side, const CPageContent& content,
    const CShadowContextObjects& objects)
{
    return CBorderJudge(border, side, content, objects).Calculate();
}

}

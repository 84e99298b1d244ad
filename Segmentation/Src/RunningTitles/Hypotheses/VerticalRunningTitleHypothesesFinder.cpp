// Titles along the sides stand in the outer quarters of the region. Where the source document has a text of its own,
// its vertical words tell where they are. Otherwise the vertical words of the page are made lines, and the one most
// like a long vertical line leads to the title.

#include "RunningTitles/Hypotheses/VerticalRunningTitleHypothesesFinder.h"

#include "Platform/Language/LanguageGroup.h"
#include "Platform/Vantle/Registry.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Geometry/RectOrders.h"
#include "Toolset/Src/Images/InkGrowth.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Statistics.h"
#include "Toolset/Src/Numbers/Units.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

namespace Velmora {

namespace {

// Columns between parallel horizontal rules that begin and end at the same places, as in forms and tables.
CIntervals findRuledColumns(const CSRect& region, const CPageContent& content)
{
    // Lengths follow the resolution: at 300 dpi a rule must be at least 300 pixels long, which is
    // one inch, and 24 points are 100 pixels.
    const int resolution = content.GetResolution(), minLength = resolution;
    const int maxEndShift = PointsToPixels(4, resolution), minDistance = PointsToPixels(24, resolution);
    CSeparatorVariants rules = CollectSeparatorVariantsInRect(content, region, /*isVertical*/ false, SK_Ruled);
    std::erase_if(rules,
        [&](CSeparatorVariant rule) { return rule.GetWidth() < minLength || !Contains(region, rule.GetRect()); });

    CIntervals columns;
    while (!rules.empty()) {
        const CSeparatorVariant first = rules[0];
        rules.DeleteAt(0);
        // A rule exactly as wide as the page starts no group; it may still join that of another
        // rule.
        if (GetColumns(first.GetRect()) == GetColumns(content.GetPageRect()))
            continue;
        CSInterval span = GetColumns(first.GetRect());
        // Rules are compared with the first one, not with the growing span, so small shifts can't
        // add up from rule to rule. The predicate also widens the span, and what joins is taken
        // out, so a rule belongs to one group at most.
        const auto joinedCount = std::erase_if(rules, [&](CSeparatorVariant rule) {
            if (!AreSeparatorsParallelWithAlignedEnds(first, rule, maxEndShift, minDistance))
                return false;
            span = GetHull(span, GetColumns(rule.GetRect()));
            return true;
        });
        // A single rule makes no columns; it takes at least two.
        if (joinedCount > 0)
            columns.Add(span);
    }
    return columns;
}

CSRect getOuterQuarter(const CSRect& rect, TSide side)
{
    // Of a region 1000 wide, the outer 250 pixels on each side are searched, and the middle half
    // is left to the body.
    const int width = rect.Width() / 4;
    return side == S_Left ? CSRect(rect.left, rect.top, rect.left + width, rect.bottom)
                          : CSRect(rect.right - width, rect.top, rect.right, rect.bottom);
}

// Whether the source document shows nothing but text there.
bool isSourceText(const CWordFragment& word)
{
    // A word without XInfo fails, and so does one with any item that isn't a text run of these two
    // kinds. One with an empty list of items passes.
    return word.XInfo != nullptr && std::ranges::all_of(word.XInfo->Items, [](const auto& item) {
        const auto* const run = dynamic_cast<const CXTextRunObjectInfo*>(&*item);
        return run != nullptr && (run->Kind == 1 || run->Kind == 3);
    });
}

// What stands in one column of text with the first object, or right beside it. T has a rectangle and an inversion.
template<class T>
Vtl::CArray<const T*> growGroup(const T& first, Vtl::CArray<const T*> objects)
{
    // The width of the first object stays the measure while the rectangle grows. If it is 30,
    // others must be 15 to 60 wide and either share 10 columns with the group, however far above
    // or below, or stand at most 30 beside it with half of their height in its rows.
    const int width = first.GetRect().Width();
    CSRect rect = first.GetRect();
    Vtl::CArray<const T*> group{&first};
    // The first object is in the group already; left in the list, it would be taken twice.
    std::erase(objects, &first);
    const auto tryTake = [&](const T* object) {
        const CSRect& other = object->GetRect();
        const bool isInColumn = GetHorzOverlap(other, rect) >= width / 3;
        const bool isBeside = 2 * GetVertOverlap(other, rect) >= other.Height() && GetHorzGap(other, rect) <= width;
        if (object->IsInverted != first.IsInverted || 2 * other.Width() < width || other.Width() > 2 * width ||
            (!isInColumn && !isBeside))
            return false;
        rect |= other;
        group.Add(object);
        return true;
    };
    // Whatever is taken enlarges the rectangle, so objects refused before may fit now. The passes
    // go on until one takes nothing.
    while (std::erase_if(objects, tryTake) > 0) {
    }
    return group;
}

bool isVerticalLine(const CLineFragment& line)
{
    constexpr CQuality maxPoorQuality(409);
    // A line of twice its width in height is the least that counts as vertical, so single letters
    // mostly drop out.
    return line.GetTextQuality() > maxPoorQuality && line.GetRect().Height() >= 2 * line.GetRect().Width();
}

// The longest one for its width whose text is sure; null: none.
const CLineFragment* findBestLine(const CLines& lines, int resolution)
{
    constexpr CQuality qualityOfWorstText(32);
    const int minWidth = PointsToPixels(5, resolution);
    const CLineFragment* best = nullptr;
    CQuality bestQuality = CQuality::WorstQuality;
    for (const CLineFragment* line : lines) {
        // Widths under 5 points count as 5 points, or a hairline would look extremely slim. At 300
        // dpi that is about 21 pixels, so a stroke 300 high and 3 wide has a slimness of about 14,
        // not 100.
        const Vtl::rational slimness(line->GetRect().Height(), std::max(line->GetRect().Width(), minWidth));
        const CQuality quality =
            CalculateAscendingQuality(slimness, -1, 16) * (line->GetTextQuality() | qualityOfWorstText);
        // Of equal lines the first one stays.
        if (quality > bestQuality) {
            best = line;
            bestQuality = quality;
        }
    }
    return best;
}

// Whether a horizontal line covers all its rows: then it is a letter or a stroke there.
bool isPartOfHorizontalLine(const CLineFragment& line, const CLineFragments& horizontalLines, int resolution)
{
    const CSRect& rect = line.GetRect();
    // Half a point of play, but at least one pixel, so that low resolutions still forgive uneven
    // edges.
    const int tolerance = std::max(PointsToPixels(1, resolution) / 2, 1);
    const int reach = tolerance + 1 + line.GetKernelHeight();
    return std::ranges::any_of(
        CollectObjectsInRect(horizontalLines, Inflated(rect, reach, reach)), [&](const CLineFragment* horizontal) {
            const CSRect& other = horizontal->GetRect();
            // The other line must be more than twice as wide. A vertical stroke 10 wide and 25
            // high is thus dropped if a line over 20 wide covers its rows, but a title that runs
            // past that line stays.
            return other.Width() > 2 * rect.Width() && Contains(GetRows(Inflated(other, 0, tolerance)), GetRows(rect));
        });
}

}

// The ruled columns are found once, for the whole region, and serve both sides. They are computed
// from the content, so that member must stay declared before them.
CVerticalRunningTitleHypothesesFinder::CVerticalRunningTitleHypothesesFinder(const CDocumentModelContext& context)
    : context(context),
      content(*context.PageObjects->GetContent()),
      ruledColumns(findRuledColumns(context.GetRect(), content))
{
}

CSideTitles CVerticalRunningTitleHypothesesFinder::FindHypotheses(const CLineFragments& lines) const
{
    CSideTitles titles{findBySourceText(S_Left), findBySourceText(S_Right)};
    // The columns of a page that may be written in columns are no titles.
    const bool mayBeColumns = context.IsCjkText() && !context.Has(AF_OnlyHorzCJK);
    // A find in the source text on one side is enough to skip the search by lines on both, so
    // results of the two ways are not mixed.
    if (titles.Left.empty() && titles.Right.empty() && !mayBeColumns)
        titles = {findByVerticalLines(S_Left, lines), findByVerticalLines(S_Right, lines)};
    return titles;
}

CWords CVerticalRunningTitleHypothesesFinder::CollectVerticalWords() const
{
    return collectWordsInside(*content.VertWordFragments, context.GetRect());
}

CWords CVerticalRunningTitleHypothesesFinder::collectWordsInside(const CWordFragments& words, const CSRect& rect) const
{
    CWords inside = CollectObjectsInside(words, rect, *context.GetRegion());
    // Words are taken out here for both ways of searching and for CollectVerticalWords, so all
    // three agree on what belongs to a form or table.
    std::erase_if(inside, [&](const CWordFragment* word) { return isInRuledColumns(word->GetRect()); });
    return inside;
}

bool CVerticalRunningTitleHypothesesFinder::isInRuledColumns(const CSRect& rect) const
{
    // Rows don't matter: a word above or below a table is left out too if it lies wholly within
    // the table's columns.
    return std::ranges::any_of(
        ruledColumns, [&](const CSInterval& columns) { return Contains(columns, GetColumns(rect)); });
}

// By the vertical words of the source document

CRunningTitleHypotheses CVerticalRunningTitleHypothesesFinder::findBySourceText(TSide side) const
{
    CWords words = collectWordsInside(*content.TextLayerFragments[true], getOuterQuarter(context.GetRect(), side));
    std::erase_if(words, [](const CWordFragment* word) { return !isSourceText(*word); });
    if (words.empty())
        return {};
    // The word nearest to the side starts the group, so vertical text further inside can't lead
    // the search astray.
    const CWordFragment* const outermost =
        side == S_Left ? *std::ranges::min_element(words, ByLeft) : *std::ranges::max_element(words, ByRight);
    words = growGroup(*outermost, std::move(words));

    // Ink may reach beyond the rectangles of the words, so the title is widened to it first, and
    // the inversion is judged on the widened place.
    const CSRect rect = GrowByInk(GetBoundingRect(words), *content.RasterComponents);
    const bool isInverted =
        Vtl::CreateObject<IPageServices>(u"Velmora.PageServices")->IsInverted(*Image::CreateRegion(rect), content);
    const Vtl::CPtr<CRunningTitleHypothesis> title =
        new CRunningTitleHypothesis(side, rect, /*isVertical*/ true, isInverted);
    title->IsSourceText = true;
    CRunningTitleHypotheses titles{title};

    Vtl::CArray<CWeightedValue> widths;
    for (const CWordFragment* word : words)
        widths.Add({word->GetRect().Width(), word->GetRect().Height()});
    if (const auto stacked = findStackedTitle(*title, GetWeightedMedian(std::move(widths))))
        titles.Add(stacked);
    return titles;
}

// A page number, say, above or below the vertical title; null: none.
Vtl::CPtr<CRunningTitleHypothesis> CVerticalRunningTitleHypothesesFinder::findStackedTitle(
    const CRunningTitleHypothesis& title, int margin) const
{
    constexpr CQuality maxMarkQuality(512);
    const bool isSpecialLanguage =
        Glossaro::IsSpecialLanguageGroup(context.PageObjects->GetLanguageInfo()->GetLanguageGroup());
    // Text in special languages passes with a much lower quality.
    const CQuality minTextQuality(isSpecialLanguage ? 341 : 962);
    const CSRect& rect = title.GetRect();
    // The search goes one usual word width to each side and a quarter of the region's height up
    // and down, so 300 rows in a region 1200 high.
    const CSRect surroundings = Inflated(rect, margin, context.GetRect().Height() / 4);

    CWords words = CollectObjectsInRect(*content.WordFragments, surroundings);
    std::erase_if(words, [&](const CWordFragment* word) {
        const CSRect& other = word->GetRect();
        // A word must fit into the widened columns of the title and share some of its own columns,
        // but none of its rows. Otherwise it stands beside the title, not above or below it.
        return word->TextQuality < minTextQuality || word->PunctuationQuality >= maxMarkQuality ||
               !Contains(GetColumns(surroundings), GetColumns(other)) ||
               !Intersects(GetColumns(rect), GetColumns(other)) || Intersects(GetRows(rect), GetRows(other)) ||
               !context.GetRegion()->ContainsRect(other) || isInRuledColumns(other);
    });
    // This reads the first word, so the test for an empty list must come before its use.
    const auto isInFirstRow = [&](const CWordFragment* word) {
        return Intersects(GetRows(word->GetRect()), GetRows(words[0]->GetRect())) &&
               word->IsInverted == words[0]->IsInverted;
    };
    // All words must share rows with the first. One word above the title and another below it
    // therefore give nothing, as does text of several separate rows.
    if (words.empty() || !std::ranges::all_of(words, isInFirstRow))
        return nullptr;
    return new CRunningTitleHypothesis(title.Side, GetBoundingRect(words), /*isVertical*/ false, words[0]->IsInverted);
}

// By lines of the page's vertical words

CRunningTitleHypotheses CVerticalRunningTitleHypothesesFinder::findByVerticalLines(
    TSide side, const CLineFragments& horizontalLines) const
{
    const CSRect strip = getOuterQuarter(context.GetRect(), side);
    const CWords words = collectWordsInside(*content.VertWordFragments, strip);
    if (words.empty())
        return {};
    CObstacles rules;
    for (const CBlackSeparator* rule : CollectObjectsInRect(*content.BlackSeparators[false], strip))
        rules.Add(rule);
    // The arrays below hold bare pointers to these lines, so the result must be kept until the
    // title is made. The title gets just a rectangle and an inversion.
    const auto built = Vtl::CreateObject<IObjectsExtraction>(u"Velmora.ObjectsExtraction")->BuildLines(words, rules);

    CLines lines(built->begin(), built->end());
    std::erase_if(lines, [](const CLineFragment* line) { return !isVerticalLine(*line); });
    const CLineFragment* const best = findBestLine(lines, content.GetResolution());
    if (best == nullptr)
        return {};
    lines = growGroup(*best, std::move(lines));
    // This comes after the grouping and may remove even the best line. That is why the list is
    // tested once more and the inversion is taken from the first line left.
    std::erase_if(lines, [&](const CLineFragment* line) {
        return isPartOfHorizontalLine(*line, horizontalLines, content.GetResolution());
    });
    if (lines.empty())
        return {};
    return {new CRunningTitleHypothesis(side, GetBoundingRect(lines), /*isVertical*/ true, lines[0]->IsInverted)};
}

}

/*
 * Creates the bound between two columns near x from what surrounds it. A tall rule comes first,
 * and is joined with its continuations and stretched over all rows of the area. Without one, a way
 * is traced through the white: along the best white separator if there is one, else from a gap
 * found at the top, middle or bottom of the text. With fewer than two words there is nothing to
 * trace, and a straight line does. The words must be sorted by top, as the tracer and the search
 * for a word by row need it.
 */
#include "MultiColumn/IntercolumnBounds/IntercolumnBoundCreator.h"

#include "Toolset/Src/Images/RunLists.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

namespace {

// Rules

// That of the tallest rule, with all that continue it: others near it, and thin strokes that were taken for words.
// Null: none is an inch long.
CRegionPtr uniteTallRule(const CGapSurroundings& surroundings, int resolution)
{
    const auto& rules = surroundings.Rules;
    const auto tallest = std::ranges::max_element(rules, {}, [](const auto* rule) { return rule->GetRect().Height(); });
    if (tallest == rules.end() || (*tallest)->GetRect().Height() < resolution)
        return nullptr;

    const CRegionPtr region = CreateEmptyRegion();
    // At a resolution of 300 this lets rules join that stand up to 7 pixels aside.
    const int margin = std::max(resolution / 40, 1);
    CSRect rect = (*tallest)->GetRect();
    for (const CBlackSeparator* rule : rules) {
        if (Intersects(GetColumns(Inflated(rule->GetRect(), margin, 0)), GetColumns(rect))) {
            region->UniteWith(*rule->GetRegion());
            // The rectangle grows as rules join, so a later rule may be reached by way of an
            // earlier one. Only columns are compared; the vertical distance doesn't matter.
            rect |= rule->GetRect();
        }
    }

    const int maxStrokeWidth = std::max(resolution / 30, 2);
    rect = GetRegionRect(*region);
    for (const CWordFragment* word : surroundings.Words) {
        const CSRect& stroke = word->GetRect();
        // At a resolution of 300 a stroke is at most 10 pixels wide, and one that wide must be at
        // least 40 high; this leaves ordinary letters out.
        if (!Intersects(GetColumns(stroke), GetColumns(rect)) || stroke.Width() > maxStrokeWidth ||
            4 * stroke.Width() > stroke.Height())
            continue;
        const CSRect nearby(rect.left, stroke.top - resolution, rect.right, stroke.bottom + resolution);
        const CRegionPtr ruleNearby = GetIntersection(*region, nearby);
        // For a slanting rule the whole rectangle is too coarse, so the stroke has to line up with
        // the part of the rule within an inch above or below. Where the rule has a break that
        // long, the columns of the whole must do.
        if (ruleNearby->IsEmpty() || Intersects(GetColumns(stroke), GetColumns(GetRegionRect(*ruleNearby)))) {
            region->UniteWith(*word->GetRegion());
            rect |= stroke;
        }
    }
    return region;
}

// Leaves only these rows. Those without pixels become as wide as the last one above them, the first as wide as the
// next.
void fitToRows(Image::IRegion& region, CSInterval rows)
{
    region.IntersectWithRect(CSRect(INT16_MIN, rows.start, INT16_MAX, rows.end));
    if (region.IsEmpty())
        return;
    // Starting from the topmost row that is left gives the empty rows above it a width. With rows
    // 0 to 9 and pixels in 3 to 5, rows 0 to 2 copy row 3, and rows 6 to 9 copy row 5.
    CSInterval hull = GetRowHull(region.GetRow(region.GetBoundingRect().top));
    Vtl::CArray<CSRect> missing;
    for (int y = rows.start; y < rows.end; ++y) {
        const CSInterval row = GetRowHull(region.GetRow(y));
        if (row.IsEmpty())
            missing.Add({hull.start, y, hull.end, y + 1});
        else
            hull = row;
    }
    // Added only after the loop, so that filled rows aren't mistaken for found ones while the
    // region is still being read.
    region.UniteWith(*CreateRegionFromSRects(missing));
}

// Gaps

// The best gap is tall and near x.
const CWhiteSeparator* findWhiteSeparator(int x, const CGapSurroundings& surroundings, const CGapScale& scale)
{
    // Height beyond that of the text earns a separator nothing.
    const int textHeight = surroundings.Words.back()->GetRect().bottom - surroundings.Words.front()->GetRect().top;
    const CWhiteSeparator* best = nullptr;
    CQuality bestScore = CQuality::WorstQuality;
    for (const CWhiteSeparator* gap : surroundings.WhiteSeparators) {
        const CSRect& rect = gap->GetRect();
        // Negative where x lies within the separator, which counts as no distance at all.
        const int distance = std::max(rect.left - x, x - rect.right);
        const CQuality score = gap->Quality * CalculateDescendingQuality(distance, 0, 3 * scale.HorizontalSpacing) |
                               QualityOfRatio(std::min(rect.Height(), textHeight), textHeight);
        // A separator has to beat the worst quality, so the result is null if none scores at all.
        if (score > bestScore) {
            best = gap;
            bestScore = score;
        }
    }
    return best;
}

// Of two gaps, the one at x; else the wider and nearer one. The second wins ties.
CSInterval getBetterGap(int x, CSInterval first, CSInterval second)
{
    if (first.IsEmpty() || second.IsEmpty())
        return first.IsEmpty() ? second : first;
    const auto getDistance = [x](CSInterval gap) { return std::max({gap.start - x, x - gap.end, 0}); };
    const auto isAtX = [x](CSInterval gap) { return gap.start <= x && x < gap.end; };
    if (isAtX(first) != isAtX(second))
        return isAtX(first) ? first : second;
    // Each pixel of distance costs two of width: a gap 20 wide and 10 away scores 0, one 12 wide
    // and 2 away scores 8 and wins.
    const auto getScore = [&](CSInterval gap) { return gap.Length() - 2 * getDistance(gap); };
    return getScore(second) < getScore(first) ? first : second;
}

using CWay = Vtl::CArray<CSPoint>; // downwards

// Finds the way of a bound through the words around x, either along a known white separator or
// from a gap that it seeks itself. It needs at least two words. The ways up and down are traced
// apart and joined into one that runs downwards. It holds references to its arguments, so these
// must outlive it.
class CWayFinder {
public:
    CWayFinder(int x, const CSRect& area, const CGapSurroundings& surroundings, const CGapScale& scale)
        : x(x), area(area), words(surroundings.Words), scale(scale), tracer(words, scale)
    {
    }

    CWay FollowWhiteSeparator(const CSRect& separator) const;
    CWay FindWay() const; // empty: there is no gap at x

private:
    CSInterval getCorridor(int left, int right) const
    {
        return {std::max<int>(left, area.left), std::min<int>(right, area.right)};
    }
    CSInterval getCorridorTo(CSInterval gap, CSInterval gapAtEnd) const;
    int findWordAt(int y) const;
    CWay traceUp(int word, CSInterval gap, CSInterval corridor) const;
    CWay traceDown(int word, CSInterval gap, CSInterval corridor) const
    {
        return tracer.Trace(word, gap, corridor, area.bottom, /*isDownward*/ true);
    }

    const int x;
    const CSRect& area;
    const Vtl::CArray<const CWordFragment*>& words;
    const CGapScale& scale;
    // Must stay behind the words, from which it is built: members are initialized in the order of
    // their declaration.
    const CGapTracer tracer;
};

CWay CWayFinder::traceUp(int word, CSInterval gap, CSInterval corridor) const
{
    CWay way = tracer.Trace(word, gap, corridor, area.top, /*isDownward*/ false);
    // The tracer's points lead away from the word, here upwards; turned round, they can be
    // followed by those of the way down.
    std::ranges::reverse(way);
    return way;
}

// Up from the first word beside the separator, and down from the last.
CWay CWayFinder::FollowWhiteSeparator(const CSRect& separator) const
{
    const int step = scale.HasWideGaps ? 3 * scale.HorizontalSpacing / 2 : scale.HorizontalSpacing;
    // With a step of 10, a separator from 100 to 130 and x at 150, the corridor is 90 to 170: it
    // takes in the separator and x, each with some room beside it.
    const CSInterval corridor =
        getCorridor(std::min(separator.left - step, x - 2 * step), std::max(separator.right + step, x + 2 * step));
    const CSInterval gap = GetIntersection(corridor, GetColumns(separator));
    int first = findWordAt(std::max(separator.top, area.top));
    int last = findWordAt(std::min(separator.bottom, area.bottom));
    // A separator too short to span two words gives the same one twice. The two traces then start
    // from neighbours: this word and the next if it begins above the separator's middle or is the
    // first, else the one before and this word. The last word has no next one, so it always pairs
    // with the one before.
    if (first == last) {
        const bool isWordAbove = GetCenterY(separator) >= words[first]->GetRect().top;
        if (last < words.Size() - 1 && (first == 0 || isWordAbove))
            ++last;
        else
            --first;
    }
    CWay way = traceUp(first, gap, corridor);
    // The region later fills the rows between the two starting words, as consecutive points are
    // joined whichever trace they came from.
    way.AppendArray(traceDown(last, gap, corridor));
    return way;
}

// One that begins there, of several rather one in their middle; else the first one below, or the last of all.
int CWayFinder::findWordAt(int y) const
{
    int first = 0, last = words.Size() - 1;
    while (first < last) {
        const int middle = (first + last) / 2, top = words[middle]->GetRect().top;
        if (top == y)
            return middle;
        (top < y ? first : last) = top < y ? middle + 1 : middle;
    }
    return first;
}

// The gap is sought beside the first word, the last and one in the middle, and followed from the best of them.
CWay CWayFinder::FindWay() const
{
    const int lastWord = words.Size() - 1, halfWidth = scale.GetSearchWidth() / 2;
    const CSInterval corridor = getCorridor(x - halfWidth, x + halfWidth);
    const CSInterval top = tracer.FindGap(0, corridor).Columns, bottom = tracer.FindGap(lastWord, corridor).Columns;
    const CGapTracer::CGap middle = tracer.FindGap(words.Size() / 2, corridor);
    // A gap in the middle that contains x is taken at once; otherwise all three compete, the
    // middle one winning ties because it is passed second.
    const CSInterval gap = middle.Columns.start <= x && x < middle.Columns.end
                               ? middle.Columns
                               : getBetterGap(x, getBetterGap(x, top, bottom), middle.Columns);
    if (gap.IsEmpty())
        return {};

    if (gap == middle.Columns) {
        // Both traces start from this one word, so the two halves of the way meet in the same row.
        const int word = (middle.FirstWord + middle.LastWord) / 2;
        CWay way = traceUp(word, gap, getCorridorTo(gap, top));
        way.AppendArray(traceDown(word, gap, getCorridorTo(gap, bottom)));
        return way;
    }
    if (gap == top)
        return traceDown(0, gap, getCorridorTo(gap, bottom));
    CWay way = traceUp(lastWord, gap, getCorridorTo(gap, top));
    if (way.Size() > 1)
        way.back().y = std::max(way.back().y, words[lastWord]->GetRect().bottom);
    return way;
}

// Where to look for the gap on its way to the one at the end of the text.
CSInterval CWayFinder::getCorridorTo(CSInterval gap, CSInterval gapAtEnd) const
{
    const int unit = scale.HorizontalSpacing;
    // If the far end shows a gap, the corridor spans both gaps and x with one spacing to spare,
    // which lets the way drift from one to the other. If not, it stays around the known gap and x.
    return gapAtEnd.IsEmpty()
               ? getCorridor(std::min(x - 2 * unit, gap.start - unit), std::max(x + 2 * unit, gap.end + unit))
               : getCorridor(std::min<int>({gap.start, gapAtEnd.start, x}) - unit,
                     std::max<int>({gap.end, gapAtEnd.end, x}) + unit);
}

// An empty region: the way has no height.
CRegionPtr createWayRegion(const CWay& way)
{
    Vtl::CArray<CSRect> rects;
    for (int i = 1; i < way.Size(); ++i) {
        const auto [left, right] = std::minmax(way[i - 1].x, way[i].x);
        // The right edge is exclusive, so the 1 keeps a vertical stretch one pixel wide instead of
        // empty.
        rects.Add({left, way[i - 1].y, right + 1, way[i].y});
    }
    return CreateRegionFromSRects(rects);
}

// At x or, if a word stands there, beside it where there is more room.
CRegionPtr createLine(int x, const CSRect& area, const Vtl::CArray<const CWordFragment*>& words)
{
    // At most one word gets here. In an area from 0 to 100 with a word from 30 to 60, x at 40
    // moves to 61, as there is more room on the right.
    if (!words.empty()) {
        const CSRect& word = words[0]->GetRect();
        const bool isLeft = word.left - area.left >= area.right - word.right;
        if (word.left < x && x < word.right && (isLeft ? area.left < word.left : word.right < area.right))
            x = isLeft ? word.left - 1 : word.right + 1;
    }
    return Image::CreateRegion(CSRect(x, area.top, x + 1, area.bottom));
}

}

std::optional<CIntercolumnsBound> CreateIntercolumnBound(
    int x, const CSRect& area, const CGapSurroundings& surroundings, const CGapScale& scale)
{
    const auto createBound = [&](const CRegionPtr& region, bool isAlongRule) {
        return CIntercolumnsBound(region, isAlongRule, GetColumns(area), surroundings);
    };
    // Has to come before the rest, which takes the first and last word for granted and needs two
    // to trace between.
    if (surroundings.Words.Size() < 2)
        return createBound(createLine(x, area, surroundings.Words), /*isAlongRule*/ false);
    if (const CRegionPtr rule = uniteTallRule(surroundings, scale.Resolution)) {
        fitToRows(*rule, GetRows(area));
        // A rule needs no minimum quality, unlike a way through white space; it fails only if none
        // of it lies in the rows of the area.
        return rule->IsEmpty() ? std::nullopt : std::optional(createBound(rule, /*isAlongRule*/ true));
    }

    constexpr CQuality minQuality{257};
    const CWayFinder finder(x, area, surroundings, scale);
    const CWhiteSeparator* const separator = findWhiteSeparator(x, surroundings, scale);
    const CRegionPtr way =
        createWayRegion(separator != nullptr ? finder.FollowWhiteSeparator(separator->GetRect()) : finder.FindWay());
    if (way->IsEmpty())
        return std::nullopt;
    const CIntercolumnsBound bound = createBound(way, /*isAlongRule*/ false);
    return bound.GetQuality() >= minQuality ? std::optional(bound) : std::nullopt;
}

}

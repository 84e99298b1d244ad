/*
 * Measures which of two readings divides the text into columns more credibly. The entry point
 * hands the other reading to the scoring as the first model, so that a score above 0 counts
 * against the judged one. The kinds of the two models then select one measure: line edges and
 * gutters for one column against several, nearness and likeness for areas of a compound page,
 * gutter widths for two pages, and cut lines for incuts. Pairs without a measure give 0. A bonus
 * for lists under tables is added independently of the selected measure.
 */
#include "Comparison/Text/TextColumnsComparator.h"

#include "Comparison/DocumentModelInstancesComparatorTools.h"
#include "Comparison/Text/TableOverColumn.h"
#include "FoundLayout/FoundLayoutConverter.h"
#include "FoundLayout/FoundTableBlock.h"
#include "PageModels/MultiColumn/MultyColumnDocumentModelInstance.h"
#include "Text/Lists/BulletExpert.h"
#include "Text/Paragraphs/ParagraphDocumentModelObject.h"
#include "Toolset/Src/Geometry/RectOrders.h"
#include "Toolset/Src/Images/RunLists.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Statistics.h"
#include "Toolset/Src/Numbers/Units.h"

// Each pair of models has a measure of its own. All of them are above 0 if they speak for the model that is named
// first.

namespace Velmora {

namespace {

using CColumn = CTextColumnDocumentModelObject;
using CSingleColumn = CSingleColumnDocumentModelInstance;
using CMultiColumn = CMultyColumnDocumentModelInstance;

// The bounding rectangle of the region, which may be larger than the text in it.
CSRect getRect(const CDocumentModelInstance& instance)
{
    return GetRegionRect(*instance.GetRegion());
}

// The mean height of lines in a column or an instance.
int getLineHeight(int height, const CDocumentModelInstance& instance)
{
    // -1 stands for an unknown height; 6 points at the resolution of the page take its place, so
    // that callers can divide distances into near and far without a special case.
    return height == -1 ? PointsToPixels(6, instance.GetEnvironment()->GetContent()->GetResolution()) : height;
}
int getLineHeight(const CDocumentModelInstance& instance)
{
    return getLineHeight(instance.GetMeanLineHeight(), instance);
}

// Whether they differ by less than the given part of the smaller one.
bool areSimilar(int a, int b, int part)
{
    // Strict, and the division is in integers: with part 4, heights of 20 and 24 are similar (4 <
    // 5), while 20 and 25 are not.
    return std::abs(a - b) < std::min(a, b) / part;
}

// Those of paragraphs that reach into the rows, by top.
CLineObjects collectLines(const CColumn& column, CSInterval rows)
{
    CLineObjects lines;
    for (const CDocumentModelObject* object : column.GetObjects()) {
        // Stopping here relies on the objects of a column being ordered by their top; an object
        // out of order would hide the ones behind it.
        if (object->GetRect().top >= rows.end)
            break;
        const auto* paragraph = dynamic_cast<const CParagraphDocumentModelObject*>(object);
        if (paragraph == nullptr || object->GetRect().bottom <= rows.start)
            continue;
        for (const auto& line : paragraph->GetLines()) {
            if (Intersects(line->GetRange(), rows))
                lines.Add(line);
        }
    }
    // The walk over the gutters takes neighbours in this list for consecutive lines, so it needs
    // them in order from top to bottom across all paragraphs.
    Vtl::QuickSort(lines, [](const auto& a, const auto& b) { return a->GetTop() < b->GetTop(); });
    return lines;
}

// One column against several

// From 0 to 10: how narrow the gutter is between two lines of one column and a line of the next, against the spaces
// between their words.
int scoreNarrowGutter(const CLineDocumentModelObject& a, const CLineDocumentModelObject& b,
    const CLineDocumentModelObject& opposite, int gap, bool isBetweenEdges)
{
    constexpr int maxScore = 10;
    // The lines overlap the opposite one, so there is no gutter at all between them.
    if (gap < 0)
        return maxScore;
    Vtl::CArray<CWeightedValue> spaces;
    for (const auto* line : {&a, &b, &opposite}) {
        // Lines with an unknown space between words are left out. The others weigh by their number
        // of words, so a short line with odd spacing has little influence.
        if (line->GetMedianSpace() != -1 && !line->GetFragments().empty())
            spaces.Add({line->GetMedianSpace(), line->GetFragments().Size()});
    }
    if (spaces.empty())
        return 0;
    // The upper quartile rather than the median, so that the gutter has to stand out from the
    // wider spaces too. For a space of 12 the score runs out at a gutter of 18, or already at 9
    // between straight edges, where a narrow gutter is still easy to see.
    const int space = GetWeightedQuantile(std::move(spaces), {3, 4});
    return InterpolateByQuality(
        0, maxScore, CalculateDescendingQuality(gap, 0, isBetweenEdges ? space * 3 / 4 : space * 3 / 2));
}

// Walks down both columns at once, each time to the line that ends next.
int scoreNarrowGutters(const CLineObjects& left, const CLineObjects& right, bool isBetweenEdges)
{
    // False: the lines are at their end.
    const auto advance = [](const CLineObjects& lines, int& index, int bottom) {
        // Stops at the last line even if that one ends higher, because the caller also reads the
        // line after the index.
        while (index < lines.Size() - 1 && lines[index]->GetBottom() <= bottom)
            ++index;
        return index < lines.Size() - 1;
    };
    int score = 0;
    // With left lines that end at 10, 20, 30 and right ones at 15, 25, 35, three gutters are
    // scored: left 1 and 2 against right 1, right 1 and 2 against left 2, left 2 and 3 against
    // right 2. The loop has no increment of its own. The right line found first ends below the
    // left one, so the second advance moves on by at least one line.
    for (int i = 0, j = 0; i < left.Size() - 1;) {
        if (!advance(right, j, left[i]->GetBottom()))
            break;
        // Of two consecutive lines the one that reaches further into the gutter counts, so a short
        // last line of a paragraph doesn't make it look wide.
        const int leftEnd = std::max(left[i]->GetRect().right, left[i + 1]->GetRect().right);
        score +=
            scoreNarrowGutter(*left[i], *left[i + 1], *right[j], right[j]->GetRect().left - leftEnd, isBetweenEdges);
        if (!advance(left, i, right[j]->GetBottom()))
            break;
        const int rightStart = std::max(right[j]->GetRect().left, right[j + 1]->GetRect().left);
        score += scoreNarrowGutter(
            *right[j], *right[j + 1], *left[i], rightStart - left[i]->GetRect().right, isBetweenEdges);
    }
    return score;
}

// What speaks for the columns in some rows: lines with straight edges, and wide gutters.
int scoreColumnsInRows(const CMultiColumn& page, CSInterval rows)
{
    int score = 0;
    const CColumn* previous = nullptr;
    CLineObjects previousLines;
    for (const CColumn* column : page.GetColumns()) {
        CLineObjects lines = collectLines(*column, rows);
        const TTextAlignment alignment = column->GetAlignment();
        // Two straight edges count a full point for each line, one edge half a point, and other
        // alignments nothing.
        if (alignment == TA_LeftAndRight)
            score += lines.Size();
        else if (alignment == TA_Left || alignment == TA_Right)
            score += lines.Size() / 2;
        // A gutter is judged only between neighbouring columns that both have at least two lines
        // in these rows. This also keeps the first column from using the null pointer, as there
        // are no previous lines yet.
        if (previousLines.Size() > 1 && lines.Size() > 1)
            score -= scoreNarrowGutters(
                previousLines, lines, previous->GetAlignment() == TA_LeftAndRight && HasLeftEdge(alignment));
        // Also done for a column without lines here, so the columns on its two sides are never
        // compared across it.
        previous = column;
        previousLines = std::move(lines);
    }
    return score;
}

// Splits the single column into stretches of paragraphs and tables between them. In each stretch
// the evidence for several columns is subtracted; each table is scored against every column and
// added. Other objects only end a stretch.
int compare(const CSingleColumn& page, const CMultiColumn& columns)
{
    int score = 0;
    CSInterval text; // of paragraphs that follow each other
    const auto finishText = [&] {
        if (!text.IsEmpty())
            score -= scoreColumnsInRows(columns, text);
        text = {};
    };
    for (const CDocumentModelObject* object : page.GetTextColumn().GetObjects()) {
        if (object->GetType() == DMOT_Paragraph) {
            // Consecutive paragraphs are joined into one range of rows, so that lines on both
            // sides of a paragraph break are also compared as neighbours.
            text = text.IsEmpty() ? GetRows(object->GetRect()) : CSInterval(text.start, object->GetRect().bottom);
            continue;
        }
        finishText();
        if (const auto* table = dynamic_cast<const CTableDocumentModelObject*>(object)) {
            for (const CColumn* column : columns.GetColumns())
                score += ScoreTableOverColumn(*table, *column);
        }
    }
    // The last stretch has no object behind it that would end it.
    finishText();
    return score;
}

// Other pairs of models

// A column that holds nothing else leaves it to the model of tables of contents.
int compareWithContents(const CSingleColumn& page)
{
    // The negative result favours the model of tables of contents.
    return std::ranges::all_of(page.GetTextColumn().GetObjects(),
               [](const auto& object) { return object->GetType() == DMOT_TableOfContents; })
               ? -2
               : 0;
}

// Areas below each other that look like one text.
int compareWithAreas(const CSingleColumn& page, const CInstanceParts& areas)
{
    constexpr int maxScore = 32;
    if (areas.Size() < 2)
        return 0;
    const CColumn& column = page.GetTextColumn();
    const int pageHeight = getLineHeight(page);
    int score = 0;
    bool isOneText = true;
    for (int i = 1; i < areas.Size(); ++i) {
        // The areas are not in order below each other, so this measure doesn't apply, and what
        // earlier pairs have scored is dropped.
        if (getRect(*areas[i]).top < getRect(*areas[i - 1]).bottom)
            return 0;
        const auto* upper = FindModelInstance<CSingleColumn>(*areas[i - 1]);
        const auto* lower = FindModelInstance<CSingleColumn>(*areas[i]);
        if (upper == nullptr || lower == nullptr) {
            isOneText = false;
            continue;
        }
        const CSRect &upperRect = upper->GetTextColumn().GetRect(), &lowerRect = lower->GetTextColumn().GetRect();
        // The areas from here on lie below the single column, which therefore makes no claim about
        // them. The score so far is returned without the final bonus or deduction.
        if (lowerRect.top > column.GetRect().bottom)
            return std::min(score, maxScore);
        const int upperHeight = getLineHeight(*upper), lowerHeight = getLineHeight(*lower);
        const int gap = lowerRect.top - upperRect.bottom, height = upperHeight + lowerHeight;
        // A gap as large as both line heights together is no sign of one text, but it doesn't
        // refute it either.
        if (gap >= height)
            continue;
        // Lines of 20 and 22 give a height of 42. A gap of 15 is below 21 and weighs 2, so a pair
        // that is in line and alike adds 4; a gap of 30 would add 2.
        const int weight = gap < height / 2 ? 2 : 1;
        const bool areInLine = Intersects(GetColumns(upperRect), GetColumns(lowerRect));
        const bool areAlike = areSimilar(upperHeight, lowerHeight, 4);
        score += (areInLine ? weight : 0) + (areAlike ? weight : 0);
        isOneText = isOneText && areInLine && areAlike && areSimilar(upperHeight, pageHeight, 4) &&
                    areSimilar(lowerHeight, pageHeight, 4);
    }
    // The bonus needs every pair to be of single columns, and each pair that is near enough to be
    // in line and alike, also with the line height of the whole page.
    return std::min(score + (isOneText ? 2 : -1), maxScore);
}

// A first or last area that is a column beside all others was one of the page's columns.
int scoreSideArea(const CMultiColumn& page, const CInstanceParts& areas, bool isLeft)
{
    const CDocumentModelInstance* side = isLeft ? areas.front() : areas.back();
    const auto* area = FindModelInstance<CSingleColumn>(*side);
    if (area == nullptr)
        return 0;
    const CSRect& rect = area->GetTextColumn().GetRect();
    const bool isBesideOthers = std::ranges::all_of(areas, [&](const auto* other) {
        // The side area itself is in the list and has to be passed over, as it is not beside
        // itself.
        return other == side || (isLeft ? getRect(*other).left >= rect.right : getRect(*other).right <= rect.left);
    });
    int score = 0;
    if (isBesideOthers) {
        for (const CColumn* column : page.GetColumns()) {
            // The width may differ by less than a fifth: an area 500 wide matches a column of 450,
            // as 50 < 90. Each column that matches adds 4 with a similar line height, otherwise 2.
            if (areSimilar(column->GetRect().Width(), rect.Width(), 5))
                score += areSimilar(getLineHeight(column->GetMeanLineHeight(), page), getLineHeight(*area), 4) ? 4 : 2;
        }
    }
    return score;
}

// The part above or below the columns is near to them.
int scoreNearPart(const CMultiColumn& page, const CDocumentModelInstance* part, bool isUpper)
{
    if (part == nullptr || FindModelInstance<CSingleColumn>(*part) == nullptr)
        return 0;
    const CSRect columns = GetBoundingRect(page.GetColumns()), rect = getRect(*part);
    const int gap = isUpper ? columns.top - rect.bottom : rect.top - columns.bottom;
    const int height = getLineHeight(page) + getLineHeight(*part);
    // With two line heights of 20 the limits are 160, 320 and 640 pixels. A part that overlaps the
    // columns has a negative gap and counts as nearest.
    return gap < 4 * height ? 8 : gap < 8 * height ? 4 : gap < 16 * height ? 2 : 0;
}

// Above 0 speaks for the columns. Side areas are looked for at both ends of the list, since its
// first and last entries are the candidates for outer columns.
int compareWithAreas(const CMultiColumn& page, const CInstanceParts& areas)
{
    if (areas.Size() < 2)
        return 0;
    const CSRect columns = GetBoundingRect(page.GetColumns());
    int score = scoreSideArea(page, areas, true) + scoreSideArea(page, areas, false);
    // Only if one area holds all the columns do the parts above and below matter; otherwise the
    // areas divide the columns themselves.
    if (std::ranges::any_of(areas, [&](const auto* area) { return area->GetRegion()->ContainsRect(columns); }))
        score +=
            scoreNearPart(page, page.GetUpperInstance(), true) + scoreNearPart(page, page.GetLowerInstance(), false);
    return score;
}

// Never above 0: two pages have a gutter much wider than those between columns.
int comparePagesWithColumns(const CInstanceParts& pages, const CMultiColumn& columns)
{
    const int count = columns.GetColumns().Size();
    // Two columns have a single gutter, so there is no other one to tell a page boundary from.
    if (count == 2)
        return 0;
    int gutter = 0;
    for (int i = 1; i < count; ++i)
        gutter += std::max(columns.GetColumns()[i]->GetRect().left - columns.GetColumns()[i - 1]->GetRect().right, 0);
    gutter /= count;
    const int distance =
        GetHorzGap(GetRegionRect(*pages[0]->GetCoveredRegion()), GetRegionRect(*pages[1]->GetCoveredRegion()));
    // A distance of more than twice the gutter is wide enough for two pages and costs nothing.
    // With a gutter of 30, a distance of 45 gives -30 and one of 61 gives 0. The check for a
    // gutter below 1 also guards the division.
    return gutter < 1 || distance < 1 || distance > 2 * gutter ? 0 : -20 * distance / gutter;
}

// Incuts

// The x at which the incut would end the line; -1: it doesn't reach into its rows.
int findBoundary(const CTextColumnIncut& incut, const CSRect& line)
{
    // Without a region the incut is its rectangle, and the side that faces the line is its inner
    // one.
    if (!incut.Region)
        return incut.IsRight() ? incut.Rect.left : incut.Rect.right;
    Vtl::CArray<int> ends;
    const CSInterval rows = GetIntersection(GetRows(line), GetRows(incut.Rect));
    for (int y = rows.start; y < rows.end; ++y) {
        if (const CSInterval hull = GetRowHull(incut.Region->GetRow(y)); !hull.IsEmpty())
            ends.Add(incut.IsRight() ? hull.start : hull.end);
    }
    // The median over the common rows keeps a few rows with an irregular outline from moving the
    // boundary.
    return ends.empty() ? -1 : GetMedian(std::move(ends));
}

// From 0 to 10: the line is cut where its words are no further apart than elsewhere.
int scoreCutLine(const CLineDocumentModelObject& line, int x)
{
    CIntervals texts;
    for (const auto& word : line.GetFragments())
        texts.Add(GetColumns(word->GetRect()));
    // Words closer than half the line height become one text, so that only wider gaps are
    // compared. The sorting also makes the count below an index: the texts before x are the first
    // ones.
    IntervalsSortAndUniteClose(texts, line.GetHeight() / 2);
    const auto isBefore = [x](const CSInterval& text) { return GetCenter(text) < x; };
    const int before = static_cast<int>(std::ranges::count_if(texts, isBefore));
    // All texts are on one side of the boundary, so it cuts nothing.
    if (before == 0 || before == texts.Size())
        return 0;
    const int cutGap = texts[before].start - texts[before - 1].end;
    Vtl::CArray<int> otherGaps; // all, if x lies in a word
    for (int i = 1; i < texts.Size(); ++i) {
        const CSInterval gap(texts[i - 1].end, texts[i].start);
        if (x < gap.start || gap.end < x)
            otherGaps.Add(gap.Length());
    }
    // The cut goes through the only gap of the line, and there is no other to measure it by.
    if (otherGaps.empty())
        return 0;
    const int usual = GetMedian(std::move(otherGaps));
    // With a usual gap of 10, a cut at a gap of 10 or less scores fully and one at 20 or more
    // scores 0.
    return InterpolateByQuality(0, 10, CalculateDescendingQuality(cutGap, usual, 2 * usual));
}

// Lines of the page through which the other one's incuts run.
int compare(const CSingleColumn& page, const CSingleColumn& other)
{
    // Only the incuts of the other reading are tested; those of the page itself don't enter the
    // score.
    int score = 0;
    for (const auto& [incut, instance] : other.GetIncuts()) {
        if (incut.Side == TIncutSide::None)
            continue;
        for (const auto& line : collectLines(page.GetTextColumn(), GetRows(incut.Rect))) {
            const CSRect rect = line->GetRangeRect();
            if (!Intersects(rect, incut.Rect))
                continue;
            // The value -1 for no common rows fails the first condition, as long as the line
            // starts at 0 or further right.
            if (const int x = findBoundary(incut, rect); rect.left <= x && x < rect.right)
                score += scoreCutLine(*line, x);
        }
    }
    return score;
}

// Lists

// Whether a table of the other reading covers columns of this one, among which there is a list.
bool hasListUnderTable(const CDocumentModelInstance& instance, const CDocumentModelInstance& rival)
{
    constexpr int minBullets = 3;
    const CDocumentModelInstance* page = &instance;
    // An inverted model wraps the page, so the columns have to be looked for in its first part.
    if (const auto* inverted = FindModelInstance(instance, DMK_InvertedModel))
        page = GetParts(*inverted)[0];
    const auto* columns = FindModelInstance<CMultiColumn>(*page);
    if (columns == nullptr)
        return false;
    const auto tables = CollectFoundBlocks<CFoundTableBlock>(rival);
    if (tables.empty())
        return false;

    const CPageContent& content = *columns->GetEnvironment()->GetContent();
    const auto isList = [&](const CColumn* column) {
        const int height = column->GetMeanLineHeight();
        // A column in which this reading itself found a table is no evidence against the table of
        // the other one.
        return std::ranges::none_of(
                   column->GetObjects(), [](const auto& object) { return object->GetType() == DMOT_Table; }) &&
               CBulletExpert(content, height == -1 ? PointsToPixels(4, content.GetResolution()) : height)
                   .HasBullets(column->GetRect(), minBullets);
    };
    const auto isUnderTable = [&](const CColumn* column) {
        // The two readings may have different environments, so the column has to be brought into
        // the rival's before it is compared with the rival's tables.
        const CRegionPtr region = CFoundLayoutConverter::ConvertRegionBetween(
            *column->GetRegion(), *columns->GetEnvironment(), *rival.GetEnvironment());
        return std::ranges::any_of(tables, [&](const auto& table) { return region->IntersectsRect(table->GetRect()); });
    };
    // The list and the table need not meet in the same column: a list in one column and a table
    // over another are enough.
    return std::ranges::any_of(columns->GetColumns(), isList) &&
           std::ranges::any_of(columns->GetColumns(), isUnderTable);
}

// The order of the checks decides which measure is taken when an instance contains several models:
// a single column goes before several, and those before two pages. Several columns against a
// single one have no measure in this direction and give 0.
int scoreStructure(const CDocumentModelInstance& instance, const CDocumentModelInstance& rival)
{
    const auto* single = FindModelInstance<CSingleColumn>(instance);
    const auto* multi = FindModelInstance<CMultiColumn>(instance);
    const auto* rivalAreas = FindModelInstance(rival, DMK_CompoundPageModel);
    if (single != nullptr) {
        if (const auto* rivalMulti = FindModelInstance<CMultiColumn>(rival))
            return compare(*single, *rivalMulti);
        if (const auto* rivalSingle = FindModelInstance<CSingleColumn>(rival))
            return compare(*single, *rivalSingle);
        if (FindModelInstance(rival, DMK_TableOfContentsModel) != nullptr)
            return compareWithContents(*single);
        return rivalAreas != nullptr ? compareWithAreas(*single, GetParts(*rivalAreas)) : 0;
    }
    if (multi != nullptr)
        return rivalAreas != nullptr ? compareWithAreas(*multi, GetParts(*rivalAreas)) : 0;
    const auto* pages = FindModelInstance(instance, DMK_TwoPagesModel);
    const auto* rivalMulti = FindModelInstance<CMultiColumn>(rival);
    return pages != nullptr && rivalMulti != nullptr ? comparePagesWithColumns(GetParts(*pages), *rivalMulti) : 0;
}

}

// The arguments change places on purpose: the measures speak for their first model, and a penalty
// must grow with what speaks for the other reading.
int PenalizeWrongColumns(
    const CDocumentModelContext&, const CDocumentModelInstance& judged, const CDocumentModelInstance& other)
{
    constexpr int listScore = 8;
    return scoreStructure(other, judged) + (hasListUnderTable(other, judged) ? listScore : 0);
}

}

/*
 * Judges whether a table that spans several text columns is real or was made out of separate
 * columns. Rules across the gaps, a common frame and white row boundaries that fit the contents of
 * all columns speak for the table. Boundaries that cut through lines, and table columns that lie
 * empty in a gap, speak against it. RateCutByColumns first picks the columns that have something
 * in the table, lets the helpers rate each trait and adds up the results; a sum below 0 is then
 * weakened if the columns differ in width.
 */
#include "Comparison/Tables/CutsByColumns.h"

#include "TableGrid/SplitPoints/SplitPointMeasures.h"
#include "Tables/TableDocumentModelObject.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

using CColumns = Vtl::CArray<const CTextColumnDocumentModelObject*>;

// Those with something in the place.
CColumns selectColumns(const CColumns& columns, const CSRect& place)
{
    const auto isInPlace = [&](const auto& object) { return Intersects(object->GetRect(), place); };
    CColumns selected;
    for (const CTextColumnDocumentModelObject* column : columns) {
        // The column's rectangle alone isn't enough, as it may be empty at the height of the
        // table.
        if (isInPlace(column) && std::ranges::any_of(column->GetObjects(), isInPlace))
            selected.Add(column);
    }
    return selected;
}

// Whether objects of the type fill more than this part of the column's height.
bool isFilledWith(const CTextColumnDocumentModelObject& column, TDocumentModelObjectType type, int part)
{
    int height = 0;
    for (const CDocumentModelObject* object : column.GetObjects())
        height += object->GetType() == type ? object->GetRect().Height() : 0;
    return height > column.GetRect().Height() / part;
}

// Columns of text are wider than a line's height and the gap between them. Undefined without any text.
CQuality rateLayout(const CColumns& columns)
{
    // Expects the columns from left to right, since each gap is measured from the column before.
    // Overlapping neighbours have a gap of 0.
    int textHeights = 0, textsCount = 0, gaps = 0;
    bool hasContents = false, hasTables = false;
    for (int i = 0; i < columns.Size(); ++i) {
        if (const int height = columns[i]->GetMeanLineHeight(); height != -1) {
            textHeights += height;
            ++textsCount;
        }
        if (i > 0)
            gaps += std::max(columns[i]->GetRect().left - columns[i - 1]->GetRect().right, 0);
        const bool isContents = isFilledWith(*columns[i], DMOT_TableOfContents, 3);
        hasContents = hasContents || isContents;
        hasTables = hasTables || (!isContents && isFilledWith(*columns[i], DMOT_Table, 2));
    }
    if (textsCount == 0)
        return CQuality::UndefinedQuality;

    // The mean line height plus the mean gap, and one more. With lines of 20 and gaps of 40 this
    // is 61: a column that wide gets the worst quality, and 92 is needed for the best.
    const int minWidth = textHeights / textsCount + 1 + (columns.Size() > 1 ? gaps / (columns.Size() - 1) : 0);
    CQuality quality = CQuality::BestQuality;
    for (const CTextColumnDocumentModelObject* column : columns)
        quality = quality * CalculateAscendingQuality(column->GetRect().Width(), minWidth, minWidth * 3 / 2 + 1);
    // A column counts as one or the other, so this is a table of contents beside a column of
    // tables, which makes a layout of text less likely.
    return hasContents && hasTables ? quality * CQuality(768) : quality;
}

int countColumnsAt(const CColumns& columns, const CSRect& place)
{
    return static_cast<int>(
        std::ranges::count_if(columns, [&](const auto* column) { return Intersects(column->GetRect(), place); }));
}

bool isDrawn(const CSplitPoint& splitPoint)
{
    // The longer side is the length, whichever way the boundary runs. Of 500 pixels, 450 have to
    // be drawn.
    const int length = std::max(splitPoint.GetRect().Width(), splitPoint.GetRect().Height());
    return 10 * CalculateSplitPointLength(splitPoint, SPT_Explicit) >= 9 * length;
}

// Whether all columns lie in one frame, and a rule runs through several of them.
bool isFrameOfColumns(const CFoundTableBlock& table, const CColumns& columns)
{
    const auto& borders = table.GetGrid().Borders;
    const auto isRuleAcross = [&](const CSplitPointPiece& piece) {
        return piece.Type.Has(SPT_BlackSeparator) && countColumnsAt(columns, piece.Rect) > 1;
    };
    return std::ranges::all_of(columns, [&](const auto* c) { return Contains(table.GetRect(), c->GetRect()); }) &&
           std::ranges::all_of(borders, [](const auto& border) { return border != nullptr && isDrawn(*border); }) &&
           std::ranges::any_of(table.GetGrid().Horizontal,
               [&](const auto& row) { return isDrawn(*row) && std::ranges::any_of(row->GetPieces(), isRuleAcross); });
}

// From 0 to 22: how many gaps between the columns are crossed by what is drawn of a row's boundary.
int rateRule(const CSplitPoint& boundary, const CColumns& columns)
{
    // A piece that touches n columns crosses n - 1 gaps. Rules drawn under each column separately
    // cross none and score 0, while one across two of three columns crosses 1 of 2 gaps. There
    // have to be at least two columns, otherwise the range of the quality is empty.
    int crossedGaps = 0;
    for (const CSplitPointPiece& piece : boundary.GetPieces()) {
        if (piece.Type.HasAny(SPT_Explicit))
            crossedGaps += std::max(countColumnsAt(columns, piece.Rect) - 1, 0);
    }
    return InterpolateByQuality(0, 22, CalculateAscendingQuality(crossedGaps, 0, columns.Size() - 1));
}

// What a white boundary between two rows of the table meets in the columns.
class CWhiteBoundary {
public:
    CWhiteBoundary(const CSplitPoint& boundary, int resolution)
        : rows(GetRows(boundary.GetRect())), y(boundary.GetPosition()), resolution(resolution)
    {
    }

    struct CMeeting {
        bool IsCutting = false; // something that belongs together
        bool IsLoose = false;   // nothing there tells of a row
    };
    // One column is enough to set a flag for the whole boundary. Both stay false only if every
    // column has a table with a row boundary there or with its own place outside the rows.
    CMeeting Meet(const CColumns& columns) const
    {
        CMeeting all;
        for (const CTextColumnDocumentModelObject* column : columns) {
            const CMeeting meeting = meet(*column);
            all.IsCutting = all.IsCutting || meeting.IsCutting;
            all.IsLoose = all.IsLoose || meeting.IsLoose;
        }
        return all;
    }

private:
    bool isIn(CSInterval interval) const { return interval.start <= y && y < interval.end; }

    CMeeting meet(const CTextColumnDocumentModelObject& column) const
    {
        const auto object =
            std::ranges::find_if(column.GetObjects(), [&](const auto& o) { return isIn(GetRows(o->GetRect())); });
        // Free space in a column is no obstacle, but no sign of a row either.
        if (object == column.GetObjects().end())
            return {.IsLoose = true};
        // Space between lines is found in any text, so a paragraph is loose even where no line is
        // cut.
        if (const auto* paragraph = dynamic_cast<const CParagraphDocumentModelObject*>(&**object))
            return {.IsCutting = cutsAnyOf(paragraph->GetLines()), .IsLoose = true};
        if (const auto* contents = dynamic_cast<const CTableOfContentsDocumentModelObject*>(&**object))
            return {.IsCutting = cutsCaption(*contents) || cuts(contents->GetContents()), .IsLoose = true};
        if (const auto* table = dynamic_cast<const CTableDocumentModelObject*>(&**object)) {
            // Captions come first: they belong to the object but have no rows that could fit the
            // boundary.
            if (cutsCaption(*table))
                return {.IsCutting = true, .IsLoose = true};
            return {.IsCutting = !isRowBoundary(*table->GetTable().Structure)};
        }
        // Anything else, such as a picture, can't be divided, so any boundary through it cuts.
        return {.IsCutting = true, .IsLoose = true};
    }

    bool cuts(const CLineDocumentModelObject& line) const
    {
        // Lets the white band touch a line slightly. With a band from 100 to 110 and a tolerance
        // of 2, a line whose range ends at 102 isn't cut, but one that ends at 103 is.
        const int tolerance = PointsToPixelsRational({1, 2}, resolution);
        return (rows.start + tolerance < line.GetRangeRect().bottom &&
                   line.GetRangeRect().top < rows.end - tolerance) ||
               isIn(GetRows(line.GetRect()));
    }
    bool cutsAnyOf(const CLineObjects& lines) const
    {
        return std::ranges::any_of(lines, [&](const auto& line) { return cuts(*line); });
    }
    bool cuts(const CTableOfContentsDocumentModelObject::CContents& contents) const
    {
        return cutsAnyOf(contents.OtherLines) || std::ranges::any_of(contents.Entries, [&](const auto& entry) {
            // The right part of an entry is tested against the position alone, not against the
            // whole band as the left one is.
            const CSRect number = entry.RightLine->GetRangeRect();
            return cuts(*entry.LeftLine) || (number.top <= y && y <= number.bottom);
        });
    }
    bool cutsCaption(const ICaptionedDocumentModelObject& object) const
    {
        return std::ranges::any_of(object.GetCaptions(), [&](const CCaption* caption) {
            return std::ranges::any_of(
                caption->GetLines(), [&](const auto& line) { return isIn(GetRows(line->GetRect())); });
        });
    }
    // Outside the table itself, any place does.
    bool isRowBoundary(const CTableStructure& table) const
    {
        // Row boundaries of two readings seldom match to the pixel, so each is widened by this on
        // both sides.
        const int tolerance = PointsToPixels(2, resolution) + 1;
        return !isIn(GetRows(table.GetRect())) ||
               std::ranges::any_of(table.GetGrid().GetHorizontal(), [&](const CTableSplitPoint* splitPoint) {
                   const CSRect& rect = splitPoint->SplitPoint->GetRect();
                   return isIn({rect.top - tolerance, rect.bottom + tolerance});
               });
    }

    const CSInterval rows;
    const int y, resolution;
};

// Gaps between the columns in which a whole column of the table lies: that one is empty.
int countColumnsInGaps(const CFoundTableBlock& table, const CColumns& columns, int tolerance)
{
    const CSplitPoints& boundaries = table.GetGrid().Vertical;
    int count = 0;
    for (int i = 1; i < columns.Size(); ++i) {
        const int gapLeft = columns[i - 1]->GetRect().right, gapRight = columns[i]->GetRect().left;
        // The search needs boundaries sorted by position. It finds the table column around the
        // middle of the gap, with the table's own sides standing in where no boundary is left.
        const auto next = std::ranges::lower_bound(
            boundaries, (gapLeft + gapRight) / 2, {}, [](const auto& boundary) { return boundary->GetPosition(); });
        const int left = next == boundaries.begin() ? table.GetRect().left : (*std::prev(next))->GetPosition();
        const int right = next == boundaries.end() ? table.GetRect().right : (*next)->GetPosition();
        // With a gap from 300 to 340 and a tolerance of 6, a table column from 298 to 341 lies in
        // it. One from 250 to 341 doesn't, as it holds a part of the left column.
        if (left >= gapLeft - tolerance && right <= gapRight + tolerance)
            ++count;
    }
    return count;
}

// The narrowest column to the widest, each as wide as what it has in the rows of the table.
Vtl::rational compareWidths(const CFoundTableBlock& table, const CColumns& columns)
{
    int minWidth = INT_MAX, maxWidth = 0;
    for (const CTextColumnDocumentModelObject* column : columns) {
        int width = 0;
        for (const CDocumentModelObject* object : column->GetObjects()) {
            if (Intersects(GetRows(object->GetRect()), GetRows(table.GetRect())))
                width = std::max(width, object->GetRect().Width());
        }
        minWidth = std::min(minWidth, width);
        maxWidth = std::max(maxWidth, width);
    }
    // A column with nothing in these rows gives 0, which also keeps a maximum of 0 out of the
    // division.
    return minWidth == 0 ? Vtl::rational(0) : Vtl::rational(minWidth, maxWidth);
}

}

int RateCutByColumns(const CFoundTableBlock& table, const CMultyColumnDocumentModelInstance& reading,
    const CDocumentModelContext& context)
{
    constexpr int frameScore = 65, emptyColumnScore = 80, maxRowsScore = 94, maxLooseRowsScore = 15;
    const CColumns allColumns(reading.GetColumns().begin(), reading.GetColumns().end());
    const CColumns columns = selectColumns(allColumns, table.GetRect());
    // With a single column there is no gap that could run through the table. The helpers below
    // also rely on having two or more.
    if (columns.Size() < 2)
        return 0;
    const int resolution = context.PageObjects->GetContent()->GetResolution();
    const CFoundTableGrid& grid = table.GetGrid();

    const CQuality layout = rateLayout(allColumns);
    // A good layout of text takes up to 5 off, a poor one adds up to 5.
    int score = layout.IsUndefined() ? 0 : InterpolateByQuality(-5, 5, !layout);
    // Asked of all columns, not just the selected ones: a frame around only some of them proves
    // nothing about the reading.
    if (isFrameOfColumns(table, allColumns))
        score += frameScore;
    for (const TSide side : {S_Top, S_Bottom}) {
        if (grid.Borders[side] != nullptr)
            score += rateRule(*grid.Borders[side], columns);
    }
    int rowsCounts[2][2] = {}; // by IsCutting and IsLoose
    for (const CSplitPoint* boundary : grid.Horizontal) {
        const int ruleScore = rateRule(*boundary, columns);
        score += ruleScore;
        // Only white boundaries are left for the contents to decide. A drawn one that crosses no
        // gap counts neither way.
        if (ruleScore == 0 && !boundary->IsExplicit()) {
            const auto [isCutting, isLoose] = CWhiteBoundary(*boundary, resolution).Meet(columns);
            ++rowsCounts[isCutting][isLoose];
        }
    }
    // With 6 firm rows, 4 loose ones and 3 that are both cut and loose, this is 2. The firm rows
    // then add 6 - 2 = 4 and the loose ones (4 - 2) / 2 = 1. Only the upper side is limited, so
    // many cut rows can pull the score far down.
    const int cutRows = (2 * rowsCounts[true][true] + rowsCounts[true][false]) / 3;
    score += std::min(rowsCounts[false][false] - cutRows, maxRowsScore);
    score += std::min((rowsCounts[false][true] - cutRows) / 2, maxLooseRowsScore);
    // A real table rarely has a column with nothing in it, but a gap between text columns looks
    // just like one.
    score -= emptyColumnScore * countColumnsInGaps(table, columns, PointsToPixels(1, resolution) + 2);

    // Text columns tend to be equally wide, so unequal ones weaken the case against the table: -80
    // with widths of 100 and 400 becomes -20.
    if (score < 0)
        return RoundRational(score * compareWidths(table, columns));
    // Vertical text has many columns, and few tables.
    return context.IsCjkText() && context.Has(AF_RotatedImage) ? score * 30 / 100 : score;
}

}

// Votes on the text around and on top of the two tables.

#include "Platform/Language/LanguageGroup.h"
#include "Tables/Extraction/Comparison/TableVotes.h"
#include "Toolset/Src/Geometry/Intervals.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Images/RunLists.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Statistics.h"
#include "Toolset/Src/StructuresComparatorBase.h"

namespace Velmora {

// Extra top row

// Whether both have equally many split points, which overlap one by one.
static bool doMatch(
    std::span<const Vtl::CPtrOwner<CTableSplitPoint>> a, std::span<const Vtl::CPtrOwner<CTableSplitPoint>> b)
{
    // Lists of different length never match, two empty ones do. An empty extent makes its pair
    // fail.
    return std::ranges::equal(a, b, [](const auto& first, const auto& second) {
        const CSInterval extentA = first->SplitPoint->GetExtentAcross(),
                         extentB = second->SplitPoint->GetExtentAcross();
        return !extentA.IsEmpty() && !extentB.IsEmpty() && Intersects(extentA, extentB);
    });
}

// The median length of the horizontal runs of ink in the lines; -1: there is none.
static int getStrokeWidth(const CLines& lines, const Corvaine::IPageObjects& page)
{
    Vtl::CArray<Vtl::CRect> rects;
    for (const CLineFragment* line : lines) {
        Vtl::CRect& rect = rects.emplace_back(line->GetRect());
        // The rectangles are turned into coordinates of the source image, because its rows are
        // read below.
        page.ConvertToSource(rect);
    }
    const Vtl::CPtr<Image::IImage> image = page.GetImage(Image::IT_BlackWhite);
    const auto reader = QueryRleImageReader(*image);
    const auto region = Image::CreateRegionFromRects(rects);
    region->IntersectWithRect(page.GetSourceRect());
    const Vtl::CRect bounds = region->GetBoundingRect();
    Vtl::CArray<int> lengths;
    Vtl::CArray<CSInterval> runs;
    for (int y = bounds.top; y < bounds.bottom; ++y) {
        const CSInterval *const ink = reader->GetRow(y), *const covered = region->GetRow(y);
        // Room for the runs of both rows with their end marks, which is enough for the
        // intersection.
        runs.SetSize(static_cast<int>(Image::NextRow(ink) - ink + Image::NextRow(covered) - covered));
        Image::CombineRuns<Image::SO_Intersect>(ink, covered, runs.data());
        for (const CSInterval* run = runs.data(); !Image::IsEndOfRuns(*run); ++run)
            lengths.Add(run->Length());
        reader->ReleaseRow(y);
    }
    return lengths.empty() ? -1 : GetMedian(std::move(lengths));
}

// The widest white column through the lines; -1: there is none.
static int getWidestGap(const CLines& lines)
{
    CIntervals extents;
    for (const CLineFragment* line : lines)
        extents.Add(GetColumns(line->GetRect()));
    // Unites columns that overlap, so white between two lines counts only if no third line covers
    // it: 0-10, 8-30 and 50-60 leave a gap of 20.
    IntervalsSortAndUniteClose(extents, 0);
    int widest = -1;
    for (const CSInterval gap : GetIntervalsGaps(extents))
        widest = std::max(widest, gap.Length());
    return widest;
}

// How surely the row that only the taller table has on top is a caption: bold, on one line, without columns.
static int rateExtraRow(
    const CTableVotesContext& context, const CTableStructure& taller, const CTableStructure& shorter)
{
    const auto& rows = taller.GetGrid().GetHorizontal();
    // Without its first boundary the taller table must have the same boundaries as the shorter
    // one; then the extra row is the one on top.
    if (rows.empty() || !doMatch(std::span(rows).subspan(1), shorter.GetGrid().GetHorizontal()))
        return 0;
    CLines extra, usual;
    for (const CTableCell* cell : rows[0]->CellsBefore) {
        const int linesCount =
            cell->GetContentsProfile(context.Page.GetLanguageInfo()->TextType == Corvaine::TT_Source).LinesCount;
        if (linesCount > 1)
            return 0;
        extra.AppendArray(cell->GetLineFragments());
    }
    if (extra.empty() || std::ranges::any_of(extra, &CLineFragment::IsInverted))
        return 0;
    // The ordinary strokes are measured in the shorter table, not in the taller one, which holds
    // the extra row too.
    for (const CLineFragment* line : CollectObjectsInRect(*shorter.GetLines(), shorter.GetRect()))
        usual.Add(line);
    const int usualWidth = getStrokeWidth(usual, context.Page), extraWidth = getStrokeWidth(extra, context.Page);
    if (usualWidth == -1 || extraWidth == -1)
        return 0;
    // Bold is judged by stroke width: with usual strokes of 4 the quality starts to rise at 4 and
    // is full at 8.
    CQuality quality = CalculateAscendingQuality(extraWidth, usualWidth, 2 * usualWidth);
    // A gap of -1 means one unbroken stretch of text and costs nothing. At a text height of 20,
    // gaps are harmless up to 60 and rule a caption out from 200 on.
    if (const int gap = getWidestGap(extra); gap != -1) {
        const int height = std::max(taller.GetTextHeight(), shorter.GetTextHeight());
        quality = quality * CalculateDescendingQuality(gap, 3 * height, 10 * height);
    }
    return InterpolateByQuality(0, 3, quality);
}

// How surely the first row of the taller table has taken in a caption: bold lines that the shorter one leaves out.
static int rateCaptionInRow(
    const CTableVotesContext& context, const CTableStructure& taller, const CTableStructure& shorter)
{
    const auto &tallerRows = taller.GetGrid().GetHorizontal(), &shorterRows = shorter.GetGrid().GetHorizontal();
    // The match also makes sure that the shorter table has a first row boundary, as the lists are
    // then equally long.
    if (tallerRows.empty() || !doMatch(tallerRows, shorterRows))
        return 0;
    const int tolerance = context.GetPixels(1);
    CLines usual, extra;
    CTableCells grown;
    for (const CTableCell* small : shorterRows[0]->CellsBefore) {
        for (const CTableCell* large : tallerRows[0]->CellsBefore) {
            // A large cell has grown if it holds the contents of the small one, give or take the
            // tolerance, and has more lines.
            if (Contains(Inflated(large->GetRect(), tolerance, tolerance), small->GetContentsRect()) &&
                large->GetLineFragments().Size() > small->GetLineFragments().Size()) {
                usual.AppendArray(small->GetLineFragments());
                grown.Add(large);
            }
        }
    }
    for (const CTableCell* cell : grown) {
        for (const CLineFragment* line : cell->GetLineFragments()) {
            // Lines are compared by address, so this relies on both tables referring to the same
            // fragments.
            if (std::ranges::find(usual, line) == usual.end())
                extra.Add(line);
        }
    }
    if (usual.empty() || extra.empty())
        return 0;
    const CSRect caption = GetBoundingRect(extra);
    // A column boundary that runs through the full height of the extra lines, within their width,
    // shows that they aren't one caption.
    const bool isCut = std::ranges::any_of(taller.GetGrid().GetVertical(), [&](const auto& column) {
        const CSRect line = Inflated(column->SplitPoint->GetRect(), tolerance, tolerance);
        return Contains(GetRows(line), GetRows(caption)) && Contains(GetColumns(caption), GetColumns(line));
    });
    if (isCut)
        return 0;
    // Inverted extra lines aren't measured: they get all 5 votes if the usual lines have inverted
    // ones too, else none.
    if (std::ranges::any_of(extra, &CLineFragment::IsInverted))
        return std::ranges::any_of(usual, &CLineFragment::IsInverted) ? 5 : 0;
    const int usualWidth = getStrokeWidth(usual, context.Page);
    return InterpolateByQuality(
        0, 5, CalculateAscendingQuality(getStrokeWidth(extra, context.Page), usualWidth, 2 * usualWidth));
}

int VoteByExtraTopRow(const CTableVotesContext& context, const CAnalysedTable& first, const CAnalysedTable& second)
{
    const CTableStructure &a = *first.Structure, &b = *second.Structure;
    const int rowsDifference = a.GetRowsCount() - b.GetRowsCount();
    // Abstains without a text height, if the rows differ by more than one, or if the column
    // boundaries don't match; the ratings below are meant for such near twins.
    if (a.GetTextHeight() == -1 || b.GetTextHeight() == -1 || std::abs(rowsDifference) > 1 ||
        !doMatch(a.GetGrid().GetVertical(), b.GetGrid().GetVertical()))
        return 0;
    // At equal heights the second counts as the taller. If the taller one has fewer row
    // boundaries, the match in rateExtraRow fails and the vote is 0.
    const bool isFirstTaller = a.GetRect().Height() > b.GetRect().Height();
    const CTableStructure &taller = isFirstTaller ? a : b, &shorter = isFirstTaller ? b : a;
    const int score =
        rowsDifference != 0 ? rateExtraRow(context, taller, shorter) : rateCaptionInRow(context, taller, shorter);
    // The score counts against the table that includes the caption, so it is negated when that is
    // the first.
    return isFirstTaller ? -score : score;
}

// Words at the edges

// The words in the rectangle that are surely text.
static Vtl::CArray<const CWordFragment*> collectConfidentWords(const CTableVotesContext& context, const CSRect& rect)
{
    const bool isSpecial = Glossaro::IsSpecialLanguageGroup(context.Page.GetLanguageInfo()->GetLanguageGroup());
    Vtl::CArray<const CWordFragment*> words = CollectObjectsInRect(*context.GetContent().WordFragments, rect);
    std::erase_if(words, [&](const CWordFragment* word) { return word->TextQuality < (isSpecial ? 819 : 684); });
    return words;
}

// The size by which a word's length tells its letters.
static int getLetterSize(const CWordFragment& word)
{
    // Falls back on the word's size across its reading direction. The result is at least 1,
    // because callers divide by it.
    const int size = word.GetKernelHeight() != -1 ? word.GetKernelHeight()
                     : word.IsVertical            ? word.GetRect().Width()
                                                  : word.GetRect().Height();
    return std::max(size, 1);
}

int VoteByCutWords(const CTableVotesContext& context, const CAnalysedTable& first, const CAnalysedTable& second)
{
    const CSRect* const tables[] = {&first.GetRect(), &second.GetRect()};
    Vtl::rational cutLengths[2]; // of the words that stick out, in letters
    for (const CWordFragment* word : collectConfidentWords(context, first.GetRect() | second.GetRect())) {
        for (int i = 0; i < 2; ++i) {
            const CSRect &table = *tables[i], &rect = word->GetRect();
            // Counts words that a left or right side cuts: their rows lie inside the table, their
            // columns don't, yet they touch it. Words cut by the top or bottom are left out.
            if (!Contains(GetColumns(table), GetColumns(rect)) && Contains(GetRows(table), GetRows(rect)) &&
                Intersects(table, rect)) {
                // A word 100 wide with 60 inside and a letter size of 20 adds (100 - 60) / 20 = 2.
                cutLengths[i] =
                    cutLengths[i] + Vtl::rational(rect.Width() - GetHorzOverlap(table, rect), getLetterSize(*word));
            }
        }
    }
    const bool isFirstBetter = cutLengths[0] <= cutLengths[1];
    const Vtl::rational difference = isFirstBetter ? cutLengths[1] - cutLengths[0] : cutLengths[0] - cutLengths[1];
    // Up to a fifth of a letter the tables count as alike, from two letters on as fully different.
    const CQuality areAlike = CalculateDescendingQuality(difference, Vtl::rational(1, 5), Vtl::rational(2));
    const int vote = ToVote(!areAlike);
    return isFirstBetter ? vote : -vote;
}

// The sure words in a strip, in letters; those that are only partly inside count less.
static Vtl::rational measureText(const CTableVotesContext& context, const CSRect& strip)
{
    Vtl::rational sum;
    for (const CWordFragment* word : collectConfidentWords(context, strip)) {
        const CSRect& rect = word->GetRect();
        const int letters = std::max(rect.Width(), rect.Height()) / getLetterSize(*word);
        // With a letter size of 20, a word of 80 by 20 counts 4 letters; with half its area in the
        // strip it adds 2.
        sum = sum + Vtl::rational(GetArea(rect & strip), GetArea(rect)) * std::max(letters, 1);
    }
    return sum;
}

int VoteBySideStrips(const CTableVotesContext& context, const CAnalysedTable& first, const CAnalysedTable& second)
{
    const CSRect &a = first.GetRect(), &b = second.GetRect();
    if (!context.IsInTextColumn || !Intersects(a, b))
        return 0;
    const CSInterval rows = GetIntersection(GetRows(a), GetRows(b));
    // Rates the strip between two corresponding sides, in the rows both tables share: 0 if the
    // strip is empty or holds up to one letter, 50 from four letters on.
    const auto rateStrip = [&](int x1, int x2) {
        const CSRect strip(std::min(x1, x2), rows.start, std::max(x1, x2), rows.end);
        if (strip.IsEmpty())
            return 0;
        const CQuality isEmpty =
            CalculateDescendingQuality(measureText(context, strip), Vtl::rational(1), Vtl::rational(4));
        return InterpolateByQuality(0, 50, !isEmpty);
    };
    const int left = rateStrip(a.left, b.left), right = rateStrip(a.right, b.right);
    // The table that reaches over a strip gets its votes: if the first goes further left and the
    // second further right, each over five letters, 50 - 50 leaves 0.
    return (a.left < b.left ? left : -left) + (a.right > b.right ? right : -right);
}

}

/*
 * Puts a number on what is wrong with one reading of a column: zero means no fault found, and a
 * higher number is worse, so two readings can be compared by subtraction. Some functions count
 * suspicious lines, paragraphs or tables, some answer yes or no with 1 or 0, and others turn a
 * quality into a fault, by inverting it or by taking its vote from 100. None of them keeps state:
 * a result follows from the context and the column alone, which lets the context store it per
 * function and column. Lengths are measured in the column's usual line height, so the limits
 * follow the size of the text.
 */
#include "TextColumnAnalysis/Comparators/ColumnFaults.h"

#include "Platform/Language/LanguageGroup.h"
#include "Tables/ListLikeTable.h"
#include "TextColumns/ColumnObjects.h"
#include "TextColumns/Quality/TextColumnQualityCalculator.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

namespace {

// Selects by class first and by predicate second, so the predicate may use the members of T
// without a cast.
template<class T, class TPredicate>
int countObjects(const CTextColumnDocumentModelObject& column, const TPredicate& isCounted)
{
    // The count comes back in the range's difference type, hence the cast to the int that a fault
    // has to be.
    return static_cast<int>(
        std::ranges::count_if(CollectObjects<T>(column), [&](const T* object) { return isCounted(*object); }));
}

// Paragraphs of one line, as which headings come, and what was torn apart.
template<class TPredicate>
int countLoneLines(const CTextColumnDocumentModelObject& column, const TPredicate& isCounted)
{
    // The size is tested before the first line is taken, so a paragraph without lines is passed
    // over, just as one with several.
    return countObjects<CParagraphDocumentModelObject>(column, [&](const CParagraphDocumentModelObject& paragraph) {
        return paragraph.GetLines().Size() == 1 && isCounted(paragraph.GetLines()[0]->GetRect());
    });
}

// A paragraph counts once, however many separators cross it.
int countCrossedParagraphs(
    const CColumnsComparisonContext& context, const CTextColumnDocumentModelObject& column, bool isVertical)
{
    return countObjects<CParagraphDocumentModelObject>(column, [&](const CParagraphDocumentModelObject& paragraph) {
        // The separators come from the content of the column under analysis, not from the reading.
        // Two readings of it therefore differ here only by the rectangles of their paragraphs.
        return HasSeparatorsInRect(context.Column.GetContent(), paragraph.GetRect(), isVertical, SK_Visible);
    });
}

}

// Text

int CountLinesWithBigWordSpace(const CColumnsComparisonContext& context, const CTextColumnDocumentModelObject& column)
{
    int count = 0;
    // Unlike the checks of lone lines below, this one looks at the lines of longer paragraphs,
    // too.
    for (const CParagraphDocumentModelObject* paragraph : CollectObjects<CParagraphDocumentModelObject>(column)) {
        // One wide gap is enough, and further ones in the same line add nothing. With a line
        // height of 20, a widest gap of 61 counts and one of 60 doesn't.
        count += static_cast<int>(std::ranges::count_if(
            paragraph->GetLines(), [&](const auto& line) { return line->GetMaxSpace() > 3 * context.LineHeight; }));
    }
    return count;
}

int CountNarrowLines(const CColumnsComparisonContext& context, const CTextColumnDocumentModelObject& column)
{
    return countLoneLines(column, [&](const CSRect& line) { return line.Width() < 5 * context.LineHeight; });
}

int CountLinesWithBadAlignment(const CColumnsComparisonContext& context, const CTextColumnDocumentModelObject& column)
{
    // Far to the left of where all others begin, end and have their centres.
    return countLoneLines(column, [&](const CSRect& line) {
        // The smallest of the three shifts must pass the limit, so a line that fits the column by
        // its left edge, right edge or centre is left alone. Take a line height of 20 and text
        // from 100 to 500 with its centre at 300: a line from 40 to 200 is shifted by 60, 300 and
        // 180, and 60 > 40 counts. If it began at 70, the 30 would save it. A shift to the right
        // is negative and can't count.
        return std::min({column.GetTextLeft() - line.left, column.GetTextRight() - line.right,
                   column.GetTextCenter() - GetCenterX(line)}) > 2 * context.LineHeight;
    });
}

int CountParagraphsWithBadAlignment(const CColumnsComparisonContext&, const CTextColumnDocumentModelObject& column)
{
    // The context isn't needed, but the parameter has to stay, for the function must have the type
    // CColumnFault.
    return countObjects<CParagraphDocumentModelObject>(column,
        [](const CParagraphDocumentModelObject& paragraph) { return paragraph.GetAlignment() == TA_Undefined; });
}

int CountParagraphsCrossedByHorzSeparators(
    const CColumnsComparisonContext& context, const CTextColumnDocumentModelObject& column)
{
    return countCrossedParagraphs(context, column, /*isVertical*/ false);
}

int CountParagraphsCrossedByVertSeparators(
    const CColumnsComparisonContext& context, const CTextColumnDocumentModelObject& column)
{
    return countCrossedParagraphs(context, column, /*isVertical*/ true);
}

int HasLeftAndRightAlignment(const CColumnsComparisonContext&, const CTextColumnDocumentModelObject& column)
{
    // As this is a flag, two readings differ by 1 at most.
    return column.GetAlignment() == TA_LeftAndRight ? 1 : 0;
}

// A paragraph with wide gaps is a part of the table of contents.
int RateWideGapsNextToTableOfContents(
    const CColumnsComparisonContext& context, const CTextColumnDocumentModelObject& column)
{
    const auto& objects = column.GetObjects();
    // Stays 0 when no paragraph stands directly beside a table of contents, which is the lower end
    // of what is rated below.
    int widestSpacing = 0;
    // Only the first argument is taken as the paragraph. The type is tested before the cast, which
    // relies on it.
    const auto measure = [&](const CDocumentModelObject& object, const CDocumentModelObject& neighbour) {
        if (object.GetType() == DMOT_Paragraph && neighbour.GetType() == DMOT_TableOfContents) {
            widestSpacing =
                std::max(widestSpacing, Vtl::CheckedCast<CParagraphDocumentModelObject>(&object)->GetWordSpacing());
        }
    };
    // Starts at 1 to have a predecessor, so a column with one object or none is skipped. Both
    // orders are tried, as the paragraph may stand above the table of contents or below it.
    for (int i = 1; i < objects.Size(); ++i) {
        measure(*objects[i - 1], *objects[i]);
        measure(*objects[i], *objects[i - 1]);
    }
    // The widest spacing alone decides, not the number of such paragraphs. With a line height of
    // 20 the ramp runs between 100 and 200. A high value on it is already a fault, so nothing is
    // inverted here.
    return ToVote(CalculateAscendingQuality(widestSpacing, 5 * context.LineHeight, 10 * context.LineHeight));
}

// Tables and charts

static int countPoorTables(const CColumnsComparisonContext& context, const CTextColumnDocumentModelObject& column,
    TTableStructureQualityType aspect)
{
    // Fetched once and used unchanged for all tables, whereas judgeTables puts the lines of each
    // structure into its own copy.
    const CTableQualityCalculatorParams params = context.Column.GetTableQualityParams();
    return countObjects<CTableDocumentModelObject>(column, [&](const CTableDocumentModelObject& table) {
        // The limit turns a quality into a yes or no: a table just below it counts as much as a
        // very poor one. How poor the tables are is told by RateTables for the same aspects.
        return CTableQualityCalculator(*table.GetTable().Structure, params).CalculateStructureQuality(aspect) < 768;
    });
}

int CountTablesWithEmptyCells(const CColumnsComparisonContext& context, const CTextColumnDocumentModelObject& column)
{
    return countPoorTables(context, column, TSQ_EmptyCells);
}

int CountTablesWithEmptyBounds(const CColumnsComparisonContext& context, const CTextColumnDocumentModelObject& column)
{
    return countPoorTables(context, column, TSQ_EmptyBounds);
}

int HasListLikeTable(const CColumnsComparisonContext& context, const CTextColumnDocumentModelObject& column)
{
    // The bool becomes 1 or 0, so a second table of this sort makes the reading no worse.
    return std::ranges::any_of(CollectObjects<CTableDocumentModelObject>(column),
        [&](const auto* table) { return IsListLikeTable(*table, context.Column.Recognizer); });
}

int CountLinesOfChartsCaptions(const CColumnsComparisonContext&, const CTextColumnDocumentModelObject& column)
{
    int count = 0;
    for (const CChartDocumentModelObject* chart : CollectObjects<CChartDocumentModelObject>(column)) {
        // A chart may have several captions, and the lines of all of them are added up.
        for (const CCaption* caption : chart->GetCaptions())
            count += caption->GetLines().Size();
    }
    return count;
}

int CountCaptionLinesInsideTableColumns(const CColumnsComparisonContext&, const CTextColumnDocumentModelObject& column)
{
    int count = 0;
    for (const CTableDocumentModelObject* table : CollectObjects<CTableDocumentModelObject>(column)) {
        // The first and the last column don't count: a short caption may well stand there.
        const auto& splitPoints = table->GetTable().Structure->GetGrid().GetVertical();
        // Finds the first split point at or beyond the caption's end; the one before it must not
        // lie beyond the caption's start. With split points at 100, 200 and 300, a caption from
        // 120 to 180 lies between 100 and 200 and counts. One from 80 to 180 crosses 100 and
        // doesn't. One from 20 to 90 has no split point before it, one from 310 to 350 none after
        // it.
        const auto isInsideColumn = [&](CSInterval caption) {
            const auto end = std::ranges::find_if(
                splitPoints, [&](const auto& splitPoint) { return splitPoint->GetPosition() >= caption.end; });
            // Both tests of the iterator must precede std::prev and the dereference. They also
            // settle a grid without split points, where begin and end are equal.
            return end != splitPoints.begin() && end != splitPoints.end() &&
                   (*std::prev(end))->GetPosition() <= caption.start;
        };
        // HasCaption is asked before GetCaption on either side. A caption that fits adds all its
        // lines, as it is judged by its whole rectangle.
        for (const TCaptionSide side : {CS_Above, CS_Below}) {
            if (table->HasCaption(side) && isInsideColumn(GetColumns(table->GetCaption(side).GetRect())))
                count += table->GetCaption(side).GetLines().Size();
        }
    }
    return count;
}

// The column as a whole

static CTextColumnQualityCalculator createCalculator(const CColumnsComparisonContext& context)
{
    // Made anew for each rating, from the page's objects and the rotation flag of the image, so
    // the ratings below share their premises but no state.
    return CTextColumnQualityCalculator(context.Column.PageObjects, context.Column.Has(AF_RotatedImage));
}

int RateGapsBetweenObjects(const CColumnsComparisonContext& context, const CTextColumnDocumentModelObject& column)
{
    // The calculator tells how good the gaps are. The negation makes a fault of it, as in the
    // other ratings that use this calculator.
    return ToVote(!createCalculator(context).RateGapsBetweenMembers(column));
}

int RateGapsInLines(const CColumnsComparisonContext& context, const CTextColumnDocumentModelObject& column)
{
    // Thai and Burmese have gaps between phrases, which justified lines stretch.
    const int languageGroup = context.Column.GetLanguageGroup();
    // Leaving out the justified lines keeps their stretched gaps from being held against the
    // reading. In other languages they are rated with the rest.
    const bool skipsJustified = languageGroup == Glossaro::LG_Thai || languageGroup == Glossaro::LG_Burmese;
    const CTextAlignments alignments =
        skipsJustified ? AllTextAlignments - CTextAlignments(TA_LeftAndRight) : AllTextAlignments;
    return ToVote(!createCalculator(context).RateGapsInLines(column.CollectLines(alignments).Lines, column));
}

int RatePicturesOverlap(const CColumnsComparisonContext& context, const CTextColumnDocumentModelObject& column)
{
    return ToVote(!createCalculator(context).RatePicturesOverlap(column));
}

int RateCuttingSeparators(const CColumnsComparisonContext& context, const CTextColumnDocumentModelObject& column)
{
    return ToVote(!createCalculator(context).RateCuts(column.CollectLines().Lines, column));
}

int RateLostText(const CColumnsComparisonContext& context, const CTextColumnDocumentModelObject& column)
{
    const CTextColumnQualityCalculator calculator = createCalculator(context);
    // What the reading covers is built from its lines and from the column itself, then held
    // against the region of the column under analysis. That region doesn't depend on the reading,
    // so leaving text out can't improve the figure.
    const CRegionPtr covered = calculator.CreateCoveredRegion(column.CollectLines().Lines, {&column});
    return ToVote(
        !calculator.RateCoverage(*context.Column.GetRegion(), *covered, context.LineHeight, /*acceptPictures*/ false));
}

// Quality of objects

// Nothing is worth as much as something of the worst quality.
static CQuality combineQualities(const Vtl::CArray<CQualityPerPiece>& pieces)
{
    // The lower bound matters for an empty list: a reading without such objects then rates like
    // one whose objects are as bad as possible, and not worse.
    return std::max(CQuality::CombineQualities(pieces), CQuality::WorstQuality);
}

// Pairs the quality of an object with its height. It takes only picture-like objects, those with a
// table structure, and tables of contents: anything else, such as a paragraph, would reach the
// cast at the end. Predicates given to rateObjects must keep to these.
static CQualityPerPiece describeObject(const CDocumentModelObject& object)
{
    if (const auto rect = GetPictureLikeObjectRect(object))
        return {GetObjectQuality(object), rect->Height()};
    // A table is judged by its structure, while another object that has a structure is judged as a
    // whole, though its height still comes from the structure.
    if (const CTableStructure* const structure = GetTableStructure(object))
        return {object.GetType() == DMOT_Table ? structure->GetQuality() : GetObjectQuality(object),
            structure->GetRect().Height()};
    const auto& contents = *Vtl::CheckedCast<CTableOfContentsDocumentModelObject>(&object);
    return {contents.GetQuality(), contents.GetContents().Rect.Height()};
}

// A missing kind costs the full 100. If the first reading has a table with a fault of 30 and the
// second has none, CColumnsComparatorByFault gets 100 - 30 = 70, in favour of the first.
template<class TPredicate>
static int rateObjects(const CTextColumnDocumentModelObject& column, const TPredicate& isCounted)
{
    Vtl::CArray<CQualityPerPiece> pieces;
    for (const auto& object : column.GetObjects()) {
        if (isCounted(*object))
            pieces.Add(describeObject(*object));
    }
    return 100 - ToVote(combineQualities(pieces));
}

int RateObjects(const CTextColumnDocumentModelObject& column, TDocumentModelObjectType type)
{
    return rateObjects(column, [&](const CDocumentModelObject& object) { return object.GetType() == type; });
}

static bool isChart(const CDocumentModelObject& object, bool isKnown)
{
    const auto* const chart = dynamic_cast<const CChartDocumentModelObject*>(&object);
    // The null test comes first, so an object that is no chart is neither known nor unknown.
    return chart != nullptr && (chart->GetChart().GetType() != CT_Unknown) == isKnown;
}

int RateKnownCharts(const CColumnsComparisonContext&, const CTextColumnDocumentModelObject& column)
{
    return rateObjects(column, [](const CDocumentModelObject& object) { return isChart(object, true); });
}

int RateUnknownCharts(const CColumnsComparisonContext&, const CTextColumnDocumentModelObject& column)
{
    return rateObjects(column, [](const CDocumentModelObject& object) { return isChart(object, false); });
}

// Tables and agglomerates, each beside its own lines.
template<class TJudge>
static CQuality judgeTables(
    const CColumnsComparisonContext& context, const CTextColumnDocumentModelObject& column, const TJudge& judge)
{
    // A copy of its own, because the loop changes it.
    CTableQualityCalculatorParams params = context.Column.GetTableQualityParams();
    Vtl::CArray<CQualityPerPiece> pieces;
    for (const auto& object : column.GetObjects()) {
        if (const CTableStructure* const structure = GetTableStructure(*object)) {
            // Must be set before the calculator is made in the next step, or a table would be
            // judged with the lines of the one before.
            params.Lines = structure->GetLines();
            pieces.Add({judge(CTableQualityCalculator(*structure, params)), structure->GetRect().Height()});
        }
    }
    return combineQualities(pieces);
}

int RateTables(
    const CColumnsComparisonContext& context, const CTextColumnDocumentModelObject& column, TTableQualityOption option)
{
    // The type of the option chooses the overload and with it the calculator's method:
    // CalculateQuality here, CalculateStructureQuality for the structure aspects below.
    return 100 - ToVote(judgeTables(context, column,
                     [&](const CTableQualityCalculator& table) { return table.CalculateQuality(option); }));
}

static CQuality judgeTableStructures(const CColumnsComparisonContext& context,
    const CTextColumnDocumentModelObject& column, TTableStructureQualityType type)
{
    return judgeTables(
        context, column, [&](const CTableQualityCalculator& table) { return table.CalculateStructureQuality(type); });
}

int RateTables(const CColumnsComparisonContext& context, const CTextColumnDocumentModelObject& column,
    TTableStructureQualityType type)
{
    return 100 - ToVote(judgeTableStructures(context, column, type));
}

int RateTablesBorders(const CColumnsComparisonContext& context, const CTextColumnDocumentModelObject& column)
{
    const auto judge = [&](TTableStructureQualityType type) { return judgeTableStructures(context, column, type); };
    // Each aspect is first combined over all tables, and then the three are multiplied, so good
    // borders of one sort don't outweigh bad ones of another as they would in an average.
    return 100 - ToVote(judge(TSQ_RightWhiteBordersForNonExplicitTable) * judge(TSQ_WhiteBordersForExplicitTable) *
                        judge(TSQ_IntercellWhiteBordersForExplicitTable));
}

}

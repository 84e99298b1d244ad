/*
 * Measures a column's typical line height, gaps, word space and edges. MeasureTextColumn hands
 * every object to a CTextColumnMeasures, which gathers weighted samples, and GetStatistics makes
 * the figures of them at the end. Paragraphs weigh by their lines, so long ones count for more
 * than tables or pictures. Edges that contradict each other give way to those of the column.
 */
#include "TextColumns/TextColumnStatistics.h"

#include "Tables/TableDocumentModelObject.h"
#include "Toolset/Src/Numbers/Statistics.h"
#include "Toolset/Src/Numbers/WeightedMean.h"

namespace Velmora {

namespace {

// The intervals are lent and must outlive it. They have to be sorted, as the search in them relies
// on that.
class CTextColumnMeasures {
public:
    CTextColumnMeasures(const CIntervals& leftIncuts, const CIntervals& rightIncuts)
        : leftIncuts(leftIncuts), rightIncuts(rightIncuts)
    {
    }

    void AddObject(const CDocumentModelObject& object);
    CTextColumnStatistics GetStatistics(const CSRect& columnRect) const;

private:
    void addParagraph(const CParagraphDocumentModelObject& paragraph);
    void addTableOfContents(const CTableOfContentsDocumentModelObject& table);
    void addLines(int count, int height, int gap);
    void addWordSpace(const CLineDocumentModelObject& line);

    const CIntervals &leftIncuts, &rightIncuts;
    CWeightedMean lineHeight, interlineGap, left, right, center;
    Vtl::CArray<int> wordSpaces;
    int paragraphsCount = 0, linesCount = 0;
};

void CTextColumnMeasures::AddObject(const CDocumentModelObject& object)
{
    if (object.GetType() == DMOT_Paragraph)
        return addParagraph(*Vtl::CheckedCast<CParagraphDocumentModelObject>(&object));
    const CSRect& rect = object.GetRect();
    // Weight 1 for the whole object: a paragraph of ten lines counts ten times as much as a table.
    left.Add(rect.left, 1);
    right.Add(rect.right, 1);
    center.Add((rect.left + rect.right) / 2, 1);
    if (object.GetType() == DMOT_TableOfContents)
        addTableOfContents(*Vtl::CheckedCast<CTableOfContentsDocumentModelObject>(&object));
    if (object.GetType() == DMOT_Table)
        lineHeight.Add(GetTableStructure(object)->GetTextHeight(), 1);
    // Captions add only to the line height, by the number of their lines. They count neither for
    // the edges nor as paragraphs.
    if (const auto* const captioned = dynamic_cast<const ICaptionedDocumentModelObject*>(&object)) {
        for (const CCaption* caption : captioned->GetCaptions()) {
            for (const auto& paragraph : caption->GetParagraphs())
                lineHeight.Add(paragraph->GetLineHeight(), paragraph->GetLines().Size());
        }
    }
}

void CTextColumnMeasures::addParagraph(const CParagraphDocumentModelObject& paragraph)
{
    const int count = paragraph.GetLines().Size();
    addLines(count, paragraph.GetLineHeight(), paragraph.GetInterlineGap());
    const TTextAlignment alignment = paragraph.GetAlignment();
    const CSInterval rows = GetExtentAlong(paragraph.GetRect(), /*isVertical*/ true);
    const bool isBesideLeft = IntersectsSortedIntervals(leftIncuts, rows);
    const bool isBesideRight = IntersectsSortedIntervals(rightIncuts, rows);
    // Beside an incut a paragraph is centred in the narrowed column, so its centre would mislead.
    // This comes before the test of the origin, so paragraphs outside the body count here too.
    if (alignment == TA_Center && !isBesideLeft && !isBesideRight)
        center.Add(paragraph.GetCenter(), count);
    // Other paragraphs have given their height and gap, and perhaps a centre, but say nothing
    // about edges, word spaces or counts.
    if (paragraph.GetOrigin() != TParagraphOrigin::Body)
        return;
    ++paragraphsCount;
    linesCount += count;
    for (const auto& line : paragraph.GetLines())
        addWordSpace(*line);
    if (HasLeftEdge(alignment) && !isBesideLeft)
        left.Add(paragraph.GetLeftEdge(), count);
    // A single line shows only where its text ends, not where the column does.
    if (HasRightEdge(alignment) && !isBesideRight && count >= 2)
        right.Add(paragraph.GetRightEdge(), count);
}

void CTextColumnMeasures::addTableOfContents(const CTableOfContentsDocumentModelObject& table)
{
    const auto& contents = table.GetContents();
    addLines(contents.Entries.Size() + contents.OtherLines.Size(), table.GetLineHeight(), table.GetInterlineGap());
    for (const auto& line : contents.CollectLines())
        addWordSpace(*line);
}

void CTextColumnMeasures::addLines(int count, int height, int gap)
{
    lineHeight.Add(height, count);
    // Lines have one gap fewer than their number: five weigh 4, and a single one weighs 0, so its
    // gap has no influence. The maximum keeps the weight from being -1 when there are no lines.
    interlineGap.Add(gap, std::max(count - 1, 0));
}

void CTextColumnMeasures::addWordSpace(const CLineDocumentModelObject& line)
{
    // -1 means that the line has no space to measure.
    if (line.GetMedianSpace() != -1)
        wordSpaces.Add(line.GetMedianSpace());
}

CTextColumnStatistics CTextColumnMeasures::GetStatistics(const CSRect& columnRect) const
{
    CTextColumnStatistics result{.LineHeight = lineHeight.Get(),
        .InterlineGap = interlineGap.Get(),
        .Left = left.Get(columnRect.left),
        .Right = right.Get(columnRect.right),
        .Center = center.Get((columnRect.left + columnRect.right) / 2),
        .ParagraphsCount = paragraphsCount,
        .LinesCount = linesCount};
    // Left and right come from different objects and may cross, as with 400 and 380. Then neither
    // is trusted, and both are replaced.
    if (result.Right <= result.Left) {
        result.Left = columnRect.left;
        result.Right = columnRect.right;
    }
    // Checked against the edges as corrected above. With 100 and 500, a centre of 520 becomes 300.
    if (result.Center < result.Left || result.Center > result.Right)
        result.Center = (result.Left + result.Right) / 2;
    // Without samples the quartile stays -1.
    if (!wordSpaces.empty())
        result.WordSpaceQuartile = GetQuantile(wordSpaces, {1, 4});
    return result;
}

}

CTextColumnStatistics MeasureTextColumn(const CDocumentModelObjects& objects, const CSRect& columnRect,
    const CIntervals& leftIncuts, const CIntervals& rightIncuts)
{
    // All defaults: -1 for the measures and 0 for the counts, whatever the rectangle is.
    if (objects.empty())
        return {};
    CTextColumnMeasures measures(leftIncuts, rightIncuts);
    for (const auto& object : objects)
        measures.AddObject(*object);
    return measures.GetStatistics(columnRect);
}

}

/*
 * Votes on a reading without margin notes where the other one has them. If the judged reading has
 * several columns, the notes are compared with these, and the result is negated. Otherwise the
 * paragraphs of its single-column areas are collected, along with those of the body that the other
 * reading has beside its notes, and a CNotesInText is built for each column of notes. Its
 * constructor looks up the notes' lines in the judged text and keeps tallies, which Score then
 * turns into a vote; the votes of both margins are added.
 */
#include "Comparison/Text/MarginTextComparator.h"

#include "Comparison/DocumentModelInstancesComparatorTools.h"
#include "PageModels/MarginText/MarginTextDocumentModelInstance.h"
#include "PageModels/MultiColumn/MultyColumnDocumentModelInstance.h"
#include "Text/Paragraphs/ParagraphDocumentModelObject.h"
#include "TextColumns/ColumnObjects.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

#include <climits>

namespace Velmora {

namespace {

using CParagraphPointers = Vtl::CArray<const CParagraphDocumentModelObject*>;

// Of a page with one column of text, or of those areas of a compound page that have just one.
CParagraphPointers collectParagraphs(const CDocumentModelInstance& instance)
{
    CParagraphPointers paragraphs;
    // A page that is not compound is wrapped in a list of one, so that the same loop serves both
    // cases. Areas without a single column add nothing.
    const auto* compoundPage = FindModelInstance(instance, DMK_CompoundPageModel);
    for (const auto* part : compoundPage != nullptr ? GetParts(*compoundPage) : CInstanceParts{&instance}) {
        if (const auto* page = FindModelInstance<CSingleColumnDocumentModelInstance>(*part))
            paragraphs.AppendArray(CollectObjects<CParagraphDocumentModelObject>(page->GetTextColumn()));
    }
    return paragraphs;
}

const CParagraphDocumentModelObject* findParagraph(const CParagraphPointers& paragraphs, const auto& isWanted)
{
    // The first match in the order of the array wins, and the predicate sees nothing but the
    // rectangle.
    const auto paragraph =
        std::ranges::find_if(paragraphs, [&](const auto* candidate) { return isWanted(candidate->GetRect()); });
    return paragraph == paragraphs.end() ? nullptr : *paragraph;
}

// Notes as columns of the page

bool hasDrawnGutter(const CMultyColumnDocumentModelInstance& page)
{
    const auto& columns = page.GetColumns();
    for (int i = 1; i < columns.Size(); ++i) {
        // The gutter covers just the rows that both neighbours have. If they share none, or
        // overlap sideways, its rectangle is turned inside out and the pair is passed over.
        const CSRect &left = columns[i - 1]->GetRect(), &right = columns[i]->GetRect();
        const CSRect gutter(left.right, std::max(left.top, right.top), right.left, std::min(left.bottom, right.bottom));
        if (!gutter.IsEmpty() && HasSeparatorsInRect(*page.GetEnvironment()->GetContent(), gutter, true, SK_Gradient))
            return true;
    }
    return false;
}

// From 0 to 20.
int scoreAsColumns(
    const Vtl::CArray<const CTextColumnDocumentModelObject*>& notes, const CMultyColumnDocumentModelInstance& page)
{
    // More than nine tenths of both areas must be common, so a note that is merely inside a larger
    // column fails: with areas of 10000 and 12000 at most 10000 are common, and 100000 is not
    // above 108000.
    const auto isColumn = [&](const auto* note) {
        return std::ranges::any_of(page.GetColumns(), [note](const auto& column) {
            const long long common = GetArea(column->GetRect() & note->GetRect());
            return 10 * common > 9 * GetArea(column->GetRect()) && 10 * common > 9 * GetArea(note->GetRect());
        });
    };
    // Each column of notes that is matched brings 10, but a gradient in any of the gutters takes
    // away the whole score.
    const auto count = static_cast<int>(std::ranges::count_if(notes, isColumn));
    return count > 0 && !hasDrawnGutter(page) ? 10 * count : 0;
}

// Notes as parts of the text's lines

// One column of notes and a reading that has no such column.
class CNotesInText {
public:
    // Text is from the judged reading, textOfBody from the body of the other one. Both arrays and
    // the notes are kept by reference and have to outlive this object. The tallies are complete
    // when the constructor ends.
    CNotesInText(const CTextColumnDocumentModelObject& notes, bool isLeft, const CParagraphPointers& text,
        const CParagraphPointers& textOfBody)
        : notes(notes), isLeft(isLeft), text(text), textOfBody(textOfBody)
    {
        for (const auto& line : notes.CollectLines().Lines) {
            addLine(*line);
            ++linesCount;
        }
    }

    int Score() const;

private:
    void addLine(const CLineDocumentModelObject& note);
    const CLineDocumentModelObject* findWholeLine(const CLineDocumentModelObject& note) const;
    int measureGap(const CLineDocumentModelObject& note, const CLineDocumentModelObject& whole) const;
    bool isBesideStraightEdge(const CLineDocumentModelObject& note) const;
    CQuality rateAsText() const;
    int measureTextHeight() const;

    const CTextColumnDocumentModelObject& notes;
    const bool isLeft;
    const CParagraphPointers &text, &textOfBody;

    // The first counts the lines of the notes, the second just those that have judged text at
    // their height.
    int linesCount = 0, besideTextCount = 0;
    int inLinesCount = 0;      // that the text has as parts of its lines
    int joinedCount = 0;       // of these, those that are not simply the end of such a line
    int apartness = 0;         // what speaks for notes
    int closeness = 0;         // what speaks against them
    int smallestGap = INT_MAX; // to the rest of a line
};

void CNotesInText::addLine(const CLineDocumentModelObject& note)
{
    constexpr int outsideScore = 10, aloneScore = 2, wideGapScore = 7, longNoteScore = 3, closeScore = 6;
    const CSRect& rect = note.GetRect();
    const int height = note.GetHeight();
    // Where the judged reading has no text at this height, the note says nothing for or against
    // it. It still counts in linesCount and so lowers the share that rateAsText works with.
    if (findParagraph(text, [&](const CSRect& place) { return Intersects(GetRows(place), GetRows(rect)); }) == nullptr)
        return;
    ++besideTextCount;
    const auto* whole = findWholeLine(note);
    // There is text at this height, but no line of it holds the note: the strongest sign that the
    // note stands apart.
    if (whole == nullptr) {
        apartness += outsideScore;
        return;
    }
    ++inLinesCount;
    // Measured on the side where the text should go on. With a height of 20 and a line that ends
    // at 500, a note on the left that reaches 480 is the end: hardly anything can follow it.
    const bool isEnd =
        isLeft ? rect.right >= whole->GetRect().right - height : rect.left <= whole->GetRect().left + height;
    if (!isEnd)
        ++joinedCount;
    const int gap = measureGap(note, *whole);
    if (gap == -1) {
        apartness += aloneScore;
        return;
    }
    smallestGap = std::min(smallestGap, gap);
    // At a height of 20, a note on the right needs a gap of 31, or a straight edge beside it at
    // any gap. On the left a gap of 20 counts if the note is long. A gap below 10 speaks against
    // notes, and what lies between leaves both sums alone.
    if (!isLeft && (gap >= 3 * height / 2 + 1 || isBesideStraightEdge(note)))
        apartness += wideGapScore;
    else if (gap >= height && rect.Width() > 5 * rect.Height())
        apartness += longNoteScore;
    else if (gap < height / 2)
        closeness += closeScore;
}

// The line of the text that has the note in it. One of much larger print is none.
const CLineDocumentModelObject* CNotesInText::findWholeLine(const CLineDocumentModelObject& note) const
{
    const auto holdsNote = [&](const CSRect& rect) { return Contains(rect, note.GetRect()); };
    // Just the first paragraph that contains the note is searched.
    const auto* paragraph = findParagraph(text, holdsNote);
    if (paragraph == nullptr)
        return nullptr;
    // The line must be less than 1.4 times as high as the note: for a note of 20, at most 27. As
    // rectangles of neighbouring lines may overlap, its center must lie within the note's rows,
    // too.
    const auto line = std::ranges::find_if(paragraph->GetLines(), [&](const auto& candidate) {
        const int center = GetCenter(candidate->GetRange());
        return holdsNote(candidate->GetRect()) && 5 * candidate->GetHeight() < 7 * note.GetHeight() &&
               note.GetTop() <= center && center <= note.GetBottom();
    });
    return line == paragraph->GetLines().end() ? nullptr : &**line;
}

// To the nearest of the line's other words; -1: it has none on the side of the text.
int CNotesInText::measureGap(const CLineDocumentModelObject& note, const CLineDocumentModelObject& whole) const
{
    // Cuts the line down to what follows a note on the left or precedes one on the right. Words
    // that reach across the cut are not counted.
    CSRect rest = whole.GetRect();
    (isLeft ? rest.left : rest.right) = isLeft ? note.GetRect().right : note.GetRect().left;
    CSRect words;
    for (const auto& word : whole.GetFragments()) {
        if (Contains(rest, word->GetRect()))
            words |= word->GetRect();
    }
    return words.IsEmpty() ? -1 : GetHorzGap(words, note.GetRect());
}

// The text beside the notes ends where it should.
bool CNotesInText::isBesideStraightEdge(const CLineDocumentModelObject& note) const
{
    constexpr int maxGapInLineHeights = 5;
    // Looks at the body of the other reading, since a paragraph of the judged one may include the
    // note and then its edge proves nothing.
    const auto* paragraph = findParagraph(textOfBody, [&](const CSRect& rect) {
        return Intersects(GetRows(rect), GetRows(note.GetRect())) &&
               GetHorzGap(rect, note.GetRect()) <= maxGapInLineHeights * note.GetHeight();
    });
    // With fewer than three lines, an even edge may be chance.
    return paragraph != nullptr && paragraph->GetLines().Size() >= 3 && HasRightEdge(paragraph->GetAlignment());
}

int CNotesInText::Score() const
{
    if (besideTextCount == 0)
        return 0;
    // An average of 5 points for each joined line is enough if nothing speaks against notes: 4
    // joined lines need an apartness of 20. With none joined and no closeness, the condition holds
    // as well.
    if (2 * apartness >= 10 * joinedCount && closeness == 0)
        return 20;
    // Undecided: no line is joined, or the evidence for notes still leads by more than 2 points
    // for each joined line.
    if (joinedCount == 0 || 5 * (apartness - closeness) > 10 * joinedCount)
        return 0;
    // For example, 4 joined lines on the right with an apartness of 7 and a closeness of 12 give 7
    // - 12 - 10 = -15. On the left, up to 30 more are taken off.
    return apartness - closeness - 10 - (isLeft ? InterpolateByQuality(0, 30, rateAsText()) : 0);
}

// How likely notes on the left are the beginnings of the text's lines.
CQuality CNotesInText::rateAsText() const
{
    const CSRect& rect = notes.GetRect();
    const int lineHeight = notes.GetMeanLineHeight(), textHeight = measureTextHeight();
    // If no note has words beside it, smallestGap is still INT_MAX, and leaving here keeps it out
    // of the products below. The checks of the heights keep zero out of sizeRatio.
    if (lineHeight <= 0 || textHeight <= 0 || smallestGap > 3 * rect.Width())
        return CQuality::WorstQuality;

    const CPageContent& page = *notes.GetSource()->GetContent();
    // Stops short of the text, so that its own edge is not searched. With lines of 20, a gap of 60
    // gives a gutter of 50, and one of 24 gives 16.
    const int gutterWidth = std::max(smallestGap - lineHeight / 2, 2 * smallestGap / 3);
    const CSRect gutter(rect.right, rect.top, rect.right + gutterWidth, rect.bottom);
    CIntervals edges; // of filled areas that end here
    for (const CSeparatorVariant& edge : CollectSeparatorVariantsInRect(page, gutter, true, SK_Gradient))
        edges.Add(GetRows(edge.GetRect()));
    // Edges that share rows are united, or their common height would be counted twice.
    IntervalsSortAndUniteClose(edges, 0);
    int rulesLength = 0; // of rules from the notes to the text
    for (const CSeparatorVariant& rule : CollectSeparatorVariantsInRect(page, gutter, false, SK_Visible))
        rulesLength += std::max(rule.GetWidth(), rule.GetHeight());

    // A fraction, as whole numbers would turn 26 to 20 into 1 and hide the difference that the
    // ramp is to judge.
    const Vtl::rational sizeRatio(std::max(textHeight, lineHeight), std::min(textHeight, lineHeight));
    // Long rules from the notes to the text can carry the rating by themselves: with lines of 20,
    // they start to count at 140 and are enough at 200. Otherwise the notes should mostly be
    // within the text's lines, near the rest of them and of similar print, without filled areas
    // that end in the gutter along much of their height.
    return CalculateAscendingQuality(rulesLength, 7 * lineHeight, 10 * lineHeight) |
           (CalculateAscendingQuality(Vtl::rational(inLinesCount, linesCount), 0, {4, 5}) *
               CalculateDescendingQuality(smallestGap, 3 * lineHeight, 10 * lineHeight) *
               CalculateDescendingQuality(sizeRatio, 1, {13, 10}) *
               CalculateDescendingQuality(IntervalsTotalLength(edges), rect.Height() / 5, rect.Height() / 2));
}

// Of the paragraphs beside the notes, on average; 0: there are none.
int CNotesInText::measureTextHeight() const
{
    int sum = 0;
    // A paragraph has the same weight whatever its number of lines.
    for (const auto* paragraph : textOfBody)
        sum += paragraph->GetLineHeight();
    return textOfBody.empty() ? 0 : sum / textOfBody.Size();
}

}

int PenalizeLostNotes(
    const CDocumentModelContext&, const CDocumentModelInstance& judged, const CDocumentModelInstance& other)
{
    const auto* page = FindModelInstance<CMarginTextDocumentModelInstance>(other);
    // A judged reading that has margin text of its own is not voted on, even if its notes are
    // different ones.
    if (page == nullptr || FindModelInstance(judged, DMK_MarginTextModel) != nullptr)
        return 0;
    Vtl::CArray<const CTextColumnDocumentModelObject*> notes;
    for (const auto* column : {page->GetLeftMargin(), page->GetRightMargin()}) {
        if (column != nullptr)
            notes.Add(column);
    }
    // Decided here for good: the vote is 0 if no column matches, and never above it.
    if (const auto* columns = FindModelInstance<CMultyColumnDocumentModelInstance>(judged))
        return -scoreAsColumns(notes, *columns);
    const CParagraphPointers text = collectParagraphs(judged);
    if (text.empty())
        return 0;
    // The body alone, without the notes, so that its line heights and edges are those of the
    // running text.
    const CParagraphPointers textOfBody = collectParagraphs(page->GetMainInstance());
    int score = 0;
    // The comparison with the left margin tells the object on which side of the text its notes
    // are.
    for (const auto* column : notes)
        score += CNotesInText(*column, column == page->GetLeftMargin(), text, textOfBody).Score();
    return score;
}

}

/*
 * Weighs a table against a column of text in the same place; the higher the score, the more speaks
 * for the table. A CTableOverColumn is built for the pair and first takes the usual line height
 * and white of the column, by which it then judges all distances. Three sums are added: the
 * table's row boundaries against the objects of the column, its column boundaries against the
 * white in lines and in entries of tables of contents, and narrow paragraphs that could be cells.
 * It refers to the table and the column without owning them, so it must not outlive them.
 */
#include "Comparison/Text/TableOverColumn.h"

#include "Platform/Language/LanguageGroup.h"
#include "Text/Lists/BulletExpert.h"
#include "Text/Paragraphs/ParagraphDocumentModelObject.h"
#include "TextColumns/ColumnObjects.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Histogram.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

namespace {

class CTableOverColumn {
public:
    CTableOverColumn(const CTableDocumentModelObject& table, const CTextColumnDocumentModelObject& column);

    int ScoreNarrowParagraphs() const;
    int ScoreRows() const;
    int ScoreColumns() const;

private:
    using CVertSplitPoints = Vtl::CArray<const CSplitPoint*>;

    int scoreRowBoundary(const CSplitPoint& splitPoint, const CDocumentModelObject* object) const;
    int weighCutParagraph(const CSplitPoint& splitPoint, const CParagraphDocumentModelObject& paragraph) const;
    int weighWhiteCut(const CSplitPoint& splitPoint, const CParagraphDocumentModelObject& paragraph) const;
    int weighThickness(const CSplitPoint& splitPoint) const;
    bool isBetweenLines(const CSplitPoint& splitPoint, const CLineObjects& lines) const;
    int scoreLine(const CLineDocumentModelObject& line, const CVertSplitPoints& splitPoints) const;
    int scoreEntry(const CTableOfContentsDocumentModelObject::CEntry& entry, const CVertSplitPoints& splitPoints) const;

    const CSRect& tableRect; // with its captions
    const CTableStructure& table;
    const CTextColumnDocumentModelObject& column;
    const CPageContent& page;
    const int lineHeight, lineGap; // the usual ones of the column; -1: unknown
    // From 1 for a table of the best quality to 8 for one of the worst. Two of the table models
    // get 1 whatever their quality.
    const int weight;              // of a boundary that cuts through a paragraph: more if the table is doubtful
    const int usualWhite;          // between lines
};

CTableOverColumn::CTableOverColumn(const CTableDocumentModelObject& table, const CTextColumnDocumentModelObject& column)
    : tableRect(table.GetRect()),
      table(*table.GetTable().Structure),
      column(column),
      page(*column.GetSource()->GetContent()),
      lineHeight(column.GetMeanLineHeight()),
      lineGap(column.GetMeanInterlineGap()),
      weight(this->table.GetModel() == TM_DigitBody || this->table.GetModel() == TM_FilledLines
                 ? 1
                 : InterpolateByQuality(1, 8, !std::max(this->table.GetQuality(), CQuality::WorstQuality))),
      usualWhite(lineGap == -1 ? lineHeight * 3 / 4 : std::min(lineHeight, lineGap))
{
}

// They look like cells.
int CTableOverColumn::ScoreNarrowParagraphs() const
{
    const int width = column.GetRect().Width();
    int score = 0;
    for (const auto* paragraph : CollectObjects<CParagraphDocumentModelObject>(column)) {
        // In a column 800 wide, a paragraph up to 199 wide brings a point for each of its lines,
        // and one from 401 on brings none.
        if (Contains(tableRect, paragraph->GetRect()))
            score += InterpolateByQuality(0, paragraph->GetLines().Size(),
                CalculateDescendingQuality(paragraph->GetRect().Width(), width / 4 - 1, width / 2 + 1));
    }
    return score;
}

int CTableOverColumn::ScoreRows() const
{
    const CDocumentModelObjects& objects = column.GetObjects();
    auto object = objects.begin();
    int score = 0;
    // One pass is enough, provided that boundaries and objects both run from top to bottom: an
    // object that ends above this boundary ends above the later ones, too. A boundary that meets a
    // table of the column itself is left out.
    for (const CTableSplitPoint* splitPoint : table.GetGrid().GetWithBorders(false)) {
        while (object != objects.end() && (*object)->GetRect().bottom < splitPoint->GetPosition())
            ++object;
        if (object == objects.end() || (*object)->GetType() != DMOT_Table)
            score += scoreRowBoundary(*splitPoint->SplitPoint, object == objects.end() ? nullptr : &**object);
    }
    return score;
}

// The object is the first one that reaches down to the boundary; null: there is none.
int CTableOverColumn::scoreRowBoundary(const CSplitPoint& splitPoint, const CDocumentModelObject* object) const
{
    constexpr int leaderPenalty = 8, blackScore = 6, dottedScore = 2, gradientScore = 1, besidePenalty = 2;
    const CSRect &rect = splitPoint.GetRect(), &place = column.GetRect();
    // Boundaries above or below the column say nothing about it.
    if (!Intersects(GetRows(rect), GetRows(place)))
        return 0;
    // A boundary beside the column, or one so short that it lies entirely inside, does not frame
    // the text and costs a little.
    if (!Intersects(GetColumns(rect), GetColumns(place)) || Contains(place, rect))
        return -besidePenalty;

    const auto* paragraph = dynamic_cast<const CParagraphDocumentModelObject*>(object);
    const bool isCut = paragraph != nullptr && paragraph->GetRect().top <= splitPoint.GetPosition() &&
                       splitPoint.GetPosition() < paragraph->GetRect().bottom;
    // White alone never earns points: it costs something where it cuts a paragraph, and is
    // otherwise ignored.
    if (!splitPoint.IsExplicit())
        return isCut ? -weighWhiteCut(splitPoint, *paragraph) : 0;

    // A boundary that is ruled or made by the line of an object may pass through a paragraph at no
    // cost.
    int score =
        isCut && !splitPoint.HasType(SPT_Ruled | SPT_ObjectLine) ? -weighCutParagraph(splitPoint, *paragraph) : 0;
    CSplitPointTypes types;
    for (const CSplitPointPiece& piece : splitPoint.GetPieces()) {
        if (!Intersects(GetColumns(piece.Rect), GetColumns(place)))
            continue;
        // Dots inside a table of contents are taken for the leader of an entry. They cost 8 and
        // are kept out of types, so that they can't earn the score of a dotted separator as well.
        const bool isLeader = object != nullptr && object->GetType() == DMOT_TableOfContents &&
                              piece.Type.Has(SPT_DottedSeparator) &&
                              Contains(GetColumns(object->GetRect()), GetColumns(piece.Rect));
        if (isLeader)
            score -= leaderPenalty;
        else
            types |= piece.Type;
    }
    // The strongest type alone counts: black and dotted pieces together bring 6, not 8. With a
    // leader in the same boundary, 6 - 8 = -2 remains.
    return score + (types.Has(SPT_BlackSeparator)         ? blackScore
                       : types.Has(SPT_DottedSeparator)   ? dottedScore
                       : types.Has(SPT_GradientSeparator) ? gradientScore
                                                          : 0);
}

int CTableOverColumn::weighCutParagraph(
    const CSplitPoint& splitPoint, const CParagraphDocumentModelObject& paragraph) const
{
    const int position = splitPoint.GetPosition();
    const bool isThroughLine = std::ranges::any_of(paragraph.GetLines(),
        [position](const auto& line) { return line->GetTop() <= position && position < line->GetBottom(); });
    // A cut through a line of print costs the full weight, whereas between two lines it depends on
    // how thick the boundary is.
    return isThroughLine ? weight : weighThickness(splitPoint);
}

int CTableOverColumn::weighWhiteCut(const CSplitPoint& splitPoint, const CParagraphDocumentModelObject& paragraph) const
{
    // Without the usual height and gap, the white can't be judged.
    if (lineHeight == -1 || lineGap == -1)
        return 0;
    // Without ruled borders, the white is all that makes the row, so its thickness counts in full.
    // In a ruled grid it costs half, or nothing where it fits the lines.
    if (!table.GetGrid().HasRuledBorders())
        return weighThickness(splitPoint);
    return isBetweenLines(splitPoint, paragraph.GetLines()) ? 0 : weighThickness(splitPoint) / 2;
}

// White that is no thicker than between lines makes no row.
int CTableOverColumn::weighThickness(const CSplitPoint& splitPoint) const
{
    // With a usual white of 18, a boundary up to 5 high costs the full weight and one of 19
    // nothing.
    return InterpolateByQuality(
        0, weight, CalculateDescendingQuality(splitPoint.GetRect().Height(), usualWhite / 3 - 1, usualWhite + 1));
}

// In a ruled table such a boundary parts the lines of its rows.
bool CTableOverColumn::isBetweenLines(const CSplitPoint& splitPoint, const CLineObjects& lines) const
{
    const CSInterval rows = GetRows(splitPoint.GetRect());
    // The boundary lies within the rows of a line or takes in a whole line.
    if (std::ranges::any_of(lines,
            [&](const auto& line) { return Contains(line->GetRange(), rows) || Contains(rows, line->GetRange()); }))
        return true;
    const auto areAround = [&](const auto& line, const auto& next) {
        return line->GetBottom() < rows.end && next->GetTop() > rows.start;
    };
    // The first pair of neighbours that the boundary lies between or reaches into; if there is
    // none, it does not part lines.
    const auto line = std::ranges::adjacent_find(lines, areAround);
    if (line == lines.end())
        return false;
    const CLineDocumentModelObject &upper = **line, &lower = **std::next(line);
    const auto isCut = [&](const auto& cut) { return 2 * GetOverlap(cut.GetRange(), rows) > cut.GetHeight(); };
    const auto isWide = [&](const auto& wide) { return wide.GetRect().Width() > column.GetRect().Width() * 7 / 10; };
    // Either the boundary covers more than half the height of one of the lines, or both are wide:
    // in a column 1000 wide, more than 700.
    return isCut(upper) || isCut(lower) || (isWide(upper) && isWide(lower));
}

int CTableOverColumn::ScoreColumns() const
{
    // The widths of white are measured in line heights, so nothing can be said without one.
    if (lineHeight == -1)
        return 0;
    CVertSplitPoints splitPoints;
    for (const CTableSplitPoint* splitPoint : table.GetGrid().GetVertical()) {
        // A boundary that is partly or wholly outside the column can't part its lines.
        if (Contains(GetColumns(column.GetRect()), GetColumns(splitPoint->SplitPoint->GetRect())))
            splitPoints.Add(splitPoint->SplitPoint);
    }
    if (splitPoints.empty())
        return 0;

    // Uses the rectangle of the grid, not tableRect, which includes the captions: their lines are
    // not cut by column boundaries.
    const auto isInRows = [&](const CSRect& rect) { return Contains(GetRows(table.GetRect()), GetRows(rect)); };
    const auto [lines, entries] = column.CollectLines();
    int score = 0;
    for (const auto& line : lines) {
        if (isInRows(line->GetRect()))
            score += scoreLine(*line, splitPoints);
    }
    // An entry has a gap before its right part anyway, so a single boundary would prove little.
    if (splitPoints.Size() > 1) {
        for (const auto& entry : entries) {
            // One part of the entry within the rows of the grid is enough.
            if (isInRows(entry.LeftLine->GetRect()) || isInRows(entry.RightLine->GetRect()) ||
                (!entry.Leader.IsEmpty() && isInRows(entry.Leader.GetRect())))
                score += scoreEntry(entry, splitPoints);
        }
    }
    return score;
}

// The widest white that the boundary reaches into or ends at.
int measureWhite(const Vtl::CArray<int>& profile, int profileStart, CSInterval boundary)
{
    // The runs count from the start of the profile and are shifted to page coordinates first. With
    // a start of 100, a run from 40 to 60 is the white from 140 to 160: a boundary from 130 to 140
    // touches it and counts, one from 160 to 170 doesn't. The result is 0 if the boundary meets no
    // white.
    int width = 0;
    for (const CSInterval& white : HistogramFindZeroRuns(profile, 0, profile.Size())) {
        if (white.start + profileStart <= boundary.end && boundary.start < white.end + profileStart)
            width = std::max(width, white.Length());
    }
    return width;
}

// From -5 to 5.
int CTableOverColumn::scoreLine(const CLineDocumentModelObject& line, const CVertSplitPoints& splitPoints) const
{
    constexpr int maxScore = 5;
    const CSInterval extent = GetColumns(line.GetRect());
    CVertSplitPoints crossing;
    for (const CSplitPoint* splitPoint : splitPoints) {
        // Boundaries that are not wholly within the line's extent don't cut it and have no say.
        if (Contains(extent, GetColumns(splitPoint->GetRect())))
            crossing.Add(splitPoint);
    }
    if (crossing.empty())
        return 0;

    // Dotted separators fill the profile just as words do, so that a row of dots is not mistaken
    // for white. What sticks out of the line's rectangle is left out.
    CProfileBuilder builder(extent);
    const auto addObjects = [&](const auto& objects) {
        for (const auto* object : CollectObjectsInRect(objects, line.GetRect())) {
            if (Contains(line.GetRect(), object->GetRect()))
                builder.Add(GetColumns(object->GetRect()));
        }
    };
    addObjects(*page.WordFragments);
    addObjects(*page.DottedSeparators[false]);
    addObjects(*page.DottedSeparators[true]);
    const Vtl::CArray<int> profile = builder.Build();

    // If just one word starts before the boundary and it looks like a bullet, the white behind it
    // belongs to a list and is no sign of a table.
    const auto isBehindBullet = [&, bullets = CBulletExpert(page, std::max(line.GetHeight(), 1))](
                                    const CSplitPoint& splitPoint) {
        const auto& words = line.GetFragments();
        const auto isBefore = [&](const auto& word) { return word->GetRect().left < splitPoint.GetPosition(); };
        return std::ranges::count_if(words, isBefore) == 1 &&
               bullets.IsBulletLike(**std::ranges::find_if(words, isBefore));
    };
    const int group = column.GetSource()->GetLanguageInfo()->GetLanguageGroup();
    // Thai and Burmese don't put spaces between words as a rule, so a space within a sentence may
    // be wide; twice the white is asked for.
    const int wide = (group == Glossaro::LG_Thai || group == Glossaro::LG_Burmese ? 4 : 2) * lineHeight;
    int score = 0;
    for (const CSplitPoint* splitPoint : crossing) {
        if (isBehindBullet(*splitPoint))
            continue;
        const int white = measureWhite(profile, extent.start, GetColumns(splitPoint->GetRect()));
        // With lines of 20 in most scripts, white of 40 gives the full 4. As white is never
        // negative and the ramp starts at -20, even a boundary through a word doesn't get the
        // worst vote. If the table has a single boundary, 4 is reached only at 80.
        const int vote = InterpolateByQuality(-4, 4, CalculateAscendingQuality(white, -lineHeight, wide));
        // A single boundary may as well part a list from its numbers, so more is asked for.
        score += splitPoints.Size() == 1 && vote > 0
                     ? InterpolateByQuality(0, vote, CalculateAscendingQuality(white, lineHeight, 2 * wide))
                     : vote;
    }
    // Keeps a line that many boundaries cross from outweighing the other lines.
    return std::clamp(score, -maxScore, maxScore);
}

// From -4 to 8 for each boundary.
int CTableOverColumn::scoreEntry(
    const CTableOfContentsDocumentModelObject::CEntry& entry, const CVertSplitPoints& splitPoints) const
{
    // Covers the width of the whole column, since the boundaries were chosen by it. Both lines and
    // the leader go in as solid blocks, so the gaps between words don't count as white.
    const CSInterval extent = GetColumns(column.GetRect());
    CProfileBuilder builder(extent);
    builder.Add(GetColumns(entry.LeftLine->GetRect()));
    builder.Add(GetColumns(entry.RightLine->GetRect()));
    if (!entry.Leader.IsEmpty())
        builder.Add(GetColumns(entry.Leader.GetRect()));
    const Vtl::CArray<int> profile = builder.Build();
    int score = 0;
    for (const CSplitPoint* splitPoint : splitPoints) {
        const int white = measureWhite(profile, extent.start, GetColumns(splitPoint->GetRect()));
        // Here the ramp starts at 0, so a boundary that meets no white costs the full 4. With
        // lines of 20, white of 40 brings 8. The sum is not limited and grows with the number of
        // boundaries.
        score += InterpolateByQuality(-4, 8, CalculateAscendingQuality(white, 0, 2 * lineHeight));
    }
    return score;
}

}

int ScoreTableOverColumn(const CTableDocumentModelObject& table, const CTextColumnDocumentModelObject& column)
{
    // Has to come first: ScoreRows would otherwise take off points for row boundaries beside a
    // column that the table doesn't even touch.
    if (!Intersects(GetColumns(table.GetRect()), GetColumns(column.GetRect())))
        return 0;
    const CTableOverColumn pair(table, column);
    return pair.ScoreRows() + pair.ScoreColumns() + pair.ScoreNarrowParagraphs();
}

}

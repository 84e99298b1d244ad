/*
 * Counts the lines that face each other in neighbouring columns and turns the counts into a
 * quality. Tables and pictures are converted into lines by the height they share with their
 * neighbours, while the lines of paragraphs are paired in a walk down both columns. The counts of
 * all column pairs are added up before they are rated, so short columns can make up for each
 * other.
 */
#include "MultiColumn/Quality/NeighbourLines.h"

#include "MultiColumn/Quality/NeighboursWalk.h"
#include "Text/Paragraphs/ParagraphDocumentModelObject.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

namespace {

using CColumn = CTextColumnDocumentModelObject;
using CLine = CLineDocumentModelObject;

struct CLinesCounts {
    // Parted is never more than All, because whatever adds to it adds to All as well.
    int Parted = 0, All = 0;
};

// Where both columns have lines, the region's text height stands for that of the left one.
int getLineHeight(const CColumn& left, const CColumn& right, int textHeight)
{
    if (right.GetMeanLineHeight() == -1)
        return left.GetMeanLineHeight() == -1 ? textHeight : left.GetMeanLineHeight();
    return left.GetMeanLineHeight() == -1 ? right.GetMeanLineHeight() : std::min(textHeight, right.GetMeanLineHeight());
}

// How far tables, pictures and the like stand side by side with each other or with text.
int sumObjectsOverlap(const CColumn& left, const CColumn& right)
{
    int sum = 0;
    WalkNeighbours(left.GetObjects(), right.GetObjects(), [&](const auto& leftObject, const auto& rightObject) {
        // Two paragraphs are left out here, as their lines are counted one by one.
        if (leftObject.GetType() != DMOT_Paragraph || rightObject.GetType() != DMOT_Paragraph)
            sum += GetVertOverlap(leftObject.GetRect(), rightObject.GetRect());
    });
    return sum;
}

CLineObjects collectParagraphLines(const CColumn& column)
{
    // Follows the order of the column's objects, as the walk needs its lines from top to bottom.
    CLineObjects lines;
    for (const auto& object : column.GetObjects()) {
        if (const auto* paragraph = dynamic_cast<const CParagraphDocumentModelObject*>(&*object))
            lines.AppendArray(paragraph->GetLines());
    }
    return lines;
}

// An incut that reaches into the column stands between the line and the next column.
bool isLineBlocked(const CSRect& line, const CAnalyzedIncuts& incuts, const CSRect& column, TSide side)
{
    return std::ranges::any_of(incuts, [&](const CAnalyzedIncut& incut) {
        const CSRect& rect = incut.Incut.Rect;
        // An incut that lies wholly in the gap doesn't touch the column and blocks nothing.
        return Intersects(rect, column) && GetVertOverlap(rect, line) > 0 &&
               (side == S_Right ? rect.left > line.right : rect.right < line.left);
    });
}

// Wider than any between their words, and not just the space between two words.
bool areLinesParted(const CLine& left, const CLine& right)
{
    const int gap = right.GetRect().left - left.GetRect().right;
    const int maxSpace = std::max(left.GetMaxSpace(), right.GetMaxSpace());
    if (maxSpace > gap)
        return false;
    if (gap > 2 * maxSpace)
        return true;
    return gap >= 2 * std::min(left.GetRect().Height(), right.GetRect().Height()) &&
           2 * gap >= 3 * right.GetMedianSpace();
}

CLinesCounts countLines(const CColumn& left, const CColumn& right, const CAnalyzedIncuts& incuts, int textHeight)
{
    const int lineHeight = getLineHeight(left, right, textHeight);
    if (lineHeight == 0)
        return {};
    // An overlap of 250 pixels with lines of 20 counts as 12 lines, all of them parted.
    const int objectsLines = sumObjectsOverlap(left, right) / lineHeight;
    CLinesCounts counts{objectsLines, objectsLines};
    WalkNeighbours(
        collectParagraphLines(left), collectParagraphLines(right), [&](const CLine& leftLine, const CLine& rightLine) {
            if (GetVertOverlap(leftLine.GetRect(), rightLine.GetRect()) == 0 ||
                isLineBlocked(leftLine.GetRect(), incuts, left.GetRect(), S_Right) ||
                isLineBlocked(rightLine.GetRect(), incuts, right.GetRect(), S_Left))
                return;
            // Pairs are counted, not lines: a tall line beside two short ones may count twice.
            ++counts.All;
            counts.Parted += areLinesParted(leftLine, rightLine);
        });
    return counts;
}

}

CQuality CalculateNeighbourLinesQuality(const CColumnsStructure& structure, int textHeight)
{
    CLinesCounts sum;
    for (int i = 1; i < structure.Columns.Size(); ++i) {
        const CLinesCounts counts =
            countLines(*structure.Columns[i - 1], *structure.Columns[i], structure.Incuts, textHeight);
        sum.Parted += counts.Parted;
        sum.All += counts.All;
    }
    constexpr CQuality tooFew(512);
    const auto rate = [&](CQuality quality) {
        // Lifts the quality to start from tooFew, so that few lines lower the result but don't
        // ruin it. Subtracting the half rounds odd values up.
        return CQuality(tooFew.Value() + quality.Value() - quality.Value() / 2);
    };
    // Either count is enough: 8 parted pairs do as well as 15 of any kind.
    return std::max(rate(CalculateAscendingQuality(sum.Parted, 2, 8)), rate(CalculateAscendingQuality(sum.All, 5, 15)));
}

}

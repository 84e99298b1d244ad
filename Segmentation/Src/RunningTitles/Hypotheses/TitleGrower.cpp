/*
 * Extends a header downwards or a footer upwards, one candidate line per call. Line count,
 * duplicates, inversion and reach rule a candidate out first. It is then taken either because it
 * lies mostly within the title's rectangle or because it passes the tests of height, distance,
 * shape, rules and alignment together. An accepted line enlarges the rectangle and may narrow the
 * alignments still allowed, so the outcome depends on the order in which lines are offered.
 */
#include "RunningTitles/Hypotheses/TitleGrower.h"

#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

CSRect CTitleGrower::GetSearchRect() const
{
    constexpr int reachInLineHeights = 10;
    const int reach = reachInLineHeights * title.GetMeanLineHeight();
    const CSRect& rect = title.GetRect();
    return title.Side == S_Top ? CSRect(rect.left, rect.top, rect.right, rect.bottom + reach)
                               : CSRect(rect.left, rect.top - reach, rect.right, rect.bottom);
}

bool CTitleGrower::TryAddLine(const CLineFragment& line, const CLineFragment* nextLine)
{
    constexpr int maxLines = 5;
    if (title.Lines.Size() == maxLines || std::ranges::find(title.Lines, &line) != title.Lines.end() ||
        line.IsInverted != title.IsInverted || !Intersects(line.CalculateRoughKernelRect(), GetSearchRect()))
        return false;

    // The alignment test comes last because it changes state: a line turned down by another test
    // must not settle the alignment of the title. A line that is mostly inside skips these tests
    // and leaves the alignment as it was.
    const bool continuesTitle =
        isMostlyInside(line) || (hasSimilarHeight(line) && isClose(line, nextLine) && !isSingleCharacter(line) &&
                                    !isBesideSeparator(line) && fitsAlignment(line));
    if (continuesTitle) {
        title.SetRect(title.GetRect() | line.GetRect());
        title.Lines.Add(&line);
    }
    return continuesTitle;
}

bool CTitleGrower::isMostlyInside(const CLineFragment& line) const
{
    return 3 * GetArea(line.GetRect() & title.GetRect()) > 2 * GetArea(line.GetRect());
}

bool CTitleGrower::hasSimilarHeight(const CLineFragment& line) const
{
    // With a title height of 20, kernel heights from 14 to 29 pass: 3 * 20 > 2 * 29 and 2 * 20 < 3
    // * 14.
    const int own = title.GetMeanLineHeight(), other = line.CalculateRoughKernelRect().Height();
    return 3 * own > 2 * other && 2 * own < 3 * other;
}

// Closer than the text behind the line, unless it all but touches the title.
bool CTitleGrower::isClose(const CLineFragment& line, const CLineFragment* nextLine) const
{
    const int height = title.GetMeanLineHeight();
    const int gap = GetVertGap(line.GetRect(), title.GetRect());
    if (area.IsSourceText ? 5 * gap > 4 * height : 2 * gap > 3 * height)
        return false;
    // With heights of 20 and a gap of 12 to the title, the next line must be more than 6 away: at
    // 7, 12 < 14 holds. A gap of 6 is below a third of the height, so there the next line does not
    // matter.
    return 3 * gap < std::min(line.GetRect().Height(), height) || nextLine == nullptr ||
           gap < 2 * GetVertGap(line.GetRect(), nextLine->GetRect());
}

// Of hieroglyphic text, whose characters are square.
bool CTitleGrower::isSingleCharacter(const CLineFragment& line) const
{
    const int width = line.GetRect().Width(), height = line.GetRect().Height();
    return area.IsHieroglyphic && 3 * width > 2 * height && 2 * width < 3 * height;
}

// A vertical rule that runs along the line only belongs to a frame or a table there.
bool CTitleGrower::isBesideSeparator(const CLineFragment& line) const
{
    const CSRect whole = line.GetRect() | title.GetRect();
    return std::ranges::any_of(
        CollectObjectsInRect(*area.GetContent().BlackSeparators[true], whole), [&](const CBlackSeparator* separator) {
            const CSRect& rule = separator->GetRect();
            return Contains(GetColumns(whole), GetColumns(rule)) &&
                   Intersects(GetRows(rule), GetRows(line.GetRect())) &&
                   !Intersects(GetRows(rule), GetRows(title.GetRect()));
        });
}

// The second line decides which edges the lines of a title have in common, and all others keep to it.
bool CTitleGrower::fitsAlignment(const CLineFragment& line)
{
    const int rulesCount = countRulesBetween(line);
    if (!hasAlignedLines) {
        const bool isUnderRuledHeader = title.Side == S_Top && rulesCount == 1 &&
                                        GetVertGap(line.GetRect(), title.GetRect()) <= title.GetMeanLineHeight();
        if (isUnderRuledHeader || (title.Side == S_Bottom && rulesCount == 0 && isHangingOverFooter(line))) {
            hasAlignedLines = true;
            // With no alignment left, later lines can join only by lying mostly inside.
            alignments = {};
            return true;
        }
    }

    const CAlignments shared = getAlignments(line) & alignments;
    if (rulesCount > 0 || shared.IsEmpty())
        return false;
    hasAlignedLines = true;
    // Sharing both edges leaves the choice open, and a later line can still narrow it. Otherwise
    // one alignment is fixed, left before right before centre: if left edge and centre are shared,
    // LeftEdges stays, and a common centre alone is no longer enough for the next line.
    if (alignments == anyAlignment && !(shared.Has(LeftEdges) && shared.Has(RightEdges)))
        alignments = shared.Has(LeftEdges) ? LeftEdges : shared.Has(RightEdges) ? RightEdges : Centers;
    return true;
}

// As the first line of a footnote does: its number stands out to the left, and a word begins where the next line does.
bool CTitleGrower::isHangingOverFooter(const CLineFragment& line) const
{
    const int height = title.GetMeanLineHeight(), left = title.GetRect().left;
    const int overhang = left - line.GetRect().left;
    // At a height of 20 the line must stand out by 40 to 100, and a word must begin less than 20
    // from the title's left edge.
    return 2 * height <= overhang && overhang <= 5 * height &&
           std::ranges::any_of(line.GetWordFragments(),
               [&](const auto& word) { return std::abs(word->GetRect().left - left) < height; });
}

CTitleGrower::CAlignments CTitleGrower::getAlignments(const CLineFragment& line) const
{
    const CSRect &own = title.GetRect(), &other = line.GetRect();
    const int tolerance = title.GetMeanLineHeight();
    CAlignments found;
    if (std::abs(own.left - other.left) < tolerance)
        found |= LeftEdges;
    if (std::abs(own.right - other.right) < tolerance)
        found |= RightEdges;
    if (std::abs(GetCenterX(own) - GetCenterX(other)) < tolerance)
        found |= Centers;
    return found;
}

// Where line and title share rows, only rules count that run on above and below them.
int CTitleGrower::countRulesBetween(const CLineFragment& line) const
{
    const CSRect &own = title.GetRect(), &other = line.GetRect();
    // Title rows 80..100 and line rows 120..140 give a strip with rows 100..120, limited to the
    // columns both share.
    const CSRect between(std::max(own.left, other.left), std::min(own.bottom, other.bottom),
        std::min(own.right, other.right), std::max(own.top, other.top));
    return CollectObjectsInRect(*area.GetContent().BlackSeparators[false], between).Size();
}

}

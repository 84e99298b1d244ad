/*
 * Rates how much drawn and dotted rules split a text column, starting at the best quality and
 * multiplying in a penalty for each rule in the column's rectangle. For both kinds, countCrossings
 * sums up which lines have text left and right of the rule, and a rating function turns these sums
 * into the certainty of a divider; its complement is the penalty. Drawn rules are excused as far
 * as handwriting covers them, dotted ones if their dots belong to the lines. The walk relies on
 * lines ordered by their bottom, which GetLinesEndingBelow searches by bisection.
 */
#include "Platform/Language/LanguageGroup.h"
#include "TextColumns/Quality/ColumnCuts.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

#include <ranges>

// How badly drawn and dotted rules cut a column. What counts is on how many lines there is text left and right of a
// rule, and with few of them how far it runs beside them.

namespace Velmora {

namespace {

using CFragments = CLineDocumentModelObject::CFragments;

struct CLineCrossings {
    int LeftOnly = 0, RightOnly = 0, Both = 0; // numbers of lines with text there
    int Overlap = 0, Heights = 0;              // sums over these lines, in pixels

    // Lines with text on one side only count in pairs, a left one with a right one. With LeftOnly
    // 5, RightOnly 2 and Both 1 there are 3 cuts.
    int GetCutsCount() const { return std::min(LeftOnly, RightOnly) + Both; }
    // Needs at least one counted line, or it divides by zero. The callers ask only when
    // GetCutsCount() is 1, which implies one.
    int GetMeanHeight() const { return static_cast<int>(Vtl::RoundDiv(Heights, LeftOnly + RightOnly + Both)); }
};

// Whether a rule or a piece of it goes on above or below the line.
bool reachesBeyond(const CSRect& rule, const CRasterObjectInfo* pieces, const CSRect& line)
{
    // Without pieces, as for dotted rules, each line passes. With them, a rule that ends within
    // the line needs a piece that sticks out of it; otherwise it may be just strokes of the line's
    // own letters.
    if (pieces == nullptr || (rule.top < line.top && line.bottom < rule.bottom))
        return true;
    return std::ranges::any_of(pieces->Components, [&](const auto& piece) {
        const CSRect& rect = piece->GetRect();
        return GetVertOverlap(rect, line) > 0 && (rect.top < line.top || line.bottom < rect.bottom);
    });
}

// Fragments narrower than the least width are no proof of text.
bool hasTextLeftOf(const CSRect& rule, const CLineDocumentModelObject& line, int minWidth)
{
    // A line wholly on one side is decided by its rectangle alone, however narrow its fragments
    // are.
    if (line.GetRect().right <= rule.left || line.GetRect().left >= rule.right)
        return line.GetRect().right <= rule.left;
    for (const auto& fragment : line.GetFragments()) {
        const CSRect& rect = fragment->GetRect();
        // Fragments are taken to stand from left to right, so none after this one can begin before
        // the rule.
        if (rect.left >= rule.right)
            return false;
        if (rect.Width() >= minWidth && rule.left - rect.left > minWidth)
            return true;
    }
    return false;
}

bool hasTextRightOf(const CSRect& rule, const CLineDocumentModelObject& line, int minWidth)
{
    if (line.GetRect().right <= rule.left || line.GetRect().left >= rule.right)
        return line.GetRect().left >= rule.right;
    // Mirrors hasTextLeftOf: starts at the right end and stops at the first fragment that ends
    // before the rule.
    for (const auto& fragment : line.GetFragments() | std::views::reverse) {
        const CSRect& rect = fragment->GetRect();
        if (rect.right <= rule.left)
            return false;
        if (rect.Width() >= minWidth && rect.right - rule.right > minWidth)
            return true;
    }
    return false;
}

CLineCrossings countCrossings(
    const CTextColumnDescription& text, const CSRect& rule, const CRasterObjectInfo* pieces, int resolution)
{
    CLineCrossings result;
    // With top - 1, a line whose bottom equals the top of the rule is still let in.
    for (const auto& line : GetLinesEndingBelow(text.Lines, rule.top - 1)) {
        if (line->GetTop() > rule.bottom)
            break;
        if (!reachesBeyond(rule, pieces, line->GetRect()))
            continue;
        const int minWidth = std::min(PointsToPixels(4, resolution), line->GetHeight());
        const bool isLeft = hasTextLeftOf(rule, *line, minWidth), isRight = hasTextRightOf(rule, *line, minWidth);
        if (!isLeft && !isRight)
            continue;
        ++(isLeft && isRight ? result.Both : isLeft ? result.LeftOnly : result.RightOnly);
        result.Overlap += GetVertOverlap(rule, line->GetRect());
        result.Heights += line->GetHeight();
    }
    return result;
}

// How surely a drawn rule divides columns.
CQuality rateBlackDivider(const CBlackSeparator& rule, const CLineCrossings& crossings, int languageGroup)
{
    const int count = crossings.GetCutsCount();
    if (count == 0)
        return CQuality::WorstQuality;
    if (count == 1) {
        const int height = crossings.GetMeanHeight();
        const bool isTolerant = Glossaro::IsHieroglyphicLanguageGroup(languageGroup);
        // A single cut proves little, so the rule must also run far beside the counted lines. With
        // a mean height of 20 pixels the certainty grows between 20 and 60 pixels of overlap, in
        // hieroglyphic scripts between 80 and 160.
        return rule.Quality * CalculateAscendingQuality(
                                  crossings.Overlap, (isTolerant ? 4 : 1) * height, (isTolerant ? 8 : 3) * height);
    }
    // 2, 3 and 4 cuts give 1/3, 2/3 and all of the rule's own quality.
    if (count <= 4)
        return rule.Quality * QualityOfRatio(count - 1, 3);
    // From 5 cuts on the number speaks for itself: 8 or more make the divider certain even if the
    // rule is of poor quality.
    return rule.Quality | QualityOfRatio(std::min(count, 8) - 4, 4);
}

CQuality rateDottedDivider(const CDottedSeparator& rule, const CLineCrossings& crossings)
{
    const int count = crossings.GetCutsCount();
    if (count == 0)
        return CQuality::WorstQuality;
    if (count == 1) {
        const int height = crossings.GetMeanHeight();
        return CalculateAscendingQuality(crossings.Overlap, height, 2 * height);
    }
    // 2 cuts give 1/3 of the rule's quality, 4 or more all of it. Unlike with drawn rules, many
    // cuts can't make up for a poor rule.
    return rule.Quality * QualityOfRatio(std::min(count, 4) - 1, 3);
}

// What a pen wrote, it may have struck out.
CQuality getHandwrittenShare(const CBlackSeparator& rule, const CTextColumnDescription& text)
{
    long long area = 0;
    for (const auto& mark : text.HandwrittenMarks) {
        if (Intersects(mark->GetRect(), rule.GetRect()))
            area += GetAreaInRegion(rule, mark->GetRegion());
    }
    const long long ruleArea = GetArea(rule.GetRect());
    // Marks that overlap are summed twice, hence the cap at the rule's area.
    return QualityOfRatio(std::min(area, ruleArea), ruleArea);
}

// Each dot has to lie, give or take a pixel, within the height of the first line that shares rows
// with it. One dot between two lines is enough for a no, and so are unknown dots.
bool isLeader(const CDottedSeparator& rule, const CLineObjects& lines)
{
    constexpr int tolerance = 1;
    return rule.Dots != nullptr && std::ranges::all_of(*rule.Dots, [&](const auto& dot) {
        const CSInterval rows = GetRows(dot->GetRect());
        const auto line = std::ranges::find_if(
            lines, [&](const auto& candidate) { return Intersects(GetRows(candidate->GetRect()), rows); });
        return line != lines.end() && (*line)->GetRect().top - tolerance <= rows.start &&
               rows.end <= (*line)->GetRect().bottom + tolerance;
    });
}

}

CLineSpan GetLinesEndingBelow(const CLineObjects& lines, int y)
{
    // A line whose bottom is y itself is left out.
    return {std::ranges::upper_bound(lines, y, {}, [](const auto& line) { return line->GetBottom(); }), lines.end()};
}

CQuality RateBlackCuts(const CTextColumnDescription& text, const Corvaine::IPageObjects& page)
{
    const CPageContent& content = *page.GetContent();
    CQuality quality = CQuality::BestQuality;
    for (const CBlackSeparator* rule : CollectObjectsInRect(*content.BlackSeparators[1], text.Rect)) {
        const CLineCrossings crossings =
            countCrossings(text, rule->GetRect(), rule->RasterInfo, content.GetResolution());
        const CQuality divider = rateBlackDivider(*rule, crossings, page.GetLanguageInfo()->GetLanguageGroup());
        // A certain divider leaves only the handwritten share of the quality, so a rule fully
        // covered by pen marks costs nothing.
        if (divider > CQuality::WorstQuality)
            quality = quality * ((!divider) | getHandwrittenShare(*rule, text));
    }
    return quality;
}

CQuality RateDottedCuts(const CTextColumnDescription& text, const Corvaine::IPageObjects& page)
{
    const CPageContent& content = *page.GetContent();
    CQuality quality = CQuality::BestQuality;
    for (const CDottedSeparator* rule : CollectObjectsInRect(*content.DottedSeparators[1], text.Rect)) {
        const CQuality divider =
            rateDottedDivider(*rule, countCrossings(text, rule->GetRect(), nullptr, content.GetResolution()));
        if (divider > CQuality::WorstQuality && !isLeader(*rule, text.Lines))
            quality = quality * !divider;
    }
    return quality;
}

}

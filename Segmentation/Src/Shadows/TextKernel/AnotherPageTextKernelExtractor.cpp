/*
 * Takes the strips left and right of the page's own text, extracts a kernel from each and rates
 * how much it looks like text of another page. The better one is returned, and a tie returns none.
 * Both sides share one area, filled once, and the lines of the whole region, so directions and
 * heights are comparable between the strip and the page. A gutter is the strongest sign, as it can
 * stand in for a slanting edge and for pure text.
 */
#include "Shadows/TextKernel/AnotherPageTextKernelExtractor.h"

#include "Platform/Language/LanguageGroup.h"
#include "Shadows/TextKernel/PageGutter.h"
#include "Toolset/Src/Images/Regions.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

#include <cmath>

// A neighbouring page leaves a narrow strip of cut-off text at the edge of the scan, beyond a gutter. Its lines were
// cut by the scanner and not by the typesetter, so their inner ends, where the page begins, tend to slant.

namespace Velmora {

namespace {

enum class TTextDirection { Unclear, Horizontal, Vertical };

// Each line adds the area of its rectangle, scaled by its text quality, so doubtful lines hardly
// sway the direction.
long long sumTextAreas(const CLineFragments& lines, const CSRect& rect)
{
    long long sum = 0;
    for (const CLineFragment* line : CollectObjectsInRect(lines, rect))
        sum += InterpolateByQuality(0, static_cast<int>(GetArea(line->GetRect())), line->GetTextQuality());
    return sum;
}

// One direction must outweigh the other more than ten times. Areas of 1000 and 90 are clear, 1000
// and 100 are not, and neither is a place without lines.
TTextDirection findTextDirection(const CTextKernelLines& lines, const CSRect& rect)
{
    const long long horizontal = sumTextAreas(*lines.Horizontal, rect), vertical = sumTextAreas(*lines.Vertical, rect);
    return 10 * vertical < horizontal   ? TTextDirection::Horizontal
           : 10 * horizontal < vertical ? TTextDirection::Vertical
                                        : TTextDirection::Unclear;
}

// An unclear direction conflicts with nothing, so a strip with few lines isn't ruled out by it.
bool haveConflictingDirections(const CTextKernelLines& lines, const CSRect& a, const CSRect& b)
{
    const TTextDirection first = findTextDirection(lines, a), second = findTextDirection(lines, b);
    return first != second && first != TTextDirection::Unclear && second != TTextDirection::Unclear;
}

// How much x changes from row to row, over the points where the text ends on its inner side.
Vtl::rational calculateEdgeSlope(const CTextKernel& text, TSide innerSide)
{
    CRectangularAreasMapBody items;
    for (const CRectangularArea* item : text.Items)
        items.AddObject(item);

    long long count = 0, sumX = 0, sumY = 0, sumXY = 0, sumYY = 0;
    for (const CRectangularArea* item : text.Items) {
        const CSRect& rect = item->GetRect();
        // An item with another one between itself and the inner edge doesn't end there and is
        // skipped. One that touches the edge has nothing beside it and counts.
        const CSRect beside = GetStripBeside(rect, innerSide, GetSideCoordinate(text.Rect, innerSide));
        if (!beside.IsEmpty() && !items.FindOverlapping(beside).empty())
            continue;
        const long long x = GetSideCoordinate(rect, innerSide);
        // Both corners count, so a single item with some height already keeps the denominator
        // below from being zero.
        for (const long long y : {rect.top, rect.bottom}) {
            ++count;
            sumX += x;
            sumY += y;
            sumXY += x * y;
            sumYY += y * y;
        }
    }
    // The least-squares slope of x over y. The corners (100, 0), (100, 20), (104, 40) and (104,
    // 60) give 640 / 8000, or 0.08 columns a row.
    return {count * sumXY - sumX * sumY, count * sumYY - sumY * sumY};
}

CQuality scoreEdgeSlant(const CTextKernel& text, TSide innerSide)
{
    const Vtl::rational slope = calculateEdgeSlope(text, innerSide);
    // A slant to either side counts, and a tenth of a column per row is the top of the ramp. The
    // factor keeps slant alone from being full evidence.
    return CalculateAscendingQuality(slope < 0 ? -slope : slope, 0, {1, 10}) * CQuality(512);
}

// How little of the ink belongs to no word.
CQuality scorePurity(const CPageContent& content, const CSRect& text)
{
    long long words = 0, others = 0;
    // Words of the worst quality count as foreign ink, and the others with the area that lies in
    // the text.
    for (const CWordFragment* word : CollectObjectsInRect(*content.WordFragments, text))
        (word->TextQuality > CQuality::WorstQuality ? words : others) += GetAreaInRect(*word, text);
    // With a word area of 10000, foreign ink begins to harm at 2774 and leaves nothing at 8416.
    return CalculateDescendingQuality(others, std::llround(words * 0.277410), std::llround(words * 0.841566));
}

// Whether at most two thirds of its likely words are vertical: cut-off letters below each other easily pass for such.
bool hasConfirmingWords(const CTextKernelArea& area, const CSRect& text)
{
    // Signs of these languages often fall into several components, so more are needed before
    // something passes for a whole word.
    const int maxMarkComponents = Glossaro::IsHieroglyphicLanguageGroup(area.LanguageGroup) ||
                                          Glossaro::IsRichDiacriticsLanguageGroup(area.LanguageGroup)
                                      ? 5
                                      : 2;
    const auto countWords = [&](const CWordFragments& words) {
        return std::ranges::count_if(CollectObjectsInRect(words, text), [&](const CWordFragment* word) {
            return word->TextQuality > 408 && word->PunctuationQuality <= word->TextQuality && word->RasterInfo &&
                   word->RasterInfo->Components.Size() > maxMarkComponents;
        });
    };
    // Four vertical words against two others still pass, five don't. Without likely words on
    // either side the answer is yes.
    return countWords(*area.Content.VertWordFragments) <= 2 * countWords(*area.Content.WordFragments);
}

// Keeps references only, so the area, the kernel and the lines must outlive it. Find changes
// nothing here, and the sides can be tried in either order.
class CAnotherPageTextFinder {
public:
    CAnotherPageTextFinder(const CTextKernelArea& area, const CTextKernel& pageText, const CTextKernelLines& lines)
        : area(area), pageText(pageText), lines(lines)
    {
    }

    // On the left or right of the page's own text. None: an empty kernel of the worst quality.
    CAnotherPageTextKernel Find(TSide side) const;

private:
    CQuality calculateQuality(const CTextKernel& text, TSide side) const;

    const CTextKernelArea& area;
    const CTextKernel& pageText;
    const CTextKernelLines& lines;
};

CAnotherPageTextKernel CAnotherPageTextFinder::Find(TSide side) const
{
    const bool isLeft = side == S_Left;
    const CSRect& all = area.Rect;
    // From the border of the region to the page's text, over the full height. If the text touches
    // the border, the strip is empty and so is its kernel.
    const CSRect strip = isLeft ? CSRect(all.left, all.top, pageText.Rect.left, all.bottom)
                                : CSRect(pageText.Rect.right, all.top, all.right, all.bottom);
    CTextKernel text;
    if (!strip.IsEmpty())
        text = ExtractStripTextKernel(*Image::CreateRegion(strip), area.Page, lines);
    // A neighbouring page lies beside the text, so kernels without a common row are dropped.
    if (!Intersects(GetRows(text.Rect), GetRows(pageText.Rect)))
        return {{}, isLeft, CQuality::WorstQuality};
    // Must be calculated before the text is moved into the result.
    const CQuality quality = calculateQuality(text, side);
    return {std::move(text), isLeft, quality};
}

CQuality CAnotherPageTextFinder::calculateQuality(const CTextKernel& text, TSide side) const
{
    if (haveConflictingDirections(lines, pageText.Rect, text.Rect))
        return CQuality::WorstQuality;
    // Between the outer edge of the text and the border of the region. With a text height of 20,
    // nothing is left of the quality at 60.
    const int distance = std::abs(GetSideCoordinate(area.Rect, side) - GetSideCoordinate(text.Rect, side));
    const CQuality isAtBorder = CalculateDescendingQuality(distance, 0, 3 * text.TextHeight);
    // For a line height of 20 the ramp runs from 10 to 15 columns, so a thin sliver doesn't pass
    // as text.
    const CQuality isWide =
        CalculateAscendingQuality(text.Rect.Width(), (lines.Height + 1) / 2, Vtl::Round(lines.Height * 0.75));
    const CQuality isBeyondGutter = CalculateGutterQuality(area, pageText, text, lines.Height);
    const CQuality isSlanting = scoreEdgeSlant(text, GetOppositeSide(side)),
                   isPure = scorePurity(area.Content, text.Rect);
    // A sure gutter makes up for a straight inner edge and for foreign ink. The width and the
    // place at the border are required in any case.
    return isWide * ((isSlanting | isBeyondGutter) * (isPure | isBeyondGutter) * isAtBorder);
}

}

CAnotherPageTextKernel ExtractAnotherPageTextKernel(const Image::IRegion& region, const Corvaine::IPageObjects& page,
    const CTextKernel& textKernel, const CTextKernelLines& lines)
{
    if (textKernel.Rect.IsEmpty())
        return {};
    const CTextKernelArea area(region, page, /*isStrip*/ false);
    const CAnotherPageTextFinder finder(area, textKernel, lines);
    CAnotherPageTextKernel left = finder.Find(S_Left), right = finder.Find(S_Right);
    // Mostly both are the worst, but a tie between good ones has no winner either.
    if (left.Quality == right.Quality)
        return {};
    CAnotherPageTextKernel& better = left.Quality > right.Quality ? left : right;
    better.WordsConfirmed = hasConfirmingWords(area, better.Rect);
    // The name is a reference, so without the move the kernel would be copied. The words are
    // looked up first, while its rectangle is still there.
    return std::move(better);
}

}

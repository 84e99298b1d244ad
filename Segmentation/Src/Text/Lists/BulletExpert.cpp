/*
 * Rates columns of small marks as the bullets of a list. FindBullets collects them at the left
 * edge of a rectangle, CalculateBulletQuality takes them from a dotted separator; both sort them
 * by their tops and hand them to calculateColumnQuality, which wants a row of words for each and
 * rates how even their sizes are. For a separator with a left neighbour, the place between that
 * and the text counts too.
 */
#include "Text/Lists/BulletExpert.h"

#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Geometry/RectOrders.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

namespace {

constexpr CQuality maxBulletTextQuality(341), minBulletPunctuationQuality(716);
constexpr CQuality doubtfulColumnQuality(512);
// Of bullets that stand between two texts.
constexpr CQuality nearerToNeighbourQuality(614), withoutWhiteGapQuality(921);
// In text heights: the strip that holds the bullets, and that in which their rows of text must begin.
constexpr int bulletsStripWidth = 2, rowStartsWidth = 3;

// By how far the widths or the heights spread, against their mean.
CQuality calculateEvenness(const Vtl::CArray<CSRect>& bullets, bool isVertical)
{
    int least = INT16_MAX, greatest = 0;
    long long sum = 0;
    for (const CSRect& bullet : bullets) {
        const int size = GetExtentAlong(bullet, isVertical).Length();
        least = std::min(least, size);
        greatest = std::max(greatest, size);
        sum += size;
    }
    // The caller has ruled out an empty array, which would divide by zero. Sizes of 10, 11 and 12
    // have the mean 11 and the spread 2, which is within 11 / 5 = 2 and costs nothing.
    const long long mean = sum / bullets.Size();
    return CalculateDescendingQuality(greatest - least, mean / 5, mean / 2);
}

// Bullets and words are sorted by their tops.
bool hasEachItsOwnRow(const Vtl::CArray<CSRect>& bullets, const Vtl::CArray<const CWordFragment*>& words)
{
    int firstWord = 0;
    // Empty at first, so the first row has nothing to clash with.
    CSInterval previousRow;
    for (const CSRect& bullet : bullets) {
        CSInterval row;
        for (int i = firstWord; i < words.Size(); i++) {
            const CSInterval word = GetRows(words[i]->GetRect());
            if (Intersects(word, GetRows(bullet))) {
                row = GetHull(row, word);
            } else if (GetCenter(word) > GetCenterY(bullet)) {
                // This word is centred below the bullet, so the search stops and the next bullet
                // starts from here. That works only in the order of the tops.
                firstWord = i;
                break;
            }
        }
        // One bullet without words beside it, or two whose rows of words overlap, spoil the whole
        // column.
        if (row.IsEmpty() || Intersects(row, previousRow))
            return false;
        previousRow = row;
    }
    return true;
}

void appendDots(const CDottedSeparator& separator, Vtl::CArray<CSRect>& rects)
{
    if (separator.Dots == nullptr)
        return;
    for (const auto& dot : *separator.Dots)
        rects.Add(dot->GetRect());
}

}

CBulletExpert::CBulletExpert(const CPageContent& content, int textHeight) : content(content), textHeight(textHeight)
{
    Vtl::CheckInternal(textHeight > 0);
}

bool CBulletExpert::IsBulletLike(const CWordFragment& fragment) const
{
    const CSRect& rect = fragment.GetRect();
    // With a text height of 30 the longer side may have up to 30 pixels and the shorter one needs
    // 10, so a dash of 24 by 6 is too thin.
    return std::max(rect.Width(), rect.Height()) <= textHeight &&
           3 * std::min(rect.Width(), rect.Height()) >= textHeight && fragment.TextQuality <= maxBulletTextQuality &&
           fragment.PunctuationQuality >= minBulletPunctuationQuality;
}

Vtl::CArray<CSRect> CBulletExpert::FindBullets(const CSRect& rect) const
{
    // With a text height of 20 and a left edge at 100, bullets are sought from 100 to 140 and the
    // words of their rows from 140 to 200.
    const CSRect strip(rect.left, rect.top, rect.left + bulletsStripWidth * textHeight, rect.bottom);
    Vtl::CArray<CSRect> bullets;
    for (const CWordFragment* fragment : CollectObjectsInRect(*content.WordFragments, strip)) {
        if (IsBulletLike(*fragment))
            bullets.Add(fragment->GetRect());
    }
    // These dots don't go through IsBulletLike; their sizes and rows alone decide.
    for (const CDottedSeparator* separator : CollectObjectsInRect(*content.DottedSeparators[1], strip))
        appendDots(*separator, bullets);
    Vtl::QuickSort(bullets, ByTop);

    const CSRect rowStarts(strip.right, rect.top, strip.right + rowStartsWidth * textHeight, rect.bottom);
    if (calculateColumnQuality(bullets, rowStarts) <= doubtfulColumnQuality)
        return {};
    return bullets;
}

CQuality CBulletExpert::CalculateBulletQuality(
    const CDottedSeparator& separator, const CSRect& leftNeighbour, const CSRect& text) const
{
    Vtl::CheckInternal(!text.IsEmpty());
    if (!separator.IsVertical || GetHorzOverlap(separator.GetRect(), text) > 0)
        return CQuality::WorstQuality;
    Vtl::CArray<CSRect> bullets;
    appendDots(separator, bullets);
    std::erase_if(bullets, [&](const CSRect& dot) { return !Intersects(dot, separator.GetRect()); });
    Vtl::QuickSort(bullets, ByTop);

    // In a text narrower than the strip, the strip ends with the text.
    const CSRect rowStarts = text & CSRect(text.left, text.top, text.left + rowStartsWidth * textHeight, text.bottom);
    const CQuality quality = calculateColumnQuality(bullets, rowStarts);
    // Without dots the quality is the worst, so the bounding rectangle below has at least one to
    // enclose.
    if (quality == CQuality::WorstQuality || leftNeighbour.IsEmpty())
        return quality;
    if (GetHorzOverlap(separator.GetRect(), leftNeighbour) > 0)
        return CQuality::WorstQuality;
    return quality * calculatePositionQuality(GetBoundingRect(bullets), leftNeighbour, text);
}

// The bullets are sorted by their tops.
CQuality CBulletExpert::calculateColumnQuality(const Vtl::CArray<CSRect>& bullets, const CSRect& rowStarts) const
{
    if (bullets.empty())
        return CQuality::WorstQuality;
    auto words = CollectObjectsInRect(*content.WordFragments, rowStarts);
    Vtl::QuickSort(words, ByTop);
    if (!hasEachItsOwnRow(bullets, words))
        return CQuality::WorstQuality;
    return calculateEvenness(bullets, false) * calculateEvenness(bullets, true);
}

CQuality CBulletExpert::calculatePositionQuality(
    const CSRect& column, const CSRect& leftNeighbour, const CSRect& text) const
{
    if (column.left < leftNeighbour.right || column.right > text.left)
        return CQuality::WorstQuality;
    // If the neighbour ends at 100, the bullets are centred at 130 and the text begins at 170,
    // then 40 >= 30 and they rather belong to the neighbour. A tie counts against them as well.
    const int center = GetCenterX(column);
    if (text.left - center >= center - leftNeighbour.right)
        return nearerToNeighbourQuality;

    const CSRect gap = GetStripBeside(column, S_Right, text.left);
    const bool hasWhiteGap =
        std::ranges::any_of(CollectObjectsInRect(*content.WhiteSeparators[1], gap), [&](const CWhiteSeparator* white) {
            // The white must run along the whole column of bullets, reach rows of the text and lie
            // wholly between the two.
            const CSRect& rect = white->GetRect();
            return Contains(GetRows(rect), GetRows(column)) && Intersects(GetRows(rect), GetRows(text)) &&
                   Contains(GetColumns(gap), GetColumns(rect));
        });
    return hasWhiteGap ? CQuality::BestQuality : withoutWhiteGapQuality;
}

}

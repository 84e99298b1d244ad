/*
 * Thins out the screenshots until no two of them share too many rows. Pairs are compared from the
 * end of the list, and the loser is deleted at once. The comparison is a chain of rules, and the
 * first that applies decides: a title bar, the same window with text beside it, the upper of two
 * title bars, a clear lead in quality, the whole or the inner window, and at last the plain
 * quality.
 */
#include "Pictures/Screenshots/ScreenshotRivals.h"

#include "Toolset/Src/Geometry/Rects.h"
#include "Toolset/Src/Numbers/Rivals.h"

namespace Velmora {

namespace {

// Both are the same window, the second one with text beside it.
bool isSecondWithText(const CScreenshotsSearch& search, const CSRect& first, const CSRect& second)
{
    const int tolerance = search.ToPixels(2);
    if (std::abs(first.top - second.top) > tolerance || std::abs(first.bottom - second.bottom) > tolerance ||
        !Contains(GetColumns(Inflated(second, tolerance, 0)), GetColumns(first)))
        return false;
    // Lines that touch the first rectangle or lie close to it say nothing about what the second
    // one adds.
    const CSRect nearFirst = Inflated(first, search.ToPixels(1), search.ToPixels(1));
    long long textArea = 0;
    for (const CLineFragment* line : search.CollectLines(second)) {
        if (!Intersects(line->GetRect(), nearFirst) && line->GetTextQuality() >= 512)
            textArea += InterpolateByQuality(0, static_cast<int>(GetArea(line->GetRect())), line->GetTextQuality());
    }
    // Text must fill more than a quarter of what the second adds. For 400 by 300 inside 600 by
    // 300, that is more than 15000 of 60000.
    return 4 * textArea > GetArea(second) - GetArea(first & second);
}

bool isPreferred(
    const CScreenshotsSearch& search, const CScreenshotDocumentModelObject& a, const CScreenshotDocumentModelObject& b)
{
    const bool hasHeader = a.GetHeaderHeight() > 0;
    if (hasHeader != (b.GetHeaderHeight() > 0))
        return hasHeader;

    const CSRect &rectOfA = a.GetRect(), &rectOfB = b.GetRect();
    const int shift = search.ToPixels(1) + 1, margin = search.ToPixels(3) + 1;
    const bool areNear = AreRectsClose(rectOfA, rectOfB, shift);
    const bool isBInA = Contains(Inflated(rectOfA, margin, margin), rectOfB);
    const bool isAInB = Contains(Inflated(rectOfB, margin, margin), rectOfA);

    const int maxDifference = a.GetXPicture() != nullptr && b.GetXPicture() != nullptr ? 16 : 20;
    // Grounds of different darkness hardly belong to one window, so these rules are skipped for
    // them.
    if (!areNear && std::abs(a.GetGroundDarkness() - b.GetGroundDarkness()) < maxDifference) {
        if (isSecondWithText(search, a.GetCalculatedRect(), b.GetCalculatedRect()))
            return true;
        if (isSecondWithText(search, b.GetCalculatedRect(), a.GetCalculatedRect()))
            return false;
        // Of a window and its pane, the one with the upper title bar.
        const CSRect &headerOfA = a.GetHeader().Rect, &headerOfB = b.GetHeader().Rect;
        if (!headerOfA.IsEmpty() && !headerOfB.IsEmpty() && Intersects(Inflated(headerOfA, 0, shift), headerOfB)) {
            // Title bars at nearly the same height favour the first one: the second must be higher
            // by at least the shift to win.
            if (isBInA && headerOfA.top - shift <= headerOfB.top)
                return true;
            if (isAInB && headerOfB.top <= headerOfA.top - shift)
                return false;
        }
    }

    const CQuality qualityOfA = a.GetQuality(), qualityOfB = b.GetQuality();
    const bool isBWorse = IsBelowSevenEighths(qualityOfA, qualityOfB);
    const bool isAWorse = IsBelowSevenEighths(qualityOfB, qualityOfA);
    // A clear lead in quality doesn't beat a rival more than two and a half times as large, unless
    // the better one alone has an approved header.
    if (isBWorse && (!IsMoreThanTwoAndHalfTimes(GetArea(rectOfB), GetArea(rectOfA)) ||
                        (a.HasApprovedHeader() && !b.HasApprovedHeader())))
        return true;
    if (isAWorse && (!IsMoreThanTwoAndHalfTimes(GetArea(rectOfA), GetArea(rectOfB)) ||
                        (b.HasApprovedHeader() && !a.HasApprovedHeader())))
        return false;

    // Both have a title bar, or neither has. With one, the larger is the whole window.
    if (!areNear && isBInA && !isAWorse)
        return hasHeader;
    if (!areNear && isAInB && !isBWorse)
        return !hasHeader;
    return qualityOfA > qualityOfB;
}

}

void SettleScreenshotRivals(const CScreenshotsSearch& search, CScreenshotObjects& screenshots)
{
    for (int i = screenshots.Size() - 1; i >= 0; --i) {
        for (int j = screenshots.Size() - 1; j > i; --j) {
            const CSRect &a = screenshots[i]->GetRect(), &b = screenshots[j]->GetRect();
            // Columns don't matter, so screenshots side by side are rivals, too. With heights of
            // 400 and 200 and a text height of 20, up to 50 shared rows are allowed.
            if (GetVertOverlap(a, b) <= std::min(std::min(a.Height(), b.Height()) / 4, 4 * search.TextHeight))
                continue;
            if (!isPreferred(search, *screenshots[i], *screenshots[j])) {
                screenshots.DeleteAt(i);
                // The index now belongs to another screenshot, which has already been compared, so
                // the inner loop must end here. Rivals that lost to the deleted one stay deleted.
                break;
            }
            screenshots.DeleteAt(j);
        }
    }
}

}

/*
 * Decides whether a title that has been read is beyond doubt. IsRunningTitleConfirmed first
 * compares the quality with a limit, then builds a CConfirmation, which measures the title once
 * and shares the result among its tests. The lines must be good in every case; a horizontal title
 * must also have no separator in its way and no text close to it on the side of the body. The
 * tests only look at the page and change nothing.
 */
#include "RunningTitles/RunningTitleConfirmation.h"

#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

// Holds references to the context and the title, so it mustn't outlive them. The title must have
// at least one line, for the mean line height is computed on construction.
class CConfirmation {
public:
    CConfirmation(const CDocumentModelContext& context, const CReadTitle& title, const CSRect& body)
        : context(context),
          content(*context.PageObjects->GetContent()),
          title(title),
          rect(title.GetRect()),
          body(body),
          lineHeight(GetMeanLineHeight(title.Title->GetLines())),
          isBodyBelow(IsStartSide(title.Guess->Side))
    {
    }

    bool HasGoodLines() const;
    bool IsBlockedBySeparators() const
    {
        return isAtToneEdge() || isBesideVerticalRule() || isAtHorizontalRule() || isInRowWithDots();
    }
    bool IsCloseToText() const;

private:
    bool isAtToneEdge() const;
    bool isBesideVerticalRule() const;
    bool isAtHorizontalRule() const;
    bool isInRowWithDots() const;

    const CDocumentModelContext& context;
    const CPageContent& content;
    const CReadTitle& title;
    const CSRect rect, body;
    const int lineHeight;
    const bool isBodyBelow;
};

bool CConfirmation::HasGoodLines() const
{
    // A horizontal title may have one line, a vertical one up to three. If there is a quality from
    // recognition, it alone decides; otherwise each line must reach 853, or 819 on a synthetic
    // image.
    const CLineObjects& lines = title.Title->GetLines();
    if (lines.Size() > (title.Guess->IsVertical ? 3 : 1))
        return false;
    const CQuality recognitionQuality = title.Title->GetLinesQuality();
    if (!recognitionQuality.IsUndefined())
        return recognitionQuality >= 960;
    const int minQuality = context.PageObjects->IsSourceImageSynthetic() ? 819 : 853;
    return std::ranges::all_of(lines, [&](const auto& line) { return line->GetQuality() >= minQuality; });
}

// An edge between two tones that runs through the title into the body is the side of a picture or of a coloured column.
bool CConfirmation::isAtToneEdge() const
{
    // The edge must overlap both the title and the body by this much, so that one which merely
    // touches either doesn't count. At 72 pixels per inch that is 1 + 2 = 3 pixels.
    const int minOverlap = PointsToPixels(1, content.GetResolution()) + 2;
    // For an inverted title in an enclosing zone the edge must meet the title's own columns. For
    // other titles an edge anywhere along its rows is enough, if it lies within the columns of the
    // context.
    const bool mustCross = title.Guess->IsInverted && title.Guess->HasEnclosingZone;
    const auto edges = CollectObjectsInHorzStrip(*content.GradientSeparators[true], rect.top, rect.bottom);
    return std::ranges::any_of(edges, [&](const CGradientSeparator* edge) {
        const CSRect& place = edge->GetRect();
        return edge->Quality > 409 && (!mustCross || Intersects(GetColumns(place), GetColumns(rect))) &&
               GetVertOverlap(place, rect) >= minOverlap && GetVertOverlap(place, body) >= minOverlap &&
               Contains(GetColumns(context.GetRect()), GetColumns(place));
    });
}

// A rule between columns that goes on past the title makes it a part of its column.
bool CConfirmation::isBesideVerticalRule() const
{
    const CSRect area = CSRect(std::min(rect.left - lineHeight, (3 * body.left + body.right) / 4), rect.top,
                            std::max(rect.right + lineHeight, (body.left + 3 * body.right) / 4), rect.bottom) &
                        context.GetRect();
    const auto rules = CollectObjectsInRect(*content.BlackSeparators[true], area);
    return std::ranges::any_of(
        rules, [&](const CBlackSeparator* rule) { return Contains(GetRows(rule->GetRect()), GetRows(area)); });
}

// A rule through the title, or close to it on the side of the page's edge. The one that parts it from the body is no
// obstacle.
bool CConfirmation::isAtHorizontalRule() const
{
    // A header in rows 100 to 140 with a line height of 40 has a distance of 21 and a quarter of
    // 11, so the band is 79 to 129. A rule in the lowest quarter or below is taken as the one that
    // parts the title from the body.
    const int distance = lineHeight / 2 + 1, quarter = rect.Height() / 4 + 1;
    const CSInterval band = isBodyBelow ? CSInterval(rect.top - distance, rect.bottom - quarter)
                                        : CSInterval(rect.top + quarter, rect.bottom + distance);
    const auto rules = CollectObjectsInHorzStrip(*content.BlackSeparators[false], band.start, band.end);
    // The band ignores columns, so this test leaves out rules that lie wholly to the left or right
    // of the title.
    return std::ranges::any_of(
        rules, [&](const CBlackSeparator* rule) { return Intersects(Inflated(rule->GetRect(), 0, distance), rect); });
}

bool CConfirmation::isInRowWithDots() const
{
    // Unlike a horizontal rule, dots count anywhere along these rows, even if they don't share a
    // column with the title.
    return !CollectObjectsInHorzStrip(*content.DottedSeparators[false], rect.top, rect.bottom).empty();
}

bool CConfirmation::IsCloseToText() const
{
    // With a distance of 0 no text counts as close.
    const int distance = GetNearTextDistance(rect, body, lineHeight, context.IsCjkText());
    if (distance == 0)
        return false;
    const CSRect band = isBodyBelow ? CSRect(rect.left, rect.bottom, rect.right, rect.bottom + distance)
                                    : CSRect(rect.left, rect.top - distance, rect.right, rect.top);
    const auto words = CollectObjectsInRect(*content.WordFragments, band & body);
    // Only words with the title's own inversion count: dark text under a light title on a dark
    // ground is no neighbour.
    return std::ranges::any_of(words, [&](const CWordFragment* word) {
        return word->IsInverted == title.Guess->IsInverted && word->TextQuality >= 512;
    });
}

}

bool IsRunningTitleConfirmed(const CDocumentModelContext& context, const CReadTitle& title, const CSRect& body)
{
    if (title.Quality < 682)
        return false;
    const CConfirmation confirmation(context, title, body);
    // A vertical title needs only good lines, because the other tests look for the body above or
    // below.
    return confirmation.HasGoodLines() &&
           (title.Guess->IsVertical || (!confirmation.IsBlockedBySeparators() && !confirmation.IsCloseToText()));
}

}

/*
 * Sifts the vertical separators of one kind down to those that may bound an incut, and turns each
 * into a candidate. canBoundIncut judges what stands on the two sides. createBorder then looks for
 * horizontal rules at the ends, which show on which side the incut lies, but can also speak
 * against the separator. Once the side is known, findIncutEnd places the top and the bottom in the
 * white around each end. Without such rules the side stays None and both ends stay unknown.
 */
#include "TextColumns/Incuts/SeparatorIncuts.h"

#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Histogram.h"
#include "Toolset/Src/Numbers/Units.h"

#include <optional>
#include <ranges>

namespace Velmora {

namespace {

constexpr CQuality minSeparatorQuality{512}, goodTextQuality{512}, maxPunctuationQuality{204};

// Which separators part text from text

// Something large that is no text stands on one side only, and that side is hardly wider than the other.
bool hasPictureOnNarrowSide(const CIncutSearch& search, const CSRect& rect)
{
    bool isOnLeft = false, isOnRight = false;
    for (const CWordFragment* fragment : CollectObjectsInHorzStrip(search.Leftovers, rect.top, rect.bottom)) {
        const CSRect& own = fragment->GetRect();
        if (Contains(GetRows(rect), GetRows(own)) && GetArea(own) >= search.LineHeight * search.LineHeight &&
            std::min(own.Width(), own.Height()) >= search.LineHeight / 2) {
            // A fragment that lies across the separator sets both flags, and so speaks for neither
            // side.
            isOnLeft |= own.left < rect.right;
            isOnRight |= own.right > rect.left;
        }
    }
    const int left = rect.left - search.Rect.left, right = search.Rect.right - rect.right;
    // Hardly wider means less than one and a half times as wide. With 550 pixels on the picture's
    // side and 440 on the other, 1100 < 1320 holds; with 650 and 340, 1300 < 1020 doesn't.
    return isOnLeft != isOnRight && (isOnLeft ? 2 * left < 3 * right : 2 * right < 3 * left);
}

using CWordsArray = Vtl::CArray<const CWordFragment*>;

// A word that begins above the rows is left out, even if it reaches into them.
CWordsArray collectWordsStartingInRows(const CIncutSearch& search, CSInterval rows)
{
    CWordsArray words = CollectObjectsInHorzStrip(search.Words, rows.start, rows.end);
    std::erase_if(words, [&](const CWordFragment* word) { return word->GetRect().top < rows.start; });
    return words;
}

// Pixels, of bad words only a small part.
struct CTextAreas {
    long long Left = 0, Right = 0;
};

// A word belongs to the side on which its centre lies, and one centred exactly on x to neither.
// createBorder passes the outer end of a rule as x, to see whether text follows beyond it.
CTextAreas measureTextBeside(const CWordsArray& words, int x)
{
    constexpr int partOfBadText = 32;
    CTextAreas areas;
    for (const CWordFragment* word : words) {
        const int area = static_cast<int>(GetArea(word->GetRect())), center = GetCenterX(word->GetRect());
        // The weight depends on the quality: a word of 3200 pixels counts for something between
        // 100 and 3200.
        const int weight = InterpolateByQuality(area / partOfBadText, area, word->TextQuality);
        (center < x ? areas.Left : areas.Right) += center == x ? 0 : weight;
    }
    return areas;
}

// Of good words.
int countTextRows(const CWordsArray& words, int x, bool isLeft)
{
    CIntervals rows;
    for (const CWordFragment* word : words) {
        const CSRect& rect = word->GetRect();
        const int center = GetCenterX(rect), third = rect.Height() / 3;
        // Narrow pieces are no proof of a line, so a word must be more than one and a half times
        // as wide as high: 50 by 30 passes, 45 by 30 doesn't.
        if ((isLeft ? center < x : center > x) && word->TextQuality >= goodTextQuality &&
            word->PunctuationQuality <= maxPunctuationQuality && 2 * rect.Width() > 3 * rect.Height())
            rows.Add({rect.top + third, rect.bottom - third});
    }
    // Only the middle third of each word was added. Words of one line still unite, while lines
    // whose rectangles overlap a little stay apart: rows 100 to 130 and 125 to 155 become 110 to
    // 120 and 135 to 145, and count as two.
    IntervalsSortAndUniteClose(rows, 0);
    return rows.Size();
}

// At least a full line, or two short ones.
bool hasTextOnBothSides(const CIncutSearch& search, const CSRect& rect)
{
    const CWordsArray words = collectWordsStartingInRows(search, GetRows(rect));
    const int x = GetCenterX(rect);
    const auto [left, right] = measureTextBeside(words, x);
    const CSRect place(search.Rect.left, rect.top, search.Rect.right, rect.bottom);
    const long long fullLine = 1LL * GetRegionRect(*GetIntersection(search.Area, place)).Width() * search.LineHeight;
    return std::max(left, right) >= fullLine / 3 && (left >= fullLine || countTextRows(words, x, true) >= 2) &&
           (right >= fullLine || countTextRows(words, x, false) >= 2);
}

// Whether the text on one side, and not that on the other, stands on one tinted ground that ends at the separator.
bool isEdgeOfTintedArea(const CIncutSearch& search, const CSRect& rect)
{
    const CTextureAreas& areas = *search.Content.TextureAreas;
    if (areas.IsEmpty())
        return false;
    // The ground is sought under the bounding rectangle of the side's words. Several grounds don't
    // count, nor does one that runs on past both edges of the separator.
    const auto standsOnOne = [&](const CSRect& side) {
        const CSRect place = GetRegionRect(*GetIntersection(search.Area, side));
        const auto grounds =
            CollectObjectsInRect(areas, GetBoundingRect(CollectObjectsInRect(*search.Content.WordFragments, place)));
        return grounds.Size() == 1 &&
               (grounds[0]->GetRect().left >= rect.left || grounds[0]->GetRect().right <= rect.right);
    };
    // If both sides stand on such a ground, or neither does, the separator is no edge of one.
    return standsOnOne(GetStripBeside(rect, S_Left, search.Rect.left)) !=
           standsOnOne(GetStripBeside(rect, S_Right, search.Rect.right));
}

// The order of the tests matters. A picture on the narrow side is enough for any separator but a
// gradient, however poor its quality, so it is looked for before the quality limit. A gradient
// must pass that limit first, and then needs either a tinted area or text on both sides.
bool canBoundIncut(const CIncutSearch& search, CSeparatorVariant separator)
{
    const CSRect& rect = separator.GetRect();
    if (!separator.IsGradient() && hasPictureOnNarrowSide(search, rect))
        return true;
    if (separator.GetQuality() < minSeparatorQuality)
        return false;
    if (separator.IsGradient() && isEdgeOfTintedArea(search, rect))
        return true;
    return hasTextOnBothSides(search, rect) &&
           (!separator.IsDotted() ||
               separator.GetDottedSeparator().CalculateDotPeriod() <= 3 * search.LineHeight / 2 + 1);
}

// Horizontal separators at the ends

// With the longest separators that start at its ends and run along the incut.
struct CIncutBorder {
    CSeparatorVariant Separator;
    CSeparatorVariant AtTop = {}, AtBottom = {}; // may be empty
    TIncutSide Side = TIncutSide::None;          // None: it has no such separators
};

// False if it makes the border impossible.
bool addNeighbour(CIncutBorder& border, CSeparatorVariant neighbour)
{
    const CSRect &rect = border.Separator.GetRect(), &own = neighbour.GetRect();
    const int thickness = rect.Width(), ownThickness = own.Height(), center = GetCenterX(rect);
    // A rule may stick out on the far side by up to twice the border's thickness and still count
    // as ending there.
    const bool crosses = own.left < rect.left - 2 * thickness && own.right > rect.right + 2 * thickness;
    // If the rule stays within the border's rows even with twice its thickness added above and
    // below, it meets the border between the ends and not at one.
    const bool isInTheMiddle = Contains(GetRows(rect), GetRows(Inflated(own, 0, 2 * ownThickness)));
    // Each length is measured against the thickness of the other: a border 4 wide needs rules at
    // least 24 long.
    const bool isTooShort = own.Width() < 6 * thickness || rect.Height() < 6 * ownThickness;
    // The longer part shows the side. With a border centred on 502, a rule from 300 to 506 has 202
    // pixels on the left and 4 on the right, so the incut lies on the left. Rules that point to
    // different sides contradict each other, and the border fails.
    const TIncutSide side = center - own.left > own.right - center ? TIncutSide::Left : TIncutSide::Right;
    if (crosses || isInTheMiddle || isTooShort || (border.Side != TIncutSide::None && border.Side != side))
        return false;

    border.Side = side;
    const int y = GetCenterY(own);
    CSeparatorVariant& longest = std::abs(y - rect.top) < std::abs(y - rect.bottom) ? border.AtTop : border.AtBottom;
    if (longest.IsEmpty() || longest.GetWidth() < own.Width())
        longest = neighbour;
    return true;
}

std::optional<CIncutBorder> createBorder(const CIncutSearch& search, CSeparatorVariant separator)
{
    CIncutBorder border{.Separator = separator};
    const CSRect& rect = separator.GetRect();
    // Rules that end a little short of a black separator count too, up to three times its
    // thickness away; for other kinds they must meet its own rectangle.
    const int reach = separator.IsBlack() ? 3 * RoundRational(separator.GetBlackSeparator().EstimateThickness()) : 0;
    const auto neighbours =
        CollectSeparatorVariantsInRect(search.Content, Inflated(rect, reach, reach), false, SK_Ruled);
    // addNeighbour fills the border as the rules are tested. The first one that fails ends the
    // walk, and the border is given up.
    if (!std::ranges::all_of(neighbours, [&](CSeparatorVariant neighbour) { return addNeighbour(border, neighbour); }))
        return {};
    if (border.Side == TIncutSide::None)
        return border;

    // The incut is the last thing on its side.
    const bool isLeft = border.Side == TIncutSide::Left;
    // Moves from the border's centre out to the furthest end of the two rules. Text centred beyond
    // that point would stand between the incut and the edge of the column, so the border is
    // refused.
    int end = GetCenterX(rect);
    for (const CSeparatorVariant neighbour : {border.AtTop, border.AtBottom}) {
        if (!neighbour.IsEmpty())
            end = isLeft ? std::min(end, neighbour.GetLeft()) : std::max(end, neighbour.GetRight());
    }
    const auto [left, right] = measureTextBeside(collectWordsStartingInRows(search, GetRows(rect)), end);
    return (isLeft ? left : right) == 0 ? std::optional(border) : std::nullopt;
}

// Top and bottom

// A horizontal separator at the end of the border that doesn't touch it; none: empty.
CSeparatorVariant findRuleAtEnd(const CIncutSearch& search, const CSRect& rect, const CSRect& span, bool isTop)
{
    const int halfLine = search.LineHeight / 2, minLength = 6 * halfLine, reach = 3 * rect.Width();
    const CSRect band =
        isTop ? CSRect(span.left, std::max(rect.top - reach, +span.top), span.right, rect.top + 2 * halfLine)
              : CSRect(span.left, rect.bottom - 2 * halfLine, span.right, std::min(rect.bottom + reach, +span.bottom));
    if (band.IsEmpty())
        return {};
    const auto rules = CollectSeparatorVariantsInRect(search.Content, band, false, SK_Ruled);
    const auto rule = std::ranges::find_if(rules, [&](CSeparatorVariant candidate) {
        // A short rule must lie over the span with more than two thirds of its length, a longer
        // one with more than minLength. If that is 120, a rule of 120 needs more than 80 pixels
        // there, and one of 300 more than 120.
        return candidate.GetWidth() >= minLength && Contains(GetRows(band), GetRows(candidate.GetRect())) &&
               GetHorzOverlap(span, candidate.GetRect()) > std::min(minLength, 2 * candidate.GetWidth() / 3);
    });
    return rule != rules.end() ? *rule : CSeparatorVariant();
}

// The middle of the widest white band around that end of the border, beyond the rule there; none: unknown.
std::optional<int> findIncutEnd(const CIncutSearch& search, const CIncutBorder& border, bool isTop)
{
    if (border.Side == TIncutSide::None)
        return {};
    const CSRect &rect = border.Separator.GetRect(), &area = search.Rect;
    const CSRect span = border.Side == TIncutSide::Left ? CSRect(area.left, area.top, rect.left, area.bottom)
                                                        : CSRect(rect.right, area.top, area.right, area.bottom);
    CSeparatorVariant rule = isTop ? border.AtTop : border.AtBottom;
    if (rule.IsEmpty())
        rule = findRuleAtEnd(search, rect, span, isTop);

    const CSRect& outermost = rule.IsEmpty() ? rect : rule.GetRect();
    // With a rule the place takes in only one pixel of it, so the white between the rule and the
    // content of the incut can't be chosen. Without one, two line heights inwards are searched as
    // well.
    const int outside = 3 * search.LineHeight, inside = rule.IsEmpty() ? 2 * search.LineHeight : 1;
    const CSRect place =
        span & (isTop ? CSRect(span.left, outermost.top - outside, span.right, outermost.top + inside)
                      : CSRect(span.left, outermost.bottom - inside, span.right, outermost.bottom + outside));
    if (place.IsEmpty())
        return {};
    CProfileBuilder profile(GetRows(place));
    for (const CWordFragment* word : CollectObjectsInRect(*search.Content.WordFragments, place))
        profile.Add(GetRows(word->GetRect()));
    CIntervals whiteBands = HistogramFindZeroRuns(profile.Build(), 0, place.Height() - 1);
    if (whiteBands.empty())
        return {};
    // Of equal ones the nearest to the border.
    if (isTop)
        std::ranges::reverse(whiteBands);
    // max_element gives the first of equal bands. At the bottom that is already the nearest one,
    // so only the bands at the top had to be reversed.
    return place.top + GetCenter(*std::ranges::max_element(whiteBands, {}, &CSInterval::Length));
}

// The part of the separator that surely belongs to it.
CSRect getBorderRect(const CIncutSearch& search, CSeparatorVariant separator)
{
    const CSRect& rect = separator.GetRect();
    // Only the middle of a gap is kept: of 12 pixels the inner 4. A gap narrower than 3 stays as
    // it is.
    if (separator.IsWhite() && rect.Width() >= 3)
        return Inflated(rect, -(rect.Width() / 3), 0);
    return separator.IsDotted() ? Inflated(rect, 0, search.LineHeight / 2) : rect;
}

}

CIncutCandidates ProposeIncutsAtSeparators(const CIncutSearch& search, CSeparatorKinds kind)
{
    CIncutCandidates candidates;
    const auto separators = CollectSeparatorVariantsInRect(search.Content, search.Rect, true, kind);
    for (const CSeparatorVariant separator : std::views::reverse(separators)) {
        if (!RegionIntersects(search.Area, separator.GetSeparator()) || !canBoundIncut(search, separator))
            continue;
        const auto border = createBorder(search, separator);
        if (!border)
            continue;
        const std::optional<int> top = findIncutEnd(search, *border, true);
        const std::optional<int> bottom = findIncutEnd(search, *border, false);
        // Ends that meet or cross leave no height for an incut. This drops a separator of any
        // kind, although only ruled ones hand their ends on.
        if (top && bottom && *top >= *bottom)
            continue;
        CIncutCandidate candidate{.Rect = getBorderRect(search, separator), .Side = border->Side};
        // Gaps and edges between tones only bound the incut, and may reach further than it.
        if (separator.IsOneOf(SK_Ruled)) {
            candidate.Top = top;
            candidate.Bottom = bottom;
        }
        candidates.Add(candidate);
    }
    return candidates;
}

}

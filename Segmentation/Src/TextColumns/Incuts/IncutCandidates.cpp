/*
 * Turns candidates into incuts and appends them to the caller's list. A candidate is dropped if a
 * long rule runs across it, and one that is no frame may be absorbed by an incut already in the
 * list, so the order of the calls matters. Where lines are known, the rest is tested against the
 * text around it and then shaped. A frame keeps its box if it can, otherwise the incut reaches to
 * the edge of the area, on the side that the candidate, the areas of text and leftovers, or the
 * white gaps tell.
 */
#include "TextColumns/Incuts/IncutCandidates.h"

#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Units.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

namespace Velmora {

namespace {

constexpr CQuality surelyTextQuality{896};

// A rule must go beyond both sides by at least the candidate's width: for columns 100 to 120 it
// starts at 80 or before and ends at 140 or later.
bool isCrossedByRule(const CIncutSearch& search, const CSRect& rect)
{
    const auto rules = CollectSeparatorVariantsInRect(search.Content, rect, false, SK_Ruled);
    return std::ranges::any_of(rules, [&](CSeparatorVariant rule) {
        return rule.GetLeft() <= rect.left - rect.Width() && rule.GetRight() >= rect.right + rect.Width();
    });
}

// An incut found before in nearly the same rows is this one, too.
bool joinEarlierIncut(TIncutSearchKind kind, const CSRect& rect, CTextColumnIncuts& incuts)
{
    // The share is taken of the new rectangle's height: of 100 rows, 76 must be common. So a short
    // one joins a tall incut beside it, but not the reverse. Columns are not compared.
    const auto incut = std::ranges::find_if(incuts,
        [&](const CTextColumnIncut& earlier) { return GetVertOverlap(rect, earlier.Rect) > 3 * rect.Height() / 4; });
    if (incut == incuts.end())
        return false;
    incut->Kinds |= kind;
    // Only the rows grow; side, columns and width stay as first found. A framed incut keeps even
    // its rows.
    if (!incut->IsFramed) {
        incut->Rect.top = std::min(incut->Rect.top, rect.top);
        incut->Rect.bottom = std::max(incut->Rect.bottom, rect.bottom);
    }
    return true;
}

// Whether there is anything but good lines of text around a white gap.
bool hasMoreThanText(const CIncutSearch& search, const CSRect& rect)
{
    if (IntersectsSortedIntervals(search.RejectedStrips, GetRows(rect)) ||
        std::ranges::any_of(
            search.Extracted->DropCaps, [&](const auto& dropCap) { return Intersects(dropCap->GetRect(), rect); }))
        return true;

    long long area = 0;
    for (const CWordFragment* fragment : CollectObjectsInRect(search.Leftovers, rect))
        area += GetArea(fragment->GetRect());
    // Fragments count with their whole area, even if they only reach into the rectangle. With a
    // line height of 30 and 4 pixels to a point, they need more than 905 pixels.
    if (area > search.LineHeight * search.LineHeight + 1 + search.PointsToPixels(1))
        return true;

    return std::ranges::any_of(CollectObjectsInRect(search.Lines, rect), [&](const CLineDocumentModelObject* line) {
        const CSRect& own = line->GetRect();
        return Contains(GetRows(rect), GetRows(own)) && !Contains(GetColumns(rect), GetColumns(own)) &&
               line->GetQuality() < surelyTextQuality;
    });
}

// A frame needs text on one side only.
bool hasTextBeside(const CIncutSearch& search, TIncutSearchKind kind, const CSRect& rect)
{
    if (rect.left <= search.Rect.left || search.Rect.right <= rect.right)
        return false;
    const int minHeight = RoundRational(search.Options.HeightRatio * search.LineHeight);
    const auto isText = [&](const CSRect& content) { return !content.IsEmpty() && content.Height() >= minHeight; };
    const auto [left, right] = search.GetSideContent(rect);
    // A gap or separator has the incut on one side and the column on the other, so both must hold
    // something.
    return kind == ISK_Frames ? isText(left) || isText(right) : isText(left) && isText(right);
}

// Choosing the side
//
// Both choices compare the sides of a candidate: what is no text stands in the incut, and white surrounds it. A rule
// tells whether the incut is on the first side, and is then asked the other way round.

template<class TMeasures>
using CSideRule = bool (*)(const TMeasures& incut, const TMeasures& text);

// A later rule is asked only when the earlier ones hold for neither side, so their order is their
// rank.
template<class TMeasures, int Count>
TIncutSide chooseSide(const TMeasures& left, const TMeasures& right, const CSideRule<TMeasures> (&rules)[Count])
{
    for (const CSideRule<TMeasures> isIncut : rules) {
        if (isIncut(left, right))
            return TIncutSide::Left;
        if (isIncut(right, left))
            return TIncutSide::Right;
    }
    return TIncutSide::None;
}

struct CSideAreas {
    long long Text = 0, Leftovers = 0; // pixels
    long long BeyondEdge = 0;          // pixels of both that lie outside the area
    long long Width = 0;               // from the candidate to the edge of the area
};

constexpr CSideRule<CSideAreas> rulesByAreas[] = {
    // Each side holds one of the two, and little else.
    [](const CSideAreas& incut, const CSideAreas& text) {
        return text.Text > 4 * text.Leftovers && incut.Leftovers > 4 * incut.Text;
    },
    // By how densely both cover each side.
    [](const CSideAreas& incut, const CSideAreas& text) {
        // Densities are compared crosswise: sides of different width can be compared, and a width
        // of 0 leads to no division by zero.
        return text.Text * incut.Width > 2 * incut.Text * text.Width &&
               incut.Leftovers * text.Width > 2 * text.Leftovers * incut.Width;
    },
    // By how both are mixed on each side.
    [](const CSideAreas& incut, const CSideAreas& text) {
        // Leftovers 600 and text 300 on the incut side, with leftovers 200 and text 800 on the
        // other, give 480000 to 60000, more than three times. When the product against is 0 there
        // is no ratio, so the text side must clearly be text by itself.
        const long long inFavour = incut.Leftovers * text.Text, against = text.Leftovers * incut.Text;
        return against > 0 ? inFavour > 3 * against
                           : inFavour > 0 && text.Text > 4 * text.Leftovers && text.Text > 4 * incut.Text;
    }};

TIncutSide chooseSideByAreas(const CIncutSearch& search, const CSRect& rect)
{
    const CSRect& area = search.Rect;
    CSideAreas left{.Width = rect.left - area.left}, right{.Width = area.right - rect.right};
    // An object across the candidate is split. One from 50 to 150, 10 high, over a candidate from
    // 100 to 110 adds 500 pixels to the left and 400 to the right; the middle counts nowhere.
    const auto add = [&](const CSRect& object, long long CSideAreas::*areas) {
        const auto getAreaBefore = [&](int x) {
            return 1LL * object.Height() * std::max(std::min(+object.right, x) - object.left, 0);
        };
        const auto getAreaBehind = [&](int x) {
            return 1LL * object.Height() * std::max(object.right - std::max(+object.left, x), 0);
        };
        left.*areas += getAreaBefore(rect.left);
        right.*areas += getAreaBehind(rect.right);
        left.BeyondEdge += getAreaBefore(area.left);
        right.BeyondEdge += getAreaBehind(area.right);
    };
    for (const auto* line : CollectObjectsInHorzStrip(search.Lines, rect.top, rect.bottom)) {
        if (Intersects(line->GetRange(), GetRows(rect))) // more than its tails
            add(line->GetRect(), &CSideAreas::Text);
    }
    for (const auto* fragment : CollectObjectsInHorzStrip(search.Leftovers, rect.top, rect.bottom))
        add(fragment->GetRect(), &CSideAreas::Leftovers);

    // Content that runs over the edge of the area on just one side settles the matter before any
    // rule is asked.
    if ((left.BeyondEdge > 0) != (right.BeyondEdge > 0))
        return left.BeyondEdge > 0 ? TIncutSide::Left : TIncutSide::Right;
    constexpr int maxTextPerLeftovers = 128;
    if (left.Text + right.Text > maxTextPerLeftovers * (left.Leftovers + right.Leftovers))
        return TIncutSide::None;
    return chooseSide(left, right, rulesByAreas);
}

// The white on one side, around the top and the bottom of the candidate.
struct CSideGaps {
    int AroundTop = 0, AroundBottom = 0;
};

constexpr CSideRule<CSideGaps> rulesByGaps[] = {
    // More in both places, or much more in all.
    [](const CSideGaps& incut, const CSideGaps& text) {
        return 2 * incut.AroundTop > 3 * text.AroundTop && 2 * incut.AroundBottom > 3 * text.AroundBottom;
    },
    [](const CSideGaps& incut, const CSideGaps& text) {
        return incut.AroundTop + incut.AroundBottom > 4 * (text.AroundTop + text.AroundBottom);
    }};

// The strip has the full height of the area, not just the candidate's rows, so that the nearest
// content above and below can be found. Lines count with their range, leftovers with their whole
// rectangle.
CSideGaps measureGaps(const CIncutSearch& search, const CSRect& strip, const CSRect& rect)
{
    CIntervals covered;
    for (const auto* line : CollectObjectsInRect(search.Lines, strip))
        covered.Add(line->GetRange());
    for (const auto* fragment : CollectObjectsInRect(search.Leftovers, strip))
        covered.Add(GetRows(fragment->GetRect()));
    // 0 unless there is something above and below.
    const auto measureAround = [&](int y) {
        int start = strip.top, end = strip.bottom;
        for (const CSInterval& rows : covered) {
            if (rows.end <= y)
                start = std::max(start, +rows.end);
            else if (rows.start >= y)
                end = std::min(end, +rows.start);
        }
        return start == strip.top || end == strip.bottom ? 0 : std::max(end - start, 0);
    };
    return {measureAround(rect.top), measureAround(rect.bottom)};
}

TIncutSide chooseSideByGaps(const CIncutSearch& search, const CSRect& rect)
{
    const CSRect &area = search.Rect, left(area.left, area.top, rect.left, area.bottom),
                 right(rect.right, area.top, area.right, area.bottom);
    return chooseSide(measureGaps(search, left, rect), measureGaps(search, right, rect), rulesByGaps);
}

// Shaping

using CFoundIncut = std::optional<CTextColumnIncut>;

// The box itself, unless there is text on both sides of it.
CFoundIncut createFramedIncut(const CIncutSearch& search, const CSRect& frame)
{
    const CSRect rect = frame & search.Rect;
    CTextColumnIncut incut{.Rect = rect, .Width = rect.Width(), .Kinds = ISK_Frames, .IsFramed = true};
    if (rect.IsEmpty() || !search.IsWidthAllowed(rect.Width()))
        return {};
    if (!search.HasLines())
        return incut;

    const auto [left, right] = search.GetSideContent(frame);
    // Compared with the rectangles around the content: for a frame 200 high and a line height of
    // 30, up to 6000 pixels beside it are not taken for a column.
    const long long minArea = 1LL * frame.Height() * search.LineHeight;
    if (GetArea(left) > minArea && GetArea(right) > minArea)
        return {};
    incut.Side = GetArea(left) < GetArea(right) ? TIncutSide::Left
                 : right.IsEmpty()              ? TIncutSide::Right
                                                : TIncutSide::None;
    return incut;
}

// All between the edge of the area and the far side of the candidate.
CFoundIncut createSideIncut(
    const CIncutSearch& search, TIncutSearchKind kind, const CIncutCandidate& candidate, TIncutSide side)
{
    CSRect rect = search.GetRectAtSide(candidate.Rect, side);
    // The separator is part of the rectangle, but not of the width. With the area starting at 0
    // and a separator from 200 to 220, a left incut has columns 0 to 220 and width 200. The
    // minimum applies to 200, the maximum and the ratio to 220.
    const int border = candidate.Rect.Width(), width = rect.Width() - border;
    if (side == TIncutSide::None || width < search.Options.MinIncutWidth ||
        rect.Width() > search.Options.MaxIncutWidth || rect.Width() < search.Options.MinWidthToGapRatio * border)
        return {};
    rect = CSRect(rect.left, candidate.Top.value_or(rect.top), rect.right, candidate.Bottom.value_or(rect.bottom));
    if (rect.IsEmpty())
        return {};
    return CTextColumnIncut{.Rect = rect,
        .Width = width,
        .Side = side,
        .Kinds = kind,
        .IsSingleObject = search.IsDominatedByFragment(rect)};
}

CFoundIncut createIncut(const CIncutSearch& search, TIncutSearchKind kind, const CIncutCandidate& candidate)
{
    const CSRect& rect = candidate.Rect;
    const bool needsEvidence = kind == ISK_VerticalSplitPoints || kind == ISK_WhiteSeparators;
    // Split points and white separators must show that there is more than text around them; the
    // other kinds pass without that. Without lines neither test can be made.
    if (search.HasLines() && ((needsEvidence && !hasMoreThanText(search, rect)) || !hasTextBeside(search, kind, rect)))
        return {};

    CFoundIncut incut = kind == ISK_Frames ? createFramedIncut(search, rect) : std::nullopt;
    // A box refused as a frame is tried again as the border of an incut between it and the edge of
    // the area. The side is worked out only if the given one yields nothing.
    if (!incut)
        incut = createSideIncut(search, kind, candidate, candidate.Side);
    if (!incut && search.Options.Kinds.Has(ISK_Groups))
        incut = createSideIncut(search, kind, candidate, chooseSideByAreas(search, rect));
    if (!incut && search.Options.Kinds.Has(ISK_SideByWhiteGaps))
        incut = createSideIncut(search, kind, candidate, chooseSideByGaps(search, rect));
    return incut;
}

}

// Incuts are appended in the order of the candidates, not sorted by top. Later candidates of the
// same call are compared with them, too, so two gaps in the same rows can give one incut.
void AddIncuts(
    const CIncutSearch& search, TIncutSearchKind kind, const CIncutCandidates& candidates, CTextColumnIncuts& incuts)
{
    for (const CIncutCandidate& candidate : candidates) {
        if (isCrossedByRule(search, candidate.Rect) ||
            (kind != ISK_Frames && joinEarlierIncut(kind, candidate.Rect, incuts)))
            continue;
        if (const CFoundIncut incut = createIncut(search, kind, candidate))
            incuts.Add(*incut);
    }
}

}

/*
 * Runs a chain of splitters over the zones of a page. A splitter looks at one zone and returns
 * either null, which keeps it, or the zones and bands that replace it, so a later splitter works
 * on what the earlier ones left. Most decisions rest on the row profiles of the page: a stretch
 * without values, a tall white stretch or a key alone in white marks a cut. New bands are gathered
 * on the side and merged into the division at the end.
 */
#include "BusinessPages/KeyValue/ZonesSplitter.h"

#include "BusinessPages/KeyValue/KeyValueTableBuilder.h"
#include "Toolset/Src/Geometry/RectOrders.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

#include <functional>

namespace Velmora {

namespace {

// What a zone is replaced by; none: it stays.
using CParts = std::optional<CKeyValueDivision>;

CSRect withRows(const CSRect& rect, int top, int bottom)
{
    return {rect.left, top, rect.right, bottom};
}

// Cuts off white rows; what consists of nothing else goes.
CKeyValueDivision trim(const CKeyValuePage& page, CKeyValueDivision parts)
{
    // Bands are left as they are; only zones are trimmed and dropped.
    for (CSRect& zone : parts.Zones)
        zone = MakeRect(GetColumns(zone), TrimToText(page, GetRows(zone)), /*isVertical*/ false);
    std::erase_if(parts.Zones, std::mem_fn(&CSRect::IsEmpty));
    return parts;
}

// The rectangle with the horizontal rules in the rows of the zone.
CSRect extendByRules(const CKeyValuePage& page, const CSRect& zone, const CSRect& rect)
{
    CSRect extended = rect;
    for (const CSeparatorVariant rule :
        CollectSeparatorVariantsInRect(page.GetContent(), zone, /*isVertical*/ false, SK_Visible)) {
        // A rule may be wider than the zone, which is how the rectangle grows sideways, but its
        // rows must lie within the zone's and it must stay on the page and in the region.
        if (Contains(GetRows(zone), GetRows(rule.GetRect())) && Contains(page.Rect, rule.GetRect()) &&
            RegionContains(*page.Region, rule.GetSeparator()))
            extended |= rule.GetRect();
    }
    return extended;
}

// At long rules, if no value stands between them and the next ones.
CParts splitAtRules(const CKeyValuePage& page, const CSRect& zone)
{
    // The variable start is where the current part begins, and top below is the end of the last
    // rule passed. For a zone from 0 to 1000 with rules at 300-302 and 400-402 and no value
    // between them, the parts are 0-302 and 400-1000, and 302-400 becomes a band if it has text.
    // The rules themselves stay with the zones.
    CKeyValueDivision parts;
    int start = zone.top;
    const auto addPart = [&](int end) {
        if (start < end)
            parts.Zones.Add(withRows(page.Rect, start, end));
    };
    const auto split = [&](int top, int bottom) {
        // A stretch with a value is no cut; it stays in the current part, and start doesn't move.
        if (top >= bottom || !page.Rows.Values.IsWhite(top, bottom))
            return;
        addPart(top);
        if (!page.Rows.Inner.IsWhite(top, bottom))
            parts.Bands.Add(withRows(page.Rect, top, bottom));
        start = bottom;
    };

    int top = zone.top;
    for (int i = page.CountRulesAbove(zone.top); i < page.Rules.Size() && page.Rules[i].bottom < zone.bottom; ++i) {
        split(top, page.Rules[i].top);
        top = page.Rules[i].bottom;
    }
    // No rule ended inside the zone.
    if (top == zone.top)
        return std::nullopt;
    split(top, zone.bottom);
    if (start == zone.top)
        return std::nullopt;
    if (start < zone.bottom)
        parts.Zones.Add(withRows(zone, start, zone.bottom));
    parts = trim(page, std::move(parts));
    // If trimming leaves no zone, the original one is kept and the bands found here are dropped
    // with the parts.
    return parts.Zones.empty() ? CParts() : parts;
}

CParts splitAtWhite(const CKeyValuePage& page, const CSRect& zone)
{
    const CRowProfile& inner = page.Rows.Inner;
    CKeyValueDivision parts;
    int start = zone.top;
    // Walks from one white stretch to the next. If white reaches the bottom, text becomes
    // zone.bottom, which ends the loop; the empty part this can leave is removed by trim.
    for (int white = inner.FindFirstWhite(start, zone.bottom), text; white < zone.bottom;
         white = inner.FindFirstWhite(text, zone.bottom)) {
        text = inner.FindFirstFilled(white, zone.bottom);
        // With a line height of 30, white has to be 210 rows high to separate two tables.
        if (text - white >= 7 * page.LineHeight) {
            parts.Zones.Add(withRows(zone, start, white));
            start = text;
        }
    }
    if (start == zone.top)
        return std::nullopt;
    parts.Zones.Add(withRows(zone, start, zone.bottom));
    parts = trim(page, std::move(parts));
    return parts.Zones.empty() ? CParts() : parts;
}

// What the incut leaves of the rectangle: from halfway between it and the nearest word.
CSRect getPartBesideIncut(const CKeyValuePage& page, const CSRect& rect, const CTextColumnIncut& incut)
{
    CSRect part = rect;
    (incut.IsLeft() ? part.left = incut.Rect.right + 1 : part.right = incut.Rect.left - 1);
    // Starts with the ends swapped, so that the first word sets both.
    int left = part.right, right = part.left; // of its words
    for (const CWordFragment* word : CollectObjectsInRect(*page.GetContent().WordFragments, part)) {
        left = std::min<int>(left, word->GetRect().left);
        right = std::max<int>(right, word->GetRect().right);
    }
    // If the incut ends at 200, the part starts at 201; with the nearest word at 241 it is moved
    // to 221. A word that already reaches over the edge leaves it in place.
    if (incut.IsLeft() && left > part.left)
        part.left = (part.left + left) / 2;
    if (incut.IsRight() && right < part.right)
        part.right = (part.right + right) / 2;
    return part;
}

// What stands clearly above and below the incut, and what is left beside it.
CParts cutOutIncut(const CKeyValuePage& page, const CSRect& zone, const CTextColumnIncut& incut)
{
    const int minHeight = 2 * page.LineHeight;
    if (GetVertOverlap(zone, incut.Rect) == 0)
        return std::nullopt;
    CKeyValueDivision parts;
    CSRect rest = zone;
    // With a line height of 30, a zone from 0 to 1000 and an incut at 300-500, a last white row at
    // 290 gives a zone 0-290 and lets the rest start at 291. A piece of up to two line heights
    // isn't worth a zone and stays in the rest. Where no row is white, the search returns a row
    // just outside the range, which fails the test as well.
    if (zone.top < incut.Rect.top) {
        const int white = page.Rows.Inner.FindLastWhite(zone.top, incut.Rect.top);
        if (white > zone.top + minHeight) {
            parts.Zones.Add(withRows(zone, zone.top, white));
            rest.top = white + 1;
        }
    }
    if (incut.Rect.bottom < zone.bottom) {
        const int white = page.Rows.Inner.FindFirstWhite(incut.Rect.bottom, zone.bottom);
        if (white < zone.bottom - minHeight) {
            parts.Zones.Add(withRows(zone, white, zone.bottom));
            rest.bottom = white - 1;
        }
    }
    // Without a part above or below, the zone is kept whole, even though the incut stands in its
    // rows.
    if (parts.Zones.empty())
        return std::nullopt;
    rest = getPartBesideIncut(page, rest, incut);
    // Beside the incut there can be keys and values only if the whole gap of the page is still
    // there; otherwise the rest is other text.
    if (!rest.IsEmpty())
        (Contains(GetColumns(rest), GetColumns(page.Gap.Rect)) ? parts.Zones : parts.Bands).Add(rest);
    return parts;
}

// A rule is near if it isn't further away than it is long.
bool hasRuleNear(const CKeyValuePage& page, CSInterval rows)
{
    // A rule 200 wide reaches 200 rows up and down.
    return std::ranges::any_of(page.Rules, [&](const CSRect& rule) {
        return rule.top - rule.Width() < rows.end && rows.start < rule.bottom + rule.Width();
    });
}

// A key without a value, in much white, is a heading. With white on one side only it begins or ends a table.
CParts splitAtLoneKeys(const CKeyValuePage& page, const CSRect& zone)
{
    const CRowProfile &inner = page.Rows.Inner, &keys = page.Rows.Keys;
    const int minWhite = 2 * page.LineHeight, bottom = zone.bottom;
    CKeyValueDivision parts;
    // The current part begins at start, while the search for keys goes on from next.
    int start = zone.top, next = zone.top;
    for (;;) {
        const int key = keys.FindFirstFilled(next, bottom);
        if (key >= bottom)
            break;
        const int keyEnd = keys.FindFirstWhite(key, bottom);
        // If there is no text, above is start - 1 and below is bottom, so white up to the edge of
        // the part counts too.
        const int above = inner.FindLastFilled(start, key), below = inner.FindFirstFilled(keyEnd, bottom);
        // A key right at next opens the zone or follows a cut, so it isn't taken for lone.
        const bool isLone = key != next && page.Rows.Values.IsWhite(key, keyEnd);
        const bool endsAbove = isLone && key - above > minWhite && !hasRuleNear(page, {above, key});
        const bool endsBelow = isLone && below - keyEnd > minWhite && !hasRuleNear(page, {keyEnd, below});
        next = keyEnd;
        if (!endsAbove && !endsBelow)
            continue;

        // Take a line height of 30, text up to row 199 and a lone key at 300-330. With the next
        // text at 350 only the white above is enough: the part ends at 200 and the next one starts
        // at 250, halfway to the key. With the next text at 450 the key stands free on both sides,
        // so 200-450 becomes a band and the next part starts at 450.
        const int end = std::min((endsAbove ? above : below) + 1, bottom);
        if (start < end)
            parts.Zones.Add(withRows(zone, start, end));
        if (endsAbove && endsBelow)
            parts.Bands.Add(withRows(zone, end, below));
        start = endsBelow ? below : (key + end) / 2;
        next = below;
    }
    if (start == zone.top)
        return std::nullopt;
    parts.Zones.Add(withRows(zone, start, bottom));
    return trim(page, std::move(parts));
}

// Of those between the lines that run into the gap of the page; 0: there is none.
int getWidestGap(const CKeyValuePage& page, const CSRect& rect, int maxClosedGap)
{
    CIntervals texts;
    for (const CLineFragment* line : page.CollectLines(rect))
        texts.Add(GetColumns(line->GetRect()));
    // Gaps up to maxClosedGap vanish here, so that spaces between words or short breaks aren't
    // taken for the gap between keys and values.
    IntervalsSortAndUniteClose(texts, maxClosedGap);
    int widest = 0;
    for (const CSInterval gap : GetIntervalsGaps(texts)) {
        if (Intersects(gap, GetColumns(page.Gap.Rect)))
            widest = std::max(widest, gap.Length());
    }
    return widest;
}

// The first row of text, if it fills the gap and the others don't.
CParts splitOffHeading(const CKeyValuePage& page, const CSRect& zone)
{
    const int end = page.Rows.Inner.FindFirstWhite(zone.top, zone.bottom);
    // A zone that begins with white, or has nothing below its first text, has no heading to split
    // off.
    if (end == zone.top || end + 1 >= zone.bottom)
        return std::nullopt;
    // Below the heading, gaps are closed up to five line heights, in the heading not at all.
    const int gap = getWidestGap(page, withRows(page.Rect, end + 1, zone.bottom), 5 * page.LineHeight);
    const int headingGap = getWidestGap(page, withRows(page.Rect, zone.top, end), 0);
    // The heading's gap has to be less than a tenth of the one below: with 400 below, 30 passes
    // and 40 doesn't. A result of 0 says that no gap was found there, and the zone stays.
    if (headingGap == 0 || 10 * headingGap >= gap)
        return std::nullopt;
    return trim(page, {.Zones = {withRows(zone, end + 1, zone.bottom)}, .Bands = {withRows(zone, zone.top, end)}});
}

// Where a rule stands in place of the key, its value is a heading.
CParts splitAtLoneValues(const CKeyValuePage& page, const CSRect& zone)
{
    const CSRect& gap = page.Gap.Rect;
    CKeyValueDivision parts;
    // The part shrinks to its lines if these span the gap, and otherwise keeps its full size. The
    // first part becomes a zone in any case, later ones only with lines on the key side.
    const auto addPart = [&](int top, int bottom) {
        const CSRect part = withRows(zone, top, bottom), bounds = page.GetLinesBounds(part);
        const CSRect rect = Contains(GetColumns(bounds), GetColumns(gap)) ? bounds : part;
        if (rect.IsEmpty())
            return;
        if (parts.Zones.empty() || page.HasLines({rect.left, rect.top, gap.left, rect.bottom}))
            parts.Zones.Add(extendByRules(page, part, rect));
        else
            parts.Bands.Add(rect);
    };

    int start = zone.top;
    for (const CSRect& rect : page.CollectHorzRules({zone.left, zone.top, gap.right, zone.bottom})) {
        const CSRect values = GetBoundingRect(page.CollectLines({gap.right, rect.top, zone.right, rect.bottom}));
        // A line on the key side in the rows of the value means an ordinary pair, not a heading.
        if (values.IsEmpty() || page.HasLines({zone.left, values.top, gap.left, values.bottom}))
            continue;
        addPart(start, values.top);
        parts.Bands.Add(withRows(zone, values.top, values.bottom));
        start = values.bottom;
    }
    if (start < zone.bottom)
        addPart(start, zone.bottom);
    // Even where no heading is found, a zone with rows is replaced by one fitted to its lines and
    // rules.
    return parts.Zones.empty() && parts.Bands.empty() ? CParts() : parts;
}

// On photographs the gap may be full of marks where a text runs across it.
CParts splitAtCrossingText(const CKeyValuePage& page, const CSRect& zone)
{
    const CRowProfile& inner = page.Rows.Inner;
    const CSRect& gap = page.Gap.Rect;
    const auto isCrossing = [&](int top, int bottom) {
        const auto isMark = [](const CWordFragment* word) { return word->PunctuationQuality > word->TextQuality; };
        // At least one word in the gap has to look more like punctuation than text; then keys and
        // values must come closer than three line heights.
        if (std::ranges::none_of(
                CollectObjectsInRect(*page.GetContent().WordFragments, withRows(gap, top, bottom)), isMark))
            return false;
        const CSRect keys = GetBoundingRect(page.CollectLines({zone.left, top, gap.left, bottom}));
        const CSRect values = GetBoundingRect(page.CollectLines({gap.right, top, zone.right, bottom}));
        return !keys.IsEmpty() && !values.IsEmpty() && values.left - keys.right < 3 * page.LineHeight;
    };

    CKeyValueDivision parts;
    int start = zone.top, next = zone.top;
    for (;;) {
        const int text = inner.FindFirstFilled(next, zone.bottom);
        if (text >= zone.bottom)
            break;
        const int textEnd = inner.FindFirstWhite(text, zone.bottom);
        // As with lone keys, text right at next opens the zone or follows a cut and isn't tested.
        const bool isSplit = text != next && isCrossing(text, textEnd);
        next = textEnd;
        if (!isSplit)
            continue;
        const int end = inner.FindLastFilled(start, text) + 1;
        if (start < end)
            parts.Zones.Add(withRows(zone, start, end));
        // The next part starts at the next text, so the band also takes in the white above and
        // below the crossing text.
        start = next = inner.FindFirstFilled(textEnd, zone.bottom);
        parts.Bands.Add(withRows(zone, end, start));
    }
    if (parts.Zones.empty())
        return std::nullopt;
    if (start < zone.bottom)
        parts.Zones.Add(withRows(zone, start, zone.bottom));
    return trim(page, std::move(parts));
}

// Rows of its table that have a key, but no value, are headings.
CParts splitByRows(const CKeyValuePage& page, const CSRect& zone)
{
    const Vtl::CPtr<CTableStructure> table = BuildKeyValueTable(page, zone, /*isFirst*/ true);
    if (table == nullptr)
        return std::nullopt;
    CKeyValueDivision parts;
    bool wasLoneKey = false;
    // Neighbouring rows of the same kind grow into one rectangle: pair, pair, lone key, pair gives
    // a zone, a band and a zone. This relies on the keys coming from top to bottom. A row with an
    // empty key counts as part of the table.
    for (const CTableCell& key : table->GetCells()) {
        if (key.GetRect().left != table->GetRect().left)
            continue;
        const CTableCell& value = key.GetSingleNeighbour(S_Right);
        const bool isLoneKey = !key.IsEmpty() && value.IsEmpty();
        Vtl::CArray<CSRect>& rows = isLoneKey ? parts.Bands : parts.Zones;
        if (rows.empty() || isLoneKey != wasLoneKey)
            rows.Add({});
        rows.back() |= key.GetRect() | value.GetRect();
        wasLoneKey = isLoneKey;
    }
    return parts;
}

}

void SplitZones(const CKeyValuePage& page, bool hasColonKeys, CKeyValueDivision& division)
{
    Vtl::CArray<CSRect> bands;
    // Null keeps the zone, while a division without zones removes it. Extra arguments, such as the
    // incut, are passed on to the splitter.
    const auto apply = [&](const auto& split, const auto&... what) {
        Vtl::CArray<CSRect> zones;
        for (const CSRect& zone : division.Zones) {
            if (const CParts parts = split(page, zone, what...)) {
                zones.AppendArray(parts->Zones);
                bands.AppendArray(parts->Bands);
            } else {
                zones.Add(zone);
            }
        }
        division.Zones = std::move(zones);
    };

    for (CSRect& zone : division.Zones)
        zone = extendByRules(page, zone, zone);
    apply(splitAtRules);
    apply(splitAtWhite);
    // One incut at a time, so that what one of them leaves can be cut again by the next.
    for (const CTextColumnIncut& incut : page.Incuts)
        apply(cutOutIncut, incut);
    if (!hasColonKeys) {
        apply(splitAtLoneKeys);
        apply(splitOffHeading);
    }
    apply(splitAtLoneValues);
    if (!hasColonKeys && page.Context.PageObjects->IsSourceImagePhoto())
        apply(splitAtCrossingText);
    apply(splitByRows);

    // MergeByTop needs both lists ordered, and the splitters add bands in the order of their
    // passes.
    Vtl::QuickSort(bands, ByTop);
    MergeByTop(bands, division.Bands);
}

}

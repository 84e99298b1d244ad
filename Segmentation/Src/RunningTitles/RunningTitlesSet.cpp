/*
 * Decides which titles found at the four sides of a region can stand together, and what body is
 * left for each choice. A request names sides; conflicts in the corners and weak titles at the
 * left or right reduce it, and what remains becomes a set with its quality and its trimmed body.
 * The full request comes first, since the doubts that it leaves about headers or footers decide
 * which smaller ones follow. The finished sets can then judge such doubts, be compared with each
 * other, and weigh titles against body.
 */
#include "RunningTitles/RunningTitlesSet.h"

#include "RunningTitles/RegionWithoutTitles.h"
#include "RunningTitles/RunningTitlesIsolation.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Geometry/RectOrders.h"

#include <optional>

namespace Velmora {

namespace {

using CSides = Vtl::CEnumSet<TSide>;

CSides getSidesWithTitles(const CRunningTitlesBySide& titles)
{
    CSides sides;
    for (const TSide side : AllSides) {
        if (!titles[side].empty())
            sides |= side;
    }
    return sides;
}

bool areConfirmed(const CReadTitles& titles)
{
    return std::ranges::all_of(titles, [](const auto& title) { return title->IsConfirmed; });
}

// No titles give the best quality, so an empty side doesn't lower a product.
CQuality multiplyQualities(const CReadTitles& titles)
{
    CQuality quality = CQuality::BestQuality;
    for (const auto& title : titles)
        quality = quality * title->Quality;
    return quality;
}

// How many empty columns the region has inside one of its sides, but no more than the limit. What only reaches in from
// outside counts, too.
int measureEmptyMargin(const CPageContent& content, const CSRect& rect, TSide side, int limit)
{
    const CSRect strip = side == S_Left ? CSRect(rect.left, rect.top, rect.left + limit, rect.bottom)
                                        : CSRect(rect.right - limit, rect.top, rect.right, rect.bottom);
    // Stays at the limit if the strip is empty, so a wider margin isn't told from one that just
    // reaches the limit.
    int margin = limit;
    const auto consider = [&](const auto& objects) {
        for (const auto* object : CollectObjectsInRect(objects, strip)) {
            const CSRect& place = object->GetRect();
            if (Contains(content.GetPageRect(), place))
                margin = std::min(margin, side == S_Left ? place.left - rect.left : rect.right - place.right);
        }
    };
    consider(*content.WordFragments);
    consider(*content.VertWordFragments);
    consider(*content.NonTextComponents);
    for (const bool isVertical : {false, true}) {
        consider(*content.BlackSeparators[isVertical]);
        consider(*content.DottedSeparators[isVertical]);
        consider(*content.GradientSeparators[isVertical]);
    }
    // Something that begins 5 columns left of the region gives -5, which means no margin.
    return std::max(margin, 0);
}

// Which titles go together, and what is left of the region without them.
class CSetsFormer {
public:
    // All are lent.
    CSetsFormer(
        const CDocumentModelContext& context, const CRunningTitlesArea& area, const CRunningTitlesBySide& titles);

    CRunningTitlesSets Form();

private:
    const CRunningTitlesSet* add(CSides sides);
    CSides selectSides(CSides sides) const;
    CSides resolveCornerConflicts(CSides sides) const;
    CQuality rateSideTitles(TSide side, CSides sides) const;
    CRunningTitlesSet createSet(CSides sides) const;
    void trimEmptyMargins(Image::IRegion& body) const;

    const CDocumentModelContext& context;
    const CRunningTitlesArea& area;
    const CRunningTitlesBySide& titles;
    std::optional<CSideTitlesIsolation> isolations[4]; // by TSide; only of titles at the left and right

    CRunningTitlesSets sets;
};

CSetsFormer::CSetsFormer(
    const CDocumentModelContext& context, const CRunningTitlesArea& area, const CRunningTitlesBySide& titles)
    : context(context), area(area), titles(titles)
{
    for (const TSide side : {S_Left, S_Right}) {
        if (!titles[side].empty())
            isolations[side].emplace(context, GetBoundingRect(titles[side]), side);
    }
}

CRunningTitlesSets CSetsFormer::Form()
{
    const CSides all = getSidesWithTitles(titles);
    // Has to be read before the next call of add, so the doubts are gathered in a loop of their
    // own.
    const CRunningTitlesSet* const full = add(all);
    CSides doubtful;
    for (const TSide side : {S_Bottom, S_Top}) {
        // Without a full set both sides are doubtful if they have titles. A side that the full set
        // has dropped isn't, as it is missing there anyway.
        if (all.Has(side) && (full == nullptr || !full->AreHeadersOrFootersConfirmed(side)))
            doubtful |= side;
    }
    for (const TSide side : {S_Bottom, S_Top}) {
        if (doubtful.Has(side))
            add(all - side);
    }
    // With doubts about both sides there can be four sets: with both, without footers, without
    // headers, and without either.
    if (doubtful == CSides(S_Bottom, S_Top))
        add(all - doubtful);
    return std::move(sets);
}

// Null: there is no such set, or it is there already. The pointer holds until the next one is added.
const CRunningTitlesSet* CSetsFormer::add(CSides sides)
{
    // Sets are compared after the selection because different requests can end in the same one.
    const CSides selected = selectSides(sides);
    const auto isSame = [&](const CRunningTitlesSet& set) { return getSidesWithTitles(set.Titles) == selected; };
    if (selected.IsEmpty() || std::ranges::any_of(sets, isSame))
        return nullptr;
    CRunningTitlesSet set = createSet(selected);
    if (set.Body->IsEmpty())
        return nullptr;
    sets.Add(std::move(set));
    return &sets.back();
}

CSides CSetsFormer::selectSides(CSides sides) const
{
    // Corners come first: the headers and footers that remain set the rows by which the titles at
    // the left and right are rated.
    sides = resolveCornerConflicts(sides);
    for (const TSide side : {S_Left, S_Right}) {
        if (sides.Has(side) && rateSideTitles(side, sides) < 512)
            sides -= side;
    }
    return sides;
}

// Where the titles of two sides overlap, those at the left or right stay only if they are long.
CSides CSetsFormer::resolveCornerConflicts(CSides sides) const
{
    for (const TSide side : {S_Left, S_Right}) {
        for (const TSide end : {S_Top, S_Bottom}) {
            const CSRect sideRect = GetBoundingRect(titles[side]);
            // All titles of the side are measured together: if they are 20 columns wide, they push
            // out a header when 81 rows high, but give way at 80. What has lost takes no part in
            // later comparisons, so left titles beaten by the header can't push out the footer.
            if (sides.Has(side) && sides.Has(end) && Intersects(sideRect, GetBoundingRect(titles[end])))
                sides -= sideRect.Height() > 4 * sideRect.Width() ? end : side;
        }
    }
    return sides;
}

CQuality CSetsFormer::rateSideTitles(TSide side, CSides sides) const
{
    // In a region of rows 0 to 600, headers down to 40 and footers from 560 leave the rows 40 to
    // 560. A side that isn't chosen sets no bound, so the same titles can rate differently in
    // another set.
    CSInterval rows = GetRows(context.GetRect());
    if (sides.Has(S_Top))
        rows.start = std::ranges::max(titles[S_Top], ByBottom)->GetRect().bottom;
    if (sides.Has(S_Bottom))
        rows.end = std::ranges::min(titles[S_Bottom], ByTop)->GetRect().top;
    // Needs titles at this side, for otherwise there is no isolation to ask.
    return multiplyQualities(titles[side]) * isolations[side]->Calculate(rows);
}

CRunningTitlesSet CSetsFormer::createSet(CSides sides) const
{
    CRunningTitlesSet set;
    for (const TSide side : AllSides) {
        if (sides.Has(side))
            set.Titles[side] = titles[side];
    }

    const CRegionPtr body = BuildRegionWithoutHeadersAndFooters(area, set.Titles[S_Top], set.Titles[S_Bottom]);
    set.TitlesQuality = CalculateHeadersAndFootersIsolation(context, *body, titles[S_Top], titles[S_Bottom]);
    for (const TSide side : {S_Top, S_Bottom})
        set.TitlesQuality = set.TitlesQuality * multiplyQualities(set.Titles[side]);
    for (const TSide side : {S_Left, S_Right}) {
        if (sides.Has(side))
            set.TitlesQuality = set.TitlesQuality * rateSideTitles(side, sides);
    }

    // This builder knows only the titles at the left and right, so its region still has the
    // headers and footers in it. The intersection lacks both.
    if (sides.HasAny({S_Left, S_Right}))
        body->IntersectWith(*BuildRegionWithoutSideTitles(area, set.Titles[S_Left], set.Titles[S_Right]));
    trimEmptyMargins(*body);
    set.Body = body;
    return set;
}

// One empty column stays beside the text.
void CSetsFormer::trimEmptyMargins(Image::IRegion& body) const
{
    const CPageContent& content = area.GetContent();
    const CSRect rect = GetRegionRect(body);
    // Neither cut can exceed an eighth of the width, so the two never meet.
    const int maxMargin = std::min(rect.Width() / 8, area.ToPixels(24) + 4);
    if (maxMargin < 3)
        return;
    // Both are measured before the first cut, on the same rectangle. Titles already taken out
    // still count if they lie within it, since the content doesn't change with the region.
    const int left = measureEmptyMargin(content, rect, S_Left, maxMargin);
    const int right = measureEmptyMargin(content, rect, S_Right, maxMargin);
    // A margin of 10 columns loses 9 of them; one of 2 is left as it is.
    if (left > 2)
        body.SubtractRect(CSRect(rect.left, rect.top, rect.left + left - 1, rect.bottom));
    if (right > 2)
        body.SubtractRect(CSRect(rect.right - right + 1, rect.top, rect.right, rect.bottom));
}

}

bool CRunningTitlesSet::IsConfirmed() const
{
    return AreHeadersOrFootersConfirmed(S_Top) && AreHeadersOrFootersConfirmed(S_Bottom) &&
           areConfirmed(Titles[S_Left]) && areConfirmed(Titles[S_Right]);
}

bool CRunningTitlesSet::AreHeadersOrFootersConfirmed(TSide side) const
{
    const CReadTitles& titles = Titles[side];
    if (titles.empty())
        return true;
    int width = 0;
    for (const auto& title : titles)
        width += title->GetRect().Width();
    // Three titles of 150 columns make 450, more than 20 line heights of 20, so they fill the row.
    // Two titles never do, however wide.
    const bool fillRow = titles.Size() >= 3 && width > 20 * GetMeanLineHeight(CollectTitleLines(titles));
    // Text that stays between the titles belongs to the body, which then begins at their height;
    // that overlap is a doubt.
    const CSInterval bodyRows = GetRows(GetRegionRect(*Body));
    return areConfirmed(titles) && !fillRow && std::ranges::none_of(titles, [&](const auto& title) {
        return Intersects(GetRows(title->GetRect()), bodyRows);
    });
}

bool CRunningTitlesSet::ContainsTitlesOf(const CRunningTitlesSet& other, bool onlyConfirmed) const
{
    return std::ranges::all_of(AllSides, [&](TSide side) {
        return std::ranges::all_of(other.Titles[side], [&](const auto& title) {
            // Places must match to the pixel. Doubtful titles of the other set can be passed over,
            // but an own title that matches may be doubtful in either case.
            return (onlyConfirmed && !title->IsConfirmed) || std::ranges::any_of(Titles[side], [&](const auto& own) {
                return own->GetRect() == title->GetRect();
            });
        });
    });
}

CQuality CRunningTitlesSet::CombineQualities(CQuality titlesQuality, CQuality bodyQuality) const
{
    const Vtl::rational maxWeight(1, 4);
    const int bodyHeight = GetRegionRect(*Body).Height();
    const int titlesHeight = GetBoundingRect(Titles[S_Top]).Height() + GetBoundingRect(Titles[S_Bottom]).Height();
    // Titles 50 rows high over a body of 800 give 1/16 + 1/8 = 3/16, so they count 3 against 16.
    // Once they reach an eighth of the body's height, it stays at 1 against 4. The body must have
    // a height; add keeps no set with an empty one.
    const Vtl::rational weight = std::min(Vtl::rational(titlesHeight, bodyHeight) + Vtl::rational(1, 8), maxWeight);
    return CQuality::CombineQualities(
        titlesQuality, static_cast<int>(weight.Numerator()), bodyQuality, static_cast<int>(weight.Denominator()));
}

CRunningTitlesSets FormRunningTitlesSets(
    const CDocumentModelContext& context, const CRunningTitlesArea& area, const CRunningTitlesBySide& titles)
{
    return CSetsFormer(context, area, titles).Form();
}

}

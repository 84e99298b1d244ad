// The rows of the text are cut into bands as high as a line. In each, the border may stand at any column: that costs
// the text beyond it and the shadow on this side, and so does each step that it makes to the side from band to band.
// The cheapest way from top to bottom is found band by band.

#include "Shadows/Finder/RegionCut.h"

#include "Platform/Objects/PageContent.h"
#include "Toolset/Src/Images/RunLists.h"
#include "Toolset/Src/Numbers/Histogram.h"
#include "Toolset/Src/Numbers/Units.h"

#include <deque>
#include <numeric>

namespace Velmora {

namespace {

// The shape of b decides if it has one, otherwise its rectangle stands for it, so the order of the
// arguments matters.
bool doObjectsMeet(const CShapedObject& a, const CShapedObject& b)
{
    return Intersects(a.GetRect(), b.GetRect()) &&
           (b.HasShape() ? RegionIntersects(*b.OwnRegion, a) : Intersects(a, b.GetRect()));
}

// Tells text from shadow. What can't be told, vertical text and drawings on dark ground are neither.
class CObjectsSorter {
public:
    CObjectsSorter(const CShadowSearch& search, int resolution)
        : search(search), minDrawingSize(PointsToPixels(20, resolution))
    {
    }

    bool IsOneOf(const CJudgedObject& object, TShadowObjectStatus status) const
    {
        // Separators pass on their status alone. A zone never passes, so it can't be shadow here
        // and becomes text only through IsGroundOfText.
        return object.Status == status && object.Kind != TJudgedKind::InvertedZone &&
               !(object.IsWord() && (object.GetWord().IsVertical || isDrawingOnZones(object.GetWord())));
    }
    // A dark ground belongs to the light text on it.
    bool IsGroundOfText(const CJudgedObject& object) const
    {
        if (object.Kind != TJudgedKind::InvertedZone || object.Status != TShadowObjectStatus::Undecided)
            return false;
        // Two thirds of the text height, rounded to the nearest pixel: 30 gives 20 and 31 gives
        // 21. Smaller light specks don't make a zone the ground of text.
        const int minSize = (2 * search.Context.TextHeight + 1) / 3;
        return std::ranges::any_of(search.Context.WordFragments->GetMapBody().FindOverlapping(object.Rect), [&](int i) {
            // The index from the map is used for search.Objects as it stands, so the words must
            // come first there and in the order of WordFragments.
            const CJudgedObject& word = search.Objects[i];
            return word.GetWord().IsInverted && std::max(word.Rect.Width(), word.Rect.Height()) >= minSize &&
                   doObjectsMeet(object.Object, word.Object) && IsOneOf(word, TShadowObjectStatus::Content);
        });
    }

private:
    bool isDrawingOnZones(const CWordFragment& word) const
    {
        // The least sign of text or punctuation is enough to rule out a drawing, whatever lies
        // under the word.
        if (word.TextQuality > CQuality::WorstQuality || word.PunctuationQuality > CQuality::WorstQuality ||
            std::min(word.GetRect().Width(), word.GetRect().Height()) < minDrawingSize)
            return false;
        long long zonesArea = 0;
        for (const CInvertedZone* zone : CollectObjectsInRect(*search.Context.InvertedZones, word.GetRect())) {
            if (doObjectsMeet(word, *zone))
                zonesArea += GetArea(*zone);
        }
        // The zones must come to more than two fifths: over 400 pixels for an area of 1000. Each
        // zone that meets the word counts with its whole area, not only with the shared part.
        return 2 * GetArea(word) / 5 < zonesArea;
    }

    const CShadowSearch& search;
    // The shorter side from which a word can count as a drawing: 20 points, about 83 pixels at 300
    // dpi.
    const int minDrawingSize;
};

struct CTextAndShadow {
    CRegionPtr Text, Shadow;
};

// The shadow is that of the page's half on this side.
CTextAndShadow partTextFromShadow(
    const CShadowSearch& search, const Image::IRegion& region, const CPageContent& content, TSide side)
{
    const CObjectsSorter sorter(search, content.GetResolution());
    // Objects are picked by their rectangles but added whole, so they may stick out of the place;
    // only the region clips them here.
    const auto createRegion = [&](Vtl::CArray<CSRect> rects, const CSRect& place, const auto& isWanted) {
        for (const CJudgedObject& object : search.Objects) {
            if (Intersects(object.Rect, place) && isWanted(object)) {
                const auto own = search.GetRects(object.Object);
                rects.insert(rects.end(), own.begin(), own.end());
            }
        }
        const CRegionPtr united = CreateRegionFromSRects(rects);
        united->IntersectWith(region);
        return united;
    };

    // The sure rectangles count as text even where no object lies in them.
    const CRegionPtr text = createRegion(search.ContentRects, search.KeptRect, [&](const CJudgedObject& object) {
        return sorter.IsOneOf(object, TShadowObjectStatus::Content) || sorter.IsGroundOfText(object);
    });
    const CSRect textRect = GetRegionRect(*text), area = GetRegionRect(region);
    const int middle = GetCenterX(textRect);
    const CSRect half = side == S_Left ? CSRect(area.left, textRect.top, middle, textRect.bottom)
                                       : CSRect(middle, textRect.top, area.right, textRect.bottom);
    const CRegionPtr shadow = createRegion(
        {}, half, [&](const CJudgedObject& object) { return sorter.IsOneOf(object, TShadowObjectStatus::Shadow); });
    // Shadow that crosses the middle is cut there. Sure content is then taken out, so that shadow
    // lying over it can't draw the border inwards.
    shadow->IntersectWithRect(half);
    shadow->Subtract(*CreateRegionFromSRects(search.ContentRects));
    return {text, shadow};
}

using CSums = Vtl::CArray<long long>;

// Cell i has the pixels of the region in the first i columns of the rectangle.
CSums sumColumns(const Image::IRegion& region, const CSRect& rect)
{
    CProfileBuilder profile(GetColumns(rect));
    for (int y = rect.top; y < rect.bottom; ++y) {
        for (const CSInterval* run = region.GetRow(y); !Image::IsEndOfRuns(*run); ++run)
            profile.Add(*run);
    }
    const Vtl::CArray<int> columns = profile.Build();
    // One cell more than there are columns, with zero in front: a border at column i has sums[i]
    // before it and sums.back() - sums[i] after it. Columns with 2, 0 and 3 pixels give 0, 2, 2,
    // 5.
    CSums sums(columns.Size() + 1);
    std::inclusive_scan(columns.begin(), columns.end(), sums.begin() + 1, std::plus(), 0LL);
    return sums;
}

// The border in some rows: the column where the page begins (on its left side) or ends.
struct CBorderPiece {
    int X;
    CSInterval Rows;
};
using CBorder = Vtl::CArray<CBorderPiece>;

// For each column of a band that of the one above from which it is reached at the least cost. Of equal ones the
// outermost.
Vtl::CArray<int> findPredecessors(const CSums& totals, int maxStep, TSide side)
{
    Vtl::CArray<int> best(totals.Size());
    std::iota(best.begin(), best.end(), 0);
    const auto getCost = [&](int from, int to) { return totals[from] + std::abs(from - to); };
    const auto isBetter = [&](int a, int b, int to) {
        const long long costOfA = getCost(a, to), costOfB = getCost(b, to);
        return costOfA < costOfB || (costOfA == costOfB && (side == S_Left ? a < b : a > b));
    };
    // A sliding window over the columns behind i. With each step the distance to all of them grows
    // alike, so which of two is better never changes, and one that loses to i can be dropped for
    // good. Each column enters once, so the time doesn't grow with maxStep.
    const auto searchFrom = [&](int start, int step) {
        std::deque<int> candidates; // within reach, the best in front; each is better than those behind it
        for (int i = start; 0 <= i && i < totals.Size(); i += step) {
            while (!candidates.empty() && isBetter(i, candidates.back(), i))
                candidates.pop_back();
            candidates.push_back(i);
            if (std::abs(i - candidates.front()) > maxStep)
                candidates.pop_front();
            if (isBetter(candidates.front(), best[i], i))
                best[i] = candidates.front();
        }
    };
    // The first pass finds the best column to the left, the second compares it with those to the
    // right. With totals 9, 0, 5 and a maxStep of 1, the first sends column 2 to column 1 (0 + 1
    // beats 5) and the second does so with column 0 (1 beats 9).
    searchFrom(0, 1);
    searchFrom(totals.Size() - 1, -1);
    return best;
}

// On the way down, totals holds the cheapest way from the top to each column of the latest band;
// the way itself is then read back through the predecessors. The overlap must not be empty, or
// there is no smallest total, and bandHeight must be positive, or the loop doesn't advance.
CBorder findWindingBorder(
    const CTextAndShadow& parts, const CRegionPtr& content, const CSRect& overlap, TSide side, int bandHeight)
{
    Vtl::CArray<CSInterval> bands;
    Vtl::CArray<Vtl::CArray<int>> predecessors;
    CSums totals;
    for (int top = overlap.top; top < overlap.bottom; top += bandHeight) {
        const CSInterval rows(top, std::min(top + bandHeight, +overlap.bottom));
        const CSRect band = MakeRect(rows, GetColumns(overlap), true);
        const CSums text = sumColumns(*parts.Text, band), shadow = sumColumns(*parts.Shadow, band),
                    sureContent = sumColumns(*content, band);
        const auto getBeyond = [side](const CSums& sums, int i) {
            return side == S_Left ? sums[i] : sums.back() - sums[i];
        };
        CSums costs(text.Size());
        for (int i = 0; i < costs.Size(); ++i) {
            // Divided by the rows, the cost is a mean width and compares with the columns of a
            // step to the side. In a band of 20 rows, 400 pixels of text beyond and 100 of shadow
            // inside cost 25, as much as a step of 25 columns. Losing one full column of sure
            // content costs at least 1000, so the way goes around it.
            costs[i] = (getBeyond(text, i) + shadow.back() - getBeyond(shadow, i) + 1000 * getBeyond(sureContent, i)) /
                       rows.Length();
        }
        if (!bands.empty()) {
            // The first band has none above it, so predecessors[i - 1] belongs to bands[i].
            // Reading the way back relies on this shift.
            predecessors.Add(findPredecessors(totals, 4 * bandHeight, side));
            for (int i = 0; i < costs.Size(); ++i) {
                const int previous = predecessors.back()[i];
                costs[i] += totals[previous] + std::abs(i - previous);
            }
        }
        totals = std::move(costs);
        bands.Add(rows);
    }

    CBorder border;
    int column = static_cast<int>(std::ranges::min_element(totals) - totals.begin());
    // The pieces come out from bottom to top. The caller unites them, so their order doesn't
    // matter.
    for (int i = bands.Size() - 1; i >= 0; --i) {
        border.Add({overlap.left + column, bands[i]});
        if (i > 0)
            column = predecessors[i - 1][column];
    }
    return border;
}

// The middle of the columns that part both best.
int findStraightBorder(const CTextAndShadow& parts, const CSRect& overlap, TSide side)
{
    const CSums text = sumColumns(*parts.Text, overlap), shadow = sumColumns(*parts.Shadow, overlap);
    CSums scores(overlap.Width());
    // On the left, the shadow cut off less the text lost. On the right, the text kept less the
    // shadow kept, which differs from that measure only by a constant.
    for (int i = 0; i < scores.Size(); ++i)
        scores[i] = side == S_Left ? shadow[i + 1] - text[i + 1] : text[i + 1] - shadow[i + 1];
    const long long best = *std::ranges::max_element(scores);
    const auto first = std::ranges::find(scores, best) - scores.begin();
    const auto last = scores.rend() - std::find(scores.rbegin(), scores.rend(), best) - 1;
    // If columns 3 to 8 of the overlap share the best score, column 5 is taken.
    return overlap.left + static_cast<int>((first + last) / 2);
}

CBorder findBorder(const CTextAndShadow& parts, const CShadowSearch& search, TSide side)
{
    const CSRect text = GetRegionRect(*parts.Text), shadow = GetRegionRect(*parts.Shadow);
    const CSRect overlap = side == S_Left ? CSRect(text.left, text.top, shadow.right, text.bottom)
                                          : CSRect(shadow.left, text.top, text.right, text.bottom);
    // Where the shadow doesn't reach past the outer side of the text there is nothing to part, and
    // that side is the border.
    if (shadow.IsEmpty() || overlap.IsEmpty())
        return {{GetSideCoordinate(text, side), GetRows(text)}};
    const int textHeight = search.Context.TextHeight;
    if (overlap.Width() < textHeight)
        return {{findStraightBorder(parts, overlap, side), GetRows(text)}};
    return findWindingBorder(parts, CreateRegionFromSRects(search.ContentRects), overlap, side, textHeight);
}

}

CRegionPtr CutRegionBesideText(const CShadowSearch& search, const Image::IRegion& region, const CPageContent& content,
    TSide side, const CSRect& rect)
{
    const CTextAndShadow parts = partTextFromShadow(search, region, content, side);
    const CRegionPtr whole = Image::CreateRegion(rect);
    // Without text there is no border to look for. The rectangle comes back whole, not even
    // clipped to the region.
    if (parts.Text->IsEmpty())
        return whole;

    // Only rows of the text have a piece, so what lies above and below it is dropped too. On the
    // right, X is the first column outside.
    Vtl::CArray<CSRect> keptRects;
    for (const CBorderPiece& piece : findBorder(parts, search, side)) {
        const CSInterval columns = side == S_Left ? CSInterval(piece.X, rect.right) : CSInterval(rect.left, piece.X);
        keptRects.Add(MakeRect(piece.Rows, columns, true));
    }
    whole->IntersectWith(*CreateRegionFromSRects(keptRects));
    whole->IntersectWith(region);
    return whole;
}

}

/*
 * Joins separators into long rules and keeps a graph of which horizontal rules meet which vertical
 * ones. Added separators start as single pieces without links; preparing merges them by direction
 * and then links across directions, and pruning and splitting into groups walk those links. Links
 * are plain positions in the other direction's array, so whatever reorders or drops pieces must
 * renumber or rebuild them. Pruning and splitting therefore need a preparation after the last
 * added separator.
 */
#include "Separators/SeparatorsConglomerate.h"

#include "Separators/JoinCandidates.h"
#include "Toolset/Src/Geometry/RectOrders.h"

namespace Velmora {

namespace {

using CPieces = CSeparatorsConglomerate::CPieces;

struct CPieceId {
    bool IsVertical;
    int Number;
};

// Widens the margins along with the rectangle, so the joined piece reaches as far as its most
// generous member. Links are not carried over, since PrepareSeparators clears them after merging.
void absorb(CConglomeratePiece& piece, const CConglomeratePiece& other)
{
    piece.Rect |= other.Rect;
    piece.Separators.AppendArray(other.Separators);
    piece.AlongMargin = std::max(piece.AlongMargin, other.AlongMargin);
    piece.AcrossMargin = std::max(piece.AcrossMargin, other.AcrossMargin);
}

// Grows one piece until nothing more is in reach, then goes on with the next piece that is not
// taken yet.
CPieces merge(CPieces pieces, bool isVertical)
{
    if (pieces.Size() < 2)
        return pieces;
    Vtl::QuickSort(pieces, [isVertical](const CConglomeratePiece& a, const CConglomeratePiece& b) {
        return isVertical ? ByLeft(a.Rect, b.Rect) : ByTop(a.Rect, b.Rect);
    });
    // The largest margins of all pieces give a search area that no pair can exceed, so no partner
    // is missed; isReached then decides with the margins of the pair itself.
    int maxAlong = 0, maxAcross = 0;
    for (const CConglomeratePiece& piece : pieces) {
        maxAlong = std::max(maxAlong, piece.AlongMargin);
        maxAcross = std::max(maxAcross, piece.AcrossMargin);
    }

    CPieces merged;
    CJoinCandidates candidates(pieces, &CConglomeratePiece::Rect);
    for (int first = 0; first < pieces.Size(); ++first) {
        if (candidates.IsTaken(first))
            continue;
        // The reference holds throughout the inner loop, since merged grows only when the next
        // group starts.
        CConglomeratePiece& piece = merged.emplace_back(std::move(pieces[first]));
        const auto getFarthestReach = [&] { return InflatedAlong(piece.Rect, isVertical, maxAlong, maxAcross); };
        const auto isReached = [&](int number) {
            const CConglomeratePiece& other = pieces[number];
            // The larger margin of the two counts: pieces with margins of 4 and 12 are joined over
            // a gap of 10.
            const int along = std::max(piece.AlongMargin, other.AlongMargin);
            const int across = std::max(piece.AcrossMargin, other.AcrossMargin);
            return Intersects(InflatedAlong(piece.Rect, isVertical, along, across), other.Rect);
        };
        candidates.StartGroup(first, getFarthestReach());
        // Each absorbed piece can enlarge both the rectangle and the margins, so pieces that were
        // out of reach may now be reached and the search is repeated.
        for (int other; (other = candidates.FindLast(pieces.Size(), isReached)) != CJoinCandidates::None;) {
            absorb(piece, pieces[other]);
            candidates.AddToGroup(other, getFarthestReach());
        }
    }
    return merged;
}

// Follows the links of the given pieces, and of each further one for which enter returns true.
template<class TEnter>
void spread(const CPieces (&pieces)[2], Vtl::CArray<CPieceId> pending, const TEnter& enter)
{
    // enter is asked once per link, so a piece met over several links comes up several times. It
    // must return true at most once for a piece, or a ring of links would keep the walk going
    // forever.
    while (!pending.empty()) {
        const CPieceId piece = pending.back();
        pending.pop_back();
        for (const int link : pieces[piece.IsVertical][piece.Number].Links)
            if (const CPieceId linked{!piece.IsVertical, link}; enter(linked))
                pending.Add(linked);
    }
}

}

Vtl::CDynamicBitSet CSeparatorsConglomerate::GetCommonLinks(bool isVertical, int first, int second) const
{
    Vtl::CDynamicBitSet common;
    // The binary search relies on ascending links. Links {0, 2, 5} and {2, 3, 5} set the bits 2
    // and 5.
    for (const int link : pieces[isVertical][first].Links)
        if (std::ranges::binary_search(pieces[isVertical][second].Links, link))
            common.Set(link);
    return common;
}

void CSeparatorsConglomerate::AddSeparator(CSeparatorVariant separator, int alongMargin, int acrossMargin)
{
    pieces[separator.IsVertical()].Add({separator.GetRect(), {separator}, alongMargin, acrossMargin, {}});
    wasWhiteSeparatorAdded |= separator.IsWhite();
}

void CSeparatorsConglomerate::PrepareSeparators()
{
    rect = {};
    for (const bool isVertical : {false, true}) {
        pieces[isVertical] = merge(std::move(pieces[isVertical]), isVertical);
        for (CConglomeratePiece& piece : pieces[isVertical]) {
            // linkPieces only appends, so the links of an earlier preparation have to go first.
            piece.Links.clear();
            rect |= piece.Rect;
        }
    }
    linkPieces();
}

void CSeparatorsConglomerate::PruneSeparators(int minLinksCount)
{
    Vtl::CArray<int> linksCounts[2];
    Vtl::CDynamicBitSet removed[2];
    Vtl::CArray<CPieceId> loose;
    for (const bool isVertical : {false, true}) {
        for (int i = 0; i < pieces[isVertical].Size(); ++i) {
            linksCounts[isVertical].Add(pieces[isVertical][i].Links.Size());
            if (linksCounts[isVertical][i] < minLinksCount) {
                removed[isVertical].Set(i);
                loose.Add({isVertical, i});
            }
        }
    }
    spread(pieces, std::move(loose), [&](CPieceId piece) {
        // Only the step from the minimum to one below it counts. With a minimum of 2, a piece with
        // 3 links survives the first loss and goes at the second; pieces that are already below,
        // also those loose from the start, never match again.
        const bool losesHold = linksCounts[piece.IsVertical][piece.Number]-- == minLinksCount;
        if (losesHold)
            removed[piece.IsVertical].Set(piece.Number);
        return losesHold;
    });
    for (const bool isVertical : {false, true})
        removePieces(isVertical, removed[isVertical]);
}

Vtl::CArray<CSeparatorsConglomerate> CSeparatorsConglomerate::BuildConglomerates()
{
    constexpr int noGroup = -1;
    Vtl::CArray<int> groups[2];
    for (const bool isVertical : {false, true})
        groups[isVertical].assign(pieces[isVertical].Size(), noGroup);
    int groupsCount = 0;
    // Puts a piece into the current group unless it has one, which also ends the walk at pieces
    // seen before.
    const auto take = [&](CPieceId piece) {
        int& group = groups[piece.IsVertical][piece.Number];
        const bool isFree = group == noGroup;
        if (isFree)
            group = groupsCount;
        return isFree;
    };
    for (const bool isVertical : {false, true}) {
        for (int i = 0; i < pieces[isVertical].Size(); ++i) {
            if (const CPieceId seed{isVertical, i}; take(seed)) {
                spread(pieces, {seed}, take);
                ++groupsCount;
            }
        }
    }

    Vtl::CArray<CSeparatorsConglomerate> conglomerates(groupsCount);
    for (const bool isVertical : {false, true}) {
        for (int i = 0; i < pieces[isVertical].Size(); ++i)
            conglomerates[groups[isVertical][i]].pieces[isVertical].Add(std::move(pieces[isVertical][i]));
        pieces[isVertical].clear();
    }
    // The links that moved along still number the pieces of the old arrays, so they are built anew
    // for each group.
    for (CSeparatorsConglomerate& conglomerate : conglomerates)
        conglomerate.PrepareSeparators();
    return conglomerates;
}

void CSeparatorsConglomerate::linkPieces()
{
    auto& [horizontal, vertical] = pieces;
    // Both sides are lengthened only at their ends, each by its own along margin, so a rule that
    // stops just short of another still meets it. The across margin plays no part here.
    const CRectsIndex verticalReaches(
        vertical, [](const CConglomeratePiece& piece) { return Inflated(piece.Rect, 0, piece.AlongMargin); });
    for (int i = 0; i < horizontal.Size(); ++i) {
        for (const int met : verticalReaches.Find(Inflated(horizontal[i].Rect, horizontal[i].AlongMargin, 0))) {
            // As i rises, the links of the vertical pieces come out ascending, as GetCommonLinks
            // needs.
            horizontal[i].Links.Add(met);
            vertical[met].Links.Add(i);
        }
    }
}

void CSeparatorsConglomerate::removePieces(bool isVertical, const Vtl::CDynamicBitSet& removed)
{
    CPieces kept;
    Vtl::CArray<int> newNumbers;
    for (int i = 0; i < pieces[isVertical].Size(); ++i) {
        // A piece's new number is the count of those kept before it: with 1 of 0 to 3 removed, the
        // numbers are 0, 1, 1, 2, so a link to 3 becomes 2.
        newNumbers.Add(kept.Size());
        if (!removed.Has(i))
            kept.Add(std::move(pieces[isVertical][i]));
    }
    pieces[isVertical] = std::move(kept);
    for (CConglomeratePiece& piece : pieces[!isVertical]) {
        // Links to removed pieces must go before renumbering, because newNumbers holds the number
        // of the next kept piece for them. The order of the rest stays ascending.
        std::erase_if(piece.Links, [&](int link) { return removed.Has(link); });
        for (int& link : piece.Links)
            link = newNumbers[link];
    }
}

}

/*
 * Cuts a page into blocks until each has one direction of text or can't be cut further. A block
 * gets its direction before the walk over the tree reaches it, and a leaf of mixed direction is
 * offered to a chain of splitters until one split is accepted. The children then get their
 * directions and are offered in turn. Two checks go with most of the splits: one shrinks a child
 * to its contents, the other refuses cuts through protected rectangles.
 */
#include "Rxyc/Cjk/CjkRxycSplitter.h"

#include "Rxyc/Cjk/CjkRxycSplitterByLines.h"
#include "Rxyc/Cjk/SplitterByComplexObjects.h"
#include "Rxyc/RxycSplitting.h"
#include "Rxyc/Splitters/SplitterByExplicitSeparators.h"
#include "Rxyc/Splitters/SplitterByInversion.h"
#include "Rxyc/Splitters/SplitterByObjects.h"
#include "Rxyc/Splitters/SplitterByRegionParts.h"
#include "Rxyc/Splitters/SplitterBySeparatorsFrames.h"

namespace Velmora {

namespace {

bool isMixed(TCjkTextDirection direction)
{
    return direction == CTD_MostlyHorizontal || direction == CTD_MostlyVertical || direction == CTD_EvenlyMixed;
}

CRxycSplitRecord splitByBoxes(const CRxycBlock& block, TRxycBoxesSet set)
{
    // The boxes of cutouts are expanded for the tight and for the loose set alike, so the two
    // tries differ in the set alone.
    return SplitByBoxesUnlessSpent(block, {.Set = set, .ShouldExpandCutouts = true});
}

CRxycSplitRecord splitBySeparators(const CRxycBlock& block, const Vtl::CArray<CSRect>& protectedRects)
{
    // The protected rectangles are given to the splitter itself, so that it can look for cuts
    // around them. The check in trySplitters alone could just refuse the finished split.
    const CRxycSplitterByExplicitSeparators splitter(
        block, {.MarginRatio = {1, 3}, .ShouldUseObjectColumns = true, .RectsToAvoid = protectedRects});
    return splitter.Split();
}

CRxycSplitRecord splitByFrames(const CRxycBlock& block, CSeparatorKinds separatorKinds)
{
    return SplitUnlessSpent(block, RSF_SeparatorsFrames,
        [&] { return CRxycSplitterBySeparatorsFrames(block, {.SeparatorKinds = separatorKinds}).Split(); });
}

CRxycSplitRecord splitByInversion(const CRxycBlock& block, const CLineFragments& lines)
{
    // The splitter is made inside the lambda, so its work is left out if the block is already
    // spent for this flag.
    return SplitUnlessSpent(
        block, RSF_Inversion, [&] { return CRxycSplitterByInversion(block).SplitByLineFragments(lines); });
}

}

void CCjkRxycSplitter::Run()
{
    CRxycBlock& root = page.GetRoot();
    if (root.GetRect().IsEmpty())
        return;
    // The root has no parent that would set its direction, and splitLeaf reads it right away.
    detectDirection(root);
    // The walk has to go on into children made during the visit, since nothing else here splits
    // them. Blocks that had children before are passed over, and their leaves are visited instead.
    WalkRxycTree(root, [this](CRxycBlock& block) {
        if (!block.HasChildren())
            splitLeaf(block);
        return true;
    });
}

void CCjkRxycSplitter::splitLeaf(CRxycBlock& block) const
{
    // A block with one clear direction is done, however many parts it could be cut into. One
    // marked final has already been through all the splitters in vain.
    if (!isMixed(block.TextDirectionCode) || block.IsFinal)
        return;
    // When no splitter succeeds, the block stays a leaf and the loop below finds no children.
    block.IsFinal = !trySplitters(block);
    // The directions must be there before the walk comes to the children, as the test above
    // depends on them.
    for (CRxycBlock* child = block.First(); child != nullptr; child = child->Next())
        detectDirection(*child);
}

void CCjkRxycSplitter::detectDirection(CRxycBlock& block) const
{
    // Detected anew from the region of the block and not taken from the parent, because a part of
    // a mixed block often has one direction.
    block.TextDirectionCode = CCjkTextDirectionDetector(lines, protectedRects).Detect(block.GetRegion());
}

bool CCjkRxycSplitter::trySplitters(CRxycBlock& block) const
{
    const auto fit = [this](const CRxycBlock& child) { return fitRect(child); };
    const auto spoils = [this](const CRxycBlock& child) { return cutsProtectedRect(child); };
    // The order of the chain below matters: || stops at the first split that is accepted, so later
    // splitters see a block just when all those before have failed. Separators and boxes thus come
    // before cuts guessed from gaps, and the last resort stands at the end.
    const auto apply = [&](CRxycSplitRecord record) {
        return ApplySplit(block, std::move(record), {.FitRect = fit, .SpoilsSplit = spoils});
    };
    // Objects are taken out even where that cuts into a protected rectangle which overlaps them.
    const auto takeOut = [&](const Vtl::CArray<CSRect>& objects, bool shouldGrow) {
        // The protected rectangles are taken out as they are, while the candidates collected from
        // regions may grow.
        const CRxycSplitterByComplexObjects splitter(block, lines, {.ShouldGrowObjects = shouldGrow});
        return ApplySplit(block, splitter.Split(objects), {.FitRect = fit});
    };
    // A split that is refused has still made the page look inside those boxes. What it found there may do.
    const auto splitByBoxesOrInnerOnes = [&](TRxycBoxesSet set) {
        // The second call is not a repetition, as it can find the inner boxes that the first has
        // left behind. It is skipped when the first split is accepted.
        return apply(splitByBoxes(block, set)) || apply(splitByBoxes(block, set));
    };
    // Made once for the two steps that cut at a gap and by zones.
    const CCjkRxycSplitterByLines byLines(block, lines, protectedRects);

    // clang-format off
    return apply(CRxycSplitterByRegionParts(block).Split())
        || splitByBoxesOrInnerOnes(TRxycBoxesSet::Tight)
        || apply(splitBySeparators(block, protectedRects))
        || apply(splitByBoxes(block, TRxycBoxesSet::Loose))
        || takeOut(protectedRects, /*shouldGrow*/ false)
        || apply(byLines.SplitAtGap())
        || apply(byLines.SplitByZones())
        || apply(splitByFrames(block, SK_Ruled))
        || apply(splitByFrames(block, SK_Gradient))
        || apply(splitByObjects(block, /*isLastResort*/ false))
        || takeOut(collectCandidates(block), /*shouldGrow*/ true)
        || apply(splitByInversion(block, lines))
        || apply(splitByObjects(block, /*isLastResort*/ true));
    // clang-format on
}

// No split unless the cuts of one direction are worth something: those through a whole line of text are not.
CRxycSplitRecord CCjkRxycSplitter::splitByObjects(const CRxycBlock& block, bool isLastResort) const
{
    // One set of options serves for rating and for splitting, so what is rated differs from what
    // is done in the directions of the cuts alone.
    const auto makeSplitter = [&](bool shouldCutHorizontally, bool shouldCutVertically) {
        return CRxycSplitterByObjects(block, {.ShouldUseVerticalFragments = true,
                                                 .ShouldSplitVerticalFragments = true,
                                                 .ShouldCutHorizontally = shouldCutHorizontally,
                                                 .ShouldCutVertically = shouldCutVertically,
                                                 .IsWidestGapMode = isLastResort,
                                                 .IsHieroglyphicMode = isLastResort,
                                                 .Lines = &lines});
    };
    // Each direction is rated by itself, so that bad cuts in one can't hide good ones in the
    // other.
    const auto hasGoodCuts = [&](bool isVertical) {
        const CRxycSplitterByObjects splitter = makeSplitter(!isVertical, isVertical);
        return splitter.RateCuts(splitter.FindCuts()) > CQuality::WorstQuality;
    };
    // One good direction is enough, and the split is then made with both allowed. An empty record
    // stands for no split, and the chain goes on.
    return hasGoodCuts(true) || hasGoodCuts(false) ? makeSplitter(true, true).Split() : CRxycSplitRecord();
}

// The rectangular ones that lie in the block, less than a text height from its edge.
Vtl::CArray<CSRect> CCjkRxycSplitter::collectCandidates(const CRxycBlock& block) const
{
    // A negative height counts as 0. The inflated rectangle is then the rectangle itself, so no
    // region can pass both tests below and there are no candidates.
    const int textHeight = std::max(block.GetTextHeight(), 0);
    Vtl::CArray<CSRect> rects;
    for (const CRegionPtr& region : candidateRegions) {
        const CSRect rect = GetRegionRect(*region);
        // With a text height of 20, an object 15 pixels from the left edge reaches 5 pixels out of
        // the block when inflated, and is taken. One that is 25 pixels from each edge stays inside
        // and is left to the other splitters.
        if (region->IsRectangle() && block.ContainsRect(rect) &&
            !block.ContainsRect(Inflated(rect, textHeight, textHeight)))
            rects.Add(rect);
    }
    return rects;
}

// Around the words, the caller's objects and the visible separators of the child.
CSRect CCjkRxycSplitter::fitRect(const CRxycBlock& child) const
{
    CSRect contents = GetBoundingRect(child.GetWordFragments());
    for (const Vtl::CArray<CSRect>* rects : {&protectedRects, &additionalRects}) {
        for (const CSRect& rect : *rects) {
            // An object that sticks out of the child doesn't count, as it would stretch the
            // contents towards a place the child doesn't cover.
            if (Contains(child.GetRect(), rect))
                contents |= rect;
        }
    }
    for (const bool isVertical : {false, true}) {
        for (const CSeparatorVariant separator :
            CollectSeparatorVariantsInRect(page.GetContent(), child.GetRect(), isVertical, SK_Visible)) {
            // A black separator is tested by its own shape, the other kinds by their rectangle.
            // This matters where the child isn't rectangular: its bounding rectangle, used for
            // collecting, may hold separators that belong to a neighbour.
            if (separator.IsBlack() ? child.Contains(separator.GetSeparator())
                                    : child.ContainsRect(separator.GetRect()))
                contents |= separator.GetRect();
        }
    }
    // Words and separators may reach over the edge, but fitting must not make a child larger than
    // the split has made it.
    return contents & child.GetRect();
}

bool CCjkRxycSplitter::cutsProtectedRect(const CRxycBlock& child) const
{
    // A rectangle is cut when the child has a part of it but not the whole. One that lies wholly
    // in another child does no harm.
    return std::ranges::any_of(protectedRects,
        [&](const CSRect& rect) { return child.GetRegion().IntersectsRect(rect) && !child.ContainsRect(rect); });
}

}

/*
 * Walks the page's tree and cuts each open leaf with the first entry of a table of splitters whose
 * proposal is accepted. An entry only describes the new blocks in a record; ApplySplit shrinks
 * them, judges the result and attaches them to the block, so after a refusal the next entry meets
 * the same leaf. Inversion, boxes and frames go through helpers that mark the splitter as spent on
 * some children and skip it there.
 */
#include "Rxyc/RxycSplitter.h"

#include "Platform/Language/LanguageGroup.h"
#include "Rxyc/RxycSplitting.h"
#include "Rxyc/RxycTools.h"
#include "Rxyc/Splitters/SplitterByExplicitSeparators.h"
#include "Rxyc/Splitters/SplitterByInversion.h"
#include "Rxyc/Splitters/SplitterByObjects.h"
#include "Rxyc/Splitters/SplitterByRegionParts.h"
#include "Rxyc/Splitters/SplitterBySeparatorsFrames.h"
#include "Rxyc/Splitters/SplitterByWhiteSeparators.h"

namespace Velmora {

static CRxycSplitRecord splitByInversion(const CRxycBlock& block)
{
    return SplitUnlessSpent(block, RSF_Inversion, [&] { return CRxycSplitterByInversion(block).Split(); });
}

static CRxycSplitRecord splitByObjects(const CRxycBlock& block)
{
    const bool isHieroglyphic = Glossaro::IsHieroglyphicLanguageGroup(block.GetLanguageGroup());
    return CRxycSplitterByObjects(block, {.IsHieroglyphicMode = isHieroglyphic}).Split();
}

static CRxycSplitRecord splitByFrames(const CRxycBlock& block)
{
    const CRxycSplitterBySeparatorsFrames splitter(block, {.FrameKinds = SFK_Vertical});
    return SplitUnlessSpent(block, RSF_SeparatorsFrames, [&] { return splitter.Split(); });
}

// In the order in which they are tried: the surer the evidence, the earlier.
static CRxycSplitRecord (*const splitters[])(const CRxycBlock&) = {
    splitByInversion,
    [](const CRxycBlock& block) { return CRxycSplitterByRegionParts(block).Split(); },
    [](const CRxycBlock& block) { return SplitByBoxesUnlessSpent(block, {.Set = TRxycBoxesSet::Tight}); },
    [](const CRxycBlock& block) { return CRxycSplitterByExplicitSeparators(block, {}).Split(); },
    [](const CRxycBlock& block) { return CRxycSplitterByWhiteSeparators(block).Split(); },
    splitByObjects,
    [](const CRxycBlock& block) { return SplitByBoxesUnlessSpent(block, {.Set = TRxycBoxesSet::Loose}); },
    splitByFrames,
};

static CSRect fitToContent(const CRxycBlock& child)
{
    // The union of content and words is clipped to the child's region, so the child can't grow;
    // with neither of them the rectangle is empty, and ApplySplit drops the child.
    return GetRegionRect(child.GetRegion()) & (child.CalculateContentRect() | GetBoundingRect(CollectOwnWords(child)));
}

static void splitLeaf(CRxycBlock& block)
{
    const CRxycSplitRules rules{.FitRect = fitToContent, .IsNewBoxEnough = true};
    for (const auto split : splitters)
        if (ApplySplit(block, split(block), rules))
            return;
    // Remembers the failure, so that a later walk over the tree doesn't try this leaf again.
    block.IsFinal = true;
}

void CRxycSplitter::Split()
{
    if (page.GetRoot().GetRect().IsEmpty())
        return;
    WalkRxycTree(page.GetRoot(), [](CRxycBlock& block) {
        if (!block.HasChildren() && !block.IsFinal)
            splitLeaf(block);
        return true;
    });
}

}

/*
 * Moves leftover blocks into the columns they stand close to and unites the rest into larger
 * groups. Groups far from the columns are set aside and merged first, since they then act as
 * rivals that can hold back a near block. Near blocks are attached one by one until none fits.
 * After that the strips are widened by paired rules, what remains is merged again, and groups and
 * garbage beside the columns get their turn. The attacher changes the lent strips in place, while
 * its own rectangle and region of them are renewed only at fixed points.
 */
#include "MultiColumn/EqualColumns/LeftoverAttachment.h"

#include "MultiColumn/EqualColumns/PairedSeparators.h"
#include "Toolset/Src/Numbers/Units.h"

#include <climits>
#include <ranges>

namespace Velmora {

namespace {

CRegionPtr createRegionOfBlocks(const CBlockGroups& strips)
{
    const CRegionPtr region = CreateEmptyRegion();
    for (const CBlockGroup& strip : strips)
        region->UniteWith(*strip.CreateRegion());
    return region;
}

// Overlap in columns is looked at first, then overlap in rows. With neither, the smaller distance
// counts: 40 to the side and 15 below gives 15.
int getGap(const CSRect& a, const CSRect& b)
{
    if (Intersects(GetColumns(a), GetColumns(b)))
        return GetVertGap(a, b);
    return Intersects(GetRows(a), GetRows(b)) ? GetHorzGap(a, b) : std::min(GetHorzGap(a, b), GetVertGap(a, b));
}

int getGapToBlocks(const CRxycBlock& block, const CRxycBlocks& others)
{
    int gap = INT_MAX;
    for (const CRxycBlock* other : others)
        gap = std::min(gap, getGap(block.GetContentRect(), other->GetContentRect()));
    return gap;
}

// Measured to the joint rectangle of all the others, not to the nearest one. Callers make sure
// that there is something in the strip first.
int getVertGapToText(const CRxycBlock& block, const CRxycBlocks& others)
{
    CSRect text;
    for (const CRxycBlock* other : others)
        text |= other->GetContentRect();
    return GetVertGap(block.GetContentRect(), text);
}

// -1: unknown for all.
int getMax(const CRxycBlocks& blocks, int (CRxycBlock::*getMeasure)() const)
{
    int maximum = -1;
    for (const CRxycBlock* block : blocks)
        maximum = std::max(maximum, (block->*getMeasure)());
    return maximum;
}

class CLeftoversAttacher {
public:
    // All are lent.
    CLeftoversAttacher(const CColumnedRegion& region, const CColumnCells& cells, CColumnStrips& strips)
        : region(region), cells(cells), strips(strips.Strips), leftovers(strips.Leftovers), all(strips)
    {
    }

    void Attach();

private:
    CBlockGroups takeFarGroups();
    void mergeGroups(CBlockGroups& groups) const;
    void attachNearBlocks(const CBlockGroups& farGroups);
    bool canAttach(const CRxycBlock& block, const CBlockGroup& strip, const CBlockGroups& farGroups) const;
    const CBlockGroup* findCompetingGroup(const CSRect& rect, int distance, const CBlockGroups& groups) const;
    void attachGroupsBesideColumns();
    void attachGarbage();

    const CColumnedRegion& region;
    const CColumnCells& cells;
    // Both are parts of the object behind "all", so changes made through them are seen there too.
    CBlockGroups &strips, &leftovers;
    const CColumnStrips& all;
    CRegionPtr stripsRegion; // of the blocks in the strips
    CSRect stripsRect;
};

void CLeftoversAttacher::Attach()
{
    stripsRect = GetBoundingRect(strips);
    stripsRegion = createRegionOfBlocks(strips);
    // Needs the groups as they come in, since it looks only at the first block of each; merging
    // may only follow.
    CBlockGroups farGroups = takeFarGroups();
    mergeGroups(farGroups);
    attachNearBlocks(farGroups);
    // Not earlier: far groups may lie in no cell, and attachNearBlocks uses the cell as an index
    // without a check.
    leftovers.AppendArray(farGroups);

    // At 300 dpi two points are about 8 pixels, so the sides of a pair may be off by about 11.
    const int maxShift = PointsToPixels(2, region.GetContent().GetResolution()) + 3;
    for (CBlockGroup& strip : strips)
        strip.Rect = AddPairedSeparators(region, strip.Rect, maxShift);
    // Blocks and rules have changed the strips, and the second merge and the tests below need
    // their present extent.
    stripsRect = GetBoundingRect(strips);
    stripsRegion = createRegionOfBlocks(strips);
    mergeGroups(leftovers);
    attachGroupsBesideColumns();
    attachGarbage();
}

// Those that fit into no cell, or stand far above or below the columns.
CBlockGroups CLeftoversAttacher::takeFarGroups()
{
    CBlockGroups farGroups, nearGroups;
    // With a text height of 30 the reach is 120: for columns that start at 500, a block ending at
    // 381 is near, one ending at 380 is far.
    const int reach = 4 * region.TextHeight;
    CSRect nearRect = stripsRect;
    // The near rectangle grows with each block taken, so blocks further out can be reached through
    // those before them. The result therefore depends on the order.
    for (const CBlockGroup& group : leftovers | std::views::reverse) {
        const CSRect rect = group.Blocks[0]->GetRect() & region.WorkingRect;
        const bool isNear =
            cells.FindCell(rect) != -1 && nearRect.top - reach < rect.bottom && rect.top < nearRect.bottom + reach;
        if (isNear)
            nearRect |= rect;
        (isNear ? nearGroups : farGroups).Add(group);
    }
    // Restores the order that the backward loop turned round; the far groups stay reversed.
    std::ranges::reverse(nearGroups);
    leftovers = std::move(nearGroups);
    return farGroups;
}

// Unites those between which there is no column: first one above the other, then side by side, then all.
void CLeftoversAttacher::mergeGroups(CBlockGroups& groups) const
{
    const auto mergeIf = [&](const auto& condition) {
        for (int i = 0; i < groups.Size(); ++i) {
            // Runs backwards so that deleting j doesn't shift the groups still to be compared. The
            // rectangle of group i grows on the way, and later comparisons use the grown one.
            for (int j = groups.Size() - 1; j > i; --j) {
                const CSRect joint = groups[i].Rect | groups[j].Rect;
                // The whole joint rectangle must be clear of the columns, not just the space
                // between the two groups.
                if (condition(groups[i].Rect, groups[j].Rect) && !stripsRegion->IntersectsRect(joint)) {
                    groups[i].Rect = joint;
                    groups[i].Blocks.AppendArray(groups[j].Blocks);
                    groups.DeleteAt(j);
                }
            }
        }
    };
    mergeIf([](const CSRect& a, const CSRect& b) { return Intersects(GetColumns(a), GetColumns(b)); });
    mergeIf([](const CSRect& a, const CSRect& b) { return Intersects(GetRows(a), GetRows(b)); });
    mergeIf([](const CSRect&, const CSRect&) { return true; });
}

void CLeftoversAttacher::attachNearBlocks(const CBlockGroups& farGroups)
{
    // Another round is needed after each success, as a block that joined a strip brings its text
    // closer to the blocks still waiting.
    for (bool isAnyAttached = true; isAnyAttached;) {
        isAnyAttached = false;
        for (int i = leftovers.Size() - 1; i >= 0; --i) {
            const CRxycBlock& block = *leftovers[i].Blocks[0];
            // The index is valid because takeFarGroups left only blocks that have a cell.
            CBlockGroup& strip = strips[cells.FindCell(block.GetRect() & region.WorkingRect)];
            if (canAttach(block, strip, farGroups)) {
                strip.Add(block);
                leftovers.DeleteAt(i);
                isAnyAttached = true;
            }
        }
    }
}

bool CLeftoversAttacher::canAttach(
    const CRxycBlock& block, const CBlockGroup& strip, const CBlockGroups& farGroups) const
{
    if (strip.Blocks.empty())
        return false;
    const int textHeight = getMax(strip.Blocks, &CRxycBlock::GetTextHeight);
    // Applies only to blocks entirely above or below the columns. If the tallest text in the strip
    // is 20, a block with 41 is refused and one with 40 goes on.
    if (!Intersects(GetRows(block.GetRect()), GetRows(stripsRect)) && textHeight != -1 &&
        2 * textHeight < block.GetTextHeight())
        return false; // a headline
    const int gap = getVertGapToText(block, strip.Blocks);
    // A rival has to be within half the distance to the strip: for a gap of 100 it must be less
    // than 50 above or below the block.
    const CBlockGroup* rival = findCompetingGroup(block.GetRect() & region.WorkingRect, gap / 2, farGroups);
    if (rival == nullptr)
        return true;
    const int lineSpacing = getMax(strip.Blocks, &CRxycBlock::GetLineSpacing);
    // Against a rival the strip wins only if it is no further away and, where line spacing is
    // known, within four lines: a spacing of 30 allows a gap of up to 120.
    return (lineSpacing == -1 || 4 * lineSpacing >= gap) && getGapToBlocks(block, rival->Blocks) >= gap;
}

// A group close above or below, with next to nothing of a column between. Null: none.
const CBlockGroup* CLeftoversAttacher::findCompetingGroup(
    const CSRect& rect, int distance, const CBlockGroups& groups) const
{
    const long long maxArea = 4LL * region.TextHeight * region.TextHeight;
    const auto found = std::ranges::find_if(groups, [&](const CBlockGroup& group) {
        // Up to four squares of text height of a column may lie in between, so a mere corner of a
        // block doesn't separate the two.
        return group.Rect.top - distance < rect.bottom && rect.top < group.Rect.bottom + distance &&
               stripsRegion->GetAreaInRect(rect | group.Rect) < maxArea;
    });
    return found == groups.end() ? nullptr : &*found;
}

void CLeftoversAttacher::attachGroupsBesideColumns()
{
    for (int i = leftovers.Size() - 1; i >= 0; --i) {
        const int cell = cells.FindCellBeside(leftovers[i].Rect, stripsRect);
        if (cell == -1)
            continue;
        // After merging, a group may hold several blocks, and all go to the same column.
        for (const CRxycBlock* block : leftovers[i].Blocks)
            strips[cell].Add(*block);
        leftovers.DeleteAt(i);
    }
}

void CLeftoversAttacher::attachGarbage()
{
    const int reach = 4 * region.TextHeight;
    for (const CRxycBlock* block : region.Garbage) {
        const CSRect& rect = block->GetRect();
        const CSRect text = block->GetContentRect();
        const int cell = cells.FindCell(rect);
        // Garbage must lie wholly in the working rectangle, within reach of the columns, in a
        // strip that isn't empty, and clear of free incuts.
        if (cell == -1 || !Contains(region.WorkingRect, rect) || stripsRect.top - reach >= rect.bottom ||
            rect.top >= stripsRect.bottom + reach || strips[cell].Rect.IsEmpty() ||
            all.HasFreeIncutIn(text.IsEmpty() ? rect : text))
            continue;
        const int gap = getVertGapToText(*block, strips[cell].Blocks);
        // By now the rivals are the remaining leftovers, near and far alike.
        const CBlockGroup* rival = findCompetingGroup(rect, gap / 2, leftovers);
        if (rival == nullptr || getGapToBlocks(*block, rival->Blocks) >= gap)
            strips[cell].Add(*block);
    }
}

}

// Without leftovers nothing is done at all, so paired rules and garbage aren't added either. The
// final check compares each strip with its next neighbour only.
bool AttachLeftovers(const CColumnedRegion& region, const CColumnCells& cells, CColumnStrips& strips)
{
    if (strips.Leftovers.empty())
        return true;
    CLeftoversAttacher(region, cells, strips).Attach();
    const CBlockGroups& groups = strips.Strips;
    return std::ranges::adjacent_find(groups, [](const CBlockGroup& left, const CBlockGroup& right) {
        return Intersects(GetColumns(left.Rect), GetColumns(right.Rect));
    }) == groups.end();
}

}

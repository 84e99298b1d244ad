/*
 * Turns each vertical cut between neighbouring text blocks of the page's XY-cut into a penalty
 * that grows with the number of column lines crossing it. RateBlockCuts multiplies the ratings of
 * the blocks in the coverage. RateBlock rates the cuts between a block's text children, then calls
 * itself on those children, and relieves the result by how little of the column's height the block
 * covers.
 */
#include "Rxyc/GarbageRxycBlocksRemover.h"
#include "TextColumns/Quality/TextColumnQualityCalculator.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

// Whether the cut of the page agrees with a column. Where it puts two wide blocks of text side by side, the vertical
// cut between them must not run through lines of the column.

namespace Velmora {

namespace {

// Holds references to the column and the garbage remover, so both must outlive it.
class CBlockCutsJudge {
public:
    CBlockCutsJudge(const CTextColumnDocumentModelObject& column, const CGarbageRxycBlocksRemover& garbage)
        : column(column), garbage(garbage)
    {
    }

    CQuality RateBlock(const CRxycBlock& block) const;

private:
    CRxycBlocks collectTextChildren(const CRxycBlock& block) const;
    CQuality rateCutsBetween(const CRxycBlocks& children) const;
    CQuality rateCut(const CSplitPoint& cut, const CSRect& left, const CSRect& right) const;
    int countCutLines(CSInterval rows, const CSRect& cut, const CSRect& left, const CSRect& right) const;

    const CTextColumnDocumentModelObject& column;
    const CGarbageRxycBlocksRemover& garbage;
};

// What lies in less than half of the column's height speaks the less, the smaller its share is.
CQuality CBlockCutsJudge::RateBlock(const CRxycBlock& block) const
{
    const int height = std::max(column.GetRect().Height(), 1);
    const int overlap = GetVertOverlap(column.GetRect(), block.GetRect());
    // In a column 1000 high, an overlap of 300 gives 400 / 1000; from an overlap of 500 on the
    // ratio is 0 and the block counts in full. Without overlap the descent ends here.
    const CQuality outside = QualityOfRatio(std::max(height - 2 * overlap, 0), height);
    if (outside == CQuality::BestQuality)
        return outside;
    const CRxycBlocks children = collectTextChildren(block);
    const CQuality cuts = rateCutsBetween(children);
    // The worst cuts would spoil the product below whatever the children are like, so they needn't
    // be visited.
    if (children.empty() || cuts == CQuality::WorstQuality)
        return children.empty() ? CQuality::BestQuality : outside;
    CQuality inner = CQuality::BestQuality;
    for (const CRxycBlock* child : children)
        inner = inner * RateBlock(*child);
    // Doubt about the block's own split excuses poor ratings further down, but not poor cuts
    // between its children. The | binds more loosely than *, so it is the finished product that is
    // relieved.
    return ((!block.GetSplitQuality()) | inner) * cuts | outside;
}

CRxycBlocks CBlockCutsJudge::collectTextChildren(const CRxycBlock& block) const
{
    constexpr CQuality minTextQuality(64);
    CRxycBlocks children;
    for (const CRxycBlock* child = block.First(); child != nullptr; child = child->Next()) {
        // A child left out here is neither paired with others nor descended into.
        if (garbage.CalculateTextQuality(*child) >= minTextQuality)
            children.Add(child);
    }
    return children;
}

CQuality CBlockCutsJudge::rateCutsBetween(const CRxycBlocks& children) const
{
    CQuality quality = CQuality::BestQuality;
    for (const CRxycBlock* left : children) {
        const CSplitPoint* const cut = left->Bounds[S_Right];
        for (const CRxycBlock* right : children) {
            // Two children are neighbours if they share the same split point object, so pointers
            // are compared. Without the null test two missing bounds would match.
            if (cut != nullptr && cut == right->Bounds[S_Left])
                quality = quality * rateCut(*cut, left->GetRect(), right->GetRect());
        }
    }
    return quality;
}

CQuality CBlockCutsJudge::rateCut(const CSplitPoint& cut, const CSRect& left, const CSRect& right) const
{
    constexpr int manyLines = 8;
    const int height = column.GetMeanLineHeight();
    CQuality quality = cut.GetQuality();
    if (height != -1) {
        for (const CSRect& side : {left, right})
            quality = quality * CalculateAscendingQuality(side.Width(), 4 * height, 8 * height);
    }
    if (quality == CQuality::WorstQuality)
        return CQuality::BestQuality;
    const CSRect& rect = cut.GetRect();
    const CSInterval rows(
        std::max({left.top, right.top, rect.top}), std::min({left.bottom, right.bottom, rect.bottom}));
    // The better the cut and the more lines it crosses, the worse the rating. For a perfect cut 4
    // crossed lines count as 4 / 8, and 8 or more give the worst quality.
    return !(quality * QualityOfRatio(std::min(countCutLines(rows, rect, left, right), manyLines), manyLines));
}

// The lines in these rows that have text on both sides.
int CBlockCutsJudge::countCutLines(CSInterval rows, const CSRect& cut, const CSRect& left, const CSRect& right) const
{
    int count = 0;
    for (const auto& object : column.GetObjects()) {
        if (object->GetType() != DMOT_Paragraph || !Intersects(GetRows(object->GetRect()), rows))
            continue;
        const auto& paragraph = *Vtl::CheckedCast<CParagraphDocumentModelObject>(&*object);
        if (paragraph.GetLeftEdge() > cut.left || paragraph.GetRect().right < cut.right)
            continue;
        // The line's rectangle decides, so a line with a gap just where the cut runs still counts.
        count += static_cast<int>(std::ranges::count_if(paragraph.GetLines(), [&](const auto& line) {
            return Contains(rows, line->GetRange()) && Intersects(line->GetRect(), left) &&
                   Intersects(line->GetRect(), right);
        }));
    }
    return count;
}

}

CQuality CTextColumnQualityCalculator::RateBlockCuts(
    const CRxycCoverage& coverage, const CTextColumnDocumentModelObject& column) const
{
    const CRegionPtr area = Image::CreateRegion(column.GetRect());
    const CGarbageRxycBlocksRemover garbage(*area, *page->GetContent(), isRotatedImage);
    const CBlockCutsJudge judge(column, garbage);
    CQuality quality = CQuality::BestQuality;
    for (const CRxycBlock* block : coverage.GetBlocks())
        quality = quality * judge.RateBlock(*block);
    return quality;
}

}

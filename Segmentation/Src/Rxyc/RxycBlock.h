#pragma once

#include "Lines/CjkTextDirectionDetector.h"
#include "Platform/Objects/PageContent.h"
#include "Platform/Vantle/List.h"
#include "Separators/SplitPoint.h"
#include "Toolset/Src/Images/Regions.h"
#include "Toolset/Src/Separators/SeparatorsBox.h"

#include <array>
#include <memory>

namespace Velmora {

class CRxycPage;
class CRxycTextMetrics;

// Splitters that may leave a child as large as its parent, and so must not be tried on it again.
enum TRxycSplitterFlag : unsigned { RSF_Inversion = 1, RSF_SeparatorsBoxes = 2, RSF_SeparatorsFrames = 4 };

// By TSide; null where a side has none.
using CBoundingSplitPoints = std::array<Vtl::CPtr<const CSplitPoint>, 4>;

// A node of the recursive XY-cut: a rectangle of the page less its cut-outs, which belong to other blocks, with the
// words in it. Its children lie inside it and share no pixel.
class CRxycBlock : public Vtl::CTree<CRxycBlock> {
public:
    // The page must outlive the block.
    CRxycBlock(CRxycPage& page, const CSRect& rect, const CBoundingSplitPoints& bounds = {});
    ~CRxycBlock() override;

    int GetId() const { return id; }
    bool HasChildren() const { return First() != nullptr; }
    // That of the weakest cut between the children; the worst without children.
    CQuality GetSplitQuality() const;

    // The page, and what is most often asked of it
    CRxycPage& GetPage() const { return page; }
    const CPageContent& GetContent() const;
    int GetLanguageGroup() const;

    // Shape
    const CSRect& GetRect() const { return rect; }
    void SetRect(const CSRect& newRect); // cut-outs outside it are forgotten
    const Vtl::CArray<CSRect>& GetCutouts() const { return cutouts; }
    void AddCutouts(const Vtl::CArray<CSRect>& rects); // those that overlap the block
    // The rectangle less the cut-outs; holds until one of them changes.
    const Image::IRegion& GetRegion() const;
    bool Intersects(const CShapedObject& object) const;
    bool Contains(const CShapedObject& object) const;
    bool ContainsRect(const CSRect& other) const;
    bool IntersectsRegion(const Image::IRegion& other) const;
    bool LiesInRegion(const Image::IRegion& other) const;
    // The rectangle less what the bounding split points take of it.
    CSRect GetInnerRect() const;
    bool IsInsideBoundingSplitPoint() const;

    // Words. One that reaches over a cut is in the blocks on both sides, and stays there when they shrink away from it.
    const CWordFragments& GetWordFragments() const { return words; }
    void AddWordFragment(const Vtl::CPtr<const CWordFragment>& word);
    // Around the words that don't stick out of the block.
    CSRect CalculateWordsRect() const;
    // Around those words, the other ink among them, and the boxes in the block.
    CSRect CalculateContentRect() const;

    // Measures of the reliable words, taken when first asked for. Pixels; -1: unknown.
    CSRect GetContentRect() const; // around those words, inside the block; empty: no text
    int GetTextHeight() const;
    int GetLineSpacing() const; // the white between two lines, at least 1
    int GetWordSpacing() const;

    CBoundingSplitPoints Bounds;
    CSeparatorsBox Box;          // the frame around the block; empty rectangle: none
    bool IsInverted = false;     // light text on dark ground
    bool IsFinal = false;        // no splitter is to divide it
    unsigned SpentSplitters = 0; // TRxycSplitterFlag
    // Horizontal on a page of horizontal text only; elsewhere unknown until the CJK splitter has looked.
    TCjkTextDirection TextDirectionCode;

private:
    const CRxycTextMetrics& getTextMetrics() const;

    const int id;
    CRxycPage& page;
    CSRect rect;
    Vtl::CArray<CSRect> cutouts;
    CWordFragments words;
    mutable CRegionPtr region;                                   // null: to be built
    mutable std::unique_ptr<const CRxycTextMetrics> textMetrics; // the same
};

// Visits the block and those below it, each before its children and these in their order. The visitor answers whether
// to go on with the children of the block that it was given, which it may have just added. Trees of any depth.
template<class TBlock, class TVisitor>
void WalkRxycTree(TBlock& root, const TVisitor& visit)
{
    for (TBlock* block = &root;;) {
        if (visit(*block) && block->HasChildren()) {
            block = block->First();
            continue;
        }
        while (block != &root && block->Next() == nullptr)
            block = block->Parent();
        if (block == &root)
            return;
        block = block->Next();
    }
}

}

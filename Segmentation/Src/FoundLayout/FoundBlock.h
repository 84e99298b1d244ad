#pragma once

#include "Charts/Chart.h"
#include "Platform/Document/TextOrientation.h"
#include "Platform/Objects/Quality.h"
#include "Platform/Objects/XObjectInfo.h"
#include "Platform/Vantle/HashTable.h"
#include "Toolset/Src/Images/Regions.h"

// The blocks of a found layout, in page coordinates; that of a table stands in FoundTableBlock.h. Layouts share blocks,
// and blocks share regions and orientations: whoever wants to change a block of somebody else's layout copies it.

namespace Velmora {

enum TFoundBlockType { FBT_Container, FBT_Text, FBT_Table, FBT_Picture, FBT_Chart, FBT_HandwrittenMark };

class CFoundBlock : public Vtl::CFastObject {
public:
    virtual TFoundBlockType GetType() const = 0;
    virtual Vtl::CPtr<CFoundBlock> Copy() const = 0; // a container's with copies of its children

    const Image::IRegion& GetRegion() const { return *region; }
    const CSRect& GetRect() const { return rect; } // around the region

    // How far the blocks of text and tables reach beyond their ink, in pixels: 3/2 point. Others have no margin.
    static int GetTextMargin(int resolution);

protected:
    explicit CFoundBlock(const Vtl::CPtr<const Image::IRegion>& region) { setRegion(region); }
    void setRegion(const Vtl::CPtr<const Image::IRegion>& newRegion);

private:
    Vtl::CPtr<const Image::IRegion> region;
    CSRect rect;
};
using CFoundBlocks = Vtl::CArray<Vtl::CPtr<CFoundBlock>>;

// Blocks that belong together, in reading order. Its region is the rectangle around them.
class CFoundContainerBlock final : public CFoundBlock {
public:
    CFoundContainerBlock();

    TFoundBlockType GetType() const override { return FBT_Container; }
    Vtl::CPtr<CFoundBlock> Copy() const override;
    const CFoundBlocks& GetChildren() const { return children; }

    void AddBlock(const Vtl::CPtr<CFoundBlock>& block); // the first one mustn't be empty
    // Adds the other container if it has several children, its only child if it has one, else nothing.
    void Hoist(const Vtl::CPtr<CFoundContainerBlock>& other);

private:
    CFoundBlocks children;
};

enum TFoundTextKind { FTK_Text = 1, FTK_TableOfContents, FTK_RunningTitle, FTK_Caption, FTK_Region };

// Upright text in rows; or vertical text, whose rotation stays unknown until the layout is handed to the host.
Vtl::CPtr<Corvaine::ITextOrientation> CreateTextOrientation(bool isVertical);

struct CFoundTextProperties {
    TFoundTextKind Kind = FTK_Text;
    Vtl::CPtr<const Corvaine::ITextOrientation> Orientation = CreateTextOrientation(false); // never null
    CQuality Quality = CQuality::UndefinedQuality; // how surely the recognizer read the text; undefined if it didn't
    bool IsInverted = false;
    bool IsAdditional = false; // it lies in a picture, or was added after the analysis
    bool IsVertical = false;
};

// The regions of text, picture and chart blocks are one connected part, which may have holes; else internal error.
class CFoundTextBlock final : public CFoundBlock, public CFoundTextProperties {
public:
    explicit CFoundTextBlock(
        const Vtl::CPtr<const Image::IRegion>& region, const CFoundTextProperties& properties = {});

    TFoundBlockType GetType() const override { return FBT_Text; }
    Vtl::CPtr<CFoundBlock> Copy() const override { return new CFoundTextBlock(*this); }
};

// Pictures of the source document; the page keeps them alive.
using CDocumentImages = Vtl::CHashTable<AuxInfo::IDocumentImage*>;

struct CFoundPictureProperties {
    bool IsBackground = false;
    bool IsScreenshot = false;
    bool IsFramed = false;
    CDocumentImages DocumentImages = {};
};

class CFoundPictureBlock final : public CFoundBlock, public CFoundPictureProperties {
public:
    explicit CFoundPictureBlock(
        const Vtl::CPtr<const Image::IRegion>& region, const CFoundPictureProperties& properties = {});

    TFoundBlockType GetType() const override { return FBT_Picture; }
    Vtl::CPtr<CFoundBlock> Copy() const override { return new CFoundPictureBlock(*this); }
};

struct CFoundChartProperties {
    CDocumentImages DocumentImages = {};     // those of the chart
    Vtl::CPtr<const CChart> Chart = nullptr; // that the block shows, for those who compare layouts
};

class CFoundChartBlock final : public CFoundBlock, public CFoundChartProperties {
public:
    explicit CFoundChartBlock(
        const Vtl::CPtr<const Image::IRegion>& region, const CFoundChartProperties& properties = {});

    TFoundBlockType GetType() const override { return FBT_Chart; }
    Vtl::CPtr<CFoundBlock> Copy() const override { return new CFoundChartBlock(*this); }
};

// Counts when layouts are compared; the host doesn't get it.
class CFoundHandwrittenMarkBlock final : public CFoundBlock {
public:
    explicit CFoundHandwrittenMarkBlock(const Vtl::CPtr<const Image::IRegion>& region) : CFoundBlock(region) {}

    TFoundBlockType GetType() const override { return FBT_HandwrittenMark; }
    Vtl::CPtr<CFoundBlock> Copy() const override { return new CFoundHandwrittenMarkBlock(*this); }
};

// One block for each connected part of the region, all with the same properties; none for an empty region.
template<class TBlock>
void AddBlocksOfParts(CFoundContainerBlock& container, const Image::IRegion& region, const auto&... properties)
{
    for (const CRegionPtr& part : GetRegionParts(region))
        container.AddBlock(new TBlock(part, properties...));
}

}

#pragma once

#include "Platform/Document/LanguageInfo.h"
#include "Platform/Document/TextOrientation.h"
#include "Platform/Image/Region.h"

// The layout of a page as the host receives it: a tree of blocks in source-image coordinates. The layout, its blocks
// and their analysis parameters are created by name: "Corvaine.Layout", "Corvaine.TextBlock" and so on.

namespace Corvaine {

// Carries an object of the host's own along, as it is: a copy shares it.
struct IPropertySet : virtual Vtl::IObject {
    Vtl::CPtr<Vtl::IObject> Properties;
};

enum TBlockType {
    BT_Container = 0,
    BT_Text = 1,
    BT_Table = 2,
    BT_RasterPicture = 3,
    BT_VectorPicture = 4, // a tinted area, such as the ground of a box
    BT_Separator = 5,
    BT_SeparatorsBox = 6
};

enum TBlockMode {
    BM_Unknown = -1,
    BM_Background = 0, // below the others: separators, tinted areas, pictures as a ground
    BM_Ordinary = 1,
    BM_Additional = 2 // text in a picture or chart, or text that only the source document has
};
enum TInversion { TI_Unknown = -1, TI_DarkOnLight = 0, TI_LightOnDark = 1 };

class IBlock : public virtual Vtl::IObject {
public:
    virtual int GetType() const = 0; // TBlockType
    // The blocks inside, in reading order, to read and to change. Null for all but containers.
    virtual Vtl::CArray<Vtl::CPtr<IBlock>>* GetBlocks() { return nullptr; }
    virtual const Vtl::CArray<Vtl::CPtr<IBlock>>* GetBlocks() const { return nullptr; }
    // A copy down to the last record: nothing that belongs to a block is shared.
    virtual Vtl::CPtr<IBlock> Clone() const = 0;

    Vtl::CPtr<Image::IRegion> Region;
    int BlockMode = BM_Unknown; // TBlockMode
};

class IContainerBlock : public IBlock {
public:
    int GetType() const override { return BT_Container; }
    Vtl::CArray<Vtl::CPtr<IBlock>>* GetBlocks() override { return &blocks; }
    const Vtl::CArray<Vtl::CPtr<IBlock>>* GetBlocks() const override { return &blocks; }
    Vtl::CPtr<IBlock> Clone() const override;

private:
    Vtl::CArray<Vtl::CPtr<IBlock>> blocks;
};

// What the host has still to find out by itself; 0: nothing.
struct ITextBlockAnalysisParams : virtual Vtl::IObject {
    int LanguageMode = -1, OrientationMode = 0, InversionMode = 0;
};

enum TTextKind {
    TK_Ordinary = 0,
    TK_Region = 5 // an area taken as a whole, such as a column of line numbers
};

class ITextBlock : public IBlock {
public:
    int GetType() const override { return BT_Text; }
    Vtl::CPtr<IBlock> Clone() const override;

    // These three are never null.
    Vtl::CPtr<ILanguageInfo> LanguageInfo = new ILanguageInfo;
    Vtl::CPtr<ITextOrientation> TextOrientation = new ITextOrientation;
    Vtl::CPtr<ITextBlockAnalysisParams> AnalysisParams = new ITextBlockAnalysisParams;
    int Inverted = TI_Unknown;  // TInversion
    int TextKind = TK_Ordinary; // TTextKind
};

// A cell covers whole columns and rows of the grid.
struct CTableCell {
    int Column = 0, ColumnCount = 1, Row = 0, RowCount = 1;
    int Inverted = TI_DarkOnLight; // TInversion
    int Rotation = RT_None;        // TRotationType
};

// A table is a grid: column 0 lies left of the first vertical separator, row 0 above the first horizontal one, and the
// outer sides are those of the region.
class ITableBlock : public IBlock, public IPropertySet {
public:
    int GetType() const override { return BT_Table; }
    Vtl::CPtr<IBlock> Clone() const override;
    void CopyFrom(const Vtl::IObject& other) override; // as Clone copies

    void AddHorizontalSeparator(int y);
    void AddVerticalSeparator(int x);
    void AddCellSpan(int column, int columnCount, int row, int rowCount); // every cell is added

    Vtl::CArray<int> HorizontalSeparators, VerticalSeparators;
    Vtl::CArray<CTableCell> Cells;

    // For all cells.
    Vtl::CPtr<const ILanguageInfo> LanguageInfo;
    Vtl::CPtr<ITextBlockAnalysisParams> AnalysisParams;
    Vtl::CPtr<ITextOrientation> TextOrientation; // null: to be detected
    int Inverted = TI_DarkOnLight;               // TInversion; unknown: to be detected
};

enum TPictureKind { PK_Picture = 0, PK_Screenshot = 1, PK_Chart = 2 };

class IRasterPictureBlock : public IBlock {
public:
    int GetType() const override { return BT_RasterPicture; }
    Vtl::CPtr<IBlock> Clone() const override;

    void AddImageKey(unsigned long long key);

    int PictureKind = PK_Picture;              // TPictureKind
    Vtl::CArray<unsigned long long> ImageKeys; // the source document's images that the picture consists of
};

class IVectorPictureBlock : public IBlock {
public:
    int GetType() const override { return BT_VectorPicture; }
    Vtl::CPtr<IBlock> Clone() const override;
};

enum TSeparatorType { ST_Black = 0, ST_Dotted = 1 };

class ISeparatorBlock : public IBlock {
public:
    int GetType() const override { return BT_Separator; }
    Vtl::CPtr<IBlock> Clone() const override;
    int GetSeparatorsCount() const { return 1; }

    Vtl::CPoint StartPoint, EndPoint;
    int SeparatorType = ST_Black; // TSeparatorType
    int Thickness = 1;            // pixels
    bool IsInverted = false;
};

// Separators that frame something together.
class ISeparatorsBoxBlock : public IBlock {
public:
    int GetType() const override { return BT_SeparatorsBox; }
    Vtl::CPtr<IBlock> Clone() const override;

    Vtl::CArray<Vtl::CPtr<ISeparatorBlock>> Separators;
};

class ILayout : public IPropertySet {
public:
    const Vtl::CPtr<IContainerBlock>& GetRoot() const { return root; } // never null; new: no blocks, no region
    void CopyFrom(const Vtl::IObject& other) override;                 // as IBlock::Clone copies

private:
    Vtl::CPtr<IContainerBlock> root = new IContainerBlock;
};

// Where the search for shadows leaves its result.
struct IShadowReceiver : virtual Vtl::IObject {
    Vtl::CPtr<Image::IRegion> Region;
};

}

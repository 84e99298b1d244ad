#pragma once

#include "Platform/Document/LanguageInfo.h"
#include "Platform/Document/TextOrientation.h"
#include "Platform/Image/Region.h"

namespace Corvaine {

struct IPropertySet : virtual Vtl::IObject {
    Vtl::CPtr<Vtl::IObject> Properties;
}; // the host's own; "take over" = copy it

class IBlock : public virtual Vtl::IObject {
public:
    virtual int GetType() const = 0;
    virtual Vtl::CArray<Vtl::CPtr<IBlock>>* GetBlocks()
    {
        return nullptr;
    }                                            // InsertAt( b, i ) = insert( begin() + i, b )
    virtual Vtl::CPtr<IBlock> Clone() const = 0; // with region, records and children
    Vtl::CPtr<Image::IRegion> Region;            // source coordinates
    int BlockMode = -1;                          // 0 background, 1 ordinary, 2 additional
};
class IContainerBlock : public IBlock { /* type 0; owns the blocks of GetBlocks */
};
struct ITextBlockAnalysisParams : virtual Vtl::IObject {
    int LanguageMode = -1, OrientationMode = 0, InversionMode = 0;
};
class ITextBlock : public IBlock { // type 1
public:
    Vtl::CPtr<ILanguageInfo> LanguageInfo; // these three never null
    Vtl::CPtr<ITextOrientation> TextOrientation;
    Vtl::CPtr<ITextBlockAnalysisParams> AnalysisParams;
    int Inverted = -1; // 0, 1, -1 unknown
    int TextKind = 0;  // 5: text of a region
};
struct CTableCell {
    int Column = 0, ColumnCount = 1, Row = 0, RowCount = 1, Inverted = 0, Rotation = 0;
};
class ITableBlock : public IBlock, public IPropertySet { // type 2
public:
    void AddHorizontalSeparator(int y);
    void AddVerticalSeparator(int x);
    void AddCellSpan(int column, int columnCount, int row, int rowCount);
    Vtl::CArray<int> HorizontalSeparators, VerticalSeparators;
    Vtl::CArray<CTableCell> Cells;
    Vtl::CPtr<const ILanguageInfo> LanguageInfo; // the "cell analysis" of 2.111
    Vtl::CPtr<ITextBlockAnalysisParams> AnalysisParams;
    Vtl::CPtr<ITextOrientation> TextOrientation; // null: to be detected
    int Inverted = 0;                            // -1: to be detected
    void CopyFrom(const Vtl::IObject& other) override;
};
class IRasterPictureBlock : public IBlock { // type 3
public:
    int PictureKind = 0; // 0 picture, 1 screenshot, 2 chart
    void AddImageKey(unsigned long long key);
    Vtl::CArray<unsigned long long> ImageKeys;
};
class IVectorPictureBlock : public IBlock { /* type 4 */
};
class ISeparatorBlock : public IBlock { // type 5
public:
    Vtl::CPoint StartPoint, EndPoint;
    int SeparatorType = 0; // 0 black, 1 dotted
    int Thickness = 1;
    bool IsInverted = false; // "separator flag"
    int GetSeparatorsCount() const { return 1; }
};
class ISeparatorsBoxBlock : public IBlock {
public:
    Vtl::CArray<Vtl::CPtr<ISeparatorBlock>> Separators;
}; // type 6

class ILayout : public IPropertySet {
public:
    const Vtl::CPtr<IContainerBlock>& GetRoot() const; // new: no blocks, no region
    void CopyFrom(const Vtl::IObject& other) override; // deep
};

struct IShadowReceiver : virtual Vtl::IObject {
    Vtl::CPtr<Image::IRegion> Region;
}; // FindShadows

}

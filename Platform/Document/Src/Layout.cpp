#include "Platform/Document/Layout.h"

#include "Platform/Vantle/Registry.h"

#include <type_traits>

// A plain copy of a block shares its parts with the original. Each Clone starts from one and then gives the copy parts
// of its own.

namespace Corvaine {

static const Vtl::CClassRegistrar<ILayout> layout(u"Corvaine.Layout");
static const Vtl::CClassRegistrar<IContainerBlock> containerBlock(u"Corvaine.ContainerBlock");
static const Vtl::CClassRegistrar<ITextBlock> textBlock(u"Corvaine.TextBlock");
static const Vtl::CClassRegistrar<ITableBlock> tableBlock(u"Corvaine.TableBlock");
static const Vtl::CClassRegistrar<IRasterPictureBlock> rasterPictureBlock(u"Corvaine.RasterPictureBlock");
static const Vtl::CClassRegistrar<IVectorPictureBlock> vectorPictureBlock(u"Corvaine.VectorPictureBlock");
static const Vtl::CClassRegistrar<ISeparatorBlock> separatorBlock(u"Corvaine.SeparatorBlock");
static const Vtl::CClassRegistrar<ISeparatorsBoxBlock> separatorsBoxBlock(u"Corvaine.SeparatorsBoxBlock");
static const Vtl::CClassRegistrar<ITextBlockAnalysisParams> analysisParams(u"Corvaine.TextBlockAnalysisParams");

template<class TRecord>
static void separate(Vtl::CPtr<TRecord>& record)
{
    if (record)
        record = new std::remove_const_t<TRecord>(*record);
}

template<class TBlock>
static Vtl::CPtr<TBlock> cloneBlock(const TBlock& block)
{
    const Vtl::CPtr<TBlock> copy(new TBlock(block));
    if (copy->Region)
        copy->Region = copy->Region->Clone();
    return copy;
}

// For texts and tables.
template<class TBlock>
static Vtl::CPtr<TBlock> cloneWithRecords(const TBlock& block)
{
    const auto copy = cloneBlock(block);
    separate(copy->LanguageInfo);
    separate(copy->TextOrientation);
    separate(copy->AnalysisParams);
    return copy;
}

template<class TBlock>
static void cloneBlocks(Vtl::CArray<Vtl::CPtr<TBlock>>& blocks)
{
    for (Vtl::CPtr<TBlock>& block : blocks)
        block = Vtl::CheckedCast<TBlock>(block->Clone());
}

Vtl::CPtr<IBlock> IContainerBlock::Clone() const
{
    const auto copy = cloneBlock(*this);
    cloneBlocks(copy->blocks);
    return copy;
}

Vtl::CPtr<IBlock> ITextBlock::Clone() const
{
    return cloneWithRecords(*this);
}

Vtl::CPtr<IBlock> ITableBlock::Clone() const
{
    return cloneWithRecords(*this);
}

void ITableBlock::CopyFrom(const Vtl::IObject& other)
{
    *this = *Vtl::CheckedCast<ITableBlock>(Vtl::CheckedCast<ITableBlock>(&other)->Clone());
}

void ITableBlock::AddHorizontalSeparator(int y)
{
    HorizontalSeparators.Add(y);
}

void ITableBlock::AddVerticalSeparator(int x)
{
    VerticalSeparators.Add(x);
}

void ITableBlock::AddCellSpan(int column, int columnCount, int row, int rowCount)
{
    Cells.Add({column, columnCount, row, rowCount});
}

Vtl::CPtr<IBlock> IRasterPictureBlock::Clone() const
{
    return cloneBlock(*this);
}

void IRasterPictureBlock::AddImageKey(unsigned long long key)
{
    ImageKeys.Add(key);
}

Vtl::CPtr<IBlock> IVectorPictureBlock::Clone() const
{
    return cloneBlock(*this);
}

Vtl::CPtr<IBlock> ISeparatorBlock::Clone() const
{
    return cloneBlock(*this);
}

Vtl::CPtr<IBlock> ISeparatorsBoxBlock::Clone() const
{
    const auto copy = cloneBlock(*this);
    cloneBlocks(copy->Separators);
    return copy;
}

void ILayout::CopyFrom(const Vtl::IObject& other)
{
    const ILayout& layout = *Vtl::CheckedCast<ILayout>(&other);
    Properties = layout.Properties;
    root = Vtl::CheckedCast<IContainerBlock>(layout.root->Clone());
}

}

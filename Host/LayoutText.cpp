/*
 * Prints an analyzed page in two ways: PrintTree as indented text, PrintJson as one JSON object.
 * Both start with the blocks of the layout's root, leave out the root itself and go down
 * recursively, with getInnerBlocks giving them the next level. They share the names of block types
 * and picture kinds, so a changed name shows in both outputs. Whether the stream took it all is
 * left to the caller to check.
 */
#include "Host/LayoutText.h"

#include <cmath>
#include <iomanip>

using namespace Corvaine;

namespace Host {

// Indexed by the enum's value without a range check: the order has to follow the enum, and a new
// type there needs a name here.
static const char* const typeNames[] = {
    "container", "text", "table", "picture", "tinted area", "separator", "separators box"}; // by TBlockType
static const char* const pictureKinds[] = {"picture", "screenshot", "chart"};
static const int degrees[] = {0, 90, 270, 180}; // clockwise, by TRotationType

// Separator boxes keep their separators in a list of their own.
static Vtl::CArray<Vtl::CPtr<IBlock>> getInnerBlocks(const IBlock& block)
{
    // A list that exists is taken even when it's empty; only a block without one is tried as a
    // separators box.
    if (const auto* blocks = block.GetBlocks())
        return *blocks;
    Vtl::CArray<Vtl::CPtr<IBlock>> inner;
    if (const auto* box = dynamic_cast<const ISeparatorsBoxBlock*>(&block)) {
        for (const Vtl::CPtr<ISeparatorBlock>& separator : box->Separators)
            inner.Add(separator);
    }
    return inner;
}

static void printBlock(const IBlock& block, int depth, std::ostream& output)
{
    // Two spaces a level: PrintTree starts with depth 1, so a block within a top one is set in by
    // four.
    output << std::string(2 * depth, ' ') << typeNames[block.GetType()];
    // The lists hold what divides rows and columns, so two horizontal separators make three rows,
    // and none makes one.
    if (const auto* table = dynamic_cast<const ITableBlock*>(&block))
        output << ", " << table->HorizontalSeparators.Size() + 1 << " rows, " << table->VerticalSeparators.Size() + 1
               << " columns";
    if (const auto* picture = dynamic_cast<const IRasterPictureBlock*>(&block);
        picture && picture->PictureKind != PK_Picture)
        output << " (" << pictureKinds[picture->PictureKind] << ")";
    if (block.Region) {
        const Vtl::CRect rect = block.Region->GetBoundingRect();
        output << " at " << rect.left << ", " << rect.top << ", " << rect.Width() << " x " << rect.Height();
    }
    output << "\n";
    for (const auto& inner : getInnerBlocks(block))
        printBlock(*inner, depth + 1, output);
}

void PrintTree(const CAnalyzedPage& page, std::ostream& output)
{
    output << page.Path << ": " << page.Width << " x " << page.Height << " pixels at " << page.Resolution << " dpi, "
           << page.Milliseconds << " ms\n";
    // The root has to have a list, though it may be empty: the pointer is followed unchecked.
    const auto& blocks = *page.Layout->GetRoot()->GetBlocks();
    for (const auto& block : blocks)
        printBlock(*block, 1, output);
    if (blocks.empty())
        output << "  no blocks\n";
}

// File names may hold any bytes, JSON only UTF-8: what is none becomes U+FFFD.
static void printString(const std::string& text, std::ostream& output)
{
    output << '"';
    for (const char character : Vtl::ToUtf8(Vtl::FromUtf8(text))) {
        if (character == '"' || character == '\\')
            output << '\\' << character;
        else if (static_cast<unsigned char>(character) < 0x20)
            output << "\\u" << std::hex << std::setw(4) << std::setfill('0') << static_cast<int>(character) << std::dec;
        else
            output << character;
    }
    output << '"';
}

template<class TElements, class TPrint>
static void printList(
    const TElements& elements, std::ostream& output, const TPrint& print, const char* separator = ", ")
{
    output << "[";
    // The exchange below gives this empty text once and the separator from then on, so three
    // elements get two separators and an empty list is just [].
    const char* before = "";
    for (const auto& element : elements) {
        output << std::exchange(before, separator);
        print(element);
    }
    output << "]";
}

static void printNumbers(const Vtl::CArray<int>& numbers, std::ostream& output)
{
    printList(numbers, output, [&](int number) { output << number; });
}

static void printJson(const IBlock& block, std::ostream& output)
{
    output << "{\"type\": \"" << typeNames[block.GetType()] << "\", \"rects\": ";
    // Stays empty for a block without a region, so "rects" is written for each block.
    Vtl::CArray<Vtl::CRect> rects;
    if (block.Region)
        block.Region->GetRects(rects);
    printList(rects, output, [&](const Vtl::CRect& rect) {
        output << "[" << rect.left << ", " << rect.top << ", " << rect.right << ", " << rect.bottom << "]";
    });
    if (const auto* text = dynamic_cast<const ITextBlock*>(&block)) {
        output << ", \"kind\": \"" << (text->TextKind == TK_Region ? "region" : "text") << "\", \"rotation\": ";
        // RT_Unknown is sorted out before degrees is indexed. It becomes null, as an unknown
        // inversion does, so that readers can tell it from 0 and from false.
        const int rotation = text->TextOrientation->Rotation;
        output << (rotation == RT_Unknown ? "null" : std::to_string(degrees[rotation])) << ", \"inverted\": "
               << (text->Inverted == TI_Unknown          ? "null"
                      : text->Inverted == TI_LightOnDark ? "true"
                                                         : "false");
    } else if (const auto* table = dynamic_cast<const ITableBlock*>(&block)) {
        // For the table these are its separators, one fewer than the rows or columns that the tree
        // counts; within a cell, "rows" and "columns" are counts.
        output << ", \"rows\": ";
        printNumbers(table->HorizontalSeparators, output);
        output << ", \"columns\": ";
        printNumbers(table->VerticalSeparators, output);
        output << ", \"cells\": ";
        printList(table->Cells, output, [&](const CTableCell& cell) {
            output << "{\"column\": " << cell.Column << ", \"columns\": " << cell.ColumnCount
                   << ", \"row\": " << cell.Row << ", \"rows\": " << cell.RowCount << "}";
        });
    } else if (const auto* picture = dynamic_cast<const IRasterPictureBlock*>(&block)) {
        output << ", \"kind\": \"" << pictureKinds[picture->PictureKind] << "\"";
    }
    // The key is written even for an empty list, and left out only where there is neither a list
    // nor a separators box.
    if (block.GetBlocks() || dynamic_cast<const ISeparatorsBoxBlock*>(&block)) {
        output << ", \"blocks\": ";
        printList(getInnerBlocks(block), output, [&](const auto& inner) { printJson(*inner, output); });
    }
    output << "}";
}

void PrintJson(const CAnalyzedPage& page, std::ostream& output)
{
    output << "{\"image\": ";
    printString(page.Path, output);
    // The skew is rounded to hundredths: 1.2345 becomes 123.45, then 123, then 1.23.
    output << ", \"width\": " << page.Width << ", \"height\": " << page.Height
           << ", \"resolution\": " << page.Resolution << ", \"milliseconds\": " << page.Milliseconds
           << ", \"skew\": " << std::round(page.Skew * 100) / 100 << ",\n\"blocks\": ";
    printList(
        *page.Layout->GetRoot()->GetBlocks(), output, [&](const auto& block) { printJson(*block, output); }, ",\n");
    output << "}\n";
}

}

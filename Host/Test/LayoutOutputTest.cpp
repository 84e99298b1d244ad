// A layout with every type of block, as a tree, as JSON and as a picture.

#include "Host/LayoutText.h"
#include "Host/PagePicture.h"
#include "Platform/Image/ImageServices.h"
#include "Platform/Vantle/Registry.h"

#include <gtest/gtest.h>

#include <set>
#include <sstream>

using namespace Corvaine;
using Image::CreateRegion;
using Vtl::CPtr;

namespace {

// The block returned is the one in the container, so what the caller sets on it afterwards becomes
// part of the layout.
template<class TBlock>
CPtr<TBlock> add(IBlock& container, const CPtr<Image::IRegion>& region)
{
    const CPtr<TBlock> block(new TBlock);
    block->Region = region;
    container.GetBlocks()->Add(block);
    return block;
}

// Apart from add, because the separators of a box go into its own list and not among the blocks of
// a container.
CPtr<ISeparatorBlock> makeSeparator(const Vtl::CRect& rect)
{
    const CPtr<ISeparatorBlock> separator(new ISeparatorBlock);
    separator->Region = CreateRegion(rect);
    return separator;
}

CPtr<ILayout> makeLayout()
{
    const CPtr<ILayout> layout(new ILayout);
    IContainerBlock& root = *layout->GetRoot();

    // An L: 180 wide at the top, 80 wide below. The tree shows the rectangle around both, 180 x
    // 50, while the JSON lists the two.
    const auto text = add<ITextBlock>(root, Image::CreateRegionFromRects({{10, 10, 190, 40}, {10, 40, 90, 60}}));
    text->TextOrientation->Rotation = RT_CounterClockwise;
    text->Inverted = 1;

    const auto container = add<IContainerBlock>(root, CreateRegion({10, 70, 190, 110}));
    const auto region = add<ITextBlock>(*container, CreateRegion({10, 70, 90, 110}));
    // An unknown rotation becomes null in the JSON, and so does Inverted, which is left unset
    // here. Kind 5 is written as "region".
    region->TextOrientation->Rotation = RT_Unknown;
    region->TextKind = 5;
    add<IRasterPictureBlock>(*container, CreateRegion({100, 70, 190, 110}))->PictureKind = 2;

    const auto table = add<ITableBlock>(root, CreateRegion({10, 120, 190, 180}));
    // Separators are given in the coordinates of the page and without the table's own edges: one
    // between 120 and 180 makes two rows, two between 10 and 190 make three columns.
    table->AddHorizontalSeparator(140);
    table->AddVerticalSeparator(50);
    table->AddVerticalSeparator(100);
    // First column, number of columns, first row, number of rows: this cell fills the whole first
    // row.
    table->AddCellSpan(0, 3, 0, 1);
    table->AddCellSpan(0, 1, 1, 1);
    table->AddCellSpan(1, 2, 1, 1);

    add<IVectorPictureBlock>(root, CreateRegion({10, 190, 90, 220}));
    root.GetBlocks()->Add(makeSeparator({10, 230, 190, 232}));
    const auto box =
        add<ISeparatorsBoxBlock>(root, Image::CreateRegionFromRects({{100, 190, 102, 220}, {188, 190, 190, 220}}));
    // The tree and the JSON show these below the box, like the blocks of a container.
    box->Separators.Add(makeSeparator({100, 190, 102, 220}));
    box->Separators.Add(makeSeparator({188, 190, 190, 220}));
    return layout;
}

// Shared by all tests here, which only read it. The tab in the name shows how each output treats
// such characters, and the skew of 1.391 has to be rounded to 1.39 in the JSON.
const Host::CAnalyzedPage page{"a\tpage.png", 200, 240, 300, 12, makeLayout(), 1.391};

}

TEST(LayoutOutput, Tree)
{
    std::ostringstream tree;
    PrintTree(page, tree);
    // The tab is printed as it is, so the expected text holds a real one: an editor that turns
    // tabs into spaces would break the test.
    EXPECT_EQ(tree.str(), R"(a	page.png: 200 x 240 pixels at 300 dpi, 12 ms
  text at 10, 10, 180 x 50
  container at 10, 70, 180 x 40
    text at 10, 70, 80 x 40
    picture (chart) at 100, 70, 90 x 40
  table, 2 rows, 3 columns at 10, 120, 180 x 60
  tinted area at 10, 190, 80 x 30
  separator at 10, 230, 180 x 2
  separators box at 100, 190, 90 x 30
    separator at 100, 190, 2 x 30
    separator at 188, 190, 2 x 30
)");
}

TEST(LayoutOutput, Json)
{
    std::ostringstream json;
    PrintJson(page, json);
    // Drops spaces inside strings too, but on both sides alike. So line breaks and indentation may
    // change freely, and the text below can be laid out for reading.
    const auto dropSpaces = [](std::string text) {
        std::erase_if(text, [](char character) { return character == ' ' || character == '\n'; });
        return text;
    };
    EXPECT_EQ(dropSpaces(json.str()), dropSpaces(R"(
{"image": "a\u0009page.png", "width": 200, "height": 240, "resolution": 300, "milliseconds": 12, "skew": 1.39, "blocks": [
    {"type": "text", "rects": [[10, 10, 190, 40], [10, 40, 90, 60]],
        "kind": "text", "rotation": 270, "inverted": true},
    {"type": "container", "rects": [[10, 70, 190, 110]], "blocks": [
        {"type": "text", "rects": [[10, 70, 90, 110]], "kind": "region", "rotation": null, "inverted": null},
        {"type": "picture", "rects": [[100, 70, 190, 110]], "kind": "chart"}]},
    {"type": "table", "rects": [[10, 120, 190, 180]], "rows": [140], "columns": [50, 100], "cells": [
        {"column": 0, "columns": 3, "row": 0, "rows": 1},
        {"column": 0, "columns": 1, "row": 1, "rows": 1},
        {"column": 1, "columns": 2, "row": 1, "rows": 1}]},
    {"type": "tinted area", "rects": [[10, 190, 90, 220]]},
    {"type": "separator", "rects": [[10, 230, 190, 232]]},
    {"type": "separators box", "rects": [[100, 190, 102, 220], [188, 190, 190, 220]], "blocks": [
        {"type": "separator", "rects": [[100, 190, 102, 220]]},
        {"type": "separator", "rects": [[188, 190, 190, 220]]}]}]}
)"));
}

// Each type has a colour of its own, on the page and in the legend above it.
TEST(LayoutOutput, Picture)
{
    const auto services = Vtl::CreateObject<Image::IImageServices>(u"Image.ImageServices");
    Host::CPagePicture picture(services->CreateBWImage(page.Width, page.Height, page.Resolution));
    PaintLayout(page, picture);
    const std::string png = picture.EncodePng();
    const Image::CPix pix(pixReadMemPng(reinterpret_cast<const l_uint8*>(png.data()), png.size()));
    ASSERT_TRUE(pix);
    // The legend lies above the page, so every y on the page has to be moved down by its height.
    const int legendHeight = pixGetHeight(pix.get()) - page.Height;
    ASSERT_GT(legendHeight, 0);

    // Text and the white beside and above it are gray.
    const auto findColours = [&](const Vtl::CRect& rect) {
        std::set<l_uint32> colours;
        for (int y = rect.top; y < rect.bottom; ++y)
            for (int x = rect.left; x < rect.right; ++x) {
                l_int32 red, green, blue;
                pixGetRGBPixel(pix.get(), x, y, &red, &green, &blue);
                // Skips all grays, so that only the colours of the blocks and their lines are
                // counted.
                if (red != green || green != blue)
                    colours.insert(red << 16 | green << 8 | blue);
            }
        return colours;
    };
    EXPECT_EQ(findColours({0, 0, static_cast<int>(pixGetWidth(pix.get())), legendHeight}).size(), 6u);
    std::set<l_uint32> onPage;
    // Each place is a single pixel and adds one colour at most, so six are reached only if every
    // place is coloured and no two are alike. The second lies in a container and a picture at
    // once.
    for (const Vtl::CPoint& place : {Vtl::CPoint{50, 50}, {150, 90}, {50, 150}, {50, 200}, {50, 231}, {101, 200}})
        onPage.merge(findColours({place.x, legendHeight + place.y, place.x + 1, legendHeight + place.y + 1}));
    EXPECT_EQ(onPage.size(), 6u);
    // Within the rectangle around the text, but outside the two that it consists of: filling the
    // outer one would colour this.
    EXPECT_TRUE(findColours({100, legendHeight + 45, 200, legendHeight + 65}).empty()) << "Beside the text";

    // The first row of the table is a single cell.
    EXPECT_EQ(findColours({20, legendHeight + 130, 180, legendHeight + 131}).size(), 1u);
    // The second row has the line at 50, but none at 100, where a cell spans two columns. The
    // line's colour and that of the table make two.
    EXPECT_EQ(findColours({20, legendHeight + 160, 180, legendHeight + 161}).size(), 2u);

    // The line below it rises to the right like the page: from 142 to 138.
    EXPECT_EQ(findColours({20, legendHeight + 130, 21, legendHeight + 141}).size(), 1u);
    // The skew of 1.391 degrees moves the line by about 2 pixels at either end. A level one at 140
    // would lie in both strips and add a second colour to each.
    EXPECT_EQ(findColours({180, legendHeight + 139, 181, legendHeight + 150}).size(), 1u);
}

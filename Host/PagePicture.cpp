/*
 * Draws what was found on a page over a pale copy of it and encodes the result as a PNG with a
 * legend on top. PaintLayout walks a tree of blocks and PaintObjects the collections of page
 * objects; both hand regions to Paint, which mixes a colour into the picture's own pixels and
 * notes the entry for the legend. EncodePng lays out the legend and copies the picture beneath it.
 * Later paint is mixed over earlier paint, so the order of the calls matters. The legend keeps
 * pointers, so the entries used here are static.
 */
#include "Host/PagePicture.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <stdexcept>

namespace Host {

static l_uint32 compose(int red, int green, int blue)
{
    return static_cast<l_uint32>(red) << L_RED_SHIFT | static_cast<l_uint32>(green) << L_GREEN_SHIFT |
           static_cast<l_uint32>(blue) << L_BLUE_SHIFT;
}

// In gray, with ink in a middle tone, so that colours show on it.
static Image::CPix copyPalely(const Vtl::CPtr<Image::IImage>& page)
{
    const Image::CPix luminance(pixConvertTo8(Image::CreatePix(page).get(), 0));
    // Black becomes 110 and white 255 * 0.57 + 110 = 255, so nothing is cut off. Adding first
    // would cut the light tones to 255 and then darken them all to 145.
    pixMultConstantGray(luminance.get(), 0.57f);
    pixAddConstantGray(luminance.get(), 110);
    return Image::CPix(pixConvertTo32(luminance.get()));
}

CPagePicture::CPagePicture(const Vtl::CPtr<Image::IImage>& page) : pix(copyPalely(page))
{
    if (!pix)
        throw std::bad_alloc();
}

void CPagePicture::Paint(const Image::IRegion& region, const CLegendEntry& entry)
{
    const auto blendRegion = [&](const Image::IRegion& part, int percent) {
        Vtl::CArray<Vtl::CRect> rects;
        part.GetRects(rects);
        for (const Vtl::CRect& rect : rects)
            blend(rect, entry, percent);
    };
    if (entry.FrameWidth == 0)
        blendRegion(region, 30);
    const int unit = std::max(1, static_cast<int>(pixGetWidth(pix.get())) / 1000);
    // The sign picks the side: a tinted region gets its edge inside, a framed one outside. On a
    // page 2480 wide a unit is 2 pixels, so a FrameWidth of 3 reaches out by 6.
    const int reach = entry.FrameWidth == 0 ? -unit : entry.FrameWidth * unit;
    const Vtl::CPtr<Image::IRegion> edge = region.Clone();
    edge->Inflate(reach, reach);
    // What is in just one of the two regions is the ring between them, whichever is the larger.
    edge->XorWith(region);
    blendRegion(*edge, 80);
    if (std::find(legend.begin(), legend.end(), &entry) == legend.end())
        legend.Add(&entry);
}

void CPagePicture::blend(const Vtl::CRect& rect, const CLegendEntry& entry, int percent)
{
    const Vtl::CRect page{0, 0, static_cast<int>(pixGetWidth(pix.get())), static_cast<int>(pixGetHeight(pix.get()))};
    // A region may reach over the edge of the page, as frames do that grow outwards; without the
    // cut the loop would write outside the pixels.
    const Vtl::CRect visible = rect & page;
    // The weights add up to 100, so the result stays in 0 to 255, as compose needs. White under a
    // red of 40 at 30 percent: (255 * 70 + 40 * 30) / 100 = 190.
    const auto mix = [percent](int below, int colour) { return (below * (100 - percent) + colour * percent) / 100; };
    for (int y = visible.top; y < visible.bottom; ++y) {
        l_uint32* line = pixGetData(pix.get()) + static_cast<size_t>(y) * pixGetWpl(pix.get());
        for (int x = visible.left; x < visible.right; ++x) {
            l_int32 red, green, blue;
            extractRGBValues(line[x], &red, &green, &blue);
            line[x] = compose(mix(red, entry.Red), mix(green, entry.Green), mix(blue, entry.Blue));
        }
    }
}

std::string CPagePicture::EncodePng() const
{
    const int pageWidth = pixGetWidth(pix.get()), pageHeight = pixGetHeight(pix.get());
    // The built-in fonts come in even sizes from 4 to 20: a width of 2600 gives 13, made even as
    // 12. bmfDestroy wants the address of a pointer, hence the lambda.
    const std::unique_ptr<L_BMF, void (*)(L_BMF*)> font(
        bmfCreate(nullptr, std::clamp(pageWidth / 200 / 2 * 2, 4, 20)), [](L_BMF* font) { bmfDestroy(&font); });
    if (!font)
        throw std::runtime_error("no font for the legend");

    // A square and a name an entry, in as many lines as they need. A narrow page gets white beside it.
    const int lineHeight = font->lineheight;
    // Places are found in a first pass, since the size of the legend must be known before the
    // image is made. They run parallel to the entries.
    Vtl::CArray<Vtl::CPoint> places;
    int width = pageWidth, x = lineHeight, y = lineHeight / 2;
    for (const CLegendEntry* entry : legend) {
        l_int32 textWidth = 0;
        bmfGetStringWidth(font.get(), entry->Name, &textWidth);
        const int entryWidth = textWidth + 3 * lineHeight;
        // The first entry of a line stays there even if it is too wide, and widens the image
        // instead.
        if (x + entryWidth > pageWidth && x > lineHeight) {
            x = lineHeight;
            y += lineHeight * 3 / 2;
        }
        places.Add({x, y});
        x += entryWidth;
        width = std::max(width, x);
    }
    const int legendHeight = legend.empty() ? 0 : y + lineHeight * 3 / 2;

    const Image::CPix whole(pixCreate(width, pageHeight + legendHeight, 32));
    if (!whole)
        throw std::bad_alloc();
    pixSetAll(whole.get());
    pixRasterop(whole.get(), 0, legendHeight, pageWidth, pageHeight, PIX_SRC, pix.get(), 0, 0);
    for (int i = 0; i < legend.Size(); ++i) {
        const auto& [name, red, green, blue, frameWidth] = *legend[i];
        const Vtl::CPoint place = places[i];
        for (int row = 0; row < lineHeight; ++row)
            std::fill_n(pixGetData(whole.get()) + (place.y + row) * pixGetWpl(whole.get()) + place.x, lineHeight,
                compose(red, green, blue));
        pixSetTextline(whole.get(), font.get(), name, 0, place.x + lineHeight * 3 / 2,
            place.y + font->baselinetab[static_cast<int>('A')], nullptr, nullptr);
    }

    l_uint8* bytes = nullptr;
    size_t size = 0;
    const bool isGood = pixWriteMemPng(&bytes, &size, whole.get(), 0) == 0;
    // Takes the buffer before the result is checked, so it is freed on both ways out.
    const std::unique_ptr<l_uint8, void (*)(void*)> owner(bytes, lept_free);
    if (!isGood)
        throw std::bad_alloc();
    return {bytes, bytes + size};
}

// In the order of the block types; containers are only what holds the others.
static const CLegendEntry blockColours[] = {{"container", 0, 0, 0}, {"text", 40, 110, 220}, {"table", 230, 120, 0},
    {"picture", 20, 160, 60}, {"tinted area", 0, 150, 150}, {"separator", 210, 20, 40},
    {"separators box", 160, 40, 160}};

// Each cell by itself, so that their edges show the grid and what is merged in it. The lines of a table that lies askew
// are told as they pass through its middle: a cell is drawn in strips that follow the rows up or down.
static void paintTable(const Corvaine::ITableBlock& table, double skew, CPagePicture& picture)
{
    constexpr int stripWidth = 16;
    const Vtl::CRect rect = table.Region->GetBoundingRect();
    const double slope = std::tan(skew * std::numbers::pi / 180);
    // Zero at the middle and growing towards both sides: from 100 to 1100 with a slope of 0.02,
    // place 1100 gives 10.
    const auto shift = [slope](int place, int near, int far) {
        return static_cast<int>(std::lround((place - (near + far) / 2) * slope));
    };
    // Line 0 is the near side of the table, the last one its far side.
    const auto getLine = [](const Vtl::CArray<int>& inner, int line, int near, int far, int shift) {
        // Two inner separators make four lines: 0 and 3 are the sides, 1 and 2 are inner[0] and
        // inner[1]. The sides aren't shifted.
        return line == 0 ? near : line > inner.Size() ? far : inner[line - 1] + shift;
    };
    const auto getX = [&](int line, int shift) {
        return getLine(table.VerticalSeparators, line, rect.left, rect.right, shift);
    };
    const auto getY = [&](int line, int shift) {
        return getLine(table.HorizontalSeparators, line, rect.top, rect.bottom, shift);
    };
    for (const Corvaine::CTableCell& cell : table.Cells) {
        const int lastRow = cell.Row + cell.RowCount;
        const int right = shift((getY(cell.Row, 0) + getY(lastRow, 0)) / 2, rect.top, rect.bottom);
        const int end = getX(cell.Column + cell.ColumnCount, right);
        Vtl::CArray<Vtl::CRect> strips;
        for (int x = getX(cell.Column, right); x < end; x += stripWidth) {
            // Turning moves lines across and down in opposite senses, hence the minus.
            const int down = -shift(x, rect.left, rect.right);
            strips.Add({x, getY(cell.Row, down), std::min(x + stripWidth, end), getY(lastRow, down)});
        }
        const auto place = Image::CreateRegionFromRects(strips);
        place->IntersectWith(*table.Region);
        picture.Paint(*place, blockColours[Corvaine::BT_Table]);
    }
}

// Paints just the leaves: a block with a list of blocks hands over to them, and one without a
// region is passed over. Tables must be asked for before the general case, or their cells would be
// lost in one area.
static void paintBlocks(const Vtl::CArray<Vtl::CPtr<Corvaine::IBlock>>& blocks, double skew, CPagePicture& picture)
{
    for (const auto& block : blocks) {
        if (const auto* inner = block->GetBlocks())
            paintBlocks(*inner, skew, picture);
        else if (!block->Region)
            continue;
        else if (const auto* table = dynamic_cast<const Corvaine::ITableBlock*>(&*block))
            paintTable(*table, skew, picture);
        else
            picture.Paint(*block->Region, blockColours[block->GetType()]);
    }
}

void PaintLayout(const CAnalyzedPage& page, CPagePicture& picture)
{
    paintBlocks(*page.Layout->GetRoot()->GetBlocks(), page.Skew, picture);
}

void PaintObjects(const Corvaine::IPageObjects& page, CPagePicture& picture)
{
    static const CLegendEntry word{"word", 40, 110, 220}, doubtfulWord{"doubtful word", 230, 120, 0},
        mark{"mark", 0, 170, 170}, drawing{"drawing", 130, 130, 130}, verticalWord{"vertical word", 140, 60, 200},
        blackSeparator{"rule", 210, 20, 40}, dottedSeparator{"dotted rule", 240, 90, 160},
        gradientSeparator{"edge between tones", 150, 100, 50}, whiteSeparator{"white gap", 20, 180, 60},
        invertedZone{"light text on dark ground", 200, 180, 0}, textureArea{"pattern", 90, 90, 0},
        drawnComponent{"connected drawing", 0, 90, 90, 3};
    // ConvertToSource changes the region in place, so it gets a copy and the object keeps its own.
    const auto paint = [&](const Velmora::CShapedObject& object, const CLegendEntry& entry) {
        const Vtl::CPtr<Image::IRegion> region = object.GetRegion()->Clone();
        page.ConvertToSource(*region);
        picture.Paint(*region, entry);
    };
    const auto paintAll = [&](const auto& objects, const CLegendEntry& entry) {
        for (const auto& object : *objects)
            paint(*object, entry);
    };

    const Velmora::CPageContent& content = *page.GetContent();
    paintAll(content.TextureAreas, textureArea);
    paintAll(content.InvertedZones, invertedZone);
    for (const int direction : {0, 1}) {
        paintAll(content.WhiteSeparators[direction], whiteSeparator);
        paintAll(content.GradientSeparators[direction], gradientSeparator);
        paintAll(content.DottedSeparators[direction], dottedSeparator);
        paintAll(content.BlackSeparators[direction], blackSeparator);
    }
    for (const auto& fragment : *content.WordFragments) {
        // A mark wins over the text quality. Otherwise 1100 gives a word, 700 a doubtful word and
        // 300 a drawing.
        const bool isMark = fragment->PunctuationQuality >= 512;
        const int quality = fragment->TextQuality.Value();
        paint(*fragment, isMark ? mark : quality >= 1024 ? word : quality >= 512 ? doubtfulWord : drawing);
    }
    paintAll(content.VertWordFragments, verticalWord);

    constexpr int minDrawnSize = 24; // points; the frames of small ones would hide what they surround
    for (const auto& component : *content.DrawnComponents) {
        const CSRect& rect = component->GetRect();
        // Pixels * 72 / resolution are points; both sides are multiplied out to stay in whole
        // numbers. At 300 dpi the shorter side must have 100 pixels: 7200 >= 7200.
        if (std::min(rect.Width(), rect.Height()) * 72 >= minDrawnSize * content.GetResolution())
            paint(Velmora::CShapedObject(rect), drawnComponent);
    }
}

}

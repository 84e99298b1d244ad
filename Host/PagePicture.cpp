#include "Host/PagePicture.h"

#include "Platform/Vantle/Registry.h"

#include <leptonica/allheaders.h>

#include <memory>
#include <stdexcept>

namespace Host {

namespace {

struct CDestroy {
    void operator()(PIX* pix) const { pixDestroy(&pix); }
    void operator()(L_BMF* font) const { bmfDestroy(&font); }
};
using CPixHolder = std::unique_ptr<PIX, CDestroy>;

}

static l_uint32 compose(int red, int green, int blue)
{
    return static_cast<l_uint32>(red) << L_RED_SHIFT | static_cast<l_uint32>(green) << L_GREEN_SHIFT |
           static_cast<l_uint32>(blue) << L_BLUE_SHIFT;
}

// Ink in a middle gray, so that colours show on it.
static l_uint32 pale(int red, int green, int blue)
{
    const auto lighten = [](int value) { return 110 + value * 145 / 255; };
    return compose(lighten(red), lighten(green), lighten(blue));
}

static void copyPalely(const Vtl::CPtr<Image::IImage>& page, PIX* pix)
{
    const int width = page->GetWidth(), height = page->GetHeight();
    const auto lineAt = [&](int y) { return pixGetData(pix) + static_cast<size_t>(y) * pixGetWpl(pix); };
    if (page->GetType() == Image::IT_BlackWhite) {
        const auto reader = Vtl::CheckedCast<Image::IRLEImageReader>(page->GetReader());
        for (int y = 0; y < height; ++y) {
            std::fill_n(lineAt(y), width, pale(255, 255, 255));
            for (const CSInterval* run = reader->GetRow(y); run->end >= 0; ++run)
                std::fill(lineAt(y) + run->start, lineAt(y) + run->end, pale(0, 0, 0));
        }
    } else if (page->GetType() == Image::IT_Gray) {
        const auto reader = Vtl::CheckedCast<Image::IGrayImageReader>(page->GetReader());
        for (int y = 0; y < height; ++y) {
            const unsigned char* darkness = reader->GetRow(y);
            for (int x = 0; x < width; ++x)
                lineAt(y)[x] = pale(255 - darkness[x], 255 - darkness[x], 255 - darkness[x]);
        }
    } else {
        const auto reader = Vtl::CheckedCast<Image::IRGBImageReader>(page->GetReader());
        for (int y = 0; y < height; ++y) {
            const unsigned char* pixel = reader->GetRow(y);
            for (int x = 0; x < width; ++x, pixel += 3)
                lineAt(y)[x] = pale(pixel[2], pixel[1], pixel[0]);
        }
    }
}

CPagePicture::CPagePicture(const Vtl::CPtr<Image::IImage>& page)
    : pix(pixCreateNoInit(page->GetWidth(), page->GetHeight(), 32))
{
    if (!pix)
        throw std::bad_alloc();
    copyPalely(page, pix);
}

CPagePicture::~CPagePicture()
{
    pixDestroy(&pix);
}

void CPagePicture::Paint(const Image::IRegion& region, const CLegendEntry& entry)
{
    const auto blendRegion = [&](const Image::IRegion& part, int percent) {
        Vtl::CArray<Vtl::CRect> rects;
        part.GetRects(rects);
        for (const Vtl::CRect& rect : rects)
            blend(rect, entry, percent);
    };
    blendRegion(region, 30);
    const int border = std::max(1, static_cast<int>(pixGetWidth(pix)) / 1000);
    const Vtl::CPtr<Image::IRegion> edge = region.Clone(), inner = region.Clone();
    inner->Inflate(-border, -border);
    edge->Subtract(*inner);
    blendRegion(*edge, 80);
    if (std::find(legend.begin(), legend.end(), &entry) == legend.end())
        legend.Add(&entry);
}

void CPagePicture::blend(const Vtl::CRect& rect, const CLegendEntry& entry, int percent)
{
    const Vtl::CRect page{0, 0, static_cast<int>(pixGetWidth(pix)), static_cast<int>(pixGetHeight(pix))};
    const Vtl::CRect visible = rect & page;
    const auto mix = [percent](int below, int colour) { return (below * (100 - percent) + colour * percent) / 100; };
    for (int y = visible.top; y < visible.bottom; ++y) {
        l_uint32* line = pixGetData(pix) + static_cast<size_t>(y) * pixGetWpl(pix);
        for (int x = visible.left; x < visible.right; ++x) {
            l_int32 red, green, blue;
            extractRGBValues(line[x], &red, &green, &blue);
            line[x] = compose(mix(red, entry.Red), mix(green, entry.Green), mix(blue, entry.Blue));
        }
    }
}

void CPagePicture::Save(const std::filesystem::path& path) const
{
    const int width = pixGetWidth(pix), height = pixGetHeight(pix);
    const std::unique_ptr<L_BMF, CDestroy> font(bmfCreate(nullptr, std::clamp(width / 200 / 2 * 2, 4, 20)));
    if (!font)
        throw std::runtime_error("no font for the legend");
    const int lineHeight = font->lineheight, step = lineHeight * 3 / 2;

    // A square and a name an entry, in as many lines as they need.
    struct CPlace {
        int X, Y;
    };
    Vtl::CArray<CPlace> places;
    int x = lineHeight, y = lineHeight / 2;
    for (const CLegendEntry* entry : legend) {
        l_int32 textWidth = 0;
        bmfGetStringWidth(font.get(), entry->Name, &textWidth);
        const int entryWidth = textWidth + 3 * lineHeight;
        if (x + entryWidth > width && x > lineHeight) {
            x = lineHeight;
            y += step;
        }
        places.Add({x, y});
        x += entryWidth;
    }
    const int legendHeight = legend.empty() ? 0 : y + step;
    const CPixHolder whole(pixCreate(width, height + legendHeight, 32));
    if (!whole)
        throw std::bad_alloc();
    pixSetAll(whole.get());
    pixRasterop(whole.get(), 0, legendHeight, width, height, PIX_SRC, pix, 0, 0);
    for (int i = 0; i < legend.Size(); ++i) {
        const CLegendEntry& entry = *legend[i];
        const CPlace place = places[i];
        const std::unique_ptr<BOX, void (*)(BOX*)> square(
            boxCreate(place.X, place.Y, lineHeight, lineHeight), [](BOX* box) { boxDestroy(&box); });
        pixSetInRectArbitrary(whole.get(), square.get(), compose(entry.Red, entry.Green, entry.Blue));
        pixSetTextline(whole.get(), font.get(), entry.Name, 0, place.X + lineHeight * 3 / 2,
            place.Y + font->baselinetab[static_cast<int>('A')], nullptr, nullptr);
    }
    if (pixWrite(path.c_str(), whole.get(), IFF_PNG) != 0)
        throw std::runtime_error("cannot be written");
}

// In the order of the block types; containers are only what holds the others.
static const CLegendEntry blockColours[] = {{"container", 0, 0, 0}, {"text", 40, 110, 220}, {"table", 230, 120, 0},
    {"picture", 20, 160, 60}, {"vector picture", 0, 150, 150}, {"separator", 210, 20, 40},
    {"separators box", 160, 40, 160}};

static void paintBlocks(const Vtl::CArray<Vtl::CPtr<Corvaine::IBlock>>& blocks, CPagePicture& picture)
{
    for (const auto& block : blocks) {
        if (const auto* inner = block->GetBlocks())
            paintBlocks(*inner, picture);
        else if (block->Region)
            picture.Paint(*block->Region, blockColours[block->GetType()]);
    }
}

void PaintLayout(const Corvaine::ILayout& layout, CPagePicture& picture)
{
    paintBlocks(*layout.GetRoot()->GetBlocks(), picture);
}

void PaintObjects(const Corvaine::IPageObjects& page, CPagePicture& picture)
{
    static const CLegendEntry word{"word", 40, 110, 220}, doubtfulWord{"doubtful word", 230, 120, 0},
        mark{"mark", 0, 170, 170}, drawing{"drawing", 130, 130, 130}, verticalWord{"vertical word", 140, 60, 200},
        blackSeparator{"rule", 210, 20, 40}, dottedSeparator{"dotted rule", 240, 90, 160},
        gradientSeparator{"edge between tones", 150, 100, 50}, whiteSeparator{"white gap", 20, 180, 60},
        invertedZone{"light text on dark ground", 200, 180, 0}, textureArea{"pattern", 90, 90, 0};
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
        const bool isMark = fragment->PunctuationQuality >= 512;
        const int quality = fragment->TextQuality.Value();
        paint(*fragment, isMark ? mark : quality >= 1024 ? word : quality >= 512 ? doubtfulWord : drawing);
    }
    paintAll(content.VertWordFragments, verticalWord);
}

}

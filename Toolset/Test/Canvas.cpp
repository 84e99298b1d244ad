/*
 * Draws artificial pages in memory as one byte of darkness per pixel, 0 for white and 255 for
 * black, and turns them into images. Drawing calls take points of 1/72 inch and convert them to
 * pixels at the resolution of the canvas. Text drawing also records where each letter went, so
 * that Read can tell which text an area should yield. Turn, Blur and AddNoise change just the
 * pixels and leave the recorded places as they were drawn, and GetImage copies the state at the
 * time of the call.
 */
#include "Toolset/Test/Canvas.h"

#include "Platform/Image/ImageServices.h"
#include "Platform/Vantle/Registry.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

#include <cmath>
#include <random>
#include <sstream>
#include <stdexcept>

namespace Test {

static const char runningText[] =
    "The surveyors left the valley before the first snow and followed the river down to the old mill, where the "
    "miller kept maps that nobody else had thought worth saving. He spread them over the grain sacks and pointed with "
    "a floury finger at the places where the water had moved its bed: here an orchard had been, there a chapel, and "
    "further down a whole street with its pump and its two lanterns. Every spring he had drawn one line more, and by "
    "now the lines lay as close as the rings of a tree. Nobody paid him for it, but on clear evenings people came up "
    "from the town to look at the sheets and to argue quietly about whose garden had gone first. ";

// Debian's fonts-liberation.
static FT_Face getFace(const CTextStyle& style, int resolution)
{
    // Loaded at the first use and shared by all canvases. The faces belong to the library, which
    // releases them with itself, so callers must not free them.
    struct CFonts {
        FT_Library library = nullptr;
        FT_Face faces[2] = {};
        CFonts()
        {
            const std::string folder = "/usr/share/fonts/truetype/liberation/LiberationSerif-";
            if (FT_Init_FreeType(&library) || FT_New_Face(library, (folder + "Regular.ttf").c_str(), 0, &faces[0]) ||
                FT_New_Face(library, (folder + "Bold.ttf").c_str(), 0, &faces[1]))
                throw std::runtime_error("No font: install the Debian package fonts-liberation.");
        }
        ~CFonts() { FT_Done_FreeType(library); }
    };
    static const CFonts fonts;
    const FT_Face face = fonts.faces[style.IsBold];
    // The size belongs to the shared face and has to be set again for each use. It is given in
    // 1/64 points, 10.5 becoming 672, and the width 0 means the same as the height.
    FT_Set_Char_Size(face, 0, std::lround(style.Size * 64), resolution, resolution);
    return face;
}

// The parameters are in points and hide the members of the same name, which are in pixels: 595
// points at 300 dpi give 2479. The darkness is sized from the members through this->, so they must
// be initialized before it. It starts with zeros, a white page.
CCanvas::CCanvas(double width, double height, int resolution)
    : resolution(resolution),
      width(static_cast<int>(std::lround(width * resolution / 72))),
      height(static_cast<int>(std::lround(height * resolution / 72))),
      darkness(static_cast<size_t>(this->width) * this->height)
{
}

void CCanvas::Fill(double left, double top, double right, double bottom, int value)
{
    Paint(left, top, right, bottom, [value](double, double) { return value; });
}

// The lines are one point thick and lie inside the given rectangle.
void CCanvas::DrawFrame(double left, double top, double right, double bottom)
{
    Fill(left, top, right, top + 1);
    Fill(left, bottom - 1, right, bottom);
    Fill(left, top, left + 1, bottom);
    Fill(right - 1, top, right, bottom);
}

// Replaces what was there instead of blending. The tone gets the place of the pixel's center as
// fractions of the area: over 4 columns these are 0.125, 0.375, 0.625 and 0.875. An empty area
// runs no loop, so nothing is divided by its zero size.
void CCanvas::Paint(
    double left, double top, double right, double bottom, const std::function<int(double, double)>& tone)
{
    const Vtl::CRect rect = toPixels(left, top, right, bottom);
    for (int y = rect.top; y < rect.bottom; ++y)
        for (int x = rect.left; x < rect.right; ++x)
            at(x, y) = static_cast<unsigned char>(
                tone((x - rect.left + 0.5) / rect.Width(), (y - rect.top + 0.5) / rect.Height()));
}

// Rounds each edge by itself, so areas that share an edge in points neither overlap nor leave a
// gap. Limiting to the page lets callers draw across its border. An area much thinner than a pixel
// can round to nothing.
Vtl::CRect CCanvas::toPixels(double left, double top, double right, double bottom) const
{
    const auto convert = [this](double points, int limit) {
        return std::clamp(static_cast<int>(std::lround(points * resolution / 72)), 0, limit);
    };
    return {convert(left, width), convert(top, height), convert(right, width), convert(bottom, height)};
}

void CCanvas::DrawText(double x, double baseLine, const std::string& text, const CTextStyle& style)
{
    const FT_Face face = getFace(style, resolution);
    // The pen keeps fractions of a pixel, so that rounding errors don't add up along the text. The
    // base line is a whole row.
    double pen = x * resolution / 72;
    const int base = static_cast<int>(std::lround(baseLine * resolution / 72));
    for (const unsigned char character : text) {
        // Without hinting the outline isn't fitted to the pixel grid. An embedded bitmap would
        // leave no outline to shift.
        FT_Load_Char(face, character, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP);
        const int column = static_cast<int>(std::floor(pen));
        // Moves the outline by the pen's fraction in 1/64 pixels, 12.25 giving column 12 and a
        // shift of 16. This must precede rendering, which turns the outline into a bitmap.
        FT_Outline_Translate(&face->glyph->outline, std::lround((pen - column) * 64), 0);
        FT_Render_Glyph(face->glyph, FT_RENDER_MODE_NORMAL);
        const FT_Bitmap& bitmap = face->glyph->bitmap;
        for (int row = 0; row < static_cast<int>(bitmap.rows); ++row) {
            for (int i = 0; i < static_cast<int>(bitmap.width); ++i) {
                // The bitmap's top is counted upwards from the base line, while page rows are
                // counted downwards.
                const int pageX = column + face->glyph->bitmap_left + i, pageY = base - face->glyph->bitmap_top + row;
                if (pageX < 0 || pageX >= width || pageY < 0 || pageY >= height)
                    continue;
                // Rows are pitch bytes apart, which may differ from the width.
                const int cover = bitmap.buffer[row * bitmap.pitch + i];
                // Mixes the old darkness and that of the style by coverage, and the 127 rounds to
                // the nearest. Coverage 0 keeps the pixel as it was, so overlapping glyph boxes
                // don't erase each other.
                at(pageX, pageY) =
                    static_cast<unsigned char>((at(pageX, pageY) * (255 - cover) + style.Darkness * cover + 127) / 255);
            }
        }
        // The unrounded advance, in 1/65536 pixels.
        const double advance = face->glyph->linearHoriAdvance / 65536.;
        // The key is the base line and then the middle of the letter, which gives the reading
        // order that Read depends on. Spaces are left out and so are missing from what Read
        // returns.
        if (character != ' ')
            letters[{base, static_cast<int>(pen + advance / 2)}] = static_cast<char>(character);
        pen += advance;
    }
}

// Adds the same advances under the same load flags as DrawText, so the result is where its pen
// would end, converted back to points.
double CCanvas::MeasureText(const std::string& text, const CTextStyle& style) const
{
    const FT_Face face = getFace(style, resolution);
    double pixels = 0;
    for (const unsigned char character : text) {
        FT_Load_Char(face, character, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP);
        pixels += face->glyph->linearHoriAdvance / 65536.;
    }
    return pixels * 72 / resolution;
}

void CCanvas::DrawColumn(
    double left, double right, double baseLine, int lines, double lineSpacing, const CTextStyle& style)
{
    std::istringstream text(runningText);
    std::string word;
    const auto nextWord = [&] {
        if (!(text >> word)) {
            // The failed read at the end has to be cleared first, or the stream would refuse to go
            // back to its start.
            text.clear();
            text.seekg(0);
            text >> word;
        }
    };
    const double space = MeasureText(" ", style);
    // The word read ahead is the one to be placed next, and one that doesn't fit stays for the
    // following line.
    nextWord();
    for (int line = 0; line < lines; ++line) {
        std::vector<std::string> words;
        double wordsWidth = 0;
        // With n words placed, one more needs n spaces. The first word is taken even if it is
        // wider than the column, as otherwise the text would never advance.
        for (double width = MeasureText(word, style);
             words.empty() || wordsWidth + width + space * static_cast<double>(words.size()) <= right - left;
             width = MeasureText(word, style)) {
            words.push_back(word);
            wordsWidth += width;
            nextWord();
        }
        // Stretches the spaces so that the last word ends at the right edge: 130 points with three
        // words of 120 in total leave gaps of 5. A single word stays at the left, which also
        // avoids dividing by zero.
        const double gap = words.size() < 2 ? 0 : (right - left - wordsWidth) / static_cast<double>(words.size() - 1);
        double x = left;
        for (const std::string& each : words) {
            DrawText(x, baseLine + line * lineSpacing, each, style);
            x += MeasureText(each, style) + gap;
        }
    }
}

void CCanvas::Turn(double degrees)
{
    const double angle = degrees * M_PI / 180, cosine = std::cos(angle), sine = std::sin(angle);
    const double middleX = width / 2., middleY = height / 2.;
    // Pixels whose source lies outside the page keep this initial white.
    std::vector<unsigned char> turned(darkness.size());
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            // Where the pixel came from, weighted between the four pixels there.
            const double dx = x - middleX, dy = y - middleY;
            // Goes backwards from the target pixel to its source, so no target is left out.
            // Positive degrees turn clockwise: at 90 the pixel right of the middle comes from
            // above it.
            const double fromX = middleX + dx * cosine + dy * sine, fromY = middleY - dx * sine + dy * cosine;
            const int left = static_cast<int>(std::floor(fromX)), top = static_cast<int>(std::floor(fromY));
            // The right and lower neighbours are read as well and have to exist.
            if (left < 0 || top < 0 || left + 1 >= width || top + 1 >= height)
                continue;
            // The fractions are the shares of the right and the lower neighbours: 0.25 takes three
            // quarters from the left pixel.
            const double a = fromX - left, b = fromY - top;
            turned[static_cast<size_t>(y) * width + x] =
                static_cast<unsigned char>((at(left, top) * (1 - a) + at(left + 1, top) * a) * (1 - b) +
                                           (at(left, top + 1) * (1 - a) + at(left + 1, top + 1) * a) * b + 0.5);
        }
    }
    darkness.swap(turned);
}

void CCanvas::Blur()
{
    // The averages need the unchanged neighbours, so they are read from a copy. The outermost
    // pixels lack neighbours and stay as they are.
    const std::vector<unsigned char> sharp = darkness;
    for (int y = 1; y < height - 1; ++y) {
        for (int x = 1; x < width - 1; ++x) {
            int sum = 0;
            for (int row = y - 1; row <= y + 1; ++row)
                for (int column = x - 1; column <= x + 1; ++column)
                    sum += sharp[static_cast<size_t>(row) * width + column];
            at(x, y) = static_cast<unsigned char>(sum / 9);
        }
    }
}

void CCanvas::AddNoise(int amplitude, unsigned seed)
{
    std::minstd_rand random(seed);
    // Adds an even spread from -amplitude to amplitude, for 3 the remainder of 7 minus 3, and
    // limits the sum to a byte. The amplitude must not be negative. The same seed gives the same
    // noise.
    for (unsigned char& value : darkness)
        value = static_cast<unsigned char>(
            std::clamp(value + static_cast<int>(random() % (2 * amplitude + 1)) - amplitude, 0, 255));
}

std::vector<std::string> CCanvas::Read(const Vtl::CRect& rect) const
{
    std::vector<std::string> lines;
    int lastBase = -1;
    for (const auto& [place, letter] : letters) {
        const auto [base, middle] = place;
        // A letter stands in the rows above its base line, so one based at the bottom edge is
        // still inside and one based at the top edge is not. Across, its middle decides, which
        // gives it to just one of two adjoining areas.
        if (base <= rect.top || base > rect.bottom || middle < rect.left || middle >= rect.right)
            continue;
        // A new base line starts a new string, which works because the letters come sorted by base
        // line.
        if (base != lastBase)
            lines.emplace_back();
        lines.back() += letter;
        lastBase = base;
    }
    return lines;
}

Vtl::CPtr<Image::IImage> CCanvas::GetImage(Image::TImageType type) const
{
    const auto services = Vtl::CreateObject<Image::IImageServices>(u"Image.ImageServices");
    if (type == Image::IT_Gray) {
        const Vtl::CPtr<Image::IImage> image = services->CreateGrayImage(width, height, resolution, 0);
        const auto writer = Vtl::CheckedCast<Image::IGrayImageWriter>(image->GetWriter());
        for (int y = 0; y < height; ++y)
            std::copy_n(&darkness[static_cast<size_t>(y) * width], width, writer->GetWritableRow(y));
        return image;
    }
    // Types other than gray and black-and-white are refused.
    Vtl::CheckInternal(type == Image::IT_BlackWhite);
    const Vtl::CPtr<Image::IImage> image = services->CreateBWImage(width, height, resolution);
    const auto writer = Vtl::CheckedCast<Image::IRLEImageWriter>(image->GetWriter());
    for (int y = 0; y < height; ++y) {
        CSInterval* end = writer->GetRowBuffer();
        for (int x = 0; x < width; ++x) {
            // Darkness from 128 on counts as black.
            if (at(x, y) < 128)
                continue;
            // The run leaves out its end: 0, 200, 200, 0 gives 1 to 3. The loop's own step then
            // passes over the pixel that ended the run, which is known to be white.
            const int start = x;
            while (x < width && at(x, y) >= 128)
                ++x;
            *end++ = CSInterval(start, x);
        }
        *end++ = CSInterval(32767, -1);
        // The end lies behind the closing interval, which is written even for a row without black.
        writer->SetRowEnd(end);
        writer->CloseRow();
    }
    return image;
}

}

#include "Toolset/Test/DrawnPage.h"

#include <cctype>

using namespace Velmora;

namespace Test {

static constexpr int cell = 10;
static constexpr int resolution = 100;
static constexpr int smallLettersTop = 3;

// A frame with strokes of 2 pixels: what an O is to every measure of ink.
static Vtl::CPtr<const CRasterComponent> drawLetter(const CSRect& rect)
{
    const Vtl::CPtr<CRasterComponent> letter(new CRasterComponent);
    letter->SetRect(rect);
    const int width = rect.Width(), height = rect.Height();
    letter->BlackPixels = width * height - (width - 4) * (height - 4);
    letter->HoleCount = 1;
    letter->HorzRuns = 2 * height - 4;
    letter->VertRuns = 2 * width - 4;
    letter->MaxHorzRun = static_cast<short>(width);
    letter->MaxVertRun = static_cast<short>(height);
    return letter;
}

static Vtl::CPtr<const CRasterComponent> drawSolid(const CSRect& rect)
{
    const Vtl::CPtr<CRasterComponent> solid(new CRasterComponent);
    solid->SetRect(rect);
    solid->BlackPixels = rect.Width() * rect.Height();
    solid->HorzRuns = solid->MaxVertRun = static_cast<short>(rect.Height());
    solid->VertRuns = solid->MaxHorzRun = static_cast<short>(rect.Width());
    return solid;
}

namespace {

class CDrawing {
public:
    explicit CDrawing(const std::vector<std::string>& rows);
    Vtl::CPtr<CPageContent> Draw();

private:
    char at(int x, int y) const;
    int countAcross(int x, int y, const char* characters) const;
    int countDown(int x, int y, const char* characters) const;
    void drawFragment(const CSRect& rect, int textQuality, int punctuationQuality,
        const Vtl::CArray<Vtl::CPtr<const CRasterComponent>>& components);
    void drawWord(int x, int y, int length);
    void drawPicture(int x, int y, int width, int height);
    void drawSeparator(const CSRect& rect, bool isVertical);

    const std::vector<std::string>& rows;
    const int height;
    int width = 1;
    Vtl::CPtr<CPageContent> content;
};

CDrawing::CDrawing(const std::vector<std::string>& rows) : rows(rows), height(static_cast<int>(rows.size()))
{
    for (const std::string& row : rows)
        width = std::max(width, static_cast<int>(row.size()));
    content = new CPageContent(CSRect(0, 0, width * cell, std::max(height, 1) * cell), resolution);
}

// Objects of a page are sorted by top, then left: as the drawing is read.
Vtl::CPtr<CPageContent> CDrawing::Draw()
{
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            const char character = at(x, y);
            if (std::isalnum(static_cast<unsigned char>(character))) {
                if (at(x - 1, y) != character)
                    drawWord(x, y, countAcross(x, y, std::string(1, character).c_str()));
            } else if (character == '.') {
                const CSRect dot(x * cell + 3, y * cell + 6, x * cell + 7, y * cell + 10);
                drawFragment(dot, 64, 1024, {drawSolid(dot)});
            } else if (character == '#' && at(x - 1, y) != '#' && at(x, y - 1) != '#') {
                drawPicture(x, y, countAcross(x, y, "#"), countDown(x, y, "#"));
            }
            const std::string horizontal = "-+", vertical = "|+";
            if (horizontal.find(character) != std::string::npos && horizontal.find(at(x - 1, y)) == std::string::npos) {
                const int length = countAcross(x, y, "-+");
                if (length > 1 || character == '-')
                    drawSeparator(CSRect(x * cell, y * cell + 4, (x + length) * cell, y * cell + 6), false);
            }
            if (vertical.find(character) != std::string::npos && vertical.find(at(x, y - 1)) == std::string::npos) {
                const int length = countDown(x, y, "|+");
                if (length > 1 || character == '|')
                    drawSeparator(CSRect(x * cell + 4, y * cell, x * cell + 6, (y + length) * cell), true);
            }
        }
    }
    return content;
}

char CDrawing::at(int x, int y) const
{
    return x >= 0 && y >= 0 && y < height && x < static_cast<int>(rows[y].size()) ? rows[y][x] : ' ';
}

int CDrawing::countAcross(int x, int y, const char* characters) const
{
    int count = 0;
    while (std::string(characters).find(at(x + count, y)) != std::string::npos)
        ++count;
    return count;
}

int CDrawing::countDown(int x, int y, const char* characters) const
{
    int count = 0;
    while (std::string(characters).find(at(x, y + count)) != std::string::npos)
        ++count;
    return count;
}

void CDrawing::drawFragment(const CSRect& rect, int textQuality, int punctuationQuality,
    const Vtl::CArray<Vtl::CPtr<const CRasterComponent>>& components)
{
    const Vtl::CPtr<CRasterObjectInfo> info(new CRasterObjectInfo);
    for (const auto& component : components) {
        info->Add(component);
        content->RasterComponents->Add(component);
        if (textQuality < 512)
            content->NonTextComponents->Add(component);
    }
    const Vtl::CPtr<CWordFragment> fragment(new CWordFragment(rect));
    fragment->TextQuality = CQuality(textQuality);
    fragment->PunctuationQuality = CQuality(punctuationQuality);
    fragment->RasterInfo = info;
    if (textQuality >= 512) {
        fragment->KernelStart = static_cast<short>(rect.top + smallLettersTop);
        fragment->KernelEnd = rect.bottom;
    }
    content->WordFragments->Add(fragment);
}

void CDrawing::drawWord(int x, int y, int length)
{
    Vtl::CArray<Vtl::CPtr<const CRasterComponent>> letters;
    for (int i = x; i < x + length; ++i)
        letters.Add(drawLetter(CSRect(i * cell, y * cell, (i + 1) * cell, (y + 1) * cell)));
    drawFragment(CSRect(x * cell, y * cell, (x + length) * cell, (y + 1) * cell), 1024, 0, letters);
}

void CDrawing::drawPicture(int x, int y, int width, int height)
{
    const CSRect rect(x * cell, y * cell, (x + width) * cell, (y + height) * cell);
    drawFragment(rect, 0, 0, {drawSolid(rect)});
}

void CDrawing::drawSeparator(const CSRect& rect, bool isVertical)
{
    const Vtl::CPtr<const CRasterComponent> ink = drawSolid(rect);
    const Vtl::CPtr<CRasterObjectInfo> info(new CRasterObjectInfo);
    info->Add(ink);
    const Vtl::CPtr<CBlackSeparator> separator(new CBlackSeparator(rect, isVertical, CQuality::BestQuality));
    separator->RasterInfo = info;
    content->BlackSeparators[isVertical]->Add(separator);
    content->RasterComponents->Add(ink);
    content->NonTextComponents->Add(ink);
}

}

Vtl::CPtr<CPageContent> DrawPage(const std::vector<std::string>& rows)
{
    return CDrawing(rows).Draw();
}

}

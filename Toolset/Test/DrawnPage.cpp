/*
 * Turns a drawing made of characters into page content, with the objects found on the page and
 * images that agree with them. One pass over the cells collects words, separators and their ink in
 * lists; a run or block is drawn once, from the cell it begins in. The lists are then sorted into
 * the content, and the images are painted last, from the same rectangles. Ink components are
 * shared by pointer, so a run in the image is owned by the very object that the content holds.
 */
#include "Toolset/Test/DrawnPage.h"

#include "Platform/Image/ImageServices.h"
#include "Platform/Image/RunList.h"
#include "Platform/Image/Transformers.h"
#include "Platform/Vantle/Registry.h"

#include <algorithm>
#include <cctype>
#include <utility>

using namespace Velmora;
using Vtl::CPtr;

namespace Test {

namespace {

// The offsets in drawCell and smallLettersTop are laid out for a cell of this size and have to
// change with it.
constexpr int cell = 10;
constexpr int resolution = 100;
constexpr int smallLettersTop = 3;

// A frame with strokes of 2 pixels: what an O is to every measure of ink.
CPtr<const CRasterComponent> drawLetter(const CSRect& rect)
{
    const CPtr<CRasterComponent> letter = new CRasterComponent(rect);
    const int width = rect.Width(), height = rect.Height();
    letter->IsText = true;
    // A cell of 10 x 10 has 100 - 6 * 6 = 64 black pixels. Its 2 top and 2 bottom rows hold one
    // run each, the 6 between them two, which makes 2 * 10 - 4 = 16 runs; columns count alike.
    letter->BlackPixels = width * height - (width - 4) * (height - 4);
    letter->HoleCount = 1;
    letter->HorzRuns = 2 * height - 4;
    letter->VertRuns = 2 * width - 4;
    letter->MaxHorzRun = static_cast<short>(width);
    letter->MaxVertRun = static_cast<short>(height);
    return letter;
}

CPtr<const CRasterComponent> drawSolid(const CSRect& rect)
{
    const CPtr<CRasterComponent> solid = new CRasterComponent(rect);
    solid->BlackPixels = rect.Width() * rect.Height();
    solid->HorzRuns = solid->MaxVertRun = static_cast<short>(rect.Height());
    solid->VertRuns = solid->MaxHorzRun = static_cast<short>(rect.Width());
    return solid;
}

// Adds the objects as they stand on a page: by top, then left.
template<class T>
void addInOrder(Vtl::CArray<CPtr<const T>>& objects, CRectangularObjectsContainer<T>& collection)
{
    // Cells are visited row by row, but their objects begin at different heights: in ". A" the dot
    // has its top at 6 and the word at 0, so the word has to move ahead.
    std::ranges::stable_sort(
        objects, {}, [](const auto& object) { return std::pair(object->GetRect().top, object->GetRect().left); });
    for (const auto& object : objects)
        collection.Add(object);
}

// The black-and-white images of the page. Ink that touches makes one run, which belongs to its leftmost owner.
class CInkPainter {
public:
    explicit CInkPainter(int height) : rows(height) {}
    void Fill(const CSRect& rect, const CRasterComponent* owner);
    void AddImagesTo(CPageContent& content);

private:
    // Columns include their start but not their end. The owner is not kept alive here; the lists
    // of the drawing do that.
    struct CRun {
        CSInterval Columns;
        const CRasterComponent* Owner;
    };
    std::vector<std::vector<CRun>> rows;
};

void CInkPainter::Fill(const CSRect& rect, const CRasterComponent* owner)
{
    // Rows are not checked, so the rectangle has to lie on the page.
    for (int y = rect.top; y < rect.bottom; ++y)
        rows[y].push_back({{rect.left, rect.right}, owner});
}

void CInkPainter::AddImagesTo(CPageContent& content)
{
    const CSRect& page = content.GetPageRect();
    const auto image = Vtl::CreateObject<Image::IImageServices>(u"Image.ImageServices")
                           ->CreateBWImage(page.Width(), page.Height(), resolution);
    const auto writer = Vtl::CheckedCast<Image::IRLEImageWriter>(image->GetWriter());
    const CPtr<CExtendedRleImageData> data = new CExtendedRleImageData;
    for (auto& row : rows) {
        std::ranges::stable_sort(row, {}, [](const CRun& run) { return run.Columns.start; });
        Vtl::CArray<const CRasterComponent*> owners;
        CSInterval* end = writer->GetRowBuffer();
        for (const auto& [columns, owner] : row) {
            // The runs are sorted by their start, so comparing with the last one written is
            // enough. Where a horizontal separator from 0 to 30 crosses a vertical one from 14 to
            // 16, the second run is swallowed and the end stays at 30. In "#A" the first stripe of
            // the letter starts at 10, where the picture ends, and becomes part of the picture's
            // run.
            if (!owners.empty() && columns.start <= end[-1].end) {
                end[-1].end = std::max(end[-1].end, columns.end);
            } else {
                *end++ = columns;
                owners.Add(owner);
            }
        }
        *end++ = Image::EndOfRuns;
        // A row without ink is closed too, with the end mark alone and no owners, so that image
        // and data keep the same number of lines.
        writer->SetRowEnd(end);
        writer->CloseRow();
        data->AddLine(owners);
    }
    content.ExtendedImage = new CExtendedRleImage(image, data);
    Vtl::CreateObject<Image::IImageTransformer>(u"Image.BWImageTransposingTransformer")
        ->Transform(content.TransposedImage, image, nullptr, nullptr);
}

class CDrawing {
public:
    explicit CDrawing(const std::vector<std::string>& rows) : rows(rows) {}
    CPtr<CPageContent> Draw();

private:
    void drawCell(int x, int y);
    void drawFragment(const CSRect& rect, int textQuality, int punctuationQuality,
        const Vtl::CArray<CPtr<const CRasterComponent>>& components);
    void drawSeparator(const CSRect& rect, bool isVertical);
    void paintInk(CPageContent& content) const;
    char at(int x, int y) const;
    int countAcross(int x, int y, const std::string& characters) const { return countRun(x, y, 1, 0, characters); }
    int countDown(int x, int y, const std::string& characters) const { return countRun(x, y, 0, 1, characters); }
    int countRun(int x, int y, int dx, int dy, const std::string& characters) const;

    // Only a reference: the strings have to outlive the drawing.
    const std::vector<std::string>& rows;
    Vtl::CArray<CPtr<const CWordFragment>> fragments;
    Vtl::CArray<CPtr<const CBlackSeparator>> separators[2];
    Vtl::CArray<CPtr<const CRasterComponent>> ink, nonTextInk;
};

CPtr<CPageContent> CDrawing::Draw()
{
    // An empty drawing still makes a page, of one blank cell. The longest row sets the width.
    const int height = std::max(static_cast<int>(rows.size()), 1);
    int width = 1;
    for (const std::string& row : rows)
        width = std::max(width, static_cast<int>(row.size()));
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            drawCell(x, y);

    const CPtr<CPageContent> content = new CPageContent(CSRect(0, 0, width * cell, height * cell), resolution);
    addInOrder(fragments, *content->WordFragments);
    addInOrder(separators[0], *content->BlackSeparators[0]);
    addInOrder(separators[1], *content->BlackSeparators[1]);
    addInOrder(ink, *content->RasterComponents);
    addInOrder(nonTextInk, *content->NonTextComponents);
    paintInk(*content);
    return content;
}

// Draws what begins in the cell.
void CDrawing::drawCell(int x, int y)
{
    const int left = x * cell, top = y * cell;
    const char character = at(x, y);
    if (std::isalnum(static_cast<unsigned char>(character))) {
        // In "AAA BB" the first cell counts 3 and makes the word from 0 to 30; the next two count
        // 0 and draw nothing. "AAB" makes two words side by side.
        const int length = countAcross(x, y, {character});
        Vtl::CArray<CPtr<const CRasterComponent>> letters;
        for (int i = 0; i < length; ++i)
            letters.Add(drawLetter(CSRect(left + i * cell, top, left + (i + 1) * cell, top + cell)));
        if (length > 0)
            drawFragment(CSRect(left, top, left + length * cell, top + cell), 1024, 0, letters);
    } else if (character == '.') {
        const CSRect dot(left + 3, top + 6, left + 7, top + 10);
        drawFragment(dot, 64, 1024, {drawSolid(dot)});
    } else if (character == '#') {
        // Only the top left cell of a block counts more than 0 both ways; for the others the
        // rectangle is empty. The size comes from the top row and the left column alone, so a
        // block should be a full rectangle.
        const CSRect picture(left, top, left + countAcross(x, y, "#") * cell, top + countDown(x, y, "#") * cell);
        if (!picture.IsEmpty())
            drawFragment(picture, 0, 0, {drawSolid(picture)});
    }
    // A + without a neighbour on an axis belongs to the other one only.
    const int across = countAcross(x, y, "-+"), down = countDown(x, y, "|+");
    // In "-+-" the first cell counts 3 across and draws one line through the +. The + counts 1
    // down if nothing continues it there, so no vertical line is drawn. A single - is a line of
    // one cell, a single + draws nothing.
    if (across > 1 || (across == 1 && character == '-'))
        drawSeparator(CSRect(left, top + 4, left + across * cell, top + 6), false);
    if (down > 1 || (down == 1 && character == '|'))
        drawSeparator(CSRect(left + 4, top, left + 6, top + down * cell), true);
}

void CDrawing::drawFragment(const CSRect& rect, int textQuality, int punctuationQuality,
    const Vtl::CArray<CPtr<const CRasterComponent>>& components)
{
    // Separates words from marks and pictures, which get no kernel and whose ink is listed as
    // non-text too. paintInk relies on this split: it paints the non-text ink solid and hatches
    // what has a kernel, so nothing is painted twice.
    const bool isWord = textQuality >= 512;
    const CPtr<CRasterObjectInfo> info = new CRasterObjectInfo;
    for (const auto& component : components)
        info->Add(component);
    ink.AppendArray(components);
    if (!isWord)
        nonTextInk.AppendArray(components);

    const CPtr<CWordFragment> fragment = new CWordFragment(rect);
    fragment->TextQuality = CQuality(textQuality);
    fragment->PunctuationQuality = CQuality(punctuationQuality);
    fragment->RasterInfo = info;
    if (isWord) {
        fragment->KernelStart = static_cast<short>(rect.top + smallLettersTop);
        fragment->KernelEnd = rect.bottom;
    }
    fragments.Add(fragment);
}

void CDrawing::drawSeparator(const CSRect& rect, bool isVertical)
{
    const CPtr<const CRasterComponent> line = drawSolid(rect);
    const CPtr<CRasterObjectInfo> info = new CRasterObjectInfo;
    info->Add(line);
    ink.Add(line);
    nonTextInk.Add(line);

    const CPtr<CBlackSeparator> separator = new CBlackSeparator(rect, isVertical, CQuality::BestQuality);
    separator->RasterInfo = info;
    separators[isVertical].Add(separator);
}

// The frames of letters would touch those of the next row and make one line with them, so words are hatched instead.
void CDrawing::paintInk(CPageContent& content) const
{
    CInkPainter painter(content.GetPageRect().Height());
    for (const auto& solid : nonTextInk)
        painter.Fill(solid->GetRect(), solid);
    for (const auto& word : fragments) {
        if (!word->HasKernel())
            continue;
        // A letter from 0 to 10 blackens the columns 0, 2, 4, 6 and 8. Column 9 stays white, so
        // the next letter, from 10, starts a run of its own and keeps its ownership. Above the
        // kernel 3 rows stay white, which parts the word from one in the row above.
        for (const auto& letter : word->RasterInfo->Components)
            for (int x = letter->GetRect().left; x < letter->GetRect().right; x += 2)
                painter.Fill(CSRect(x, word->KernelStart, x + 1, word->KernelEnd), letter);
    }
    painter.AddImagesTo(content);
}

// Blank outside the drawing.
char CDrawing::at(int x, int y) const
{
    const bool isInside = 0 <= y && y < static_cast<int>(rows.size()) && 0 <= x && x < static_cast<int>(rows[y].size());
    return isInside ? rows[y][x] : ' ';
}

// The length of the run of these characters that begins in the cell; 0: none does.
int CDrawing::countRun(int x, int y, int dx, int dy, const std::string& characters) const
{
    // A cell whose predecessor belongs to the run too gives 0, which is how each run is drawn
    // once. The loop ends at the edge of the drawing because at() gives a blank there, so the
    // characters must not include a blank.
    const auto belongs = [&](int i) { return characters.find(at(x + i * dx, y + i * dy)) != std::string::npos; };
    int length = 0;
    while (!belongs(-1) && belongs(length))
        ++length;
    return length;
}

}

CPtr<CPageContent> DrawPage(const std::vector<std::string>& rows)
{
    return CDrawing(rows).Draw();
}

}

#include "Platform/Document/ObjectsExtraction.h"
#include "Platform/Document/Services.h"
#include "Platform/Document/Src/PageObjects/Levels.h"
#include "Platform/Language/LanguageGroup.h"
#include "Platform/Vantle/Registry.h"

namespace Velmora {

static const Vtl::CClassRegistrar<IPageServices> registrar(u"Velmora.PageServices");

static constexpr int minWordQuality = 512;

// Words that the region touches, without marks, drawings and blots.
static CWords findWords(const CWordFragments& fragments, const Image::IRegion& region)
{
    CWords words;
    fragments.GetMap().GetObjectsInRect(CSRect(region.GetBoundingRect()), words);
    std::erase_if(words, [&](const CWordFragment* word) {
        return word->TextQuality < minWordQuality || !region.IntersectsRect(word->GetRect());
    });
    return words;
}

bool IPageServices::IsSourceDocument(const CPageContent& content) const
{
    return !content.TextLayerFragments[0]->IsEmpty() || !content.TextLayerFragments[1]->IsEmpty();
}

bool IPageServices::IsInverted(const Image::IRegion& region, const CPageContent& content) const
{
    long long lightInk = 0, darkInk = 0;
    for (const CWordFragments* fragments : {&*content.WordFragments, &*content.VertWordFragments})
        for (const CWordFragment* word : findWords(*fragments, region))
            if (word->RasterInfo)
                (word->IsInverted ? lightInk : darkInk) += word->RasterInfo->BlackPixels;
    return lightInk > darkInk;
}

// Calls detect(cell, region) for every cell of a table, with its region in the coordinates of the page.
template<class TDetect>
static void detectForCells(const Corvaine::IPageObjects& page, Corvaine::ITableBlock& table, const TDetect& detect)
{
    const Vtl::CRect rect = table.Region->GetBoundingRect();
    const auto addSides = [](Vtl::CArray<int> separators, int first, int last) {
        separators.insert(separators.begin(), first);
        separators.push_back(last);
        return separators;
    };
    const Vtl::CArray<int> columns = addSides(table.VerticalSeparators, rect.left, rect.right);
    const Vtl::CArray<int> rows = addSides(table.HorizontalSeparators, rect.top, rect.bottom);
    for (Corvaine::CTableCell& cell : table.Cells) {
        const auto region = Image::CreateRegion({columns[cell.Column], rows[cell.Row],
            columns[cell.Column + cell.ColumnCount], rows[cell.Row + cell.RowCount]});
        page.ConvertToPage(*region);
        detect(cell, *region);
    }
}

void IPageServices::DetectCellsInversion(const Corvaine::IPageObjects& page, Corvaine::ITableBlock& table) const
{
    detectForCells(page, table, [&](Corvaine::CTableCell& cell, const Image::IRegion& region) {
        cell.Inverted = IsInverted(region, *page.GetContent());
    });
}

// How well the letters of a vertical line agree on one of their sides: the weight of those that do.
static int measureAgreement(const Vtl::CArray<CSRect>& letters, int16_t CSRect::*side)
{
    std::vector<int> widths;
    for (const CSRect& letter : letters)
        widths.push_back(letter.Width());
    const int width = FindMedian(widths);

    std::vector<CWeightedValue> sides;
    for (const CSRect& letter : letters)
        if (2 * letter.Width() >= width)
            sides.push_back({letter.*side, std::min(letter.Height(), 2 * letter.Width())});
    std::ranges::sort(sides);
    return PageObjects::FindLevel(sides, std::max(1, Vtl::Round(0.12 * width))).Weight;
}

// Letters agree best on their base line. In text read downwards it lies on their left, in text read upwards on their
// right. Capitals alone don't tell: notes in a margin mostly read upwards.
static Corvaine::TRotationType detectVerticalTextRotation(const Image::IRegion& region, const CPageContent& content)
{
    CWords words;
    const Vtl::CPtr<CWordFragments> fragments = content.GetVertWordFragments(region);
    for (const auto& fragment : *fragments)
        words.push_back(fragment);

    int leftAgreement = 0, rightAgreement = 0;
    const Vtl::CPtr<CLineFragments> lines = IObjectsExtraction().BuildLines(words, {});
    for (const auto& line : *lines) {
        Vtl::CArray<CSRect> letters;
        for (const auto& word : line->GetWordFragments())
            if (word->RasterInfo)
                for (const auto& component : word->RasterInfo->Components)
                    letters.push_back(component->GetRect());
        if (!letters.empty()) {
            leftAgreement += measureAgreement(letters, &CSRect::left);
            rightAgreement += measureAgreement(letters, &CSRect::right);
        }
    }
    return 20 * leftAgreement > 21 * rightAgreement ? Corvaine::RT_Clockwise : Corvaine::RT_CounterClockwise;
}

static bool isHieroglyphic(const Corvaine::IPageObjects& page)
{
    return Glossaro::IsHieroglyphicLanguageGroup(page.GetLanguageInfo()->GetLanguageGroup());
}

void IPageServices::DetectCellsOrientation(const Corvaine::IPageObjects& page, Corvaine::ITableBlock& table) const
{
    const CPageContent& content = *page.GetContent();
    const bool canBeTurned = !isHieroglyphic(page); // those letters stand upright in columns, too
    detectForCells(page, table, [&](Corvaine::CTableCell& cell, const Image::IRegion& region) {
        const auto measureWords = [&](const CWordFragments& fragments) {
            long long area = 0;
            for (const CWordFragment* word : findWords(fragments, region))
                area += region.GetAreaInRect(word->GetRect());
            return area;
        };
        const bool isVertical = measureWords(*content.VertWordFragments) > measureWords(*content.WordFragments);
        cell.Rotation = isVertical && canBeTurned ? detectVerticalTextRotation(region, content) : Corvaine::RT_None;
    });
}

void IPageServices::DetectTextBlockOrientation(const Corvaine::IPageObjects& page, Corvaine::ITextBlock& block) const
{
    if (isHieroglyphic(page)) {
        block.TextOrientation->Rotation = Corvaine::RT_None;
        block.TextOrientation->Direction = 1;
        return;
    }
    const auto region = block.Region->Clone();
    page.ConvertToPage(*region);
    block.TextOrientation->Rotation = detectVerticalTextRotation(*region, *page.GetContent());
}

// The widest stretch without words that reaches into the middle fifth of the page; empty if there is none.
static CSInterval findGutter(const CPageContent& content)
{
    Vtl::CArray<CSInterval> words;
    for (const auto& word : *content.WordFragments)
        if (word->TextQuality >= minWordQuality)
            words.push_back({word->GetRect().left, word->GetRect().right});
    std::ranges::sort(words, {}, &CSInterval::start);

    const int width = content.GetPageRect().Width();
    CSInterval gutter;
    int end = words.empty() ? 0 : words.front().end; // of the words so far
    for (const CSInterval& word : words) {
        const bool isInMiddle = 5 * word.start > 2 * width && 5 * end < 3 * width;
        if (isInMiddle && word.start - end > gutter.Length())
            gutter = CSInterval(end, word.start);
        end = std::max<int>(end, word.end);
    }
    return gutter;
}

// Two inner margins make a wide gutter, columns of one page a narrow one.
Vtl::CPtr<CDoublePageSplit> IPageServices::DetectDoublePageSplit(const Corvaine::IPageObjects& page) const
{
    const CPageContent& content = *page.GetContent();
    const CSRect& pageRect = content.GetPageRect();
    if (5 * pageRect.Width() < 6 * pageRect.Height())
        return nullptr;
    const CSInterval gutter = findGutter(content);
    const int points = 72 * gutter.Length(); // times the resolution
    const int resolution = content.GetResolution();
    if (points < 36 * resolution)
        return nullptr;
    const Vtl::CPtr<CDoublePageSplit> split(new CDoublePageSplit);
    split->GutterLeft = gutter.start;
    split->GutterRight = gutter.end;
    split->Quality = QualityOfRatio(std::min(points, 48 * resolution), 48 * resolution);
    return split;
}

void IPageServices::GetPageRects(
    const CDoublePageSplit& split, const Vtl::CRect& rect, Vtl::CRect& left, Vtl::CRect& right) const
{
    const int middle = std::clamp((split.GutterLeft + split.GutterRight) / 2, rect.left, rect.right);
    left = {rect.left, rect.top, middle, rect.bottom};
    right = {middle, rect.top, rect.right, rect.bottom};
}

bool IPageServices::IsLeftPageFirst(const Corvaine::ITextOrientation& left, const Corvaine::ITextOrientation& right,
    const Corvaine::ILanguageInfo& languages) const
{
    const bool areColumns = left.Direction == 1 && right.Direction == 1; // read from right to left
    return !areColumns && !Glossaro::IsRtlScript(languages.GetLanguageGroup());
}

}

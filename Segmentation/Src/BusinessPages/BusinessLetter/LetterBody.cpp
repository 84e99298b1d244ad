// The lines of the page are joined to blocks. The body are those that begin near the left margin and are nearly as wide
// as the longest of them. A page with many single lines or paragraphs is no letter.

#include "BusinessPages/BusinessLetter/LetterBody.h"

#include "BusinessPages/BusinessLetter/LetterBodyBlocks.h"
#include "Lines/LineMeasures.h"
#include "Lines/LinesExtractor.h"
#include "Text/Paragraphs/ParagraphsBuilder.h"
#include "Toolset/Src/Geometry/RectOrders.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Statistics.h"

namespace Velmora {

namespace {

// Not cut by gaps as wide as those between columns.
bool isRunningText(const CLineDocumentModelObject& line)
{
    constexpr CQuality minQuality(819);
    const int height = line.GetHeight();
    return line.GetQuality() * CalculateDescendingQuality(line.GetMaxSpace(), 5 * height, 10 * height) >= minQuality;
}

CLetterLines extractLines(const CDocumentModelContext& context)
{
    const Corvaine::IPageObjects& page = *context.PageObjects;
    CExtractedLines extracted = CLinesExtractor(
        *context.GetRegion(), page, {.IsRotatedImage = context.Has(AF_RotatedImage), .SkipDropCaps = true})
                                    .Extract();
    CLetterLines lines;
    const auto rejected =
        std::ranges::stable_partition(extracted.Lines, [](const auto& line) { return isRunningText(*line); });
    lines.Rejected.assign(rejected.begin(), rejected.end());
    extracted.Lines.erase(rejected.begin(), rejected.end());
    if (!extracted.Lines.empty()) {
        lines.Paragraphs = CParagraphsBuilder(page).BuildParagraphs(extracted).Paragraphs;
        lines.Good = std::move(extracted.Lines);
        lines.Leftovers = std::move(extracted.LeftoverFragments);
    }
    return lines;
}

// What stands for itself: paragraphs, and the lines of those that are hardly any.
Vtl::CArray<CSRect> collectItems(const CParagraphs& paragraphs)
{
    Vtl::CArray<CSRect> items;
    for (const auto& paragraph : paragraphs) {
        if (paragraph->GetQuality() >= MinLetterParagraphQuality) {
            items.Add(paragraph->GetRect());
        } else {
            for (const auto& line : paragraph->GetLines())
                items.Add(line->GetRect());
        }
    }
    return items;
}

// The place where most of the height of all items begins.
int findLeftMargin(const Vtl::CArray<CSRect>& items)
{
    Vtl::CArray<CWeightedValue> lefts;
    for (const CSRect& rect : items)
        lefts.Add({rect.left, rect.Height()});
    return GetWeightedMedian(std::move(lefts));
}

int measureInkDensity(const CLineObjects& lines)
{
    constexpr int usualDensity = 512;
    Vtl::CArray<int> densities;
    for (const auto& line : lines) {
        for (const auto& word : line->GetFragments()) {
            const long long area = GetArea(word->GetRect());
            if (word->RasterInfo && area > 0)
                densities.Add(static_cast<int>(Vtl::RoundDiv(1024LL * word->RasterInfo->BlackPixels, area)));
        }
    }
    return densities.empty() ? usualDensity : GetMedian(std::move(densities));
}

// Short blocks count only if they are as wide as the usual line of the long ones.
Vtl::CArray<CSRect> selectBody(CLetterBodyBlocks blocks, int leftMargin, int lineHeight)
{
    constexpr int minLinesCount = 3;
    std::erase_if(blocks, [&](const CLetterBodyBlock& block) {
        return !block.IsText || std::abs(block.Rect.left - leftMargin) > 16 * lineHeight;
    });
    if (blocks.empty())
        return {};
    const auto longest = std::ranges::max_element(blocks, {}, &CLetterBodyBlock::LinesCount);
    const int longestWidth = longest->Rect.Width();
    const int minLongWidth = std::max(longestWidth - 16 * lineHeight, longestWidth * 3 / 4);
    const auto isLong = [&](const CLetterBodyBlock& block) {
        return block.LinesCount >= minLinesCount && (&block == &*longest || block.Rect.Width() >= minLongWidth);
    };

    Vtl::CArray<CWeightedValue> widths;
    for (const CLetterBodyBlock& block : blocks) {
        if (isLong(block))
            widths.Add({block.Rect.Width(), block.LinesCount});
    }
    if (widths.empty())
        return {};
    const int width = GetWeightedMedian(std::move(widths));
    const int minShortWidth = std::max(width * 3 / 4, width - 8 * lineHeight);

    Vtl::CArray<CSRect> rects;
    for (const CLetterBodyBlock& block : blocks) {
        if (isLong(block) || block.Rect.Width() >= minShortWidth)
            rects.Add(block.Rect);
    }
    Vtl::QuickSort(rects, ByTop);
    return rects;
}

}

std::optional<CLetterBody> FindLetterBody(const CDocumentModelContext& context)
{
    constexpr int maxItems = 25;
    const CLetterLines lines = extractLines(context);
    const Vtl::CArray<CSRect> items = collectItems(lines.Paragraphs);
    if (items.empty() || items.Size() > maxItems)
        return {};
    const int lineHeight = GetMedianLineHeight(lines.Good);
    const Vtl::CArray<CSRect> rects = selectBody(BuildLetterBodyBlocks(lines), findLeftMargin(items), lineHeight);
    if (rects.empty())
        return {};
    return CLetterBody{rects, lineHeight, measureInkDensity(lines.Good)};
}

}

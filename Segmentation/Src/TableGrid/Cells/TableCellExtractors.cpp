/*
 * Reads the contents of a cell rectangle straight from the page: text lines built from the words
 * in it, and picture rectangles put together from fragments. Both extractors compute an answer on
 * the first request for a rectangle and keep it in a map, so later changes of the page content
 * don't show in answers already given. Lines pass through a word filter, line building, and a
 * check of quality and position; pictures are only filtered, widened and joined.
 */
#include "TableGrid/Cells/TableCellExtractors.h"

#include "Platform/Document/ObjectsExtraction.h"
#include "Platform/Language/LanguageGroup.h"
#include "Platform/Vantle/Registry.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"

#include <ranges>

namespace Velmora {

namespace {

// At least half of the word, in both directions.
bool liesMostlyIn(const CSRect& cellRect, const CSRect& wordRect)
{
    // Doubling instead of halving keeps odd sizes exact: a word 15 pixels wide needs an overlap of
    // 8, since 2 * 7 is less than 15.
    return 2 * GetHorzOverlap(wordRect, cellRect) >= wordRect.Width() &&
           2 * GetVertOverlap(wordRect, cellRect) >= wordRect.Height();
}

// A solid bar in a row of dots is one of them, and no text.
bool isDashOfDottedSeparator(const CWordFragment& word, const CPageContent& content)
{
    if (word.RasterInfo == nullptr)
        return false;
    const CRasterObjectInfo& ink = *word.RasterInfo;
    const CSRect& rect = word.GetRect();
    const int width = rect.Width(), height = rect.Height();
    // The bar must be clearly wider than high, at least half black, and have about one vertical
    // run per pixel column. At 30 by 10 pixels that means 150 black pixels or more, fewer than 40
    // horizontal runs and 27 to 33 vertical ones. Even then it counts as a dash only if a dotted
    // separator lies in the same strip.
    return 3 * height <= 2 * width && GetArea(rect) <= 2LL * ink.BlackPixels && ink.HorzRuns < 4 * height &&
           9 * width <= 10 * ink.VertRuns && 10 * ink.VertRuns <= 11 * width &&
           !CollectObjectsInHorzStrip(*content.DottedSeparators[false], rect.top, rect.bottom).empty();
}

CWords collectWords(const CPageContent& content, const CSRect& cellRect, bool allowVerticalText)
{
    CWords words = CollectObjectsInRect(*content.WordFragments, cellRect);
    // Vertical words are taken in addition to the horizontal ones, and only for cells higher than
    // wide, so both readings of the same ink can be present.
    if (allowVerticalText && cellRect.Width() < cellRect.Height())
        words.AppendArray(CollectObjectsInRect(*content.VertWordFragments, cellRect));
    std::erase_if(words, [&](const CWordFragment* word) {
        return !liesMostlyIn(cellRect, word->GetRect()) || isDashOfDottedSeparator(*word, content);
    });
    return words;
}

// The thickness of the line, less for short and for doubtful text.
int calculateWeight(const CLineFragment& line, int textHeight)
{
    // Length counts up to the text height; beyond that a longer line gains nothing, and thickness
    // and the two qualities decide.
    const int length = GetExtentAlong(line.GetRect(), line.IsVertical).Length();
    const CQuality quality = CalculateAscendingQuality(length, 0, textHeight) * line.GetTextQuality() *
                             line.GetWordFragmentsPositionQuality();
    return InterpolateByQuality(0, GetExtentAcross(line.GetRect(), line.IsVertical).Length(), quality);
}

}

CTableCellLinesExtractor::CTableCellLinesExtractor(const CPagePtr& page, int textHeight, bool allowVerticalText)
    : page(page), textHeight(textHeight), allowVerticalText(allowVerticalText)
{
    Vtl::CheckInternal(page != nullptr);
}

const Vtl::CPtr<const CLineFragments>& CTableCellLinesExtractor::GetCellLines(const CSRect& cellRect) const
{
    Vtl::CheckInternal(textHeight >= 1);
    auto& lines = answers.GetOrCreate(cellRect);
    // Null marks a rectangle not read yet. extractLines returns a list even when it finds no line,
    // so an empty cell is not read again.
    if (lines == nullptr)
        lines = extractLines(cellRect);
    return lines;
}

Vtl::CPtr<const CLineFragments> CTableCellLinesExtractor::extractLines(const CSRect& cellRect) const
{
    const bool isHieroglyphic = Glossaro::IsHieroglyphicLanguageGroup(page->GetLanguageInfo()->GetLanguageGroup());
    const CLinesParams params{.MaxGap = isHieroglyphic ? Vtl::rational(3, 2) : 1};
    const Vtl::CPtr<CLineFragments> all =
        Vtl::CreateObject<IObjectsExtraction>(u"Velmora.ObjectsExtraction")
            ->BuildLines(collectWords(*page->GetContent(), cellRect, allowVerticalText), {}, params);

    // Lines that only touch the rim of the cell are left out, as they may belong to a neighbour.
    // The quarter keeps small cells from shrinking to nothing: a width of 40 at a text height of
    // 24 loses 10 on each side and keeps 20.
    const CSRect inner = Inflated(
        cellRect, -std::min(cellRect.Width() / 4, textHeight / 2), -std::min(cellRect.Height() / 4, textHeight / 2));
    const auto isGood = [&](const CLineFragment& line) {
        return line.GetTextQuality() > 340 && Intersects(line.GetRect(), inner);
    };
    int weights[2] = {}; // by isVertical
    for (const auto& line : *all) {
        if (isGood(*line))
            weights[line->IsVertical] += calculateWeight(*line, textHeight);
    }
    const bool isVertical = weights[false] < 2 * std::max(textHeight, weights[true]);

    const Vtl::CPtr<CLineFragments> lines = new CLineFragments;
    for (const auto& line : *all) {
        if (line->IsVertical == isVertical && isGood(*line))
            lines->Add(line);
    }
    return lines;
}

const Vtl::CArray<CSRect>& CTableCellPicturesExtractor::GetCellPictures(const CSRect& cellRect) const
{
    auto& pictures = answers.GetOrCreate(cellRect);
    // The optional tells a cell without pictures, whose array is empty, from one not asked for
    // yet.
    if (!pictures)
        pictures = extractPictures(cellRect);
    return *pictures;
}

Vtl::CArray<CSRect> CTableCellPicturesExtractor::extractPictures(const CSRect& cellRect) const
{
    const CPageContent& content = *page->GetContent();
    const int margin = PointsToPixels(1, content.GetResolution());
    auto fragments = CollectObjectsInRect(*content.PictureFragments, cellRect);
    Vtl::QuickSort(fragments, ByTop);
    Vtl::CArray<CSRect> pictures; // from the lowest to the highest
    for (const CWordFragment* fragment : fragments | std::views::reverse) {
        // The test uses the fragment before it is widened, so a returned rectangle can reach past
        // the cell by the margin.
        if (!Contains(cellRect, fragment->GetRect()))
            continue;
        const CSRect rect = Inflated(fragment->GetRect(), margin, margin);
        // Widening comes before this test so that strips with a small gap meet: with a margin of
        // 2, rows 0 to 50 and 51 to 100 become -2 to 52 and 49 to 102. Only the last picture is
        // compared, which is why the fragments are sorted first.
        if (!pictures.empty() && Intersects(pictures.back(), rect))
            pictures.back() |= rect;
        else
            pictures.Add(rect);
    }
    return pictures;
}

}

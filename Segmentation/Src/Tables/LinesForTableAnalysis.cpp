// Words that are likely text make the lines. Whatever may part columns stands between them: drawn lines, white
// separators and the borders of dark zones. Lines that can't be text of a cell, for their shape, are dropped: each
// would pretend rows or close a gap between columns.
//
// In source documents vertical text comes in single letters. Those that stand below each other show where it is, and
// what reads as vertical words there replaces the horizontal ones.

#include "Tables/LinesForTableAnalysis.h"

#include "Platform/Language/LanguageGroup.h"
#include "Platform/Vantle/Registry.h"
#include "TableGrid/TableText.h"
#include "Toolset/Src/AbstractObjectBuilder.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Geometry/RectOrders.h"
#include "Toolset/Src/Images/InkGrowth.h"
#include "Toolset/Src/Images/Regions.h"
#include "Toolset/Src/Numbers/Units.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

namespace Velmora {

namespace {

bool isSourceText(const Corvaine::IPageObjects& page)
{
    return page.GetLanguageInfo()->TextType == Corvaine::TT_Source;
}

bool isSpecialLanguage(const Corvaine::IPageObjects& page)
{
    return Glossaro::IsSpecialLanguageGroup(page.GetLanguageInfo()->GetLanguageGroup());
}

// Vertical words

// Joins letters, or parts of words, that stand below each other.
class CVertCrudeXWordBuilder final : public CAbstractObjectBuilder<CSRect> {
private:
    // Parts must come from top to bottom, because growth looks only forward.
    void Prepare(Vtl::CArray<CSRect>& words) const override { Vtl::QuickSort(words, ByTop); }
    bool IsInForwardReach(const CSRect& grown, const CSRect& next) const override
    {
        // TryMerge allows a gap of at most the smaller width, which is never more than the grown
        // one, so this reach misses no candidate.
        return next.top <= grown.bottom + grown.Width();
    }
    bool IsInBackwardReach(const CSRect&, const CSRect&) const override { return false; }
    bool TryMerge(CSRect& grown, CSRect& candidate) const override
    {
        const int minWidth = std::min(grown.Width(), candidate.Width());
        const int maxWidth = std::max(grown.Width(), candidate.Width());
        const int overlap = GetHorzOverlap(grown, candidate);
        // For widths 20 and 12, the overlap must be at least 8 and the gap at most 12. A part 25
        // wide isn't joined with one of 12, as it is more than twice as wide.
        if (overlap < 1 || 3 * overlap < 2 * minWidth || GetVertGap(grown, candidate) > minWidth ||
            maxWidth > 2 * minWidth)
            return false;
        grown |= candidate;
        return true;
    }
};

// Takes the vertical parts of the text layer, joins those below each other into areas, and asks
// the page for the vertical words in these areas.
CWords collectVerticalWords(const Image::IRegion& region, const CPageContent& content)
{
    const CSRect rect = GetRegionRect(region);
    Vtl::CArray<CSRect> parts;
    for (const CWordFragment* part : CollectObjectsInside(*content.TextLayerFragments[true], rect, region))
        parts.Add(GrowByInk(part->GetRect(), *content.RasterComponents));
    if (parts.empty())
        return {};
    const CRegionPtr verticalText = CreateRegionFromSRects(CVertCrudeXWordBuilder().Build(std::move(parts)));
    CWords words = CollectObjectsInRect(*content.GetVertWordFragments(*verticalText), rect);
    // A word must lie wholly inside, since collectWords later drops the horizontal words it
    // covers.
    std::erase_if(words, [&](const CWordFragment* word) {
        return !Contains(rect, word->GetRect()) || !verticalText->ContainsRect(word->GetRect());
    });
    return words;
}

// Words

bool mayBeText(const CWordFragment& word, bool isSpecialLanguage)
{
    constexpr CQuality minMarkQuality(128);
    const CQuality poor(isSpecialLanguage ? 307 : 319), good(isSpecialLanguage ? 512 : 522);
    if (word.PunctuationQuality >= minMarkQuality || word.TextQuality >= good)
        return true;
    if (word.TextQuality < poor)
        return false;
    const int width = word.GetRect().Width(), height = word.GetRect().Height();
    // Between the two limits the shape decides. Without raster data only a wide word passes, such
    // as 100 by 20.
    if (word.RasterInfo == nullptr)
        return width >= 5 * height;
    // About one run per pixel row and a height over 3.5 times the width mean a single upright
    // stroke: 10 wide and 40 high with up to 42 runs is dropped. A letter with two stems has more
    // runs.
    const bool isUprightStroke = 2 * height > 7 * width && word.RasterInfo->HorzRuns <= height + 2;
    return !isUprightStroke;
}

bool liesInRegion(const Image::IRegion& region, const CWordFragment& word, bool useKernel)
{
    // With kernels, only the kernel must lie in the region, so the rest of the word may stick out.
    return useKernel && word.HasKernel() ? region.ContainsRect(word.GetKernelRect()) : RegionContains(region, word);
}

CWords collectWords(const Image::IRegion& region, const Corvaine::IPageObjects& page, bool useKernels)
{
    const CPageContent& content = *page.GetContent();
    const CWords verticalWords = collectVerticalWords(region, content);
    // The map answers with indices, which are used on verticalWords, so the words go in in the
    // same order and none is left out.
    CRectangularAreasMapBody verticalWordsMap;
    for (const CWordFragment* word : verticalWords)
        verticalWordsMap.AddObject(word);
    const auto isPartOfVerticalWord = [&](const CSRect& rect) {
        return std::ranges::any_of(verticalWordsMap.FindOverlapping(rect),
            [&](int index) { return Contains(verticalWords[index]->GetRect(), rect); });
    };

    CWords words = CollectObjectsInRect(*content.WordFragments, GetRegionRect(region));
    std::erase_if(words, [&, isSpecial = isSpecialLanguage(page)](const CWordFragment* word) {
        return !mayBeText(*word, isSpecial) || !liesInRegion(region, *word, useKernels) ||
               isPartOfVerticalWord(word->GetRect());
    });
    // Only after the filter: each vertical word lies within itself and would be dropped as its own
    // part.
    words.AppendArray(verticalWords);
    return words;
}

// Lines

Vtl::CArray<CRectangularArea> collectZoneBorders(const Image::IRegion& region, const CInvertedZones& zones)
{
    Vtl::CArray<CSRect> horizontal, vertical;
    for (const CInvertedZone* zone : CollectObjectsInRect(zones, GetRegionRect(region))) {
        if (RegionIntersects(region, *zone))
            zone->GetBorderRects(horizontal, vertical);
    }
    Vtl::CArray<CRectangularArea> borders;
    for (const auto& rects : {horizontal, vertical}) {
        for (const CSRect& rect : rects) {
            // A zone can meet the region while some of its borders lie outside.
            if (region.IntersectsRect(rect))
                borders.Add(CRectangularArea(rect));
        }
    }
    return borders;
}

Vtl::CPtr<CLineFragments> extractLines(
    const CWords& words, const Image::IRegion& region, const Corvaine::IPageObjects& page)
{
    const CPageContent& content = *page.GetContent();
    CObstacles obstacles;
    for (const CSeparatorVariant separator :
        CollectSeparatorVariantsInRect(content, GetRegionRect(region), /*isVertical*/ true, SK_Visible | SK_White)) {
        if (RegionIntersects(region, separator.GetSeparator()))
            obstacles.Add(&separator.GetSeparator());
    }
    // The obstacles keep pointers to these borders, so the array must stay alive and unchanged
    // until BuildLines returns.
    const Vtl::CArray<CRectangularArea> zoneBorders = collectZoneBorders(region, *content.InvertedZones);
    for (const CRectangularArea& border : zoneBorders)
        obstacles.Add(&border);

    const Vtl::rational maxGap = isSourceText(page) ? Vtl::rational(1, 2) : Vtl::rational(3, 4);
    return Vtl::CreateObject<IObjectsExtraction>(u"Velmora.ObjectsExtraction")
        ->BuildLines(words, obstacles, {.MaxGap = maxGap, .MaxShift = {3, 5}});
}

// By which the thickness of lines is judged; -1: unknown.
int calculateTextHeight(const CLineFragments& lines, const Image::IRegion& region, const Corvaine::IPageObjects& page)
{
    constexpr int minLineHeightInPoints = 4;
    // A copy of the list, so that the caller's lines stay complete; those that reach out of the
    // region don't count for the height.
    CLines inside(lines.begin(), lines.end());
    std::erase_if(inside, [&](const CLineFragment* line) { return !region.ContainsRect(line->GetRect()); });
    // Kernel heights serve source text only; where they give -1, the mean line height steps in.
    const int kernelHeight = isSourceText(page) ? CalculateMedianKernelHeight(inside) : -1;
    return kernelHeight != -1 ? kernelHeight
                              : CalculateMeanLineHeight(
                                    inside, PointsToPixels(minLineHeightInPoints, page.GetContent()->GetResolution()));
}

// Tells lines that no table should be built on.
class CMisleadingLineTest {
public:
    // The member isSourceText hides the function of that name, so the call has to be qualified.
    CMisleadingLineTest(int textHeight, const Corvaine::IPageObjects& page)
        : textHeight(textHeight),
          minLength(PointsToPixels(2, page.GetContent()->GetResolution())),
          isSourceText(Velmora::isSourceText(page)),
          goodTextQuality(isSpecialLanguage(page) ? 682 : 866)
    {
    }

    // Length runs along the line and thickness across it, so vertical lines are judged like
    // horizontal ones.
    bool operator()(const CLineFragment& line) const
    {
        const int length = GetExtentAlong(line.GetRect(), line.IsVertical).Length();
        const int thickness = GetExtentAcross(line.GetRect(), line.IsVertical).Length();
        return length < minLength || (!isSourceText && isCrowded(line, length, thickness)) ||
               (textHeight != -1 && isTooThick(line, length, thickness));
    }

private:
    bool isCrowded(const CLineFragment& line, int length, int thickness) const
    {
        const int wordsCount = line.GetWordFragments().Size();
        return wordsCount >= 3 && (4 * length < wordsCount * textHeight || 3 * thickness > 4 * length);
    }
    bool isTooThick(const CLineFragment& line, int length, int thickness) const
    {
        // Good text stays however thick it is, and so does a sure mark in source text.
        if (line.GetTextQuality() > goodTextQuality || (isSourceText && isSureMark(line)))
            return false;
        // With a text height of 20, a line over 60 thick goes, or over 80 in source text. From 31
        // on it goes if its length is under two thirds of its thickness: 45 thick and 29 long
        // goes, 30 long stays.
        return thickness > (isSourceText ? 4 : 3) * textHeight ||
               (thickness > 3 * textHeight / 2 && 3 * length < 2 * thickness);
    }
    static bool isSureMark(const CLineFragment& line)
    {
        return line.GetWordFragments().Size() == 1 &&
               line.GetWordFragments()[0]->PunctuationQuality == CQuality::BestQuality;
    }

    const int textHeight, minLength;
    const bool isSourceText;
    const CQuality goodTextQuality;
};

Vtl::CPtr<CLineFragments> buildLines(
    const CWords& words, const Image::IRegion& region, const Corvaine::IPageObjects& page)
{
    const Vtl::CPtr<CLineFragments> extracted = extractLines(words, region, page);
    // Must come before the text height is calculated, which measures these kernels.
    if (isSourceText(page) && !page.HasSourceObjects()) {
        const bool isHieroglyphic = Glossaro::IsHieroglyphicLanguageGroup(page.GetLanguageInfo()->GetLanguageGroup());
        for (const auto& line : *extracted)
            line->CalculateKernelByLetters(isHieroglyphic, true, line->KernelStart, line->KernelEnd);
    }

    // The height comes from the extracted lines before any is dropped, because the test itself
    // depends on it.
    const CMisleadingLineTest isMisleading(calculateTextHeight(*extracted, region, page), page);
    const Vtl::CPtr<CLineFragments> lines = new CLineFragments;
    for (const auto& line : *extracted) {
        if (!isMisleading(*line))
            lines->Add(line);
    }
    return lines;
}

}

Vtl::CPtr<CLineFragments> BuildLinesForTableAnalysis(const Image::IRegion& region, const CPagePtr& page)
{
    return buildLines(collectWords(region, *page, /*useKernels*/ false), region, *page);
}

Vtl::CPtr<CLineFragments> BuildLinesAndFitRegion(Image::IRegion& region, const CPagePtr& page)
{
    const CWords words = collectWords(region, *page, /*useKernels*/ true);
    // Without words there is no rectangle to shrink to. The region shrinks before the lines are
    // built, so separators and zones that lie outside the words no longer act as obstacles.
    if (!words.empty())
        region.IntersectWithRect(GetBoundingRect(words));
    return buildLines(words, region, *page);
}

}

/*
 * Lowers the quality of titles by the words found where only titles should be. Headers and footers
 * are judged in one call, over the part of the region that neither they nor the rest take up. For
 * side titles an object measures the letters and looks for line numbers once, when it is
 * constructed, and can then be asked about different rows. Both ways begin with the best quality
 * and multiply in a factor for each word that counts.
 */
#include "RunningTitles/RunningTitlesIsolation.h"

#include "Platform/Vantle/Registry.h"
#include "Platform/Vantle/Sort.h"
#include "RunningTitles/Hypotheses/ObjectSizeQuality.h"
#include "RunningTitles/Hypotheses/VerticalRunningTitleHypothesesFinder.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Geometry/RectOrders.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

// Looks for vertical words in a copy of the context narrowed to the rectangle. The result is at
// least 1, so that ramps which end at it keep some width.
int measureVerticalText(const CDocumentModelContext& context, const CSRect& rect)
{
    CDocumentModelContext place = context;
    place.SetRegion(Image::CreateRegion(rect));
    const CWords words = CVerticalRunningTitleHypothesesFinder(place).CollectVerticalWords();
    return std::max(Vtl::CreateObject<IObjectsExtraction>(u"Velmora.ObjectsExtraction")->EstimateTextHeight(words), 1);
}

// How far the word reaches into the rectangle; the best from so many pixels on, both ways.
CQuality calculateOverlapQuality(const CSRect& word, const CSRect& rect, int enough)
{
    return CalculateAscendingQuality(GetVertOverlap(word, rect), 0, enough) *
           CalculateAscendingQuality(GetHorzOverlap(word, rect), 0, enough);
}

}

CQuality CalculateHeadersAndFootersIsolation(const CDocumentModelContext& context, const Image::IRegion& rest,
    const CReadTitles& headers, const CReadTitles& footers)
{
    // A copy is cut down here, since the region of the context must stay whole.
    const CRegionPtr between = context.GetRegion()->Clone();
    between->Subtract(rest);
    for (const auto* titles : {&headers, &footers})
        for (const auto& title : *titles)
            between->SubtractRect(title->GetRect());

    const CPageContent& content = *context.PageObjects->GetContent();
    const auto getSquare = [&](int points) {
        const long long side = PointsToPixels(points, content.GetResolution());
        return side * side;
    };
    // At 72 pixels to the inch these are 24 and 577 pixels. Taking one off and adding one keeps
    // the ends of the ramp apart even if both sides round to the same length.
    const long long speck = getSquare(5) - 1, large = getSquare(24) + 1;
    CWords words;
    content.WordFragments->GetMap().GetObjectsInRects(GetRegionSRects(*between), words);

    CQuality quality = CQuality::BestQuality;
    for (const CWordFragment* word : words) {
        // Only the part of the word that lies between counts, so one that merely sticks out of the
        // rest does little harm.
        const long long area = GetAreaInRegion(*word, *between);
        const CQuality textQuality = CalculateAscendingQuality(word->TextQuality.Value(), 512, 1024);
        // The first factor falls only for what is both good text and large. The second falls with
        // size alone, from 48 to 1731 pixels in the same example, so large objects count even if
        // they hardly read as text.
        quality = quality * !(textQuality * CalculateAscendingQuality(area, speck, large)) *
                  CalculateDescendingQuality(area, 2 * speck, 3 * large);
    }
    return quality | CQuality(512);
}

// The last two fields are computed from those before them, and line numbers also need the text
// size: the order in which the fields are declared must stay. Line numbers are looked for on the
// left side only.
CSideTitlesIsolation::CSideTitlesIsolation(const CDocumentModelContext& context, const CSRect& rect, TSide side)
    : context(context),
      side(side),
      rect(rect),
      textSize(measureVerticalText(context, rect)),
      lineNumbersQuality(side == S_Left ? calculateLineNumbersQuality() : CQuality::BestQuality)
{
}

CQuality CSideTitlesIsolation::Calculate(CSInterval rows) const
{
    // From the edge of the page to the titles; their inner letters touch the text beside them more easily.
    CSInterval columns = side == S_Left ? CSInterval(context.GetRect().left, rect.right)
                                        : CSInterval(rect.left, context.GetRect().right);
    const int center = GetCenterX(rect);
    // Takes one height of letters off the inner edge, but never goes past the centre. For titles
    // from 100 to 160 with letters of 20 the strip ends at 140; with letters of 40 it ends at 131,
    // not 120.
    if (side == S_Left && columns.end > center)
        columns.end = std::max(columns.end - textSize, center + 1);
    if (side == S_Right && columns.start < center)
        columns.start = std::min(columns.start + textSize, center - 1);
    const CSRect strip = MakeRect(columns, rows, false);

    const CPageContent& content = *context.PageObjects->GetContent();
    CWords words = CollectObjectsInRect(*content.WordFragments, strip);
    if (!context.IsCjkText() || !context.Has(AF_OnlyHorzCJK))
        words.AppendArray(CollectObjectsInRect(*content.VertWordFragments, strip));

    const CObjectSizeBounds sizes{
        PointsToPixels(4, content.GetResolution()), PointsToPixels(12, content.GetResolution())};
    CQuality quality = CQuality::BestQuality;
    for (const CWordFragment* word : words) {
        const CSRect& place = word->GetRect();
        // Skips words of the titles themselves, poor text and punctuation.
        if (Contains(rect, place) || word->TextQuality < 512 || word->PunctuationQuality >= 512)
            continue;
        // It is enough to reach into either rectangle: the strip covers the margin, the other one
        // the inner letters that were cut off the strip. The word then costs something only if its
        // size speaks against it too.
        const CQuality overlap =
            calculateOverlapQuality(place, rect, textSize) | calculateOverlapQuality(place, strip, textSize);
        quality = quality * (CalculateObjectSizeQuality(place, sizes) | !overlap);
    }
    return quality * lineNumbersQuality;
}

// Words at even distances between the titles and a rule down the page are the numbers of its lines.
CQuality CSideTitlesIsolation::calculateLineNumbersQuality() const
{
    const CPageContent& content = *context.PageObjects->GetContent();
    const CSRect area(rect.right + textSize, rect.top, rect.right + 4 * textSize, rect.bottom);
    const CBlackSeparator* rule = nullptr;
    // Of the rules that run past all the titles, the nearest one is taken. With letters of 20 it
    // is looked for from 20 to 80 pixels to the right of them.
    for (const CBlackSeparator* candidate : CollectObjectsInRect(*content.BlackSeparators[true], area)) {
        if (RegionContains(*context.GetRegion(), *candidate) &&
            Contains(GetRows(candidate->GetRect()), GetRows(rect)) &&
            (rule == nullptr || candidate->GetRect().left < rule->GetRect().left))
            rule = candidate;
    }
    if (rule == nullptr)
        return CQuality::BestQuality;

    const CSRect band(rect.right, rule->GetRect().top, rule->GetRect().left, rule->GetRect().bottom);
    CWords numbers = CollectObjectsInRect(*content.WordFragments, band);
    // Numbers are about as high as the letters of the titles, from half to twice their height, and
    // may stick out of the band by one such height above and below.
    std::erase_if(numbers, [&](const CWordFragment* word) {
        const int height = word->GetRect().Height();
        return !Contains(Inflated(band, 0, textSize), word->GetRect()) || height < textSize / 2 ||
               height > 2 * textSize;
    });
    // Without two words there is no gap, and the division below needs at least one.
    if (numbers.Size() < 2)
        return CQuality::BestQuality;

    Vtl::QuickSort(numbers, ByTop);
    const int gapsCount = numbers.Size() - 1;
    long long sum = 0, sumOfSquares = 0;
    for (int i = 0; i < gapsCount; ++i) {
        const long long gap = GetVertGap(numbers[i]->GetRect(), numbers[i + 1]->GetRect());
        sum += gap;
        sumOfSquares += gap * gap;
    }
    // The spread of the gaps decides. With letters of 20, gaps of 30, 30 and 30 give 900 - 900 =
    // 0, the worst quality; gaps of 10 and 50 give 1300 - 900 = 400, which is the best.
    const long long mean = sum / gapsCount;
    return CalculateAscendingQuality(sumOfSquares / gapsCount - mean * mean, 0, textSize * textSize);
}

}

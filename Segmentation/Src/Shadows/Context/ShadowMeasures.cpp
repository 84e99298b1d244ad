/*
 * Turns pixel geometry into weights, counts and qualities for text lines, tables, pictures,
 * separators and page borders. A common pattern is to relate a length, an area or an amount of ink
 * to the text height or to a whole, and to map the result to a quality on a ramp between two
 * limits. The functions don't depend on each other's order of calls and change none of their
 * input.
 */
#include "Shadows/Context/ShadowMeasures.h"

#include "Platform/Language/LanguageGroup.h"
#include "Toolset/Src/Images/ImageWrapper.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

// Each line weighs as much as its length in units of its thickness, lowered by its text quality
// and by the share of its area outside the rectangle. A line of 400 by 20 can add up to 20.
int CalculateTextLinesWeightInRect(const CSRect& rect, const CLines& lines)
{
    int weight = 0;
    for (const CLineFragment* line : lines) {
        const CSRect& own = line->GetRect();
        const int length = GetExtentAlong(own, line->IsVertical).Length();
        const int thickness = GetExtentAcross(own, line->IsVertical).Length();
        // Skipping empty lines also keeps the two divisions below, by area and by thickness, from
        // dividing by zero. Lines shorter than they are thick add nothing.
        if (own.IsEmpty() || length < thickness)
            continue;
        const CQuality quality = line->GetTextQuality() * QualityOfRatio(GetArea(own & rect), GetArea(own));
        weight += InterpolateByQuality(0, length / thickness, quality);
    }
    return weight;
}

int CalculateLineWordsPixelCount(const CLineFragment& line)
{
    int count = 0;
    // Words without raster data count as 0.
    for (const auto& word : line.GetWordFragments())
        count += word->RasterInfo ? word->RasterInfo->BlackPixels : 0;
    return count;
}

// Black pixels divided by horizontal runs give the mean run length of a word, and the words are
// averaged by area. With 3 for a word of 2,000 pixels and 5 for one of 1,000, the sum is 11,000,
// and over 3,000 that gives 3, rounded down. The result is -1 if no word has runs.
int CalculateMeanStrokeThickness(const CLineFragment& line)
{
    long long weightedSum = 0, area = 0;
    for (const auto& word : line.GetWordFragments()) {
        if (!word->RasterInfo || word->RasterInfo->HorzRuns == 0)
            continue;
        weightedSum += word->RasterInfo->BlackPixels / word->RasterInfo->HorzRuns * GetArea(word->GetRect());
        area += GetArea(word->GetRect());
    }
    return area == 0 ? -1 : static_cast<int>(weightedSum / area);
}

CQuality CalculateMinDistanceQuality(
    const CSRect& rect, const CScanImages& images, const CMarginScan& scan, int minMargin, int maxMargin)
{
    return CalculateAscendingQuality(MeasureRectBorder(rect, images, scan, TClearSides::All), minMargin, maxMargin);
}

// Measures how much of the table is covered by words of the worst text quality. In a table of
// 10,000 pixels, up to 500 are fine, and from 2,000 on the quality is at its lowest. Words that
// overlap are counted twice, hence the cap at the table's area. The table must not be empty, as
// its area is the divisor.
CQuality CalculateTableContentsQuality(const CSRect& table, const CPageContent& content)
{
    const long long area = GetArea(table);
    long long weakArea = 0;
    for (const CWordFragment* word : CollectObjectsInRect(*content.WordFragments, table))
        weakArea += word->TextQuality == CQuality::WorstQuality ? GetArea(word->GetRect() & table) : 0;
    return CalculateDescendingQuality(Vtl::rational(std::min(weakArea, area), area), {1, 20}, {1, 5});
}

// Adds up how far rules that touch the table run on beyond it, both directions together. A rule
// from 0 to 300 at a table from 100 to 250 adds 150; with a text height of 20, that is midway
// between the limits of 100 and 200.
CQuality CalculateTableRulesQuality(const CSRect& table, const CPageContent& content, int textHeight)
{
    int lengthOutside = 0;
    for (const bool isVertical : {false, true}) {
        for (const CBlackSeparator* rule : CollectObjectsInRect(*content.BlackSeparators[isVertical], table)) {
            const CSInterval extent = GetExtentAlong(rule->GetRect(), isVertical);
            lengthOutside += extent.Length() - GetOverlap(extent, GetExtentAlong(table, isVertical));
        }
    }
    return CalculateDescendingQuality(lengthOutside, 5 * textHeight, 10 * textHeight);
}

long long GetTextureArea(const CPageContent& content, const CSRect& rect)
{
    long long area = 0;
    for (const CTextureArea* texture : CollectObjectsInRect(*content.TextureAreas, rect))
        area += GetArea(texture->GetRect() & rect);
    // Overlapping textures are counted more than once, so the sum could exceed the rectangle.
    return std::min(area, GetArea(rect));
}

// Start is compared with start and end with end, and the nearer pair decides: an object from 30 to
// 50 within 0 to 1,000 has the distance 30, not 950.
CQuality RateBorderCloseness(CSInterval borders, CSInterval object, int best, int worst)
{
    const int distance = std::min(std::abs(borders.start - object.start), std::abs(borders.end - object.end));
    return CalculateDescendingQuality(distance, best, worst);
}

// The position is compared across the separator: x for a vertical one, y for a horizontal one.
// With a text height of 40 the limits come to about 0.4 and 72.7 pixels, rounded to 0 and 73.
CQuality CalculateDistanceFromBorderQuality(const CBlackSeparator& separator, const CSRect& extent, int textHeight)
{
    static const Vtl::rational closeInTextHeights(0.010958775061796208, 1e-6);
    static const Vtl::rational farInTextHeights(1.8174874505401584, 1e-6);
    return RateBorderCloseness(GetExtentAcross(extent, separator.IsVertical),
        GetExtentAcross(separator.GetRect(), separator.IsVertical), RoundRational(closeInTextHeights * textHeight),
        RoundRational(farInTextHeights * textHeight));
}

int CountPageBlackPixelsInRect(const CSRect& rect, const CPageContent& content)
{
    return ImageWrapper::CountBlackPixelsInRect(*content.ExtendedImage->GetImage(), rect);
}

// Compares the ink that the known objects and zones don't explain with the ink that they do. With
// 1,200 black pixels in the picture and 1,000 explained, the ratio is 1/5. With nothing explained
// there is no divisor, and the quality is the worst.
CQuality CalculateOwnInkQuality(const CSRect& picture, const CPageContent& content,
    const Vtl::CArray<const CInvertedZone*>& zones, long long objectsInk, const Vtl::rational& goodRest,
    const Vtl::rational& maxRest)
{
    long long ownInk = objectsInk;
    for (const CInvertedZone* zone : zones)
        ownInk += ImageWrapper::CountBlackPixelsInRegion(*content.ExtendedImage->GetImage(), *zone->GetRegion());
    if (ownInk == 0)
        return CQuality::WorstQuality;
    // Zones are counted whole, even where they reach outside the picture, so the difference can
    // fall below zero and is cut off there.
    const long long rest = std::max(CountPageBlackPixelsInRect(picture, content) - ownInk, 0LL);
    return CalculateDescendingQuality(Vtl::rational(rest, ownInk), goodRest, maxRest);
}

Vtl::CArray<CSRect> CollectLargeRectsInRegion(
    const CRasterComponents& components, const Image::IRegion& region, int textHeight)
{
    Vtl::CArray<CSRect> rects;
    for (const CRasterComponent* component : CollectObjectsInRect(components, GetRegionRect(region))) {
        const CSRect& rect = component->GetRect();
        // Both sides must be at least five text heights, 200 pixels for a height of 40. The query
        // above goes by the region's bounding rectangle, so the region itself has to be asked too.
        if (std::min(rect.Width(), rect.Height()) >= 5 * textHeight && region.ContainsRect(rect))
            rects.Add(rect);
    }
    return rects;
}

// The strips below and above have the full width of the other page, and those to the left and
// right its full height, so the corners are covered twice. Don't add up their areas. Sides on
// which the other page doesn't reach further give no strip.
Vtl::CArray<CSRect> CollectStripsOutsidePageRect(const CSRect& pageRect, const CSRect& otherPageRect)
{
    Vtl::CArray<CSRect> strips;
    const auto add = [&](const CSRect& strip) {
        if (!strip.IsEmpty())
            strips.Add(strip);
    };
    const auto& [left, top, right, bottom] = otherPageRect;
    add({left, pageRect.bottom, right, bottom});
    add({left, top, right, pageRect.top});
    add({left, top, pageRect.left, bottom});
    add({pageRect.right, top, right, bottom});
    return strips;
}

bool IntersectsAnyRect(const CSRect& rect, const Vtl::CArray<CSRect>& others)
{
    return std::ranges::any_of(others, [&](const CSRect& other) { return !(rect & other).IsEmpty(); });
}

bool IsRecognizableLanguageGroup(int group)
{
    return group == Glossaro::LG_Latin || group == Glossaro::LG_Cyrillic || group == Glossaro::LG_Hebrew;
}

}

/*
 * Finds the regions of an area that picture words take up. A word must be large enough for the
 * area, and its borders must not run deep through text, tables or charts; those that pass are
 * joined and clipped to the area. Nothing is found unless the coverage has a block that is mainly
 * text. The test whether an area already lies in such a region takes the words of the root area
 * and does not rate them.
 */
#include "CompoundPage/Splits/PictureWordRegions.h"

#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

namespace {

CRegions joinWords(const CPageAreaObjects& words, const Image::IRegion& area)
{
    // Uniting the words first lets those that overlap come out as one region, not as several that
    // share pixels.
    const CRegionPtr all = CreateEmptyRegion();
    for (const CPageAreaObject* word : words)
        all->UniteWith(*word->GetRegion());
    all->IntersectWith(area);
    return GetRegionParts(*all);
}

CQuality rateSize(const CPageAreaObject& word, const CPageArea& area)
{
    const long long areaSize = area.GetRegion()->GetArea();
    return CalculateAscendingQuality(word.GetRegion()->GetArea(), areaSize / 15, areaSize / 7);
}

// By how deep the border line, a pixel thick, runs through text, tables and charts.
CQuality rateBorder(const CSRect& border, bool isVertical, const CPageArea& area)
{
    const int position = GetExtentAcross(border, isVertical).start;
    CQuality quality = CQuality::BestQuality;
    for (const CPageAreaObject* object : area.GetObjects().GetObjects({PAT_Line, PAT_Table, PAT_Chart}, border)) {
        const CSInterval extent = GetExtentAcross(object->GetRect(), isVertical);
        // The shorter way out of the object: for one from 100 to 130 and a border at 110, the
        // depth is 10. The ratings are multiplied, so several objects cut slightly can weigh as
        // much as one cut deeply.
        const int depth = std::min(position - extent.start, extent.end - position);
        quality = quality * CalculateDescendingQuality(depth, 1, area.GetTextHeight() + 3);
    }
    return quality;
}

// Sides on the border of the area cut nothing.
CQuality rateBorders(const CSRect& rect, const CPageArea& area)
{
    CQuality quality = CQuality::BestQuality;
    for (const TSide side : AllSides) {
        const int position = GetSideCoordinate(rect, side);
        if (!GetStripBeside(rect, side, GetSideCoordinate(area.GetRect(), side)).IsEmpty()) {
            const bool isVertical = IsVerticalSide(side);
            quality = quality * rateBorder(ReplaceAcross(rect, isVertical, position, position + 1), isVertical, area);
        }
    }
    return quality;
}

bool isTextBlock(const CRxycBlock& block)
{
    long long textArea = 0;
    for (const auto& word : block.GetWordFragments()) {
        if (word->TextQuality == CQuality::BestQuality)
            textArea += GetArea(word->GetRect());
    }
    // Strictly more than half: in a block of 1000 pixels, words of the best quality must take at
    // least 501.
    return 2 * textArea > block.GetRegion().GetArea();
}

}

bool LiesInPictureWordRegion(const CPageArea& area)
{
    const CPageAreaObjects words = area.GetRoot().GetObjects().GetObjects(PAT_PictureWord, area.GetRect());
    // One connected part has to cover the whole area; several that do so only together are not
    // enough. An area without a parent does not qualify.
    return area.GetParent() != nullptr &&
           std::ranges::any_of(joinWords(words, *area.GetRegion()),
               [&](const CRegionPtr& region) { return region->Contains(*area.GetRegion()); });
}

CRegions FindPictureWordRegions(const CPageArea& area, const CRxycCoverage& coverage)
{
    constexpr CQuality minQuality(512);
    CPageAreaObjects words = area.GetObjects().GetObjects(PAT_PictureWord, area.GetRect());
    std::erase_if(words, [&](const CPageAreaObject* word) {
        return rateSize(*word, area) < minQuality || rateBorders(word->GetRect(), area) < minQuality;
    });
    const bool hasText =
        std::ranges::any_of(coverage.GetBlocks(), [](const CRxycBlock* block) { return isTextBlock(*block); });
    return hasText ? joinWords(words, *area.GetRegion()) : CRegions();
}

}

#include "Text/Blocks/TextBlockRegionCalculator.h"

#include "Platform/Objects/RectangularAreasMap.h"
#include "Text/Regions/RegionFormer.h"
#include "Toolset/Src/Geometry/Rects.h"

#include <ranges>

// A part intrudes into another when one of its lines reaches into that one's rectangle. Of two parts that overlap, the
// intruder keeps its rectangle and the other gives way. If both intrude, each avoids just the lines of the other; if
// neither does, the smaller one gives way.

namespace Velmora::TextBlockBuilder {

namespace {

struct CForeignLine {
    int Part = 0; // the index of its own one
    CSRect Rect;
};
using CForeignLines = Vtl::CArray<CForeignLine>;

// For each part the lines of others that reach into its rectangle, ordered by their parts.
Vtl::CArray<CForeignLines> findIntrudingLines(const CTextBlockParts& parts, const CRectangularAreasMapBody& partsMap)
{
    Vtl::CArray<CForeignLines> intruding(parts.size());
    for (int owner = 0; owner < parts.Size(); ++owner)
        for (const CLineFragment* line : parts[owner]->GetLines())
            for (const int other : partsMap.FindOverlapping(line->GetRect()))
                if (other != owner)
                    intruding[other].Add({owner, line->GetRect()});
    return intruding;
}

auto getLinesOfPart(const CForeignLines& lines, int part)
{
    return std::ranges::equal_range(lines, part, {}, &CForeignLine::Part);
}

// For each part what it must give way to; nothing for those of one line.
Vtl::CArray<CRegions> findExclusions(const CTextBlockParts& parts, const CRegions& avoidedRegions)
{
    CRectangularAreasMapBody partsMap;
    for (const auto& part : parts)
        partsMap.AddObject(part);
    const Vtl::CArray<CForeignLines> intruding = findIntrudingLines(parts, partsMap);

    Vtl::CArray<CRegions> exclusions(parts.size());
    for (int own = 0; own < parts.Size(); ++own) {
        if (parts[own]->GetLines().Size() < 2)
            continue;
        const CSRect& rect = parts[own]->GetRect();
        for (const int other : partsMap.FindOverlapping(rect)) {
            if (other == own)
                continue;
            const CSRect& otherRect = parts[other]->GetRect();
            const auto foreignLines = getLinesOfPart(intruding[own], other);
            const bool isIntruder = !getLinesOfPart(intruding[other], own).empty();
            if (isIntruder) {
                for (const CForeignLine& line : foreignLines)
                    exclusions[own].Add(Image::CreateRegion(line.Rect));
            } else if (!foreignLines.empty() || GetArea(rect) <= GetArea(otherRect)) {
                exclusions[own].Add(Image::CreateRegion(otherRect));
            }
        }
    }
    for (const CRegionPtr& region : avoidedRegions)
        for (const int index : partsMap.FindOverlapping(region->GetBoundingRect()))
            if (parts[index]->GetLines().Size() >= 2)
                exclusions[index].Add(region);
    return exclusions;
}

// Null: the part keeps its rectangle.
CRegionPtr formRegion(const CTextBlockPart& part, CRegions exclusions, const CRegionFormer& former)
{
    if (exclusions.empty())
        return nullptr;
    Vtl::CArray<CSRect> lineRects;
    for (const CLineFragment* line : part.GetLines())
        lineRects.Add(line->GetRect());
    const CRegionPtr lines = CreateRegionFromSRects(lineRects);

    // What lies on the part's own lines can't be avoided.
    std::erase_if(exclusions, [&](const CRegionPtr& exclusion) {
        const CRegionPtr inside = GetIntersection(*exclusion, part.GetRect());
        return inside->IsEmpty() || lines->Contains(*inside);
    });
    return exclusions.empty() ? nullptr : former.FormRegion({lines}, exclusions);
}

// Of the lines on the island, from the last one to the first. Null: there are none.
Vtl::CPtr<CTextBlockPart> createPartOnIsland(
    const Image::IRegion& island, const CLines& lines, const CRectangularAreasMapBody& linesMap)
{
    Vtl::CPtr<CTextBlockPart> part;
    for (const int index : linesMap.FindOverlapping(island.GetBoundingRect()) | std::views::reverse) {
        if (!island.IntersectsRect(lines[index]->GetRect()))
            continue;
        if (part == nullptr)
            part = new CTextBlockPart(*lines[index]);
        else
            part->AddLine(*lines[index]);
    }
    return part;
}

// The islands hold all lines of the part, so no line lies on two of them.
void splitPart(const CTextBlockPart& part, const CRegions& islands, CTextBlockParts& newParts, CPartRegions& regions)
{
    CRectangularAreasMapBody linesMap;
    for (const CLineFragment* line : part.GetLines())
        linesMap.AddObject(line);

    int placedLines = 0;
    for (const CRegionPtr& island : islands) {
        const Vtl::CPtr<CTextBlockPart> newPart = createPartOnIsland(*island, part.GetLines(), linesMap);
        if (newPart == nullptr)
            continue;
        placedLines += newPart->GetLines().Size();
        // What held the island together may lie outside the rectangle of its lines.
        const CRegions clipped = GetRegionParts(*GetIntersection(*island, newPart->GetRect()));
        if (clipped.Size() > 1) {
            splitPart(*newPart, clipped, newParts, regions);
        } else {
            regions[newPart] = clipped[0];
            newParts.Add(newPart);
        }
    }
    Vtl::CheckInternal(placedLines == part.GetLines().Size());
}

}

CPartRegions CTextBlockRegionCalculator::Calculate(CTextBlockParts& parts) const
{
    Vtl::CArray<CRegions> exclusions = findExclusions(parts, avoidedRegions);
    if (std::ranges::all_of(exclusions, std::ranges::empty))
        return {};

    const CRegionFormer former(*Image::CreateRegion(GetBoundingRect(parts)), resolution);
    CPartRegions regions;
    CTextBlockParts newParts;
    for (int i = 0; i < parts.Size(); ++i) {
        const CRegionPtr region = formRegion(*parts[i], std::move(exclusions[i]), former);
        if (region == nullptr)
            continue;
        if (const CRegions islands = GetRegionParts(*region); islands.Size() > 1) {
            splitPart(*parts[i], islands, newParts, regions);
            parts[i] = nullptr;
        } else {
            regions[parts[i]] = region;
        }
    }
    std::erase(parts, nullptr);
    parts.AppendArray(newParts);
    return regions;
}

}

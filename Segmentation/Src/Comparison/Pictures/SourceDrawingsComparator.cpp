/*
 * Compares how well two readings cover certain vector drawings of the page. The constructor picks
 * the drawings once; Compare then gets a list of coverages for each instance, in the order of the
 * drawings, and sets the areas that only one of them holds against each other. The lists are kept
 * by instance id, so an instance that takes part in several pairs is measured once. The larger
 * area decides the sign, its lead the points.
 */
#include "Comparison/Pictures/SourceDrawingsComparator.h"

#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

bool hasCurves(const CVectorDrawing& drawing)
{
    return std::ranges::any_of(
        drawing.Commands, [](const CPathCommand& command) { return command.Type >= 2 && command.Type <= 4; });
}

bool hasSourceText(const CVectorDrawing& drawing, const CPageContent& content)
{
    // Words without XInfo don't count, even if they lie on the drawing.
    return std::ranges::any_of(CollectObjectsInRect(*content.WordFragments, drawing.GetRect()),
        [&](const CWordFragment* word) { return word->XInfo != nullptr && Intersects(*word, drawing.GetRect()); });
}

// By the area in squares of 12 points.
int scoreArea(long long area, int resolution)
{
    constexpr int largeScore = 12, hugeScore = 14;
    const int side = PointsToPixels(12, resolution);
    const Vtl::rational squares(area, 1LL * side * side);
    // At 300 dots per inch, 12 points are 50 pixels and a square has 2500: 20000 pixels are 8
    // squares and give 8 points, while 30000 are 12 squares and give 12. Small differences may
    // round to 0.
    return squares >= 100 ? hugeScore : squares >= 10 ? largeScore : RoundRational(squares);
}

}

CDocumentModelInstancesComparatorByXInfo::CDocumentModelInstancesComparatorByXInfo(const CDocumentModelContext& context)
    : CInstancesComparatorBase(context)
{
    const CPageContent& content = *context.PageObjects->GetContent();
    drawings = CollectObjectsInRect(*content.VectorDrawings, context.GetRect());
    std::erase_if(drawings, [&](const CVectorDrawing* drawing) {
        // The search for words comes last, as it is needed only for drawings that passed the
        // simpler tests.
        return !Contains(context.GetRect(), drawing->GetRect()) || !hasCurves(*drawing) ||
               !hasSourceText(*drawing, content);
    });
}

int CDocumentModelInstancesComparatorByXInfo::Compare(const CDocumentModelInstancesPair& pair) const
{
    if (drawings.empty())
        return 0;
    // The second call may insert into the map, but references to elements of an unordered_map
    // survive that, even if it rehashes.
    const Vtl::CArray<TCoverage>&first = getCoverage(pair.First), &second = getCoverage(pair.Second);
    Vtl::CArray<CSRect> onlyInFirst, onlyInSecond;
    for (int i = 0; i < drawings.Size(); i++) {
        // Only a clear contrast counts: a drawing that either reading covers partially is left
        // out.
        if (first[i] == TCoverage::ByOneBlock && second[i] == TCoverage::Poor)
            onlyInFirst.Add(drawings[i]->GetRect());
        if (second[i] == TCoverage::ByOneBlock && first[i] == TCoverage::Poor)
            onlyInSecond.Add(drawings[i]->GetRect());
    }
    // Merging the rectangles into regions keeps overlapping drawings from being counted twice.
    const long long difference =
        CreateRegionFromSRects(onlyInFirst)->GetArea() - CreateRegionFromSRects(onlyInSecond)->GetArea();
    const int score = scoreArea(std::abs(difference), params.PageObjects->GetContent()->GetResolution());
    return difference < 0 ? -score : score;
}

const Vtl::CArray<CDocumentModelInstancesComparatorByXInfo::TCoverage>&
CDocumentModelInstancesComparatorByXInfo::getCoverage(const CDocumentModelInstance& instance) const
{
    // The entry is created empty and filled below; ids must therefore be unique among the
    // instances compared.
    const auto [entry, isNew] = coverages.try_emplace(instance.GetId());
    if (!isNew)
        return entry->second;
    const CFoundBlocks blocks = instance.GetFoundLayout()->GetBlocks();
    Vtl::CArray<CSRect> rects;
    for (const CFoundBlock* block : blocks)
        rects.AppendArray(GetRegionSRects(block->GetRegion()));
    const CRegionPtr covered = CreateRegionFromSRects(rects);
    for (const CVectorDrawing* drawing : drawings) {
        const CSRect& rect = drawing->GetRect();
        const long long area = GetArea(rect);
        const auto isHolding = [&](const CFoundBlock* block) {
            return Intersects(block->GetRect(), rect) && 10 * block->GetRegion().GetAreaInRect(rect) > 9 * area;
        };
        // For a drawing of 10000 pixels, less than 3000 under the blocks together is poor, and a
        // single block needs more than 9000. A drawing without area ends up as partial and so
        // never counts.
        entry->second.Add(10 * covered->GetAreaInRect(rect) < 3 * area ? TCoverage::Poor
                          : std::ranges::any_of(blocks, isHolding)     ? TCoverage::ByOneBlock
                                                                       : TCoverage::Partial);
    }
    return entry->second;
}

}

/*
 * Adds to a layout the text-layer runs that its text blocks and tables leave uncovered. Horizontal
 * and vertical runs are measured separately, each against the blocks that can hold text of that
 * direction. The uncovered runs are then built into lines, and the lines that pass the quality and
 * thinness checks become text blocks marked as additional. If no run is uncovered, the layout
 * stays as it is; otherwise a new root takes over the old content before it receives the new
 * blocks, and it is assigned to the layout at the end.
 */
#include "FoundLayout/SkippedXTextRunsAdder.h"

#include "Platform/Document/ObjectsExtraction.h"
#include "Platform/Vantle/Registry.h"
#include "Toolset/Inc/Axes.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Units.h"
#include "Toolset/Src/Punctuation/Characters.h"

#include <algorithm>

namespace Velmora {

namespace {

constexpr CQuality minLineQuality{960};
// A speck is a word that is hardly text and surely a mark.
constexpr CQuality speckTextQualityLimit{128};
constexpr CQuality minSpeckPunctuationQuality{897};
constexpr int maxThinLineInPoints = 1;

// Tables hold text of both directions.
bool holdsText(const CFoundBlock& block, bool isVertical)
{
    const auto* text = dynamic_cast<const CFoundTextBlock*>(&block);
    if (text == nullptr)
        return block.GetType() == FBT_Table;
    // A quarter turn counts as vertical even without the flag. Text that is upside down or of
    // unknown rotation counts as horizontal unless it is flagged.
    const int rotation = text->Orientation->Rotation;
    const bool isTurned = rotation == Corvaine::RT_Clockwise || rotation == Corvaine::RT_CounterClockwise;
    return (text->IsVertical || isTurned) == isVertical;
}

// A run is covered when a single block has more than three quarters of what lies of it in the analysed region.
CWords findUncoveredRuns(
    const CWordFragments& runs, bool isVertical, const CFoundBlocks& blocks, const Image::IRegion& analysedRegion)
{
    if (runs.IsEmpty())
        return {};
    // The largest share that one block has of each run. Shares of several blocks are not added up,
    // so a run split evenly between two blocks counts as uncovered.
    Vtl::CArray<long long> maxCoveredAreas;
    maxCoveredAreas.resize(runs.Size());
    for (const CFoundBlock* block : blocks) {
        if (!holdsText(*block, isVertical))
            continue;
        // Cut to the analysed region, because the run's own area is measured within it below.
        const CRegionPtr region = GetIntersection(block->GetRegion(), analysedRegion);
        // The block's rectangle just finds candidates; its region then decides how much of the run
        // is covered.
        for (const int i : runs.GetMapBody().FindOverlapping(block->GetRect()))
            maxCoveredAreas[i] = std::max(maxCoveredAreas[i], GetAreaInRegion(*runs[i], *region));
    }

    CWords uncovered;
    for (int i = 0; i < runs.Size(); ++i) {
        const long long area = GetAreaInRegion(*runs[i], analysedRegion);
        // With an area of 100 the limit is 75: a run covered by 75 is still added, one covered by
        // 76 is not. A run wholly outside the analysed region has no area and is passed over.
        if (area > 0 && maxCoveredAreas[i] <= 3 * area / 4)
            uncovered.Add(runs[i]);
    }
    return uncovered;
}

// An item that is not a text run makes the answer false; no items at all make it true.
bool isPunctuationOnly(const CXObjectInfo& info)
{
    for (const CXObjectInfoItem* item : info.Items) {
        const auto* run = dynamic_cast<const CXTextRunObjectInfo*>(item);
        if (run == nullptr)
            return false;
        // To is exclusive.
        for (int i = run->From; i < run->To; ++i) {
            if (!IsPunctuationMark(run->Source->Characters[i].Code))
                return false;
        }
    }
    return true;
}

// Such as a rule typed as a row of dots or underscores.
bool isThinPunctuationLine(const CLineFragment& line, int resolution)
{
    // Measures the height of a horizontal line or the width of a vertical one. At 144 dpi a point
    // is 2 pixels, so up to 3 pixels count as thin.
    if (GetExtentAcross(line.GetRect(), line.IsVertical).Length() > PointsToPixels(maxThinLineInPoints, resolution) + 1)
        return false;
    return std::ranges::all_of(line.GetWordFragments(), [](const CWordFragment* word) {
        const bool isSpeck =
            word->TextQuality < speckTextQualityLimit && word->PunctuationQuality >= minSpeckPunctuationQuality;
        return isSpeck || isPunctuationOnly(*word->XInfo);
    });
}

// Punctuation doesn't tell how its line is written.
bool isWrittenInColumns(const CLineFragment& line)
{
    const auto isColumnRun = [](const CXObjectInfoItem* item) {
        const auto* run = dynamic_cast<const CXTextRunObjectInfo*>(item);
        return run != nullptr && run->Source->WritingMode == 1;
    };
    // One column run is enough, provided that its word holds more than punctuation.
    return std::ranges::any_of(line.GetWordFragments(), [&](const CWordFragment* word) {
        return !isPunctuationOnly(*word->XInfo) && std::ranges::any_of(word->XInfo->Items, isColumnRun);
    });
}

CFoundTextProperties getTextProperties(const CLineFragment& line)
{
    const Vtl::CPtr<Corvaine::ITextOrientation> orientation = new Corvaine::ITextOrientation;
    const int rotation = line.ExtractOrientationByXInfo(true);
    // An unknown rotation is stored as none, so these blocks do not carry RT_Unknown.
    orientation->Rotation = rotation == Corvaine::RT_Unknown ? Corvaine::RT_None : rotation;
    orientation->Direction = isWrittenInColumns(line) ? 1 : 0;
    return {.Orientation = orientation, .IsInverted = line.IsInverted, .IsAdditional = true};
}

}

CSkippedXTextRunsAdder::CSkippedXTextRunsAdder(
    const Corvaine::IPageObjects& pageObjects, const Image::IRegion& analysedRegion)
    : pageObjects(pageObjects), analysedRegion(analysedRegion)
{
}

void CSkippedXTextRunsAdder::Add(CFoundLayout& layout) const
{
    const CPageContent& content = *pageObjects.GetContent();
    const CFoundBlocks blocks = layout.GetBlocks();
    const CWords horizontalRuns = findUncoveredRuns(*content.TextLayerFragments[0], false, blocks, analysedRegion);
    const CWords verticalRuns = findUncoveredRuns(*content.TextLayerFragments[1], true, blocks, analysedRegion);
    if (horizontalRuns.empty() && verticalRuns.empty())
        return;

    const Vtl::CPtr<CFoundContainerBlock> root = new CFoundContainerBlock;
    // This has to come before blocks are added, or the old content would not stay in front of
    // them.
    root->Hoist(layout.Root);
    const auto extraction = Vtl::CreateObject<IObjectsExtraction>(u"Velmora.ObjectsExtraction");
    for (const CWords* runs : {&horizontalRuns, &verticalRuns}) {
        const Vtl::CPtr<CLineFragments> lines = extraction->BuildLines(*runs, {});
        for (const CLineFragment* line : *lines) {
            // Both kinds of rejected line leave their text uncovered. If all lines are rejected,
            // the layout still gets the new root, with nothing added to it.
            if (line->GetTextQuality() < minLineQuality || isThinPunctuationLine(*line, content.GetResolution()))
                continue;
            // The line's rectangle can reach out of the analysed region, so only their common part
            // is used.
            AddBlocksOfParts<CFoundTextBlock>(
                *root, *GetIntersection(analysedRegion, line->GetRect()), getTextProperties(*line));
        }
    }
    layout.Root = root;
}

}

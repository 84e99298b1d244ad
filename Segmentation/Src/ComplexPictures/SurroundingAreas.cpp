// The cut of the page without its pictures gives blocks. Those that touch grow together to rectangles, and those that a
// frame encloses to the frame. Then each area gives up what belongs to a picture or to another area.

#include "ComplexPictures/SurroundingAreas.h"

#include "Models/NestedLayouts.h"
#include "PageModels/Turned/InvertedLayoutDocumentModelGenerator.h"
#include "Platform/Vantle/BitSet.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"

namespace Velmora {

namespace {

constexpr CDocumentModelKinds areaModels{DMK_SingleColumnModel, DMK_ExhaustiveSingleColumnModel, DMK_MultyColumnModel,
    DMK_EmptyPageModel, DMK_EmergencyModel};

using CAreas = Vtl::CArray<CRegionPtr>;

// Whether one of the pictures covers any of it. Texts on pictures may be read with the rest of the page.
bool liesOnPicture(const CComplexPictureRegions& pictures, const CSRect& rect, bool canPictureHaveText)
{
    return std::ranges::any_of(pictures, [&](const CComplexPictureRegion& picture) {
        return (canPictureHaveText || !picture.HasText) && Intersects(picture.Rect, rect) &&
               picture.Region->IntersectsRect(rect);
    });
}

// Blocks of the cut page

// Words count for it, and what is no word against it.
bool isMostlyNonText(const CRxycBlock& block, const CComplexPictureRegions& pictures)
{
    constexpr int maxWeight = 8192;
    long long score = 0;
    for (const auto& word : block.GetWordFragments()) {
        const CSRect& rect = word->GetRect();
        if (!block.Contains(*word))
            continue;
        const int weight = static_cast<int>(std::min<long long>(GetArea(rect) / 4, maxWeight));
        score -= weight;
        if (!liesOnPicture(pictures, rect, /*canPictureHaveText*/ false))
            score += InterpolateByQuality(0, 3 * weight, word->TextQuality);
    }
    return score < 0;
}

// Splits the blocks that lie on pictures, and leaves out those that hold anything but text.
void filterCoverage(CRxycCoverage& coverage, const CComplexPictureRegions& pictures)
{
    for (int i = 0; i < coverage.Size();) {
        const CRxycBlock& block = coverage[i];
        if (block.HasChildren() && liesOnPicture(pictures, block.GetRect(), /*canPictureHaveText*/ true))
            coverage.SplitBlock(i);
        else if (isMostlyNonText(block, pictures))
            coverage.RemoveAt(i);
        else
            ++i;
    }
}

// The rectangle around a block and those that it touches, directly or through others; empty if there are none, or if
// one of them has text of the other colour or is taken already.
CSRect uniteTouchingBlocks(const CRxycCoverage& coverage, int first, Vtl::CDynamicBitSet& takenBlocks)
{
    CSRect rect = coverage[first].GetRect();
    Vtl::CDynamicBitSet group;
    for (bool hasGrown = true; hasGrown;) {
        hasGrown = false;
        for (int i = 0; i < coverage.Size(); ++i) {
            const CRxycBlock& block = coverage[i];
            if (group.Has(i) || !Intersects(block.GetRect(), rect))
                continue;
            if (block.IsInverted != coverage[first].IsInverted || takenBlocks.Has(i))
                return {};
            group.Set(i);
            rect |= Inflated(block.GetRect(), 1, 1);
            hasGrown = true;
        }
    }
    if (group.Count() < 2)
        return {};
    takenBlocks |= group;
    return rect;
}

struct CTextAreas {
    CAreas Dark, Light; // by the colour of their text
};

CTextAreas findTextAreas(const CRxycCoverage& coverage)
{
    CTextAreas areas;
    Vtl::CDynamicBitSet takenBlocks;
    for (int i = 0; i < coverage.Size(); ++i) {
        if (takenBlocks.Has(i))
            continue;
        const CSRect rect = uniteTouchingBlocks(coverage, i, takenBlocks);
        takenBlocks.Set(i);
        (coverage[i].IsInverted ? areas.Light : areas.Dark)
            .Add(rect.IsEmpty() ? coverage[i].GetRegion().Clone() : Image::CreateRegion(rect));
    }
    return areas;
}

// Frames

Vtl::CArray<int> findAreasInRect(const CAreas& areas, const CSRect& rect)
{
    Vtl::CArray<int> found;
    for (int i = 0; i < areas.Size(); ++i) {
        if (areas[i] && areas[i]->IntersectsRect(rect))
            found.Add(i);
    }
    return found;
}

// A frame that holds areas of one polarity only makes them one.
void uniteFramedAreas(
    const CSeparatorsBoxes& boxes, const Image::IRegion& textArea, const CAreas& otherAreas, CAreas& areas)
{
    CAreas framedAreas;
    for (const CSeparatorsBox& box : boxes) {
        if (!textArea.ContainsRect(box.Rect) || !findAreasInRect(otherAreas, box.Rect).empty())
            continue;
        const auto framed = findAreasInRect(areas, box.Rect);
        if (framed.empty())
            continue;
        const CRegionPtr whole = Image::CreateRegion(box.Rect);
        for (const int i : framed) {
            whole->UniteWith(*areas[i]);
            areas[i] = nullptr;
        }
        framedAreas.Add(whole);
    }
    std::erase(areas, nullptr);
    areas.AppendArray(framedAreas);
}

// Correction

// What is left of a row beside a gap is no text worth keeping: narrow, or without good lines.
bool isTextless(const Image::IRegion& piece, const CPicturesPage& page)
{
    constexpr CQuality sureQuality(682), likelyQuality(409);
    const CSRect rect = GetRegionRect(piece);
    if (2 * rect.Width() < page.TextHeight)
        return true;
    return std::ranges::none_of(CollectObjectsInRect(*page.DarkLines, rect), [&](const CLineFragment* line) {
        const int length = GetExtentAlong(line->GetRect(), line->IsVertical).Length();
        const int height = GetExtentAcross(line->GetRect(), line->IsVertical).Length();
        const CQuality quality = line->GetTextQuality();
        return piece.IntersectsRect(line->GetRect()) &&
               (quality >= sureQuality ||
                   (quality >= likelyQuality && length / height > 3 && 3 * height > page.TextHeight));
    });
}

// An area that a picture has cut into keeps only the side of the cut where text is.
void cutTextlessSides(Image::IRegion& area, const CPicturesPage& page)
{
    const CRegionPtr gaps = area.Clone();
    FillRowGaps(*gaps);
    gaps->Subtract(area);
    for (const CRegionPtr& gap : GetRegionParts(*gaps)) {
        const CSRect rect = GetRegionRect(area);
        for (const CRegionPtr& side : {CreateLeftGapRegion(rect.left, *gap), CreateRightGapRegion(*gap, rect.right)}) {
            side->IntersectWith(area);
            if (isTextless(*side, page)) {
                area.Subtract(*side);
                break;
            }
        }
    }
}

// Takes the pictures out, unless a picture with text is large beside the area.
void cutOutPictures(Image::IRegion& area, const CComplexPictureRegions& pictures)
{
    for (const CComplexPictureRegion& picture : pictures) {
        if (!picture.HasText || 4 * GetArea(picture.Rect) < area.GetArea())
            area.Subtract(*picture.Region);
    }
}

// The parts go to the end; of an area without pixels nothing stays.
void splitIntoParts(CAreas& areas)
{
    for (int i = areas.Size() - 1; i >= 0; --i) {
        const CAreas parts = GetRegionParts(*areas[i]);
        if (parts.Size() == 1)
            continue;
        areas.DeleteAt(i);
        areas.AppendArray(parts);
    }
}

// Takes out what belongs to the others. Whether there was anything.
bool giveWayTo(const CAreas& others, Image::IRegion& area)
{
    bool hasMet = false;
    for (const CRegionPtr& other : others) {
        if (other != &area && area.Intersects(*other)) {
            area.Subtract(*other);
            hasMet = true;
        }
    }
    return hasMet;
}

// Gives the areas the margin that blocks of text have, where neither pictures, nor each other, nor the settled ones are
// in the way. What an area had before, no margin of another takes from it.
void addMargins(
    CAreas& areas, const CAreas& settledAreas, const CPicturesPage& page, const CComplexPictureRegions& pictures)
{
    const int margin = CFoundBlock::GetTextMargin(page.Content.GetResolution());
    CAreas bareAreas;
    for (const CRegionPtr& area : areas) {
        bareAreas.Add(area->Clone());
        area->Inflate(margin, margin);
    }
    for (int i = 0; i < areas.Size(); ++i) {
        Image::IRegion& area = *areas[i];
        const bool hasMetSettled = giveWayTo(settledAreas, area);
        if (giveWayTo(areas, area) || hasMetSettled)
            area.UniteWith(*bareAreas[i]);
        cutOutPictures(area, pictures);
        area.IntersectWith(*page.Context.GetRegion());
        cutTextlessSides(area, page);
    }
}

void correctAreas(
    CAreas& areas, const CAreas& settledAreas, const CPicturesPage& page, const CComplexPictureRegions& pictures)
{
    for (const CRegionPtr& area : areas)
        cutOutPictures(*area, pictures);
    splitIntoParts(areas);
    addMargins(areas, settledAreas, page, pictures);
    std::erase_if(areas, [](const CRegionPtr& area) { return area->IsEmpty(); });
}

// Reading

// The cut of the page is for dark text only: light text is read on a page of its own.
CNestedAnalysis readArea(const CPicturesPage& page, const CRegionPtr& area, const Vtl::CPtr<CRxycPage>& cut)
{
    constexpr CQuality minQuality(384);
    CNestedAnalysis analysis{page.Context};
    CDocumentModelContext& context = analysis.Context;
    context.SetRegion(area);
    context.SetRxycPage(cut);
    context.AnalysisFlags |= {AF_ProhibitPictures, AF_ProhibitCharts};
    context.EnabledModels = areaModels;

    Vtl::CPtr<COrDocumentModelGenerator> reader;
    if (cut) {
        reader = StartNestedContest(context);
    } else {
        context.EnabledModels |= DMK_InvertedModel;
        reader = new CInvertedLayoutDocumentModelGenerator;
        reader->Initialize(context);
    }
    analysis.Instance = reader->GetFirstInstanceAtLeast(minQuality);
    return analysis;
}

}

CNestedAnalyses ReadAreasAroundPictures(const CPicturesPage& page, const CComplexPictureRegions& pictures)
{
    const CRegionPtr textArea = page.Context.GetRegion()->Clone();
    for (const CComplexPictureRegion& picture : pictures) {
        if (!picture.HasText)
            textArea->Subtract(*picture.Region);
    }
    const Vtl::CPtr<CRxycPage> cut = new CRxycPage(*textArea, page.Context.PageObjects);
    CRxycCoverage coverage = cut->CreateCoverage(CQuality::BestQuality);
    filterCoverage(coverage, pictures);

    CTextAreas areas = findTextAreas(coverage);
    uniteFramedAreas(page.Boxes, *textArea, areas.Light, areas.Dark);
    uniteFramedAreas(page.Boxes, *textArea, areas.Dark, areas.Light);
    correctAreas(areas.Dark, /*settledAreas*/ {}, page, pictures);
    correctAreas(areas.Light, areas.Dark, page, pictures);

    CNestedAnalyses analyses;
    for (const CRegionPtr& area : areas.Dark)
        analyses.Add(readArea(page, area, cut));
    for (const CRegionPtr& area : areas.Light)
        analyses.Add(readArea(page, area, /*cut*/ nullptr));
    return analyses;
}

CNestedAnalyses ReadAreaAroundPicture(const CPicturesPage& page, const CComplexPictureRegion& picture)
{
    if (picture.Rect == page.Context.GetRect())
        return {};
    CNestedAnalysis analysis{page.Context};
    const CRegionPtr area = page.Context.GetRegion()->Clone();
    area->Subtract(*picture.Region);
    analysis.Context.SetRegion(area);
    analysis.Context.EnabledModels = areaModels;
    analysis.Instance = StartNestedContest(analysis.Context)->GetFirstInstanceAtLeast(CQuality::WorstQuality);
    if (!analysis.Instance)
        return {};
    for (const auto& block : analysis.Instance->GetFoundLayout()->GetBlocks())
        analysis.Blocks.Add({block});
    return {analysis};
}

}

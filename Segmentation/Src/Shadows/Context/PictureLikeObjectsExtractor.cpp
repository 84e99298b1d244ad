/*
 * Gathers rectangles that may hold a picture and lets CPictureLikeness rate them. The Add methods
 * fill one list of places, each with its evidence. They draw on separators that are still free,
 * and since AddSeparatorsBoxes uses these up, the order of calls changes the result. Judge comes
 * last, because it rates, sorts and thins out that list. ExtractPictureLikeObjects runs these
 * steps and also returns the pictures of the builder, with a second list for those that good text
 * does not meet.
 */
#include "Shadows/Context/PictureLikeObjectsExtractor.h"

#include "Pictures/Builder/PictureBuilder.h"
#include "Pictures/PicturesFinderByCornersGraph.h"
#include "Platform/Language/LanguageGroup.h"
#include "Separators/SeparatorsBoxCreatorByRect.h"
#include "Separators/SeparatorsBoxesBuilder.h"
#include "Shadows/Context/ShadowMeasures.h"
#include "Toolset/Src/Numbers/Units.h"
#include "Toolset/Src/Separators/SeparatorsCorners.h"

#include <unordered_set>

// Many kinds of evidence propose places, the surest first. A separator that frames a place is evidence no more. Then
// each place is judged, and of those that overlap the best stays.

namespace Velmora {

namespace {

using CRects = Vtl::CArray<CSRect>;

// The evidence is needed only while a place is judged, as the rating depends on it.
struct CPlace : CPictureLikeObject {
    TPictureEvidence Evidence;
};

// Keeps references to the area and its page content, so both must outlive it. It is meant for a
// single run: fill it, then call Judge once.
class CPictureLikePlaces {
public:
    explicit CPictureLikePlaces(const CPictureLikenessArea& area)
        : area(area), content(*area.Page->GetContent()), regionRect(GetRegionRect(area.Region))
    {
    }

    void AddSeparatorsBoxes(TPictureEvidence evidence);
    void AddFrames(TPictureEvidence evidence);
    void AddFilledCorners();
    void AddFramedRects(const CRects& rects, int maxDistanceToRect);
    void AddClearRects(const CRects& rects);

    Vtl::CArray<CPictureLikeObject> Judge();

private:
    CSeparatorVariants collectFreeSeparators(const CSRect& rect, bool isVertical, CSeparatorKinds kinds) const;
    void add(const CSRect& rect, TPictureEvidence evidence) { places.Add({{rect, CQuality()}, evidence}); }

    const CPictureLikenessArea& area;
    const CPageContent& content;
    const CSRect regionRect;
    // Known by address, so the same separator is recognized in later calls whatever kind or
    // direction is asked for.
    std::unordered_set<const CSeparator*> usedSeparators;
    Vtl::CArray<CPlace> places;
};

// Uses up the separators of each box it finds, even if Judge later refuses the place. An edge that
// has framed a box for PE_GradientBox is no longer there for PE_GradientCorners, nor for the
// frames and corners after that.
void CPictureLikePlaces::AddSeparatorsBoxes(TPictureEvidence evidence)
{
    const bool isGradient = evidence == PE_GradientBox || evidence == PE_GradientCorners;
    CSeparatorsBoxesBuilder builder(area.Region, content.GetResolution());
    for (const bool isVertical : {false, true}) {
        // The separators are collected before any box is built, so boxes of the same call may
        // still share one.
        for (const CSeparatorVariant separator :
            collectFreeSeparators(regionRect, isVertical, isGradient ? SK_Gradient : SK_Black))
            builder.AddSeparator(separator);
    }
    const bool useCorners = evidence == PE_GradientCorners || evidence == PE_BlackCorners;
    for (const CSeparatorsBox& box : builder.BuildBoxes(
             {.MaxGap = isGradient ? 10 : 15, .ShouldAllowMissingSide = true, .ShouldUseCorners = useCorners})) {
        add(box.Rect, evidence);
        for (const CSeparatorsBoxSide& side : box.Sides) {
            for (const CSeparatorVariant separator : side.Separators)
                usedSeparators.insert(&separator.GetSeparator());
        }
    }
}

// Uses up no separators, unlike the boxes. The same place may thus be proposed again by later
// evidence, and Judge sorts that out.
void CPictureLikePlaces::AddFrames(TPictureEvidence evidence)
{
    const CSeparatorKinds kinds = evidence == PE_GradientFrame ? SK_Gradient : SK_Black;
    for (const CSRect& frame : FindPicturesByCornersGraph(*area.Page, area.Region, area.TextHeight,
             collectFreeSeparators(regionRect, false, kinds), collectFreeSeparators(regionRect, true, kinds)))
        add(frame, evidence);
}

// What is drawn in a corner of two edges, close to both.
void CPictureLikePlaces::AddFilledCorners()
{
    // One point, which is about 4 pixels at 300 dpi.
    const int maxGap = PointsToPixels(1, content.GetResolution());
    for (const CSeparatorsCorner& corner : FindSeparatorsCorners(collectFreeSeparators(regionRect, false, SK_Gradient),
             collectFreeSeparators(regionRect, true, SK_Gradient), area.TextHeight)) {
        const CSRect pairRect = corner.GetPairBoundingRect(), crossing = Inflated(corner.GetRect(), maxGap, maxGap);
        CSRect drawn;
        for (const CRasterComponent* component : CollectObjectsInRect(*content.DrawnComponents, pairRect)) {
            const CSRect& rect = component->GetRect();
            // Skips what spans the crossing in its full height or width, since that runs through
            // the corner and does not lie in it. With crossing rows 100 to 110, a component in
            // rows 90 to 200 goes and one in rows 106 to 200 may stay. It must also cover more
            // than a tenth of the pair's rectangle.
            if (!Contains(GetRows(rect), GetRows(crossing)) && !Contains(GetColumns(rect), GetColumns(crossing)) &&
                GetArea(rect & pairRect) > GetArea(pairRect) / 10)
                drawn |= rect;
        }
        // The gaps are measured from the union, so one component may touch the horizontal edge and
        // another the vertical one.
        if (!drawn.IsEmpty() && GetVertGap(drawn, corner.Horizontal.GetRect()) <= maxGap &&
            GetHorzGap(drawn, corner.Vertical.GetRect()) <= maxGap)
            add(drawn, PE_FilledCorner);
    }
}

// Those with edges between two tones around them.
void CPictureLikePlaces::AddFramedRects(const CRects& rects, int maxDistanceToRect)
{
    static const Vtl::rational minCoverageRatio(0.5417958783761674, 1e-6); // fitted to sample pages
    const int maxGap = area.TextHeight;
    // As many as four sides may be missing, so the number of sides alone refuses nothing.
    const CSeparatorsBoxCreatorByRect creator(content, area.TextHeight,
        {.MinCoverageRatio = minCoverageRatio,
            .MaxGap = maxGap,
            .MaxDistanceToRect = maxDistanceToRect,
            .MaxMissingSides = 4,
            .Kinds = SK_Gradient});
    for (const CSRect& rect : rects) {
        // Edges may lie a little outside the rectangle, so they are looked for up to a text height
        // around it.
        const CSRect around = Inflated(rect, maxGap, maxGap);
        const CSeparatorVariants horizontal = collectFreeSeparators(around, false, SK_Gradient);
        // Edges of both directions are needed, so without horizontal ones the vertical ones are
        // not even collected.
        if (horizontal.empty())
            continue;
        const CSeparatorVariants vertical = collectFreeSeparators(around, true, SK_Gradient);
        // The box is only a test: what is added is the rectangle itself, not the box found around
        // it.
        if (!vertical.empty() && creator.CreateBox(rect, horizontal, vertical))
            add(rect, PE_Surroundings);
    }
}

// Those with white space around them. On gray pages, the border of the page does as well.
void CPictureLikePlaces::AddClearRects(const CRects& rects)
{
    const int textHeight = area.TextHeight;
    const bool isBorderClear = area.Page->GetImage(Image::IT_Gray) != nullptr;
    const CMarginScan scan{.MaxInk = 5 * textHeight * textHeight, .Reach = textHeight};
    for (const CSRect& rect : rects) {
        // A side at the page border is not scanned, as nothing lies beyond it. Without a gray
        // image such a side refuses the rectangle. With a text height of 20, each other side needs
        // 10 clear pixels.
        if (std::ranges::all_of(AllSides, [&](TSide side) {
                return area.IsAtPageBorder(rect, side)
                           ? isBorderClear
                           : ScanRectSide(rect, side, content, scan) >= area.GetNarrowMargin();
            }))
            add(rect, PE_Surroundings);
    }
}

Vtl::CArray<CPictureLikeObject> CPictureLikePlaces::Judge()
{
    // Leaves before the likeness is set up, which is of no use without places.
    if (places.empty())
        return {};
    const CPictureLikeness likeness(area);
    const CQuality sureQuality(715);
    // Larger places come first, so that whatever contains a place has its final quality by the
    // time the place is reached.
    std::ranges::stable_sort(places, std::greater(), [](const CPlace& place) { return GetArea(place.Rect); });
    for (auto place = places.begin(); place != places.end(); ++place) {
        // Looks only at the places before this one, the ones already rated. Inside a picture rated
        // 900 a smaller place is dropped unrated; if the larger one got 700, the smaller is judged
        // on its own.
        const bool isPartOfPicture = std::any_of(places.begin(), place,
            [&](const CPlace& larger) { return larger.Quality > sureQuality && Contains(larger.Rect, place->Rect); });
        place->Quality = isPartOfPicture ? CQuality::WorstQuality : likeness.Calculate(place->Rect, place->Evidence);
    }
    std::erase_if(places, [](const CPlace& place) { return place.Quality < CPictureLikeness::MinQuality; });
    // The second sort puts the best first, which decides who stays when places overlap. Being
    // stable, it keeps the larger one ahead at equal quality.
    std::ranges::stable_sort(places, std::greater(), &CPlace::Quality);
    DropCoveringLaterOnes(places);
    // Copies only the base part of each place; the evidence is left behind.
    return {places.begin(), places.end()};
}

// Free means not yet used for a box and lying wholly in the region. The bounding rectangle is
// tested before the region's exact shape.
CSeparatorVariants CPictureLikePlaces::collectFreeSeparators(
    const CSRect& rect, bool isVertical, CSeparatorKinds kinds) const
{
    CSeparatorVariants separators = CollectSeparatorVariantsInRect(content, rect, isVertical, kinds);
    std::erase_if(separators, [&](CSeparatorVariant separator) {
        return usedSeparators.contains(&separator.GetSeparator()) || !Contains(regionRect, separator.GetRect()) ||
               !RegionContains(area.Region, separator.GetSeparator());
    });
    return separators;
}

}

CPictureLikeObjects ExtractPictureLikeObjects(const CPictureLikenessArea& area)
{
    CPictureLikePlaces places(area);
    // Plain boxes go before those built with corners, so they have the first choice of separators.
    for (const TPictureEvidence evidence : {PE_GradientBox, PE_BlackBox, PE_GradientCorners, PE_BlackCorners})
        places.AddSeparatorsBoxes(evidence);
    for (const TPictureEvidence evidence : {PE_GradientFrame, PE_BlackFrame})
        places.AddFrames(evidence);
    places.AddFilledCorners();
    const CRects largeComponents =
        CollectLargeRectsInRegion(*area.Page->GetContent()->RasterComponents, area.Region, area.TextHeight);
    // For components the edges must lie within a text height, while the pictures below take them
    // at any distance.
    places.AddFramedRects(largeComponents, area.TextHeight);

    CPictureLikeObjects found;
    CRects pictureRects;
    const CSRect regionRect = GetRegionRect(area.Region);
    const CLines lines = area.CollectLinesInRect(regionRect);
    const bool isHieroglyphic = Glossaro::IsHieroglyphicLanguageGroup(area.Page->GetLanguageInfo()->GetLanguageGroup());
    // Words up to this quality may still belong to a picture. The same two limits, 257 and 850,
    // choose the lines that count as text in CPictureLikeness::calculateTextQuality.
    for (const auto& picture : CPictureBuilder(area.Region, area.Page, lines)
                                   .BuildPictures({.SeedFromRasterComponents = true,
                             .MaxPictureWordQuality = CQuality(isHieroglyphic ? 257 : 850),
                             .SnapToFrames = false})) {
        // The bounding rectangle goes on to be judged, while the exact region is returned as it
        // is, whatever Judge says.
        pictureRects.Add(picture->GetRegion().Rect);
        found.Pictures.Add(picture->GetRegion().Region);
    }
    places.AddFramedRects(pictureRects, CBoxByRectOptions::AnyDistance);
    places.AddClearRects(pictureRects);
    places.AddClearRects(largeComponents);
    found.Objects = places.Judge();

    // Starts as a copy and is thinned out only if there is a gray image. Without one both lists
    // are the same, text or not.
    found.TextlessPictures = found.Pictures;
    if (area.Page->GetImage(Image::IT_Gray)) {
        const CLines goodLines = area.CollectLinesInRect(regionRect, CQuality(716));
        std::erase_if(found.TextlessPictures, [&](const CRegionPtr& picture) {
            // Tests the line against the picture's exact region, so a line in a notch of its
            // bounding rectangle does no harm.
            return std::ranges::any_of(
                goodLines, [&](const CLineFragment* line) { return picture->IntersectsRect(line->GetRect()); });
        });
    }
    return found;
}

}

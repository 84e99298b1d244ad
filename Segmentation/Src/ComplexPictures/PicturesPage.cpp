/*
 * Gathers what later steps need to know about a page of pictures. Seeds come first, since without
 * them nothing else is computed; the region minus the seeds then yields the lines of text, and the
 * dark lines yield the usual text height. Boxes formed by separators and the visible images of the
 * source document are added for the whole region. The function that collects words by area and
 * polarity serves these lines and is open to other steps as well.
 */
#include "ComplexPictures/PicturesPage.h"

#include "ComplexPictures/PictureSeeds.h"
#include "Pictures/TextObstacles.h"
#include "Platform/Vantle/Registry.h"
#include "Separators/SeparatorsBoxesBuilder.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Statistics.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

// Needs at least one seed, as it takes the first entry without a check; DescribePicturesPage
// returns early when there are none.
CRegionPtr getFreeArea(const CPicturesPage& page)
{
    // United two by two: hundreds of slanting strokes, taken out one by one, would cost as many passes over all of
    // them.
    Vtl::CArray<CRegionPtr> taken = page.Seeds;
    // Each pass halves the list in place: 5 regions become 3, then 2, then 1. Writing to entry i
    // is possible because the pair read for it, 2i and 2i + 1, has not been overwritten yet.
    for (; taken.Size() > 1; taken.SetSize((taken.Size() + 1) / 2)) {
        for (int i = 0; i < taken.Size() / 2; ++i) {
            // The list holds pointers to the page's seeds, so uniting without a copy would change
            // the seeds themselves.
            const CRegionPtr both = taken[2 * i]->Clone();
            both->UniteWith(*taken[2 * i + 1]);
            taken[i] = both;
        }
        // An odd region at the end has no partner and moves on to the next pass as it is.
        if (taken.Size() % 2 != 0)
            taken[taken.Size() / 2] = taken[taken.Size() - 1];
    }
    const CRegionPtr area = page.Context.GetRegion()->Clone();
    area->Subtract(*taken[0]);
    return area;
}

// Pictures of the source document

// One with ink on it, of which all lies in the region.
bool isVisiblePicture(const CDocumentModelContext& context, const CSRect& rect)
{
    const CPageContent& content = *context.PageObjects->GetContent();
    const auto hasComponentInside = [&](const CRasterComponents& components) {
        // Ink that merely crosses the rectangle does not count, as it may belong to something
        // else.
        return std::ranges::any_of(CollectObjectsInRect(components, rect),
            [&](const CRasterComponent* component) { return Contains(rect, component->GetRect()); });
    };
    // Both lists of components must have one inside. The cheap test of the region goes first.
    return context.GetRegion()->ContainsRect(rect) && hasComponentInside(*content.RasterComponents) &&
           hasComponentInside(*content.DrawnComponents);
}

Vtl::CPtr<const CWordFragment> createXPicture(const CSRect& rect, const Vtl::CPtr<const CXObjectInfoItem>& image)
{
    const Vtl::CPtr<CXObjectInfo> info = new CXObjectInfo;
    info->Items.Add(image);
    const Vtl::CPtr<CWordFragment> picture = new CWordFragment(rect);
    picture->TextQuality = picture->PunctuationQuality = CQuality::WorstQuality;
    picture->XInfo = info;
    return picture;
}

// Words may also lie on a picture and name it as their source; it is then taken once.
Vtl::CArray<Vtl::CPtr<const CWordFragment>> collectXPictures(const CDocumentModelContext& context)
{
    const Corvaine::IPageObjects& page = *context.PageObjects;
    Vtl::CArray<Vtl::CPtr<const CWordFragment>> pictures;
    if (!page.HasSourceObjects())
        return pictures;
    Vtl::CHashTable<AuxInfo::IDocumentImage*> knownImages;
    for (const CWordFragment* word : CollectObjectsInRect(*page.GetContent()->WordFragments, context.GetRect())) {
        // Such a word is itself the picture, so its own rectangle is tested and it is used as it
        // stands.
        if (word->IsXPicture()) {
            if (isVisiblePicture(context, word->GetRect()))
                pictures.Add(word);
            continue;
        }
        if (!word->XInfo)
            continue;
        for (const auto& item : word->XInfo->Items) {
            const auto* source = dynamic_cast<const CXRasterImageObjectInfo*>(&*item);
            // Adding fails for an image that is known already. It is entered before the test of
            // visibility, so an image found invisible is not tested again for the next word that
            // names it.
            if (source == nullptr || !source->Image || !knownImages.Add(source->Image))
                continue;
            Vtl::CRect rect = source->Image->GetRect();
            // The image gives its place in the coordinates of the source document, while
            // components and region use those of the page.
            page.ConvertToPage(rect);
            if (isVisiblePicture(context, CSRect(rect)))
                pictures.Add(createXPicture(CSRect(rect), item));
        }
    }
    return pictures;
}

// Text

Vtl::CPtr<const CLineFragments> buildLines(const CPageContent& content, const Image::IRegion& area, bool isInverted)
{
    // White gaps are no obstacles here.
    constexpr CTextObstaclesLimits limits{
        .MinEdgeQuality = CQuality(769), .MinEdgeStrength = 51, .MinGapQuality = CQuality(1025)};
    // Obstacles are collected from the rectangle around the area, which can be larger than the
    // area; the words come from within the area alone.
    return Vtl::CreateObject<IObjectsExtraction>(u"Velmora.ObjectsExtraction")
        ->BuildLines(
            CollectWordsInside(content, area, isInverted), CollectTextObstacles(content, GetRegionRect(area), limits));
}

// The longer a line, the more it counts.
int calculateTextHeight(const CLineFragments& lines, int resolution)
{
    constexpr CQuality minTextQuality(512);
    constexpr int usualHeightInPoints = 10;
    Vtl::CArray<CWeightedValue> heights;
    for (const auto& line : lines) {
        // Length and height follow the direction of the line, so that vertical lines are measured
        // like horizontal ones.
        const int length = GetExtentAlong(line->GetRect(), line->IsVertical).Length();
        const int height = GetExtentAcross(line->GetRect(), line->IsVertical).Length();
        if (line->GetTextQuality() >= minTextQuality)
            heights.Add({height, length / height});
    }
    // With no sure line a usual size is assumed, 20 pixels at 144 dpi, so the result is usable
    // even on a page without text.
    return heights.empty() ? PointsToPixels(usualHeightInPoints, resolution) : GetWeightedMedian(std::move(heights));
}

// Boxes

CSeparatorsBoxes findBoxes(const CDocumentModelContext& context)
{
    const CPageContent& content = *context.PageObjects->GetContent();
    CSeparatorsBoxesBuilder builder(*context.GetRegion(), content.GetResolution());
    builder.CollectSeparatorsInArea(content, SK_Black | SK_Gradient, TAreaFit::Inside);
    CSeparatorsBoxes boxes = builder.BuildBoxes();
    // Stable, so that boxes of equal area keep the builder's order.
    std::ranges::stable_sort(boxes, std::greater(), [](const CSeparatorsBox& box) { return GetArea(box.Rect); });
    return boxes;
}

}

CPicturesPage DescribePicturesPage(const CDocumentModelContext& context)
{
    CPicturesPage page(context);
    page.Seeds = FindPictureSeeds(context);
    // The text height stays -1 here and the lists stay empty, but the lines are not null.
    if (page.Seeds.empty())
        return page;
    const CRegionPtr freeArea = getFreeArea(page);
    page.DarkLines = buildLines(page.Content, *freeArea, /*isInverted*/ false);
    page.LightLines = buildLines(page.Content, *freeArea, /*isInverted*/ true);
    // Dark lines alone set the height; light ones have no say in it, even if there are no dark
    // ones.
    page.TextHeight = calculateTextHeight(*page.DarkLines, page.Content.GetResolution());
    page.Boxes = findBoxes(context);
    page.XPictures = collectXPictures(context);
    return page;
}

CWords CollectWordsInside(const CPageContent& content, const Image::IRegion& area, bool isInverted)
{
    const CSRect rect = GetRegionRect(area);
    CWords words = CollectObjectsInside(*content.WordFragments, rect, area);
    // Vertical words are kept in a list of their own and would be missed otherwise.
    words.AppendArray(CollectObjectsInside(*content.VertWordFragments, rect, area));
    std::erase_if(words, [isInverted](const CWordFragment* word) { return word->IsInverted != isInverted; });
    return words;
}

}

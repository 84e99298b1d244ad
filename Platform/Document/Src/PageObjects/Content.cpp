/*
 * Fills a CPageContent with what was found on a page. CreateContent makes the images first,
 * because the regions of slanting rules and large drawings are read from the runs of these images
 * and their owners. Separators, zones, textures and words follow, and components come last, as
 * they learn from the words whether they are text. Objects whose rectangle says too little about
 * them get a region of their own ink from createInkRegions.
 */
#include "Platform/Document/Src/PageObjects/Content.h"

#include "Platform/Document/Src/PageObjects/Reading.h"
#include "Platform/Vantle/Registry.h"

#include <climits>
#include <unordered_map>
#include <unordered_set>

namespace Velmora::PageObjects {

// What fills little of its rectangle is known by its pixels: a slanting rule, a frame, the dark edges of a copy. There
// may be hundreds that cross each other's rectangles, so one pass over the page serves them all.
template<class T>
static Vtl::CArray<Vtl::CPtr<const Image::IRegion>> createInkRegions(
    const Vtl::CArray<Vtl::CPtr<T>>& objects, const CExtendedRleImage& page)
{
    // The runs of one object, row after row from the top of its rectangle, with an end mark behind
    // each closed row.
    struct CInk {
        Vtl::CArray<CSInterval> Runs;
        int ClosedRows = 0;
        void CloseRows(int count)
        {
            for (; ClosedRows < count; ++ClosedRows)
                Runs.push_back(Image::EndOfRuns);
        }
    };
    std::vector<CInk> inks(objects.size());
    // If two objects share a component, its ink goes to the first.
    std::unordered_map<const CRasterComponent*, int> owners;                             // the objects they belong to
    // A row that no object touches keeps a left beyond its right, and is skipped below.
    std::vector<int> lefts(page.GetImage()->GetHeight(), INT_MAX), rights(lefts.size()); // of the objects in a row
    for (int i = 0; i < objects.Size(); ++i) {
        for (const auto& component : objects[i]->RasterInfo->Components)
            owners.emplace(component, i);
        const CSRect& rect = objects[i]->GetRect();
        for (int y = rect.top; y < rect.bottom; ++y) {
            lefts[y] = std::min<int>(lefts[y], rect.left);
            rights[y] = std::max<int>(rights[y], rect.right);
        }
    }

    const auto reader = Vtl::CheckedCast<Image::IRLEImageReader>(page.GetImage()->GetReader());
    for (int y = 0; y < page.GetImage()->GetHeight(); ++y) {
        if (lefts[y] >= rights[y])
            continue;
        // Owners advance together with the runs, even past those that are skipped on the left;
        // otherwise they would be matched to the wrong ink.
        const CRasterComponent* const* owner = page.GetData().GetLine(y);
        for (const CSInterval* run = reader->GetRow(y); run->start < rights[y]; ++run, ++owner) {
            if (run->end <= lefts[y])
                continue;
            if (const auto found = owners.find(*owner); found != owners.end()) {
                CInk& ink = inks[found->second];
                // Closes the rows above, empty ones included: for an object whose top is 100 and
                // whose first ink is in row 103, three end marks come before the run.
                ink.CloseRows(y - objects[found->second]->GetRect().top);
                ink.Runs.push_back(*run);
            }
        }
    }

    Vtl::CArray<Vtl::CPtr<const Image::IRegion>> regions;
    for (int i = 0; i < objects.Size(); ++i) {
        const CSRect& rect = objects[i]->GetRect();
        // SetRows is told the full height, so the rows below the last ink must be closed, too.
        inks[i].CloseRows(rect.Height());
        const auto region = Vtl::CreateObject<Image::IRegion>(u"Image.Region");
        // Runs are already in the page's x; just the rows have to be moved down to the object's
        // top.
        region->SetRows(inks[i].Runs.data(), rect.Height(), {0, rect.top});
        regions.push_back(region);
    }
    return regions;
}

static Vtl::CPtr<CBlackSeparator> createSeparator(const CRule& rule)
{
    const CSRect& rect = rule.Component->GetRect();
    // The share of ink is turned into a quality out of 1024: half inked gives 512.
    const Vtl::CPtr<CBlackSeparator> separator(
        new CBlackSeparator(rect, rule.IsVertical, CQuality(static_cast<int>(1024 * rule.InkedShare))));
    const Vtl::CPtr<CRasterObjectInfo> info(new CRasterObjectInfo);
    info->Add(rule.Component);
    separator->RasterInfo = info;
    return separator;
}

// Rules and rows of dots by direction.
static void addSeparators(const CFoundObjects& found, CPageContent& content)
{
    // The index is IsVertical: horizontal ones at 0, vertical ones at 1, as in the content's own
    // lists.
    Vtl::CArray<Vtl::CPtr<CBlackSeparator>> black[2];
    Vtl::CArray<Vtl::CPtr<CDottedSeparator>> dotted[2];
    Vtl::CArray<Vtl::CPtr<CBlackSeparator>> slanting;
    for (const CRule& rule : found.Rules.Rules) {
        // A rule without a pixel left has nothing to show, and addComponents passes over it as
        // well.
        if (rule.Component->BlackPixels == 0)
            continue;
        const auto separator = createSeparator(rule);
        black[rule.IsVertical].push_back(separator);
        const CSRect& rect = separator->GetRect();
        // A straight rule is about as high as it is thick. One of thickness 4 in a rectangle 12
        // high exceeds 4 + 2, so it slants, and its rectangle alone would cover what stands beside
        // it.
        if ((rule.IsVertical ? rect.Width() : rect.Height()) > separator->EstimateThickness() + 2)
            slanting.push_back(separator);
    }
    const auto regions = createInkRegions(slanting, *content.ExtendedImage);
    for (int i = 0; i < slanting.Size(); ++i)
        slanting[i]->OwnRegion = regions[i];
    // Dashed rows are listed with the solid rules; dotted ones have lists of their own.
    for (const auto& row : found.DottedRows.Dashed)
        black[row->IsVertical].push_back(row);
    for (const auto& row : found.DottedRows.Dotted)
        dotted[row->IsVertical].push_back(row);
    for (const int direction : {0, 1}) {
        AddSorted(*content.BlackSeparators[direction], black[direction]);
        AddSorted(*content.DottedSeparators[direction], dotted[direction]);
    }
}

static bool isLargeDrawing(const CWordFragment& fragment, int resolution)
{
    constexpr int minSize = 24; // points
    // Neither a letter nor a punctuation mark has been seen in it, and its shorter side has at
    // least 24 points: 100 pixels at a resolution of 300.
    const CSRect& rect = fragment.GetRect();
    return std::max(fragment.TextQuality, fragment.PunctuationQuality) == CQuality::WorstQuality &&
           std::min(rect.Width(), rect.Height()) * 72 >= minSize * resolution;
}

// Frames and the dark edges of a copy are known by their ink: a whole page may stand in them. Curves and meshes of thin
// lines fill their rectangle.
static bool leavesRoomForText(const CWordFragment& drawing, const Image::IRegion& ink, int resolution)
{
    constexpr int maxThinStroke = 3; // points
    const CRasterObjectInfo& info = *drawing.RasterInfo;
    // Pixels divided by the runs of both directions give about the width of a stroke: a bar of
    // 1000 by 20 has 20000 pixels in 1020 runs, nearly 20.
    const long long runs = info.HorzRuns + info.VertRuns;
    const CSRect& rect = drawing.GetRect();
    // The middle half in both directions: for a width of 400, from 100 to 300 off the left edge.
    const int marginX = rect.Width() / 4, marginY = rect.Height() / 4;
    const Vtl::CRect middle{rect.left + marginX, rect.top + marginY, rect.right - marginX, rect.bottom - marginY};
    // At a resolution of 300 the limit is 12.5 pixels. Thicker strokes are enough by themselves;
    // thin ones must leave the middle free, as a frame does.
    return 72LL * info.BlackPixels > maxThinStroke * resolution * runs || !ink.IntersectsRect(middle);
}

static void addWords(const CFoundObjects& found, CPageContent& content)
{
    // Copies, as light words are added to them and what was found must stay unchanged.
    auto horizontal = found.Words.Horizontal, vertical = found.Words.Vertical;
    horizontal.AppendArray(found.Inverted.Words.Horizontal);
    Vtl::CArray<Vtl::CPtr<CWordFragment>> drawings[2]; // the second ones are light
    for (const auto& word : horizontal)
        if (isLargeDrawing(*word, content.GetResolution()))
            drawings[word->IsInverted].push_back(word);
    for (const bool isInverted : {false, true}) {
        // Has to come before the image is used: CreateContent makes the inverted one just where
        // there are inverted zones.
        if (drawings[isInverted].empty())
            continue;
        // The components of light words own runs in the inverted image, so their ink must be
        // looked up there.
        const auto inks = createInkRegions(
            drawings[isInverted], isInverted ? *content.InvertedExtendedImage : *content.ExtendedImage);
        for (int i = 0; i < inks.Size(); ++i)
            if (leavesRoomForText(*drawings[isInverted][i], *inks[i], content.GetResolution()))
                drawings[isInverted][i]->OwnRegion = inks[i];
    }
    // Vertical words are added without a look for large drawings.
    vertical.AppendArray(found.Inverted.Words.Vertical);
    AddSorted(*content.WordFragments, horizontal);
    AddSorted(*content.VertWordFragments, vertical);
}

static void addComponents(const CFoundObjects& found, CPageContent& content)
{
    Vtl::CArray<Vtl::CPtr<CRasterComponent>> components = found.Ink.Components;
    components.AppendArray(found.Inverted.Components);
    // Rules have components outside of the lists above, so they are added here.
    for (const CRule& rule : found.Rules.Rules)
        if (rule.Component->BlackPixels > 0)
            components.push_back(rule.Component);
    AddSorted(*content.RasterComponents, components);

    // Gathered from the words in the content, so addWords must have run before.
    std::unordered_set<const CRasterComponent*> text;
    text.reserve(components.size());
    for (const CWordFragments* const words : {&*content.WordFragments, &*content.VertWordFragments})
        for (const auto& word : *words)
            if (IsText(*word))
                text.insert(word->RasterInfo->Components.begin(), word->RasterInfo->Components.end());
    // Set either way, so that no earlier mark survives.
    for (const auto& component : components)
        component->IsText = text.contains(component);
    // Goes through the content's sorted list rather than the local one, so the others come in the
    // same order.
    for (const auto& component : *content.RasterComponents)
        if (!component->IsText)
            content.NonTextComponents->Add(component);
}

Vtl::CPtr<CPageContent> CreateContent(const CPage& page, const CFoundObjects& found)
{
    const CSRect pageRect(Image::GetImageRect(*page.BlackWhite));
    const Vtl::CPtr<CPageContent> content(new CPageContent(pageRect, page.Resolution()));
    // Without rules the ink is that of the page as it came.
    content->ExtendedImage = CreateExtendedImage(
        found.Rules.Rules.empty() ? page.BlackWhite : CreateImage(found.Ink.Ink.Rows, page.Resolution()),
        found.Ink.Ink);
    // The same ink with x and y exchanged; FindComponents has kept it in step with the rows.
    content->TransposedImage = CreateImage(found.Ink.Columns, page.Resolution());
    // Without inverted zones this image stays unset.
    if (!found.Inverted.Zones.empty())
        content->InvertedExtendedImage =
            CreateExtendedImage(CreateImage(found.Inverted.Ink.Rows, page.Resolution()), found.Inverted.Ink);

    addSeparators(found, *content);
    AddSorted(*content->InvertedZones, found.Inverted.Zones);
    AddSorted(*content->TextureAreas, found.Textures);
    addWords(found, *content);
    addComponents(found, *content);
    return content;
}

}

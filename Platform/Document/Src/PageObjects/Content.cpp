#include "Platform/Document/Src/PageObjects/Content.h"

#include "Platform/Document/Src/PageObjects/Reading.h"
#include "Platform/Vantle/Registry.h"

#include <unordered_set>

namespace Velmora::PageObjects {

// What fills little of its rectangle is known by its pixels: a slanting rule, a frame, the dark edges of a copy.
static Vtl::CPtr<const Image::IRegion> createInkRegion(
    const CSRect& rect, const CRasterObjectInfo& object, const CExtendedRleImage& page)
{
    const CInkRows ink = ReadInk(*page.CreateImage(rect, object.Components));
    const auto region = Vtl::CreateObject<Image::IRegion>(u"Image.Region");
    region->SetRows(ink.Row(0), rect.Height(), {rect.left, rect.top});
    return region;
}

static Vtl::CPtr<CBlackSeparator> createSeparator(const CRule& rule, const CExtendedRleImage& page)
{
    const CSRect& rect = rule.Component->GetRect();
    const Vtl::CPtr<CBlackSeparator> separator(
        new CBlackSeparator(rect, rule.IsVertical, CQuality(static_cast<int>(1024 * rule.InkedShare))));
    const Vtl::CPtr<CRasterObjectInfo> info(new CRasterObjectInfo);
    info->Add(rule.Component);
    separator->RasterInfo = info;
    if ((rule.IsVertical ? rect.Width() : rect.Height()) > separator->EstimateThickness() + 2)
        separator->OwnRegion = createInkRegion(rect, *info, page);
    return separator;
}

// Rules and rows of dots by direction.
static void addSeparators(const CFoundObjects& found, CPageContent& content)
{
    Vtl::CArray<Vtl::CPtr<CBlackSeparator>> black[2];
    Vtl::CArray<Vtl::CPtr<CDottedSeparator>> dotted[2];
    for (const CRule& rule : found.Rules.Rules)
        if (rule.Component->BlackPixels > 0)
            black[rule.IsVertical].push_back(createSeparator(rule, *content.ExtendedImage));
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
    const long long runs = info.HorzRuns + info.VertRuns;
    const CSRect& rect = drawing.GetRect();
    const int marginX = rect.Width() / 4, marginY = rect.Height() / 4;
    const Vtl::CRect middle{rect.left + marginX, rect.top + marginY, rect.right - marginX, rect.bottom - marginY};
    return 72LL * info.BlackPixels > maxThinStroke * resolution * runs || !ink.IntersectsRect(middle);
}

static void addWords(const CFoundObjects& found, CPageContent& content)
{
    auto horizontal = found.Words.Horizontal, vertical = found.Words.Vertical;
    horizontal.AppendArray(found.Inverted.Words.Horizontal);
    for (const auto& word : horizontal) {
        if (!isLargeDrawing(*word, content.GetResolution()))
            continue;
        const auto ink = createInkRegion(word->GetRect(), *word->RasterInfo,
            word->IsInverted ? *content.InvertedExtendedImage : *content.ExtendedImage);
        if (leavesRoomForText(*word, *ink, content.GetResolution()))
            word->OwnRegion = ink;
    }
    vertical.AppendArray(found.Inverted.Words.Vertical);
    AddSorted(*content.WordFragments, horizontal);
    AddSorted(*content.VertWordFragments, vertical);
}

static void addComponents(const CFoundObjects& found, CPageContent& content)
{
    Vtl::CArray<Vtl::CPtr<CRasterComponent>> components = found.Ink.Components;
    components.AppendArray(found.Inverted.Components);
    for (const CRule& rule : found.Rules.Rules)
        if (rule.Component->BlackPixels > 0)
            components.push_back(rule.Component);
    AddSorted(*content.RasterComponents, components);

    std::unordered_set<const CRasterComponent*> text;
    text.reserve(components.size());
    for (const CWordFragments* const words : {&*content.WordFragments, &*content.VertWordFragments})
        for (const auto& word : *words)
            if (IsText(*word))
                text.insert(word->RasterInfo->Components.begin(), word->RasterInfo->Components.end());
    for (const auto& component : components)
        component->IsText = text.contains(component);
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
    content->TransposedImage = CreateImage(found.Ink.Columns, page.Resolution());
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

#include "Platform/Document/Src/PageObjects/Content.h"

#include "Platform/Document/Src/PageObjects/Reading.h"
#include "Platform/Document/Src/StandardImages.h"
#include "Platform/Vantle/Registry.h"

#include <unordered_set>

namespace Velmora::PageObjects {

static Vtl::CPtr<const Image::IRegion> createInkRegion(const CRasterComponent& component, const COwnedInk& ink)
{
    const CSRect& rect = component.GetRect();
    CInkRows rows;
    for (int y = rect.top; y < rect.bottom; ++y) {
        const int first = ink.Rows.FindRun(y, rect.left, rect.right);
        for (int run = first; run >= 0 && ink.Rows[run].start < rect.right; ++run)
            if (ink.Owners[run] == &component)
                rows.AddRun(ink.Rows[run]);
        rows.CloseRow();
    }
    const auto region = Vtl::CreateObject<Image::IRegion>(u"Image.Region");
    region->SetRows(rows.Row(0), rect.Height(), {0, rect.top});
    return region;
}

static Vtl::CPtr<CBlackSeparator> createSeparator(const CRule& rule, const COwnedInk& ink)
{
    const CSRect& rect = rule.Component->GetRect();
    const Vtl::CPtr<CBlackSeparator> separator(
        new CBlackSeparator(rect, rule.IsVertical, CQuality(static_cast<int>(1024 * rule.InkedShare))));
    const Vtl::CPtr<CRasterObjectInfo> info(new CRasterObjectInfo);
    info->Add(rule.Component);
    separator->RasterInfo = info;
    // A slanting rule is known by its pixels.
    if ((rule.IsVertical ? rect.Width() : rect.Height()) > separator->EstimateThickness() + 2)
        separator->OwnRegion = createInkRegion(*rule.Component, ink);
    return separator;
}

static Vtl::CPtr<const CExtendedRleImage> createExtendedImage(
    const Vtl::CPtr<Image::IImage>& image, const COwnedInk& ink)
{
    const Vtl::CPtr<CExtendedRleImageData> data(new CExtendedRleImageData);
    Vtl::CArray<const CRasterComponent*> owners;
    for (int y = 0; y < ink.Rows.Height(); ++y) {
        owners.assign(ink.Owners.begin() + ink.Rows.RowStart(y), ink.Owners.begin() + ink.Rows.RowStart(y + 1) - 1);
        data->AddLine(owners);
    }
    return new CExtendedRleImage(image, data);
}

// Rules and rows of dots by direction.
static void addSeparators(const CFoundObjects& found, CPageContent& content)
{
    Vtl::CArray<Vtl::CPtr<CBlackSeparator>> black[2];
    Vtl::CArray<Vtl::CPtr<CDottedSeparator>> dotted[2];
    for (const CRule& rule : found.Rules.Rules)
        if (rule.Component->BlackPixels > 0)
            black[rule.IsVertical].push_back(createSeparator(rule, found.Ink.Ink));
    for (const auto& row : found.DottedRows.Dashed)
        black[row->IsVertical].push_back(row);
    for (const auto& row : found.DottedRows.Dotted)
        dotted[row->IsVertical].push_back(row);
    for (const int direction : {0, 1}) {
        AddSorted(*content.BlackSeparators[direction], black[direction]);
        AddSorted(*content.DottedSeparators[direction], dotted[direction]);
    }
}

// A large drawing is known by its pixels, too: the dark edge of a copy, or a frame, may go round the whole page.
static void shapeDrawings(const CPage& page, const CFoundObjects& found)
{
    const double leastSide = 24 * page.Point();
    for (const auto& word : found.Words.Horizontal) {
        const CSRect& rect = word->GetRect();
        if (!IsText(*word) && std::min(rect.Width(), rect.Height()) >= leastSide &&
            word->RasterInfo->Components.Size() == 1)
            word->OwnRegion = createInkRegion(*word->RasterInfo->Components[0], found.Ink.Ink);
    }
}

static void addWords(const CFoundObjects& found, CPageContent& content)
{
    auto horizontal = found.Words.Horizontal, vertical = found.Words.Vertical;
    horizontal.AppendArray(found.Inverted.Words.Horizontal);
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
    for (const auto& component : *content.RasterComponents)
        if (!text.contains(component))
            content.NonTextComponents->Add(component);
}

Vtl::CPtr<CPageContent> CreateContent(const CPage& page, const CFoundObjects& found)
{
    const CSRect pageRect(Image::GetImageRect(*page.BlackWhite));
    const Vtl::CPtr<CPageContent> content(new CPageContent(pageRect, page.Resolution()));
    addSeparators(found, *content);
    AddSorted(*content->InvertedZones, found.Inverted.Zones);
    AddSorted(*content->TextureAreas, found.Textures);
    shapeDrawings(page, found);
    addWords(found, *content);
    addComponents(found, *content);

    // Without rules the ink is that of the page as it came.
    content->ExtendedImage = createExtendedImage(
        found.Rules.Rules.empty() ? page.BlackWhite : CreateImage(found.Ink.Ink.Rows, page.Resolution()),
        found.Ink.Ink);
    content->TransposedImage = CreateImage(found.Ink.Columns, page.Resolution());
    if (!found.Inverted.Zones.empty())
        content->InvertedExtendedImage =
            createExtendedImage(CreateImage(found.Inverted.Ink.Rows, page.Resolution()), found.Inverted.Ink);
    AddStandardImages(*content);
    return content;
}

}

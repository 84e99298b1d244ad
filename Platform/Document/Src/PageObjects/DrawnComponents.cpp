// Rules and what touches them were parted when the components of the page were found. Here their ink is put together
// again, without that of text, and on gray pages with the places where the darkness jumps: the outlines of what is too
// light to be ink, and the grain of pale photographs. Letters have outlines, too, so those in words don't count. Where
// even the paper around the words is grainy, such places tell nothing. Of what is hardly darker than the paper the
// straight edges don't count either: they are those of tinted cells and boxes.

#include "Platform/Document/Src/PageObjects/DrawnComponents.h"

#include "Platform/Document/Src/PageObjects/Components.h"
#include "Platform/Document/Src/PageObjects/Gradients.h"
#include "Platform/Document/Src/PageObjects/Reading.h"

#include <unordered_set>

namespace Velmora::PageObjects {

// The words and marks with the blurred edges of their letters.
static Vtl::CPtr<const Image::IRegion> findText(const CPageContent& content)
{
    const int blur = content.GetResolution() / 72;
    Vtl::CArray<Vtl::CRect> rects;
    for (const CWordFragments* const words : {&*content.WordFragments, &*content.VertWordFragments}) {
        for (const auto& word : *words) {
            const CSRect& rect = word->GetRect();
            if (IsText(*word))
                rects.Add({rect.left - blur, rect.top - blur, rect.right + blur, rect.bottom + blur});
        }
    }
    return Image::CreateRegionFromRects(rects);
}

// Rules without gaps: letters that stand on one have taken its ink there.
static Vtl::CPtr<const Image::IRegion> findRules(const CPageContent& content)
{
    Vtl::CArray<Vtl::CRect> rects, rowsOfShape;
    for (const auto& rules : content.BlackSeparators) {
        for (const auto& rule : *rules) {
            if (rule->HasShape()) {
                rule->OwnRegion->GetRowHullRects(rowsOfShape);
                rects.AppendArray(rowsOfShape);
            } else {
                rects.Add(rule->GetRect());
            }
        }
    }
    const auto region = Image::CreateRegionFromRects(rects);
    region->IntersectWithRect(content.GetPageRect()); // hand-made ones may reach beyond it
    return region;
}

// The ink of a row but for that of text. Where a rule touched other ink, a pixel had been taken out between them.
static void copyDrawnRuns(const CSInterval* run, const CRasterComponent* const* owner, CSInterval* output)
{
    const CRasterComponent* last = nullptr;
    for (; !Image::IsEndOfRuns(*run); ++run, ++owner) {
        if ((*owner)->IsText)
            continue;
        if (last && last != *owner && output[-1].end + 1 == run->start)
            output[-1].end = run->end;
        else
            *output++ = *run;
        last = *owner;
    }
    *output = Image::EndOfRuns;
}

// What the row has outside the hidden places. Passes quickly over what is in them, which is most on pages of text.
static void copyVisibleRuns(const CSInterval* run, const CSInterval* hidden, CSInterval* output)
{
    for (int from = 0;; from = hidden++->end) {
        while (run->start < from && run->end <= from)
            ++run;
        for (; run->start < hidden->start; ++run) {
            *output++ = CSInterval(std::max<int>(run->start, from), std::min(run->end, hidden->start));
            if (run->end > hidden->start)
                break; // it may go on behind the hidden place
        }
        if (Image::IsEndOfRuns(*hidden))
            break;
    }
    *output = Image::EndOfRuns;
}

using CReader = Vtl::CPtr<Image::IRLEImageReader>;

// A sample of rows will do.
static bool isPaperGrainy(const CPageContent& content, const Image::IRegion& text, Image::IRLEImageReader& edges)
{
    constexpr double minShareOfEdges = 0.1; // clean paper with words on photographs stays below 0.06
    constexpr int step = 8;
    const int reach = 2 * content.GetResolution() / 72;
    const auto paper = text.Clone();
    paper->Inflate(reach, reach);
    paper->Subtract(text);

    std::vector<CSInterval> common(content.GetPageRect().Width() + 3);
    long long edgePixels = 0, pixels = 0;
    for (int y = 0; y < content.GetPageRect().Height(); y += step) {
        const CSInterval* const row = paper->GetRow(y);
        Image::CombineRuns<Image::SO_Intersect>(edges.GetRow(y), row, common.data());
        edgePixels += Image::GetRunsLength(common.data());
        pixels += Image::GetRunsLength(row);
    }
    return static_cast<double>(edgePixels) > minShareOfEdges * static_cast<double>(pixels);
}

// The words and marks, and the straight edges between tones.
static Vtl::CPtr<const Image::IRegion> findTextAndTints(const CPageContent& content, const Image::IRegion& text)
{
    const int margin = 2 * content.GetResolution() / 72;
    Vtl::CArray<Vtl::CRect> rects;
    for (const auto& gradients : content.GradientSeparators) {
        for (const auto& gradient : *gradients) {
            rects.push_back(gradient->GetRect());
            rects.back().InflateRect(margin, margin);
        }
    }
    const auto region = Image::CreateRegionFromRects(rects);
    region->IntersectWithRect(content.GetPageRect());
    region->UniteWith(text);
    return region;
}

static CReader getReader(const auto& image)
{
    return Vtl::CheckedCast<Image::IRLEImageReader>(image->GetImage()->GetReader());
}

struct CEdges {
    CReader Reader;
    Vtl::CPtr<const Image::IRegion> Hidden; // where they tell of no drawing
};

static std::vector<CEdges> findEdges(const CPageContent& content, const Vtl::CPtr<Image::IImage>& grayImage)
{
    std::vector<CEdges> edges;
    if (!content.GradientImages[0])
        return edges;
    const auto text = findText(content);
    const auto add = [&](const CEdgeImages& images, const auto& findHidden) {
        if (!images[0] || isPaperGrainy(content, *text, *getReader(images[0])))
            return;
        const Vtl::CPtr<const Image::IRegion> hidden = findHidden();
        for (const auto& image : images)
            edges.push_back({getReader(image), hidden});
    };
    add(content.GradientImages, [&] { return text; });
    if (CEdgeImages paleEdges; grayImage && !edges.empty()) {
        CreatePaleEdgeImages(grayImage, paleEdges);
        add(paleEdges, [&] { return findTextAndTints(content, *text); });
    }
    return edges;
}

static CInkRows collectDrawnInk(const CPageContent& content, const Vtl::CPtr<Image::IImage>& grayImage)
{
    const CReader ink = getReader(content.ExtendedImage);
    const std::vector<CEdges> edges = findEdges(content, grayImage);

    const auto rules = findRules(content);
    const int width = content.GetPageRect().Width(), height = content.GetPageRect().Height();
    CInkRows drawn(width);
    std::vector<CSInterval> row(width + 3), visible(width + 3), united(width + 3);
    const auto unite = [&](const CSInterval* added) {
        if (Image::IsEndOfRuns(*added))
            return;
        Image::CombineRuns<Image::SO_Unite>(row.data(), added, united.data());
        row.swap(united);
    };
    for (int y = 0; y < height; ++y) {
        copyDrawnRuns(ink->GetRow(y), content.ExtendedImage->GetData().GetLine(y), row.data());
        unite(rules->GetRow(y));
        for (const auto& [reader, hidden] : edges) {
            copyVisibleRuns(reader->GetRow(y), hidden->GetRow(y), visible.data());
            unite(visible.data());
        }
        drawn.AddRow(row.data());
    }
    return drawn;
}

// Shadows along the edges of a sheet hang together all around it, with rules and specks there. Their rectangle is the
// page's, though nothing of them reaches further in than a sixteenth.
static std::unordered_set<const CRasterComponent*> findFrames(
    const COwnedInk& ink, const Vtl::CArray<Vtl::CPtr<CRasterComponent>>& components)
{
    const int marginX = ink.Rows.Width() / 16, marginY = ink.Rows.Height() / 16;
    const CSRect inside(marginX, marginY, ink.Rows.Width() - marginX, ink.Rows.Height() - marginY);
    std::unordered_set<const CRasterComponent*> frames;
    for (const auto& component : components) {
        if ((component->GetRect() & inside) == inside)
            frames.insert(component);
    }
    for (int y = inside.top; y < inside.bottom && !frames.empty(); ++y) {
        for (int run = ink.Rows.RowStart(y); run < ink.Rows.RowStart(y + 1) - 1; ++run) {
            if (ink.Rows[run].start < inside.right && ink.Rows[run].end > inside.left)
                frames.erase(ink.Owners[run]);
        }
    }
    return frames;
}

void AddDrawnComponents(CPageContent& content, const Vtl::CPtr<Image::IImage>& grayImage)
{
    CInkRows all = collectDrawnInk(content, grayImage);
    const CInkPieces pieces = FindPieces(all);
    Vtl::CArray<Vtl::CPtr<CRasterComponent>> components;
    COwnedInk ink = ShareOut(std::move(all), pieces, components);
    MeasureOwners(ink);

    const auto frames = findFrames(ink, components);
    KeepComponents(ink, components, [&](const CRasterComponent& component) {
        constexpr int minSize = 2; // points, of the longer side; less is a speck
        const CSRect& rect = component.GetRect();
        return std::max(rect.Width(), rect.Height()) * 72 >= minSize * content.GetResolution() &&
               !frames.contains(&component);
    });
    AddSorted(*content.DrawnComponents, components);
    content.DrawnExtendedImage = CreateExtendedImage(CreateImage(ink.Rows, content.GetResolution()), ink);
}

}

// Seeds are words that don't look like text, paragraphs that look least like it, and drawings. Those that are close
// together are united, and what remains small is dropped.

#include "Pictures/Extraction/CandidateAreas.h"

#include "Platform/Language/LanguageGroup.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Geometry/RectOrders.h"

namespace Velmora {

namespace {

using CRects = Vtl::CArray<CSRect>;

constexpr CQuality minSureParagraph(768);

bool isInTable(const CPictureSearch& search, const CSRect& rect)
{
    return std::ranges::any_of(search.TableRects, [&](const CSRect& table) { return Intersects(table, rect); });
}

void addWords(const CPictureSearch& search, CRects& seeds)
{
    Vtl::CArray<bool> isText(search.Words.Size());
    for (const CRatedParagraph& paragraph : search.Paragraphs) {
        if (paragraph.Quality < minSureParagraph)
            continue;
        const CSRect& rect = paragraph.GetRect();
        const int margin = search.TextHeight / 4;
        const CSRect core(rect.left + margin, rect.top + margin, std::max(rect.right - margin, rect.left + margin),
            std::max(rect.bottom - margin, rect.top + margin));
        for (const int index : search.Words.GetMapBody().FindOverlapping(core)) {
            if (Intersects(*search.Words[index], core))
                isText[index] = true;
        }
    }
    const bool isSpecial = Glossaro::IsSpecialLanguageGroup(search.Page->GetLanguageInfo()->GetLanguageGroup());
    const CQuality minTextQuality(isSpecial ? 768 : 1020);
    for (int i = 0; i < search.Words.Size(); ++i) {
        if (!isText[i] && search.Words[i]->TextQuality < minTextQuality)
            seeds.Add(search.Words[i]->GetRect());
    }
}

void addDoubtfulParagraphs(const CPictureSearch& search, CRects& seeds)
{
    constexpr CQuality minTextQuality(512);
    for (const CRatedParagraph& paragraph : search.Paragraphs) {
        if (paragraph.Quality < minTextQuality)
            seeds.Add(paragraph.GetRect());
    }
}

// Cuts off the rows of the text, and what lies beyond them. Text in the middle leaves nothing.
CSRect cutOffText(const CSRect& rect, const CSRect& text)
{
    if (rect.IsEmpty() || !Intersects(rect, text))
        return rect;
    if (Contains(GetRows(text), GetRows(rect)) || (rect.top < text.top && text.bottom < rect.bottom))
        return {};
    return rect.top < text.top ? CSRect(rect.left, rect.top, rect.right, text.top)
                               : CSRect(rect.left, text.bottom, rect.right, rect.bottom);
}

// Drawings around another seed that are clear of text and tables.
void addSourceDrawings(const CPictureSearch& search, CRects& seeds)
{
    const auto isInSeed = [&](const CSRect& rect) {
        return std::ranges::any_of(seeds, [&](const CSRect& seed) { return Contains(seed, rect); });
    };
    CRects drawings;
    for (const CVectorDrawing* drawing : CollectObjectsInRect(*search.Content.VectorDrawings, search.Rect)) {
        const CSRect& whole = drawing->GetRect();
        CSRect rect = whole & search.Rect;
        if (std::max(whole.Width(), whole.Height()) <= search.TextHeight ||
            std::ranges::none_of(seeds, [&](const CSRect& seed) { return Contains(rect, seed); }))
            continue;
        for (const CRatedParagraph& paragraph : search.Paragraphs) {
            if (!isInSeed(paragraph.GetRect()))
                rect = cutOffText(rect, paragraph.GetRect());
        }
        if (!isInTable(search, rect) && 10 * GetArea(rect) >= 9 * GetArea(whole))
            drawings.Add(rect);
    }
    seeds.AppendArray(drawings);
}

// Its dark head, some tinted rows, or what a cell shows. One that is as large as the table may be a chart whose labels
// stand in rows.
bool isPartOfTable(const CPictureSearch& search, const CSRect& drawing)
{
    return std::ranges::any_of(search.TableRects, [&](const CSRect& table) {
        return Intersects(table, drawing) && 8 * GetArea(table & drawing) < 7 * GetArea(table);
    });
}

// Frames and grids around text are no pictures.
void addDrawings(const CPictureSearch& search, CRects& seeds)
{
    for (const CSRect& drawing : search.Drawings) {
        long long textArea = 0;
        for (const CRatedParagraph& paragraph : search.Paragraphs) {
            if (paragraph.Quality >= minSureParagraph)
                textArea += GetArea(paragraph.GetRect() & drawing);
        }
        if (4 * textArea < GetArea(drawing) && search.Region.ContainsRect(drawing) && !isPartOfTable(search, drawing))
            seeds.Add(drawing);
    }
}

// Two that share a row are close when the gap between them is less than twice the width of the narrower one. The areas
// are taken from the last to the first, and each unites with those that follow until none is close.
void uniteClose(CRects& rects)
{
    Vtl::QuickSort(rects, ByTop);
    CRects united; // by top, the last first
    for (int i = rects.Size() - 1; i >= 0; --i) {
        CSRect rect = rects[i];
        for (int j = united.Size() - 1; j >= 0 && united[j].top < rect.bottom;) {
            if (GetHorzGap(rect, united[j]) < 2 * std::min(rect.Width(), united[j].Width())) {
                rect |= united[j];
                united.DeleteAt(j);
                j = united.Size() - 1;
            } else {
                --j;
            }
        }
        united.Add(rect);
    }
    rects = std::move(united);
}

bool isSmall(const CSRect& rect, int textHeight)
{
    const int shorterSide = std::min(rect.Width(), rect.Height());
    return shorterSide < textHeight / 2 ||
           (shorterSide < 2 * textHeight && GetArea(rect) < 5LL * textHeight * textHeight);
}

// Text that reaches into an area clearly belongs to it.
void widenByParagraphs(const CPictureSearch& search, CPictureAreas& areas)
{
    const int margin = 3 * search.TextHeight / 4;
    for (CPictureArea& area : areas) {
        const CSRect rect = area.Rect;
        for (const CRatedParagraph& paragraph : search.Paragraphs) {
            if (Intersects(Inflated(paragraph.GetRect(), -margin, -margin), rect))
                area.Rect |= paragraph.GetRect();
        }
    }
}

}

void MergeAreasSideBySide(CPictureAreas& areas)
{
    std::ranges::stable_sort(areas, {}, [](const CPictureArea& area) { return area.Rect.top; });
    CPictureAreas merged;
    for (CPictureArea& area : areas) {
        if (merged.empty() || merged.back().Rect.bottom <= area.Rect.top) {
            merged.Add(std::move(area));
        } else {
            CPictureArea& whole = merged.back();
            whole.Rect |= area.Rect;
            whole.Quality = std::max(whole.Quality, area.Quality);
            whole.Frame = {};
            whole.XPictures.AppendArray(area.XPictures);
        }
    }
    areas = std::move(merged);
}

CPictureAreas FindCandidateAreas(const CPictureSearch& search)
{
    CRects seeds;
    addWords(search, seeds);
    addDoubtfulParagraphs(search, seeds);
    addSourceDrawings(search, seeds);
    addDrawings(search, seeds);
    uniteClose(seeds);

    CPictureAreas areas;
    for (const CSRect& seed : seeds) {
        if (!isSmall(seed, search.TextHeight))
            areas.Add({.Rect = seed});
    }
    MergeAreasSideBySide(areas);
    if (!search.IsSourceText) {
        widenByParagraphs(search, areas);
        MergeAreasSideBySide(areas);
    }
    return areas;
}

}

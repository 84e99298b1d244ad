// The first objects of a map lie in a grid of square cells, each with the list of the objects that reach into it. Those
// added since are tested one by one. Once that has cost about as much as a new grid of all objects would, one is made:
// a map that is small, or asked only a few times, never gets any, and changes between queries stay cheap.

#include "Platform/Objects/RectangularAreasMap.h"

#include <algorithm>
#include <bit>
#include <cstdint>
#include <vector>

namespace Velmora {

namespace {

bool overlap(const CSRect& area, const Vtl::CRect& query)
{
    return area.left < query.right && query.left < area.right && area.top < query.bottom && query.top < area.bottom;
}

CObjectsSet toSet(std::span<const int> indices)
{
    CObjectsSet set;
    for (const int index : indices)
        set.Add(index);
    return set;
}

}

class CRectangularAreasMapBody::CGrid {
public:
    CGrid(const Vtl::CArray<const CRectangularArea*>& objects, const CSRect& objectsRect);

    int GetObjectsCount() const { return objectsCount; } // removed ones, too
    // Appends the objects that overlap the query, by ascending index.
    void Find(const Vtl::CRect& query, Vtl::CArray<int>& found);

private:
    static constexpr int cellSizeLog = 6;         // 64 pixels: about the size of a word
    static constexpr int maxCellsOfAnObject = 64; // larger ones stand in a list that every query reads

    struct CEntry {
        CSRect Rect;
        int Index;
    };
    struct CCells { // the ends belong to it
        int Left, Top, Right, Bottom;
    };
    CCells getCells(const Vtl::CRect& rect) const;
    template<class TVisitor>
    void forEachList(const CSRect& rect, const TVisitor& visit) const;
    void markOverlapping(const Vtl::CRect& query, int firstList, int lastList);

    const int objectsCount;
    const Vtl::CRect bounds;
    const int columns, rows;
    // All lists one after another, those of the cells row by row, then that of the large objects.
    std::vector<CEntry> entries;
    std::vector<int> listStarts;
    std::vector<std::uint64_t> marks;           // a bit an object; all clear between queries
    int firstMarked = INT_MAX, lastMarked = -1; // words of marks
};

CRectangularAreasMapBody::CGrid::CGrid(const Vtl::CArray<const CRectangularArea*>& objects, const CSRect& objectsRect)
    : objectsCount(objects.Size()),
      bounds(objectsRect),
      columns((bounds.Width() >> cellSizeLog) + 1),
      rows((bounds.Height() >> cellSizeLog) + 1),
      listStarts(columns * rows + 2),
      marks(objectsCount / 64 + 1)
{
    // Count, turn the counts into ends, then fill the lists from their ends: what remains are the starts.
    for (const CRectangularArea* object : objects)
        if (object != nullptr)
            forEachList(object->GetRect(), [this](int list) { ++listStarts[list]; });
    for (std::size_t list = 1; list < listStarts.size(); ++list)
        listStarts[list] += listStarts[list - 1];
    entries.resize(listStarts.back());
    for (int i = objectsCount - 1; i >= 0; --i)
        if (objects[i] != nullptr)
            forEachList(objects[i]->GetRect(), [&](int list) {
                entries[--listStarts[list]] = {objects[i]->GetRect(), i};
            });
}

void CRectangularAreasMapBody::CGrid::Find(const Vtl::CRect& query, Vtl::CArray<int>& found)
{
    const CCells cells = getCells(query);
    for (int row = cells.Top; row <= cells.Bottom; ++row)
        markOverlapping(query, row * columns + cells.Left, row * columns + cells.Right);
    markOverlapping(query, rows * columns, rows * columns);

    for (; firstMarked <= lastMarked; ++firstMarked)
        for (std::uint64_t& word = marks[firstMarked]; word != 0; word &= word - 1)
            found.push_back(firstMarked * 64 + std::countr_zero(word));
    firstMarked = INT_MAX;
    lastMarked = -1;
}

// Places outside the bounds belong to the cells at the edge. Sides of inverted rectangles are exchanged, and right and
// bottom sides count as inside: what overlaps a rectangle then always shares a cell with it, however odd the two are.
auto CRectangularAreasMapBody::CGrid::getCells(const Vtl::CRect& rect) const -> CCells
{
    const auto [left, right] = std::minmax(
        {std::clamp(rect.left, bounds.left, bounds.right), std::clamp(rect.right, bounds.left, bounds.right)});
    const auto [top, bottom] = std::minmax(
        {std::clamp(rect.top, bounds.top, bounds.bottom), std::clamp(rect.bottom, bounds.top, bounds.bottom)});
    return {(left - bounds.left) >> cellSizeLog, (top - bounds.top) >> cellSizeLog,
        (right - bounds.left) >> cellSizeLog, (bottom - bounds.top) >> cellSizeLog};
}

template<class TVisitor>
void CRectangularAreasMapBody::CGrid::forEachList(const CSRect& rect, const TVisitor& visit) const
{
    const CCells cells = getCells(rect);
    if ((cells.Right - cells.Left + 1) * (cells.Bottom - cells.Top + 1) > maxCellsOfAnObject) {
        visit(rows * columns);
        return;
    }
    for (int row = cells.Top; row <= cells.Bottom; ++row)
        for (int column = cells.Left; column <= cells.Right; ++column)
            visit(row * columns + column);
}

void CRectangularAreasMapBody::CGrid::markOverlapping(const Vtl::CRect& query, int firstList, int lastList)
{
    const CEntry* const end = entries.data() + listStarts[lastList + 1];
    for (const CEntry* entry = entries.data() + listStarts[firstList]; entry != end; ++entry)
        if (overlap(entry->Rect, query)) {
            const int word = entry->Index / 64;
            marks[word] |= std::uint64_t(1) << entry->Index % 64;
            firstMarked = std::min(firstMarked, word);
            lastMarked = std::max(lastMarked, word);
        }
}

CRectangularAreasMapBody::CRectangularAreasMapBody() = default;
CRectangularAreasMapBody::~CRectangularAreasMapBody() = default;

void CRectangularAreasMapBody::SetEstimatedObjectsCount(int count)
{
    objects.Reserve(count);
}

void CRectangularAreasMapBody::AddObject(const CRectangularArea* area)
{
    Vtl::CheckInternal(area != nullptr);
    objects.Add(area);
    if (objectsRect)
        *objectsRect |= area->GetRect();
}

void CRectangularAreasMapBody::RemoveObject(const CRectangularArea* area)
{
    Vtl::CheckInternal(area != nullptr);
    // Few others lie at its corner; only an empty one isn't found there.
    const CSRect& rect = area->GetRect();
    const std::span<const int> near = FindOverlapping({rect.left, rect.top, rect.left + 1, rect.top + 1});
    const auto index = std::ranges::find(near, area, [this](int i) { return objects[i]; });
    const auto object =
        index != near.end() ? objects.begin() + *index : std::find(objects.begin(), objects.end(), area);
    Vtl::CheckInternal(object != objects.end());
    *object = nullptr;
    ++removedCount;
    objectsRect.reset();
}

void CRectangularAreasMapBody::DeleteAll()
{
    objects.DeleteAll();
    removedCount = 0;
    objectsRect = CSRect();
    grid.reset();
    testsOutsideGrid = 0;
}

CSRect CRectangularAreasMapBody::GetObjectsRect() const
{
    if (!objectsRect) {
        objectsRect = CSRect();
        for (const CRectangularArea* object : objects)
            if (object != nullptr)
                *objectsRect |= object->GetRect();
    }
    return *objectsRect;
}

std::span<const int> CRectangularAreasMapBody::FindOverlapping(const Vtl::CRect& rect) const
{
    updateGrid();
    found.clear();
    if (grid) {
        grid->Find(rect, found);
        if (removedCount > 0)
            std::erase_if(found, [this](int index) { return objects[index] == nullptr; });
    }
    for (int i = grid ? grid->GetObjectsCount() : 0; i < objects.Size(); ++i)
        if (objects[i] != nullptr && overlap(objects[i]->GetRect(), rect))
            found.push_back(i);
    return found;
}

CObjectsSet CRectangularAreasMapBody::GetNearbyRectObjectsSet(const CSRect& rect) const
{
    return toSet(FindOverlapping(rect));
}

CObjectsSet CRectangularAreasMapBody::GetNearbyPointObjectsSet(int x, int y) const
{
    return toSet(FindOverlapping({x - 1, y - 1, x + 1, y + 1}));
}

CObjectsSet CRectangularAreasMapBody::GetNearbyHorzStripObjectsSet(int top, int bottom) const
{
    return toSet(FindOverlapping({INT_MIN, top, INT_MAX, bottom}));
}

CObjectsSet CRectangularAreasMapBody::GetNearbyVertStripObjectsSet(int left, int right) const
{
    return toSet(FindOverlapping({left, INT_MIN, right, INT_MAX}));
}

void CRectangularAreasMapBody::updateGrid() const
{
    constexpr int fewObjects = 20;
    constexpr int testsWorthAnObjectInGrid = 8;
    const int outside = objects.Size() - (grid ? grid->GetObjectsCount() : 0);
    if (outside < fewObjects)
        return;
    testsOutsideGrid += outside;
    if (testsOutsideGrid / testsWorthAnObjectInGrid >= objects.Size()) {
        grid = std::make_unique<CGrid>(objects, GetObjectsRect());
        testsOutsideGrid = 0;
    }
}

}

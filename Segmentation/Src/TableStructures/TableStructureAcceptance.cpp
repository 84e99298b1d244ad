#include "TableStructures/TableStructureAcceptance.h"

#include "Toolset/Src/Geometry/ObjectQueries.h"

// What occupies a cell is all that was found in it, text or drawing, but for the lines of the table itself: a word or a
// separator that runs along a drawn boundary of the grid belongs to that boundary.

namespace Velmora {

namespace {

class COccupantsFinder {
public:
    COccupantsFinder(const CTableStructure& table, const Corvaine::IPageObjects& page)
        : table(table), textHeight(table.GetTextHeight()), tolerance(std::min(textHeight / 8, 2))
    {
        const CPageContent& content = *page.GetContent();
        addWords(*content.WordFragments);
        if (page.GetLanguageInfo()->TextType == Corvaine::TT_Source)
            addWords(*content.VertWordFragments);
        for (const bool isVertical : {false, true}) {
            for (const CBlackSeparator* separator : collectSeparators(*content.BlackSeparators[isVertical]))
                add(*separator);
            for (const CDottedSeparator* separator : collectSeparators(*content.DottedSeparators[isVertical])) {
                if (add(*separator))
                    addDots(*separator);
            }
        }
    }

    CSRect FindOccupiedRect(const CSRect& cellRect) const
    {
        CSRect occupied;
        for (const int index : occupants.FindOverlapping(cellRect)) {
            const CRectangularArea* const occupant = occupants.GetObjects()[index];
            if (belongsTo(*occupant, cellRect))
                occupied |= occupant->GetRect();
        }
        return occupied;
    }

private:
    void addWords(const CWordFragments& words)
    {
        for (const CWordFragment* word : CollectObjectsInRect(words, table.GetRect())) {
            const int along = GetExtentAlong(word->GetRect(), word->IsVertical).Length();
            const int across = GetExtentAcross(word->GetRect(), word->IsVertical).Length();
            if (4 * along > textHeight || 3 * across >= 2 * textHeight) // else it is a speck
                add(*word);
        }
    }
    template<class T>
    Vtl::CArray<const T*> collectSeparators(const CRectangularObjectsContainer<T>& separators) const
    {
        Vtl::CArray<const T*> found = CollectObjectsInRect(separators, table.GetRect());
        std::erase_if(found, [&](const T* separator) {
            return 4 * separator->GetRect().Width() < textHeight && 3 * separator->GetRect().Height() < 2 * textHeight;
        });
        return found;
    }
    // Dotted lines may share their dots.
    void addDots(const CDottedSeparator& separator)
    {
        if (separator.Dots == nullptr)
            return;
        for (const CRasterComponent* dot : *separator.Dots) {
            const CSRect& rect = dot->GetRect();
            if (4 * std::max(rect.Width(), rect.Height()) >= textHeight && !dots.Has(dot) && add(*dot))
                dots.Add(dot);
        }
    }

    bool add(const CRectangularArea& object)
    {
        if (isOnGrid(object.GetRect(), false) || isOnGrid(object.GetRect(), true))
            return false;
        occupants.AddObject(&object);
        return true;
    }
    // Only the split points that lie where the object begins can run along it.
    bool isOnGrid(const CSRect& rect, bool isVertical) const
    {
        const auto runsAlong = [&](const CTableSplitPoint* record) {
            return record != nullptr && covers(*record->SplitPoint, rect);
        };
        const auto& inner = table.GetGrid().GetInner(isVertical);
        const int start = GetExtentAcross(rect, isVertical).start;
        const auto next =
            std::ranges::upper_bound(inner, start, {}, [](const auto& record) { return record->GetPosition(); });
        if (next == inner.begin() && runsAlong(table.GetGrid().GetBorder(isVertical ? S_Left : S_Top)))
            return true;
        for (auto record = next == inner.begin() ? next : next - 1; record != inner.end(); ++record) {
            if ((*record)->GetPosition() - tolerance > start)
                return false;
            if (runsAlong(*record))
                return true;
        }
        return runsAlong(table.GetGrid().GetBorder(isVertical ? S_Right : S_Bottom));
    }
    bool covers(const CSplitPoint& splitPoint, const CSRect& rect) const
    {
        const CSInterval along = GetExtentAlong(rect, splitPoint.IsVertical());
        return Contains(Inflated(splitPoint.GetRect(), tolerance, tolerance), rect) &&
               splitPoint.CoversInterval(along.start, along.end, {1, 2}, SPT_Explicit);
    }

    // An object that reaches out of the cell must have more than half of its area in it, and a dot all of it. Of an
    // object larger than the table, such as a drawing around it, half of the table's area is enough.
    bool belongsTo(const CRectangularArea& object, const CSRect& cellRect) const
    {
        const CSRect& rect = object.GetRect();
        return Contains(cellRect, rect) ||
               (!dots.Has(&object) && std::min(GetArea(rect), GetArea(table.GetRect())) < 2 * GetArea(rect & cellRect));
    }

    const CTableStructure& table;
    const int textHeight, tolerance; // pixels
    CRectangularAreasMapBody occupants;
    Vtl::CHashTable<const CRectangularArea*> dots;
};

}

bool IsStructureAcceptable(const CTableStructure& structure)
{
    switch (structure.GetModel()) {
    case TM_ExplicitSeparators:
        return structure.IsFullyRuled();
    case TM_SingleLine:
        return structure.HasSingleLineCells();
    default:
        return true;
    }
}

void FindOccupiedRects(CTableStructure& structure, const Corvaine::IPageObjects& page)
{
    const COccupantsFinder finder(structure, page);
    for (CTableCell& cell : structure.GetCellsForChange())
        cell.SetOccupiedRect(finder.FindOccupiedRect(cell.GetRect()));
}

}

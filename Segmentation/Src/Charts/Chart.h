#pragma once

#include "Charts/ChartAxes.h"
#include "Platform/Objects/Separators.h"
#include "Text/Blocks/AdditionalTextBlock.h"

#include <tuple>

namespace Velmora {

enum TChartType { CT_Graphic, CT_Flow, CT_Bar, CT_Unknown };

// A chart of any kind: page objects, which live with the page, and texts. The finders let it grow, rate it, set its
// final texts, which completes it, and call FinishObjects. From then on it is only read.
class CChart : public CRectangularObject {
public:
    virtual TChartType GetType() const = 0;
    int GetId() const { return id; }
    CQuality GetQuality() const { return quality; } // undefined until it is set
    void SetQuality(CQuality value) { quality = value; }

    // T: CWordFragment, CDottedSeparator or CBlackSeparator. In the order in which they were added; none is there
    // twice.
    template<class T>
    const Vtl::CHashTable<const T*>& GetObjects() const
    {
        return std::get<Vtl::CHashTable<const T*>>(objects);
    }
    template<class T>
    bool HasObject(const T* object) const
    {
        return GetObjects<T>().Has(object);
    }
    // The chart grows around it. False: it was there.
    template<class T>
    bool AddObject(const T* object);
    template<class T>
    void AddObjects(const Vtl::CArray<const T*>& added);
    // The chart keeps its rectangle.
    template<class T, class TPredicate>
    void RemoveObjectsIf(const TPredicate& isRemoved);

    // By all sides: left, top, right, bottom. While the chart grows each line is a block, with a rectangle of its own.
    const CAdditionalTextBlocks& GetTextBlocks() const { return textBlocks; }
    bool ContainsLine(const Vtl::CPtr<const CLineFragment>& line) const { return textLines.Has(line); }
    int GetTextHeight() const; // of most of the text, in pixels; -1: no text
    bool IsCompleted() const { return isCompleted; }

    // As long as the chart isn't completed. False: the line, or one with the very same rectangle, was there.
    bool AddLine(const Vtl::CPtr<const CLineFragment>& line);
    bool AddTextLine(const Vtl::CPtr<const CWordFragment>& word); // the word as a line
    void SetTextBlocks(CAdditionalTextBlocks blocks);

    // Takes everything from the other chart, which must be of the same type. Neither is completed.
    void Merge(CChart& other);
    // Drops the words that the text blocks cover. The chart is completed.
    virtual void FinishObjects();

    // Pictures of the source document that overlap the chart, and whether they cover most of it.
    bool IsXPictureChart() const { return isXPictureChart; }
    const Vtl::CHashTable<AuxInfo::IDocumentImage*>& GetXPictures() const { return xPictures; }
    void SetXPictures(bool coverMost, const Vtl::CHashTable<AuxInfo::IDocumentImage*>& pictures);

protected:
    CChart();

    void grow(const CSRect& rect) { SetRect(GetRect() | rect); }

    CAdditionalTextBlocks textBlocks;

private:
    // The last step of Merge, which also takes what only charts of this type have.
    virtual void MergeSpecificData(CChart& other) = 0;

    const int id;
    CQuality quality;
    std::tuple<Vtl::CHashTable<const CWordFragment*>, Vtl::CHashTable<const CDottedSeparator*>,
        Vtl::CHashTable<const CBlackSeparator*>>
        objects;
    Vtl::CHashTable<Vtl::CPtr<const CLineFragment>> textLines; // of all blocks that there ever were
    mutable int textHeight = -1;                               // -1: not yet calculated
    bool isCompleted = false;
    Vtl::CHashTable<AuxInfo::IDocumentImage*> xPictures;
    bool isXPictureChart = false;
};

using CCharts = Vtl::CArray<Vtl::CPtr<CChart>>;

// An area that was judged to be a chart, but of no known kind.
class CUnknownChart : public CChart {
public:
    TChartType GetType() const override { return CT_Unknown; }

private:
    void MergeSpecificData(CChart&) override { Vtl::CheckInternal(false); }
};

template<class T>
bool CChart::AddObject(const T* object)
{
    if (!std::get<Vtl::CHashTable<const T*>>(objects).Add(object))
        return false;
    grow(object->GetRect());
    return true;
}

template<class T>
void CChart::AddObjects(const Vtl::CArray<const T*>& added)
{
    for (const T* object : added)
        AddObject(object);
}

template<class T, class TPredicate>
void CChart::RemoveObjectsIf(const TPredicate& isRemoved)
{
    auto& all = std::get<Vtl::CHashTable<const T*>>(objects);
    for (auto i = all.begin(); i != all.end();) {
        const T* const object = *i++;
        if (isRemoved(object))
            all.Delete(object);
    }
}

}

#pragma once

#include "Charts/Chart.h"
#include "Platform/Objects/Zones.h"
#include "Toolset/Src/Separators/SeparatorsBox.h"

namespace Velmora {

// A shape of a flow chart: a box of separators, an inverted zone, or a drawn shape, which is a word fragment.
class CFlowChartElement {
public:
    explicit CFlowChartElement(const CSeparatorsBox& box) : rect(box.Rect), box(box) {}
    explicit CFlowChartElement(const CInvertedZone& zone) : rect(zone.GetRect()), zone(&zone) {}
    explicit CFlowChartElement(const CWordFragment& shape) : rect(shape.GetRect()), fragment(&shape) {}

    const CSRect& GetRect() const { return rect; }
    bool IsSeparatorsBox() const { return zone == nullptr && fragment == nullptr; }
    const CSeparatorsBox& GetSeparatorsBox() const;                   // of such an element only
    const CInvertedZone* GetInvertedZone() const { return zone; }     // null: it is something else
    const CWordFragment* GetWordFragment() const { return fragment; } // the same
    bool IsRectangular() const;
    long long GetArea() const; // a drawn shape counts with its own area

    // A drawn shape meets a rectangle with its whole own rectangle.
    bool IntersectsRect(const CSRect& other) const;
    bool IntersectsRegion(const Image::IRegion& region) const;
    bool Intersects(const CFlowChartElement& other) const;
    bool ContainsWordFragment(const CWordFragment& word) const; // only drawn shapes contain words
    bool HasOnBorder(const CBlackSeparator& separator) const;

    // What lies in the element, by all sides of the rectangles.
    template<class T>
    const Vtl::CArray<const T*>& GetObjects() const
    {
        return std::get<Vtl::CArray<const T*>>(objects);
    }
    const CAdditionalTextBlocks& GetTexts() const { return texts; }
    // How far its texts reach out of it; empty: not at all.
    CSRect GetOuterTextRect() const;

    template<class T>
    void AddObject(const T* object);
    void AddText(Vtl::CPtrOwner<CAdditionalTextBlock> text);

private:
    const CShapedObject* getObject() const; // null: a box

    CSRect rect;
    CSeparatorsBox box;
    const CInvertedZone* zone = nullptr;
    const CWordFragment* fragment = nullptr;
    std::tuple<Vtl::CArray<const CWordFragment*>, Vtl::CArray<const CDottedSeparator*>,
        Vtl::CArray<const CBlackSeparator*>>
        objects;
    CAdditionalTextBlocks texts;
};

// Shapes joined by lines. What lies around the shapes is in the chart itself.
class CFlowChart : public CChart {
public:
    TChartType GetType() const override { return CT_Flow; }
    const Vtl::CPointerArray<CFlowChartElement>& GetElements() const { return elements; } // by GetArea

    // Of a box, a zone or a drawn shape. The chart grows around it.
    template<class T>
    void AddElement(const T& shape)
    {
        addElement(Vtl::CPtrOwner<CFlowChartElement>(new CFlowChartElement(shape)));
    }
    // Drops the frame around the whole chart, then sorts all objects and texts into the elements that they lie in.
    void FinishObjects() override;

private:
    void MergeSpecificData(CChart& other) override;

    void addElement(Vtl::CPtrOwner<CFlowChartElement> element);
    void removeFrames();
    template<class T>
    void moveObjectsInto(CFlowChartElement& element, int margin);
    void moveTextsIntoElements();

    Vtl::CPointerArray<CFlowChartElement> elements;
};

}

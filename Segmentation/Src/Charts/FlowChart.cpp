/*
 * Keeps the shapes of a flow chart in order of area, smallest first, and hands words, separators
 * and texts over to them. Shapes come in through addElement, which also grows the chart, or from a
 * merged chart. FinishObjects then drops separators that are only borders of shapes, drops
 * elements as large as the chart, and moves the remaining objects into the first element that
 * takes them. Moved objects leave the chart, so of nested shapes the smallest that fits gets them.
 */
#include "Charts/FlowChart.h"

#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Geometry/RectOrders.h"

namespace Velmora {

const CSeparatorsBox& CFlowChartElement::GetSeparatorsBox() const
{
    Vtl::CheckInternal(IsSeparatorsBox());
    return box;
}

const CShapedObject* CFlowChartElement::getObject() const
{
    // The two pointer types have no common type of their own, so one is cast to the base. For a
    // box both are null, and so is the result.
    return zone != nullptr ? static_cast<const CShapedObject*>(zone) : fragment;
}

bool CFlowChartElement::IsRectangular() const
{
    // A box has no object, so it must be ruled out before getObject is dereferenced.
    return IsSeparatorsBox() || !getObject()->HasShape();
}

long long CFlowChartElement::GetArea() const
{
    return fragment != nullptr && fragment->HasShape() ? fragment->OwnRegion->GetArea() : Velmora::GetArea(rect);
}

bool CFlowChartElement::IntersectsRect(const CSRect& other) const
{
    return Velmora::Intersects(rect, other) && (zone == nullptr || Velmora::Intersects(*zone, other));
}

bool CFlowChartElement::IntersectsRegion(const Image::IRegion& region) const
{
    return IsSeparatorsBox() ? region.IntersectsRect(rect) : RegionIntersects(region, *getObject());
}

bool CFlowChartElement::Intersects(const CFlowChartElement& other) const
{
    return IsRectangular() ? other.IntersectsRect(rect) : other.IntersectsRegion(*getObject()->OwnRegion);
}

bool CFlowChartElement::ContainsWordFragment(const CWordFragment& word) const
{
    return fragment != nullptr && Contains(rect, word.GetRect()) && RegionContains(*fragment->GetRegion(), word);
}

bool CFlowChartElement::HasOnBorder(const CBlackSeparator& separator) const
{
    constexpr int tolerance = 10;
    if (fragment != nullptr)
        return false;
    const bool isVertical = separator.IsVertical;
    const CSInterval across = GetExtentAcross(separator.GetRect(), isVertical),
                     sides = GetExtentAcross(rect, isVertical);
    // The whole thickness must lie within the tolerance: for a side at 100, a separator from 92 to
    // 108 is on it, one from 88 to 95 isn't.
    const auto isAt = [&](int side) { return side - tolerance <= across.start && across.end <= side + tolerance; };
    return Contains(GetExtentAlong(rect, isVertical), GetExtentAlong(separator.GetRect(), isVertical)) &&
           (isAt(sides.start) || isAt(sides.end));
}

CSRect CFlowChartElement::GetOuterTextRect() const
{
    const CSRect text = GetBoundingRect(texts);
    if (text.IsEmpty() || Contains(rect, text))
        return {};
    // Along one axis inside the shape: only what sticks out along the other, unless it sticks out on both sides.
    for (const bool isVertical : {true, false}) {
        if (!Contains(GetExtentAcross(rect, isVertical), GetExtentAcross(text, isVertical)))
            continue;
        const CSInterval shape = GetExtentAlong(rect, isVertical);
        CSInterval outside = GetExtentAlong(text, isVertical);
        // With a shape from 0 to 100, text from 80 to 130 leaves 100 to 130, text from -20 to 50
        // leaves -20 to 0, and text from -20 to 130 stays whole.
        if (outside.start >= shape.start)
            outside.start = std::max(outside.start, shape.end);
        else if (outside.end <= shape.end)
            outside.end = std::min(outside.end, shape.start);
        return MakeRect(outside, GetExtentAcross(text, isVertical), isVertical);
    }
    return text;
}

template<class T>
void CFlowChartElement::AddObject(const T* object)
{
    auto& all = std::get<Vtl::CArray<const T*>>(objects);
    all.insert(std::ranges::upper_bound(all, object, ByAllSides), object);
}

void CFlowChartElement::AddText(Vtl::CPtrOwner<CAdditionalTextBlock> text)
{
    const auto place = std::ranges::upper_bound(texts, text, ByAllSides);
    texts.insert(place, std::move(text));
}

void CFlowChart::addElement(Vtl::CPtrOwner<CFlowChartElement> element)
{
    grow(element->GetRect());
    const auto place =
        std::ranges::upper_bound(elements, element->GetArea(), {}, [](const auto& other) { return other->GetArea(); });
    elements.insert(place, std::move(element));
}

void CFlowChart::MergeSpecificData(CChart& other)
{
    // Merged into itself, a chart would find each of its elements known and then delete them all.
    Vtl::CheckInternal(&other != this);
    auto& added = Vtl::CheckedCast<CFlowChart>(&other)->elements;
    for (auto& element : added) {
        // Elements taken over a moment ago are compared too, so duplicates within the other chart
        // are dropped as well.
        const bool isKnown = std::ranges::any_of(elements, [&](const auto& known) {
            return known->GetRect() == element->GetRect() && known->GetArea() == element->GetArea();
        });
        if (!isKnown)
            addElement(std::move(element));
    }
    added.DeleteAll();
}

void CFlowChart::FinishObjects()
{
    const auto hasElement = [&](const auto& test) {
        return std::ranges::any_of(elements, [&](const auto& element) { return test(*element); });
    };
    // Must come before removeFrames: the rules of a frame are recognised by its element, which is
    // gone afterwards.
    RemoveObjectsIf<CBlackSeparator>([&](const CBlackSeparator* separator) {
        return hasElement([&](const CFlowChartElement& element) { return element.HasOnBorder(*separator); });
    });
    removeFrames();
    CChart::FinishObjects();
    RemoveObjectsIf<CWordFragment>([&](const CWordFragment* word) {
        return hasElement([&](const CFlowChartElement& element) { return element.ContainsWordFragment(*word); });
    });

    const int margin = std::max(GetTextHeight(), 0) / 2;
    for (const auto& element : elements) {
        moveObjectsInto<CWordFragment>(*element, margin);
        moveObjectsInto<CBlackSeparator>(*element, margin);
        moveObjectsInto<CDottedSeparator>(*element, margin);
    }
    moveTextsIntoElements();
}

// An element that reaches as far as the chart on all sides is no shape of it.
void CFlowChart::removeFrames()
{
    const CSRect& chart = GetRect();
    const int margin = GetTextHeight() != -1 ? GetTextHeight() / 2 : std::min(chart.Width(), chart.Height()) / 64;
    // The largest of the four gaps decides, so a shape that touches only three sides stays. One
    // that alone spans the chart goes.
    std::erase_if(elements, [&](const auto& element) {
        const CSRect& rect = element->GetRect();
        return std::max({rect.top - chart.top, rect.left - chart.left, chart.bottom - rect.bottom,
                   chart.right - rect.right}) <= margin;
    });
}

template<class T>
void CFlowChart::moveObjectsInto(CFlowChartElement& element, int margin)
{
    const CSRect around = Inflated(element.GetRect(), margin, margin);
    // The test itself hands the object over, so it must return true exactly when it has added it.
    // Otherwise the object would be in both places or in neither.
    RemoveObjectsIf<T>([&](const T* object) {
        if (!element.IntersectsRect(object->GetRect()) || !Contains(around, object->GetRect()))
            return false;
        element.AddObject(object);
        return true;
    });
}

void CFlowChart::moveTextsIntoElements()
{
    for (auto& text : textBlocks) {
        const int margin = std::max(1, text->GetLineHeight() / 3);
        // A block's rectangle may meet the shape where none of its lines runs, so at least one
        // line must meet it, too.
        const auto element = std::ranges::find_if(elements, [&](const auto& candidate) {
            return candidate->IntersectsRect(text->GetRect()) &&
                   std::ranges::any_of(text->GetLines(),
                       [&](const auto& line) { return candidate->IntersectsRect(line->GetRect()); }) &&
                   Contains(Inflated(candidate->GetRect(), margin, margin), text->GetRect());
        });
        if (element != elements.end())
            (*element)->AddText(std::move(text));
    }
    // Moved texts leave null owners behind. They are taken out after the loop, as erasing inside
    // it would upset the iteration.
    std::erase(textBlocks, nullptr);
}

}

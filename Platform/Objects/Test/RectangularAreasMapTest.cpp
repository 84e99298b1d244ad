/*
 * Checks the map of rectangles against a plain look at every object, and then its indices, bounds,
 * index sets and the container built on it. The main test mixes random queries with removals and
 * additions, as the map must stay right while it changes. Results are compared with their order,
 * which follows the indices of the objects. A removed object leaves a null slot, so the indices of
 * the others stay valid.
 */
#include "Platform/Objects/RectangularObjectsContainer.h"
#include "Toolset/Test/ThrownError.h"

#include <gtest/gtest.h>

#include <climits>
#include <functional>
#include <random>

using namespace Velmora;

namespace {

using CAreas = Vtl::CArray<const CRectangularArea*>;

// Places and sizes as on a page, with some long, some empty and some inverted rectangles.
class CRandomRects {
public:
    explicit CRandomRects(unsigned seed) : numbers(seed) {}
    CSRect Next()
    {
        // Five kinds in ten are ordinary rectangles. The others are very wide (0), without width
        // (1), inverted (2), very tall (3) and without height (4).
        const int kind = next(0, 9);
        const int left = next(-20, 1000), top = next(-20, 1500);
        const int width = kind == 0 ? next(500, 1000) : kind == 1 ? 0 : kind == 2 ? -next(1, 100) : next(1, 80);
        const int height = kind == 3 ? next(500, 1500) : kind == 4 ? 0 : kind == 2 ? next(-50, 50) : next(1, 40);
        return {left, top, left + width, top + height};
    }
    // Each call advances the generator, so changing the order or number of calls in Next changes
    // all later rectangles.
    int next(int least, int greatest) { return std::uniform_int_distribution(least, greatest)(numbers); }

private:
    std::mt19937 numbers;
};

// What a map should answer: a look at every object.
CAreas scan(const CRectangularAreasMapBody& body, const std::function<bool(const CSRect&)>& accepts)
{
    CAreas accepted;
    for (const CRectangularArea* area : body.GetObjects())
        if (area != nullptr && accepts(area->GetRect()))
            accepted.Add(area);
    return accepted;
}

void expectSameAsScan(const CRectangularAreasMapBody& body, const CSRect& q)
{
    const auto overlaps = [&q](const CSRect& a) {
        // Rectangles that merely touch don't overlap. An empty one strictly inside q does pass,
        // though: with left and right both 5 and q from 0 to 10, 5 < 10 and 0 < 5 hold. The map
        // has to answer alike.
        return a.left < q.right && q.left < a.right && a.top < q.bottom && q.top < a.bottom;
    };
    const CRectangularAreasMap<const CRectangularArea> map = body;
    CAreas inRect, atPoint, inHorzStrip, inVertStrip;
    map.GetObjectsInRect(q, inRect);
    EXPECT_EQ(inRect, scan(body, overlaps));
    map.GetObjectsAtPoint({q.left, q.top}, atPoint);
    EXPECT_EQ(atPoint, scan(body, [&q](const CSRect& a) {
        // The left and top sides belong to a rectangle, the right and bottom ones don't, so an
        // empty rectangle holds no point.
        return a.left <= q.left && q.left < a.right && a.top <= q.top && q.top < a.bottom;
    }));
    map.GetObjectsInHorzStrip(q.top, q.bottom, inHorzStrip);
    EXPECT_EQ(inHorzStrip, scan(body, [&q](const CSRect& a) { return a.top < q.bottom && q.top < a.bottom; }));
    map.GetObjectsInVertStrip(q.left, q.right, inVertStrip);
    EXPECT_EQ(inVertStrip, scan(body, [&q](const CSRect& a) { return a.left < q.right && q.left < a.right; }));
}

}

TEST(RectangularAreasMap, AnswersAsAScanWould)
{
    for (const int count : {0, 5, 50, 700}) {
        SCOPED_TRACE(count);
        // The count is also the seed, so a failure can be repeated.
        CRandomRects rects(count);
        Vtl::CArray<CRectangularArea> areas;
        // Twice as many as needed: the second half waits to replace the first. All are made before
        // addresses are taken, because a growing array would move them.
        for (int i = 0; i < 2 * count; ++i)
            areas.emplace_back(rects.Next());
        CRectangularAreasMapBody body;
        for (int i = 0; i < count; ++i)
            body.AddObject(&areas[i]);
        for (int i = 0; i < 200; ++i)
            expectSameAsScan(body, rects.Next());
        // Queries go on while objects come and go.
        for (int i = 0; i < count; ++i) {
            // One goes and one comes, so the number of objects stays the same while slots fall
            // empty.
            body.RemoveObject(&areas[i]);
            body.AddObject(&areas[count + i]);
            expectSameAsScan(body, rects.Next());
        }
        // Null slots aren't counted.
        EXPECT_EQ(body.GetObjectsCount(), count);
    }
}

TEST(RectangularAreasMap, GetNearbyPointObjectsSet)
{
    // Sides on the borders of the index's cells, too: a rectangle counts as long as it holds the point with all its
    // sides.
    CRectangularArea area(CSRect(64, 64, 128, 192));
    // A hundred equal rectangles far from both points fill the map, so the one wanted has to be
    // found among many.
    Vtl::CArray<CRectangularArea> others(100, CRectangularArea(CSRect(500, 0, 510, 500)));
    CRectangularAreasMapBody body;
    body.AddObject(&area);
    for (const CRectangularArea& other : others)
        body.AddObject(&other);
    for (int i = 0; i < 100; ++i) {
        // The area was added first and has index 0. The point is its right bottom corner, which
        // GetObjectsAtPoint would not accept. The queries are repeated because the answer must not
        // depend on how many came before.
        EXPECT_TRUE(body.GetNearbyPointObjectsSet(128, 192).Has(0));
        EXPECT_TRUE(body.GetNearbyPointObjectsSet(64, 64).Has(0));
    }
}

TEST(RectangularAreasMap, IndicesAndBounds)
{
    const CRectangularArea a(CSRect(0, 0, 10, 10)), b(CSRect(5, 5, 30, 40)), empty(CSRect(90, 90, 90, 99));
    CRectangularAreasMapBody body;
    EXPECT_EQ(body.GetObjectsRect(), CSRect());
    // The same object may be added twice and then has two indices, 0 and 3.
    for (const CRectangularArea* area : {&a, &b, &empty, &a})
        body.AddObject(area);
    // The empty rectangle at 90 doesn't widen the bounds.
    EXPECT_EQ(body.GetObjectsRect(), CSRect(0, 0, 30, 40));

    const CRectangularAreasMap<const CRectangularArea> map = body;
    CAreas found;
    // The indices 0, 1 and 3 meet both rectangles, but each is reported once, in ascending order.
    map.GetObjectsInRects({CSRect(0, 0, 9, 9), CSRect(8, 8, 20, 20)}, found);
    EXPECT_EQ(found, CAreas({&a, &b, &a})) << "each index once";

    body.RemoveObject(&b);
    // Bounds shrink again when the object that stretched them is removed.
    EXPECT_EQ(body.GetObjectsRect(), CSRect(0, 0, 10, 10));
    EXPECT_EQ(body.GetObjects(), CAreas({&a, nullptr, &empty, &a}));
    body.AddObject(&b);
    map.GetObjectsInRect(CSRect(6, 6, 7, 7), found);
    EXPECT_EQ(found, CAreas({&a, &b, &a, &a, &a, &b})) << "appended, the returned one at the end";
    // The temporary lives until the call is over, so the address is valid but unknown to the map.
    EXPECT_EQ(ThrownError([&] { body.RemoveObject(&*std::make_unique<CRectangularArea>()); }), "InternalError");
}

TEST(ObjectsSet, WalksInAscendingOrder)
{
    CObjectsSet set, other;
    EXPECT_EQ(set.FindFirstElement(), -1);
    // The elements come unsorted and lie on both sides of multiples of 64, where a slip in the
    // walk would show.
    for (const int element : {400, 5, 127, 128, 63, 64})
        set.Add(element);
    other.Add(5);
    other.Add(200);
    set.UniteWith(other);
    // Six and two elements, with the 5 in both sets.
    EXPECT_EQ(set.Count(), 7);
    std::vector<int> elements;
    for (int element = set.FindFirstElement(); element != -1; element = set.FindNextElement(element))
        elements.push_back(element);
    EXPECT_EQ(elements, std::vector({5, 63, 64, 127, 128, 200, 400}));
    EXPECT_EQ(set.FindNextElement(129), 200) << "of a number that isn't in the set";
    // A walk may start from a negative number and then finds the first element.
    EXPECT_EQ(set.FindNextElement(-5), 5);
    EXPECT_FALSE(set.Has(129));
    EXPECT_TRUE(set.Has(128));
}

TEST(RectangularObjectsContainer, ReplaceObject)
{
    using CObject = Vtl::CPtr<const CRectangularObject>;
    const auto make = [](int left) { return CObject(new CRectangularObject(CSRect(left, 0, left + 10, 10))); };
    const CObject first = make(0), second = make(10), third = make(20), fourth = make(30), fifth = make(40);
    CRectangularObjectsContainer<CRectangularObject> objects;
    for (const auto& object : {first, second, third})
        objects.Add(object);
    // The first replacement takes the place of the old object and the rest go to the end, so the
    // third one keeps its position.
    objects.ReplaceObject(second, {fourth, fifth});
    EXPECT_EQ(std::vector<CObject>(objects.begin(), objects.end()), std::vector({first, fourth, third, fifth}));

    Vtl::CArray<const CRectangularObject*> found;
    objects.GetMap().GetObjectsInHorzStrip(0, 1, found);
    // The map must have followed the change and give the same order as the container.
    EXPECT_EQ(found, Vtl::CArray<const CRectangularObject*>({first, fourth, third, fifth}));
    // The second object has already been replaced and is no longer there. The next call fails for
    // another reason: the list of replacements must not be empty.
    EXPECT_EQ(ThrownError([&] { objects.ReplaceObject(second, {first}); }), "InternalError");
    EXPECT_EQ(ThrownError([&] { objects.ReplaceObject(first, {}); }), "InternalError");
}

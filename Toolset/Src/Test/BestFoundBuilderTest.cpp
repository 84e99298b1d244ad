/*
 * Checks which neighbouring objects CBestFoundBuilder merges, and in what order. Each case gives
 * rectangles and ratings of pairs; merge() puts the objects into a container, runs the builder
 * with a calculator that looks the ratings up by name, and joins the names that are left. As a
 * merged name wraps its two parts in brackets, that one string shows which pairs were merged and
 * which part came first.
 */
#include "Toolset/Src/Merging/MapMergeableObjectsContainer.h"

#include <gtest/gtest.h>
#include <map>

using namespace Velmora;

namespace {

// The name tells how it was merged: "((ab)c)".
struct CNamed : CRectangularObject {
    CNamed(const CSRect& rect, std::string name) : CRectangularObject(rect), Name(std::move(name)) {}
    std::string Name;
};

// By "first+second"; what isn't listed is the worst.
struct CListedQualities : IMergeQualityCalculator<CNamed> {
    std::map<std::string, int> Qualities;

    CQuality CalculateMergeQuality(const CNamed& first, const CNamed& second, CQuality) const override
    {
        // The key keeps the order of the pair, so a case also fixes which object the builder
        // passes first: a rating for "a+b" doesn't serve "b+a". An unlisted pair gets 0, far below
        // the 512 that the cases show to be enough.
        const auto found = Qualities.find(first.Name + '+' + second.Name);
        return CQuality(found == Qualities.end() ? 0 : found->second);
    }
};

// The objects are named a, b, c ... and reach half their width to the sides.
std::string merge(const std::vector<CSRect>& rects, const std::map<std::string, int>& qualities, std::string noSeeds)
{
    CMapMergeableObjectsContainer<CNamed> container(
        {{.Ratio = {1, 2}, .Max = 100}, {.Ratio = 1, .Max = 0}}, [](const CNamed& a, const CNamed& b) {
            return Vtl::CPtr<CNamed>(new CNamed(a.GetRect() | b.GetRect(), '(' + a.Name + b.Name + ')'));
        });
    for (char name = 'a'; const CSRect& rect : rects) {
        container.AddObject(new CNamed(rect, {name}), noSeeds.find(name) == std::string::npos);
        ++name;
    }
    container.Initialize();
    CListedQualities calculator;
    calculator.Qualities = qualities;
    CBestFoundBuilder<CNamed>(calculator).Build(container);

    std::string names;
    // What is left comes in the container's order, not from left to right: in "a(cb)" the object a
    // is the rightmost.
    for (const auto& object : container.GetObjects())
        names += object->Name;
    return names;
}

}

TEST(BestFoundBuilder, Build)
{
    // Each reaches 5 pixels to a side, so neighbours 2 pixels apart are near, while left and
    // right, 14 apart, can only come together through a merged object.
    const CSRect left(0, 0, 10, 10), middle(12, 0, 22, 10), right(24, 0, 34, 10);
    // Reach decides several cases. The left one ends at 10 and reaches to 15, where a rectangle
    // starting at 15 only touches. Merged from 0 to 22, an object reaches 11 further, to 33, and
    // gets to the one at 30. The one from 60 to 160 reaches back by 50, to 10: it finds the middle
    // one but not the left, and must still be found by their union.
    const struct {
        const char* what;
        std::vector<CSRect> rects;
        std::map<std::string, int> qualities;
        const char* result;
        const char* noSeeds = "";
    } cases[] = {
        {"the better pair wins, and the other lapses", {left, middle, right}, {{"a+b", 600}, {"b+c", 700}}, "a(bc)"},
        {"the threshold is enough", {left, middle}, {{"a+b", 512}}, "(ab)"},
        {"less is not", {left, middle}, {{"a+b", 511}}, "ab"},
        {"a tie goes to the left", {right, middle, left}, {{"c+b", 600}, {"b+a", 600}}, "a(cb)"},
        {"then to the second object", {left, {13, 0, 22, 10}, middle}, {{"a+b", 600}, {"a+c", 600}}, "b(ac)"},
        {"the merged object is rated first, but merged by its place", {left, middle, right},
            {{"b+c", 600}, {"(bc)+a", 600}}, "(a(bc))"},
        {"touching the search area is not near", {left, {15, 0, 25, 10}}, {{"a+b", 600}}, "ab"},
        {"a merged object reaches further", {left, middle, {30, 0, 34, 10}}, {{"a+b", 600}, {"(ab)+c", 600}},
            "((ab)c)"},
        {"and inherits those who reach it", {left, middle, {60, 0, 160, 10}}, {{"a+b", 600}, {"(ab)+c", 600}},
            "((ab)c)"},
        {"a pair needs a seed", {left, middle, right}, {{"a+b", 900}, {"b+c", 600}, {"(bc)+a", 600}}, "(a(bc))", "ab"},
        {"initial twins stay apart", {left, left}, {{"a+b", 600}, {"b+a", 600}}, "ab"},
        {"later twins go first", {left, middle, left | middle, right}, {{"a+b", 600}, {"(ab)+c", 600}, {"(ab)+d", 900}},
            "d(c(ab))"},
        {"the search area doesn't wrap at the far edge", {{32600, 0, 32760, 10}, {32764, 0, 32766, 10}}, {{"a+b", 600}},
            "(ab)"},
    };
    for (const auto& [what, rects, qualities, result, noSeeds] : cases)
        EXPECT_EQ(merge(rects, qualities, noSeeds), result) << what;
}

// The merger's shortcuts must change nothing: it is compared with merging that works everything out anew each time.

#include "Text/Blocks/LinesMerger.h"

#include "Platform/Classification/ClassifiersManager.h"
#include "Text/Blocks/LinesDivisionFeaturesCalculator.h"
#include "Text/Test/LooseLines.h"
#include "Toolset/Src/Merging/MapMergeableObjectsContainer.h"

#include <gtest/gtest.h>
#include <random>

using namespace Velmora;
using namespace Velmora::TextBlockBuilder;

namespace {

// Looks for a line that shares rows with the obstacle and lies on the given side of its centre.
// The line's edge on the obstacle's side decides, so a line that laps over the obstacle a little
// still counts: with a centre of 100, a right edge of 90 is to the left and one of 100 isn't. A
// line that encloses the obstacle reaches past it both ways, so its own centre is used instead.
bool hasLineBeside(const CTextBlockPart& part, const CSRect& obstacle, bool isLeft)
{
    return std::ranges::any_of(part.GetLines(), [&](const CLineFragment* line) {
        const CSRect& rect = line->GetRect();
        const int x = Contains(rect, obstacle) ? GetCenterX(rect) : isLeft ? rect.right : rect.left;
        return Intersects(GetRows(rect), GetRows(obstacle)) &&
               (isLeft ? x < GetCenterX(obstacle) : x > GetCenterX(obstacle));
    });
}

// By the axis rule an obstacle parts if it shares rows with both parts, being higher than wide, or
// columns otherwise. Without that rule, lines of the two parts must lie on opposite sides of it,
// and flat obstacles don't part: at a height of 60 a width of 300 still may, 301 can't. Either way
// it has to touch the common rectangle of the parts.
bool parts(const CSRect& obstacle, const CTextBlockPart& a, const CTextBlockPart& b, bool isAxisRule)
{
    if (!Intersects(obstacle, a.GetRect() | b.GetRect()))
        return false;
    if (isAxisRule) {
        const auto overlap = obstacle.Width() < obstacle.Height() ? GetVertOverlap : GetHorzOverlap;
        return overlap(obstacle, a.GetRect()) > 0 && overlap(obstacle, b.GetRect()) > 0;
    }
    return obstacle.Width() <= 5 * obstacle.Height() &&
           ((hasLineBeside(a, obstacle, true) && hasLineBeside(b, obstacle, false)) ||
               (hasLineBeside(a, obstacle, false) && hasLineBeside(b, obstacle, true)));
}

// The yardstick for the merger: each quality is worked out from the lines of both parts, with
// nothing kept between calls. It holds references to the content, lines and obstacles, which have
// to outlive it.
class CPlainMerger : IMergeQualityCalculator<CTextBlockPart> {
public:
    CPlainMerger(const CPageContent& content, const CNearLines& lines, const CObstacles& obstacles, bool isAxisRule)
        : content(content), lines(lines), obstacles(obstacles), isAxisRule(isAxisRule)
    {
    }

    CTextBlockParts Merge(CQuality threshold) const
    {
        CMapMergeableObjectsContainer<CTextBlockPart> container(
            neighbourhood, [](const CTextBlockPart& first, const CTextBlockPart& second) {
                // Works on a copy, so the first part stays as it was, and adds the second's lines
                // after the first's. That order counts, since the test compares lists of lines.
                const Vtl::CPtr<CTextBlockPart> merged = new CTextBlockPart(first);
                for (const CLineFragment* line : second.GetLines())
                    merged->AddLine(*line);
                return merged;
            });
        for (const CLineFragment* line : lines.Lines)
            container.AddObject(new CTextBlockPart(*line));
        container.Initialize();
        CBestFoundBuilder<CTextBlockPart>(*this, threshold).Build(container);
        return container.GetObjects();
    }

private:
    CQuality CalculateMergeQuality(const CTextBlockPart& first, const CTextBlockPart& second, CQuality) const override
    {
        for (const CRectangularArea* obstacle : obstacles)
            if (parts(obstacle->GetRect(), first, second, isAxisRule))
                return CQuality::WorstQuality;
        Vtl::CArray<CQualityPerPiece> pairs;
        // Each line of one part is paired with the near lines of its kind in the other, and a pair
        // weighs as much as the area of both, so large lines outweigh small ones.
        for (const CLineFragment* a : first.GetLines())
            for (const CLineFragment* b : second.GetLines())
                if (AreOfOneKind(*a, *b) && Intersects(neighbourhood.GetSearchArea(a->GetRect()), b->GetRect()))
                    pairs.Add({classify(*a, *b), static_cast<int>(GetArea(a->GetRect()) + GetArea(b->GetRect()))});
        return CQuality::CombineQualities(pairs);
    }
    CQuality classify(const CLineFragment& a, const CLineFragment& b) const
    {
        const CLinesDivisionFeaturesCalculator features(content, lines.LineHeight, lines.InterlineGap, a, b);
        return classifier->EstimateProbability(CalculateFeaturesOfSet<double>(features, classifier->GetFeaturesSet()),
            classifier->GetTargetIndexAssociatedWith(u"NotDivisible"));
    }

    const CPageContent& content;
    const CNearLines& lines;
    const CObstacles& obstacles;
    const bool isAxisRule;
    // Has to stay below lines: members are initialized in the order of declaration, and this one
    // reads the line height.
    const CNeighbourhoodParams neighbourhood{{100, 3 * lines.LineHeight}, {100, lines.LineHeight}};
    const Vtl::CPtr<const IClassifier> classifier = CClassifiersManager::GetObject()->GetClassifier(
        u"TextBlockBuilder", u"TextBlockBuilder.LineSeparationClassifier");
};

std::vector<CLines> getLines(const CTextBlockParts& parts)
{
    std::vector<CLines> lines;
    for (const auto& part : parts)
        lines.push_back(part->GetLines());
    return lines;
}

}

// On a coarse grid qualities tie and merged rectangles coincide. The lines are so high that hairlines reach less far
// than their neighbours do. (Two partners with one rectangle and one quality may be taken in either order; these seeds
// have none.)
TEST(LinesMerger, MergesAsThePlainWayDoes)
{
    const Vtl::CPtr<CPageContent> content = new CPageContent({0, 0, 9000, 9000}, 300);
    for (unsigned seed = 0; seed < 1000; ++seed) {
        std::mt19937 random(seed);
        // The standard prescribes the output of mt19937 but not that of the distributions, so a
        // remainder gives the same draws with each library. The limit must be above 0.
        const auto below = [&](int limit) { return static_cast<int>(random() % limit); };
        const int grid = seed % 3 == 0 ? 1 : 100, extent = 300 + below(2000);
        const auto snap = [&](int value) { return value / grid * grid; };
        const auto place = [&](int width, int height) {
            const int left = snap(below(extent)), top = snap(below(extent));
            return CSRect(left, top, left + width, top + height);
        };

        ::Test::CLooseLines lines;
        for (int count = below(60); count > 0; --count) {
            // About one line in five is a hairline, 1 wide. The other sizes are at least 100
            // before snapping, so the grid of 100 can't round them down to nothing.
            const CSRect rect = place(below(5) == 0 ? 1 : snap(100 + below(600)), snap(100 + below(110)));
            if (std::ranges::count(lines.Get(), rect, &CLineFragment::GetRect) == 0)
                lines.Add({.Rect = rect, .IsInverted = below(10) == 0});
        }
        std::vector<CRectangularArea> areas(below(5));
        CObstacles obstacles;
        for (CRectangularArea& area : areas) {
            area.SetRect(place(1 + below(300), 1 + below(below(2) == 0 ? 60 : 600)));
            // The vector already has its full size and doesn't grow, so these pointers stay valid.
            obstacles.Add(&area);
        }
        const bool isAxisRule = below(2) == 0;
        const CQuality threshold(100 + below(700));

        const CNearLines near = FindNearLines(lines.Get(), 1, 300);
        CTextBlockMergeQualityCalculator calculator(*content, near, obstacles, {.UseAxisObstacleRule = isAxisRule});
        ASSERT_EQ(getLines(MergeLines(near.Lines, calculator, threshold)),
            getLines(CPlainMerger(*content, near, obstacles, isAxisRule).Merge(threshold)))
            << "seed " << seed;
    }
}

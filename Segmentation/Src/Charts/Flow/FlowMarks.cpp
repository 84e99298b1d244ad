/*
 * Rates a word fragment as a part of the lines of a flow chart, by two independent ways of which
 * the better one counts. As a line it must have little ink and few runs, and then its ends, found
 * by fitting a straight line to its pixels, are compared with the things in the chart. As an arrow
 * head it must be small and sit on the end of a rule; this way looks at the rules of the page and
 * not at the chart.
 */
#include "Charts/Flow/FlowMarks.h"

#include "Charts/Flow/LineEnds.h"
#include "Charts/Flow/RoundedRamps.h"
#include "Charts/ThinStrokes.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Images/RunLists.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Separators/SeparatorVariant.h"

namespace Velmora {

namespace {

// How little ink there is for the size of the fragment, which one thin line crosses.
CQuality calculateLineInkQuality(const CWordFragment& fragment, int low, int high)
{
    // RasterInfo must be present. A line of 480 black pixels in a fragment of 100 by 60 has the
    // ratio 480 / 160 = 3, however it bends on its way.
    const CSRect& rect = fragment.GetRect();
    return CalculateDescendingQuality({fragment.RasterInfo->BlackPixels, rect.Width() + rect.Height()}, low, high);
}

CQuality calculateStrokeQuality(const CWordFragment& fragment, int limit)
{
    // With a limit of 10 the ratio of ink is rated between 8 and 15.
    const CQuality quality = CalculateThinStrokesQuality(fragment, limit);
    return quality == CQuality::WorstQuality ? quality
                                             : quality * calculateLineInkQuality(fragment, limit / 2 + 3, limit + 5);
}

// A line that encloses nothing and hardly ever comes back to a row or column.
CQuality calculateOpenLineQuality(const CWordFragment& fragment, int thickness)
{
    if (fragment.IsInverted || !fragment.RasterInfo || fragment.RasterInfo->HoleCount != 0)
        return CQuality::WorstQuality;
    // For 40 rows the quality falls between 56 and 66 runs. The 6 extra runs matter for small
    // fragments, where a rough edge adds many runs in proportion.
    const auto rateRuns = [](int runs, int lines) {
        return CalculateRoundedFall(runs, Vtl::RoundDiv(5 * lines, 4) + 6, Vtl::RoundDiv(3 * lines, 2) + 6);
    };
    return calculateLineInkQuality(fragment, (thickness + 1) / 2 + 1, thickness + 6) *
           rateRuns(fragment.RasterInfo->HorzRuns, fragment.GetRect().Height()) *
           rateRuns(fragment.RasterInfo->VertRuns, fragment.GetRect().Width());
}

// The slope of the straight line that fits the black pixels of an image best, by least squares.
class CLineFit {
public:
    explicit CLineFit(Image::IImage& image)
    {
        const auto reader = QueryRleImageReader(image);
        for (int y = 0; y < image.GetHeight(); ++y) {
            for (const CSInterval* run = reader->GetRow(y); !Image::IsEndOfRuns(*run); ++run)
                addRun(*run, y);
            reader->ReleaseRow(y);
        }
        // Numerator and denominator of the slope are kept apart, so a vertical line needs no
        // division by zero. The products of the sums can outgrow 64 bits, hence the wide type.
        rise = CWide(count) * sumXY - CWide(sumX) * sumY;
        spread = CWide(count) * sumXX - CWide(sumX) * sumX;
        // Halving both keeps their quotient roughly, and the sign of the rise unless it is tiny
        // beside the spread. For a steep line the spread may become 0 while the rise doesn't,
        // which is why HasSlope looks at both.
        while (std::max(rise < 0 ? -rise : rise, spread) > 1024) {
            rise /= 2;
            spread /= 2;
        }
    }

    // A vertical line has no slope.
    bool HasSlope() const { return rise != 0 || spread != 0; }
    // y grows downwards.
    bool RisesToRight() const { return rise < 0; }

private:
    __extension__ typedef __int128 CWide;

    void addRun(CSInterval run, long long y)
    {
        // Adds a whole run at once; its end is exclusive. The run from 2 to 5 covers 2, 3 and 4:
        // the sum is 3 * 6 / 2 = 9, and the squares are 30 - 1 = 29.
        const auto sumSquaresBelow = [](long long x) { return (x - 1) * x * (2 * x - 1) / 6; };
        const long long length = run.Length(), sum = length * (run.start + run.end - 1) / 2;
        count += length;
        sumX += sum;
        sumY += length * y;
        sumXY += sum * y;
        sumXX += sumSquaresBelow(run.end) - sumSquaresBelow(run.start);
    }

    long long count = 0, sumX = 0, sumY = 0, sumXY = 0, sumXX = 0;
    CWide rise, spread; // their quotient is the slope
};

// The fragment as a line from one corner to the opposite one.
CQuality calculateConnectionQuality(const CWordFragment& fragment, const CFlowChart& chart, const CPageContent& content)
{
    const CSRect& rect = fragment.GetRect();
    auto parts = fragment.RasterInfo->Components;
    // Parts that touch no side of the fragment, such as specks inside it, would distort the fit
    // and can't hold an end of the line.
    std::erase_if(parts, [&](const auto& part) {
        const CSRect& other = part->GetRect();
        return other.left != rect.left && other.top != rect.top && other.right != rect.right &&
               other.bottom != rect.bottom;
    });
    const CLineFit fit(*content.ExtendedImage->CreateImage(rect, parts));
    if (!fit.HasSlope())
        return CQuality::WorstQuality;
    // The line is taken to run from the left side to the right one, so the slope only chooses the
    // corners: bottom left to top right if it rises, else top left to bottom right. A level line
    // counts as falling.
    const auto [start, end] = fit.RisesToRight() ? std::pair(rect.bottom, rect.top) : std::pair(rect.top, rect.bottom);
    return CQuality(768) |
           CalculateLineEndsQuality(chart, content.GetResolution(), {rect.left, start}, {rect.right, end});
}

CQuality calculateLineQuality(const CWordFragment& fragment, const CFlowChart& chart, const CChartsArea& area)
{
    const CQuality stroke = calculateStrokeQuality(fragment, area.GetPixels(3) + 1),
                   openLine = calculateOpenLineQuality(fragment, area.GetPixels(6));
    const CQuality best = std::max(stroke, openLine);
    // Leaves before the image is made for the fit, which is the costly part.
    if (best == CQuality::WorstQuality)
        return best;
    const CQuality connection = calculateConnectionQuality(fragment, chart, area.GetContent());
    // Clear thin strokes depend fully on where they lead. For weaker ones, the open shape of the
    // line may speak for them beside its ends.
    return best * (stroke >= CQuality(512) ? connection : openLine | connection);
}

// How well the fragment sits on the end of the rule, as an arrow head does.
CQuality rateRuleEnd(const CSRect& fragment, const CSeparator& rule, int reach)
{
    const bool isVertical = rule.IsVertical;
    const int gap = GetGap(GetExtentAlong(fragment, isVertical), GetExtentAlong(rule.GetRect(), isVertical));
    const CSInterval across = GetExtentAcross(fragment, isVertical),
                     ruleAcross = GetExtentAcross(rule.GetRect(), isVertical);
    const int width = across.Length(), center = GetCenter(ruleAcross);
    // The rule should meet the middle of the fragment. For a fragment from 100 to 120, its center
    // is rated by a rise from 80 to 104 and a fall from 116 to 140.
    const CQuality centering = CalculateRoundedRise(center, across.start - width, across.start - 1 + width / 4) *
                               CalculateRoundedFall(center, across.end - width / 4 + 1, across.end + width);
    const int overlap = GetOverlap(across, ruleAcross), maxOverlap = std::min(width, ruleAcross.Length());
    // One pixel may be missing: a rule 4 pixels thick is covered by an overlap of 3, while an
    // overlap of 1 gives 2 / 4.
    const CQuality covering =
        overlap + 1 < maxOverlap ? QualityOfRatio(overlap + 1, maxOverlap) : CQuality::BestQuality;
    return CalculateRoundedFall(gap, 1, reach + 1) * (covering * centering);
}

CQuality calculateRuleEndQuality(const CSRect& fragment, const CChartsArea& area)
{
    CQuality best = CQuality::WorstQuality;
    if (std::max(fragment.Width(), fragment.Height()) > 2 * area.TextHeight)
        return best;
    const int reach = area.GetPixels(3);
    for (const bool isVertical : {false, true}) {
        for (const CSeparatorVariant rule :
            CollectSeparatorVariantsInRect(area.GetContent(), Inflated(fragment, reach, reach), isVertical, SK_Ruled))
            best = std::max(best, rateRuleEnd(fragment, rule.GetSeparator(), reach));
    }
    return best;
}

}

CQuality CalculateFlowMarkQuality(const CWordFragment& fragment, const CFlowChart& chart, const CChartsArea& area)
{
    return std::max(calculateLineQuality(fragment, chart, area), calculateRuleEndQuality(fragment.GetRect(), area));
}

}

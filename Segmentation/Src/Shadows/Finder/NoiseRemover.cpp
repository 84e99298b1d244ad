// Columns and rows take turns, until a pass changes nothing. In the margin between a side of the rectangle and the sure
// content, profiles tell how much content and how much noise lies at each place. The border goes where it parts both
// best, then on to the edge of what stands there: dense places make up runs, which are kept or dropped as a whole.

#include "Shadows/Finder/NoiseRemover.h"

#include "Platform/Language/LanguageGroup.h"
#include "Toolset/Src/Numbers/Histogram.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"

#include <numeric>

namespace Velmora {

namespace {

// How much lies at each column or row of the page.
struct CProfiles {
    Vtl::CArray<int> Content, Noise;
};

// Of a direction, isVertical means that borders move up and down, and that places are rows.
class CNoiseRemover {
public:
    CNoiseRemover(CShadowSearch& search, const Corvaine::IPageObjects& page);

    // False: the rectangle stays.
    bool Narrow(bool isVertical);

private:
    CProfiles measure(const CSRect& rect, bool isVertical, bool isNoiseAboveAndBelow) const;
    bool isContentWord(const CJudgedObject& word) const;
    bool isContentRow(const CJudgedObject& dots) const;
    bool isInsideOtherText(const CJudgedObject& word) const;

    CIntervals findRuns(const CProfiles& profiles, bool isVertical) const;
    int findBorder(const CProfiles& profiles, const CIntervals& runs, TSide side) const;
    int snapToRun(int border, const CProfiles& profiles, const CIntervals& runs, TSide side) const;
    bool isNoisyRun(CSInterval run, const CProfiles& profiles, bool isVertical) const;

    int scaleByTextHeight(double factor) const
    {
        return RoundRational(search.Context.TextHeight * Vtl::rational(factor, 1e-6));
    }

    CShadowSearch& search;
    const CSRect pageRect;
    const int resolution, languageGroup;
    const CQuality minWordQuality;
    const int minWordSize;
    bool hasTextOf[2] = {}; // horizontal, vertical
};

CNoiseRemover::CNoiseRemover(CShadowSearch& search, const Corvaine::IPageObjects& page)
    : search(search),
      pageRect(page.GetContent()->GetPageRect()),
      resolution(page.GetContent()->GetResolution()),
      languageGroup(page.GetLanguageInfo()->GetLanguageGroup()),
      minWordQuality(Glossaro::IsHieroglyphicLanguageGroup(languageGroup) ? 402
                     : Glossaro::IsSpecialLanguageGroup(languageGroup)    ? 286
                                                                          : 671),
      minWordSize(PointsToPixelsRational(Vtl::rational(2.7864624442049073, 1e-6), resolution))
{
    for (const auto& word : *search.Context.WordFragments)
        hasTextOf[word->IsVertical] = true;
}

bool CNoiseRemover::Narrow(bool isVertical)
{
    const CProfiles profiles = measure(search.KeptRect, isVertical, /*isNoiseAboveAndBelow*/ isVertical);
    const CIntervals runs = findRuns(profiles, isVertical);
    const CSInterval kept = GetExtentAlong(search.KeptRect, isVertical);
    const CSInterval narrowed(findBorder(profiles, runs, isVertical ? S_Top : S_Left),
        findBorder(profiles, runs, isVertical ? S_Bottom : S_Right));
    search.KeptRect = MakeRect(narrowed, GetExtentAcross(search.KeptRect, isVertical), isVertical);
    return narrowed != kept;
}

// What the rectangle has at each place. Noise counts where it lies above and below the sure content, or on its left and
// right; what lies between the content's own sides is no reason to cut.
CProfiles CNoiseRemover::measure(const CSRect& rect, bool isVertical, bool isNoiseAboveAndBelow) const
{
    const CSRect& sure = search.ContentRect;
    const CSInterval sureExtent = GetExtentAlong(sure, isNoiseAboveAndBelow);
    const CSRect band = MakeRect({0, INT16_MAX}, GetExtentAcross(sure, isNoiseAboveAndBelow), isNoiseAboveAndBelow);

    CProfileBuilder content(GetExtentAlong(pageRect, isVertical)), noise(GetExtentAlong(pageRect, isVertical));
    const auto getWidth = [isVertical](const CSRect& place) { return GetExtentAcross(place, isVertical).Length(); };
    const auto add = [isVertical](CProfileBuilder& profile, const CSRect& place, int weight) {
        profile.Add(GetExtentAlong(place, isVertical), weight);
    };

    for (const CJudgedObject& object : search.Objects) {
        if (!Intersects(object.Rect, rect))
            continue;
        const CSRect place = GetRectOfPart(object.Object, rect);
        if (place.IsEmpty())
            continue;
        const CSInterval extent = GetExtentAlong(object.Rect, isNoiseAboveAndBelow);
        const bool isBetweenSides = sureExtent.start < extent.start && extent.end < sureExtent.end;

        switch (object.Kind) {
        case TJudgedKind::Word:
            if (isContentWord(object)) {
                add(content, place, InterpolateByQuality(0, object.Rect.Width(), object.GetWord().TextQuality) + 1);
            } else if (!isBetweenSides && !isInsideOtherText(object)) {
                for (const CSRect& piece : search.GetRects(object.Object)) {
                    const CSRect counted = piece & rect & band;
                    add(noise, counted, getWidth(counted));
                    add(noise, counted & sure, -getWidth(counted & sure));
                }
            }
            break;
        case TJudgedKind::BlackSeparator: {
            // Above and below the text, a rule weighs no more than it is thick.
            const int weight = object.GetSeparator().IsVertical ? getWidth(object.Rect) : object.Rect.Height();
            if (object.Status == TShadowObjectStatus::Content)
                add(content, place, weight);
            else if (!isBetweenSides && Intersects(object.Rect, band))
                add(noise, place, weight);
            break;
        }
        case TJudgedKind::DottedSeparator:
            if (isContentRow(object))
                add(content, place, getWidth(object.Rect));
            else if (!isBetweenSides)
                add(noise, place, getWidth(object.Rect));
            break;
        case TJudgedKind::InvertedZone:
            if (object.Status == TShadowObjectStatus::Shadow && !isBetweenSides)
                add(noise, place, getWidth(object.Rect));
            break;
        }
    }
    return {content.Build(), noise.Build()};
}

bool CNoiseRemover::isContentWord(const CJudgedObject& word) const
{
    return word.Status == TShadowObjectStatus::Content ||
           (word.Status == TShadowObjectStatus::Undecided && word.GetWord().TextQuality >= minWordQuality &&
               std::max(word.Rect.Width(), word.Rect.Height()) >= minWordSize);
}

// Of the undecided rows of dots, long and thin ones are drawn.
bool CNoiseRemover::isContentRow(const CJudgedObject& dots) const
{
    if (dots.Status != TShadowObjectStatus::Undecided)
        return dots.Status == TShadowObjectStatus::Content;
    const bool isVertical = dots.GetSeparator().IsVertical;
    return GetExtentAlong(dots.Rect, isVertical).Length() > PointsToPixels(PointsPerInch, resolution) &&
           GetExtentAcross(dots.Rect, isVertical).Length() < search.Context.TextHeight / 2;
}

// Vertical text is also found as bad horizontal text, and the other way round.
bool CNoiseRemover::isInsideOtherText(const CJudgedObject& word) const
{
    const bool isVertical = word.GetWord().IsVertical;
    return hasTextOf[!isVertical] &&
           std::ranges::any_of(search.Context.WordFragments->GetMapBody().FindOverlapping(word.Rect), [&](int i) {
               const CJudgedObject& other = search.Objects[i];
               return other.GetWord().IsVertical != isVertical && Contains(other.Rect, word.Rect) &&
                      isContentWord(other);
           });
}

// Where something lies, and the rectangles of the sure content. Long runs are cut where their content becomes dense or
// thin.
CIntervals CNoiseRemover::findRuns(const CProfiles& profiles, bool isVertical) const
{
    CIntervals sure;
    for (const CSRect& rect : search.ContentRects) {
        if (!rect.IsEmpty())
            sure.Add(GetExtentAlong(rect, isVertical));
    }
    IntervalsSortAndUniteClose(sure, 0);

    Vtl::CArray<int> sums(profiles.Content.Size());
    std::ranges::transform(profiles.Content, profiles.Noise, sums.begin(), std::plus());
    const int textHeight = search.Context.TextHeight;
    const int maxLength = scaleByTextHeight(2.684272255070149);
    const int dense = scaleByTextHeight(1.5218816818622962);
    const int minSum = scaleByTextHeight(0.1913514794311059);

    CIntervals runs;
    const auto addRunsBetween = [&](int from, int to) {
        for (const CSInterval run : HistogramFindRunsAbove(sums, from, to, minSum - 1)) {
            if (run.Length() <= maxLength) {
                runs.Add(run);
                continue;
            }
            for (int start = run.start, end = 0; start < run.end; start = end) {
                end = HistogramFindFirstNotLess(profiles.Content, start, run.end, dense);
                if (end == start)
                    end = HistogramFindFirstNotGreater(profiles.Content, start, run.end, dense - 1);
                end = std::min<int>(std::max(end, start + textHeight), run.end);
                runs.Add({start, end});
            }
        }
    };
    const CSInterval kept = GetExtentAlong(search.KeptRect, isVertical);
    int end = kept.start;
    for (const CSInterval place : sure) {
        addRunsBetween(end, place.start);
        runs.Add(place);
        end = place.end;
    }
    addRunsBetween(end, kept.end);
    return runs;
}

int CNoiseRemover::findBorder(const CProfiles& profiles, const CIntervals& runs, TSide side) const
{
    const bool isVertical = !IsVerticalSide(side), isStart = IsStartSide(side);
    const CSInterval kept = GetExtentAlong(search.KeptRect, isVertical);
    const CSInterval sure = GetExtentAlong(search.ContentRect, isVertical);
    const CSInterval margin = isStart ? CSInterval(kept.start, sure.start) : CSInterval(sure.end, kept.end);
    const int nearest = isStart ? sure.start : sure.end;
    if (margin.IsEmpty() || (HistogramSum(profiles.Content, margin.start, margin.end) == 0 &&
                                HistogramSum(profiles.Noise, margin.start, margin.end) == 0))
        return nearest;

    // Best is as much noise as possible beyond the border, and as little content.
    const int contentWeight = Glossaro::IsHieroglyphicLanguageGroup(languageGroup) ? 10 : 8;
    Vtl::CArray<long long> scores;
    long long score = 0;
    for (int i = margin.start; i < margin.end; ++i) {
        const long long gain = profiles.Noise[i] - 1LL * contentWeight * profiles.Content[i];
        score += isStart ? gain : -gain;
        scores.Add(score);
    }
    const auto first = std::ranges::max_element(scores);
    const auto last = std::find_if(first, scores.end(), [&](long long value) { return value < *first; });
    int border = margin.start + static_cast<int>((first - scores.begin() + last - scores.begin()) / 2);

    border = snapToRun(border, profiles, runs, side);
    if (isStart && border < nearest)
        return HistogramFindFirstNotEqual(profiles.Content, border, nearest, 0);
    if (!isStart && border > nearest)
        return HistogramFindLastNotEqual(profiles.Content, nearest, border, 0) + 1;
    return border;
}

// To the edge of the run that stands there: a noisy one is cut off. Rows are cut off together with all that lies beyond
// the first noisy run outwards; without any, all runs stay.
int CNoiseRemover::snapToRun(int border, const CProfiles& profiles, const CIntervals& runs, TSide side) const
{
    const bool isVertical = !IsVerticalSide(side), isStart = IsStartSide(side);
    const int firstAfter =
        static_cast<int>(std::ranges::find_if(runs, [&](CSInterval run) { return run.end > border; }) - runs.begin());
    const int lastBefore = static_cast<int>(std::ranges::find_if(runs, [&](CSInterval run) {
        return run.start > border;
    }) - runs.begin()) - 1;
    const int size = runs.Size();
    int place = isStart ? (lastBefore >= 0 ? lastBefore : firstAfter) : (firstAfter < size ? firstAfter : lastBefore);
    if (place < 0 || place >= size)
        return border;

    const int last = !isVertical ? place : isStart ? 0 : size - 1;
    const int step = isStart ? -1 : 1;
    for (;; place += step) {
        if (isNoisyRun(runs[place], profiles, isVertical))
            return isStart ? runs[place].end : runs[place].start;
        if (place == last)
            return isStart ? runs[place].start : runs[place].end;
    }
}

bool CNoiseRemover::isNoisyRun(CSInterval run, const CProfiles& profiles, bool isVertical) const
{
    const CSRect& sure = search.ContentRect;
    if (Contains(GetExtentAlong(sure, isVertical), run))
        return false;
    if (!isVertical) {
        static const Vtl::rational maxNoise(0.22093217598777787, 1e-6);
        return HistogramSum(profiles.Noise, run.start, run.end) >
               maxNoise * HistogramSum(profiles.Content, run.start, run.end);
    }

    // A footnote below the text has little noise beside it, and none in the same columns.
    const CProfiles columns =
        measure({sure.left, run.start, sure.right, run.end}, false, /*isNoiseAboveAndBelow*/ true);
    const auto sum = [](const Vtl::CArray<int>& a) { return std::accumulate(a.begin(), a.end(), 0LL); };
    const auto multiply = [](const Vtl::CArray<int>& a, const Vtl::CArray<int>& b) {
        return std::inner_product(
            a.begin(), a.end(), b.begin(), 0LL, std::plus(), [](long long x, long long y) { return x * y; });
    };
    const long long content = sum(columns.Content);
    const CQuality amount = CalculateDescendingQuality(sum(columns.Noise), content / 2, 5 * content);
    const CQuality overlap = CalculateDescendingQuality(
        multiply(columns.Content, columns.Noise), 0LL, multiply(columns.Content, columns.Content));
    return amount * overlap < CQuality(512);
}

}

void RemoveNoise(CShadowSearch& search, const Corvaine::IPageObjects& page)
{
    if (search.ContentRect.IsEmpty())
        return;
    CNoiseRemover remover(search, page);
    remover.Narrow(/*isVertical*/ false);
    for (bool isVertical = true; remover.Narrow(isVertical); isVertical = !isVertical) {
    }
}

}

/*
 * Follows a white gap between words by means of profiles, which tell how heavily the words of a
 * few lines cover each column of a corridor. FindGap makes one such profile and takes its widest
 * free run, or what remains of an earlier gap. Trace calls it again and again, passing the last
 * gap on, and turns the gaps into points of a way. The words must be sorted by top, as both move
 * through them by index.
 */
#include "MultiColumn/IntercolumnBounds/GapTracer.h"

#include "Toolset/Src/Geometry/Rects.h"
#include "Toolset/Src/Numbers/Histogram.h"

#include <utility>

namespace Velmora {

namespace {

constexpr CSInterval moved(CSInterval interval, int distance)
{
    return {interval.start + distance, interval.end + distance};
}

}

CGapTracer::CGap CGapTracer::FindGap(int word, CSInterval corridor, CSInterval previousGap) const
{
    const int lastWord = words.Size() - 1;
    CGap gap{{}, word, word};
    // The window grows by a word at each end until the space between its first and last word is as
    // high as the search height. At an end of the list one side stands still while the other goes
    // on.
    while ((gap.FirstWord > 0 || gap.LastWord < lastWord) &&
           words[gap.LastWord]->GetRect().top - words[gap.FirstWord]->GetRect().bottom < scale.GetSearchHeight()) {
        gap.FirstWord = std::max(gap.FirstWord - 1, 0);
        gap.LastWord = std::min(gap.LastWord + 1, lastWord);
    }

    const Vtl::CArray<int> profile = buildProfile(gap.FirstWord, gap.LastWord, corridor);
    // The profile counts from the start of the corridor: with a corridor from 200, a gap from 230
    // to 250 is looked up at 30 to 50 and moved back afterwards.
    const CSInterval found = previousGap.IsEmpty() ? findWidestGap(profile, 0, profile.Size())
                                                   : followGap(profile, moved(previousGap, -corridor.start));
    // The intersection also drops the extra free column behind the corridor.
    gap.Columns = GetIntersection(moved(found, corridor.start), corridor);
    const int maxWidth = std::min(2 * scale.GetSearchWidth() / 3, corridor.Length());
    // A gap that is too wide loses its left part and keeps its right edge: with at most 56
    // allowed, 100 to 180 becomes 124 to 180.
    if (gap.Columns.Length() > maxWidth)
        gap.Columns.start = static_cast<int16_t>(gap.Columns.end - maxWidth);
    return gap;
}

// How heavily the words cover each column of the corridor, and the one behind it, which is always free.
Vtl::CArray<int> CGapTracer::buildProfile(int firstWord, int lastWord, CSInterval corridor) const
{
    CProfileBuilder builder(corridor);
    for (int i = firstWord; i <= lastWord; ++i) {
        if (Intersects(GetColumns(words[i]->GetRect()), corridor))
            builder.Add(GetColumns(words[i]->GetRect()), getWeight(*words[i]));
    }
    Vtl::CArray<int> profile = builder.Build();
    // Gives followGap something to read at the end of a gap that touches the corridor's edge.
    profile.Add(0);
    return profile;
}

constexpr int heaviestWord = 4;

int CGapTracer::getWeight(const CWordFragment& word) const
{
    constexpr CQuality goodWord{921}, likelyMark{513};
    // With a spacing of 16 the square is 256: a doubtful word of fewer than 16 black pixels weighs
    // nothing, and one of more than 512 that isn't taken for a mark has full weight.
    const int squaredSpacing = scale.HorizontalSpacing * scale.HorizontalSpacing;
    if (word.TextQuality < goodWord) {
        if (word.RasterInfo && word.RasterInfo->BlackPixels < squaredSpacing / 16)
            return 0;
        if (word.PunctuationQuality >= likelyMark)
            return 1;
    }
    return word.RasterInfo && word.RasterInfo->BlackPixels > 2 * squaredSpacing
               ? heaviestWord
               : InterpolateByQuality(1, heaviestWord, word.TextQuality);
}

CSInterval CGapTracer::findWidestGap(const Vtl::CArray<int>& profile, int from, int to) const
{
    const CIntervals gaps = HistogramFindZeroRuns(profile, from, to);
    const auto widest = std::ranges::max_element(gaps, {}, &CSInterval::Length);
    return widest == gaps.end() || widest->Length() <= scale.HorizontalSpacing / 4 ? CSInterval() : *widest;
}

// Where an edge of the old gap is still free, the gap may grow there; else it shrinks to the first free column. Light
// words don't break it.
CSInterval CGapTracer::followGap(const Vtl::CArray<int>& profile, CSInterval previousGap) const
{
    int start = HistogramFindFirstEqual(profile, previousGap.start, previousGap.end, 0);
    if (start == previousGap.end)
        return {};
    if (start == previousGap.start)
        start = HistogramFindLastNotEqual(profile, 1, start + 1, 0) + 1;

    int end = HistogramFindLastNotGreater(profile, previousGap.start, previousGap.end + 1, 0);
    if (end <= previousGap.start)
        return {};
    if (end == previousGap.end)
        end = HistogramFindFirstNotEqual(profile, end, profile.Size() - 1, 0);

    if (end - start < scale.HorizontalSpacing / 4)
        return {};
    // Only a column as heavy as a full word breaks the gap; the widest free run between the edges
    // then takes over.
    const bool isBroken = HistogramFindFirstNotLess(profile, start, end, heaviestWord) != end;
    return isBroken ? findWidestGap(profile, start, end) : CSInterval(start, end);
}

// As long as the gap keeps to some columns, the way covers these; its last stretch is a line in their middle.
Vtl::CArray<CSPoint> CGapTracer::Trace(int word, CSInterval gap, CSInterval corridor, int limit, bool isDownward) const
{
    const int reach = scale.GetSearchHeight();
    Vtl::CArray<CSPoint> points;
    // What all gaps since the last turn have in common, and the latest gap alone, which the next
    // search starts from.
    CSInterval kept = gap, last = gap;
    int y = words[word]->GetRect().top, keptFrom = y;
    // Stops one search height before the limit; the rest of the way is drawn straight.
    while (isDownward ? y < limit - reach : y >= limit + reach) {
        const CGap found = FindGap(word, corridor, last);
        last = found.Columns;
        // Moves on by at least one word, even if the window didn't grow, so the loop must end.
        word = isDownward ? std::max(found.LastWord, word + 1) : std::min(found.FirstWord, word - 1);
        if (last.IsEmpty() || word < 0 || word >= words.Size())
            break;

        const int previousY = std::exchange(y, words[word]->GetRect().top);
        // With 100 to 120 kept, a gap from 90 to 110 narrows it to 100 to 110, while one from 80
        // to 95 lies to the left and starts a new stretch.
        const bool isLeft = last.end < kept.start, isRight = kept.end < last.start;
        if (!isLeft && !isRight) {
            kept = {std::max(kept.start, last.start), std::min(kept.end, last.end)};
            continue;
        }
        if (keptFrom != previousY) {
            // The two points take opposite edges of the kept columns, so the stretch between them
            // covers their full width, and the second lies on the side of the turn.
            points.Add({isLeft ? kept.end : kept.start, keptFrom});
            points.Add({isLeft ? kept.start : kept.end, previousY});
        }
        keptFrom = previousY;
        kept = last;
    }
    points.Add({GetCenter(kept), keptFrom});
    // A gap that closed ends the way at the last row reached; otherwise it runs to the limit. No
    // second point is added for a stretch without height.
    if (const int end = last.IsEmpty() ? y : limit; end != keptFrom)
        points.Add({GetCenter(kept), end});
    return points;
}

}

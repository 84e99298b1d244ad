// Of the gaps in the projection of the text, those with a rule in them come first. Next come those that something else
// confirms: a white separator between columns, a change of font between rows. Only without any of these do the gaps
// have to be convincing by their width alone. Of each kind, gaps much narrower than the widest wait for a later cut.

#include "Rxyc/Splitters/ObjectGaps.h"

#include "Platform/Language/LanguageGroup.h"
#include "Rxyc/RxycBlockOperations.h"
#include "Rxyc/RxycPage.h"
#include "Rxyc/RxycTools.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Histogram.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

// The minimal gap in text heights, where the spacing of words or lines doesn't tell it.
const Vtl::rational minGapInScans(5, 4), minGapInSourceText(1, 2);
// The first holds if the block's own language group is hieroglyphic, the second if only the mode
// is. With a text height of 20 they give 15 and 13 pixels.
const Vtl::rational minRowGapOfHieroglyphs(3, 4), minRowGapAmongHieroglyphs(2, 3);

// Widths in minimal gaps.
const Vtl::rational minUnconfirmedGap(5, 3);
// From this width on, a vertical gap needs no balance between the text on its two sides.
constexpr int minUnbalancedGap = 4;
constexpr int minGapNearSide = 5;

// Heights in text heights.
constexpr int maxNoteHeight = 3, minColumnHeight = 8;
// How far changesFont looks up and down from a gap.
constexpr int fontSampleHeight = 8;

const Vtl::rational minFontChange(5, 3);
// Among hieroglyphs, a row is blank when it has this many times less text than the mean row.
constexpr int blankRowDivisor = 10;
constexpr CQuality minGapQuality(512);

void keepWidestGap(CIntervals& gaps)
{
    // The largest element of an empty range is undefined, hence the test.
    if (!gaps.empty())
        gaps = {std::ranges::max(gaps, {}, &CSInterval::Length)};
}

template<class TTest>
CIntervals copyGapsIf(const CIntervals& gaps, const TTest& test)
{
    CIntervals result;
    std::ranges::copy_if(gaps, std::back_inserter(result), test);
    return result;
}

// The fewer lines stand on both sides of a gap, the more easily their blanks line up by chance, and the wider it must
// be.
CQuality rateColumnGap(int width, int minGap, int linesBefore, int linesAfter)
{
    // With a minimal gap of 10 and two lines on each side, 70 / 4 = 17 and then 7 * 17 / 4 = 29
    // are needed, so the quality rises between widths of 14 and 43. From five lines on each side,
    // 10 is enough, and it rises between 5 and 15.
    const int neededByOne = std::max(7 * minGap / (linesAfter + 2), minGap);
    const int needed = std::max(7 * neededByOne / (linesBefore + 2), neededByOne);
    return CalculateAscendingQuality(width, needed / 2, 3 * needed / 2);
}

// The words on one side of a horizontal gap.
struct CFontSample {
    int Count = 0;
    long long Area = 0, Width = 0;

    // Wide words weigh more: words of 100 x 20 and 20 x 40 give 2800 / 120, about 23. Without any
    // width the height is 0.
    Vtl::rational GetMeanHeight() const { return Width == 0 ? Vtl::rational() : Vtl::rational(Area, Width); }
};

}

CObjectGapsFinder::CObjectGapsFinder(const CRxycBlock& block, const CRxycSplitterByObjects::COptions& options)
    : block(block),
      options(options),
      regionRect(block.GetCutouts().empty() ? block.GetRect() : GetRegionRect(block.GetRegion()))
{
    textRects.Reserve(block.GetWordFragments().Size());
    for (const auto& word : block.GetWordFragments()) {
        if (isUsed(*word) && isText(*word) && !isDoubtfulSpeck(*word))
            addText(*word);
    }
    // Pieces that are empty after clipping must go, because Find takes a non-empty list as proof
    // that there is text.
    std::erase(textRects, CSRect());
}

CObjectGaps CObjectGapsFinder::Find(bool isVertical) const
{
    if (textRects.empty() || !(isVertical ? options.ShouldCutVertically : options.ShouldCutHorizontally))
        return {};

    // The profile counts, for each column or row of the block, the text rectangles that lie over
    // it. Its index 0 is the start of the block, not of the page.
    CProfileBuilder builder(GetExtentAcross(block.GetRect(), isVertical));
    for (const CSRect& rect : textRects)
        builder.Add(GetExtentAcross(rect, isVertical));
    const Vtl::CArray<int> profile = builder.Build();

    CIntervals wideGaps = findWideGaps(profile, isVertical);
    if (wideGaps.empty())
        return {};
    CObjectGaps gaps = selectGaps(std::move(wideGaps), profile, isVertical);
    // A gap that lies wholly in cut-outs has an empty cut rectangle, and there is nothing to cut.
    const auto isCutOut = [&](CSInterval gap) { return GetCutRect(gap, isVertical).IsEmpty(); };
    std::erase_if(gaps.Inner, isCutOut);
    std::erase_if(gaps.Margins, isCutOut);
    return gaps;
}

int CObjectGapsFinder::GetMinGap(bool isVertical) const
{
    // An unknown text height of -1 counts as 0; the minimal gap is then 0 and rules out no gap.
    const auto ofTextHeight = [&](const Vtl::rational& ratio) {
        return RoundRational(ratio * std::max(block.GetTextHeight(), 0));
    };
    if (!isVertical && options.IsHieroglyphicMode) {
        const bool isHieroglyphic = Glossaro::IsHieroglyphicLanguageGroup(block.GetLanguageGroup());
        return ofTextHeight(isHieroglyphic ? minRowGapOfHieroglyphs : minRowGapAmongHieroglyphs);
    }
    const int spacing = isVertical ? block.GetWordSpacing() : block.GetLineSpacing();
    // A measured spacing wins over the text height. Without it, a text height of 20 gives 25
    // pixels in scans and 10 in source text.
    return spacing != -1 ? spacing : ofTextHeight(block.GetPage().IsSourceText() ? minGapInSourceText : minGapInScans);
}

CSRect CObjectGapsFinder::GetCutRect(CSInterval gap, bool isVertical) const
{
    const CSRect strip = MakeRect(GetExtentAlong(block.GetRect(), isVertical), gap, isVertical);
    // With cut-outs, the result is the bounding rectangle of what is left of the strip: cut-outs
    // at its ends shorten it, one in its middle doesn't show.
    return block.GetCutouts().empty() ? strip : GetRegionRect(*GetIntersection(block.GetRegion(), strip));
}

Vtl::CArray<int> CObjectGapsFinder::BuildNonTextProfile(CSInterval gap, bool isVertical) const
{
    // Adds up, for each position across the gap, the lengths of the ink that isn't text. Index 0
    // is the start of the gap, so callers must add it to get back to page coordinates.
    CProfileBuilder builder(gap);
    const auto add = [&](const CSRect& rect) {
        builder.Add(GetExtentAcross(rect, isVertical), GetExtentAlong(rect, isVertical).Length());
    };
    const CSRect strip = MakeRect(GetExtentAlong(regionRect, isVertical), gap, isVertical);
    for (const CWordFragment* word : CollectObjectsInRect(block.GetWordFragments(), strip)) {
        // Doubtful specks pass isText and are skipped here, though the constructor leaves them out
        // of the text too: they neither close a gap nor count as ink. The same goes for vertical
        // words when these aren't used.
        if (!isUsed(*word) || isText(*word))
            continue;
        // For a shaped word that reaches out of the region, the bounding rectangle could claim
        // space that its ink doesn't fill, so its true region is intersected instead.
        const bool isShapeCut = word->HasShape() && !Contains(regionRect, word->GetRect());
        add(isShapeCut ? GetRegionRect(*GetIntersection(*word->OwnRegion, regionRect)) : word->GetRect() & regionRect);
    }
    for (const CRasterComponent* component : CollectObjectsInRect(*block.GetContent().RasterComponents, strip)) {
        if (!SticksOut(component->GetRect(), regionRect))
            add(component->GetRect() & regionRect);
    }
    return builder.Build();
}

bool CObjectGapsFinder::isUsed(const CWordFragment& word) const
{
    return !word.IsVertical || options.ShouldUseVerticalFragments;
}

bool CObjectGapsFinder::isText(const CWordFragment& word) const
{
    return IsReliableWordFragment(block.GetLanguageGroup(), word) && !SticksOut(word.GetRect(), regionRect);
}

// Scripts whose words pass for text with a low quality would have every gap closed by some speck.
bool CObjectGapsFinder::isDoubtfulSpeck(const CWordFragment& word) const
{
    if (!options.IsHieroglyphicMode || !options.IsWidestGapMode)
        return false;
    const int group = block.GetLanguageGroup();
    // With a text height of 30, such a word is a speck if its larger side is under 15 pixels. With
    // an unknown height the limit is 0, and none is.
    return Glossaro::IsSpecialLanguageGroup(group) && !Glossaro::IsHieroglyphicLanguageGroup(group) &&
           !IsHighQualityWordFragment(word) &&
           std::max(word.GetRect().Width(), word.GetRect().Height()) < block.GetTextHeight() / 2;
}

void CObjectGapsFinder::addText(const CWordFragment& word)
{
    CSRect rest = word.GetRect();
    if (options.ShouldSplitVerticalFragments && word.IsVertical && word.RasterInfo != nullptr &&
        block.GetTextHeight() != -1 && rest.Width() >= 2 * block.GetTextHeight()) {
        CIntervals letters;
        for (const auto& letter : word.RasterInfo->Components)
            letters.Add(GetRows(letter->GetRect()));
        // Only rows of blank that are too wide to be bridged by a text height divide the word.
        // With a height of 20, letters in rows 0 to 30, 40 to 70 and 120 to 150 leave one gap,
        // from 70 to 120, and the word becomes two rectangles.
        IntervalsSortAndUniteClose(letters, block.GetTextHeight());
        for (const CSInterval gap : GetIntervalsGaps(letters)) {
            textRects.Add(CSRect(rest.left, rest.top, rest.right, gap.start) & regionRect);
            rest.top = gap.end;
        }
    }
    // The piece below the last gap, or the whole word if it wasn't divided.
    textRects.Add(rest & regionRect);
}

// The gaps that are wide enough if something confirms them.
CIntervals CObjectGapsFinder::findWideGaps(const Vtl::CArray<int>& profile, bool isVertical) const
{
    const int length = profile.Size();
    // With a mean of 25 text rectangles per row, rows with up to 2 count as blank; with a mean
    // below 10 the threshold is 0, as in the other cases.
    const long long threshold =
        !isVertical && options.IsHieroglyphicMode ? HistogramSum(profile, 0, length) / (blankRowDivisor * length) : 0;
    CIntervals gaps =
        FindGapsInProfile(profile, GetExtentAcross(block.GetRect(), isVertical).start, static_cast<int>(threshold));
    if (gaps.empty())
        return gaps; // spares measuring the text
    // In this mode vertical gaps skip the tests of width and balance. Among hieroglyphs they all
    // go on to selectGaps, which looks for rules before it narrows them to the widest.
    if (isVertical && options.IsWidestGapMode) {
        if (!options.IsHieroglyphicMode)
            keepWidestGap(gaps);
        return gaps;
    }
    const int minGap = GetMinGap(isVertical);
    DropNarrowGaps(gaps, minGap);
    if (isVertical)
        std::erase_if(
            gaps, [&](CSInterval gap) { return gap.Length() < minUnbalancedGap * minGap && !isBalanced(gap); });
    return gaps;
}

// False for a vertical gap between a high column and a few lines, such as the end of a line that juts out.
bool CObjectGapsFinder::isBalanced(CSInterval gap) const
{
    const int textHeight = block.GetTextHeight();
    if (textHeight == -1 || block.GetRect().Height() <= minColumnHeight * textHeight)
        return true;
    CSInterval leftRows, rightRows;
    for (const auto& word : block.GetWordFragments()) {
        const CSRect& rect = word->GetRect();
        if (!isUsed(*word))
            continue;
        // Words that reach over the gap count for neither side. The hulls include the blanks
        // between words, so two notes far apart make a high side.
        if (rect.right <= gap.start)
            leftRows = GetHull(leftRows, GetRows(rect));
        else if (rect.left >= gap.end)
            rightRows = GetHull(rightRows, GetRows(rect));
        // Both sides are high enough already, and further words can only extend them.
        if (std::min(leftRows.Length(), rightRows.Length()) >= maxNoteHeight * textHeight)
            return true;
    }
    // Here at least one side is lower than a note, so the gap holds only if the other isn't a high
    // column. With a text height of 20, sides of 200 and 40 rows fail, while 150 and 40 pass.
    return std::max(leftRows.Length(), rightRows.Length()) <= minColumnHeight * textHeight;
}

CObjectGaps CObjectGapsFinder::selectGaps(CIntervals gaps, const Vtl::CArray<int>& profile, bool isVertical) const
{
    const CSInterval extent = GetExtentAcross(block.GetRect(), isVertical);
    const int textHeight = std::max(block.GetTextHeight(), 0);
    // With a text height of 20 and a line spacing of 10, this is 10 pixels for vertical gaps and 8
    // for horizontal ones, a quarter of the step between lines.
    const int nearSide = isVertical ? (textHeight + 1) / 2 : (textHeight + std::max(block.GetLineSpacing(), 0) + 2) / 4;
    // The gaps that touch a side must be taken first, or the second call, with its larger
    // distance, would take them too. From here on, gaps holds only inner ones, and only these can
    // be confirmed.
    CIntervals margins = TakeOuterGaps(gaps, extent, 0);
    CIntervals nearSides = TakeOuterGaps(gaps, extent, nearSide);

    CIntervals confirmed = copyGapsIf(gaps, [&](CSInterval gap) { return hasSeparator(gap, isVertical, SK_Ruled); });
    if (confirmed.empty()) {
        // Done only after the search for rules, so that a narrower gap with a rule in it can still
        // win over the widest.
        if (isVertical && options.IsWidestGapMode)
            keepWidestGap(gaps);
        confirmed = copyGapsIf(
            gaps, [&](CSInterval gap) { return isVertical ? hasSeparator(gap, true, SK_White) : changesFont(gap); });
    }
    // Confirmed gaps go out alone, without margins; the unconfirmed ones can be found again in the
    // blocks that the cut makes.
    if (!confirmed.empty()) {
        KeepWideGaps(confirmed);
        return {std::move(confirmed), {}};
    }

    const int minGap = GetMinGap(isVertical);
    if (!(isVertical ? options.IsWidestGapMode : options.IsHieroglyphicMode)) {
        // With a minimal gap of 12, an unconfirmed gap needs 20 pixels.
        DropNarrowGaps(gaps, RoundRational(minUnconfirmedGap * minGap));
        if (isVertical)
            pruneWeakGaps(gaps, profile);
    }
    DropNarrowGaps(nearSides, minGapNearSide * minGap);
    // Appending breaks the order by position, which pruneWeakGaps relies on, so it has to come
    // after that call.
    gaps.AppendArray(nearSides);
    KeepWideGaps(gaps);
    return {std::move(gaps), std::move(margins)};
}

// Whether a separator of these kinds runs along at least half of the gap.
bool CObjectGapsFinder::hasSeparator(CSInterval gap, bool isVertical, CSeparatorKinds kinds) const
{
    const CSRect strip = MakeRect(GetExtentAlong(block.GetRect(), isVertical), gap, isVertical);
    const CSeparatorVariants separators = CollectSeparatorVariantsInRect(block.GetContent(), strip, isVertical, kinds);
    const int length = separators.empty() ? 0 : CalculateRegionLength(block, GetCenter(gap), isVertical);
    // A length of 0 is refused first, since a separator without any free length would otherwise
    // pass as half of it.
    return length > 0 && std::ranges::any_of(separators, [&](CSeparatorVariant separator) {
        return 2 * CalculateFreeLength(block, separator.GetRect(), isVertical) >= length;
    });
}

// Whether the words above and below a horizontal gap differ much in height.
bool CObjectGapsFinder::changesFont(CSInterval gap) const
{
    if (block.GetTextHeight() == -1)
        return false;
    // The strict test admits only words of high quality, but is content with one on each side; the
    // other asks for two reliable ones.
    const bool isStrict = options.ShouldSplitVerticalFragments;
    const auto takeSample = [&](int top, int bottom) {
        const CSRect area(block.GetRect().left, top, block.GetRect().right, bottom);
        CFontSample sample;
        for (const CWordFragment* word : CollectObjectsInRect(block.GetWordFragments(), area)) {
            // Words cut by the edge of the area are left out.
            if (isUsed(*word) && Contains(area, word->GetRect()) &&
                (isStrict ? IsHighQualityWordFragment(*word)
                          : IsReliableWordFragment(block.GetLanguageGroup(), *word))) {
                ++sample.Count;
                sample.Area += GetArea(word->GetRect());
                sample.Width += word->GetRect().Width();
            }
        }
        return sample;
    };
    const int reach = fontSampleHeight * block.GetTextHeight();
    const CFontSample above = takeSample(gap.start - reach, gap.start), below = takeSample(gap.end, gap.end + reach);
    if (std::min(above.Count, below.Count) < (isStrict ? 1 : 2))
        return false;
    // The braces matter: given a list, std::minmax returns copies, while with two arguments it
    // would return references to temporaries that are gone by the next line.
    const auto [smaller, larger] = std::minmax({above.GetMeanHeight(), below.GetMeanHeight()});
    // Exactly 5/3 isn't enough: with a mean height of 18 on one side, 30 on the other is no change
    // of font, and 31 is.
    return larger > minFontChange * smaller;
}

// Drops weak vertical gaps, the weakest first: its neighbours then have more text beside them, and may hold.
void CObjectGapsFinder::pruneWeakGaps(CIntervals& gaps, const Vtl::CArray<int>& profile) const
{
    const CSInterval extent = GetColumns(block.GetRect());
    const int minGap = GetMinGap(true);
    // The most lines of text above each other before each gap, and behind the last.
    Vtl::CArray<int> lines;
    // There is one more entry than there are gaps: lines[i] stands before gap i and lines[i + 1]
    // behind it. The gaps must be in order and must not touch a side of the block, or a range to
    // search would be empty.
    for (int i = 0; i <= gaps.Size(); ++i) {
        const int from = i == 0 ? extent.start : gaps[i - 1].end, to = i == gaps.Size() ? extent.end : gaps[i].start;
        lines.Add(profile[HistogramFindMaximum(profile, from - extent.start, to - extent.start)]);
    }
    const auto rate = [&](int i) {
        return lines[i] == 0 || lines[i + 1] == 0 ? CQuality::WorstQuality
                                                  : rateColumnGap(gaps[i].Length(), minGap, lines[i], lines[i + 1]);
    };
    Vtl::CArray<CQuality> qualities;
    for (int i = 0; i < gaps.Size(); ++i)
        qualities.Add(rate(i));

    while (!gaps.empty()) {
        const int weakest = static_cast<int>(std::ranges::min_element(qualities) - qualities.begin());
        if (qualities[weakest] >= minGapQuality)
            return;
        // The texts on both sides of the dropped gap become one. Say the minimal gap is 10, the
        // lines are 4, 1, 6 and the gaps 17 and 18 wide. The first is weaker and goes, leaving 4
        // and 6; the quality of the second, which rose between 11 and 34, now rises between 5 and
        // 16, so its width lies above the ramp.
        lines[weakest] = std::max(lines[weakest], lines[weakest + 1]);
        lines.DeleteAt(weakest + 1);
        gaps.DeleteAt(weakest);
        qualities.DeleteAt(weakest);
        // Only the gaps next to the merged text, now at weakest - 1 and weakest, see other line
        // counts; the rest keep their quality.
        for (int i = std::max(weakest - 1, 0); i < std::min(weakest + 1, gaps.Size()); ++i)
            qualities[i] = rate(i);
    }
}

void DropNarrowGaps(CIntervals& gaps, int minWidth)
{
    std::erase_if(gaps, [&](CSInterval gap) { return gap.Length() < minWidth; });
}

void KeepWideGaps(CIntervals& gaps)
{
    // Half of the widest, rounded up: with a widest gap of 21, gaps of 11 stay and those of 10 go.
    // The widest itself stays in any case.
    if (!gaps.empty())
        DropNarrowGaps(gaps, (std::ranges::max(gaps, {}, &CSInterval::Length).Length() + 1) / 2);
}

CIntervals TakeOuterGaps(CIntervals& gaps, CSInterval extent, int distance)
{
    // In an extent from 0 to 600 with a distance of 10, a gap from 8 to 30 is an outer one, and
    // one from 11 to 30 isn't.
    const auto isOuter = [&](CSInterval gap) {
        return gap.start <= extent.start + distance || gap.end >= extent.end - distance;
    };
    CIntervals outer = copyGapsIf(gaps, isOuter);
    std::erase_if(gaps, isOuter);
    return outer;
}

CIntervals FindGapsInProfile(const Vtl::CArray<int>& profile, int origin, int threshold)
{
    CIntervals gaps = HistogramFindRunsNotAbove(profile, 0, profile.Size(), threshold);
    // The runs are indices into the profile; the origin shifts them. With an origin of 100, the
    // profile 2, 0, 0, 3 has a gap from 101 to 103.
    for (CSInterval& gap : gaps)
        gap = {origin + gap.start, origin + gap.end};
    return gaps;
}

}

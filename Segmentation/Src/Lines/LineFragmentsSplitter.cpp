/*
 * Divides a horizontal line fragment in two and then treats both parts the same way, until no cut
 * is found. Three tests are tried in order: the widest gap by its width, a gap near either end by
 * what lies beyond it, and a step in the level of the text. CGapsJudge does the first two and
 * measures gaps and ends in heights of the kernel band of the words it is given, so each part is
 * judged by its own letter size.
 */
#include "Lines/LineFragmentsSplitter.h"

#include "Lines/WordRows.h"
#include "Toolset/Src/Geometry/Rects.h"
#include "Toolset/Src/Numbers/Statistics.h"

namespace Velmora {

namespace {

constexpr CQuality minTextQuality(256);
constexpr int minGapWidth = 3; // pixels

// Words at the end of a line may be no text: marks from this punctuation quality on, and others below this text
// quality.
constexpr CQuality minMarkQuality(512), minSoundWordQuality(409);

// In kernel heights.
constexpr int maxEndLength = 4, minLongLineWidth = 10, minVeryLongLineWidth = 20;

// By more than 15 percent, in whole numbers: 24 against 20 passes (2400 > 2300), 23 does not.
bool isClearlyWider(int width, int otherWidth)
{
    return 100 * width > 115 * otherWidth;
}

// Judges the gaps between the words of one line by their widths and by what lies beyond them.
class CGapsJudge {
public:
    // The words and the gaps, of which there is at least one, are lent.
    CGapsJudge(CWordRow words, const CIntervals& gaps);

    std::optional<CSInterval> FindWidestGap() const;
    std::optional<CSInterval> FindGapAtEnd() const;

private:
    bool isEndSeparate(CSInterval gap, int endLength, bool isLeftEnd) const;
    bool isOddEnd(CWordRow endWords, int endLength) const;
    bool isWide(CSInterval gap) const { return 2 * gap.Length() > 3 * kernelHeight; }
    bool standsOutAmongMany(CSInterval gap) const;
    // Needs at least two gaps, which both callers check first. If two gaps share the greatest
    // width, this is that width, and neither is wider than it.
    int getSecondWidth() const { return sortedWidths[sortedWidths.Size() - 2]; }

    const CWordRow words;
    const CIntervals& gaps;
    const CSRect rect;
    const int kernelHeight;
    Vtl::CArray<int> sortedWidths; // of the gaps
};

CGapsJudge::CGapsJudge(CWordRow words, const CIntervals& gaps)
    : words(words), gaps(gaps), rect(GetBoundingRect(words)), kernelHeight(CalculateKernelBand(words).Length())
{
    for (const CSInterval gap : gaps)
        sortedWidths.Add(gap.Length());
    std::ranges::sort(sortedWidths);
}

// With a kernel height of 20, a gap above 60 is enough by itself, and one above 30 must also stand
// out. The median helps where two column gaps are alike: in 8, 8, 9, 40, 41 the last is not
// clearly wider than 40, but it is more than twice 9.
std::optional<CSInterval> CGapsJudge::FindWidestGap() const
{
    const CSInterval widest = std::ranges::max(gaps, {}, &CSInterval::Length);
    const int width = widest.Length();
    const bool standsOut =
        gaps.Size() == 1 || isClearlyWider(width, getSecondWidth()) || width > 2 * GetMedianOfSorted(sortedWidths);
    if (width > 3 * kernelHeight || (isWide(widest) && standsOut))
        return widest;
    return std::nullopt;
}

std::optional<CSInterval> CGapsJudge::FindGapAtEnd() const
{
    for (const bool isLeftEnd : {true, false}) {
        for (int i = 0; i < gaps.Size(); ++i) {
            const CSInterval gap = gaps[isLeftEnd ? i : gaps.Size() - 1 - i];
            const int endLength = isLeftEnd ? gap.start - rect.left : rect.right - gap.end;
            if (endLength >= maxEndLength * kernelHeight || 4 * endLength >= rect.Width())
                break;
            if (isEndSeparate(gap, endLength, isLeftEnd))
                return gap;
        }
    }
    return std::nullopt;
}

bool CGapsJudge::isEndSeparate(CSInterval gap, int endLength, bool isLeftEnd) const
{
    // A dot or a quote that clings to its word.
    if (5 * gap.Length() < 2 * kernelHeight && 2 * endLength <= kernelHeight)
        return false;

    const auto [left, right] = DivideAtGap(words, gap);
    const CWordRow endWords = isLeftEnd ? left : right, otherWords = isLeftEnd ? right : left;
    const bool isOdd = isOddEnd(endWords, endLength);
    // An odd end needs no more than a gap that is wide or stands out. Otherwise the end must also
    // reach above or below the rest, and one that stays within its height is never cut off.
    if (isOdd && (isWide(gap) || standsOutAmongMany(gap)))
        return true;

    const CSRect end = GetBoundingRect(endWords), rest = GetBoundingRect(otherWords);
    const int above = std::max(rest.top - end.top, 0), below = std::max(end.bottom - rest.bottom, 0);
    if (above + below == 0)
        return false;
    // For a rest 30 high, 4 above and 3 below are far, as 35 > 30.
    const bool sticksOutFar = 5 * (above + below) > rest.Height();
    const bool sticksOutClearly = sticksOutFar || (above > 0 && below > 0);
    const bool isLongLine = rect.Width() > minLongLineWidth * kernelHeight;
    if (isOdd)
        return isLongLine || sticksOutClearly;
    // Ordinary words need stronger proof than odd ones: a longer end must stick out far, and the
    // line must be very long, or long with an end that sticks out clearly.
    if (endLength > 2 * kernelHeight && !sticksOutFar)
        return false;
    return rect.Width() > minVeryLongLineWidth * kernelHeight || (isLongLine && sticksOutClearly);
}

// More than a third of it is marks or, if it is short, hardly text.
bool CGapsJudge::isOddEnd(CWordRow endWords, int endLength) const
{
    // A word that counts as a mark is not counted as weak too, however low its text quality. Marks
    // of 101 in a total of 300 suffice, since 300 < 303.
    long long totalArea = 0, marksArea = 0, weakArea = 0;
    for (const auto& word : endWords) {
        const long long area = GetArea(word->GetRect());
        totalArea += area;
        if (word->PunctuationQuality >= minMarkQuality)
            marksArea += area;
        else if (word->TextQuality < minSoundWordQuality)
            weakArea += area;
    }
    return totalArea < 3 * marksArea || (totalArea < 3 * weakArea && 2 * endLength < 3 * kernelHeight);
}

// The more gaps there are, the less it needs to be wider than all others.
bool CGapsJudge::standsOutAmongMany(CSInterval gap) const
{
    // Being wider than the second width means being the single widest gap. From six gaps on one
    // pixel more will do; with three to five it takes the 15 percent.
    return gaps.Size() > 2 && gap.Length() > getSecondWidth() &&
           (gaps.Size() > 5 || isClearlyWider(gap.Length(), getSecondWidth()));
}

// Empty if the words stay together.
std::optional<CDividedRow> divide(CWordRow words, int resolution)
{
    CIntervals gaps = FindWordGaps(words);
    // Such slivers would otherwise pull down the median and raise the number of gaps, and both
    // sway the judge.
    std::erase_if(gaps, [](CSInterval gap) { return gap.Length() < minGapWidth; });
    if (gaps.empty())
        return std::nullopt;

    const CGapsJudge judge(words, gaps);
    if (const auto gap = judge.FindWidestGap())
        return DivideAtGap(words, *gap);
    if (const auto gap = judge.FindGapAtEnd())
        return DivideAtGap(words, *gap);
    return DivideAtLevelStep(words, gaps, resolution);
}

}

CLineFragmentsSplitter::CFragments CLineFragmentsSplitter::Split(const CFragments& fragments) const
{
    CFragments parts;
    for (const auto& fragment : fragments)
        splitFragment(fragment, parts);
    return parts;
}

void CLineFragmentsSplitter::splitFragment(const Vtl::CPtr<const CLineFragment>& fragment, CFragments& parts) const
{
    // Checked again for each part, so a part whose own text quality is too low is not cut further.
    const bool isHorizontalText = !fragment->IsVertical && fragment->GetTextQuality() >= minTextQuality;
    const auto divided = isHorizontalText ? divide(fragment->GetWordFragments(), resolution) : std::nullopt;
    if (!divided) {
        parts.Add(fragment);
        return;
    }
    for (const auto& words : *divided) {
        const Vtl::CPtr<CLineFragment> part = new CLineFragment(fragment->IsInverted, /*isVertical*/ false);
        for (const auto& word : words)
            part->AddWordFragment(word);
        // A narrower gap may stand out only once the wider one is gone. Finishing one part before
        // the next keeps the results in the order of the cut.
        splitFragment(part, parts);
    }
}

}

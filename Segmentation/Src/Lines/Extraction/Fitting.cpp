/*
 * Judges whether a word belongs to a line candidate, by its size and place, its text and
 * punctuation ratings and what lies between the two. Nothing is taken here: the tests only read
 * the run, the candidate and the word, and the callers act on the answer. Letters must fit the
 * range first and then be near or good enough, while marks need a base word in the candidate. The
 * distances are measured from the rectangle around the words taken so far, so an answer can change
 * as the candidate grows.
 */
#include "Lines/Extraction/Fitting.h"

#include "Platform/Language/LanguageGroup.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"
#include "Toolset/Src/Punctuation/PunctuationLinePositioner.h"

namespace Velmora::LinesExtraction {

namespace {

constexpr int maxLooseWordQuality = 512; // a better word joins a line over any distance
constexpr int maxHolesOfCharacter = 19;
constexpr int maxLineHeightInDiacritics = 32; // what is thinner is dust

// In pixels.
struct CDiacriticLimits {
    int Reach;  // from the range to its far side
    int Height; // exclusive
    int Gap;    // to its letter, exclusive
};

// For a line height of 40 the plain limits are a reach of 40 above and 30 below, a height of 20
// and a gap of 10. With rich diacritics they are 80, 26 and 26 above, and 30, 24 and 20 below,
// where Arabic has a reach of 60.
CDiacriticLimits getDiacriticLimits(const CRun& run, int lineHeight, bool isAbove)
{
    const int h = lineHeight;
    if (!run.HasRichDiacritics)
        return {isAbove ? h : 3 * h / 4, h / 2, h / 4};
    if (isAbove)
        return {2 * h, 2 * h / 3, 2 * h / 3};
    return {run.LanguageGroup == Glossaro::LG_Arabic ? 3 * h / 2 : 3 * h / 4, 3 * h / 5, h / 2};
}

// A mark may stick out by a quarter of the base's height on the left and by three quarters on the
// right: 5 and 15 pixels for a base 20 high. The gap is negative if both share rows, and then
// passes.
bool isDiacriticOf(const CWordFragment& word, const CWordFragment& baseWord, bool isAbove, int gapLimit)
{
    const CSRect &mark = word.GetRect(), &base = baseWord.GetRect();
    const int gap = isAbove ? base.top - mark.bottom : mark.top - base.bottom;
    return (!word.XInfo || baseWord.XInfo) && mark.Width() <= base.Width() &&
           4 * (base.left - mark.left) <= base.Height() && 4 * (mark.right - base.right) <= 3 * base.Height() &&
           gap < gapLimit;
}

// On one axis: what lies between both, or the word's own extent if nothing does.
CSInterval getWay(CSInterval word, CSInterval line)
{
    // A word in columns 100 to 110 and a line that ends at 90 give 90 to 100.
    return GetGap(word, line) == 0 ? word : CSInterval(std::min(word.end, line.end), std::max(word.start, line.start));
}

bool isNothingBetween(const CRun& run, const CSRect& line, const CSRect& word)
{
    // Touching rectangles must leave here: the way would be the word's own rectangle on both axes,
    // and the search would look in the place of the word itself.
    if (run.IsSourceText || (GetHorzGap(word, line) == 0 && GetVertGap(word, line) == 0))
        return true;
    const CSInterval columns = getWay(GetColumns(word), GetColumns(line)), rows = getWay(GetRows(word), GetRows(line));
    return !run.HasWords(CSRect(columns.start, rows.start, columns.end, rows.end));
}

// Looks at the middle half of the range, from the end of the line to the centre of the word.
bool isRuleBetween(const CRun& run, const CLineCandidate& candidate, const CSRect& word)
{
    const CSRect& line = candidate.GetRect();
    const CSInterval range = candidate.GetRange();
    // For a range from 100 to 140 these are the rows 110 to 130, so a separator that only touches
    // the upper or lower edge of the line doesn't count.
    const int top = (range.start + GetCenter(range)) / 2, bottom = (GetCenter(range) + range.end) / 2;
    const CSRect way = word.left >= line.left ? CSRect(line.right, top, GetCenterX(word), bottom)
                                              : CSRect(GetCenterX(word), top, line.left, bottom);
    return !way.IsEmpty() && HasObjectsInRect(*run.Content.BlackSeparators[1], way);
}

CQuality estimateHorizontalProximity(const CRun& run, const CLineCandidate& candidate, const CSRect& word)
{
    const int gap = GetHorzGap(candidate.GetRect(), word);
    if (gap == 0)
        return CQuality::BestQuality;
    const int nearGap = std::min(candidate.GetHeight(), 5 * word.Width() / 2);
    const CQuality quality = CalculateDescendingQuality(gap, nearGap, MaxPunctuationGapInHeights * nearGap);
    return quality >= MinPunctuationFit && !isRuleBetween(run, candidate, word) ? quality : CQuality::WorstQuality;
}

CQuality estimateVerticalPosition(const CRun& run, CSInterval range, const CWordFragment& word)
{
    // The kernel overlap decides if there is an estimate of it, otherwise the position is rated as
    // for any other page.
    if (run.IsSourceText) {
        if (const auto quality = EstimateKernelOverlapQuality(range.start, range.end, word))
            return *quality;
    }
    return EstimatePunctuationLinePosition(range.start, range.end, word, word.IsVertical, run.IsHieroglyphic).Quality;
}

}

int GetMaxFragmentGap(const CRun& run, const CLineCandidate& candidate)
{
    return CeilRational(run.Options.MaxFragmentDistance * candidate.GetHeight());
}

bool IsLetter(const CRun& run, const CLineCandidate& candidate, const CWordFragment& word)
{
    if (word.TextQuality > CQuality::WorstQuality)
        return true;
    if (!run.IsHieroglyphic || word.PunctuationQuality > CQuality::WorstQuality || word.HasShape())
        return false;
    const CSRect& rect = word.GetRect();
    const CSInterval range = candidate.GetRange();
    const int overhang = range.Length() / 4;
    // In a range of 30 rows the shape must be at least 20 high, at least 2/5 as wide as high, and
    // may stick out by 7 rows at either end. This keeps out thin strokes and small marks.
    if (5 * rect.Width() < 2 * rect.Height() || 3 * rect.Height() < 2 * range.Length() ||
        rect.top < range.start - overhang || rect.bottom > range.end + overhang)
        return false;
    const CRasterObjectInfo* ink = word.RasterInfo;
    // A character leaves at least a third of its rectangle white and has few holes, unlike a solid
    // block or a screen of dots. Without raster data the size alone decides.
    return !ink || (3LL * ink->BlackPixels < 2 * GetArea(rect) && ink->HoleCount <= maxHolesOfCharacter);
}

bool FitsRange(const CLineCandidate& candidate, const CWordFragment& word)
{
    // The word's own quality is left out here, unlike in the choice of seeds.
    return candidate.GetLine().CalculateWordFragmentQuality(word, /*useFragmentQuality*/ false) >
           CQuality::WorstQuality;
}

bool CanGrowTo(const CRun& run, const CLineCandidate& candidate, const CWordFragment& word)
{
    if (!FitsRange(candidate, word))
        return false;
    // Zero means no limit on the distance, so the range alone decides.
    if (run.Options.MaxFragmentDistance == 0)
        return true;
    const CSRect& rect = word.GetRect();
    const bool isHigh = 3 * rect.Height() >= 2 * candidate.GetHeight();
    const bool isInRange = GetOverlap(candidate.GetRange(), GetRows(rect)) >= candidate.GetHeight() / 5;
    if (!run.IsHieroglyphic && !isHigh && !isInRange)
        return false;
    // An empty candidate has no place to measure from, so its first word must pass the stricter
    // test below. Each word taken can only narrow the gap to the others, which keeps the order of
    // taking unimportant.
    if (!candidate.GetRect().IsEmpty() && GetHorzGap(candidate.GetRect(), rect) < GetMaxFragmentGap(run, candidate))
        return true;
    return isHigh && isInRange && word.TextQuality > maxLooseWordQuality;
}

bool FitsAsDiacritic(const CRun& run, const CLineCandidate& candidate, const CWordFragment& word)
{
    const CSRect& rect = word.GetRect();
    const CSInterval range = candidate.GetRange();
    const bool isAbove = rect.bottom <= GetCenter(range), isBelow = rect.top > GetCenter(range);
    // A word across the centre is neither above nor below. At a line height of 64, one with a side
    // of less than 2 pixels is dropped.
    if ((!isAbove && !isBelow) || GetHorzOverlap(candidate.GetRect(), rect) == 0 ||
        maxLineHeightInDiacritics * std::min(rect.Width(), rect.Height()) < range.Length())
        return false;
    const CDiacriticLimits limits = getDiacriticLimits(run, range.Length(), isAbove);
    if ((isAbove ? range.start - rect.top : rect.bottom - range.end) > limits.Reach || rect.Height() >= limits.Height)
        return false;
    const auto isBase = [&](const CWordFragment& base) { return isDiacriticOf(word, base, isAbove, limits.Gap); };
    // A mark lies less than the height of its base aside.
    return candidate.HasWordInColumns(Inflated(rect, candidate.GetRect().Height(), 0), isBase) &&
           isNothingBetween(run, candidate.GetRect(), rect);
}

CQuality EstimatePunctuationFit(const CRun& run, const CLineCandidate& candidate, const CWordFragment& word)
{
    const CQuality proximity = estimateHorizontalProximity(run, candidate, word.GetRect());
    if (proximity == CQuality::WorstQuality)
        return proximity;
    // Both factors must be good, as one can't make up for the other. The search for words in
    // between comes last and only for a fit that is high enough.
    const CQuality quality = proximity * estimateVerticalPosition(run, candidate.GetRange(), word);
    return quality >= MinPunctuationFit && isNothingBetween(run, candidate.GetRect(), word.GetRect())
               ? quality
               : CQuality::WorstQuality;
}

}

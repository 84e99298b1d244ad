/*
 * Grows hypotheses about a legal page one decision at a time. Expand looks for the first thing
 * undecided: the top, bottom and middle splits branch into one copy per candidate, and after them
 * a copy goes through single steps that find, rate and read the line numbers and then analyze
 * header, footer and main area. The order is fixed, because later steps use the rectangles and
 * results of earlier ones. A step that fails returns no hypothesis, which ends that branch. The
 * constructor prepares the horizontal splits once for all hypotheses.
 */
#include "BusinessPages/LegalPreprinted/LegalPageSearch.h"

#include "Lines/DropCapDocumentModelObject.h"
#include "Lines/LinesExtractor.h"
#include "Models/NestedLayouts.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Images/Regions.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Statistics.h"
#include "Toolset/Src/Numbers/Units.h"

#include <numeric>
#include <ranges>

namespace Velmora {

// Taken from the left quarter of the print, where the numbers stand.
static int findTextHeight(const CPageContent& content)
{
    constexpr CQuality minQuality(256);
    const CSRect print = content.WordFragments->GetMapBody().GetObjectsRect();
    // A quarter of the way from left to right: print from 100 to 1700 gives (300 + 1700) / 4 =
    // 500. A word has to end by there to count.
    const int limit = RoundRational({3 * print.left + print.right, 4});
    Vtl::CArray<CWeightedValue> heights;
    for (const auto& word : *content.WordFragments) {
        if (word->GetRect().right <= limit && word->TextQuality >= minQuality)
            heights.Add({word->GetRect().Height(), 1});
    }
    // Words weigh the same, so a few tall ones don't move the median much. Without usable words a
    // height of 10 points is assumed.
    return heights.empty() ? PointsToPixels(10, content.GetResolution()) : GetWeightedMedian(std::move(heights));
}

// The splits finder is built from textHeight, so that member has to be initialized before it.
CLegalPageSearch::CLegalPageSearch(const CDocumentModelContext& context)
    : context(context),
      textHeight(findTextHeight(*context.PageObjects->GetContent())),
      splitsFinder(context, textHeight),
      numbersCalculator(*context.PageObjects, context.Recognizer, {.CheckSpacing = false})
{
    // Headers and footers are low. Their text reaches up to the gap.
    const CSRect &rect = context.GetRect(), text = GetBoundingRect(findWords(*context.GetRegion()));
    // Quality falls with the height of the text cut off and runs out at a third of the page: on a
    // page 3300 high, at 1100.
    const auto rateTitle = [&](int height) { return CalculateDescendingQuality(height, 0, rect.Height() / 3); };
    // Any gap may turn out to be the top or the bottom one, so it is rated for both.
    for (const CLegalPageSplit& gap : splitsFinder.FindHorizontalSplits()) {
        topSplits.Add({gap, rateTitle(gap.Rect.top - text.top)});
        bottomSplits.Add({gap, rateTitle(text.bottom - gap.Rect.bottom)});
    }
}

// The given hypothesis stays unchanged. Main isn't checked here, so a caller has to stop once it
// is set; otherwise the main area would be analyzed again.
CLegalPageSearch::CHypotheses CLegalPageSearch::Expand(const CLegalPageHypothesis& hypothesis) const
{
    if (!hypothesis.Top)
        return divide(hypothesis, &CLegalPageHypothesis::Top, findTopSplits());
    if (!hypothesis.Bottom)
        return divide(hypothesis, &CLegalPageHypothesis::Bottom, findBottomSplits(hypothesis.Top->Rect));
    if (!hypothesis.Middle) {
        const CSRect& rect = context.GetRect();
        const CSRect rows(rect.left, hypothesis.Top->Rect.bottom, rect.right, hypothesis.Bottom->Rect.top);
        return divide(hypothesis, &CLegalPageHypothesis::Middle, findMiddleSplits(rows));
    }
    CHypotheses next;
    auto copy = std::make_unique<CLegalPageHypothesis>(hypothesis);
    if (takeNextStep(*copy))
        next.Add(std::move(copy));
    return next;
}

// The member pointer says which of the three splits is set, so one loop serves them all.
CLegalPageSearch::CHypotheses CLegalPageSearch::divide(const CLegalPageHypothesis& hypothesis,
    std::optional<CSplit> CLegalPageHypothesis::*split, const Vtl::CArray<CSplit>& candidates) const
{
    CHypotheses next;
    for (const CSplit& candidate : candidates) {
        next.Add(std::make_unique<CLegalPageHypothesis>(hypothesis));
        (*next.back()).*split = candidate;
    }
    return next;
}

// The last one stands for a page without a header.
Vtl::CArray<CLegalPageSearch::CSplit> CLegalPageSearch::findTopSplits() const
{
    const CSRect& rect = context.GetRect();
    Vtl::CArray<CSplit> splits = topSplits;
    // A split one row high at the very top of the page leaves no rows for a header, and with the
    // best quality for its part it isn't held back by that.
    splits.Add({{{rect.left, rect.top, rect.right, rect.top + 1}}, CQuality::BestQuality});
    return splits;
}

// Those below the top, from the bottom up. The last one stands for a page without a footer.
Vtl::CArray<CLegalPageSearch::CSplit> CLegalPageSearch::findBottomSplits(const CSRect& top) const
{
    const CSRect& rect = context.GetRect();
    Vtl::CArray<CSplit> splits;
    for (const CSplit& split : bottomSplits | std::views::reverse) {
        // Overlapping or touching the top split isn't enough: there must be rows between the two
        // for the main area.
        if (split.Rect.top > top.bottom)
            splits.Add(split);
    }
    splits.Add({{{rect.left, rect.bottom, rect.right, rect.bottom + 1}}, CQuality::BestQuality});
    return splits;
}

// Line numbers are narrow.
Vtl::CArray<CLegalPageSearch::CSplit> CLegalPageSearch::findMiddleSplits(const CSRect& rows) const
{
    // For each x what the text covers that ends there or further left.
    CIntervals texts(rows.Width() + 1);
    for (const CWordFragment* word : findWords(*GetIntersection(*context.GetRegion(), rows))) {
        // The index is the right end of the word, which can equal the width, hence the extra
        // element. Words returned by findWords lie within the rows, so it stays in range.
        CSInterval& text = texts[word->GetRect().right - rows.left];
        text = GetHull(text, GetColumns(word->GetRect()));
    }
    // Carries the hulls to the right, so one lookup gives the extent of the text left of a split.
    // With rows.left at 0 and words at 10-40 and 20-60, entry 40 holds 10-40 and those from 60 on
    // hold 10-60, so a split at 70 has text 50 wide on its left.
    std::partial_sum(
        texts.begin(), texts.end(), texts.begin(), [](CSInterval a, CSInterval b) { return GetHull(a, b); });

    const int pageWidth = context.GetRect().Width();
    Vtl::CArray<CSplit> splits;
    for (const CLegalPageSplit& split : splitsFinder.FindVerticalSplits(rows)) {
        const int width = texts[split.Rect.left - rows.left].Length();
        // On a page 2400 wide, numbers up to 240 wide get the best quality, and from 600 on the
        // worst.
        splits.Add({split, CalculateDescendingQuality(width, pageWidth / 10, pageWidth / 4)});
    }
    return splits;
}

// One step per call. Lines must be found before they are rated or read, and header and footer must
// exist before the main area, whose choice of models looks at both.
bool CLegalPageSearch::takeNextStep(CLegalPageHypothesis& hypothesis) const
{
    if (!hypothesis.Numbers)
        return findNumbers(hypothesis);
    if (!hypothesis.Numbers->LooksQuality)
        return rateLooks(*hypothesis.Numbers);
    if (!hypothesis.Numbers->Reading)
        return readNumbers(*hypothesis.Numbers);
    if (!hypothesis.Header)
        return analyzeHeader(hypothesis);
    if (!hypothesis.Footer)
        return analyzeFooter(hypothesis);
    return analyzeMainArea(hypothesis);
}

bool CLegalPageSearch::findNumbers(CLegalPageHypothesis& hypothesis) const
{
    const CSRect left(
        context.GetRect().left, hypothesis.Top->Rect.bottom, hypothesis.Middle->Rect.left, hypothesis.Bottom->Rect.top);
    const CRegionPtr region = GetIntersection(*context.GetRegion(), left);
    CLineObjects lines = CLinesExtractor(*region, *context.PageObjects, {.SkipDropCaps = true}).Extract().Lines;
    // A single line can't show a column of numbers, so the hypothesis ends here.
    if (lines.Size() < 2)
        return false;
    const CSRect column = GetBoundingRect(lines);
    // Counts the parts of words that stick out of the column's rectangle. With a text height of 30
    // the fit is worst from an area of 3600 on.
    long long otherArea = 0;
    for (const CWordFragment* word : findWords(*region))
        otherArea += GetArea(word->GetRect()) - GetArea(word->GetRect() & column);
    const CQuality fit = CalculateDescendingQuality(otherArea, 0LL, 4LL * textHeight * textHeight);
    hypothesis.Numbers = {std::move(lines), column, fit};
    return true;
}

bool CLegalPageSearch::rateLooks(CLegalPageNumbers& numbers) const
{
    // A poor rating doesn't end the hypothesis; it only lowers its quality. The same holds for the
    // reading.
    numbers.LooksQuality = numbersCalculator.CalculateGeometryQuality(numbers.Rect, numbers.Lines);
    return true;
}

bool CLegalPageSearch::readNumbers(CLegalPageNumbers& numbers) const
{
    numbers.Reading = numbersCalculator.Calculate(numbers.Rect);
    return true;
}

bool CLegalPageSearch::analyzeHeader(CLegalPageHypothesis& hypothesis) const
{
    const CSRect& rect = context.GetRect();
    // If the top split is the one for no header, this rectangle has no height. Null from the
    // analysis ends the hypothesis.
    hypothesis.Header = analyze({rect.left, rect.top, rect.right, hypothesis.Top->Rect.top}, DMK_EmergencyModel);
    return hypothesis.Header != nullptr;
}

bool CLegalPageSearch::analyzeFooter(CLegalPageHypothesis& hypothesis) const
{
    const CSRect& rect = context.GetRect();
    hypothesis.Footer =
        analyze({rect.left, hypothesis.Bottom->Rect.bottom, rect.right, rect.bottom}, DMK_EmergencyModel);
    return hypothesis.Footer != nullptr;
}

bool CLegalPageSearch::analyzeMainArea(CLegalPageHypothesis& hypothesis) const
{
    const CSRect area(hypothesis.Middle->Rect.right, hypothesis.Top->Rect.bottom, context.GetRect().right,
        hypothesis.Bottom->Rect.top);
    hypothesis.Main = analyze(area, getMainModels(hypothesis));
    return hypothesis.Main != nullptr;
}

// Titles are sought in the main area only if there are none around it.
CDocumentModelKinds CLegalPageSearch::getMainModels(const CLegalPageHypothesis& hypothesis) const
{
    CDocumentModelKinds models = context.EnabledModels;
    // The legal model itself is taken out too, so that the main area isn't searched for another
    // legal page.
    models -= {DMK_LegalPreprintedModel, DMK_TwoColumnsWithLineNumbersColumnBetweenModel, DMK_InvertedModel,
        DMK_TableOfContentsModel};
    if (!hypothesis.Header->GetCoveredRegion()->IsEmpty() || !hypothesis.Footer->GetCoveredRegion()->IsEmpty())
        models -= DMK_RunningTitlesModel;
    return models;
}

Vtl::CPtr<CDocumentModelInstance> CLegalPageSearch::analyze(const CSRect& rect, CDocumentModelKinds models) const
{
    // A copy, so the region and models set here don't affect the context of the search.
    CDocumentModelContext part = context;
    part.SetRegion(GetIntersection(*context.GetRegion(), rect));
    part.EnabledModels = models;
    // The lowest threshold accepts an instance of any quality; the callers check for null.
    return StartNestedContest(part)->GetNextInstanceAtLeast(CQuality::WorstQuality);
}

// That lie in the part's rectangle and meet the part.
Vtl::CArray<const CWordFragment*> CLegalPageSearch::findWords(const Image::IRegion& part) const
{
    // The region needn't be a rectangle, so both tests are needed. A word that a split cuts
    // through lies in neither part and isn't counted.
    const CSRect bounds = GetRegionRect(part);
    auto words = CollectObjectsInRect(*context.PageObjects->GetContent()->WordFragments, bounds);
    std::erase_if(words, [&](const CWordFragment* word) {
        return !Contains(bounds, word->GetRect()) || !RegionIntersects(part, *word);
    });
    return words;
}

}

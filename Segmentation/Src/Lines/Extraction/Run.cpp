/*
 * Holds the words and candidates that the phases work on and answers which words are free. The
 * constructor sorts the words by top, clears their marks and enters them into a map, which serves
 * the searches. Dropping a candidate frees its words for later searches; rejecting does the same
 * and also notes its rows.
 */
#include "Lines/Extraction/Run.h"

#include "Platform/Language/LanguageGroup.h"
#include "Toolset/Src/Geometry/RectOrders.h"
#include "Toolset/Src/Images/Regions.h"

#include <ranges>

namespace Velmora::LinesExtraction {

namespace {

Vtl::CArray<CWordPtr> sortedByTop(Vtl::CArray<CWordPtr> words)
{
    Vtl::QuickSort(words, ByTop);
    return words;
}

}

CRun::CRun(const Image::IRegion& region, const Corvaine::IPageObjects& page, const CLinesExtractorOptions& options,
    Vtl::CArray<CWordPtr> words)
    : Region(region),
      Page(page),
      Content(*page.GetContent()),
      Options(options),
      Bounds(GetRegionRect(region)),
      LanguageGroup(page.GetLanguageInfo()->GetLanguageGroup()),
      IsHieroglyphic(Glossaro::IsHieroglyphicLanguageGroup(LanguageGroup)),
      HasRichDiacritics(Glossaro::IsRichDiacriticsLanguageGroup(LanguageGroup)),
      IsSourceText(page.GetLanguageInfo()->TextType == Corvaine::TT_Source),
      Words(sortedByTop(std::move(words)))
{
    // The loops in getSearchRows stop at the first strip that lies too far, which relies on this
    // order.
    Vtl::CheckInternal(std::ranges::is_sorted(options.ExcludedStrips, {}, &CSInterval::start));
    map.SetEstimatedObjectsCount(Words.Size());
    for (const CWordPtr& word : Words) {
        Vtl::CheckInternal(!word->IsVertical && word->IsInverted == options.IsInverted);
        word->Mark &= ~(WM_Tall | WM_Taken);
        // Added in the order of Words, so that an index from the map is also an index into Words.
        map.AddObject(word);
    }
}

CWords CRun::FindWords(const CSRect& rect) const
{
    CWords found;
    GetWordsMap().GetObjectsInRect(rect, found);
    return found;
}

CWords CRun::FindFreeWordsAround(const CLineCandidate& candidate) const
{
    const CSInterval rows = getSearchRows(candidate);
    CWords found;
    for (const int index : map.FindOverlapping({INT_MIN, rows.start, INT_MAX, rows.end})) {
        if (!IsTaken(*Words[index]))
            found.Add(Words[index]);
    }
    return found;
}

CWords CRun::FindWordsOnOffer(const CLineCandidate& candidate) const
{
    CWords found = FindFreeWordsAround(candidate);
    std::erase_if(found, [](const CWordFragment* word) { return IsTall(*word); });
    return found;
}

void CRun::DropCandidates(const std::function<bool(CLineCandidate&)>& test)
{
    CLineCandidates kept;
    kept.Reserve(Candidates.Size());
    // While the test runs, Candidates still has its old size, with moved-out entries behind the
    // current one, which the test must not read.
    for (CLineCandidate& candidate : Candidates | std::views::reverse) {
        const bool isDropped = test(candidate);
        if (isDropped)
            ReleaseWords(candidate.GetWords());
        (isDropped ? DroppedCandidates : kept).Add(std::move(candidate));
    }
    std::ranges::reverse(kept);
    Candidates = std::move(kept);
}

void CRun::RejectCandidates(const std::function<bool(CLineCandidate&)>& test)
{
    DropCandidates([&](CLineCandidate& candidate) {
        const bool isRejected = test(candidate);
        // The strip is noted before the words are released and the candidate is moved away, and in
        // time for the next test.
        if (isRejected)
            RejectedStrips.Add(GetHull(candidate.GetRange(), GetRows(candidate.GetRect())));
        return isRejected;
    });
}

// The search enters an excluded strip by one row at most.
CSInterval CRun::getSearchRows(const CLineCandidate& candidate) const
{
    const CSInterval range = candidate.GetRange();
    const int height = range.Length();
    const bool isArabic = LanguageGroup == Glossaro::LG_Arabic;
    // For a range from 100 to 112 this searches rows 88 to 124, or 84 to 127 in Arabic.
    int top = range.start - (isArabic ? 4 * height / 3 : height);
    int bottom = range.end + (isArabic ? 5 * height / 4 : height);
    for (const CSInterval strip : Options.ExcludedStrips) {
        if (strip.end > range.start)
            break;
        // If the range starts at 30 and is 15 high, a strip from 10 to 20 moves the top from 15 to
        // 19.
        top = std::max(top, strip.end - 1);
    }
    for (const CSInterval strip : Options.ExcludedStrips | std::views::reverse) {
        if (strip.start < range.end)
            break;
        bottom = std::min(bottom, strip.start + 1);
    }
    return {top, bottom};
}

}

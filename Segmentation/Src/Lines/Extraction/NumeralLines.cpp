// The CJK characters for one, two and three are flat strokes that look like no text. A row of them gets no kernel, or
// one for each stroke. Such a row joins the line that it stands in, or becomes a line in place of its strokes' ones.

#include "Lines/CjkNumerals.h"
#include "Lines/Extraction/Fitting.h"
#include "Lines/Extraction/Phases.h"
#include "Toolset/Src/Numbers/Statistics.h"

namespace Velmora::LinesExtraction {

namespace {

constexpr int tolerancesPerInch = 100;
constexpr int overhangsPerLineHeight = 15;

int estimateCharacterSize(const Vtl::CArray<CWordPtr>& words)
{
    Vtl::CArray<CWeightedValue> sizes;
    for (const CWordPtr& word : words)
        sizes.Add({word->HasKernel() ? word->GetKernelHeight() : word->GetRect().Height(), word->GetRect().Width()});
    return GetWeightedMedian(std::move(sizes));
}

CWords getFreeStrokes(const CCjkNumeralLine& numerals)
{
    CWords strokes;
    for (const CCjkNumeral& numeral : numerals.Numerals)
        strokes.AppendArray(numeral.Strokes);
    std::erase_if(strokes, [](const CWordFragment* stroke) { return IsTaken(*stroke); });
    return strokes;
}

// They might be dashes as well.
bool areSingleStrokes(const CRun& run, const CCjkNumeralLine& numerals)
{
    const auto isSingle = [](const CCjkNumeral& numeral) { return numeral.Strokes.Size() <= 1; };
    return !run.Options.IsRotatedImage && std::ranges::all_of(numerals.Numerals, isSingle);
}

// Whether the candidate is nothing but some of the numerals' strokes.
bool canReplace(const CRun& run, const CCjkNumeralLine& numerals, int index)
{
    const CLineCandidates& candidates = run.Candidates;
    const CSRect& rect = numerals.Rect;
    if ((index > 0 && candidates[index - 1].GetRange().end > rect.top) ||
        (index + 1 < candidates.Size() && candidates[index + 1].GetRange().start < rect.bottom))
        return false;
    const int tolerance = run.Content.GetResolution() / tolerancesPerInch;
    return Contains(GetRows(Inflated(rect, 0, tolerance)), candidates[index].GetRange()) &&
           (areSingleStrokes(run, numerals) || 3 * rect.Height() > 4 * candidates[index].GetHeight());
}

void tryToJoin(CLineCandidate& candidate, const CCjkNumeralLine& numerals)
{
    const CSRect line = candidate.GetRect(), &rect = numerals.Rect;
    const int overhang = candidate.GetHeight() / overhangsPerLineHeight;
    const int commonHeight = std::min(line.bottom, rect.bottom) - std::min(line.top, rect.top);
    if (!Contains(GetRows(Inflated(line, 0, overhang)), GetRows(rect)) ||
        std::min(line.Height(), rect.Height()) / 2 > commonHeight)
        return;
    TakeWhileFitting(candidate, getFreeStrokes(numerals), [&](const CWordFragment& stroke) {
        const CSRect& place = stroke.GetRect();
        return std::max(place.Width(), place.Height()) > 3 * GetHorzGap(candidate.GetRect(), place) / 4;
    });
}

// Removes the candidates that the numerals replace. False: the rows belong to one that stays.
bool clearRows(CRun& run, const CCjkNumeralLine& numerals)
{
    for (int i = run.Candidates.Size() - 1; i >= 0; --i) {
        CLineCandidate& candidate = run.Candidates[i];
        if (candidate.GetLine().IsNumeralLine() || GetVertOverlap(candidate.GetRect(), numerals.Rect) == 0)
            continue;
        if (!canReplace(run, numerals, i)) {
            tryToJoin(candidate, numerals);
            return false;
        }
        ReleaseWords(candidate.GetWords());
        run.Candidates.DeleteAt(i);
    }
    return true;
}

bool canStandAlone(const CRun& run, const CCjkNumeralLine& numerals)
{
    return !areSingleStrokes(run, numerals) ||
           (numerals.Numerals.Size() > 1 && CCjkNumeralLinesBuilder::IsDenseLine(numerals));
}

}

void AddCjkNumeralLines(CRun& run)
{
    if (run.Words.empty())
        return;
    const CCjkNumeralsFinder finder(run.Content, estimateCharacterSize(run.Words), run.Options.IsRotatedImage);
    for (const CCjkNumeralLine& numerals : CCjkNumeralLinesBuilder::BuildLines(finder.Find(run.Words))) {
        const CSInterval rows = GetRows(numerals.Rect);
        const auto excludes = [&](CSInterval strip) { return Intersects(strip, rows); };
        if (std::ranges::any_of(run.Options.ExcludedStrips, excludes) || !clearRows(run, numerals) ||
            !canStandAlone(run, numerals))
            continue;
        CLineCandidate candidate(run.Page, rows, run.Options.IsInverted, /*isNumeralLine*/ true);
        for (const CWordFragment* stroke : getFreeStrokes(numerals))
            candidate.Take(*stroke);
        run.Candidates.Add(std::move(candidate));
    }
}

}

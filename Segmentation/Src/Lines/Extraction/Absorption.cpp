// Parts of a line that the page doesn't have among its words. Separators become new fragments, which only the line
// knows; the page keeps them as separators.

#include "Lines/Extraction/Phases.h"
#include "Lines/LineMeasures.h"
#include "Separators/UnderlineExpert.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Geometry/RectOrders.h"

namespace Velmora::LinesExtraction {

namespace {

// In heights of the rectangle of a line.
constexpr int vectorBulletReach = 4;
constexpr int blankReach = 3;

using CSeparatorSet = Vtl::CHashTable<const CSeparator*>;

void absorb(CLineCandidate& candidate, const CSRect& rect, const CRasterObjectInfo* ink, const CXObjectInfo* source)
{
    const Vtl::CPtr<CWordFragment> mark = new CWordFragment(rect);
    mark->IsInverted = candidate.GetLine().IsInverted();
    mark->TextQuality = CQuality::WorstQuality;
    mark->PunctuationQuality = CQuality::BestQuality;
    mark->RasterInfo = ink;
    mark->XInfo = source;
    candidate.Take(*mark);
}

void absorbDot(CLineCandidate& candidate, const CRasterComponent& dot)
{
    const Vtl::CPtr<CRasterObjectInfo> ink = new CRasterObjectInfo;
    ink->Add(&dot);
    absorb(candidate, dot.GetRect(), ink, nullptr);
}

void absorbRule(CLineCandidate& candidate, CSeparatorVariant rule)
{
    if (rule.IsBlack() && rule.GetBlackSeparator().RasterInfo) {
        absorb(candidate, rule.GetRect(), rule.GetBlackSeparator().RasterInfo, nullptr);
    } else if (rule.IsDotted() && rule.GetDottedSeparator().Dots) {
        for (const auto& dot : *rule.GetDottedSeparator().Dots)
            absorbDot(candidate, *dot);
    } else if (rule.GetSeparator().XInfo) {
        absorb(candidate, rule.GetRect(), nullptr, rule.GetSeparator().XInfo);
    }
}

// Either each dot stands before a line of its own, or none is absorbed. The candidates are ordered by top.
void tryToAbsorbColumn(CLineCandidates& candidates, const CDottedSeparator& column)
{
    const CSRect& rect = column.GetRect();
    int aboveCount = 0, besideCount = 0;
    for (const CLineCandidate& candidate : candidates) {
        const CSRect& line = candidate.GetRect();
        if (line.top > rect.bottom)
            break;
        if (line.bottom >= rect.top && line.left < rect.right)
            return;
        ++(line.bottom < rect.top ? aboveCount : besideCount);
    }
    if (besideCount < column.Dots->Size())
        return;

    Vtl::CArray<const CRasterComponent*> dots(column.Dots->begin(), column.Dots->end());
    Vtl::QuickSort(dots, ByTop);
    Vtl::CArray<CLineCandidate*> owners;
    auto next = candidates.begin() + aboveCount;
    for (const CRasterComponent* dot : dots) {
        while (next != candidates.end() && next->GetRect().bottom < dot->GetRect().top)
            ++next;
        if (next == candidates.end() || !Contains(GetRows(next->GetRect()), GetRows(dot->GetRect())))
            return;
        owners.Add(&*next++);
    }
    for (int i = 0; i < dots.Size(); ++i)
        absorbDot(*owners[i], *dots[i]);
}

bool isVectorImage(const CWordFragment& word)
{
    return word.XInfo && word.XInfo->Items.Size() == 1 &&
           dynamic_cast<const CXVectorImageObjectInfo*>(&*word.XInfo->Items[0]) != nullptr;
}

// The horizontal rules in the line's rectangle, extended to both sides and downwards.
CSeparatorVariants findRules(const CRun& run, const CSRect& line, int aside, int below, CSeparatorKinds kinds)
{
    const CSRect place(line.left - aside, line.top, line.right + aside, line.bottom + below);
    return CollectSeparatorVariantsInRect(run.Content, place, /*isVertical*/ false, kinds);
}

// The rules that the region holds and that are part of no grid.
CSeparatorSet findLooseRules(const CRun& run)
{
    CSeparatorSet rules;
    for (const CSeparatorVariant rule : findRules(run, run.Bounds, 0, 0, SK_Ruled)) {
        if (Contains(run.Bounds, rule.GetRect()) &&
            !HasSeparatorsInRect(run.Content, rule.GetRect(), /*isVertical*/ true, SK_Visible))
            rules.Add(&rule.GetSeparator());
    }
    return rules;
}

// Takes those out of the set that have words of a candidate above them.
CSeparatorSet extractRulesUnderWords(const CRun& run, CSeparatorSet& rules)
{
    CSeparatorSet underWords;
    for (const CLineCandidate& candidate : run.Candidates) {
        const CSRect& line = candidate.GetRect();
        for (const CSeparatorVariant rule : findRules(run, line, 0, line.Height() / 2, SK_Ruled)) {
            if (GetHorzOverlap(rule.GetRect(), line) >= line.Height() / 2 && rules.Delete(&rule.GetSeparator()))
                underWords.Add(&rule.GetSeparator());
        }
    }
    return underWords;
}

// The candidate gets those of the rules near it that are still free and pass the test.
void absorbRules(CLineCandidate& candidate, CSeparatorVariants near, CSeparatorSet& freeRules, const auto& belongsTo)
{
    std::erase_if(near, [&](CSeparatorVariant rule) { return !freeRules.Has(&rule.GetSeparator()); });
    if (near.empty())
        return;
    const auto line = candidate.CreateLineObject();
    const CTextRectInfo text = DescribeLine(*line);
    for (const CSeparatorVariant rule : near) {
        if (belongsTo(rule, text)) {
            absorbRule(candidate, rule);
            freeRules.Delete(&rule.GetSeparator());
        }
    }
}

}

void AbsorbDottedColumns(CRun& run)
{
    Vtl::QuickSort(run.Candidates, ByTop);
    for (const CDottedSeparator* column : CollectObjectsInRect(*run.Content.DottedSeparators[1], run.Bounds)) {
        if (column->Dots && run.Region.ContainsRect(column->GetRect()))
            tryToAbsorbColumn(run.Candidates, *column);
    }
}

void AttachVectorImages(CRun& run)
{
    for (CLineCandidate& candidate : run.Candidates) {
        const CSRect& line = candidate.GetRect();
        const CSRect before(line.left - vectorBulletReach * line.Height(), line.top, line.left, line.bottom);
        CWords words = run.FindWords(before);
        std::erase_if(words, [&](const CWordFragment* word) { return !Contains(before, word->GetRect()); });
        if (words.Size() == 1 && !IsTaken(*words[0]) && isVectorImage(*words[0]))
            candidate.Take(*words[0]);
    }
}

// First the blanks to be filled in beside the lines, then the rules under their words.
void AbsorbUnderlines(CRun& run)
{
    CSeparatorSet blanks = findLooseRules(run);
    if (blanks.IsEmpty())
        return;
    CSeparatorSet underlines = extractRulesUnderWords(run, blanks);
    const CUnderlineExpert expert(run.Content, {.IgnoreVerticalNeighbours = true});

    for (CLineCandidate& candidate : run.Candidates) {
        const CSRect line = candidate.GetRect();
        absorbRules(candidate, findRules(run, line, blankReach * line.Height(), line.Height() / 2, SK_Ruled), blanks,
            [&](CSeparatorVariant rule, const CTextRectInfo& text) {
                return expert.IsUnderlineOrFootRule(rule, text) && run.Region.ContainsRect(rule.GetRect());
            });
    }
    for (CLineCandidate& candidate : run.Candidates) {
        const CSRect line = candidate.GetRect();
        absorbRules(candidate, findRules(run, line, 0, line.Height() / 3, SK_Black), underlines,
            [&](CSeparatorVariant rule, const CTextRectInfo& text) { return expert.IsAnyUnderline(rule, text); });
    }
}

}

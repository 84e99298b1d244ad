/*
 * Reads a region as text with notes beside it. The first call only looks for margins and turns
 * them into candidates: left, right or both. A later call takes the best candidate still waiting,
 * cuts its margins off and runs a nested contest on the rest; notes and winning body then become
 * one instance. The candidates point into the left and right members, so these must not change
 * after the search.
 */
#include "PageModels/MarginText/MarginTextDocumentModelGenerator.h"

#include "Models/NestedLayouts.h"
#include "PageModels/MarginText/MarginGaps.h"
#include "PageModels/MarginText/MarginTextDocumentModelInstance.h"

namespace Velmora {

namespace {

// DMK_MarginTextModel isn't among these, so the contest for the body doesn't enter this model
// again.
constexpr CDocumentModelKinds bodyModels{DMK_CompoundPageModel, DMK_SingleColumnModel, DMK_ExhaustiveSingleColumnModel,
    DMK_MultyColumnModel, DMK_ComplexPicturesModel, DMK_EmergencyModel};

Vtl::CPtr<CDocumentModelInstance> analyzeBody(const CDocumentModelContext& context, const CSRect& rect)
{
    constexpr CQuality minQuality(512);
    CDocumentModelContext body = context;
    body.SetRegion(GetIntersection(*context.GetRegion(), rect));
    body.EnabledModels = bodyModels;
    return StartNestedContest(body)->GetFirstInstanceAtLeast(minQuality);
}

}

// Finding the margins is a try of its own, after which the bound is known.
Vtl::CPtr<CDocumentModelInstance> CMarginTextDocumentModelGenerator::GenerateNextInstance()
{
    // This call yields no instance, but it lowers the bound from BestQuality to that of the best
    // candidate, before any body has been analysed.
    if (!areMarginsFound) {
        findMargins();
        areMarginsFound = true;
        return nullptr;
    }
    // Needs a candidate, so the caller must stop once the bound is WorstQuality. The candidate is
    // used up even if its body fails.
    const CCandidate candidate = candidates.back();
    candidates.pop_back();
    return createInstance(candidate);
}

CQuality CMarginTextDocumentModelGenerator::CalculateQualityUpperBound() const
{
    if (!areMarginsFound)
        return CQuality::BestQuality;
    return candidates.empty() ? CQuality::WorstQuality : candidates.back().Bound;
}

void CMarginTextDocumentModelGenerator::findMargins()
{
    const CMarginLines lines(context);
    const CMarginGaps gaps = FindMarginGaps(context, lines);
    left = createMargin(lines, gaps.Left, /*isLeft*/ true);
    right = createMargin(lines, gaps.Right, /*isLeft*/ false);
    if (left)
        addCandidate(&*left, nullptr);
    if (right)
        addCandidate(nullptr, &*right);
    // If the cuts met or crossed, no text would be left between them.
    if (left && right && left->Cut < right->Cut)
        addCandidate(&*left, &*right);
    // Ascending, since candidates are taken from the back. With equal bounds the pair, added last,
    // is tried first.
    std::ranges::stable_sort(candidates, {}, &CCandidate::Bound);
}

std::optional<CMarginTextDocumentModelGenerator::CMargin> CMarginTextDocumentModelGenerator::createMargin(
    const CMarginLines& lines, std::optional<CSInterval> gap, bool isLeft) const
{
    if (!gap)
        return std::nullopt;
    const int cut = GetCenter(*gap);
    const CQuality quality = RateMarginCut(context, cut);
    if (quality == CQuality::WorstQuality)
        return std::nullopt;

    CSRect rect = context.GetRect();
    (isLeft ? rect.right : rect.left) = cut;
    const auto column = ExtractMarginColumn(
        context, GetIntersection(*context.GetRegion(), rect), lines, quality * lines.RateNotes(*gap, isLeft));
    return column ? std::optional(CMargin{cut, *column}) : std::nullopt;
}

void CMarginTextDocumentModelGenerator::addCandidate(const CMargin* leftMargin, const CMargin* rightMargin)
{
    candidates.Add({leftMargin, rightMargin, combineQualities(leftMargin, rightMargin, CQuality::BestQuality)});
}

Vtl::CPtr<CDocumentModelInstance> CMarginTextDocumentModelGenerator::createInstance(const CCandidate& candidate) const
{
    const auto [leftMargin, rightMargin, bound] = candidate;
    // In a region from 0 to 1000 with cuts at 200 and 850, the body gets 200 to 850; with the left
    // margin alone, 200 to 1000.
    CSRect rect = context.GetRect();
    if (leftMargin != nullptr)
        rect.left = leftMargin->Cut;
    if (rightMargin != nullptr)
        rect.right = rightMargin->Cut;
    const auto body = analyzeBody(context, rect);
    if (!body)
        return nullptr;
    const auto getColumn = [](const CMargin* margin) { return margin == nullptr ? nullptr : margin->Column.Column; };
    return new CMarginTextDocumentModelInstance(*this, combineQualities(leftMargin, rightMargin, body->GetQuality()),
        getColumn(leftMargin), getColumn(rightMargin), body);
}

// The text counts four times as much as its notes.
CQuality CMarginTextDocumentModelGenerator::combineQualities(
    const CMargin* leftMargin, const CMargin* rightMargin, CQuality bodyQuality)
{
    // Both margins are merged into one value first, so a pair weighs no more against the body than
    // a single margin does.
    Vtl::CArray<CQualityPerPiece> notes;
    for (const CMargin* margin : {leftMargin, rightMargin}) {
        if (margin != nullptr)
            notes.Add({margin->Column.Quality * margin->Column.Column->GetQuality(), 1});
    }
    return CQuality::CombineQualities(CQuality::CombineQualities(notes), 1, bodyQuality, 4);
}

}

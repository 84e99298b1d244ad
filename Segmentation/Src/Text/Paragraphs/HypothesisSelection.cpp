/*
 * Builds the paragraphs of the clusters once, rates the hypotheses against their own layouts and
 * hands back the paragraphs of the best. SelectParagraphsHypothesis gathers a hypothesis'
 * paragraphs with collect and passes them to a CHypothesisJudge, which multiplies four factors:
 * paragraphs per line, the paragraphs' own quality, overhang and joining rules. Paragraph objects
 * are shared between hypotheses while the rating goes on, so the judge works out origins without
 * storing them. They are written back after the choice is made.
 */
#include "Text/Paragraphs/HypothesisSelection.h"

namespace Velmora::Paragraphs {

namespace {

int sumLineWidths(const CParagraphDocumentModelObject& paragraph)
{
    int sum = 0;
    for (const auto& line : paragraph.GetLines())
        sum += line->GetRect().Width();
    return sum;
}

// The best without a loss, the worst when all is lost.
CQuality rateLoss(long long loss, long long total)
{
    // Catches 0 of 0 too, so the ratio below is taken only for 0 < loss < total and its total
    // can't be zero. A loss of 1 out of 4 gives the ratio 3 to 4.
    if (loss < 1)
        return CQuality::BestQuality;
    return loss < total ? QualityOfRatio(total - loss, total) : CQuality::WorstQuality;
}

// One of the arrays of all clusters of the hypothesis, end to end.
template<class TArray>
TArray collect(const CParagraphsHypothesis& hypothesis, const Vtl::CArray<CClusterParagraphs>& clusters,
    TArray CClusterParagraphs::*array)
{
    TArray all;
    for (const int cluster : hypothesis.Clusters)
        all.AppendArray(clusters[cluster].*array);
    return all;
}

}

// The two tests leave a wide band between them in which the cluster's own verdict stands. With a
// tolerance of 12, a body turns into an inset when it is more than 30 pixels off, and an inset
// into a body when it is less than 4 pixels off. Other origins pass unchanged.
TParagraphOrigin CHypothesisJudge::RecheckOrigin(const CParagraphDocumentModelObject& paragraph) const
{
    const TParagraphOrigin origin = paragraph.GetOrigin();
    if (origin == TParagraphOrigin::Body && isOffEdges(paragraph))
        return TParagraphOrigin::Inset;
    if (origin == TParagraphOrigin::Inset && isOnEdges(paragraph))
        return TParagraphOrigin::Body;
    return origin;
}

CQuality CHypothesisJudge::CalculateQuality(const CParagraphs& paragraphs) const
{
    constexpr CQuality unalignedFactor(768);
    constexpr int paragraphsPerLostLine = 4; // each paragraph costs a quarter of a line
    if (paragraphs.empty())
        return CQuality::WorstQuality;

    Vtl::CArray<CQualityPerPiece> pieces;
    pieces.Reserve(paragraphs.Size());
    long long width = 0, overhang = 0, placedParagraphs = 0, placedLines = 0;
    for (const auto& paragraph : paragraphs) {
        const CQuality quality = paragraph->GetQuality();
        // The weight is the total width of the lines, so a long paragraph counts for more than a
        // short heading.
        pieces.Add({paragraph->GetAlignment() == TA_Undefined ? quality * unalignedFactor : quality,
            sumLineWidths(*paragraph)});
        width += pieces.back().Weight;
        const TParagraphOrigin origin = RecheckOrigin(*paragraph);
        // Leftovers count neither as paragraphs nor as lines here, but they still weigh in the
        // pieces and in the width.
        if (origin != TParagraphOrigin::Leftover) {
            ++placedParagraphs;
            placedLines += paragraph->GetLines().Size();
        }
        if (origin == TParagraphOrigin::Body)
            overhang += measureOverhang(*paragraph);
    }
    // Three paragraphs with 12 lines in all lose 3 of 48, twelve paragraphs of one line lose 12 of
    // 48. So even a text of nothing but single lines keeps three quarters of this factor.
    return rateLoss(placedParagraphs, paragraphsPerLostLine * placedLines) * CQuality::CombineQualities(pieces) *
           rateLoss(overhang, width) * calculateSeparatorsFactor(paragraphs);
}

bool CHypothesisJudge::isOffEdges(const CParagraphDocumentModelObject& paragraph) const
{
    const int maxShift = 5 * tolerance / 2;
    // A centre may be off to either side. For edges only a shift inwards counts; lines that stick
    // out are left to measureOverhang.
    const TTextAlignment alignment = paragraph.GetAlignment();
    if (alignment == TA_Center)
        return std::abs(paragraph.GetCenter() - layout.Center) > maxShift;
    // A single line may just be short.
    return (HasLeftEdge(alignment) && paragraph.GetLeftEdge() - layout.Left > maxShift) ||
           (HasRightEdge(alignment) && paragraph.GetLines().Size() > 1 &&
               layout.Right - paragraph.GetRightEdge() > maxShift);
}

bool CHypothesisJudge::isOnEdges(const CParagraphDocumentModelObject& paragraph) const
{
    const auto meet = [&](int a, int b) { return std::abs(a - b) < tolerance / 3; };
    const TTextAlignment alignment = paragraph.GetAlignment();
    if (alignment == TA_Center)
        return meet(paragraph.GetCenter(), layout.Center);
    // An undefined alignment has no edge to compare. An alignment with one edge is held to that
    // edge alone.
    return alignment != TA_Undefined && (!HasLeftEdge(alignment) || meet(paragraph.GetLeftEdge(), layout.Left)) &&
           (!HasRightEdge(alignment) || meet(paragraph.GetRightEdge(), layout.Right));
}

// By how many pixels its lines stick out of the text's edges, all together.
int CHypothesisJudge::measureOverhang(const CParagraphDocumentModelObject& paragraph) const
{
    // The indent moves the limit for the first line alone. With the left edge at 100 and an indent
    // of -20, a first line at 85 costs nothing, while a later line at 85 costs 15.
    int overhang = 0, left = layout.Left + paragraph.GetFirstLineIndent();
    for (const auto& line : paragraph.GetLines()) {
        overhang += std::max(left - line->GetRect().left, 0) + std::max(line->GetRect().right - layout.Right, 0);
        left = layout.Left;
    }
    return overhang;
}

CQuality CHypothesisJudge::calculateSeparatorsFactor(const CParagraphs& paragraphs) const
{
    constexpr CQuality minFactor(819);
    const CSeparatorVariants& rules = separators.Separators;
    if (rules.empty())
        return CQuality::BestQuality;
    // Flags instead of a counter: a rule that lies within two overlapping paragraphs still counts
    // once.
    std::vector<bool> isWithin(rules.size());
    for (const auto& paragraph : paragraphs) {
        const CSRect& rect = paragraph->GetRect();
        // The binary search needs the rules sorted by their top. Only rows are compared, not
        // columns.
        for (auto rule = std::ranges::lower_bound(rules, rect.top, {}, &CSeparatorVariant::GetTop);
             rule != rules.end() && rule->GetTop() < rect.bottom; ++rule) {
            if (rule->GetBottom() <= rect.bottom)
                isWithin[rule - rules.begin()] = true;
        }
    }
    return std::max(QualityOfRatio(std::ranges::count(isWithin, true), rules.Size()), minFactor);
}

std::optional<CClusterParagraphs> SelectParagraphsHypothesis(
    const CParagraphsHypotheses& hypotheses, const CLineRanges& ranges, const CClusterEnvironment& environment)
{
    Vtl::CArray<CClusterParagraphs> clusters;
    // Hypotheses name their clusters by index into this array, so it must keep the order of
    // hypotheses.Clusters.
    for (const auto& [range, layout] : hypotheses.Clusters)
        clusters.Add(BuildClusterParagraphs(ranges[range].Lines, ranges[range].DropCaps, layout, environment));

    int linesCount = 0;
    for (const CLineRange& range : ranges)
        linesCount += static_cast<int>(range.Lines.size());
    const auto judgeOf = [&](const CParagraphsHypothesis& hypothesis) {
        return CHypothesisJudge(
            hypothesis.Layout, linesCount, environment.Page.GetContent()->GetResolution(), environment.Separators);
    };

    const CParagraphsHypothesis* best = nullptr;
    CQuality bestQuality = CQuality::WorstQuality;
    for (const CParagraphsHypothesis& hypothesis : hypotheses.Hypotheses) {
        const CQuality quality =
            judgeOf(hypothesis).CalculateQuality(collect(hypothesis, clusters, &CClusterParagraphs::Paragraphs));
        if (quality > bestQuality) {
            best = &hypothesis;
            bestQuality = quality;
        }
    }
    if (best == nullptr)
        return std::nullopt;

    CClusterParagraphs result{.Lines = collect(*best, clusters, &CClusterParagraphs::Lines),
        .RemovedFragments = collect(*best, clusters, &CClusterParagraphs::RemovedFragments),
        .Paragraphs = collect(*best, clusters, &CClusterParagraphs::Paragraphs)};
    // Only now are they no longer shared. Their quality is the same as body and as inset.
    const CHypothesisJudge judge = judgeOf(*best);
    // The judge asked for the same origins while rating, so what is stored agrees with the quality
    // that won. The paragraph's quality depends on its origin only through Block, which is neither
    // of the two that can change here.
    for (const auto& paragraph : result.Paragraphs)
        paragraph->SetOrigin(judge.RecheckOrigin(*paragraph));
    return result;
}

}

/*
 * Turns the lines of a column into paragraphs and keeps the record of extracted lines in step with
 * the outcome. Statistics of the lines lead to layouts, layouts and line ranges to hypotheses, and
 * the selection picks one reading. What that reading doesn't hold goes to the leftover fragments
 * or the set-aside drop caps.
 */
#include "Text/Paragraphs/ParagraphsBuilder.h"

#include "Text/Paragraphs/HypothesisSelection.h"
#include "Toolset/Src/Geometry/RectOrders.h"

#include <ranges>
#include <unordered_set>

namespace Velmora {

using namespace Paragraphs;

namespace {

bool isWeak(const Vtl::CPtr<CParagraphDocumentModelObject>& paragraph)
{
    constexpr CQuality minQuality(512);
    return paragraph->GetQuality() < minQuality;
}

// What is left of lines in which no paragraphs can be seen.
CClusterParagraphs dissolveLines(const CLineObjects& lines)
{
    CClusterParagraphs text;
    for (const auto& line : lines)
        text.RemovedFragments.AppendArray(line->GetFragments());
    return text;
}

// Words and drop caps are collected before the paragraphs that hold them are erased. Lines are
// matched by address, not by content.
void dissolveWeakParagraphs(CClusterParagraphs& text)
{
    std::unordered_set<const CLineDocumentModelObject*> dissolved;
    for (const auto& paragraph : text.Paragraphs | std::views::reverse | std::views::filter(isWeak)) {
        for (const auto& line : paragraph->GetLines()) {
            dissolved.insert(line);
            text.RemovedFragments.AppendArray(line->GetFragments());
        }
        if (paragraph->GetDropCap() != nullptr)
            text.RemovedFragments.AppendArray(paragraph->GetDropCap()->GetComponents());
    }
    std::erase_if(text.Lines, [&](const auto& line) { return dissolved.contains(line); });
    std::erase_if(text.Paragraphs, isWeak);
}

// Appends, so drop caps that were set aside earlier stay. A paragraph without a drop cap puts a
// null into the set, which matches no real one.
void setAsideFreeDropCaps(const CParagraphs& paragraphs, CDropCaps& dropCaps, CDropCaps& setAside)
{
    std::unordered_set<const CDropCapDocumentModelObject*> held;
    for (const auto& paragraph : paragraphs)
        held.insert(paragraph->GetDropCap());
    const auto isFree = [&](const auto& dropCap) { return !held.contains(dropCap); };
    std::ranges::copy_if(dropCaps | std::views::reverse, std::back_inserter(setAside), isFree);
    std::erase_if(dropCaps, isFree);
}

}

CBuiltParagraphs CParagraphsBuilder::BuildParagraphs(CExtractedLines& extracted) const
{
    CBuiltParagraphs built;
    // ClassifyRules reads the first and the last line, so there has to be one.
    if (extracted.Lines.empty())
        return built;

    const int resolution = page.GetContent()->GetResolution();
    const CRulesAmongLines rules = ClassifyRules(extracted.Lines, *page.GetContent());
    const CLinesStatistics statistics = CalculateLinesStatistics(extracted.Lines);
    const auto layouts = BuildTextLayouts(extracted.Lines, statistics, resolution);
    const CLineRanges ranges = SplitIntoLineRanges(extracted, statistics, rules, page, built.SetAsideDropCaps);
    const CParagraphsHypotheses hypotheses = GenerateParagraphsHypotheses(layouts, ranges, resolution);
    auto best = SelectParagraphsHypothesis(hypotheses, ranges, {page, rules.Joining, options.SkipSmallClusters});

    // Without a best reading there are no paragraphs: the words of the lines become leftovers, and
    // the drop caps still in the record are set aside below.
    CClusterParagraphs text = best ? std::move(*best) : dissolveLines(extracted.Lines);
    if (!options.KeepWeakParagraphs)
        dissolveWeakParagraphs(text);
    // This has to follow the dissolving, so that the drop cap of a dissolved paragraph counts as
    // free.
    setAsideFreeDropCaps(text.Paragraphs, extracted.DropCaps, built.SetAsideDropCaps);

    extracted.Lines = std::move(text.Lines);
    // Trimming may have narrowed a line's range.
    std::ranges::stable_sort(extracted.Lines, {}, [](const auto& line) { return line->GetBottom(); });
    extracted.LeftoverFragments.AppendArray(text.RemovedFragments);
    built.Paragraphs = std::move(text.Paragraphs);
    // CParagraphDropCapsCorrector relies on this order when it looks for the paragraphs beside a
    // letter.
    Vtl::QuickSort(built.Paragraphs, ByTop);
    return built;
}

}

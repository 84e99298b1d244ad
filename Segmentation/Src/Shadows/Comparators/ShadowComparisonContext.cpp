/*
 * Gathers what the comparators share about one page, and finds the text lines in its margins on
 * demand. The constructor reads the hypotheses only to fix the margins. buildMarginLines then runs
 * through Get at the first call of GetMarginLines, and its result is kept.
 */
#include "Shadows/Comparators/ShadowComparisonContext.h"

#include "Platform/Language/LanguageGroup.h"
#include "Shadows/Comparators/MarginLines.h"
#include "Toolset/Src/Images/Regions.h"

namespace Velmora {

// What some hypothesis cuts off on the left and on the right. When no column of the area is left by all, it is all of
// it.
static Vtl::CArray<CSRect> getMargins(const CSRect& area, const CShadowHypotheses& hypotheses)
{
    if (hypotheses.empty())
        return {};
    // The innermost borders win: of an area from 0 to 1000, kept columns 50 to 980 and 120 to 1000
    // leave the margins 0 to 120 and 980 to 1000.
    int left = area.left, right = area.right;
    for (const auto& hypothesis : hypotheses) {
        left = std::max<int>(left, hypothesis->Result.KeptRect.left);
        right = std::min<int>(right, hypothesis->Result.KeptRect.right);
    }
    if (left >= right)
        return {area};
    return {{area.left, area.top, left, area.bottom}, {right, area.top, area.right, area.bottom}};
}

// Content has to stay declared before Extent and margins, whose initialisers read it.
CShadowComparisonContext::CShadowComparisonContext(const Vtl::CPtr<const Image::IRegion>& region, const CPagePtr& page,
    const Vtl::CPtr<Corvaine::IRecognizer>& recognizer, bool useRegionBounds, const CShadowContextObjects& objects,
    const CShadowHypotheses& hypotheses)
    : Region(region),
      Page(page),
      Content(*page->GetContent()),
      Recognizer(recognizer),
      Objects(objects),
      Extent(useRegionBounds ? GetRegionRect(*region) : Content.GetPageRect()),
      margins(getMargins(Content.GetPageRect() & GetRegionRect(*region), hypotheses))
{
}

Vtl::CPtr<const CLineFragments> CShadowComparisonContext::buildMarginLines(const CShadowComparisonContext& context)
{
    // The list is never null, as GetMarginLines dereferences it; for hieroglyphic languages it
    // stays empty.
    const Vtl::CPtr<CLineFragments> lines = new CLineFragments;
    if (!Glossaro::IsHieroglyphicLanguageGroup(context.Page->GetLanguageInfo()->GetLanguageGroup())) {
        for (const CSRect& margin : context.margins) {
            // A side on which no hypothesis cuts anything off gives an empty margin.
            if (margin.IsEmpty())
                continue;
            const auto linesOfMargin = BuildMarginLineFragments(*context.Page, margin);
            for (const auto& line : *linesOfMargin)
                lines->Add(line);
        }
    }
    return lines;
}

}

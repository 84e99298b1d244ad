#include "Lines/ExtendedLinesExtractor.h"

#include "Lines/Extended/TrialSplit.h"
#include "Platform/Language/LanguageGroup.h"
#include "Platform/Vantle/Sort.h"

// Each pass finds the corridors through the lines as they are now, and tries them, the longest first, until one splits
// its lines. A corridor that didn't is not tried again until the lines in its rows change.

namespace Velmora {

static int countWords(const CExtractedLines& extracted)
{
    int count = extracted.LeftoverFragments.Size();
    for (const auto& line : extracted.Lines)
        count += line->GetFragments().Size();
    for (const auto& dropCap : extracted.DropCaps)
        count += dropCap->GetComponents().Size();
    return count;
}

CExtractedLines CExtendedLinesExtractor::Extract() const
{
    CExtractedLines extracted = CLinesExtractor(region, page, options).Extract();
    if (Glossaro::IsHieroglyphicLanguageGroup(page.GetLanguageInfo()->GetLanguageGroup()))
        return extracted;

    Vtl::CArray<CSRect> triedRects;
    // A split may take leftovers of an earlier one back into lines, so nothing else says that the passes end.
    for (int passesLeft = countWords(extracted); passesLeft > 0; --passesLeft) {
        if (!runSplitPass(extracted, triedRects))
            break;
    }
    return extracted;
}

// False: no corridor splits its lines.
bool CExtendedLinesExtractor::runSplitPass(CExtractedLines& extracted, Vtl::CArray<CSRect>& triedRects) const
{
    Vtl::CArray<CCorridorChain> chains = FindCorridorChains(extracted);
    std::erase_if(chains, [&](const CCorridorChain& chain) { return std::ranges::count(triedRects, chain.Rect) > 0; });
    Vtl::QuickSort(chains, [](const CCorridorChain& a, const CCorridorChain& b) {
        return std::pair(a.Gaps.Size(), a.Rect.Width()) > std::pair(b.Gaps.Size(), b.Rect.Width());
    });

    const CTrialSplit trial(region, page, options);
    CIntervals wholeBands; // rows whose lines hold together in their middle
    for (const CCorridorChain& chain : chains) {
        const CSInterval rows = GetRows(chain.Rect);
        if (std::ranges::any_of(wholeBands, [&](CSInterval band) { return Contains(band, rows); }))
            continue;
        if (trial.TrySplitAlongChain(chain, extracted)) {
            std::erase_if(triedRects, [&](const CSRect& rect) { return Intersects(GetRows(rect), rows); });
            return true;
        }
        triedRects.Add(chain.Rect);
        if (IsCentralChain(chain, extracted))
            wholeBands.Add(rows);
    }
    return false;
}

}

/*
 * Runs the whole search for shadows: it gathers the context objects, gives up on pages that look
 * like a picture with text, generates hypotheses and lets a comparator pick one. The winner counts
 * only if it removed something and leaves part of the region. The context objects have to outlive
 * the generator, the hypotheses and the comparator, which all work on them.
 */
#include "Shadows/ShadowExpert.h"

#include "Pictures/ComplexPictureSeeds.h"
#include "Shadows/Comparators/ShadowHypothesesComparator.h"
#include "Shadows/Context/ShadowContextObjectsBuilder.h"
#include "Shadows/Context/ShadowMeasures.h"
#include "Shadows/ShadowHypothesesGenerator.h"

namespace Velmora {

namespace {

// On dark pages, where nearly all text is light, a picture may reach from border to border.
bool isPictureWithText(const Image::IRegion& region, const CPageContent& content, const CShadowContextObjects& objects)
{
    // Long thin lines of good text weigh most: one of 400 by 20 pixels adds up to 400. Light text
    // must exceed twenty times the dark, so 400 against 20 isn't enough, and a page without lines
    // never passes. The costlier search for picture seeds runs only after that.
    long long lightText = 0, darkText = 0;
    for (const CLineFragment* line : objects.CollectLinesInRect(GetRegionRect(region))) {
        const auto [thickness, length] = std::minmax({line->GetRect().Width(), line->GetRect().Height()});
        (line->IsInverted ? lightText : darkText) +=
            InterpolateByQuality(0, 20 * length / thickness, line->GetTextQuality());
    }
    return lightText > 20 * darkText &&
           !CreateComplexPictureSeeds(CComplexPictureSearchContext(content, region)).empty();
}

// Undecided objects don't count. The lookup throws for an object without a state, so the finder
// has to record one for each object of these four kinds.
long long calculateRemovedArea(const CShadowHypothesis& hypothesis)
{
    long long area = 0;
    const auto add = [&](const auto& container) {
        for (const auto& object : container) {
            if (hypothesis.Result.ObjectStates.at(object) == TShadowObjectStatus::Shadow)
                area += GetArea(*object);
        }
    };
    add(*hypothesis.SearchContext.WordFragments);
    add(*hypothesis.SearchContext.BlackSeparators);
    add(*hypothesis.SearchContext.DottedSeparators);
    add(*hypothesis.SearchContext.InvertedZones);
    return area;
}

}

std::optional<CShadowOnDocument> FindShadows(const Vtl::CPtr<const Image::IRegion>& region, const CPagePtr& page,
    const Vtl::CPtr<Corvaine::IRecognizer>& recognizer, bool useRegionBounds)
{
    const auto objects = BuildShadowContextObjects(region, page, recognizer, useRegionBounds);
    if (!objects || isPictureWithText(*region, *page->GetContent(), *objects))
        return std::nullopt;
    const CShadowHypothesesGenerator generator(*region, page, useRegionBounds, *objects);
    const CShadowHypotheses hypotheses = generator.Generate();
    if (hypotheses.empty())
        return std::nullopt;

    const CShadowHypothesesComparator comparator(region, page, recognizer, useRegionBounds, *objects, hypotheses);
    const CShadowHypothesis* best = hypotheses.front();
    // Each challenger meets only the best one so far, which stays unless the challenger is better.
    // The order of the hypotheses can therefore matter.
    for (const auto& hypothesis : hypotheses) {
        if (hypothesis != best && comparator.IsFirstBetter(*hypothesis, *best))
            best = hypothesis;
    }

    const long long removedArea = calculateRemovedArea(*best);
    const CRegionPtr keptRegion = GetIntersection(*best->Result.KeptRegion, *region);
    // There is no falling back to the second best if the winner fails here.
    if (removedArea == 0 || keptRegion->IsEmpty())
        return std::nullopt;
    // Without a hypothesis for the whole region there is nothing to compare with, and the result
    // counts as contested.
    const auto wholeRegion = generator.GenerateWholeRegionHypothesis();
    return CShadowOnDocument{
        .Region = keptRegion,
        .RemovedObjectsArea = removedArea,
        .IsUncontested = wholeRegion && !comparator.IsReferenceBetter(*best, *wholeRegion),
    };
}

}

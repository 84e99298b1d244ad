/*
 * Weighs the candidates against whatever else stands in their place. The texture pass only sets a
 * flag; the quality pass starts from the line's own quality and multiplies in a factor for each
 * thing that covers part of it, and a candidate that falls below the limit is rejected. The test
 * also reads the strips of candidates rejected before, so one rejection can lead to another and
 * the order of testing matters.
 */
#include "Lines/Extraction/Phases.h"

#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Geometry/RectOrders.h"
#include "Toolset/Src/Images/Regions.h"

#include <ranges>

namespace Velmora::LinesExtraction {

namespace {

constexpr int minLineQuality = 204;

bool isRough(const CTextureArea& texture)
{
    return texture.Kind == 2 || texture.Kind == 3;
}

// About that of a letter.
long long getTypicalArea(const CLineCandidate& candidate)
{
    long long sides = 0;
    for (const CWordPtr& word : candidate.GetWords())
        sides += std::min(word->GetRect().Width(), word->GetRect().Height());
    // Squares the mean shorter side, multiplying before dividing: sides of 10 and 13 give 23 * 23
    // / 4 = 132, where a mean rounded first would give 121. The candidate must have words, as
    // their count is the divisor.
    const long long count = candidate.GetWords().Size();
    return sides * sides / (count * count);
}

// What a source document has drawn behind its text hides nothing.
bool isBackground(const CWordFragment& word)
{
    return word.XInfo && word.TextQuality == CQuality::WorstQuality &&
           word.PunctuationQuality == CQuality::WorstQuality;
}

// Lowers the candidate's quality for each free word and each inverted zone that covers more than a letter of it.
bool passesReview(const CRun& run, CLineCandidate& candidate)
{
    CQuality quality = candidate.CreateLineObject()->GetQuality();
    // The box is shrunk by one pixel on each side, so a line may stick out of the region by that
    // much.
    if (quality < minLineQuality || !run.Region.ContainsRect(Inflated(candidate.GetRect(), -1, -1)))
        return false;

    const CSRect box = candidate.GetLine().GetRangeRect();
    const long long typicalArea = getTypicalArea(candidate);
    const auto survives = [&](const CShapedObject& cover, bool countsTwice) {
        const long long covered = GetAreaInRect(cover, box);
        if (covered <= typicalArea)
            return true;
        const auto reaches = [&](CSInterval strip) { return Intersects(strip, GetRows(cover.GetRect())); };
        // A large cover that shares rows with a rejected strip fails the line at once, whatever
        // quality is left.
        if (std::ranges::any_of(run.RejectedStrips, reaches))
            return false;
        // With a tenth of the box covered the factor is 0.9, or 0.81 if it counts twice.
        const CQuality visible = QualityOfRatio(GetArea(box) - covered, GetArea(box));
        const CQuality factor = countsTwice ? visible * visible : visible;
        quality = quality * factor;
        candidate.Quality = candidate.Quality * factor;
        return quality >= minLineQuality;
    };

    const CWords words = run.FindWords(box);
    for (const CWordFragment* word : words | std::views::reverse) {
        if (!IsTaken(*word) && !isBackground(*word) && !survives(*word, false))
            return false;
    }
    if (run.Options.IsInverted)
        return true;
    auto zones = CollectObjectsInRect(*run.Content.InvertedZones, box);
    Vtl::QuickSort(zones, ByTop);
    return std::ranges::all_of(zones | std::views::reverse,
        [&](const CInvertedZone* zone) { return !run.Region.ContainsRect(zone->GetRect()) || survives(*zone, true); });
}

}

void MarkCandidatesOnTexture(CRun& run)
{
    auto textures = CollectObjectsInRect(*run.Content.TextureAreas, run.Bounds);
    std::erase_if(textures, [](const CTextureArea* texture) { return !isRough(*texture); });
    if (textures.empty())
        return;
    const CRegionPtr ground = CreateEmptyRegion();
    for (const CTextureArea* texture : textures)
        ground->UniteWith(*texture->GetRegion());
    // The textures were united first, so that rows under two of them don't count double.
    for (CLineCandidate& candidate : run.Candidates)
        candidate.IsOnTexture = ground->GetAreaInRect(candidate.GetRect()) > 3 * GetArea(candidate.GetRect()) / 4;
}

void ReviewLineQualities(CRun& run)
{
    run.RejectCandidates([&](CLineCandidate& candidate) { return !passesReview(run, candidate); });
}

}

// A drop cap is a free word that looks like one letter, left of two to five lines and about as high as they are
// together, with its foot on the base line of one of them.

#include "Lines/DropCapExpert.h"
#include "Lines/Extraction/Phases.h"
#include "Toolset/Src/Geometry/RectOrders.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora::LinesExtraction {

namespace {

constexpr int minQuality = 342;
constexpr int minHeightQuality = 341;
constexpr int minUsualLines = 2, maxUsualLines = 5, tooManyLines = 9;

struct CLinesBeside {
    int Count = 0;
    int HeightsSum = 0;
    CSRect Rect;
    int BaseLineShift = INT_MAX; // from the letter's bottom down to the nearest one
};

CLinesBeside findLinesBeside(const CRun& run, const CCandidatesIndex& index, const CSRect& letter)
{
    // A letter 100 pixels high is searched for lines up to 50 pixels to its right, but not in its
    // lowest 10 rows, so a line that only grazes its foot isn't counted.
    const CSRect window(
        letter.left, letter.top, letter.right + letter.Height() / 2, letter.bottom - letter.Height() / 10);
    CLinesBeside lines;
    for (const int i : index.FindInRows(GetRows(window))) {
        const CLineCandidate& candidate = run.Candidates[i];
        if (!Intersects(candidate.GetRect(), window))
            continue;
        ++lines.Count;
        lines.HeightsSum += candidate.GetHeight();
        lines.Rect |= candidate.GetRect();
        // Positive if the base line is below the letter's foot. The sign is kept because
        // estimateDropCap has different limits for the two directions.
        const int shift = candidate.GetRange().end - letter.bottom;
        if (std::abs(shift) < std::abs(lines.BaseLineShift))
            lines.BaseLineShift = shift;
    }
    return lines;
}

CQuality estimateDropCap(const CRun& run, const CCandidatesIndex& index, const CWords& parts)
{
    const CSRect letter = GetBoundingRect(parts);
    const CLinesBeside lines = findLinesBeside(run, index, letter);
    const CQuality byCount = CalculateAscendingQuality(lines.Count, 0, minUsualLines) *
                             CalculateDescendingQuality(lines.Count, maxUsualLines, tooManyLines);
    // With no line beside the letter this is the worst quality, which also keeps the division by
    // Count below from meeting zero.
    if (byCount == CQuality::WorstQuality)
        return CQuality::WorstQuality;
    const int h = static_cast<int>(Vtl::RoundDiv(lines.HeightsSum, lines.Count));
    // For lines of 20 pixels the ramp runs from 40 to 60.
    const CQuality byHeight = CalculateAscendingQuality(letter.Height(), 2 * h, 3 * h);
    if (byHeight < minHeightQuality)
        return CQuality::WorstQuality;
    const CQuality byLooks = byCount * CDropCapExpert(run.Page, nullptr, false).GetQuality(parts);
    if (byLooks == CQuality::WorstQuality)
        return CQuality::WorstQuality;

    // For h = 20 a shift from -2 to 4 pixels is fully usual, and one beyond -4 or 15 not at all.
    // The foot may stand further above a base line than below it.
    const CFuzzyIntervalBase<Vtl::rational> usualShifts({-1, 5}, {-1, 10}, {1, 5}, {3, 4}); // in line heights
    const CQuality byBaseLine = usualShifts.GetMembership({lines.BaseLineShift, h});
    const CQuality byGap = CalculateDescendingQuality(GetHorzGap(letter, lines.Rect), 2 * h, 6 * h);
    return byGap * (byBaseLine | byHeight * byLooks);
}

// The word itself and the free ones in it.
CWords findLetterParts(const CRun& run, const CSRect& word)
{
    CWords parts = run.FindWords(word);
    // The word itself stays, as the caller passes only free ones and its own right edge is the
    // limit.
    std::erase_if(
        parts, [&](const CWordFragment* part) { return IsTaken(*part) || part->GetRect().right > word.right; });
    return parts;
}

void addDropCap(CRun& run, const CWords& parts, CQuality quality)
{
    const auto dropCap = CDropCapDocumentModelObject::Create(&run.Page);
    dropCap->SetInverted(run.Options.IsInverted);
    dropCap->SetQuality(quality);
    for (const CWordFragment* part : parts) {
        dropCap->AddComponent(part);
        // Marked at once, so that the loop in FindDropCaps doesn't try this part again as a letter
        // of its own.
        part->Mark |= WM_Taken;
    }
    dropCap->SetCalculated();
    run.DropCaps.Add(dropCap);
}

// Of two with common rows the better one stays, or else the upper one.
void removeOverlappingDropCaps(CRun& run)
{
    auto& dropCaps = run.DropCaps;
    // In this order it is enough to compare neighbours: what starts below the bottom of one can't
    // be followed by something that starts higher.
    Vtl::QuickSort(dropCaps, ByTop);
    for (int i = 0; i + 1 < dropCaps.Size();) {
        if (dropCaps[i + 1]->GetRect().top >= dropCaps[i]->GetRect().bottom) {
            ++i;
            continue;
        }
        const int loser = dropCaps[i]->GetQuality() < dropCaps[i + 1]->GetQuality() ? i : i + 1;
        ReleaseWords(dropCaps[loser]->GetComponents());
        dropCaps.DeleteAt(loser);
        // If the upper one went, what moved up must be compared with its new predecessor, so the
        // loop steps back. If the lower one went, i stays and meets the next.
        i = std::max(loser - 1, 0);
    }
}

}

void FindDropCaps(CRun& run)
{
    // Without candidates these limits stay as they are, and the height test below turns every word
    // away.
    int minHeight = INT_MAX, maxLeft = INT_MIN;
    for (const CLineCandidate& candidate : run.Candidates) {
        minHeight = std::min(minHeight, candidate.GetHeight());
        maxLeft = std::max<int>(maxLeft, candidate.GetRect().left);
    }
    const CCandidatesIndex index(run.Candidates, 0);
    for (const CWordPtr& word : run.Words) {
        // The right edge may pass the rightmost start of a line by 2/7 of the word's width, which
        // is 20 pixels for a width of 70.
        const CSRect& rect = word->GetRect();
        if (IsTaken(*word) || rect.Height() < minHeight || rect.right > maxLeft + 2 * rect.Width() / 7)
            continue;
        const CWords parts = findLetterParts(run, rect);
        if (const CQuality quality = estimateDropCap(run, index, parts); quality >= minQuality)
            addDropCap(run, parts, quality);
    }
    removeOverlappingDropCaps(run);
}

}

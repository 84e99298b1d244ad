/*
 * Reads regions of a page into lines and weighs them as text or noise. ScoreNoise gets its lines
 * through Read, which keeps each result, so asking again about an equal region costs a comparison
 * and no new extraction.
 */
#include "Comparison/Shadows/TextJudge.h"

#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

const CExtractedLines& CTextJudge::Read(
    const Corvaine::IPageObjects& page, const Image::IRegion& region, bool isInverted) const
{
    const auto known = std::ranges::find_if(readings, [&](const CReading& reading) {
        return &*reading.Page == &page && reading.IsInverted == isInverted && reading.Region->IsEqualTo(region);
    });
    if (known != readings.end())
        return known->Text;
    const CLinesExtractorOptions options{
        .IsInverted = isInverted, .IsRotatedImage = isContextRotated || &page != &*contextPage, .SkipDropCaps = true};
    // The region is cloned because the key has to outlast the caller's. A deque doesn't move its
    // elements when it grows at the end, so references returned earlier stay valid.
    readings.push_back({&page, region.Clone(), isInverted, CLinesExtractor(region, page, options).Extract()});
    return readings.back().Text;
}

int CTextJudge::ScoreNoise(const Corvaine::IPageObjects& page, const Image::IRegion& region, bool isInverted) const
{
    constexpr int maxNoise = 11, minText = 2, maxScore = 31, maxLines = 3;
    const CExtractedLines& found = Read(page, region, isInverted);

    // A line counts by its length in heights. Loose words may belong to a doubtful one, which makes up for them.
    long long text = 0, noise = 0;
    for (const auto& line : found.Lines) {
        const CSRect& rect = line->GetRect();
        // The value runs from -128 to 384. A line of 400 by 20 adds 60 to the text at best and
        // takes 40 off the noise at worst.
        const int value = InterpolateByQuality(-128, 384, line->GetQuality() * line->GetQuality());
        if (value < 0)
            noise += Vtl::RoundDiv(2LL * rect.Width() * value, 128LL * rect.Height());
        else
            text += Vtl::RoundDiv(1LL * rect.Width() * value, 128LL * rect.Height());
    }
    const int unit = PointsToPixels(4, page.GetContent()->GetResolution());
    for (const auto& word : found.LeftoverFragments)
        noise += GetArea(word->GetRect()) / unit / unit;

    // This much loose ink decides alone, whatever the lines say.
    if (noise >= maxNoise)
        return maxScore;
    if (text < minText)
        return 0;
    // No noise gives -weight, as much noise as text gives +weight. Both ends are taken out first,
    // so the ratio lies strictly between 0 and 1.
    const CQuality noiseShare = noise <= 0      ? CQuality::WorstQuality
                                : noise >= text ? CQuality::BestQuality
                                                : QualityOfRatio(noise, text);
    // Text of 20 in two lines weighs 21 * 2 = 42; the limits allow 31 * 3 = 93.
    const int weight =
        static_cast<int>(std::min<long long>(text + 1, maxScore)) * std::min(found.Lines.Size(), maxLines);
    return InterpolateByQuality(-weight, weight, noiseShare);
}

}

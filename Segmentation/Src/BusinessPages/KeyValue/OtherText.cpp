/*
 * Reads the text outside the key-value zones and rates how ordinary it looks. Lines are extracted
 * from each band, and then from each inverted zone, and are joined into paragraphs wherever the
 * region allows it. Each piece is rated by its lines, its rejected strips and its spacing, and the
 * ratings are combined by height. Fragments that joined no line lower a separate quality, so a
 * caller can weigh the two apart.
 */
#include "BusinessPages/KeyValue/OtherText.h"

#include "Lines/LinesExtractor.h"
#include "Separators/SeparatorsBoxesBuilder.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Statistics.h"

namespace Velmora {

namespace {

// Lines are in one paragraph as long as no hole of the region parts them.
CParagraphs buildParagraphs(
    const CPagePtr& page, const Image::IRegion& region, const CLineObjects& lines, bool isInverted)
{
    CParagraphs paragraphs;
    CSRect rect;
    for (const auto& line : lines) {
        // The hull of the whole paragraph so far is tested, not just the neighbouring lines, so a
        // hole anywhere in it starts a new paragraph.
        const CSRect united = rect | line->GetRect();
        const bool isContinued = !paragraphs.empty() && region.ContainsRect(united);
        rect = isContinued ? united : line->GetRect();
        if (!isContinued) {
            paragraphs.Add(CParagraphDocumentModelObject::Create(page));
            paragraphs.back()->SetInverted(isInverted);
        }
        paragraphs.back()->AddLine(line);
    }
    for (const auto& paragraph : paragraphs)
        paragraph->Calculate();
    return paragraphs;
}

// Whether a line sticks out of a frame at its side.
bool hasLineCrossingFrame(const CKeyValuePage& page, const CSRect& band, const CLineObjects& lines)
{
    const CRegionPtr region = Image::CreateRegion(band);
    CSeparatorsBoxesBuilder builder(*region, page.GetContent().GetResolution());
    builder.CollectSeparatorsInArea(page.GetContent(), SK_Gradient, TAreaFit::Inside);
    const CSeparatorsBoxes boxes = builder.BuildBoxes({.ShouldAllowMissingSide = true, .ShouldKeepCrossedBoxes = true});
    return std::ranges::any_of(boxes, [&](const CSeparatorsBox& box) {
        return Contains(GetRows(band), GetRows(box.Rect)) && std::ranges::any_of(lines, [&](const auto& line) {
            const CSRect &rect = line->GetRect(), around = Inflated(box.Rect, line->GetHeight(), 0);
            return Contains(GetRows(box.Rect), GetRows(rect)) && GetHorzOverlap(box.Rect, rect) > 0 &&
                   !Contains(GetColumns(around), GetColumns(rect));
        });
    });
}

CQuality rateLineSpacing(const CLineObjects& lines)
{
    // A single line has no gap, and the median below needs at least one height.
    if (lines.Size() < 2)
        return CQuality::BestQuality;
    Vtl::CArray<int> heights;
    int maxGap = 0;
    for (int i = 1; i < lines.Size(); ++i) {
        heights.Add(lines[i]->GetHeight());
        maxGap = std::max(maxGap, lines[i]->GetTop() - lines[i - 1]->GetBottom());
    }
    const int height = GetMedian(heights);
    // With a usual height of 20, gaps up to 60 cost nothing and the rating falls until 160. The
    // last term limits the loss to a quarter.
    return CalculateDescendingQuality(maxGap, 3 * height, 8 * height) | CQuality(768);
}

CQuality rateBand(const CKeyValuePage& page, const CSRect& band, const CExtractedLines& extracted)
{
    if (page.Context.IsSourceText() && hasLineCrossingFrame(page, band, extracted.Lines))
        return CQuality::WorstQuality;
    // Up to 4 lines are free of cost; with 32 or more the band no longer passes as a short text
    // between tables.
    CQuality quality = CalculateDescendingQuality(extracted.Lines.Size(), 4, 32);
    for (const auto& line : extracted.Lines)
        quality = quality * line->GetQuality();
    const int rejectedHeight = IntervalsTotalLength(extracted.RejectedStrips);
    // This comes before the combination, whose weight for the accepted part would otherwise be
    // zero or negative.
    if (rejectedHeight >= band.Height())
        return CQuality::WorstQuality;
    if (rejectedHeight > 0) {
        // In a band of 100 rows with 30 rejected, the lines' quality has weight 70 and the worst
        // quality weight 30.
        quality =
            CQuality::CombineQualities(quality, band.Height() - rejectedHeight, CQuality::WorstQuality, rejectedHeight);
    }
    return quality * rateLineSpacing(extracted.Lines);
}

}

CKeyValueOtherText ReadOtherText(
    const CKeyValuePage& page, const Vtl::CArray<CSRect>& bands, const Vtl::CArray<CSRect>& invertedZones)
{
    // One pixel of tolerance, in a copy, keeps paragraphs together whose hull just touches the
    // edge of the region.
    const CRegionPtr widened = page.Context.GetRegion()->Clone();
    widened->Inflate(1, 1);
    CKeyValueOtherText text;
    Vtl::CArray<CQualityPerPiece> qualities;
    // Inverted zones follow all the bands, so the paragraphs are not in order from top to bottom
    // over the whole page.
    for (const bool isInverted : {false, true}) {
        for (const CSRect& band : isInverted ? invertedZones : bands) {
            const CRegionPtr region = GetIntersection(*page.Context.GetRegion(), band);
            const CExtractedLines extracted =
                CLinesExtractor(*region, *page.Context.PageObjects, {.IsInverted = isInverted, .SkipDropCaps = true})
                    .Extract();
            for (const CWordFragment* word : extracted.LeftoverFragments)
                text.LeftoversQuality = text.LeftoversQuality * RateLeftover(*word, page.LineHeight);
            text.Paragraphs.AppendArray(
                buildParagraphs(page.Context.PageObjects, *widened, extracted.Lines, isInverted));
            qualities.Add({rateBand(page, band, extracted), band.Height()});
        }
    }
    // Without bands and zones the quality stays at its best: there is nothing to object to.
    if (!qualities.empty())
        text.Quality = CQuality::CombineGeometricQualities(qualities);
    return text;
}

CQuality RateLeftover(const CWordFragment& word, int lineHeight)
{
    const auto [shorter, longer] = std::minmax({word.GetRect().Width(), word.GetRect().Height()});
    // Sure text counts with its longer side, unsure specks with little more than a quarter of the
    // shorter one. A sure word of 40 by 8 gives 38 + 2 + 1 = 41, which at line height 20 is the
    // end of the ramp and costs half; at the worst text quality it gives 3 and costs nothing.
    const int size = InterpolateByQuality(0, longer - shorter / 4, word.TextQuality) + shorter / 4 + 1;
    return CalculateDescendingQuality(size, lineHeight / 4, 2 * lineHeight + 1) | CQuality(512);
}

}

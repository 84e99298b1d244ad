/*
 * Judges what a frame holds below its title bar, by its ground and by its text. The ground is
 * measured in strips along the upper and lower edges, after dark zones have been cut out of them.
 * For the text, one pass over the lines lowers the quality for those that cross the frame or the
 * title bar and sums up weighted areas. After the pass the sums become further factors: too much
 * text, text of the document itself, a full title bar, or lines as wide as a column. Both
 * measurements need the bottom of the title bar to keep it apart from the inside.
 */
#include "Pictures/Screenshots/ScreenshotInside.h"

#include "Platform/Image/ImageServices.h"
#include "Platform/Language/LanguageGroup.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Images/ImageWrapper.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

namespace {

// Ground

// The largest piece of the strip beside the zone.
CSRect cutAway(const CSRect& strip, const CSRect& zone)
{
    if (!Intersects(strip, zone))
        return strip;
    const CSRect pieces[] = {{strip.left, strip.top, strip.right, zone.top},
        {strip.left, zone.bottom, strip.right, strip.bottom}, {strip.left, strip.top, zone.left, strip.bottom},
        {zone.right, strip.top, strip.right, strip.bottom}};
    // The four pieces overlap at the corners, since just one is kept. One that lies outside the
    // strip comes out empty and counts as 0. From a strip of 100 by 40 with a zone over its left
    // 30 columns, the right 70 by 40 remain.
    return std::ranges::max(pieces, {}, [](const CSRect& piece) { return piece.IsEmpty() ? 0 : GetArea(piece); });
}

// None: dark zones leave too little of the strip.
std::optional<unsigned char> measureStrip(const CScreenshotsSearch& search, CSRect strip)
{
    // The zones are collected for the whole strip, which then shrinks from zone to zone. Those
    // that no longer touch it change nothing.
    for (const CInvertedZone* zone : CollectObjectsInRect(*search.Content.InvertedZones, strip))
        strip = cutAway(strip, zone->GetRect());
    if (std::min(strip.Width(), strip.Height()) < search.TextHeight / 4 + 17)
        return std::nullopt;
    const auto region = Image::CreateRegion(strip);
    // The statistics are taken from the best available image, so the region has to be converted to
    // the coordinates of the source first.
    search.Page->ConvertToSource(*region);
    return ImageWrapper::GetImageServices()
        ->GetRegionStatistics(search.Page->GetBestAvailableImage(), *region)
        .Darkness;
}

// Text

// Between these shares of an area, text becomes too much for a screenshot. Languages with thresholds of their own for
// the quality of text have rounder ones. Where the high share is the lower one, the change is sudden.
struct CTextShares {
    double Low, High;
};
constexpr CTextShares sharesOfSourcePicture[] = {{0.2162063755546336, 0.892629885618535}, {1. / 4, 3. / 4}};
constexpr CTextShares sharesOfFrame[] = {{0.4051241012627351, 0.01887512461599575}, {2. / 5, 1. / 8}};
constexpr CTextShares sharesOfHeader[] = {{0.6279896535916655, 0.9007692316643396}, {1. / 2, 1.}};

CQuality rateTextArea(long long textArea, long long area, const CTextShares& shares)
{
    // With shares of 1/4 and 3/4 and an area of 100000, text up to 25000 costs nothing and 75000
    // is the worst.
    return CalculateDescendingQuality(textArea, std::llround(area * shares.Low), std::llround(area * shares.High));
}

// The document's own text that lies on a picture of the document.
bool liesOnSourcePicture(const CLineFragment& line)
{
    return line.GetTextQuality() >= 682 && std::ranges::any_of(line.GetWordFragments(), [](const auto& word) {
        return word->XInfo != nullptr && word->TextQuality == CQuality::BestQuality;
    });
}

// How well a line that runs over the frame fits a screenshot all the same: it hardly does so, or it is hardly text.
CQuality rateCrossingLine(const CScreenshotsSearch& search, const CSRect& line, CQuality lineQuality,
    const CSRect& frame, const CSeparatorsBox& box, bool isSourcePicture)
{
    const int textHeight = search.TextHeight, width = GetHorzOverlap(line, frame), height = GetVertOverlap(line, frame);
    // Where the upper or lower side was not found, a line lying on it is suspicious: the frame may
    // simply cut through running text. Frames of source pictures are exempt.
    const bool isOnOpenSide = !isSourcePicture && std::ranges::any_of(std::array{S_Top, S_Bottom}, [&](TSide side) {
        return box.Sides[side].Separators.empty() && Intersects(box.Sides[side].Rect, line);
    });
    const int heightOutside =
        isOnOpenSide ? std::max(height, line.Height() - height) : std::min(height, line.Height() - height);
    // Either is enough: a poor text quality, or a shape hardly wider than high. It lifts both
    // factors below.
    const CQuality isNoText =
        (!lineQuality) | (!CalculateAscendingQuality(line.Width(), line.Height() / 2, 2 * line.Height()));
    // Across the sides, too, the smaller part counts. A line cut in the middle is worse than one
    // that has just its end inside or outside.
    return (CalculateDescendingQuality(heightOutside, textHeight / 2, textHeight + 1) | isNoText) *
           (CalculateDescendingQuality(std::min(width, line.Width() - width), textHeight / 4, 4 * textHeight + 1) |
               isNoText);
}

// Of the line's text, what speaks for a column of print: all, if the line reaches from side to side.
long long calculateWideText(const CScreenshotsSearch& search, const CSRect& line, const CSRect& frame, long long text)
{
    const int third = frame.Width() / 3;
    const int margin = std::max({line.left - frame.left, frame.right - line.right, 0});
    // In a frame 900 wide with a text height of 20, a margin up to 40 on the wider side counts all
    // of the text, 190 half of it and 340 none. A frame too narrow to have a third gives 0 here,
    // which also avoids the division.
    const int closeness = std::min(third, third + 2 * search.TextHeight - margin);
    return closeness > 0 ? closeness * text / third : 0;
}

}

unsigned char MeasureGroundDarkness(const CScreenshotsSearch& search, const CSRect& frame, int headerBottom)
{
    // A title bar that lies above the frame takes nothing from it, hence the zero.
    const int headerHeight = std::max(headerBottom - frame.top, 0);
    const int stripHeight = std::min(headerHeight + 16 + 2 * search.TextHeight, frame.Height() - headerHeight);
    const int stripWidth = std::min(2 * search.TextHeight + 16, frame.Width());
    const CSRect top(frame.left, headerBottom, frame.right, std::min(+frame.bottom, headerBottom + stripHeight));
    const CSRect bottom(
        frame.left, std::max(frame.bottom - 1 - stripHeight, headerBottom), frame.right, frame.bottom - 1);

    const bool hasRoomForBoth = frame.Height() >= 2 * stripHeight + 1;
    Vtl::CArray<CSRect> strips;
    // Wide strips are measured in halves, so a dark half isn't averaged away by a light one.
    if (hasRoomForBoth && frame.Width() > 2 * stripWidth + 1) {
        for (const CSRect& strip : {top, bottom}) {
            strips.Add({strip.left, strip.top, GetCenterX(strip), strip.bottom});
            strips.Add({GetCenterX(strip), strip.top, strip.right, strip.bottom});
        }
    } else {
        strips = {top, bottom};
    }
    unsigned char darkness = 0;
    for (const CSRect& strip : strips) {
        if (const auto ofStrip = measureStrip(search, strip)) {
            darkness = std::max(darkness, *ofStrip);
            // In a low frame the two strips overlap, so the first one that can be measured is
            // enough. If none can be, the darkness stays 0.
            if (!hasRoomForBoth)
                break;
        }
    }
    return darkness;
}

CInnerText AnalyseInnerText(const CScreenshotsSearch& search, const CSRect& frame, const CSeparatorsBox& box,
    int headerBottom, bool isSourcePicture)
{
    const int textHeight = search.TextHeight;
    const CSRect header(frame.left, frame.top, frame.right, headerBottom);
    const long long headerArea = GetArea(header), area = GetArea(frame) - headerArea;
    const bool hasRichDiacritics =
        Glossaro::IsRichDiacriticsLanguageGroup(search.Page->GetLanguageInfo()->GetLanguageGroup());

    CQuality quality = CQuality::BestQuality;
    long long sourceText = 0, text = 0, poorText = 0, textRows = 0, headerText = 0, wideText = 0;
    for (const CLineFragment* line : search.CollectLines(frame)) {
        const CSRect& rect = line->GetRect();
        const CQuality lineQuality = line->GetTextQuality() * line->GetWordFragmentsPositionQuality();
        if (!Contains(frame, rect))
            quality = quality * rateCrossingLine(search, rect, lineQuality, frame, box, isSourcePicture);

        const int width = GetHorzOverlap(rect, frame), height = GetVertOverlap(rect, frame);
        const int inHeader = GetVertOverlap(rect, header), belowHeader = height - inHeader;
        // A line cut by the bottom of the title bar suggests that the bar was drawn through text.
        // The smaller part counts, and combining with 512 limits the damage.
        if (const int cutOff = std::min(inHeader, belowHeader); cutOff > 0)
            quality = quality * (CalculateDescendingQuality(cutOff, textHeight / 2, textHeight + 1) |
                                    ((!lineQuality) | CQuality(512)));

        // Good text counts twice its width, poor text counts against it.
        const int penalty = width / (hasRichDiacritics ? 4 : 2);
        int weight = InterpolateByQuality(-penalty, 2 * width, lineQuality * lineQuality);
        if (isSourcePicture && liesOnSourcePicture(*line)) {
            weight += width;
            sourceText += weight;
        }
        if (weight < 1) {
            // This sum is never positive and counts twice, so poor text makes up for some of the
            // good text when both are added below.
            poorText += 2LL * belowHeader * weight;
        } else {
            text += 1LL * belowHeader * weight;
            // The weighted height divided by the height of the line: a line that lies wholly below
            // the title bar adds just its weight. It is the divisor for the mean line height at
            // the end.
            textRows += 1LL * belowHeader * weight / rect.Height();
            headerText += 1LL * weight * inHeader;
            if (inHeader < textHeight / 2)
                wideText += calculateWideText(search, rect, frame, 1LL * weight * height);
        }
    }

    const bool isSpecialLanguage = search.IsSpecialLanguage();
    quality = quality * rateTextArea(text + poorText, area,
                            (isSourcePicture ? sharesOfSourcePicture : sharesOfFrame)[isSpecialLanguage]);
    // Text of the document on its own picture is much stronger evidence against a screenshot: 1/64
    // of the area is already the worst.
    if (sourceText > 0)
        quality = quality * CalculateDescendingQuality(sourceText, 0LL, area / 64);
    quality = quality * rateTextArea(headerText, headerArea, sharesOfHeader[isSpecialLanguage]) *
              CalculateDescendingQuality(wideText, area / 10, area / 3);
    const long long lineHeight = textRows >= 1 ? (text + textRows / 2) / textRows : textHeight;
    return {static_cast<int>(lineHeight), quality};
}

}

/*
 * Measures how much text lies in bands of a rectangle and how surely it is text, for dark and
 * light text apart. The words of the given lines make up the mass, and small or doubtful words of
 * the same direction and polarity make up the noise against it. A confident word raises the
 * quality by a bonus that is fixed at construction from all the lines, so one object serves one
 * direction and one set of lines.
 */
#include "Shadows/TextKernel/TextBands.h"

#include "Platform/Language/LanguageGroup.h"
#include "Shadows/Context/ShadowMeasures.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

// So many times a piece counts at most with its width, however long it is.
static constexpr int maxLengthInLineHeights = 8;

// On a page with little text, a single good word says a lot.
CTextScales::CTextScales(const CTextKernelArea& area, const CLineFragments& lines, bool isVertical, int lineHeight)
    : area(area), lines(lines), isVertical(isVertical), lineHeight(lineHeight)
{
    // The height is a divisor in all the measures below.
    Vtl::CheckInternal(lineHeight > 0);
    double lengths = 0; // in thicknesses
    for (const auto& line : lines) {
        const CSRect& rect = line->GetRect();
        lengths +=
            static_cast<double>(GetExtentAlong(rect, isVertical).Length()) / GetExtentAcross(rect, isVertical).Length();
    }
    confidentWordBonus = CalculateDescendingQuality(Vtl::Round(lengths), 25, 50) * CQuality(512);
}

CTextBands CTextScales::MeasureBands(const CSRect& rect, const CIntervals& intervals, bool isAlong) const
{
    // Horizontal text is cut by columns along its lines and by rows across them, vertical text the
    // other way round.
    const bool isByRows = isVertical == isAlong;
    CTextBands bands;
    for (const CSInterval& interval : intervals) {
        const CSRect bandRect = MakeRect(interval, GetExtentAcross(rect, isByRows), isByRows);
        bands.Add({interval, {measure(bandRect, false), measure(bandRect, true)}});
    }
    return bands;
}

CTextAmount CTextScales::measure(const CSRect& rect, bool isInverted) const
{
    constexpr int confidentQuality = 921;
    long long mass = 0;
    bool hasConfidentWord = false;
    for (const CLineFragment* line : CollectObjectsInRect(lines, rect)) {
        if (line->IsInverted != isInverted)
            continue;
        for (const auto& word : line->GetWordFragments()) {
            const CSRect part = GetRectOfPart(*word, rect);
            if (part.IsEmpty())
                continue;
            // The length is that of the whole word, in full line heights, while only the part in
            // the band gives the width. With a line height of 20, a perfect word 100 long that
            // lies inside adds 5 * 100.
            const int length = GetExtentAlong(word->GetRect(), isVertical).Length() / lineHeight;
            mass += std::min(InterpolateByQuality(0, length, word->TextQuality), maxLengthInLineHeights) * part.Width();
            hasConfidentWord |= word->TextQuality > confidentQuality;
        }
    }
    // Words shorter than a line height add no mass, so even a confident one among them leaves the
    // band without quality.
    if (mass == 0)
        return {CQuality::WorstQuality, 0};

    const long long noise = measureNoise(rect, isInverted);
    // For a mass of 500, noise up to 250 does no harm and 2000 leaves nothing.
    CQuality quality = CalculateDescendingQuality(noise, mass / 2, 4 * mass);
    // Where noise prevails, the mass must also be large for the width of the band.
    if (mass <= noise)
        quality = quality * CalculateAscendingQuality(mass, 0, rect.Width() / 4);
    return {hasConfidentWord ? quality | confidentWordBonus : quality, mass};
}

// What is no word, or a doubtful or small one.
long long CTextScales::measureNoise(const CSRect& rect, bool isInverted) const
{
    const int wordQuality = Glossaro::IsHieroglyphicLanguageGroup(area.LanguageGroup) ? 460 : 307;
    long long noise = 0;
    for (const CWordFragment* word : CollectObjectsInRect(area.Words, rect)) {
        const CSRect& own = word->GetRect();
        if (word->IsVertical != isVertical || word->IsInverted != isInverted || word->XInfo ||
            (word->TextQuality >= wordQuality && std::max(own.Width(), own.Height()) >= lineHeight))
            continue;
        const CSRect part = GetRectOfPart(*word, rect);
        if (part.IsEmpty())
            continue;
        // At least 1, so specks count too: 30 by 10 at a line height of 20 gives 40 / 40 + 1 = 2.
        const int size = (part.Height() + part.Width()) / (2 * lineHeight) + 1;
        // The worse the word, the more it weighs. Squaring the quality makes middling words count
        // nearly as much as bad ones.
        noise +=
            std::min(InterpolateByQuality(0, size, !(word->TextQuality * word->TextQuality)), maxLengthInLineHeights) *
            part.Width();
    }
    return noise;
}

}

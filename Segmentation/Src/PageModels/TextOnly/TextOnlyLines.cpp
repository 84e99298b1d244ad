/*
 * Gathers from a page what text lines are made of and builds the lines. Words and obstacles are
 * collected separately; BuildLines hands both to the extraction object, drops the poor lines it
 * returns and computes the kernel of the rest. The emergency variant reads more, namely vertical
 * words, dotted separators and horizontal gaps, and judges lines by other limits.
 */
#include "PageModels/TextOnly/TextOnlyLines.h"

#include "Platform/Language/LanguageGroup.h"
#include "Platform/Vantle/Registry.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/QualityRamps.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora::TextOnly {

namespace {

const CPageContent& getContent(const CDocumentModelContext& context)
{
    return *context.PageObjects->GetContent();
}

int getLanguageGroup(const CDocumentModelContext& context)
{
    return context.PageObjects->GetLanguageInfo()->GetLanguageGroup();
}

int toPixels(const CDocumentModelContext& context, int points)
{
    return PointsToPixels(points, getContent(context).GetResolution());
}

bool liesInRegion(const CDocumentModelContext& context, const CShapedObject& object)
{
    return Contains(context.GetRect(), object.GetRect()) && RegionContains(*context.GetRegion(), object);
}

// Specks are dropped if they are both unlikely to be punctuation and small in both directions. At
// 72 dpi the limit is 8 / 2 = 4 pixels: a doubtful mark of 3 by 3 goes, while one of 3 by 5 stays.
CWords collectWordsInRect(const CDocumentModelContext& context, const CWordFragments& fragments, const CSRect& rect)
{
    constexpr CQuality minMarkQuality(102);
    const int minSize = GetMinTextHeight(context) / 2;
    CWords words = CollectObjectsInside(fragments, rect, *context.GetRegion());
    std::erase_if(words, [&](const CWordFragment* word) {
        const CSRect& place = word->GetRect();
        return word->PunctuationQuality < minMarkQuality && std::max(place.Width(), place.Height()) < minSize;
    });
    return words;
}

// Obstacles

// A sure gap with neither a word nor a leader in it.
bool isEmptyGap(const CDocumentModelContext& context, const CWhiteSeparator& gap)
{
    constexpr CQuality minGapQuality(717), likely(512);
    constexpr int maxMarksCount = 4;
    if (gap.Quality < minGapQuality)
        return false;
    // One likely word is enough to refuse the gap, but up to four likely punctuation marks are
    // tolerated; a fifth makes them count as a leader.
    int marksCount = 0;
    for (const CWordFragment* word : collectWordsInRect(context, *getContent(context).WordFragments, gap.GetRect())) {
        if (word->TextQuality >= likely)
            return false;
        marksCount += word->PunctuationQuality >= likely;
    }
    return marksCount <= maxMarksCount;
}

// A gap that is sure or long, and not too narrow.
bool isStrongGap(const CDocumentModelContext& context, const CWhiteSeparator& gap)
{
    constexpr CQuality minQuality(412);
    const int width = GetExtentAcross(gap.GetRect(), gap.IsVertical).Length();
    const int length = GetExtentAlong(gap.GetRect(), gap.IsVertical).Length();
    // This is whole division: 69 by 10 pixels give 6, the lower end of the ramp below.
    const int elongation = std::max(width, length) / std::min(width, length);
    // In source text a long shape earns nothing, so the gap's own quality has to carry it.
    const CQuality byShape =
        context.IsSourceText() ? CQuality::WorstQuality : CalculateAscendingQuality(elongation, 6, 11);
    const CQuality byWidth = CalculateAscendingQuality(width, toPixels(context, 1), toPixels(context, 5));
    // Width is a factor, not an alternative: neither a sure nor a long gap passes if its width
    // rates below 412.
    return (gap.Quality | byShape) * byWidth >= minQuality;
}

// A single likely word on the edge is enough, and the edge is then not used as an obstacle.
bool runsThroughText(const CPageContent& content, const CGradientSeparator& edge)
{
    constexpr CQuality minTextQuality(615);
    return std::ranges::any_of(CollectObjectsInRect(*content.WordFragments, edge.GetRect()),
        [&](const CWordFragment* word) { return word->TextQuality >= minTextQuality; });
}

// A horizontal rule counts only if all of it lies in the region.
bool isRuleOfRegion(const CDocumentModelContext& context, const CBlackSeparator& rule)
{
    constexpr CQuality minQualityInSpecialText(717);
    if (context.PageObjects->GetLanguageInfo()->IsSpecialText && rule.Quality < minQualityInSpecialText)
        return false;
    // A vertical rule needs only to meet the region, so one that runs on beyond it still counts.
    return rule.IsVertical ? RegionIntersects(*context.GetRegion(), rule) : liesInRegion(context, rule);
}

// Lines

// The decimal ratios were fitted to sample pages.
CLinesParams chooseLinesParams(int languageGroup, bool isEmergency)
{
    // The ratios are kept as rationals, here within 1e-6 of the decimal. The emergency variant
    // allows smaller gaps in both kinds of script: about 1.86 instead of 7/3, and about 1.58
    // instead of 7/4.
    const auto fitted = [](double ratio) { return Vtl::rational(ratio, 1e-6); };
    const bool isHieroglyphic = Glossaro::IsHieroglyphicLanguageGroup(languageGroup);
    if (!isEmergency)
        return isHieroglyphic ? CLinesParams{.MaxGap = {7, 3}, .MaxShift = {4, 5}} : CLinesParams{.MaxGap = {7, 4}};
    if (isHieroglyphic)
        return {.MaxGap = fitted(1.8641048460613976), .MaxShift = fitted(0.7680222892607367)};
    return {.MaxGap = fitted(1.5817348487897107), .MaxShift = fitted(1.6674831553844447)};
}

// Measured across the line's direction, so for a vertical line this is its width.
int getHeight(const CLineFragment& line)
{
    return GetExtentAcross(line.GetRect(), line.IsVertical).Length();
}

// Good lines stay whatever their size, doubtful ones unless they are tiny.
void removePoorLines(const CDocumentModelContext& context, bool isEmergency, CLineFragmentPtrs& lines)
{
    constexpr int maxLinesCount = 16384; // a page with more is full of noise
    const bool isDemanding = isEmergency && !Glossaro::IsSpecialLanguageGroup(getLanguageGroup(context));
    const CQuality good(isDemanding ? 921 : 682), poor(isDemanding ? 716 : 204);
    const int minHeight = GetMinTextHeight(context);

    // With the limits 682 and 204 and a minimum height of 8, a line of quality 500 stays at 5
    // pixels and goes at 4. One of 204 goes at any height, and one of 682 passes here at any
    // height.
    std::erase_if(lines, [&](const CLineFragment* line) {
        const CQuality quality = line->GetTextQuality();
        return quality < good && (quality <= poor || getHeight(*line) <= minHeight / 2);
    });
    // Here the full minimum height applies, and lines of exactly the good quality are no longer
    // spared: the line of quality 500 and 5 pixels, kept above, now goes.
    if (lines.Size() > maxLinesCount) {
        std::erase_if(lines,
            [&](const CLineFragment* line) { return line->GetTextQuality() <= good && getHeight(*line) < minHeight; });
    }
}

}

// Two points, but at least 8 pixels: at 72 dpi the floor applies, at 720 dpi the result is 20.
int GetMinTextHeight(const CDocumentModelContext& context)
{
    return std::max(toPixels(context, 2), 8);
}

CWords CollectWords(const CDocumentModelContext& context, bool isEmergency)
{
    const CPageContent& content = getContent(context);
    CWords words = collectWordsInRect(context, *content.WordFragments, context.GetRect());
    if (isEmergency) {
        const CWords vertical = collectWordsInRect(context, *content.VertWordFragments, context.GetRect());
        words.insert(words.end(), vertical.begin(), vertical.end());
    }
    return words;
}

CObstacles CollectObstacles(const CDocumentModelContext& context, bool isEmergency)
{
    const CPageContent& content = getContent(context);
    CObstacles obstacles;
    const auto collect = [&](const auto& collections, const auto& isObstacle) {
        for (const auto& separators : collections) {
            for (const auto* separator : CollectObjectsInRect(*separators, context.GetRect())) {
                if (isObstacle(*separator))
                    obstacles.Add(separator);
            }
        }
    };

    // White gaps are left out only where the image is rotated and the text is special; either
    // alone still lets them in.
    if (!context.Has(AF_RotatedImage) || !context.PageObjects->GetLanguageInfo()->IsSpecialText) {
        // Horizontal gaps lie between vertical lines, which only the emergency variant reads.
        collect(content.WhiteSeparators, [&](const auto& gap) {
            return isEmergency ? isStrongGap(context, gap) : gap.IsVertical && isEmptyGap(context, gap);
        });
    }
    if (isEmergency)
        collect(content.DottedSeparators, [](const auto&) { return true; });
    collect(content.GradientSeparators, [&](const auto& edge) { return !runsThroughText(content, edge); });
    collect(content.BlackSeparators, [&](const auto& rule) { return isRuleOfRegion(context, rule); });
    return obstacles;
}

CLineFragmentPtrs BuildLines(
    const CDocumentModelContext& context, const CWords& words, const CObstacles& obstacles, bool isEmergency)
{
    const int languageGroup = getLanguageGroup(context);
    const auto built = Vtl::CreateObject<IObjectsExtraction>(u"Velmora.ObjectsExtraction")
                           ->BuildLines(words, obstacles, chooseLinesParams(languageGroup, isEmergency));
    CLineFragmentPtrs lines(built->begin(), built->end());
    // Poor lines go first, so that the kernel is computed only for lines that stay.
    removePoorLines(context, isEmergency, lines);

    const bool isHieroglyphic = Glossaro::IsHieroglyphicLanguageGroup(languageGroup);
    for (const CLineFragment* line : lines)
        line->CalculateKernelByLetters(isHieroglyphic, context.IsSourceText(), line->KernelStart, line->KernelEnd);
    return lines;
}

}

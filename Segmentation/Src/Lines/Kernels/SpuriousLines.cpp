/*
 * Drops from a cut row profile the lines that hold no text of their own. Lines are first weighed
 * against their direct neighbours in the input, so removing one doesn't change the verdict on the
 * next. A Thai pass then adds its flags to the same array. What is left must still be high enough
 * and hold more than specks.
 */
#include "Lines/Kernels/SpuriousLines.h"

#include "Lines/Kernels/ThaiSatellites.h"
#include "Platform/Language/LanguageGroup.h"
#include "Toolset/Src/Geometry/Rects.h"

namespace Velmora::Kernels {

namespace {

using namespace Glossaro;

// Of the gap between a satellite and its line: from here on they are apart.
constexpr int clearGapQuality = 808, clearArabicOrBurmeseGapQuality = 460;
// A line is at least one in so many parts of an inch high: 2 points, or 1.5 in a rendered image.
constexpr int thinLinesPerInch = 36, syntheticThinLinesPerInch = 48;
// A word that is better than this proves its line. Some scripts need more, since their marks look like letters.
constexpr int maxGarbageQuality = 334, maxGarbageQualityOfSpecialScripts = 716;
constexpr int minGarbageWords = 4, minPunctuationQualityOfMark = 512;

bool isLowerThan(const CProfileLine& line, const CProfileLine& neighbour, int gap, int languageGroup)
{
    switch (languageGroup) {
    case LG_Arabic:
        return true;
    case LG_Burmese:
        return 6 * line.GetHeight() <= 5 * neighbour.GetHeight() || 6 * line.PeakRuns <= neighbour.PeakRuns;
    default:
        // The gap counts as height, so a distant line must be lower still. Next to a neighbour of
        // 20 rows, a line of 10 passes at a gap of 6 (96 <= 100) and fails at 7 (102).
        return 6 * (line.GetHeight() + gap) <= 5 * neighbour.GetHeight();
    }
}

bool isSatelliteOf(const CProfiledArea& area, const CProfileLine& line, const CProfileLine& neighbour)
{
    const CProfileLine& upper = line.Top < neighbour.Top ? line : neighbour;
    const CProfileLine& lower = line.Top < neighbour.Top ? neighbour : line;
    const bool isFainter = 3 * line.MaxPixels <= 2 * neighbour.MaxPixels || 5 * line.PeakRuns <= 2 * neighbour.PeakRuns;
    return isFainter && isLowerThan(line, neighbour, GetGapBetween(upper, lower), area.LanguageGroup) &&
           CalculateInterlineQuality(area, upper, lower) <
               (area.IsArabicOrBurmese() ? clearArabicOrBurmeseGapQuality : clearGapQuality);
}

// At 300 dpi a line of 8 rows is thin (288 < 300) and one of 9 is not; in a rendered image 6 rows
// are thin and 7 are enough.
bool isThin(const CProfiledArea& area, const CProfileLine& line)
{
    return line.GetHeight() * (area.IsSynthetic ? syntheticThinLinesPerInch : thinLinesPerInch) < area.Resolution;
}

// No good word lies in the line, and nearly all others are specks.
bool isGarbage(const CProfiledArea& area, const CProfileLine& line)
{
    const int maxQuality =
        IsSpecialLanguageGroup(area.LanguageGroup) ? maxGarbageQualityOfSpecialScripts : maxGarbageQuality;
    int words = 0, specks = 0;
    long long wordsWidth = 0, specksWidth = 0;
    for (const CWordFragment* word : area.FindWords(line.Top, line.Bottom)) {
        const CSRect& rect = word->GetRect();
        const int overlap = GetOverlap(GetRows(rect), {line.Top, line.Bottom});
        // A word with a third of its height or less in the line doesn't count: of 30 rows, at
        // least 11 must lie inside.
        if (3 * overlap <= rect.Height())
            continue;
        if (word->TextQuality > maxQuality)
            return false;
        ++words;
        wordsWidth += rect.Width();
        if (2 * overlap < line.GetHeight() && word->PunctuationQuality < minPunctuationQualityOfMark) {
            ++specks;
            specksWidth += rect.Width();
        }
    }
    // With four or five words all must be specks (5 * 4 is not above 4 * 5); of ten, nine will do.
    // The width test keeps a line whose few wide words outweigh many dots.
    return words >= minGarbageWords && 5 * specks > 4 * words && 2 * specksWidth > wordsWidth;
}

}

Vtl::CArray<bool> FindSatelliteLines(const CProfiledArea& area, const CProfileLines& lines)
{
    Vtl::CArray<bool> isSatellite(lines.Size());
    for (int i = 0; i < lines.Size(); ++i)
        isSatellite[i] = (i > 0 && isSatelliteOf(area, lines[i], lines[i - 1])) ||
                         (i + 1 < lines.Size() && isSatelliteOf(area, lines[i], lines[i + 1]));
    // Comes last, because it skips the lines marked above and takes its usual height from the
    // rest.
    if (area.LanguageGroup == LG_Thai)
        AddThaiSatellites(area, lines, isSatellite);
    return isSatellite;
}

CProfileLines RemoveSpuriousLines(const CProfiledArea& area, const CProfileLines& lines)
{
    const Vtl::CArray<bool> isSatellite = FindSatelliteLines(area, lines);
    CProfileLines kept;
    for (int i = 0; i < lines.Size(); ++i)
        if (!isSatellite[i] && !isThin(area, lines[i]) && !isGarbage(area, lines[i]))
            kept.Add(lines[i]);
    return kept;
}

}

/*
 * Joins the words of an area into lines and keeps those that pass for running text, parted by
 * direction. The typical thickness has to be taken from all lines first, because the test derives
 * its limits from it. The test is set up once per area and gathers the blobs and shaped separators
 * then, so that each line is compared with these few objects only. A line is dropped at the first
 * check it fails.
 */
#include "Shadows/TextKernel/TextKernelLines.h"

#include "Platform/Language/LanguageGroup.h"
#include "Platform/Vantle/Registry.h"
#include "Separators/SeparatorTools.h"
#include "Shadows/Context/RegionLines.h"
#include "Toolset/Src/Numbers/Statistics.h"
#include "Toolset/Src/Numbers/Units.h"

#include <cmath>
#include <numbers>

namespace Velmora {

namespace {

Vtl::CPtr<CLineFragments> buildLines(const CTextKernelArea& area)
{
    CObstacles obstacles;
    const auto addObstacles = [&](const auto& separators) {
        for (const auto& separator : separators)
            obstacles.Add(&*separator);
    };
    addObstacles(area.BlackSeparators);
    addObstacles(area.DottedSeparators);
    // White separators keep lines apart here, though they never become items of the kernel.
    addObstacles(area.WhiteSeparators);

    CWords words;
    for (const auto& word : area.Words)
        words.Add(&*word);
    return Vtl::CreateObject<IObjectsExtraction>(u"Velmora.ObjectsExtraction")
        ->BuildLines(words, obstacles, GetLinesParamsForShadows(area.LanguageGroup));
}

int getLength(const CLineFragment& line)
{
    return GetExtentAlong(line.GetRect(), line.IsVertical).Length();
}
int getThickness(const CLineFragment& line)
{
    return GetExtentAcross(line.GetRect(), line.IsVertical).Length();
}

// Long lines count more.
int getTypicalThickness(const CLineFragments& lines)
{
    Vtl::CArray<CWeightedValue> thicknesses;
    for (const auto& line : lines)
        thicknesses.Add({getThickness(*line), getLength(*line)});
    return thicknesses.empty() ? -1 : GetWeightedMedian(thicknesses);
}

// Tells whether a line belongs to the running text of its page.
class CRunningTextTest {
public:
    CRunningTextTest(const CTextKernelArea& area, int lineHeight);

    bool IsPassedBy(const CLineFragment& line) const
    {
        // The checks against single blobs and separators come last, so they run only for lines
        // that passed all the others.
        return line.GetTextQuality() >= minTextQuality && !isOnSlantingEdge(line.GetRect()) &&
               getLength(line) >= minLength && !isThickBlot(line) && !isMisoriented(line) && isTextInItsBand(line) &&
               !liesOnBlob(line.GetRect()) && !isPieceOfSeparator(line);
    }

private:
    bool isOnSlantingEdge(const CSRect& line) const;
    bool isThickBlot(const CLineFragment& line) const;
    static bool isMisoriented(const CLineFragment& line);
    static bool isTextInItsBand(const CLineFragment& line);
    bool liesOnBlob(const CSRect& line) const;
    bool isPieceOfSeparator(const CLineFragment& line) const;

    const bool isHieroglyphic, isSynthetic;
    const CQuality minTextQuality;
    const CSRect innerPage;
    int minLength, maxThickness;
    CWordFragments blobs;              // large ones that are neither text nor pictures of a document
    CBlackSeparators shapedSeparators; // slanting rules and the like
};

CRunningTextTest::CRunningTextTest(const CTextKernelArea& area, int lineHeight)
    : isHieroglyphic(Glossaro::IsHieroglyphicLanguageGroup(area.LanguageGroup)),
      isSynthetic(area.Page.IsSourceImageSynthetic()),
      minTextQuality(Glossaro::IsSpecialLanguageGroup(area.LanguageGroup) ? 409 : 585),
      innerPage(GetInnerPageRect(area.Page))
{
    const int resolution = area.Content.GetResolution();
    minLength =
        isHieroglyphic ? std::max(PointsToPixels(6, resolution), lineHeight / 2) : PointsToPixels(2, resolution);
    // A quarter of an inch is the floor, so that small print does not make headings too thick: at
    // 288 dpi a height of 20 gives max(72, 60) = 72, a height of 40 gives 120.
    maxThickness = std::max(resolution / 4, 3 * lineHeight);

    const int minBlobSize = PointsToPixels(10, resolution);
    for (const auto& word : *area.Content.WordFragments) {
        const CSRect& rect = word->GetRect();
        // The smaller side counts, so long thin strips are no blobs; at 288 dpi it must reach 40
        // pixels.
        if (!word->IsInverted && !word->XInfo && std::min(rect.Width(), rect.Height()) >= minBlobSize &&
            std::max(word->TextQuality, word->PunctuationQuality) <= CQuality::WorstQuality)
            blobs.Add(word);
    }
    for (const auto& separator : area.BlackSeparators)
        if (separator->HasShape())
            shapedSeparators.Add(separator);
}

// Lines may cross the left or right margin: there the text of another page begins.
bool CRunningTextTest::isOnSlantingEdge(const CSRect& line) const
{
    // A line whose rows all lie in the inner page is never rejected. Otherwise a line of 400 x 20
    // pixels stays if 5 of its rows lie inside over the full length (2000 of 8000) and goes if
    // only 4 do.
    return !Contains(GetRows(innerPage), GetRows(line)) && GetArea(line & innerPage) < GetArea(line) / 4;
}

bool CRunningTextTest::isThickBlot(const CLineFragment& line) const
{
    if (getThickness(line) <= maxThickness)
        return false;
    const CQuality limit(isHieroglyphic ? 682 : 409);
    // Thickness alone rejects nothing; poor quality must come with it. On a synthetic page the
    // position of the words is left out and the text quality is judged alone.
    return isSynthetic ? line.GetTextQuality() <= std::max(limit, CQuality(512))
                       : line.GetTextQuality() * line.GetWordFragmentsPositionQuality() <= limit;
}

bool CRunningTextTest::isMisoriented(const CLineFragment& line)
{
    // One or two words may well be higher than long together, but three or more in a row should
    // not be.
    return line.GetWordFragments().Size() > 2 && getLength(line) < getThickness(line);
}

// Its words without the marks are text, and keep to the height of the line.
bool CRunningTextTest::isTextInItsBand(const CLineFragment& line)
{
    constexpr int maxMarkQuality = 512, minQuality = 245;
    Vtl::CArray<CQualityPerPiece> words;
    for (const auto& word : line.GetWordFragments())
        if (word->PunctuationQuality <= maxMarkQuality)
            words.Add({word->TextQuality, static_cast<int>(GetAreaInRect(*word, word->GetRect()))});
    return CQuality::CombineQualities(words) >= minQuality && line.GetWordFragmentsPositionQuality() >= minQuality;
}

bool CRunningTextTest::liesOnBlob(const CSRect& line) const
{
    return std::ranges::any_of(CollectObjectsInRect(blobs, line), [&](const CWordFragment* blob) {
        // The rectangle of a blob with raster data may enclose text between its pieces, so there
        // the line must meet a piece itself.
        if (blob->HasShape() || !blob->RasterInfo)
            return Intersects(*blob, line);
        return std::ranges::any_of(
            blob->RasterInfo->Components, [&](const auto& piece) { return Intersects(piece->GetRect(), line); });
    });
}

bool CRunningTextTest::isPieceOfSeparator(const CLineFragment& line) const
{
    if (line.GetWordFragments().Size() != 1)
        return false;
    const CWordFragment& word = *line.GetWordFragments()[0];
    // One pixel more on each side also finds separators that only adjoin the word.
    return std::ranges::any_of(
        CollectObjectsInRect(shapedSeparators, Inflated(word.GetRect(), 1, 1)), [&](const CBlackSeparator* separator) {
            // Strokes of a character are taken for rules, too.
            const bool isStroke = isHieroglyphic && !word.HasShape() && Contains(word.GetRect(), separator->GetRect());
            return !isStroke && IsFragmentTouchingSeparatorEnd(*separator, word);
        });
}

}

CTextKernelLines BuildTextKernelLines(const CTextKernelArea& area)
{
    const auto allLines = buildLines(area);
    const int height = getTypicalThickness(*allLines);
    const CRunningTextTest isRunningText(area, height);
    // Indexed by IsVertical: 0 is horizontal, 1 vertical. Both lists exist even when no line
    // passes, and extractKernel's helper dereferences them unchecked.
    const Vtl::CPtr<CLineFragments> lines[2] = {new CLineFragments, new CLineFragments};
    for (const auto& line : *allLines)
        if (isRunningText.IsPassedBy(*line))
            lines[line->IsVertical]->Add(line);
    return {lines[0], lines[1], height};
}

CSRect GetInnerPageRect(const Corvaine::IPageObjects& page)
{
    const CSRect& rect = page.GetContent()->GetPageRect();
    const int least = PointsToPixels(5, page.GetContent()->GetResolution());
    const double slant = std::abs(std::tan(page.GetSkewAngle().ToDouble() * std::numbers::pi / 180));
    // Skew shifts the left and right edges in proportion to the height, and the top and bottom
    // ones in proportion to the width. A page of 2400 x 3400 pixels at 288 dpi, skewed by 1
    // degree, loses 59 + 20 = 79 pixels at the left and right and 42 + 20 = 62 at the top and
    // bottom. The caps leave at least half the width and three quarters of the height.
    const int horizontal = std::min(rect.Width() / 4, Vtl::Round(rect.Height() * slant) + least);
    const int vertical = std::min(rect.Height() / 8, Vtl::Round(rect.Width() * slant) + least);
    return Inflated(rect, -horizontal, -vertical);
}

}

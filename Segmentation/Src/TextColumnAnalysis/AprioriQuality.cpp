/*
 * Gives quick first ratings of a region as each of seven kinds, from its words, separators, boxes
 * and paragraphs. The public methods all go through getAnswers, which finds or makes the region's
 * entry, and they work out a missing answer once. Most ratings multiply ramps, and findBest picks
 * the strongest single piece of evidence. The arc areas made here ask the context's calculator for
 * their words, so the rating functions draw on kept answers too.
 */
#include "TextColumnAnalysis/AprioriQuality.h"

#include "Platform/Image/RunList.h"
#include "TextColumnAnalysis/Arcs/ArcArea.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Images/Regions.h"
#include "Toolset/Src/Numbers/QualityRamps.h"

namespace Velmora {

namespace {

constexpr CQuality half(512);

// The words and the drawn separators that lie in the arc.
Vtl::CArray<CSRect> collectObjects(const CArcArea& arc)
{
    Vtl::CArray<CSRect> objects;
    for (const CWordFragment* word : arc.GetWords())
        objects.Add(word->GetRect());
    for (const bool isVertical : {true, false}) {
        for (const CSeparatorVariant separator :
            CollectSeparatorVariantsInRect(arc.Context.GetContent(), arc.Rect, isVertical, SK_Visible)) {
            if (Contains(arc.Rect, separator.GetRect()) && arc.Contains(separator.GetRect()))
                objects.Add(separator.GetRect());
        }
    }
    return objects;
}

// The best in the middle half of the range, falling to its ends.
CQuality rateCentre(int position, CSInterval range, int margin)
{
    // Over a range of 0 to 400 with a margin of 100, position 50 gives half, 100 to 300 the best
    // and 400 the worst.
    return CalculateAscendingQuality(position, +range.start, range.start + margin) *
           CalculateDescendingQuality(position, range.end - margin, +range.end);
}

// The best answer for any of the objects.
template<class TObjects, class TRating>
CQuality findBest(const TObjects& objects, const TRating& rate)
{
    // Without objects the answer is the worst. The loop ends at a perfect rating, since the others
    // can't raise it and may be costly.
    CQuality best = CQuality::WorstQuality;
    for (const auto& object : objects) {
        best = std::max(best, rate(object));
        if (best == CQuality::BestQuality)
            break;
    }
    return best;
}

// A gap across the middle suggests several things below each other.
CQuality rateText(const CArcArea& arc)
{
    const int lineHeight = arc.Context.GetTypicalLineHeight(), height = arc.Rows.Length();
    // With rows 0 to 400 and a line height of 20, a gap from 180 to 220 has its centre between 100
    // and 300 and is 40 high, so it counts in full and the text rating comes down to 768. A gap of
    // 20 rows there counts half.
    const CSInterval middle(arc.Rows.start + height / 4, arc.Rows.start + 3 * height / 4);
    const CQuality gap = findBest(FindProjectionGaps(collectObjects(arc), true), [&](CSInterval rows) {
        const int y = GetCenter(rows);
        return CalculateAscendingQuality(y, +arc.Rows.start, +middle.start) *
               CalculateDescendingQuality(y, +middle.end, +arc.Rows.end) *
               CalculateAscendingQuality(rows.Length(), 0, 2 * lineHeight);
    });
    return CQuality(768) | !gap;
}

// Rules that cross each other make a wide thin net, or a filled cell.
CQuality rateAsGrid(const CWordFragment& word, int lineHeight)
{
    const CSRect& rect = word.GetRect();
    const long long area = GetArea(rect);
    CQuality net = CQuality::WorstQuality;
    // Of an area of 30000, ink of 3000 counts half as a net and 27000 half as a filled cell; from
    // 6000 to 24000 it is neither. Without raster data only the height is left to go by.
    if (word.RasterInfo != nullptr) {
        const long long ink = word.RasterInfo->BlackPixels;
        net = CalculateDescendingQuality(ink, 0LL, 2 * area / 10) | CalculateAscendingQuality(ink, 8 * area / 10, area);
    }
    const CQuality isWide = CalculateAscendingQuality(rect.Width(), rect.Height(), 3 * rect.Height());
    const CQuality isHigh = CalculateAscendingQuality(rect.Height(), lineHeight / 2, 3 * lineHeight / 2);
    // From three line heights on the height alone is enough, whatever the ink.
    return (net * (isWide * isHigh)) | CalculateAscendingQuality(rect.Height(), lineHeight, 3 * lineHeight);
}

CQuality rateTable(const CArcArea& arc)
{
    const int lineHeight = arc.Context.GetTypicalLineHeight();
    CQuality quality =
        findBest(arc.GetWords(), [&](const CWordFragment* word) { return rateAsGrid(*word, lineHeight); });
    if (quality < CQuality::BestQuality) {
        quality = std::max(quality, findBest(arc.Context.GetSeparatorsBoxes(), [&](const CSeparatorsBox& box) {
            if (!Intersects(arc.Rect, box.Rect))
                return CQuality::WorstQuality;
            const long long area = GetArea(box.Rect);
            // A box counts by the share of it that the region covers: half or less gives nothing,
            // three quarters half, the whole box the best.
            return CalculateAscendingQuality(arc.Region->GetAreaInRect(box.Rect), area / 2, area);
        }));
    }
    // Finding no grid and no box still leaves half, so it doesn't rule a table out.
    return quality | half;
}

// How closely the ink follows the diagonal from the top left corner: it may be a curve of the chart.
CQuality rateAsDiagonal(const CWordFragment& word)
{
    const CSRect& rect = word.GetRect();
    // A twentieth of the width, rounded up: 5 for a width of 100. A word with more ink than twice
    // this per row on average is turned down before its runs are read.
    const int maxShift = (rect.Width() + 19) / 20;
    if (!word.HasShape() || word.RasterInfo == nullptr || word.RasterInfo->Components.Size() != 1 ||
        word.RasterInfo->BlackPixels > 2 * rect.Height() * maxShift)
        return CQuality::WorstQuality;
    int shift = 0;
    // Past maxShift the answer is the worst already, so the remaining rows needn't be read.
    for (int y = rect.top; y < rect.bottom && shift <= maxShift; ++y) {
        // Rounded to the nearest column: for a word 100 wide and 40 high, row 3 gives (600 + 40) /
        // 80 = 8.
        const int x = rect.left + (2 * rect.Width() * (y - rect.top) + rect.Height()) / (2 * rect.Height());
        for (const CSInterval* run = word.OwnRegion->GetRow(y); !Image::IsEndOfRuns(*run); ++run)
            shift = std::max({shift, run->start - x, run->end - x});
    }
    return CalculateDescendingQuality(shift, 0, maxShift);
}

// A chart that would be known consists of known things, not of a large blot. Drawings don't tell: the grid of a table
// whose cells are tinted is one, too.
CQuality rateKnownChart(const CArcArea& arc)
{
    const int lineHeight = arc.Context.GetTypicalLineHeight();
    const CWords words = CollectObjectsInside(*arc.Context.GetContent().WordFragments, arc.Rect, *arc.Region);
    const CQuality blot = findBest(words, [&](const CWordFragment* word) {
        // The smaller side decides, so a long thin rule is no blot. With a line height of 20 a
        // side of 60 counts half. A word with a text quality of 512 or more is no blot either.
        const int side = std::min(word->GetRect().Width(), word->GetRect().Height());
        const CQuality quality = CalculateAscendingQuality(side, 2 * lineHeight, 4 * lineHeight) *
                                 CalculateDescendingQuality(word->TextQuality.Value(), 341, 512);
        return quality == CQuality::WorstQuality ? quality : quality * !rateAsDiagonal(*word);
    });
    return CalculateDescendingQuality(blot.Value(), 512, 1024) | half;
}

// Whether a separator runs down the middle of the arc. It is as high as it must be from the second height on.
CQuality findDivider(const CArcArea& arc, const CSeparatorVariants& separators, int minHeight, int fullHeight)
{
    const CSInterval columns = GetColumns(arc.Rect);
    return findBest(separators, [&](CSeparatorVariant separator) {
        const CSRect& rect = separator.GetRect();
        if (!arc.Region->IntersectsRect(rect))
            return CQuality::WorstQuality;
        return separator.GetQuality() *
               CalculateAscendingQuality(GetVertOverlap(arc.Rect, rect), minHeight, fullHeight) *
               rateCentre(GetCenterX(rect), columns, columns.Length() / 4);
    });
}

CQuality rateUnknownChart(const CArcArea& arc)
{
    const CQuality divider = findDivider(arc,
        CollectSeparatorVariantsInRect(arc.Context.GetContent(), arc.Rect, true, SK_Visible), 0, arc.Rows.Length() / 2);
    // Here a divider speaks against the kind, but only when it is rated above 512.
    return CalculateDescendingQuality(divider.Value(), 512, 1024) | half;
}

CQuality ratePicture(const CArcArea& arc)
{
    CSeparatorVariants separators =
        CollectSeparatorVariantsInRect(arc.Context.GetContent(), arc.Rect, true, SK_Visible);
    for (const CWhiteSeparator* separator : CollectObjectsInRect(*arc.Context.GetWhiteSeparators(), arc.Rect))
        separators.Add(separator);
    // Here a divider speaks for the kind, and white ones count as well. It has to be higher than
    // for an unknown chart: 100 of 200 rows are full height there but count only half here.
    return findDivider(arc, separators, arc.Rows.Length() / 4, 3 * arc.Rows.Length() / 4) | half;
}

// A screenshot has no paragraphs that fill it, unless the source document says that they belong to a picture.
CQuality rateScreenshot(const CArcArea& arc, const Image::IRegion& objectsRegion)
{
    const CWordFragments& words = *arc.Context.GetContent().WordFragments;
    const auto isInPicture = [&](const CSRect& rect) {
        return std::ranges::any_of(CollectObjectsInRect(words, rect),
            [&](const CWordFragment* word) { return word->IsXPicture() && Contains(word->GetRect(), rect); });
    };
    long long textArea = 0;
    for (const auto& paragraph : arc.CollectParagraphs()) {
        const long long area = objectsRegion.GetAreaInRect(paragraph->GetRect());
        // The area weighted by quality and rounded: 1000 pixels at quality 768 add 750.
        if (area > 0 && !isInPicture(paragraph->GetRect()))
            textArea += (2 * area * paragraph->GetQuality().Value() + 1024) / 2048;
    }
    const long long area = objectsRegion.GetArea();
    // Measured against the objects and not the whole arc, so that blank margins don't thin the
    // text out. Of 1000 pixels, 500 of text cost nothing, 650 cost half, and 800 rule a screenshot
    // out.
    return CalculateDescendingQuality(textArea, area / 2, 4 * area / 5);
}

// A justified paragraph as wide as the text is no part of a table of contents.
CQuality rateTableOfContents(const CArcArea& arc, const Image::IRegion& objectsRegion)
{
    constexpr int manyLines = 5;
    const CSRect text = GetRegionRect(objectsRegion);
    const int lineHeight = arc.Context.GetTypicalLineHeight();
    const CQuality body = findBest(arc.CollectParagraphs(), [&](const auto& paragraph) {
        const CSRect& rect = paragraph->GetRect();
        if (paragraph->GetAlignment() != TA_LeftAndRight || !arc.Contains(rect))
            return CQuality::WorstQuality;
        const int indent = std::max(rect.left - text.left, text.right - rect.right);
        return CalculateDescendingQuality(indent, lineHeight, 3 * lineHeight) * paragraph->GetQuality() *
               CalculateAscendingQuality(paragraph->GetLines().Size(), 0, manyLines);
    });
    // There is no half to fall back on, so one perfect body paragraph of five lines rules the kind
    // out.
    return CalculateDescendingQuality(body.Value(), 512, 1024);
}

}

CQuality CAprioriQualityCalculator::Calculate(TArcKind kind, const CRegion& region) const
{
    // Qualities has slots up to this kind only, and the last branch below takes whatever the
    // others leave.
    Vtl::CheckInternal(kind <= AK_TableOfContents);
    // The reference stays good while a rating asks for further answers: nothing is erased, and the
    // map's elements keep their place when it grows.
    std::optional<CQuality>& quality = getAnswers(region).Qualities[kind];
    if (!quality) {
        const CArcArea arc(context, region);
        quality = kind == AK_Text           ? rateText(arc)
                  : kind == AK_Table        ? rateTable(arc)
                  : kind == AK_KnownChart   ? rateKnownChart(arc)
                  : kind == AK_UnknownChart ? rateUnknownChart(arc)
                  : kind == AK_Picture      ? ratePicture(arc)
                  : kind == AK_Screenshot   ? rateScreenshot(arc, *GetObjectsRegion(region))
                                            : rateTableOfContents(arc, *GetObjectsRegion(region));
    }
    return *quality;
}

auto CAprioriQualityCalculator::GetObjectsRegion(const CRegion& region) const -> CRegion
{
    CRegion& objectsRegion = getAnswers(region).ObjectsRegion;
    if (objectsRegion == nullptr)
        objectsRegion = GetIntersection(*region, GetBoundingRect(collectObjects({context, region})));
    return objectsRegion;
}

const CWords& CAprioriQualityCalculator::GetWords(const CRegion& region) const
{
    std::optional<CWords>& words = getAnswers(region).Words;
    if (!words) {
        const CSRect rect = GetRegionRect(*region);
        words = CollectObjectsInside(*context.GetContent().WordFragments, rect, *region);
        words->AppendArray(CollectObjectsInside(context.GetDrawings(), rect, *region));
    }
    return *words;
}

auto CAprioriQualityCalculator::getAnswers(const CRegion& region) const -> CAnswers&
{
    const CSInterval rows = GetRows(GetRegionRect(*region));
    // Regions with the same rows share a hash, so the regions themselves are compared below, by
    // pointer first because that is cheap. The cast keeps the end within the low 16 bits: rows 3
    // to 7 give 196615.
    const unsigned hash = static_cast<unsigned>(rows.start) << 16 ^ static_cast<uint16_t>(rows.end);
    const auto [first, last] = answers.equal_range(hash);
    for (auto answer = first; answer != last; ++answer) {
        if (answer->second.Region == region || answer->second.Region->IsEqualTo(*region))
            return answer->second;
    }
    return answers.emplace(hash, region)->second;
}

}

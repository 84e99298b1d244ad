/*
 * Measures what the search for columns side by side needs to know of a region.
 * MeasureColumnedRegion fills one CColumnedRegion step by step, and the order counts: garbage goes
 * before the text is measured, separators and their pairs are judged by the text height, and the
 * working rectangle bounds the area and the column counts. It gives up if two columns of the least
 * width have no room or the area is empty.
 */
#include "MultiColumn/ColumnedRegion.h"

#include "MultiColumn/Preparation/ColumnBoundaries.h"
#include "MultiColumn/Preparation/WhiteCorridors.h"
#include "MultiColumn/Preparation/WorkingRect.h"
#include "Rxyc/GarbageRxycBlocksRemover.h"
#include "TextColumns/Incuts/TextColumnIncutsFinder.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Statistics.h"
#include "Toolset/Src/Numbers/Units.h"

namespace Velmora {

namespace {

// By its horizontal words.
int getTextLength(const CRxycBlock& block)
{
    int length = 0;
    for (const CWordFragment* word : block.GetWordFragments()) {
        // A word 40 wide counts about 20 at half the best quality; one of undefined quality adds
        // nothing.
        if (!word->IsVertical && !word->TextQuality.IsUndefined())
            length += InterpolateByQuality(0, word->GetRect().Width(), word->TextQuality);
    }
    return length;
}

void measureText(CColumnedRegion& region)
{
    const bool isSourceText = region.Context.IsSourceText();
    Vtl::CArray<int> weights;
    for (const CRxycBlock* block : region.Coverage.GetBlocks())
        weights.Add(getTextLength(*block));
    // Takes the weighted median over the blocks that have the measure, where -1 stands for none,
    // and the default if no block has it. The weights run parallel to the blocks of the coverage.
    const auto getTypical = [&](int (CRxycBlock::*getMeasure)() const, const auto& getDefault) {
        Vtl::CArray<CWeightedValue> values;
        for (int i = 0; i < weights.Size(); ++i) {
            if (const int value = (region.Coverage[i].*getMeasure)(); value != -1)
                values.Add({value, weights[i]});
        }
        return values.empty() ? getDefault() : GetWeightedMedian(std::move(values));
    };
    // Comes first, as the defaults of both spacings are derived from it: at a height of 30 they
    // are 10 and 30 for source text, otherwise 45 and 60. Its own default of 12 points makes 50
    // pixels at 300 dpi.
    region.TextHeight =
        getTypical(&CRxycBlock::GetTextHeight, [&] { return PointsToPixels(12, region.GetContent().GetResolution()); });
    region.VerticalSpacing = getTypical(&CRxycBlock::GetLineSpacing,
        [&] { return std::max(isSourceText ? region.TextHeight / 3 : 3 * region.TextHeight / 2, 1); });
    region.HorizontalSpacing = getTypical(
        &CRxycBlock::GetWordSpacing, [&] { return isSourceText ? region.TextHeight : 2 * region.TextHeight; });
}

// By a horizontal rule that is wider than the separator.
bool isCrossedByRule(const CPageContent& content, const CSRect& separator)
{
    // A rule over columns 50 to 300 at row 200 crosses a separator over columns 100 to 104 and
    // rows 0 to 500. One that ends at the separator, or passes above it, does not.
    return std::ranges::any_of(CollectSeparatorVariantsInRect(content, separator, /*isVertical*/ false, SK_Visible),
        [&](CSeparatorVariant rule) {
            return Contains(GetColumns(rule.GetRect()), GetColumns(separator)) &&
                   Contains(GetRows(separator), GetRows(rule.GetRect()));
        });
}

bool isCrossedByWord(const CPageContent& content, const CSRect& separator)
{
    constexpr CQuality minQuality(640);
    return std::ranges::any_of(CollectObjectsInRect(*content.WordFragments, separator), [&](const CWordFragment* word) {
        return word->TextQuality >= minQuality && Contains(GetRows(separator), GetRows(word->GetRect()));
    });
}

// Those that run along most of the region. Where there are many, they must be longer still.
Vtl::CArray<const CWhiteSeparator*> findLongWhiteGaps(const CPageContent& content, const CSRect& rect)
{
    constexpr CQuality minQuality(614);
    constexpr int manyGaps = 9;
    auto gaps = CollectObjectsInRect(*content.WhiteSeparators[1], rect);
    std::erase_if(gaps, [&](const CWhiteSeparator* gap) {
        return !Contains(GetColumns(rect), GetColumns(gap->GetRect())) || gap->Quality < minQuality ||
               isCrossedByRule(content, gap->GetRect());
    });
    // Just the part inside the rectangle counts, as gaps may jut out above and below. If the
    // longest has 800, those under 400 go; if nine or more are left, those under 600 go too.
    const auto getLength = [&](const CWhiteSeparator* gap) { return GetVertOverlap(gap->GetRect(), rect); };
    int maxLength = 0;
    for (const CWhiteSeparator* gap : gaps)
        maxLength = std::max(maxLength, getLength(gap));
    std::erase_if(gaps, [&](const CWhiteSeparator* gap) { return getLength(gap) < maxLength / 2; });
    if (gaps.Size() >= manyGaps)
        std::erase_if(gaps, [&](const CWhiteSeparator* gap) { return getLength(gap) < 3 * maxLength / 4; });
    return gaps;
}

void findSeparators(CColumnedRegion& region)
{
    const CPageContent& content = region.GetContent();
    const CSRect& rect = region.Context.GetRect();
    region.Separators = CollectSeparatorVariantsInRect(content, rect, /*isVertical*/ true, SK_Visible);
    // At a text height of 20 a separator of 60 still goes, while one of 61 may stay. The white
    // gaps are added afterwards, as they have passed tests of their own.
    std::erase_if(region.Separators, [&](CSeparatorVariant separator) {
        return separator.GetHeight() <= 3 * region.TextHeight || isCrossedByRule(content, separator.GetRect()) ||
               isCrossedByWord(content, separator.GetRect());
    });
    for (const CWhiteSeparator* gap : findLongWhiteGaps(content, rect))
        region.Separators.Add(gap);
}

void findSeparatorPairs(CColumnedRegion& region)
{
    const CSRect& rect = region.Context.GetRect();
    CSeparatorVariants separators =
        CollectSeparatorVariantsInRect(region.GetContent(), rect, /*isVertical*/ false, SK_Visible);
    std::erase_if(separators, [&](CSeparatorVariant separator) { return !Contains(rect, separator.GetRect()); });

    // Marks what is already in the list, since a separator can match several others. Three aligned
    // ones A, B and C give one rectangle around all three and one around B and C, but each enters
    // PairedSeparators once.
    Vtl::CArray<bool> isPaired(separators.Size(), false);
    const auto addPaired = [&](int index) {
        if (!isPaired[index])
            region.PairedSeparators.Add(separators[index]);
        isPaired[index] = true;
    };
    for (int i = 0; i < separators.Size(); ++i) {
        const CSRect& first = separators[i].GetRect();
        CSRect pairRect = first;
        for (int j = i + 1; j < separators.Size(); ++j) {
            const CSRect& second = separators[j].GetRect();
            if (AreRectsParallelWithAlignedEnds(first, second, /*isVertical*/ false,
                    /*maxEndShift*/ region.TextHeight / 2, /*minDistance*/ 3 * region.TextHeight)) {
                pairRect |= second;
                addPaired(j);
            }
        }
        if (pairRect != first) {
            addPaired(i);
            region.SeparatorPairRects.Add(pairRect);
        }
    }
}

CTextColumnIncuts findPageIncuts(const CColumnedRegion& region)
{
    // Searches the whole region of the context, not the working rectangle, and takes the typical
    // text height for the line height.
    const CDocumentModelContext& context = region.Context;
    if (context.Has(AF_ProhibitIncuts))
        return {};
    return CTextColumnIncutsFinder(*context.GetRegion(), context, {.Kinds = ISK_Separators | ISK_Frames})
        .FindIncutsWithLineHeight(region.TextHeight);
}

CColumnsCounts findCounts(const CColumnedRegion& region, CColumnsCounts excluded)
{
    const int minHeight = 3 * (region.VerticalSpacing + region.TextHeight);
    const auto isHighEnough = [&](const CWhiteSeparator& gap) {
        return GetVertOverlap(gap.GetRect(), region.WorkingRect) >= minHeight;
    };
    CColumnsCounts counts;
    // The bit at an index stands for that many columns. With a spacing of 10 and a text height of
    // 20, a gap must run through 90 pixels of the working rectangle to count. The corridors are
    // then told to leave out the counts that are excluded or already found.
    for (int count = MinColumnsCount; count <= MaxColumnsCount; ++count) {
        counts[count] = !excluded[count] &&
                        HasWhiteGapsBetweenColumns(region.GetContent(), region.WorkingRect, count, isHighEnough);
    }
    return counts | CWhiteCorridors(region, region.WorkingRect).FindCounts(region.WorkingRect, excluded | counts);
}

}

int CColumnedRegion::GetMinColumnWidth() const
{
    // With a text height of 20, a word spacing of 20 gives 60; a spacing of 80 would give 240 and
    // is capped at 160.
    return std::min(std::max(2 * TextHeight, 3 * HorizontalSpacing), 8 * TextHeight);
}

std::optional<CColumnedRegion> MeasureColumnedRegion(const CDocumentModelContext& context)
{
    constexpr CQuality minSplitQuality(768), minTextQuality(768);
    const Image::IRegion& area = *context.GetRegion();
    CColumnedRegion region{context, context.GetRxycPage()->CreateCoverage(area, minSplitQuality)};
    region.Garbage = CGarbageRxycBlocksRemover(area, region.GetContent(), context.Has(AF_RotatedImage))
                         .RemoveGarbage(minTextQuality, region.Coverage)
                         .Removed;
    measureText(region);
    findSeparators(region);

    const CWorkingRect workingRect = FindWorkingRect(region);
    region.WorkingRect = workingRect.Rect;
    if (region.WorkingRect.Width() < 2 * region.GetMinColumnWidth())
        return std::nullopt;
    // The region need not be a rectangle, so it can be empty here even though the working
    // rectangle is wide enough.
    region.Area = GetIntersection(area, region.WorkingRect);
    if (region.Area->IsEmpty())
        return std::nullopt;

    findSeparatorPairs(region);
    region.PageIncuts = findPageIncuts(region);
    region.Counts = findCounts(region, workingRect.ExcludedCounts);
    return region;
}

}

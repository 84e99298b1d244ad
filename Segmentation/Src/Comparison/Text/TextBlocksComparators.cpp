/*
 * Scores what on the page speaks against a reading that joins different texts in one block; 0
 * means nothing was found. Both tests go through the text blocks of the judged reading, compare
 * each with the layout of the other reading and add up their findings. The colour test cuts a
 * block at the column boundaries of the other reading's tables and measures how much purer in
 * colour the pieces are than the whole. The gap test needs no source document: it looks for tall
 * white gaps in wide blocks where the other reading has several texts.
 */
#include "Comparison/Text/TextBlocksComparators.h"

#include "FoundLayout/FoundTableBlock.h"
#include "Toolset/Src/Geometry/ObjectQueries.h"
#include "Toolset/Src/Numbers/Units.h"

#include <map>

namespace Velmora {

namespace {

// How many characters have which colour.
struct CColors {
    // Keyed by the colour value of the source run. Total is the sum of all counts, so both must
    // grow together.
    std::map<unsigned, int> Counts;
    int Total = 0;

    // Words without source information and items other than text runs add nothing, so Total stays
    // 0 where no source text is found. Callers check for that before they ask for the diversity,
    // which divides by Total.
    CColors(const CPageContent& page, const Image::IRegion& region)
    {
        for (const CWordFragment* word : CollectObjectsInside(*page.WordFragments, GetRegionRect(region), region)) {
            if (!word->XInfo)
                continue;
            for (const CXObjectInfoItem* item : word->XInfo->Items) {
                if (const auto* run = dynamic_cast<const CXTextRunObjectInfo*>(item)) {
                    Counts[run->Source->Color] += run->To - run->From;
                    Total += run->To - run->From;
                }
            }
        }
    }

    // How likely two characters differ in colour.
    double GetDiversity() const
    {
        // One minus the sum of the squared shares. With 30 black and 10 red characters it is 1 -
        // (0.5625 + 0.0625) = 0.375; with a single colour it is 0.
        double same = 0;
        for (const auto& [color, count] : Counts)
            same += 1.0 * count * count / Total / Total;
        return 1 - same;
    }
};

// The parts of a text in different columns of the other reading's tables.
Vtl::CArray<CRegionPtr> cutByColumns(const CFoundTextBlock& text, const CFoundTables& tables)
{
    Vtl::CArray<CRegionPtr> parts;
    for (const CFoundTableBlock* table : tables) {
        const CSplitPoints& splitPoints = table->GetGrid().Vertical;
        if (splitPoints.empty() || !Intersects(table->GetRect(), text.GetRect()))
            continue;
        CSRect column = table->GetRect();
        // Runs one step past the last split point, for the column between it and the right side of
        // the table. A table from 0 to 300 with splits at 100 and 200 gives 0-100, 100-200 and
        // 200-300. This needs split points in order from left to right.
        for (int i = 0; i <= splitPoints.Size(); ++i) {
            const int end = i < splitPoints.Size() ? splitPoints[i]->GetPosition() : table->GetRect().right;
            column = CSRect(column.left, column.top, end, column.bottom);
            if (const CRegionPtr part = GetIntersection(text.GetRegion(), column); !part->IsEmpty())
                parts.Add(part);
            column.left = column.right;
        }
    }
    return parts;
}

// How much less diverse the parts are than all of them together.
CQuality rateColorSeparation(const CPageContent& page, const Vtl::CArray<CRegionPtr>& parts)
{
    const CRegionPtr all = CreateEmptyRegion();
    for (const CRegionPtr& part : parts)
        all->UniteWith(*part);
    const CColors colors(page, *all);
    // Without a character of known colour there is nothing to compare, and the shares below would
    // divide by 0.
    if (colors.Total == 0)
        return CQuality::WorstQuality;
    double diversityOfParts = 0;
    for (const CRegionPtr& part : parts) {
        // Each part weighs as much as its share of the characters, so a tiny part of one colour
        // can't outweigh a large mixed one.
        if (const CColors own(page, *part); own.Total > 0)
            diversityOfParts += own.GetDiversity() * own.Total / colors.Total;
    }
    const auto toQuality = [](double diversity) { return static_cast<int>(1024 * diversity); };
    // Two parts with 50 characters each, one all black and one all red, have a diversity of 0.5
    // together and 0 apart, which gives 512.
    return CQuality(std::abs(toQuality(colors.GetDiversity()) - toQuality(diversityOfParts)));
}

}

int PenalizeMixedColors(
    const CDocumentModelContext& context, const CDocumentModelInstance& judged, const CDocumentModelInstance& other)
{
    constexpr int maxScore = 60;
    if (!context.PageObjects->HasSourceObjects())
        return 0;
    const CPageContent& page = *context.PageObjects->GetContent();
    const auto tables = CollectFoundBlocks<CFoundTableBlock>(other);
    if (tables.empty())
        return 0;
    int score = 0;
    for (const CFoundTextBlock* text : CollectFoundBlocks<CFoundTextBlock>(judged)) {
        // A block that lies in one column only is not split by the table, so there are no colours
        // to set against each other.
        if (const auto parts = cutByColumns(*text, tables); parts.Size() > 1)
            score += InterpolateByQuality(0, maxScore, rateColorSeparation(page, parts));
    }
    return score;
}

int PenalizeCrossedTexts(
    const CDocumentModelContext& context, const CDocumentModelInstance& judged, const CDocumentModelInstance& other)
{
    constexpr int minDistanceInLines = 20; // from a gap to the sides of the block
    const CPageContent& page = *context.PageObjects->GetContent();
    const int knownHeight = GetCommonLineHeight(judged, other);
    const int lineHeight = knownHeight != -1 ? knownHeight : PointsToPixels(4, page.GetResolution());
    const int minDistance = minDistanceInLines * lineHeight;
    const CFoundBlocks otherBlocks = other.GetFoundLayout()->GetBlocks();
    int score = 0;
    for (const CFoundTextBlock* text : CollectFoundBlocks<CFoundTextBlock>(judged)) {
        const CSRect& rect = text->GetRect();
        // A gap needs the minimal distance on both sides, so a narrower block can't have one. With
        // lines of 10 pixels the distance is 200 and the block must be at least 400 wide.
        if (rect.Width() < 2 * minDistance)
            continue;
        const auto isTextIn = [](const CSRect& place) {
            return [place](const auto& block) {
                return block->GetType() == FBT_Text && Intersects(block->GetRect(), place);
            };
        };
        const auto isOther = [&](const auto& block) {
            return block->GetType() != FBT_Text && Intersects(block->GetRect(), rect);
        };
        // Any block of another type in this place rules the comparison out, and a single text of
        // the other reading means that it doesn't split the block either.
        if (std::ranges::any_of(otherBlocks, isOther) || std::ranges::count_if(otherBlocks, isTextIn(rect)) < 2)
            continue;
        for (const CWhiteSeparator* gap : CollectObjectsInRect(*page.WhiteSeparators[true], rect)) {
            const CSRect& white = gap->GetRect();
            const CSRect left(rect.left, rect.top, white.left, rect.bottom);
            const CSRect right(white.right, rect.top, rect.right, rect.bottom);
            // The gap may miss up to one line height of the block. A block 300 high with lines of
            // 10 needs a gap that covers 290 of it, and then adds 30. Several such gaps in one
            // block add up.
            if (std::min(left.Width(), right.Width()) >= minDistance &&
                rect.Height() - GetVertOverlap(rect, white) <= lineHeight &&
                std::ranges::any_of(otherBlocks, isTextIn(left)) && std::ranges::any_of(otherBlocks, isTextIn(right)))
                score += std::max(rect.Height() / lineHeight, 1);
        }
    }
    return score;
}

}
